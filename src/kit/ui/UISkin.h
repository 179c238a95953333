#pragma once

#include <string_view>

#include "ui/UIKit.h"

// Painted art for the kit, "Art/UIKit/" and an id. All of it is optional: without a sprite the kit draws its own.
namespace Veltrane::UI::UISkin {

inline bool Enabled = true;

Sprite Get(std::string_view id);

inline Sprite Toast() {
    return Get("toast");
}
inline Sprite StartButton() {
    return Get("btn_start");
}
inline Sprite Close() {
    return Get("btn_close");
}
inline Sprite Back() {
    return Get("btn_back");
}
inline Sprite Badge() {
    return Get("badge");
}
inline Sprite Popup() {
    return Get("panel_popup");
}
inline Sprite Ribbon() {
    return Get("header_ribbon");
}
inline Sprite Plaque() {
    return Get("header_plaque");
}
inline Sprite BarFrame() {
    return Get("bar_frame");
}
inline Sprite Capsule() {
    return Get("capsule");
}
inline Sprite SideFrame() {
    return Get("side_frame");
}
inline Sprite AvatarRing() {
    return Get("avatar_ring");
}
inline Sprite Divider() {
    return Get("divider");
}
inline Sprite NavBar() {
    return Get("nav_bar");
}
inline Sprite NavCenter() {
    return Get("nav_center");
}
inline Sprite NavGlow() {
    return Get("nav_tab_glow");
}
inline Sprite PowerPlaque() {
    return Get("power_plaque");
}
inline Sprite FrameOnly() {
    return Get("panel_frame");
}
inline Sprite MaskShape() {
    return Get("panel_mask");
}
inline Sprite InputField() {
    return Get("input_field");
}

Sprite Panel(Pnl style);
Sprite Button(Btn style, bool compact = false);
Color LabelOutline(Btn style);
Sprite Frame(int rarity);
Sprite Tint(std::string_view tint);
std::string_view TintFor(const Color& color);  // "red", "amber", "teal", "blue", "purple" or nothing
Sprite Star(bool on);                          // always there, as the next
Sprite Rating(bool on);

}  // namespace Veltrane::UI::UISkin
