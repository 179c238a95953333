#include "Beast.h"

namespace Veltrane::Figures {

namespace {

const Rgb Tooth = Hex(0xfffaf0), Mouth = Hex(0x7a2433), TongueColour = Hex(0xf08a86), White = Hex(0xffffff);

struct Leg {
    V2 root, knee, hock, foot;
    float toe;
};

class Beast : public Creature {
public:
    explicit Beast(const BeastStyle& s) : _s(s) {
        for (int i = 0; i < s.tails; i++)
            _tails.emplace_back(9, s.tailLength * (1 - 0.05f * i), Feel{2.6, 0.4, 0.4, 0.02, 0.12, 0.35});
        if (Lit(s.spirit))
            for (float length : {76.f, 64.f, 58.f, 40.f, 40.f})
                _wisps.emplace_back(9, length, Feel{1.2, 0.5, 1, 0.02, 0.12, 0.75});
    }

    void Step(const Cue& c) override {
        _cue = c;
        float gallop = std::sin(4 * Pi * c.stride);
        V2 centre{-16 * c.coil + 36 * c.strike - 18 * c.flinch, -_s.legs - 17 * _s.bulk + 11 * c.coil - 18 * c.strike +
                                                                    1.2f * c.Breath() - 4 * c.pace * gallop -
                                                                    5 * c.charge + (_s.legs - 4) * c.fall};
        _trunk =
            Moved(centre) * Turned(0.16f * c.coil - 0.26f * c.strike - 0.25f * c.flinch +
                                   0.1f * c.pace * std::sin(4 * Pi * c.stride + 1) - 0.12f * c.charge + 0.1f * c.fall);
        V2 neck = _trunk({_s.length * 0.5f + _s.neck * 0.25f, -12 - _s.neck});
        float nod = 0.06f + 0.3f * c.coil - 0.2f * c.strike - 0.6f * c.flinch + 0.04f * c.Breath() - 0.45f * c.charge +
                    0.5f * c.fall;
        _head = Moved(neck + V2{15 + 9 * c.strike - 8 * c.coil,
                                7 - 25 * _s.bulk + 13 * c.coil + 7 * c.strike - 2 * c.pace * gallop + 26 * c.fall}) *
                Turned(nod) * Scaled(_s.head, _s.head);
        _jaw = _s.eye.gentle ? 0.5f * std::max(c.strike, c.charge)
                             : std::max({c.strike, 0.8f * c.charge, 0.5f * c.flinch});
        for (int i = 0; i < 4; i++) _legs[i] = SolveLeg(i);
        for (int i = 0; i < _s.tails; i++) {
            float fan = _s.tails == 1 ? 0 : i / (_s.tails - 1.f) - 0.5f;
            _tails[i].Step(_trunk({-_s.length * 0.5f - 8, -12}),
                           Polar(-2.4f + 1.6f * fan + 0.3f * c.coil + 0.7f * c.fall),
                           {-0.5f - c.pace, -1.2f - 0.9f * fan + 1.4f * c.fall}, c.time * 2 + 0.2f * i);
        }
        V2 roots[] = {_trunk({_s.length * 0.3f, -23 * _s.bulk}), _trunk({_s.length * 0.02f, -15 * _s.bulk}),
                      _trunk({-_s.length * 0.34f, -17 * _s.bulk}), _legs[2].hock + V2{-3, 0},
                      _legs[0].hock + V2{-5, 0}};
        for (size_t i = 0; i < _wisps.size(); i++)
            _wisps[i].Step(roots[i], {-0.8, -1}, {-0.8f - c.pace, -1.35}, c.time * 2 + 0.3f * i);
    }

