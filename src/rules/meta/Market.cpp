#include "meta/Market.h"

#include <algorithm>
#include <cmath>

#include "core/DetMath.h"
#include "core/Events.h"
#include "core/Fmt.h"
#include "core/G.h"
#include "core/Loc.h"
#include "core/TimeUtil.h"
#include "engine/base/Numbers.h"
#include "meta/AuctionRules.h"
#include "meta/GearPresets.h"
#include "meta/Lists.h"
#include "meta/SubtractiveRng.h"
#include "meta/Wallet.h"
#include "online/LocalOnlineService.h"
#include "online/OnlineHash.h"

namespace Veltrane::Meta {

static void Announce() {
    G::Save();
    Events::RaiseSocial();
}

MarketState& Market::S() {
    return G::S().market;
}

void Market::Roll() {
    std::string today = TimeUtil::DayKey();
    if (S().day == today) return;
    S().day = today;
    S().refreshes = S().boughtMask = S().stockSeed = 0;
}

static MarketRules::Ware TakeWare(std::vector<MarketRules::Ware>& pool, SubtractiveRng& rng) {
    int total = 0;
    for (const auto& ware : pool) total += ware.Weight;
    int at = rng.Next(total);
    auto taken = pool.begin();
    while (at >= taken->Weight) at -= (taken++)->Weight;
    MarketRules::Ware ware = *taken;
    pool.erase(taken);
    return ware;
}

std::vector<StockSlot> Market::Stock() {
    Roll();
    uint32_t seed =
        OnlineHash::Hash(OnlineHash::Fnv(G::S().playerId), OnlineHash::Fnv(S().day), uint32_t(S().stockSeed + 31328));
    SubtractiveRng rng(int(seed & 0x7FFFFFFF));
    std::vector<MarketRules::Ware> pool(MarketRules::Pool.begin(), MarketRules::Pool.end());
    std::vector<StockSlot> stock(MarketRules::Slots);
    for (StockSlot& slot : stock) slot.Ware = TakeWare(pool, rng);
    for (int i = 0; StockSlot & slot : stock) {
        float worth = MarketRules::GemValue(slot.Ware.Id) * float(slot.Ware.Amount);
        if (slot.Ware.Currency == "gold") worth *= MarketRules::GoldPerGem();
        if (rng.NextDouble() < 0.28) slot.Discount = rng.NextDouble() < 0.4 ? 30 : 20;
        slot.Index = i++;
        slot.Full = MarketRules::Nice(worth);
        slot.Price = MarketRules::Nice(worth * float(100 - slot.Discount) / 100);
        slot.Bought = S().boughtMask >> slot.Index & 1;
    }
    return stock;
}

bool Market::BuyStock(int index, std::string_view wareId, int64_t price) {
    std::vector<StockSlot> stock = Stock();
    if (index < 0 || index >= int(stock.size())) return false;
    const StockSlot& slot = stock[index];
    if ((!wareId.empty() && wareId != slot.Ware.Id) || (price >= 0 && price != slot.Price)) {
        Events::ShowToast(Loc::T("Quầy đã đổi hàng — xem lại nhé"));
        return false;
    }
    if (slot.Bought) {
        Events::ShowToast(Loc::T("Món này hôm nay đã mua"));
        return false;
    }
    if (!G::Wallet->TrySpend(slot.Ware.Currency, slot.Price)) return false;
    S().boughtMask |= 1 << index;
    Reward().Add(slot.Ware.Id, slot.Ware.Amount).Grant();
    Events::Track("marketBuy");
    Announce();
    return true;
}

int Market::RefreshPrice() {
    Roll();
    return Clamped(MarketRules::RefreshCost, S().refreshes);
}

int Market::RefreshesLeft() {
    Roll();
    return std::max(0, MarketRules::RefreshesPerDay - S().refreshes);
}

bool Market::RefreshStock() {
    if (RefreshesLeft() < 1) {
        Events::ShowToast(Loc::T("Hôm nay đã hết lượt làm mới"));
        return false;
    }
    if (!G::Wallet->TrySpend("gem", RefreshPrice())) return false;
    S().refreshes++;
    S().stockSeed++;
    S().boughtMask = 0;
    Announce();
    return true;
}

int64_t Market::SellValue(const GearPtr& it) {
    if (!it) return 0;
    Reward parts = G::Inv->DismantleValue(it);
    float perGem = MarketRules::GoldPerGem();
    float sum = float(parts.Amount("forgeStone")) * MarketRules::GemValue("forgeStone") * perGem +
                float(parts.Amount("gold")) + float(parts.Amount("shardS")) * MarketRules::GemValue("shardS") * perGem;
    return MarketRules::Nice(double(sum) * MarketRules::SellShare);
}

bool Market::CanSell(const GearPtr& it) {
    return it && !it->locked && !G::Inv->IsEquipped(it);
}

static void TakeFromBag(const GearPtr& it) {
    std::erase(G::S().items, it);
    GearPresets::Forget(it->uid);
}

int64_t Market::Sell(const RecordList<GearItem>& items) {
    int64_t gold = 0;
    int sold = 0;
    for (const GearPtr& it : items) {
        if (!CanSell(it) || !Contains(G::S().items, it)) continue;
        gold += SellValue(it);
        sold++;
        TakeFromBag(it);
    }
    if (sold == 0) return 0;
    G::Wallet->Add("gold", gold);
    Events::Track("marketSell", sold);
    Events::RaiseInventory();
    Announce();
    return gold;
}

int64_t Market::SessionNow() {
    return AuctionRules::SessionOf(TimeUtil::NowUnix());
}

int64_t Market::ConsignStart(const GearPtr& it, int tier) {
    float factor = Clamped(MarketRules::ConsignTiers, tier);
    int64_t value = SellValue(it), base = value;
    if (it->level > 1) {
        auto fresh = std::make_shared<GearItem>(*it);
        fresh->level = 1;
        base = SellValue(fresh);
    }
    return MarketRules::Nice(factor * float(base) + float(std::max<int64_t>(0, value - base)));
}

bool Market::Consign(const GearPtr& it, int tier) {
    if (!CanSell(it)) {
        Events::ShowToast(Loc::T("Không thể ký gửi món đang mặc hoặc đã khóa"));
        return false;
    }
    if (S().consigned.size() >= MarketRules::ConsignMax) {
        Events::ShowToast(Loc::T("Mỗi lúc ký gửi tối đa 5 món"));
        return false;
    }
    Consignment consignment{it, SessionNow() + 1, ConsignStart(it, tier), TimeUtil::NowUnix()};
    TakeFromBag(it);
    S().consigned.push_back(std::make_shared<Consignment>(consignment));
    Events::Track("consign");
    Events::RaiseInventory();
    Announce();
    return true;
}

bool Market::Withdraw(const ConsignmentPtr& c) {
    if (!c || SessionNow() >= c->session) return false;
    GearPtr item = c->item;
    if (std::erase(S().consigned, ConsignmentPtr(c)) == 0) return false;
    G::S().items.push_back(item);
    Events::RaiseInventory();
    Announce();
    return true;
}

double Market::Gauss(double u, double g) {
    return std::sqrt(-2 * DetMath::LogD(std::max(1e-9, u))) * DetMath::CosD(2 * 3.141592653589793 * g);
}

int64_t Market::ConsignOutcome(const ConsignmentPtr& c) {
    uint32_t key =
        OnlineHash::Hash(uint32_t(c->item->uid) * 2654435761u, uint32_t(c->session), OnlineHash::Fnv(G::S().playerId));
    double value = double(SellValue(c->item)), highest = 0, second = 0;
    for (uint32_t i = 0; i < 5; i++) {
        float u = OnlineHash::U01(OnlineHash::Hash(key, i, 81)), g = OnlineHash::U01(OnlineHash::Hash(key, i, 82));
        double bid = value * 2.1 * DetMath::ExpD(0.28 * Gauss(u, g));
        second = std::max(second, std::min(bid, highest));
        highest = std::max(highest, bid);
    }
    double start = double(c->start);
    return highest < start ? 0 : MarketRules::Nice(std::max(start, std::min(highest, second * 1.04)));
}

void Market::ResolveConsigned() {
    if (!LocalOnlineService::Authority) return;
    RecordList<Consignment> due = S().consigned;
    std::erase_if(due, [now = SessionNow()](const ConsignmentPtr& c) { return c->session >= now; });
    for (size_t i = due.size(); i-- > 0;) Settle(due[i], ConsignOutcome(due[i]));
}

static std::shared_ptr<MailItem> ResultLetter(const Consignment& c, int64_t price) {
    const GearItemDef* def = G::Inv->Def(c.item);
    std::string name = def ? def->name.str() : Loc::T("vật phẩm");
    MailItem letter{.id = "consign_" + std::to_string(c.item->uid) + "_" + std::to_string(c.session),
                    .from = Loc::T("Vạn Bảo Lâu")};
    if (price < 1) {
        letter.title = Loc::T("Vạn Bảo Lâu · Chưa bán được");
        letter.body =
            Loc::F("Phiên này chưa ai trả tới giá khởi điểm của {0}. Món đồ đã được trả về túi của đạo hữu.", name);
        return NewLetter(letter, {});
    }
    int64_t payout = ToLong(double(price) * (1 - MarketRules::ConsignFee));
    letter.title = Loc::T("Vạn Bảo Lâu · Ký gửi thành công");
    letter.body = Loc::F("{0} đã được bán với giá {1} Linh Thạch. Sau 10% phí, xin gửi đạo hữu {2} Linh Thạch.", name,
                         Fmt::Num(double(price)), Fmt::Num(double(payout)));
    return NewLetter(letter, Reward().Add("gold", payout));
}

void Market::Settle(ConsignmentPtr c, int64_t price) {
    if (std::erase(S().consigned, c) == 0) return;
    G::S().mail.push_back(ResultLetter(*c, price));
    if (price < 1) {
        G::S().items.push_back(c->item);
        Events::RaiseInventory();
    } else {
        Events::Track("consignSold");
    }
    Announce();
}

}  // namespace Veltrane::Meta
