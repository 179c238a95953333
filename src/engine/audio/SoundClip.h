#pragma once

#include <atomic>
#include <cstdint>
#include <filesystem>
#include <memory>
#include <span>

namespace Veltrane::Engine {

// The samples of a clip, filled from its start by a worker while they may already be heard.
struct SoundData {
    int channels;
    std::unique_ptr<int16_t[]> samples;
    std::atomic<int64_t> ready = 0;       // frames decoded so far
    std::atomic<bool> abandoned = false;  // nobody wants the rest
};

// An Ogg Vorbis file. Long ones take up memory only while a source holds them.
class SoundClip {
public:
    static std::shared_ptr<SoundClip> Open(const std::filesystem::path& file);  // null if missing or damaged
    static std::shared_ptr<SoundClip> Of(std::span<const int16_t> samples, int channels, int rate);

    int64_t Length() const { return _length; }  // in samples of one channel
    int Rate() const { return _rate; }
    double Seconds() const { return double(_length) / _rate; }

    std::shared_ptr<const SoundData> Data();  // begins to decode if need be
    void Wait();                              // until all of it is decoded

private:
    std::filesystem::path _file;
    int64_t _length = 0;
    int _rate = 0;
    int _channels = 0;
    std::weak_ptr<SoundData> _data;
    std::shared_ptr<SoundData> _kept;
};

}  // namespace Veltrane::Engine
