// The road, the ways beside it, and the arena.
#include <algorithm>

#include "Life.h"
#include "core/G.h"
#include "core/TimeUtil.h"
#include "data/GameData.h"
#include "meta/AlchemySystem.h"
#include "meta/HeroStats.h"
#include "meta/IdleSystem.h"
#include "meta/ProgressSystem.h"
#include "meta/Wallet.h"
#include "online/ArenaRules.h"

namespace Veltrane::Balance {

using Net::TxArgs;

// Spends a share of the time that is left on new stages.
void Life::Campaign(double share) {
    // The old label is kept and put back at the end, so that time spent afterwards does not run
    // under this pastime. Grow does the same when it is called from within.
    std::string deed = std::exchange(_deed, "campaign");
    // With 600 seconds left and a share of 0.5 he stops at 300. With 60 left the floor of 45 holds
    // instead of 30, so no bout starts with less.
    double until = std::max(45.0, _left * (1 - share));
    // With a pace the limit is 0, so the loop below fights nothing and GoAtPace does all the
    // clearing.
    int last = _pace ? 0 : int(G::Data->World.stages.size());
    if (_pace) GoAtPace();
    for (int losses = 0; _left > until && G::S().stageCleared < last;) {
        const StageDef& def = G::Data->Stage(G::S().stageCleared + 1);
        if (!G::Wallet->Has("energy", G::Progress->StageEnergyCost(def))) break;
        // Taken before the bout, because Grow may change the hero afterwards and _clears must hold
        // what he won with.
        std::shared_ptr<const HeroLoadout> hero = G::Hero->Current();
        const Bout* bout = Fight("stage", TxArgs::A("kind", "stage", "stage", def.id));
        if (!bout) break;
        bool won = bout->Result.Won, narrow = bout->Result.Score01 >= 0.8f;
        if (won) {
            _clears[def.id] = hero;
            losses = 0;
            // Doubling is worth the bother only if the win brought more than five minutes of idle
            // gold: at 100 a minute, over 500.
            if (G::Progress->CanDouble() && G::S().lastWinGold > G::Idle->GoldPerMinute(true) * 5) Do("stage_double");
        }
        // He grows after a defeat too, so even the last bout of a sitting leads to better gear.
        Grow();
        // Beaten clearly, the player comes back stronger; beaten narrowly, he tries once more at once.
        if (!won && (!narrow || ++losses > 1)) break;
    }
    _deed = deed;
}

void Life::GoAtPace() {
    // The extra 0.1 is 2.4 hours: at noon of the second day the pace is asked for day 1.6 instead
    // of 1.5.
    double day = double(TimeUtil::FrozenUnix - FirstMidnight) / 86400 + 0.1;  // what this sitting brings is his, too
    int target = std::min(_pace(day), int(G::Data->World.stages.size()));
    // Time left is not asked here, so the pace is met even when the sitting is too short for it.
    while (G::S().stageCleared < target) {
        const StageDef& def = G::Data->Stage(G::S().stageCleared + 1);
        // He grows before the loadout is noted, so the record shows the hero as he would have
        // entered this stage.
        Grow();
        _clears[def.id] = G::Hero->Current();
        // No battle runs to report these events, so they are raised by hand, with a flat 35 kills
        // a stage, and the expected gold stands in for what a run would gather.
        Events::Track("stage", 1);
        Events::Track("kill", 35);
        G::Progress->CompleteStage(def, 3, G::Progress->ExpectedRunGold(def));
        Use(50);
    }
}

// What energy is left sweeps the last stage that was won.
void Life::Sweep() {
    std::string deed = std::exchange(_deed, "campaign");
    while (G::S().stageCleared > 0 && G::Wallet->Has("energy", G::Data->B().energyCost) &&
           Do("stage_sweep", TxArgs::A("stage", G::S().stageCleared), 1.5).Ok) {
    }
    _deed = deed;
}

// As strong as the monsters of the stage before the player.
bool Life::WithinReach(int enemyLevel, double courage) const {
    // With a pace, power says nothing about progress, so the level of the last cleared stage is
    // the measure. Otherwise a hero of power 1000 with courage 1.15 goes for what asks less than
    // 1150.
    return _pace ? enemyLevel <= G::Data->Stage(G::S().stageCleared).level
                 : double(G::Data->RecPower(enemyLevel)) < courage * double(G::Hero->Power());
}

void Life::Dungeons() {
    for (const DungeonDef& def : G::Data->World.dungeons) {
        bool stuck = false;
        while (Have(5) && G::S().stageCleared >= def.unlock && G::Progress->CanEnterDungeon(def)) {
            // From best level 4 of 10 the next is 5. At 10 of 10 the next is 10 again, which is no
            // climb and so leads to a sweep.
            int best = G::Progress->DungeonOf(def.id).maxLevel, next = std::min(best + 1, int(def.levels.size()));
            bool climbs = !stuck && next > best && Have(70) && WithinReach(def.levels[size_t(next - 1)].enemyLevel, 1);
            // Sweeping needs a cleared level, so with none yet the first is fought whatever
            // WithinReach says. After a lost climb the remaining entries go into sweeps.
            if (best > 0 && !climbs) {
                if (!Do("dungeon_sweep", TxArgs::A("dungeon", def.id), 2).Ok) break;
                continue;
            }
            if (!Have(60)) break;
            const Bout* bout = Fight(def.id, TxArgs::A("kind", "dungeon", "dungeon", def.id, "level", next));
            if (!bout) break;
            stuck = !bout->Result.Won;
        }
    }
}

void Life::Tower() {
    while (Have(70)) {
        int floor = G::Progress->TowerNext();
        // Courage above 1 lets him try floors somewhat beyond his power; the first defeat ends the
        // climb for this visit.
        if (!WithinReach(G::Progress->TowerEnemyLevel(floor), 1.15)) break;
        const Bout* bout = Fight("tower", TxArgs::A("kind", "tower", "floor", floor));
        if (!bout || !bout->Result.Won) break;
    }
}

void Life::MiniGames() {
    for (const MiniGameDef& def : G::Data->Meta.minigames) {
        while (G::S().stageCleared >= def.unlock && G::Progress->MiniPlaysLeft(def) > 0 && Have(60)) {
            float score = Score();
            if (def.id == "alchemy") {
                // The alchemy game is played as a free craft of a fixed recipe, apart from the
                // paid brewing in Brew.
                TxArgs free = TxArgs::A("recipe", "don_tuvi", "exam", false, "free", true);
                std::string id = Round("craft_start", free, 35);
                // An empty id means that the round was not opened, so there is nothing to finish.
                if (id.empty()) break;
                // One score grades all three parts alike: 0.9 gives 3, 0.7 gives 2 and 0.5 gives
                // 1.
                int grade = score > 0.85f ? 3 : score > 0.6f ? 2 : 1;
                Do("craft_finish", TxArgs::A("id", id, "grades", std::vector<int>(3, grade), "score01", score), 2);
            } else {
                std::string id = Round("mini_start", TxArgs::A("game", def.id), 38);
                if (id.empty()) break;
                Do("mini_finish", TxArgs::A("id", id, "score01", score, "score", int(score * 1000)), 2);
            }
        }
    }
    Brew();
}

// The hardest opponent who is shown as a fair one.
void Life::Arena() {
    while (Have(50) && Online::ArenaRules::TriesLeft() > 0) {
        auto opponents = _world->ArenaOpponents(false);
        PlayerPtr pick = opponents.front();
        for (const PlayerPtr& p : opponents)
            if (Online::ArenaRules::WinChance(G::Hero->Power(), p->Power) > 0.45f) pick = p;
        if (!Fight("arena", TxArgs::A("kind", "arena", "opp", pick->Id))) break;
    }
    // Purchases take turns, h_break first and then h_shard, until less than 400 honour is left or
    // one is refused.
    for (int i = 0; G::Wallet->Get("honor") >= 400; ++i)
        if (!Do("arena_honor_buy", TxArgs::A("id", i % 2 ? "h_shard" : "h_break")).Ok) break;
}

}  // namespace Veltrane::Balance
