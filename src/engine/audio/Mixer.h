#pragma once

#include <array>
#include <functional>
#include <mutex>
#include <span>
#include <vector>

#include "engine/audio/Limiter.h"
#include "engine/audio/Voice.h"

namespace Veltrane::Engine {

class SoundSource;

// Adds up what all sources play. A device takes the sum on its own thread; the lock is only ever held for a block.
class Mixer {
public:
    static constexpr int Rate = 48000;
    static constexpr size_t Block = Limiter::Block;  // every change ramps over one block: 5 ms

    enum class Mode {
        Live,
        Recorded,  // waits for samples that are not decoded yet, so that every recording is the same
        Silent     // decodes nothing and only keeps time
    };
    explicit Mixer(Mode mode = Mode::Live) : _mode(mode) {}
    Mixer(const Mixer&) = delete;
    Mixer& operator=(const Mixer&) = delete;

    int64_t Now() const;                   // the audio clock, in frames
    void Render(std::span<float> stereo);  // the next frames of the sum
    void Skip(int64_t frames);             // lets them pass unheard
    void Pause(bool paused);               // holds all sound and the clock
    void Tidy();                           // once a frame: frees the samples of what has ended

    // Gets each block before the sounds that are played once come in.
    std::function<void(std::span<const float> stereo)> Loops;

private:
    friend class SoundSource;
    void MixBlock();
    void MixSources(bool loops);
    void LetFade(const Voice& voice);

    const Mode _mode;
    mutable std::mutex _door;
    std::vector<SoundSource*> _sources;
    std::array<Voice, 32> _fading;  // voices cut off, for the block in which they die away
    Limiter _limiter;
    Limiter::Frames _block{};
    size_t _given = Block * 2;  // of the block
    int64_t _clock = 0;
    bool _paused = false;
    float _level = 1;
};

}  // namespace Veltrane::Engine