    void Paint(Painter& g) const override {
        At sized(g, Scaled(_s.size, _s.size));
        Look fur = LookOf(_s.fur, 12, 1.8, 0.3);
        if (Lit(_s.spirit)) g.Glow(Ellipse(_trunk({0, -6}), 70, 46), _s.spirit, 40, 0.35f + 0.3f * _cue.charge, 0.05);
        Worn(g, Spot::Behind, _trunk);
        for (size_t i = _tails.size(); i-- > 0;) PaintTail(g, _tails[i]);
        for (int i : {1, 3}) g.Part(LegPaths(i), InShade(fur), [&] { PaintPaw(g, _legs[i], fur); });
        PaintTrunk(g, fur);
        PaintWisps(g);
        Worn(g, Spot::Body, _trunk);
        if (_s.mane)
            PaintMane(g);
        else if (_s.ruff)
            PaintRuff(g);
        {
            At here(g, _head);
            if (_s.face)
                _s.face(g, _cue, _jaw);
            else
                PaintHead(g, fur);
        }
        Worn(g, Spot::Head, _head);
        Worn(g, Spot::Front, {});
        g.RimLight(Lit(_s.spirit) ? Mix(_s.spirit, White, 0.5) : Hex(0xcfe6ff), 0.5);
    }
    Rgb Soul() const override { return Lit(_s.spirit) ? _s.spirit : Mix(_s.fur, Hex(0xc0ffe8), 0.6); }

private:
    BeastStyle _s;
    Cue _cue;
    Xf _trunk, _head;
    float _jaw = 0;
    Leg _legs[4];  // near fore, far fore, near hind, far hind
    std::vector<Chain> _tails, _wisps;

    void Worn(Painter& g, Spot spot, const Xf& at) const {
        if (!_s.wear) return;
        At here(g, at);
        _s.wear(g, spot, _cue);
    }

    // ---- legs ----

    Leg SolveLeg(int i) const {
        bool hind = i >= 2, away = i & 1;
        float phase = _cue.stride + (hind ? 0.5f : 0) + (away ? (_cue.pace > 0.7f ? 0.12f : 0.5f) : 0), x = 0, up = 0;
        phase -= std::floor(phase);
        if (_cue.pace > 0) {
            float t = phase < 0.5f ? phase * 2 : phase * 2 - 1, far = 34 * _cue.pace;
            x = phase < 0.5f ? Mix(far, -far, t) : Mix(-far, far, Smooth(0, 1, t));
            up = phase < 0.5f ? 0 : 26 * _cue.pace * std::sin(Pi * t);
        }
        V2 root = _trunk({(hind ? -0.42f : 0.44f) * _s.length + (away ? 9 : 0), 2});
        V2 foot{(hind ? -0.5f : 0.48f) * _s.length + (away ? 12 : 0) + x, -6 * _s.bulk - up};
        if (hind)
            foot = foot + V2{8, 0} * _cue.strike;
        else
            foot = foot + V2{50, -36} * _cue.strike + V2{-6, 0} * _cue.coil +
                   V2{8, -18} * (_cue.flinch * (away ? 1 : 0.5f));
        foot = foot + V2{hind ? -8.f : 22.f, 0} * _cue.fall;
        V2 hock = foot + (hind ? V2{-9, -15} : V2{-1.5, -13}) * _s.bulk;
        V2 knee = Mix(root, hock, 0.5) + (hind ? V2{9, 2} : V2{-4, 0}) * _s.bulk;
        return {root, knee, hock, foot, up > 2 ? 0.5f : 0.f};
    }
    Xf FootFrame(const Leg& l) const { return Moved(l.foot) * Turned(l.toe) * Scaled(_s.bulk, _s.bulk); }
    Path Paw(const Leg& l) const {
        if (_s.hoofs) return FootFrame(l) * Shape({{-6, -8, C}, {6, -8, C}, {10, 6.5, C}, {-7, 6.5, C}}, 4);
        return FootFrame(l) * Shape({{-7, -4}, {0, -8}, {9, -5}, {15, 1}, {13, 6.5}, {-7, 6.5}});
    }
    std::vector<Path> LegPaths(int i) const {
        const Leg& l = _legs[i];
        bool hind = i >= 2;
        float w = _s.bulk * (_s.hoofs ? 0.8f : 1);
        return {Tube({{l.root, (hind ? 17 : 13) * w},
                      {l.knee, (hind ? 10.5f : 8.5f) * w},
                      {l.hock, 5.6f * w},
                      {l.foot, 6.5f * w}}),
                Paw(l)};
    }
    void PaintPaw(Painter& g, const Leg& l, const Look& k) const {
        if (_s.socks) {
            V2 top = Mix(l.knee, l.hock, 0.35f), d = Unit(l.hock - l.knee) * 5.f,
               side = Perp(d) * 2.f;  // a jagged upper edge
            g.Patch({top - side, top - side * 0.5f - d, top, top + side * 0.5f - d, top + side, l.hock + side,
                     l.hock - side},
                    _s.accent);
            g.Patch(Tube({{l.hock, 9 * _s.bulk}, {l.foot, 11 * _s.bulk}}), _s.accent);
            g.Patch(Paw(l), _s.accent);
        }
        At here(g, FootFrame(l));
        if (_s.hoofs) {
            g.Patch(Shape({{-12, -6}, {0, -3}, {14, -7}, {14, 9}, {-12, 9}}), _s.accent);
            return g.Stroke({{4, -3}, {6, 8}}, k.ramp.ink, 0.6f, 1.6f, 1);
        }
        for (float x : {4.f, 9.f}) g.Stroke(Line({{x - 1, -2}, {x + 1.5f, 2}, {x + 1, 6}}), k.ramp.ink, 0.4, 1.1, 0.5);
        if (!_s.eye.gentle)
            for (float x : {5.f, 10.f, 14.f})
                g.Flat(Shape({{x - 2.6f, 2.6f, C}, {x + 1.6f, 2, C}, {x + 3, 8, C}}), _s.claw);
    }

