#include "Measure.h"
#include <algorithm>
#include <array>
#include <numeric>

namespace Veltrane::Compose {

namespace {

// The K weighting of BS.1770, whose numbers are given for 48 kHz.
std::array<Filter, 2> Ear() {
    static_assert(Rate == 48000);
    Filter shelf, high;
    shelf.Set(1.53512485958697, -2.69169618940638, 1.19839281085285, 1, -1.69065929318241, .73248077421585);
    high.Set(1, -2, 1, 1, -1.99004745483398, .99007225036621);
    return {shelf, high};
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

// What passes through some filters, by its energy in slices of 25 ms.
class Weighed {
    static constexpr size_t Slice = Rate / 40;
    std::vector<double> _energies;
    size_t _size;

public:
    template <size_t Count>
    Weighed(const Stereo& sound, std::array<Filter, Count> filters, size_t from = 0, size_t to = SIZE_MAX)
        : _size(std::min(to, sound.Size()) - from) {
        for (size_t at = 0; at < _size; at += Slice) {
            Both sum{};
            for (size_t i = from + at; i < from + std::min(at + Slice, _size); i++) {
                Both x = Pass(filters, Both{sound.left[i], sound.right[i]});
                sum += x * x;
            }
            _energies.push_back(sum[0] + sum[1]);
        }
    }

    std::vector<double> Powers(double window, double hop) const {
        const size_t size = std::min(Samples(window), _size);
        std::vector<double> out;
        for (size_t at = 0; at + size <= _size; at += Samples(hop)) {
            auto first = _energies.begin() + long(at / Slice), last = first + long((size + Slice - 1) / Slice);
            out.push_back(std::accumulate(first, last, 0.) / double(size));
        }
        return out;
    }

    double Loudness() const {
        const auto all = Powers(.4, .1);
        return Lufs(Gated(all, Lufs(Gated(all, -70)) - 10));
    }
    double Loudest() const { return Lufs(std::ranges::max(Powers(.1, .025))); }
    double Range() const {
        auto parts = Powers(3, 1);
        std::ranges::sort(parts);
        return parts.size() < 10 ? 0 : Lufs(parts[parts.size() * 95 / 100]) - Lufs(parts[parts.size() / 10]);
    }
};

// How strong each frequency is in so many moments together. Two moments share a transform, one as its real part.
std::vector<double> Spectrum(const Mono& sound, size_t size, size_t moments, double (*strength)(double power)) {
    Mono window(size);
    for (size_t i = 0; i < size; i++) window[i] = float(.5 - .5 * std::cos(Tau * double(i) / double(size)));
    std::vector<double> out(size / 2);
    std::vector<std::complex<float>> bins(size);
    for (size_t moment = 0; moment < moments; moment += 2) {
        auto sample = [&](size_t i) { return i < std::min(sound.size(), moments * size) ? sound[i] : 0; };
        for (size_t i = 0, at = moment * size; i < size; i++, at++)
            bins[i] = {sample(at) * window[i], sample(at + size) * window[i]};
        Transform(bins);
        for (size_t k = 1; k < out.size(); k++) {
            const auto here = bins[k], there = std::conj(bins[size - k]);
            out[k] += strength(std::norm(here + there) / 4) + strength(std::norm(here - there) / 4);
        }
    }
    return out;
}

double Centroid(const Mono& sound) {
    constexpr size_t size = 4096;
    const auto powers = Spectrum(sound, size, (sound.size() + size - 1) / size, [](double power) { return power; });
    double sum = 0, weight = 0;
    for (size_t k = 1; k < powers.size(); k++) {
        sum += powers[k] * double(k) * Rate / size;
        weight += powers[k];
    }
    return weight > 0 ? sum / weight : 0;
}

std::string PitchClasses(const Mono& sound) {
    constexpr std::array names{"C", "C#", "D", "D#", "E", "F", "F#", "G", "G#", "A", "A#", "B"};
    constexpr size_t size = 16384;
    const auto strengths = Spectrum(sound, size, sound.size() / size, [](double power) { return std::sqrt(power); });
    std::array<double, 12> strength{};
    for (size_t k = 20; k < 700; k++) {  // 60 to 2000 Hz
        double pitch = 69 + 12 * std::log2(double(k) * Rate / size / 440);
        strength[size_t(std::lround(pitch)) % 12] += strengths[k];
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
    return Weighed(sound, Ear()).Loudness();
}

double Loudness(const Stereo& sound, double seconds, double length) {
    return Weighed(sound, Ear(), Samples(seconds), Samples(seconds + length)).Loudness();
}

double Loudest(const Stereo& sound) {
    return Weighed(sound, Ear()).Loudest();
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

Report Measure(const Stereo& sound) {
    Mono mono = sound.left;
    Add(mono, sound.right);
    Scale(mono, .5);
    const auto [shelf, high] = Ear();
    Filter small;
    small.High(400);
    const Weighed all(sound, Ear()), onPhone(sound, std::array{shelf, high, small});
    return {double(sound.Size()) / Rate,       all.Loudness(), all.Range(),
            Decibels(TruePeak(sound)),         Late(mono),     Centroid(mono),
            onPhone.Loudest() - all.Loudest(), Seam(sound),    PitchClasses(mono)};
}

}  // namespace Veltrane::Compose
