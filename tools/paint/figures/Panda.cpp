#include "Panda.h"

#include "Bits.h"

namespace Veltrane::Figures {

namespace {

const Rgb Ink = Hex(0x14181c), White = Hex(0xffffff);

// Light that runs through dark fur in slow curls.
void SpiritCurls(Painter& g, const std::vector<Path>& curls, Rgb light, float strength) {
    for (const Path& p : curls) {
        g.Glow(Tube({{p[0], 2}, {p[p.size() / 2], 3}, {p.back(), 1}}, 4), light, 5, 0.6f * strength);
        g.Stroke(p, light, 0.6f, 2.8f, 0.4f, 0.9f);
    }
}

void PandaTorso(Painter& g, const PandaFur& f, const Cue& c, bool cub) {
    Look fur = LookOf(f.pale, 17, 2, 0.3f);
    std::vector<Path> all{Shape({{-58, 20},
                                 {-60, -10},
                                 {-46, -42},
                                 {-16, -58},
                                 {20, -58},
                                 {50, -42},
                                 {63, -8},
                                 {60, 24},
                                 {40, 50},
                                 {0, 58},
                                 {-40, 50}})};
    all += Tufts(Line({{60, -6}, {59, 22}, {44, 46}}), 3, 8, 1.2f);
    all += Tufts(Line({{-36, 50}, {-56, 24}, {-60, 2}}), 3, 8, -1.2f);
    g.Part(all, fur, [&] {
        g.Patch(Shape({{-70, -70}, {70, -70}, {66, -24}, {44, -30}, {16, -38}, {-14, -38}, {-40, -28}, {-66, -14}}),
                f.dark);
        Hairs(g, Line({{-44, -22}, {-14, -32}, {18, -32}, {50, -22}}), 9, 9, RampOf(f.pale).dark, 0.9f);
        g.Soft(Ellipse({10, 26}, 34, 22), Mix(f.pale, White, 0.6f), 9, 0.7f);
        if (!cub) {
            SpiritCurls(g,
                        {Line({{-52, -30}, {-40, -48}, {-22, -44}, {-30, -36}}),
                         Line({{30, -50}, {50, -40}, {54, -26}, {46, -32}})},
                        f.glow, 0.8f + 0.3f * c.Breath());
        }
    });
    for (int i = 0; i < (cub ? 4 : 8); i++) {  // iron crumbs on the belly
        V2 p{-16.f + 50 * std::fmod(i * 0.618f, 1.f), -8.f + 34 * std::fmod(i * 0.37f, 1.f)};
        PaintShard(g, p, 2.4f * i, 7 + 4 * std::fmod(i * 0.5f, 1.f), Hex(0xb8c4cc));
    }
}

void Paw(Painter& g, const Look& k, float r, Rgb pad, bool claws) {
    if (claws)
        for (float a : {-0.75f, -0.3f, 0.15f, 0.6f})
            g.Part(Tube({{Polar(a, r * 0.9f) + V2{4, 0}, 3.6f},
                         {Polar(a, r * 1.3f) + V2{5, 0}, 2.6f},
                         {Polar(a + 0.18f, r * 1.6f) + V2{4, 0}, 0}}),
                   LookOf(Hex(0xe8ecdc), 2, 1.4f));
    g.Part(Ellipse({4, 0}, r, r * 0.95f), k, [&] {
        g.Flat(Ellipse({6, 2}, r * 0.42f, r * 0.36f), pad);
        for (float a : {-0.9f, -0.3f, 0.3f}) g.Flat(Ellipse(V2{6, 2} + Polar(a, r * 0.66f), r * 0.16f, r * 0.14f), pad);
    });
}

// A cone of woven bamboo.
void PaintHat(Painter& g, Rgb straw) {
    Look k = LookOf(straw, 10, 2, 0.4f);
    g.Part(Shape({{-74, 6}, {-40, -14}, {0, -46, C}, {42, -18}, {78, 0}, {60, 12}, {0, 14}, {-58, 14}}), k, [&] {
        for (int i = -6; i <= 6; i++)
            g.Stroke(Line({{0, -46}, {i * 6.f, -18}, {i * 12.5f, 16}}), k.ramp.deep, 0.5f, 1.8f, 1.2f, 0.8f);
        for (float t : {0.35f, 0.65f, 0.92f})
            g.Stroke(Line({{-76 * t, -46 + 54 * t}, {0, -46 + 66 * t}, {78 * t, -46 + 48 * t}}), k.ramp.dark, 0.8f,
                     2.2f, 0.8f);
    });
    g.Part(Ellipse({0, -46}, 5, 4), LookOf(Hex(0xb0483a), 2, 1.4f));
}

}  // namespace

void PaintPandaHead(Painter& g, const PandaFur& f, float open, float shut, bool gentle) {
    Look fur = LookOf(f.pale, 13, 2, 0.35f), dark = LookOf(f.dark, 7, 1.9f, 0.2f);
    for (float x : {28.f, -30.f})
        g.Part(Ellipse({x, -35}, x > 0 ? 13 : 16, 15), dark, [&] {
            g.Soft(Ellipse({x + 2, -32}, 7, 7), RampOf(f.dark).light, 4, 0.8f);
        });
    if (open > 0.05f)
        g.Part(Shape({{4, 16}, {20, 20}, {40, 14}, {37, 24 + 16 * open}, {24, 31 + 20 * open}, {8, 26 + 14 * open}}),
               LookOf(Hex(0x7a2433), 6, 2), [&] {
                   g.Flat(Ellipse({24, 32 + 16 * open}, 11, 8), Hex(0xf08a86));
                   for (float x : {12.f, 32.f})
                       g.Flat({{x - 3, 36 + 14 * open}, {x + 3, 36 + 14 * open}, {x, 26 + 10 * open}}, White);
               });
    std::vector<Path> all{Shape({{-46, 8},
                                 {-44, -16},
                                 {-26, -38},
                                 {4, -44},
                                 {32, -36},
                                 {46, -14},
                                 {48, 8},
                                 {38, 23},
                                 {22, 25 - 4 * open},
                                 {2, 27 - 2 * open},
                                 {-14, 33},
                                 {-34, 27}})};
    all += Tufts(Line({{-14, 32}, {-34, 26}, {-46, 8}}), 3, 9, -0.9f);
    all += Tufts(Line({{48, 4}, {44, 16}, {34, 25}}), 2, 7, 0.9f);
    all += Tufts(Line({{-6, -43}, {4, -44}, {14, -42}}), 2, 7, 0.6f);
    g.Part(all, fur, [&] {
        g.Patch(Ellipse({-8, 0}, 14, 17.5f, 0.5f), f.dark);
        g.Patch(Ellipse({30, -1}, 9.5f, 15, -0.35f), f.dark);
        if (gentle)
            for (V2 p : {V2{-24, 18}, V2{40, 15}}) g.Soft(Ellipse(p, 7, 4), Hex(0xff8d84), 4, 0.7f);
        g.Soft(Ellipse({22, 15}, 17, 11), Mix(f.pale, White, 0.7f), 4, 0.9f);
        g.Stroke(Line({{4, 18}, {12, 22}, {21, 18}, {30, 22}, {38, 17}}), fur.ramp.ink, 0.8f, 2.2f, 0.8f);
    });
    g.Part(Shape({{14, 4}, {22, 1}, {31, 4}, {28, 11}, {22, 13}, {17, 11}}), LookOf(Ink, 2, 1.2f));
    g.Flat(Ellipse({24, 4}, 3, 1.4f), White, 0.8f);
    g.Stroke({{22, 12}, {21, 18}}, fur.ramp.ink, 1.6f, 1.6f, 1.6f);
    if (!gentle && open > 0.05f)
        for (float x : {9.f, 34.f})
            g.Part(Path{{x - 3.4f, 18}, {x + 3.4f, 18}, {x, 30}}, LookOf(Hex(0xfffaf0), 2, 1.2f));
    if (f.coals) {
        for (Dot e : {Dot{{29, 0}, 5}, Dot{{-5, 1}, 7}}) {
            if (shut > 0.6f) {
                g.Stroke({e.p + V2{-e.r, 0}, e.p + V2{e.r, 0}}, f.eye, 1, 2.6f, 1);
                continue;
            }
            g.Glow(Ellipse(e.p, e.r + 4, e.r + 3), f.eye, 9, 1, 0.1f);
            g.Part(Ellipse(e.p, e.r, e.r * 0.9f), LookOf(f.eye, 3, 1.4f));
            g.Flat(Ellipse(e.p + V2{0.6f, 0.4f}, e.r * 0.6f, e.r * 0.5f), Hex(0xffe08a));
            g.Flat(Ellipse(e.p + V2{1, 0}, e.r * 0.26f, e.r * 0.24f), White);
        }
        return;
    }
    PaintEye(g, {29, 0}, gentle ? 7 : 5.8f, {f.eye, true}, 0, shut);
    PaintEye(g, {-5, 1}, gentle ? 9.6f : 8, {f.eye, true}, 0, shut);
    if (!gentle)  // drowsy lids of an old king
        for (Dot e : {Dot{{29, -4}, 7}, Dot{{-5, -4}, 9.5f}})
            g.Flat(Shape({{e.p.x - e.r, e.p.y - 7, C},
                          {e.p.x + e.r, e.p.y - 7, C},
                          {e.p.x + e.r, e.p.y + 1, C},
                          {e.p.x - e.r, e.p.y + 0.2f, C}},
                         3),
                   f.dark);
}

void PaintBentSword(Painter& g, float size, bool burning) {
    At here(g, Scaled(size, size));
    Look steel = LookOf(burning ? Hex(0xb8a8a4) : Hex(0xdcecf2), 3, 1.6f), gold = LookOf(Hex(0xd8a84a), 2.5f, 1.5f);
    Path blade = Shape({{10, -5, C},
                        {34, -7},
                        {52, -14},
                        {64, -28, C},
                        {66, -22},
                        {71, -23, C},
                        {66, -15},
                        {72, -12, C},
                        {58, -3},
                        {36, 5},
                        {10, 5, C}});
    g.Glow(blade, burning ? Hex(0xff6a2a) : Hex(0x8affc8), 7, 0.6f);
    g.Part(Tube({{{-18, 0}, 3.4f}, {{8, 0}, 3.4f}}), LookOf(Hex(0x5a3a34), 2, 1.4f));
    g.Part(blade, steel, [&] {
        g.Stroke(Line({{12, 0}, {36, -1}, {54, -9}, {66, -22}}), White, 1, 2, 0.6f, 0.9f);
        if (burning) g.Wash({40, 0}, {66, -20}, Hex(0xff7a2a), 0.9f);
    });
    g.Part(Shape({{5, -11, C}, {13, -9}, {14, 0}, {13, 9}, {5, 11, C}, {8, 0}}), gold);
    g.Part(Ellipse({-20, 0}, 4.6f, 4.6f), gold);
}

GiantStyle PandaKing(bool nightmare) {
    PandaFur f = nightmare ? PandaFur{Hex(0xb4a097), Hex(0x4a241e), Hex(0xff6a2a), Hex(0xff5a1e), true}
                           : PandaFur{Hex(0xf6f4ea), Hex(0x26363a), Hex(0x5affb0), Hex(0x4ac890), false};
    GiantStyle s{
        .body = f.dark, .glow = f.glow, .arm = 20, .leg = 22, .head = {14, -62}, .shoulder = {46, -26}, .hip = 25};
    s.nearRest = {30, 44};
    s.farRest = {16, 44};
    s.furry = true;
    s.torso = [=](Painter& g, const Look&, const Cue& c) { PandaTorso(g, f, c, false); };
    s.face = [=](Painter& g, const Look&, const Cue& c) {
        float chew = std::max(0.f, std::sin(4 * Pi * c.time)) * 0.3f *
                     (c.pace == 0 && c.coil + c.strike + c.charge + c.flinch < 0.1f);
        if (!nightmare) {
            At back(g, Moved({-8, -28}) * Turned(-0.2f));
            PaintHat(g, Hex(0xe6c878));
        }
        PaintPandaHead(g, f, std::max({c.strike, c.charge, 0.6f * c.flinch, chew}), c.Shut(), false);
        if (nightmare)  // sword points for teeth
            for (float x : {12.f, 19.f, 26.f, 33.f}) PaintShard(g, {x, 22}, 1.57f, 11, Hex(0xd0c4c0));
    };
    s.hand = [=](Painter& g, const Look& k, const Cue& c) {
        bool near = k.ramp.base.r == RampOf(f.dark).base.r;
        if (near) {
            At grip(g, Moved({10, -2}) * Turned(-0.32f + 0.2f * c.strike));
            PaintBentSword(g, 1.25f, nightmare);
        }
        Paw(g, k, 21, Mix(f.dark, Hex(0xe8a0a0), 0.45f), true);
    };
    s.foot = [=](Painter& g, const Look& k, const Cue&) {
        g.Part(Shape({{-24, 0}, {-25, -13}, {-8, -23}, {16, -20}, {33, -8}, {32, 0}}), k, [&] {
            for (float x : {16.f, 24.f}) g.Stroke({{x, -16}, {x + 5, -3}}, k.ramp.ink, 0.5f, 2, 1);
        });
        for (float x : {18.f, 26.f, 33.f})
            g.Part(Path{{x - 4, -7}, {x + 2, -8}, {x + 6, 1}}, LookOf(Hex(0xe8ecdc), 2, 1.2f));
    };
    s.wear = [=](Painter& g, Spot spot, const Cue& c) {
        if (spot != Spot::Behind) return;
        int n = nightmare ? 9 : 3;  // swords he could not finish
        for (int i = 0; i < n; i++) {
            float a = nightmare ? -3.15f + 0.2f * i : -2.85f + 0.28f * i,
                  len = (nightmare ? 92 : 70) + 16 * std::sin(i * 2.1f);
            At blade(g, Moved({-12 + 3.f * i, -22}) * Turned(a + 0.015f * c.Breath()));
            Look steel = LookOf(nightmare ? Hex(0x9a8680) : Hex(0xc4d4dc), 4, 1.9f);
            if (nightmare) g.Glow(Tube({{{34, 0}, 9}, {{len, 0}, 4}}), f.glow, 10, 0.5f);
            g.Part({{30, -7}, {len - 22, -6}, {len - 22, 6}, {30, 7}}, steel, [&] {
                g.Stroke({{30, 0}, {len, 0}}, White, 1.2f, 1.6f, 1);
                if (nightmare) g.Wash({len - 10, 0}, {36, 0}, Hex(0xff5a1e), 0.9f);
            });
            g.Part(Tube({{{len - 18, 0}, 3.6f}, {{len + 8, 0}, 3.4f}}), LookOf(Hex(0x4a3434), 2, 1.5f));
            g.Part({{len - 24, -13}, {len - 17, -13}, {len - 17, 13}, {len - 24, 13}}, LookOf(Hex(0xb8904a), 3, 1.6f));
            g.Part(Ellipse({len + 10, 0}, 5, 5), LookOf(Hex(0xb8904a), 2, 1.5f));
        }
    };
    return s;
}

GiantStyle PandaCub() {
    PandaFur f{Hex(0xfbfaf2), Hex(0x2f4a48), Hex(0x7ce0b0), Hex(0x3aa878), false};
    GiantStyle s{
        .body = f.dark, .size = 0.86f, .arm = 14, .leg = 15, .head = {10, -50}, .shoulder = {32, -8}, .hip = 18};
    s.nearRest = {20, 34};
    s.farRest = {6, 26};
    s.farHand = false;
    s.torso = [=](Painter& g, const Look&, const Cue& c) {
        At small(g, Moved({2, 12}) * Scaled(0.72f, 0.66f));
        PandaTorso(g, f, c, true);
    };
    s.face = [=](Painter& g, const Look&, const Cue& c) {
        float chew = std::max(0.f, std::sin(4 * Pi * c.time)) * 0.35f * (c.pace == 0);
        At big(g, Scaled(1.08f, 1.08f));
        PaintPandaHead(g, f, std::max({0.7f * c.strike, c.charge, chew}), c.Shut(), true);
    };
    s.hand = [=](Painter& g, const Look& k, const Cue& c) {
        At grip(g, Moved({6, -2}) * Turned(-0.5f + 0.4f * c.strike));
        PaintBentSword(g, 0.72f, false);
        Paw(g, k, 14, Hex(0xd89a9a), false);
    };
    return s;
}

}  // namespace Veltrane::Figures
