#pragma once

#include <cstdint>
#include <filesystem>
#include <memory>
#include <span>
#include <string_view>

#include "engine/audio/SoundData.h"

namespace Veltrane::Engine {

// An Ogg Vorbis file. Short ones stay in memory once heard; long ones are decoded anew for everyone who plays them.
class SoundClip {
public:
    static std::shared_ptr<SoundClip> Open(const std::filesystem::path& file);  // null if missing or damaged
    static std::shared_ptr<SoundClip> In(std::string_view file);  // in memory, where it stays for the clip's life
    static std::shared_ptr<SoundClip> Of(std::span<const int16_t> samples, int channels, int rate);

    int64_t Length() const { return _length; }  // in samples of one channel
    int Rate() const { return _rate; }
    double Seconds() const { return double(_length) / _rate; }

    std::shared_ptr<SoundData> Data(int64_t from, bool loop);  // for one who begins at this sample

    struct Source {
        std::filesystem::path path;
        std::string_view bytes;  // in place of a path
    };

private:
    static std::shared_ptr<SoundClip> Open(const Source& source);

    Source _source;
    int64_t _length = 0;
    int _rate = 0;
    int _channels = 0;
    std::shared_ptr<SoundData> _whole;
};

}  // namespace Veltrane::Engine
