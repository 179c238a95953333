#pragma once

#include <map>
#include <vector>

#include "minigames/MiniGameBase.h"
#include "minigames/TribulationRules.h"

namespace Veltrane::MiniGames {

// Thirty seconds under the storm: lightning is announced lane by lane, and the hero steps out of its way. Played every
// day for its rewards, and once for each realm to break through.
class TribulationGame : public MiniGameBase {
public:
    TribulationGame(const MiniGameDef& def, bool forBreakthrough);

    int PillsPaid = 0;
    float Block = 0;  // the chance that the pills ward off a bolt

    std::string GameName() const override;
    std::string HowTo() const override;
    std::string Note() const override;
    float Duration() const override { return TribulationRules::Duration; }
    int MaxHearts() const override { return 3; }
    Color Accent() const override { return Color::Rgb(0x9D7BFF); }
    Color SkyTop() const override { return Color::Rgb(_breakthrough ? 0x10061A : 0x0C0A20); }
    Color SkyBottom() const override { return Color::Rgb(_breakthrough ? 0x4A1E4E : 0x3A2B63); }
    Sprite Backdrop() const override { return Art::Get("Backgrounds/bg_mg_tribulation"); }
    std::string MusicName() const override { return _breakthrough ? "bgm_tribulation" : "bgm_minigame"; }
    bool DailyReward() const override { return !_breakthrough; }
    bool SinglePointer() const override { return false; }
    std::string ComboWord() const override;
    std::string QuitLabel() const override;
    std::string QuitHint() const override;

    void BuildGame(RectNode* play) override;
    void UpdateGame(float dt) override;
    float Score01() override;
    void Ambient(float dt) override;
    void OnBegin() override;
    void OnPress(Vec2 p, int pointer) override;
    void OnMove(Vec2 p, int pointer) override;
    void OnRelease(Vec2 p, int pointer) override;
    void OnCancelInput() override;
    void OnTimeUp() override;
    void OnHeartsDepleted() override;
    void Forfeit() override;
    void OnFinish() override;
    void OnResult() override;
    std::string ResultTitle() const override;
    std::string ResultDetail() const override;
    void Settle(float s01, Settled then) override;
    void ResultButtons(std::vector<ResultBtn>& list) override;
    void FillResultBox(RectNode* box, const std::optional<Reward>& reward) override;

private:
    using Strike = TribulationRules::Strike;

    struct Finger {
        Vec2 pressed;
        bool drags = false;
    };

    // TribulationGame.cpp: play
    std::string NextRealmName() const;
    float LaneX(int lane) const { return _laneW * (float(lane) - float(_rules.Lanes - 1) / 2); }
    Vec2 HeroAt(float up) const { return {_heroX, _groundY + up}; }
    void MoveTo(int lane);
    void PayTime();
    void SpawnPattern();
    void TickStrikes(float dt);
    void Fire(const Strike& strike);
    void Hurt();
    void Blocked();
    void NearMiss();

    // TribulationScene.cpp: what is seen
    void BuildSky(RectNode* play);
    void BuildDais(RectNode* play);
    void BuildClouds(RectNode* play);
    bool Strikes(int lane) const;
    int Beside() const;
    void BuildHero(RectNode* play);
    void BuildRain(RectNode* play);
    void Announce(Strike& strike);
    void AddMarks(Strike& strike, float half);
    void Show(Strike& strike, float dt);
    void LeaveGhost();
    void Wobble();
    void MoveHero();
    void GlowClouds(float dt);
    void Rain(float dt);
    void FlashSky(float dt);
    void FillSuccess(RectNode* box);

    // TribulationBolt.cpp
    void Bolt(float x);
    void Jag(Vec2 from, Vec2 foot, int segments, bool light);
    void Scorch(Vec2 foot);
    void Thunderclap(float x, Vec2 foot);

    const bool _breakthrough;
    const int _realm;
    TribulationRules _rules;
    std::map<int, Finger> _fingers;
    int _secondMark = 0;
    int64_t _pillsLeft = 0;
    bool _applied = false;
    std::string _newRealm;

    float _laneW = 270, _groundY = -710, _cloudY = 640, _colTop = 570, _heroX = 0;
    float _t = 0, _ambientBolt = 3, _hitFlash = 0;
    int _lastBoltFrame = -1;
    bool _cloudArt = false;
    std::vector<float> _cloudHeat;

    struct Drop {
        Ref<Image> image;
        Vec2 at;
    };
    Ref<RectNode> _sky, _warnLayer, _groundFx, _hero, _rainLayer;
    Ref<Image> _heroImg, _aura;
    Ref<Engine::Ring> _shield;
    std::vector<Ref<Image>> _clouds;
    std::vector<Ref<Graphic>> _runes;
    std::vector<Ref<RectNode>> _rings;
    std::vector<Drop> _rain;
};

}  // namespace Veltrane::MiniGames
