#pragma once

#include <array>
#include <cstdint>
#include <span>
#include <string>
#include <string_view>

namespace Veltrane::Engine::Digest {

template <size_t N>
using Bytes = std::array<unsigned char, N>;

Bytes<32> Sha256(std::string_view data);
Bytes<32> HmacSha256(std::string_view key, std::string_view data);
Bytes<16> Md5(std::string_view data);
Bytes<16> Md5OfFile(const std::string& path);  // in pieces, whatever its size

std::string Hex(std::span<const unsigned char> bytes);  // lower case
std::string Base64(std::string_view data);

// Takes as long for every pair of one length, so that nothing can be guessed piece by piece.
bool Same(std::string_view a, std::string_view b);

std::string RandomBytes(size_t count);  // fit for secrets
std::string RandomId();                 // 32 hexadecimal digits

inline std::string_view View(std::span<const unsigned char> bytes) {
    return {reinterpret_cast<const char*>(bytes.data()), bytes.size()};
}

}  // namespace Veltrane::Engine::Digest
