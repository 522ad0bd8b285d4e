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

/// What there is to know of equipment, costumes and stones: abilities, sockets, set, level. A part of UIItemInfoNew.
class ItemInfoEquip : public UIInternalBase
{
public:
    /// The panel that it belongs to. It tells what is shown.
    void SetItemInfo(const Ref<UIItemInfoNew>& panel) { itemInfo = panel; }
    void SetData();
    void Clear();
    void UpdateAbility();
    /// Marks where the item would go, and what would change by that. With an item, in its place.
    void UpdateAbilityCompare(const Held<_ITEM_DATA>& itemCompare);
    /// Whether the costume can go into the costume book.
    void UpdateButtonRegist();
    void UpdateButtonLock();
    /// Chooses a socket, or none when it is chosen already and the player has pressed it.
    void SetStoneAbility(int32_t index, bool isPressed);

    void OnButtonUpgrade();
    void OnButtonSocketStoneAdd();
    void OnButtonSocketStoneRemove();
    void OnStoneAbility(); // all stones together
    void OnItemLockOn();
    void OnItemLockOff();
    void OnClickRegistBook();

    int32_t selectStoneSlot = -1; // the socket that the player has chosen

    Opt<UIScrollView> panel; // around all but what is at the top
    Opt<Label> labelType, labelClass, labelTime;
    Opt<GameObject> goLeftButton; // only for the player's own items
    Opt<Button> buttonLockOn, buttonLockOff, buttonUpgrade, buttonRegist;
    Opt<ItemLevel> goLevel;
    Ref<AbilityRows> abilities;
    Opt<GameObject> goProperty;
    Opt<Label> labelPropertyName, labelPropertyDescription;
    Opt<GameObject> goAddEffect; // what chance has given it
    Ref<Table> uiTableAddEffect;
    Template<NameValue> baseAddEffect;
    Opt<GameObject> goStone;
    std::array<Ref<IconSlot>, 4> stoneSlots;
    Opt<Button> buttonStoneAdd, buttonStoneRemove, buttonStoneLevelUp, buttonStoneAbility;
    Opt<GameObject> goSet;
    Opt<Label> labelSetName;
    std::array<Ref<Sprite>, 4> toggleSet;   // the pieces
    std::array<Ref<NameValue>, 3> setItems; // for two, three and four of them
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
    /// With what is worn there, or with nothing.
    void ShowDifferences(const _ITEM_DATA& worn, int32_t powerDifference);

    void OnClickStone(const Ref<IconSlot>& slot);
    /// For what is in the chosen socket.
    void ShowStoneButtons(const _TABLE_ITEM* stone);
    void LockChange(bool lock);
    void Send_ReqClothBookRegist(int32_t itemID);

    Ref<UIItemInfoNew> itemInfo;
};
