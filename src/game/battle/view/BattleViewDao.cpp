#include <cmath>

#include "battle/view/BattleView.h"
#include "battle/view/FxCurves.h"
#include "meta/Outfits.h"
#include "ui/Art.h"
#include "ui/ProcSprites.h"

namespace Veltrane::Battle {

static constexpr Color DaoGold = Color::Rgb(0xFFD35A);

void BattleView::StepDao(float dt) {
    if (!Sim || !Sim->Hero) return;
    if (Sim != _daoSim) {
        ResetDao();
        _daoSim = Sim;
    }
    const SimUnit& hero = *Sim->Hero;
    float live = Frozen() ? 0 : dt;
    _daoT += double(live);
    int order = SortFor(hero.Y);
    const FootingScope scope(_footing, WithHero());
    StepQi(hero, live, order);
    StepTran(hero, dt, live, order);
    StepAura(hero, dt, live, order);
}

void BattleView::ResetDao() {
    _daoSim = nullptr;
    _qiVis.fill(0);
    _qiOut.fill(false);
    _qiBack.fill(0);
    for (size_t i = 0; i < _qi.size(); i++) {
        _qi[i]->node.SetActive(false);
        _qiGlow[i]->node.SetActive(false);
    }
    _qiFresh = true;
    _qiHad = 0;
    _diveBatch = -1;
    _qiElem = -1;

    _tranFly.fill(-1);
    _tranDrop.fill(false);
    _tranStand.fill(false);
    _tranWas = false;
    _tranFresh = true;
    _tranLit = 0;
    _tranClose = -1;
    _tranLift = _tranFade = 0;
    _tranColFor = -1;
    HideTran();

    _theLast = 0;
    _theColFor = -1;
    _auraVis = _auraRel = 0;
    _theWasFull = false;
    if (_auraRoot) _auraRoot->SetActive(false);
}

Sprite BattleView::FlySword() {
    Sprite sword = Art::Get("VFX/vfx_flysword");
    return sword ? sword : ProcSprites::Crescent();
}

// --- Colours, each mixed once for what it stands for

void BattleView::QiColors(Color& glow, Color& blade) {
    Elem elem = Sim->KiemKhiElem;
    if (_qiElem != int(elem)) {
        _qiElem = int(elem);
        _qiEc = elem == Elem::none || elem == Elem::all ? Color::Rgb(0x9FE0FF) : ElemColor(elem);
        _qiQc = _qiEc.Toward({}, 0.55f);
    }
    glow = _qiEc;
    blade = _qiQc;
}

Color BattleView::PathColor(Elem elem) {
    return elem == Elem::none || elem == Elem::all ? DaoGold : ElemColor(elem).Toward(DaoGold, 0.45f);
}

Color BattleView::TranColor() {
    if (_tranColFor != Sim->DaoKiemTran) {
        _tranColFor = Sim->DaoKiemTran;
        _tranCol = PathColor(Sim->Perks.DaoElem("kiemtran"));
    }
    return _tranCol;
}

Color BattleView::TheColor() {
    if (_theColFor != Sim->DaoTatSat) {
        _theColFor = Sim->DaoTatSat;
        _theCol = PathColor(Sim->Perks.DaoElem("tatsat"));
    }
    return _theCol;
}

Color BattleView::SlashTint() const {
    return _awakenSlash ? *_awakenSlash : Outfits::SlashTint();
}

Color BattleView::MeleeTint() {
    return Outfits::SlashTint();
}

// --- Chance that repeats

float BattleView::Frac(float x) {
    return x - std::floor(x);
}

float BattleView::Hash01(float x) {
    return Frac(std::sin(12.9898f * x) * 43758.547f);
}

// --- Turning

// The shorter way round, between -180 and 180.
static float TurnBetween(float a, float b) {
    float d = b - a - 360 * std::floor((b - a) / 360);
    return d > 180 ? d - 360 : d;
}

float BattleView::Turned(float a, float b, float t) {
    return a + TurnBetween(a, b) * std::clamp(t, 0.f, 1.f);
}

// Flies out of where a blow has landed.
void BattleView::ImpactLine(float x, float y, Vec2 dir, float r0, float len, const Color& c) {
    Fx& line = NewFx(ProcSprites::Streak(), x, y, 1, c, 0.2f, true, 1240);
    Vec2 own = line.Sr->Size();
    float sx = len / own.x, sy = 0.07f / own.y;
    line.Tr().angle = AngleOf(dir);
    line.Tr().scale = {0.001f, sy};
    line.Step = [=, start = Vec2{x, y}](Fx& f, float k) {
        f.MoveTo(start + dir * (r0 + 0.5f * len + 0.6f * Out(k)));
        f.Tr().scale = {(1 - 0.5f * k) * sx, sy};
        f.Fade(1 - k);
    };
}

}  // namespace Veltrane::Battle
