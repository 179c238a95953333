#include "Dragon.h"

namespace Veltrane::Figures {

namespace {

const Rgb Tooth = Hex(0xfffaf0), White = Hex(0xffffff), Ink = Hex(0x17121f);

void PaintAntler(Painter& g, V2 at, float size, const Look& horn, bool velvet) {
    At here(g, Moved(at) * Scaled(size, size));
    float w = velvet ? 1.5f : 1, tip = velvet ? 3.4f : 0;
    g.Part({Tube({{{0, 0}, 5 * w}, {{-12, -18}, 4.2f * w}, {{-30, -30}, 3.2f * w}, {{-40, -50}, tip}}),
            Tube({{{-14, -19}, 3.4f * w}, {{-10, -36}, 2.6f * w}, {{-16, -50}, tip}}),
            Tube({{{-32, -31}, 2.6f * w}, {{-48, -32}, 2 * w}, {{-58, -40}, tip}})},
           horn, [&] {
               g.Stroke(Line({{2, -4}, {-12, -20}, {-30, -33}}), horn.ramp.light, 0.6f, 2, 0.4f);
           });
}

void PaintSpire(Painter& g, const Look& horn) {  // one spiralled horn
    g.Part(Tube({{{6, -24}, 7}, {{0, -46}, 5.4f}, {{-10, -70}, 3.4f}, {{-24, -94}, 0}}), horn, [&] {
        for (int i = 0; i < 7; i++) {
            float t = i / 7.f;
            V2 p = Mix(V2{6, -28}, V2{-18, -86}, t);
            g.Stroke({p + V2{-7 * (1 - t) - 2, 1}, p + V2{7 * (1 - t) + 2, -5}}, horn.ramp.deep, 1, 1.8f, 0.6f);
        }
    });
}

void PaintSkullDetail(Painter& g, const DragonFace& d, float shut) {
    for (const Path& hollow :
         {Ellipse({10, -6}, 11, 8.5f, -0.25f), Ellipse({30, -12}, 6.5f, 5.5f, 0.2f),
          Shape({{50, -12}, {60, -13}, {58, -6}, {51, -7}}), Shape({{-14, 2}, {-4, 6}, {-8, 14}, {-16, 10}})})
        g.Flat(hollow, Ink);
    for (Dot e : {Dot{{11, -6}, 6}, Dot{{30, -12}, 3.8f}}) {
        if (shut > 0.6f) continue;
        g.Glow(Ellipse(e.p, e.r, e.r * 0.7f), d.eye.colour, 5, 0.4f, 0.1f);
        g.Flat(Shape({{e.p.x - e.r, e.p.y - 1, C},
                      {e.p.x, e.p.y - e.r * 0.6f},
                      {e.p.x + e.r, e.p.y, C},
                      {e.p.x, e.p.y + e.r * 0.7f}}),
               d.eye.colour);
        g.Flat(Ellipse(e.p, e.r * 0.4f, e.r * 0.36f), White);
    }
}

}  // namespace

void PaintDragonHead(Painter& g, const DragonFace& d, float jaw, float time, float shut) {
    Look scale = LookOf(d.scale, 9, 2, 0.3), mane = LookOf(d.mane, 8, 1.8, 0.25), horn = LookOf(d.horn, 4, 1.7, 0.2),
         belly = LookOf(d.belly, 6, 1.8);
    float m = d.muzzle;
    auto X = [&](float x) { return x > 20 ? 20 + (x - 20) * m : x; };  // shorter snouts keep their height
    auto whisker = [&](V2 from, float phase) {
        float w = 6 * std::sin(2 * Pi * (time + phase));
        g.Part(Tube({{from, 2.2f},
                     {from + V2{20, -10 + w * 0.4f}, 1.9f},
                     {from + V2{38, 2 + w}, 1.6f},
                     {from + V2{40, 26 - w}, 1.1f},
                     {from + V2{52, 44 + w}, 0.2f}}),
               LookOf(Mix(d.mane, White, 0.35f), 3, 1.5f));
    };
    if (d.horns == Horns::Antlers || d.horns == Horns::Velvet)
        PaintAntler(g, {14, -22}, 0.85f, InShade(horn), d.horns == Horns::Velvet);
    if (!d.skull) whisker({X(58), -14}, 0.3f);
    std::vector<Path> locks;
    for (int i = 0; i < 8; i++) {
        float a = 1.95f + 0.3f * i, len = 62 + 14 * std::sin(i * 1.9f), w = 5 * std::sin(2 * Pi * (time + i * 0.13f));
        locks.push_back(Tube({{Polar(a, 8), 8},
                              {Polar(a, len * 0.55f) + V2{-6, w * 0.5f}, 8.5f},
                              {Polar(a + 0.16f, len) + V2{-14, w - 3}, 0}}));
    }
    g.Part(locks, mane, [&] {
        for (int i = 0; i < 8; i++) {
            float a = 1.95f + 0.3f * i;
            g.Stroke(Line({Polar(a, 18), Polar(a + 0.03f, 36) + V2{-4, 0}, Polar(a + 0.1f, 54) + V2{-10, 0}}),
                     mane.ramp.dark, 2, 4, 0.3f);
        }
    });
    {
        At hinge(g, Moved({8, 12}) * Turned(0.55f * jaw));
        if (jaw > 0.04f) {
            g.Part(Shape({{-4, -14}, {X(52) - 8, -16}, {X(48) - 8, 4}, {0, 8}}), LookOf(Hex(0x7a1c38), 4, 0));
            if (Lit(d.fire)) {
                g.Glow(Ellipse({X(34) - 8, -5}, 18, 10), d.fire, 10, jaw);
                g.Flat(Ellipse({X(30) - 8, -4}, 14, 6), Mix(d.fire, White, 0.3f), jaw);
            } else
                g.Flat(Tube({{{8, 2}, 4}, {{X(38) - 8, -1}, 5}}), Hex(0xf08a96));
        }
        if (!d.skull) g.Part(Tufts(Line({{X(44) - 8, 12}, {X(28) - 8, 15}, {4, 14}}), 4, 15, 0.5f), mane);
        g.Part(Shape({{-12, 0},
                      {12, 5},
                      {X(40) - 8, 1},
                      {X(56) - 8, -2, C},
                      {X(55) - 8, 6},
                      {X(38) - 8, 13},
                      {12, 15},
                      {-10, 12}}),
               d.skull ? scale : belly);
        for (float x : {50.f, 41.f, 32.f})
            g.Part(Path{{X(x) - 11, 2}, {X(x) - 5, 1}, {X(x) - 7, x > 45 ? -10.f : -6.f}}, LookOf(Tooth, 2, 1));
    }
    g.Part(Shape({{-26, 4},
                  {-26, -12},
                  {-12, -26},
                  {6, -29},
                  {18, -24},
                  {27, -14},
                  {X(38), -12},
                  {X(49), -20},
                  {X(60), -18},
                  {X(67), -8},
                  {X(66), 3},
                  {X(58), 9},
                  {X(44), 6},
                  {X(32), 10},
                  {20, 17},
                  {8, 25},
                  {-10, 23}}),
           scale, [&] {
               if (d.skull) return;
               g.Patch(Shape({{18, 14}, {X(34), 5}, {X(46), 1}, {X(72), -2}, {X(70), 16}, {8, 34}}), d.belly);
               for (V2 p : {V2{-12, -10}, V2{-4, -19}, V2{-17, 0}, V2{-8, 2}, V2{-12, 12}, V2{0, 12}, V2{2, -22}})
                   g.Stroke(Line({{p.x - 5, p.y - 3}, {p.x + 1, p.y + 1}, {p.x - 4, p.y + 6}}), scale.ramp.deep, 0.5f,
                            1.9f, 0.5f, 0.8f);
               for (float x : {32.f, 38.f})
                   g.Stroke(Line({{X(x), -12}, {X(x) + 3, -6}, {X(x) + 1, 0}}), scale.ramp.dark, 0.6f, 2, 0.4f);
               g.Stroke(Line({{X(62), -8}, {X(56), -6}, {X(54), -12}, {X(59), -14}}), scale.ramp.ink, 1, 2.6f, 0.8f);
           });
    for (float x : {61.f, 48.f, 37.f})
        g.Part(Path{{X(x) - 3, 5}, {X(x) + 3, 5}, {X(x) - 1, x > 55 ? 18.f : 13.f}}, LookOf(Tooth, 2, 1));
    if (d.horns == Horns::Single)
        PaintSpire(g, horn);
    else if (d.horns != Horns::None)
        PaintAntler(g, {-4, -23}, 1, horn, d.horns == Horns::Velvet);
    if (d.skull) return PaintSkullDetail(g, d, shut);
    g.Part(Shape({{-8, 6, C},
                  {-20, 2},
                  {-42, -6, C},
                  {-32, 7},
                  {-48, 13, C},
                  {-32, 18},
                  {-40, 32, C},
                  {-22, 27},
                  {-16, 38, C},
                  {-6, 24},
                  {0, 14}}),
           mane, [&] {  // the cheek fin
               for (V2 p : {V2{-40, -5}, V2{-45, 13}, V2{-38, 30}, V2{-16, 35}})
                   g.Stroke({{-6, 14}, p}, mane.ramp.dark, 1.6f, 2.4f, 0.4f);
           });
    bool kind = d.eye.gentle;
    PaintEye(g, {kind ? 30.f : 29.f, kind ? -11.f : -12.f}, kind ? 7.4f : 5.6f, d.eye, 0.35, shut);
    PaintEye(g, {kind ? 10.f : 11.f, -7}, kind ? 11.5f : 8.8f, d.eye, 0.35, shut);
    if (!kind)
        g.Part(Shape({{25, -12, C}, {10, -21}, {-4, -19}, {-22, -38, C}, {-6, -33}, {-2, -44, C}, {8, -30}, {20, -24}}),
               mane);
    whisker({X(60), -3}, 0);
}

namespace {

class Dragon : public Creature {
public:
    explicit Dragon(const DragonStyle& s) : _s(s) {}

