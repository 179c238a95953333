#include "engine/io/Digest.h"
#include "save/SaveManager.h"

#ifndef VELTRANE_SEAL
#define VELTRANE_SEAL "veltrane.seal/7f1c-linh-kiem-dao-tong."
#endif

namespace Veltrane::Save {

namespace {

constexpr std::string_view sealText = VELTRANE_SEAL;
static_assert(sealText.size() == 38, "builds that are to read the same saves share one text of 38 characters");

constexpr std::string_view sealHead = "{\"_m\":\"";
constexpr size_t MacLen = 64, quoteAt = sealHead.size() + MacLen;

}  // namespace

std::string SaveManager::Mac(std::string_view json) {
    static const auto key = Digest::Sha256(sealText);
    return Digest::Hex(Digest::HmacSha256(Digest::View(key), json));
}

// The seal becomes the first member of the save's own object.
std::string SaveManager::Seal(std::string_view json) {
    std::string sealed;
    sealed.reserve(quoteAt + 1 + json.size());
    ((sealed += sealHead) += Mac(json)) += '"';
    if (json.size() < 3) return sealed += '}';
    return (sealed += ',') += json.substr(1);
}

SealMark SaveManager::Unseal(std::string_view text, std::string& json) {
    json = text;
    if (!text.starts_with(sealHead)) return SealMark::None;
    if (text.size() < quoteAt + 2 || text[quoteAt] != '"') return SealMark::Broken;

    char next = text[quoteAt + 1];
    if (next != ',' && next != '}') return SealMark::Broken;
    json = "{";
    json += next == ',' ? text.substr(quoteAt + 2) : "}";
    return Digest::Same(Mac(json), text.substr(sealHead.size(), MacLen)) ? SealMark::Sound : SealMark::Broken;
}

}  // namespace Veltrane::Save
