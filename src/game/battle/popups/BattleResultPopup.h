#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>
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

    BattleResultPopup(const BattleResult& r, Reward reward, std::string title, std::string extra, Buttons buttons,
                      std::optional<DuelOutcome> duel);

    // Set before it is opened.
    int AutoPress = -1;       // the button that auto play presses when its time is up
    std::string AutoStop;     // why it goes on no further
    bool Unrecorded = false;  // the outcome was not accepted: neither won nor lost

    bool CloseOnDim() const override { return false; }
    bool ToastsBelow() const override { return true; }
    Vec2 Size() const override;
    void Build(RectNode* win) override;
    void Tick(float dt) override;
    void Close() override {}

private:
    static constexpr float ChipH = 58, FeatsH = 230;

    bool Bright() const;  // it looks like a win
    bool Grows() const;
    bool DoubleShown() const;
    bool AutoLive() const { return AutoPress >= 0 && AutoPress < int(_buttons.size()); }

    // The room that its parts take.
    float AutoH() const { return AutoPress < 0 && AutoStop.empty() ? 0 : 92.f; }
    float X2H() const { return DoubleShown() ? 140.f : 0; }
    float FeatsRoom() const { return _feats.empty() ? 0 : 246.f; }
    float HelperH() const { return _helper.empty() ? 0 : 150.f; }

    void ShowLand(RectNode* win);
    void BuildHeadline(RectNode* win);
    RectNode* PlainBanner(RectNode* win, std::string_view headline) const;
    void BuildStars(RectNode* win) const;
    void BuildChips(RectNode* win, float y) const;
    static RectNode* StatChip(RectNode* win, const Sprite& icon, std::string_view label, std::string_view value);
    static void ChipRow(const std::vector<RectNode*>& chips, float y, float gap);
    void BuildRewards(RectNode* win, float top);
    void BuildFooter(RectNode* win);
    static float FootX(int k, int n);
    bool Leave();  // false when it was left before
    bool GoOn(int button);
    void Press(int i);

    // --- Twice the gold
    void X2Button(RectNode* win, float x, float y, float w, float h);
    void DoDouble();
    void Doubled(int64_t gold);

    // --- Auto play goes on by itself
    void AutoStrip(RectNode* win);
    void StopAuto();

    // --- Panels (BattleResultPanels.cpp)
    void ReadFeats();
    void DuelStrip(RectNode* win, float top) const;
    static void DuelSide(RectNode* strip, const PlayerPtr& p, bool right, bool winner);
    void ArenaPoints(RectNode* strip) const;
    static void Promote(int tier, const Ref<RectNode>& root);
    void FeatsPanel(RectNode* win, float y) const;
    void FeatRow(RectNode* panel, int i) const;
    void GrowCards(RectNode* win, float top);
    void HelperStrip(RectNode* win) const;

    BattleResult _r;
    Reward _reward;
    std::string _title, _extra;
    Buttons _buttons;
    std::optional<DuelOutcome> _duel;
    std::string _helper;                                // who fought at the player's side
    float _boxH = 0;                                    // of the rewards
    float _dy = 0;                                      // of the duel strip
    bool _compact = false;                              // without stars
    mutable std::optional<bool> _double;                // decided when first asked
    std::vector<std::pair<std::string, float>> _feats;  // the strongest sources of damage
    float _featsTotal = 0;

    bool _left = false;
    float _autoT = -1;  // seconds until the press; below 0 there is none to come
    Ref<Label> _autoLabel, _x2Cap, _x2Sub;
    Ref<RectNode> _autoOff;
    Ref<Engine::Button> _x2;
    Ref<RectNode> _grid;
};

}  // namespace Veltrane::Battle
