#pragma once

#include "engine/scene/Node.h"

namespace Veltrane::Engine {

class LayoutGroup;
class SizeRule;
class Graphic;
class Mask;
class CanvasGroup;

// Inwards from the edges; below 0 they overhang.
struct Insets {
    float left = 0, top = 0, right = 0, bottom = 0;

    bool operator==(const Insets&) const = default;
    static Insets All(float by) { return {by, by, by, by}; }
};

// Where a rectangle stands in its parent: the span between two anchors, which are fractions of the parent, made larger
// by `size`. Where both anchors are the same, `size` is simply its size.
struct Placement {
    Vec2 anchorMin{0.5f, 0.5f}, anchorMax{0.5f, 0.5f}, pivot{0.5f, 0.5f}, position, size{100, 100};

    bool operator==(const Placement&) const = default;
};

// A rectangle of the canvas. Sizes and places are true whenever they are asked for, also in the call that made the node
// and under inactive parents. Its own space has its origin at the pivot.
class RectNode : public Node {
public:
    using Node::Node;
    ~RectNode() override { Dismantle(); }

    // The two calls that place nearly everything.
    RectNode* At(Vec2 anchor, Vec2 position, Vec2 size, Vec2 pivot = {0.5f, 0.5f});
    RectNode* Stretch(float left = 0, float top = 0, float right = 0, float bottom = 0);

    const Placement& Place() const;
    void Place(const Placement& placement);
    Vec2 Position() const override { return Place().position; }
    void SetPosition(Vec2 position) override;
    void SetPivot(Vec2 pivot);
    void SetAnchors(Vec2 min, Vec2 max);  // keeps position and `size`
    Insets InsetsFromAnchors() const;
    void SetInsets(const Insets& insets);

    float Width() const { return Extent(0); }
    float Height() const { return Extent(1); }
    Vec2 Size() const { return {Extent(0), Extent(1)}; }
    void SetSize(Vec2 size);  // the whole size, whatever the anchors
    void SetWidth(float width);
    void SetHeight(float height);

    Rect Box() const;  // in its own space
    Rect BoxIn(const Node& other) const;
    Vec2 CentreIn(const Node& other) const;

    Affine ToParent() const override;

    template <class T = RectNode>
    T* AddChild(std::string childName) {
        return Node::AddChild<T>(std::move(childName));
    }
    RectNode* ParentRect() const;
    RectNode* Child(int index) const { return static_cast<RectNode*>(Node::Child(index)); }
    RectNode* Find(std::string_view path) const { return static_cast<RectNode*>(Node::Find(path)); }
    std::vector<RectNode*> Children() const;

    bool ignoresLayout = false;
    bool unseen = false;  // need not be drawn: what stands before it hides all of it
    CanvasGroup* Group() const { return _group; }

    // Something that a layout around this node may depend on has changed.
    void Changed();

protected:
    bool Takes(const Node& child) const override;
    void OnTreeChange() override;
    void OnParentChange() override;

private:
    friend class Canvas;
    friend class Widget;
    friend class LayoutGroup;
    friend class ListLayout;
    friend class GridLayout;
    friend class SizeRule;
    friend class Graphic;
    friend class Mask;
    friend class CanvasGroup;

    float Extent(int axis) const;
    Vec2 SizeIn(Vec2 parentSize) const;  // once the layouts around it have settled
    void SettleParent() const;
    Affine ToParent(Vec2 parentSize, Vec2 parentPivot) const;

    Placement _placement;
    bool _parentIsRect = false;

    // Components that the canvas asks for at every step; each node has at most one of a kind.
    LayoutGroup* _layout = nullptr;
    SizeRule* _rule = nullptr;
    Graphic* _graphic = nullptr;
    Mask* _mask = nullptr;
    CanvasGroup* _group = nullptr;
};

}  // namespace Veltrane::Engine
