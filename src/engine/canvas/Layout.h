#pragma once

#include <optional>

#include "engine/canvas/Widget.h"
#include "engine/text/TextLayout.h"

namespace Veltrane::Engine {

// Places the active children of its node, whenever anyone asks where they are. Scale does not count.
class LayoutGroup : public Widget {
public:
    LayoutGroup();
    ~LayoutGroup() override;

    float Needed(int axis) const;  // 0 is the width, 1 the height

protected:
    friend class RectNode;
    friend class Canvas;

    virtual bool SettingsChanged() const = 0;
    virtual std::optional<float> ExtentOf(const RectNode& child, int axis) const = 0;  // none: the child's own
    virtual float Measure(int axis) const = 0;
    virtual void Arrange(Vec2 size) = 0;

    void Ensure();
    void Invalidate();

    float Extent(int axis) const { return rect.Extent(axis); }
    std::vector<RectNode*> Placed() const;
    int Count() const;
    static float Own(const RectNode& child, int axis);
    static void Put(RectNode& child, Vec2 lowerLeft, Vec2 size, float parentHeight);

private:
    bool _valid = false, _working = false;
    Vec2 _size;
    mutable bool _knows[2] = {false, false};
    mutable float _needed[2] = {0, 0};
};

struct ListSettings {
    bool vertical = true;
    float spacing = 0;
    Insets padding;
    Along along = Along::Centre;
    Up up = Up::Top;
    bool fillAcross = false;   // children are as wide as a vertical list, as high as a horizontal one
    bool shareLength = false;  // children share the length equally

    bool operator==(const ListSettings&) const = default;
};

// One after the other, from the top or from the left.
class ListLayout : public LayoutGroup, public ListSettings {
public:
    explicit ListLayout(const ListSettings& settings = {}) : ListSettings(settings) {}

private:
    bool SettingsChanged() const override { return _arranged != static_cast<const ListSettings&>(*this); }
    std::optional<float> ExtentOf(const RectNode& child, int axis) const override;
    float Measure(int axis) const override;
    void Arrange(Vec2 size) override;

    ListSettings _arranged;
};

struct GridSettings {
    Vec2 cell{100, 100}, spacing;
    int columns = 0;  // 0: as many as fit
    Insets padding;
    Along along = Along::Centre;
    Up up = Up::Top;

    bool operator==(const GridSettings&) const = default;
};

class GridLayout : public LayoutGroup, public GridSettings {
public:
    explicit GridLayout(const GridSettings& settings = {}) : GridSettings(settings) {}

private:
    bool SettingsChanged() const override { return _arranged != static_cast<const GridSettings&>(*this); }
    std::optional<float> ExtentOf(const RectNode&, int axis) const override { return axis ? cell.y : cell.x; }
    float Measure(int axis) const override;
    void Arrange(Vec2 size) override;
    int ColumnsFor(float width, int count) const;

    GridSettings _arranged;
};

// Decides the size of its node, on demand.
class SizeRule : public Widget {
public:
    SizeRule() {
        rect._rule = this;
        rect.Changed();
    }
    ~SizeRule() override {
        if (rect._rule == this) rect._rule = nullptr;
    }
    virtual std::optional<float> Extent(int axis) const = 0;

protected:
    LayoutGroup* Layout() const { return rect._layout && rect._layout->Enabled() ? rect._layout : nullptr; }
};

// As large as its layout, or else its text, needs.
class ContentFit : public SizeRule {
public:
    explicit ContentFit(bool fitsWidth = false, bool fitsHeight = true) : width(fitsWidth), height(fitsHeight) {}
    std::optional<float> Extent(int axis) const override;
    void Settle() override;

    bool width, height;

private:
    Vec2 _seen{-1, -1};
};

// Covers its parent, overhanging where the shapes differ.
class CoverParent : public SizeRule {
public:
    explicit CoverParent(float widthByHeight) : ratio(widthByHeight) {}
    std::optional<float> Extent(int axis) const override;

    float ratio;
};

}  // namespace Veltrane::Engine
