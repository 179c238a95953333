#include "net/ReplyRecords.h"

#include "core/G.h"
#include "engine/base/Record.h"
#include "meta/InventorySystem.h"

namespace Veltrane::Net {

RewardOut RewardOut::Of(const Reward& reward) {
    RewardOut out;
    out.cur = Attached(reward);
    for (const auto& item : reward.Gear)
        if (item) out.gear.push_back(item->uid);
    out.artifacts = reward.Artifacts;
    return out;
}

Reward RewardOut::ToReward() const {
    Reward reward;
    for (const auto& entry : cur) reward.Add(entry->id, entry->amount);
    if (G::Inv) reward.Gear = G::Inv->Find(gear);
    reward.Artifacts = artifacts;
    return reward;
}

HatchOut HatchOut::Of(const std::vector<HatchResult>& pets) {
    HatchOut out;
    for (const HatchResult& pet : pets)
        if (pet.Def) out.lines.push_back({pet.Def->id, pet.New, pet.Shards, pet.Soul});
    return out;
}

std::vector<HatchResult> HatchOut::ToResults() const {
    std::vector<HatchResult> pets;
    for (const HatchLine& line : lines)
        pets.push_back({G::Pets ? G::Pets->Def(line.id) : nullptr, line.isNew, line.shards, line.soul});
    return pets;
}

JourneyOut JourneyOut::Of(const Reward& reward, const std::vector<HatchResult>& pets, int pts, int n) {
    return {RewardOut::Of(reward), HatchOut::Of(pets).lines, pts, n};
}

std::vector<HatchResult> JourneyOut::PetResults() const {
    return HatchOut{pets}.ToResults();
}

template <class T>
std::string ReplyForm<T>::Write(const T& record) {
    return Records::ToJson(record);
}

template <class T>
T ReplyForm<T>::Read(std::string_view json) {
    T record;
    Records::Read(json, record);
    return record;
}

template struct ReplyForm<HelloOut>;
template struct ReplyForm<GearOut>;
template struct ReplyForm<CountOut>;
template struct ReplyForm<IdsOut>;
template struct ReplyForm<FlagOut>;
template struct ReplyForm<TicketOut>;
template struct ReplyForm<RewardOut>;
template struct ReplyForm<FinishOut>;
template struct ReplyForm<AmountOut>;
template struct ReplyForm<DigOut>;
template struct ReplyForm<TuViOut>;
template struct ReplyForm<AuctionOut>;
template struct ReplyForm<AuctionLotOut>;
template struct ReplyForm<SpinOut>;
template struct ReplyForm<StrikeOut>;
template struct ReplyForm<RoundOut>;
template struct ReplyForm<HatchOut>;
template struct ReplyForm<QuestAllOut>;
template struct ReplyForm<JourneyOut>;
template struct ReplyForm<ChestOut>;

}  // namespace Veltrane::Net
