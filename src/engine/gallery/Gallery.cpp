#include "engine/gallery/Gallery.h"

#include "engine/app/App.h"
#include "engine/gallery/Pages.h"

namespace Veltrane::Engine::Gallery {

struct Page {
    const char* name;
    std::function<void(RectNode* page)> build;
};

static std::vector<Page> pages{{"Widgets", WidgetPage}, {"Texts", TextPage},     {"Languages", LanguagePage},
                               {"Masks", MaskPage},     {"Layouts", LayoutPage}, {"Effects", EffectPage},
                               {"World", WorldPage}};

static Ref<RectNode> body, sky;
static Ref<Node> behind;
static Ref<Label> heading;
static int shown = 0;

void Add(const char* name, std::function<void(RectNode* page)> build) {
    pages.push_back({name, std::move(build)});
}

void Behind(Node& world) {
    behind = &world;
    sky->SetActive(false);
}

int PageCount() {
    return int(pages.size());
}

const char* PageName(int page) {
    return pages[size_t(page)].name;
}

void Show(int page) {
    if (!body) return;
    shown = (page + PageCount()) % PageCount();
    heading->SetText(pages[size_t(shown)].name);
    body->Clear();
    if (behind) behind->Destroy();
    sky->SetActive(true);

    RectNode* window = body->AddChild("Window")->Stretch();
    auto* ground = window->Add<Image>();
    ground->color.a = 0;
    ground->takesTaps = true;
    window->Add<Mask>()->softness = {0, 24};
    RectNode* content = window->AddChild("Content");
    content->Place({{0, 1}, {1, 1}, {0.5f, 1}, {}, {}});
    content->Add<ListLayout>(ListSettings{.spacing = 24, .padding = Insets::All(28), .fillAcross = true});
    content->Add<ContentFit>();
    window->Add<ScrollView>()->content = content;
    pages[size_t(shown)].build(content);
}

void Open(Canvas& canvas) {
    if (!Label::DefaultFont) Label::DefaultFont = BodyFont();
    if (App::Exists())
        App::Get().screen.texts.findPicture = [](const std::string& name) { return Art("Icons/Items/" + name); };
    RectNode* root = canvas.rect.AddChild("Gallery")->Stretch();
    sky = root->AddChild("Sky")->Stretch();
    sky->Add<RoundBox>(BoxLook{Tone::Dusk, Tone::Night, 0, 0, {}});

    RectNode* top = root->AddChild("Top")->At({0.5f, 1}, {0, -20}, {760, 124}, {0.5f, 1});
    Sprite ribbon = Art("UIKit/header_ribbon");
    Panel(top, ribbon, Color::Rgb(0x3A2E6B));
    heading = Write(top, "", 56, {}, Style::Title);
    heading->rect.Stretch(120, 8, 120, 22);
    heading->gradient = GoldGradient;

    body = root->AddChild("Body")->Stretch(0, 160, 0, 0);
    auto turn = [root](const char* sign, float side, int by) {
        Button* button = PushButton(
            root, "btn_dark", Color::Rgb(0x2D3458), sign, [by] { Show(shown + by); }, 100);
        button->rect.At({side, 1}, {side > 0 ? -24.f : 24.f, -30}, {110, 100}, {side, 1});
    };
    turn("◄", 0, -1);
    turn("►", 1, 1);
    Show(0);
}

}  // namespace Veltrane::Engine::Gallery
