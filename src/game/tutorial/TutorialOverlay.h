#pragma once

#include <functional>
#include <string>

#include "core/Names.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/Image.h"
#include "engine/canvas/Label.h"

namespace Veltrane::UI {

// What the tutorial lays over the screen: the mentor who speaks, and around what he points at a dark with a hole, a
// ring and a hand that taps.
class TutorialOverlay : public Referable {
public:
    static RectNode* HighlightTarget();  // what it points at now
    static bool Highlighting() { return HighlightTarget(); }

    std::string Lesson;  // the line above the text, from the next Show on

    void Build(RectNode* layer, std::function<void()> onSkip);
    // `block` leaves only the target to be tapped, `next` adds a button to the text.
    void Show(const std::string& text, RectNode* target, bool block, bool next, std::function<void()> onNext,
              bool skippable);
    void Hide();
    void Tick(float dt);
    void OnNext();
    void Praise(const RectNode* at) const;
    bool Visible() const { return _visible; }

private:
    static constexpr float SkipW = 176, SkipH = 64;

    // Lets taps through to the target and a little beside it.
    struct Dark : Engine::Spotlight {
        static constexpr float Feather = 40;

        bool TakesTapAt(Vec2 place) const override { return !hole.Inset(-Feather).Contains(place); }
    };

    void BuildPointer();
    void BuildBubble();
    void BuildPaper(RectNode* paper);
    void Appear();
    void FitBubble(bool next);

    void Layout();  // TutorialOverlayLayout.cpp
    void OpenDark(const Rect& around);
    void Point(const Rect& around);
    void Tap(Vec2 at, float side, float appeared);
    float BubbleY(const Rect& around) const;
    float BubbleByPopup(const Rect& around, const Rect& window, float least, float most) const;
    void PlaceSkip(const Rect& around);

    static inline Ref<TutorialOverlay> _live;  // the one built last

    Ref<RectNode> Root, _layer, _target;
    Dark* _dark = nullptr;
    RectNode *_ring = nullptr, *_ripple = nullptr, *_hand = nullptr, *_tap = nullptr, *_bubble = nullptr,
             *_portrait = nullptr, *_paper = nullptr;
    Image *_rippleImg = nullptr, *_tapImg = nullptr;
    Label *_text = nullptr, *_lesson = nullptr;
    Button *_next = nullptr, *_skip = nullptr;
    CanvasGroup* _cg = nullptr;
    std::function<void()> _onNext;
    bool _block = false, _visible = false;
    float _t = 0;      // since it points at this target
    float _typeT = 0;  // since the text began
};

}  // namespace Veltrane::UI
