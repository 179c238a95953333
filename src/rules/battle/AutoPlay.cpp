#include "battle/AutoPlay.h"

#include <limits>

#include "core/Events.h"
#include "core/Front.h"
#include "core/G.h"
#include "core/Loc.h"
#include "data/GameData.h"
#include "meta/ProgressSystem.h"
#include "meta/Wallet.h"

namespace Veltrane::Battle {

bool AutoPlay::On() {
    return G::HasSave() && G::S().autoPlayOn;
}

void AutoPlay::Toggle() {
    bool& on = G::S().autoPlayOn;
    on = !on;
    G::Save();
    Events::ShowToast(Loc::T(on ? "Tự Động Tu Luyện: BẬT" : "Tự Động Tu Luyện: TẮT"));
}

static float Score(const BattleSim& sim, const PerkRuntime::Offer& o) {
    float score = 10 * float(sim.Perks.SetCount(o.Perk->setId)) + float(o.Perk->rarity);
    if (o.NextLv > 1) score += 4;
    if (o.IsRare) score += 25;
    return score;
}

int AutoPlay::PickPerk(const BattleSim& sim) {
    float best = std::numeric_limits<float>::lowest();
    int pick = 0;
    for (int i = 0; i < int(sim.CurrentOffers.size()); ++i) {
        const PerkRuntime::Offer& o = sim.CurrentOffers[size_t(i)];
        if (o.IsAwaken) return i;
        const float score = Score(sim, o);
        if (score <= best) continue;
        best = score;
        pick = i;
    }
    return pick;
}

std::string AutoPlay::Level(BattleSim& sim) {
    const int i = PickPerk(sim);
    std::string name;
    bool awaken = false;
    if (i < int(sim.CurrentOffers.size())) {
        const PerkRuntime::Offer& o = sim.CurrentOffers[size_t(i)];
        name = o.Perk->name;
        awaken = o.IsAwaken;
    }
    sim.PickOffer(i);
    if (awaken)
        Front::Sfx("sfx_levelup", 0.8f);
    else
        Front::Sfx("sfx_perk_pick", 0.45f);
    if (!name.empty()) Events::ShowToast((awaken ? Loc::T("▶▶ Thức tỉnh: ") : "▶▶ ") + name);
    return name;
}

void AutoPlay::Event(BattleSim& sim) {
    const int options = sim.CurrentEvent ? int(sim.CurrentEvent->Options.size()) : 0;
    for (int i = 0; i < options; ++i) {
        if (sim.ResolveEvent(i)) return;
    }
    sim.SkipEvent();
}

// The first revive of a battle costs an advert, and adverts are skipped.
bool AutoPlay::FreeRevive(const BattleSim* sim) {
    return sim && (sim->FreeRevives > 0 || !sim->ReviveUsed);
}

int AutoPlay::FreeWay(const BattleSim& sim) {
    return sim.FreeRevives >= 1 ? BattleSim::ReviveFree : BattleSim::ReviveAd;
}

bool AutoPlay::CanChain(const StageDef* next, std::string& why) {
    why.clear();
    if (!On() || !next) return false;
    const int cost = G::Progress->StageEnergyCost(*next);
    if (cost < 1 || G::Wallet->Has("energy", cost)) return true;
    why = Loc::T("Hết Linh Lực — Tự Động tạm dừng");
    return false;
}

bool AutoPlay::CanChainDungeon(const DungeonDef* d, int nextLevel, std::string& why) {
    why.clear();
    if (!On() || !d || d->levels.empty()) return false;
    if (nextLevel > int(d->levels.size())) {
        why = Loc::T("Đã tới cấp cao nhất — Tự Động dừng");
        return false;
    }
    if (G::Progress->DungeonTicketsLeft(*d) > 0) return true;
    why = Loc::T(G::Wallet->Has("ticket", 1) ? "Hết lượt hôm nay — Tự Động không tự dùng Lệnh Bài"
                                             : "Hết lượt Bí Cảnh hôm nay — Tự Động dừng");
    return false;
}

bool AutoPlay::CanChainTower(int nextFloor, std::string& why) {
    why.clear();
    if (!On()) return false;
    const int floors = G::Data->World.tower.floors;
    if (floors < 1 || floors >= nextFloor) return true;
    why = Loc::T("Đã tới tầng cao nhất — Tự Động dừng");
    return false;
}

}  // namespace Veltrane::Battle
