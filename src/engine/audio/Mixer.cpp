#include "engine/audio/Mixer.h"

#include <algorithm>

#include "engine/audio/SoundSource.h"

namespace Veltrane::Engine {

int64_t Mixer::Now() const {
    std::lock_guard lock(_door);
    return _clock;
}

void Mixer::Render(std::span<float> stereo) {
    while (!stereo.empty()) {
        if (_given == _block.size()) {
            MixBlock();
            _given = 0;
        }
        const size_t count = std::min(stereo.size(), _block.size() - _given);
        std::copy_n(_block.begin() + long(_given), count, stereo.begin());
        _given += count;
        stereo = stereo.subspan(count);
    }
}

void Mixer::MixBlock() {
    _block.fill(0);
    std::lock_guard lock(_door);
    const float level = _paused ? 0 : 1;
    if (level > 0 || _level > 0) {
        MixSources(true);
        if (Loops) Loops(_block);
        MixSources(false);
        for (Voice& voice : _fading) {
            if (_mode == Mode::Recorded) voice.WaitForData(Block);
            voice.Mix(_block, _clock);
            voice.playing = false;
        }
        _clock += Block;
    }
    if (level != _level)
        for (size_t i = 0; i < _block.size(); i++) _block[i] *= _level + (level - _level) * float(i / 2) / float(Block);
    _level = level;
    _limiter.Pass(_block);
}

void Mixer::MixSources(bool loops) {
    for (SoundSource* source : _sources) {
        if (source->_loop != loops) continue;
        if (_mode == Mode::Recorded) source->_voice.WaitForData(Block);
        source->_voice.Mix(_block, _clock);
    }
}

void Mixer::Skip(int64_t frames) {
    std::lock_guard lock(_door);
    if (_paused) return;
    for (SoundSource* source : _sources) source->_voice.Skip(frames, _clock);
    for (Voice& voice : _fading) voice.playing = false;
    _clock += frames;
}

void Mixer::Pause(bool paused) {
    std::lock_guard lock(_door);
    _paused = paused;
}

void Mixer::Tidy() {
    std::vector<std::shared_ptr<SoundData>> ended;  // freed after the lock
    std::lock_guard lock(_door);
    auto release = [&](Voice& voice) {
        if (!voice.playing && voice.data) ended.push_back(std::move(voice.data));
    };
    for (SoundSource* source : _sources) release(source->_voice);
    for (Voice& voice : _fading) release(voice);
}

void Mixer::LetFade(const Voice& voice) {
    if (!voice.playing || voice.waits || !voice.data || voice.gain == 0) return;
    auto place = std::ranges::find(_fading, false, &Voice::playing);
    if (place == _fading.end()) return;
    *place = voice;
    place->volume = 0;
}

}  // namespace Veltrane::Engine