    void Step(const Cue& c) override {
        _cue = c;
        int n = (int)_s.body.size();
        Brush b = _s.body;
        for (int i = 0; i < n; i++) {
            float t = i / (n - 1.f), up = Smooth(0.35f, 1, t),
                  beat = c.pace > 0 ? c.stride * (c.pace > 0.7f ? 2 : 1) : c.time;
            float a = 2 * Pi * (beat - 1.1f * t);
            V2 by = V2{0.7f * std::sin(a), std::cos(a)} *
                    (_s.sway * (0.4f + 0.6f * (1 - std::fabs(2 * t - 1))) * (1 + c.pace));
            by =
                by +
                (V2{-34, 10} * c.coil + V2{70, 52} * c.strike + V2{-34, 12} * c.flinch + V2{-12, -16} * c.charge) * up +
                V2{30 * t, 0.62f * -_s.body[i].p.y} * c.fall;
            b[i].p = b[i].p + by;
            b[i].p.y = std::min(b[i].p.y, -b[i].r * 0.5f);
        }
        _body = Spine(b, 6);
        V2 tip = b[n - 1].p - _s.body[n - 1].p;
        _head = Moved(_s.head + tip) *
                Turned(0.05f * c.Breath() + 0.22f * c.coil + 0.12f * c.strike - 0.45f * c.flinch - 0.35f * c.charge +
                       0.3f * c.fall) *
                Scaled(_s.headSize, _s.headSize);
        _thick = 0;
        for (size_t i = 0; i < _body.size(); i++)
            if (_body[i].r > _body[_thick].r) _thick = (int)i;
    }

