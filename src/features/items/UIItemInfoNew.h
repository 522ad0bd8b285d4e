#pragma once

#include "engine/Slots.h"
#include "engine/ui/Button.h"
#include "engine/ui/Table.h"
#include "features/items/ItemInfoEquip.h"
#include "features/items/ItemInfoUse.h"
#include "net/protocol/records/Items.h"
#include "ui/IconSlot.h"
#include "ui/UIInternalBase.h"

#include <array>

struct _CREATURE_PC;
struct _PET_DATA;
struct _TABLE_ITEM;

/// Item panel: shows the details of an item, with up to three custom buttons. Used by several windows. Example:
///
///     uiItemInfo->onUpdateButton = {this, &InterStorage::ItemInfoButton_Storage};
///     uiItemInfo->SetData(own, item, {this, &UIStorageInventory::UpdateData});
///
///     void InterStorage::ItemInfoButton_Storage(const Ref<UIItemInfoNew>& info, const Held<_ITEM_DATA>& item, …)
///     {
///         info->ActionButtonBottom(0, "Take out", [=] { … });
///         info->ActionButtonBottom(1, "");
///         info->ActionButtonBottom(2, "");
///         info->RepositionButtons();
///     }
///
/// The panel is 380 units wide and 600 high, centred on its position.
class UIItemInfoNew : public UIInternalBase
{
public:
    /// Context of the panel. Decides which functions the panel offers.
    enum class ItemInfoType : int32_t {
        None,
        Inventory,
        Equip,
        SkillList,
        GuildStorage,
        Storage,
        Exchange,
        StoneRegister,
        SetItem,
        OtherCharacter,
    };
    ItemInfoType GetItemInfoType() const { return itemInfoType; }
    void SetItemInfoType(ItemInfoType itemInfoType);
    /// Whether the panel offers the functions for the player's own items, such as locking.
    bool IsOwn() const { return itemInfoType == ItemInfoType::Inventory || itemInfoType == ItemInfoType::Equip; }

    /// Character, pet and item that the panel uses. The records are shared with their owners, not copied, so that Refresh()
    /// shows changes.
    Held<_CREATURE_PC> creaturePC; // the player's character, or another player's; null in books
    Held<_PET_DATA> petData;       // pet that wears the item; set before SetData
    Held<_ITEM_DATA> itemData;
    /// Table row of the item; null for an unknown one.
    const _TABLE_ITEM* tbl = nullptr;

    /// Sets texts and actions of the buttons, each time an item is shown.
    Callback<void(const Ref<UIItemInfoNew>&, const Held<_ITEM_DATA>&, const _TABLE_ITEM*)> onUpdateButton;

    /// Opens the panel for an item. `actionClose` runs when OnClose() closes the panel, unless the action has been cleared or
    /// replaced before.
    void SetData(const Held<_CREATURE_PC>& creaturePC, const Held<_ITEM_DATA>& itemData, Action actionClose = {});
    /// Updates the panel after the item has changed.
    void Refresh();
    void Clear();
    void OnClose() override;
    /// Sets one of the three buttons, from 0 to 2. The button is hidden without a `name`, and disabled without an `action`.
    void ActionButtonBottom(int32_t index, const std::string& name, Action action = {});
    /// Aligns the buttons. Call after the last ActionButtonBottom.
    void RepositionButtons();
    /// Disables the buttons, because a request is changing the item. They stay disabled until the panel closes or shows another
    /// item.
    void SwitchOffButtons();
    /// Selects the first free socket, or the first one if all are taken, and returns its slot.
    Ref<IconSlot> SetStoneDefaultSlot();
    /// Compares the item with the equipped item that it would replace. If the player has opened the details of an equipped item
    /// of this type, compares with that item instead.
    void UpdateAbilityCompare();

    /// Shows the character's abilities by source. Developer builds only.
    void OnCalculation();
    /// Shows the abilities by equipped item. Developer builds only.
    void OnCalculationEquip();

    Opt<GameObject> goCalculation; // buttons for OnCalculation
    Ref<Label> labelName;
    Ref<IconSlot> iconSlot;
    Opt<ItemInfoEquip> itemInfoEquip;
    Opt<ItemInfoUse> itemInfoUse;
    Ref<Table> tableButtons;
    std::array<Ref<Button>, 3> buttons;

    LAYOUT_FIELDS(labelName, iconSlot, itemInfoEquip, itemInfoUse, tableButtons, buttons, goCalculation)
    LAYOUT_HANDLERS(OnClose, OnCalculation, OnCalculationEquip)

protected:
    void created() override;

private:
    void ShowName();
    void ShowBody();
    void InvokeUpdate();

    ItemInfoType itemInfoType = ItemInfoType::None;
    Action actionClose;
    bool isOff = false; // buttons stay disabled until the panel closes
};
