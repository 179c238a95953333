#include <algorithm>
#include <charconv>

#include "core/G.h"
#include "data/GameData.h"
#include "meta/Lists.h"
#include "net/CommandFamilies.h"

namespace Veltrane::Net::TxCommands {

namespace {

using MailPtr = std::shared_ptr<MailItem>;

MailPtr Mail(const TxArgs& args) {
    return Known("id", FindId(G::S().mail, args.Str("id", 64)));
}

void Open(const MailPtr& mail, Reward& into) {
    for (const auto& entry : mail->rewards) into.Add(entry->id, entry->amount);
    mail->claimed = true;
}

Reward ClaimMail(const TxArgs& args) {
    MailPtr mail = Mail(args);
    mail->read = true;
    G::Save();
    Allow(!mail->claimed && !mail->rewards.empty());
    Reward reward;
    Open(mail, reward);
    reward.Grant();
    return reward;
}

Reward ClaimAll() {
    Reward total;
    for (const MailPtr& mail : G::S().mail) {
        mail->read = true;
        if (!mail->claimed) Open(mail, total);
    }
    total.Grant();
    return total;
}

CountOut Clean() {
    auto finished = [](const MailPtr& mail) { return mail->read && (mail->claimed || mail->rewards.empty()); };
    return {int(std::erase_if(G::S().mail, finished))};
}

// Each entry is a currency, a colon and an amount.
Reward CodeRewards(const TxArgs& args) {
    Reward total;
    for (const std::string& entry : args.Strs("rewards", 8)) {
        size_t colon = entry.rfind(':');
        if (colon == std::string::npos || colon == 0) TxArgs::Bad("rewards");
        std::string id = entry.substr(0, colon), digits = entry.substr(colon + 1);
        int64_t amount = 0;
        auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), amount);
        bool whole = error == std::errc() && end == digits.data() + digits.size() && digits[0] != '-';
        if (!whole || amount < 1 || amount > 1000000000000 || !G::Data->Currencies.Find(id)) TxArgs::Bad("rewards");
        total.Add(id, amount);
    }
    if (total.IsEmpty()) TxArgs::Bad("rewards");
    return total;
}

Reward UseGiftCode(const TxArgs& args) {
    if (!HostChecked) throw TxFail("code_offline");
    std::string used = "net.gift." + args.Str("group", 24);
    if (G::S().HasFlag(used)) throw TxFail("code_used");
    int stage = args.Int("minStage", 0, 100000);
    if (G::S().stageCleared < stage) throw TxFail("code_stage:" + std::to_string(stage));
    Reward reward = CodeRewards(args);
    reward.Grant();
    G::S().SetFlag(used);
    return reward;
}

}  // namespace

CommandTable MailCommands() {
    return {
        {"mail_read", "id", nullptr, [](const TxArgs& args) { Mail(args)->read = true; }},
        {"mail_claim", "id", nullptr, ClaimMail},
        {"mail_claim_all", "", nullptr, ClaimAll},
        {"mail_clean", "", nullptr, Clean},
        {"giftcode", "group minStage rewards", nullptr, UseGiftCode},
    };
}

}  // namespace Veltrane::Net::TxCommands
