#include "Vorbis.h"
#include <vorbis/vorbisenc.h>
#include <vorbis/vorbisfile.h>
#include <algorithm>
#include <fstream>
#include <stdexcept>

namespace Veltrane::Compose {

namespace {

struct Encoder {
    vorbis_info info;
    vorbis_comment comment;
    vorbis_dsp_state state;
    vorbis_block block;
    ogg_stream_state stream;
    std::ofstream out;

    Encoder(const std::filesystem::path& file, int channels, float quality) : out(file, std::ios::binary) {
        vorbis_info_init(&info);
        if (!out || vorbis_encode_init_vbr(&info, channels, Rate, quality))
            throw std::runtime_error("cannot write " + file.string());
        vorbis_comment_init(&comment);
        vorbis_analysis_init(&state, &info);
        vorbis_block_init(&state, &block);
        ogg_stream_init(&stream, 1);
        ogg_packet packets[3];
        vorbis_analysis_headerout(&state, &comment, &packets[0], &packets[1], &packets[2]);
        for (auto& packet : packets) ogg_stream_packetin(&stream, &packet);
        Write(ogg_stream_flush);
    }
    ~Encoder() {
        ogg_stream_clear(&stream);
        vorbis_block_clear(&block);
        vorbis_dsp_clear(&state);
        vorbis_comment_clear(&comment);
        vorbis_info_clear(&info);
    }
    void Write(int (*pages)(ogg_stream_state*, ogg_page*)) {
        for (ogg_page page; pages(&stream, &page);) {
            out.write(reinterpret_cast<char*>(page.header), page.header_len);
            out.write(reinterpret_cast<char*>(page.body), page.body_len);
        }
    }
    void Drain() {
        while (vorbis_analysis_blockout(&state, &block) == 1) {
            vorbis_analysis(&block, nullptr);
            vorbis_bitrate_addblock(&block);
            for (ogg_packet packet; vorbis_bitrate_flushpacket(&state, &packet);) {
                ogg_stream_packetin(&stream, &packet);
                Write(ogg_stream_pageout);
            }
        }
    }
};

}  // namespace

void Save(const std::filesystem::path& file, const Stereo& sound, float quality) {
    int channels = sound.left == sound.right ? 1 : 2;
    Encoder encoder(file, channels, quality);
    for (size_t at = 0; at < sound.Size(); at += 4096) {
        size_t count = std::min<size_t>(4096, sound.Size() - at);
        float** buffer = vorbis_analysis_buffer(&encoder.state, int(count));
        std::copy_n(&sound.left[at], count, buffer[0]);
        if (channels == 2) std::copy_n(&sound.right[at], count, buffer[1]);
        vorbis_analysis_wrote(&encoder.state, int(count));
        encoder.Drain();
    }
    vorbis_analysis_wrote(&encoder.state, 0);
    encoder.Drain();
    encoder.Write(ogg_stream_flush);
    if (!encoder.out.flush()) throw std::runtime_error("cannot write all of " + file.string());
}

Stereo Load(const std::filesystem::path& file) {
    OggVorbis_File in;
    if (ov_fopen(file.c_str(), &in)) throw std::runtime_error("cannot read " + file.string());
    Stereo out;
    float** part;
    int stream, channels = ov_info(&in, -1)->channels;
    for (long count; (count = ov_read_float(&in, &part, 4096, &stream)) > 0;) {
        out.left.insert(out.left.end(), part[0], part[0] + count);
        out.right.insert(out.right.end(), part[channels - 1], part[channels - 1] + count);
    }
    ov_clear(&in);
    return out;
}

}  // namespace Veltrane::Compose
