#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "core/Names.h"
#include "engine/canvas/Image.h"
#include "engine/canvas/Label.h"
#include "ui/RectOf.h"

namespace Veltrane::UI::SocialKit {

// Tabs of equal width, one of them lit, each with a red dot for its owner to show. It lives on its own node.
//     _tabs = SocialKit::TabBar::Make(root, {Loc::T("Bạn Bè"), Loc::T("Lời Mời")}, [this](int i) { Fill(i); });
//     _tabs->Select(0, false);
class TabBar : public Widget {
public:
    static TabBar* Make(RectOf parent, const std::vector<std::string>& labels, std::function<void(int)> onSelect,
                        float fontSize = 34);

    RectNode* const Root = &rect;
    int Selected = -1;
    std::function<void(int)> OnSelect;

    void Select(int i, bool notify = true);
    void SetDot(int i, bool on);
    void SetLabel(int i, std::string_view s);

private:
    struct Tab {
        Ref<Image> bg;
        Ref<Label> label;
        Ref<RectNode> dot;
    };
    void AddTab(std::string_view label, float fontSize, float side);
    bool Has(int i) const { return i >= 0 && i < int(_tabs.size()); }

    std::vector<Tab> _tabs;
};

}  // namespace Veltrane::UI::SocialKit
