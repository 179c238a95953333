#include "meta/HeroLoadout.h"

#include <algorithm>
#include <charconv>

namespace Veltrane::Meta {
namespace {
bool HasValue(std::string_view entry, std::string_view key) {
    return entry.size() > key.size() && entry.starts_with(key) && entry[key.size()] == '=';
}
}  // namespace

bool HeroLoadout::HasKey(std::string_view key) const {
    return std::ranges::any_of(Keys, [&](const std::string& entry) { return entry == key || HasValue(entry, key); });
}

float HeroLoadout::KeyValue(std::string_view key) const {
    for (const std::string& entry : Keys) {
        if (!HasValue(entry, key)) continue;
        float value = 0;
        std::from_chars(entry.data() + key.size() + 1, entry.data() + entry.size(), value);
        return value;
    }
    return std::ranges::find(Keys, key) != Keys.end() ? 1.f : 0.f;
}

}  // namespace Veltrane::Meta
