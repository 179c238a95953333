#include "engine/base/Text.h"

#include <unicode/locid.h>
#include <unicode/normalizer2.h>
#include <unicode/uchar.h>
#include <unicode/unistr.h>

namespace Veltrane::Engine::Utf {

namespace {

icu::UnicodeString Icu(std::string_view text) {
    return icu::UnicodeString::fromUTF8(icu::StringPiece(text.data(), int(text.size())));
}

std::string Plain(const icu::UnicodeString& text) {
    std::string out;
    text.toUTF8String(out);
    return out;
}

}  // namespace

std::u16string ToUtf16(std::string_view text) {
    icu::UnicodeString units = Icu(text);
    return {units.getBuffer(), size_t(units.length())};
}

std::string ToUtf8(std::u16string_view text) {
    return Plain(icu::UnicodeString(false, text.data(), int(text.size())));
}

int Length(std::string_view text) {
    int units = 0;
    for (unsigned char c : text) units += (c & 0xC0) != 0x80 ? (c >= 0xF0 ? 2 : 1) : 0;
    return units;
}

std::string Cut(std::string_view text, int units) {
    size_t end = 0;
    while (end < text.size()) {
        unsigned char lead = text[end];
        units -= lead >= 0xF0 ? 2 : 1;
        if (units < 0) break;
        do ++end;
        while (end < text.size() && (text[end] & 0xC0) == 0x80);
    }
    return std::string(text.substr(0, end));
}

std::string Trim(std::string_view text) {
    const std::u16string units = ToUtf16(text);
    std::u16string_view kept = units;
    while (!kept.empty() && u_isUWhiteSpace(kept.front())) kept.remove_prefix(1);
    while (!kept.empty() && u_isUWhiteSpace(kept.back())) kept.remove_suffix(1);
    return ToUtf8(kept);
}

int Compare(std::string_view a, std::string_view b) {
    return ToUtf16(a).compare(ToUtf16(b));
}

std::string Upper(std::string_view text, const char* language) {
    return Plain(Icu(text).toUpper(icu::Locale(language)));
}

std::string Lower(std::string_view text, const char* language) {
    return Plain(Icu(text).toLower(icu::Locale(language)));
}

std::string Compose(std::string_view text) {
    UErrorCode error = U_ZERO_ERROR;
    const icu::Normalizer2* composer = icu::Normalizer2::getNFCInstance(error);
    icu::UnicodeString composed = U_FAILURE(error) ? Icu(text) : composer->normalize(Icu(text), error);
    return U_FAILURE(error) ? std::string(text) : Plain(composed);
}

}  // namespace Veltrane::Engine::Utf
