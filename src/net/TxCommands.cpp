#include "net/TxCommands.h"

#include <algorithm>
#include <iterator>
#include <limits>
#include <unordered_map>

#include "core/G.h"
#include "meta/InventorySystem.h"
#include "net/CommandFamilies.h"

namespace Veltrane::Net {

const CommandTable& TxCommands::All() {
    static const CommandTable all = [] {
        CommandTable table;
        for (auto family : CommandFamilies) std::ranges::copy(family(), std::back_inserter(table));
        return table;
    }();
    return all;
}

const Command* TxCommands::Find(std::string_view name) {
    static const auto byName = [] {
        std::unordered_map<std::string_view, const Command*> index;
        for (const Command& command : All()) index.emplace(command.name, &command);
        return index;
    }();
    auto found = byName.find(name);
    return found == byName.end() ? nullptr : found->second;
}

std::shared_ptr<GearItem> TxCommands::Item(const TxArgs& args) {
    auto item = G::Inv->Find(args.Int("uid", 1, std::numeric_limits<int>::max()));
    if (!item) throw TxFail("no_item");
    return item;
}

}  // namespace Veltrane::Net
