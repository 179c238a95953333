#include "Dsp.h"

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

Stereo Cut(const Stereo& sound, double seconds, double length) {
    size_t from = std::min(Samples(seconds), sound.Size()), to = std::min(Samples(seconds + length), sound.Size());
    Stereo out;
    out.left.assign(sound.left.begin() + long(from), sound.left.begin() + long(to));
    out.right.assign(sound.right.begin() + long(from), sound.right.begin() + long(to));
    return out;
}

Stereo Filtered(Stereo sound, Filter filter) {
    Filter twin = filter;
    filter.Apply(sound.left);
    twin.Apply(sound.right);
    return sound;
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

void Transform(std::vector<std::complex<float>>& data, bool back) {
    size_t n = data.size();
    for (size_t i = 1, j = 0; i < n; i++) {
        size_t bit = n >> 1;
        for (; j & bit; bit >>= 1) j ^= bit;
        j ^= bit;
        if (i < j) std::swap(data[i], data[j]);
    }
    std::vector<std::complex<float>> turns(n / 2);
    for (size_t i = 0; i < n / 2; i++) turns[i] = std::polar(1., (back ? Tau : -Tau) * double(i) / double(n));
    for (size_t half = 1; half < n; half *= 2)
        for (size_t start = 0; start < n; start += 2 * half)
            for (size_t i = 0; i < half; i++) {
                auto a = data[start + i], b = data[start + i + half], t = turns[i * (n / 2 / half)];
                std::complex<float> turned(b.real() * t.real() - b.imag() * t.imag(),
                                           b.real() * t.imag() + b.imag() * t.real());
                data[start + i] = a + turned;
                data[start + i + half] = a - turned;
            }
    if (back)
        for (auto& x : data) x /= float(n);
}

}  // namespace Veltrane::Compose
