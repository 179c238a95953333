#include "engine/io/Digest.h"

#include <openssl/crypto.h>
#include <openssl/evp.h>
#include <openssl/hmac.h>
#include <openssl/rand.h>

#include <fstream>
#include <memory>

#include "engine/base/Failure.h"

namespace Veltrane::Engine::Digest {

namespace {

const unsigned char* Raw(std::string_view data) {
    return reinterpret_cast<const unsigned char*>(data.data());
}

template <size_t N>
Bytes<N> Hashed(std::string_view data, const EVP_MD* kind) {
    Bytes<N> out{};
    if (!EVP_Digest(data.data(), data.size(), out.data(), nullptr, kind, nullptr)) throw Failure("no digest");
    return out;
}

}  // namespace

Bytes<32> Sha256(std::string_view data) {
    return Hashed<32>(data, EVP_sha256());
}

Bytes<16> Md5(std::string_view data) {
    return Hashed<16>(data, EVP_md5());
}

Bytes<16> Md5OfFile(const std::string& path) {
    std::ifstream file(path, std::ios::binary);
    if (!file) throw Failure("cannot read " + path);
    const std::unique_ptr<EVP_MD_CTX, decltype(&EVP_MD_CTX_free)> state(EVP_MD_CTX_new(), &EVP_MD_CTX_free);
    Bytes<16> out{};
    bool good = EVP_DigestInit_ex(state.get(), EVP_md5(), nullptr);
    for (std::string piece(1 << 20, '\0'); good && file;) {
        file.read(piece.data(), std::streamsize(piece.size()));
        good = EVP_DigestUpdate(state.get(), piece.data(), size_t(file.gcount()));
    }
    if (!good || file.bad() || !EVP_DigestFinal_ex(state.get(), out.data(), nullptr)) throw Failure("no digest");
    return out;
}

Bytes<32> HmacSha256(std::string_view key, std::string_view data) {
    Bytes<32> out{};
    if (!HMAC(EVP_sha256(), key.data(), int(key.size()), Raw(data), data.size(), out.data(), nullptr))
        throw Failure("no digest");
    return out;
}

std::string Hex(std::span<const unsigned char> bytes) {
    std::string out;
    out.reserve(bytes.size() * 2);
    for (unsigned char byte : bytes) (out += "0123456789abcdef"[byte >> 4]) += "0123456789abcdef"[byte & 15];
    return out;
}

std::string Base64(std::string_view data) {
    std::string out((data.size() + 2) / 3 * 4 + 1, '\0');
    out.resize(size_t(EVP_EncodeBlock(reinterpret_cast<unsigned char*>(out.data()), Raw(data), int(data.size()))));
    return out;
}

bool Same(std::string_view a, std::string_view b) {
    return a.size() == b.size() && CRYPTO_memcmp(a.data(), b.data(), a.size()) == 0;
}

std::string RandomBytes(size_t count) {
    std::string out(count, '\0');
    if (RAND_bytes(reinterpret_cast<unsigned char*>(out.data()), int(count)) != 1) throw Failure("no random bytes");
    return out;
}

std::string RandomId() {
    std::string bytes = RandomBytes(16);
    return Hex({Raw(bytes), bytes.size()});
}

}  // namespace Veltrane::Engine::Digest
