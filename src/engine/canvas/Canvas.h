#pragma once

#include "engine/canvas/Graphic.h"
#include "engine/canvas/Label.h"
#include "engine/canvas/Taps.h"
#include "engine/canvas/TextField.h"

namespace Veltrane::Engine {

// The root of all rectangles: 1080 units wide on phones, 1920 high on wider screens, with its origin at the lower left.
class Canvas : public Widget {
public:
    static constexpr float Width = 1080, Height = 1920, TallFrom = 1.7f;

    // A new node with the canvas on it, under the scene's root unless told otherwise.
    static Canvas* Make(Node* parent = nullptr);
    static Canvas* Main() { return _main; }

    Canvas();
    ~Canvas() override;

    void Resize(Vec2 pixels);
    Vec2 Pixels() const { return _pixels; }
    float Scale() const { return _scale; }  // pixels for each unit

    // For the frame loop.
    void TakeInput();
    void Draw(Screen& screen);
    void Prepare(Screen& screen);  // all but handing the frame to the driver

    bool backPressed = false;  // in this frame, and not taken by a text field
    Taps taps{*this};

    // The topmost graphic there that takes taps, or none.
    Graphic* Hit(Vec2 at) const;

    // The topmost visible label that contains the text, and where a finger would touch it.
    Label* FindLabel(std::string_view text) const;
    Vec2 TapPlace(const Label& label) const;

    Ref<TextField> focus;  // gets what is typed

private:
    struct Search;

    void DrawNode(const RectNode& drawn, const DrawContext& above, const RectNode& parent);
    void DrawBelow(const RectNode& drawn, const DrawContext& at);
    void Walk(const RectNode& met, Search& search) const;

    static inline Canvas* _main = nullptr;
    Vec2 _pixels{Width, Height};
    float _scale = 1;
};

}  // namespace Veltrane::Engine
