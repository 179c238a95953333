#pragma once

#include "core/Names.h"
#include "engine/canvas/Image.h"

namespace Veltrane::UI {

// The maker's picture, before anything else. A tap shortens it.
class BrandSplash : public Widget {
public:
    static BrandSplash* Create(RectNode* layer);

    BrandSplash();
    void Go();    // nothing moves before
    void Skip();  // once the picture shows
    bool Leaving() const { return _leaving; }
    bool Still() const { return _leaving || _shown > FadeIn; }  // the picture is there, or of no more interest

    void Update(float dt) override;

private:
    static constexpr float FadeIn = 0.6f, StillOnly = 1.6f, FadeOut = 0.5f;  // seconds

    void StillOnlyIn();
    void Leave(float seconds);

    CanvasGroup* _group;
    Image* _still;
    float _shown = -1;  // seconds since Go
    bool _leaving = false;
};

}  // namespace Veltrane::UI
