#pragma once

#include "core/Names.h"
#include "engine/canvas/RectNode.h"

namespace Veltrane::UI {

// What the tutorial lays over the screen while it points at something.
class TutorialOverlay : public Referable {
public:
    TutorialOverlay() { _live = this; }

    bool Visible() const { return _visible; }
    static RectNode* HighlightTarget();  // what it points at now
    static bool Highlighting() { return HighlightTarget(); }

private:
    static inline Ref<TutorialOverlay> _live;

    Ref<RectNode> _target;
    bool _visible = false;
};

}  // namespace Veltrane::UI
