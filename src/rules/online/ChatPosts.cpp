#include "online/ChatPosts.h"

#include "core/G.h"
#include "online/LocalOnlineService.h"

namespace Veltrane::Online {

std::string TagBody(std::string_view text, std::string_view open) {
    if (text.size() <= open.size() + 1 || !text.starts_with(open) || !text.ends_with("]")) return {};
    return std::string(text.substr(open.size(), text.size() - open.size() - 1));
}

std::string ClanPost::Encode(std::string_view clanId) {
    return "[clan:" + std::string(clanId) + "]";
}
std::string ClanPost::Parse(std::string_view text) {
    return TagBody(text, "[clan:");
}

std::optional<ClanInfo> ClanPost::Find(std::string_view text) {
    std::string id = Parse(text);
    if (id.empty() || !G::Online) return {};
    for (const ClanInfo& clan : G::Online->SearchClans(id))
        if (clan.Id == id) return clan;
    return {};
}

std::string MasterPost::Encode(std::string_view playerId) {
    return "[sd:" + std::string(playerId) + "]";
}
std::string MasterPost::Parse(std::string_view text) {
    return TagBody(text, "[sd:");
}

std::optional<MentorCard> MasterPost::Find(std::string_view text) {
    std::string id = Parse(text);
    return id.empty() || !G::Online ? std::nullopt : G::Online->MentorCardOf(id);
}

}  // namespace Veltrane::Online
