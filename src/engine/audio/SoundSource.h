#pragma once

#include <memory>

#include "engine/audio/Mixer.h"
#include "engine/audio/SoundClip.h"
#include "engine/base/Ref.h"

namespace Veltrane::Engine {

// Plays one clip at a time. Whatever is changed while it sounds ramps, so nothing clicks.
class SoundSource : public Referable {
public:
    explicit SoundSource(Mixer& mixer, bool loop = false);
    ~SoundSource() override;

    const std::shared_ptr<SoundClip>& Clip() const { return _clip; }
    float Pitch() const { return _pitch; }
    void SetClip(std::shared_ptr<SoundClip> clip);  // another clip ends what plays
    void SetVolume(float volume);
    void SetPitch(float pitch);  // playback rate

    void Play();                 // from the start, as soon as the clip's first samples are decoded
    void PlayAt(int64_t frame);  // at a moment of the mixer's clock, exactly
    void Stop();
    bool IsPlaying() const;

    int64_t Position() const;  // in samples of the clip
    void SetPosition(int64_t sample);

private:
    friend class Mixer;
    Voice Fresh(int64_t place) const;
    void Replace(Voice voice);
    int64_t Step() const;

    Mixer& _mixer;
    std::shared_ptr<SoundClip> _clip;
    Voice _voice;  // shared with the mixer's thread
    const bool _loop;
    float _volume = 1;
    float _pitch = 1;
};

}  // namespace Veltrane::Engine