    void Paint(Painter& g) const override {
        At sized(g, Scaled(_s.size, _s.size));
        if (Lit(_s.glow)) g.Glow(Ribbon(_body), _s.glow, 24, 0.4f + 0.4f * _cue.charge, 0.05);
        Worn(g, Spot::Behind, Moved(_body[_thick].p));
        if (_s.bones)
            PaintBones(g);
        else {
            PaintArms(g, true);
            PaintFins(g);
            PaintBody(g);
            Worn(g, Spot::Body, Moved(_body[_thick].p));
        }
        PaintArms(g, false);
        if (_s.bones) Worn(g, Spot::Body, Moved(_body[_thick].p));
        {
            At here(g, _head);
            float jaw = std::max({_cue.strike, _cue.charge, 0.6f * _cue.flinch,
                                  _s.face.eye.gentle ? 0.f : 0.14f + 0.05f * _cue.Breath()});
            PaintDragonHead(g, _s.face, jaw, _cue.time, _cue.Shut());
        }
        Worn(g, Spot::Head, _head);
        Worn(g, Spot::Front, {});
        g.RimLight(Lit(_s.glow) ? Mix(_s.glow, White, 0.5) : Hex(0xdff0ff), 0.5);
    }
    Rgb Soul() const override { return Lit(_s.glow) ? _s.glow : _s.face.mane; }

private:
    DragonStyle _s;
    Cue _cue;
    Brush _body;  // from tail to neck
    Xf _head;
    int _thick = 0;

