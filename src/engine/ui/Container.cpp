/*
 * Lays out the active children of an object: items() collects and sorts them, the derived class's
 * place() positions them, then the enclosing scroll view is told and onReposition fires.
 * reposition() does this at once, while repositionLater() places the children in the layout pass
 * and requests the last two steps separately.
 */
#include "engine/ui/Container.h"

#include "engine/LayoutBuilder.h"
#include "engine/ui/Panel.h"
#include "engine/ui/UIScrollView.h"

std::vector<Ref<GameObject>> Container::items() const
{
    std::vector<Ref<GameObject>> items;
    for (const auto& child : object()->children())
        if (child->isOn()) items.push_back(child);
    // A stable sort, because elements may compare equal.
    if (sorting == Sorting::Alphabetic)
        std::ranges::stable_sort(items, {}, [](const auto& item) -> const std::string& { return item->name; });
    // Custom sorting without a `compare` function leaves the children in their existing order.
    if (sorting == Sorting::Custom && compare)
        std::ranges::stable_sort(items, [this](const auto& a, const auto& b) { return compare(a, b) < 0; });
    return items;
}

void Container::reposition()
{
    place(items());
    if (const auto view = object()->getAbove<UIScrollView>()) view->contentsChanged();
    onReposition();
}

void Container::repositionWithOthers()
{
    place(items());
    if (const auto view = object()->getAbove<UIScrollView>())
        RequestLayout(Action(view.get(), &UIScrollView::contentsChanged));
    // Requested after the view's update, and not called directly as in reposition().
    RequestLayout({this, [this] { onReposition(); }}); // listeners may scroll, after the view has measured
}

void Container::repositionLater() { RequestLayout(Action(this, &Container::repositionWithOthers)); }

void Container::started() { repositionLater(); }

EventList* Container::event(const std::string& name)
{
    return name.empty() || name == "onReposition" ? &onReposition : nullptr;
}
