#include "engine/audio/SoundClip.h"

#include <vorbis/vorbisfile.h>

#include <algorithm>
#include <thread>

#include "engine/base/Log.h"

namespace Veltrane::Engine {

namespace {

constexpr double WholeSeconds = 8;       // effects are heard again and again, and must answer at once
constexpr int64_t PartFrames = 1 << 17;  // 2.7 s of a long clip
constexpr int64_t MostSeconds = 1800;    // a damaged file may claim any length

struct VorbisFile {
    OggVorbis_File file;
    bool open;

    explicit VorbisFile(const SoundClip::Source& source) : open(Open(source)) {}
    VorbisFile(const VorbisFile&) = delete;
    VorbisFile& operator=(const VorbisFile&) = delete;
    ~VorbisFile() {
        if (open) ov_clear(&file);
    }

private:
    bool Open(const SoundClip::Source& source) {
        if (source.bytes.empty()) return ov_fopen(source.path.c_str(), &file) == 0;
        FILE* in = fmemopen(const_cast<char*>(source.bytes.data()), source.bytes.size(), "rb");
        if (in && ov_open(in, &file, nullptr, 0) == 0) return true;
        if (in) std::fclose(in);
        return false;
    }
};

// From a sample of the file to its end; false if some of it was damaged. The length holds in any case.
bool DecodeOnce(const SoundClip::Source& source, SoundData& data, int64_t from, int64_t length) {
    VorbisFile in(source);
    const int64_t end = data.ready + length - from;
    bool good = in.open && ov_pcm_seek(&in.file, from) == 0;
    while (in.open && data.ready < end && data.passed != SoundData::Abandoned) {
        int16_t part[4096];
        int stream;
        const long bytes = ov_read(&in.file, reinterpret_cast<char*>(part), sizeof part, 0, 2, 1, &stream);
        if (bytes == 0) break;
        if (bytes > 0)
            data.Append(part, std::min<int64_t>(bytes / 2 / data.channels, end - data.ready));
        else
            good = false;
    }
    good &= data.ready == end;
    data.Finish(end);
    return good || data.passed == SoundData::Abandoned;
}

void Decode(const SoundClip::Source& source, SoundData& data, int64_t from, int64_t length, bool loop) {
    bool good = DecodeOnce(source, data, from, length);
    if (!good) Log::Error("[Sound] damaged: " + source.path.string());
    while (loop && data.passed != SoundData::Abandoned) DecodeOnce(source, data, 0, length);
}

}  // namespace

std::shared_ptr<SoundClip> SoundClip::Open(const std::filesystem::path& file) {
    return std::filesystem::exists(file) ? Open(Source{file, {}}) : nullptr;
}

std::shared_ptr<SoundClip> SoundClip::In(std::string_view file) {
    return file.empty() ? nullptr : Open(Source{"in a bundle", file});
}

std::shared_ptr<SoundClip> SoundClip::Open(const Source& source) {
    VorbisFile in(source);
    const vorbis_info* info = in.open ? ov_info(&in.file, -1) : nullptr;
    const int64_t length = info ? ov_pcm_total(&in.file, -1) : 0;
    if (length <= 0 || length > MostSeconds * info->rate || info->channels < 1 || info->channels > 2) {
        Log::Error("[Sound] cannot be read: " + source.path.string());
        return nullptr;
    }
    auto clip = std::make_shared<SoundClip>();
    clip->_source = source;
    clip->_length = length;
    clip->_rate = int(info->rate);
    clip->_channels = info->channels;
    return clip;
}

std::shared_ptr<SoundClip> SoundClip::Of(std::span<const int16_t> samples, int channels, int rate) {
    auto clip = std::make_shared<SoundClip>();
    clip->_length = int64_t(samples.size()) / channels;
    clip->_rate = rate;
    clip->_channels = channels;
    clip->_whole = std::make_shared<SoundData>(channels, clip->_length, true);
    clip->_whole->Append(samples.data(), clip->_length);
    return clip;
}

std::shared_ptr<SoundData> SoundClip::Data(int64_t from, bool loop) {
    if (_whole) return _whole;
    const bool whole = Seconds() <= WholeSeconds;
    if (whole) from = 0;
    auto data = std::make_shared<SoundData>(_channels, whole ? _length : PartFrames, whole);
    std::thread([data, source = _source, from, length = _length, loop = loop && !whole] {
        Decode(source, *data, from, length, loop);
    }).detach();
    if (whole) return _whole = data;
    return {data.get(), [data](SoundData* gone) {
                gone->passed = SoundData::Abandoned;
                gone->passed.notify_one();
            }};
}

}  // namespace Veltrane::Engine
