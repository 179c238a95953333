#include "Texture.h"
#include <algorithm>
#include <memory>

namespace Veltrane::Compose {

static constexpr size_t Block = 32;

Mono Noise(double seconds, Colour colour, Random& random) {
    Mono out(Samples(seconds));
    double a = 0, b = 0, c = 0, low = 0;
    for (float& x : out) {
        double white = random.Next();
        a = .99765 * a + white * .0990460;
        b = .963 * b + white * .2965164;
        c = .57 * c + white * 1.0526913;
        low = .996 * low + white * .09;
        x = float(colour == Colour::White ? white : colour == Colour::Pink ? (a + b + c + white * .1848) * .25 : low);
    }
    return out;
}

Mono Air(double seconds, Colour colour, const Curve& hz, double q, const Curve& level, Random& random) {
    Mono out = Noise(seconds, colour, random);
    Filter first, second;
    double from = 0, to = level(0);
    for (size_t i = 0; i < out.size(); i++) {
        if (i % Block == 0) {
            double t = double(i) / Rate;
            first.Band(hz(t), q);
            second.Band(hz(t), q);
            from = to;
            to = level(t + double(Block) / Rate);
        }
        out[i] = float(second(first(out[i])) * Mix(from, to, double(i % Block) / Block) * std::sqrt(q) * 2);
    }
    return out;
}

Mono PureTone(double seconds, const Curve& hz, const Curve& level) {
    Mono out(Samples(seconds));
    Wave wave;
    double from = 0, to = level(0);
    for (size_t i = 0; i < out.size(); i++) {
        if (i % Block == 0) {
            double t = double(i) / Rate;
            wave.Tune(hz(t));
            from = to;
            to = level(t + double(Block) / Rate);
        }
        out[i] = float(wave.Next() * Mix(from, to, double(i % Block) / Block));
    }
    return out;
}

Mono Patter(double seconds, const Curve& density, double hz, double q, double unevenness, Random& random) {
    Mono out(Samples(seconds));
    double chance = 0;
    for (size_t i = 0; i < out.size(); i++) {
        if (i % Block == 0) chance = density(double(i) / Rate) / Rate;
        if (random.Between(0, 1) < chance)
            out[i] = float((random.Next() < 0 ? -1 : 1) * std::pow(random.Between(0, 1), unevenness));
    }
    Filter band;
    band.Band(hz, q);
    for (float& x : out) x = float(band(x) * 8);
    return out;
}

Mono Bubble(double hz, double rise, Random& random) {
    double fall = 14 + .0011 * std::pow(hz, 1.5), seconds = std::min(5 / fall, .35), force = random.Between(.3, 1);
    auto level = [=](double t) { return force * std::exp(-t * fall) * std::min(1., t * hz); };
    return PureTone(
        seconds, [=](double t) { return hz * (1 + rise * t * fall); }, level);
}

Mono Water(double seconds, double density, double lowHz, double highHz, Random& random) {
    Mono out(Samples(seconds + .4));
    for (int count = int(seconds * density); count; count--) {
        double share = std::pow(random.Between(0, 1), .7), hz = lowHz * std::pow(highHz / lowHz, share);
        Add(out, Bubble(hz, random.Between(0, .12), random), random.Between(0, seconds), std::pow(lowHz / hz, .6));
    }
    return out;
}

Mono Thump(double from, double to, double decay) {
    return PureTone(decay, Sweep(from, to, decay * .35, .5), Hit(.002, decay));
}

Mono Burst(double hz, double q, double decay, Random& random) {
    return Air(decay, Colour::White, Steady(hz), q, Hit(.001, decay), random);
}

Mono Whoosh(double seconds, double low, double high, double q, Random& random, double top) {
    auto hz = [=](double t) { return low * std::pow(high / low, Arch(seconds, top)(t)); };
    return Air(seconds, Colour::Pink, hz, q, Arch(seconds, top), random);
}

Mono Reversed(Mono sound) {
    std::ranges::reverse(sound);
    return sound;
}

Curve Steady(double value) {
    return [=](double) { return value; };
}
Curve Sweep(double from, double to, double seconds, double bend) {
    return [=](double t) { return from * std::pow(to / from, std::pow(std::clamp(t / seconds, 0., 1.), bend)); };
}
Curve Hit(double attack, double decay) {
    return [=](double t) { return t < attack ? t / attack : std::pow(.001, (t - attack) / decay); };
}
Curve Arch(double seconds, double top) {
    return [=](double t) {
        double x = std::clamp(t / seconds, 0., 1.);
        return x < top ? Smooth(x / top) : 1 - Smooth((x - top) / (1 - top));
    };
}
Curve Wander(double low, double high, double speed, Random& random, double seconds) {
    size_t count = std::max<size_t>(4, size_t(seconds * speed));
    auto points = std::make_shared<std::vector<double>>(count);
    for (double& p : *points) p = random.Between(0, 1);
    return [=](double t) {
        double x = std::fmod(t / seconds, 1) * double(count);
        size_t i = size_t(x);
        return low * std::pow(high / low, Mix((*points)[i % count], (*points)[(i + 1) % count], Smooth(x - double(i))));
    };
}

}  // namespace Veltrane::Compose
