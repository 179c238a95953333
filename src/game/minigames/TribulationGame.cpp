#include "minigames/TribulationGame.h"

#include <cmath>
#include <utility>

#include "core/Events.h"
#include "core/Front.h"
#include "core/G.h"
#include "core/Loc.h"
#include "data/GameData.h"
#include "engine/base/Random.h"
#include "meta/CultivationSystem.h"
#include "ui/UIFx.h"

namespace Veltrane::MiniGames {

static constexpr Color red = Color::Rgb(0xFF8A8A), hurt = Color::Rgb(0xFF6B81), near = Color::Rgb(0x8FF7FF);

TribulationGame::TribulationGame(const MiniGameDef& def, bool forBreakthrough)
    : MiniGameBase(def),
      _breakthrough(forBreakthrough),
      _realm(G::Cult ? G::Cult->RealmIndex() : 0),
      _rules(forBreakthrough, _realm),
      _cloudHeat(size_t(_rules.Lanes), 0) {}

std::string TribulationGame::NextRealmName() const {
    const auto& realms = G::Data->Meta.realms;
    return size_t(_realm) + 1 < realms.size() ? realms[size_t(_realm) + 1].name.str() : "";
}

// --- What the frame asks

std::string TribulationGame::GameName() const {
    return _breakthrough ? Loc::T("Đột Phá Cảnh Giới") : MiniGameBase::GameName();
}

std::string TribulationGame::HowTo() const {
    return Loc::T(
        "Kiếp vân sẽ <color=#FF6B6B>cảnh báo</color> cột thiên lôi sắp giáng xuống.\nChạm nửa trái / phải màn hình "
        "(hoặc kéo ngang) để né. Trụ vững 30 giây!");
}

std::string TribulationGame::Note() const {
    if (!_breakthrough) return Loc::T("Né sát nút được thưởng điểm \"Né hay\"!");
    const std::string next = NextRealmName();
    const std::string aim = next.empty() ? "" : Loc::F("Độ kiếp lên <color=#FFFFFF>{0}</color>. ", next);
    if (PillsPaid < 1) return Loc::F("{0}Không có Phá Cảnh Đan hộ thể.", aim);
    return Loc::F("{0}Đã dùng {1} Phá Cảnh Đan: {2}% hóa giải thiên lôi (còn {3}). Thất bại sẽ mất đan.", aim,
                  PillsPaid, int(RoundEven(Block * 100)), _pillsLeft);
}

std::string TribulationGame::ComboWord() const {
    return Loc::T("Né hay");
}

std::string TribulationGame::QuitLabel() const {
    return _breakthrough ? Loc::T("Bỏ cuộc") : MiniGameBase::QuitLabel();
}

std::string TribulationGame::QuitHint() const {
    return _breakthrough ? Loc::T("Bỏ cuộc tính là độ kiếp thất bại: mất Phá Cảnh Đan đã dùng (tu vi không mất).")
                         : MiniGameBase::QuitHint();
}

// --- Fingers

void TribulationGame::OnPress(Vec2 p, int pointer) {
    _fingers[pointer] = {p};
    MoveTo(_rules.Lane + (p.x < 0 ? -1 : 1));
}

void TribulationGame::OnMove(Vec2 p, int pointer) {
    const auto found = _fingers.find(pointer);
    if (found == _fingers.end()) return;
    Finger& finger = found->second;
    if (std::abs(p.x - finger.pressed.x) >= 45) finger.drags = true;
    if (!finger.drags) return;
    const int lane = int(std::floor(p.x / _laneW + float(_rules.Lanes) / 2));
    if (const int target = std::clamp(lane, 0, _rules.Lanes - 1); target != _rules.Lane) MoveTo(target);
}

void TribulationGame::OnRelease(Vec2, int pointer) {
    _fingers.erase(pointer);
}

void TribulationGame::OnCancelInput() {
    _fingers.clear();
}

void TribulationGame::MoveTo(int lane) {
    if (lane < 0 || lane >= _rules.Lanes) return Wobble();
    LeaveGhost();
    _rules.MoveTo(lane, Elapsed);
    Front::Sfx("sfx_dash", 0.45f, Random::Range(1.f, 1.15f), 0.05f);
}

// --- Play

void TribulationGame::UpdateGame(float dt) {
    _rules.Invuln = std::max(0.f, _rules.Invuln - dt);
    PayTime();
    if (_rules.Due(dt, TimeLeft)) SpawnPattern();
    TickStrikes(dt);
}

void TribulationGame::PayTime() {
    const int second = int(Elapsed);
    if (second <= _secondMark) return;
    Score += 5 * (second - _secondMark);
    _secondMark = second;
    if (second == 20) Banner(Loc::T("Lôi kiếp cuối cùng!"), red, 70, 0.7f, 300);
}

void TribulationGame::SpawnPattern() {
    const size_t before = _rules.Strikes.size();
    const auto pattern = _rules.Spawn(Elapsed);
    for (size_t i = before; i < _rules.Strikes.size(); i++) Announce(_rules.Strikes[i]);
    if (pattern != TribulationRules::Pattern::Wall) return;
    MiniFx::FloatText(Hud, Loc::T("Thiên Lôi Trận!"), {0, TopY() - 380}, red, 56, 60, 1.1f);
    Front::Sfx("sfx_warning", 0.8f);
}

void TribulationGame::TickStrikes(float dt) {
    for (size_t i = _rules.Strikes.size(); i-- > 0;) {
        Strike& strike = _rules.Strikes[i];
        strike.T -= dt;
        Show(strike, dt);
        float& heat = _cloudHeat[size_t(strike.Lane)];
        heat = std::max(heat, strike.Progress());
        if (strike.T > 0) continue;
        const Strike landed = strike;
        _rules.Strikes.erase(_rules.Strikes.begin() + std::ptrdiff_t(i));
        Fire(landed);
        if (State != Phase::Playing) return;  // that was the last heart, and the others are gone
    }
}

void TribulationGame::Fire(const Strike& strike) {
    using Landing = TribulationRules::Landing;
    MiniFx::Kill(strike.Col);
    Bolt(LaneX(strike.Lane));
    _cloudHeat[size_t(strike.Lane)] = 1.4f;
    const Landing landing = _rules.Land(strike.Lane, Elapsed);
    if (landing == Landing::Dodged || landing == Landing::NearMiss) Score += 10;
    if (landing == Landing::NearMiss) NearMiss();
    if (landing == Landing::Warded) Blocked();
    if (landing == Landing::Hit) Hurt();
}

void TribulationGame::Blocked() {
    MiniFx::Ring(Fx, 12, HeroAt(120), {1, 0.85f, 0.35f, 1}, 150, 520, 0.45f);
    MiniFx::Pulse(Fx, HeroAt(120), {1, 0.9f, 0.45f, 0.8f}, 200, 520, 0.4f);
    MiniFx::FloatText(Fx, Loc::T("Hộ Thể!"), HeroAt(310), Theme::Gold, 56, 130, 0.95f);
    Front::Sfx("sfx_shield");
}

void TribulationGame::Hurt() {
    _hitFlash = 1;
    Shake(32, 0.45f);
    Flash({1, 0.2f, 0.25f, 0.4f}, 0.35f);
    MiniFx::Burst(Fx, HeroAt(120), hurt, {.count = 16, .speed = 700, .size = 30});
    MiniFx::FloatText(Fx, Loc::T("Đạo tâm -1"), HeroAt(310), hurt, 52, 130, 0.95f);
    Front::Sfx("sfx_hit");
    Front::Sfx("sfx_error", 0.6f);
    MiniFx::Buzz();
    LoseHeart();
}

void TribulationGame::NearMiss() {
    AddCombo();
    AddScore(25 + 5 * std::min(Combo, 10), HeroAt(330), near, 42);
    MiniFx::FloatText(Fx, Loc::T("Né hay!"), HeroAt(400), near, 46, 90, 0.8f);
    Front::Sfx("sfx_swipe", 0.6f, 1.2f);
}

float TribulationGame::Score01() {
    const float held = Success ? 1 : std::clamp(Elapsed / Duration(), 0.f, 1.f);
    return std::clamp(0.6f * held + 0.4f * float(Hearts) / 3, 0.f, 1.f);
}

// --- The end

void TribulationGame::OnTimeUp() {
    Finish(true, _breakthrough ? Loc::T("Độ Kiếp Thành Công!") : Loc::T("Vượt Qua Thiên Kiếp!"));
}

void TribulationGame::OnHeartsDepleted() {
    Finish(false, _breakthrough ? Loc::T("Độ Kiếp Thất Bại!") : Loc::T("Đạo Tâm Tan Vỡ!"));
}

void TribulationGame::Forfeit() {
    Finish(false, _breakthrough ? Loc::T("Bỏ Cuộc") : Loc::T("Kết Thúc"));
}

void TribulationGame::OnFinish() {
    for (const Strike& strike : std::exchange(_rules.Strikes, {})) MiniFx::Kill(strike.Col);
    if (!Success) return;
    Score += 100 * Hearts;
    RectNode* pillar =
        UIFx::Pillar(Play, HeroAt(-10), Color::Rgb(0x9AD8FF), TopY() - _groundY + 140, 0.5f * _laneW, 1.9f);
    if (pillar && _hero) pillar->SetIndex(_hero->Index());
    MiniFx::Ring(Fx, 12, HeroAt(120), Theme::Gold, 150, 900, 0.8f);
    MiniFx::Burst(Fx, HeroAt(120), Theme::Gold, {.count = 30, .speed = 900, .size = 34, .life = 1, .gravity = -600});
    Front::Sfx(_breakthrough ? "sfx_realm_surge" : "sfx_levelup");
}

// The other side decides whether the realm was broken.
void TribulationGame::Settle(float s01, Settled then) {
    if (!_breakthrough) return MiniGameBase::Settle(s01, std::move(then));
    Report("trib_finish", TxArgs::A("id", RoundId, "success", Success), [this, then](const auto& out) {
        Success = out && out->success;
        then({}, false, Score);
    });
}

void TribulationGame::OnResult() {
    if (!_breakthrough || !Success || std::exchange(_applied, true)) return;
    Events::RaiseProfile();
    _newRealm = G::Cult->FullName();
}

std::string TribulationGame::ResultTitle() const {
    if (_breakthrough) return Success ? Loc::T("Đột Phá Thành Công!") : Loc::T("Độ Kiếp Thất Bại");
    return Success ? Loc::T("Vượt Qua Thiên Kiếp!") : Loc::T("Đạo Tâm Tan Vỡ");
}

std::string TribulationGame::ResultDetail() const {
    const int held = int(Success ? Duration() : std::min(Elapsed, Duration()));
    std::string text = Loc::F(
        "Trụ vững <color=#FFD447>{0}s</color> · Né hay <color=#8FF7FF>{1}</color> · Trúng lôi "
        "<color=#FF6B81>{2}</color>",
        held, _rules.Near, _rules.Hits);
    if (_rules.Blocks > 0) text += Loc::F(" · Hộ thể <color=#FFD447>{0}</color>", _rules.Blocks);
    return text;
}

}  // namespace Veltrane::MiniGames
