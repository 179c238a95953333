#pragma once

#include <vector>

#include "core/Names.h"
#include "engine/canvas/Image.h"
#include "ui/RectOf.h"

namespace Veltrane::UI {

// A burst of light behind something great: a flash, rings, turning rays and a seal, and motes that rise from it.
class UIAscendFx : public Widget {
public:
    static RectNode* Build(RectOf parent, const Color& color, float size, float life, bool flash);

    UIAscendFx(const Color& color, float size, float life, bool flash);
    void Update(float dt) override;

private:
    struct Mote {
        Ref<Image> img;
        Vec2 v;
        float life, age, phase;
        Color color;
    };

    Image* Layer(const char* name, const Sprite& sprite, const Color& color, float scale);
    void ShowFlash();
    void ShowRing(Image& ring, const Color& color, float t, float seconds);
    void TurnRays(bool still);
    void TurnSeals(bool still);
    void Spawn();
    void MoveMotes(float dt);
    void FadeAway();

    Color _col, _light;
    float _size, _life, _strength;
    bool _flashOn;
    float _t = 0, _spawn = 0;
    Image *_core, *_raysA, *_raysB, *_seal = nullptr, *_seal2 = nullptr, *_ring1, *_ring2, *_flash;
    RectNode* _motesRoot;
    CanvasGroup* _group;
    std::vector<Mote> _motes;
};

}  // namespace Veltrane::UI
