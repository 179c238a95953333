#pragma once

#include <array>

#include "minigames/MiniGameBase.h"

namespace Veltrane::MiniGames {

// Sixteen cards hide eight pairs of element runes. All lie open while the countdown runs; then the player turns two at
// a time.
class MemoryGame : public MiniGameBase {
public:
    using MiniGameBase::MiniGameBase;

    struct Card {
        int Kind = 0;
        Ref<RectNode> Rt, Front, Back;
        Ref<Image> Glow, Face;
        Ref<CanvasGroup> Group;
        Vec2 Pos;
        bool Up = false;  // or turning
        bool Matched = false;
    };

    std::string HowTo() const override;
    std::string Note() const override;
    float Duration() const override { return 45; }
    Color Accent() const override { return Color::Rgb(0x35C99B); }
    Color SkyTop() const override { return Color::Rgb(0x1C2B4A); }
    Color SkyBottom() const override { return Color::Rgb(0x0A0E1C); }
    Sprite Backdrop() const override { return Art::Get("Backgrounds/bg_mg_memory"); }
    std::string ComboWord() const override;
    bool HideWhilePaused() const override { return true; }  // no time to study open cards
    Vec2 CountdownAt() const override { return {0, TopY() - HudH - 62}; }
    float CountdownScale() const override { return 0.38f; }

    void BuildGame(RectNode* play) override;
    void UpdateGame(float dt) override;
    float Score01() override;
    void Ambient(float dt) override;
    void OnCountdown(int n) override;
    void OnBegin() override;
    void OnPress(Vec2 p, int finger) override;
    void OnTimeUp() override;
    void OnFinish() override;
    std::string ResultTitle() const override;
    std::string ResultDetail() const override;

private:
    static constexpr int Cols = 4, Rows = 4, Pairs = 8;
    static constexpr float Gap = 22, MismatchShow = 0.65f;

    static Sprite RuneRing();
    void MakeCard(RectNode* play, Card& card);
    void MakeFront(Card& card) const;
    void Flip(Card& card, bool up, float delay = 0, bool sound = true);
    void FlipAll(bool up, float step);
    void Match(Card& a, Card& b);
    void Celebrate(const Card& card) const;
    void Complete();
    void Mismatch(const Card& a, const Card& b);
    void HideMismatch();

    std::array<Card, Cols * Rows> _cards;
    Card *_a = nullptr, *_b = nullptr;  // of the current turn
    float _hideT = -1;                  // until a wrong pair turns back
    float _moteT = 0;
    int _pairs = 0, _attempts = 0, _misses = 0;
    float _cw = 0, _ch = 0;
    Ref<Engine::Label> _hint;
};

}  // namespace Veltrane::MiniGames