    // ---- trunk ----

    Xf TrunkFrame() const { return _trunk * Scaled(_s.length / 62, _s.bulk); }
    void PaintTrunk(Painter& g, const Look& fur) const {
        float y = _s.bulk;
        Xf t = TrunkFrame();
        std::vector<Path> all{t * Shape({{-42, -6},
                                         {-30, -21},
                                         {-8, -16},
                                         {12, -19},
                                         {26, -25},
                                         {42, -18},
                                         {47, -2},
                                         {42, 14},
                                         {26, 22},
                                         {4, 14},
                                         {-14, 9},
                                         {-32, 14},
                                         {-42, 6}}),
                              Tube({{t({24, -6}), 19 * y},
                                    {Mix(t({30, -10}), _head({-8, 6}), 0.5), 15 * y},
                                    {_head({-8, 6}), 15 * _s.head}})};
        if (!_s.hoofs) {
            all += Tufts(t * Line({{-42, 10}, {-44, -4}, {-34, -18}}), 2, 6 * y, -1.2);
            all += Tufts(t * Line({{-6, -16}, {14, -20}, {30, -26}}), 3, 5 * y, -1.4);
            all += Tufts(t * Line({{26, 20}, {8, 14}, {-10, 9}}), 3, 4 * y, 0.9);
        }
        for (int i : {0, 2}) all += LegPaths(i);
        g.Part(all, fur, [&] {
            g.Patch(t * Shape({{-3, 6}, {4, 6}, {15, 9}, {14, 30}, {-6, 26}}), _s.belly);
            if (_s.coat) _s.coat(g, t);
            Hairs(g, t * Line({{24, -12}, {0, -7}, {-30, -8}}), _s.hoofs ? 0 : 5, 8, fur.ramp.dark, 0.5);
            for (int i : {0, 2}) PaintLegForm(g, _legs[i], i == 2, fur);
        });
    }
    // The near legs grow out of the trunk: only a soft shade and a short line say where.
    void PaintLegForm(Painter& g, const Leg& l, bool hind, const Look& fur) const {
        float w = _s.bulk;
        V2 a = l.root + V2{hind ? 14.f : -13.f, -8} * w, b = l.root + V2{hind ? 17.f : -13.f, 8} * w,
           c = l.knee + V2{hind ? 10.f : -9.f, 4} * w;
        g.Stroke(Line({a, b, c}), fur.ramp.dark, 2, 6, 1, 0.7);
        g.Stroke(Line({a, b, c}), fur.ramp.ink, 0.2, 1.4, 0.4, 0.8);
        PaintPaw(g, l, fur);
    }
    // Flames of spirit light that stream from shoulder, haunch and heels.
    void PaintWisps(Painter& g) const {
        for (const Chain& w : _wisps) {
            Path flame = Tube(w.SpineOf(3.5, 7.5, 0), 5), core = Tube(w.SpineOf(1, 3, 0), 5);
            g.Glow(flame, _s.spirit, 7, 0.7, 0.1);
            g.Part(flame, LookOf(_s.spirit, 5, 1.2), [&] { g.Flat(core, Mix(_s.spirit, White, 0.7)); });
        }
    }
    // A bib of long fur under the cheeks.
    void PaintRuff(Painter& g) const {
        At here(g, Moved(Mix(_head({-2, 18}), _trunk({_s.length * 0.54f, 2}), 0.5f)) * Turned(-0.15f) *
                       Scaled(_s.bulk, _s.bulk));
        g.Part(Shape({{-18, -18},
                      {14, -18},
                      {19, -2, C},
                      {14, 0},
                      {16, 13, C},
                      {8, 9},
                      {4, 24, C},
                      {-3, 11},
                      {-11, 19, C},
                      {-13, 6},
                      {-22, 7, C},
                      {-18, -6}}),
               LookOf(_s.belly, 9, 1.6, 0.25), [&] {
                   for (V2 p : {V2{-10, -4}, V2{0, -2}, V2{8, -6}})
                       g.Stroke(Line({p, p + V2{1, 6}, p + V2{-1, 12}}), RampOf(_s.belly).dark, 0.5f, 1.8f, 0.2f);
               });
    }

