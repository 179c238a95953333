#include "online/Emoji.h"

#include <algorithm>

#include "core/G.h"
#include "meta/Lists.h"
#include "save/PlayerSave.h"

namespace Veltrane::Online::Emoji {

std::string Code(std::string_view id) {
    return ":" + std::string(id.substr(std::min<size_t>(2, id.size()))) + ":";
}

void Use(std::string id) {
    auto& recent = G::S().recentEmoji;
    std::erase(recent, id);
    recent.insert(recent.begin(), std::move(id));
    if (recent.size() > 12) recent.resize(12);
}

std::vector<std::string> Ordered() {
    std::vector<std::string> ids;
    auto add = [&ids](std::string_view id) {
        if (Contains(Ids, id) && !Contains(ids, id)) ids.emplace_back(id);
    };
    for (const std::string& id : G::S().recentEmoji) add(id);
    for (std::string_view id : Ids) add(id);
    return ids;
}

bool Known(std::string_view name) {
    return std::ranges::any_of(Ids, [name](std::string_view id) { return id.substr(2) == name; });
}

// Removing a tag can make another out of what stood around it, so it goes on until none is left.
static std::string WithoutTags(std::string text) {
    for (bool found = true; found;) {
        found = false;
        for (std::string_view tag : {"<noparse>", "</noparse>"}) {
            for (size_t at; (at = text.find(tag)) != std::string::npos; found = true) text.erase(at, tag.size());
        }
    }
    return text;
}

std::string Rich(std::string_view typed) {
    std::string text = WithoutTags(std::string(typed)), rich;
    size_t from = 0;
    auto addLiteral = [&](size_t to) {
        if (to > from) rich += "<noparse>" + text.substr(from, to - from) + "</noparse>";
    };
    for (size_t open = text.find(':'); open != std::string::npos; open = text.find(':', open)) {
        size_t close = text.find(':', open + 1);
        if (close == std::string::npos) break;
        std::string name = text.substr(open + 1, close - open - 1);
        if (!Known(name)) {
            open++;
            continue;
        }
        addLiteral(open);
        rich += "<sprite name=\"e_" + name + "\">";
        open = from = close + 1;
    }
    addLiteral(text.size());
    return rich;
}

}  // namespace Veltrane::Online::Emoji
