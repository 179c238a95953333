#include "Foley.h"
#include "Sung.h"

namespace Veltrane::Compose {

namespace {

// A call of several syllables, each a quick slide.
Mono Call(double hz, int syllables, double each, double slide, double shake, Random& random) {
    Mono out;
    double at = 0;
    for (int i = 0; i < syllables; i++) {
        double own = hz * random.Between(.85, 1.18), length = each * random.Between(.6, 1.3),
               way = slide * random.Next();
        auto pitch = [=](double t) {
            return own * std::exp2(way * std::sin(t / length * 2.6) + shake * std::sin(Tau * 38 * t));
        };
        Curve body = Arch(length, .3);
        Add(out, PureTone(length, pitch, body), at, random.Between(.5, 1));
        Add(out,
            PureTone(
                length, [=](double t) { return 2 * pitch(t); }, body),
            at, .08);
        at += length * random.Between(1.1, 1.9);
    }
    return out;
}

Mono Knock(const Shape& shape, double low, double high, double seconds, Random& random) {
    return Strike(shape, random.Between(low, high), random.Between(.5, .9), seconds, random);
}

}  // namespace

namespace Foley {

Mono Songbird(Random& random) {
    return Call(random.Between(2600, 4800), int(random.Between(3, 9)), .09, .35, random.Next() > 0 ? .06 : 0, random);
}

Mono Cuckoo(Random&) {
    Mono out = PureTone(.22, Sweep(700, 665, .22), Arch(.22, .2));
    Add(out, PureTone(.34, Sweep(560, 535, .34), Arch(.34, .15)), .36);
    return out;
}

Mono Eagle(Random& random) {
    Mono out;
    double ground = random.Between(2500, 3000);
    for (int k = 1; k < 4; k++) {
        auto hz = [=](double t) { return k * ground * std::exp2(-.45 * t + .02 * std::sin(Tau * 30 * t)); };
        Add(out, PureTone(.9, hz, Arch(.9, .15)), 0, 1. / (k * k));
    }
    return out;
}

Mono Cricket(Random& random) {
    Mono out;
    double hz = random.Between(4100, 4700);
    for (int i = 0, n = int(random.Between(8, 22)); i < n; i++)
        for (int k = 0; k < 3; k++) Add(out, PureTone(.014, Steady(hz), Arch(.014)), i * .34 + k * .021, .6 + .2 * k);
    return out;
}

Mono Frog(Random& random) {
    double hz = random.Between(420, 900), length = random.Between(.25, .5), rattle = random.Between(28, 45);
    auto level = [=](double t) { return Arch(length)(t) * std::pow(.5 + .5 * std::sin(Tau * rattle * t), 2); };
    return PureTone(length, Sweep(hz * .9, hz * 1.15, length), level);
}

Mono Wings(Random& random) {
    Mono out;
    for (int i = 0, n = int(random.Between(5, 9)); i < n; i++)
        Add(out, Whoosh(.13, 500, 1500, .8, random, .3), .11 * i, .4 + .6 * std::sin(3.1 * (i + 1) / (n + 1)));
    return out;
}

// Something as large as a hill breathes in with a rattle and out with a sigh.
Mono Snore(Random& random) {
    auto rattle = [](double t) { return Arch(2.6, .7)(t) * std::pow(.5 + .5 * std::sin(Tau * (17 + 3 * t) * t), 3); };
    Mono out = Air(2.6, Colour::Pink, Sweep(190, 330, 2.6), 1.5, rattle, random);
    Add(out, Air(2.8, Colour::Pink, Sweep(620, 260, 2.8), 1, Arch(2.8, .2), random), 3, .5);
    return out;
}

Mono Drip(Random& random) {
    Mono out = Bubble(random.Between(700, 2200), .5, random);
    Add(out, Bubble(random.Between(1500, 3200), .2, random), .035, .4);
    return out;
}

Mono HeavyDrop(Random& random) {  // from leaf to leaf
    Mono out = Burst(random.Between(1400, 2600), .8, .03, random);
    Add(out, Bubble(random.Between(300, 700), .4, random), .01);
    return out;
}

Mono Lap(Random& random) {  // a small wave at the shore
    Mono out = Water(random.Between(.8, 1.6), 90, 300, 4500, random);
    Fade(out, .5, .6);
    return out;
}

Mono Lava(Random& random) {
    return Bubble(random.Between(140, 620), .6, random);
}

// Somebody talks: syllables with changing vowels, falling at the end.
Mono Talk(Random& random) {
    constexpr double vowels[][2]{{750, 1150}, {450, 1900}, {320, 2200}, {500, 880}, {350, 700}};
    Mono out;
    double pitch = random.Between(43, 60), at = 0;
    for (int i = 0, n = int(random.Between(4, 14)); i < n; i++) {
        auto& v = vowels[size_t(random.Between(0, 4.99))];
        double length = random.Between(.09, .24);
        Tone syllable{0, length, pitch + 2 * random.Next() - 3. * i / n, random.Between(.5, .9)};
        Add(out, Sing(Voice::Throat(v[0], v[1], .06, .04), {syllable}, random), at);
        at += length * random.Between(.9, 1.4);
    }
    return out;
}

Mono Cough(Random& random) {
    Mono out;
    for (double at : {0., .28}) {
        Add(out, Burst(1100, .7, .14, random), at, 1 - at);
        Add(out, Sing(Voice::Throat(650, 1300, .5, .02), {{0, .09, 50, .7}}, random), at, .7 - at);
    }
    return out;
}

// A far voice without words that slides between tones.
Mono Wail(Random& random) {
    Singer singer = Voice::Throat(450, 850, .05, .8);
    singer.attack = .6;
    singer.release = 1.2;
    std::vector<Tone> line{{0, 1.6, 50 + random.Next() * 3, .5}};
    for (int i = 0; i < 2; i++)
        line.push_back(
            {line.back().at + line.back().length, random.Between(1, 2), 50 + random.Next() * 5, .4, Tone::Slide});
    return Sing(singer, line, random);
}

Mono Breath(Random& random) {
    Mono out = Air(1.3, Colour::Pink, Sweep(700, 1500, 1.3), 1.2, Arch(1.3, .7), random);
    Add(out, Air(1.6, Colour::Pink, Sweep(1000, 450, 1.6), 1, Arch(1.6, .25), random), 1.5);
    return out;
}

Mono Heart(Random& random) {
    Mono out;
    for (double at : {0., .27}) {
        Add(out, Thump(150 - 70 * at, 62 - 25 * at, .25), at, 1 - at);
        Add(out, Burst(520, 1.2, .06, random), at, .5 - .6 * at);  // or a small speaker would lose it
    }
    return out;
}

Mono Broom(Random& random) {
    double length = random.Between(.34, .46);
    Curve stroke = Arch(length, .35);
    Mono out = Patter(
        length, [=](double t) { return 4000 * stroke(t); }, 3300, .6, 2, random);
    Add(out, Air(length, Colour::Pink, Sweep(3000, 1600, length), .6, stroke, random), 0, .7);
    return out;
}

Mono Fan(Random& random) {  // its ribs open one after another
    Mono out;
    for (int i = 0; i < 13; i++) Add(out, Strike(Voice::Wood, 1900 + 70 * i, .5 + .03 * i, .04, random), .013 * i, .8);
    Add(out, Whoosh(.2, 1500, 4200, .7, random, .8), 0, .7);
    return out;
}

Mono Silk(Random& random) {
    return Whoosh(random.Between(.3, .7), 2200, random.Between(3800, 5600), .6, random, .4);
}

Mono Flag(Random& random) {
    Mono out = Burst(random.Between(300, 650), .8, .12, random);
    Add(out, Burst(random.Between(1400, 2400), .7, .05, random), .004, .6);
    return out;
}

Mono Creak(Random& random) {  // bamboo stems rub
    double length = random.Between(.5, 1.1), way = random.Next();
    return Patter(
        length, [=](double t) { return 45 + 60 * std::sin(3 * t / length) + 25 * way * t; }, random.Between(420, 800),
        7, .5, random);
}

Mono Footstep(Random& random) {  // a foot on a wooden floor
    Mono out = Thump(120, 74, .2);
    Add(out, Knock(Voice::Clay, 290, 340, .15, random), 0, .7);
    Add(out, Burst(750, .7, .05, random), 0, 1.3);
    return out;
}

Mono FallenBowl(Random& random) {  // it does not break; it takes its time
    Mono out;
    for (double at = 0, gap = .3, force = 1; gap > .018; at += gap, gap *= .74, force *= .82) {
        Add(out, Strike(Voice::Glass, 1250 * random.Between(.97, 1.03), force, .35, random), at, .8 * force);
        Add(out, Strike(Voice::Clay, 520, force, .1, random), at, .5 * force);
    }
    return out;
}

Mono Clap(Random& random) {
    Mono out;
    for (double at : {0., .008, .019, .027}) Add(out, Burst(random.Between(1000, 1500), 1.1, .05, random), at, .8);
    Add(out, Burst(1100, .7, .14, random), .027, .5);
    return out;
}

Mono Sticks(Random& random) {
    Mono out = Knock(Voice::Wood, 1080, 1140, .14, random);
    Add(out, Knock(Voice::Wood, 1610, 1680, .1, random), .002, .6);
    Add(out, Burst(3200, .8, .02, random), 0, .5);
    return out;
}

Mono Shaker(Random& random) {  // seeds in a piece of bamboo
    Mono out = Patter(
        .1, [](double t) { return 5000 * Arch(.1, .4)(t); }, 4300, 1.1, 1.5, random);
    Add(out,
        Patter(
            .1, [](double t) { return 900 * Arch(.1, .4)(t); }, 1500, 3, 1.5, random),
        0, .5);
    return out;
}

Mono FrameDrum(Random& random) {
    Mono out = Thump(165, 88, .3);
    Add(out, Knock(Voice::Clay, 260, 290, .15, random), 0, .6);
    Add(out, Burst(700, .9, .06, random), 0, 1.6);
    Add(out, Burst(2100, .8, .025, random), 0, .9);
    return out;
}

Mono FrameRim(Random& random) {
    Mono out = Thump(420, 310, .1);
    Add(out, Burst(1900, 1, .06, random), 0, .9);
    return out;
}

Mono Anvil(Random& random) {
    Mono out = Strike(Voice::Blade, 1130, .9, .9, random);
    Add(out, Strike(Voice::Blade, 1790, .7, .5, random), 0, .5);
    Add(out, Thump(230, 120, .09), 0, .8);
    Add(out, Burst(4200, .7, .03, random), 0, .9);
    return out;
}

Mono Rumble(Random& random) {  // thunder behind the hills
    Mono out = Air(3, Colour::Pink, Sweep(420, 110, 3), .5, Hit(.12, 3), random);
    Add(out,
        Patter(
            2, [](double t) { return 60 * std::exp(-2 * t); }, 300, .6, 2, random),
        .05);
    return out;
}

Mono Steel(Random& random) {  // a blade remembers
    Mono out = Reversed(Strike(Voice::Blade, random.Between(620, 1150), .6, 1.1, random));
    Fade(out, .3, .08);
    return out;
}

}  // namespace Foley

}  // namespace Veltrane::Compose
