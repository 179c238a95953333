#pragma once

#include <initializer_list>
#include <string>
#include <string_view>
#include <utility>

#include "core/Names.h"

// Rules for everything that players type: cleaning, comparing, masking, names. Lengths count UTF-16 units.
namespace Veltrane::Online::OnlineText {

inline constexpr int MaxChat = 100;

std::string Fold(std::string_view s);  // lower case without accents: "Đạo Hữu" -> "dao huu"
bool Contains(std::string_view haystack, std::string_view needle);
// Puts each value wherever its placeholder stands, one after the other.
std::string Filled(std::string text, std::initializer_list<std::pair<std::string_view, std::string>> values);
std::string Clean(std::string_view s, int max);
std::string MaskProfanity(std::string_view s);
bool HasProfanity(std::string_view s);
std::string Displayable(std::string_view s);                        // phone emoji as words that the font has
std::string ValidateName(std::string_view name, int min, int max);  // the message to show; empty when valid

}  // namespace Veltrane::Online::OnlineText
