/*
 * Collects layout requests in bDirty, so several requests in a frame can share one layout.
 * LayOut() first arranges tables and text boxes, then measures the result, and only then sizes the
 * widget and resets the scroll view, as each step needs the sizes from the one before.
 */
#include "ui/UIReposition.h"

#include "engine/LayoutBuilder.h"
#include "engine/ui/Table.h"
#include "engine/ui/UIScrollView.h"
#include "ui/AutoSize.h"
#include "ui/UICommon.h"

namespace
{
COMPONENT(UIReposition)
}

void UIReposition::enabled() { Check(); }
void UIReposition::afterUpdated() { Check(); }

void UIReposition::Reposition()
{
    bDirty = true;
    if (isActive()) Check(); // otherwise when it is shown
}

void UIReposition::Check()
{
    // Clears the flag before the layout, so a request made during LayOut() survives for a later
    // check.
    if (std::exchange(bDirty, false)) LayOut();
}

void UIReposition::LayOut()
{
    UICommon::ReflectionSuffix(object(), [](const Ref<GameObject>& part) {
        // Virtualised lists disable their table, and place the rows themselves.
        if (const auto table = part->get<Table>(); table && table->isEnabled()) table->reposition();
        if (const auto box = part->get<AutoSize>()) box->Refresh();
    });

    // Resizes the widget to its visible children, if there are any.
    std::optional<Rect> bounds;
    // Hidden children do not count. Children from 0 to 100 and from 80 to 250 give bounds from 0
    // to 250.
    for (const auto& child : object()->children())
        if (const auto inner = child->isOn() ? widgetBounds(object()->parent(), child) : std::nullopt)
            bounds = bounds ? bounds->with({inner->x0, inner->y0}).with({inner->x1, inner->y1}) : inner;
    if (!bounds) bounds = widgetBounds(object()->parent(), object());
    const Rect whole = bounds.value_or(Rect());
    if (const auto widget = object()->get<Widget>())
        widget->setSize(static_cast<int>(whole.width()), static_cast<int>(whole.height()));
    if (const auto view = object()->getAbove<UIScrollView>()) view->resetPosition();
    // Comes last, so the receiver finds the widget resized and the view scrolled back.
    onRepositionDone(whole);
}
