#pragma once

#include "engine/Slots.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "features/items/AbilityRows.h"
#include "net/protocol/records/Items.h"
#include "ui/IconSlot.h"
#include "ui/UIInternalBase.h"

class InterInventory;
class InterTreasure;
struct _TABLE_ITEM;

/// Panel of a stone that can be put into the selected socket of an item or a treasure.
class UIISocketStone : public UIInternalBase
{
public:
    /// Opens the panel with `stone`. The panel stays empty if the item is not a socket stone.
    void SetData(const Held<_ITEM_DATA>& stone);
    void Clear();
    /// Updates the buttons for the selected socket. In the inventory window, closes the panel if the stone does not fit the
    /// socket.
    void UpdateButton();

    void OnStoneAdd();
    void OnStoneRemove();
    void OnStoneChange();

    /// Whether a stone's duration is allowed in socket `slot`. Only costumes restrict the duration: socket 0 takes permanent
    /// stones, the others take temporary ones.
    static bool CheckCostumeSlot(eITEMTYPE itemType, int32_t slot, uint32_t dwItemPeriod);
    /// Removes a stone from a socket, after asking the player to pay the fee. The action gets the changed item.
    static void Send_ReqStoneSlotOut(int32_t slot, int32_t itemSerial,
                                     Callback<void(const Held<_ITEM_DATA>&)> actionSuccess);

    Ref<Label> labelName;
    Ref<IconSlot> iconSlot;
    Ref<AbilityRows> abilities;
    Opt<Button> buttonStoneAdd, buttonStoneRemove, buttonStoneChange;

    LAYOUT_FIELDS(labelName, iconSlot, abilities, buttonStoneAdd, buttonStoneRemove, buttonStoneChange)
    LAYOUT_HANDLERS(OnClose, On(buttonStoneAdd, OnStoneAdd), On(buttonStoneRemove, OnStoneRemove),
                    On(buttonStoneChange, OnStoneChange))

private:
    /// Returns the socket selected in the window. Null without a selection.
    Ref<IconSlot> SelectedSocket() const;
    int32_t SelectedSocketOfItem() const; // in the inventory; -1: none
    bool FitsSocketOfItem() const;
    void ShowDifference(const _STONE_DATA& before);

    void StoneAdd_Inventory();
    void StoneAdd_Treasure();
    void StoneRemove_Inventory();
    void StoneRemove_Treasure();

    const _TABLE_ITEM* tbl = nullptr; // null: no stone to insert
    int32_t nSerial = 0;
};
