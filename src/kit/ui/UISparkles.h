#pragma once

#include <vector>

#include "core/Names.h"
#include "engine/canvas/Image.h"

namespace Veltrane::UI {

// Glints that twinkle here and there over an area.
class UISparkles : public Widget {
public:
    UISparkles(int count, const Color& color, float size);
    void Update(float dt) override;

private:
    struct Glint {
        Ref<Image> star;
        float phase, cycle;
    };
    void Place(RectNode& star) const;

    std::vector<Glint> _glints;
    Color _color;
    float _size;
};

}  // namespace Veltrane::UI
