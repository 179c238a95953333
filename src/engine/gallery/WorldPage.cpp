#include "engine/gallery/Gallery.h"
#include "engine/gallery/Pages.h"
#include "engine/scene/Camera.h"
#include "engine/scene/Scene.h"
#include "engine/scene/WorldObject.h"

namespace Veltrane::Engine::Gallery {

static Ref<Node> world;

struct Drift : Component {
    float time = 0;
    void Update(float seconds) override {
        time += seconds;
        node.angle = time * 25;
    }
};

static void Number(const char* text, Vec2 at, float size, Style style, const Color& low, float angle = 0) {
    Node* spot = world->AddChild("Number");
    spot->SetPosition(at);
    spot->angle = angle;
    auto* number = spot->Add<WorldText>(text, size);
    number->font = BodyFont();
    number->style = Styled(style);
    number->gradient = std::array<Color, 4>{low, low, Color(), Color()};
    number->order = 4600;
}

static void BuildWorld() {
    world = Scene::Root().AddChild("Gallery World");
    Gallery::Behind(*world);
    auto* camera = world->AddChild("Camera")->Add<Camera>();
    camera->grading = Grading();
    world->AddChild("Place")->Add<SpriteRenderer>(Art("Backgrounds/bg_region_07"), -5);

    // A rune that turns inside a flattened parent, with swords around it.
    Node* flat = world->AddChild("Flat");
    flat->SetPosition({0, -3});
    flat->scale = {1, 0.4f};
    Node* rune = flat->AddChild("Rune");
    rune->Add<Drift>();
    Sprite sword = Art("VFX/vfx_flysword");
    for (int i = 0; i < 8; i++) {
        Node* arm = rune->AddChild("Arm");
        arm->angle = float(i) * 45;
        Node* tip = arm->AddChild("Sword");
        tip->SetPosition({2.6f, 0});
        auto* shown = tip->Add<SpriteRenderer>(sword, 2000 + i);
        tip->SetScale(0.8f);
        shown->additive = i % 2 ? 1 : 0;
        if (i % 4 == 0) shown->flash = {1, 0.9f, 0.5f, 1};
    }
    const char* effects[] = {"VFX/shock_ring", "VFX/hit_spark", "VFX/slash_h"};
    for (int i = 0; i < 3; i++) {
        Node* spot = world->AddChild("Effect");
        spot->SetPosition({float(i - 1) * 3.2f, 2.5f});
        spot->Add<SpriteRenderer>(Art(effects[i]), 3000)->additive = 1;
    }
    Number("12.480", {-2.6f, 5.2f}, 9, Style::Thick, Color::Rgb(0xDDE6FF));
    Number("<size=40%><cspace=0.05em>CHÍ MẠNG</cspace></size>\n98,4 vạn", {2.1f, 5}, 11, Style::Critical,
           Color::Rgb(0xFFD54A), 8);
    Number("+1.204", {-2.4f, 0.4f}, 9, Style::Healing, Color::Rgb(0x2FD266));
    Number("Né!", {2.8f, 0.4f}, 9, Style::Thick, Color::Rgb(0x9FDFFF), 8);
}

void WorldPage(RectNode* page) {
    BuildWorld();
    page->AddChild("Space")->At({0, 1}, {}, {0, 1180});
    RectNode* note = page->AddChild("Note")->At({0, 1}, {}, {0, 200});
    RectNode* frost = note->AddChild("Frost")->Stretch();
    frost->Add<Mask>(Mask::Shape::Rounded)->radius = 30;
    const RectNode& screen = Canvas::Main()->rect;
    RectNode* glass = frost->AddChild("Glass")->At({0.5f, 0.5f}, {}, screen.Size());
    glass->SetPosition(screen.CentreIn(*frost));
    glass->Add<FrostedGlass>()->Grab();
    note->AddChild("Rim")->Stretch()->Add<RoundBox>(
        BoxLook{{0.05f, 0.06f, 0.12f, 0.5f}, {0.05f, 0.06f, 0.12f, 0.5f}, 30, 3, Tone::Gold});
    Write(note, "One sorted list of sprites and texts, with bloom, vignette and colour; the canvas lies above.", 32)
        ->rect.Stretch(40, 10, 40, 10);
}

}  // namespace Veltrane::Engine::Gallery
