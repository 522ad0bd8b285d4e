#pragma once

#include "engine/Callback.h"
#include "engine/Unbuilt.h"
#include "features/items/UIEquip.h"
#include "features/items/UIInventory.h"
#include "ui/NGUIBehaviour.h"
#include "ui/UITitlebar.h"

#include <optional>
#include <vector>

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
    /// Whether something new is in it.
    static void CheckBadgePath(Callback<void(bool)> actionResult) { UNBUILT(actionResult); }
    /// The items that the player had seen when he closed the bag; none before he did.
    inline static std::optional<std::vector<uint32_t>> listTabLastData;
};
