#pragma once

#include <vector>

#include "core/Names.h"
#include "engine/canvas/Image.h"

namespace Veltrane::UI {

// Fills an area with what drifts: motes and lanterns rise, petals and leaves fall and sway.
class UIAmbient : public Widget {
public:
    Color Tint;  // each mote takes it when it comes anew

    void Setup(std::vector<Sprite> sprites, int count);
    void SetSprites(std::vector<Sprite> sprites);
    void Update(float dt) override;

private:
    struct Mote {
        Ref<Image> img;
        Vec2 vel;
        float spin = 0, phase = 0, sway = 0, alpha = 0;
    };
    void Respawn(Mote& mote, bool anywhere);
    void Drift(Mote& mote, const Rect& area, float dt);

    std::vector<Sprite> _sprites;
    std::vector<Mote> _motes;
};

}  // namespace Veltrane::UI
