#include "meta/DongPhuRules.h"

#include <algorithm>
#include <cmath>

#include "core/DetMath.h"
#include "core/Fmt.h"
#include "core/Loc.h"
#include "engine/base/Numbers.h"

namespace Veltrane::Meta {

namespace {

int FromFirst(int village) {
    return std::max(village, 1) - 1;
}

// Takes one of the list at random.
int Draw(std::vector<int>& list, Rng& rng) {
    auto at = list.begin() + rng.Range(0, int(list.size()));
    int value = *at;
    list.erase(at);
    return value;
}

}  // namespace

const std::array<std::string, 5>& DongPhuRules::BuildingNames() {
    static const std::array<std::string, 5> names{Loc::T("Linh Điền"), Loc::T("Đan Lô"), Loc::T("Tàng Kinh Các"),
                                                  Loc::T("Kiếm Trì"), Loc::T("Tụ Linh Tháp")};
    return names;
}

const std::array<std::string, 6>& DongPhuRules::SymbolNames() {
    static const std::array<std::string, 6> names{Loc::T("Linh Châu"),     Loc::T("Bảo Nang"), Loc::T("Phi Kiếm"),
                                                  Loc::T("Hồ Lô Thu Bảo"), Loc::T("Hộ Trận"),  Loc::T("Thiên Cơ Phù")};
    return names;
}

int DongPhuRules::NextBet(int b) {
    auto at = std::ranges::find(Bets, b);
    return at == Bets.end() || at + 1 == Bets.end() ? 1 : at[1];
}

int DongPhuRules::PrevBet(int b) {
    auto at = std::ranges::find(Bets, b);
    return at == Bets.end() || at == Bets.begin() ? 1 : at[-1];
}

float DongPhuRules::PayFactor(int v) {
    return float(DetMath::PowD(1.45, FromFirst(v)));
}

int64_t DongPhuRules::Cost(int v, int b, int level) {
    float cost =
        DetMath::Pow(float(level), 1.3f) * (1 + 0.35f * float(b)) * 5400 * DetMath::Pow(1.6f, float(FromFirst(v)));
    return ToLong(100 * double(RoundEven(cost / 100)));
}

int64_t DongPhuRules::RepairCost(int v, int b, int level) {
    return std::max<int64_t>(100, ToLong(float(Cost(v, b, level)) * 0.3f) / 100 * 100);
}

int64_t DongPhuRules::VillageCost(int v) {
    int64_t sum = 0;
    for (int b = 0; b < Buildings; ++b)
        for (int level = 1; level <= MaxLevel; ++level) sum += Cost(v, b, level);
    return sum;
}

Reward DongPhuRules::VillageReward(int v) {
    Reward reward;
    reward.Add("gem", 30 * int64_t(v)).Add("shardS", 2 * int64_t(v)).Add("spin", 20);
    if (v % 2 == 0) reward.Add("breakPill", 1);
    return reward;
}

std::string DongPhuRules::VillageName(int v) {
    static const std::array<std::string, 5> themes{Loc::T("Thanh Vân Cốc"), Loc::T("Hỏa Diệm Sơn"),
                                                   Loc::T("Băng Phách Phong"), Loc::T("Tử Tiêu Cung"),
                                                   Loc::T("Côn Lôn Tiên Cảnh")};
    static const std::array<std::string, 5> rounds{"", Loc::T(" · Nhị Trọng"), Loc::T(" · Tam Trọng"),
                                                   Loc::T(" · Tứ Trọng"), Loc::T(" · Ngũ Trọng")};
    int k = FromFirst(v);
    return themes[size_t(k % 5)] + rounds[size_t(std::min(4, k / 5))];
}

int DongPhuRules::Theme(int v) {
    return FromFirst(v) % 5 + 1;
}

SpinKind DongPhuRules::Pick(float u) {
    float total = 0;
    for (const Outcome& outcome : Table) total += outcome.Weight;
    float r = total * u;
    for (const Outcome& outcome : Table) {
        if (r < outcome.Weight) return outcome.Kind;
        r -= outcome.Weight;
    }
    return SpinKind::None;
}

// Three of a kind, or a part of one with symbols that pay nothing and never repeat.
std::array<int, 3> DongPhuRules::Reels(SpinKind k, Rng& rng) {
    std::array<int, 3> reels{-1, -1, -1};
    if (k >= SpinKind::Chau) {
        reels.fill(int(k) - 4);
        return reels;
    }
    int symbol = k == SpinKind::TwoTui ? 1 : 0, count = k == SpinKind::None ? 0 : k == SpinKind::OneChau ? 1 : 2;
    std::vector<int> free{0, 1, 2}, others{2, 3, 4, 5};
    for (int i = 0; i < count; ++i) reels[size_t(Draw(free, rng))] = symbol;
    for (int place : free) reels[size_t(place)] = Draw(others, rng);
    return reels;
}

std::vector<std::pair<SpinKind, float>> DongPhuRules::Odds() {
    float total = 0;
    for (const Outcome& outcome : Table) total += outcome.Weight;
    std::vector<std::pair<SpinKind, float>> odds;
    for (const Outcome& outcome : Table) odds.emplace_back(outcome.Kind, outcome.Weight / total);
    return odds;
}

int64_t DongPhuRules::Payout(SpinKind k) {
    static constexpr int64_t pearls[] = {0, 500, 1500, 6000, 5000, 25000};
    return k <= SpinKind::Tui ? pearls[int(k)] : 0;
}

std::string DongPhuRules::AwayText(const DongPhuLog& e) {
    if (e.kind == 1) return Loc::F("{0} đánh vào Động Phủ nhưng Hộ Trận đã chặn lại!", e.who);
    if (e.kind == 2) return Loc::F("{0} vừa Thu Bảo {1} Linh Châu của ngươi!", e.who, Fmt::Num(double(e.amount)));
    return Loc::F("{0} vừa phá {1} của ngươi!", e.who, BuildingNames()[size_t(std::clamp(e.building, 0, 4))]);
}

}  // namespace Veltrane::Meta
