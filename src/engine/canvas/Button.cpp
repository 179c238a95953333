#include "engine/canvas/Button.h"

namespace Veltrane::Engine {

static bool GroupsAllow(const RectNode& from) {
    for (const RectNode* n = &from; n; n = n->ParentRect()) {
        auto* group = n->Group();
        if (group && !group->interactable) return false;
    }
    return true;
}

bool Button::Usable() const {
    return interactable && Working() && GroupsAllow(rect);
}

void Button::AddTap(std::function<void()> action) {
    if (action) _added.push_back(Tapped.Listen(std::move(action)));
}

void Button::SetTap(std::function<void()> action) {
    _added.clear();
    AddTap(std::move(action));
}

void Button::OnTap(const Touch&) {
    if (Usable()) Tapped.Raise();
}

void Slider::Set(float value) {
    _value = std::clamp(value, 0.f, 1.f);
    if (handle) {
        Placement place = handle->Place();
        place.anchorMin.x = place.anchorMax.x = _value;
        handle->Place(place);
    }
    if (fill) {
        Placement place = fill->Place();
        place.anchorMax.x = _value;
        fill->Place(place);
    }
}

void Slider::Follow(const Touch& touch) {
    if (!interactable || !GroupsAllow(rect)) return;
    const RectNode* track = handle ? handle->ParentRect() : &rect;
    Rect box = track->Box();
    if (box.width <= 0) return;
    float before = _value, place = (track->ToWorld().Inverse() * touch.at).x;
    Set((place - box.x) / box.width);
    if (_value != before && onChange) onChange(_value);
}

void Slider::OnDown(Touch& touch) {
    Follow(touch);
}

void Slider::OnDrag(const Touch& touch) {
    Follow(touch);
}

}  // namespace Veltrane::Engine
