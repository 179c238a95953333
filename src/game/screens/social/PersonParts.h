#pragma once

#include <string>
#include <string_view>

#include "online/PlayerSnapshot.h"
#include "ui/UIKit.h"

// What chat, friends, rankings and the profile all say and show of a person.
namespace Veltrane::UI::PersonParts {

std::string InRealmColor(std::string_view text, int realmStep);
std::string RealmAndSect(const PlayerSnapshot& p, std::string_view realm);
std::string Activity(const PlayerSnapshot& p);  // here now, or when last

void MayEndEarly(Label* words, float least);  // shrinks no further than that, in whatever language
void MakeButton(RectNode* face, UIKit::Action onTap);
Image* SectEmblem(RectOf parent, int emblem, float size);

}  // namespace Veltrane::UI::PersonParts
