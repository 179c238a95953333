#include "Output.h"

#include <unistd.h>
#include <webp/encode.h>

#include <cstdio>
#include <stdexcept>
#include <unordered_set>

namespace Veltrane::Paint {

namespace {

// Paintings above this size lose nothing that the eye sees when they are stored like photographs.
constexpr int LargeArea = 500 * 500;

bool FewColours(const Bitmap& picture) {
    std::unordered_set<uint32_t> seen{0};
    uint32_t lately[1 << 12] = {};  // spares most look-ups
    const auto* pixels = reinterpret_cast<const uint32_t*>(picture.rgba.data());
    for (size_t i = 0; i < picture.rgba.size() / 4; i++) {
        uint32_t& last = lately[pixels[i] * 0x9e3779b1 >> 20];
        if (last == pixels[i]) continue;
        last = pixels[i];
        if (seen.insert(last).second && seen.size() > 256) return false;
    }
    return true;
}

struct Encoded {
    WebPMemoryWriter bytes;
    Encoded() { WebPMemoryWriterInit(&bytes); }
    ~Encoded() { WebPMemoryWriterClear(&bytes); }
};

void Encode(const Bitmap& picture, Encoded& out) {
    WebPConfig config;
    WebPPicture source;
    if (!WebPConfigInit(&config) || !WebPPictureInit(&source)) throw std::runtime_error("libwebp does not match");
    const bool few = FewColours(picture);
    config.lossless = few || picture.w * picture.h < LargeArea;
    config.method = config.lossless && !few ? 3 : 2;
    config.quality = few ? 25 : config.lossless ? 10 : 91;  // how hard it tries, or how much is kept
    config.use_sharp_yuv = !config.lossless;
    source.use_argb = 1;
    source.width = picture.w;
    source.height = picture.h;
    source.writer = WebPMemoryWrite;
    source.custom_ptr = &out.bytes;
    bool done = WebPPictureImportRGBA(&source, picture.rgba.data(), picture.w * 4) && WebPEncode(&config, &source);
    WebPPictureFree(&source);
    if (!done) throw std::runtime_error("cannot encode, error " + std::to_string(source.error_code));
}

}  // namespace

void WriteWhole(const std::filesystem::path& path, const void* data, size_t size) {
    std::filesystem::create_directories(path.parent_path());
    std::string fresh = path.string() + ".new" + std::to_string(getpid());
    FILE* file = std::fopen(fresh.c_str(), "wb");
    bool written = file && std::fwrite(data, 1, size, file) == size;
    if (file) written &= std::fclose(file) == 0;
    if (!written || std::rename(fresh.c_str(), path.c_str()) != 0) {
        std::remove(fresh.c_str());
        throw std::runtime_error("cannot write " + path.string());
    }
}

std::string Listed(const std::string& name, int w, int h, const SpriteInfo& info) {
    char line[512];
    std::snprintf(line, sizeof line, "%s %d %d %g %g %g %d", name.c_str(), w, h, info.pivotX, info.pivotY,
                  info.detail * 100, info.margin);
    return line;
}

void Output::Write(const std::string& file, const void* data, size_t size) {
    WriteWhole(_root / file, data, size);
    files.push_back(file);
}

void Output::Picture(const Bitmap& picture, const SpriteInfo& info, const std::string& suffix) {
    Encoded encoded;
    Encode(picture, encoded);
    Write(_name + suffix + ".webp", encoded.bytes.mem, encoded.bytes.size);
    pictures.push_back(Listed(_name + suffix, picture.w, picture.h, info));
}

void Output::Text(const std::string& text, const std::string& suffix) {
    Write(_name + suffix + ".json", text.data(), text.size());
}

}  // namespace Veltrane::Paint
