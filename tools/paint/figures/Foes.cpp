// Every foe by id. Simple ones are a style; those with more to tell are in foes_*.cpp.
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

const Rgb kDark = hex(0x1b1222), kWhite = hex(0xffffff);

// Bands like the shade of bamboo: a stalk with its joints.
void bambooStripes(Painter& g, const Xf& t) {
  const Rgb dark = hex(0x43604e);
  for (int i = -4; i <= 4; i++) {
    float x = i * 9.5f, low = -3 + 4.f * (i & 1);
    g.stroke(t * line({{x + 3, -30}, {x, -16}, {x + 2, low}}), dark, 4, 4.6f, 0.6f);
    g.stroke(t * line({{x - 3, -13}, {x + 4, -14}}), dark, 2, 2.4f, 0.5f);
  }
}

// ---- toads ----

void inkAndBrush(Painter& g, Spot spot, const Cue& c) {
  const Rgb ink = hex(0x1c2238);
  if (spot == Spot::Behind) {
    At here(g, moved({-20, -52}) * turned(-2.0f));
    g.part(tube({{{-8, 0}, 2.6f}, {{34, 0}, 2.6f}}), look(hex(0xb07a4a), 2, 1.4f));
    g.part(shape({{32, -5, C}, {42, -7}, {58, 0, C}, {42, 7}, {32, 5, C}}), look(ink, 3, 1.5f));
  }
  if (spot != Spot::Head) return;
  float open = 10 * c.strike;
  std::vector<Path> lips{tube({{{6, -34}, 1}, {{24, -27}, 3}, {{46, -28}, 3.4f}, {{64, -37}, 1.5f}})};
  for (const Dot& d : {Dot{{26, -27}, 15}, Dot{{36, -27}, 6}, Dot{{58, -33}, 12}})
    lips.push_back(tube({{d.p, 2.6f}, {d.p + V2{0, d.r * 0.6f + open * 0.3f}, 1.5f}, {d.p + V2{0, d.r + c.breath()}, 2.6f}}));
  g.part(lips, look(ink, 2, 1.1f), [&] { g.stroke(line({{22, -29}, {34, -29.5f}, {46, -30}}), hex(0x6a78a8), 0.5f, 1.4f, 0.5f); });
}

void burningCoal(Painter& g, Spot spot, const Cue& c) {
  const Rgb fire = hex(0xff8a2e);
  float heat = 0.7f + 0.3f * c.breath() + std::max(c.coil, c.strike);
  if (spot == Spot::Body) {
    for (const Path& p : {line({{-50, -30, C}, {-36, -24, C}, {-30, -38, C}, {-14, -34, C}}, 1), line({{-30, -38, C}, {-26, -52, C}}, 1),
             line({{-6, -52, C}, {2, -40, C}, {-6, -30, C}}, 1)}) {
      g.glow(tube({{p[0], 2}, {p[1], 2}, {p.back(), 1}}, 2), fire, 6, 0.7f * heat);
      g.stroke(p, fire, 3, 4.4f, 1);
      g.stroke(p, hex(0xffe8a0), 1, 1.8f, 0.4f);
    }
  }
  if (spot == Spot::Head) {  // worried, with a cheek full of fire
    float full = 12 + 6 * std::max(c.coil, c.strike) + c.breath();
    g.glow(ellipse({30, -36}, full, full * 0.85f), fire, 9, 0.45f * heat);
    g.part(ellipse({30, -36}, full, full * 0.85f), look(hex(0x6a4a4c), 7, 1.6f), [&] {
      g.soft(ellipse({31, -34}, 9, 7), hex(0xff7a2e), 5, 1);
      g.soft(ellipse({31, -34}, 5, 4), hex(0xffe08a), 4, 1);
    });
    g.stroke({{2, -84}, {16, -88}}, kDark, 1, 3.6f, 1.4f);
    g.stroke({{54, -82}, {42, -86}}, kDark, 1, 3, 1.4f);
  }
}

void flowerOnBack(Painter& g, Spot spot, const Cue& c) {
  if (spot != Spot::Behind) return;
  float sway = 2 * c.breath();
  Look leaf = look(hex(0x4a9a4a), 4, 1.5f);
  g.part(tube({{{-34, -44}, 3}, {{-40, -62}, 2.6f}, {{-38 + sway, -76}, 2.2f}}), leaf);
  for (float a : {-2.7f, -0.5f})
    g.part(shape({{V2{-38, -54}, C}, V2{-38, -54} + polar(a - 0.4f, 12), {V2{-38, -54} + polar(a, 22), C},
               V2{-38, -54} + polar(a + 0.4f, 12)}),
        leaf);
  paintBlossom(g, {-38 + sway, -82}, 1.9f, hex(0xff6ab0), hex(0xffe04a));
}

