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

/// Equipment panel: a character's model, equipment and abilities. Part of several windows.
class UIEquip : public UIInternalBase
{
public:
    /// Shows a character. `userData`: the player's record, for the player's own character only; can be null.
    void UpdateData(const Held<_CREATURE_PC>& creaturePC, const Held<_USER_DATA>& userData);
    void UpdateData() { UpdateData(creaturePC_, userData_); }
    /// Sets a changed record of the character, and redraws the visible panel.
    void SetCreaturePC(const Held<_CREATURE_PC>& creaturePC);
    void SetItemInfoType(UIItemInfoNew::ItemInfoType type);
    /// Refreshes the open item panel.
    void RefleshItemInfo();
    /// Marks only this slot; -1: none.
    void SetSelectIcon(eEQUIPSLOT equipSlot);
    void SetSelectIcon(eCOSTUMESLOT costumeSlot);
    void UpdateLock();
    void UpdateHideCostume();
    void UpdateAbilityAll();

    // ---- Widget handlers
    void OnClickItem(const Ref<IconSlot>& slot);
    void OnClickAbility(const Ref<NameValue>& row);
    void OnCostumeHide1() { CostumeHide(0); }
    void OnCostumeHide2() { CostumeHide(1); }
    void OnCostumeHide3() { CostumeHide(2); }
    void OnCharacterDetail();
    void OnSwitchCostume(); // opens the costume shop

    /// Shows health, mana, attack and defence of a character, one in each row.
    static void ShowMainAbilities(std::span<const Ref<NameValue>> rows, std::span<const float> abilities);

    // ---- Requests. `result` gets whether the change succeeded. Without a slot or serial, nothing is sent or called
    using Result = Callback<void(bool)>;
    static void Send_ReqEquipItem(eEQUIPSLOT slot, int32_t serial, Result result);
    static void Send_ReqUnEquipItem(eEQUIPSLOT slot, int32_t serial, Result result);
    static void Send_ReqEquipCostume(eCOSTUMESLOT slot, int32_t serial, Result result);
    static void Send_ReqUnEquipCostume(eCOSTUMESLOT slot, int32_t serial, Result result);
    static void Send_ReqEquipCouple(eCOUPLEEQUIPSLOT slot, int32_t serial, Result result);
    static void Send_ReqUnequipCouple(eCOUPLEEQUIPSLOT slot, int32_t serial, Result result);
    /// Hides or shows a costume. `response` runs only on success, with the preset, the slot, and whether the costume is hidden.
    static void Send_ReqCostumeHide(eCOSTUMESLOT slot, int32_t hide,
                                    Callback<void(int32_t, int32_t, int32_t)> response);
    /// Equips the item, or unequips it if it is already equipped.
    static void ChangeEquip(const Held<_ITEM_DATA>& itemData, const _TABLE_ITEM& tbl, Result actionResult);
    /// Reloads the record of the player's character if `itemData` is equipped. `actionResult` receives the record; null if the
    /// item is not equipped, or on failure.
    static void UpdateCreaturePC_EquipItem(const Held<_ITEM_DATA>& itemData,
                                           Callback<void(const Held<_CREATURE_PC>&)> actionResult);

    // ---- Character
    Opt<Label> labelCharacterServer, labelCharacterLevel, labelCharacterName, labelCharacterJob, labelCharacterFaction;
    Opt<Label> labelCharacterPower;
    Opt<Label> labelCharacterNameFx; // animation of a new name
    Ref<UIModelTexture> uiModelTexture;

    // ---- Equipment
    std::array<Ref<IconSlot>, +eEQUIPSLOT::TOTAL_EQUIPSLOT> equipItem;
    std::array<Opt<IconSlot>, +eCOSTUMESLOT::TOTAL_COSTUMESLOT> costumeItem;
    std::array<Opt<Toggle>, +eCOSTUMESLOT::TOTAL_COSTUMESLOT> toggleViewCostume;
    Opt<UIItemInfoNew> uiItemInfo;

    // ---- Abilities
    std::array<Ref<NameValue>, 6> nameValueBaseAbility;
    Opt<Toggle> toggleDetail; // shows all abilities
    Opt<Table> uiTableAbilityAll;
    Template<NameValue> baseAbility;
    Opt<Button> goButton; // buttons for changing the player's own equipment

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
