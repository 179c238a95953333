#include "engine/canvas/RectNode.h"

#include "engine/base/Maths.h"
#include "engine/canvas/Layout.h"

namespace Veltrane::Engine {

bool RectNode::Takes(const Node& child) const {
    return &child != this && dynamic_cast<const RectNode*>(&child);
}

RectNode* RectNode::ParentRect() const {
    return _parentIsRect ? static_cast<RectNode*>(Parent()) : nullptr;
}

std::vector<RectNode*> RectNode::Children() const {
    std::vector<RectNode*> all;
    all.reserve(Below().size());
    for (const auto& child : Below()) all.push_back(static_cast<RectNode*>(child.get()));
    return all;
}

RectNode* RectNode::At(Vec2 anchor, Vec2 position, Vec2 size, Vec2 pivot) {
    Place({anchor, anchor, pivot, position, size});
    return this;
}

RectNode* RectNode::Stretch(float left, float top, float right, float bottom) {
    Place({{0, 0}, {1, 1}, {0.5f, 0.5f}, {(left - right) / 2, (bottom - top) / 2}, {-left - right, -top - bottom}});
    return this;
}

void RectNode::SettleParent() const {
    const RectNode* parent = ParentRect();
    if (parent && parent->_layout && !ignoresLayout && Active()) parent->_layout->Ensure();
}

const Placement& RectNode::Place() const {
    SettleParent();
    return _placement;
}

void RectNode::Place(const Placement& placement) {
    if (placement == _placement) return;
    _placement = placement;
    Changed();
}

void RectNode::SetPosition(Vec2 position) {
    SettleParent();
    _placement.position = position;
}

void RectNode::SetPivot(Vec2 pivot) {
    SettleParent();
    if (pivot == _placement.pivot) return;
    _placement.pivot = pivot;
    Changed();
}

void RectNode::SetAnchors(Vec2 min, Vec2 max) {
    Placement placement = Place();
    placement.anchorMin = min;
    placement.anchorMax = max;
    Place(placement);
}

Insets RectNode::InsetsFromAnchors() const {
    const Placement& p = Place();
    Vec2 low{p.position.x - p.size.x * p.pivot.x, p.position.y - p.size.y * p.pivot.y};
    return {low.x, -low.y - p.size.y, -low.x - p.size.x, low.y};
}

void RectNode::SetInsets(const Insets& insets) {
    Placement placement = Place();
    placement.size = {-insets.left - insets.right, -insets.top - insets.bottom};
    placement.position = {insets.left + placement.size.x * placement.pivot.x,
                          insets.bottom + placement.size.y * placement.pivot.y};
    Place(placement);
}

float RectNode::Extent(int axis) const {
    const RectNode* parent = ParentRect();
    if (parent && parent->_layout && !ignoresLayout && parent->_layout->Enabled()) {
        if (auto given = parent->_layout->ExtentOf(*this, axis)) return *given;
    }
    if (_rule && _rule->Enabled()) {
        if (auto ruled = _rule->Extent(axis)) return *ruled;
    }
    float span = OnAxis(_placement.anchorMax, axis) - OnAxis(_placement.anchorMin, axis),
          own = OnAxis(_placement.size, axis);
    return span != 0 && parent ? span * parent->Extent(axis) + own : own;
}

Vec2 RectNode::SizeIn(Vec2 parentSize) const {
    if (_rule) return Size();
    const Placement& p = _placement;
    return {p.size.x + (p.anchorMax.x - p.anchorMin.x) * parentSize.x,
            p.size.y + (p.anchorMax.y - p.anchorMin.y) * parentSize.y};
}

void RectNode::SetSize(Vec2 size) {
    Placement placement = Place();
    const RectNode* parent = ParentRect();
    Vec2 outer = parent ? parent->Size() : Vec2();
    placement.size = {size.x - (placement.anchorMax.x - placement.anchorMin.x) * outer.x,
                      size.y - (placement.anchorMax.y - placement.anchorMin.y) * outer.y};
    Place(placement);
}

void RectNode::SetWidth(float width) {
    SetSize({width, Height()});
}

void RectNode::SetHeight(float height) {
    SetSize({Width(), height});
}

Rect RectNode::Box() const {
    Vec2 size = Size(), pivot = _placement.pivot;
    return {-pivot.x * size.x, -pivot.y * size.y, size.x, size.y};
}

Rect RectNode::BoxIn(const Node& other) const {
    return To(other).Bounds(Box());
}

Vec2 RectNode::CentreIn(const Node& other) const {
    return To(other) * Box().Centre();
}

Affine RectNode::ToParent() const {
    SettleParent();
    const RectNode* parent = ParentRect();
    return parent ? ToParent(parent->Size(), parent->_placement.pivot) : Placed(_placement.position);
}

Affine RectNode::ToParent(Vec2 parentSize, Vec2 parentPivot) const {
    const Placement& p = _placement;
    Vec2 anchor{p.anchorMin.x + (p.anchorMax.x - p.anchorMin.x) * p.pivot.x - parentPivot.x,
                p.anchorMin.y + (p.anchorMax.y - p.anchorMin.y) * p.pivot.y - parentPivot.y};
    return Placed({anchor.x * parentSize.x + p.position.x, anchor.y * parentSize.y + p.position.y});
}

void RectNode::Changed() {
    for (RectNode* parent = ParentRect(); parent && parent->_layout; parent = parent->ParentRect()) {
        parent->_layout->Invalidate();
        if (!parent->_rule) return;
    }
}

void RectNode::OnTreeChange() {
    if (_layout) _layout->Invalidate();
    if (_rule) Changed();
}

void RectNode::OnParentChange() {
    _parentIsRect = dynamic_cast<RectNode*>(Parent());
}

}  // namespace Veltrane::Engine
