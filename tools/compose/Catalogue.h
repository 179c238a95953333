// Everything that the game can play, under the names of its files.
#pragma once
#include <filesystem>
#include <string>

#include "Dsp.h"

namespace Veltrane::Compose {

struct Work {
    enum Kind { MusicKind, AmbienceKind, EffectKind } kind;
    std::vector<std::string> names;  // one file each; the second one is the layer of the first
    std::function<std::vector<Stereo>()> make;
    std::vector<std::string> faults;  // of its score

    std::string File(size_t i = 0) const;  // "Audio/Music/bgm_home.ogg"
};
std::vector<Work> Catalogue();

}  // namespace Veltrane::Compose
