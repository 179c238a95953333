// Where a painter leaves what it made: files named after their resource, written whole or not at all.
#pragma once
#include <filesystem>
#include <string>
#include <vector>

#include "Bitmap.h"

namespace Veltrane::Paint {

// What the game must know of a picture beside its pixels. Places are shares of the size, from the lower left.
struct SpriteInfo {
    float pivotX = 0.5f, pivotY = 0.5f;
    int margin = 0;    // on every side, never stretched
    float detail = 1;  // pixels kept for each one painted: 0.5 = half size
};

// The picture's line in the index that the game reads.
std::string Listed(const std::string& name, int w, int h, const SpriteInfo& info);

class Output {
public:
    // `name` is the resource's path below `root`, without ending.
    Output(std::filesystem::path root, std::string name) : _root(std::move(root)), _name(std::move(name)) {}

    void Picture(const Bitmap& picture, const SpriteInfo& info = {}, const std::string& suffix = "");
    void Text(const std::string& text, const std::string& suffix = "");

    std::vector<std::string> files;     // below the root
    std::vector<std::string> pictures;  // one line of the index each

private:
    std::filesystem::path _root;
    std::string _name;

    void Write(const std::string& file, const void* data, size_t size);
};

// Replaces a file in one step, so that no reader ever sees half of it.
void WriteWhole(const std::filesystem::path& path, const void* data, size_t size);

}  // namespace Veltrane::Paint
