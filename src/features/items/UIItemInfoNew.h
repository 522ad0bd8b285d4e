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

/// All there is to know of an item, with what can be done with it: every window that lists items opens one of these.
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
/// It is 380 units wide and 600 high, around the place that the window's layout gives it.
class UIItemInfoNew : public UIInternalBase
{
public:
    /// Whose item it shows. The player's own can be locked, raised and set with stones from here.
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
    /// It shows what the player has with him.
    bool IsOwn() const { return itemInfoType == ItemInfoType::Inventory || itemInfoType == ItemInfoType::Equip; }

    /// Of what is shown: the record itself, so that its changes show with the next Refresh. No row: an unknown item.
    Held<_CREATURE_PC> creaturePC; // who wears it; none in storages and books
    Held<_PET_DATA> petData;       // the pet that wears it. Set before SetData
    Held<_ITEM_DATA> itemData;
    const _TABLE_ITEM* tbl = nullptr;

    /// Gives the buttons their texts and actions, each time an item is shown.
    Callback<void(const Ref<UIItemInfoNew>&, const Held<_ITEM_DATA>&, const _TABLE_ITEM*)> onUpdateButton;

    /// Opens. The action runs once, when it closes.
    void SetData(const Held<_CREATURE_PC>& creaturePC, const Held<_ITEM_DATA>& itemData, Action actionClose = {});
    /// Shows the same item again, after it has changed.
    void Refresh();
    void Clear();
    void OnClose() override;
    /// One of the three buttons: 0 is the main one, 1 sells. Without a text it is hidden, without an action it cannot
    /// be pressed.
    void ActionButtonBottom(int32_t index, const std::string& name, Action action = {});
    /// After the last of them.
    void RepositionButtons();
    /// What was pressed changes the item: until it closes, no button can be pressed again.
    void SwitchOffButtons();
    /// Chooses the first free socket, and returns its slot.
    Ref<IconSlot> SetStoneDefaultSlot();
    /// Compares with the item of the same kind that the window shows beside it, or else with what is worn.
    void UpdateAbilityCompare();

    /// For developers, in the window of the bag: where the character's battle power comes from.
    void OnCalculation();
    void OnCalculationEquip();

    Opt<GameObject> goCalculation; // the buttons for that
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
    bool isOff = false; // its buttons, until it closes
};
