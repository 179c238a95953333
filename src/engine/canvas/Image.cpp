#include "engine/canvas/Image.h"

#include "engine/render/Pictures.h"

namespace Veltrane::Engine {

// The lit part of a picture that is filled from one side.
static void DrawPart(const Sprite& sprite, const Rect& box, float filled, const DrawContext& at, const Paint& paint) {
    float share = std::clamp(std::abs(filled), 0.f, 1.f), from = filled < 0 ? 1 - share : 0;
    if (share == 0) return;
    Sprite part = sprite ? sprite.Cut({from * sprite.size.x, 0, share * sprite.size.x, sprite.size.y}) : sprite;
    Rect lit{box.x + from * box.width, box.y, share * box.width, box.height};
    if (part) return at.painter.Image(part, lit, at.frame, paint);
    at.painter.Solid(lit, at.frame, paint);
}

void Image::Draw(const DrawContext& at) {
    if (!sprite && needsSprite) return;
    Paint paint(color.Faded(at.alpha * Pictures::Opacity(sprite)));
    paint.flash = flash;
    paint.additive = additive;
    paint.shineAt = shineAt;
    paint.shineStrength = shineStrength;

    if (!sprite && kind != ImageKind::Horizontal) return at.painter.Solid(at.box, at.frame, paint);
    if (kind == ImageKind::Sliced && !sprite.borders.None())
        return at.painter.Sliced(sprite, at.box, density, at.frame, paint);

    Rect box = at.box;
    if (sprite && aspect == Aspect::Kept) box = FitInside(sprite.size, box, rect.Place().pivot);
    if (sprite && aspect == Aspect::Cover) {
        Sprite cut = CutToCover(sprite, box, focus);
        if (ink) return at.painter.UnderInk(cut, box, ink->reveal, ink->strength, ink->softness, at.frame, paint);
        return at.painter.Image(cut, box, at.frame, paint);
    }
    if (ink) return at.painter.UnderInk(sprite, box, ink->reveal, ink->strength, ink->softness, at.frame, paint);
    if (kind == ImageKind::Radial) return at.painter.Radial(sprite, box, filled, 90, at.frame, paint);
    if (kind == ImageKind::Horizontal) return DrawPart(sprite, box, filled, at, paint);
    at.painter.Image(sprite, box, at.frame, paint);
}

void RoundBox::Draw(const DrawContext& at) {
    at.painter.Box(at.box, look, at.frame, color.Faded(at.alpha));
}

void Ring::Draw(const DrawContext& at) {
    float radius = std::min(at.box.width, at.box.height) / 2 - thickness / 2;
    at.painter.Arc(at.box.Centre(), radius, thickness, start, sweep, at.frame, color.Faded(at.alpha));
}

void Spotlight::Draw(const DrawContext& at) {
    at.painter.DimAround(hole, radius, softness, at.box, at.frame, color.Faded(at.alpha));
}

void FrostedGlass::Draw(const DrawContext& at) {
    if (_wanted > 0) {
        _wanted--;
        Clip clip = at.painter.CurrentClip();
        _picture = at.screen.Frost()->Shown();
        at.painter.SetClip(clip);
    }
    if (_picture) at.painter.Image(_picture, at.box, at.frame, color.Faded(at.alpha));
}

void Whirl::Draw(const DrawContext& at) {
    if (!_caught) {
        _caught = at.screen.Capture();
        _twisted = std::make_shared<Target>(_caught->Width(), _caught->Height());
    }
    at.screen.effects.Twist(_caught->Picture(), *_twisted, twirl);
    at.painter.Image(_twisted->Shown(), at.box, at.frame, color.Faded(at.alpha));
}

}  // namespace Veltrane::Engine
