#pragma once

#include <array>
#include <string>
#include <vector>

#include "engine/base/Signal.h"
#include "meta/JourneySystem.h"
#include "net/ReplyRecords.h"
#include "ui/Popup.h"
#include "ui/UIKit.h"

namespace Veltrane::UI {

// A new player's first seven days: the goals of each, a track of points with chests, and the spirit pet at its end.
class JourneyPopup : public Popup {
public:
    bool CloseOnDim() const override { return false; }
    bool Dismissable() const override { return true; }
    Vec2 Size() const override { return {1080, CanvasH()}; }
    void Build(RectNode* window) override;
    void Tick(float) override;
    void OnClosed() override { _changes.End(); }

    static void Show(const JourneyOut& out);  // what a claim has brought

private:
    static constexpr int Days = 7;
    static constexpr Color Ink = Color::Rgb(0x17493D), InkDim = Color::Rgb(0x4F786D), Gold = Color::Rgb(0xB98414),
                           GoldBright = Color::Rgb(0xFFD24F), GoldRim = Color::Rgb(0xC8921E),
                           JadeFill = Color::Rgb(0x1F8A6A), JadeRim = Color::Rgb(0x145A48),
                           JadeDeep = Color::Rgb(0x0F4A3D), TrackPale = Color::Rgb(0xD8E6E0),
                           TabInk = Color::Rgb(0xE6F6EF), TabInkOn = Color::Rgb(0x6A4305),
                           ClockInk = Color::Rgb(0xFFE3A3);
    static constexpr float CloseTop = 14, TitleTop = 70, TitleW = 884, CrestW = 224, CrestRise = 40;
    static constexpr float ShowFull = 486, ShowShort = 400, TrackW = 1038, TrackH = 285;
    static constexpr float TabW = 150, TabH = 96, TabStep = 143;
    static constexpr float AllW = 582, AllH = 134, AllBottom = 56;
    static constexpr float RowMin = 150, RowMax = 186, RowGap = 10, PedSink = 30, FramePpu = 0.8f;

    static Sprite Kit(std::string_view id);
    static Image* Sliced(RectOf parent, std::string_view id, float density, std::string name);
    static Label* Bold(RectOf parent, std::string_view text, float size, const Color& color, Align align = {},
                       Tx style = Tx::Plain, std::string name = "Text");

    float BuildTitle(RectNode* window, float down);  // answers its height
    void BuildTabs(RectNode* strip);
    void ChooseDay();
    void Fill(bool anim);
    void ShowTimes();
    void DressTab(int day);
    void LockTab(RectNode* face, int day);

    // What there is to win (JourneyTrack.cpp)
    void Showcase();
    void Prize();
    void Track();
    float RailPart(const std::vector<float>& x) const;
    void TrackNode(RectNode* card, int index, float x);
    void Chest(RectNode* card, int index, float x);

    // The day's goals (JourneyGoals.cpp)
    void Row(const JourneyGoalDef& goal);
    void RowAction(RectNode* row, const JourneyGoalDef& goal, bool expired);
    static void Rail(RectOf parent, float x, float y, float w, float h, float frac);
    static void GoalBar(RectOf parent, float x, float y, float w, float h, float frac, std::string_view text);
    static void Capsule(RectOf parent, float x, float y, float w, const Sprite& icon, std::string_view text,
                        const Color& color);

    static void ClaimOne(const std::string& id);
    static void ClaimMilestone(int index);
    void ClaimAll();

    int _day = 1;
    float _showH = ShowFull, _rowH = 170;
    Ref<RectNode> _show, _track, _content;
    std::array<Ref<RectNode>, Days> _tabs;
    Ref<Button> _all;
    Ref<Label> _ends, _next;  // the time that is left, and the time to the next day
    bool _quiet = false;      // all is being claimed: the answer redraws
    bool _stale = false;
    Subscription _changes;
};

}  // namespace Veltrane::UI
