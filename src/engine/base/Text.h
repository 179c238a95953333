#pragma once

#include <string>
#include <string_view>

// UTF-8 texts whose lengths, cuts, order and hashes count UTF-16 units, as stored games and peers do.
namespace Veltrane::Engine::Utf {

std::u16string ToUtf16(std::string_view text);  // what is not UTF-8 becomes U+FFFD
std::string ToUtf8(std::u16string_view text);   // half a surrogate pair becomes U+FFFD

int Length(std::string_view text);
// At most `units` units from the start; never half a character.
std::string Cut(std::string_view text, int units);
// Without the white space, of any script, at both ends.
std::string Trim(std::string_view text);
// Below 0, 0 or above 0, unit by unit.
int Compare(std::string_view a, std::string_view b);

// Language by its tag, such as "vi"; accents keep their place.
std::string Upper(std::string_view text, const char* language = "");
std::string Lower(std::string_view text, const char* language = "");
// One code for each accented letter where there is one.
std::string Compose(std::string_view text);

}  // namespace Veltrane::Engine::Utf
