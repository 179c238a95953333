#pragma once

#include <fstream>
#include <string>

#include "engine/io/Files.h"
#include "engine/render/Texture.h"

namespace Veltrane {

// A folder of content with plain pictures, as the build would make it.
struct MadeContent {
    explicit MadeContent(Engine::Path folder) : root(std::move(folder)) {}

    void Picture(const std::string& path, int width, int height, int border = 0) const {
        Engine::Pixels pixels(width, height);
        std::fill(pixels.rgba.begin(), pixels.rgba.end(), uint8_t(255));
        std::filesystem::create_directories((root / path).parent_path());
        Engine::WritePng((root / (path + ".png")).string(), pixels);
        List(path, width, height, border);
    }
    // One that is still to be made.
    void List(const std::string& path, int width, int height, int border = 0) const {
        std::ofstream index(root / "pictures.idx", std::ios::app);
        index << path << ' ' << width << ' ' << height << " 0.5 0.5 100 " << border << '\n';
    }
    void Text(const std::string& path, std::string_view text) const { Engine::Files::Write(root / path, text); }

    // All that tests of the kit are given.
    static MadeContent& Here() {
        static MadeContent here(std::filesystem::temp_directory_path() / ("veltrane-kit-" + std::to_string(getpid())));
        return here;
    }

    const Engine::Path root;
};

}  // namespace Veltrane
