#include <bit>

#include "battle/BattleSim.h"

// The hash that compares two runs, and battles that run without a player.
namespace Veltrane::Battle {

int BattleSim::StateHash() const {
    constexpr uint32_t Prime = 16777619;
    auto bits = [](float value) { return std::bit_cast<uint32_t>(value); };
    uint32_t h = (Rng.State() ^ 0x811C9DC5u) * Prime;
    h = (h ^ Bonus.State()) * Prime;
    h = (h ^ uint32_t(Steps)) * Prime;
    h = (h ^ bits(Time)) * Prime;
    h ^= uint32_t(Units.size());
    for (const SimUnit& u : Units) {
        h *= Prime;
        h = (h ^ bits(u.Hp)) * Prime;
        h = (h ^ bits(u.X)) * Prime;
        h = (h ^ bits(u.Y)) * Prime;
        h ^= u.Alive ? 1 : 0;
    }
    return int(h * Prime);
}

const BattleResult& BattleSim::RunInstant(float maxTime, float step) {
    for (int round = 0; round < 1000000 && !Ended() && Time < maxTime; ++round) {
        if (PendingCast >= 0) {
            ReleaseCast();
        } else if (State == SimState::PausedRevive) {
            DeclineRevive();
        } else if (State == SimState::PausedLevelUp) {
            PickOffer(0);
        } else if (State == SimState::PausedEvent) {
            int options = CurrentEvent ? int(CurrentEvent->Options.size()) : 0, i = 0;
            while (i < options && !ResolveEvent(i)) ++i;
            if (i == options) {
                CurrentEvent.reset();
                StartTravel();
            }
        } else {
            Tick(step);
            Events.clear();
        }
    }
    if (!Result) Finish(false);
    return *Result;
}

void BattleSim::AdvanceTo(float t, float step) {
    for (int i = 0; i < 200000 && State <= SimState::Traveling && Time < t; ++i) {
        Tick(step);
        Events.clear();
    }
}

}  // namespace Veltrane::Battle
