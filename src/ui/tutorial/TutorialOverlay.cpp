/*
 * Answers what the overlay points at: null when it is missing, hidden, targetless or inactive.
 */
#include "ui/tutorial/TutorialOverlay.h"

namespace Veltrane::UI {

RectNode* TutorialOverlay::HighlightTarget() {
    if (!_live || !_live->_visible || !_live->_target) return nullptr;
    return _live->_target->ActiveInTree() ? _live->_target.Get() : nullptr;
}

}  // namespace Veltrane::UI