// ---- crawlers ----

void emptyJar(Painter& g, Spot spot, const Cue& c) {
  if (spot != Spot::Hand) return;
  At here(g, moved({-8, 6}) * turned(0.5f + 0.2f * c.breath()));
  Look clay = look(hex(0x5aa8a0), 4, 1.6f, 0.2f);
  g.stroke({{0, -6}, {0, 10}}, hex(0x8a5a3a), 2, 2, 2);
  g.part(shape({{-5, 8, C}, {5, 8, C}, {4, 13}, {11, 22}, {8, 33}, {-8, 33}, {-11, 22}, {-4, 13}}), clay, [&] {
    g.stroke({{-12, 22}, {12, 22}}, hex(0xf4e0b0), 2, 2.4f, 2);
  });
}

void mossCushion(Painter& g, Spot spot, const Cue&) {
  if (spot != Spot::Body) return;
  At back(g, moved({-50, -58}));
  Look moss = look(hex(0x7fb850), 7, 1.7f, 0.3f);
  Look cap = look(hex(0xe0584a), 6, 1.7f, 0.2f), stem = look(hex(0xf8ecd8), 4, 1.5f);
  g.part(tube({{{6, 2}, 6}, {{9, -20}, 5}}), stem);
  g.part(shape({{-14, -17, C}, {-8, -34}, {10, -42}, {28, -33}, {33, -16, C}, {10, -11}}), cap, [&] {
    for (const Dot& d : {Dot{{0, -27}, 4}, {{14, -33}, 4.6f}, {{24, -22}, 3.2f}}) g.flat(ellipse(d.p, d.r, d.r * 0.8f), kWhite);
  });
  std::vector<Path> pad{ellipse({0, 4}, 36, 12)};
  pad += tufts(line({{-34, 2}, {-18, -7}, {4, -9}, {24, -6}, {36, 3}}), 9, 7, 0.3f);
  g.part(pad, moss);
}

// ---- birds ----

void crescentBrow(Painter& g, Spot spot, const Cue&) {
  if (spot != Spot::Head) return;
  Path moon = shape({{10, -12, C}, {17, -18}, {16, -28, C}, {12, -22}, {4, -20, C}});
  g.glow(moon, hex(0xcfe0ff), 5, 0.9f);
  g.part(moon, look(hex(0xeef4ff), 2, 1.3f));
}
void smokeLine(Painter& g, Spot spot, const Cue& c) {
  if (spot != Spot::Behind) return;
  for (int i = 0; i < 7; i++) {
    float t = std::fmod(i / 7.f + c.time, 1.f);
    g.flat(ellipse({-36 - 70 * t, 2 + 8 * std::sin(6 * t + 2 * kPi * c.time)}, 6 + 7 * t, 5 + 6 * t), hex(0x4a444c), 0.5f * (1 - t));
    g.glow(ellipse({-34 - 60 * t, 2 + 8 * std::sin(6 * t + i)}, 1.8f, 1.8f), hex(0xff8a3a), 3, 1 - t);
  }
}
void tentScarf(Painter& g, Spot spot, const Cue& c) {
  if (spot != Spot::Body) return;
  Look cloth = look(hex(0xb8483a), 4, 1.6f, 0.3f);
  float w = 5 * std::sin(4 * kPi * c.time);
  g.part(tube({{{8, -12}, 4}, {{-14, -20 + w}, 6}, {{-36, -16 - w}, 7}, {{-52, -20 + w}, 2}}), cloth, [&] {
    g.stroke(line({{8, -12}, {-14, -20 + w}, {-36, -16 - w}, {-52, -20 + w}}), hex(0xf0d8a8), 1.6f, 2, 1);
  });
  g.part(tube({{{6, -18}, 6}, {{18, -8}, 7}, {{27, -14}, 5}}), cloth);
}
void tinyBell(Painter& g, Spot spot, const Cue& c) {
  if (spot == Spot::Body) {
    At here(g, moved({-12, 32}) * turned(0.2f * c.breath()));
    paintBell(g, {0, 0}, 0.42f, hex(0xd8a84a));
  }
}
void humanSmile(Painter& g, Spot spot, const Cue&) {
  if (spot != Spot::Head) return;
  Path grin = shape({{-8, 6, C}, {2, 11}, {14, 8, C}, {10, 15}, {1, 16}});
  g.part(grin, look(hex(0xfffdf4), 3, 1.5f), [&] {
    for (float x : {-3.f, 2.f, 7.f}) g.stroke({{x, 4}, {x, 18}}, hex(0x8a7a7a), 0.8f, 1, 0.8f);
  });
  Look crest = look(hex(0x2fa8a0), 3, 1.4f);
  for (float a : {-2.5f, -2.0f, -1.5f})
    g.part(tube({{V2{-2, -13}, 3}, {V2{-2, -13} + polar(a, 12), 4}, {V2{-2, -13} + polar(a - 0.3f, 24), 0}}), crest);
}

