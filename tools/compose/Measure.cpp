#include "Measure.h"
#include <algorithm>
#include <array>
#include <numeric>

namespace Veltrane::Compose {

namespace {

// The K weighting of BS.1770, whose numbers are given for 48 kHz.
Mono Weighted(Mono sound) {
    static_assert(Rate == 48000);
    Filter shelf, high;
    shelf.Set(1.53512485958697, -2.69169618940638, 1.19839281085285, 1, -1.69065929318241, .73248077421585);
    high.Set(1, -2, 1, 1, -1.99004745483398, .99007225036621);
    shelf.Apply(sound);
    high.Apply(sound);
    return sound;
}

std::vector<double> Powers(const Stereo& sound, double window, double hop) {
    Mono left = Weighted(sound.left), right = Weighted(sound.right);
    size_t size = std::min(Samples(window), sound.Size()), step = Samples(hop);
    std::vector<double> out;
    for (size_t at = 0; at + size <= sound.Size(); at += step) {
        double sum = 0;
        for (size_t i = at; i < at + size; i++) sum += double(left[i]) * left[i] + double(right[i]) * right[i];
        out.push_back(sum / double(size));
    }
    return out;
}

double Lufs(double power) {
    return -.691 + 10 * std::log10(std::max(power, 1e-12));
}

double Gated(const std::vector<double>& powers, double floor) {
    double sum = 0, count = 0;
    for (double p : powers)
        if (Lufs(p) > floor) {
            sum += p;
            count++;
        }
    return count ? sum / count : 0;
}

std::vector<std::complex<float>> Spectrum(const Mono& sound, size_t at, size_t size) {
    std::vector<std::complex<float>> out(size);
    for (size_t i = 0; i < size && at + i < sound.size(); i++)
        out[i] = sound[at + i] * float(.5 - .5 * std::cos(Tau * double(i) / double(size)));
    Transform(out);
    return out;
}

double Centroid(const Mono& sound) {
    size_t size = 4096;
    double sum = 0, weight = 0;
    for (size_t at = 0; at < sound.size(); at += size) {
        auto bins = Spectrum(sound, at, size);
        for (size_t k = 1; k < size / 2; k++) {
            double power = std::norm(bins[k]);
            sum += power * double(k) * Rate / double(size);
            weight += power;
        }
    }
    return weight > 0 ? sum / weight : 0;
}

std::string PitchClasses(const Mono& sound) {
    constexpr std::array names{"C", "C#", "D", "D#", "E", "F", "F#", "G", "G#", "A", "A#", "B"};
    std::array<double, 12> strength{};
    size_t size = 16384;
    for (size_t at = 0; at + size <= sound.size(); at += size) {
        auto bins = Spectrum(sound, at, size);
        for (size_t k = 20; k < 700; k++) {  // 60 to 2000 Hz
            double pitch = 69 + 12 * std::log2(double(k) * Rate / double(size) / 440);
            strength[size_t(std::lround(pitch)) % 12] += std::abs(bins[k]);
        }
    }
    std::array<size_t, 12> order;
    std::iota(order.begin(), order.end(), 0);
    std::ranges::sort(order, std::greater{}, [&](size_t i) { return strength[i]; });
    std::string out;
    for (size_t i = 0; i < 5; i++) out.append(i ? " " : "").append(names[order[i]]);
    return out;
}

}  // namespace

double Loudness(const Stereo& sound) {
    auto all = Powers(sound, .4, .1);
    return Lufs(Gated(all, Lufs(Gated(all, -70)) - 10));
}

double Loudest(const Stereo& sound) {
    return Lufs(std::ranges::max(Powers(sound, .1, .025)));
}

double TruePeak(const Stereo& sound) {
    static const auto table = [] {  // points a quarter, a half and three quarters on between two samples
        std::array<std::array<float, 12>, 3> out;
        for (int p = 0; p < 3; p++)
            for (int i = 0; i < 12; i++) {
                double x = i - 5 - (p + 1) / 4., w = .5 + .5 * std::cos(Tau / 2 * x / 6.5);
                out[size_t(p)][size_t(i)] = float(std::sin(Tau / 2 * x) / (Tau / 2 * x) * w);
            }
        return out;
    }();
    float top = 0;
    for (const Mono* side : {&sound.left, &sound.right}) {
        top = std::max(top, float(Peak(*side)));
        for (size_t i = 5; i + 7 < side->size(); i++) {
            if (std::abs((*side)[i]) < top * .6f && std::abs((*side)[i + 1]) < top * .6f) continue;
            for (auto& taps : table) {
                float sum = 0;
                for (size_t k = 0; k < 12; k++) sum += (*side)[i - 5 + k] * taps[k];
                top = std::max(top, std::abs(sum));
            }
        }
    }
    return top;
}

double Seam(const Stereo& loop) {
    size_t n = loop.Size();
    double worst = 0;
    for (const Mono* side : {&loop.left, &loop.right}) {
        auto bend = [&](size_t i) {
            return std::abs(double((*side)[(i + 1) % n]) - 2 * (*side)[i % n] + (*side)[(i + n - 1) % n]);
        };
        double around = .001, at = 0;  // nobody hears a step of -60 dB
        for (size_t i = n - 2000; i < n - 4; i++) around = std::max(around, bend(i));
        for (size_t i = 4; i < 2000; i++) around = std::max(around, bend(i));
        for (size_t i = n - 4; i < n + 4; i++) at = std::max(at, bend(i));
        worst = std::max(worst, at / around);
    }
    return worst;
}

static double Late(const Mono& sound) {
    constexpr size_t window = Rate / 200;
    std::vector<double> power;
    for (size_t at = 0; at + window <= sound.size(); at += window)
        power.push_back(std::inner_product(&sound[at], &sound[at] + window, &sound[at], 0.));
    double enough = std::ranges::max(power) * .063;
    return double((std::ranges::find_if(power, [&](double p) { return p >= enough; }) - power.begin()) *
                  ptrdiff_t(window)) /
           Rate;
}

static double Range(const Stereo& sound) {
    auto parts = Powers(sound, 3, 1);
    std::ranges::sort(parts);
    return parts.size() < 10 ? 0 : Lufs(parts[parts.size() * 95 / 100]) - Lufs(parts[parts.size() / 10]);
}

Report Measure(const Stereo& sound) {
    Mono mono = sound.left;
    Add(mono, sound.right);
    Scale(mono, .5);
    Filter small;
    small.High(400);
    return {double(sound.Size()) / Rate,
            Loudness(sound),
            Range(sound),
            Decibels(TruePeak(sound)),
            Late(mono),
            Centroid(mono),
            Loudest(Filtered(sound, small)) - Loudest(sound),
            Seam(sound),
            PitchClasses(mono)};
}

}  // namespace Veltrane::Compose
