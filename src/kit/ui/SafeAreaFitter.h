#pragma once

#include "core/Names.h"
#include "engine/canvas/Widget.h"

namespace Veltrane::UI {

// Keeps its rectangle clear of notches and rounded corners.
class SafeAreaFitter : public Widget {
public:
    SafeAreaFitter() { Update(0); }
    void Update(float) override;

private:
    Rect _last;
};

}  // namespace Veltrane::UI
