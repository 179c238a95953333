#pragma once

#include "engine/canvas/RectNode.h"

namespace Veltrane::Engine {

// A component of a rectangle.
class Widget : public Component {
public:
    RectNode& rect = dynamic_cast<RectNode&>(node);
};

// Hears of the size of its rectangle before it is first drawn, and whenever it has changed.
class SizeWatcher : public Widget {
public:
    virtual void OnResize() = 0;

    void Settle() override {
        Vec2 size = rect.Size();
        if (size == _seen) return;
        _seen = size;
        OnResize();
    }

private:
    Vec2 _seen{-1, -1};
};

// Fades everything on its node and below, and decides whether it can be tapped.
class CanvasGroup : public Widget {
public:
    CanvasGroup() { rect._group = this; }
    ~CanvasGroup() override {
        if (rect._group == this) rect._group = nullptr;
    }

    float alpha = 1;
    bool takesTaps = true;     // off: taps go to what lies behind
    bool interactable = true;  // off: buttons still stop taps, and do nothing
};

// What the children of its node are seen through; taps outside go to what lies behind.
class Mask : public Widget {
public:
    enum class Shape { Box, Rounded, Picture };

    explicit Mask(Shape s = Shape::Box) : shape(s) { rect._mask = this; }
    ~Mask() override {
        if (rect._mask == this) rect._mask = nullptr;
    }

    Shape shape;
    Vec2 softness;              // Box: the fading strip inside the left and right, and the upper and lower edges
    Insets insets;              // Box
    float radius = 1e6f;        // Rounded: as round as it can be, that is a circle in a square
    bool showsGraphic = false;  // whether the graphic on its own node, whose alpha a Picture takes, is drawn as well
};

}  // namespace Veltrane::Engine
