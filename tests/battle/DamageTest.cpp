#include <gtest/gtest.h>

#include "battle/Probe.h"

namespace Veltrane {
namespace {

TEST(Damage, FollowsTheTarget) {
    struct Case {
        const char* what;
        std::function<void(BattleProbe&, SimUnit&)> set;
        float damage;
        Elem elem = Elem::none;
        DamageKind kind = DamageKind::skill;
    };
    const Case cases[] = {
        {"plain", [](auto&, auto&) {}, 100},
        {"reduction is limited", [](auto&, SimUnit& u) { u.Dr = 2; }, 15},
        {"penetration passes it", [](BattleProbe& b, SimUnit& u) { u.Dr = 2, b.Boost(Stat::armorPen, 1); }, 100},
        {"armour break", [](auto&, SimUnit& u) { u.ArmorBreakStacks = 5, u.ArmorBreakPct = 0.02f, u.ArmorBreakT = 1; },
         110},
        {"mark", [](auto&, SimUnit& u) { u.MarkT = 1, u.MarkBonus = 0.5f; }, 150},
        {"overcomes the element", [](auto&, SimUnit& u) { u.Elem = Elem::kim; }, 130, Elem::hoa},
        {"overcome by the element", [](auto&, SimUnit& u) { u.Elem = Elem::thuy; }, 80, Elem::hoa},
        {"armour bar", [](auto&, SimUnit& u) { u.Armor = 1000; }, 40},
        {"dots pass the armour bar", [](auto&, SimUnit& u) { u.Armor = 1000; }, 100, Elem::none, DamageKind::dot},
        {"shield", [](auto&, SimUnit& u) { u.Shield = 30; }, 70},
        {"boss shield takes 70 %", [](auto&, SimUnit& u) { u.BossShield = 1000; }, 30},
    };
    for (const Case& c : cases) {
        BattleProbe b;
        SimUnit& u = b.Monster();
        c.set(b, u);
        EXPECT_NEAR(b.Hit(u, c.elem, c.kind), c.damage, 0.01f) << c.what;
    }
}

TEST(Damage, ABrokenBarStuns) {
    BattleProbe b;
    SimUnit& u = b.Monster();
    u.Armor = 50;
    u.WindKind = BattleSim::WindHeavy;
    b.Hit(u);
    EXPECT_EQ(u.Armor, 0);
    EXPECT_FLOAT_EQ(u.StunT, 1.2f);
    EXPECT_EQ(u.WindKind, 0);
    EXPECT_TRUE(b.Says("Phá Giáp!"));
}

TEST(Damage, ShatterThawsAndSpreads) {
    BattleProbe b;
    b.Boost(Stat::shatterDmg, 1);
    SimUnit &frozen = b.Monster(1), &near = b.Monster(1.5f), &far = b.Monster(5);
    frozen.FreezeT = 1;
    EXPECT_FLOAT_EQ(b.Hit(frozen), 200);
    EXPECT_FALSE(frozen.Frozen());
    EXPECT_FLOAT_EQ(near.Hp, 900);
    EXPECT_FLOAT_EQ(far.Hp, 1000);
}

// Each explodes when it dies, and hurts the other.
TEST(Damage, ExplodersKillOneAnotherOnce) {
    BattleProbe b;
    SimUnit &a = b.Monster(1, 50, UnitRole::exploder), &c = b.Monster(1.2f, 50, UnitRole::exploder);
    c.Hp = 1;
    b.Hit(a);
    EXPECT_FALSE(a.Alive || c.Alive);
    EXPECT_EQ(b.Sim.Kills, 2);
    EXPECT_EQ(b.Count(EvType::Death), 2);
}

// A crit whose explosion crits again would never end.
TEST(Damage, CritEffectsSetOffNoMoreOfThem) {
    BattleProbe b;
    PerkDef p{.id = "boom", .effects = {{.trig = "onCrit", .act = "explode", .at = "target", .v = {1}, .radius = 3}}};
    b.Take(p);
    b.Boost(Stat::crit, 1);
    for (int i = 0; i < 20; ++i) b.Monster(1, 1e9f);
    b.Hit(b.Monster(1, 1e9f));
    EXPECT_EQ(b.Count(EvType::Damage), 1 + 21);
}

TEST(Damage, ARevivalIsNoKill) {
    BattleProbe b;
    SimUnit& u = b.Monster(1, 50);
    u.Affix = EliteAffix::hoisinh;
    b.Hit(u);
    EXPECT_TRUE(u.Alive);
    EXPECT_FLOAT_EQ(u.Hp, 20);
    EXPECT_EQ(b.Sim.Kills, 0);
    b.Hit(u);
    EXPECT_EQ(b.Sim.Kills, 1);
}

TEST(Damage, AnEndlessBossOnlyCounts) {
    BattleConfig cfg = BattleProbe::Quiet();
    cfg.InfiniteBoss = true;
    BattleProbe b(cfg);
    SimUnit& boss = b.Boss();
    for (int i = 0; i < 1000; ++i) b.Hit(boss);
    EXPECT_FLOAT_EQ(boss.Hp, 50);
    EXPECT_NEAR(b.Sim.DamageDealt, 100000, 1);
}

TEST(HeroHit, PassesDefencesInOrder) {
    BattleProbe b;
    b.Boost(Stat::dr, 2);
    b.Sim.Hero->MaxShield = b.Sim.Hero->Shield = 10;
    b.HitHero(nullptr, 100);
    EXPECT_FLOAT_EQ(b.Sim.Hero->Hp, 985);  // a quarter passes, ten of it into the shield

    b.Boost(Stat::thorns, 0.5f);
    SimUnit& u = b.Monster();
    b.HitHero(&u, 100);
    EXPECT_FLOAT_EQ(u.Hp, 950) << "of the damage before any reduction";
}

TEST(HeroHit, APillThenTheReviveThenTheEnd) {
    DanPillDef pill{.id = "x", .kind = "revive", .v = 0};
    BattleConfig cfg = BattleProbe::Quiet();
    cfg.Pills = {&pill};
    BattleProbe b(cfg);
    b.Monster(5, 1e9f).StunT = 99;
    b.HitHero(nullptr, 5000);
    EXPECT_FLOAT_EQ(b.Sim.Hero->Hp, 100);
    b.HitHero(nullptr, 5000);
    EXPECT_TRUE(b.Says("Vô địch"));
    b.Run(2.6f);
    b.HitHero(nullptr, 5000);
    ASSERT_EQ(b.Sim.State, SimState::PausedRevive);
    b.Sim.Revive(BattleSim::ReviveAd);
    EXPECT_FLOAT_EQ(b.Sim.Hero->Hp, 600);
    b.Run(3.1f);
    b.HitHero(nullptr, 5000);
    EXPECT_EQ(b.Sim.State, SimState::Lost);
}

TEST(Status, BossesResist) {
    BattleProbe b;
    SimUnit &boss = b.Boss(), &u = b.Monster();
    b.Stun(boss, 2);
    b.Stun(u, 2);
    EXPECT_FLOAT_EQ(boss.StunT, 0.8f);
    EXPECT_FLOAT_EQ(u.StunT, 2);
    b.Freeze(boss, 1);
    EXPECT_FALSE(boss.Frozen());
    EXPECT_FLOAT_EQ(boss.SlowNow(), 0.5f);
    EXPECT_FLOAT_EQ(boss.SlowT, 1.5f);
}

TEST(Status, AFullStackRenewsTheWeakest) {
    BattleProbe b;
    SimUnit& u = b.Monster();
    for (float pow : {0.5f, 0.1f, 0.3f, 0.3f, 0.3f, 0.2f}) b.Status(u, StatusKind::poison, pow, 1 + pow);
    ASSERT_EQ(u.Poison.size(), 5u);
    EXPECT_FLOAT_EQ(u.Poison[1].Dps, 20);
    EXPECT_FLOAT_EQ(u.Poison[1].Time, 1.2f);
    b.Boost(Stat::burnStacks, 2.5f);
    for (int i = 0; i < 20; ++i) b.Status(u, StatusKind::burn, 0.1f, 9);
    EXPECT_EQ(u.BurnCount(), 7) << "5 and 2.5, halves to the even neighbour";
}

TEST(Status, AnUltimateIsChippedOnceASecond) {
    BattleProbe b;
    SimUnit& boss = b.Boss();
    boss.CastSkill = SimUnit::UltCast;
    boss.UltShield = boss.UltShieldMax = 100;
    b.Interrupt(boss);
    b.Interrupt(boss);
    EXPECT_FLOAT_EQ(boss.UltShield, 75);
}

TEST(Buffs, StackUpToTheirLimit) {
    BattleProbe b;
    for (int i = 0; i < 3; ++i) b.Buff("atkPct", 0.1f, 5, 2);
    EXPECT_FLOAT_EQ(b.Sim.St(Stat::atkPct), 0.2f);
    b.PassTime(5);
    EXPECT_NEAR(b.Sim.St(Stat::atkPct), 0, 1e-6);
}

}  // namespace
}  // namespace Veltrane
