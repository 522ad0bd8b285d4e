#pragma once

#include "engine/Slots.h"
#include "features/items/UIItemInfoNew.h"
#include "net/protocol/Enums.h"
#include "ui/UIInternalBase.h"

#include <array>
#include <span>

class Button;
class IconSlot;
class Label;
class NameValue;
class Table;
class Toggle;
class UIModelTexture;
struct _CREATURE_PC;
struct _USER_DATA;

/// A character with what it wears, as a part of several windows.
class UIEquip : public UIInternalBase
{
public:
    /// The record of the player's own account, and none for others.
    void UpdateData(const Held<_CREATURE_PC>& creaturePC, const Held<_USER_DATA>& userData);
    void UpdateData() { UpdateData(creaturePC_, userData_); }
    /// The record of the same character has changed, or is another one.
    void SetCreaturePC(const Held<_CREATURE_PC>& creaturePC);
    void SetItemInfoType(UIItemInfoNew::ItemInfoType type);
    /// Opens what is shown of an item again, from the present record.
    void RefleshItemInfo();
    /// Marks this slot only; -1: none.
    void SetSelectIcon(eEQUIPSLOT equipSlot);
    void SetSelectIcon(eCOSTUMESLOT costumeSlot);
    void UpdateLock();
    void UpdateHideCostume();
    void UpdateAbilityAll();

    // ---- For buttons
    void OnClickItem(const Ref<IconSlot>& slot);
    void OnClickAbility(const Ref<NameValue>& row);
    void OnCostumeHide1() { CostumeHide(0); }
    void OnCostumeHide2() { CostumeHide(1); }
    void OnCostumeHide3() { CostumeHide(2); }
    void OnCharacterDetail();
    void OnSwitchCostume(); // to the shop of costumes

    /// The first four of a character's main abilities, each in its row.
    static void ShowMainAbilities(std::span<const Ref<NameValue>> rows, std::span<const float> abilities);

    // ---- Requests, for every window. The result tells whether it was done. Without a slot or a serial nothing is sent,
    //      and nobody is called.
    using Result = Callback<void(bool)>;
    static void Send_ReqEquipItem(eEQUIPSLOT slot, int32_t serial, Result result);
    static void Send_ReqUnEquipItem(eEQUIPSLOT slot, int32_t serial, Result result);
    static void Send_ReqEquipCostume(eCOSTUMESLOT slot, int32_t serial, Result result);
    static void Send_ReqUnEquipCostume(eCOSTUMESLOT slot, int32_t serial, Result result);
    static void Send_ReqEquipCouple(eCOUPLEEQUIPSLOT slot, int32_t serial, Result result);
    static void Send_ReqUnequipCouple(eCOUPLEEQUIPSLOT slot, int32_t serial, Result result);
    /// The response hears only of success: the preset, the slot, and whether the costume is hidden now.
    static void Send_ReqCostumeHide(eCOSTUMESLOT slot, int32_t hide,
                                    Callback<void(int32_t, int32_t, int32_t)> response);
    /// Puts it on, or takes it off.
    static void ChangeEquip(const Held<_ITEM_DATA>& itemData, const _TABLE_ITEM& tbl, Result actionResult);
    /// Reads the own character again after something that it may wear has changed. The result is its record, or none
    /// when it does not wear the item.
    static void UpdateCreaturePC_EquipItem(const Held<_ITEM_DATA>& itemData,
                                           Callback<void(const Held<_CREATURE_PC>&)> actionResult);

    // ---- Who it is
    Opt<Label> labelCharacterServer, labelCharacterLevel, labelCharacterName, labelCharacterJob, labelCharacterFaction;
    Opt<Label> labelCharacterPower;
    Opt<Label> labelCharacterNameFx; // flies to the name when that has changed
    Ref<UIModelTexture> uiModelTexture;

    // ---- What it wears
    std::array<Ref<IconSlot>, +eEQUIPSLOT::TOTAL_EQUIPSLOT> equipItem;
    std::array<Opt<IconSlot>, +eCOSTUMESLOT::TOTAL_COSTUMESLOT> costumeItem;
    std::array<Opt<Toggle>, +eCOSTUMESLOT::TOTAL_COSTUMESLOT> toggleViewCostume;
    Opt<UIItemInfoNew> uiItemInfo;

    // ---- What it can do
    std::array<Ref<NameValue>, 6> nameValueBaseAbility;
    Opt<Toggle> toggleDetail; // all that it can do
    Opt<Table> uiTableAbilityAll;
    Template<NameValue> baseAbility;
    Opt<Button> goButton; // where the player's own equipment can be changed

    LAYOUT_FIELDS(uiModelTexture, labelCharacterServer, labelCharacterLevel, labelCharacterName, labelCharacterJob,
                  labelCharacterFaction, labelCharacterPower, labelCharacterNameFx, equipItem, costumeItem,
                  toggleViewCostume, nameValueBaseAbility, toggleDetail, uiTableAbilityAll, baseAbility, goButton,
                  uiItemInfo)
    LAYOUT_HANDLERS(On(toggleViewCostume, OnCostumeHide1, OnCostumeHide2, OnCostumeHide3),
                    On(toggleDetail, OnCharacterDetail), On(goButton, OnSwitchCostume))

protected:
    void created() override;
    void enabled() override;
    void disabled() override;

private:
    void Clear();
    void ShowCharacter();
    void ShowItems();
    void ShowButtons(const Ref<UIItemInfoNew>& info, const Held<_ITEM_DATA>& item, const _TABLE_ITEM* row);
    void CostumeHide(size_t slot);
    template <class Action> void forEachSlot(Action action);
    void ClearSelect();
    void ClearDetail();

    Held<_CREATURE_PC> creaturePC_;
    Held<_USER_DATA> userData_;
    std::array<Ref<NameValue>, +eABILITY::TOTAL_ABILITY> arrayAbilitys;
};
LAYOUT_COMPILED_ONCE(UIEquip)
