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

/// A small card of something to wear, to lay beside another one. It stands above its place, but never leaves the screen.
class ItemInfoEquipPopup : public UIInternalBase
{
public:
    void SetData(const Held<_ITEM_DATA>& item);
    /// One that the player does not have.
    void SetData(int32_t nItemID);
    /// How the other one differs from what is on the card.
    void UpdateAbilityCompare(const Held<_ITEM_DATA>& itemCompare);
    void Clear();

    Held<_ITEM_DATA> itemData;
    const _TABLE_ITEM* tbl = nullptr; // none: there is no such item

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
