#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "meta/PetSystem.h"
#include "meta/Reward.h"
#include "save/PlayerSave.h"

// What commands answer: plain records that carry what a screen shows. The state itself lies in the save.
namespace Veltrane::Net {

struct HelloOut {
    int64_t now = 0;
    std::string day, week;
    int64_t nextDay = 0;  // seconds to the next game day
    bool fresh = false;
};

struct GearOut {
    int uid = 0, level = 0, rarity = 0, stars = 0;
    int n = 0;  // steps done
};

struct CountOut {
    int n = 0;
};

struct IdsOut {
    std::vector<std::string> ids;
};

struct FlagOut {
    bool on = false;
};

struct TicketOut {
    std::string id;
    int seed = 0;
    float weak = 0;
    std::string helper;
    float helperMult = 0;
    int heroHash = 0;
    bool taken = false;  // a spirit vein fell without a fight
};

struct RewardOut {
    RecordList<CurrencyEntry> cur;
    std::vector<int> gear;
    std::vector<std::string> artifacts;
    int n = 0;

    static RewardOut Of(const Reward& reward);
    Reward ToReward() const;  // gear that the player does not hold is left out
};

struct FinishOut {
    bool won = false, complete = false, agreed = false, first = false;
    int stars = 0, kills = 0, steps = 0, parted = 0, delta = 0, pointsBefore = 0, pointsAfter = 0;
    double damage = 0, hpLeft = 0;
    int64_t gold = 0;
    float time = 0, score = 0;
    RewardOut reward;
};

struct AmountOut {
    int64_t amount = 0;
};

struct DigOut {
    int64_t pearls = 0, total = 0;
    bool done = false;
    std::vector<int64_t> all;
};

struct TuViOut {
    double tuvi = 0;
};

struct AuctionOut {
    int seed = 0;
};

struct AuctionLotOut {
    int won = 0;
    int64_t price = 0;
};

struct SpinOut {
    int kind = 0, bet = 0, spins = 0;
    int64_t pearls = 0;
    std::vector<int> reels;
};

struct StrikeOut {
    int64_t pearls = 0;
    bool blocked = false;
};

struct RoundOut {
    std::string id;
    bool success = false, record = false, widen = false, heart = false, rankUp = false, doubled = false;
    float score01 = 0, block = 0;
    int best = 0, step = 0, grade = 0;
    double lost = 0;
    RewardOut reward;
};

struct HatchLine {
    std::string id;
    bool isNew = false;
    int shards = 0, soul = 0;
};

struct HatchOut {
    std::vector<HatchLine> lines;

    static HatchOut Of(const std::vector<HatchResult>& pets);
    std::vector<HatchResult> ToResults() const;
};

struct QuestAllOut {
    RewardOut reward;
    int pts = 0, n = 0;
};

struct JourneyOut {
    RewardOut reward;
    std::vector<HatchLine> pets;
    int pts = 0, n = 0;

    static JourneyOut Of(const Reward& reward, const std::vector<HatchResult>& pets, int pts, int n);
    std::vector<HatchResult> PetResults() const;
};

struct ChestOut {
    std::vector<int> gear;
    std::string note;
};

// A record's JSON, compiled once for all senders.
template <class T>
struct ReplyForm {
    static std::string Write(const T& record);
    static T Read(std::string_view json);
};

}  // namespace Veltrane::Net
