#include "Sung.h"
#include <algorithm>
#include "Sines.h"

namespace Veltrane::Compose {

// xiao was set against a recorded shakuhachi, octave by octave.
const Singer Voice::Dizi{.harmonics = {0, -4, -6, -11, -13, -17, -18, -21, -24, -27},
                         .softer = 6,
                         .ceiling = 9000,
                         .body = {{{1100, .6, 3}}, {{3200, .7, 5}}, {{5600, .5, 4}}},
                         .noise = .05,
                         .noiseHz = 3800,
                         .attack = .028,
                         .release = .07,
                         .glide = .022,
                         .vibrato = .16,
                         .speed = 5.4,
                         .swell = .1};
const Singer Voice::Xiao{.harmonics = {0, -15, -13, -25, -27, -34, -37, -42},
                         .softer = 7,
                         .ceiling = 6000,
                         .body = {{{700, .8, 2}}, {{2300, .7, 3}}},
                         .noise = .055,
                         .noiseHz = 2200,
                         .attack = .055,
                         .release = .12,
                         .glide = .035,
                         .vibrato = .14,
                         .speed = 4.7,
                         .swell = .13};
const Singer Voice::Erhu{.harmonics = {0, -2, -5, -7, -10, -12, -13, -15, -16, -18},
                         .softer = 4,
                         .ceiling = 6500,
                         .body = {{{430, .25, 4}},
                                  {{760, .3, 8}},
                                  {{1150, .2, 4}},
                                  {{1700, .25, 7}},
                                  {{2300, .15, -4}},
                                  {{2900, .3, 7}},
                                  {{4200, .3, 2}}},
                         .noise = .03,
                         .noiseHz = 2600,
                         .attack = .07,
                         .release = .1,
                         .glide = .06,
                         .vibrato = .3,
                         .speed = 5.8,
                         .swell = .05,
                         .grain = 3.5};
const Singer Voice::Suona{.harmonics = {0, 2, 3, 1, -2, -5, -8, -11, -14},
                          .softer = 4,
                          .ceiling = 9000,
                          .body = {{{900, .4, 5}}, {{2400, .4, 7}}, {{3600, .3, 4}}},
                          .noise = .02,
                          .noiseHz = 3500,
                          .attack = .03,
                          .release = .06,
                          .glide = .03,
                          .vibrato = .2,
                          .speed = 5.6,
                          .swell = .08};

Singer Voice::Throat(double first, double second, double noise, double glide) {
    return {.harmonics = {0, 0, -1, -3, -4, -6},
            .softer = 2,
            .ceiling = 5500,
            .body = {{{first, .35, 14}}, {{second, .25, 13}}, {{2800, .25, 10}}},
            .noise = noise,
            .noiseHz = second,
            .attack = .05,
            .release = .06,
            .glide = glide,
            .vibrato = .25,
            .speed = 4.6,
            .swell = .1,
            .grain = 1};
}

const Singer Voice::Folk = [] {  // a villager who sings on "o" while cooking
    Singer singer = Throat(480, 900, .035, .09);
    singer.attack = .11;
    singer.release = .2;
    return singer;
}();

namespace {

constexpr size_t Block = 64;
constexpr double BlockSeconds = double(Block) / Rate;

struct Course {
    std::vector<double> pitch, force, onset;  // onset: 1 at a fresh attack, then dying away
};

// Where the pitch stands `t` seconds into a tone.
double Place(const Singer& singer, const Tone& tone, double before, double t) {
    if (tone.start == Tone::Breath) return tone.pitch - .35 * std::exp(-t / (singer.attack * .5));
    double time = singer.glide * (tone.start == Tone::Slide ? 3 : 1);
    return Mix(before, tone.pitch, Smooth(t / time));
}

// Loudness over a tone: a quick rise, a slight swell in long tones, a soft end.
double Envelope(const Singer& singer, const Tone& tone, double t) {
    double rise = Smooth(t / (tone.start == Tone::Breath ? singer.attack : singer.glide));
    double fall = 1 - Smooth((t - tone.length) / singer.release);
    double swell = .86 + .14 * std::sin(std::numbers::pi * std::clamp(t / std::max(tone.length, .5), 0., 1.));
    return tone.force * rise * fall * swell;
}

Course Trace(const Singer& singer, const std::vector<Tone>& line, Random& random) {
    double seconds = line.back().at + line.back().length + singer.release + .01;
    size_t count = size_t(seconds / BlockSeconds) + 1;
    Course out{std::vector<double>(count, line[0].pitch), std::vector<double>(count), std::vector<double>(count)};
    double before = line[0].pitch, phase = 0;
    Drift sway(random, 1.5), shiver(random, 11);
    for (auto& tone : line) {
        double depth = singer.vibrato * random.Between(.75, 1.15), late = random.Between(.18, .3);
        size_t first = size_t(tone.at / BlockSeconds),
               last = std::min(count, size_t((tone.at + tone.length + singer.release) / BlockSeconds) + 1);
        for (size_t i = first; i < last; i++) {
            double t = double(i) * BlockSeconds - tone.at;
            double shake = Smooth((t - late) / .35) * (1 - .4 * Smooth((t - tone.length) / singer.release));
            phase += BlockSeconds * singer.speed * (1 + .08 * sway.Next(BlockSeconds));
            double wave = std::sin(Tau * phase) * shake * (1 + .4 * sway.Next(0));
            out.pitch[i] = Place(singer, tone, before, std::max(t, 0.)) + depth * wave + .03 * sway.Next(0) +
                           .015 * shiver.Next(BlockSeconds);
            out.force[i] =
                std::max(out.force[i], Envelope(singer, tone, t) * (1 + singer.swell * wave + .05 * shiver.Next(0)));
            if (tone.start == Tone::Breath) out.onset[i] = std::exp(-std::max(t, 0.) / singer.attack) * tone.force;
        }
        before = tone.pitch;
    }
    return out;
}

constexpr size_t Partials = 40;

// How strong each partial is in a tone. Plain loops, so that the processor does many partials at once.
class Timbre {
    const Singer& _singer;
    std::array<float, Partials> _octave, _strong;  // above the ground tone; decibels in a strong tone

public:
    explicit Timbre(const Singer& singer) : _singer(singer) {
        auto& h = singer.harmonics;
        for (size_t k = 0; k < Partials; k++) {
            _octave[k] = float(std::log2(k + 1));
            _strong[k] =
                float(k < h.size() ? h[k] : h.back() + (h.back() - h[h.size() - 2]) * double(k + 1 - h.size()));
        }
    }

