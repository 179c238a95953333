#include "net/BattleSetup.h"

#include <algorithm>
#include <bit>

#include "core/Events.h"
#include "core/G.h"
#include "data/GameData.h"
#include "engine/base/Text.h"
#include "meta/AlchemySystem.h"
#include "meta/HeroStats.h"
#include "meta/ProgressSystem.h"
#include "meta/SuDo.h"
#include "online/ArenaRules.h"
#include "online/FriendAssist.h"
#include "online/LocalOnlineService.h"

namespace Veltrane::Net::BattleSetup {
namespace {

float Or(float value, float otherwise) {
    return value > 0 ? value : otherwise;
}

// The n-th of a region's enemies; a short list gives its last one.
const std::string& RegionEnemy(int region, size_t n) {
    const std::vector<std::string>& enemies = G::Data->Region(region).enemies;
    return enemies[std::min(n, enemies.size() - 1)];
}

BattleConfig Duel(const BattleTicket& t, BattleKind kind) {
    BattleConfig cfg;
    cfg.Kind = kind;
    cfg.Mode = "duel";
    cfg.RegionId = 5;
    cfg.Opponent = std::make_shared<const HeroLoadout>(Unpack(t.opp));
    cfg.AllowLevelUp = cfg.AllowRevive = false;
    cfg.TimeLimit = 90;
    cfg.Star2 = cfg.Star3 = "";
    return cfg;
}

// A boss without guards: the one wave is only a pause.
void SetBoss(BattleConfig& cfg, std::string_view boss, float timeLimit) {
    cfg.Mode = "boss";
    cfg.BossId = boss;
    cfg.TimeLimit = timeLimit;
    cfg.Waves = {{.spawns = {}, .delay = 1}};
}

}  // namespace

std::optional<BattleConfig> For(const BattleTicket& t) {
    switch (BattleKind(t.kind)) {
        case BattleKind::Stage:
            if (t.stage < 1 || t.stage > int(G::Data->World.stages.size())) return {};
            return Stage(G::Data->Stage(t.stage), t.weak);
        case BattleKind::Dungeon: {
            const DungeonDef* d = G::Data->Dungeons.Find(t.dungeon);
            if (!d || t.stage < 1 || t.stage > int(d->levels.size())) return {};
            return Dungeon(*d, t.stage, t.region);
        }
        case BattleKind::Tower:
            return t.stage < 1 ? std::nullopt : std::optional(Tower(t.stage));
        case BattleKind::ClanBoss:
            return t.stage < 1 ? std::nullopt : std::optional(ClanBoss(t));
        case BattleKind::Arena:
            return t.opp.Has() ? std::optional(Arena(t)) : std::nullopt;
        case BattleKind::Vein:
            return t.opp.Has() ? std::optional(Vein(t)) : std::nullopt;
        case BattleKind::Friend:
            if (!t.opp.Has() || (t.duel != "tyvo" && t.duel != "war")) return {};
            return SectDuel(t);
    }
    return {};
}

BattleConfig Stage(const StageDef& st, float weak) {
    BattleConfig cfg;
    cfg.Mode = st.mode;
    cfg.Title = Loc::F("Màn {0} · {1}", st.id, st.name.str());
    cfg.RegionId = st.region;
    cfg.Elem = st.elem;
    cfg.EnemyLevel = st.level;
    cfg.Waves = st.waves;
    cfg.BossId = st.boss;
    cfg.TimeLimit = st.timeLimit;
    cfg.Survive = st.survive;
    cfg.GateHpMult = st.gateHp;
    cfg.EventsAfterWaves = st.events;
    cfg.SurvivalPool = G::Data->Region(st.region).enemies;
    cfg.Stage = &st;
    cfg.Star2 = st.star2;
    cfg.Star3 = st.star3;
    cfg.BossHpMult = Or(st.bossHp, 1);
    cfg.BossFlee = st.flee;
    if (weak > 0) {
        cfg.EnemyHpMult *= 1 - weak;
        cfg.EnemyAtkMult *= 1 - weak;
    }
    return cfg;
}

BattleConfig Dungeon(const DungeonDef& d, int lv, int region) {
    const DungeonLevelDef& level = d.levels[size_t(std::clamp(lv - 1, 0, int(d.levels.size()) - 1))];
    BattleConfig cfg;
    cfg.Kind = BattleKind::Dungeon;
    cfg.Mode = d.mode;
    cfg.Title = Loc::F("{0} · Cấp {1}", d.name.str(), lv);
    cfg.RegionId = region;
    cfg.Dungeon = &d;
    cfg.EnemyLevel = level.enemyLevel;
    cfg.DungeonLevel = lv;
    cfg.AllowRevive = false;
    cfg.Star2 = cfg.Star3 = "";
    if (d.mode == "blitz") {
        cfg.Mode = "survival";
        cfg.Survive = Or(d.time, 45);
        cfg.SurvivalPool = {d.enemy};
        cfg.EnemyHpMult = 0.8f;
    } else if (d.mode == "survival") {
        cfg.Survive = Or(d.time, 60);
        cfg.SurvivalPool = {d.enemy, d.enemy, RegionEnemy(region, 0), RegionEnemy(region, 1)};
    } else if (d.mode == "boss") {
        SetBoss(cfg, d.enemy, Or(d.time, 60));
    } else {
        cfg.Mode = "defense";
        cfg.GateHpMult = 50;
        for (int i = 0; i < 6; ++i) {
            cfg.Waves.push_back({.spawns = {{d.enemy, i + 3, i == 5}, {RegionEnemy(region, 1), i / 2 + 1, false}},
                                 .delay = 3,
                                 .interval = 0.45f});
        }
    }
    return cfg;
}

BattleConfig Tower(int floor) {
    int region = (floor - 1) / 10 % 10 + 1;
    BattleConfig cfg;
    cfg.Kind = BattleKind::Tower;
    cfg.Mode = "elite";
    cfg.Title = Loc::F("Trấn Yêu Tháp · Tầng {0}", floor);
    cfg.RegionId = region;
    cfg.Elem = G::Data->Region(region).elem;
    cfg.EnemyLevel = G::Progress->TowerEnemyLevel(floor);
    cfg.TowerFloor = floor;
    cfg.AllowRevive = false;
    cfg.Star2 = cfg.Star3 = "";
    if (G::Progress->TowerIsBossFloor(floor)) {
        SetBoss(cfg, G::Data->Region((floor / 5 - 1) % 10 + 1).boss, 120);
        return cfg;
    }
    cfg.Waves = {{.spawns = {{RegionEnemy(region, 0), floor / 12 + 4, false},
                             {RegionEnemy(region, 1), 2, false},
                             {RegionEnemy(region, 2), 1, true}},
                  .delay = 0.5f,
                  .interval = 0.35f}};
    return cfg;
}

BattleConfig Arena(const BattleTicket& t) {
    BattleConfig cfg = Duel(t, BattleKind::Arena);
    cfg.Title = Loc::F("Luận Kiếm · {0}", cfg.Opponent->Name);
    cfg.SeasonElem = t.elem;
    cfg.SeasonElemBonus = ArenaRules::SeasonElemBonus;
    return cfg;
}

BattleConfig Vein(const BattleTicket& t) {
    BattleConfig cfg = Duel(t, BattleKind::Vein);
    cfg.Title = (t.revenge ? Loc::T("Phục Thù · ") : Loc::T("Tranh Mạch · ")) + cfg.Opponent->Name;
    return cfg;
}

BattleConfig SectDuel(const BattleTicket& t) {
    BattleConfig cfg = Duel(t, BattleKind::Friend);
    bool war = t.duel == "war";
    cfg.Title = war ? Loc::F("Tranh Bá · {0}", t.duelSect) : Loc::F("Tỷ Võ · {0}", cfg.Opponent->Name);
    cfg.VsCaption = war ? Loc::T("TRANH BÁ") : Loc::T("TỶ VÕ");
    cfg.VsSub = war ? Loc::T("Tông môn tranh bá — thắng góp chiến công") : Loc::T("Tỷ võ đồng môn — tính điểm tuần");
    return cfg;
}

BattleConfig ClanBoss(const BattleTicket& t) {
    BattleConfig cfg;
    cfg.Kind = BattleKind::ClanBoss;
    cfg.Title = G::Data->Meta.clan.boss.name;
    cfg.Elem = "moc";
    cfg.RegionId = 8;
    cfg.EnemyLevel = t.stage;
    SetBoss(cfg, "bach_ho", 45);
    cfg.AllowRevive = false;
    cfg.InfiniteBoss = true;
    cfg.BossHpMult = 50;
    cfg.Star2 = cfg.Star3 = "";
    return cfg;
}

void Complete(BattleConfig& cfg, const BattleTicket& t) {
    cfg.Hero = std::make_shared<const HeroLoadout>(t.hero.Has() ? Unpack(t.hero) : G::Hero->BuildPlayer());
    if (G::Dan) cfg.Pills = G::Dan->BattlePills();
    cfg.Seed = t.seed;
    if (t.helper.empty() || !G::Online) return;
    PlayerPtr helper = G::Online->GetPlayer(t.helper);
    if (!helper) return;
    cfg.Helper = std::make_shared<const HeroLoadout>(helper->ToLoadout());
    cfg.HelperId = helper->Id;
    cfg.HelperMult = t.helperMult;
}

HelperChoice PickHelper() {
    if (!G::Online) return {};
    PlayerPtr master = SuDo::MasterAssistLeft() ? SuDo::Master() : nullptr;
    PlayerPtr helper = master ? master : FriendAssist::Pick();
    if (!helper) return {};
    int64_t own = G::Hero->Power();
    float mult = master ? SuDo::AssistMult(helper->Power, own) : FriendAssist::Mult(helper->Power, own);
    if (master)
        SuDo::UseMasterAssist();
    else
        FriendAssist::Use(helper->Id);
    Events::Track("assist");
    return {helper->Id, mult, master != nullptr};
}

LoadoutData Pack(const HeroLoadout& lo) {
    LoadoutData d;
    d.stats.assign(lo.Stats.v.begin(), lo.Stats.v.end());
    d.atk = lo.Atk;
    d.hp = lo.Hp;
    d.shield = lo.Shield;
    d.realmMul = lo.RealmMul;
    d.power = lo.Power;
    d.realmStep = lo.RealmStep;
    d.avatar = lo.Avatar;
    d.petLevel = lo.PetLevel;
    d.petStar = lo.PetStar;
    d.name = lo.Name;
    d.look = lo.Look;
    d.pet = lo.Pet;
    d.keys = lo.Keys;
    d.divineSets = lo.DivineSets;
    d.startPerkSets = lo.StartPerkSets;
    d.artifacts = lo.Artifacts;
    d.artifactLevels = lo.ArtifactLevels;
    return d;
}

PlayerPtr Opponent(const BattleTicket& t) {
    auto opponent = std::make_shared<PlayerSnapshot>();
    opponent->Id = t.oppId;
    opponent->Name = t.opp.name;
    opponent->Avatar = t.opp.avatar;
    opponent->RealmStep = t.opp.realmStep;
    opponent->Power = t.opp.power;
    opponent->ArenaPoints = t.oppPoints;
    return opponent;
}

HeroLoadout Unpack(const LoadoutData& d) {
    HeroLoadout lo;
    std::copy_n(d.stats.begin(), std::min(d.stats.size(), lo.Stats.v.size()), lo.Stats.v.begin());
    lo.Atk = d.atk;
    lo.Hp = d.hp;
    lo.Shield = d.shield;
    lo.RealmMul = d.realmMul;
    lo.Power = d.power;
    lo.RealmStep = d.realmStep;
    lo.Avatar = d.avatar;
    lo.PetLevel = d.petLevel;
    lo.PetStar = d.petStar;
    lo.Name = d.name;
    lo.Look = d.look;
    lo.Pet = d.pet;
    lo.Keys = d.keys;
    lo.DivineSets = d.divineSets;
    lo.StartPerkSets = d.startPerkSets;
    lo.Artifacts = d.artifacts;
    lo.ArtifactLevels = d.artifactLevels;
    return lo;
}

int Hash(const LoadoutData& d) {
    uint32_t h = 0x811C9DC5u;
    auto mix = [&](uint32_t value) { h = (h ^ value) * 16777619; };
    auto mixFloat = [&](float value) { mix(std::bit_cast<uint32_t>(value)); };
    auto mixText = [&](const std::string& text) {
        for (char16_t unit : Utf::ToUtf16(text)) mix(unit);
        mix(0xFFFF);
    };
    for (float value : d.stats) mixFloat(value);
    for (float value : {d.atk, d.hp, d.shield, d.realmMul}) mixFloat(value);
    mix(uint32_t(uint64_t(d.power)));
    mix(uint32_t(uint64_t(d.power) >> 32));
    for (int value : {d.realmStep, d.avatar, d.petLevel, d.petStar}) mix(uint32_t(value));
    for (const std::string* text : {&d.name, &d.look, &d.pet}) mixText(*text);
    for (const auto* list : {&d.keys, &d.divineSets, &d.startPerkSets, &d.artifacts}) {
        for (const std::string& text : *list) mixText(text);
    }
    for (int level : d.artifactLevels) mix(uint32_t(level));
    return int(h);
}

}  // namespace Veltrane::Net::BattleSetup
