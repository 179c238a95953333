#include <gtest/gtest.h>

#include <map>

#include "engine/base/Random.h"
#include "minigames/TalismanGame.h"
#include "minigames/TribulationRules.h"
#include "minigames/XungQuanRules.h"

namespace Veltrane::MiniGames {

static const XungQuanDef trial{.gates = {5, 8},
                               .demons = {0, 2},
                               .speed = 100,
                               .speedRealm = 10,
                               .speedGate = 4,
                               .perfect = 0.05f,
                               .good = 0.12f,
                               .narrow = 0.1f,
                               .beads = 3,
                               .duration = 40,
                               .pillWiden = 0.5f};

TEST(GateTrial, TapIsWorthWhatTheOrbIsClosestTo) {
    using Tap = XungQuanRules::Tap;
    // A gate at 0° and a demon at `demon`; the orb, at 100° a second, is seen so many seconds past the gate.
    const struct {
        float past, demon;
        Tap tap;
    } cases[] = {{0.03f, 180, Tap::Perfect}, {0.075f, 180, Tap::Perfect}, {-0.015f, 180, Tap::Perfect},
                 {0.1f, 180, Tap::Good},     {-0.08f, 180, Tap::Good},    {0.16f, 180, Tap::Nothing},
                 {-0.1f, 180, Tap::Nothing}, {0.1f, -8, Tap::Demon},      {0.05f, -8, Tap::Perfect},
                 {1.8f, 180, Tap::Demon}};
    for (const auto& c : cases) {
        XungQuanRules rules(trial, 0, false);
        rules.Seals = {{.Ang = 0}, {.Ang = c.demon, .Demon = true}};
        rules.Ang = XungQuanRules::Norm(-100 * c.past);
        EXPECT_EQ(rules.Judge(), c.tap) << c.past << ' ' << c.demon;
        const bool broken = c.tap == Tap::Perfect || c.tap == Tap::Good;
        EXPECT_EQ(rules.Slips, broken ? 0 : 1);
        EXPECT_EQ(rules.Speed, broken ? 104 : 100);
    }
}

TEST(GateTrial, FlawlessRoundBreaksEveryGate) {
    for (int realm : {0, 1, 9}) {
        Random::Seed(7);
        XungQuanRules rules(trial, realm, realm == 9);
        rules.Fill();
        for (float t = 0; t < 40 && !rules.Won(); t += 0.01f) {
            rules.Run(0.01f);
            const int gates = int(std::ranges::count(rules.Seals, false, &XungQuanRules::Seal::Demon));
            ASSERT_EQ(gates, std::min(2, rules.Total - rules.Broken));
            ASSERT_EQ(int(rules.Seals.size()) - gates, rules.DemonCount);
            const float seen = XungQuanRules::Norm(rules.Ang + rules.Deg(XungQuanRules::InputLag));
            for (const auto& seal : rules.Seals)
                if (!seal.Demon && rules.TimeTo(seen, seal) < 0.006f) {
                    rules.Judge();
                    break;
                }
        }
        EXPECT_TRUE(rules.Won()) << realm;
        EXPECT_EQ(rules.Ratio(), 1) << realm;
    }
}

// Sees an announced bolt after a quarter of a second, and needs a little for each step.
static int HitsOf(TribulationRules rules) {
    constexpr float dt = 1 / 60.f;
    float busy = 0;
    for (float t = 0; t < TribulationRules::Duration; t += dt) {
        rules.Invuln -= dt;
        if (rules.Due(dt, TribulationRules::Duration - t)) rules.Spawn(t);
        for (size_t i = rules.Strikes.size(); i-- > 0;) {
            rules.Strikes[i].T -= dt;
            if (rules.Strikes[i].T > 0) continue;
            rules.Land(rules.Strikes[i].Lane, t);
            rules.Strikes.erase(rules.Strikes.begin() + std::ptrdiff_t(i));
        }
        busy -= dt;
        std::map<int, float> lands;  // of the bolts that were noticed
        for (const auto& strike : rules.Strikes)
            if (strike.Warn - strike.T > 0.25f) lands.try_emplace(strike.Lane, strike.T);
        if (busy > 0 || !lands.contains(rules.Lane)) continue;
        int to = rules.Lane;
        for (int lane = 0; lane < rules.Lanes; lane++)
            if (!lands.contains(lane) && (to == rules.Lane || std::abs(lane - rules.Lane) < std::abs(to - rules.Lane)))
                to = lane;
        if (to == rules.Lane) continue;
        rules.MoveTo(rules.Lane + (to < rules.Lane ? -1 : 1), t);
        busy = 0.13f;
    }
    return rules.Hits;
}

TEST(Tribulation, AttentivePlayerSurvivesEveryRealm) {
    for (int realm = -1; realm < 10; realm++) {  // -1: the daily game
        int survived = 0;
        for (unsigned seed = 0; seed < 200; seed++) {
            Random::Seed(seed);
            survived += HitsOf(TribulationRules(realm >= 0, realm)) < 3;
        }
        RecordProperty("survived" + std::to_string(realm), survived);
        EXPECT_GE(survived, 180) << realm;
    }
}

TEST(Tribulation, BoltHurtsOnlyWhoStandsThere) {
    using Landing = TribulationRules::Landing;
    TribulationRules rules(false, 0);
    EXPECT_EQ(rules.Lane, 2);
    EXPECT_EQ(rules.Land(1, 5), Landing::Dodged);
    rules.MoveTo(3, 5);
    EXPECT_EQ(rules.Land(2, 5.3f), Landing::NearMiss);
    EXPECT_EQ(rules.Land(2, 5.4f), Landing::Dodged);
    EXPECT_EQ(rules.Land(3, 6), Landing::Hit);
    EXPECT_EQ(rules.Land(3, 6.5f), Landing::Nothing);
    rules.Invuln = 0;
    rules.Block = 1;
    EXPECT_EQ(rules.Land(3, 7), Landing::Warded);
    EXPECT_EQ(rules.Hits, 1);
}

TEST(Talismans, EveryWaveHasOneToCut) {
    Random::Seed(3);
    size_t longest = 0;
    for (int i = 0; i < 3000; i++) {
        const auto wave = TalismanGame::Wave(float(i % 11) / 10);
        longest = std::max(longest, wave.size());
        ASSERT_LT(std::ranges::count(wave, TalismanGame::Red), std::ptrdiff_t(wave.size()));
    }
    EXPECT_EQ(longest, 4u);
    EXPECT_EQ(TalismanGame::Points(TalismanGame::Plain, 9), 10);
    EXPECT_EQ(TalismanGame::Points(TalismanGame::Gold, 10), 100);
    EXPECT_EQ(TalismanGame::SegDist({0, 0}, {10, 0}, {13, 4}), 5);
    EXPECT_EQ(TalismanGame::SegDist({0, 0}, {10, 0}, {5, -2}), 2);
    EXPECT_EQ(TalismanGame::SegDist({1, 1}, {1, 1}, {4, 5}), 5);
}

}  // namespace Veltrane::MiniGames
