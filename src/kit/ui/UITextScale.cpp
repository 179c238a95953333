#include "ui/UITextScale.h"

#include "core/G.h"
#include "core/Loc.h"
#include "save/PlayerSave.h"

namespace Veltrane::UI {

static bool Near(float a, float b) {
    return std::abs(a - b) < 0.001f;
}

UITextScale::UITextScale() : _t(rect.Get<Label>()) {
    if (!_t) return;
    Live.push_back(this);
    _size = _t->size;
    _auto = _t->autoSize;
    _min = _t->least;
    _max = _t->most;
    Apply();
}

UITextScale::~UITextScale() {
    std::erase(Live, this);
}

float UITextScale::Factor() {
    return G::HasSave() && G::S().settings.largeText ? 1.12f : 1;
}

float UITextScale::Floor(float size) {
    return std::min(size, std::max(size * Shrink, Legible));
}

void UITextScale::Size(Label* label, float size) {
    auto* scale = label->rect.Get<UITextScale>();
    if (!scale || !scale->_t) {
        label->size = size;
        return;
    }
    scale->Adopt();
    if (scale->_auto) {
        scale->_min = std::min(scale->_min, size);
        scale->_max = size;
    }
    scale->_size = size;
    scale->Apply();
}

void UITextScale::NoFit(Label* label) {
    auto* scale = label->rect.Get<UITextScale>();
    if (!scale || scale->_noFit) return;
    scale->Adopt();
    scale->_noFit = true;
    scale->Apply();
}

void UITextScale::ApplyAll() {
    Applied = Factor();
    for (size_t i = Live.size(); i-- > 0;) {
        Live[i]->Adopt();  // those on screens that were never shown have not started
        Live[i]->Apply();
    }
}

void UITextScale::Follow() {
    if (Factor() != Applied) ApplyAll();
}

void UITextScale::Start() {
    Adopt();
    _started = true;
}

// Until its first frame, takes over what the text's maker changed after the kit had made it.
void UITextScale::Adopt() {
    if (!_t || _started) return;
    const bool newAuto = _t->autoSize != _wAuto, newSize = !Near(_t->size, _wSize);
    const bool newLeast = !Near(_t->least, _wMin), newMost = !Near(_t->most, _wMax);
    if (newAuto) _auto = _t->autoSize;
    if (newSize) _size = _t->size;
    if (newLeast) _min = _t->least;
    if (newLeast || newMost) {
        _max = newMost ? _t->most : _wMax / _wFactor;
        _auto = true;
    }
    if (newAuto || newSize || newLeast || newMost) Apply();
}

void UITextScale::Apply() {
    if (!_t) return;
    const float f = _wFactor = Factor(), least = _auto ? _min : _size, most = _auto ? _max : _size;
    const bool fit = !Loc::IsVi() && !_noFit, big = f > 1.001f;
    _wSize = _t->size = f * _size;
    _wAuto = _t->autoSize = fit || big || _auto;
    _wMin = _t->least = fit ? std::min(least, Floor(most)) : _auto || !big ? _min : _size;
    _wMax = _t->most = _auto || fit || big ? f * most : _max;
}

}  // namespace Veltrane::UI
