#include "ui/Tw.h"

#include <algorithm>
#include <cmath>
#include <iterator>
#include <numbers>

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/scene/Scene.h"

namespace Veltrane::UI {

Tw& Tw::Runner() {
    if (!_runner) _runner = Scene::Root().AddChild("[Tween]")->Add<Tw>();
    return *_runner;
}

void Tw::Run(const Owner& owner, float dur, Step step, Ease ease, float delay, Action done, bool scaledTime) {
    constexpr float shortest = 0.0001f;
    Runner()._added.push_back(
        {owner, std::max(dur, shortest), delay, std::move(step), std::move(done), ease, scaledTime});
}

void Tw::After(const Owner& owner, float seconds, Action action) {
    const Step wait = [](float) {};
    Run(owner, seconds, wait, Ease::Linear, 0, std::move(action));
}

// Only marks them: a step may kill while the list is walked.
void Tw::Kill(const Owner& owner) {
    if (!_runner || !owner) return;
    for (auto* list : {&_runner->_items, &_runner->_added})
        for (Item& item : *list)
            if (item.owner == owner) item.owner = nullptr;
}

void Tw::Update(float seconds) {
    std::ranges::move(_added, std::back_inserter(_items));
    _added.clear();
    for (size_t i = _items.size(); i-- > 0;) {
        Item& item = _items[i];
        if (item.owner && !Advance(item, item.scaled ? float(Clock::delta) : seconds)) continue;
        Action done = item.owner ? std::move(item.done) : nullptr;
        _items.erase(_items.begin() + i);
        if (done) done();
    }
}

bool Tw::Advance(Item& item, float seconds) {
    if (item.delay > 0) {
        item.delay -= seconds;
        return false;
    }
    item.t += seconds;
    float progress = std::clamp(item.t / item.dur, 0.f, 1.f);
    try {
        item.step(Apply(item.ease, progress));
    } catch (const std::exception& failure) {
        Log::Exception(failure, "[Tween]");
        item.owner = nullptr;
        return true;
    }
    return progress >= 1;
}

float Tw::Apply(Ease ease, float t) {
    float u = 1 - t;
    switch (ease) {
        case Ease::OutQuad:
            return 1 - u * u;
        case Ease::OutCubic:
            return 1 - u * u * u;
        case Ease::OutBack:
            return 1 - 2.70158f * u * u * u + 1.70158f * u * u;
        case Ease::InQuad:
            return t * t;
        case Ease::InOutQuad:
            return t < 0.5f ? 2 * t * t : 1 - 2 * u * u;
        case Ease::OutElastic:
            if (t <= 0 || t >= 1) return t;
            return std::exp2(-10 * t) * std::sin((10 * t - 0.75f) * 2.0943952f) + 1;
        default:
            return t;
    }
}

void Tw::Scale(Node* node, Vec2 from, Vec2 to, float dur, Ease ease, float delay, Action done) {
    node->scale = from;
    auto step = [target = Ref<Node>(node), from, to](float k) {
        if (target) target->scale = from + (to - from) * k;
    };
    Run(node, dur, step, ease, delay, std::move(done));
}

void Tw::Pop(Node* node, float amount, float dur) {
    Run(node, dur, [target = Ref<Node>(node), amount](float k) {
        if (target) target->SetScale(k < 1 ? 1 + (amount - 1) * std::sin(std::numbers::pi_v<float> * k) : 1);
    });
}

void Tw::Fade(CanvasGroup* group, float from, float to, float dur, float delay, Action done) {
    group->alpha = from;
    auto step = [target = Ref<CanvasGroup>(group), from, to](float k) {
        if (target) target->alpha = from + (to - from) * std::clamp(k, 0.f, 1.f);
    };
    Run(group, dur, step, Ease::OutQuad, delay, std::move(done));
}

void Tw::Move(RectNode* rect, Vec2 from, Vec2 to, float dur, Ease ease, float delay, Action done) {
    rect->SetPosition(from);
    auto step = [target = Ref<RectNode>(rect), from, to](float k) {
        if (target) target->SetPosition(from + (to - from) * k);
    };
    Run(rect, dur, step, ease, delay, std::move(done));
}

}  // namespace Veltrane::UI
