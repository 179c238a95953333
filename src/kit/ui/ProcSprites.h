#pragma once

#include <functional>
#include <optional>
#include <span>
#include <string>

#include "core/Names.h"
#include "engine/base/Color.h"
#include "engine/render/Sprite.h"

// Shapes that the game draws itself: each once, when first asked for.
namespace Veltrane::UI::ProcSprites {

Sprite White(bool leftPivot = false);
Sprite Gradient(const Color& top, const Color& bottom);
Sprite Rounded(int radius, const Color& fill, const Color& border, int borderPx = 3,
               const std::optional<Color>& lip = {}, int lipPx = 0, const std::optional<Color>& top = {});
Sprite Circle(int size, const Color& fill, const Color& border, int borderPx = 3);
Sprite Glow(int size = 128, float power = 2);
Sprite SoftPill();
Sprite Shadow();
Sprite GroundShadow();  // fuller and deeper: for who stands on painted ground
Sprite BandH(float edge = 0.22f);
Sprite Crescent();
Sprite Star(bool on);
Sprite Heart();
Sprite UpBadge();
Sprite Burst();
Sprite Streak();
Sprite PillarCore();
Sprite PillarGlow();
Sprite PillarStreak();
Sprite Sparkle();
Sprite FlameAura(int variant);

// A pillar of light: `profile` gives its brightness from the middle (0) to the sides (1).
Sprite Column(const std::string& key, int w, int h, const std::function<float(float)>& profile, float hold,
              float fadePow);

float RoundedDist(float px, float py, float w, float h, float r);
float PolyDist(Vec2 p, std::span<const Vec2> polygon);
float HeartF(float x, float y, float scale);
float Smooth01(float t);
float Noise1(float x, float seed);
float Hash1(float i, float seed);

}  // namespace Veltrane::UI::ProcSprites
