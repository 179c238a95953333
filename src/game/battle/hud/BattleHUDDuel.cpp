#include <cmath>

#include "battle/hud/BattleHUD.h"
#include "battle/hud/BattleManager.h"
#include "core/Fmt.h"
#include "core/G.h"
#include "core/Loc.h"
#include "engine/base/Numbers.h"
#include "online/LocalOnlineService.h"
#include "save/PlayerSave.h"
#include "ui/Pin.h"
#include "ui/ProcSprites.h"
#include "ui/SocialKit.h"
#include "ui/Tw.h"

namespace Veltrane::Battle {

void BattleHUD::BuildDuel(RectOf top) {
    _duel = UIKit::Stretch(UIKit::New("Duel", top));
    _left = BuildDuelist(false);
    _right = BuildDuelist(true);

    const Sprite disc = ProcSprites::Circle(128, Color::Rgb(0x1A1F3D), Theme::Gold, 7);
    _duelClockRt = &UIKit::Pin(UIKit::Image(_duel, disc, {}, false, "Clock"), 0.5f, 1, 0, -110, 122, 122)->rect;
    UIKit::At(UIKit::Image(_duelClockRt, ProcSprites::Glow(64, 1.6f), {1, 0.82f, 0.4f, 0.28f}, false, "Glow"), 0.5f,
              0.5f, 0, 0, 190, 190);
    _duelClock = UIKit::Stretch(UIKit::OneLine(UIKit::Text(_duelClockRt, "", 36, Theme::Gold, {}, Tx::Thick, "Time")),
                                0, 0, 0, 4);
    _duel->SetActive(false);
}

// The right side fills from the right: its bars are mirrored, and their labels back again.
static void Mirror(UIKit::Bar& bar) {
    bar.rect.scale = {-1, 1};
    if (bar.Label) bar.Label->rect.scale = {-1, 1};
}

BattleHUD::Duelist BattleHUD::BuildDuelist(bool right) {
    const float edge = right ? 1 : 0, in = right ? -1 : 1;
    const Along along = right ? Along::Right : Along::Left;
    Duelist side;
    side.Name = UIKit::OneLine(UIKit::Text(_duel, "", 32, right ? Color::Rgb(0xFFC2C2) : Color(), along, Tx::Thick,
                                           right ? "NameR" : "NameL"));
    UIKit::Pin(side.Name.Get(), edge, 1, 146 * in, -104, 330, 42)->ellipsis = true;
    side.Hp = UIKit::MakeBar(_duel, right ? Theme::HpRed : Color::Rgb(0x35C878), DuelBarW, DuelBarH, true, 24);
    UIKit::At(side.Hp.Get(), edge, 1, (136 + DuelBarW / 2) * in, -156, DuelBarW, DuelBarH, 0.5f, 1);
    side.Shield = UIKit::MakeBar(_duel, Theme::ShieldBlue, 300, DuelShH, false);
    UIKit::At(side.Shield.Get(), edge, 1, right ? -326 : 306, -200, 300, DuelShH, 0.5f, 1);
    side.Luck =
        UIKit::OneLine(UIKit::Text(_duel, "", 23, Theme::TextDim, along, Tx::Outline, right ? "LuckR" : "LuckL"));
    UIKit::Pin(side.Luck.Get(), edge, 1, 146 * in, -211, 330, 36);
    if (!right) return side;
    Mirror(*side.Hp);
    Mirror(*side.Shield);
    return side;
}

// --- For each battle

void BattleHUD::ShowDuel() {
    const BattleConfig& cfg = _sim->Cfg;
    _duelOn = BattleKinds::IsDuel(cfg.Kind) && !cfg.PvpCalibration;
    for (const Ref<RectNode>& part : _pveTop) part->SetActive(!_duelOn);
    PlacePause();
    _duel->SetActive(_duelOn);
    _duelClockLast = -1;
    if (!_duelOn) return;

    const PlayerPtr foe = G::Battle ? G::Battle->DuelOpponent : nullptr;
    DuelAvatar(_left, G::Online ? G::Online->Me() : nullptr, 0);
    DuelAvatar(_right, foe, 1);
    _left.Name->SetText(SocialKit::Safe(G::S().playerName));
    _right.Name->SetText(SocialKit::Safe(foe ? foe->Name : cfg.Opponent ? cfg.Opponent->Name : ""));
    _left.Luck->SetText(LuckLine(_sim->HeroFortune()));
    _right.Luck->SetText(LuckLine(_sim->RivalFortune()));
    _left.Hp->Set(1, "");
    _right.Hp->Set(1, "");
}

// Beside the opponent's face in a duel, otherwise in the corner.
void BattleHUD::PlacePause() {
    if (_duelOn)
        UIKit::Pin(_pause.Get(), 1, 1, -170, -20, 84, 84);
    else
        UIKit::Pin(_pause.Get(), 1, 1, -20, -24, 100, 100);
    UIKit::SetStyle(_pause.Get(), Btn::Dark);
}

void BattleHUD::DuelAvatar(Duelist& side, const PlayerPtr& who, float edge) {
    if (side.Avatar) side.Avatar->Destroy();
    if (!who) return;
    side.Avatar = UIKit::Pin(SocialKit::Avatar(_duel, who, 116), edge, 1, 16 - 32 * edge, -112, 116, 116);
}

std::string BattleHUD::LuckLine(float fortune) {
    const int v = ToInt(RoundEven((fortune - 1) * 100));
    const char* color = v > 0 ? "#7CFF9B" : v < 0 ? "#FF8A8A" : "#D6DCF0";
    return Loc::F("Khí Vận <color={0}>{1}{2}%</color>", color, v < 0 ? "" : "+", v);
}

// --- Each frame

void BattleHUD::TickDuel() {
    TickDuelist(_left, *_sim->Hero);
    if (_sim->Rival) TickDuelist(_right, *_sim->Rival);
    TickClock();
}

void BattleHUD::TickDuelist(const Duelist& side, const SimUnit& unit) {
    side.Hp->Set(unit.Alive ? unit.HpFrac() : 0, Fmt::Num(std::max(0.f, unit.Hp)));
    const float most = std::max(unit.MaxShield, unit.Shield);
    side.Shield->Set(most > 0 ? unit.Shield / most : 0);
}

void BattleHUD::TickClock() {
    const int left = ToInt(std::ceil(_sim->TimeLeft()));
    if (std::exchange(_duelClockLast, left) == left) return;
    char text[16];
    std::snprintf(text, sizeof text, left < 60 ? "%d" : "%d:%02d", left < 60 ? left : left / 60, left % 60);
    const bool ending = left <= 10 && _sim->Cfg.TimeLimit > 0;
    _duelClock->SetText(text);
    _duelClock->color = ending ? Color::Rgb(0xFF6B6B) : Theme::Gold;
    if (ending && left > 0) Tw::Pop(_duelClockRt.Get(), 1.12f, 0.2f);
}

}  // namespace Veltrane::Battle
