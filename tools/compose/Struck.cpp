#include "Struck.h"
#include "Sines.h"

namespace Veltrane::Compose {

Mono Ring(const std::vector<Partial>& partials, double seconds, const Curve& bend) {
    constexpr size_t block = 32;
    Mono out(Samples(seconds));
    Sines sines(partials.size());
    for (size_t k = 0; k < partials.size(); k++)
        sines.Set(k, partials[k].hz, std::pow(.001, 1 / (partials[k].decay * Rate)));
    double shift = 0;
    for (size_t at = 0; at < out.size(); at += block) {
        const double time = double(at) / Rate, now = bend ? std::exp2(bend(time) / 12) : 1;
        const bool moved = std::abs(now - shift) > 1e-8;
        if (moved) sines.Tune(shift = now);
        for (size_t k = 0; k < std::min(sines.Size(), partials.size()); k++) {
            auto& [hz, gain, decay, rise] = partials[k];
            double level = hz * shift < Rate * .46 ? gain : 0;
            if (rise > 0)
                sines.Aim(k, level * (1 - std::exp(-(time + double(block) / Rate) / rise)), block);
            else if (moved)
                sines.Aim(k, level);
        }
        sines.Run(&out[at], std::min(block, out.size() - at));
        if (at % (32 * block) == 31 * block) sines.Forget();  // high partials die first
    }
    Fade(out, 0, std::min(.03, seconds / 4));
    return out;
}

namespace {

// How strongly the body answers at a frequency.
double Answer(const std::vector<Partial>& body, double hz) {
    double sum = .55;
    for (auto& mode : body) {
        double width = 8 / mode.decay + mode.hz * .04, off = (hz - mode.hz) / width;
        sum += mode.gain / std::sqrt(1 + off * off);
    }
    return sum;
}

// A short scrape of nail or stick, brighter when the blow is hard.
Mono Scratch(double hz, double seconds, Random& random) {
    Mono out(Samples(seconds));
    Filter band;
    band.Band(hz, .8);
    for (size_t i = 0; i < out.size(); i++)
        out[i] = float(band(random.Next()) * std::exp(-7. * double(i) / double(out.size())));
    return out;
}

}  // namespace

Mono Pluck(const String& string, double pitch, double force, double seconds, Random& random, const Curve& bend) {
    double ground = Hertz(pitch), bright = string.hardness * std::pow(force, 1.2);
    double point = string.point * random.Between(.92, 1.08), stiffness = 4e-5 * std::pow(ground / 220, 1.2);
    double sustain = string.sustain * std::pow(220 / ground, .55);
    std::vector<Partial> partials;
    for (int k = 1; k <= 64; k++) {
        double hz = ground * k * std::sqrt(1 + stiffness * k * k);
        if (hz > 14000) break;
        double level =
            std::sin(k * point * Tau / 2) / std::pow(k, .45) / (1 + std::pow(hz / bright, 2)) * Answer(string.body, hz);
        double decay = random.Between(.8, 1.2) / (1 / sustain + string.damping * std::pow(hz / 1000, 1.2));
        partials.push_back({hz, level * .7, decay * .35});
        if (k <= 24) partials.push_back({hz * (1 + random.Between(.0002, .0008)), level * .4, decay});
    }
    auto tension = [&](double t) { return .12 * force * force * std::exp(-t / .06) + (bend ? bend(t) : 0); };
    Mono out = Ring(partials, seconds, tension);
    if (string.knock > 0) Add(out, Ring(string.body, .25), 0, string.knock * force);
    Add(out, Scratch(2500 + 3500 * force, .012, random), 0, string.nail * force);
    out.resize(Samples(seconds));
    Scale(out, force);
    return out;
}

static const std::vector<Partial> Paulownia{{96, .35, .16},  {178, .5, .14},   {262, .4, .12},   {347, .55, .1},
                                            {466, .5, .09},  {615, .45, .08},  {830, .6, .06},   {1120, .5, .05},
                                            {1490, .5, .04}, {2050, .55, .03}, {2900, .6, .025}, {4100, .6, .02},
                                            {5800, .5, .015}};
static const std::vector<Partial> Pear{{210, .3, .09},  {385, .6, .08},   {520, .5, .07},
                                       {760, .7, .06},  {1080, .6, .05},  {1650, .7, .04},
                                       {2400, .8, .03}, {3300, .6, .025}, {4700, .4, .02}};

// guzheng was set against a recorded koto, octave by octave, but rings longer.
const String Voice::Guzheng{
    .sustain = 6, .damping = .12, .point = .14, .hardness = 9500, .knock = .7, .nail = .9, .body = Paulownia};
const String Voice::Flageolet{
    .sustain = 9, .damping = .5, .point = .5, .hardness = 3600, .knock = .25, .nail = .25, .body = Paulownia};
const String Voice::Pipa{
    .sustain = 2.6, .damping = .35, .point = .09, .hardness = 10000, .knock = .6, .nail = 1.2, .body = Pear};
const String Voice::Konghou{
    .sustain = 4.5, .damping = .5, .point = .32, .hardness = 2600, .knock = .04, .nail = .08, .body = Paulownia};
const String Voice::Ruan{
    .sustain = 4, .damping = .8, .point = .2, .hardness = 1500, .knock = .08, .nail = .12, .body = Paulownia};

Mono Strike(const Shape& shape, double hz, double force, double seconds, Random& random, const Curve& bend) {
    std::vector<Partial> partials;
    for (auto& p : shape.partials) {
        double soft = std::pow(force, std::log2(std::max(1., p.hz)) * .5);  // a weak blow excites less of the top
        partials.push_back({hz * p.hz * (1 + shape.scatter * random.Next()), p.gain * soft, p.decay, p.rise});
    }
    auto glide = [&](double t) { return shape.glide * (1 - std::exp(-t / .18)) + (bend ? bend(t) : 0); };
    Mono out = Ring(partials, seconds, shape.glide || bend ? Curve(glide) : Curve());
    Scale(out, force);
    return out;
}

// A gong has hundreds of partials; the strongest lie some octaves above the ground tone, and the high ones bloom late.
static Shape Plate(double top, double decay, double bloom, double glide) {
    constexpr int count = 200;
    Random random("plate");
    Shape out{{{1, .3, decay}, {1.004, .25, decay}}, .001, glide};
    for (int k = 1; k < count; k++) {
        double ratio = 1 + std::pow(double(k) / count, 1.8) * top + .05 * random.Next(), high = std::log2(ratio);
        double gain = .25 * std::exp(-std::pow((high - 2) / 2.2, 2)) * random.Between(.2, 1);
        out.partials.push_back(
            {ratio, gain, decay * std::exp2(-.4 * high) * random.Between(.5, 1), bloom * high * random.Between(.4, 1)});
    }
    return out;
}

const Shape Voice::Bell{{{.5, .5, 9},
                         {.5014, .35, 8},
                         {1, 1, 6},
                         {1.0023, .7, 6},
                         {1.19, .5, 4.5},
                         {1.5, .3, 3.5},
                         {2, .7, 3.2},
                         {2.006, .4, 3},
                         {2.51, .35, 2},
                         {2.67, .3, 1.8},
                         {3.01, .35, 1.5},
                         {4.1, .28, 1.1},
                         {5.43, .2, .8},
                         {6.8, .14, .5},
                         {8.2, .1, .35}},
                        .0006};
const Shape Voice::SmallBell{{{1, 1, 2.4},
                              {1.003, .5, 2.2},
                              {2.76, .5, 1.4},
                              {2.77, .25, 1.3},
                              {5.4, .3, .7},
                              {8.93, .16, .35},
                              {11.3, .08, .2}},
                             .001};
const Shape Voice::Chime{{{1, 1, 3.5}, {2.756, .35, 1.6}, {5.404, .16, .7}, {8.933, .07, .3}}, .0005};
const Shape Voice::Tine{{{1, 1, 1.7}, {1.003, .3, 1.6}, {6.27, .22, .35}, {17.5, .05, .08}, {.5, .05, .3}},
                        .0015};  // a music box
const Shape Voice::Bowl{{{1, 1, 9}, {1.0035, .8, 9}, {2.71, .6, 6}, {2.715, .45, 6}, {5.02, .25, 3}, {7.75, .1, 1.5}},
                        .0004};
const Shape Voice::Wood{{{1, 1, .12}, {2.42, .5, .07}, {3.9, .35, .05}, {5.6, .2, .035}}, .01};
const Shape Voice::Clay{{{1, 1, .18}, {1.58, .6, .14}, {2.24, .5, .1}, {2.9, .4, .08}, {4.1, .3, .05}}, .02};
const Shape Voice::Glass{{{1, 1, .9}, {2.32, .7, .7}, {4.25, .5, .45}, {6.63, .35, .3}, {9.38, .2, .18}}, .01};
const Shape Voice::Blade{{{1, .6, 1.6},
                          {1.004, .5, 1.5},
                          {1.73, .8, 1.2},
                          {2.41, .9, 1},
                          {3.37, .8, .8},
                          {4.19, .6, .6},
                          {5.83, .5, .4},
                          {7.1, .3, .3}},
                         .006};
const Shape Voice::Gong = Plate(90, 9, .025, 0), Voice::HandGong = Plate(14, 1.1, .002, 1.8);

}  // namespace Veltrane::Compose
