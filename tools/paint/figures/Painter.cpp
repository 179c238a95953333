#include "Painter.h"

namespace Veltrane::Figures {

namespace {
constexpr Box Everywhere{-4000, -4000, 8000, 8000};
}

Painter::Relief Painter::ReliefOf(const Mask& m, float form) const {
    float reach = std::max(1.f, form * u);
    return {Blurred(m, reach), (int)std::lround(sun.x * reach * 0.5f), (int)std::lround(sun.y * reach * 0.5f)};
}

void Painter::Shade(const Mask& m, const Relief& form, const Look& k) {
    const Mask& b = form.soft;
    const Ramp& r = k.ramp;
    c.HideLight(m, k.alpha);
    c.Each(m, [&](Px& p, float cover, int x, int y) {
        float g = b.At(x + form.x, y + form.y) - b.At(x - form.x, y - form.y);  // > 0: turned away from the light
        Rgb col = Mix(r.base, r.dark, 0.35f * Smooth(0.0f, 0.3f, g) + 0.65f * Smooth(0.17f, 0.22f, g));
        col = Mix(col, r.deep, Smooth(0.36f, 0.42f, g) * 0.8f);
        col = Mix(col, r.light, k.lit * (0.3f * Smooth(0.05f, 0.4f, -g) + 0.7f * Smooth(0.3f, 0.36f, -g)));
        Canvas::Over(p, col, cover * k.alpha);
    });
}

void Painter::Patch(const Path& p, Rgb base, float blur, float alpha) {
    Mask m = FillMask(f * p, blur > 0 ? Everywhere : c.Area());
    if (m.v.empty() || !_relief) return;
    Look k = LookOf(base);
    k.alpha = alpha;
    Shade(blur > 0 ? Blurred(m, blur * u) : m, *_relief, k);
}

void Painter::Cast(const Mask& m, float strength, V2 by) {
    Mask b = Blurred(m, 2.5f * u);
    int dx = (int)std::lround(by.x * u), dy = (int)std::lround(by.y * u);
    b.box = {b.box.x0 + dx, b.box.y0 + dy, b.box.x1 + dx, b.box.y1 + dy};
    for (float& v : b.v) v = Smooth(0.25f, 0.75f, v);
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
    c.Flat(Blurred(FillMask(f * p, Everywhere), blur * u), colour, alpha);
}

void Painter::Glow(const Path& p, Rgb colour, float blur, float alpha, float solid) {
    c.Glow(Blurred(FillMask(f * p, Everywhere), blur * u), colour, alpha, solid);
}

void Painter::Wash(V2 from, V2 to, Rgb colour, float alpha) {
    const Mask* all = c.clip;
    if (!all) return;
    V2 a = f(from), d = f(to) - a;
    float inv = 1 / std::max(DotProduct(d, d), 1e-6f);
    c.clip = nullptr;
    c.Each(*all, [&](Px& p, float k, int x, int y) {
        Canvas::Over(p, colour, k * alpha * Smooth(0, 1, DotProduct(V2{x + 0.5f, y + 0.5f} - a, d) * inv));
    });
    c.clip = all;
}

void Painter::Dissolve(V2 from, V2 to, Rgb light) {
    V2 a = f(from), d = f(to) - a;
    float inv = 1 / std::max(DotProduct(d, d), 1e-6f);
    for (int y = c.used.y0; y < c.used.y1; y++)
        for (int x = c.used.x0; x < c.used.x1; x++) {
            Px& p = c.Row(y)[x];
            if (p.a <= 0) continue;
            float t = Smooth(0, 1, DotProduct(V2{x + 0.5f, y + 0.5f} - a, d) * inv), keep = 1 - t,
                  tint = 0.7f * Smooth(0, 0.7f, t);
            p = {Mix(p.r, light.r * p.a, tint) * keep, Mix(p.g, light.g * p.a, tint) * keep,
                 Mix(p.b, light.b * p.a, tint) * keep, p.a * keep};
        }
}

void Painter::Vanish(float t, Rgb colour) {
    if (t <= 0) return;
    Box b = c.used;
    float h = (float)std::max(1, b.H()), edge = 0.16f * h, line = b.y1 + edge - t * (h + 2 * edge);
    auto kept = [&](int x, int y) {  // 0 below the wavy border, 1 above it
        float wave = std::sin(x / u * 0.11f) + 0.6f * std::sin(x / u * 0.27f + 1.3f);
        return Smooth(0, edge, line + wave * 0.05f * h - y);
    };
    Mask rim(b);
    for (int y = b.y0; y < b.y1; y++)
        for (int x = b.x0; x < b.x1; x++) {
            Px& p = c.Row(y)[x];
            if (p.a <= 0) continue;
            float k = kept(x, y);
            rim.Row(y)[x] = p.a * 4 * k * (1 - k);
            p = {p.r * k, p.g * k, p.b * k, p.a * k};
        }
    for (int y = c.lit.y0; y < c.lit.y1; y++)
        for (int x = c.lit.x0; x < c.lit.x1; x++) c.LightRow(y)[x] = c.LightRow(y)[x] * kept(x, y);
    c.Glow(Blurred(rim, 2 * u), colour, 0.9f, 0.2f);
    for (int i = 0; i < 22; i++) {  // motes of soul light rise from the border
        float life = std::fmod(i * 0.618f + t * 1.6f, 1.f), x = b.x0 + b.W() * std::fmod(i * 0.754f + 0.1f, 1.f);
        float r = u * (1.4f + 2.2f * std::fmod(i * 0.37f, 1.f)) * std::sin(Pi * life) * std::sin(Pi * t);
        if (r < 0.3f) continue;
        Mask mote = FillMask(Ellipse({x, line - life * 0.45f * h}, r, r, 0, 12), c.Area());
        c.Glow(Blurred(mote, r), colour, 0.8f, 0.1f);
        c.Glow(mote, Hex(0xffffff), 0.8f, 0.5f);
    }
}

void Painter::RimLight(Rgb rim, float strength) {
    Mask a(c.used);
    for (int y = a.box.y0; y < a.box.y1; y++)
        for (int x = a.box.x0; x < a.box.x1; x++) a.Row(y)[x] = Smooth(0.6f, 0.95f, c.Row(y)[x].a);
    auto back = [&](float d) { return V2{std::round(-0.92f * d * u), std::round(0.1f * d * u)}; };
    V2 in = back(1.8f), out = back(4.2f);  // the band between these distances from the outline
    Mask r(a.box);
    for (int y = a.box.y0; y < a.box.y1; y++)
        for (int x = a.box.x0; x < a.box.x1; x++)
            if (a.Row(y)[x] > 0)
                r.Row(y)[x] =
                    a.Row(y)[x] * a.At(x + (int)in.x, y + (int)in.y) * (1 - a.At(x + (int)out.x, y + (int)out.y));
    c.Each(Blurred(r, 1), [&](Px& p, float k, int, int) {
        k *= strength * p.a;
        p.r = Mix(p.r, rim.r, k);
        p.g = Mix(p.g, rim.g, k);
        p.b = Mix(p.b, rim.b, k);
    });
}

}  // namespace Veltrane::Figures
