#pragma once

#include "engine/Callback.h"
#include "engine/Unbuilt.h"
#include "features/items/UIInventory.h"
#include "ui/NGUIBehaviour.h"
#include "ui/UITitlebar.h"

/// The bag and what the player wears.
class InterInventory : public NGUIBehaviour
{
public:
    Ref<UITitlebar> uiTitlebar;
    Ref<UIInventory> uiInventory;

    /// At once, or soon.
    void UpdateInvenData(bool immediate) { UNBUILT(); }
    void ChangeGender(Action onChange) { UNBUILT(onChange); }
};
