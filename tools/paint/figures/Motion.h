// Key poses in time, and the clips built from them.
#pragma once
#include <string>
#include "Biped.h"
#include "Mood.h"

namespace Veltrane::Figures {

struct Key {
    float t;  // 0 to 1 over the clip
    Pose pose;
};

enum class Holds { Nothing, Bowl, Ladle };  // at home

struct Clip {
    std::string name;
    int frames;
    float seconds;
    bool loop;
    std::vector<Key> keys;
    Mood mood = Mood::Calm;
    float wind = 0;         // air from the front, for moves that run on the spot
    int lead = 0, hit = 0;  // last frame of the wind-up, frame of the impact
    int blink = -1;         // the frame with closed eyes
    bool seated = false;    // legs folded under the robe
    bool armed = true;      // sword in hand
    float vanish = 1;       // from this time on the body turns into light
    Holds holds = Holds::Nothing;
};

// Smooth through the keys without overshoot, so held poses stay held.
inline float Through(float a, float b, float c, float d, float ta, float tb, float tc, float td, float t) {
    float h = std::max(tc - tb, 1e-4f), s = (c - b) / h;
    auto slope = [](float s0, float s1) { return s0 * s1 <= 0 ? 0.f : 2 * s0 * s1 / (s0 + s1); };
    float m0 = slope((b - a) / std::max(tb - ta, 1e-4f), s) * h, m1 = slope(s, (d - c) / std::max(td - tc, 1e-4f)) * h;
    float f = (t - tb) / h, f2 = f * f, f3 = f2 * f;
    return b * (2 * f3 - 3 * f2 + 1) + m0 * (f3 - 2 * f2 + f) + c * (3 * f2 - 2 * f3) + m1 * (f3 - f2);
}

// The pose at time t, from 0 up to 1. The first key must stand at 0.
inline Pose PoseAt(const Clip& c, float t) {
    int n = (int)c.keys.size();
    auto key = [&](int i) {  // goes round in a loop, otherwise stays at the ends
        if (!c.loop) return c.keys[std::clamp(i, 0, n - 1)];
        int round = (int)std::floor((float)i / n);
        Key k = c.keys[i - round * n];
        k.t += round;
        return k;
    };
    int i = 0;
    while (i + 1 < (c.loop ? n : n - 1) && key(i + 1).t <= t) i++;
    Key k[4] = {key(i - 1), key(i), key(i + 1), key(i + 2)};
    Pose out;
    auto field = [](Pose& p, int f) -> float& { return reinterpret_cast<float*>(&p)[f]; };
    for (int f = 0; f < PoseFields; f++)
        field(out, f) = Through(field(k[0].pose, f), field(k[1].pose, f), field(k[2].pose, f), field(k[3].pose, f),
                                k[0].t, k[1].t, k[2].t, k[3].t, t);
    return out;
}

}  // namespace Veltrane::Figures
