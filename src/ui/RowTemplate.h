#pragma once

#include "engine/GameObject.h"

/// What a recycling list makes its rows of.
struct RowTemplate
{
    /// The first template beside the list, or beside what it is in.
    static Ref<GameObject> beside(const Ref<GameObject>& list);
    /// Where a row shows, around the place of its object.
    static Rect bounds(const Ref<GameObject>& row);
};
