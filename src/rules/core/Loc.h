#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <initializer_list>
#include <string>
#include <string_view>
#include <unordered_map>

#include "core/NumberText.h"

namespace Veltrane::Core {

// The system's language, where a locale tag says nothing.
enum class SystemLanguage { Other, Chinese, ChineseTraditional, Japanese, Korean, Thai, Vietnamese };

// Every text in the code and the data is Vietnamese and is itself the key of its translation.
struct Loc {
    struct Hash : std::hash<std::string_view> {
        using is_transparent = void;
    };
    using Catalog = std::unordered_map<std::string, std::string, Hash, std::equal_to<>>;

    static constexpr std::array<std::string_view, 8> Langs{"vi", "en", "zh-Hans", "zh-Hant", "th", "ms", "ko", "ja"};
    static constexpr std::array<std::string_view, 8> Names{"Tiếng Việt", "English",       "简体中文", "繁體中文",
                                                           "ภาษาไทย",    "Bahasa Melayu", "한국어",   "日本語"};

    static void Init(std::string_view forced = {});
    static const std::string& Lang();
    static bool IsVi();
    static bool Cjk();
    static bool Thai();

    static std::string Chosen();                // the player's pick, empty for none
    static void Choose(std::string_view lang);  // from the next start on
    static std::string Detect();
    static std::string FromTag(std::string_view tag, SystemLanguage system);

    static constexpr std::string_view Key(std::string_view vi) { return vi; }  // a table's word without an accent
    static std::string T(std::string_view vi);
    static std::string T(std::string_view vi, std::string_view context);
    template <class... Args>
    static std::string F(std::string_view vi, const Args&... args) {
        return Filled(vi, {TextArg(args)...});
    }
    static std::string Vi(std::string_view shown);  // the Vietnamese text behind a shown one
    static std::string Join(std::string_view a, std::string_view b);
    static std::string Listed(const std::vector<std::string>& items);  // with the language's own commas

    static const Culture& NumberCulture();
    static void UseForTests(std::string_view lang, Catalog map = {}, Catalog english = {});

private:
    static std::string Filled(std::string_view vi, std::initializer_list<TextArg> args);
};

}  // namespace Veltrane::Core
