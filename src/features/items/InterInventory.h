#pragma once

#include "engine/Callback.h"
#include "engine/Unbuilt.h"
#include "features/items/UIEquip.h"
#include "features/items/UIInventory.h"
#include "ui/NGUIBehaviour.h"
#include "ui/UITitlebar.h"

/// The bag and what the player wears.
class InterInventory : public NGUIBehaviour
{
public:
    Ref<UITitlebar> uiTitlebar;
    Ref<UIInventory> uiInventory;
    Ref<UIEquip> uiEquip;

    /// At once, or soon.
    void UpdateInvenData(bool immediate) { UNBUILT(); }
    void UpdateUICharacter() { UNBUILT(); }
    void ChangeGender(Action onChange) { UNBUILT(onChange); }
};
