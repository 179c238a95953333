// How the people of the world stand now: always around the player, whose strength anchors theirs.
#include <algorithm>
#include <array>
#include <cmath>

#include "core/G.h"
#include "data/GameData.h"
#include "engine/base/Numbers.h"
#include "meta/CultivationSystem.h"
#include "meta/HeroStats.h"
#include "meta/InventorySystem.h"
#include "meta/Lists.h"
#include "meta/Outfits.h"
#include "meta/ProgressSystem.h"
#include "meta/SuDo.h"
#include "online/ArenaRules.h"
#include "online/LocalOnlineService.h"
#include "online/OnlineHash.h"
#include "online/WorldTime.h"

namespace Veltrane::Online {

using OnlineHash::Hash;
using OnlineHash::U01;

static int StageCount() {
    return int(G::Data->World.stages.size());
}

float LocalOnlineService::Jit(const Bot& b, uint32_t salt) const {
    return 2 * U01(Hash(salt ^ _seed, uint32_t(b.Index), 17)) - 1;
}

bool LocalOnlineService::OnlineAt(const Bot& b, int64_t hourIdx) const {
    static constexpr std::array HourCurve{0.35f, 0.25f, 0.15f, 0.10f, 0.08f, 0.08f, 0.15f, 0.30f,
                                          0.40f, 0.45f, 0.45f, 0.50f, 0.60f, 0.55f, 0.45f, 0.45f,
                                          0.50f, 0.55f, 0.65f, 0.80f, 0.90f, 0.90f, 0.80f, 0.55f};
    float share = HourCurve[(hourIdx % 24 + 24) % 24];
    float chance = std::clamp(b.Activity * share * 1.15f, 0.f, 1.f);
    return U01(Hash(_seed ^ 0x51, uint32_t(b.Index), uint32_t(hourIdx))) < chance;
}

bool LocalOnlineService::BotOnline(const Bot& b) const {
    return OnlineAt(b, WorldTime::HourIdx(WorldTime::Now()));
}

int64_t LocalOnlineService::LastOnlineOf(const Bot& b, int64_t now) const {
    int64_t hour = WorldTime::HourIdx(now);
    for (int64_t h = hour - 1; h >= hour - 96; h--) {
        if (!OnlineAt(b, h)) continue;
        int early = ToInt(U01(Hash(_seed, uint32_t(b.Index), uint32_t(h))) * 2400);
        return (h + 1) * 3600 - WorldTime::VnOffset - early;
    }
    return now - 432000 + ToInt(b.U * 3600);
}

double LocalOnlineService::TypicalPower() {
    double logs = 0;
    int count = 0, cleared = G::S().stageCleared;
    for (int id = std::max(1, cleared); id <= std::min(cleared + 2, StageCount()); id++) {
        int64_t power = G::Data->Stage(id).recPower;
        if (power <= 0) continue;
        logs += std::log(double(power));
        count++;
    }
    return count > 0 ? std::exp(logs / count) : double(G::Hero->Power());
}

double LocalOnlineService::PowerOf(float atk, float hp, float shield, float crit, float critDmg, float aspd, float dr,
                                   float ls, float dmg) {
    const BalanceDef& b = G::Data->B();
    double offense = (1 + 0.5 * double(dmg)) * (1 + 0.6 * double(aspd)) *
                     (1 + std::max(0.0, double(critDmg) - 1) * double(std::clamp(crit, 0.f, 1.f))) *
                     double(b.powerAtk) * double(atk);
    return offense + (1 + double(ls)) * (1 + double(dr)) * double(b.powerHp) * double(hp) +
           double(b.powerShield) * double(shield);
}

void LocalOnlineService::Refresh(bool force) {
    double power = std::max(200.0, double(G::Hero->Power())), typical = std::max(200.0, TypicalPower());
    double anchor = std::max(0.6 * power, std::min(1.5 * power, std::sqrt(power * typical)));
    const PlayerSave& s = G::S();
    float progress = std::clamp(float(s.stageCleared) / float(std::max(1, StageCount())), 0.f, 1.f);
    anchor *= 1.08 - 0.28 * double(progress);
    int64_t hour = WorldTime::HourIdx(WorldTime::Now());
    bool same = _anchor > 0 && std::abs(anchor - _anchor) <= 0.02 * _anchor && hour == _hourStamp &&
                s.stageCleared == _stageStamp && s.realmStep == _realmStamp && s.towerFloor == _towerStamp;
    if (same && !force) return;
    _anchor = anchor;
    _typical = typical;
    _power = power;
    _hourStamp = hour;
    _stageStamp = s.stageCleared;
    _realmStamp = s.realmStep;
    _towerStamp = s.towerFloor;
    _snapVer++;
}

int LocalOnlineService::TowerFloors() {
    int floors = G::Data->World.tower.floors;
    return floors < 1 ? 999 : floors;  // no top
}

// How high players climb who stand at that stage: to monsters as strong as those they beat there.
static int FloorAt(int stage) {
    int floor = 0, level = stage < 1 ? 0 : G::Data->Stage(stage).level;
    while (floor < LocalOnlineService::TowerFloors() && G::Progress->TowerEnemyLevel(floor + 1) <= level) floor++;
    return floor;
}

// At least `low`, even where that lies above `high`.
static int Between(int low, float value, int high) {
    return std::max(low, std::min(ToInt(RoundEven(value)), high));
}

PlayerPtr LocalOnlineService::BuildSnap(const Bot& b, double targetPower) const {
    int64_t now = WorldTime::Now();
    if (!(targetPower > 0)) {
        float swing = std::sin(0.7f * (b.U * 9 + float(WorldTime::DayIndex(now) % 1000)));
        targetPower = std::max(60.0, _anchor * double(b.Ratio) * (1 + 0.05 * double(swing)));
    }
    auto s = std::make_shared<PlayerSnapshot>();
    GiveStats(b, targetPower, *s);
    double eff = std::max(0.05, double(s->Power) / std::max(1.0, _power));  // the player has 1
    GiveProgress(b, eff, *s);
    GivePet(b, eff, *s);
    s->Id = b.Id;
    s->Name = b.Name;
    s->MainSet = b.MainSet;
    s->Avatar = b.Avatar;
    s->Female = b.Female;
    s->ClanName = ClanNameOf(b);
    s->Look = LookOf(b, eff);
    s->ArenaPoints = ArenaPointsOf(b, now);
    s->Online = BotOnline(b);
    s->LastOnline = s->Online ? now : LastOnlineOf(b, now);
    return s;
}

// The player's own, bent by the bot's way of fighting and scaled to the power.
void LocalOnlineService::GiveStats(const Bot& b, double targetPower, PlayerSnapshot& s) {
    auto hero = G::Hero->Current();
    const StatBlock& stats = hero->Stats;
    s.Atk = b.AtkBias * std::max(8.f, hero->Atk);
    s.Hp = b.HpBias * std::max(100.f, hero->Hp);
    s.Shield = b.ShieldBias * std::max(0.f, hero->Shield);
    s.Crit = std::clamp(stats[Stat::crit] + b.CritAdd, 0.05f, 0.75f);
    s.CritDmg = std::max(1.5f, stats[Stat::critDmg] + b.CritDmgAdd);
    s.Aspd = std::clamp(stats[Stat::aspd] + b.AspdAdd, 0.f, 1.5f);
    s.Dr = std::clamp(stats[Stat::dr] + b.DrAdd, 0.f, 0.45f);
    s.Lifesteal = std::clamp(stats[Stat::lifesteal] + b.LsAdd, 0.f, 0.4f);
    auto power = [&] {
        return PowerOf(s.Atk, s.Hp, s.Shield, s.Crit, s.CritDmg, s.Aspd, s.Dr, s.Lifesteal, stats[Stat::dmg]);
    };
    double scale = targetPower / std::max(1.0, power());
    for (float* value : {&s.Atk, &s.Hp, &s.Shield}) *value = float(double(*value) * scale);
    s.Power = ToLong(power());
}

// Twice the player's power is 7 stages, 5 steps of the realm and 10 floors further on.
void LocalOnlineService::GiveProgress(const Bot& b, double eff, PlayerSnapshot& s) const {
    const PlayerSave& save = G::S();
    float lead = float(std::log2(eff));
    int floor = std::max(FloorAt(save.stageCleared), save.towerFloor);
    s.StageMax = Between(ToInt(b.U * 6) + 2, lead * 7 + float(save.stageCleared) + 2 * Jit(b, 31), StageCount());
    s.RealmStep = Between(0, lead * 5 + float(save.realmStep) + 2 * Jit(b, 32), G::Cult->MaxStep());
    s.TowerFloor = Between(0, lead * 10 + float(floor) + 3 * Jit(b, 33), TowerFloors());
}

void LocalOnlineService::GivePet(const Bot& b, double eff, PlayerSnapshot& s) const {
    const PetRulesDef& rules = G::Data->Meta.petRules;
    if (rules.rarities.empty() || s.StageMax < rules.unlock) return;
    float luck = U01(Hash(_seed ^ 0x9E7, uint32_t(b.Index), 7)), lead = std::clamp(float(eff) - 0.6f, 0.f, 1.f);
    int tier = luck < 0.03f + 0.05f * lead ? 3 : luck < 0.2f + 0.2f * lead ? 2 : luck < 0.55f + 0.1f * lead ? 1 : 0;
    std::vector<const PetDef*> candidates;
    for (const PetDef& pet : G::Data->Meta.pets)
        if (pet.rarity == Clamped(rules.rarities, tier)) candidates.push_back(&pet);
    if (candidates.empty()) return;
    float pick = U01(Hash(_seed ^ 0x9E8, uint32_t(b.Index), 9)),
          stars = U01(Hash(_seed ^ 0x9E9, uint32_t(b.Index), 11));
    s.Pet = Clamped(candidates, ToInt(pick * float(candidates.size())))->id;
    s.PetLevel = Between(1, 6 * Jit(b, 34) + 1.1f * float(s.RealmStep) + 5, rules.maxLevel);
    s.PetStar = std::clamp(ToInt((3 * lead + 2) * stars) + 1, 1, 5);
}

std::string LocalOnlineService::LookOf(const Bot& b, double eff) const {
    std::string suffix;  // what follows "hero_"
    if (eff >= 0.8 && !b.MainSet.empty()) {
        suffix = "s_" + b.MainSet;
    } else {
        std::vector<std::string> sets;
        for (const GearSetDef& set : G::Data->Gear.sets)
            if (!set.IsS()) sets.push_back(set.id);
        std::ranges::sort(sets);
        float pick = U01(Hash(_seed ^ 0x7A, uint32_t(b.Index), 5));
        if (!sets.empty() && pick >= 0.25f) suffix = Clamped(sets, ToInt(pick * float(sets.size())));
    }
    if (!b.Female) return suffix.empty() ? "hero" : "hero_" + suffix;
    std::string look = Outfits::AnimIdFor(true, suffix);
    return look.empty() ? "hero_f" : look;
}

std::string LocalOnlineService::ClanNameOf(const Bot& b) const {
    if (b.Clan >= 0) return _clans[b.Clan].Name;
    const ClanState* clan = G::S().clan.get();
    bool joined = clan && IsCreated(clan->id) && b.JoinOrder >= 0 && b.JoinOrder < CreatedJoinCount(WorldTime::Now());
    return joined ? clan->name : std::string();
}

int LocalOnlineService::ArenaPointsOf(const Bot& b, int64_t now) const {
    int64_t seasonEnd = G::S().arena.seasonEnd;
    float season = seasonEnd < 1 ? 0.5f : std::clamp(1 - float(seasonEnd - now) / 604800, 0.f, 1.f);
    float base = std::pow(b.U, 1.6f) * 1800;
    float jitter = (U01(Hash(_seed ^ 0xA7, uint32_t(b.Index), uint32_t(WorldTime::DayIndex(now)))) - 0.5f) * 80;
    int start = ArenaRules::StartPoints();
    return std::max(start - 80, ToInt(RoundEven(jitter + base * (0.7f * std::sqrt(season) + 0.3f) + float(start))));
}

int LocalOnlineService::SeniorRealm(const Bot& b) {
    return std::clamp(std::max(G::S().realmStep + 12, b.BaseStep), 0, G::Cult->MaxStep());
}

// Whoever has left the player's school keeps what was learned there, as friends and letters show it.
int LocalOnlineService::JuniorRealm(const Bot& b) const {
    auto pupil = SuDo::FindDisciple(b.Id);
    if (!pupil) pupil = SuDo::FindApplicant(b.Id);
    if (pupil) return SuDo::RealmOf(*pupil);
    auto known = FindId(G::S().friends, b.Id);
    int realm = known ? std::max(b.BaseStep, known->realmStep) : b.BaseStep;
    for (const ChatMessage& m : Chat("pm:" + b.Id))
        if (!m.Mine) realm = std::max(realm, m.FromRealm);
    return realm;
}

PlayerPtr LocalOnlineService::MentorSnap(const Bot& b) const {
    bool senior = b.Kind == 1;
    int realm = senior ? SeniorRealm(b) : JuniorRealm(b);
    double target = std::max(60.0, std::pow(2.0, double(realm - G::S().realmStep) / 5) * std::max(1.0, _power));
    PlayerPtr s = BuildSnap(b, target);
    s->RealmStep = realm;
    int stage = senior ? std::max(G::S().stageCleared + realm / 2 + 16, s->StageMax) : 2 * realm + 2;
    int floor = senior ? std::max(realm, s->TowerFloor) : realm - 6;
    s->StageMax = std::clamp(stage, 1, std::max(1, StageCount()));
    s->TowerFloor = std::clamp(floor, 0, TowerFloors());
    return s;
}

PlayerPtr LocalOnlineService::Snap(const BotPtr& b) {
    const bool taught = b->Kind == 2 && b->Snap && b->Snap->RealmStep < JuniorRealm(*b);
    if (b->SnapVer != _snapVer || !b->Snap || taught) {
        b->Snap = b->Kind == 0 ? BuildSnap(*b, 0) : MentorSnap(*b);
        b->SnapVer = _snapVer;
    }
    return b->Snap;
}

PlayerPtr LocalOnlineService::Me() const {
    const PlayerSave& s = G::S();
    auto me = std::make_shared<PlayerSnapshot>(PlayerSnapshot::FromLoadout(s.playerId, *G::Hero->Current()));
    me->Name = s.playerName;
    me->Avatar = s.avatar;
    if (s.clan) me->ClanName = s.clan->name;
    me->StageMax = s.stageCleared;
    me->ArenaPoints = s.arena.points;
    me->TowerFloor = s.towerFloor;
    me->MainSet = MainSetOfPlayer();
    me->Look = Outfits::AnimId();
    if (me->Look.empty()) me->Look = Outfits::Prefix(Outfits::Female());
    me->Female = Outfits::Female();
    me->LastOnline = WorldTime::Now();
    return me;
}

std::string LocalOnlineService::MainSetOfPlayer() {
    const GearSetDef* main = nullptr;
    int pieces = 1;
    for (const SetCount& count : HeroStats::CountSets(G::Inv->Find(G::S().equipped))) {
        if (!count.Set->IsS() || count.Set->pair.empty() || count.Pieces <= pieces) continue;
        main = count.Set;
        pieces = count.Pieces;
    }
    return main ? main->pair : std::string();
}

PlayerPtr LocalOnlineService::GetPlayer(std::string_view playerId) {
    const PlayerSave& s = G::S();
    if (playerId.empty()) return nullptr;
    if (playerId == s.playerId) return Me();
    Refresh(false);
    if (BotPtr b = BotById(playerId)) return Snap(b);
    auto known = FindId(s.friends, playerId);
    if (!known) known = FindId(s.friendRequests, playerId);
    return known ? FromState(*known) : nullptr;
}

PlayerPtr LocalOnlineService::FromState(const FriendState& f) {
    auto s = std::make_shared<PlayerSnapshot>();
    s->Id = f.id;
    s->Name = f.name;
    s->ClanName = f.clan;
    s->Avatar = f.avatar;
    s->RealmStep = f.realmStep;
    s->Power = f.power;
    s->LastOnline = f.lastOnline;
    s->IsBot = false;
    s->Atk = 10;
    s->Hp = 100;
    return s;
}

}  // namespace Veltrane::Online