    // ---- mane and tail ----

    void PaintMane(Painter& g) const {
        Look mane = LookOf(_s.accent, 8, 1.6, 0.3);
        V2 a = _head({10, -24}), b = _head({-20, -26}), c = _head({-34, -2}),
           d = _trunk({_s.length * 0.28f, -24 * _s.bulk}), e = _trunk({_s.length * 0.1f, -18 * _s.bulk});
        std::vector<Path> all = Tufts(Line({e, d, c, b, a}), 9, 19, -1.1);
        all.push_back(Tube({{_head({-2, -12}), 14 * _s.head},
                            {_head({-16, 8}), 20 * _s.head},
                            {_trunk({_s.length * 0.36f, -8}), 15 * _s.bulk}}));
        all +=
            Tufts(Line({_head({-4, 30}), _trunk({_s.length * 0.62f, 0}), _trunk({_s.length * 0.5f, 20})}), 3, 14, 0.8);
        g.Part(all, mane, [&] {
            Hairs(g, Line({e + V2{0, 8}, d + V2{0, 12}, c + V2{14, 6}, b + V2{10, 12}}), 8, 13, mane.ramp.deep, 0.3);
        });
    }

    void PaintTail(Painter& g, const Chain& t) const {
        if (_s.tail == TailKind::None) return;
        if (_s.tail == TailKind::Whip) return PaintWhip(g, t);
        if (_s.tail == TailKind::Puff) {
            std::vector<Path> puff{Ellipse(t.p[2], 11, 10)};
            puff += Tufts(Ellipse(t.p[2], 10, 9), 9, 5, 0.5);
            return g.Part(puff, LookOf(_s.belly, 6, 1.5));
        }
        bool flame = _s.tail == TailKind::Flame;
        Look k = LookOf(flame ? _s.accent : _s.fur, 9, 1.7);
        Brush b = Spine(t.SpineOf(5, 17 * _s.bulk, 0), 5);
        std::vector<Path> all{Ribbon(b)};
        for (float side : {1.f, -1.f}) {
            Path edge;
            for (size_t i = b.size() / 4; i + 4 < b.size(); i++)
                edge.push_back(b[i].p + Perp(Unit(b[i + 1].p - b[i].p)) * (b[i].r * 0.8f * side));
            if (side > 0) std::reverse(edge.begin(), edge.end());
            all += Tufts(edge, 3, 8, side > 0 ? -1.3f : 1.3f);
        }
        if (flame) g.Glow(all[0], _s.accent, 12, 0.7);
        g.Part(all, k, [&] {
            if (flame) {
                g.Flat(Tube(t.SpineOf(1, 9 * _s.bulk, 0), 5), Mix(_s.accent, Hex(0xfff0a0), 0.6));
                return g.Flat(Tube(t.SpineOf(0, 4 * _s.bulk, 0), 5), Hex(0xfffbe0));
            }
            V2 cut = Unit(t.p[6] - t.p[5]) * 6.f, side = Perp(cut) * 6.f;  // a clean jagged border to the pale tip
            V2 m = Mix(t.p[5], t.p[6], 0.4f);
            g.Patch({m - side, m - side * 0.5f - cut, m, m + side * 0.4f - cut, m + side, m + side + cut * 12,
                     m - side + cut * 12},
                    _s.belly);
            Hairs(g, t.p, 5, 11, k.ramp.dark, 0.25);
        });
    }
    void PaintWhip(Painter& g, const Chain& t) const {
        g.Part(Tube(t.SpineOf(6 * _s.bulk, 5 * _s.bulk, 5 * _s.bulk), 5), LookOf(_s.fur, 7, 1.7), [&] {
            for (size_t i = 1; i < t.p.size(); i++) {
                V2 n = Perp(Unit(t.p[i] - t.p[i - 1])) * (9 * _s.bulk);
                g.Stroke({t.p[i] + n, t.p[i] - n}, _s.accent, 4.5f * _s.bulk, 4.5f * _s.bulk, 4.5f * _s.bulk);
            }
        });
    }

