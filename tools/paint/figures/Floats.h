// Arithmetic on several pixels at once: masks and the canvas are worked on run by run.
#pragma once
#include <cmath>
#include <cstdint>
#include <cstring>

#include "../common/Maths.h"

namespace Veltrane::Figures {

// Neighbouring floats of a row, as many as the processor computes at once. They may begin anywhere, which `auto`
// forgets.
#ifdef __AVX__
constexpr int Run = 8;
#else
constexpr int Run = 4;
#endif
typedef float Floats __attribute__((vector_size(Run * sizeof(float)), aligned(sizeof(float)), may_alias));
typedef int32_t Words __attribute__((vector_size(sizeof(Floats)), aligned(sizeof(int32_t)), may_alias));

using Veltrane::Clamp01;
using Veltrane::Smooth;

inline Floats All(float v) {
    return Floats{} + v;
}
inline Floats Counted(float from) {  // from, from + 1, from + 2...
    Floats v;
    for (int i = 0; i < Run; i++) v[i] = from + i;
    return v;
}
inline Floats Root(Floats v) {
    for (int i = 0; i < Run; i++) v[i] = std::sqrt(v[i]);
    return v;
}
inline Floats Least(Floats a, Floats b) {
    return a < b ? a : b;
}
inline Floats Most(Floats a, Floats b) {
    return a > b ? a : b;
}
inline Floats Clamp01(Floats v) {
    return Least(Most(v, Floats{}), All(1));
}
inline Floats Smooth(float from, float to, Floats v) {
    Floats t = Clamp01((v - from) * (1 / (to - from)));
    return t * t * (3 - 2 * t);
}
inline Floats Mix(Floats a, Floats b, Floats t) {
    return a + (b - a) * t;
}
inline bool IsZero(const Floats& v) {
    uint64_t pairs[Run / 2], all = 0;
    std::memcpy(pairs, &v, sizeof pairs);
    for (uint64_t pair : pairs) all |= pair;
    return !all;
}

}  // namespace Veltrane::Figures
