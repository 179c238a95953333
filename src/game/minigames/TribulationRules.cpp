#include "minigames/TribulationRules.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Random.h"

namespace Veltrane::MiniGames {

TribulationRules::TribulationRules(bool breakthrough, int realm) {
    if (breakthrough) {
        const float r = float(std::clamp(realm, 0, 9));
        Lanes = r > 2 ? 5 : 4;
        _warnA = std::max(0.72f, 0.98f - 0.03f * r);
        _warnB = std::max(0.5f, 0.66f - 0.02f * r);
        _gapA = std::max(0.32f, 0.62f - 0.035f * r);
        _gapB = std::max(0.14f, 0.26f - 0.015f * r);
        _pDouble = 0.25f + 0.01f * r;
        _pSweep = 0.15f + 0.01f * r;
        _pWall = 0.12f + 0.015f * r;
        _doubleFrom = 3;
        _sweepFrom = std::max(4.f, 9 - r);
        _wallFrom = std::max(8.f, 15 - r);
    }
    Lane = Lanes / 2;
    _leftAt.assign(size_t(Lanes), -99);
}

float TribulationRules::Strike::Progress() const {
    return 1 - std::clamp(T / std::max(Warn, 0.01f), 0.f, 1.f);
}

// --- What comes next

bool TribulationRules::Due(float dt, float left) {
    _next -= dt;
    return _next <= 0 && left > 0.9f;
}

TribulationRules::Pattern TribulationRules::Choose(float elapsed) const {
    const bool calm = Strikes.empty();
    const float wall = calm && elapsed >= _wallFrom ? _pWall : 0;
    const float sweep = calm && elapsed >= _sweepFrom ? _pSweep : 0;
    const float twice = elapsed >= _doubleFrom ? _pDouble : 0;
    const float single = std::max(0.15f, 1 - wall - sweep - twice - _pAim);
    const std::pair<float, Pattern> bands[] = {
        {wall, Pattern::Wall}, {sweep, Pattern::Sweep}, {twice, Pattern::Double}, {_pAim, Pattern::Aim}};
    float v = Random::Value() * (wall + sweep + twice + _pAim + single);
    for (const auto& [weight, pattern] : bands) {
        if (v < weight) return pattern;
        v -= weight;
    }
    return Pattern::Single;
}

TribulationRules::Pattern TribulationRules::Spawn(float elapsed) {
    const float e = std::clamp(elapsed / Duration, 0.f, 1.f);
    const Pattern pattern = Choose(elapsed);
    float delay = std::lerp(_warnA, _warnB, e);
    switch (pattern) {
        case Pattern::Wall:
            delay = Wall(delay * 1.3f);
            break;
        case Pattern::Sweep:
            delay = Sweep(delay);
            break;
        case Pattern::Double: {
            const int a = Random::Range(0, Lanes);
            const int b = Random::Range(1, Lanes);
            AddIfFair(a, delay);
            AddIfFair((a + b) % Lanes, delay);
            break;
        }
        case Pattern::Aim:
            AddIfFair(Lane, delay *= 0.95f);
            break;
        case Pattern::Single: {
            const bool here = Random::Value() < 0.5f;
            AddIfFair(here ? Lane : Random::Range(0, Lanes), delay);
            break;
        }
    }
    _next = std::max(0.25f, std::lerp(_gapA, _gapB, e) + delay * (1 - 0.45f * e));
    return pattern;
}

float TribulationRules::Wall(float delay) {
    const int safe = SafeLaneNear(Lane);
    for (int lane = 0; lane < Lanes; lane++)
        if (lane != safe) Add(lane, delay);
    return delay;
}

float TribulationRules::Sweep(float delay) {
    const int gap = Random::Range(0, Lanes);
    const bool fromLeft = Random::Value() < 0.5f;
    for (int i = 0; i < Lanes; i++) {
        const int lane = fromLeft ? i : Lanes - 1 - i;
        if (lane != gap) Add(lane, delay + 0.2f * float(Strikes.size()));
    }
    return Strikes.back().Warn;
}

// Never where the hero stands, and never out of reach.
int TribulationRules::SafeLaneNear(int from) const {
    std::vector<int> near;
    for (int lane = 0; lane < Lanes; lane++)
        if (const int away = std::abs(lane - from); away == 1 || away == 2) near.push_back(lane);
    return Random::Pick(near);
}

// A bolt that falls on top of another, or the one that would leave no lane free.
bool TribulationRules::WouldTrap(int lane, float t) const {
    std::vector<bool> struck(size_t(Lanes), false);
    struck[size_t(lane)] = true;
    for (const Strike& s : Strikes) {
        const float apart = std::abs(s.T - t);
        if (s.Lane == lane && apart < 0.25f) return true;
        if (apart < 0.4f) struck[size_t(s.Lane)] = true;
    }
    return std::ranges::count(struck, true) >= Lanes;
}

// --- The hero

void TribulationRules::MoveTo(int lane, float elapsed) {
    _leftAt[size_t(Lane)] = elapsed;
    Lane = lane;
}

TribulationRules::Landing TribulationRules::Land(int lane, float elapsed) {
    if (lane != Lane) {
        Dodged++;
        if (elapsed - _leftAt[size_t(lane)] > 0.35f) return Landing::Dodged;
        Near++;
        return Landing::NearMiss;
    }
    if (Invuln > 0) return Landing::Nothing;
    if (Block > 0 && Random::Value() < Block) {
        Blocks++;
        Invuln = 0.5f;
        return Landing::Warded;
    }
    Hits++;
    Invuln = 1.1f;
    return Landing::Hit;
}

}  // namespace Veltrane::MiniGames
