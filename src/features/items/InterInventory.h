#pragma once

#include "engine/Callback.h"
#include "features/items/UIBatchSell.h"
#include "features/items/UIEquip.h"
#include "features/items/UIInventory.h"
#include "features/items/UIISocketStone.h"
#include "features/items/UIItemInfoNew.h"
#include "features/items/UIReceivingFx2.h"
#include "ui/NGUIBehaviour.h"
#include "ui/UIInputBox.h"
#include "ui/UITitlebar.h"

#include <optional>
#include <vector>

/// Inventory window: the inventory and the character's equipment.
class InterInventory : public NGUIBehaviour
{
public:
    Ref<UITitlebar> uiTitlebar;
    Ref<UIEquip> uiEquip;
    Ref<UIInventory> uiInventory;
    // Socketing: the panel of the item, and that of the stone.
    Opt<UIItemInfoNew> uiItemInfoStone;
    Opt<UIISocketStone> uiISocketStone;
    Opt<UIBatchSell> uiBatchSell;
    Opt<UIInputBox> uiInputBox;        // for renaming the character
    Opt<UIReceivingFx2> uiReceivingFx; // covers the model while it changes

    InterInventory();
    void OnOpen() override;
    void OnClose(bool bBack) override;
    void Repaint() override;
    void UpdateMyCreaturePC(const Held<_CREATURE_PC>& own) override;
    void UpdateMyAbilities() override;

    /// Redraws the inventory and the equipment now or, if not `immediate`, after one second.
    void UpdateInvenData(bool immediate);
    void UpdateUICharacter();
    /// Plays the effect for a gender change of the character model. Runs `onChange` when the model is dark, or earlier if the
    /// effect cannot start or is interrupted.
    void ChangeGender(Action onChange);
    /// Opens the panel for inserting stones into the sockets of an item.
    void SetSocketItem(const Held<_ITEM_DATA>& socketItemData);
    /// Opens or closes the panel for selling many items.
    void OnBatchSell();
    /// Sets the buttons of the item panel for an inventory item. Handler for UIItemInfoNew::onUpdateButton.
    void ItemInfoButton_Inventory(const Ref<UIItemInfoNew>& uiItemInfo, const Held<_ITEM_DATA>& itemData,
                                  const _TABLE_ITEM* tblItem);
    /// Calls `action` with whether using the item would replace an active buff. If an active buff prevents the use, only shows
    /// a message. For an item with several buffs, only the first one that overlaps with an active buff counts.
    static void CheckAuraOverlap(const _TABLE_ITEM& row, const Callback<void(bool replaces)>& action);
    /// Reports true if the inventory contains new items, for the badge. Never reports false.
    static void CheckBadgePath(Callback<void(bool)> actionResult);
    /// Serials of the items that no longer count as new for the badge. Null before they are loaded.
    inline static std::optional<std::vector<uint32_t>> listTabLastData;

    LAYOUT_FIELDS(uiTitlebar, uiEquip, uiInventory, uiItemInfoStone, uiISocketStone, uiBatchSell, uiInputBox,
                  uiReceivingFx)

protected:
    void created() override;
    void started() override;
    void enabled() override;

private:
    void ShowActions(const Ref<UIItemInfoNew>& info, const Held<_ITEM_DATA>& item, const _TABLE_ITEM& row);
    void ShowInputBox(int32_t nSerial);
    void ChangeName(int32_t nSerial, const std::string& name);
    void TakeName(const struct _PACKET_RESPONSE_NICKNAME_CHANGE& reply);
    Task ShowNameChangeFX(std::string name);

    void UpdateSocketItem();
    void MarkStones(const _TABLE_ITEM& target);
    void EndSocketItem();

    bool dirty = false; // a delayed redraw is pending
};
