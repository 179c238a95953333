#pragma once

#include <functional>
#include <optional>
#include <set>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "core/G.h"
#include "engine/base/Slot.h"
#include "meta/ProgressSystem.h"
#include "ui/UIKit.h"

namespace Veltrane::UI {

// The hub's columns of buttons that lead to everything else. Two of them open a drawer with more.
class HomeSides {
public:
    // One way. What it leads to may still have to open; its dot says that something waits there.
    struct SideItem {
        std::string_view Key, Label, Icon;
        std::optional<Feature> Lock;
        const Slot<void()>& Go;
        std::function<bool()> Dot = [] { return false; };

        bool Open() const { return !Lock || G::Progress->IsUnlocked(*Lock); }
        bool Calls() const;
        bool IsNew() const;
    };

    void Build(RectNode* root);
    void RefreshDots();
    bool CloseDrawer();  // whether one was open

    // Something waits there; the cards show it too.
    static bool DongPhuDot();
    static bool VeinsDot();
    static bool SectDot();

private:
    struct Side {
        std::span<const SideItem> Items;  // one, or those of a drawer
        Ref<Engine::Button> Btn;
        Ref<RectNode> Dot, New;

        bool IsDrawer() const { return Items.size() > 1; }
    };

    void AddButton(RectNode* root, const SideItem& item, int column, int row);
    void AddDrawer(RectNode* root, std::string_view key, std::string_view label, const Sprite& icon, int column,
                   std::span<const SideItem> items);
    void Add(RectNode* root, std::string_view key, std::string_view label, const Sprite& icon, int column, int row,
             std::function<void()> action, std::span<const SideItem> items);
    void ToggleDrawer(int side);
    void AddDrawerItem(RectNode* panel, const SideItem& item, int i);
    void Go(const SideItem& item);

    static inline std::set<std::string, std::less<>> Seen;  // tapped since the game started

    std::vector<Side> _side;
    Ref<RectNode> _root, _drawer;
    int _drawerSide = -1;
};

}  // namespace Veltrane::UI
