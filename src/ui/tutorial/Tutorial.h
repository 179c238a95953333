#pragma once

#include <functional>
#include <string>

#include "engine/scene/Component.h"
#include "ui/tutorial/TutorialOverlay.h"

namespace Veltrane::UI {

// Guides a new player. The rest of the game asks it questions; without a runner the answer is no.
class Tutorial : public Component {
public:
    struct Step {
        std::string Id;
        std::function<bool()> When;
        std::string Anchor;  // what it points at, or nothing
        std::string Text;
        bool Block = true;   // darkens all but its target
        bool Next = false;   // has a button that ends it
        float AutoDone = 0;  // seconds after which it ends, or 0
        std::function<bool()> Done;
        std::function<void()> OnStart;
        bool Guided = true;  // one of the lessons that can be skipped
        bool Hold = false;   // the battle waits for it
    };

    Tutorial() { Instance = this; }
    static inline Ref<Tutorial> Instance;

    static bool HoldsBattle();
    static bool Blocking();
    static bool HoldToasts();
    static std::string CurrentId();  // of the running step, or empty
    static RectNode* CurrentTarget();
    static void Say(const std::string& text, float seconds);  // a line from the mentor

private:
    static const Step* Running() { return Instance ? Instance->_cur : nullptr; }
    static bool Shown() { return Instance && Instance->_overlay.Visible(); }

    const Step* _cur = nullptr;
    TutorialOverlay _overlay;
    bool _started = false;  // the overlay was shown for the running step
    float _stepT = 0;
};

}  // namespace Veltrane::UI
