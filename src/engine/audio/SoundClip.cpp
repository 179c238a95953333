#include "engine/audio/SoundClip.h"

#include <vorbis/vorbisfile.h>

#include <algorithm>
#include <thread>

#include "engine/base/Log.h"

namespace Veltrane::Engine {

namespace {

constexpr double KeptSeconds = 6;      // effects are heard again and again, and must answer at once
constexpr int64_t MostSeconds = 1800;  // a damaged file may claim any length

struct VorbisFile {
    OggVorbis_File file;
    bool open;

    explicit VorbisFile(const std::filesystem::path& path) : open(ov_fopen(path.c_str(), &file) == 0) {}
    VorbisFile(const VorbisFile&) = delete;
    VorbisFile& operator=(const VorbisFile&) = delete;
    ~VorbisFile() {
        if (open) ov_clear(&file);
    }
};

// A damaged part stays silent, so that the length holds.
void Decode(const std::filesystem::path& path, SoundData& data, int64_t length) {
    VorbisFile in(path);
    const int64_t frameBytes = data.channels * int64_t(sizeof(int16_t));
    bool whole = in.open;
    int64_t done = 0;
    while (in.open && done < length && !data.abandoned) {
        int stream;
        int room = int(std::min<int64_t>((length - done) * frameBytes, 16384));
        long bytes = ov_read(&in.file, reinterpret_cast<char*>(data.samples.get() + done * data.channels), room, 0,
                             sizeof(int16_t), 1, &stream);
        if (bytes == 0) break;
        if (bytes < 0) {
            whole = false;
            continue;
        }
        done += bytes / frameBytes;
        data.ready.store(done, std::memory_order_release);
    }
    if (data.abandoned) return;
    if (!whole || done < length) Log::Error("[Sound] damaged: " + path.string());
    std::fill_n(data.samples.get() + done * data.channels, (length - done) * data.channels, int16_t(0));
    data.ready.store(length, std::memory_order_release);
    data.ready.notify_all();
}

}  // namespace

std::shared_ptr<SoundClip> SoundClip::Open(const std::filesystem::path& file) {
    if (!std::filesystem::exists(file)) return nullptr;
    VorbisFile in(file);
    const vorbis_info* info = in.open ? ov_info(&in.file, -1) : nullptr;
    int64_t length = info ? ov_pcm_total(&in.file, -1) : 0;
    if (length <= 0 || length > MostSeconds * info->rate || info->channels < 1 || info->channels > 2) {
        Log::Error("[Sound] cannot be read: " + file.string());
        return nullptr;
    }
    auto clip = std::make_shared<SoundClip>();
    clip->_file = file;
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
    clip->_kept = std::make_shared<SoundData>();
    clip->_kept->channels = channels;
    clip->_kept->samples = std::make_unique_for_overwrite<int16_t[]>(samples.size());
    clip->_kept->ready = clip->_length;
    std::ranges::copy(samples, clip->_kept->samples.get());
    clip->_data = clip->_kept;
    return clip;
}

std::shared_ptr<const SoundData> SoundClip::Data() {
    if (auto data = _data.lock()) return data;
    auto buffer = std::make_shared<SoundData>();
    buffer->channels = _channels;
    buffer->samples = std::make_unique_for_overwrite<int16_t[]>(size_t(_length * _channels));
    std::thread([buffer, file = _file, length = _length] { Decode(file, *buffer, length); }).detach();

    std::shared_ptr<SoundData> data(buffer.get(), [buffer](SoundData* gone) { gone->abandoned = true; });
    _data = data;
    if (Seconds() <= KeptSeconds) _kept = data;
    return data;
}

void SoundClip::Wait() {
    auto data = Data();
    for (int64_t ready; (ready = data->ready) < _length;) data->ready.wait(ready);
}

}  // namespace Veltrane::Engine
