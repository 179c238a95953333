#include "ui/Bar.h"

#include <cmath>

#include "engine/base/Clock.h"
#include "engine/base/Numbers.h"
#include "ui/ProcSprites.h"
#include "ui/Tw.h"
#include "ui/UIKit.h"

namespace Veltrane::UI::UIKit {

static void ShowPart(const Ref<Engine::Image>& part, bool on) {
    if (part) part->rect.SetActive(on);
}

static void EndAt(RectNode& part, float share) {
    part.SetAnchors({0, 0}, {share, 1});
}

static Color TowardWhite(const Color& c, float by, float alpha) {
    Color light = c.Toward({}, by);
    light.a = alpha;
    return light;
}

void Bar::SetColor(const Color& c) {
    Base = c;
    if (FillImg) FillImg->color = c;
    if (Trail && Gloss) Trail->color = TowardWhite(c, 0.72f, 0.9f);
    if (Tip) Tip->color = TowardWhite(c, 0.6f, 0.95f);
}

void Bar::Set(float frac, NewText text) {
    frac = std::clamp(frac, 0.f, 1.f);
    if (std::abs(frac - Value) > 0.0005f) {
        if (Value >= 0 && frac < Value - 0.002f) LastDrop = float(Clock::unscaledTime);
        if (TrailValue < frac || Value < 0) TrailValue = frac;
        Value = frac;
        Apply();
    }
    if (text && Label) Label->SetText(*text);
}

void Bar::Apply() {
    if (!Fill) return;
    // The fill keeps away from the track's rim: what is left of a small share must not be less than nothing.
    const float rim = Fill->InsetsFromAnchors().left * 2, whole = std::max(Fill->ParentRect()->Width(), 1.f);
    EndAt(*Fill, std::max({Value, 0.001f, rim > 0 ? (rim + 1) / whole : 0}));
    Fill->SetActive(Value > 0.004f);
    if (Trail) EndAt(Trail->rect, std::max(TrailValue, 0.001f));
    ShowPart(Trail, TrailValue > Value + 0.003f);
    ShowPart(Tip, Value > 0.02f && Value < 0.995f);
    if (!Window) return;
    const float w = Window->Width() * Value, h = Window->Height();
    ShowPart(Gloss, w > h * 1.1f);
    if (Stripes)
        Stripes->sprite.size = {Stripes->sprite.pictureSize.x * std::max(w, 1.f) / (std::max(h, 1.f) * 1.2f),
                                Stripes->sprite.pictureSize.y};
}

void Bar::SetAnimated(float frac, NewText text, float dur) {
    Tw::Kill(Fill);  // an older rise would go on, also above a value that has fallen since
    frac = std::clamp(frac, 0.f, 1.f);
    const float from = Value;
    if (from < 0 || frac <= from + 0.001f || !Fill || !Fill->ActiveInTree()) return Set(frac, text);
    if (text && Label) Label->SetText(*text);
    auto grow = [bar = Ref(this), from, frac](float k) {
        if (bar) bar->Set(from + (frac - from) * std::clamp(k, 0.f, 1.f));
    };
    Tw::Run(Fill, dur, grow, Ease::OutCubic, 0.15f);
    Tw::Pop(Root, 1.05f, 0.25f);
}

// --- A boss's health in layers. Layer 1 is the last; the colour of the next shows, darkened, behind each.

void Bar::SetLayers(float frac, int layers, NewText text) {
    const int n = std::max(layers, 1);
    const float f = std::clamp(frac, 0.f, 1.f) * float(n);
    const int layer = std::clamp(int(std::ceil(f - 0.0001f)), 0, n);
    const float part = layer == 0 ? 0 : std::clamp(f - float(layer - 1), 0.f, 1.f);
    if (layer != _layer) ShowLayer(layer, part);
    Set(part, text);
}

void Bar::ShowLayer(int layer, float part) {
    _layer = layer;
    SetColor(LayerPalette[size_t(std::max(layer, 1) - 1) % 7]);
    ShowPart(Under, layer > 1);
    if (Under && layer > 1) {
        const Color& next = LayerPalette[size_t(layer - 2) % 7];
        Under->color = {next.r * 0.7f, next.g * 0.7f, next.b * 0.7f, 1};
    }
    TrailValue = part;
    Value = -1;  // shown anew, and no loss
    if (!_layerChip && Window) MakeLayerChip();
    if (!_layerTag) return;
    _layerTag->SetText(layer > 1 ? "x" + std::to_string(layer) : "");
    _layerChip->SetActive(layer > 1);
    Tw::Pop(_layerChip.Get(), 1.3f, 0.25f);
}

void Bar::MakeLayerChip() {
    const float b = std::max(26.f, Window->Height() * 0.8f), w = RoundEven(b * 2.3f), h = RoundEven(b * 1.3f + 4);
    auto* chip = UIKit::Image(Root, ProcSprites::Rounded(18, Color::Rgb(0xC62A3A), Color::Rgb(0xFFD666), 2), {}, false,
                              "LayerChip");
    _layerChip = &At(chip, 1, 0.5f, 8, 0, w, h, 0, 0.5f)->rect;
    _layerTag = Stretch(OneLine(Text(chip, "", b, {}, {}, Tx::Thick, "Layers")), 4, 1, 4, 3);
}

void Bar::ClearLayers(const Color& c) {
    if (_layer == -1) return;
    _layer = -1;
    SetColor(c);
    ShowPart(Under, false);
    if (_layerTag) _layerTag->SetText("");
    if (_layerChip) _layerChip->SetActive(false);
    Value = TrailValue = -1;
}

void Bar::SetTicks(int n) {
    if (n == _tickCount || !Window) return;
    _tickCount = n;
    if (!_ticks) {
        _ticks = New("Ticks", Root);
        _ticks->Place(Window->Place());
        if (Label) _ticks->SetIndex(Label->rect.Index());
    }
    Clear(_ticks);
    for (int i = 1; i < n; i++) {
        RectNode& tick = UIKit::Image(_ticks, ProcSprites::White(), {0.03f, 0.02f, 0.08f, 0.3f}, false, "Tick")->rect;
        const float x = float(i) / float(n);
        tick.Place({{x, 0.2f}, {x, 0.8f}, {0.5f, 0.5f}, {}, {2, 0}});
    }
}

}  // namespace Veltrane::UI::UIKit
