#pragma once

#include "engine/Layout.h"
#include "engine/render/Geometry.h"
#include "engine/render/Picture.h"

class Panel;

ENUM(Pivot, int32_t, TopLeft, Top, TopRight, Left, Center, Right, BottomLeft, Bottom, BottomRight)

/// Base class of the visible elements of the user interface, such as sprites and labels. A widget is drawn by the panel on its
/// object or on the nearest ancestor.
class Widget : public Component
{
public:
    Widget();
    ~Widget() override;

    // ---- Size and position. The getters trigger a pending layout.
    int width() const { return settled().width_; }
    int height() const { return settled().height_; }
    void setWidth(int width) { setSize(width, height_); }
    void setHeight(int height) { setSize(width_, height); }
    void setSize(int width, int height);

    Pivot pivot() const { return pivot_; }
    /// Changes the pivot without moving the widget; the object's position changes instead.
    void setPivot(Pivot pivot);
    /// Returns the pivot's position in the widget: 0, 0 is the bottom left; 1, 1 the top right.
    Vec2 pivotOffset() const { return pivotOffset(pivot_); }
    static Vec2 pivotOffset(Pivot pivot);

    /// Returns the widget's rectangle in the object's space.
    Rect localRect() const;
    /// Returns the corners relative to the object: bottom left, top left, top right, bottom right.
    std::array<Vec3, 4> localCorners() const;
    /// Returns the corners in the world, in the order of localCorners().
    std::array<Vec3, 4> worldCorners() const;

    /// Part of the widget's rectangle to draw in, for example the filled part of a progress bar. Edges are fractions of the
    /// width and height: 0 is left or bottom, 1 right or top.
    Rect drawRegion() const { return drawRegion_; }
    void setDrawRegion(const Rect& region);
    /// Returns the rectangle to draw in, in the object's space. By default, this is the part of localRect() that the draw
    /// region selects.
    virtual Rect drawingRect() const;

    MEMBER_ENUM(Aspect, int32_t, Free, BasedOnWidth, BasedOnHeight)
    float aspectRatio() const { return static_cast<float>(width()) / static_cast<float>(std::max(height(), 1)); }
    void setAspect(Aspect aspect, float ratio);

    /// Anchors an edge to another object, at `relative` of its width or height, plus `offset` units. An edge without a target
    /// is free. In layouts, `to` names the target: "parent", "root", or another object, such as a sibling.
    struct Anchor
    {
        Ref<GameObject> target;
        std::string to;
        float relative = 0;
        int offset = 0;
        FIELDS(to, relative, offset)
    };
    struct Anchors
    {
        Anchor left, right, bottom, top;
        FIELDS(left, right, bottom, top)

        /// Returns anchors with which a widget fills the target, except for margins on each side.
        static Anchors filling(const Ref<GameObject>& target, int marginX = 0, int marginY = 0)
        {
            return {{target, "", 0, marginX},
                    {target, "", 1, -marginX},
                    {target, "", 0, marginY},
                    {target, "", 1, -marginY}};
        }
    };
    const Anchors& anchors() const { return anchors_; }
    void setAnchors(const Anchors& anchors);
    bool isAnchored() const;
    /// Applies the anchors. Returns whether position or size has changed.
    bool updateAnchors();

    // ---- Appearance
    int depth() const { return depth_; }
    void setDepth(int depth);
    Color color() const { return color_; }
    void setColor(Color color);
    float alpha() const { return color_.a; }
    void setAlpha(float alpha) { setColor(color_.withAlpha(alpha)); }
    /// Returns the alpha multiplied by those of all parent widgets and panels.
    float finalAlpha() const;
    bool isVisible() const { return isActive() && finalAlpha() > 0.001f; }

    /// Returns the texture of the widget's quads; null: plain colours.
    virtual Held<Picture> picture() const { return nullptr; }
    virtual void makePixelPerfect() {}

    /// Called after fill(). Listeners may change the vertices from the given index on.
    Listeners<Widget&, size_t, Geometry&> onPostFill;

    /// Whether the touch area on its object follows the widget's rectangle.
    bool resizesTouchArea = false;

    Ref<Panel> panel() const { return panel_; }

    /// Marks the widget's geometry as outdated (dirty flag) for Panel::rebuild().
    void markChanged();

    LAYOUT_FIELDS((width_, "width"), (height_, "height"), (depth_, "depth"), (color_, "color"), (pivot_, "pivot"),
                  (aspect_, "aspect"), (ratio_, "aspectRatio"), (anchors_, "anchors"), resizesTouchArea)

protected:
    /// Adds the widget's quads to the geometry: positions in the object's space, and colours that include finalAlpha().
    virtual void fill(Geometry&) {}
    /// Adapts the size to the contents. Called before the size is read.
    virtual void settle() {}
    /// Layout hook for subclasses, such as widgets that follow the size of their child objects. Runs at least once in each
    /// frame, after updateAnchors() and before drawing.
    virtual void layOut() {}

    void enabled() override;
    void disabled() override;
    void parentChanged() override;

    /// Sets the size without regard to the aspect ratio of setAspect(). For settle().
    void resizeTo(int width, int height);

private:
    friend class Panel;
    const Widget& settled() const;
    void fitTouchArea();
    void joinPanel();

    int width_ = 100, height_ = 100;
    int depth_ = 0;
    Color color_;
    Pivot pivot_ = Pivot::Center;
    Aspect aspect_ = Aspect::Free;
    float ratio_ = 1;
    Rect drawRegion_{0, 0, 1, 1};
    Anchors anchors_;

    Ref<Panel> panel_;
    bool changed_ = true;
    bool settling_ = false;
    Geometry geometry_; // relative to the object's position
    float filledAlpha_ = -1;

    // Cached finalAlpha(), valid while alphaVersion_ equals alphaChanges.
    mutable float finalAlpha_ = 1;
    mutable uint32_t alphaVersion_ = 0;
    static uint32_t alphaChanges;
    static float alphaAbove(const GameObject& object);

    /// Transform from the widget's space to the panel's space: the widget's origin and axes.
    struct Placement
    {
        Vec2 origin, right, up;
        friend bool operator==(const Placement&, const Placement&) = default;
    };
    Placement placement_;
    uint64_t placeVersion_ = 0; // version of the object's position for placement_
};
LAYOUT_COMPILED_ONCE(Widget)
