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

/// The bag and what the player wears.
class InterInventory : public NGUIBehaviour
{
public:
    Ref<UITitlebar> uiTitlebar;
    Ref<UIEquip> uiEquip;
    Ref<UIInventory> uiInventory;
    // To put stones into an item: what it is, and the stone.
    Opt<UIItemInfoNew> uiItemInfoStone;
    Opt<UIISocketStone> uiISocketStone;
    Opt<UIBatchSell> uiBatchSell;
    Opt<UIInputBox> uiInputBox;        // for a new name
    Opt<UIReceivingFx2> uiReceivingFx; // while the model becomes another

    InterInventory();
    void OnOpen() override;
    void OnClose(bool bBack) override;
    void Repaint() override;
    void UpdateMyCreaturePC(const Held<_CREATURE_PC>& own) override;
    void UpdateMyAbilities() override;

    /// At once, or soon.
    void UpdateInvenData(bool immediate);
    void UpdateUICharacter();
    /// The model turns into the other one; the action changes it when it cannot be seen.
    void ChangeGender(Action onChange);
    /// Puts stones into an item from now on.
    void SetSocketItem(const Held<_ITEM_DATA>& socketItemData);
    /// Opens the panel that sells many things at once, or closes it.
    void OnBatchSell();
    /// What can be done with an item of the bag: for UIItemInfoNew::onUpdateButton.
    void ItemInfoButton_Inventory(const Ref<UIItemInfoNew>& uiItemInfo, const Held<_ITEM_DATA>& itemData,
                                  const _TABLE_ITEM* tblItem);
    /// Whether an aura of the thing replaces one that runs already. If it cannot be used now, the player hears why instead.
    static void CheckAuraOverlap(const _TABLE_ITEM& row, const Callback<void(bool replaces)>& action);
    /// Whether something new is in it.
    static void CheckBadgePath(Callback<void(bool)> actionResult);
    /// The items that the player had seen when he closed the bag; none before he did.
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

    bool dirty = false; // it will be drawn again soon
};
