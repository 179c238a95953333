#pragma once

#include <array>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Signal.h"
#include "net/ReplyRecords.h"
#include "ui/Popup.h"
#include "ui/UIKit.h"

namespace Veltrane::UI {

// The daily and weekly quests, each with their chests for activity, and the achievements.
class QuestPopup : public Popup {
public:
    // What counts towards a quest or a goal is known by one word: its sign, and the way to where it is done
    // (QuestRoutes.cpp).
    static std::string_view IconOf(std::string_view kind);
    static Sprite Icon(std::string_view kind);
    static void GoTo(std::string_view kind);

    Vec2 Size() const override { return {1000, 1720}; }
    std::string Title() const override;
    void Build(RectNode* window) override;
    void Tick(float) override;
    void OnClosed() override { _changes.End(); }

private:
    struct Entry {
        std::string Text, Ev, RewardItem;  // "pts": activity points
        int Prog = 0, Goal = 0, RewardAmount = 0;
        bool Claimed = false;
        std::string Kind, Id;

        bool Done() const { return Prog >= Goal; }
        bool Claimable() const { return Done() && !Claimed; }
        int Rank() const { return Claimed ? 2 : Done() ? 0 : 1; }
        float Part() const { return float(Prog) / float(std::max(1, Goal)); }
    };
    static std::vector<Entry> Entries(int tab);
    static int Claimable(int tab);

    void BuildFoot(RectNode* window);
    void Fill(bool anim);
    void ShowReset();

    // The head (QuestHead.cpp)
    RectNode* Medal(RectOf card);
    void Activity(bool weekly);
    void Points(bool weekly);
    void Chest(RectNode* card, bool weekly, int index);
    void Achievements();

    void Row(const Entry& entry);
    void RowReward(RectNode* row, const Entry& entry);
    void RowAction(RectNode* row, const Entry& entry);

    void ClaimOne(const Entry& entry, RectNode* row);
    void ClaimAll();
    void ShowClaimed(const QuestAllOut& out, const std::vector<Vec2>& rows);
    void Go(const std::string& kind);
    RectNode* NewStar(Vec2 at);
    void FlyStar(RectNode* row);
    void FlyStarFrom(Vec2 from, float delay, int index);

    int _tab = 0;
    UIKit::TabButtons _tabs;
    std::vector<Ref<RectNode>> _tabDots;
    Ref<RectNode> _head, _content, _passDot;
    Ref<RectNode> _medal;  // where stars fly
    Ref<Button> _all;
    Ref<Label> _reset;
    std::array<int, 2> _shownPts{-1, -1};  // of the day and of the week, as last seen here
    bool _quiet = false;                   // all is being claimed: the answer redraws
    bool _stale = false;
    Subscription _changes;
};

}  // namespace Veltrane::UI
