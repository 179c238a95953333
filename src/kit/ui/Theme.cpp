#include "ui/Theme.h"

#include <map>
#include <tuple>

#include "engine/canvas/Label.h"
#include "engine/io/Resources.h"
#include "engine/scene/WorldObject.h"
#include "engine/text/Markup.h"
#include "ui/LangFonts.h"

namespace Veltrane::UI::Theme {

Color Hex(std::string_view text) {
    return ReadColor(text).value_or(Color{0, 0, 0, 0});
}

Color Rarity(int rarity) {
    switch (rarity) {
        case 0:
            return Color::Rgb(0x9AA3AD);
        case 1:
            return Color::Rgb(0x5BC96B);
        case 2:
            return Color::Rgb(0x4DA3FF);
        case 3:
            return Color::Rgb(0xA866FF);
        case 4:
            return Color::Rgb(0xFF9A2E);
        default:
            return Color::Rgb(0xFF4D5E);
    }
}

namespace {

struct Opened {
    std::string name;
    std::unique_ptr<Font> font;
};

}  // namespace

// The first of the game's own fonts that is there. What letters it lacks come from the fallbacks.
static Opened Open(std::initializer_list<const char*> names, int fieldSize = 96) {
    for (std::string name : names) {
        const Path file = Resources::File("Fonts/" + name, Resources::Kind::Font);
        if (file.empty()) continue;
        if (auto face = FontFace::Load(file.string(), 0, fieldSize)) return {name, std::make_unique<Font>(face)};
    }
    return {};
}

// Arrows, stars and signs of arithmetic, which fonts for reading lack.
static void AddSigns(Font& font) {
    for (const char* name : {"Fonts/Symbols", "Fonts/Arrows"}) {
        const Path file = Resources::File(name, Resources::Kind::Font);
        if (!file.empty()) font.AddFallback(FontFace::Load(file.string(), 0, 72));
    }
}

static Opened& MainFont() {
    static Opened main;
    if (main.font) return main;
    main = Open({"Baloo SDF", "Main SDF", "BeVietnamPro-Regular"});
    if (!main.font) return main;
    AddSigns(*main.font);
    LangFonts::Attach(main.font.get());
    Font::FindFace = LangFonts::Having;
    Label::DefaultFont = WorldText::DefaultFont = main.font.get();
    return main;
}

Font* Main() {
    return MainFont().font.get();
}

// The strokes of headlines are finer, so their letters are kept in more detail.
Font* Title() {
    static Opened title;
    if (title.font) return title.font.get();
    title = Open({"Baloo Heavy SDF", "Title SDF"}, 160);
    if (!title.font) return Main();
    if (Main()) {
        for (const auto& face : *Main()->Faces()) title.font->AddFallback(face);
    }
    return title.font.get();
}

bool KitFont() {
    const std::string& name = MainFont().name;
    return name.starts_with("Baloo") || name.starts_with("UI");
}

TextStyle MakeMat(float outline, const Color& outlineColor, float shadow, float dilate) {
    TextStyle style;
    style.dilate = dilate;
    style.outlineWidth = outline;
    style.outline = outlineColor;
    if (shadow <= 0) return style;
    style.underlay = {0.02f, 0.02f, 0.07f, shadow};
    style.underlayOffset = {0, -0.85f};
    style.underlaySoftness = 0.02f;
    return style;
}

// With a font of the kit's own the outline can be thinner and the letters need no help.
static TextStyle OnMain(float kitOutline, float outline, const Color& color, float shadow, float dilate) {
    return KitFont() ? MakeMat(kitOutline, color, shadow, 0) : MakeMat(outline, color, shadow, dilate);
}

const TextStyle* MatOutline() {
    static const TextStyle style = OnMain(0.16f, 0.22f, Outline, 0.45f, 0.18f);
    return &style;
}

const TextStyle* MatOutlineThick() {
    static const TextStyle style = OnMain(0.21f, 0.3f, Outline, 0.55f, 0.25f);
    return &style;
}

const TextStyle* MatShadow() {
    static const TextStyle style = OnMain(0, 0, {}, 0.5f, 0.12f);
    return &style;
}

const TextStyle* MatPlain() {
    static const TextStyle style = OnMain(0, 0, {}, 0, 0.05f);
    return &style;
}

const TextStyle* MatTitle() {
    static const TextStyle style = MakeMat(0.19f, Hex("#2A1407"), 0.5f, 0);
    return &style;
}

const TextStyle* MatChapter() {
    static const TextStyle style = MakeMat(0.4f, Hex("#18101E"), 0, 0.4f);
    return &style;
}

const TextStyle* MatBar() {
    static const TextStyle style = MakeMat(0.3f, Hex("#150F25"), 0, 0.3f);
    return &style;
}

const TextStyle* MatHint() {
    return MatNumber(Hex("#0B1233"), 0.3f, {0, 0, 0, 1}, 0.55f);
}

const TextStyle* MatButton(const Color& outline) {
    static std::map<uint32_t, TextStyle> made;
    auto [style, isNew] = made.try_emplace(Pack(outline));
    if (isNew) style->second = OnMain(0.17f, 0.26f, outline, 0.35f, 0.24f);
    return &style->second;
}

const TextStyle* MatNumber(const Color& outline, float width, const Color& glow, float glowAlpha) {
    static std::map<std::tuple<uint32_t, float, uint32_t, float>, TextStyle> made;
    auto [known, isNew] = made.try_emplace({Pack(outline), width, Pack(glow), glowAlpha});
    TextStyle& style = known->second;
    if (!isNew) return &style;
    style = MakeMat(width, outline, 0, 0);
    if (glowAlpha <= 0) return &style;
    style.underlay = {glow.r, glow.g, glow.b, glowAlpha};
    style.underlayDilate = 0.55f;
    style.underlaySoftness = 0.6f;
    return &style;
}

}  // namespace Veltrane::UI::Theme
