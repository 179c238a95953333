#pragma once

#include <filesystem>
#include <fstream>
#include <string_view>

#include "engine/audio/Mixer.h"

namespace Veltrane::Audio {

// Takes the place of the sound device and writes all that is heard into a folder: heard.wav, the same without effects
// in music.wav, and every effect in effects.tsv. `tools/compose/listen` makes a table of it.
class Recorder {
public:
    Recorder(Engine::Mixer& mixer, const std::filesystem::path& folder);
    Recorder(const Recorder&) = delete;
    Recorder& operator=(const Recorder&) = delete;
    ~Recorder();

    void Update(double seconds);                                               // once a frame
    void Note(std::string_view clip, float volume, float pitch, double lost);  // seconds that another one still had

private:
    Engine::Mixer& _mixer;
    std::ofstream _heard, _music, _effects;
    double _owed = 0;  // frames
};

}  // namespace Veltrane::Audio
