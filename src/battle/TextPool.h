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
    std::string_view Keep(std::string text) { return *_texts.insert(std::move(text)).first; }

    // The translation of a text of the code: worked out once.
    std::string_view Translated(std::string_view vi) {
        auto [entry, isNew] = _translations.try_emplace(vi);
        if (isNew) entry->second = Keep(Loc::T(vi));
        return entry->second;
    }

private:
    std::unordered_set<std::string> _texts;
    std::unordered_map<std::string_view, std::string_view> _translations;
};

}  // namespace Veltrane::Battle
