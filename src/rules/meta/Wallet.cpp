#include "meta/Wallet.h"

#include <algorithm>

#include "core/Events.h"
#include "core/G.h"
#include "engine/base/Numbers.h"
#include "meta/CultivationSystem.h"
#include "meta/Lists.h"
#include "meta/ProgressSystem.h"
#include "save/SaveManager.h"

namespace Veltrane::Meta {

int64_t Wallet::Get(std::string_view id) const {
    if (id == "energy" && G::Progress) G::Progress->RegenEnergy();
    auto entry = FindId(G::S().wallet, id);
    return entry ? int64_t(entry->amount) : 0;
}

std::shared_ptr<WalletEntry> Wallet::Entry(std::string_view id) const {
    auto& wallet = G::S().wallet;
    if (auto entry = FindId(wallet, id)) return entry;
    return wallet.emplace_back(std::make_shared<WalletEntry>(WalletEntry{std::string(id), 0}));
}

void Wallet::Add(std::string_view id, int64_t amount) {
    if (amount == 0) return;
    if (id == "tuvi") {
        G::Cult->AddTuVi(double(amount));
        return;
    }
    if (id == "energy" && G::Progress) G::Progress->RegenEnergy();
    auto entry = Entry(id);
    int64_t sum = 0;
    if (__builtin_add_overflow(int64_t(entry->amount), amount, &sum)) sum = std::numeric_limits<int64_t>::max();
    entry->amount = std::max<int64_t>(0, sum);
    G::Save();
    Events::RaiseWallet();
}

bool Wallet::Spend(std::string_view id, int64_t amount) {
    if (amount <= 0) return true;
    int64_t held = Get(id);
    if (held < amount) return false;
    Entry(id)->amount = held - amount;
    if (id == "gem") Events::Track("spendGem", ToInt(double(amount)));
    G::Save();
    if (id == "gem") G::SaveMgr->Urgent();
    Events::RaiseWallet();
    return true;
}

bool Wallet::TrySpend(std::string_view id, int64_t amount) {
    if (Spend(id, amount)) return true;
    Events::NeedMore(std::string(id), amount);
    return false;
}

}  // namespace Veltrane::Meta
