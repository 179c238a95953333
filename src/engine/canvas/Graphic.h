#pragma once

#include "engine/app/Screen.h"
#include "engine/canvas/Widget.h"

namespace Veltrane::Engine {

struct DrawContext {
    Screen& screen;
    Painter& painter;
    Affine frame;  // of the node's own space
    Rect box;      // of the node, in it
    float alpha = 1;
};

// What a node shows; one for each node.
class Graphic : public Widget {
public:
    Graphic() { rect._graphic = this; }
    ~Graphic() override {
        if (rect._graphic == this) rect._graphic = nullptr;
    }

    Color color;             // tints what is shown
    bool takesTaps = false;  // also when it is fully transparent

    virtual void Draw(const DrawContext& at) = 0;
    virtual bool TakesTapAt(Vec2) const { return true; }  // a place inside its box
};

}  // namespace Veltrane::Engine
