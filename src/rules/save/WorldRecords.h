#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <vector>

#include "save/HeroRecords.h"

// The player among others: friends, mail, arena, veins, the cave dwelling and the market.
namespace Veltrane::Save {

// An answer of another player, decided and waiting for its time.
struct BotDue {
    std::string id;
    std::string who;
    int64_t due = 0;
    bool yes = false;
};

struct FriendState {
    std::string id;
    std::string name;
    std::string clan;
    int avatar = 0;
    int realmStep = 0;
    int64_t power = 0;
    bool giftSentToday = false;
    bool giftFromThem = false;
    bool giftClaimed = false;
    int64_t lastOnline = 0;
};

struct ChatMsg {
    std::string channel;
    std::string fromId;
    std::string fromName;
    int fromAvatar = 0;
    int fromRealm = 0;
    std::string text;
    int64_t time = 0;
};

struct MailItem {
    std::string id;
    std::string title;
    std::string body;
    std::string from;
    int64_t time = 0;
    RecordList<CurrencyEntry> rewards;
    bool read = false;
    bool claimed = false;
};

struct VeinHold {
    std::string node;
    int64_t since = 0;
    int64_t collected = 0;
    int64_t shieldUntil = 0;
    int64_t lostAt = 0;  // 0 while held
    int64_t raidChecked = 0;
    std::string lostTo;
};

struct VeinLog {
    int64_t time = 0;
    std::string node;
    std::string who;
    std::string whoId;
    int kind = 0;
    int avatar = 0;
    int realm = 0;
    int64_t power = 0;
    bool avenged = false;
    bool revengeTried = false;
};

struct ArenaDefense {
    std::string whoId;
    std::string who;
    int delta = 0;
    bool held = false;
    bool avenged = false;
    int64_t time = 0;
};

struct SeasonRecap {
    int season = 0;
    int points = 0;
    int wins = 0;
    int losses = 0;
    int best = 0;
};

struct ArenaState {
    int points = 1000;
    int wins = 0;
    int losses = 0;
    int used = 0;
    int season = 1;
    int bestPoints = 1000;
    int booked = 0;
    bool booking = false;
    int64_t seasonEnd = 0;
    int64_t defChecked = 0;
    RecordList<ArenaDefense> log;
    SeasonRecap recap;
};

struct DongPhuLog {
    int64_t time = 0;
    int64_t amount = 0;
    std::string whoId;
    std::string who;
    int kind = 0;
    int building = 0;
    bool avenged = false;
};

struct DongPhuState {
    int village = 1;
    std::array<int, 5> levels{};
    std::array<bool, 5> broken{};
    int shields = 0;
    int bet = 1;
    int guided = 0;
    bool intro = false;
    int64_t spinAt = 0;
    int64_t simAt = 0;
    int64_t seenAt = 0;
    std::string lastTarget;
    std::string adDay;
    int ads = 0;
    int attacksMade = 0;
    int raidsMade = 0;
    int spinsTotal = 0;
    int64_t gained = 0;
    int64_t lost = 0;
    RecordList<DongPhuLog> log;
    std::string pend;  // "attack", "raid" or empty
    int pendBet = 0;
    std::vector<std::string> pendTargets;
    std::vector<int64_t> pendCaches;
};

struct AuctionWin {
    std::string name;
    std::string currency;
    int64_t price = 0;
    int64_t time = 0;
    int rarity = 0;
};

struct Consignment {
    std::shared_ptr<GearItem> item;
    int64_t session = 0;
    int64_t start = 0;
    int64_t placed = 0;
};

// A lot of the auction session that the player has entered.
struct LotState {
    std::string kind;
    std::string id;
    int uid = 0;  // of the player's own gear
    int64_t amount = 0;
    int rarity = 0;
    bool s = false;
    std::string currency;
    int64_t start = 0;
    int64_t worth = 0;
};

struct MarketState {
    std::string day;
    int refreshes = 0;
    int stockSeed = 0;
    int boughtMask = 0;
    int64_t session = -1;
    int settled = 0;
    int roomSeed = 0;
    RecordList<AuctionWin> wins;
    std::string tuviDay;
    int64_t tuviSession = 0;
    int winsTotal = 0;
    RecordList<Consignment> consigned;
    RecordList<LotState> lots;
};

}  // namespace Veltrane::Save
