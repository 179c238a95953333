#pragma once

#include "core/Names.h"
#include "engine/canvas/Image.h"

namespace Veltrane::UI {

// The maker's picture, before anything else. A tap shortens it.
class BrandSplash : public Widget {
public:
    static constexpr float Appears = 0.6f;  // seconds until its picture stands still

    static BrandSplash* Create(RectNode* layer);

    BrandSplash();
    void Go();    // nothing moves before
    void Skip();  // once the picture shows
    bool Leaving() const { return _leaving; }

    void Update(float dt) override;

private:
    void Leave(float seconds);

    CanvasGroup* _group;
    Image* _still;
    float _shown = -1;  // seconds since Go
    bool _leaving = false;
};

}  // namespace Veltrane::UI