    // ---- the canine head: skull centre at the origin, facing right ----

    void PaintHead(Painter& g, const Look& fur) const {
        bool kind = _s.eye.gentle;
        float m = _s.muzzle * (kind ? 0.5f : 1), nose = 24 + 17 * m;
        PaintEar(g, {9, -20}, 0.42f, fur, 0.82f);
        if (_jaw > 0.05f) PaintJaw(g, fur, nose);
        Path skull = Shape({{-8, -27},
                            {9, -27},
                            {20, -19},
                            {25, -9},
                            {Mix(25, nose, 0.5f), -4 + 2 * m},
                            {nose - 1, 0},
                            {nose + 2, 5},
                            {nose - 2, 11},
                            {Mix(18, nose, 0.5f), 15},
                            {15, 19},
                            {13, 28, C},
                            {4, 23},
                            {-3, 34, C},
                            {-10, 23},
                            {-22, 29, C},
                            {-22, 15},
                            {-34, 13, C},
                            {-28, 1},
                            {-32, -8, C},
                            {-25, -14},
                            {-20, -23}});
        g.Part(skull, fur, [&] {
            g.Patch(Shape({{nose - 12, 0},
                           {nose + 6, 2},
                           {nose + 4, 20},
                           {14, 34},
                           {-10, 40},
                           {-30, 32},
                           {-27, 16, C},
                           {-14, 15},
                           {-2, 15},
                           {10, 9},
                           {22, 2}}),
                    _s.belly);
            if (!kind) g.Patch(Shape({{-2, -12, C}, {8, -16}, {16, -12, C}, {8, -10}}), Mix(_s.fur, _s.belly, 0.75f));
            if (kind)
                for (V2 p : {V2{-10, 13}, V2{27, 11}}) g.Soft(Ellipse(p, 5, 2.8f), Hex(0xff8d84), 3, 0.7f);
            g.Stroke(Line({{4, -26}, {8, -17}, {11, -10}}), fur.ramp.dark, 3, 4, 0.4f, 0.7f);
            Hairs(g, Line({{-8, 18}, {-16, 16}, {-24, 10}}), 3, 9, RampOf(_s.belly).dark, 0.9);
            g.Stroke(Line({{nose - 1, 10}, {Mix(14, nose, 0.55f), 13}, {14, 13}, {9, 9}}), fur.ramp.ink, 0.7f, 1.6f,
                     0.4f);
        });
        g.Part(Ellipse({nose - 0.5f, 2}, kind ? 3.6f : 4.6f, kind ? 2.8f : 3.6f, 0.3f), LookOf(Hex(0x2c2230), 2, 1));
        g.Flat(Ellipse({nose + 0.6f, 0.6f}, 1.6f, 0.9f), White, 0.8);
        if (!kind)
            for (float x : {nose - 6, nose - 15})
                g.Part(Path{{x - 2.6f, 11}, {x + 2.4f, 10.5f}, {x - 0.2f, x > nose - 8 ? 19.f : 16.f}},
                       LookOf(Tooth, 2, 0.8));
        PaintEar(g, {-14, -17}, -0.26f, fur, 1);
        float e = kind ? 9.4f : 7.6f;
        PaintEye(g, {kind ? 24.5f : 23.f, kind ? 0.f : -3.f}, e * (kind ? 0.8f : 0.7f), _s.eye, 0.4, _cue.Shut());
        PaintEye(g, {5, kind ? 1.f : -1.f}, e, _s.eye, 0.4, _cue.Shut());
    }
    // Lower jaw and throat, behind the skull.
    void PaintJaw(Painter& g, const Look& fur, float nose) const {
        float reach = nose - 8;
        At hinge(g, Moved({6, 9}) * Turned(0.62f * _jaw));
        g.Part(Shape({{-2, -12}, {reach, -14 * _jaw}, {reach, 4}, {4, 8}}), LookOf(Mouth, 4, 0));
        g.Part(Shape({{-6, 4},
                      {8, 5},
                      {reach * 0.7f, 4},
                      {reach - 2, 2, C},
                      {reach, 7},
                      {reach * 0.7f, 12},
                      {8, 14},
                      {-8, 14}}),
               fur, [&] {
                   g.Patch(Shape({{-4, 9}, {reach, 6}, {reach, 18}, {-4, 20}}), _s.belly);
               });
        g.Flat(Tube({{{8, 4}, 2}, {{reach * 0.55f, 2}, 4}, {{reach * 0.85f, 2}, 2}}), TongueColour);
        if (_s.eye.gentle) return;
        for (float t : {0.72f, 0.9f})
            g.Flat(Shape({{reach * t - 2.2f, 4, C}, {reach * t + 2.2f, 3.4, C}, {reach * t + 0.6f, -5, C}}), Tooth);
    }
    Path EarShape() const {
        switch (_s.ears) {
            case Ears::Leaf:
                return Shape({{-6, 9, C}, {-15, -12}, {-9, -30}, {3, -46, C}, {10, -24}, {9, 9, C}});
            case Ears::Round:
                return Shape({{-13, 8}, {-15, -8}, {0, -18}, {15, -8}, {13, 8}});
            case Ears::Long:
                return Shape({{-6, 9, C}, {-10, -18}, {-9, -44}, {0, -58}, {8, -44}, {8, -18}, {7, 9, C}});
            case Ears::Side:
                return Shape({{-4, 8, C}, {-22, -2}, {-36, -10, C}, {-24, -18}, {6, -8, C}});
            default:
                return Shape({{-11, 9, C}, {-13, -10}, {-5, -33, C}, {9, -12}, {11, 9, C}});
        }
    }
    void PaintEar(Painter& g, V2 at, float angle, const Look& fur, float wide) const {
        At here(g, Moved(at) * Turned(angle - 0.45f * _cue.coil - 0.6f * _cue.flinch - 0.5f * _cue.fall) *
                       Scaled(wide * _s.earSize, _s.earSize));
        Path outer = EarShape();
        g.Part(outer, fur, [&] {
            g.Patch(Moved({1, 1}) * Scaled(0.62, 0.7) * outer, Mix(_s.belly, _s.inner, 0.55f));
            if (_s.ears == Ears::Long)
                g.Patch(Shape({{-14, -38, C}, {0, -44}, {14, -38, C}, {14, -70}, {-14, -70}}), _s.accent);
            if (_s.ears == Ears::Leaf) {  // veins
                g.Stroke(Line({{0, 8}, {0, -16}, {2, -40}}), fur.ramp.deep, 1.6f, 1.4f, 0.3f);
                for (float y : {-4.f, -14.f, -24.f}) {
                    g.Stroke({{0, y}, {-9, y - 9}}, fur.ramp.deep, 1, 0.9f, 0.2f);
                    g.Stroke({{0, y}, {8, y - 9}}, fur.ramp.deep, 1, 0.9f, 0.2f);
                }
            }
        });
    }
};

}  // namespace

std::unique_ptr<Creature> MakeBeast(const BeastStyle& s) {
    return std::make_unique<Beast>(s);
}

}  // namespace Veltrane::Figures
