#pragma once

#include <cstddef>
#include <new>
#include <type_traits>

#include "core/Names.h"

namespace Veltrane::Battle {

// A function held in place: what happens later in battle time costs no allocation.
class SimAction {
public:
    template <class F>
    SimAction(F function) : _run([](std::byte* held) { (*std::launder(reinterpret_cast<F*>(held)))(); }) {
        static_assert(std::is_trivially_copyable_v<F> && sizeof(F) <= sizeof(_held));
        new (_held) F(function);
    }
    void operator()() { _run(_held); }

private:
    void (*_run)(std::byte*);
    alignas(8) std::byte _held[112];
};

}  // namespace Veltrane::Battle
