#pragma once

#include "engine/render/QuadBuffer.h"
#include "engine/ui/Widget.h"

struct DrawList;

/// Panel: draws the widgets below its object by ascending depth, in batches. Rebuilds its geometry only after changes.
class Panel : public Component
{
public:
    /// Drawing order: panels with a higher depth are in front.
    int depth() const { return depth_; }
    void setDepth(int depth) { depth_ = depth; }
    /// Returns the depth of the panel that contains `object`; 0 without one.
    static int depthOf(const Ref<GameObject>& object);
    float alpha() const { return alpha_; }
    void setAlpha(float alpha);
    /// Returns the alpha multiplied by those of the parent panels.
    float finalAlpha() const;

    // ---- Clipping to a rectangle, which moves with the clip offset. A scroll view moves the panel's object in one direction
    // and the clip offset in the other.
    bool clips() const { return clips_; }
    void setClips(bool clips) { clips_ = clips; }
    /// The clipping rectangle without the offset, as centre and size. Without clipping: the whole screen.
    Vec2 viewCentre() const { return viewCentre_; }
    Vec2 viewSize() const;
    void setView(Vec2 centre, Vec2 size);
    Vec2 clipOffset() const { return clipOffset_; }
    void setClipOffset(Vec2 offset) { clipOffset_ = offset; }
    /// Returns the clipping rectangle in the panel's space, with the offset.
    Rect clipRect() const;
    /// Returns the clipping rectangle in the world, cut by those of parent panels. None without clipping.
    std::optional<Rect> worldClip() const;
    /// Returns the movement that brings `bounds` into the view, or fills the view if `bounds` is larger.
    Vec2 constrainOffset(const Rect& bounds) const;

    // ---- Rendering
    /// Consecutive quads with the same picture, drawn in one draw call.
    struct Batch
    {
        Held<Picture> picture;
        size_t firstVertex = 0, vertexCount = 0;
        bool upright = true; // neither rotated nor scaled within the panel
    };
    const std::vector<Batch>& batches() const { return batches_; }
    /// Vertices of all batches, in the panel's space.
    const std::vector<Vertex>& vertices() const { return quads_.vertices; }
    /// Incremented when the batches change.
    uint32_t version() const { return version_; }

    /// Returns the active panels in drawing order.
    static std::vector<Ref<Panel>> all();
    /// Returns the active widgets in drawing order.
    const std::vector<Widget*>& widgets() const { return widgets_; }

    /// Returns the visible widgets' rectangles in the world, as last drawn. Cached until a widget or the panel changes.
    const std::vector<Rect>& shown();

    /// Applies anchors and content sizes. Returns whether anything has changed. rebuild() then updates the geometry.
    bool layOut();
    void rebuild();

    LAYOUT_FIELDS((depth_, "depth"), (alpha_, "alpha"), (clips_, "clips"), (viewCentre_, "viewCentre"),
                  (viewSize_, "viewSize"))

protected:
    void enabled() override;
    void disabled() override;

private:
    friend class Widget;
    /// Updates the widget's position in the panel. Returns whether it has changed.
    bool place(Widget& widget) const;
    void addToBatches(const Widget& widget);
    static void drawAll(DrawList& list);
    void add(Widget& widget);
    void remove(Widget& widget);

    int depth_ = 0;
    float alpha_ = 1;
    bool clips_ = false;
    Vec2 viewCentre_, viewSize_{300, 200}, clipOffset_;

    std::vector<Widget*> widgets_;
    bool unsorted_ = false, changed_ = true;
    uint64_t placeVersion_ = 0;
    std::vector<Batch> batches_;
    QuadBuffer quads_;
    uint32_t version_ = 0;
    struct
    {
        uint32_t version = 0;
        uint64_t placeVersion = 0;
        std::optional<Rect> clip;
        std::vector<Rect> rects;
    } shown_;
};
LAYOUT_COMPILED_ONCE(Panel)

/// Returns the bounding rectangle of the widgets in `below`, in the space of `relativeTo`. Ignores clipped contents and, unless
/// `alsoInactive`, inactive objects inside `below`.
std::optional<Rect> widgetBounds(const Ref<GameObject>& relativeTo, const Ref<GameObject>& below,
                                 bool alsoInactive = false);

/// Runs the action in the next layout pass, once for several equal requests.
void RequestLayout(Action action);
