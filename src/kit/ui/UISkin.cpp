#include "ui/UISkin.h"

#include <algorithm>

#include "core/G.h"
#include "save/PlayerSave.h"
#include "ui/Art.h"
#include "ui/ProcSprites.h"

namespace Veltrane::UI::UISkin {

// Button art by style: full size, what stands in for it, compact, and the outline of the letters on it.
struct Row {
    std::string_view full, otherwise, compact, outline;
};
static constexpr Row buttons[] = {{"btn_primary", {}, "btn_s_primary", "#6B2400"},
                                  {"btn_jade", {}, "btn_s_jade", "#063F31"},
                                  {"btn_blue", {}, "btn_s_blue", "#0B2766"},
                                  {"btn_red", {}, "btn_s_red", "#56070F"},
                                  {"btn_gray", {}, "btn_s_gray", "#26282F"},
                                  {"btn_purple", {}, "btn_s_purple", "#2E0D66"},
                                  {},
                                  {"btn_dark", "tab_off", "btn_s_dark", {}},
                                  {"btn_gold", "btn_primary", "btn_s_gold", "#3A1C00"}};

static const Row& RowOf(Btn style) {
    static constexpr Row none;
    return size_t(style) < std::size(buttons) ? buttons[size_t(style)] : none;
}

Sprite Get(std::string_view id) {
    return Enabled && !id.empty() ? Art::Get("UIKit/" + std::string(id)) : Sprite();
}

static Sprite Get(std::string_view id, std::string_view otherwise) {
    Sprite sprite = Get(id);
    return sprite ? sprite : Get(otherwise);
}

Sprite Panel(Pnl style) {
    switch (style) {
        case Pnl::Dark:
            return Get("panel_dark");
        case Pnl::Mid:
        case Pnl::Light:
            return Get("panel_row", "panel_card");
        case Pnl::Card:
            return Get("panel_card");
        case Pnl::Paper:
            return Get("panel_paper");
        case Pnl::Glass:
            return Get("panel_glass");
        case Pnl::Header:
            return Plaque();
    }
    return {};
}

Sprite Button(Btn style, bool compact) {
    const Row& row = RowOf(style);
    if (compact) {
        if (Sprite sprite = Get(row.compact)) return sprite;
    }
    return Get(row.full, row.otherwise);
}

Color LabelOutline(Btn style) {
    const std::string_view outline = RowOf(style).outline;
    return outline.empty() ? Theme::Outline : Theme::Hex(outline);
}

Sprite Frame(int rarity) {
    const std::string n = std::to_string(std::clamp(rarity, 0, 5));
    const int style = G::HasSave() ? G::S().settings.frameStyle : 0;
    return Get(style == 1 ? "frame_a_r" + n : style == 2 ? "frame_c_r" + n : "", "frame_r" + n);
}

Sprite Tint(std::string_view tint) {
    return tint.empty() ? Sprite() : Get("panel_tint_" + std::string(tint));
}

std::string_view TintFor(const Color& c) {
    const float high = std::max({c.r, c.g, c.b}), range = high - std::min({c.r, c.g, c.b});
    if (high < 0.08f || range < 0.2f * high) return {};
    const float sixth = high == c.r   ? (c.g - c.b) / range + (c.g < c.b ? 6.f : 0.f)
                        : high == c.g ? (c.b - c.r) / range + 2
                                      : (c.r - c.g) / range + 4;
    const float hue = 60 * sixth;
    return hue < 18 || hue >= 330 ? "red" : hue < 62 ? "amber" : hue < 175 ? "teal" : hue < 252 ? "blue" : "purple";
}

Sprite Star(bool on) {
    Sprite sprite = Get(on ? "star_on" : "star_off");
    return sprite ? sprite : ProcSprites::Star(on);
}

Sprite Rating(bool on) {
    Sprite sprite = Get(on ? "lotus_on" : "lotus_off");
    return sprite ? sprite : Star(on);
}

}  // namespace Veltrane::UI::UISkin
