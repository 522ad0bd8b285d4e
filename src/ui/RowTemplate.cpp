#include "ui/RowTemplate.h"

#include "engine/LayoutBuilder.h"
#include "engine/ui/Panel.h"

Ref<GameObject> RowTemplate::beside(const Ref<GameObject>& list)
{
    for (auto at = list->parent(); at; at = at->parent())
        for (const auto& child : at->children())
            if (child->recipe && child->recipe->isTemplate && !list->isBelow(child)) return child;
    return nullptr;
}

Rect RowTemplate::bounds(const Ref<GameObject>& row) { return widgetBounds(row, row).value_or(Rect()); }
