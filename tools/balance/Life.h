#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <random>
#include <string>
#include <vector>

#include "Trial.h"
#include "core/Events.h"
#include "net/Backend.h"
#include "online/LocalOnlineService.h"
#include "save/SaveManager.h"

namespace Veltrane::Balance {

// How somebody plays.
struct Habit {
    struct Sitting {
        double Hour, Minutes;
    };
    std::string Name;
    std::vector<Sitting> Day;
    float Skill = 0.5f;    // the least score of a mini-game
    double Speed = 1.5;    // of battles
    bool Collects = true;  // one top set; else wears what the quick button picks
};

// Somebody who lives in the game for weeks: asks for nothing but what a screen offers, through the same commands, in
// the minutes that he has, and fights his battles.
class Life {
public:
    static constexpr int64_t FirstMidnight = 1736096400;  // Monday 2025-01-06 in the game's zone

    // How many stages are cleared by then (in days, with their parts). With a pace no battle is fought, and all up to
    // there count as won: so grows a player who goes that fast.
    using Pace = std::function<int(double day)>;

    // What a pastime took and brought in a day.
    struct Deed {
        double Seconds = 0, Gems = 0;  // gains at the market's worth
    };
    struct Bout {
        std::string Kind;
        int Day = 0, Stage = 0;
        float Odds = 0;    // as shown, between fighters
        float Chance = 0;  // in the arena: how often the same duel is won
        bool Revived = false;
        BattleResult Result;
    };
    struct Day {
        int Stage = 0;                                         // cleared
        int RealmStep = 0, Tower = 0, TowerRank = 0, Top = 0;  // top pieces that are worn
        double GearLevel = 0, Rarity = 0;                      // of what is worn, on average
        int64_t Power = 0;
        double BeastDealt = 0;  // of its health, by this player
        bool BeastFell = false;
        std::map<std::string, Deed> Deeds;
        std::map<std::string, int64_t> Purse;
    };

    // Quick at first, then a few stages a day: 14 on the first day, 48 in a week, 120 in a month.
    static int WantedPace(double day);
    static const std::vector<Habit>& Habits();  // casual, regular, devoted, and a regular one who collects no set

    Life(Habit habit, unsigned seed, Pace pace = nullptr);
    ~Life();
    const std::vector<Day>& Live(int days);
    const std::vector<Day>& Days() const { return _days; }
    const std::vector<Bout>& Bouts() const { return _bouts; }
    const std::map<std::string, int>& Refused() const { return _refused; }  // by command and reason
    const std::map<int, std::shared_ptr<const HeroLoadout>>& Clears() const { return _clears; }  // by stage

private:
    // Life.cpp: time, commands, battles
    Net::TxReply Do(std::string_view command, const Net::TxArgs& args = {}, double seconds = 1);
    std::string Round(std::string_view command, const Net::TxArgs& args, double seconds);
    const Bout* Fight(const std::string& kind, const Net::TxArgs& start);
    Trial Play(const BattleTicket& ticket, float odds);
    static float ChanceIn(const BattleTicket& ticket);
    void Use(double seconds);
    bool Have(double seconds) const { return _left >= seconds; }
    bool Chance(double chance) { return std::uniform_real_distribution<>()(_luck) < chance; }
    bool Fate(double chance) { return std::uniform_real_distribution<>()(_fate) < chance; }  // of a breakthrough
    float Score();                                                                           // of a mini-game
    void Sit();
    void LookBack();

    // LifeGrowth.cpp: what makes the hero stronger
    void Claim();
    void Grow();
    void Shop();
    void Dress();
    bool WearPromising();
    void ClearBag();
    void Upgrade();
    void ForgeTop();
    void Cultivate();
    void TendPets();
    void Brew();

    // LifeFights.cpp: the road, its side ways and the arena
    void Campaign(double share);
    bool WithinReach(int enemyLevel, double courage) const;
    void GoAtPace();
    void Sweep();
    void Dungeons();
    void Tower();
    void MiniGames();
    void Arena();

    // LifeCompany.cpp: sect, school, veins, dwelling, market, friends
    void JoinSect();
    void SectDay();
    void SectStudy();
    void SectDuels();
    void Beast();
    void Garden();
    void Master();
    void Disciples();
    void Veins();
    void Dwelling();
    void SpinReels();
    void MarketHall();
    void Friends();

    Habit _habit;
    Pace _pace;
    std::mt19937 _luck, _fate;  // apart, so that a life's breakthroughs fall alike whatever else changes
    std::unique_ptr<SaveManager> _save;
    std::unique_ptr<LocalOnlineService> _world;
    Subscription _toasts;
    std::string _toast;
    double _left = 0, _part = 0, _sinceTick = 0;  // seconds
    std::string _deed;
    std::map<std::string, double> _last;  // when each pastime was last done
    std::string _short;                   // what the next piece of gear waits for
    std::vector<Day> _days;
    std::vector<Bout> _bouts;
    std::map<std::string, int> _refused;
    std::map<int, std::shared_ptr<const HeroLoadout>> _clears;
};

}  // namespace Veltrane::Balance
