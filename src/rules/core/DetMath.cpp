/*
 * Computes sine, arc tangent, exponential and logarithm from basic arithmetic, floor and the bits
 * of a double, without the library's own versions, whose last bits can differ between platforms.
 * Each function shrinks its argument to a small range, evaluates a short series there and undoes
 * the shrinking. Cosine, Atan2D and PowD build on these. Reordering or merging operations can
 * change the last bits and so break replays.
 */
#include "core/DetMath.h"

#include <bit>
#include <cmath>
#include <cstdint>
#include <limits>

// Each step is one operation of its own, in the order written: the compiler must fuse none (see CMakeLists.txt).
namespace Veltrane::Core::DetMath {

namespace {

constexpr double pi = 3.141592653589793, halfPi = 1.5707963267948966, twoPi = 6.283185307179586;
constexpr double ln2 = 0.6931471805599453, sqrt2 = 1.4142135623730951, sqrt3 = 1.7320508075688772;
constexpr double sixthPi = 0.5235987755982988;
constexpr double infinity = std::numeric_limits<double>::infinity(), nan = std::numeric_limits<double>::quiet_NaN();

// From the highest power down.
template <size_t N>
double Polynomial(double x, const double (&factors)[N]) {
    double sum = factors[0];
    // With factors {2, 3, 4} and x = 10 the sum goes 2, 23, 234.
    for (size_t i = 1; i < N; ++i) sum = x * sum + factors[i];
    return sum;
}

int Exponent(double x) {
    return int(std::bit_cast<uint64_t>(x) >> 52 & 0x7FF);
}

double WithExponent(uint64_t fraction, int exponent) {
    return std::bit_cast<double>(fraction | uint64_t(exponent) << 52);
}

double WholePower(double a, int64_t n) {
    double result = 1;
    // Squares a at each step and multiplies in the powers whose bit is set in n: for 5 these are a
    // and a^4.
    for (; n > 0; n /= 2) {
        result = result * (n % 2 ? a : 1);
        a = a * a;
    }
    return result;
}

}  // namespace

double SinD(double x) {
    static constexpr double factors[] = {-1.0 / 1307674368000, 1.0 / 6227020800, -1.0 / 39916800, 1.0 / 362880,
                                         -1.0 / 5040,          1.0 / 120,        -1.0 / 6,        1};
    if (!std::isfinite(x)) return nan;
    // Takes away whole turns: 7 becomes about 0.717.
    x = x - std::floor(x / twoPi + 0.5) * twoPi;
    // Mirrors the outer quarters inward, as sin(pi - x) = sin(x): 3 becomes about 0.1416.
    if (x > halfPi)
        x = pi - x;
    else if (x < -halfPi)
        x = -pi - x;
    return x * Polynomial(x * x, factors);
}

double CosD(double x) {
    return SinD(x + halfPi);
}

double AtanD(double t) {
    static constexpr double factors[] = {1.0 / 21, -1.0 / 19, 1.0 / 17, -1.0 / 15, 1.0 / 13, -1.0 / 11,
                                         1.0 / 9,  -1.0 / 7,  1.0 / 5,  -1.0 / 3,  1};
    // Above tan(15°) the angle is measured from 30°. For t = 1, a is about 0.268, and 0.2618 +
    // 0.5236 gives pi / 4. Up to t = 1, a stays within 0.268 either way.
    bool reduced = t > 0.2679491924311227;
    double a = reduced ? (t * sqrt3 - 1) / (t + sqrt3) : t;
    double r = a * Polynomial(a * a, factors);
    return reduced ? r + sixthPi : r;
}

double Atan2D(double y, double x) {
    if (std::isnan(x) || std::isnan(y)) return nan;
    if (x == 0) return y > 0 ? halfPi : y < 0 ? -halfPi : 0;
    double ax = std::abs(x), ay = std::abs(y);
    // Dividing the smaller by the larger keeps AtanD's argument between 0 and 1.
    double angle = ay > ax ? halfPi - AtanD(ax / ay) : AtanD(ay / ax);
    if (x < 0) angle = pi - angle;
    return y < 0 ? -angle : angle;
}

double ExpD(double x) {
    static constexpr double factors[] = {
        1.0 / 479001600, 1.0 / 39916800, 1.0 / 3628800, 1.0 / 362880, 1.0 / 40320, 1.0 / 5040, 1.0 / 720,
        1.0 / 120,       1.0 / 24,       1.0 / 6,       1.0 / 2,      1,           1};
    if (std::isnan(x)) return x;
    // These limits keep k + 1023 between 2 and 2046, the exponents of normal numbers.
    if (x > 709) return infinity;
    if (x < -708) return 0;
    // Splits x into k * ln2 + r, so the result is e^r * 2^k.
    double k = std::floor(x / ln2 + 0.5);
    double r = x - k * ln2;
    return Polynomial(r, factors) * WithExponent(0, int(k) + 1023);
}

double LogD(double x) {
    static constexpr double factors[] = {2.0 / 17, 2.0 / 15, 2.0 / 13, 2.0 / 11, 2.0 / 9, 2.0 / 7, 2.0 / 5, 2.0 / 3, 2};
    if (x < 0 || std::isnan(x)) return nan;
    if (x == 0) return -infinity;
    if (x == infinity) return infinity;
    bool subnormal = Exponent(x) == 0;
    // Subnormals have no usable exponent; scaling by 2^54 gives them one, and e takes the 54 off
    // again.
    if (subnormal) x = x * 0x1p54;
    int e = Exponent(x) - (subnormal ? 54 : 0) - 1023;
    double m = WithExponent(std::bit_cast<uint64_t>(x) & 0xFFFFFFFFFFFFF, 1023);
    // Keeps m near 1, where the series is short: 3 is 1.5 * 2, taken as 0.75 * 4.
    if (m > sqrt2) {
        m = m * 0.5;
        ++e;
    }
    double s = (m - 1) / (m + 1);
    double r = s * Polynomial(s * s, factors);
    return double(e) * ln2 + r;
}

double PowD(double a, double b) {
    // Comes before the NaN test, so 1 to any power and anything to the power 0 give 1.
    if (a == 1 || b == 0) return 1;
    if (std::isnan(a) || std::isnan(b)) return nan;
    // Whole exponents avoid the logarithm, so negative bases work: (-2)^3 = -8.
    if (b == std::floor(b) && std::abs(b) <= 16777216) {
        double whole = WholePower(a, int64_t(std::abs(b)));
        return b < 0 ? 1 / whole : whole;
    }
    if (a == 0) return b > 0 ? 0 : infinity;
    if (a < 0) return nan;
    return ExpD(LogD(a) * b);
}

}  // namespace Veltrane::Core::DetMath
