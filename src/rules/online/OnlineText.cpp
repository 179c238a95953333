#include "online/OnlineText.h"

#include <unicode/uchar.h>
#include <unicode/unorm2.h>

#include <algorithm>
#include <span>

#include "core/Loc.h"
#include "engine/base/Text.h"

namespace Veltrane::Online::OnlineText {

// Everything here works on UTF-16, unit by unit, so that a folded text is as long as its source.

static char16_t FoldChar(char16_t unit) {
    if (unit < 128) return char16_t(u_tolower(unit));
    // What follows the first letter of a Korean syllable is no accent.
    if (U16_IS_SURROGATE(unit) || ublock_getCode(unit) == UBLOCK_HANGUL_SYLLABLES) return unit;
    char16_t lower = char16_t(u_tolower(unit));
    if (lower == u'đ') return u'd';
    UErrorCode error = U_ZERO_ERROR;
    char16_t parts[32];
    int length = unorm2_getDecomposition(unorm2_getNFDInstance(&error), lower, parts, std::size(parts), &error);
    return length > 0 && U_SUCCESS(error) ? parts[0] : lower;
}

static std::u16string Folded(std::u16string text) {
    std::ranges::transform(text, text.begin(), FoldChar);
    return text;
}

static std::u16string Lowered(std::u16string text) {
    for (char16_t& unit : text)
        if (!U16_IS_SURROGATE(unit)) unit = char16_t(u_tolower(unit));
    return text;
}

static bool IsSpace(char16_t unit) {
    return u_isUWhiteSpace(unit);
}

std::string Fold(std::string_view s) {
    return Utf::ToUtf8(Folded(Utf::ToUtf16(s)));
}

bool Contains(std::string_view haystack, std::string_view needle) {
    if (needle.empty()) return false;
    std::u16string wanted = Folded(Utf::ToUtf16(Utf::Trim(needle)));
    return Folded(Utf::ToUtf16(haystack)).find(wanted) != std::u16string::npos;
}

std::string Filled(std::string text, std::initializer_list<std::pair<std::string_view, std::string>> values) {
    for (const auto& [placeholder, value] : values)
        for (size_t at = 0; (at = text.find(placeholder, at)) != std::string::npos; at += value.size())
            text.replace(at, placeholder.size(), value);
    return text;
}

std::string Clean(std::string_view s, int max) {
    constexpr int mostMarks = 3;  // on one letter: a tower of them would cover what others wrote above
    std::u16string kept;
    int marks = 0;
    for (char16_t unit : Utf::ToUtf16(s)) {
        marks = U_GET_GC_MASK(unit) & U_GC_M_MASK ? marks + 1 : 0;
        if (marks > mostMarks || u_charType(unit) == U_CONTROL_CHAR) continue;
        if (!IsSpace(unit))
            kept += unit;
        else if (!kept.empty() && kept.back() != u' ')
            kept += u' ';
    }
    return MaskProfanity(Utf::Trim(Utf::Cut(Utf::Trim(Utf::ToUtf8(kept)), max)));
}

static bool IsProfane(const std::u16string& word) {
    static constexpr std::u16string_view BadExact[]{u"địt", u"đụ", u"lồn", u"cặc", u"buồi", u"đéo", u"đĩ", u"cứt"};
    static constexpr std::u16string_view BadFolded[]{u"dm",   u"dmm", u"dcm",  u"dkm",   u"dit",  u"djt",
                                                     u"vcl",  u"vkl", u"vl",   u"clm",   u"cmm",  u"dmcs",
                                                     u"fuck", u"fck", u"shit", u"bitch", u"cunt", u"dick"};
    return std::ranges::find(BadExact, Lowered(word)) != std::end(BadExact) ||
           std::ranges::find(BadFolded, Folded(word)) != std::end(BadFolded);
}

std::string MaskProfanity(std::string_view s) {
    std::u16string text = Utf::ToUtf16(s);
    bool masked = false;
    for (size_t from = 0; from < text.size();) {
        size_t to = from;
        while (to < text.size() && u_isalnum(text[to])) to++;
        if (to > from && IsProfane(text.substr(from, to - from))) {
            std::fill(text.begin() + long(from), text.begin() + long(to), u'*');
            masked = true;
        }
        from = to + 1;
    }
    return masked ? Utf::ToUtf8(text) : std::string(s);
}

bool HasProfanity(std::string_view s) {
    return MaskProfanity(s) != s;
}

static std::string EmojiText(UChar32 code) {
    switch (code) {
        case 0x1F389:
            return Loc::T("(chúc mừng)");
        case 0x1F44D:
            return "(like)";
        case 0x1F600:
        case 0x1F601:
        case 0x1F603:
        case 0x1F604:
        case 0x1F606:
            return ":D";
        case 0x1F602:
        case 0x1F923:
            return "=))";
        case 0x1F60A:
        case 0x1F642:
            return ":)";
        case 0x1F4AA:
            return Loc::T("(cố lên)");
        case 0x1F525:
            return "(hot)";
        case 0x1F622:
        case 0x1F62D:
            return "T_T";
        case 0x1F64F:
            return Loc::T("(cảm tạ)");
        default:
            return {};
    }
}

static bool IsDrawnByPhones(char16_t unit) {
    return U16_IS_SURROGATE(unit) || unit == 0x200D || unit == 0xFE0F || (unit >= 0x2600 && unit <= 0x27BF);
}

std::string Displayable(std::string_view s) {
    std::u16string text = Utf::ToUtf16(s), shown;
    if (std::ranges::none_of(text, IsDrawnByPhones)) return std::string(s);
    for (size_t i = 0; i < text.size(); i++) {
        if (text[i] == 0x2764) {
            shown += u"<3";
        } else if (U16_IS_LEAD(text[i]) && i + 1 < text.size() && U16_IS_TRAIL(text[i + 1])) {
            shown += Utf::ToUtf16(EmojiText(U16_GET_SUPPLEMENTARY(text[i], text[i + 1])));
            i++;
        } else if (!IsDrawnByPhones(text[i])) {
            shown += text[i];
        }
    }
    for (size_t at = 0; (at = shown.find(u"  ", at)) != std::u16string::npos; at++) shown.erase(at, 1);
    return Utf::Trim(Utf::ToUtf8(shown));
}

// Letters may carry marks: Thai vowels are written so.
static bool IsNameText(const std::u16string& text) {
    bool afterLetter = false;
    for (char16_t unit : text) {
        bool mark = U_GET_GC_MASK(unit) & U_GC_M_MASK;
        if (mark ? !afterLetter : !u_isalnum(unit) && std::u16string_view(u" '-._").find(unit) == std::u16string::npos)
            return false;
        afterLetter = mark || u_isalnum(unit);
    }
    return true;
}

std::string ValidateName(std::string_view name, int min, int max) {
    std::u16string text = Utf::ToUtf16(Utf::Trim(Utf::Compose(name)));
    if (int(text.size()) < min) return Loc::F("Tên quá ngắn (tối thiểu {0} ký tự)", min);
    if (int(text.size()) > max) return Loc::F("Tên quá dài (tối đa {0} ký tự)", max);
    if (!IsNameText(text)) return Loc::T("Tên chỉ gồm chữ, số và khoảng trắng");
    if (HasProfanity(Utf::ToUtf8(text))) return Loc::T("Tên chứa từ ngữ không phù hợp");
    return {};
}

}  // namespace Veltrane::Online::OnlineText
