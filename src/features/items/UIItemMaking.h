#pragma once

#include "engine/ui/Input.h"
#include "features/items/ItemInfoTable.h"
#include "features/items/MakingItem.h"
#include "features/items/UIItemMakingFX.h"
#include "ui/IconSlot.h"
#include "ui/UIReposition.h"
#include "ui/UIReuseContainer.h"

/// Recipe list of the crafting window, and the materials of the selected recipe. Each sub-tab lists the recipes of one job type
/// (`FilterComponent2::filter1`).
class UIItemMaking : public UIInternalBase
{
public:
    Opt<UIReposition> uiReposition; // column of tabs with their sub-tabs
    Template<MakingItem> baseItem;
    Ref<UIReuseContainer> uiReuseContainer;
    std::array<Ref<IconSlot>, 7> iconSlots; // crafted item, then the materials
    Ref<Label> labelName;                   // crafted item
    Ref<ItemInfoTable> itemInfoTable;
    Ref<Label> labelRate, labelPrice;
    Ref<Input> inputCount;
    Ref<Button> uiButton;
    Ref<UIItemMakingFX> uiItemMakingFx; // component of the same object

    static inline bool showFx = true;
    int32_t maxCount = 1; // limited by the materials
    const _TABLE_ITEM_COMBINE* tblItemCombine = nullptr;
    int32_t jobType = -1;
    std::vector<const _TABLE_ITEM_COMBINE*> listItemCombine; // displayed recipes

    /// Lists the recipes of a job type that pass the filters. -1: the current job type.
    void UpdateMakingList(int32_t jobType);
    /// Updates the display of the selected recipe. Resets the number of items to craft to 1.
    void UpdataMakingItem();
    void UpdateCount(int32_t count);
    void ClearCurrentItem();
    void ClearCurrentList();
    /// Switches off the sub-tabs of `group`, except the one that has just changed.
    void ToggleOff(int32_t group);

    void OnToggleTab();
    void OnToggleSubTab();
    void OnSelectItem();
    void OnCountAdd();
    void OnCountRemove();
    void OnCountChange();
    void OnShowFx();
    /// Crafts the items. Asks first if upgraded items would be consumed.
    void OnMaking();
    /// Crafts items. `actionResponse` runs after a refusal, or when the panel has shown the result.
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
    /// Shows the materials. Returns whether there are enough.
    bool ShowMaterials();
    int32_t typedCount() const;
    /// Crafts a recipe up to `count` times, one after the other.
    void Make(int32_t recipe, int32_t count);
    void LineLost();

    bool isMaking = false;
    int32_t remaining = 0; // items still to be crafted
    TaskHandle series;
};
