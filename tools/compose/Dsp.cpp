#include "Dsp.h"

#include <cstring>

namespace Veltrane::Compose {

Random::Random(std::string_view seed) : _state(0xcbf29ce484222325) {
    for (unsigned char c : seed) _state = (_state ^ c) * 0x100000001b3;
}

float Random::Next() {
    uint64_t z = _state += 0x9E3779B97F4A7C15;
    z = (z ^ (z >> 30)) * 0xBF58476D1CE4E5B9;
    z = (z ^ (z >> 27)) * 0x94D049BB133111EB;
    return float(int32_t(z >> 32)) / 2147483648.f;
}

Drift::Drift(Random& seed, double speed) : _random(uint64_t(int64_t(seed.Next() * 1e9))), _speed(speed) {
    for (double& p : _points) p = _random.Next();
}

double Drift::Next(double seconds) {
    for (_place += seconds * _speed; _place >= 1; _place--) {
        std::copy(_points + 1, _points + 4, _points);
        _points[3] = _random.Next();
    }
    auto [a, b, c, d] = _points;
    double x = _place;  // Catmull-Rom
    return b + .5 * x * (c - a + x * (2 * a - 5 * b + 4 * c - d + x * (3 * (b - c) + d - a)));
}

void Filter::Set(double n0, double n1, double n2, double d0, double d1, double d2) {
    _b0 = n0 / d0;
    _b1 = n1 / d0;
    _b2 = n2 / d0;
    _a1 = d1 / d0;
    _a2 = d2 / d0;
}

namespace {
struct Turn {
    double c, alpha;
    Turn(double hz, double q) {
        double w = Tau * std::min(hz, Rate * .49) / Rate;
        c = std::cos(w);
        alpha = std::sin(w) / (2 * q);
    }
};
}  // namespace

void Filter::Low(double hz, double q) {
    Turn t(hz, q);
    Set((1 - t.c) / 2, 1 - t.c, (1 - t.c) / 2, 1 + t.alpha, -2 * t.c, 1 - t.alpha);
}
void Filter::High(double hz, double q) {
    Turn t(hz, q);
    Set((1 + t.c) / 2, -1 - t.c, (1 + t.c) / 2, 1 + t.alpha, -2 * t.c, 1 - t.alpha);
}
void Filter::Band(double hz, double q) {
    Turn t(hz, q);
    Set(t.alpha, 0, -t.alpha, 1 + t.alpha, -2 * t.c, 1 - t.alpha);
}
void Filter::Bell(double hz, double q, double decibels) {
    Turn t(hz, q);
    double a = Gain(decibels / 2);
    Set(1 + t.alpha * a, -2 * t.c, 1 - t.alpha * a, 1 + t.alpha / a, -2 * t.c, 1 - t.alpha / a);
}
void Filter::HighShelf(double hz, double decibels) {
    Turn t(hz, .707);
    double a = Gain(decibels / 2), r = 2 * std::sqrt(a) * t.alpha;
    Set(a * (a + 1 + (a - 1) * t.c + r), -2 * a * (a - 1 + (a + 1) * t.c), a * (a + 1 + (a - 1) * t.c - r),
        a + 1 - (a - 1) * t.c + r, 2 * (a - 1 - (a + 1) * t.c), a + 1 - (a - 1) * t.c - r);
}

void Scale(Mono& sound, double by) {
    for (float& x : sound) x *= float(by);
}
void Scale(Stereo& sound, double by) {
    Scale(sound.left, by);
    Scale(sound.right, by);
}

void Multiply(Stereo& sound, const Mono& gains) {
    for (size_t i = 0; i < gains.size(); i++) {
        sound.left[i] *= gains[i];
        sound.right[i] *= gains[i];
    }
}

void Add(Mono& to, const Mono& from, double seconds, double by) {
    size_t at = Samples(seconds);
    if (to.size() < at + from.size()) to.resize(at + from.size());
    for (size_t i = 0; i < from.size(); i++) to[at + i] += float(by) * from[i];
}
void Add(Stereo& to, const Stereo& from, double seconds, double by) {
    Add(to.left, from.left, seconds, by);
    Add(to.right, from.right, seconds, by);
}
void Add(Stereo& to, const Mono& from, double seconds, double by, double pan) {
    double angle = (std::clamp(pan, -1., 1.) + 1) * Tau / 8;
    Add(to.left, from, seconds, by * std::cos(angle) * std::numbers::sqrt2);
    Add(to.right, from, seconds, by * std::sin(angle) * std::numbers::sqrt2);
}

void Fade(Mono& sound, double in, double out) {
    size_t a = std::min(Samples(in), sound.size()), b = std::min(Samples(out), sound.size());
    for (size_t i = 0; i < a; i++) sound[i] *= float(Smooth(double(i) / a));
    for (size_t i = 0; i < b; i++) sound[sound.size() - 1 - i] *= float(Smooth(double(i) / b));
}
void Fade(Stereo& sound, double in, double out) {
    Fade(sound.left, in, out);
    Fade(sound.right, in, out);
}

double Peak(const Mono& sound) {
    float top = 0;
    for (float x : sound) top = std::max(top, std::abs(x));
    return top;
}

void Fold(Stereo& sound, size_t length) {
    for (Mono* side : {&sound.left, &sound.right}) {
        for (size_t i = length; i < side->size(); i++) (*side)[i % length] += (*side)[i];
        side->resize(length);
    }
}

namespace {

using Complex = std::complex<float>;

using One = float __attribute__((vector_size(8)));   // a complex number
using Two = float __attribute__((vector_size(16)));  // two of them, reckoned at once

One Swapped(One x) {
    return __builtin_shufflevector(x, x, 1, 0);
}
Two Swapped(Two x) {
    return __builtin_shufflevector(x, x, 1, 0, 3, 2);
}

// One step of a transform: every four numbers that lie a quarter apart are crossed, and come to lie `groups` apart.
// `sign` is -1 for each real part and 1 for each imaginary one.
template <typename Numbers>
void Cross(const std::vector<Complex>& from, std::vector<Complex>& to, size_t groups, double way, Numbers sign) {
    const auto take = [](const void* at) {
        Numbers out;
        std::memcpy(&out, at, sizeof out);
        return out;
    };
    const auto put = [](void* at, Numbers x) { std::memcpy(at, &x, sizeof x); };
    const auto times = [sign](Numbers x, std::complex<double> by) {
        return x * float(by.real()) + Swapped(x) * (sign * float(by.imag()));
    };
    const size_t quarter = from.size() / 4;
    const std::complex<double> step = std::polar(1., way * Tau * double(groups) / double(from.size()));
    std::complex<double> turn = 1;
    for (size_t place = 0; place < quarter; place += groups, turn *= step) {
        const auto twice = turn * turn, thrice = twice * turn;
        for (size_t i = 0; i < groups; i += sizeof(Numbers) / sizeof(Complex)) {
            const Complex* in = &from[place + i];
            Complex* out = &to[4 * place + i];
            const Numbers a = take(in), b = take(in + quarter), c = take(in + 2 * quarter), d = take(in + 3 * quarter);
            const Numbers even = a + c, odd = a - c, sum = b + d, side = times(b - d, {0, way});
            put(out, even + sum);
            put(out + groups, times(odd + side, turn));
            put(out + 2 * groups, times(even - sum, twice));
            put(out + 3 * groups, times(odd - side, thrice));
        }
    }
}

}  // namespace

void Transform(std::vector<Complex>& data, bool back) {
    std::vector<Complex> other(data.size());
    size_t groups = 1;
    for (; groups * 4 <= data.size(); groups *= 4) {
        const double way = back ? 1 : -1;
        groups > 1 ? Cross(data, other, groups, way, Two{-1, 1, -1, 1}) : Cross(data, other, groups, way, One{-1, 1});
        std::swap(data, other);
    }
    if (groups < data.size())
        for (size_t i = 0; i < groups; i++) {
            const Complex a = data[i], b = data[i + groups];
            data[i] = a + b;
            data[i + groups] = a - b;
        }
    if (back)
        for (Complex& x : data) x /= float(data.size());
}

}  // namespace Veltrane::Compose
