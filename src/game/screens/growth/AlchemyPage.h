#pragma once

#include <string>
#include <string_view>

#include "data/MetaDefs.h"
#include "engine/base/Signal.h"
#include "ui/UIKit.h"

namespace Veltrane::UI {

// The pill room: the alchemist's rank above recipes, the bag of pills, or the pills that go into battle.
class AlchemyPage : public Referable {
public:
    void Build(RectNode* page);
    void Refresh();
    void Tick(float dt);

    static std::string KindName(std::string_view kind);
    static Color KindColor(std::string_view kind);

private:
    // --- The alchemist: AlchemyPage.cpp
    void FillCard();
    void ShowRise();
    static std::string NextUnlocks();
    void TakeExam();
    void FillBody();
    RectNode* BodyList();
    std::function<void(bool ok)> RoundOver();

    // --- Recipes: AlchemyRecipes.cpp
    void FillRecipes();
    void RecipeRow(RectOf content, const DanRecipeDef& recipe);
    void AddWork(RectNode* row, const DanRecipeDef& recipe);
    void Brew(const DanRecipeDef& recipe);
    UIKit::Action Again(const DanRecipeDef& recipe);
    void QuickBrew(const DanRecipeDef& recipe);

    // --- What was made: AlchemyPills.cpp
    void FillBag();
    void AddPill(RectOf content, const DanPillDef& pill);
    void UsePill(const DanPillDef& pill);
    void RefreshBuffLine();
    void FillSlots();
    void FillSlot(RectNode* row, RectNode* ring, int i);

    Ref<RectNode> _root, _card, _body;
    UIKit::TabButtons _tabs;
    int _tab = 0;  // recipes, bag, battle
    float _tick = 0;
    bool _stale = false;  // something was announced since the last redraw
    Ref<ScrollView> _list;
    int _listTab = -1;  // which tab it belongs to
    Ref<Label> _buffLine;
    Subscription _wallet;
};

}  // namespace Veltrane::UI
