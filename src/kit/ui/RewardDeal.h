#pragma once

#include <vector>

#include "engine/canvas/Widget.h"
#include "ui/RectOf.h"

namespace Veltrane::UI {

// Deals the cells of a reward into a box, one by one like cards; the box grows with them.
class RewardDeal : public Widget {
public:
    static constexpr int PerRow = 5;
    static constexpr float CellW = 150, CellH = 190, GapX = 18, GapY = 14, Head = 80, PadB = 24, MinW = 340;
    static constexpr float Step = 0.14f;

    static Vec2 BoxSize(int k);      // for so many cells
    static Vec2 Spot(int j, int k);  // of one cell when so many are dealt

    static RewardDeal* Play(RectOf box, RectOf grid, float delay);
    void Update(float dt) override;

private:
    void Deal(int j);
    bool Approach(float k);  // whether everything has arrived

    std::vector<Ref<RectNode>> _cells;
    Ref<CanvasGroup> _cg;
    float _t = 0, _delay = 0;
    int _shown = 0;
};

}  // namespace Veltrane::UI
