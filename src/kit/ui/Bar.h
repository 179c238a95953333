#pragma once

#include <array>
#include <optional>
#include <string_view>

#include "core/Names.h"
#include "engine/canvas/Image.h"
#include "engine/canvas/Label.h"

namespace Veltrane::UI {

class UIBarFx;

namespace UIKit {

// A bar for progress, health, experience or time: MakeBar makes it, and it lives on its own node. Painted bars leave a
// pale trail behind a loss; a boss's bar may hold several layers of health, one colour each.
class Bar : public Widget {
public:
    static constexpr std::array<Color, 7> LayerPalette{Color::Rgb(0xE53935), Color::Rgb(0xFB8C00), Color::Rgb(0xFDD835),
                                                       Color::Rgb(0x43A047), Color::Rgb(0x00ACC1), Color::Rgb(0x1E88E5),
                                                       Color::Rgb(0x8E24AA)};
    using NewText = std::optional<std::string_view>;  // none leaves the label as it is

    void Set(float frac, NewText text = {});
    void SetAnimated(float frac, NewText text = {}, float dur = 0.6f);  // rises slowly, falls at once
    void SetColor(const Color& c);
    void SetLayers(float frac, int layers, NewText text = {});  // `frac` of all layers together
    void ClearLayers(const Color& c);
    void SetTicks(int n);  // cuts the bar into n equal parts
    void SetMarkers(int n) { SetTicks(n); }
    void Apply();  // brings its parts in line with the values below

    RectNode* const Root = &rect;
    Ref<RectNode> Fill;
    Ref<Engine::Image> FillImg;
    Ref<Engine::Label> Label;
    float Value = -1;       // from 0 to 1; below 0 before the first
    float TrailValue = -1;  // where the trail ends
    float LastDrop = -10;   // unscaled time of the last loss
    Color Base;

    // Of painted bars.
    Ref<RectNode> Window;  // what the parts fill, inside the frame
    Ref<Engine::Image> Under, Trail, Tip, Gloss, Stripes;
    Ref<UIBarFx> Fx;

private:
    void ShowLayer(int layer, float part);
    void MakeLayerChip();

    Ref<RectNode> _ticks, _layerChip;
    Ref<Engine::Label> _layerTag;
    int _tickCount = -1, _layer = -1;
};

}  // namespace UIKit

}  // namespace Veltrane::UI
