#include "minigames/XungQuanRules.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Random.h"

namespace Veltrane::MiniGames {

// The last entry stands for all realms beyond it.
static int Of(const std::vector<int>& perRealm, int realm) {
    return perRealm.empty() ? 0 : perRealm[size_t(std::clamp(realm, 0, int(perRealm.size()) - 1))];
}

XungQuanRules::XungQuanRules(const XungQuanDef& q, int realm, bool widen)
    : Total(Of(q.gates, realm)),
      DemonCount(Of(q.demons, realm)),
      Speed(q.speed + q.speedRealm * float(realm)),
      _speedGate(q.speedGate) {
    const float narrow = std::max(0.3f, 1 - q.narrow * float(realm)) * (widen ? 1 + q.pillWiden : 1);
    PerfectT = q.perfect * narrow;
    GoodT = q.good * narrow;
}

float XungQuanRules::Norm(float ang) {
    return ang - 360 * std::floor(ang / 360);
}

float XungQuanRules::Diff(float from, float to) {
    const float d = Norm(to - from);
    return d > 180 ? d - 360 : d;
}

float XungQuanRules::TimeTo(float ang, const Seal& seal) const {
    return std::abs(Diff(ang, seal.Ang)) / std::max(Speed, 1.f);
}

void XungQuanRules::Run(float seconds) {
    Ang = Norm(Ang - Speed * seconds);
}

float XungQuanRules::Ratio() const {
    const int points = 2 * Perfects + Goods - 2 * Slips;
    return std::clamp(float(points) / float(2 * std::max(Total, 1)), 0.f, 1.f);
}

// --- What waits on the ring

float XungQuanRules::FreeAngle(float minAhead, float maxAhead) const {
    float ang = 0;
    for (int tries = 0; tries < 24; tries++) {
        ang = Norm(Ang - Random::Range(minAhead, maxAhead));
        auto near = [&](const Seal& seal) { return std::abs(Diff(ang, seal.Ang)) < 46; };
        if (std::ranges::none_of(Seals, near)) break;
    }
    return ang;
}

int XungQuanRules::Count(bool demons) const {
    return int(std::ranges::count(Seals, demons, &Seal::Demon));
}

void XungQuanRules::Place(bool demon, float minAhead, float maxAhead) {
    Seals.push_back({.Ang = FreeAngle(minAhead, maxAhead), .Demon = demon});
}

void XungQuanRules::Fill() {
    const int gates = std::min(Total - Broken, 2);
    for (int live = Count(false); live < gates && _spawned < Total; live++) {
        Place(false, _spawned == 0 ? 120 : 90, 250);
        _spawned++;
    }
    while (Count(true) < DemonCount) Place(true, 60, 300);
}

void XungQuanRules::Remove(size_t seal) {
    Gone.push_back(std::move(Seals[seal]));
    Seals.erase(Seals.begin() + std::ptrdiff_t(seal));
}

void XungQuanRules::Clear() {
    while (!Seals.empty()) Remove(0);
}

// Nobody learns their places by heart.
void XungQuanRules::MoveDemons() {
    for (size_t left = size_t(Count(true)), i = 0; left > 0; left--) {
        while (!Seals[i].Demon) i++;
        if (Random::Value() >= 0.5f) {
            i++;
            continue;
        }
        Remove(i);
        Place(true, 70, 290);
    }
}

// --- A tap

XungQuanRules::Tap XungQuanRules::Judge() {
    const float at = Norm(Ang + Speed * InputLag);
    size_t hit = Seals.size();
    float nearest = GoodT;
    for (size_t i = 0; i < Seals.size(); i++) {
        const float away = TimeTo(at, Seals[i]);
        if (away < nearest || (away == nearest && hit == Seals.size())) {
            hit = i;
            nearest = away;
        }
    }
    if (hit == Seals.size() || Seals[hit].Demon) {
        Slips++;
        if (hit == Seals.size()) return Tap::Nothing;
        Remove(hit);
        return Tap::Demon;
    }

    Remove(hit);
    Broken++;
    Speed += _speedGate;
    const bool perfect = nearest <= PerfectT;
    (perfect ? Perfects : Goods)++;
    MoveDemons();
    if (!Won()) Fill();
    return perfect ? Tap::Perfect : Tap::Good;
}

}  // namespace Veltrane::MiniGames
