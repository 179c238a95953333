#pragma once

#include <functional>
#include <string>

#include "core/Names.h"
#include "engine/render/Sprite.h"

// Shapes for the mini-games, white so that images tint them: each is made once.
namespace Veltrane::MiniGames::MiniSprites {

// `inside` is asked for places from (-1, -1) at the lower left to (1, 1), later and on a worker: it captures values.
Sprite Shape(const std::string& key, int size, const std::function<bool(float u, float v)>& inside);

Sprite Heart();
Sprite Star();
Sprite StarFacets();  // the shaded side of each point
Sprite Capsule();     // for strokes: sliced
Sprite Disc();
Sprite Ring(int thickness);  // as the border of a picture 128 wide

Sprite Cultivator();  // the player's hero, painted; none without a picture

}  // namespace Veltrane::MiniGames::MiniSprites
