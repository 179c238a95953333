#pragma once

#include <cstdint>
#include <memory>
#include <string_view>

#include "save/PlayerSave.h"

namespace Veltrane::Meta {

// The player's currencies. Amounts never fall below 0; nothing caps them.
class Wallet {
public:
    int64_t Get(std::string_view id) const;
    std::shared_ptr<WalletEntry> Entry(std::string_view id) const;  // made when missing
    void Add(std::string_view id, int64_t amount);
    bool Has(std::string_view id, int64_t amount) const { return Get(id) >= amount; }
    bool Spend(std::string_view id, int64_t amount);
    bool TrySpend(std::string_view id, int64_t amount);  // also announces a shortage
};

}  // namespace Veltrane::Meta
