#include "Life.h"

#include <algorithm>
#include <cmath>

#include "core/G.h"
#include "core/Rng.h"
#include "core/TimeUtil.h"
#include "data/GameData.h"
#include "engine/base/Random.h"
#include "meta/CultivationSystem.h"
#include "meta/HeroStats.h"
#include "meta/IdleSystem.h"
#include "meta/InventorySystem.h"
#include "meta/MarketRules.h"
#include "meta/ProgressSystem.h"
#include "meta/Sect.h"
#include "net/BattleSetup.h"
#include "online/ArenaRules.h"

namespace Veltrane::Balance {
namespace {

constexpr double FirstSitting = 1200, TickEvery = 20, BetweenBattles = 8;
constexpr int Rematches = 8;

// In gems: by the market, and what only its own shop takes by the best ware there.
double Worth(const std::string& id) {
    static const std::map<std::string, double> own{{"pearl", 0}, {"honor", 0.2}, {"contrib", 0.24}, {"sude", 0.6}};
    auto found = own.find(id);
    return found == own.end() ? double(Meta::MarketRules::GemValue(id)) : found->second;
}

std::map<std::string, int64_t> Purse() {
    std::map<std::string, int64_t> purse;
    for (const auto& entry : G::S().wallet) purse[entry->id] = entry->amount;
    return purse;
}

double Gains(const std::map<std::string, int64_t>& before) {
    double gems = 0;
    for (const auto& [id, now] : Purse()) {
        auto was = before.find(id);
        gems += Worth(id) * double(std::max<int64_t>(0, now - (was == before.end() ? 0 : was->second)));
    }
    return gems;
}

}  // namespace

const std::vector<Habit>& Life::Habits() {
    static const std::vector<Habit::Sitting> thrice{{7.5, 10}, {12.2, 10}, {20.5, 20}};
    static const std::vector<Habit> habits{
        {"casual", {{20.5, 10}}, 0.45f},
        {"regular", thrice},
        {"devoted", {{7, 20}, {9.5, 15}, {12.1, 30}, {15, 15}, {18, 20}, {20.1, 50}, {22.3, 30}}, 0.6f, 2},
        {"hasty", thrice, 0.5f, 1.5, false},
    };
    return habits;
}

int Life::WantedPace(double day) {
    return int(14 * std::pow(std::max(0.0, day), 0.63));
}

Life::Life(Habit habit, unsigned seed, Pace pace)
    : _habit(std::move(habit)), _pace(std::move(pace)), _luck(seed), _fate(seed) {
    TimeUtil::FrozenUnix = FirstMidnight + int64_t(_habit.Day.front().Hour * 3600);
    TimeUtil::Floor = 0;
    Random::Seed(seed);
    Rng::Reseed(int(seed));
    LocalOnlineService::Cosmetic = false;
    _save = SaveManager::InMemory();
    _save->IsNew = true;
    _save->Data->createdUtc = TimeUtil::FrozenUnix;
    _save->Data->playerId = "P" + std::to_string(seed * 7919);  // makes the other people
    G::InitSystems(G::Data, _save.get());
    _world = std::make_unique<LocalOnlineService>();
    G::Online = _world.get();
    _world->Init();
    _toasts = Events::Toast.Listen([this](const std::string& text) { _toast = text; });
}

Life::~Life() {
    G::Online = nullptr;
    G::SaveMgr = nullptr;
    TimeUtil::FrozenUnix = 0;
    LocalOnlineService::Cosmetic = true;
}

const std::vector<Life::Day>& Life::Live(int days) {
    for (int day = 0; day < days; ++day) {
        _days.emplace_back();
        for (const Habit::Sitting& sitting : _habit.Day) {
            int64_t begin = FirstMidnight + day * 86400 + int64_t(sitting.Hour * 3600);
            TimeUtil::FrozenUnix = std::max(TimeUtil::FrozenUnix, begin);
            _left = sitting.Minutes * 60;
            if (G::S().stageCleared == 0) _left = std::max(_left, FirstSitting);
            Sit();
        }
        LookBack();
    }
    return _days;
}

// What was done longest ago comes first, so that everything gets its turn.
void Life::Sit() {
    struct Pastime {
        const char* Name;
        Feature Needs;
        void (Life::*Run)();
    };
    static constexpr Pastime all[]{{"dungeons", Feature::Dungeons, &Life::Dungeons},
                                   {"tower", Feature::Tower, &Life::Tower},
                                   {"minigames", Feature::MiniGames, &Life::MiniGames},
                                   {"arena", Feature::Arena, &Life::Arena},
                                   {"sect", Feature::Clan, &Life::SectDay},
                                   {"sect duels", Feature::Clan, &Life::SectDuels},
                                   {"beast", Feature::Clan, &Life::Beast},
                                   {"garden", Feature::Clan, &Life::Garden},
                                   {"master", Feature::SuDo, &Life::Master},
                                   {"disciples", Feature::SuDo, &Life::Disciples},
                                   {"veins", Feature::Veins, &Life::Veins},
                                   {"dwelling", Feature::Veins, &Life::Dwelling},
                                   {"market", Feature::Market, &Life::MarketHall},
                                   {"friends", Feature::Social, &Life::Friends}};
    bool isLong = _left > 700;
    _deed = "claims";
    Do("hello", {}, 4);
    if (G::S().stageCleared > 0) {  // the game begins with a fight
        Claim();
        Grow();
    }
    Campaign(_days.size() <= 2 ? 0.8 : isLong ? 0.3 : 0.45);

    std::vector<const Pastime*> order;
    for (const Pastime& pastime : all)
        if (G::Progress->IsUnlocked(pastime.Needs)) order.push_back(&pastime);
    std::ranges::stable_sort(order, {}, [&](const Pastime* p) { return _last[p->Name]; });
    double turn = 0;
    for (const Pastime* pastime : order) {
        if (!Have(40)) break;
        _deed = pastime->Name;
        double before = _left;
        (this->*pastime->Run)();
        if (before - _left > 3) _last[pastime->Name] = double(TimeUtil::FrozenUnix) + ++turn;
    }
    if (Have(60)) Grow();
    Campaign(1);
    Sweep();
    Claim();
    Grow();
}

void Life::LookBack() {
    const PlayerSave& s = G::S();
    Day& day = _days.back();
    day.Stage = s.stageCleared;
    day.RealmStep = s.realmStep;
    day.Tower = s.towerFloor;
    day.Power = G::Hero->Power();
    for (const LeaderEntry& row : _world->Leaderboard(Online::Board::Tower))
        if (row.IsMe) day.TowerRank = row.Rank;
    for (int uid : s.equipped) {
        GearPtr item = G::Inv->Find(uid);
        if (!item) continue;
        day.GearLevel += item->level / 6.0;
        day.Rarity += item->rarity / 6.0;
        day.Top += G::Inv->SetOf(item)->IsS();
    }
    if (Meta::Sect::In()) {
        day.BeastDealt = Meta::Sect::C()->bossDamageToday / std::max(1.0, _world->ClanBossMaxHp());
        // The others go on until midnight.
        int64_t now = std::exchange(TimeUtil::FrozenUnix, FirstMidnight + int64_t(_days.size()) * 86400 - 1);
        day.BeastFell = _world->ClanBossHp() <= 0;
        TimeUtil::FrozenUnix = now;
    }
    day.Purse = Purse();
}

void Life::Use(double seconds) {
    _left -= seconds;
    _part += seconds;
    _sinceTick += seconds;
    _days.back().Deeds[_deed].Seconds += seconds;
    TimeUtil::FrozenUnix += int64_t(_part);
    _part -= double(int64_t(_part));
    if (_sinceTick < TickEvery) return;
    _sinceTick = 0;
    G::Progress->EnsureDaily();
    _world->Clock();
}

float Life::Score() {
    return std::min(1.f, _habit.Skill + 0.45f * std::uniform_real_distribution<float>()(_luck));
}

Net::TxReply Life::Do(std::string_view command, const Net::TxArgs& args, double seconds) {
    auto before = Purse();
    _toast.clear();
    Net::TxReply reply;
    Net::Backend::Send(command, args, [&](const Net::TxReply& r) { reply = r; });
    _days.back().Deeds[_deed].Gems += Gains(before);
    if (!reply.Ok) ++_refused[std::string(command) + " " + reply.Err + ": " + _toast];
    Use(seconds);
    return reply;
}

// Begins a round of a timed game and plays it; the round's id, or nothing when it was refused.
std::string Life::Round(std::string_view command, const Net::TxArgs& args, double seconds) {
    Net::TxReply begun = Do(command, args, 2);
    auto round = begun.Ok ? begun.Result<Net::RoundOut>() : std::nullopt;
    if (!round) return {};
    Use(seconds);
    return round->id;
}

static BattleConfig Prepared(const BattleTicket& ticket) {
    BattleConfig cfg = *BattleSetup::For(ticket);
    BattleSetup::Complete(cfg, ticket);
    return cfg;
}

float Life::ChanceIn(const BattleTicket& ticket) {
    BattleConfig cfg = Prepared(ticket);
    int won = 0;
    for (int i = 1; i <= Rematches; ++i) won += Balance::Fight(cfg, cfg.Seed + i).Won;
    return float(won) / Rematches;
}

Trial Life::Play(const BattleTicket& ticket, float odds) {
    if (!_pace) {
        BattleConfig cfg = Prepared(ticket);
        return Balance::Fight(cfg, cfg.Seed);
    }
    Trial trial;
    trial.Won = odds == 0 || Chance(double(odds));
    trial.Stars = 3;
    trial.Kills = 35;
    trial.Time = 50;
    trial.Score01 = 0.8f;
    trial.HeroHpFrac = 0.5f;
    return trial;
}

// Fights what the arguments name; nothing when that was refused.
const Life::Bout* Life::Fight(const std::string& kind, const Net::TxArgs& start) {
    Net::TxReply begun = Do("battle_start", start, 2);
    auto ticket = begun.Ok ? begun.Result<Net::TicketOut>() : std::nullopt;
    if (!ticket) return nullptr;
    Bout bout{.Kind = kind, .Day = int(_days.size()), .Stage = G::S().stageCleared + 1};
    bout.Result.Won = true;
    if (!ticket->taken) {
        const BattleTicket t = G::S().battle;
        if (t.opp.power > 0) bout.Odds = Online::ArenaRules::WinChance(t.hero.power, t.opp.power);
        if (kind == "arena" && !_pace) bout.Chance = ChanceIn(t);
        Trial r = Play(t, bout.Odds);
        Use(double(r.Time) / _habit.Speed + BetweenBattles);
        Do("battle_finish",
           Net::TxArgs::A("id", ticket->id, "won", r.Won, "stars", r.Stars, "gold", r.Gold, "kills", r.Kills, "time",
                          r.Time, "hp", std::clamp(r.HeroHpFrac, 0.f, 1.f), "score", std::clamp(r.Score01, 0.f, 1.f),
                          "pills", r.Pills, "damage", r.DamageDealt, "adRevives", r.AdRevives),
           2);
        bout.Revived = r.AdRevives > 0;
        bout.Result = r;
    }
    return &_bouts.emplace_back(std::move(bout));
}

}  // namespace Veltrane::Balance
