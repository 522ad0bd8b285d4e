#pragma once

#include "engine/ui/Input.h"
#include "features/items/ItemInfoTable.h"
#include "features/items/MakingItem.h"
#include "features/items/UIItemMakingFX.h"
#include "ui/IconSlot.h"
#include "ui/UIReposition.h"
#include "ui/UIReuseContainer.h"

/// The recipes, and what the chosen one takes. They stand under tabs by their kind of work; a sub-tab tells which by the
/// first number of its FilterComponent2.
class UIItemMaking : public UIInternalBase
{
public:
    Opt<UIReposition> uiReposition; // a column of tabs, each with its sub-tabs
    Template<MakingItem> baseItem;
    Ref<UIReuseContainer> uiReuseContainer;
    std::array<Ref<IconSlot>, 7> iconSlots; // what is made, and the materials
    Ref<Label> labelName;                   // of what is made
    Ref<ItemInfoTable> itemInfoTable;
    Ref<Label> labelRate, labelPrice;
    Ref<Input> inputCount;
    Ref<Button> uiButton;
    Ref<UIItemMakingFX> uiItemMakingFx; // on the same object

    static inline bool showFx = true;
    int32_t maxCount = 1; // for which there are materials
    const _TABLE_ITEM_COMBINE* tblItemCombine = nullptr;
    int32_t jobType = -1;
    std::vector<const _TABLE_ITEM_COMBINE*> listItemCombine; // those that show

    /// With -1 that of the same tab again, after the filter has changed.
    void UpdateMakingList(int32_t jobType);
    /// Shows again what the player has, and what he needs.
    void UpdataMakingItem();
    void UpdateCount(int32_t count);
    void ClearCurrentItem();
    void ClearCurrentList();
    /// Switches off the sub-tabs but the one that has just been pressed.
    void ToggleOff(int32_t group);

    void OnToggleTab();
    void OnToggleSubTab();
    void OnSelectItem();
    void OnCountAdd();
    void OnCountRemove();
    void OnCountChange();
    void OnShowFx();
    /// Asks before it uses up what has been improved.
    void OnMaking();
    /// The action runs after a refusal, or when the player has seen what was made, unless the page has closed.
    void Send_ReqItemCombineMaking(int32_t nCombineIndex, int32_t nCount, Action actionResponse);

    LAYOUT_FIELDS(uiReposition, baseItem, uiReuseContainer, iconSlots, labelName, itemInfoTable, labelRate, labelPrice,
                  inputCount, uiButton)
    LAYOUT_HANDLERS(On(uiButton, OnMaking), OnToggleTab, OnToggleSubTab, OnCountAdd, OnCountRemove, OnShowFx)

protected:
    void created() override;
    void started() override;
    void Closing() override;

private:
    void OnResetData(int32_t index, const Ref<GameObject>& row);
    void OnMade(const struct _PACKET_RESPONSE_ITEM_COMBINE_MAKING& reply, const Action& actionResponse);
    /// Whether there is enough of all materials; shows them.
    bool ShowMaterials();
    int32_t typedCount() const;
    /// One after the other.
    void Make(int32_t recipe, int32_t count);
    void LineLost();

    bool isMaking = false;
    int32_t remaining = 0; // of those that the player has ordered
    TaskHandle series;
};
