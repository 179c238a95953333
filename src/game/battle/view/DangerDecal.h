#pragma once

#include <string_view>

#include "core/Names.h"
#include "engine/scene/Node.h"
#include "engine/scene/WorldObject.h"

namespace Veltrane::Battle {

// A place on the ground that is about to be struck: a ring, and a rune that fills it as the blow comes nearer.
class DangerDecal {
public:
    static constexpr float Ground = 0.42f;  // how flat round things lie on the ground

    DangerDecal(Node& parent, std::string_view name);

    // `p` is the progress from 0 to 1.
    void Show(Vec2 at, float width, float p, float alpha, int order, float dt);
    void Hide();
    bool Active() const { return _root->Active(); }

private:
    void ShowRing(float width, float p, float pulse, float alpha);
    void ShowFill(float width, float p, float alpha);

    Node *_root, *_pivot;
    SpriteRenderer *_ring, *_fill;
    bool _painted, _rune;
    float _spin = 0;
};

}  // namespace Veltrane::Battle
