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

/// A stone that could go into the chosen socket of an item, or of a treasure: a part of the windows of both.
class UIISocketStone : public UIInternalBase
{
public:
    /// Shows it, if it is a stone.
    void SetData(const Held<_ITEM_DATA>& stone);
    void Clear();
    /// After another socket was chosen.
    void UpdateButton();

    void OnStoneAdd();
    void OnStoneRemove();
    void OnStoneChange();

    /// Whether a stone may go into a socket: costumes have one for stones that last, and three for others.
    static bool CheckCostumeSlot(eITEMTYPE itemType, int32_t slot, uint32_t dwItemPeriod);
    /// Takes the stone out of a socket, for a fee that the player is asked for. The action gets the item without it.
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
    /// The one that the player has chosen in the window; none without a choice.
    Ref<IconSlot> SelectedSocket() const;
    int32_t SelectedSocketOfItem() const; // in the bag; or -1
    bool FitsSocketOfItem() const;
    void ShowDifference(const _STONE_DATA& before);

    void StoneAdd_Inventory();
    void StoneAdd_Treasure();
    void StoneRemove_Inventory();
    void StoneRemove_Treasure();

    const _TABLE_ITEM* tbl = nullptr; // null: there is no stone to put in
    int32_t nSerial = 0;
};
