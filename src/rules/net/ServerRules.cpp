#include "net/ServerRules.h"

#include <algorithm>

#include "core/Loc.h"

namespace Veltrane::Net {

bool ServerRules::CanEnter(const ServerList* list, const ServerInfo* server, bool played) {
    if (!server || server->state == "maintenance" || server->state == "soon") return false;
    return played || (server->Open() && list && list->choose);
}

std::string ServerRules::Word(const ServerInfo* server, bool played, Tone& tone) {
    auto say = [&tone](Tone how, std::string_view word) {
        tone = how;
        return Loc::T(word);
    };
    const std::string state = server ? server->state : "";
    if (state == "maintenance") return say(Tone::Bad, "Bảo trì");
    if (state == "soon") return say(Tone::Busy, "Sắp mở");
    if (state == "full") return played ? say(Tone::Busy, "Đông") : say(Tone::Bad, "Đầy");
    if (state == "closed") {
        tone = played ? Tone::Good : Tone::Busy;
        return played ? Loc::T("Tốt") : Loc::T("Đóng", "server");
    }
    tone = Tone::Unknown;
    if (state != "open") return "";
    if (server->load == "full") return say(Tone::Bad, "Đầy");
    if (server->load == "high") return say(Tone::Busy, "Đông");
    return say(Tone::Good, server->load == "mid" ? "Vừa" : "Tốt");
}

Color ServerRules::Colour(Tone tone) {
    switch (tone) {
        case Tone::Good:
            return Color::Rgb(0x52E07A);
        case Tone::Busy:
            return Color::Rgb(0xFFC83D);
        case Tone::Bad:
            return Color::Rgb(0xFF6B5E);
        case Tone::Unknown:
            break;
    }
    return Color::Rgb(0xA8B0C8);
}

const ServerInfo* ServerRules::Find(const ServerList* list, int id) {
    if (!list) return nullptr;
    auto found = std::ranges::find(list->servers, id, &ServerInfo::id);
    return found == list->servers.end() ? nullptr : &*found;
}

}  // namespace Veltrane::Net
