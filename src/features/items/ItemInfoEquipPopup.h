#pragma once

#include "engine/Slots.h"
#include "engine/ui/Label.h"
#include "features/items/AbilityRows.h"
#include "features/items/ItemLevel.h"
#include "net/protocol/records/Items.h"
#include "ui/IconSlot.h"
#include "ui/UIInternalBase.h"
#include "ui/UIReposition.h"

#include <array>

struct _TABLE_ITEM;

/// Small card with the details of an equippable item. Can also show how another item differs.
class ItemInfoEquipPopup : public UIInternalBase
{
public:
    void SetData(const Held<_ITEM_DATA>& item);
    /// Shows a new item with the ID `nItemID`, at level 1 and without upgrades.
    void SetData(int32_t nItemID);
    /// Shows how the abilities of `itemCompare` differ from those of the item on the card. For battle power, shows the
    /// difference from the equipped item instead.
    void UpdateAbilityCompare(const Held<_ITEM_DATA>& itemCompare);
    void Clear();

    Held<_ITEM_DATA> itemData;
    const _TABLE_ITEM* tbl = nullptr; // null: unknown item

    Opt<UIReposition> uiReposition;
    Ref<IconSlot> iconSlot;
    Ref<Label> labelName;
    Opt<Label> labelType, labelClass;
    Opt<ItemLevel> goLevel;
    Ref<AbilityRows> abilities;
    Opt<GameObject> goStone;
    std::array<Ref<IconSlot>, 4> stoneSlots;

    LAYOUT_FIELDS(uiReposition, iconSlot, labelName, labelType, labelClass, goLevel, abilities, goStone, stoneSlots)

protected:
    void created() override;

private:
    void StayOnScreen(const Rect& bounds);
};
