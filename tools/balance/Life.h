#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <random>
#include <string>
#include <vector>

#include "Trial.h"
#include "save/SaveManager.h"

namespace Veltrane::Balance {

// One player's days under the game's own rules: three visits a day, nothing bought, fair but not perfect play.
class Life {
public:
    // How many stages are cleared by then (in days, with their parts). With a pace every battle up to there counts as
    // won: so grows a player who goes that fast.
    using Pace = std::function<int(double day)>;

    struct Day {
        int Stage = 0;  // cleared
        int RealmStep = 0, Tower = 0, Meridian = 0;
        double GearLevel = 0, Rarity = 0;  // of what is worn, on average
        int64_t Power = 0;
        double Minutes = 0;  // played
        int Battles = 0, Lost = 0;
        std::string Purse;
    };
    struct Clear {
        int Day = 0, Losses = 0;
        double Minutes = 0;  // played until then
        std::shared_ptr<const HeroLoadout> Hero;
    };

    // Quick at first, then a few stages a day: 14 on the first day, 48 in a week, 120 in a month.
    static int WantedPace(double day);

    explicit Life(unsigned seed, Pace pace = nullptr);
    const std::vector<Day>& Live(int days);
    const std::map<int, Clear>& Clears() const { return _clears; }  // by stage

private:
    void Visit();
    void Claim();
    void Grow();
    void WearBest();
    void SpendStones();
    void ForgeSet();
    void Cultivate();
    void Brew();
    void TendPets();
    void Pull();
    void Campaign();
    bool FightStage(int stage);
    void GoAtPace();
    bool EnterDungeon(const DungeonDef& def, int level);
    void SideBattles();
    void ClimbTower();
    void PlayMiniGames();
    void ClearStage(const StageDef& def, int stars, int64_t gold);
    BattleResult Battle(BattleConfig cfg);
    bool WithinReach(int enemyLevel) const;

    std::unique_ptr<SaveManager> _save;
    std::mt19937 _chance;
    Pace _pace;
    std::vector<Day> _days;
    std::map<int, Clear> _clears;
    std::map<int, int> _losses;  // by stage
    double _seconds = 0;
    float _lastScore = 0;
};

void PrintLife(int days, unsigned seed, Life::Pace pace = nullptr);

}  // namespace Veltrane::Balance
