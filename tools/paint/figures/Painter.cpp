#include "Painter.h"

namespace Veltrane::Figures {

Painter::Piece::Piece(Painter& g, const std::vector<Path>& paths, const Look& k)
    : g(g), outer(g._relief), clip(g.c.clip) {
    for (const Path& p : paths) {
        if (k.ink > 0) g.Outline(p, k.ink, k.ramp.ink);
        mask = Joined(std::move(mask), g.Fill(p));
    }
    if (mask.IsEmpty()) return;
    if (k.drop > 0) g.Cast(mask, k.drop);
    relief = g.ReliefOf(mask, k.form);
    g.Shade(mask, relief, k);
    g._relief = &relief;
    g.c.clip = &mask;
}

Painter::Piece::~Piece() {
    g._relief = outer;
    g.c.clip = clip;
}

Painter::Relief Painter::ReliefOf(const Mask& m, float form) const {
    const float reach = std::max(1.f, form * u);
    const int x = (int)std::lround(sun.x * reach * 0.5f), y = (int)std::lround(sun.y * reach * 0.5f);
    return {Blurred(m, reach, m.box.Grown(std::max(std::abs(x), std::abs(y)))), x, y};
}

void Painter::Shade(const Mask& m, const Relief& form, const Look& k) {
    const Ramp& r = k.ramp;
    c.Each(m, [&](Floats cover, int x, int y) {
        Floats g = form.soft.At(x + form.x, y + form.y) - form.soft.At(x - form.x, y - form.y);  // > 0: turned away
        Floats dark = 0.35f * Smooth(0.0f, 0.3f, g) + 0.65f * Smooth(0.17f, 0.22f, g),
               deep = Smooth(0.36f, 0.42f, g) * 0.8f,
               light = k.lit * (0.3f * Smooth(0.05f, 0.4f, -g) + 0.7f * Smooth(0.3f, 0.36f, -g));
        c.HideLight(cover * k.alpha, x, y);
        c.Over(cover * k.alpha, x, y, [&](int i) {
            return Mix(Mix(Mix(All(r.base[i]), All(r.dark[i]), dark), All(r.deep[i]), deep), All(r.light[i]), light);
        });
    });
}

Mask Painter::Soft(const Path& p, float blur) const {
    const Box area = c.Area();
    return Blurred(FillMask(f * p, area.Grown((int)(blur * u) + 3)), blur * u, area);
}

void Painter::Patch(const Path& p, Rgb base, float blur, float alpha) {
    Mask m = blur > 0 ? Soft(p, blur) : Fill(p);
    if (m.IsEmpty() || !_relief) return;
    Look k = LookOf(base);
    k.alpha = alpha;
    Shade(m, *_relief, k);
}

void Painter::Cast(const Mask& m, float strength, V2 by) {
    const int dx = (int)std::lround(by.x * u), dy = (int)std::lround(by.y * u);
    Mask b = Blurred(m, 2.5f * u, c.Area(), dx, dy);
    b.Each([](Floats& v, int, int) { v = Smooth(0.25f, 0.75f, v); });
    c.Multiply(b, Hex(0x7a68a8), strength);
}

// Heavier on the side away from the light, thin where light eats the line. The fill covers its inner half.
void Painter::Outline(const Path& local, float width, Rgb ink) {
    Path p = f * local;
    int n = (int)p.size();
    float area = 0;
    for (int i = 0; i < n; i++) area += Cross(p[i], p[(i + 1) % n]);
    float side = area > 0 ? -1.f : 1.f;
    Brush b;
    b.reserve(n + 1);
    for (int i = 0; i <= n; i++) {
        V2 before = Unit(p[i % n] - p[(i + n - 2) % n]), after = Unit(p[(i + 2) % n] - p[i % n]);
        float bend = DotProduct(before, after), room = bend > 0.985f ? 5 : bend > 0.9f ? 1.6f : 0;
        if (i > 0 && i < n && Length(p[i] - b.back().p) < room) continue;  // dense points cost time and show nothing
        float away = -DotProduct(Perp(Unit(before + after)) * side, sun);
        float tip = 0.25f + 0.75f * Smooth(-0.7f, 0.5f, DotProduct(before, after));  // lines thin out at sharp points
        b.push_back({p[i % n], width * u * (0.8f + 0.35f * away) * tip});
    }
    c.Flat(StrokeMask(b, c.Area()), ink);
}

void Painter::Stroke(const Path& local, Rgb colour, float w0, float w1, float w2, float alpha) {
    Path p = f * local;
    Brush b;
    int n = (int)p.size();
    for (int i = 0; i < n; i++) {
        float t = (float)i / std::max(1, n - 1);
        b.push_back({p[i], 0.5f * u * Mix(t < 0.5f ? w0 : w2, w1, std::sin(t * Pi))});
    }
    c.Flat(StrokeMask(b, c.Area()), colour, alpha);
}

void Painter::Soft(const Path& p, Rgb colour, float blur, float alpha) {
    c.Flat(Soft(p, blur), colour, alpha);
}

void Painter::Glow(const Path& p, Rgb colour, float blur, float alpha, float solid) {
    c.Glow(Soft(p, blur), colour, alpha, solid);
}

void Painter::Wash(V2 from, V2 to, Rgb colour, float alpha) {
    const Mask* all = c.clip;
    if (!all) return;
    V2 a = f(from), d = f(to) - a;
    float inv = 1 / std::max(DotProduct(d, d), 1e-6f);
    c.clip = nullptr;
    c.Each(*all, [&](Floats k, int x, int y) {
        Floats t = ((Counted(x + 0.5f) - a.x) * d.x + (y + 0.5f - a.y) * d.y) * inv;
        c.Over(k * alpha * Smooth(0, 1, t), x, y, [&](int i) { return colour[i]; });
    });
    c.clip = all;
}

void Painter::Dissolve(V2 from, V2 to, Rgb light) {
    V2 a = f(from), d = f(to) - a;
    float inv = 1 / std::max(DotProduct(d, d), 1e-6f);
    for (int y = c.used.y0; y < c.used.y1; y++)
        for (int x = c.used.x0; x < c.used.x1; x += Run) {
            Floats t = Smooth(0, 1, ((Counted(x + 0.5f) - a.x) * d.x + (y + 0.5f - a.y) * d.y) * inv),
                   tint = 0.7f * Smooth(0, 0.7f, t), &alpha = c.At(x, y, 3);
            for (int i = 0; i < 3; i++) c.At(x, y, i) = Mix(c.At(x, y, i), light[i] * alpha, tint) * (1 - t);
            alpha *= 1 - t;
        }
}

void Painter::Vanish(float t, Rgb colour) {
    if (t <= 0) return;
    Box b = c.used;
    float h = (float)std::max(1, b.H()), edge = 0.16f * h, line = b.y1 + edge - t * (h + 2 * edge);
    auto kept = [&](int x, int y) {  // 0 below the wavy border, 1 above it
        Floats wave;
        for (int i = 0; i < Run; i++)
            wave[i] = std::sin((x + i) / u * 0.11f) + 0.6f * std::sin((x + i) / u * 0.27f + 1.3f);
        return Smooth(0, edge, line - y + wave * 0.05f * h);
    };
    Mask rim(b);
    rim.Each([&](Floats& v, int x, int y) {
        Floats k = kept(x, y);
        v = c.At(x, y, 3) * 4 * k * (1 - k);
        for (int i = 0; i < 4; i++) c.At(x, y, i) *= k;
    });
    for (int y = c.lit.y0; y < c.lit.y1; y++)
        for (int x = c.lit.x0; x < c.lit.x1; x += Run)
            for (int i = 0; i < 3; i++) c.LightAt(x, y, i) *= kept(x, y);
    c.Glow(Blurred(rim, 2 * u, c.Area()), colour, 0.9f, 0.2f);
    for (int i = 0; i < 22; i++) {  // motes of soul light rise from the border
        float life = std::fmod(i * 0.618f + t * 1.6f, 1.f), x = b.x0 + b.W() * std::fmod(i * 0.754f + 0.1f, 1.f);
        float r = u * (1.4f + 2.2f * std::fmod(i * 0.37f, 1.f)) * std::sin(Pi * life) * std::sin(Pi * t);
        if (r < 0.3f) continue;
        Mask mote = FillMask(Ellipse({x, line - life * 0.45f * h}, r, r, 0, 12), c.Area());
        c.Glow(Blurred(mote, r, c.Area()), colour, 0.8f, 0.1f);
        c.Glow(mote, Hex(0xffffff), 0.8f, 0.5f);
    }
}

void Painter::RimLight(Rgb rim, float strength) {
    auto back = [&](float d) { return V2{std::round(-0.92f * d * u), std::round(0.1f * d * u)}; };
    const V2 in = back(1.8f), out = back(4.2f);  // the band between these distances from the outline
    Mask solid = Blank(c.used.Grown((int)Length(out) + 1)), band(c.used);
    for (int y = c.used.y0; y < c.used.y1; y++)
        for (int x = c.used.x0; x < c.used.x1; x += Run) solid.At(x, y) = Smooth(0.6f, 0.95f, c.At(x, y, 3));
    band.Each([&](Floats& v, int x, int y) {
        v = solid.At(x, y) * solid.At(x + (int)in.x, y + (int)in.y) * (1 - solid.At(x + (int)out.x, y + (int)out.y));
    });
    c.Each(Blurred(band, 1, c.Area()), [&](Floats k, int x, int y) {
        k *= strength * c.At(x, y, 3);
        for (int i = 0; i < 3; i++) c.At(x, y, i) = Mix(c.At(x, y, i), All(rim[i]), k);
    });
}

}  // namespace Veltrane::Figures
