#pragma once

#include <array>

#include "core/Names.h"
#include "engine/canvas/Image.h"
#include "engine/canvas/Label.h"

namespace Veltrane::UI {

// The maker's film, drawn as it plays: a lantern wakes the lake, a flying sword writes the name on the water, and a
// seal is set below it.
class BrandFilm : public Widget {
public:
    static constexpr float Length = 3.4f;

    BrandFilm();
    ~BrandFilm() override;
    void Show(float t);  // so many seconds after it began; stars and water go on after its end

private:
    void Wake(float t);
    void Fly(float t);
    void Write(float t);
    void Seal(float t);

    Image *_lake, *_lantern, *_ripple, *_shine, *_sword, *_seal, *_stamped;
    std::array<Image*, 14> _glints;
    std::array<Image*, 18> _embers;
    std::array<Image*, 26> _trail;
    Mask* _written;
    Label* _name;
};

}  // namespace Veltrane::UI
