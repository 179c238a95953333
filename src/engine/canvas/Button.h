#pragma once

#include "engine/base/Signal.h"
#include "engine/canvas/Widget.h"

namespace Veltrane::Engine {

// Calls its listeners when it is tapped. It has no look of its own; some graphic on it or below must take taps.
// A listener may destroy the button, its list and its screen.
class Button : public Widget {
public:
    Button() = default;
    explicit Button(std::function<void()> action) { AddTap(std::move(action)); }

    bool interactable = true;  // off: it still stops taps
    bool Usable() const;       // also by the groups around it

    Signal<> Tapped;  // for listeners that leave before the button does
    void AddTap(std::function<void()> action);
    void SetTap(std::function<void()> action);  // in place of all that were added

    void OnTap(const Touch& touch) override;

private:
    std::vector<Subscription> _added;
};

// A value from 0 to 1 by dragging, or by tapping anywhere on it. The handle follows between the ends of its parent.
class Slider : public Widget {
public:
    Ref<RectNode> handle, fill;  // the fill's right anchor follows as well
    bool interactable = true;
    std::function<void(float)> onChange;  // not by Set

    float Value() const { return _value; }
    void Set(float value);

    void OnDown(Touch& touch) override;
    void OnDrag(const Touch& touch) override;

private:
    void Follow(const Touch& touch);

    float _value = 0;
};

}  // namespace Veltrane::Engine
