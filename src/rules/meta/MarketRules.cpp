#include "meta/MarketRules.h"

#include <algorithm>

#include "core/G.h"
#include "core/Loc.h"
#include "data/GameData.h"
#include "engine/base/Numbers.h"
#include "meta/ShopSystem.h"

namespace Veltrane::Meta {

const std::array<MarketRules::Ware, 15> MarketRules::Pool{{{"forgeStone", "gold", 120, 10},
                                                           {"herb", "gold", 15, 8},
                                                           {"scroll", "gem", 12, 9},
                                                           {"herbRare", "gem", 3, 6},
                                                           {"ticket", "gem", 1, 6},
                                                           {"energy", "gem", 30, 7},
                                                           {"shardS", "gem", 5, 6},
                                                           {"spin", "gem", 10, 5},
                                                           {"veinStone", "gem", 5, 4},
                                                           {"arenaTicket", "gem", 2, 5},
                                                           {"breakPill", "gem", 1, 3},
                                                           {"duyen", "gem", 1, 2},
                                                           {"petFood", "gold", 60, 8},
                                                           {"egg", "gem", 1, 3},
                                                           {"petSoul", "gem", 10, 4}}};

const std::array<std::string, 3>& MarketRules::ConsignTierNames() {
    static const std::array<std::string, 3> names{Loc::T("Bán nhanh"), Loc::T("Vừa phải"), Loc::T("Giá cao")};
    return names;
}

float MarketRules::GemValue(std::string_view id) {
    static constexpr std::pair<std::string_view, float> values[]{
        {"duyen", 400},      {"breakPill", 120}, {"egg", 110},      {"ticket", 40},       {"veinStone", 20},
        {"arenaTicket", 20}, {"shardS", 15},     {"herbRare", 8},   {"spin", 4},          {"petSoul", 4},
        {"scroll", 3},       {"energy", 2},      {"petFood", 0.5f}, {"forgeStone", 0.25f}};
    if (id == "gold") return 1 / GoldPerGem();
    for (auto [known, value] : values)
        if (known == id) return value;
    return 1;
}

float MarketRules::GoldPerGem() {
    if (!G::Data || !G::Shop || G::Data->Meta.shop.goldPacks.empty()) return 100;
    const GoldPackDef& pack = G::Data->Meta.shop.goldPacks[0];
    return pack.gems == 0 ? 100 : std::max(1.f, float(G::Shop->GoldPackAmount(pack, false)) / float(pack.gems));
}

int64_t MarketRules::Nice(double v) {
    if (!(v >= 1)) return 1;
    if (v < 100) return ToLong(RoundEven(v));
    double unit = 10;
    while (v / unit >= 100 && unit < 1e18) unit *= 10;
    return ToLong(unit * RoundEven(v / unit));
}

}  // namespace Veltrane::Meta