    void Worn(Painter& g, Spot spot, const Xf& at) const {
        if (!_s.wear) return;
        At here(g, at);
        _s.wear(g, spot, _cue);
    }
    V2 Along(int i) const {
        int n = (int)_body.size();
        return Unit(_body[std::min(i + 1, n - 1)].p - _body[std::max(i - 1, 0)].p);
    }
    V2 Back(int i) const { return Perp(Along(i)) * -1; }

    void PaintFins(Painter& g) const {
        Look fin = LookOf(_s.face.mane, 7, 1.8);
        int n = (int)_body.size();
        Path ridge;
        for (int i = 5; i < n; i++) ridge.push_back(_body[i].p + Back(i) * (_body[i].r * 0.8f));
        g.Part(Tufts(ridge, _s.torn ? 11 : 17, _s.torn ? 26 : 15, _s.torn ? -0.5f : -1.2f), fin,
               [&] { g.Stroke(ridge, fin.ramp.dark, 6, 10, 6); });
        V2 root = _body[4].p, d = Along(3) * -1;  // the tail's fan
        std::vector<Path> fan;
        for (float a : {-0.75f, -0.25f, 0.25f, 0.75f}) {
            float w = 0.1f * std::sin(2 * Pi * (_cue.time + a));
            V2 tip = root + Turned(a + w).Dir(d) * (_s.torn && a > 0 ? 34.f : 52.f);
            fan.push_back(Tube({{root, 5}, {Mix(root, tip, 0.55) + Perp(d) * (a * 7), 8.5f}, {tip, 0}}));
        }
        g.Part(fan, fin, [&] {
            for (float a : {-0.5f, 0.f, 0.5f})
                g.Stroke({root, root + Turned(a).Dir(d) * 40}, fin.ramp.dark, 2, 3, 0.4f);
        });
    }

    void PaintBody(Painter& g) const {
        Look k = LookOf(_s.face.scale, 13, 2, 0.25);
        int n = (int)_body.size();
        Brush belly;
        for (int i = 0; i < n; i++) belly.push_back({_body[i].p - Back(i) * (_body[i].r * 0.62f), _body[i].r * 0.5f});
        g.Part(Ribbon(_body), k, [&] {
            for (int i = 2; i + 1 < n; i++)
                for (int row = 0; row < 3; row++) {  // scales
                    V2 d = Along(i), o = Back(i),
                       c = _body[i].p + o * (_body[i].r * (0.72f - 0.42f * row)) + d * (row & 1 ? 2.5f : 0);
                    float r = _body[i].r * 0.2f + 1.2f;
                    g.Stroke(Line({c - o * r, c + d * (r * 0.9f), c + o * r}), k.ramp.deep, 0.5f, 1.7f, 0.5f, 0.75f);
                }
            g.Patch(Ribbon(belly), _s.face.belly);
            for (int i = 2; i + 1 < n; i++) {
                V2 w = Back(i) * belly[i].r;
                g.Stroke(Line({belly[i].p - w, belly[i].p + Along(i) * 2.5f, belly[i].p + w}),
                         Mix(_s.face.belly, k.ramp.dark, 0.6), 0.8, 1.8, 0.8);
            }
            if (_s.heart) {
                At here(g, Moved(_body[_thick].p));
                _s.heart(g, _cue);
            }
        });
    }

