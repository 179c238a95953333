#include "ui/UILint.h"

#include "core/G.h"
#include "core/Loc.h"
#include "engine/app/App.h"
#include "engine/base/Text.h"
#include "ui/SocialKit.h"
#include "ui/Theme.h"
#include "ui/UIManager.h"

namespace Veltrane::UI {

namespace {

struct Item {
    const Label* T;
    Rect R;
    std::string Path, Shown;
};

using Lines = std::vector<std::string>;

}  // namespace

static std::string Write(std::string_view format, std::initializer_list<TextArg> args) {
    return NumberText::Fill(format, args, Loc::NumberCulture());
}

static bool Blank(std::string_view text) {
    return text.find_first_not_of(" \t\r\n") == std::string_view::npos;
}

static float PixelsPerUnit() {
    return G::UI->Canvas->Scale();
}

static Vec2 ScreenSize() {
    return G::UI->Canvas->Pixels();
}

std::vector<RectNode*> UILint::Roots() {
    const UIManager& ui = *G::UI;
    for (const char* overlay : {"TitleScreen", "Celebration", "SuDoCeremony"}) {
        RectNode* node = ui.TopLayer->Find(overlay);
        if (node && node->ActiveInTree()) return {node};
    }
    std::vector<RectNode*> roots{ui.ScreenLayer.Get(), ui.HudLayer.Get(), ui.TopLayer.Get()};
    if (const Popup* top = ui.TopPopup()) roots = {top->Root.Get()};
    std::erase_if(roots, [](RectNode* root) { return !root || !root->ActiveInTree(); });
    return roots;
}

float UILint::Alpha(const RectNode& t) {
    float alpha = 1;
    for (const RectNode* n = &t; n; n = n->ParentRect()) {
        if (n->Group() && n->Group()->Enabled()) alpha *= n->Group()->alpha;
    }
    return alpha;
}

static Rect ToPixels(const RectNode& from, const Rect& box) {
    const Rect r = from.ToWorld().Bounds(box);
    const float s = PixelsPerUnit();
    return {r.x * s, r.y * s, r.width * s, r.height * s};
}

Rect UILint::RectOf(const RectNode& rt) {
    return ToPixels(rt, rt.Box());
}

Rect UILint::TextRect(const Label& text) {
    return ToPixels(text.rect, text.Bounds());
}

static float Area(const Rect& r) {
    return r.Empty() ? 0 : r.width * r.height;
}

// What is left of it inside all that clips it.
static Rect Clipped(const RectNode& t, Rect r) {
    for (const RectNode* n = t.ParentRect(); n; n = n->ParentRect()) {
        auto* mask = n->Get<Mask>();
        if (mask && mask->Enabled() && mask->shape == Mask::Shape::Box) r = r.Intersect(UILint::RectOf(*n));
    }
    return r;
}

bool UILint::Masked(const RectNode& t, const Rect& r) {
    return Area(Clipped(t, r)) < Area(r) * 0.6f;
}

std::string UILint::PathOf(const Node& t) {
    std::string path = t.name;
    const Node* above = t.Parent();
    for (int i = 0; i < 4 && above; i++, above = above->Parent()) path = above->name + "/" + path;
    return path;
}

std::string UILint::Short(std::string_view text) {
    std::string line(text);
    for (char& c : line) {
        if (c == '\n' || c == '\t') c = ' ';
    }
    return Utf::Length(line) >= 49 ? Utf::Cut(line, 45) + "..." : line;
}

bool UILint::IsNumeric(std::string_view text) {
    if (text.empty() || Utf::Length(text) > 16) return false;
    const size_t first = text.find_first_not_of(' ');
    if (first == std::string_view::npos) return false;
    text = text.substr(first, text.find_last_not_of(' ') + 1 - first);
    for (std::string_view marker : {"Lv.", "Lv", "Cấp ", "x", "×", "+", "-", "#"}) {
        if (!text.starts_with(marker)) continue;
        text.remove_prefix(marker.size());
        break;
    }
    for (std::string_view unit : {"/s", "%", "K", "M", "B", "T", "k", "m"}) {
        if (!text.ends_with(unit)) continue;
        text.remove_suffix(unit.size());
        break;
    }
    return text.find_first_not_of("0123456789.,/: ") == std::string_view::npos &&
           text.find_first_of("0123456789") != std::string_view::npos;
}

Image* UILint::PlateOf(const Label& text) {
    RectNode* parent = text.rect.ParentRect();
    auto* plate = parent ? parent->Get<Image>() : nullptr;
    return plate && plate->Working() && plate->sprite && plate->color.a >= 0.3f ? plate : nullptr;
}

std::string UILint::NumberOffset(const Label& text, const Rect& r, float s) {
    if (!IsNumeric(text.PlainText())) return {};
    const Rect box = RectOf(text.rect);
    const float dy = r.Centre().y - box.Centre().y;
    if (text.up == Up::Middle && box.height > 1 && std::abs(dy / box.height) > 0.15f && std::abs(dy) > 4 * s)
        return Write("self dy {0:+0;-0}% in box {1:0}x{2:0} glyphs {3:0} size {4:0}",
                     {100 * dy / box.height, box.width / s, box.height / s, r.height / s, text.size});

    const Image* plate = PlateOf(text);
    if (!plate) return {};
    const Rect on = RectOf(plate->rect);
    if (box.width < on.width * 0.7f || box.height < on.height * 0.55f) return {};
    const float d = (r.Centre().y - on.Centre().y) / on.height;
    const bool spills = r.y < on.y - 2 * s || r.Top() > on.Top() + 2 * s;
    if (!spills && std::abs(d) < 0.1f) return {};
    return Write(
        "plate dy {0:+0;-0}%{1} on {2} {3:0}x{4:0} glyphs {5:0} size {6:0}",
        {100 * d, spills ? " spills" : "", plate->node.name, on.width / s, on.height / s, r.height / s, text.size});
}

// A text reads as large as its letters, which some faces enlarge.
static float SmallestSize(const Label& text) {
    float size = text.size, scale = 1;
    const auto layout = text.Layout();
    for (const PlacedGlyph& glyph : layout->glyphs) {
        if (glyph.character >= text.shown) continue;
        size = std::min(size, glyph.size);
        scale = std::max(scale, layout->Face(glyph.face).scale);
    }
    return size * scale;
}

// --- The passes

static void CheckSize(std::string_view screen, const Item& item, Lines& found) {
    const Label& text = *item.T;
    const float size = SmallestSize(text);
    if (size >= UILint::MinSize - 0.01f) return;
    std::string line = Write("{0}\ttiny\t{1}\t{2}\tsize={3:0.#}", {screen, item.Path, item.Shown, size});
    if (size < text.size - 0.01f) line += Write(" (base {0:0.#})", {text.size});
    if (text.autoSize) line += Write(" (auto {0:0}-{1:0})", {text.least, text.most});
    found.push_back(line);
}

static void CheckBox(std::string_view screen, const Item& item, Lines& found) {
    const float s = PixelsPerUnit(), tol = 3 * s;
    const Rect box = UILint::RectOf(item.T->rect), &r = item.R;
    const bool past =
        r.x < box.x - tol || r.Right() > box.Right() + tol || r.y < box.y - 2 * tol || r.Top() > box.Top() + 2 * tol;
    if (past && !item.T->ellipsis) {
        found.push_back(
            Write("{0}\toverflow\t{1}\t{2}\ttext {3:0}x{4:0} in box {5:0}x{6:0}",
                  {screen, item.Path, item.Shown, r.width / s, r.height / s, box.width / s, box.height / s}));
    } else if (item.T->Layout()->truncated && item.T->node.name != "Preview") {
        found.push_back(Write("{0}\ttruncated\t{1}\t{2}\tbox {3:0}x{4:0}",
                              {screen, item.Path, item.Shown, box.width / s, box.height / s}));
    }
}

static void CheckPlace(std::string_view screen, const Item& item, Lines& found) {
    const float s = PixelsPerUnit(), tol = 3 * s;
    const Rect r = Clipped(item.T->rect, item.R);
    const Vec2 all = ScreenSize();
    if (r.Right() <= 0 || r.x >= all.x || r.Top() <= 0 || r.y >= all.y || r.x < -tol || r.Right() > all.x + tol)
        found.push_back(
            Write("{0}\toffscreen\t{1}\t{2}\tx {3:0}..{4:0}", {screen, item.Path, item.Shown, r.x / s, r.Right() / s}));
    const std::string offset = UILint::NumberOffset(*item.T, item.R, s);
    if (!offset.empty()) found.push_back(Write("{0}\tnumoff\t{1}\t{2}\t{3}", {screen, item.Path, item.Shown, offset}));
}

static bool Readable(const Label& text, float alpha) {
    return text.Working() && !Blank(text.Text()) && text.color.a >= 0.1f && UILint::Alpha(text.rect) >= alpha &&
           text.Characters() > 0;
}

static std::vector<Item> CheckTexts(std::string_view screen, Lines& found) {
    std::vector<Item> kept;
    for (RectNode* root : UILint::Roots()) {
        for (const Label* text : root->GetAllBelow<Label>()) {
            if (!Readable(*text, 0.1f)) continue;
            const Rect r = UILint::TextRect(*text);
            if (r.width < 1 || r.height < 1 || UILint::Masked(text->rect, r)) continue;
            kept.push_back({text, r, UILint::PathOf(text->node), UILint::Short(text->PlainText())});
            CheckSize(screen, kept.back(), found);
            CheckBox(screen, kept.back(), found);
            CheckPlace(screen, kept.back(), found);
        }
    }
    return kept;
}

static void CheckImage(std::string_view screen, const Image& image, Lines& found) {
    const float s = PixelsPerUnit();
    if (!image.Working() || image.color.a < 0.3f || UILint::Alpha(image.rect) < 0.1f) return;
    const Rect r = UILint::RectOf(image.rect);
    if (r.width < 24 || r.height < 24 || UILint::Masked(image.rect, r)) return;
    const Color& c = image.color;
    const std::string path = UILint::PathOf(image.node);
    if (!image.sprite && !image.needsSprite && !image.rect.Get<Mask>() && c.a > 0.5f &&
        std::max({c.r, c.g, c.b}) > 0.6f && Area(r) > 3600 * s * s)
        found.push_back(
            Write("{0}\tmissing-sprite\t{1}\t\tsolid RGBA({2:0.000}, {3:0.000}, {4:0.000}, {5:0.000}) "
                  "box {6:0}x{7:0}",
                  {screen, path, c.r, c.g, c.b, c.a, r.width / s, r.height / s}));
    if (image.node.name != "Icon" || !image.sprite || !image.sprite.picture->name.starts_with("ci")) return;
    const Label* letter = image.rect.GetBelow<Label>();
    if (letter && Utf::Length(letter->Text()) <= 2)
        found.push_back(
            Write("{0}\tplaceholder-icon\t{1}\t{2}\tart missing, fallback disc shown", {screen, path, letter->Text()}));
}

static void CheckButton(std::string_view screen, const Button& button, Lines& found) {
    if (!button.Working() || !button.Usable() || UILint::Alpha(button.rect) < 0.1f) return;
    for (const Graphic* graphic : button.rect.GetAllBelow<Graphic>()) {
        if (graphic->Working() && graphic->takesTaps) return;
    }
    found.push_back(
        Write("{0}\tdead-button\t{1}\t\tno raycast target under it", {screen, UILint::PathOf(button.node)}));
}

// A drawer, what stands over a game, a lesson and cards that come and go cover what lies below.
static bool Covers(const RectNode& n) {
    return n.name == "Drawer" || n.name == "Over" || n.name == "Tutorial" || n.name == "Toasts";
}

static bool Apart(const RectNode& a, const RectNode& b) {
    if (a.Within(b) || b.Within(a)) return true;
    auto above = [](const RectNode* n) {
        while (n && !Covers(*n)) n = n->ParentRect();
        return n;
    };
    return above(&a) != above(&b);
}

static void CheckOverlaps(std::string_view screen, const std::vector<Item>& items, Lines& found) {
    for (size_t i = 0; i < items.size(); i++) {
        for (size_t j = i + 1; j < items.size(); j++) {
            const Item &a = items[i], &b = items[j];
            const Rect both = a.R.Intersect(b.R);
            if (both.Empty()) continue;
            const float common = Area(Clipped(a.T->rect, Clipped(b.T->rect, both)));
            const float smaller = std::min(Area(a.R), Area(b.R));
            if (common <= 0 || common < smaller * 0.12f || Apart(a.T->rect, b.T->rect)) continue;
            found.push_back(Write("{0}\toverlap\t{1}\t{2}\twith {3} \"{4}\" ({5:0}%)",
                                  {screen, a.Path, a.Shown, b.Path, b.Shown, 100 * common / smaller}));
        }
    }
}

std::vector<std::string> UILint::Scan(std::string_view screen) {
    if (!G::UI || !G::UI->Canvas) return {};
    Lines found;
    const std::vector<Item> texts = CheckTexts(screen, found);
    for (RectNode* root : Roots()) {
        for (const Image* image : root->GetAllBelow<Image>()) CheckImage(screen, *image, found);
    }
    for (RectNode* root : Roots()) {
        for (const Button* button : root->GetAllBelow<Button>()) CheckButton(screen, *button, found);
    }
    CheckOverlaps(screen, texts, found);
    return found;
}

// --- What can be reached

// Backdrops and whole screens are meant to lie under or over others.
static bool IsLarge(const RectNode& t) {
    const Vec2 all = ScreenSize();
    return Area(UILint::RectOf(t)) > all.x * all.y * 0.25f;
}

// What is seen of it; empty for a backdrop and for what a list hides.
static Rect TappableRect(const Button& button) {
    if (!button.Working() || !button.Usable() || UILint::Alpha(button.rect) < 0.1f || IsLarge(button.rect)) return {};
    const Rect r = UILint::RectOf(button.rect);
    return UILint::Masked(button.rect, r) ? Rect() : Clipped(button.rect, r);
}

// Where people and buildings stand before one another: home's painting, a sect's mountain, caves and their treasury.
static bool IsScene(const RectNode& n) {
    return n.name == "Diorama" || n.name == "Canvas" || n.name == "Village" || n.name == "Raid";
}

// Badges and name plates stand on the edge of what they belong to.
static bool IsUnit(const RectNode& button, const RectNode& other) {
    const RectNode* both = button.ParentRect();
    if (both && other.Within(*both) && !IsLarge(*both)) return true;
    while (both && !IsScene(*both)) both = both->ParentRect();
    return both && other.Within(*both);
}

static void CheckEdges(std::string_view screen, const std::string& what, const Rect& r, Lines& found) {
    const float s = PixelsPerUnit(), tol = 3 * s;
    const Vec2 all = ScreenSize();
    const Rect safe = App::Get().SafeArea();
    const char* fault = r.x < -tol || r.Right() > all.x + tol || r.y < -tol || r.Top() > all.y + tol ? "beyond"
                        : r.Top() > safe.Top() + tol || r.y < safe.y - tol                           ? "notch"
                                                                                                     : nullptr;
    if (fault)
        found.push_back(Write("{0}\t{1}\t{2}\tx {3:0}..{4:0}, from the top {5:0}..{6:0}",
                              {screen, fault, what, r.x / s, r.Right() / s, (all.y - r.Top()) / s, (all.y - r.y) / s}));
}

// Nine places a third apart: a finger anywhere near the middle has to arrive.
static void CheckCover(std::string_view screen, const Button& button, const Rect& r, Lines& found) {
    const Graphic* cover = nullptr;
    int covered = 0;
    for (int i = 0; i < 9; i++) {
        const Vec2 at{r.x + r.width * float(i % 3 + 1) / 4, r.y + r.height * float(i / 3 + 1) / 4};
        const Graphic* hit = G::UI->Canvas->Hit(at * (1 / PixelsPerUnit()));
        if (!hit || IsLarge(hit->rect) || Apart(hit->rect, button.rect) || IsUnit(button.rect, hit->rect)) continue;
        cover = hit;
        covered++;
    }
    if (covered > 1)
        found.push_back(Write("{0}\tcovered\t{1}\t\tby {2} ({3} of 9)",
                              {screen, UILint::PathOf(button.node), UILint::PathOf(cover->node), covered}));
}

// A text that is cut by a button's edge belongs to neither.
static void CheckTextsOn(std::string_view screen, const Button& button, const Rect& r, const std::vector<Item>& texts,
                         Lines& found) {
    for (const Item& text : texts) {
        const Rect seen = Clipped(text.T->rect, text.R);
        const float share = Area(seen.Intersect(r)) / std::max(Area(seen), 1.f);
        if (share < 0.12f || share > 0.88f || Apart(text.T->rect, button.rect) || IsUnit(button.rect, text.T->rect))
            continue;
        found.push_back(Write("{0}\tcrossed\t{1}\t\tby {2} \"{3}\" ({4:0}%)",
                              {screen, UILint::PathOf(button.node), text.Path, text.Shown, 100 * share}));
    }
}

std::vector<std::string> UILint::Reach(std::string_view screen) {
    if (!G::UI || !G::UI->Canvas) return {};
    Lines found, others;
    const std::vector<Item> texts = CheckTexts(screen, others);
    for (const Item& text : texts)
        CheckEdges(screen, text.Path + '\t' + text.Shown, Clipped(text.T->rect, text.R), found);
    for (RectNode* root : Roots()) {
        for (const Button* button : root->GetAllBelow<Button>()) {
            const Rect r = TappableRect(*button);
            if (r.Empty()) continue;
            CheckEdges(screen, PathOf(button->node) + '\t', r, found);
            CheckCover(screen, *button, r, found);
            CheckTextsOn(screen, *button, r, texts, found);
        }
    }
    return found;
}

// --- The list of texts

static Color Average(const Label& text) {
    const auto layout = text.Layout();
    Color sum{0, 0, 0, 1};
    float count = 0;
    for (const PlacedGlyph& glyph : layout->glyphs) {
        if (glyph.character >= text.shown) continue;
        const Color c = layout->Span(glyph.span).color.value_or(text.color);
        sum = {sum.r + c.r, sum.g + c.g, sum.b + c.b, 1};
        count++;
    }
    if (count == 0) return {0, 0, 0, 0};
    Color mean{sum.r / count, sum.g / count, sum.b / count, 1};
    if (!text.gradient) return mean;
    Color corners{0, 0, 0, 0};
    for (const Color& c : *text.gradient)
        corners = {corners.r + c.r / 4, corners.g + c.g / 4, corners.b + c.b / 4, corners.a + c.a / 4};
    return mean * corners;
}

std::vector<std::string> UILint::Texts(std::string_view screen) {
    if (!G::UI || !G::UI->Canvas) return {};
    Lines found;
    for (RectNode* root : Roots()) {
        for (const Label* text : root->GetAllBelow<Label>()) {
            const bool plain = text->style == Theme::MatPlain(), shadow = text->style == Theme::MatShadow();
            if ((!plain && !shadow) || !Readable(*text, 0.6f)) continue;
            const Rect r = TextRect(*text);
            const Color c = Average(*text);
            if (r.width < 4 || r.height < 4 || c.a == 0 || Masked(text->rect, r)) continue;
            const Vec2 all = ScreenSize();
            found.push_back(
                Write("{0}\t{1}\t{2}\t{3}\t{4:0}\t{5:0}\t{6:0}\t{7:0}\t{8}\t{9:0.#}\t{10}\t{11}",
                      {screen, plain ? "plain" : "shadow", PathOf(text->node), Short(text->PlainText()), r.x, r.y,
                       r.Right(), r.Top(), SocialKit::Hex(c), SmallestSize(*text), int(all.x), int(all.y)}));
        }
    }
    return found;
}

}  // namespace Veltrane::UI
