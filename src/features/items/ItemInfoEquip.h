#pragma once

#include "engine/Slots.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/Table.h"
#include "engine/ui/UIScrollView.h"
#include "features/items/AbilityRows.h"
#include "features/items/ItemLevel.h"
#include "net/protocol/records/Items.h"
#include "ui/IconSlot.h"
#include "ui/UIInternalBase.h"
#include "ui/UIReposition.h"

#include <array>

class UIItemInfoNew;
struct _TABLE_ITEM;
struct _TABLE_SET_ITEM_GROUP;

/// Body of the item panel (UIItemInfoNew) for equipment, costumes and socket stones: abilities, sockets, set and level.
class ItemInfoEquip : public UIInternalBase
{
public:
    /// Sets the item panel that contains this body. The body shows the item of that panel.
    void SetItemInfo(const Ref<UIItemInfoNew>& panel) { itemInfo = panel; }
    void SetData();
    void Clear();
    void UpdateAbility();
    /// Shows how the displayed item differs from `itemCompare`, which must be equipped. If `itemCompare` is null, compares with
    /// the equipped item that the displayed one would replace. Only works in panels of the type ItemInfoType::Inventory.
    void UpdateAbilityCompare(const Held<_ITEM_DATA>& itemCompare);
    /// Shows the button for the costume book if the costume can be registered.
    void UpdateButtonRegist();
    void UpdateButtonLock();
    /// Selects a socket. `isPressed` means that the player has tapped the socket: a tap on the selected socket can deselect it.
    void SetStoneAbility(int32_t index, bool isPressed);

    void OnButtonUpgrade();
    void OnButtonSocketStoneAdd();
    void OnButtonSocketStoneRemove();
    void OnStoneAbility(); // shows the abilities of all stones
    void OnItemLockOn();
    void OnItemLockOff();
    void OnClickRegistBook();

    int32_t selectStoneSlot = -1; // selected socket, or -1

    Opt<UIScrollView> panel; // contains everything below the header
    Opt<Label> labelType, labelClass, labelTime;
    Opt<GameObject> goLeftButton; // for the player's own items
    Opt<Button> buttonLockOn, buttonLockOff, buttonUpgrade, buttonRegist;
    Opt<ItemLevel> goLevel;
    Ref<AbilityRows> abilities;
    Opt<GameObject> goProperty;
    Opt<Label> labelPropertyName, labelPropertyDescription;
    Opt<GameObject> goAddEffect; // random abilities
    Ref<Table> uiTableAddEffect;
    Template<NameValue> baseAddEffect;
    Opt<GameObject> goStone;
    std::array<Ref<IconSlot>, 4> stoneSlots;
    Opt<Button> buttonStoneAdd, buttonStoneRemove, buttonStoneLevelUp, buttonStoneAbility;
    Opt<GameObject> goSet;
    Opt<Label> labelSetName;
    std::array<Ref<Sprite>, 4> toggleSet;   // icons of the pieces
    std::array<Ref<NameValue>, 3> setItems; // bonuses for two, three and four pieces
    Opt<GameObject> goEnchnatStep;
    std::array<Ref<Label>, 4> labelEnchnatStep;
    Opt<Label> labelDescription;
    Opt<UIReposition> uiReposition;

    LAYOUT_FIELDS(panel, labelType, labelClass, labelTime, goLeftButton, buttonLockOn, buttonLockOff, buttonUpgrade,
                  buttonRegist, goLevel, abilities, goProperty, labelPropertyName, labelPropertyDescription,
                  goAddEffect, uiTableAddEffect, baseAddEffect, goStone, stoneSlots, buttonStoneAdd, buttonStoneRemove,
                  buttonStoneLevelUp, buttonStoneAbility, goSet, labelSetName, toggleSet, setItems, goEnchnatStep,
                  labelEnchnatStep, labelDescription, uiReposition)
    LAYOUT_HANDLERS(On(buttonLockOn, OnItemLockOn), On(buttonLockOff, OnItemLockOff),
                    On(buttonUpgrade, OnButtonUpgrade), On(buttonRegist, OnClickRegistBook),
                    On(buttonStoneAdd, OnButtonSocketStoneAdd), On(buttonStoneRemove, OnButtonSocketStoneRemove),
                    On(buttonStoneLevelUp, OnButtonUpgrade), On(buttonStoneAbility, OnStoneAbility))

protected:
    void created() override;
    void disabled() override;

private:
    void ShowPet();
    void ShowProperty();
    void ShowStones();
    void ShowRandomAbility();
    void ShowSet();
    void ShowWornPieces(const _TABLE_SET_ITEM_GROUP& set);
    void ShowLevel();
    void ShowTime();
    void Invoke_ExpireTime();

    void CompareEquip(const Held<_ITEM_DATA>& itemCompare);
    void ComparePet(const Held<_ITEM_DATA>& itemCompare);
    void CompareCostume(const Held<_ITEM_DATA>& itemCompare);
    /// Shows how the item differs from `worn`, the equipped item. `worn` is an empty record if no item is equipped.
    void ShowDifferences(const _ITEM_DATA& worn, int32_t powerDifference);

    void OnClickStone(const Ref<IconSlot>& slot);
    /// Shows the buttons for the selected socket. `stone`: the stone in it, or null.
    void ShowStoneButtons(const _TABLE_ITEM* stone);
    void LockChange(bool lock);
    void Send_ReqClothBookRegist(int32_t itemID);

    Ref<UIItemInfoNew> itemInfo;
};
