#pragma once

#include <functional>

#include "core/Names.h"
#include "engine/base/Signal.h"
#include "engine/canvas/Widget.h"

namespace Veltrane::MiniGames {

// Hands on every finger on its node, from the first touch on: without the slack that a drag has elsewhere.
class MiniInput : public Widget {
public:
    std::function<void(const Touch&)> Down, Up, Drag;

    void OnGrab(Touch& touch) override { touch.slack = 0; }
    void OnDown(Touch& touch) override { Tell(Down, touch); }
    void OnUp(const Touch& touch) override { Tell(Up, touch); }
    void OnDrag(const Touch& touch) override { Tell(Drag, touch); }

private:
    static void Tell(const std::function<void(const Touch&)>& who, const Touch& touch) {
        if (who) who(touch);
    }
};

// Tells when the player turns to something else.
class MiniHost : public Widget {
public:
    MiniHost();

    std::function<void()> Suspend;

private:
    Subscription _away;
};

}  // namespace Veltrane::MiniGames
