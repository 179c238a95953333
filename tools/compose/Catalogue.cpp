#include "Catalogue.h"

#include "Ambience.h"
#include "Effects.h"
#include "Music.h"

namespace Veltrane::Compose {

std::string Work::File(size_t i) const {
    constexpr const char* folders[] = {"Audio/Music/", "Audio/Ambience/", "Audio/Sfx/"};
    return folders[kind] + names[i] + ".ogg";
}

std::vector<Work> Catalogue() {
    std::vector<Work> out;
    for (const Piece& piece : Pieces()) {
        std::vector<std::string> names{"bgm_" + piece.name};
        if (!piece.sections[0].layer.empty()) names.push_back(names[0] + "_int");
        out.push_back({Work::MusicKind, names, [piece] { return Perform(piece); }, Faults(piece)});
    }
    for (const Compose::Ambience& place : Ambiences())
        out.push_back({Work::AmbienceKind, {"amb_" + place.name}, [place] { return std::vector{Perform(place)}; }, {}});
    for (const Recipe& recipe : Recipes())
        out.push_back(
            {Work::EffectKind, {"sfx_" + recipe.name}, [recipe] { return std::vector{Perform(recipe)}; }, {}});
    return out;
}

}  // namespace Veltrane::Compose
