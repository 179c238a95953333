#include "engine/canvas/Layout.h"

#include "engine/base/Maths.h"
#include "engine/canvas/Label.h"

namespace Veltrane::Engine {

static float Around(const Insets& padding, int axis) {
    return axis ? padding.top + padding.bottom : padding.left + padding.right;
}

// Where the content starts, from the left or the lower edge.
static float StartAlong(Along along, const Insets& padding, float room, float content) {
    float spare = room - content - padding.left - padding.right;
    return padding.left + (along == Along::Left ? 0 : along == Along::Centre ? spare / 2 : spare);
}

static float StartUp(Up up, const Insets& padding, float room, float content) {
    float spare = room - content - padding.top - padding.bottom;
    return padding.bottom + (up == Up::Bottom ? 0 : up == Up::Middle ? spare / 2 : spare);
}

LayoutGroup::LayoutGroup() {
    rect._layout = this;
    if (rect._rule) rect.Changed();
}

LayoutGroup::~LayoutGroup() {
    if (rect._layout == this) rect._layout = nullptr;
}

void LayoutGroup::Invalidate() {
    _valid = _knows[0] = _knows[1] = false;
}

void LayoutGroup::Ensure() {
    if (_working || !Enabled()) return;
    if (SettingsChanged()) Invalidate();
    Vec2 size = rect.Size();
    if (_valid && size == _size) return;
    _working = true;
    Arrange(size);
    _working = false;
    _valid = true;
    _size = size;
}

float LayoutGroup::Needed(int axis) const {
    if (SettingsChanged()) _knows[0] = _knows[1] = false;
    if (!_knows[axis]) {
        _needed[axis] = Measure(axis);
        _knows[axis] = !SettingsChanged();
    }
    return _needed[axis];
}

std::vector<RectNode*> LayoutGroup::Placed() const {
    std::vector<RectNode*> placed;
    placed.reserve(rect.Below().size());
    for (const auto& child : rect.Below()) {
        auto* item = static_cast<RectNode*>(child.get());
        if (item->Active() && !item->ignoresLayout) placed.push_back(item);
    }
    return placed;
}

int LayoutGroup::Count() const {
    int count = 0;
    for (const auto& child : rect.Below())
        count += child->Active() && !static_cast<RectNode*>(child.get())->ignoresLayout;
    return count;
}

// What the child would be without this layout.
float LayoutGroup::Own(const RectNode& child, int axis) {
    if (child._rule && child._rule->Enabled()) {
        if (auto ruled = child._rule->Extent(axis)) return *ruled;
    }
    return OnAxis(child._placement.size, axis);
}

// Anchored to the upper left corner, so that the place can be read as from the top of a list.
void LayoutGroup::Put(RectNode& child, Vec2 lowerLeft, Vec2 size, float parentHeight) {
    Placement& p = child._placement;
    p.anchorMin = p.anchorMax = {0, 1};
    p.size = size;
    p.position = {lowerLeft.x + p.pivot.x * size.x, lowerLeft.y + p.pivot.y * size.y - parentHeight};
}

std::optional<float> ListLayout::ExtentOf(const RectNode& child, int axis) const {
    bool main = axis == int(vertical);
    if (main ? !shareLength : !fillAcross) return {};
    if (!child.Active()) return Own(child, axis);
    float room = Extent(axis) - Around(padding, axis);
    int count = main ? std::max(Count(), 1) : 1;
    return std::max((room - spacing * float(count - 1)) / float(count), 0.f);
}

float ListLayout::Measure(int axis) const {
    auto placed = Placed();
    float sum = 0, most = 0;
    for (RectNode* child : placed) {
        float extent = Own(*child, axis);
        sum += extent;
        most = std::max(most, extent);
    }
    if (axis != int(vertical)) return most + Around(padding, axis);
    return sum + spacing * float(std::max<int>(int(placed.size()) - 1, 0)) + Around(padding, axis);
}

void ListLayout::Arrange(Vec2 size) {
    _arranged = *this;
    auto placed = Placed();
    std::vector<Vec2> sizes;
    float length = spacing * float(std::max<int>(int(placed.size()) - 1, 0));
    for (RectNode* child : placed) {
        sizes.push_back(child->Size());
        length += OnAxis(sizes.back(), vertical);
    }
    float at = vertical ? StartUp(up, padding, size.y, length) + length : StartAlong(along, padding, size.x, length);
    for (size_t i = 0; i < placed.size(); i++) {
        Vec2 own = sizes[i];
        if (vertical) {
            at -= own.y;
            Put(*placed[i], {StartAlong(along, padding, size.x, own.x), at}, own, size.y);
            at -= spacing;
        } else {
            Put(*placed[i], {at, StartUp(up, padding, size.y, own.y)}, own, size.y);
            at += own.x + spacing;
        }
    }
}

int GridLayout::ColumnsFor(float width, int count) const {
    if (columns > 0) return columns;
    float room = width - Around(padding, 0) + spacing.x;
    return std::clamp(int(room / std::max(cell.x + spacing.x, 1.f)), 1, std::max(count, 1));
}

float GridLayout::Measure(int axis) const {
    int count = Count(), across = columns > 0 || axis == 0 ? ColumnsFor(0, count) : ColumnsFor(Extent(0), count);
    if (axis == 0 && columns <= 0) across = std::max(count, 1);
    int lines = axis ? (count + across - 1) / across : std::min(across, std::max(count, 1));
    return float(lines) * OnAxis(cell, axis) + float(std::max(lines - 1, 0)) * OnAxis(spacing, axis) +
           Around(padding, axis);
}

void GridLayout::Arrange(Vec2 size) {
    _arranged = *this;
    auto placed = Placed();
    int count = int(placed.size()), across = ColumnsFor(size.x, count), rows = (count + across - 1) / across;
    int full = std::min(across, count);
    float width = float(full) * (cell.x + spacing.x) - spacing.x,
          height = float(rows) * (cell.y + spacing.y) - spacing.y;
    float left = StartAlong(along, padding, size.x, width), top = StartUp(up, padding, size.y, height) + height;
    for (int i = 0; i < count; i++) {
        Vec2 at{left + float(i % across) * (cell.x + spacing.x),
                top - cell.y - float(i / across) * (cell.y + spacing.y)};
        Put(*placed[size_t(i)], at, cell, size.y);
    }
}

std::optional<float> ContentFit::Extent(int axis) const {
    if (axis ? !height : !width) return {};
    if (auto* layout = Layout()) return layout->Needed(axis);
    auto* label = node.Get<Label>();
    if (!label) return {};
    return axis ? label->Preferred(width ? 0 : rect.Width()).y : label->Preferred().x;
}

// Texts change without notice.
void ContentFit::Settle() {
    Vec2 size = rect.Size();
    if (size == _seen) return;
    _seen = size;
    rect.Changed();
}

std::optional<float> CoverParent::Extent(int axis) const {
    const RectNode* parent = rect.ParentRect();
    if (!parent || ratio <= 0) return {};
    Vec2 size = parent->Size();
    return axis ? std::max(size.y, size.x / ratio) : std::max(size.x, size.y * ratio);
}

}  // namespace Veltrane::Engine
