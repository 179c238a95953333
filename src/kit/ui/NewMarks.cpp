#include "ui/NewMarks.h"

#include <algorithm>

#include "core/G.h"
#include "save/PlayerSave.h"

namespace Veltrane::UI::NewMarks {

static constexpr std::string_view initialised = "seen.init";

static std::string Flag(std::string_view key) {
    return "seen." + std::string(key);
}

void SeeAll() {
    if (!G::HasSave()) return;
    for (const Mark& mark : All) {
        if (G::Progress->IsUnlocked(mark.feature)) G::S().SetFlag(Flag(mark.key));
    }
    G::S().SetFlag(initialised);
}

// What a player had before there were marks is not new.
bool IsNew(std::string_view key, Feature f) {
    if (!G::HasSave() || !G::Progress || !G::Progress->IsUnlocked(f)) return false;
    if (!G::S().HasFlag(initialised)) SeeAll();
    return !G::S().HasFlag(Flag(key));
}

void See(std::string_view key) {
    if (!G::HasSave() || G::S().HasFlag(Flag(key))) return;
    G::S().SetFlag(Flag(key));
    G::Save();
}

void Visit(std::string_view key) {
    const Mark* mark = std::ranges::find(All, key, &Mark::key);
    if (mark == std::end(All) || G::Progress->IsUnlocked(mark->feature)) See(key);
}

}  // namespace Veltrane::UI::NewMarks
