#include "engine/gallery/Kit.h"

#include "engine/render/Pictures.h"

namespace Veltrane::Engine::Gallery {

const std::array<Color, 4> GoldGradient{Color::Rgb(0xF2B141), Color::Rgb(0xF2B141), Color::Rgb(0xFFF7D6),
                                        Color::Rgb(0xFFF7D6)};

static TextStyle Lettering(float outline, const Color& color, float shadow, float dilate) {
    TextStyle style;
    style.dilate = dilate;
    style.outlineWidth = outline;
    style.outline = color;
    if (shadow == 0) return style;
    style.underlay = {0.02f, 0.02f, 0.07f, shadow};
    style.underlayOffset = {0, -0.85f};
    style.underlaySoftness = 0.02f;
    return style;
}

static TextStyle Glowing(const Color& outline, float width, const Color& glow) {
    TextStyle style = Lettering(width, outline, 0, 0);
    style.underlay = glow;
    style.underlayDilate = 0.55f;
    style.underlaySoftness = 0.6f;
    return style;
}

struct Named {
    const char* name;
    TextStyle style;
};

static const Named& Find(Style style) {
    static const Named all[] = {{"Outline", Lettering(0.22f, Tone::Outline, 0.45f, 0.18f)},
                                {"Thick", Lettering(0.3f, Tone::Outline, 0.55f, 0.25f)},
                                {"Shadow", Lettering(0, {}, 0.5f, 0.12f)},
                                {"Plain", Lettering(0, {}, 0, 0.05f)},
                                {"Title", Lettering(0.19f, Color::Rgb(0x2A1407), 0.5f, 0)},
                                {"Chapter", Lettering(0.4f, Color::Rgb(0x18101E), 0, 0.4f)},
                                {"Bar", Lettering(0.3f, Color::Rgb(0x150F25), 0, 0.3f)},
                                {"Button", Lettering(0.26f, Color::Rgb(0x6B2400), 0.35f, 0.24f)},
                                {"Critical", Glowing(Color::Rgb(0x2A0800), 0.3f, Color::Rgb(0x140300, 0.6f))},
                                {"Healing", Glowing(Color::Rgb(0x083816), 0.24f, Color::Rgb(0x4CFF84, 0.45f))}};
    return all[size_t(style)];
}

const TextStyle* Styled(Style style) {
    return &Find(style).style;
}

const char* StyleName(Style style) {
    return Find(style).name;
}

static std::shared_ptr<FontFace> Face(const char* path, int index = 0, int fieldSize = 96) {
    return FontFace::Load(std::string("/usr/share/fonts/") + path, index, fieldSize);
}

static Font WithFallbacks(const std::shared_ptr<FontFace>& main) {
    static const std::shared_ptr<FontFace> others[] = {
        Face("truetype/noto/NotoSerif-Bold.ttf"), Face("opentype/noto/NotoSansCJK-Bold.ttc", 2, 72),
        Face("opentype/noto/NotoSansCJK-Bold.ttc", 1, 72), Face("truetype/noto/NotoSansThai-Bold.ttf"),
        Face("truetype/noto/NotoSansSymbols2-Regular.ttf", 0, 72)};
    Font font(main);
    for (const auto& face : others) {
        if (face) font.AddFallback(face);
    }
    return font;
}

const Font* BodyFont() {
    static const Font font = WithFallbacks(Face("truetype/noto/NotoSerif-Bold.ttf"));
    return &font;
}

const Font* TitleFont() {
    static const Font font = WithFallbacks(Face("truetype/noto/NotoSerif-BoldItalic.ttf", 0, 160));
    return &font;
}

Sprite Art(const std::string& path) {
    return Pictures::Find("Art/" + path);
}

Label* Write(RectNode* parent, std::string_view text, float size, const Color& color, Style style) {
    auto* label = parent->AddChild("Text")->Stretch()->Add<Label>(text, size, color);
    label->font = style == Style::Title || style == Style::Chapter || style == Style::Bar ? TitleFont() : BodyFont();
    label->style = Styled(style);
    label->bold = style == Style::Thick;
    return label;
}

RectNode* AddCard(RectNode* page, const char* title, float height) {
    RectNode* card = page->AddChild(title)->At({0, 1}, {}, {0, height + 96}, {0.5f, 1});
    card->Add<RoundBox>(BoxLook{Tone::CardTop, Tone::Card, 28, 3, Tone::Line});
    auto* heading = Write(card, title, 36, Tone::Gold);
    heading->rect.At({0, 1}, {32, -14}, {900, 56}, {0, 1});
    heading->along = Along::Left;
    heading->wrap = false;
    return card->AddChild("Area")->Stretch(32, 76, 32, 20);
}

Graphic* Panel(RectNode* area, const Sprite& sprite, const Color& color, float density) {
    if (!sprite) return area->Add<RoundBox>(BoxLook{color.Toward({}, 0.25f), color, 22, 3, Tone::Outline});
    auto* image = area->Add<Image>(sprite);
    image->density = density;
    return image;
}

void Springy::Update(float seconds) {
    float wanted = _down ? 0.93f : 1;
    if (_scale == wanted) return;
    _scale = _down ? wanted : std::min(_scale + seconds * 0.5f, 1.f);
    rect.SetScale(_scale);
}

Button* PushButton(RectNode* parent, const std::string& skin, const Color& color, const char* caption,
                   std::function<void()> action, float height) {
    RectNode* area = parent->AddChild(caption);
    area->SetHeight(height);
    Sprite sprite = Art("UIKit/" + skin);
    Panel(area, sprite, color, sprite ? sprite.size.y / height : 1)->takesTaps = true;
    auto* label = Write(area, caption, height * 0.36f, {}, Style::Button);
    label->rect.Stretch(height * 0.3f, 4, height * 0.3f, height * 0.08f);
    label->wrap = false;
    label->autoSize = true;
    label->least = 16;
    label->most = height * 0.36f;
    area->Add<Springy>();
    return area->Add<Button>(std::move(action));
}

}  // namespace Veltrane::Engine::Gallery
