#include <algorithm>
#include <limits>

#include "battle/BattleSim.h"
#include "data/StatUtil.h"
#include "engine/base/Numbers.h"

// Waves, the boss's entrance and the walk between fights.
namespace Veltrane::Battle {
namespace {
constexpr float Anywhere = std::numeric_limits<float>::quiet_NaN();
}

void BattleSim::TickWaves(float dt) {
    ReleaseQueue(dt);
    if (_pvp) return;
    if (Cfg.Mode == "survival" || (Cfg.Dungeon && Cfg.Dungeon->mode == "blitz" && Cfg.Survive > 0)) {
        return TickSurvival(dt);
    }
    if (_nextWaveTimer > 0) {
        _nextWaveTimer -= dt;
        if (_nextWaveTimer <= 0) BeginNextWave();
        return;
    }
    bool moreWaves = WaveIndex >= 0 && WaveIndex + 1 < WaveCount;
    if (!_queue.empty() || !moreWaves) return;
    if (Cfg.Mode == "blitz" && Enemies.size() <= 2) return BeginNextWave();
    if (Enemies.empty() && !Boss) WaveCleared();
}

void BattleSim::ReleaseQueue(float dt) {
    if (_queue.empty()) return;
    _queueTimer -= dt;
    while (!_queue.empty() && _queueTimer <= 0) {
        Queued next = _queue.front();
        _queue.erase(_queue.begin());
        SpawnEnemy(next.Enemy, next.Elite, Anywhere, Anywhere, 1);
        _queueTimer += next.Delay;
    }
}

void BattleSim::TickSurvival(float dt) {
    if (WaveIndex < 0) {
        WaveIndex = 0;
        StartWaveEffects();
    }
    _survivalSpawn -= dt;
    _eliteTimer -= dt;
    const std::vector<std::string>& pool = Cfg.SurvivalPool;
    float horde = Cfg.Kind == BattleKind::Stage && !Cfg.Dungeon ? B().SurvivalHorde() : 1;
    float ramp = std::clamp(Time / std::max(30.f, Cfg.Survive), 0.f, 1.f) * 0.85f;
    if (_survivalSpawn <= 0 && int(Enemies.size()) < ToInt(std::min(horde, 2.5f) * 28)) {
        _survivalSpawn = (1.3f - ramp) / horde;
        SimUnit* u = pool.empty() ? nullptr : SpawnEnemy(Rng.Pick(pool), false, Anywhere, Anywhere, 1 / horde);
        if (u && horde > 1) {
            u->GoldMul /= horde;
            u->ExpMul /= horde;
        }
    }
    if (_eliteTimer <= 0 && !Cfg.Dungeon) {
        _eliteTimer = 18;
        if (!pool.empty()) SpawnEnemy(Rng.Pick(pool), true, Anywhere, Anywhere, 1);
    }
}

void BattleSim::WaveCleared() {
    bool eventHere = std::ranges::find(Cfg.EventsAfterWaves, WaveIndex) != Cfg.EventsAfterWaves.end();
    if (eventHere && !CurrentEvent && !EventDone(WaveIndex)) {
        _eventDoneForWave.push_back(WaveIndex);
        return OpenRunEvent(-1);
    }
    if (Cfg.Mode == "journey" || Cfg.Mode == "elite" || (Cfg.Mode == "boss" && HasGuards())) return StartTravel();
    size_t next = std::min(size_t(WaveIndex) + 1, Cfg.Waves.size() - 1);
    _nextWaveTimer = std::max(0.3f, Cfg.Waves[next].delay);
}

bool BattleSim::EventDone(int wave) const {
    return std::ranges::find(_eventDoneForWave, wave) != _eventDoneForWave.end();
}

void BattleSim::BeginNextWave() {
    int waves = int(Cfg.Waves.size());
    if (!Cfg.BossId.empty() && !Boss && !_bossCalled && WaveIndex + 1 >= waves - 1) {
        _bossCalled = true;
        WaveIndex = std::max(0, WaveIndex + 1);
        WaveCount = std::max(WaveCount, WaveIndex + 1);
        SpawnBoss(Cfg.BossId);
        return StartWaveEffects();
    }
    if (++WaveIndex >= waves) return;

    const WaveDef& wave = Cfg.Waves[size_t(WaveIndex)];
    float delay = std::max(0.08f, wave.interval);
    auto queue = [&](bool elite) {
        for (const SpawnDef& spawn : wave.spawns) {
            if (spawn.elite == elite)
                _queue.insert(_queue.end(), size_t(std::max(spawn.count, 0)), {delay, spawn.enemy, elite});
        }
    };
    queue(false);
    Rng.Shuffle(_queue);
    queue(true);
    _queueTimer = 0.05f;
    AddEvent({.Type = EvType::WaveStart, .Value = float(WaveCount), .I = WaveIndex});
    StartWaveEffects();
}

void BattleSim::StartWaveEffects() {
    _critStacks = 0;
    for (const ActiveEffect& effect : Perks.Get(PerkTrigger::waveStart)) {
        Schedule(0.35f, [this, effect] {
            ActiveEffect ae = effect;
            Exec(ae, nullptr, Hero->X + 1, Hero->Y);
        });
    }
    DaoOnWaveStart();
    if (_keys.batdong || Hero->MaxShield > 0) Hero->Shield = std::max(Hero->Shield, 0.3f * Hero->MaxShield);
}

void BattleSim::SpawnBoss(std::string_view id) {
    if (_limitT0 < 0) _limitT0 = Time;
    const BossDef* def = D.Bosses.Find(id);
    const EnemyDef* guardian = def ? nullptr : D.Enemies.Find(id);
    if (!def && !guardian) return;

    float hp = D.EnemyHp(Cfg.EnemyLevel) * B().bossHp, atk = D.EnemyAtk(Cfg.EnemyLevel) * B().bossAtk;
    SimUnit& b = NewUnit(UnitKind::Boss, Team::Enemy, SpawnAt(), 0.05f);
    if (def) {
        b.BossData = def;
        b.DefId = def->id;
        b.Sprite = def->sprite;
        b.Name = def->name.str();
        b.Elem = StatUtil::ParseElem(def->elem);
        b.Hp = b.MaxHp = hp * def->hp * Cfg.BossHpMult * EnemyHpMul();
        b.Atk = atk * def->atk * EnemyAtkMul();
        for (const BossSkillDef& skill : def->skills) b.SkillCd.push_back(skill.cd * Rng.Range(0.35f, 0.7f));
    } else {
        b.DefId = guardian->id;
        b.Sprite = guardian->sprite;
        b.Name = _texts.Keep(Loc::F("{0} Hộ Pháp", guardian->name.str()));
        b.Elem = StatUtil::ParseElem(Cfg.Elem);
        b.Hp = b.MaxHp = EnemyHpMul() * (Cfg.BossHpMult * (hp * 0.7f));
        b.Atk = EnemyAtkMul() * (atk * 0.8f);
    }
    b.Role = UnitRole::boss;
    b.IsBoss = true;
    b.Exp = 30;
    b.Radius = 0.9f;
    b.AtkTimer = 1.5f;
    b.Dr = 0.15f;
    b.Speed = 1.3f;
    b.Range = 2.3f;
    b.AtkCd = 1.5f;
    b.HomeX = Hero->X + 2.6f;
    Boss = &b;
    Enemies.push_back(&b);
    AddEvent({.Type = EvType::Spawn, .A = b.Id, .X = b.X, .Y = b.Y, .S = "boss"});
    Say(1.5f, 1.6f, b.Name, 3);
}

void BattleSim::StartTravel() {
    State = SimState::Traveling;
    TravelProgress = 0;
    MoveSpeedMult = 1 + St(Stat::moveSpd);
    AddEvent({.Type = EvType::TravelStart});
    Hero->Shield = std::min(Hero->MaxShield, Hero->Shield + 0.35f * Hero->MaxShield);
}

void BattleSim::TickTravel(float dt) {
    TravelProgress += dt / (2.2f / std::max(0.4f, MoveSpeedMult));
    float step = 3 * dt;
    Hero->X += std::clamp(HeroHomeX - Hero->X, -step, step);
    TickZones(dt);
    if (TravelProgress < 1) return;
    State = SimState::Running;
    AddEvent({.Type = EvType::TravelEnd});
    BeginNextWave();
}

float BattleSim::SpawnAt() const {
    if (Gate || _pvp || !Hero) return SpawnX;
    return std::max(SpawnX, Hero->X + 9.1f);
}

const EnemyDef* BattleSim::FlyerFor(std::string_view id) const {
    const EnemyDef* found = nullptr;
    for (const auto& [base, flyer] : _flyers) {
        if (base == id) found = flyer;
    }
    return found;
}

float BattleSim::Difficulty() const {
    return Cfg.Stage && Cfg.Stage->diff > 0 ? Cfg.Stage->diff : 1;
}

}  // namespace Veltrane::Battle
