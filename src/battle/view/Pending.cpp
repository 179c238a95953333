#include "battle/view/BattleView.h"

// What is still to be drawn. Each line leaves when its own file comes.
namespace Veltrane::Battle {

// Crits, kills, souls, loot
void BattleView::CritVfx(float, float, float, float) {}
void BattleView::CritBurst(float, float, float) {}
void BattleView::KillBurst(float, float, float, bool) {}
void BattleView::SoulRelease(float, float, float, bool) {}
Color BattleView::SoulColor(bool) const {
    return {0.78f, 0.96f, 1, 1};
}
void BattleView::SoulWisps(float, float, bool) {}

// Sword paths
void BattleView::StepDao(float) {}
void BattleView::ResetDao() {}
Color BattleView::SlashTint() const {
    return {};
}

// Qi swords
void BattleView::BeginQiDive(const BattleEvent&, ProjView&) {}
void BattleView::StepQiDive(const SimProjectile&, ProjView&, float) {}
void BattleView::EndQiDive(ProjView&) {}

// Effects by name, skill moments
void BattleView::PlayVfx(const BattleEvent&) {}
void BattleView::Lightning(Vec2, Vec2, const Color&) {}
void BattleView::PillarFx(float, float, float, float, const Color&, float) {}
bool BattleView::IsCharge(const SimUnit&) {
    return false;
}

}  // namespace Veltrane::Battle
