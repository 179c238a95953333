#include "engine/app/Stats.h"

#include <malloc.h>

#include "engine/app/App.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/Image.h"

namespace Veltrane::Engine::Stats {

size_t HeapBytes() {
    struct mallinfo2 heap = mallinfo2();
    return heap.uordblks + heap.hblkhd;
}

static std::string OneLine() {
    const App& app = App::Get();
    char text[160];
    std::snprintf(text, sizeof text, "%.1f ms · %d draws · %zu quads · heap %zu MB · textures %zu MB",
                  app.frameWork * 1000, app.screen.batch.DrawCalls(), app.screen.batch.QuadCount(), HeapBytes() >> 20,
                  Texture::Bytes() >> 20);
    return text;
}

struct Line : Component {
    void LateUpdate(float seconds) override {
        node.MoveLast();
        _wait -= seconds;
        if (_wait > 0) return;
        _wait = 0.5f;
        node.GetBelow<Label>()->SetText(OneLine());
    }

private:
    float _wait = 0;
};

void Show(bool shown) {
    static Ref<RectNode> line;
    if (line) line->Destroy();
    if (!shown) return;
    line = Canvas::Main()->rect.AddChild("Stats")->At({0.5f, 1}, {}, {1080, 40}, {0.5f, 1});
    line->Add<Image>(Sprite(), Color{0, 0, 0, 0.6f});
    line->AddChild("Label")->Stretch()->Add<Label>("", 24.f);
    line->Add<Line>();
}

}  // namespace Veltrane::Engine::Stats
