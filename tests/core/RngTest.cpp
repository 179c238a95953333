#include "core/Rng.h"

#include <gtest/gtest.h>

namespace Veltrane::Core {

TEST(Rng, RepeatsFromItsSeed) {
    Rng one(1);
    for (uint32_t expected : {270369u, 67634689u, 2647435461u}) EXPECT_EQ(one.NextU(), expected);
    EXPECT_EQ(Rng(0).NextU(), Rng(int(2654435769u)).NextU());

    Rng::Reseed(7);
    EXPECT_EQ(Rng::NewSeed(1), 112865);
    EXPECT_EQ(Rng::NewSeed(1), 217594);
    Rng::Reseed(0);
}

// How often a call moves the state decides whether a replay stays in step.
TEST(Rng, DrawsOnlyWhenItMust) {
    auto draws = [](auto call) {
        Rng rng(5), probe(5);
        call(rng);
        int count = 0;
        while (probe.State() != rng.State()) probe.NextU(), ++count;
        return count;
    };
    EXPECT_EQ(draws([](Rng& r) { EXPECT_EQ(r.Range(5, 5), 5); }), 0);
    EXPECT_EQ(draws([](Rng& r) { EXPECT_EQ(r.Range(5, 3), 5); }), 0);
    EXPECT_EQ(draws([](Rng& r) { EXPECT_EQ(r.Range(0, 1), 0); }), 1);
    EXPECT_EQ(draws([](Rng& r) { EXPECT_TRUE(r.Chance(1)); }), 1);
    EXPECT_EQ(draws([](Rng& r) { EXPECT_FALSE(r.Chance(0)); }), 1);
    EXPECT_EQ(draws([](Rng& r) { EXPECT_EQ(r.Weighted(std::array{0.f, 0.f}), 0); }), 0);
    EXPECT_EQ(draws([](Rng& r) { EXPECT_EQ(r.Weighted(std::array{-1.f, 2.f}), 1); }), 1);
    EXPECT_EQ(draws([](Rng& r) {
                  std::vector<int> list{1, 2, 3};
                  r.Shuffle(list);
              }),
              2);
}

TEST(Rng, StaysInRange) {
    Rng rng(99);
    int low = 9, high = -9;
    for (int i = 0; i < 1000; ++i) {
        int v = rng.Range(-3, 3);
        low = std::min(low, v);
        high = std::max(high, v);
        float f = rng.Range(2.f, 4.f);
        ASSERT_TRUE(f >= 2 && f < 4);
    }
    EXPECT_EQ(low, -3);
    EXPECT_EQ(high, 2);
    EXPECT_NO_THROW(rng.Range(INT32_MIN, INT32_MAX));
}

}  // namespace Veltrane::Core
