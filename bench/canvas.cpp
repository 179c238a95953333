#include <benchmark/benchmark.h>

#include "engine/app/GlWindow.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/Image.h"
#include "engine/canvas/Layout.h"
#include "engine/render/Pictures.h"
#include "engine/scene/Scene.h"
#include "engine/scene/WorldObject.h"

using namespace Veltrane::Engine;

// What a frame costs before anything reaches the graphics driver.
namespace {

const GlWindow& Window() {
    setenv("SDL_VIDEODRIVER", "offscreen", 1);
    static GlWindow window("Benchmarks", 64, 64);
    return window;
}

struct Stage {
    Stage() {
        static Font font(FontFace::Load("/usr/share/fonts/truetype/noto/NotoSerif-Bold.ttf"));
        Label::DefaultFont = WorldText::DefaultFont = &font;
        Scene::Clear();
        canvas = Canvas::Make();
        Pixels pixels(160, 160);
        std::fill(pixels.rgba.begin(), pixels.rgba.end(), uint8_t(200));
        panel = Pictures::Make("panel", pixels);
        panel.borders = Borders::All(40);
        screen.batch.mostTextures = Batch::TexturesPerDraw;
    }
    ~Stage() { Scene::Clear(); }

    void Frame() {
        Scene::Update(1 / 60.f);
        Scene::LateUpdate(1 / 60.f);
        Scene::Settle();
        canvas->Prepare(screen);
        Scene::Free();
    }

    const GlWindow& window = Window();
    Screen screen{1080, 1920};
    Canvas* canvas;
    Sprite panel;
};

// A bag: 500 cells of eight nodes, two of them labels.
void FillBag(RectNode* content, const Sprite& panel, int generation) {
    for (int i = 0; i < 500; i++) {
        RectNode* cell = content->AddChild("Cell");
        cell->Add<Image>(panel)->takesTaps = true;
        cell->Add<Button>([i] { benchmark::DoNotOptimize(i); });
        for (const char* part : {"Icon", "Frame", "Badge", "Star", "Chip"})
            cell->AddChild(part)->At({0.5f, 0.5f}, {0, 4}, {80, 80})->Add<Image>(panel);
        cell->AddChild("Lv")->Stretch(4, 1, 4, 3)->Add<Label>("Cấp " + std::to_string(i + generation), 22);
        cell->AddChild("Amt")->Stretch(4, 1, 4, 3)->Add<Label>("x" + std::to_string(i), 22);
    }
}

// With the first frame, in which the labels are shaped and set.
void BuildFourThousandNodes(benchmark::State& state) {
    Stage stage;
    RectNode* content = stage.canvas->rect.AddChild("Content")->Stretch();
    content->Add<GridLayout>(GridSettings{.cell = {120, 120}, .columns = 8});
    int generation = 0;
    for (auto _ : state) {
        FillBag(content, stage.panel, generation++ * 500);
        stage.Frame();
        state.PauseTiming();
        content->Clear();
        Scene::Free();
        state.ResumeTiming();
    }
}
BENCHMARK(BuildFourThousandNodes)->Unit(benchmark::kMillisecond);

// Widgets whose texts, places and scales all change in every frame, among as many that rest and four thousand hidden.
void ThreeHundredChangingWidgets(benchmark::State& state) {
    Stage stage;
    RectNode* hidden = stage.canvas->rect.AddChild("Hidden");
    hidden->SetActive(false);
    FillBag(hidden, stage.panel, 0);
    std::vector<Label*> labels;
    for (int i = 0; i < 300; i++) {
        Vec2 at{float(i % 10) * 108 + 54, float(i / 10) * 64 + 32};
        RectNode* widget = stage.canvas->rect.AddChild("Widget")->At({0, 0}, at, {100, 60});
        widget->Add<Image>(stage.panel)->density = 2;
        labels.push_back(widget->AddChild("Label")->Stretch(4, 4, 4, 4)->Add<Label>("", 24));
        labels.back()->autoSize = true;
        labels.back()->least = 16;
        labels.back()->most = 24;
    }
    int frame = 0;
    auto step = [&] {
        frame++;
        for (size_t i = 0; i < labels.size(); i++) {
            RectNode* widget = labels[i]->rect.ParentRect();
            widget->SetPosition(widget->Position() + Vec2{0, frame % 2 ? 1.f : -1.f});
            widget->SetScale(0.9f + 0.1f * float(frame % 3));
            labels[i]->SetText("Cấp " + std::to_string((size_t(frame) + i) % 1000));
        }
        stage.Frame();
    };
    for (int i = 0; i < 1000; i++) step();
    stage.screen.glyphs.FinishAll();
    for (auto _ : state) step();
    state.counters["quads"] = double(stage.screen.batch.QuadCount());
}
BENCHMARK(ThreeHundredChangingWidgets)->Unit(benchmark::kMillisecond);

// A list of four thousand nodes of which a screenful is seen.
void AtRestWithLongList(benchmark::State& state) {
    Stage stage;
    RectNode* window = stage.canvas->rect.AddChild("Window")->Stretch(0, 200, 0, 400);
    window->Add<Mask>();
    RectNode* content = window->AddChild("Content");
    content->Place({{0, 1}, {1, 1}, {0.5f, 1}, {}, {}});
    content->Add<GridLayout>(GridSettings{.cell = {120, 120}, .columns = 8});
    content->Add<ContentFit>();
    FillBag(content, stage.panel, 0);
    stage.Frame();
    stage.screen.glyphs.FinishAll();
    for (auto _ : state) stage.Frame();
    state.counters["quads"] = double(stage.screen.batch.QuadCount());
}
BENCHMARK(AtRestWithLongList)->Unit(benchmark::kMillisecond);

void TwoThousandSprites(benchmark::State& state) {
    Stage stage;
    for (int i = 0; i < 100; i++) {
        Node* unit = Scene::Root().AddChild("Unit");
        unit->SetPosition({float(i % 10) - 5, float(i / 10) - 5});
        Node* body = unit->AddChild("Body");
        for (int j = 0; j < 20; j++) {
            Node* part = body->AddChild("Part");
            part->angle = float(j * 10);
            auto* sprite = part->Add<SpriteRenderer>(stage.panel, 2000 - i * 7 % 400 + j);
            sprite->additive = j % 3 == 0;
            sprite->flash.a = j % 5 == 0 ? 0.5f : 0;
        }
        for (int j = 0; j < 20; j++) unit->AddChild("Off")->SetActive(false);
    }
    WorldList list;
    for (auto _ : state) {
        stage.screen.painter.Begin({{-5.4f, -9.6f, 10.8f, 19.2f}, 100});
        WorldObject::ListAll(list);
        list.Draw(stage.screen.painter, stage.screen.texts);
    }
    state.counters["quads"] = double(stage.screen.batch.QuadCount());
}
BENCHMARK(TwoThousandSprites)->Unit(benchmark::kMillisecond);

void FindWhatAFingerMeets(benchmark::State& state) {
    Stage stage;
    FillBag(&stage.canvas->rect, stage.panel, 0);
    for (auto _ : state) benchmark::DoNotOptimize(stage.canvas->Hit({500, 500}));
}
BENCHMARK(FindWhatAFingerMeets)->Unit(benchmark::kMillisecond);

}  // namespace
