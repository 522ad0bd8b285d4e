#pragma once

#include "engine/GameObject.h"

/// Row template of a virtualised list.
struct RowTemplate
{
    /// Returns the template `name` next to the list, or next to its nearest ancestor that has one. Without a name, any template
    /// there; logs a warning if there are several.
    static Ref<GameObject> beside(const Ref<GameObject>& list, const std::string& name);
    /// Returns the bounds of a row, relative to its object.
    static Rect bounds(const Ref<GameObject>& row);
};
