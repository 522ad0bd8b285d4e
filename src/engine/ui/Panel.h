#pragma once

#include "engine/render/QuadBuffer.h"
#include "engine/ui/Widget.h"

struct DrawList;

/// Panel of the user interface. Draws the widgets on its object and below it, except those in nested panels, by ascending
/// depth. Rebuilds its geometry only after changes.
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
    /// Returns the alpha multiplied by those of all parent widgets and panels.
    float finalAlpha() const;

    // ---- Clipping to a rectangle, which moves with the clip offset. A scroll view moves the panel's object in one direction
    // and the clip offset in the other.
    bool clips() const { return clips_; }
    void setClips(bool clips) { clips_ = clips; }
    /// Returns the centre of the clipping rectangle, before clipOffset() is added.
    Vec2 viewCentre() const { return viewCentre_; }
    Vec2 viewSize() const;
    void setView(Vec2 centre, Vec2 size);
    Vec2 clipOffset() const { return clipOffset_; }
    void setClipOffset(Vec2 offset) { clipOffset_ = offset; }
    /// Returns the clipping rectangle in the panel's space, moved by clipOffset().
    Rect clipRect() const;
    /// Returns the clipping rectangle in the world, cut by those of parent panels. None without clipping.
    std::optional<Rect> worldClip() const;
    /// Returns the movement that brings `bounds` into the view, or fills the view if `bounds` is larger.
    Vec2 constrainOffset(const Rect& bounds) const;

    // ---- Rendering
    /// Batch of consecutive quads with the same picture, which are drawn together.
    struct Batch
    {
        Held<Picture> picture;
        size_t firstVertex = 0, vertexCount = 0;
        bool upright = true; // neither rotated nor scaled within the panel
    };
    const std::vector<Batch>& batches() const { return batches_; }
    /// Vertices of all batches, in the panel's space.
    const std::vector<Vertex>& vertices() const { return quads_.vertices; }
    /// Incremented when rebuild() replaces the batches.
    uint32_t version() const { return version_; }

    /// Returns the active panels in drawing order.
    static std::vector<Ref<Panel>> all();
    /// Returns the panel's active widgets. rebuild() sorts them in drawing order.
    const std::vector<Widget*>& widgets() const { return widgets_; }

    /// Returns the rectangles of the visible widgets in the world, without clipped parts. The result is cached, and can miss
    /// changes of widgets until the next rebuild().
    const std::vector<Rect>& shown();

    /// Lays out the widgets: applies their anchors, and adapts their sizes to their contents. Returns whether a change may need
    /// another layout pass. Call rebuild() afterwards to update the geometry.
    bool layOut();
    void rebuild();

    LAYOUT_FIELDS((depth_, "depth"), (alpha_, "alpha"), (clips_, "clips"), (viewCentre_, "viewCentre"),
                  (viewSize_, "viewSize"))

protected:
    void enabled() override;
    void disabled() override;

private:
    friend class Widget;
    /// Updates the cached transform of the widget relative to the panel. Returns whether the transform has changed.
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

/// Returns the bounding rectangle of the widgets on `below` and its descendants, in the space of `relativeTo`. A clipping panel
/// among the descendants counts with its clipping rectangle instead of its contents. Descendants and widgets that are switched
/// off count only with `alsoInactive`.
std::optional<Rect> widgetBounds(const Ref<GameObject>& relativeTo, const Ref<GameObject>& below,
                                 bool alsoInactive = false);

/// Runs the action in the next layout pass, once for several equal requests.
void RequestLayout(Action action);
