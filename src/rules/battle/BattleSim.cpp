#include "battle/BattleSim.h"

#include <algorithm>

#include "data/StatUtil.h"
#include "engine/base/Numbers.h"

namespace Veltrane::Battle {

BattleSim::BattleSim(const BattleConfig& cfg, const GameData& d)
    : Cfg(cfg),
      D(d),
      Rng(cfg.Seed),
      Bonus(int(uint32_t(cfg.Seed) * 31 + 7919)),
      Perks(d, Rng, Bonus),
      _defense(cfg.Mode == "defense"),
      _pvp(BattleKinds::IsDuel(cfg.Kind)) {
    Events.reserve(256);
    Perks.DefenseMode = _defense;
    Perks.AllowRare = cfg.Kind == BattleKind::Stage && cfg.Stage && cfg.Stage->id >= B().rareFrom && B().rareChance > 0;
    Perks.RareChance = B().rareChance;
    _src = {.blade = SourceLabel("blade"),
            .qi = SourceLabel("qi"),
            .tran = SourceLabel("tran"),
            .pet = SourceLabel("pet"),
            .dot = SourceLabel("dot"),
            .other = SourceLabel("other"),
            .tatsat = SourceLabel("tatsat"),
            .khi = SourceLabel("khi"),
            .orbit = SourceLabel("orbit")};
    for (const EnemyDef& def : d.World.enemies) {
        if (!def.variantOf.empty() && def.share > 0) _flyers.emplace_back(def.variantOf, &def);
    }
}

void BattleSim::Start() {
    ReadLoadout();
    SpawnHero();
    if (_defense) {
        SpawnGate();
        AddTurret();
    }
    ApplyStartPerks();
    if (_pvp) SetUpDuel();
    RecalcHero(true);
    _heroEhpStart = Hero->Hp + Hero->Shield;
    if (Cfg.Helper && !_pvp) SpawnAlly();
    SpawnPets();
    SetUpWaves();
}

void BattleSim::ReadLoadout() {
    if (Cfg.Hero) Loadout = *Cfg.Hero;
    _seasonElem = StatUtil::ParseElem(Cfg.SeasonElem);
    Perks.DivineSets = Loadout.DivineSets;
    if (HasKey("kqStage")) Perks.PoolStage = std::max(0, ToInt(RoundEven(Loadout.KeyValue("kqStage"))));
    _keys = {.batdong = HasKey("startPerk_batdong"),
             .loi = HasKey("startPerk_loi"),
             .phaquan = HasKey("startPerk_phaquan"),
             .viem = HasKey("startPerk_viem"),
             .huyet = HasKey("startPerk_huyet"),
             .phong = HasKey("startPerk_phong"),
             .tuyetanh = HasKey("startPerk_tuyetanh"),
             .firstHitCrit = HasKey("firstHitCrit"),
             .noLifesteal = HasKey("noLifesteal"),
             .killHeal = Loadout.KeyValue("killHeal")};
    RunStats = Loadout.Stats;
    HeroAtkBase = Loadout.Atk;
    HeroBaseMaxHp = Loadout.Hp;
    HeroBaseMaxShield = Loadout.Shield;
}

void BattleSim::SpawnHero() {
    Hero = &NewUnit(UnitKind::Hero, Team::Hero, _defense ? DefenseHeroX : HeroHomeX, 0);
    Hero->DefId = "hero";
    Hero->Sprite = "hero_idle";
    Hero->Name = Loadout.Name;
    Hero->Hp = Hero->MaxHp = Loadout.Hp;
    Hero->Shield = Hero->MaxShield = Loadout.Shield;
    SetupPills();
    Hero->Range = B().hero.range;
    Hero->Radius = 0.5f;
    RerollsLeft = StWhole(Stat::reroll) + 1;
    FreeRevives = StWhole(Stat::revive);
    AddEvent({.Type = EvType::Spawn, .A = Hero->Id, .X = Hero->X, .Y = Hero->Y, .S = "hero"});
}

void BattleSim::SpawnGate() {
    Gate = &NewUnit(UnitKind::Gate, Team::Hero, GateX, 0.05f);
    Gate->DefId = "gate";
    Gate->Sprite = "prop_gate";
    Gate->Name = _texts.Translated("Trận Nhãn");
    Gate->Hp = Gate->MaxHp = std::max(200.f, Cfg.GateHpMult * D.EnemyAtk(Cfg.EnemyLevel) * 1.4f);
    Gate->Radius = 0.7f;
    AddEvent({.Type = EvType::Spawn, .A = Gate->Id, .X = Gate->X, .Y = Gate->Y, .S = "gate"});
}

void BattleSim::ApplyStartPerks() {
    for (const std::string& set : Loadout.StartPerkSets) {
        if (const PerkDef* p = Perks.RandomFromSet(set)) ApplyPerk(*p, false);
    }
    int more = ToInt(RoundEven(Loadout.Stats[Stat::startPerks])) + (_pvp ? 3 : 0);
    for (int i = 0; i < more; ++i) {
        if (const PerkDef* p = Perks.RandomAny()) ApplyPerk(*p, false);
    }
}

void BattleSim::SetUpWaves() {
    WaveCount = int(Cfg.Waves.size());
    _limitT0 = HasGuards() ? -1.f : 0.f;
    PlanEvents();
    if (Cfg.Mode == "boss" || !Cfg.BossId.empty()) {
        _nextWaveTimer = 0.8f;
    } else if (_pvp) {
        WaveIndex = 0;
        WaveCount = 1;
    } else {
        _nextWaveTimer = 1;
    }
    _survivalSpawn = 1.2f;
    _eliteTimer = 20;

    bool climbs = Cfg.Kind == BattleKind::Stage || Cfg.Kind == BattleKind::Tower;
    if (Cfg.Mode != "boss" || HasGuards() || !climbs || !Cfg.AllowLevelUp) return;
    for (int i = 0; i < 3; ++i) AddExp(ExpToNext() + 0.01f);
    Text(Hero->X, Hero->Y + 2.6f, "Tĩnh tâm trước trận: 3 Kiếm Quyết", 1);
}

void BattleSim::Tick(float dt) {
    if (State > SimState::Traveling || PendingCast >= 0) return;
    ++Steps;
    Time += dt;
    RunScheduled();
    if (State == SimState::Traveling) {
        TickTravel(dt);
        TickPets(dt);
        return;
    }
    TickWaves(dt);
    TickHero(dt);
    TickEnemies(dt);
    TickTurrets(dt);
    TickAlly(dt);
    TickPets(dt);
    TickProjectiles(dt);
    TickZones(dt);
    TickStatuses(dt);
    TickPerkTimers(dt);
    TickDao(dt);
    TickBuffs(dt);
    TickArtifacts(dt);
    CleanupDead();
    CheckEnd();
    if (PendingLevelUps > 0 && State == SimState::Running) OpenLevelUp();
}

// From the last to the first: what an action schedules lands behind them and waits for the next step.
void BattleSim::RunScheduled() {
    for (int i = int(_scheduled.size()) - 1; i >= 0; --i) {
        if (_scheduled[size_t(i)].At > Time) continue;
        Scheduled due = _scheduled[size_t(i)];
        _scheduled.erase(_scheduled.begin() + i);
        SourceScope source(_dmgSrc, due.Src);
        due.Do();
    }
}

void BattleSim::CleanupDead() {
    std::erase_if(Enemies, [](const SimUnit* u) { return !u->Alive; });
    for (int i = int(Projs.size()) - 1; i >= 0; --i) {
        if (!Projs[size_t(i)]->Dead) continue;
        AddEvent({.Type = EvType::ProjEnd, .A = Projs[size_t(i)]->Id});
        _spareProjs.push_back(std::move(Projs[size_t(i)]));
        Projs.erase(Projs.begin() + i);
    }
}

void BattleSim::Note(InputOp op, int arg) {
    if (!Replaying) Inputs.insert(Inputs.end(), {Steps, int(op), arg});
}

void BattleSim::SetAutoSkill(bool on) {
    if (on == AutoSkill) return;
    Note(OpAuto, on ? 1 : 0);
    AutoSkill = on;
}

SimUnit& BattleSim::NewUnit(UnitKind kind, Team team, float x, float y) {
    SimUnit& u = Units.emplace_back();
    u.Id = _nextId++;
    u.Kind = kind;
    u.Team = team;
    u.X = u.HomeX = x;
    u.Y = y;
    return u;
}

int BattleSim::StWhole(Stat s) const {
    return ToInt(RoundEven(St(s)));
}

int BattleSim::SourceLabel(const std::string& name) {
    auto known = std::ranges::find(_dealt, name, &std::pair<std::string, float>::first);
    if (known == _dealt.end()) known = _dealt.insert(known, {name, 0.f});
    return int(known - _dealt.begin());
}

std::map<std::string, float> BattleSim::DealtBy() const {
    std::map<std::string, float> dealt;
    for (const auto& [name, amount] : _dealt) {
        if (amount > 0) dealt[name] = amount;
    }
    return dealt;
}

void BattleSim::Text(float x, float y, std::string_view text, int style) {
    AddEvent({.Type = EvType::Text, .X = x, .Y = y, .S = _texts.Translated(text), .I = style});
}

void BattleSim::Say(float x, float y, std::string_view text, int style) {
    AddEvent({.Type = EvType::Text, .X = x, .Y = y, .S = _texts.Keep(text), .I = style});
}

void BattleSim::Vfx(std::string_view kind, float x, float y, float scale, Elem elem, int target) {
    AddEvent({.Type = EvType::Vfx, .A = target, .X = x, .Y = y, .Value = scale, .Elem = elem, .S = kind});
}

void BattleSim::VfxOn(std::string_view kind, const SimUnit& u, float scale, Elem elem) {
    Vfx(kind, u.X, u.Y, scale, elem, u.Id);
}

void BattleSim::AreaHit(float x, float y, float radius, int hits, Elem elem) {
    AddEvent({.Type = EvType::Vfx, .X = x, .Y = y, .Value = radius, .Elem = elem, .S = "area", .I = hits});
}

}  // namespace Veltrane::Battle
