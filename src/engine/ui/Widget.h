#pragma once

#include "engine/Layout.h"
#include "engine/render/Geometry.h"
#include "engine/render/Picture.h"

class Panel;

ENUM(Pivot, int32_t, TopLeft, Top, TopRight, Left, Center, Right, BottomLeft, Bottom, BottomRight)

/// Base of all that is drawn on the interface: a rectangle of whole units around its object's place, drawn by the
/// nearest panel above it. Labels, sprites and pictures say what is in it.
class Widget : public Component
{
public:
    Widget();
    ~Widget() override;

    // ---- Size and place. Whoever reads a size gets it as laid out for the present contents and anchors.
    int width() const { return settled().width_; }
    int height() const { return settled().height_; }
    void setWidth(int width) { setSize(width, height_); }
    void setHeight(int height) { setSize(width_, height); }
    void setSize(int width, int height);

    Pivot pivot() const { return pivot_; }
    /// The widget stays where it is; the place of its object changes.
    void setPivot(Pivot pivot);
    /// The pivot's place in the widget: 0, 0 is the bottom left, 1, 1 the top right.
    Vec2 pivotOffset() const { return pivotOffset(pivot_); }
    static Vec2 pivotOffset(Pivot pivot);

    /// Around the object's place.
    Rect localRect() const;
    /// Bottom left, top left, top right, bottom right.
    std::array<Vec3, 4> localCorners() const;
    std::array<Vec3, 4> worldCorners() const;

    /// Part of the whole that drawing keeps to (left, bottom, right, top, from 0 to 1): bars fill by it.
    Rect drawRegion() const { return drawRegion_; }
    void setDrawRegion(const Rect& region);
    /// Where subclasses draw: the rectangle cut by the draw region.
    virtual Rect drawingRect() const;

    MEMBER_ENUM(Aspect, int32_t, Free, BasedOnWidth, BasedOnHeight)
    float aspectRatio() const { return static_cast<float>(width()) / static_cast<float>(std::max(height(), 1)); }
    void setAspect(Aspect aspect, float ratio);

    /// Ties an edge to a place in another object: `relative` of its width or height from its left or bottom, plus
    /// `offset` units. An edge without a target is free. Layouts name the target: "parent", "root", or an object
    /// beside this one or one above it.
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

        /// All four edges tied to those of the target, so far inside them.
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
    /// True when that has changed its place or size.
    bool updateAnchors();

    // ---- Look
    int depth() const { return depth_; }
    void setDepth(int depth);
    Color color() const { return color_; }
    void setColor(Color color);
    float alpha() const { return color_.a; }
    void setAlpha(float alpha) { setColor(color_.withAlpha(alpha)); }
    /// With the alpha of all widgets and panels above it.
    float finalAlpha() const;
    bool isVisible() const { return isActive() && finalAlpha() > 0.001f; }

    /// The picture that its quads are cut from; none for plain quads.
    virtual Held<Picture> picture() const { return nullptr; }
    virtual void makePixelPerfect() {}

    /// After the widget has filled its geometry: who listens may change the vertices from `first` on.
    Listeners<Widget&, size_t, Geometry&> onPostFill;

    /// The touch area on its object, if any, takes the widget's rectangle whenever that changes.
    bool resizesTouchArea = false;

    Ref<Panel> panel() const { return panel_; }

    /// What it shows has changed: it is filled anew before the next drawing.
    void markChanged();

    LAYOUT_FIELDS((width_, "width"), (height_, "height"), (depth_, "depth"), (color_, "color"), (pivot_, "pivot"),
                  (aspect_, "aspect"), (ratio_, "aspectRatio"), (anchors_, "anchors"), resizesTouchArea)

protected:
    /// Adds the quads, around the object's place, in colours that include finalAlpha().
    virtual void fill(Geometry&) {}
    /// Brings the size in line with the contents, before somebody reads it.
    virtual void settle() {}
    /// Each frame before drawing, for widgets that follow something; after the anchors.
    virtual void layOut() {}

    void enabled() override;
    void disabled() override;
    void parentChanged() override;

    /// For settle(): sets the size without asking for it.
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
    Geometry geometry_; // as filled, around the object's place
    float filledAlpha_ = -1;

    // finalAlpha() as it was when no widget's or panel's alpha had changed since.
    mutable float finalAlpha_ = 1;
    mutable uint32_t alphaVersion_ = 0;
    static uint32_t alphaChanges;
    static float alphaAbove(const GameObject& object);

    /// Where the widget's own axes lie in the panel: everything on it moves alike.
    struct Placement
    {
        Vec2 origin, right, up;
        friend bool operator==(const Placement&, const Placement&) = default;
    };
    Placement placement_;
    uint64_t placeVersion_ = 0; // of the object, when that was found
};
LAYOUT_COMPILED_ONCE(Widget)
