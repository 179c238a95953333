#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>

#include "core/Names.h"
#include "engine/audio/SoundClip.h"

namespace Veltrane::UI {

// What the game shows and plays, by name: looked up once, misses included.
struct Art {
    static std::shared_ptr<SoundClip> Clip(std::string_view path);  // "Music/bgm_home"

    static void Forget();  // the misses, when more has come

private:
    static inline std::map<std::string, std::shared_ptr<SoundClip>, std::less<>> Clips;
};

}  // namespace Veltrane::UI
