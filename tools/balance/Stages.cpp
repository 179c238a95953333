/*
 * Searches for the hero power that wins often enough in a place, and prints it beside the
 * recommended one. Stages, tower floors and dungeon levels are first gathered as Place entries;
 * Print then spreads the searches over threads and writes the rows in their original order. Duels
 * and the sect's beast are not searched: they are fought at set powers and print their averages
 * directly.
 */
#include "Stages.h"

#include <cmath>
#include <cstdio>

#include "Trial.h"
#include "battle/BattleConsole.h"
#include "core/G.h"
#include "data/GameData.h"
#include "net/BattleSetup.h"

namespace Veltrane::Balance {
namespace {

// Over 24 battles, 14 wins (0.583) are too few and 15 (0.625) are enough.
constexpr double Wanted = 0.6;
constexpr int Battles = 24;

// A battle without its hero; With adds one for each power that is tried.
struct Place {
    std::string Name;
    BattleConfig Cfg;
    int Stage = 1;  // how far players are who come here
    // Must be above zero: it sets the bounds of the search and divides the power found.
    int64_t Recommended = 0;
};

struct Measure {
    double Power = 0;
    // A single battle at that power, with seed 1; despite the name it can be a lost one.
    BattleResult Won;
};

// Works on a copy, so the place stays unchanged while several powers are tried on it.
BattleConfig With(const Place& place, double power) {
    BattleConfig cfg = place.Cfg;
    cfg.Hero = std::make_shared<const HeroLoadout>(SampleHero(int64_t(power), place.Stage));
    return cfg;
}

// Halves the interval of powers, in steps that multiply.
Measure PowerNeeded(const Place& place) {
    // The bounds are a sixteenth and sixteen times the recommended power: 1600 gives 100 to 25600,
    // and the first middle is 1600 again. Nine halvings leave the ends about 1% apart. The answer
    // is high, the end that reached the wanted share, or the upper bound if no power tried did.
    double low = double(place.Recommended) / 16, high = low * 256;
    for (int i = 0; i < 9; ++i) {
        double middle = std::sqrt(low * high);
        (WinRate(With(place, middle), Battles) < Wanted ? low : high) = middle;
    }
    return {high, Fight(With(place, high), 1)};
}

void Print(const std::vector<Place>& places) {
    // Sized beforehand, so each job writes its own element and nothing moves while threads are
    // running.
    std::vector<Measure> found(places.size());
    Spread(int(places.size()), [&](int i) { found[size_t(i)] = PowerNeeded(places[size_t(i)]); });
    std::puts("place\tpower\tof recommended\tseconds\tlevel\tkills");
    for (size_t i = 0; i < places.size(); ++i) {
        const Measure& m = found[i];
        std::printf("%s\t%.0f\t%.2f\t%.0f\t%d\t%d\n", places[i].Name.c_str(), m.Power,
                    m.Power / double(places[i].Recommended), double(m.Won.Time), m.Won.Level, m.Won.Kills);
    }
}

// The stage whose monsters have that level.
int StageOf(int level) {
    // Takes the first stage at or above the level, counting on levels that rise: with 3, 5 and 8,
    // level 6 gives stage 3. A level beyond them all gives the last stage.
    int stage = 1;
    while (stage < int(G::Data->World.stages.size()) && G::Data->Stage(stage).level < level) ++stage;
    return stage;
}

}  // namespace

void MeasureStages(int first, int last) {
    std::vector<Place> places;
    for (int id = first; id <= last; ++id) {
        const StageDef& def = G::Data->Stage(id);
        places.push_back({std::to_string(id) + " " + def.mode, BattleSetup::Stage(def, 0), id, def.recPower});
    }
    Print(places);
}

// What one fight does to the sect's beast, for each point of power.
static void MeasureBeast() {
    for (int stage : {20, 60, 120, 200, 320}) {
        const StageDef& def = G::Data->Stage(stage);
        BattleConfig cfg = BattleSetup::ClanBoss({.stage = def.level + 5});
        cfg.Hero = std::make_shared<const HeroLoadout>(SampleHero(def.recPower, stage));
        double damage = 0;
        for (int seed = 1; seed <= Battles; ++seed) damage += Fight(cfg, seed).DamageDealt / Battles;
        std::printf("sect beast at stage %d: %.0f damage, %.1f for each point of power\n", stage, damage,
                    damage / double(def.recPower));
    }
}

// Equal fighters should share the wins, and a duel should last half a minute.
static void MeasureDuels() {
    for (int stage : {20, 120, 320}) {
        double power = double(G::Data->Stage(stage).recPower);
        for (double edge : {0.7, 0.85, 1.0, 1.2, 1.5}) {
            // The rival keeps the full power; only the challenger is scaled by edge.
            BattleTicket ticket{.opp = BattleSetup::Pack(SampleHero(int64_t(power), stage))};
            BattleConfig cfg = BattleSetup::Arena(ticket);
            cfg.Hero = std::make_shared<const HeroLoadout>(SampleHero(int64_t(power * edge), stage));
            double won = 0, seconds = 0;
            // Four times the usual number, 96 fights, so that one fight shifts the share by about
            // 1%.
            for (int seed = 1; seed <= Battles * 4; ++seed) {
                BattleResult r = Fight(cfg, seed);
                won += r.Won;
                seconds += double(r.Time);
            }
            std::printf("duel at stage %d with %.2f of the rival's power: %.0f%% won in %.0f seconds\n", stage, edge,
                        won * 100 / (Battles * 4), seconds / (Battles * 4));
        }
    }
}

void MeasureSides() {
    MeasureDuels();
    MeasureBeast();
    std::vector<Place> places;
    for (int floor : {1, 4, 5, 12, 15, 32, 35, 72, 75, 122, 125}) {
        BattleConfig cfg = BattleSetup::Tower(floor);
        // Floors divisible by 5 are held against the boss's recommended power, the others against
        // the normal one.
        int64_t power = floor % 5 ? G::Data->RecPower(cfg.EnemyLevel) : G::Data->RecPowerBoss(cfg.EnemyLevel);
        places.push_back({"tower " + std::to_string(floor), cfg, StageOf(cfg.EnemyLevel), power});
    }
    for (const DungeonDef& def : G::Data->World.dungeons) {
        for (int level : {1, 8, 16, 24, 32, 40}) {
            // Levels count from 1 but rows from 0, so each dungeon needs at least 40 rows.
            const DungeonLevelDef& row = def.levels[size_t(level - 1)];
            int stage = StageOf(row.enemyLevel);
            // The last argument cycles from 1 to 10, moving on every 20 stages: stage 130 gives 7,
            // stage 200 gives 1 again.
            places.push_back({def.id + " " + std::to_string(level),
                              BattleSetup::Dungeon(def, level, 1 + stage / 20 % 10), stage, row.recPower});
        }
    }
    Print(places);
}

}  // namespace Veltrane::Balance
