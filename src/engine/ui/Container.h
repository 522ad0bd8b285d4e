#pragma once

#include "engine/Layout.h"
#include "engine/ui/Widget.h"

/// Base of those that put their children in order. What is switched off is left out.
class Container : public Component
{
public:
    /// Now.
    void reposition();
    /// In this frame's layout step, once however often it is asked for; also when it is shown for the first time.
    void repositionLater();
    /// Its main event: the children are in their places.
    EventList onReposition;

    MEMBER_ENUM(Sorting, int32_t, None, Alphabetic, Custom)
    Sorting sorting = Sorting::None;
    /// For custom sorting: below 0 when the first comes before the second. Those that it calls equal keep their order.
    Callback<int(const Ref<GameObject>&, const Ref<GameObject>&)> compare;

    /// Which point of the whole lies at the place of its object.
    Pivot pivot = Pivot::TopLeft;

    /// Those that it lays out, in order.
    std::vector<Ref<GameObject>> items() const;

    EventList* event(const std::string& name) override;
    LAYOUT_FIELDS(sorting, pivot)

protected:
    void started() override;
    /// Puts them in their places.
    virtual void place(const std::vector<Ref<GameObject>>& items) = 0;

private:
    /// The view around it measures its contents once for all that do so together, such as the rows of a list.
    void repositionWithOthers();
};
