#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "core/Live.h"

// What a game server tells beside the answers to commands.
namespace Veltrane::Net {

// One of the worlds that the game runs in. A player has a character of their own in each.
struct ServerInfo {
    int id = 0;
    std::string name;
    Live::Text names;
    std::string state;  // "open", "full", "closed", "soon", "maintenance"
    std::string load;   // "mid", "high", "full"; anything else is light
    bool isNew = false;
    int64_t openAt = 0;

    bool Open() const { return state == "open"; }
    std::string DisplayName() const;
    std::string Standing() const;
    std::string Fullness() const;
};

struct ServerList {
    bool ok = false;
    bool choose = false;  // players may begin on any open server
    int recommended = 0;
    std::vector<ServerInfo> servers;

    int OpenCount() const;
    static std::optional<ServerList> Read(std::string_view json);
};

// A server as other answers name it.
struct ServerRef {
    int id = 0;
    std::string name;
    Live::Text names;

    static std::string Pick(const Live::Text& names, const std::string& plain);
    static std::optional<ServerRef> Read(std::string_view json);
};

// Where this device has characters.
struct SeatsAnswer {
    struct Seat {
        int server = 0;
        int64_t at = 0;
    };
    bool ok = false;
    std::vector<Seat> seats;

    static std::optional<SeatsAnswer> Read(std::string_view json);
};

// Why nobody may play for now.
struct ServerBlock {
    static constexpr std::string_view Maintenance = "maintenance", UpdateRequired = "update_required", Full = "full";

    std::string Kind;
    int64_t Until = 0;  // 0: unknown
    int Server = 0;
    std::string Message, MinVersion;
    int RetryAfter = 0;
    bool InSession = false;

    // Nothing when the answer is no such notice.
    static std::optional<ServerBlock> Read(int status, std::string_view body, const std::string& retryAfter,
                                           bool inSession);
};

// What every account call is answered.
struct AccountReply {
    struct TransferState {
        bool has = false;
        int64_t created = 0, used = 0, lockedUntil = 0;
    };
    struct PgsState {
        bool on = false, linked = false;
        int64_t at = 0;
    };

    bool ok = false;
    std::string err;
    int64_t wait = 0;
    std::string name;
    int stage = 0;
    std::string code;
    int64_t created = 0;
    std::string player;
    bool found = false, linked = false, on = false;
    int other = 0, devices = 0;
    TransferState transfer;
    std::shared_ptr<PgsState> pgs;  // null: not told
    ServerRef server;               // id 0: none

    int ServerId() const { return server.id; }
    static AccountReply Fail(std::string_view err);
    static std::optional<AccountReply> Read(std::string_view json);
};

}  // namespace Veltrane::Net
