#include "ui/UISparkles.h"

#include <cmath>
#include <numbers>

#include "engine/base/Random.h"
#include "ui/UIFx.h"
#include "ui/UIKit.h"

namespace Veltrane::UI {

static float NewCycle() {
    return Random::Range(1.1f, 2.2f);
}

UISparkles::UISparkles(int count, const Color& color, float size) : _color(color), _size(size) {
    for (int i = 0; i < count; i++) {
        Image* star = UIKit::Image(&rect, UIFx::Star(), color.Faded(0), false, "Sparkle");
        float phase = Random::Value();
        _glints.push_back({star, phase, NewCycle()});
        Place(star->rect);
    }
}

void UISparkles::Place(RectNode& star) const {
    Vec2 area = rect.Size();
    float x = Random::Range(-area.x, area.x) * 0.5f, y = Random::Range(-area.y, area.y) * 0.5f;
    float edge = _size * Random::Range(0.5f, 1.1f);
    star.At({0.5f, 0.5f}, {x, y}, {edge, edge});
}

void UISparkles::Update(float dt) {
    std::erase_if(_glints, [](const Glint& glint) { return !glint.star; });
    if (_glints.empty()) return Destroy();
    for (Glint& glint : _glints) {
        glint.phase += dt / glint.cycle;
        if (glint.phase >= 1) {
            glint.phase = 0;
            glint.cycle = NewCycle();
            Place(glint.star->rect);
        }
        float light = std::sin(std::numbers::pi_v<float> * glint.phase);
        glint.star->color = _color.Faded(light);
        glint.star->rect.SetScale(0.4f + 0.8f * light);
        glint.star->rect.angle = 90 * glint.phase;
    }
}

}  // namespace Veltrane::UI
