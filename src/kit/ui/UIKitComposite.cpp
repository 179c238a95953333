#include <cmath>

#include "core/G.h"
#include "core/Loc.h"
#include "data/GameData.h"
#include "engine/base/Numbers.h"
#include "save/PlayerSave.h"
#include "ui/Art.h"
#include "ui/ButtonFX.h"
#include "ui/ProcSprites.h"
#include "ui/Tw.h"
#include "ui/UIFx.h"
#include "ui/UIKit.h"
#include "ui/UIManager.h"
#include "ui/UISkin.h"
#include "ui/UITextScale.h"

namespace Veltrane::UI::UIKit {

static constexpr Color opaqueBlack{0, 0, 0, 1};

Label* Shrink(Label* t, float least) {
    t->autoSize = true;
    t->least = least;
    t->most = t->size;
    return t;
}

Label* OneLine(Label* t, float least) {
    t->wrap = false;
    return least > 0 ? Shrink(t, least) : t;
}

void SameSize(const std::vector<Label*>& labels) {
    float size = 1000;
    for (const Label* label : labels) size = std::min(size, label->Layout()->fontSize);
    for (Label* label : labels) UITextScale::Size(label, size / UITextScale::Factor());
}

// --- Marks

Engine::Image* Pill(RectOf parent, Btn style, float w, float h, std::string name) {
    const Sprite skin = UISkin::Button(style, true);
    auto* pill = Image(parent, skin ? skin : ButtonSprite(style), {}, false, std::move(name));
    pill->aspect = Aspect::Free;
    pill->rect.SetSize({w, h});
    if (skin) pill->density = skin.size.y / std::max(h, 8.f);
    return pill;
}

// In the corner of what it marks.
static RectNode* Mark(Engine::Image* mark, float inset, float w, float h) {
    At(mark, 1, 1, -inset, -inset, w, h, 1, 1);
    mark->rect.SetActive(false);
    return &mark->rect;
}

RectNode* UpBadge(RectOf parent, float size) {
    auto* badge = Image(parent, ProcSprites::UpBadge(), {}, false, "UpBadge");
    badge->aspect = Aspect::Kept;
    UIFx::Float(badge, 3, 1.6f);
    return Mark(badge, 6, size, size);
}

RectNode* NewTag(RectOf parent, float h) {
    const float w = RoundEven(h * 2.3f);
    auto* tag = Pill(parent, Btn::Red, w, h, "NewTag");
    UITextScale::NoFit(Stretch(OneLine(Text(tag, Loc::T("MỚI"), 22)), 2, 1, 2, 3));
    UIFx::Pulse(tag, 0.06f, 2.6f);
    return Mark(tag, 2, w, h);
}

RectNode* RedDot(RectOf parent, float size) {
    const Sprite skin = UISkin::Badge();
    auto* dot = Image(parent, skin ? skin : ProcSprites::Circle(64, Theme::Red, {}, 6), {}, false, "RedDot");
    if (skin) {
        UIFx::Pulse(dot, 0.14f, 3.4f);
    } else {
        Stretch(Text(dot, "!", size * 0.7f, {}, {}, Tx::Plain));
    }
    return Mark(dot, 6, size, size);
}

// --- Items

Sprite RarityFrame(int rarity) {
    if (Sprite skin = UISkin::Frame(rarity)) return skin;
    const Color c = Theme::Rarity(rarity);
    return ProcSprites::Rounded(18, c.Toward(opaqueBlack, 0.45f), Theme::Outline, 4, c.Toward(opaqueBlack, 0.65f), 7,
                                c.Toward({}, 0.25f));
}

// A level, an amount or a count, on a plate that is as wide as it needs.
static RectNode* CellText(RectNode* cell, std::string_view text, float size, bool skinned) {
    const float d = std::clamp(size * 0.16f, 22.f, 34.f), h = RoundEven(d * 1.3f + 6);
    const float margin = RoundEven(size * (skinned ? 0.12f : 0.06f));
    const Sprite plate = ProcSprites::Rounded(12, {0.04f, 0.05f, 0.12f, 0.84f}, {1, 0.85f, 0.45f, 0.5f}, 2);
    auto* chip = Image(cell, plate, {}, false, "LvChip");
    Label* label = OneLine(Text(chip, text, d, {}, {}, Tx::Thick, "Lv"));
    const float w = std::max(h, std::min(size - 2 * margin, std::ceil(d * 0.7f + label->Preferred().x)));
    At(chip, 1, 0, -margin, margin, w, h, 1, 0);
    Shrink(Stretch(label, 4, 1, 4, 3), 18);
    return &chip->rect;
}

// In the lower left corner, or above a chip that reaches there.
static void GradeMark(RectNode* cell, float size, const RectNode* chip) {
    const float w = size * 0.3f;
    const Rect taken = chip ? chip->BoxIn(*cell) : Rect();
    const bool covered = chip && taken.x < cell->Box().x + w;
    auto* s = Text(cell, "S", w, Theme::Gold, {}, Tx::Thick, "S");
    At(s, 0, 0, 6, covered ? taken.Top() - cell->Box().y - w * 0.25f : 4, w, size * 0.42f, 0, 0)->italic = true;
}

RectNode* ItemCell(RectOf parent, const Sprite& icon, int rarity, float size, std::string_view bottomText, bool sGrade,
                   int stars, std::string_view fallback, Action onClick) {
    const bool skinned = bool(UISkin::Frame(rarity));
    auto* frame = Image(parent, RarityFrame(rarity), {}, bool(onClick), "Cell");
    frame->aspect = Aspect::Free;
    RectNode* cell = &frame->rect;
    cell->SetSize({size, size});
    const float side = size * (skinned ? 0.72f : 0.8f);
    At(Icon(cell, icon, side, fallback, Theme::Rarity(rarity)), 0.5f, 0.5f, 0, skinned ? 0 : 4, side, side);
    const float star = size * 0.17f;
    if (stars > 0) At(Stars(cell, stars, stars, star, 0), 0.5f, 1, 0, -4, float(stars) * star, star, 0.5f, 1);
    const RectNode* chip = bottomText.empty() ? nullptr : CellText(cell, bottomText, size, skinned);
    if (sGrade) GradeMark(cell, size, chip);
    if (onClick) {
        cell->Add<ButtonFX>();
        cell->Add<Engine::Button>(std::move(onClick));
    }
    return cell;
}

RectNode* Stars(RectOf parent, int count, int max, float size, float spacing, bool lotus) {
    RectNode* row = New("Stars", parent);
    row->SetSize({float(max) * size + float(max - 1) * spacing, size});
    for (int i = 0; i < max; i++) {
        const Sprite sprite = lotus ? UISkin::Rating(i < count) : UISkin::Star(i < count);
        auto* star = Image(row, sprite, {}, false, "Star" + std::to_string(i));
        At(star, 0, 0.5f, float(i) * (size + spacing), 0, size, size, 0, 0.5f)->aspect = Aspect::Kept;
    }
    return row;
}

// --- Combat power

// The player chooses among three plaques; each leaves another part of its width free for the number.
struct PowerStyle {
    const char* art;
    float left, right;
};
static constexpr PowerStyle PowerArt[] = {
    {"power_vip_b", 0.25f, 0.07f}, {"power_vip_a", 0.33f, 0.12f}, {"power_vip_c", 0.31f, 0.16f}};

static PlaqueParts PlainPlaque(RectOf parent, float w, float fontSize) {
    const Sprite skin = UISkin::PowerPlaque();
    auto* plaque = Image(parent, skin ? skin : PanelSprite(Pnl::Glass), {}, false, "Power");
    plaque->aspect = Aspect::Free;
    if (skin) plaque->density = skin.size.y / 80;
    plaque->rect.SetSize({w, w * 0.2f});
    auto* value = OneLine(Text(plaque, "", fontSize, Color::Rgb(0xFFE3A3), Along::Left, Tx::Thick, "Val"));
    return {&plaque->rect, At(value, 0, 0.5f, w * 0.27f, 2, w * 0.68f, w * 0.16f, 0, 0.5f)};
}

PlaqueParts PowerPlaque(RectOf parent, float w, float fontSize, float maxH) {
    const PowerStyle& style = PowerArt[G::HasSave() ? std::clamp(G::S().settings.powerStyle, 0, 2) : 0];
    const Sprite art = Art::Get(std::string("UIKit/") + style.art);
    if (!art) return PlainPlaque(parent, w, fontSize);
    float h = w * art.size.y / art.size.x;
    if (h > maxH) {
        w *= maxH / h;
        h = maxH;
    }
    auto* plaque = Image(parent, art, {}, false, "Power");
    plaque->aspect = Aspect::Kept;
    plaque->rect.SetSize({w, h});
    auto* value = OneLine(Text(plaque, "", fontSize, {}, {}, Tx::Title, "Val"), fontSize * 0.6f);
    value->gradient = Theme::GoldGradient;
    value->rect.SetAnchors({0, 0.5f}, {1, 0.5f});
    value->rect.SetInsets({w * style.left, -h * 0.3f, w * style.right, -h * 0.3f});
    return {&plaque->rect, value};
}

// --- Currencies

Engine::Image* CurrencyIcon(RectOf parent, std::string_view currency, float size) {
    const std::string name = G::Data ? G::Data->CurrencyName(currency) : std::string(currency);
    return Icon(parent, Art::Currency(currency), size, name, Theme::Gold);
}

RectNode* CurrencyChip(RectOf parent, std::string_view currency, std::string_view amount, float h,
                       const Color& textColor) {
    RectNode* chip = New("Chip_" + std::string(currency), parent);
    chip->SetSize({h * 3.4f, h});
    At(CurrencyIcon(chip, currency, h * 0.95f), 0, 0.5f, 0, 0, h * 0.95f, h * 0.95f, 0, 0.5f);
    auto* text = Text(chip, amount, std::max(22.f, h * 0.55f), textColor, Along::Left, Tx::Outline, "Amt");
    At(OneLine(text), 0, 0.5f, h * 1.02f, 0, h * 4.5f, h, 0, 0.5f);
    return chip;
}

Label* ChipAmt(RectOf chip) {
    if (!chip.node) return nullptr;
    RectNode* amount = chip->Find("Amt");
    return amount ? amount->Get<Label>() : chip->GetBelow<Label>(false);
}

void FitChipAmt(Label* t, float tw, float h) {
    if (t && tw > 0) t->rect.SetSize({std::max(h * 4.5f, std::ceil(tw) + 2), h});
}

// Icon and amount together.
static float ChipWidth(RectNode* chip) {
    const float h = chip->Height();
    Label* amount = ChipAmt(chip);
    const float tw = amount && !amount->Text().empty() ? amount->Preferred().x : 0;
    FitChipAmt(amount, tw, h);
    return std::ceil(h * 1.02f + tw);
}

RectNode* CenterChip(RectOf chip, float y, bool middle) {
    if (!chip.node) return nullptr;
    const float w = ChipWidth(chip), up = middle ? 0.5f : 0;
    return At(chip.node, 0.5f, up, 0, y, w, chip->Height(), 0.5f, up);
}

void CenterChips(float y, float gap, std::initializer_list<RectNode*> chips) {
    float all = -gap;
    for (RectNode* chip : chips) all += chip ? ChipWidth(chip) + gap : 0;
    float x = -all / 2;
    for (RectNode* chip : chips) {
        if (!chip) continue;
        const float w = ChipWidth(chip);
        At(chip, 0.5f, 0, x + w / 2, y, w, chip->Height(), 0.5f, 0);
        x += w + gap;
    }
}

void SetChipAmount(RectOf chip, std::string_view amount) {
    Label* text = ChipAmt(chip);
    if (!text) return;
    text->SetText(amount);
    const Placement& place = chip->Place();
    CenterChip(chip, place.position.y, std::abs(place.anchorMin.y - 0.5f) < 0.001f);
}

// --- Around a screen's content

void BehindNotch(RectOf bar, const Color& color) {
    constexpr float highest = 240;  // off the screen where there is none
    auto* ground = Image(bar, ProcSprites::White(), color, false, "BehindNotch");
    ground->rect.Place({{0, 1}, {1, 1}, {0.5f, 0}, {}, {0, highest}});
}

RectNode* Header(RectOf root, std::string_view title, Action onBack, float y) {
    static constexpr float h = 116;
    const Sprite skin = UISkin::Plaque();
    auto* panel = Strip(Image(root, PanelSprite(Pnl::Header), {}, true, "Header"), true, 6 + y, h, 150, 150);
    panel->aspect = Aspect::Free;
    if (skin) panel->density = skin.size.y / h;
    const float side = skin ? 120 : 10;
    Shrink(Stretch(Text(panel, title, 50, Theme::Gold, {}, Tx::Title, "Title"), side, 4, side, 12), 30);

    Action back = onBack ? std::move(onBack) : [] { G::UI->Back(); };
    if (const Sprite art = UISkin::Back()) {
        At(RoundButton(root, art, std::move(back), 118), 0, 1, 22, -(y + 2), 118, 118, 0, 1);
    } else {
        At(Button(root, "◄", Btn::Dark, std::move(back), 120, 110, 50), 0, 1, 20, -(y + 8), 120, 110, 0, 1);
    }
    return &panel->rect;
}

TabButtons Tabs(RectOf parent, const std::vector<std::string>& labels, std::function<void(int)> onSelect, float w,
                float h, float fontSize) {
    TabButtons tabs;
    for (int i = 0; i < int(labels.size()); i++) {
        const float x = (w + 10) * (float(i) - float(labels.size() - 1) / 2);
        auto* tab = Button(
            parent, labels[size_t(i)], Btn::Dark, [onSelect, i] { onSelect(i); }, w, h, fontSize);
        tabs.push_back(At(tab, 0.5f, 0.5f, x, 0, w, h));
    }
    return tabs;
}

void SetTab(const TabButtons& tabs, int index) {
    for (int i = 0; i < int(tabs.size()); i++) {
        Engine::Button* tab = tabs[size_t(i)].Get();
        if (!tab) continue;
        SetStyle(tab, i == index ? Btn::Primary : Btn::Dark);
        if (i == index) {
            Tw::Pop(&tab->rect, 1.06f, 0.18f);
        } else if (RectNode* label = tab->rect.Find("Label")) {
            label->Get<Label>()->color = Theme::TabDim;
        }
    }
}

BannerParts ResultBanner(RectOf parent, std::string_view headline, bool bright) {
    const Sprite art = Art::Get(bright ? "UIKit/result_win" : "UIKit/result_lose");
    if (!art) return {};
    const float w = bright ? 820 : 780;
    auto* banner = Image(parent, art, {}, false, "Banner");
    At(banner, 0.5f, 1, 0, bright ? 160 : 120, w, w * art.size.y / art.size.x, 0.5f, 1)->aspect = Aspect::Kept;
    auto* text = OneLine(Text(banner, headline, 72, {}, {}, Tx::Title, "Headline"), 32);
    text->rect.SetAnchors(bright ? Vec2{0.14f, 0.28f} : Vec2{0.14f, 0.23f},
                          bright ? Vec2{0.86f, 0.6f} : Vec2{0.86f, 0.62f});
    text->rect.SetInsets({});
    text->style = Theme::MatChapter();
    text->color = Color::Rgb(bright ? 0xFFD447 : 0xC9D2E6);
    return {banner, text};
}

}  // namespace Veltrane::UI::UIKit
