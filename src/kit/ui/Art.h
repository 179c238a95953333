#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "core/Names.h"
#include "engine/audio/SoundClip.h"
#include "engine/base/Sequence.h"
#include "engine/render/Sprite.h"

namespace Veltrane::UI {

// What the game shows and plays, by name. A downloaded fix comes before what is built in, and that before other
// downloads.
struct Art {
    // A path below "Art/", such as "VFX/shock_ring", or a bare name that is looked for in the usual folders.
    static Sprite Get(std::string_view name);
    static std::shared_ptr<SoundClip> Clip(std::string_view path);  // "Music/bgm_home"

    static Sprite Gear(std::string_view icon) { return Get("Icons/Gear/" + std::string(icon)); }
    static Sprite Perk(std::string_view icon) { return Get("Icons/Perks/" + std::string(icon)); }
    static Sprite Currency(std::string_view id) { return Get("Icons/Items/cur_" + std::string(id)); }
    static Sprite UIIcon(std::string_view id) { return Get("Icons/UI/" + std::string(id)); }
    static Sprite Artifact(std::string_view id) { return Get("Icons/Artifacts/art_" + std::string(id)); }
    static Sprite Pet(std::string_view id) { return Get("Pets/pet_" + std::string(id)); }

    // The whole path. Sets `waits` when a fix for it is still on its way.
    static Sprite Load(const std::string& path, bool& waits);
    static Sequence Warm(std::vector<std::string> folders);  // one folder a frame
    static void Forget();                                    // the pictures that were missing, when more has come

private:
    static inline std::map<std::string, Sprite, std::less<>> Cache;
    static inline std::map<std::string, std::shared_ptr<SoundClip>, std::less<>> Clips;
    static inline int _epoch = 0;
};

}  // namespace Veltrane::UI