    std::array<float, Partials> Levels(double ground, double force) const {
        const float octave = float(std::log2(ground)), soft = float(_singer.softer * (1 - force) * 1.5),
                    grain = float(_singer.grain);
        std::array<float, Partials> out;
        for (size_t k = 0; k < Partials; k++) out[k] = _strong[k] - soft * _octave[k];
        for (size_t k = 0; k < Partials; k++) {
            const float at = octave + _octave[k];
            out[k] += grain * (std::sin(37 * at) + .7f * std::sin(59 * at + 1));
        }
        for (auto [middle, width, level] : _singer.body) {
            const float from = octave - float(std::log2(middle)), narrow = float(1 / width), high = float(level);
            for (size_t k = 0; k < Partials; k++) {
                const float off = (from + _octave[k]) * narrow;
                out[k] += high * std::exp(-off * off);
            }
        }
        for (size_t k = 0; k < Partials; k++) {
            const float off = float(ground / _singer.ceiling) * float(k + 1), square = off * off;
            out[k] = std::exp(out[k] * float(std::numbers::ln10 / 20)) / (1 + square * square);
        }
        return out;
    }
};

}  // namespace

// Breath or bow: a broad hiss and noise around the second partial, in pulses as quick as the tone.
static void Breathe(const Singer& singer, const Course& way, Mono& out, Random& random) {
    Filter hiss, rush, dull;
    dull.Low(5000);
    hiss.Band(singer.noiseHz, .5);
    Wave pulse;
    for (size_t b = 0; b < way.pitch.size(); b++) {
        double ground = Hertz(way.pitch[b]),
               loud = singer.noise * (std::pow(std::max(way.force[b], 0.), .7) + 2.5 * way.onset[b]);
        rush.Band(ground * 2, 2);
        pulse.Tune(ground);
        for (size_t i = b * Block; i < (b + 1) * Block; i++) {
            double white = random.Next();
            out[i] += float(loud * dull(hiss(white) + rush(white)) * (1 + .5 * pulse.Next()));
        }
    }
}

Mono Sing(const Singer& singer, const std::vector<Tone>& line, Random& random) {
    Course way = Trace(singer, line, random);
    Mono out(way.pitch.size() * Block);
    const Timbre timbre(singer);
    Sines sines(Partials);
    std::vector<Drift> life;  // no partial stays quite as strong as it was
    for (size_t k = 0; k < Partials; k++) {
        sines.Set(k, double(k + 1));
        life.emplace_back(random, random.Between(3, 7));
    }
    for (size_t b = 0; b < way.pitch.size(); b++) {
        double ground = Hertz(way.pitch[b]), force = std::clamp(way.force[b], 0., 1.2);
        const auto levels = timbre.Levels(ground, force);
        sines.Tune(ground);
        for (size_t k = 0; k < Partials; k++) {
            double loud = ground * double(k + 1) < Rate * .45 ? force * levels[k] : 0;
            sines.Aim(k, .4 * loud * (1 + .15 * life[k].Next(BlockSeconds)), Block);
        }
        sines.Run(&out[b * Block], Block);
    }
    Breathe(singer, way, out, random);
    return out;
}

}  // namespace Veltrane::Compose
