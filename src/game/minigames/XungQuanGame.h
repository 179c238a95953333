#pragma once

#include <array>
#include <functional>

#include "minigames/MiniGameBase.h"
#include "minigames/XungQuanRules.h"

namespace Veltrane::MiniGames {

// The trial at the gates of a realm's next layer, or its repetition for a better foundation: an orb of qi runs round
// the meridians, and a tap breaks the gate that it passes.
class XungQuanGame : public MiniGameBase {
public:
    static MiniGameDef MakeDef();
    XungQuanGame(const MiniGameDef& def, int step, bool retrain, bool widen, bool heart);

    std::function<void()> Again;  // starts another layer's trial

    std::string GameName() const override;
    std::string HowTo() const override;
    std::string Note() const override;
    Sprite GameIcon() const override;
    float Duration() const override { return _q.duration; }
    int MaxHearts() const override { return std::max(_q.beads, 1) + (_heart ? 1 : 0); }
    std::string HeartsLabel() const override;
    Color Accent() const override { return Color::Rgb(0x7FE7FF); }
    Color SkyTop() const override { return Color::Rgb(0x0B1630); }
    Color SkyBottom() const override { return Color::Rgb(0x050A18); }
    Sprite Backdrop() const override;
    float BackdropDim() const override { return 0.38f; }
    std::string MusicName() const override { return "bgm_cultivate"; }
    bool DailyReward() const override { return false; }
    std::string ComboWord() const override;
    Vec2 CountdownAt() const override { return _center; }
    float CountdownScale() const override { return 0.8f; }
    std::string QuitLabel() const override;
    std::string QuitHint() const override;

    void BuildGame(RectNode* play) override;
    void UpdateGame(float dt) override { _rules.Run(dt); }
    float Score01() override { return Success ? _rules.Ratio() : 0; }
    void Ambient(float dt) override;
    void OnBegin() override;
    void OnPress(Vec2 p, int pointer) override;
    void OnTimeUp() override;
    void OnHeartsDepleted() override;
    void Forfeit() override;
    void OnFinish() override;
    void OnResult() override;
    std::string ResultTitle() const override;
    std::string ResultDetail() const override;
    int StarsFor(float s01) const override;
    void Settle(float s01, Settled then) override;
    void ResultButtons(std::vector<ResultBtn>& list) override;
    void FillResultBox(RectNode* box, const std::optional<Reward>& reward) override;

private:
    using Seal = XungQuanRules::Seal;

    static constexpr Color Gold{1, 0.83f, 0.28f, 1}, Qi{0.5f, 0.9f, 1, 1}, DemonCol{0.84f, 0.45f, 1, 1};

    // XungQuanGame.cpp: play
    void Break(bool perfect, Vec2 at);
    void Slip(const std::string& word, Vec2 at);
    void Celebrate();

    // XungQuanScene.cpp: what is seen
    Vec2 Pos(float ang) const;
    std::string LayerLine() const;
    Engine::Ring* AddRing(RectNode* parent, const char* name, float thickness, float radius, const Color& color) const;
    Engine::Ring* AddArc(RectNode* parent, const char* name, float thickness, float ang, float seconds) const;
    void BuildHero(RectNode* play);
    void BuildRing(RectNode* play);
    void BuildOrb(RectNode* play);
    void BuildTexts(RectNode* play);
    void ShowSeals();  // those that came, and those that went
    void MakeSeal(Seal& seal);
    void DropSeal(const Seal& seal);
    void RefreshCount();
    void MoveOrb();
    void GlowSeals(float dt);
    void GlowAura();
    void FillSuccess(RectNode* box);
    void FillFailure(RectNode* box);
    void GradeBadge(RectNode* box);
    std::string GrowthText() const;

    const int _step;
    const bool _retrain, _widen, _heart;
    const XungQuanDef _q;
    const int _realm, _oldGrade;
    XungQuanRules _rules;

    float _t = 0, _heat = 0, _heroFlare = 0;
    Vec2 _center{0, 40};
    float _r = 390;
    Color _realmCol;

    int _grade = 0;
    bool _applied = false;
    float _atkBefore = 0, _hpBefore = 0, _atkAfter = 0, _hpAfter = 0;
    double _lost = 0;

    Ref<RectNode> _sealLayer, _orb;
    Ref<Image> _hero, _aura, _orbGlow;
    Ref<Ring> _ringGlow;
    std::array<Ref<Image>, 8> _points;
    std::array<Ref<Image>, 10> _trail;
    std::array<float, 10> _trailAng;
    Ref<Label> _count;
};

}  // namespace Veltrane::MiniGames
