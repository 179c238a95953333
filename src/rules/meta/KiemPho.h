#pragma once

#include <vector>

#include "data/CombatDefs.h"

namespace Veltrane::Meta {

// The sword codex: which skill sets are open, and which were never shown to the player.
struct KiemPho {
    static int Stage();
    static bool IsOpen(const SkillSetDef& s) { return Stage() >= s.unlock; }
    static std::vector<const SkillSetDef*> Ordered();
    static int OpenCount();
    static const SkillSetDef* Next();
    static bool FirstOfDao(const SkillSetDef& s);
    static void Migrate();
    static bool Announce(const SkillSetDef& s);
};

}  // namespace Veltrane::Meta
