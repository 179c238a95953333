#pragma once

#include <string>
#include <string_view>

#include "engine/base/Color.h"
#include "meta/InventorySystem.h"

namespace Veltrane::Meta {

// How the hero looks: the set that four or more worn pieces belong to, or the look that the player has pinned.
// Pictures and clips are answered by name; an empty name means that there is none.
struct Outfits {
    static constexpr int PiecesForLook = 4;
    static constexpr std::string_view Base = "default";  // the plain look

    static std::string Current();
    static bool Unlocked(std::string_view setId);
    static std::string Auto();
    static std::string Track();  // the set whose look was unlocked just now
    static void Pin(std::string_view setId);

    static bool Female();
    static bool FemaleArt();
    static std::string Prefix(bool female);
    static std::string AnimId(std::string_view setId = {});          // of the current outfit when none is named
    static std::string AnimIdFor(bool female, std::string_view id);  // empty: show the still picture instead
    static std::string HeroStill(std::string_view name);
    static std::string Seated();  // still, in meditation
    static std::string HeroClip(std::string_view id);
    static std::string Painting(std::string_view path);
    static std::string RealmClip(int realm);
    static std::string Avatar(std::string_view setId = {});
    static std::string AvatarFor(bool female, std::string_view id);
    static std::string Still(std::string_view setId = {});
    static std::string StillFor(bool female, std::string_view id);

    static GearPtr Weapon();
    static int WeaponRarity();  // -1 without one
    static Color SlashTint();
    static std::string Flourish(std::string_view setId);
    static bool FlourishOpaque(std::string_view vfxId);
};

}  // namespace Veltrane::Meta
