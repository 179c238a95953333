#pragma once

#include <algorithm>
#include <cmath>
#include <map>
#include <span>
#include <string>
#include <vector>

#include "audio/AudioManager.h"
#include "engine/base/Clock.h"
#include "engine/io/Resources.h"
#include "engine/scene/Scene.h"

namespace Veltrane::Audio {

// The game's sound service on a clock of its own; all that it plays is kept.
class Recording {
public:
    static constexpr int FrameSamples = Mixer::Rate / 60;

    Recording() {
        Resources::Open(VELTRANE_CONTENT);
        Clock::Reset();
        sound = Scene::Root().AddChild("Game")->Add<AudioManager>();
    }
    ~Recording() { Scene::Clear(); }

    // Lets frames pass; `each` is told the time since the call.
    void Play(double seconds, const std::function<void(double)>& each = {}) {
        for (int frame = 0; frame < int(std::lround(seconds * 60)); frame++) {
            if (each) each(frame / 60.);
            Clock::Advance(1 / 60.);
            Scene::Update(1 / 60.f);
            Scene::LateUpdate(1 / 60.f);
            _stereo.resize(_stereo.size() + FrameSamples * 2);
            sound->Output().Render(std::span(_stereo).last(FrameSamples * 2));
        }
    }

    double Seconds() const { return double(_stereo.size()) / 2 / Mixer::Rate; }
    std::span<const float> Part(double from, double to) const {
        return std::span(_stereo).subspan(size_t(from * Mixer::Rate) * 2, size_t((to - from) * Mixer::Rate) * 2);
    }

    AudioManager* sound;

private:
    std::vector<float> _stereo;
};

inline float Peak(std::span<const float> stereo) {
    float peak = 0;
    for (float x : stereo) peak = std::max(peak, std::abs(x));
    return peak;
}

// LUFS after ITU-R BS.1770, without gates: the ear's own weighting, at 48 kHz.
inline double Loudness(std::span<const float> stereo) {
    struct Stage {
        double b0, b1, b2, a1, a2, s1 = 0, s2 = 0;
        double operator()(double in) {
            const double out = b0 * in + s1;
            s1 = b1 * in - a1 * out + s2;
            s2 = b2 * in - a2 * out;
            return out;
        }
    };
    double power = 0;
    for (size_t side = 0; side < 2; side++) {
        Stage shelf{1.53512485958697, -2.69169618940638, 1.19839281085285, -1.69065929318241, .73248077421585};
        Stage low{1, -2, 1, -1.99004745483398, .99007225036621};
        for (size_t i = side; i < stereo.size(); i += 2) power += std::pow(low(shelf(stereo[i])), 2);
    }
    return -.691 + 10 * std::log10(power / (double(stereo.size()) / 2) + 1e-12);
}

}  // namespace Veltrane::Audio