void iceBreath(Painter& g, Spot spot, const Cue& c) {
  if (spot != Spot::Head) return;
  for (int i = 0; i < 4; i++) {
    float t = std::fmod(c.time + i * 0.25f, 1.f);
    g.glow(ellipse({46 + 22 * t, 10 - 6 * t}, 3 + 7 * t, 2 + 5 * t), hex(0xbfeaff), 5, 0.5f * (1 - t));
  }
}

}  // namespace

void addFoes(Members& m) {
  auto add = [&](const char* id, std::function<std::unique_ptr<Creature>()> make) {
    m.push_back({id, Kind::Foe, [=] { return creature(make); }});
  };
  auto giant = [&](const char* id, GiantStyle (*look)()) { add(id, [=] { return makeGiant(look()); }); };
  auto ghost = [&](const char* id, WraithStyle (*look)()) { add(id, [=] { return makeWraith(look()); }); };
  auto soldier = [&](Outfit (*look)()) { m.push_back({look().name, Kind::Foe, [=] { return person(look(), false); }}); };

  // 1: the bamboo sea
  add("truclang", [] {
    return makeBeast({.fur = hex(0x8aa890), .belly = hex(0xf0f4dc), .accent = hex(0x43604e), .eye = {hex(0xffb62e)}, .ears = Ears::Leaf,
        .inner = hex(0xcfe6a0), .coat = bambooStripes});
  });
  add("diepxa", [] { return makeSnake({.scale = hex(0x3fae84), .belly = hex(0xfdf2cc), .leaf = hex(0x9ad05a), .eye = {hex(0xffb02e)}}); });
  giant("mangtinh", bambooShoot);
  add("doitre", [] {
    return makeBat({.fur = hex(0x8a6a50), .belly = hex(0xe8d4ae), .wing = hex(0xa8d88a), .veins = hex(0x5a9a5a), .eye = {hex(0xd09a3a)},
        .annoyed = true});
  });
  // 2: the lake of two moons
  ghost("mada", drownedOne);
  add("macthiem", [] {
    return makeToad(
        {.skin = hex(0x4a5a8a), .belly = hex(0xb8c4e0), .wart = hex(0x2a3254), .eye = hex(0xffd86a), .tongue = false, .wear = inkAndBrush});
  });
  add("giaituong", makeCrabGeneral);
  add("nguyetlo", [] {
    return makeBird({.body = hex(0xf2f5fb), .belly = hex(0xffffff), .wing = hex(0xe4ecf8), .tip = hex(0x8fa8d0), .beak = hex(0xf0c060),
        .eye = {hex(0x7ab8ff)}, .neck = 34, .bill = 30, .tail = 3, .tailLength = 92, .wear = crescentBrow});
  });
  // 3: the furnace mountain
  add("xichviho", [] {
    return makeBeast({.fur = hex(0x5a3440), .belly = hex(0xf0c8a0), .accent = hex(0xff7a2e), .eye = {hex(0xffc83a)}, .length = 54,
        .legs = 36, .bulk = 0.88f, .earSize = 1.15f, .tail = TailKind::Flame, .tails = 2});
  });
  add("thancoc", [] {
    return makeToad({.skin = hex(0x4a4450), .belly = hex(0x7a5a54), .wart = hex(0x2e2a34), .eye = hex(0xffc04a), .glow = hex(0xff7a2e),
        .swell = 0.18f, .tongue = false, .gentle = true, .wear = burningCoal});
  });
  giant("dungnhamkhoi", lavaPuppet);
  add("hoinha", [] {
    return makeBird({.body = hex(0x7a747c), .belly = hex(0x9a9298), .wing = hex(0x5f5a64), .tip = hex(0x3a343e), .beak = hex(0x4a424a),
        .eye = {hex(0xff7a2e)}, .bill = 20, .hook = 3, .ragged = true, .wear = smokeLine});
  });
  // 4: the desert of forgotten wells
  add("khathat", [] {
    return makeCrawler({.shell = hex(0xb87a44), .belly = hex(0xf4d8a0), .glow = hex(0xffc04a), .scorpion = true, .wear = emptyJar});
  });
  ghost("thuonghon", merchantGhost);
  giant("tuonggacgieng", wellGuard);
  add("catthuu", [] {
    return makeBird({.body = hex(0xe8b8a0), .belly = hex(0xf4d8c4), .wing = hex(0xb88a5a), .tip = hex(0x6a4a34), .beak = hex(0xd8c090),
        .eye = {hex(0xffb03a)}, .neck = 14, .bill = 20, .hook = 8, .ragged = true, .wear = tentScarf});
  });
  // 5: the plain of washed swords
  soldier(swordPuppet);
  ghost("tankiemlinh", brokenBlade);
  soldier(shieldGuard);
  add("kiemdieu", [] {
    return makeBird({.body = hex(0x7a8498), .belly = hex(0xa8b4c8), .wing = hex(0xc8d4e4), .tip = hex(0xf4faff), .beak = hex(0xd8a84a),
        .eye = {hex(0xff9a4a)}, .bill = 22, .tail = 4, .tailLength = 44, .blades = true});
  });
  // 6: the ridge of the cold bell
  add("tuyetlang", [] {
    return makeBeast({.fur = hex(0xe8eff8), .belly = hex(0xffffff), .accent = hex(0x8ec4ec), .eye = {hex(0x4ac8ff)}, .bulk = 1.1f,
        .mane = true, .spirit = hex(0x8ad8ff), .inner = hex(0x9ac0e8), .wear = iceBreath});
  });
  ghost("suongnuong", frostMaid);
  giant("phuchungnhan", bellBearer);
  add("hannha", [] {
    return makeBird({.body = hex(0x3f4a6e), .belly = hex(0x5a688c), .wing = hex(0x34406a), .tip = hex(0xcfeaff), .beak = hex(0x6a7088),
        .eye = {hex(0x8ae0ff)}, .bill = 19, .hook = 2, .wear = tinyBell});
  });
  // 7: the valley without lamps
  ghost("khoclinh", weepingGhost);
  ghost("themdauquy", oilGhost);
  ghost("motang", graveMonk);
  add("hondiep", makeSoulMoth);
  // 8: the one-tree forest
  add("dochu", [] {
    return makeCrawler({.shell = hex(0x8a68b0), .belly = hex(0xd8c0e8), .glow = hex(0xc8ff6a), .size = 0.9f, .wear = mossCushion});
  });
  add("docthiem", [] {
    return makeToad({.skin = hex(0x5fc24a), .belly = hex(0xf8f0b0), .wart = hex(0xffd83a), .eye = hex(0xff9a3a), .wear = flowerOnBack});
  });
  giant("thuduoctinh", medicineTree);
  add("vetnhai", [] {
    return makeBird({.body = hex(0xd83a48), .belly = hex(0xf4b04a), .wing = hex(0x2fa8a0), .tip = hex(0x2a5ac0), .beak = hex(0x3a3440),
        .eye = {hex(0xfff07a)}, .head = 1.1f, .bill = 14, .hook = 10, .tail = 3, .tailLength = 62, .wear = humanSmile});
  });
  // 9: the demon land
  soldier(bloodAcolyte);
  soldier(talismanScribe);
  add("huyetco", makeBloodGu);
  add("huyetbuc", [] {
    return makeBat({.fur = hex(0x5f4480), .belly = hex(0xb89ad0), .wing = hex(0x7a3a78), .veins = hex(0xff7aa8), .eye = {hex(0xff4a5a)},
        .glow = hex(0xff5a9a)});
  });
  // 10: the jasper pool
  soldier(mirrorSoldier);
  ghost("daocamnu", zitherMaid);
  giant("ngockhuyetve", jadeGate);
  add("hacgiay", makePaperCrane);
  // dungeons
  giant("linhthachkhoi", crystalHeap);
  add("hoangdinh", makeFurnace);
  add("motsach", makeBookworm);
  giant("samchay", ginseng);
}

}  // namespace Veltrane::Figures
