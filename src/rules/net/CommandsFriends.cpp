#include "core/G.h"
#include "meta/Lists.h"
#include "meta/ProgressSystem.h"
#include "net/CommandFamilies.h"
#include "online/LocalOnlineService.h"
#include "online/WorshipRules.h"

namespace Veltrane::Net::TxCommands {

namespace {

void RequestFriend(const TxArgs& args) {
    std::string id = Who(args);
    Allow(G::Progress->IsUnlocked(Feature::Social) && World().SendFriendRequest(id));
}

void AnswerRequest(const TxArgs& args) {
    std::string id = Who(args);
    Allow(FindId(G::S().friendRequests, id) != nullptr);
    World().AcceptFriend(id, args.Bool("accept"));
}

void RemoveFriend(const TxArgs& args) {
    std::string id = Who(args);
    Allow(World().IsFriend(id));
    World().RemoveFriend(id);
}

CountOut SendGifts(const TxArgs& args) {
    CountOut sent;
    if (!args.Bool("all", false)) {
        sent.n = World().SendGift(Who(args));
    } else {
        for (const PlayerPtr& player : World().Friends())
            if (!World().GiftSentTo(player->Id)) sent.n += World().SendGift(player->Id);
    }
    Allow(sent.n > 0);
    return sent;
}

Reward Worship(const TxArgs& args) {
    return Granted(WorshipRules::Claim(Board(args.Int("board", 0, 3))));
}

}  // namespace

CommandTable FriendCommands() {
    return {
        {"friend_request", "id", nullptr, RequestFriend},
        {"friend_answer", "id accept", nullptr, AnswerRequest},
        {"friend_remove", "id", nullptr, RemoveFriend},
        {"friend_gift", "all id", nullptr, SendGifts},
        {"friend_claim", "", nullptr, [] { return AmountOut{World().ClaimGifts()}; }},
        {"worship", "board", nullptr, Worship},
    };
}

}  // namespace Veltrane::Net::TxCommands
