#pragma once

#include "engine/render/QuadBuffer.h"
#include "engine/ui/Widget.h"

struct DrawList;

/// Draws the widgets below its object, those of a lower depth first. What has not changed since the last frame is not
/// built anew, and a panel that only moves keeps what it has built.
class Panel : public Component
{
public:
    /// Panels of a higher depth are drawn over those of a lower one.
    int depth() const { return depth_; }
    void setDepth(int depth) { depth_ = depth; }
    /// That of the panel around an object; 0 where there is none.
    static int depthOf(const Ref<GameObject>& object);
    float alpha() const { return alpha_; }
    void setAlpha(float alpha);
    /// With the alpha of the panels above it.
    float finalAlpha() const;

    // ---- Clipping: widgets show only within a rectangle, which moves with the clip offset. A scroll view moves the
    // panel's object one way and the clip offset the other.
    bool clips() const { return clips_; }
    void setClips(bool clips) { clips_ = clips; }
    /// The rectangle without the offset, by its centre and size; without clipping, the whole screen.
    Vec2 viewCentre() const { return viewCentre_; }
    Vec2 viewSize() const;
    void setView(Vec2 centre, Vec2 size);
    Vec2 clipOffset() const { return clipOffset_; }
    void setClipOffset(Vec2 offset) { clipOffset_ = offset; }
    /// In the panel's own space, with the offset.
    Rect clipRect() const;
    /// In the world, cut by the clipping panels above; none when nothing clips.
    std::optional<Rect> worldClip() const;
    /// How far a rectangle of the panel's space has to move to lie within the view, or to fill it when it is larger.
    Vec2 constrainOffset(const Rect& bounds) const;

    // ---- For drawing
    /// Widgets that follow one another are drawn at once while they use the same picture.
    struct Batch
    {
        Held<Picture> picture;
        size_t firstVertex = 0, vertexCount = 0;
        bool upright = true; // neither turned nor scaled within the panel
    };
    const std::vector<Batch>& batches() const { return batches_; }
    /// In the panel's space.
    const std::vector<Vertex>& vertices() const { return quads_.vertices; }
    /// Grows when the batches have changed.
    uint32_t version() const { return version_; }

    /// The active panels in the order in which they are drawn.
    static std::vector<Ref<Panel>> all();
    /// The active widgets in the order in which they are drawn.
    const std::vector<Widget*>& widgets() const { return widgets_; }

    /// Where in the world those show that can be seen, as they were drawn last. It is found out anew only when one of them,
    /// or the panel, has moved or changed.
    const std::vector<Rect>& shown();

    /// Makes everybody follow their anchors and contents; true when something has changed. Then fills what changed.
    bool layOut();
    void rebuild();

    LAYOUT_FIELDS((depth_, "depth"), (alpha_, "alpha"), (clips_, "clips"), (viewCentre_, "viewCentre"),
                  (viewSize_, "viewSize"))

protected:
    void enabled() override;
    void disabled() override;

private:
    friend class Widget;
    /// Finds out where the widget lies in the panel; true when that has changed.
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

/// The smallest rectangle around all widgets of the objects below one, itself included, in the space of another.
/// Without what is switched off; but a window that is hidden as a whole measures as it will show.
std::optional<Rect> widgetBounds(const Ref<GameObject>& relativeTo, const Ref<GameObject>& below,
                                 bool alsoInactive = false);

/// Runs the action in this frame's layout step, once however often it is asked for; in the step itself, too.
void RequestLayout(Action action);
