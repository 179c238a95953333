#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "online/OnlineRecords.h"

// Chat messages that are shown as a card: the whole text is a tag with an id.
namespace Veltrane::Online {

std::string TagBody(std::string_view text, std::string_view open);  // empty unless the text is that tag

struct ClanPost {  // "[clan:" + sect id + "]"
    static std::string Encode(std::string_view clanId);
    static std::string Parse(std::string_view text);
    static std::optional<ClanInfo> Find(std::string_view text);
};

struct MasterPost {  // "[sd:" + player id + "]"
    static std::string Encode(std::string_view playerId);
    static std::string Parse(std::string_view text);
    static std::optional<MentorCard> Find(std::string_view text);
};

}  // namespace Veltrane::Online
