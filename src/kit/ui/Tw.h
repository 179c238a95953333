#pragma once

#include <functional>
#include <vector>

#include "core/Names.h"
#include "engine/canvas/Widget.h"

namespace Veltrane::UI {

enum class Ease { Linear, OutQuad, OutCubic, OutBack, InQuad, InOutQuad, OutElastic };

// Moves values over time. A tween belongs to an object and ends silently with it. The newest step first, so of two that
// write the same value the older one wins.
class Tw : public Component {
public:
    using Owner = Ref<Referable>;
    using Step = std::function<void(float)>;  // hears the eased progress
    using Action = std::function<void()>;

    static void Run(const Owner& owner, float dur, Step step, Ease ease = Ease::Linear, float delay = 0,
                    Action done = nullptr, bool scaledTime = false);
    static void After(const Owner& owner, float seconds, Action action);
    static void Kill(const Owner& owner);  // what it was to do at the end is not done
    static float Apply(Ease ease, float t);

    static void Scale(Node* node, Vec2 from, Vec2 to, float dur, Ease ease = Ease::OutCubic, float delay = 0,
                      Action done = nullptr);
    static void Scale(Node* node, float from, float to, float dur, Ease ease = Ease::OutCubic, float delay = 0,
                      Action done = nullptr) {
        Scale(node, Vec2{from, from}, Vec2{to, to}, dur, ease, delay, std::move(done));
    }
    static void Pop(Node* node, float amount, float dur);
    static void Fade(CanvasGroup* group, float from, float to, float dur, float delay = 0, Action done = nullptr);
    static void Move(RectNode* rect, Vec2 from, Vec2 to, float dur, Ease ease = Ease::OutCubic, float delay = 0,
                     Action done = nullptr);

    void Update(float seconds) override;

private:
    struct Item {
        Owner owner;
        float dur, delay;
        Step step;
        Action done;
        Ease ease;
        bool scaled;
        float t = 0;
    };

    static Tw& Runner();
    static bool Advance(Item& item, float seconds);  // whether it has come to its end

    static inline Ref<Tw> _runner;
    std::vector<Item> _items, _added;
};

}  // namespace Veltrane::UI
