#include "ui/LangFonts.h"

#include <algorithm>
#include <filesystem>
#include <map>

#include "core/Loc.h"
#include "engine/base/Log.h"
#include "engine/io/Resources.h"
#include "ui/Theme.h"

namespace Veltrane::UI::LangFonts {

using Faces = std::map<std::string, std::shared_ptr<FontFace>, std::less<>>;

static constexpr int fieldSize = 72;  // broad strokes: no more is needed for thousands of characters

// Thai letters are small for their size: beside digits they would look like another text.
static float ScaleOf(std::string_view lang) {
    return lang == "th" ? 1.15f : 1;
}

// `face` is the language's place in a file that holds several.
struct Own {
    std::string_view lang, name;
    int face;
};
static constexpr Own own[] = {{"zh-Hans", "NotoSansSC-Bold", 2},
                              {"zh-Hant", "NotoSansTC-Bold", 3},
                              {"ja", "NotoSansJP-Bold", 0},
                              {"ko", "NotoSansKR-Bold", 1},
                              {"th", "NotoSansThai-Bold", 0}};

// A file, or else a family.
struct Candidate {
    std::string_view lang, path;
    int face;
    std::string_view family;
};
static constexpr Candidate candidates[] = {{"zh-Hans", "/system/fonts/NotoSansCJK-Regular.ttc", 2, {}},
                                           {"zh-Hans", {}, 0, "Noto Sans CJK SC"},
                                           {"zh-Hans", {}, 0, "Noto Sans SC"},
                                           {"zh-Hans", "/system/fonts/NotoSansSC-Regular.otf", 0, {}},
                                           {"zh-Hans", "/system/fonts/DroidSansFallbackFull.ttf", 0, {}},
                                           {"zh-Hans", "/system/fonts/DroidSansFallback.ttf", 0, {}},
                                           {"zh-Hans", "C:/Windows/Fonts/msyh.ttc", 0, {}},
                                           {"zh-Hans", {}, 0, "Microsoft YaHei"},
                                           {"zh-Hant", "/system/fonts/NotoSansCJK-Regular.ttc", 3, {}},
                                           {"zh-Hant", {}, 0, "Noto Sans CJK TC"},
                                           {"zh-Hant", {}, 0, "Noto Sans TC"},
                                           {"zh-Hant", "/system/fonts/NotoSansTC-Regular.otf", 0, {}},
                                           {"zh-Hant", "/system/fonts/DroidSansFallbackFull.ttf", 0, {}},
                                           {"zh-Hant", "/system/fonts/DroidSansFallback.ttf", 0, {}},
                                           {"zh-Hant", "C:/Windows/Fonts/msjh.ttc", 0, {}},
                                           {"zh-Hant", {}, 0, "Microsoft JhengHei"},
                                           {"ja", "/system/fonts/NotoSansCJK-Regular.ttc", 0, {}},
                                           {"ja", {}, 0, "Noto Sans CJK JP"},
                                           {"ja", {}, 0, "Noto Sans JP"},
                                           {"ja", "/system/fonts/NotoSansJP-Regular.otf", 0, {}},
                                           {"ja", "/system/fonts/DroidSansJapanese.ttf", 0, {}},
                                           {"ja", "/system/fonts/DroidSansFallbackFull.ttf", 0, {}},
                                           {"ja", "C:/Windows/Fonts/YuGothM.ttc", 0, {}},
                                           {"ja", "C:/Windows/Fonts/meiryo.ttc", 0, {}},
                                           {"ja", {}, 0, "Yu Gothic"},
                                           {"ko", "/system/fonts/NotoSansCJK-Regular.ttc", 1, {}},
                                           {"ko", {}, 0, "Noto Sans CJK KR"},
                                           {"ko", {}, 0, "Noto Sans KR"},
                                           {"ko", "/system/fonts/NotoSansKR-Regular.otf", 0, {}},
                                           {"ko", "/system/fonts/DroidSansFallbackFull.ttf", 0, {}},
                                           {"ko", "C:/Windows/Fonts/malgun.ttf", 0, {}},
                                           {"ko", {}, 0, "Malgun Gothic"},
                                           {"th", "/system/fonts/NotoSansThai-Regular.ttf", 0, {}},
                                           {"th", "/system/fonts/NotoSansThaiUI-Regular.ttf", 0, {}},
                                           {"th", {}, 0, "Noto Sans Thai"},
                                           {"th", "/system/fonts/DroidSansThai.ttf", 0, {}},
                                           {"th", "C:/Windows/Fonts/LeelawUI.ttf", 0, {}},
                                           {"th", "C:/Windows/Fonts/tahoma.ttf", 0, {}},
                                           {"th", {}, 0, "Leelawadee UI"}};

// Where Linux keeps the families above.
struct Family {
    std::string_view name, path;
    int face;
};
static constexpr Family families[] = {{"Noto Sans CJK JP", "/usr/share/fonts/opentype/noto/NotoSansCJK-Regular.ttc", 0},
                                      {"Noto Sans CJK KR", "/usr/share/fonts/opentype/noto/NotoSansCJK-Regular.ttc", 1},
                                      {"Noto Sans CJK SC", "/usr/share/fonts/opentype/noto/NotoSansCJK-Regular.ttc", 2},
                                      {"Noto Sans CJK TC", "/usr/share/fonts/opentype/noto/NotoSansCJK-Regular.ttc", 3},
                                      {"Noto Sans Thai", "/usr/share/fonts/truetype/noto/NotoSansThai-Regular.ttf", 0}};

static std::shared_ptr<FontFace> OpenOwn(std::string_view lang) {
    const auto row = std::ranges::find(own, lang, &Own::lang);
    if (row == std::end(own)) return nullptr;
    const std::string name(row->name);
    const Path file = Resources::File("Fonts/Lang/" + name, Resources::Kind::Font);
    if (file.empty()) return nullptr;
    auto face = FontFace::Load(file.string(), file.extension() == ".ttc" ? row->face : 0, fieldSize, ScaleOf(lang));
    if (face) Log::Message("[Fonts] " + std::string(lang) + " ← the game's " + name);
    return face;
}

static std::shared_ptr<FontFace> LoadFile(std::string_view path, int face, float scale) {
    std::error_code none;
    return std::filesystem::exists(path, none) ? FontFace::Load(std::string(path), face, fieldSize, scale) : nullptr;
}

static std::shared_ptr<FontFace> LoadFamily(std::string_view name, float scale) {
    const auto row = std::ranges::find(families, name, &Family::name);
    return row == std::end(families) ? nullptr : LoadFile(row->path, row->face, scale);
}

static std::shared_ptr<FontFace> Search(std::string_view lang) {
    bool known = false;
    for (const Candidate& candidate : candidates) {
        if (candidate.lang != lang) continue;
        known = true;
        const bool isFile = !candidate.path.empty();
        auto face = isFile ? LoadFile(candidate.path, candidate.face, ScaleOf(lang))
                           : LoadFamily(candidate.family, ScaleOf(lang));
        if (!face) continue;
        const std::string source = isFile ? std::string(candidate.path) + " #" + std::to_string(candidate.face)
                                          : std::string(candidate.family);
        Log::Message("[Fonts] " + std::string(lang) + " ← " + source);
        return face;
    }
    if (known) Log::Warning("[Fonts] no font on this device for " + std::string(lang));
    return nullptr;
}

template <class Open>
static std::shared_ptr<FontFace> Once(Faces& faces, std::string_view lang, Open open) {
    if (auto known = faces.find(lang); known != faces.end()) return known->second;
    return faces.emplace(lang, open(lang)).first->second;
}

std::shared_ptr<FontFace> Bundled(std::string_view lang) {
    static Faces bundled;
    return Once(bundled, lang, OpenOwn);
}

std::shared_ptr<FontFace> Get(std::string_view lang) {
    static Faces fonts;
    return Once(fonts, lang, Search);
}

void Add(Font* font, const std::shared_ptr<FontFace>& fallback) {
    if (font) font->AddFallback(fallback);
}

void Attach(Font* font) {
    if (!Loc::Cjk() && !Loc::Thai()) return;
    Add(font, Bundled(Loc::Lang()));
    Add(font, Get(Loc::Lang()));
}

void EnsureAll() {
    for (Font* font : {Theme::Main(), Theme::Title()}) {
        Attach(font);
        for (const char* lang : {"zh-Hans", "zh-Hant", "ja", "ko", "th"}) Add(font, Bundled(lang));
        Add(font, Get(Loc::Cjk() ? Loc::Lang() : "zh-Hans"));
        Add(font, Get("ko"));
        Add(font, Get("th"));
    }
}

std::shared_ptr<FontFace> Having(char32_t letter) {
    if (letter >= 0x1F000 && letter < 0x20000) return nullptr;  // emoji
    for (std::string_view lang : {std::string_view(Loc::Lang()), {"zh-Hans"}, {"th"}}) {
        for (const auto& face : {Bundled(lang), Get(lang)})
            if (face && face->GlyphOf(letter)) return face;
    }
    return nullptr;
}

}  // namespace Veltrane::UI::LangFonts
