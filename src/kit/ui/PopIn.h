#pragma once

#include "ui/Tw.h"

namespace Veltrane::UI {

// Brings in a row of a list that is often made anew, in place of the cascade that lists have of their own.
inline void PopIn(RectNode* row, float from, float seconds, float delay) {
    row->GetOrAdd<CanvasGroup>();
    Tw::Scale(row, from, 1, seconds, Ease::OutBack, delay);
}

// After a list was made anew under the player's eyes: its rows were there before, and do not come in again.
inline void StayIn(RectNode* list) {
    for (RectNode* row : list->Children()) {
        row->GetOrAdd<CanvasGroup>();
        Tw::Kill(row);
        row->SetScale(1);
    }
}

}  // namespace Veltrane::UI
