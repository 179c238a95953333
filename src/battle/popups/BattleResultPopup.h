#pragma once

#include <functional>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "battle/BattleResult.h"
#include "meta/Reward.h"
#include "online/PlayerSnapshot.h"
#include "ui/Popup.h"
#include "ui/UIKit.h"

namespace Veltrane::Battle {

// A duel, as its result tells of it.
struct DuelOutcome {
    PlayerPtr Opp;
    bool Arena = false;  // with points and ranks; a rank below 1 is none
    int PointsBefore = 0, PointsAfter = 0;
    int RankBefore = 0, RankAfter = 0;
};

// The end of every battle: how it went, what it brought, and where to go from here. Only its buttons close it.
class BattleResultPopup : public Popup {
public:
    using Button = std::pair<std::string, std::function<void()>>;
    using Buttons = std::vector<Button>;

    BattleResultPopup(BattleResult r, Reward reward, std::string title, std::string extra, Buttons buttons,
                      std::optional<DuelOutcome> duel);

    // Set before it is opened.
    int AutoPress = -1;       // the button that auto play presses when its time is up
    std::string AutoStop;     // why it goes on no further
    bool Unrecorded = false;  // the outcome was not accepted: shown neither as won nor as lost

    bool CloseOnDim() const override { return false; }
    Vec2 Size() const override;
    void Build(RectNode* win) override;
    void Tick(float dt) override;

private:
    static constexpr float ChipH = 58, FeatsH = 230;

    float AutoH() const;
    float X2H() { return DoubleShown() ? 140.f : 0; }
    float FeatsRoom() const { return _feats.empty() ? 0 : 246.f; }
    bool DoubleShown();
    static float FootX(int k, int n);

    BattleResult _r;
    Reward _reward;
    std::string _title, _extra;
    Buttons _buttons;
    std::optional<DuelOutcome> _duel;
    float _boxH = 0, _dy = 0;
    bool _compact = false, _grow = false;
    std::string _helper;
    std::optional<bool> _double;
    std::vector<std::pair<std::string, float>> _feats;
    float _featsTotal = 0;
    float _autoT = -1;
    Ref<Label> _autoLabel, _x2Cap, _x2Sub;
    Ref<Engine::Button> _x2;
    Ref<RectNode> _grid;
};

}  // namespace Veltrane::Battle
