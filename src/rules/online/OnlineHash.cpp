#include "online/OnlineHash.h"

#include <algorithm>

#include "engine/base/Text.h"

namespace Veltrane::Online::OnlineHash {

uint32_t Fnv(std::string_view text) {
    uint32_t hash = 0x811C9DC5;
    for (char16_t unit : Utf::ToUtf16(text)) hash = (hash ^ unit) * 0x01000193;
    return hash;
}

uint32_t Mix(uint32_t h) {
    h ^= h >> 16;
    h *= 0x7FEB352D;
    h ^= h >> 15;
    h *= 0x846CA68B;
    return h ^ h >> 16;
}

uint32_t Hash(uint32_t a, uint32_t b, uint32_t c) {
    uint32_t h = Mix(a);
    h = Mix(h ^ b * 0x9E3779B1);
    return Mix(h ^ c * 0x85EBCA77);
}

float U01(uint32_t h) {
    return float(Mix(h) & 0xFFFFFF) / 16777216;
}

size_t Index(uint32_t h, size_t count, size_t first) {
    return size_t(U01(h) * float(std::min(count, first))) % count;
}

}  // namespace Veltrane::Online::OnlineHash
