#include <cmath>

#include "battle/hud/BattleHUD.h"
#include "core/G.h"
#include "core/Loc.h"
#include "core/TimeUtil.h"
#include "engine/base/Numbers.h"
#include "ui/Art.h"
#include "ui/Pin.h"
#include "ui/ProcSprites.h"
#include "ui/UITextScale.h"

namespace Veltrane::Battle {

static constexpr float barW = 560;

void BattleHUD::BuildModes(RectOf top) {
    _modeRoot = UIKit::Pin(UIKit::New("ModeBar", top), 0.5f, 1, 0, -206, barW, 34);
    _modeBar = UIKit::At(UIKit::MakeBar(_modeRoot, Theme::Gold, barW, 24, false), 0.5f, 0.5f, 0, 0, barW, 24);
    _fastMark = &UIKit::Image(_modeRoot, ProcSprites::White(), Color::Rgb(0xFFF1C2), false, "Fast")->rect;
    _modeLabel = UIKit::At(UIKit::OneLine(UIKit::Text(_modeRoot, "", 22, {}, {}, Tx::Outline, "Label")), 0.5f, 0.5f, 0,
                           1, barW, 36);
    _modeLabel->style = Theme::MatBar();
    _modeRoot->SetActive(false);
    BuildLotuses(top);
}

void BattleHUD::BuildLotuses(RectOf top) {
    _lotuses = UIKit::Pin(UIKit::New("Lotus", top), 1, 1, -22, -132, 128, 38);
    const Sprite art = Art::Get("UIKit/lotus_on");
    for (size_t i = 0; i < _lotus.size(); i++) {
        auto* lotus = UIKit::Image(_lotuses, art ? art : ProcSprites::Circle(48, Theme::Gold, {}), {}, false,
                                   "L" + std::to_string(i));
        _lotus[i] = UIKit::Pin(lotus, 0, 0.5f, 44 * float(i), 0, 40, 38);
    }
    const Sprite plate = ProcSprites::Rounded(18, {0.05f, 0.05f, 0.09f, 0.66f}, {0.84f, 0.67f, 0.36f, 0.6f}, 2);
    _condBg = UIKit::Pin(UIKit::Image(top, plate, {}, false, "LotusesBg"), 0.5f, 1, 0, -246, 700, 46);
    _condLine = UIKit::Text(top, "", 24, Color::Rgb(0xFFE9B8), {}, Tx::Outline, "Lotuses");
    UIKit::Pin(UIKit::OneLine(_condLine.Get(), 22), 0.5f, 1, 0, -252, 1000, 34);
}

// --- For each battle

BattleHUD::Mode BattleHUD::ModeOf(const BattleSim& sim) {
    const BattleConfig& cfg = sim.Cfg;
    if (cfg.Kind != BattleKind::Stage) return Mode::None;
    if (sim.Gate) return Mode::Defense;
    if (cfg.Survive > 0) return Mode::Survival;
    return cfg.Mode == "blitz" && cfg.TimeLimit > 0 ? Mode::Blitz : Mode::None;
}

void BattleHUD::ShowModes() {
    static constexpr Color fills[] = {Theme::Gold, Theme::Jade, Color::Rgb(0x7CFF9B), Color::Rgb(0xFF8A4A)};
    _modeKind = ModeOf(*_sim);
    _modeRoot->SetActive(_modeKind != Mode::None);
    _modeBar->SetColor(fills[int(_modeKind)]);
    ShowFastMark();
    UITextScale::Size(_timer.Get(), _modeKind == Mode::Survival ? 46 : 34);
    ShowConditions();
}

// Where the end of the bar will be when the reward for speed runs out.
void BattleHUD::ShowFastMark() {
    const BalanceDef& b = G::Data->B();
    const float limit = _sim->Cfg.TimeLimit;
    const bool shown =
        _modeKind == Mode::Blitz && b.blitzFastBonus > 0 && b.blitzFastLeft > 0 && b.blitzFastLeft < limit;
    _fastMark->SetActive(shown);
    if (shown) UIKit::At(_fastMark.Get(), 0, 0.5f, b.blitzFastLeft / limit * barW, 0, 4, 30);
}

void BattleHUD::ShowConditions() {
    const BattleConfig& cfg = _sim->Cfg;
    const bool shown = cfg.Kind == BattleKind::Stage && cfg.Stage;
    _condT = shown ? 5 : 0;
    _lotuses->SetActive(shown);
    _condBg->rect.SetActive(shown);
    _condLine->rect.SetActive(shown);
    if (!shown) return;
    _condLine->SetText(
        Loc::F("Ba hoa sen: thắng · {0} · {1}", BattleSim::StarText(cfg.Star2), BattleSim::StarText(cfg.Star3)));
    _condBg->rect.SetSize({std::min(1040.f, _condLine->Preferred(1000, 34).x + 48), 46});
}

// --- Each frame

void BattleHUD::TickModes(float dt) {
    TickConditions(dt);
    if (_modeKind == Mode::Blitz) TickBlitz();
    if (_modeKind == Mode::Survival) TickSurvival();
    if (_modeKind == Mode::Defense) TickDefense();
}

void BattleHUD::TickConditions(float dt) {
    if (_condT > 0) {
        _condT -= dt;
        if (_sim->Boss) _condT = std::min(_condT, 0.6f);  // its name needs the place
        _condLine->color.a = _condBg->color.a = std::clamp(_condT / 0.6f, 0.f, 1.f);
        _condBg->rect.SetActive(_condT > 0);
        _condLine->rect.SetActive(_condT > 0);
    }
    if (!_lotuses->Active()) return;
    Lit(0, true);
    Lit(1, _sim->StarLive(_sim->Cfg.Star2));
    Lit(2, _sim->StarLive(_sim->Cfg.Star3));
}

void BattleHUD::Lit(int i, bool ok) {
    const float alpha = _sim->State == SimState::Won ? 1 : 0.95f;
    _lotus[size_t(i)]->color = ok ? Color{1, 1, 1, alpha} : Color{0.3f, 0.32f, 0.4f, 0.55f};
}

void BattleHUD::TickBlitz() {
    const BalanceDef& b = G::Data->B();
    const float left = _sim->TimeLeft();
    _modeBar->Set(left / std::max(1.f, _sim->Cfg.TimeLimit));
    if (left >= b.blitzFastLeft && b.blitzFastBonus > 0)
        ModeText("Thần tốc còn {0}s · +{1}% Linh thạch", std::to_string(ToInt(std::ceil(left - b.blitzFastLeft))));
    else
        ModeText("Còn {0}", TimeUtil::Hms(left));
}

void BattleHUD::TickSurvival() {
    const float held = std::clamp(_sim->Time / std::max(1.f, _sim->Cfg.Survive), 0.f, 1.f);
    _modeBar->Set(held);
    ModeText("Trụ vững {0}%", std::to_string(ToInt(std::floor(100 * held))));
}

void BattleHUD::TickDefense() {
    const float health = _sim->Gate ? _sim->Gate->HpFrac() : 0;
    _modeBar->Set(health);
    ModeText("Trận Nhãn {0}%", std::to_string(ToInt(std::ceil(100 * health))));
}

void BattleHUD::ModeText(std::string_view format, const std::string& value) {
    if (!_news.Mode.Is(value)) return;
    _modeLabel->SetText(Loc::F(format, value, int(RoundEven(G::Data->B().blitzFastBonus * 100))));
}

}  // namespace Veltrane::Battle
