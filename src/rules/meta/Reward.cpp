#include "meta/Reward.h"

#include "core/G.h"
#include "core/TimeUtil.h"
#include "meta/Wallet.h"

namespace Veltrane::Meta {

Reward& Reward::Add(std::string_view id, int64_t amount) {
    if (amount <= 0) return *this;
    for (auto& [held, sum] : Currencies) {
        if (held != id) continue;
        sum += amount;
        return *this;
    }
    Currencies.emplace_back(id, amount);
    return *this;
}

Reward& Reward::Add(const Reward& more) {
    for (const auto& [id, amount] : more.Currencies) Add(id, amount);
    return *this;
}

int64_t Reward::Amount(std::string_view id) const {
    for (const auto& [held, sum] : Currencies)
        if (held == id) return sum;
    return 0;
}

void Reward::Grant() const {
    for (const auto& [id, amount] : Currencies) G::Wallet->Add(id, amount);
}

RecordList<CurrencyEntry> Attached(const Reward& reward) {
    RecordList<CurrencyEntry> entries;
    for (const auto& [id, amount] : reward.Currencies)
        entries.push_back(std::make_shared<CurrencyEntry>(CurrencyEntry{id, amount}));
    return entries;
}

std::shared_ptr<MailItem> NewLetter(MailItem text, const Reward& gift) {
    text.time = TimeUtil::NowUnix();
    text.rewards = Attached(gift);
    return std::make_shared<MailItem>(std::move(text));
}

}  // namespace Veltrane::Meta
