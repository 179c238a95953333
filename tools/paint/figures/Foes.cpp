// Every foe by id. Simple ones are a style; those with more to tell are in the other Foes….cpp.
#include "Foes.h"

#include "Beast.h"
#include "Bits.h"
#include "Crawler.h"
#include "Critters.h"
#include "Flyer.h"
#include "Roster.h"
#include "Snake.h"
#include "Toad.h"

namespace Veltrane::Figures {

namespace {

const Rgb Dark = Hex(0x1b1222), White = Hex(0xffffff);

// Bands like the shade of bamboo: a stalk with its joints.
void BambooStripes(Painter& g, const Xf& t) {
    // Nine stalks stand 9.5 apart, from x = -38 to 38. The odd ones end 4 lower: i & 1 is 1 for
    // odd numbers below zero too, so i = -3 gives low = 1 and i = -2 gives -3. That keeps the
    // lower ends of the bands from forming a straight edge.
    const Rgb dark = Hex(0x43604e);
    for (int i = -4; i <= 4; i++) {
        float x = i * 9.5f, low = -3 + 4.f * (i & 1);
        g.Stroke(t * Line({{x + 3, -30}, {x, -16}, {x + 2, low}}), dark, 4, 4.6f, 0.6f);
        // The joint is a short, almost level stroke at y -13 to -14, just under the bend of the
        // stalk at -16. If the stalk's middle point moves, this has to follow.
        g.Stroke(t * Line({{x - 3, -13}, {x + 4, -14}}), dark, 2, 2.4f, 0.5f);
    }
}

// ---- toads ----

void InkAndBrush(Painter& g, Spot spot, const Cue& c) {
    // Works in two spots: the brush goes behind the body, the inky lips go on the head. The Behind
    // block has no return of its own; the test after it ends the call for each spot but Head.
    const Rgb ink = Hex(0x1c2238);
    if (spot == Spot::Behind) {
        At here(g, Moved({-20, -52}) * Turned(-2.0f));
        g.Part(Tube({{{-8, 0}, 2.6f}, {{34, 0}, 2.6f}}), LookOf(Hex(0xb07a4a), 2, 1.4f));
        g.Part(Shape({{32, -5, C}, {42, -7}, {58, 0, C}, {42, 7}, {32, 5, C}}), LookOf(ink, 3, 1.5f));
    }
    if (spot != Spot::Head) return;
    float open = 10 * c.strike;
    // The lip line and its three drips are gathered in one list and painted by one Part call, so
    // they share one look and one set of highlights instead of lying on each other as separate
    // pieces.
    std::vector<Path> lips{Tube({{{6, -34}, 1}, {{24, -27}, 3}, {{46, -28}, 3.4f}, {{64, -37}, 1.5f}})};
    // The second number of each Dot is the length of a drip here. A drip of 15 starts on the lip,
    // has its middle 9 lower and its end 15 lower, give or take the breath. A strike of 1 moves
    // the middle down by 3 more.
    for (const Dot& d : {Dot{{26, -27}, 15}, Dot{{36, -27}, 6}, Dot{{58, -33}, 12}})
        lips.push_back(
            Tube({{d.p, 2.6f}, {d.p + V2{0, d.r * 0.6f + open * 0.3f}, 1.5f}, {d.p + V2{0, d.r + c.Breath()}, 2.6f}}));
    g.Part(lips, LookOf(ink, 2, 1.1f), [&] {
        g.Stroke(Line({{22, -29}, {34, -29.5f}, {46, -30}}), Hex(0x6a78a8), 0.5f, 1.4f, 0.5f);
    });
}

// Cracks on the body and a swollen cheek on the head share one heat value, so both flare up
// together when the toad coils or strikes.
void BurningCoal(Painter& g, Spot spot, const Cue& c) {
    const Rgb fire = Hex(0xff8a2e);
    // The larger of coil and strike counts, not their sum, so the glow does not jump where one
    // movement runs into the other. With breath at 0, heat is 0.7 at rest and 1.7 at a full coil
    // or strike.
    float heat = 0.7f + 0.3f * c.Breath() + std::max(c.coil, c.strike);
    if (spot == Spot::Body) {
        // The loop reads p[0], p[1] and p.back(), so a crack needs at least two points. The three
        // layers go from wide to narrow: glow, orange stroke, then a thin pale core that has to
        // come last to stay visible.
        for (const Path& p :
             {Line({{-50, -30, C}, {-36, -24, C}, {-30, -38, C}, {-14, -34, C}}, 1),
              Line({{-30, -38, C}, {-26, -52, C}}, 1), Line({{-6, -52, C}, {2, -40, C}, {-6, -30, C}}, 1)}) {
            g.Glow(Tube({{p[0], 2}, {p[1], 2}, {p.back(), 1}}, 2), fire, 6, 0.7f * heat);
            g.Stroke(p, fire, 3, 4.4f, 1);
            g.Stroke(p, Hex(0xffe8a0), 1, 1.8f, 0.4f);
        }
    }
    if (spot == Spot::Head) {  // worried, with a cheek full of fire
        // The cheek's half-width: 12 at rest, 18 at a full coil or strike, plus the breath. The
        // glow and the cheek both use it, so the light keeps to the edge of the cheek as it
        // swells, while the fire inside keeps its size.
        float full = 12 + 6 * std::max(c.coil, c.strike) + c.Breath();
        g.Glow(Ellipse({30, -36}, full, full * 0.85f), fire, 9, 0.45f * heat);
        g.Part(Ellipse({30, -36}, full, full * 0.85f), LookOf(Hex(0x6a4a4c), 7, 1.6f), [&] {
            g.Soft(Ellipse({31, -34}, 9, 7), Hex(0xff7a2e), 5, 1);
            g.Soft(Ellipse({31, -34}, 5, 4), Hex(0xffe08a), 4, 1);
        });
        // The brows look worried because their inner ends are 4 higher than the outer ones: y -88
        // against -84 on the left, -86 against -82 on the right. Smaller y is higher up.
        g.Stroke({{2, -84}, {16, -88}}, Dark, 1, 3.6f, 1.4f);
        g.Stroke({{54, -82}, {42, -86}}, Dark, 1, 3, 1.4f);
    }
}

void FlowerOnBack(Painter& g, Spot spot, const Cue& c) {
    if (spot != Spot::Behind) return;
    // Sway is added to the top of the stem and to the blossom, while the foot and the middle of
    // the stem stay put. Both must use the same value, or the flower would slide off its stem.
    float sway = 2 * c.Breath();
    Look leaf = LookOf(Hex(0x4a9a4a), 4, 1.5f);
    g.Part(Tube({{{-34, -44}, 3}, {{-40, -62}, 2.6f}, {{-38 + sway, -76}, 2.2f}}), leaf);
    // Two leaves grow from one point on the stem, (-38, -54): one to the upper left, one to the
    // upper right. The tip lies 22 out along the angle, the two sides 12 out and 0.4 radians to
    // either side of it.
    for (float a : {-2.7f, -0.5f})
        g.Part(Shape({{V2{-38, -54}, C},
                      V2{-38, -54} + Polar(a - 0.4f, 12),
                      {V2{-38, -54} + Polar(a, 22), C},
                      V2{-38, -54} + Polar(a + 0.4f, 12)}),
               leaf);
    // Comes last and sits 6 above the end of the stem, so the petals cover the place where the
    // stem stops.
    PaintBlossom(g, {-38 + sway, -82}, 1.9f, Hex(0xff6ab0), Hex(0xffe04a));
}

// ---- crawlers ----

void EmptyJar(Painter& g, Spot spot, const Cue& c) {
    if (spot != Spot::Hand) return;
    At here(g, Moved({-8, 6}) * Turned(0.5f + 0.2f * c.Breath()));
    Look clay = LookOf(Hex(0x5aa8a0), 4, 1.6f, 0.2f);
    // The string reaches down to y 10 while the jar begins at 8. Painted before the jar, its end
    // disappears behind the mouth and no gap shows as the jar swings.
    g.Stroke({{0, -6}, {0, 10}}, Hex(0x8a5a3a), 2, 2, 2);
    g.Part(Shape({{-5, 8, C}, {5, 8, C}, {4, 13}, {11, 22}, {8, 33}, {-8, 33}, {-11, 22}, {-4, 13}}), clay, [&] {
        // The stripe runs from -12 to 12, one unit past the widest part of the jar on both sides,
        // so that it reaches the edge without a gap.
        g.Stroke({{-12, 22}, {12, 22}}, Hex(0xf4e0b0), 2, 2.4f, 2);
    });
}

// Painted from back to front: stem, cap, then the moss. The pad has to be last because it hides
// the foot of the stem, which ends at y 2 inside the pad around y 4.
void MossCushion(Painter& g, Spot spot, const Cue&) {
    if (spot != Spot::Body) return;
    At back(g, Moved({-50, -58}));
    Look moss = LookOf(Hex(0x7fb850), 7, 1.7f, 0.3f);
    Look cap = LookOf(Hex(0xe0584a), 6, 1.7f, 0.2f), stem = LookOf(Hex(0xf8ecd8), 4, 1.5f);
    g.Part(Tube({{{6, 2}, 6}, {{9, -20}, 5}}), stem);
    g.Part(Shape({{-14, -17, C}, {-8, -34}, {10, -42}, {28, -33}, {33, -16, C}, {10, -11}}), cap, [&] {
        for (const Dot& d : {Dot{{0, -27}, 4}, {{14, -33}, 4.6f}, {{24, -22}, 3.2f}})
            g.Flat(Ellipse(d.p, d.r, d.r * 0.8f), White);
    });
    // The tufts are added to the same list as the ellipse, so the pad and its ragged upper edge
    // are painted as one piece of moss.
    std::vector<Path> pad{Ellipse({0, 4}, 36, 12)};
    pad += Tufts(Line({{-34, 2}, {-18, -7}, {4, -9}, {24, -6}, {36, 3}}), 9, 7, 0.3f);
    g.Part(pad, moss);
}

// ---- birds ----

void CrescentBrow(Painter& g, Spot spot, const Cue&) {
    if (spot != Spot::Head) return;
    Path moon = Shape({{10, -12, C}, {17, -18}, {16, -28, C}, {12, -22}, {4, -20, C}});
    // The glow goes under the moon. Painted after it, the light would wash over the pale crescent
    // instead of standing around it.
    g.Glow(moon, Hex(0xcfe0ff), 5, 0.9f);
    g.Part(moon, LookOf(Hex(0xeef4ff), 2, 1.3f));
}
void SmokeLine(Painter& g, Spot spot, const Cue& c) {
    if (spot != Spot::Behind) return;
    // Seven puffs share one path, a seventh of a cycle apart. A puff starts at x -36, half-width 6
    // and opacity 0.5, and ends at -106, 13 and 0. Since it has faded out when t wraps to 0, the
    // jump back is not seen. Time must not be negative, as fmod would then give a negative t.
    for (int i = 0; i < 7; i++) {
        float t = std::fmod(i / 7.f + c.time, 1.f);
        g.Flat(Ellipse({-36 - 70 * t, 2 + 8 * std::sin(6 * t + 2 * Pi * c.time)}, 6 + 7 * t, 5 + 6 * t), Hex(0x4a444c),
               0.5f * (1 - t));
        // The sparks use i as the phase of their wave where the smoke uses time. Each spark
        // therefore keeps to a curve of its own, and does not bob together with the puffs.
        g.Glow(Ellipse({-34 - 60 * t, 2 + 8 * std::sin(6 * t + i)}, 1.8f, 1.8f), Hex(0xff8a3a), 3, 1 - t);
    }
}
void TentScarf(Painter& g, Spot spot, const Cue& c) {
    if (spot != Spot::Body) return;
    Look cloth = LookOf(Hex(0xb8483a), 4, 1.6f, 0.3f);
    // Two flaps for each unit of time, so the cloth is back in its first position when time has
    // gone up by 1. The wave is added to one point and taken from the next: with w = 5 the heights
    // are -15, -21 and -15, which bends the scarf instead of shifting it.
    float w = 5 * std::sin(4 * Pi * c.time);
    g.Part(Tube({{{8, -12}, 4}, {{-14, -20 + w}, 6}, {{-36, -16 - w}, 7}, {{-52, -20 + w}, 2}}), cloth, [&] {
        // The stripe repeats the four points of the cloth. Change both together, or it will leave
        // the scarf as it flaps.
        g.Stroke(Line({{8, -12}, {-14, -20 + w}, {-36, -16 - w}, {-52, -20 + w}}), Hex(0xf0d8a8), 1.6f, 2, 1);
    });
    // The wrap around the neck comes after the loose end, and so hides where that end starts at
    // (8, -12).
    g.Part(Tube({{{6, -18}, 6}, {{18, -8}, 7}, {{27, -14}, 5}}), cloth);
}
void TinyBell(Painter& g, Spot spot, const Cue& c) {
    if (spot == Spot::Body) {
        At here(g, Moved({-12, 32}) * Turned(0.2f * c.Breath()));
        PaintBell(g, {0, 0}, 0.42f, Hex(0xd8a84a));
    }
}
void HumanSmile(Painter& g, Spot spot, const Cue&) {
    if (spot != Spot::Head) return;
    Path grin = Shape({{-8, 6, C}, {2, 11}, {14, 8, C}, {10, 15}, {1, 16}});
    g.Part(grin, LookOf(Hex(0xfffdf4), 3, 1.5f), [&] {
        // The lines between the teeth go from y 4 to 18, beyond the grin's 6 to 16 above and
        // below, so they meet both lips wherever the mouth curves.
        for (float x : {-3.f, 2.f, 7.f}) g.Stroke({{x, 4}, {x, 18}}, Hex(0x8a7a7a), 0.8f, 1, 0.8f);
    });
    Look crest = LookOf(Hex(0x2fa8a0), 3, 1.4f);
    // Three crest feathers rise from one point. Each tip is turned 0.3 radians further than the
    // middle, which bends the feather back, away from the beak, and the width runs down to 0 for a
    // sharp end.
    for (float a : {-2.5f, -2.0f, -1.5f})
        g.Part(Tube({{V2{-2, -13}, 3}, {V2{-2, -13} + Polar(a, 12), 4}, {V2{-2, -13} + Polar(a - 0.3f, 24), 0}}),
               crest);
}

void IceBreath(Painter& g, Spot spot, const Cue& c) {
    if (spot != Spot::Head) return;
    // Four clouds, a quarter of a cycle apart, drift from (46, 10) to (68, 4). They grow from 3 by
    // 2 to 10 by 7 while their strength falls from 0.5 to 0, so a cloud is gone before it starts
    // again at the mouth.
    for (int i = 0; i < 4; i++) {
        float t = std::fmod(c.time + i * 0.25f, 1.f);
        g.Glow(Ellipse({46 + 22 * t, 10 - 6 * t}, 3 + 7 * t, 2 + 5 * t), Hex(0xbfeaff), 5, 0.5f * (1 - t));
    }
}

}  // namespace

// Appends one entry per foe to m and builds no figure itself: an entry holds a function that makes
// the actor when called. The helpers below wrap the different kinds of makers in the same sort of
// entry.
void AddFoes(Members& m) {
    // The entry is called after AddFoes has returned, so its lambda must copy make. Capturing by
    // reference there would leave it pointing at a parameter that is gone. CreatureActor gets the
    // maker itself, not a finished creature.
    auto add = [&](const char* id, std::function<std::unique_ptr<Creature>()> make) {
        m.push_back({id, Kind::Foe, [=] { return CreatureActor(make); }});
    };
    // Only the pointer to the style function is stored. The style is built anew each time the
    // maker runs, and so are the painting functions it carries.
    auto giant = [&](const char* id, GiantStyle (*look)()) { add(id, [=] { return MakeGiant(look()); }); };
    auto ghost = [&](const char* id, WraithStyle (*look)()) { add(id, [=] { return MakeWraith(look()); }); };
    // A soldier has no id in this list: it is read from the name in its outfit, so changing that
    // name changes the id. The look function runs once here for the name and again whenever the
    // actor is made.
    auto soldier = [&](Outfit (*look)()) {
        m.push_back({look().name, Kind::Foe, [=] { return PersonActor(look(), false); }});
    };

    // 1: the bamboo sea
    add("truclang", [] {
        // Fields left out keep the defaults of the style. Designated initialisers have to follow
        // the order in which the struct declares its fields, so a new one cannot simply be added
        // at the end.
        return MakeBeast({.fur = Hex(0x8aa890),
                          .belly = Hex(0xf0f4dc),
                          .accent = Hex(0x43604e),
                          .eye = {Hex(0xffb62e)},
                          .ears = Ears::Leaf,
                          .inner = Hex(0xcfe6a0),
                          .coat = BambooStripes});
    });
    add("diepxa", [] {
        return MakeSnake(
            {.scale = Hex(0x3fae84), .belly = Hex(0xfdf2cc), .leaf = Hex(0x9ad05a), .eye = {Hex(0xffb02e)}});
    });
    giant("mangtinh", BambooShoot);
    add("doitre", [] {
        return MakeBat({.fur = Hex(0x8a6a50),
                        .belly = Hex(0xe8d4ae),
                        .wing = Hex(0xa8d88a),
                        .veins = Hex(0x5a9a5a),
                        .eye = {Hex(0xd09a3a)},
                        .annoyed = true});
    });
    // 2: the lake of two moons
    ghost("mada", DrownedOne);
    add("macthiem", [] {
        return MakeToad({.skin = Hex(0x4a5a8a),
                         .belly = Hex(0xb8c4e0),
                         .wart = Hex(0x2a3254),
                         .eye = Hex(0xffd86a),
                         .tongue = false,
                         .wear = InkAndBrush});
    });
    add("giaituong", MakeCrabGeneral);
    add("nguyetlo", [] {
        // By the note in BirdStyle, a tail length above 60 gives long, soft feathers, so 92 is
        // more than a matter of size. The sword bird further down, at 44, stays below that limit.
        return MakeBird({.body = Hex(0xf2f5fb),
                         .belly = Hex(0xffffff),
                         .wing = Hex(0xe4ecf8),
                         .tip = Hex(0x8fa8d0),
                         .beak = Hex(0xf0c060),
                         .eye = {Hex(0x7ab8ff)},
                         .neck = 34,
                         .bill = 30,
                         .tail = 3,
                         .tailLength = 92,
                         .wear = CrescentBrow});
    });
    // 3: the furnace mountain
    add("xichviho", [] {
        return MakeBeast({.fur = Hex(0xa84c3c),
                          .belly = Hex(0xf0c8a0),
                          .accent = Hex(0xff7a2e),
                          .eye = {Hex(0xffc83a)},
                          .length = 54,
                          .legs = 36,
                          .bulk = 0.88f,
                          .earSize = 1.15f,
                          .tail = TailKind::Flame,
                          .tails = 2});
    });
    add("thancoc", [] {
        return MakeToad({.skin = Hex(0x716878),
                         .belly = Hex(0xa08478),
                         .wart = Hex(0x453f4e),
                         .eye = Hex(0xffc04a),
                         .glow = Hex(0xff7a2e),
                         .swell = 0.18f,
                         .tongue = false,
                         .gentle = true,
                         .wear = BurningCoal});
    });
    giant("dungnhamkhoi", LavaPuppet);
    add("hoinha", [] {
        return MakeBird({.body = Hex(0x7a747c),
                         .belly = Hex(0x9a9298),
                         .wing = Hex(0x5f5a64),
                         .tip = Hex(0x3a343e),
                         .beak = Hex(0x4a424a),
                         .eye = {Hex(0xff7a2e)},
                         .bill = 20,
                         .hook = 3,
                         .ragged = true,
                         .wear = SmokeLine});
    });
    // 4: the desert of forgotten wells
    add("khathat", [] {
        return MakeCrawler({.shell = Hex(0xb87a44),
                            .belly = Hex(0xf4d8a0),
                            .glow = Hex(0xffc04a),
                            .scorpion = true,
                            .wear = EmptyJar});
    });
    ghost("thuonghon", MerchantGhost);
    giant("tuonggacgieng", WellGuard);
    add("catthuu", [] {
        return MakeBird({.body = Hex(0xe8b8a0),
                         .belly = Hex(0xf4d8c4),
                         .wing = Hex(0xb88a5a),
                         .tip = Hex(0x6a4a34),
                         .beak = Hex(0xd8c090),
                         .eye = {Hex(0xffb03a)},
                         .neck = 14,
                         .bill = 20,
                         .hook = 8,
                         .ragged = true,
                         .wear = TentScarf});
    });
    // 5: the plain of washed swords
    soldier(SwordPuppet);
    ghost("tankiemlinh", BrokenBlade);
    soldier(ShieldGuard);
    add("kiemdieu", [] {
        return MakeBird({.body = Hex(0x7a8498),
                         .belly = Hex(0xa8b4c8),
                         .wing = Hex(0xc8d4e4),
                         .tip = Hex(0xf4faff),
                         .beak = Hex(0xd8a84a),
                         .eye = {Hex(0xff9a4a)},
                         .bill = 22,
                         .tail = 4,
                         .tailLength = 44,
                         .blades = true});
    });
    // 6: the ridge of the cold bell
    add("tuyetlang", [] {
        return MakeBeast({.fur = Hex(0xe8eff8),
                          .belly = Hex(0xffffff),
                          .accent = Hex(0x8ec4ec),
                          .eye = {Hex(0x4ac8ff)},
                          .bulk = 1.1f,
                          .mane = true,
                          .spirit = Hex(0x8ad8ff),
                          .inner = Hex(0x9ac0e8),
                          .wear = IceBreath});
    });
    ghost("suongnuong", FrostMaid);
    giant("phuchungnhan", BellBearer);
    add("hannha", [] {
        return MakeBird({.body = Hex(0x3f4a6e),
                         .belly = Hex(0x5a688c),
                         .wing = Hex(0x34406a),
                         .tip = Hex(0xcfeaff),
                         .beak = Hex(0x6a7088),
                         .eye = {Hex(0x8ae0ff)},
                         .bill = 19,
                         .hook = 2,
                         .wear = TinyBell});
    });
    // 7: the valley without lamps
    ghost("khoclinh", WeepingGhost);
    ghost("themdauquy", OilGhost);
    ghost("motang", GraveMonk);
    add("hondiep", MakeSoulMoth);
    // 8: the one-tree forest
    add("dochu", [] {
        return MakeCrawler(
            {.shell = Hex(0x8a68b0), .belly = Hex(0xd8c0e8), .glow = Hex(0xc8ff6a), .size = 0.9f, .wear = MossCushion});
    });
    add("docthiem", [] {
        return MakeToad({.skin = Hex(0x5fc24a),
                         .belly = Hex(0xf8f0b0),
                         .wart = Hex(0xffd83a),
                         .eye = Hex(0xff9a3a),
                         .wear = FlowerOnBack});
    });
    giant("thuduoctinh", MedicineTree);
    add("vetnhai", [] {
        // A tail length of 62 is barely over the limit of 60 for soft feathers. Shortening it by a
        // few units would change the kind of tail, not just its length.
        return MakeBird({.body = Hex(0xd83a48),
                         .belly = Hex(0xf4b04a),
                         .wing = Hex(0x2fa8a0),
                         .tip = Hex(0x2a5ac0),
                         .beak = Hex(0x3a3440),
                         .eye = {Hex(0xfff07a)},
                         .head = 1.1f,
                         .bill = 14,
                         .hook = 10,
                         .tail = 3,
                         .tailLength = 62,
                         .wear = HumanSmile});
    });
    // 9: the demon land
    soldier(BloodAcolyte);
    soldier(TalismanScribe);
    add("huyetco", MakeBloodGu);
    add("huyetbuc", [] {
        return MakeBat({.fur = Hex(0x5f4480),
                        .belly = Hex(0xb89ad0),
                        .wing = Hex(0x7a3a78),
                        .veins = Hex(0xff7aa8),
                        .eye = {Hex(0xff4a5a)},
                        .glow = Hex(0xff5a9a)});
    });
    // 10: the jasper pool
    soldier(MirrorSoldier);
    ghost("daocamnu", ZitherMaid);
    giant("ngockhuyetve", JadeGate);
    add("hacgiay", MakePaperCrane);
    // dungeons
    giant("linhthachkhoi", CrystalHeap);
    add("hoangdinh", MakeFurnace);
    add("motsach", MakeBookworm);
    giant("samchay", Ginseng);
}

}  // namespace Veltrane::Figures
