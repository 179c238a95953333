#include "Skin.h"

#include "Noise.h"
#include "Relief.h"
#include "Vector.h"

namespace Veltrane::Scenery {

namespace {

constexpr int Enlarged = 2;  // sprites are painted twice as large and shrunk

std::string Num(float v) {
    return std::to_string(v);
}

std::string RoundRect(float x, float y, float w, float h, float r) {
    return "<rect x=\"" + Num(x) + "\" y=\"" + Num(y) + "\" width=\"" + Num(w) + "\" height=\"" + Num(h) + "\" rx=\"" +
           Num(r) + "\"/>";
}

// A plaque: a rectangle whose corners are bitten off by small circles.
std::string Plaque(float x, float y, float w, float h, float bite) {
    auto arc = [&](float dx, float dy) {
        return " a" + Num(bite) + " " + Num(bite) + " 0 0 0 " + Num(dx) + " " + Num(dy);
    };
    return "<path d=\"M" + Num(x + bite) + " " + Num(y) + " h" + Num(w - 2 * bite) + arc(bite, bite) + " v" +
           Num(h - 2 * bite) + arc(-bite, bite) + " h" + Num(2 * bite - w) + arc(-bite, -bite) + " v" +
           Num(2 * bite - h) + arc(bite, -bite) + " z\"/>";
}

// Repeats a drawing made for the upper left corner in all four.
std::string FourCorners(const std::string& s, float w, float h) {
    return "<g>" + s + "</g><g transform=\"translate(" + Num(w) + " 0) scale(-1 1)\">" + s +
           "</g><g transform=\"translate(0 " + Num(h) + ") scale(1 -1)\">" + s + "</g><g transform=\"translate(" +
           Num(w) + " " + Num(h) + ") scale(-1 -1)\">" + s + "</g>";
}

const char* Fret =
    "<path fill=\"none\" stroke=\"#000\" stroke-width=\"3.6\" d=\"M7 48 V7 H48 M14 40 V14 H40 V25 H25 V34 H33\"/>";
const char* Cloud =
    "<path fill=\"none\" stroke=\"#000\" stroke-width=\"4.2\" stroke-linecap=\"round\" d=\"M7 52 C6 30 7 8 8 8 C9 7 30 "
    "6 52 7"
    " M9 34 C18 38 27 32 25 24 C23 17 14 19 16 25 M34 9 C38 18 32 27 24 25\"/>";

struct Canvas {
    int w, h;
    Image img;
    Canvas(int w_, int h_) : w(w_), h(h_), img(w_ * Enlarged, h_ * Enlarged) {}
    Field Mask(const std::string& svg) const { return SvgMask(svg, w * Enlarged, h * Enlarged, float(w)); }
    void Part(const std::string& svg, Form form, const std::string& stuff, float rim) {
        LayPart(img, Mask(svg), form, MaterialNamed(stuff), rim, 3, Enlarged * 1.1f);
    }
    // A flat wash from top to bottom, darker towards its rim; grain gives it fibres.
    void Wash(const std::string& svg, Rgba top, Rgba bottom, float vignette, float grain) {
        const Field m = Mask(svg), depth = DistanceTo(m, true);
        EachPixel(img.w, img.h, [&](int x, int y) {
            Rgba c = Lerp(top, bottom, float(y) / img.h);
            float rim = 1 - vignette * std::exp(-depth.At(x, y) / (9.0f * Enlarged));
            float fibre = 1 + grain * (Fbm(x * 0.025f, y * 0.035f, 4, 5) + 0.4f * Noise(x * 0.5f, y * 0.5f, 8));
            img.At(x, y) = Over(ScaleRgb(c, rim * fibre) * m.At(x, y), img.At(x, y));
        });
    }
    void Shadow(const std::string& svg, float strength) {
        const Field soft = Blur(Mask(svg), 3.0f * Enlarged);
        EachPixel(img.w, img.h, [&](int x, int y) {
            img.At(x, y) = Over(Rgb(0x120a10) * (strength * soft.Clamped(x, y - 2 * Enlarged)), img.At(x, y));
        });
    }
    Image Done() const { return Shrink(img, Enlarged); }
};

struct PanelLook {
    const char* name;
    uint32_t top, bottom;
    float alpha, vignette, grain;
    const char* frame;     // material, or empty
    const char* ornament;  // corner drawing, or empty
};

// The game writes in light letters on all of them but the light ones: paper, light.
const PanelLook PanelLooks[] = {
    {"panel_dark", 0x2c2430, 0x1a1622, 1, 0.45f, 0.05f, "gold", Fret},
    {"panel_popup", 0x2a3448, 0x181c2c, 1, 0.45f, 0.05f, "gold", Cloud},
    {"panel_mid", 0x2c5a5c, 0x1c3c46, 1, 0.35f, 0.05f, "gold", Cloud},
    {"panel_light", 0xe8d4ac, 0xd4b888, 1, 0.3f, 0.04f, "bronze", Cloud},
    {"panel_paper", 0xfaf0d4, 0xf0deb4, 1, 0.18f, 0.03f, "", ""},
    {"panel_row", 0x2e3450, 0x232840, 1, 0.3f, 0.04f, "bronze", ""},
    {"panel_card", 0x3a4670, 0x272e50, 1, 0.35f, 0.05f, "gold", ""},
    {"panel_glass", 0x1c2838, 0x101820, 0.72f, 0.2f, 0, "", ""},
    {"panel_header", 0x9c2c2c, 0x5c1420, 1, 0.4f, 0.05f, "gold", ""},
    {"panel_tint_red", 0x8c2c38, 0x581824, 1, 0.4f, 0.05f, "gold", ""},
    {"panel_tint_amber", 0x9c6420, 0x643814, 1, 0.4f, 0.05f, "gold", ""},
    {"panel_tint_teal", 0x1c6c68, 0x124450, 1, 0.4f, 0.05f, "gold", ""},
    {"panel_tint_blue", 0x2c5498, 0x1c3468, 1, 0.4f, 0.05f, "gold", ""},
    {"panel_tint_purple", 0x64389c, 0x3c2064, 1, 0.4f, 0.05f, "gold", ""},
};

Sprite PaintPanel(const PanelLook& p) {
    int side = 192;
    Canvas c(side, side);
    bool framed = *p.frame;
    float in = 5, w = side - 2 * in;
    std::string outer = framed ? Plaque(in, in, w, w, 9) : RoundRect(in, in, w, w, 16);
    c.Shadow(outer, 0.5f);
    c.Wash(outer, Rgb(p.top, p.alpha), Rgb(p.bottom, p.alpha), p.vignette, p.grain);
    if (framed) {
        float rim = *p.ornament ? 4.5f : 3.5f;
        std::string ring = Plaque(in, in, w, w, 9);
        c.Part("<mask id=\"m\"><rect width=\"100%\" height=\"100%\" fill=\"#fff\"/>" +
                   Plaque(in + rim, in + rim, w - 2 * rim, w - 2 * rim, 9) + "</mask><g mask=\"url(#m)\">" + ring +
                   "</g>",
               Form::Rim, p.frame, 2.2f);
    } else {
        std::string line = RoundRect(in + 3, in + 3, w - 6, w - 6, 13);
        line.insert(5, " fill=\"none\" stroke=\"#000\" stroke-width=\"1.6\"");
        const Field m = c.Mask(line);
        Rgba ink = p.alpha < 1 ? Rgb(0xbfe8e0, 0.35f) : Rgb(0x8c6038, 0.7f);
        for (size_t i = 0; i < m.px.size(); i++) c.img.px[i] = Over(ink * m.px[i], c.img.px[i]);
    }
    if (*p.ornament)
        c.Part(FourCorners("<g transform=\"translate(6 6)\">" + std::string(p.ornament) + "</g>", side, side),
               Form::Rim, p.frame, 1.8f);
    return {p.name, c.Done(), *p.ornament ? 64 : 24};
}

struct ButtonLook {
    const char* name;
    Ramp ramp;
};

const ButtonLook Buttons[] = {
    {"primary", {{0x6c3410, 0xb86c18, 0xf0a830, 0xffd868, 0xfff8d0}}},
    {"jade", {{0x0c4434, 0x1c7c50, 0x3cb070, 0x84dc90, 0xe8ffd8}}},
    {"red", {{0x4c0c1c, 0x981c28, 0xd43c38, 0xf87c60, 0xffe0c8}}},
    {"blue", {{0x102c5c, 0x1c5494, 0x3c88c8, 0x80c4ec, 0xe8fcff}}},
    {"purple", {{0x2c1454, 0x582c90, 0x8c54c4, 0xc094ec, 0xf8ecff}}},
    {"orange", {{0x6c1c08, 0xb84410, 0xf07c28, 0xffb460, 0xfff0d0}}},
    {"teal", {{0x083c44, 0x10686c, 0x289c98, 0x74d4c4, 0xe4fff4}}},
    {"gray", {{0x303038, 0x585c64, 0x8c9094, 0xc0c4c0, 0xf8f8f0}}},
    {"dark", {{0x0c0a12, 0x201c2a, 0x3c3648, 0x6c6478, 0xc0b8c8}}},
};

constexpr Ramp BrightGold{{0x7c3c0c, 0xd08418, 0xffc040, 0xffe890, 0xffffe8}};

struct ButtonSize {
    const char* prefix;
    int w, h;
    float lip, radius;
    int slice;
};
constexpr ButtonSize Full{"btn_", 192, 112, 10, 22, 40}, Small{"btn_s_", 160, 76, 6, 18, 28};

// From outside inwards: ink, a fine gold line, the lip below, the face with its light upper edge.
Sprite PaintButton(const std::string& name, const Ramp& ramp, const ButtonSize& size) {
    float w = size.w, h = size.h, r = size.radius;
    Canvas c(size.w, size.h);
    std::string body = RoundRect(4, 3, w - 8, h - 8, r), gold = RoundRect(7, 6, w - 14, h - 14, r - 3);
    std::string well = RoundRect(9.5f, 8.5f, w - 19, h - 19, r - 5),
                face = RoundRect(9.5f, 8.5f, w - 19, h - 19 - size.lip, r - 6);
    c.Shadow(body, 0.6f);
    c.Wash(body, Rgb(0x24121a), Rgb(0x140a12), 0, 0);
    c.Wash(gold, Rgb(0xffeaa0), Rgb(0xa8682c), 0, 0);
    c.Wash(well, ramp.At(0.3f), ramp.At(0.12f), 0, 0);
    const Field m = c.Mask(face), depth = DistanceTo(m, true);
    EachPixel(c.img.w, c.img.h, [&](int x, int y) {
        float t = y / float(c.img.h), d = depth.At(x, y) / Enlarged;
        float brush = 0.03f * Fbm(x * 0.006f, y * 0.06f, 3, 9);
        Rgba col = ramp.At(0.74f - 0.42f * t + brush);
        col = Lerp(col, ramp.At(1), 0.8f * Smooth(4, 1.6f, d) * Smooth(0.5f, 0.05f, t));
        col = Lerp(col, ramp.At(0.2f), 0.5f * Smooth(3, 0.5f, d) * Smooth(0.55f, 0.8f, t));
        c.img.At(x, y) = Over(col * m.At(x, y), c.img.At(x, y));
    });
    return {size.prefix + name, c.Done(), size.slice};
}

struct Rarity {
    const char* name;
    const char* frame;
    uint32_t light, deep;
};

const Rarity Rarities[] = {
    {"frame_r0", "iron", 0xb0b4b0, 0x50545c},     {"frame_r1", "jade", 0x98dc98, 0x1c5c44},
    {"frame_r2", "sapphire", 0x8cc8f4, 0x1c3c7c}, {"frame_r3", "amethyst", 0xd0a0f4, 0x44207c},
    {"frame_r4", "gold", 0xffe08c, 0xa04c14},     {"frame_r5", "ruby", 0xffa08c, 0x8c1428},
};

Sprite PaintItemFrame(const Rarity& r) {
    int side = 160;
    Canvas c(side, side);
    std::string outer = RoundRect(4, 4, side - 8, side - 8, 18), inner = RoundRect(12, 12, side - 24, side - 24, 11);
    c.Shadow(outer, 0.5f);
    const Field m = c.Mask(outer);
    float mid = c.img.w / 2.0f;
    EachPixel(c.img.w, c.img.h, [&](int x, int y) {  // light blooms behind the item
        float dx = (x - mid) / mid, dy = (y - mid * 0.95f) / mid, d = std::sqrt(dx * dx + dy * dy);
        float brush = 0.07f * Fbm(x * 0.02f, y * 0.02f, 4, 4),
              ray = 0.05f * std::sin(std::atan2(dy, dx) * 12) * Smooth(0.1f, 0.8f, d);
        Rgba col = Lerp(Rgb(r.light), Rgb(r.deep), Smooth(0.1f, 1.15f, d + brush + ray));
        c.img.At(x, y) = Over(col * m.At(x, y), c.img.At(x, y));
    });
    c.Part("<mask id=\"m\"><rect width=\"100%\" height=\"100%\" fill=\"#fff\"/>" + inner +
               "</mask><g mask=\"url(#m)\">" + outer + "</g>",
           Form::Rim, r.frame, 4);
    std::string corner = "<path d=\"M3 34 V14 A11 11 0 0 1 14 3 H34 L28 12 H18 A6 6 0 0 0 12 18 V28 Z\"/>";
    if (&r >= Rarities + 3) c.Part(FourCorners(corner, side, side), Form::Rim, "gold", 3);
    return {r.name, c.Done(), 0};
}

Sprite PaintOrnateFrame(const std::string& name, const std::string& stuff, const std::string& bead) {
    int side = 256;
    Canvas c(side, side);
    std::string line = RoundRect(14, 14, side - 28, side - 28, 6);
    line.insert(5, " fill=\"none\" stroke=\"#000\" stroke-width=\"7\"");
    c.Part(line, Form::Rim, stuff, 3.5f);
    std::string scroll =
        "<path fill=\"none\" stroke=\"#000\" stroke-width=\"7\" stroke-linecap=\"round\" d=\"M12 78 C4 52 4 12 12 12 "
        "C12 4 52 4 78 12"
        " M14 56 C30 64 46 52 42 38 C38 26 22 30 26 40 M56 14 C64 30 52 46 38 42\"/>";
    c.Part(FourCorners(scroll, side, side), Form::Round, stuff, 3);
    c.Part(FourCorners("<circle cx=\"15\" cy=\"15\" r=\"9\"/>", side, side), Form::Round, bead, 3);
    return {name, c.Done(), 88};
}

Sprite PaintRibbon() {
    int w = 560, h = 128;
    Canvas c(w, h);
    c.Part("<path d=\"M4 40 L96 34 V112 L4 118 L28 79 Z M556 40 L464 34 V112 L556 118 L532 79 Z\"/>", Form::Rim,
           "redsilk", 5);
    c.Part("<path d=\"M62 98 L98 98 L98 114 Z M498 98 L462 98 L462 114 Z\"/>", Form::Rim, "ink", 2);
    c.Part("<path d=\"M62 12 C200 2 360 2 498 12 V98 C360 88 200 88 62 98 Z\"/>", Form::Rim, "redsilk", 9);
    c.Part(
        "<path fill=\"none\" stroke=\"#000\" stroke-width=\"3.4\" d=\"M66 21 C200 11 360 11 494 21 M66 89 C200 79 360 "
        "79 494 89\"/>",
        Form::Rim, "gold", 1.7f);
    c.Part("<path d=\"M82 55 l9 -9 l9 9 l-9 9 z M478 55 l-9 -9 l-9 9 l9 9 z\"/>", Form::Ridge, "gold", 3);
    return {"header_ribbon", c.Done(), 0};
}

Sprite PaintTab(const std::string& name, bool active) {
    int w = 192, h = 88;
    Canvas c(w, h);
    std::string shape = "<path d=\"M6 88 V28 A20 20 0 0 1 26 8 H166 A20 20 0 0 1 186 28 V88 Z\"/>";
    c.Wash(shape, active ? Rgb(0xfaf0d4) : Rgb(0x54484c), active ? Rgb(0xf0deb4) : Rgb(0x2c242c), 0.3f, 0.03f);
    c.Part(
        "<path fill=\"none\" stroke=\"#000\" stroke-width=\"5\" d=\"M6 90 V28 A20 20 0 0 1 26 8 H166 A20 20 0 0 1 186 "
        "28 V90\"/>",
        Form::Rim, active ? "gold" : "bronze", 2.5f);
    return {name, c.Done(), 40};
}

Sprite PaintBar(const std::string& name, const Ramp& ramp, bool trough) {
    int w = 192, h = 40;
    Canvas c(w, h);
    std::string shape = trough ? RoundRect(2, 2, w - 4, h - 4, 18) : RoundRect(6, 6, w - 12, h - 12, 14);
    const Field m = c.Mask(shape), depth = DistanceTo(m, true);
    EachPixel(c.img.w, c.img.h, [&](int x, int y) {
        float t = y / float(c.img.h);
        float tone = trough ? 0.1f + 0.25f * t : 0.75f - 0.5f * t + 0.35f * Smooth(0.06f, 0.0f, std::fabs(t - 0.3f));
        Rgba col = Lerp(ramp.At(tone), ramp.At(trough ? 0.75f : 0.15f),
                        Smooth(2.4f * Enlarged, 1.2f * Enlarged, depth.At(x, y)));
        c.img.At(x, y) = col * m.At(x, y);
    });
    return {name, c.Done(), 19};
}

Sprite PaintMedal(const std::string& name, const std::string& stuff, uint32_t light, uint32_t deep) {
    int side = 192;
    Canvas c(side, side);
    std::string disc = "<circle cx=\"96\" cy=\"96\" r=\"86\"/>";
    c.Shadow(disc, 0.6f);
    const Field m = c.Mask(disc);
    EachPixel(c.img.w, c.img.h, [&](int x, int y) {
        float d = Hypotenuse(x - 96.0f * Enlarged, y - 84.0f * Enlarged) / (96 * Enlarged);
        c.img.At(x, y) =
            Over(Lerp(Rgb(light), Rgb(deep), Smooth(0, 1, d + 0.08f * Fbm(x * 0.015f, y * 0.015f, 4, 6))) * m.At(x, y),
                 c.img.At(x, y));
    });
    c.Part("<path fill-rule=\"evenodd\" d=\"M96 8 A88 88 0 1 1 95.9 8 Z M96 22 A74 74 0 1 0 96.1 22 Z\"/>", Form::Rim,
           stuff, 6);
    std::string beads;
    for (int i = 0; i < 8; i++)
        beads += "<circle cx=\"" + Num(96 + 81 * std::cos(i * Pi / 4)) + "\" cy=\"" +
                 Num(96 + 81 * std::sin(i * Pi / 4)) + "\" r=\"6.5\"/>";
    c.Part(beads, Form::Round, stuff == "gold" ? "jade" : "gold", 2);
    return {name, c.Done(), 0};
}

}  // namespace

std::vector<SkinPainter> SkinPainters() {
    std::vector<SkinPainter> all;
    for (const PanelLook& p : PanelLooks) all.push_back({p.name, [&p] { return PaintPanel(p); }});
    auto button = [&](const std::string& name, const Ramp& ramp, const ButtonSize& size) {
        all.push_back({size.prefix + name, [=] { return PaintButton(name, ramp, size); }});
    };
    for (const ButtonLook& b : Buttons)
        for (const ButtonSize& size : {Full, Small}) button(b.name, b.ramp, size);
    for (const ButtonSize& size : {Full, Small}) button("gold", BrightGold, size);
    for (const Rarity& r : Rarities) all.push_back({r.name, [&r] { return PaintItemFrame(r); }});
    all.push_back({"frame_gold", [] { return PaintOrnateFrame("frame_gold", "gold", "jade"); }});
    all.push_back({"frame_jade", [] { return PaintOrnateFrame("frame_jade", "jade", "gold"); }});
    all.push_back({"header_ribbon", PaintRibbon});
    all.push_back({"tab_on", [] { return PaintTab("tab_on", true); }});
    all.push_back({"tab_off", [] { return PaintTab("tab_off", false); }});
    auto bar = [&](const std::string& name, const Ramp& ramp, bool trough = false) {
        all.push_back({name, [=] { return PaintBar(name, ramp, trough); }});
    };
    bar("bar_track", {{0x0c0a10, 0x201a24, 0x40343c, 0xb08c54, 0xf0d090}}, true);
    bar("bar_fill", {{0x8c8c94, 0xb8b8bc, 0xe4e4e4, 0xffffff, 0xffffff}});  // white: the game tints it
    for (int i : {0, 1, 2, 3}) bar(std::string("bar_") + Buttons[i].name, Buttons[i].ramp);
    all.push_back({"medal_gold", [] { return PaintMedal("medal_gold", "gold", 0x5c9c94, 0x14343c); }});
    all.push_back({"medal_jade", [] { return PaintMedal("medal_jade", "jade", 0xfaecc8, 0xc89c64); }});
    return all;
}

Image Stretched(const Sprite& s, int w, int h) {
    if (!s.slice) return Resized(s.picture, w, h);
    float scale = std::min(1.0f, std::min(w, h) / (2.0f * s.slice + 2));  // small targets get small corners
    const Image in = scale < 1 ? Resized(s.picture, int(s.picture.w * scale), int(s.picture.h * scale)) : s.picture;
    int slice = int(s.slice * scale);
    auto source = [&](int at, int length, int size) {  // maps a target pixel to the sprite
        if (at < slice) return float(at);
        if (at >= length - slice) return float(at - length + size);
        return slice + (at - slice + 0.5f) * (size - 2 * slice) / (length - 2 * slice) - 0.5f;
    };
    Image out(w, h);
    for (int y = 0; y < h; y++)
        for (int x = 0; x < w; x++) out.At(x, y) = Sample(in, source(x, w, in.w), source(y, h, in.h));
    return out;
}

}  // namespace Veltrane::Scenery
