#pragma once

#include <array>
#include <string>
#include <string_view>
#include <vector>

#include "core/Names.h"

// Small pictures inside chat lines, written as ":fire:".
namespace Veltrane::Online::Emoji {

inline constexpr std::array<std::string_view, 32> Ids{
    "e_smile", "e_grin",    "e_joy",   "e_wink",   "e_love",  "e_cool",  "e_think",  "e_wow",
    "e_cry",   "e_sob",     "e_angry", "e_sleep",  "e_sweat", "e_blush", "e_tongue", "e_skull",
    "e_clap",  "e_up",      "e_down",  "e_okhand", "e_fist",  "e_pray",  "e_heart",  "e_broken",
    "e_fire",  "e_hundred", "e_star",  "e_sword",  "e_gem",   "e_gourd", "e_lotus",  "e_pill"};

std::string Code(std::string_view id);
void Use(std::string id);
std::vector<std::string> Ordered();  // for the picker: recently used first
bool Known(std::string_view name);
std::string Rich(std::string_view text);  // typed text stays literal, known codes become sprites

}  // namespace Veltrane::Online::Emoji
