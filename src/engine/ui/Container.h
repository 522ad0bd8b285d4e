#pragma once

#include "engine/Layout.h"
#include "engine/ui/Widget.h"

/// Base class of containers, which lay out their active children.
class Container : public Component
{
public:
    /// Lays out the children immediately.
    void reposition();
    /// Lays out the children in the next layout pass, once for several calls.
    void repositionLater();
    /// Event after each layout of the children. The main event of containers.
    EventList onReposition;

    MEMBER_ENUM(Sorting, int32_t, None, Alphabetic, Custom)
    Sorting sorting = Sorting::None;
    /// For custom sorting: negative if the first precedes the second. Equal elements keep their order.
    Callback<int(const Ref<GameObject>&, const Ref<GameObject>&)> compare;

    /// The point of the contents that is at the object's position.
    Pivot pivot = Pivot::TopLeft;

    /// Returns the children to lay out, in order.
    std::vector<Ref<GameObject>> items() const;

    EventList* event(const std::string& name) override;
    LAYOUT_FIELDS(sorting, pivot)

protected:
    void started() override;
    /// Sets the positions of `items`.
    virtual void place(const std::vector<Ref<GameObject>>& items) = 0;

private:
    /// Lays out the children, and requests an update of the scroll view around them in the next layout pass. Equal requests of
    /// several containers are combined.
    void repositionWithOthers();
};
