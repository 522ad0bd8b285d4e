#pragma once

#include "engine/GameObject.h"

/// What a recycling list makes its rows of.
struct RowTemplate
{
    /// The template of this name beside the list, or beside what it is in. Without a name, the only one there: whoever
    /// has several says which.
    static Ref<GameObject> beside(const Ref<GameObject>& list, const std::string& name);
    /// Where a row shows, around the place of its object.
    static Rect bounds(const Ref<GameObject>& row);
};
