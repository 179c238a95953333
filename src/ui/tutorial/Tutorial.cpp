#include "ui/tutorial/Tutorial.h"

#include "core/Events.h"
#include "ui/tutorial/TutorialAnchors.h"

namespace Veltrane::UI {

bool Tutorial::HoldsBattle() {
    const Step* step = Running();
    return step && step->Hold && Shown();
}

bool Tutorial::Blocking() {
    const Step* step = Running();
    return step && step->Block && Shown();
}

// Also in the first moment of a step, so that no toast slips in before it is shown.
bool Tutorial::HoldToasts() {
    const Step* step = Running();
    if (!step || !step->Block || !TutorialAnchors::Get(step->Anchor)) return false;
    return Shown() || (!Instance->_started && Instance->_stepT < 0.5f);
}

std::string Tutorial::CurrentId() {
    const Step* step = Running();
    return step ? step->Id : "";
}

RectNode* Tutorial::CurrentTarget() {
    const Step* step = Running();
    return step ? TutorialAnchors::Get(step->Anchor) : nullptr;
}

void Tutorial::Say(const std::string& text, float) {
    Events::ShowToast(text);
}

}  // namespace Veltrane::UI
