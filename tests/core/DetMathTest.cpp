#include "core/DetMath.h"

#include <gtest/gtest.h>

#include <bit>
#include <cmath>
#include <cstdint>

namespace Veltrane::Core::DetMath {

TEST(DetMath, ExactCases) {
    const double inf = INFINITY, halfPi = 1.5707963267948966, pi = 3.141592653589793;
    struct {
        double got, expected;
    } cases[] = {
        {SinD(0), 0},
        {CosD(0), SinD(halfPi)},
        {Atan2D(0, 0), 0},
        {Atan2D(1, 0), halfPi},
        {Atan2D(0, -1), pi},
        {ExpD(710), inf},
        {ExpD(-709), 0},
        {ExpD(0), 1},
        {LogD(1), 0},
        {LogD(0), -inf},
        {PowD(2, 10), 1024},
        {PowD(2, -2), 0.25},
        {PowD(0, -0.5), inf},
        {PowD(7, 0), 1},
        {PowD(1.05, 2.5), ExpD(LogD(1.05) * 2.5)},
        {Pow(1.1f, 3), float(PowD(1.100000023841858, 3))},
    };
    for (const auto& c : cases) EXPECT_EQ(c.got, c.expected) << &c - cases;
    for (double nan : {SinD(inf), LogD(-1), PowD(-8, 1.0 / 3), Atan2D(NAN, 1)}) EXPECT_TRUE(std::isnan(nan));
}

TEST(DetMath, CloseToTheTruth) {
    for (double x = -20; x < 20; x += 0.37) {
        EXPECT_NEAR(SinD(x), std::sin(x), 1e-10);
        EXPECT_NEAR(Atan2D(x, 3 - x), std::atan2(x, 3 - x), 1e-8);
        EXPECT_NEAR(ExpD(x) / std::exp(x), 1, 1e-12);
        EXPECT_NEAR(LogD(std::exp(x)), x, 1e-9);
    }
    EXPECT_NEAR(LogD(5e-324), std::log(5e-324), 1e-9);
}

// A compiler or flag that fuses or reorders operations changes this sum, and with it every stored battle.
TEST(DetMath, SameBitsInEveryBuild) {
    uint64_t sum = 0;
    for (int i = 1; i <= 4000; ++i) {
        double x = i * 0.37 - 700;
        for (double v : {SinD(x), ExpD(x / 10), LogD(i * 0.01), PowD(1.0 + i * 0.001, 1.7), Atan2D(x, 1 + i % 7)})
            sum = sum * 1099511628211u + std::bit_cast<uint64_t>(v);
    }
    EXPECT_EQ(sum, 17539993210407905520u);
}

}  // namespace Veltrane::Core::DetMath
