#pragma once

#include <string_view>

#include "meta/ProgressSystem.h"

// The "new" tag on the way into a feature that has just opened, until the player has been there once.
namespace Veltrane::UI::NewMarks {

struct Mark {
    std::string_view key;
    Feature feature;
};
inline constexpr Mark All[] = {
    {"nav0", Feature::Shop},        {"nav1", Feature::Equipment},   {"nav3", Feature::Artifacts},
    {"nav4", Feature::Cultivation}, {"dungeon", Feature::Dungeons}, {"arena", Feature::Arena},
    {"clan", Feature::Clan},        {"mini", Feature::MiniGames},   {"friend", Feature::Social},
    {"chat", Feature::Social},      {"sudo", Feature::SuDo},        {"veinmap", Feature::Veins},
    {"market", Feature::Market},    {"auction", Feature::Market}};

bool IsNew(std::string_view key, Feature f);
void See(std::string_view key);
void Visit(std::string_view key);  // counts once the feature is open
void SeeAll();                     // all that is open by now

}  // namespace Veltrane::UI::NewMarks
