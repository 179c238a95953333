#include "Mixing.h"
#include <algorithm>
#include <array>
#include <bit>
#include <deque>
#include <numeric>
#include "Measure.h"

namespace Veltrane::Compose {

const Room Hall{2.3, .022, 4200}, Valley{3.8, .045, 3000}, Cave{2.8, .012, 2400}, Chamber{.7, .004, 5500};

namespace {

// Noise that dies away, each octave in its own time, after a few first echoes.
Mono Response(const Room& room, Random& random) {
    Mono out(Samples(room.delay + room.decay * 1.15));
    for (double hz = 62; hz < 18000; hz *= 2) {
        double decay = room.decay / (1 + std::pow(hz / room.bright, 1.3)) * (hz < 200 ? .85 : 1);
        Filter band, twice;
        band.Band(hz, 1.1);
        twice.Band(hz, 1.1);
        double level = std::sqrt(500 / hz) * (hz < 100 ? .4 : 1);  // equal energy an octave
        for (size_t i = Samples(room.delay); i < out.size(); i++) {
            double t = double(i) / Rate - room.delay;
            out[i] += float(level * twice(band(random.Next())) * std::pow(.001, t / decay) * Smooth(t / .025));
        }
    }
    double energy = 0;
    for (float x : out) energy += x * x;
    Scale(out, 1 / std::sqrt(energy));
    for (int echo = 1; echo <= 7; echo++) {
        double at = room.delay * (.5 + .45 * echo + .2 * random.Next());
        out[Samples(at)] += float(.22 / echo * (random.Next() < 0 ? -1 : 1));
    }
    return out;
}

}  // namespace

// Both sides go through one transform: left as real, right as imaginary part.
Stereo Answer(const Stereo& sound, const Room& room) {
    Random random("room");
    Mono left = Response(room, random), right = Response(room, random), first = left;
    Add(left, right, 0, .4);
    Add(right, first, 0, .4);  // a room is not fully different for each ear
    size_t size = std::bit_ceil(std::min(left.size() * 3 / 2, left.size() + sound.Size())),
           step = size - left.size() + 1;
    std::vector<std::complex<float>> a(size), b(size), part(size), result(size);
    std::copy(left.begin(), left.end(), a.begin());
    std::copy(right.begin(), right.end(), b.begin());
    Transform(a);
    Transform(b);
    Stereo out(sound.Size() + left.size());
    for (size_t at = 0; at < sound.Size(); at += step) {
        std::ranges::fill(part, 0);
        for (size_t i = 0; i < step && at + i < sound.Size(); i++) part[i] = {sound.left[at + i], sound.right[at + i]};
        Transform(part);
        for (size_t k = 0; k < size; k++) {
            auto here = part[k], there = std::conj(part[(size - k) % size]);
            auto l = (here + there) * .5f, r = (here - there) * std::complex<float>(0, -.5f);
            auto x = l * a[k], y = r * b[k];
            result[k] = {x.real() - y.imag(), x.imag() + y.real()};
        }
        Transform(result, true);
        for (size_t i = 0; i < size && at + i < out.Size(); i++) {
            out.left[at + i] += result[i].real();
            out.right[at + i] += result[i].imag();
        }
    }
    return out;
}

namespace {

// Mean over `window` samples around each place of a loop.
Mono Averaged(const Mono& loop, size_t window) {
    const size_t n = loop.size();
    window = std::min(window, n);
    const auto after = [n](size_t at) { return at + 1 < n ? at + 1 : 0; };
    size_t first = (n - window / 2) % n, last = first;
    double sum = 0;
    for (size_t i = 0; i < window; i++, last = after(last)) sum += loop[last];
    Mono out(n);
    for (float& mean : out) {
        mean = float(sum / double(window));
        sum += double(loop[last]) - loop[first];
        first = after(first);
        last = after(last);
    }
    return out;
}

Mono Lowest(const Mono& loop, size_t window) {
    size_t n = loop.size();
    Mono out(n);
    std::deque<size_t> line;
    for (size_t i = 0; i < n + window; i++) {
        while (!line.empty() && loop[line.back() % n] >= loop[i % n]) line.pop_back();
        line.push_back(i);
        if (line.front() + window <= i) line.pop_front();
        if (i >= window / 2) out[(i - window / 2) % n] = loop[line.front() % n];
    }
    return out;
}

}  // namespace

void Equalise(Stereo& loop) {
    constexpr std::array<double, 8> target{-7, -2, 0, 0, -1, -4, -8, -14};  // from 63 Hz up, in decibels
    std::array<Filter, 8> once, twice, bells;
    for (size_t band = 0; band < 8; band++) once[band].Band(63 * std::exp2(band), 1.2);
    twice = once;
    std::array<double, 8> found{};
    for (size_t i = 0; i < loop.Size(); i++)
        for (size_t band = 0; band < 8; band++) {
            const double part = twice[band](once[band](loop.left[i] + loop.right[i]));
            found[band] += part * part;
        }
    for (double& energy : found) energy = 10 * std::log10(energy + 1e-9);
    double shift = std::inner_product(found.begin(), found.end(), target.begin(), 0., std::plus{}, std::minus{}) / 8;
    for (size_t band = 0; band < 8; band++)
        bells[band].Bell(63 * std::exp2(band), 1.2, std::clamp((target[band] + shift - found[band]) / 2, -5., 5.));
    for (size_t i = loop.Size() - Rate; i < loop.Size(); i++)
        Pass(bells, Both{loop.left[i], loop.right[i]});  // the loop's end comes before its start
    Apply(loop, bells);
}

void Compress(Stereo& loop, double share) {
    Mono power(loop.Size());
    for (size_t i = 0; i < power.size(); i++) power[i] = loop.left[i] * loop.left[i] + loop.right[i] * loop.right[i];
    double mean = 0;
    for (float p : power) mean += p;
    mean /= double(power.size());
    power = Averaged(Averaged(power, Samples(.3)), Samples(.3));
    for (float& p : power) p = float(std::pow((p + mean * .05) / mean, -share / 2));
    Multiply(loop, power);
}

void StartQuietly(std::vector<Stereo>& layers, double within) {
    const Stereo& loop = layers[0];
    size_t window = Samples(std::min(.05, within / 8)), best = 0;
    double least = 1e9;
    for (size_t at = loop.Size() - Samples(within); at + window <= loop.Size(); at += window) {
        double sum = 0;
        for (size_t i = at + 2; i < at + window; i++)
            for (const Mono* side : {&loop.left, &loop.right})
                sum += std::abs((*side)[i] - 2 * (*side)[i - 1] + (*side)[i - 2]);
        if (sum < least) {
            least = sum;
            best = at + window / 2;
        }
    }
    for (Stereo& layer : layers)
        for (Mono* side : {&layer.left, &layer.right}) std::ranges::rotate(*side, side->begin() + long(best));
}

void Master(std::vector<Stereo>& layers, double lufs, double ceiling) {
    constexpr size_t ahead = Rate / 25;
    for (int pass = 0; pass < 2; pass++) {  // limiting costs loudness: the second pass makes up for it
        for (Stereo& layer : layers) Scale(layer, Gain(lufs - (&layer == &layers[0] ? 0 : 4) - Loudness(layer)));
        Mono gains(layers[0].Size());
        const float top = float(Gain(ceiling - .4));  // room for peaks between the samples
        for (size_t i = 0; i < gains.size(); i++) {
            float left = 0, right = 0, most = top;
            for (const Stereo& layer : layers) {
                left += layer.left[i];
                right += layer.right[i];
                most = std::max({most, std::abs(layer.left[i]), std::abs(layer.right[i])});
            }
            gains[i] = top / std::max({most, std::abs(left), std::abs(right)});
        }
        gains = Averaged(Averaged(Lowest(gains, ahead), ahead / 2), ahead / 2);
        for (Stereo& layer : layers) Multiply(layer, gains);
    }
}

}  // namespace Veltrane::Compose
