#include "battle/view/BattleView.h"
#include "battle/view/UnitView.h"

namespace Veltrane::Battle {

void BattleView::StartTelegraph(const BattleEvent& e) {
    HideLane();
    _telegraphT = 0;
    _telegraphDur = std::max(e.Value, 0.1f);
    _teleOwner = e.A;
    _teleAt = {e.X, e.Y + 0.02f};
    _teleW = e.X2 > 0 ? std::clamp(1.8f * e.X2, 2.2f, 3.4f) : 2.8f;
    const UnitView* caster = ViewOf(e.A);
    if (caster && IsCharge(*caster->U)) BuildLane(caster->U->X, e.X, e.Y);
    _tele->Show(_teleAt, _teleW, 0, 0, GroundDecalOrder, 0);
}

void BattleView::StepTelegraph(float dt) {
    _telegraphT += dt;
    const UnitView* caster = ViewOf(_teleOwner);
    float p = _telegraphT / _telegraphDur;
    if (caster && caster->U->CastSkill >= 0 && caster->U->CastTotal > 0)
        p = 1 - std::clamp(caster->U->CastT / caster->U->CastTotal, 0.f, 1.f);
    else if (p >= 1)
        return EndTelegraph();
    float alpha = std::clamp(_telegraphT / 0.12f, 0.f, 1.f);
    _tele->Show(_teleAt, _teleW, p, alpha, GroundDecalOrder, dt);
    for (int i = 0; i < _laneN; i++) {
        float place = float(i + 1) / float(_laneN + 1);
        float lit = p < place ? 0.25f : 0.75f + 0.25f * std::clamp(1 - 6 * (p - place), 0.f, 1.f);
        _lane[size_t(i)]->color.a = alpha * lit;
    }
}

void BattleView::EndTelegraph() {
    if (_tele) _tele->Hide();
    HideLane();
    _teleOwner = 0;
}

}  // namespace Veltrane::Battle