    // Vertebrae and ribs, with fire where the flesh was.
    void PaintBones(Painter& g) const {
        Look bone = LookOf(_s.face.scale, 5, 1.8, 0.2), dim = InShade(bone);
        int n = (int)_body.size();
        Brush core;
        for (int i = 0; i < n; i++)
            core.push_back({_body[i].p - Back(i) * (_body[i].r * 0.35f), _body[i].r * 0.55f + 1});
        g.Glow(Ribbon(core), _s.glow, 10, 0.6f, 0.1f);
        g.Part(Ribbon(core), LookOf(_s.glow, 6, 0), [&] {
            for (int i = 2; i < n; i += 3) {
                float w = std::sin(2 * Pi * (_cue.time * 2 + i * 0.17f));
                g.Flat(Shape({_body[i].p - Back(i) * (_body[i].r * 0.9f),
                              _body[i].p + Along(i) * 7.f,
                              {_body[i].p + Back(i) * (_body[i].r * (0.3f + 0.2f * w)), C},
                              _body[i].p - Along(i) * 7.f}),
                       Mix(_s.glow, White, 0.6f), 0.8f);
            }
        });
        for (int i = 1; i < n; i += 2) {
            V2 d = Along(i), o = Back(i), p = _body[i].p + o * (_body[i].r * 0.45f);
            float r = _body[i].r;
            if (r > 8)
                for (bool away : {true, false}) {  // ribs close round the fire
                    V2 q = p + d * (away ? 4.f : 0), tip = _body[i].p - o * (r * 1.05f) + d * (away ? 9.f : 5.f);
                    g.Part(Tube({{q, 3.4f}, {Mix(q, tip, 0.45f) + d * (away ? 4.f : -r * 0.42f), 3.2f}, {tip, 0.6f}}),
                           away ? dim : bone);
                }
            g.Part(Shape({p + o * (5 + r * 0.5f) - d * 3.f, p + d * 6.f + o * 2.f, p + d * 5.f - o * 4.f,
                          p - d * 5.f - o * 4.f, p - d * 6.f + o * 2.f}),
                   bone);
            g.Part(Tube({{p + o * 3.f, 3}, {p + o * (_s.torn ? 17 + r * 0.9f : 8 + r * 0.5f) - d * 5.f, 0}}), bone);
        }
    }

    void PaintArms(Painter& g, bool away) const {
        Look k = LookOf(_s.face.scale, 6, 1.8, 0.2);
        if (away) k = InShade(k);
        int n = (int)_body.size();
        for (int leg = 0; leg < _s.arms; leg++) {
            int i = (int)((leg ? 0.36f : 0.76f) * (n - 1)) + (away ? 2 : 0);
            V2 root = _body[i].p, reach = V2{leg ? -4.f : 20.f, 18} + V2{30, -10} * (_cue.strike * (leg == 0)) +
                                          V2{16, -22} * (_cue.charge * (leg == 0));
            V2 elbow = root + V2{leg ? -14.f : 8.f, 22} - V2{0, 6} * _cue.charge, hand = elbow + reach;
            hand.y = std::min(hand.y, -4.f);
            if (_s.bones) {
                g.Part(Tube({{root, 3.6f}, {elbow, 3}}), k);
                g.Part(Tube({{elbow, 3.4f}, {hand, 2.8f}}), k);
            } else {
                std::vector<Path> all{Tube({{root, 12}, {elbow, 8.5f}, {hand, 6.5f}})};
                all += Tufts(Line({elbow + V2{-8, 2}, elbow + V2{-4, 8}, elbow + V2{4, 12}}), 2, 10, -0.6f);
                g.Part(all, k);
            }
            for (float a : {-0.6f, -0.05f, 0.5f, 1.2f})
                g.Part(Tube({{hand, 4}, {hand + Polar(a, 12), 3.4f}, {hand + Polar(a + 0.5f, 21), 0}}),
                       _s.bones ? k : LookOf(Tooth, 2, 1.4));
        }
    }
};

}  // namespace

std::unique_ptr<Creature> MakeDragon(const DragonStyle& s) {
    return std::make_unique<Dragon>(s);
}

}  // namespace Veltrane::Figures
