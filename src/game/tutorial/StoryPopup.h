#pragma once

#include <string>
#include <vector>

#include "engine/canvas/Image.h"
#include "engine/canvas/Label.h"
#include "ui/Popup.h"
#include "ui/Tw.h"

namespace Veltrane::UI {

// How it all began: a short film that a new player sees once. A tap goes on to the next picture.
class StoryPopup : public Popup {
public:
    bool CloseOnDim() const override { return false; }
    bool Dismissable() const override { return true; }
    Vec2 Size() const override { return {1080, 1920}; }
    void Build(RectNode* window) override;
    void OnClosed() override;
    void Tick(float dt) override;

    void Advance();

private:
    enum class Air { Clear, Embers, Sparks, Shards, Streaks };

    struct Beat {
        std::string Art;       // none: only the text
        float Dur = 0;         // 0: it waits for the player
        float S0 = 1, S1 = 1;  // the picture's scale and place, at the start and at the end
        Vec2 P0, P1;
        Ease Move = Ease::InOutQuad;
        std::string Line;
        std::string Sfx;
        float SfxVol = 0.8f, Shake = 0, Flash = 0;
        Air Fx = Air::Clear;
    };
    static const std::vector<Beat>& Beats();
    const Beat& Now() const { return Beats()[size_t(_beat)]; }
    bool Last() const { return _beat + 1 == int(Beats().size()); }

    void BuildPictures(RectNode* window);
    void BuildEdges(RectNode* window);
    static RectNode* Bar(RectNode* window, bool top);
    void BuildTitle(RectNode* window);
    void BuildButtons(RectNode* window);

    void Go(int i);
    void ChangePicture(const Beat& b);
    void Narrate(const Beat& b);
    void MoveBars(float height);
    void ShowTitle();

    void TickPicture(const Beat& b, float dt);
    void TickLight(float dt);
    void TickText();

    // --- What drifts and flies (StoryMotes.cpp)
    struct Mote {
        Ref<Image> Img;
        Vec2 V;
        float Life, Spin;
        Color Col;
        float Age = 0;
    };
    struct MoteLook {
        bool hard = false;
        float size = 1, life = 1;
        Color color;
        float spin = 0;
    };
    void Spawn(Air fx, float dt);
    void SpawnOne(Air fx);
    void Burst();
    Image* Add(Vec2 at, Vec2 v, const MoteLook& look);
    void TickMotes(float dt);

    Ref<RectNode> _camera, _fxLayer, _barTop, _barBottom, _lineRoot, _go;
    Image *_art = nullptr, *_prev = nullptr, *_flash = nullptr, *_glow = nullptr;
    Label* _line = nullptr;
    CanvasGroup* _titleCg = nullptr;
    int _beat = -1;
    float _t = 0;  // since the beat began
    float _shake = 0, _flashA = 0, _spawn = 0;
    std::vector<Mote> _motes;
};

}  // namespace Veltrane::UI
