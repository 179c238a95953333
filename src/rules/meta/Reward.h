#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "save/PlayerSave.h"

namespace Veltrane::Meta {

// What an action gives: currencies still to be granted, and gear and artifacts that are already the player's.
struct Reward {
    std::vector<std::pair<std::string, int64_t>> Currencies;
    RecordList<GearItem> Gear;
    std::vector<std::string> Artifacts;

    Reward& Add(std::string_view id, int64_t amount);
    Reward& Add(const Reward& more);  // its currencies
    int64_t Amount(std::string_view id) const;
    bool IsEmpty() const { return Currencies.empty() && Gear.empty() && Artifacts.empty(); }
    void Grant() const;
};

// The currencies as a letter carries them.
RecordList<CurrencyEntry> Attached(const Reward& reward);
// Written now, the currencies attached.
std::shared_ptr<MailItem> NewLetter(MailItem text, const Reward& gift);

}  // namespace Veltrane::Meta
