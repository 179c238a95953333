#pragma once

#include <string>
#include <string_view>
#include <unordered_map>
#include <unordered_set>

#include "core/Loc.h"

namespace Veltrane::Battle {

// Keeps the texts that the events of a battle point to.
class TextPool {
public:
    std::string_view Keep(std::string_view text) {
        auto known = _texts.find(text);
        return known != _texts.end() ? *known : *_texts.emplace(text).first;
    }

    // The translation of a text of the code: worked out once.
    std::string_view Translated(std::string_view vi) {
        auto [entry, isNew] = _translations.try_emplace(vi);
        if (isNew) entry->second = Keep(Loc::T(vi));
        return entry->second;
    }

private:
    struct Hash {
        using is_transparent = void;
        size_t operator()(std::string_view text) const { return std::hash<std::string_view>()(text); }
    };
    std::unordered_set<std::string, Hash, std::equal_to<>> _texts;
    std::unordered_map<std::string_view, std::string_view> _translations;
};

}  // namespace Veltrane::Battle
