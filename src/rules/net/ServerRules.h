#pragma once

#include <string>

#include "engine/base/Color.h"
#include "net/ServerRecords.h"

namespace Veltrane::Net {

// Who may enter which server, and how it looks beside its name.
struct ServerRules {
    enum class Tone { Unknown, Good, Busy, Bad };

    static bool CanEnter(const ServerList* list, const ServerInfo* server, bool played);
    static std::string Word(const ServerInfo* server, bool played, Tone& tone);
    static Color Colour(Tone tone);
    static const ServerInfo* Find(const ServerList* list, int id);
};

}  // namespace Veltrane::Net
