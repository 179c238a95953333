#pragma once

#include <optional>

#include "engine/canvas/Graphic.h"

namespace Veltrane::Engine {

enum class ImageKind {
    Simple,
    Sliced,
    Radial,      // the `filled` part of a disc from the top on, counter-clockwise; below 0 clockwise
    Horizontal,  // the `filled` part from the left; below 0 from the right
};

enum class Aspect {
    Free,   // stretched
    Kept,   // as large as fits; spare room is shared out by the pivot, so that figures stand on their feet
    Cover,  // fills the box and is cropped to it
};

// A picture. Without a sprite it is a plain rectangle in its colour, unless it needs one.
class Image : public Graphic {
public:
    Image() = default;
    explicit Image(Sprite shown, const Color& tint = {}) : sprite(std::move(shown)) {
        color = tint;
        if (!sprite.borders.None()) kind = ImageKind::Sliced;
    }

    void Draw(const DrawContext& at) override;

    Sprite sprite;
    ImageKind kind = ImageKind::Simple;
    Aspect aspect = Aspect::Free;
    Vec2 focus{0.5f, 0.5f};  // Cover: which part stays
    float density = 1;       // pixels per unit, as a multiple: borders are as thick as their pixels divided by it
    float filled = 1;
    bool needsSprite = false;

    Color flash{1, 1, 1, 0};  // its alpha is the amount
    float additive = 0;
    float shineAt = 0, shineStrength = 0;  // a band of light across the picture, from 0 to 1

    struct Ink {
        float reveal = 1, strength = 0, softness = 0.1f;
    };
    std::optional<Ink> ink;  // the part above `reveal` lies under an ink wash
};

// Rounded boxes, rings and the dark with a hole are computed: sharp at every size.
class RoundBox : public Graphic {
public:
    RoundBox() = default;
    explicit RoundBox(const BoxLook& l) : look(l) {}
    void Draw(const DrawContext& at) override;

    BoxLook look;
};

class Ring : public Graphic {
public:
    explicit Ring(float thick = 8) : thickness(thick) {}
    void Draw(const DrawContext& at) override;

    float thickness;
    float start = 90, sweep = 360;  // degrees, counter-clockwise
};

class Spotlight : public Graphic {
public:
    void Draw(const DrawContext& at) override;
    bool TakesTapAt(Vec2 place) const override { return !hole.Contains(place); }

    Rect hole;  // in the node's own space; taps inside it go to what lies behind
    float radius = 24, softness = 24;
};

// The screen as it was below this node when Grab was called, softened.
class FrostedGlass : public Graphic {
public:
    void Draw(const DrawContext& at) override;
    void Grab() { _wanted = 2; }  // the second time with all letters and pictures
    void Drop() { _picture = {}; }
    bool Has() const { return bool(_picture); }
    bool Hides() const { return Has() && _wanted == 0 && color.a >= 1; }  // all that lies below it

private:
    Sprite _picture;
    int _wanted = 0;
};

// The screen as it was below this node when first drawn, twisted about its middle.
class Whirl : public Graphic {
public:
    void Draw(const DrawContext& at) override;

    Twirl twirl;

private:
    std::shared_ptr<Target> _caught, _twisted;
};

}  // namespace Veltrane::Engine
