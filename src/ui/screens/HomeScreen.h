#pragma once

#include <array>
#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "data/WorldDefs.h"
#include "engine/base/Signal.h"
#include "ui/UIKit.h"
#include "ui/UIScreen.h"

namespace Veltrane::UI {

// The hub: the region of the chosen stage with the hero in it, the way into its battle, and the ways to all else.
class HomeScreen : public UIScreen {
public:
    int NavIndex() const override { return 2; }
    Sprite Background() const override;
    std::string Ambience() const override;
    std::string AmbienceLayer() const override;
    Color BackdropTint() const override;
    void Build(RectNode* root) override;
    void OnShow() override;
    void Tick(float dt) override;

    static int Phase();  // of the device's day: dawn, day, dusk, night

private:
    static const StageDef& Selected();
    static int HighestSelectable();

    // --- The chosen stage: HomeScreenStage.cpp
    void BuildBanner(RectNode* root);
    void BuildInfo(RectNode* root);
    void BuildStart(RectNode* root);
    void Refresh();
    void RefreshPin();
    void Select(int id);
    void OnStart();
    static void OpenStageList();
    void SetCost(const std::string& text);
    static RectNode* FactsRow(RectOf parent, const StageDef& stage, float w, float h);

    int _bannerStyle = -1;
    Ref<RectNode> _banner, _facts, _costPill, _info;
    Ref<Label> _chapter, _pinName, _energyCost;
    Ref<Button> _prev, _next, _start;

    bool _stale = false;  // something was announced since the last redraw
    std::vector<Subscription> _events;
};

}  // namespace Veltrane::UI
