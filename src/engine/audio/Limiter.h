#pragma once

#include <array>
#include <span>

namespace Veltrane::Engine {

// Keeps a crowd of sounds below full level without distortion: it sees a peak one block ahead and turns down in time.
class Limiter {
public:
    static constexpr size_t Block = 256;  // frames
    using Frames = std::array<float, Block * 2>;

    void Pass(Frames& stereo);  // what comes out is one block older

private:
    Frames _held{};
    float _allowed = 1;  // gain that the held block bears
    float _gain = 1;
};

}  // namespace Veltrane::Engine
