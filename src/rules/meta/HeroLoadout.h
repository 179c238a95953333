#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "core/Loc.h"
#include "data/StatBlock.h"

namespace Veltrane::Meta {

// All that a battle, a duel or a player card needs to know about a fighter.
struct HeroLoadout {
    StatBlock Stats;
    float Atk = 0;
    float Hp = 0;
    float Shield = 0;
    int64_t Power = 0;
    std::vector<std::string> Keys;           // "word" or "word=number"
    std::vector<std::string> DivineSets;     // skill sets whose divine form is open
    std::vector<std::string> StartPerkSets;  // one entry a perk that a run starts with
    std::vector<std::string> Artifacts;
    std::vector<int> ArtifactLevels;
    int RealmStep = 0;
    float RealmMul = 1;
    std::string Name = Loc::T("Kiếm Tu");
    int Avatar = 0;
    std::string Look;  // of other fighters; the player's comes from the outfit
    std::string Pet;
    int PetLevel = 1;
    int PetStar = 1;

    bool HasKey(std::string_view key) const;
    // The key's number, 1 for a bare key, 0 without it.
    float KeyValue(std::string_view key) const;
};

}  // namespace Veltrane::Meta
