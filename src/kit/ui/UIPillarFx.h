#pragma once

#include <array>
#include <vector>

#include "core/Names.h"
#include "engine/canvas/Image.h"
#include "ui/RectOf.h"

namespace Veltrane::UI {

// A column of light that shoots up from a point of the ground: for a while, or until its owner destroys it.
class UIPillarFx : public Widget {
public:
    static RectNode* Build(RectOf parent, Vec2 anchor, Vec2 foot, const Color& color, float height, float width,
                           float life, bool loop);

    UIPillarFx(const Color& color, float height, float width, float life, bool loop);
    void Update(float dt) override;

    float Strength = 1;
    void SetColor(const Color& color);  // its alpha does not count
    void Pulse() { _pulse = 1; }

private:
    static constexpr int Motes = 9;  // on each of two strands

    struct Bit {
        Ref<Image> img;
        Vec2 p, v;
        float life, spin;
        bool spark;
        float age = 0;
    };
    // What all parts of one step share.
    struct Moment {
        float grown, fade, bright, bodyX;
    };

    void Make();
    Image* Rise(RectOf parent, const char* name, const Sprite& sprite, float width, float top = 1, float x = 0);
    void Open();
    void ColorParts(const Moment& now);
    void TurnSeal(const Moment& now);
    void WindMotes(const Moment& now);
    void Spawn(const Moment& now, float dt);
    void SpawnStreak();
    void SpawnSpark();
    void MoveBits(const Moment& now, float dt);

    Color _col, _light;
    float _h, _w, _life;
    bool _loop;
    float _t = 0, _pulse = 0, _streakT = 0, _sparkT = 0;
    CanvasGroup* _group;
    RectNode *_sealRt, *_body, *_streaks, *_sparks;
    Image *_seal, *_pool, *_glow, *_mid, *_core;
    std::array<Image*, 2> _rim;
    std::array<Image*, 2 * Motes> _helix;
    std::vector<Bit> _bits;
};

}  // namespace Veltrane::UI
