/*
 * Finds the template for a list's rows by walking up from the list's parent, and measures single
 * rows.
 */
#include "ui/RowTemplate.h"

#include "engine/LayoutBuilder.h"
#include "engine/Log.h"
#include "engine/ui/Panel.h"
#include "ui/UICommon.h"

Ref<GameObject> RowTemplate::beside(const Ref<GameObject>& list, const std::string& name)
{
    for (auto at = list->parent(); at; at = at->parent()) {
        Ref<GameObject> found;
        for (const auto& child : at->children()) {
            // Only direct children of each ancestor are candidates, without the branch that
            // contains the list.
            if (!child->recipe || !child->recipe->isTemplate || list->isBelow(child)) continue;
            const std::string& itsName = child->recipe->name;
            // With an empty name, a template must end in "(Clone)"; otherwise the name must match
            // exactly.
            if (name.empty() ? itsName.ends_with("(Clone)") : itsName != name) continue;
            // The first match on a level wins; further ones are only logged.
            if (found)
                Log::warning("The list " + UICommon::GetPath(list) + " takes its rows from " + found->name +
                             ", and not from " + child->name + ", until its layout or its window says which.");
            else
                found = child;
        }
        if (found) return found;
    }
    return nullptr;
}

Rect RowTemplate::bounds(const Ref<GameObject>& row) { return widgetBounds(row, row).value_or(Rect()); }
