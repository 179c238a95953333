#pragma once

#include <functional>

#include "core/Names.h"

namespace Veltrane::Core {

// Short vibrations that go with what is touched and won, if the settings want them.
struct Haptics {
    enum class Kind { Selection, Light, Medium, Heavy, Success, Failure };

    static constexpr float MinInterval = 0.08f;
    static inline std::function<void(Kind)> Motor;  // none on a device that cannot vibrate

    static void Play(Kind kind);
    static void Reset() { _last = -1; }

private:
    static inline double _last = -1;
};

}  // namespace Veltrane::Core
