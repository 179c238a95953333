#include "audio/Recorder.h"

#include <algorithm>
#include <cstdint>

namespace Veltrane::Audio {

using Engine::Mixer;

namespace {

constexpr uint32_t HeaderSize = 44;

void Write(std::ofstream& file, std::span<const float> stereo) {
    std::vector<int16_t> samples(stereo.size());
    std::ranges::transform(stereo, samples.begin(), [](float x) { return int16_t(std::clamp(x, -1.f, 1.f) * 32767); });
    file.write(reinterpret_cast<const char*>(samples.data()), std::streamsize(samples.size() * sizeof(int16_t)));
}

// A WAV file's header holds its length, and so comes last.
void Finish(std::ofstream& file) {
    const uint32_t bytes = uint32_t(file.tellp()) - HeaderSize;
    const auto number = [&](uint32_t value, int size) { file.write(reinterpret_cast<const char*>(&value), size); };
    file.seekp(0);
    file << "RIFF";
    number(bytes + HeaderSize - 8, 4);
    file << "WAVEfmt ";
    number(16, 4);
    number(1, 2);
    number(2, 2);
    number(Mixer::Rate, 4);
    number(Mixer::Rate * 4, 4);
    number(4, 2);
    number(16, 2);
    file << "data";
    number(bytes, 4);
}

}  // namespace

Recorder::Recorder(Mixer& mixer, const std::filesystem::path& folder) : _mixer(mixer) {
    std::filesystem::create_directories(folder);
    _heard.open(folder / "heard.wav", std::ios::binary);
    _music.open(folder / "music.wav", std::ios::binary);
    _effects.open(folder / "effects.tsv");
    _heard.seekp(HeaderSize);
    _music.seekp(HeaderSize);
    _mixer.Loops = [this](std::span<const float> stereo) { Write(_music, stereo); };
}

Recorder::~Recorder() {
    _mixer.Loops = nullptr;
    Finish(_heard);
    Finish(_music);
}

void Recorder::Update(double seconds) {
    _mixer.Tidy();
    _owed += seconds * Mixer::Rate;
    std::vector<float> stereo(size_t(_owed) * 2);
    _owed -= double(stereo.size() / 2);
    _mixer.Render(stereo);
    Write(_heard, stereo);
}

void Recorder::Note(std::string_view clip, float volume, float pitch, double lost) {
    _effects << double(_mixer.Now()) / Mixer::Rate << '\t' << clip << '\t' << volume << '\t' << pitch << '\t' << lost
             << '\n';
}

}  // namespace Veltrane::Audio
