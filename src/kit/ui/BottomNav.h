#pragma once

#include <array>

#include "core/Names.h"
#include "engine/canvas/Image.h"
#include "engine/canvas/Label.h"
#include "ui/RectOf.h"

namespace Veltrane::UI {

// The five tabs below the hub's screens. Each wears at most one badge: new, something to claim, or something to raise.
class BottomNav {
public:
    static constexpr int Tabs = 5, HomeTab = 2;

    Ref<RectNode> Root;

    void Build(RectOf parent);
    void Go(int i);
    void Highlight(int idx);  // any other number lights none
    void Tick(float dt);
    void Mark(int tab, bool red, bool up);

private:
    struct Tab {
        Ref<Image> bg;
        Ref<RectNode> icon, iconPlace;  // the place carries the icon's size for its state, so that the icon may pop
        Ref<RectNode> dot, up, fresh;
        Ref<Label> label;
    };

    void BuildBar();
    void BuildTab(int i);
    void ShowTab(int i, bool selected);

    std::array<Tab, Tabs> _tabs;
    int _current = -1;
    float _t = 0;
    bool _skin = false;
};

}  // namespace Veltrane::UI
