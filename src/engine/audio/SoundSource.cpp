#include "engine/audio/SoundSource.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Guarded.h"

namespace Veltrane::Engine {

SoundSource::SoundSource(Mixer& mixer, bool loop) : _mixer(mixer), _loop(loop) {
    std::lock_guard lock(_mixer._door);
    _mixer._sources.push_back(this);
}

SoundSource::~SoundSource() {
    Stop();
    std::lock_guard lock(_mixer._door);
    std::erase(_mixer._sources, this);
}

void SoundSource::SetClip(std::shared_ptr<SoundClip> clip) {
    if (clip == _clip) return;
    Stop();
    _clip = std::move(clip);
}

void SoundSource::SetVolume(float volume) {
    _volume = std::max(0.f, volume);
    std::lock_guard lock(_mixer._door);
    _voice.volume = _volume;
}

void SoundSource::SetPitch(float pitch) {
    _pitch = std::clamp(pitch, .01f, float(Voice::FastestPitch));
    std::lock_guard lock(_mixer._door);
    _voice.step = Step();
}

void SoundSource::Play() {
    Voice voice = Fresh(0);
    voice.waits = true;
    Replace(std::move(voice));
}

void SoundSource::PlayAt(int64_t frame) {
    Voice voice = Fresh(0);
    voice.start = frame;
    Replace(std::move(voice));
}

void SoundSource::Stop() {
    Replace({});
}

bool SoundSource::IsPlaying() const {
    std::lock_guard lock(_mixer._door);
    return _voice.playing;
}

int64_t SoundSource::Position() const {
    std::lock_guard lock(_mixer._door);
    return _voice.place / Voice::One;
}

void SoundSource::SetPosition(int64_t sample) {
    if (!IsPlaying()) return;
    Voice voice = Fresh(std::clamp<int64_t>(sample, 0, _clip->Length() - 1));
    voice.gain = 0;
    Replace(std::move(voice));
}

Voice SoundSource::Fresh(int64_t place) const {
    Voice voice;
    if (!_clip) return voice;
    if (_mixer._mode != Mixer::Mode::Silent)  // where no thread can be had it stays silent, and the game goes on
        Guarded("[Sound]", [&] { voice.data = _clip->Data(place, _loop); });
    if (voice.data && !voice.data->whole) voice.origin = place;
    voice.length = _clip->Length();
    voice.place = place * Voice::One;
    voice.step = Step();
    voice.playing = true;
    voice.loop = _loop;
    voice.volume = voice.gain = _volume;
    return voice;
}

// The old voice ends with this call, after the lock: the last to hold long samples needs time to free them.
void SoundSource::Replace(Voice voice) {
    std::lock_guard lock(_mixer._door);
    _mixer.LetFade(_voice);
    std::swap(_voice, voice);
}

int64_t SoundSource::Step() const {
    const double rate = _clip ? double(_clip->Rate()) / Mixer::Rate : 1;
    return std::llround(std::min<double>(rate * _pitch, Voice::FastestPitch) * double(Voice::One));
}

}  // namespace Veltrane::Engine
