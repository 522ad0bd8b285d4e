#pragma once

#include "engine/GameObject.h"

/// Helper functions for the row templates of virtualised lists.
struct RowTemplate
{
    /// Searches the siblings of the list, then those of its ancestors, for the row template `name`. If `name` is empty, finds
    /// any row template. Null if there is none.
    static Ref<GameObject> beside(const Ref<GameObject>& list, const std::string& name);
    /// Returns the bounding rectangle of a row in the row's own coordinates.
    static Rect bounds(const Ref<GameObject>& row);
};
