// A finished picture: 8 bits a channel, alpha not multiplied in.
#pragma once
#include <cstddef>
#include <cstdint>
#include <vector>

namespace Veltrane::Paint {

struct Size {
    int w, h;
};

struct Bitmap {
    int w = 0, h = 0;
    std::vector<uint8_t> rgba;

    Bitmap() = default;
    Bitmap(int width, int height) : w(width), h(height), rgba(size_t(width) * height * 4) {}
    uint8_t* At(int x, int y) { return &rgba[(size_t(y) * w + x) * 4]; }
    const uint8_t* At(int x, int y) const { return &rgba[(size_t(y) * w + x) * 4]; }
};

}  // namespace Veltrane::Paint
