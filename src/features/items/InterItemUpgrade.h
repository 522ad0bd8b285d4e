#pragma once

#include "features/items/FxItemCombine.h"
#include "features/items/FxItemEnchant.h"
#include "features/items/FxItemLevelUp.h"
#include "features/items/FxItemStoneEvolution.h"
#include "features/items/UIInventory.h"
#include "features/items/UIItemUpgradeBreakDown.h"
#include "features/items/UIItemUpgradeCombine.h"
#include "features/items/UIItemUpgradeEnchnat.h"
#include "features/items/UIItemUpgradeEvolution.h"
#include "features/items/UIItemUpgradeLevelUp.h"
#include "features/items/UIItemUpgradeOption.h"
#include "features/items/UIItemUpgradeProperty.h"
#include "features/items/UIItemUpgradeResult.h"
#include "features/items/UIItemUpgradeResult2.h"
#include "features/items/UIItemUpgradeSelector.h"
#include "features/items/UIItemUpgradeStonEvolution.h"
#include "features/items/UIItemUpgradeStonLevelUp.h"
#include "features/items/UIItemUpgradeTranscendence.h"
#include "ui/NGUIBehaviour.h"
#include "ui/UITitlebar.h"

/// Item upgrade window (smithy): the inventory, and ten tabs for upgrading or salvaging items.
class InterItemUpgrade : public NGUIBehaviour
{
public:
    /// Indices of the tabs.
    enum Tab : int32_t {
        LevelUp,
        Enchant,
        Evolution,
        Combine,
        Option,
        StoneLevelUp,
        StoneEvolution,
        Transcendence,
        Property,
        BreakDown,
        TabCount,
        None = -1,
    };

    using NGUIBehaviour::OnOpen;
    void OnOpen() override { OnOpen(nullptr, LevelUp); }
    /// Opens the window. `itemData`: the target item, or null. Shows the tab with index `tab` or, if that tab cannot be opened
    /// with the target, the first one that can, if any.
    void OnOpen(const Held<_ITEM_DATA>& itemData, int32_t tab);
    void OnClose(bool bBack) override;
    void UpdateRubyGold() override;
    void Rejoined() override;
    /// Opens a tab as if the player had tapped it.
    void StartMenu(int32_t type);

    // ---- For the tabs and the result panels
    static inline bool showFx = true; // false: skip the animation
    Ref<UIItemUpgradeBase> curItemUpgrade;
    Tab CurrentTab() const;
    void ChangeTab(const Ref<UIItemUpgradeBase>& tab);
    /// Sets the proposed target of the tabs; null clears it. Does not change the selection in the open tab.
    void ChangeTargetItemData(const Held<_ITEM_DATA>& itemData);
    /// Dims the buttons of the tabs that cannot be opened with the target. Calls `action` with the index of each tab that can
    /// be opened.
    void RefreshTabButton(const std::function<void(int32_t)>& action = {});
    /// Redraws the inventory.
    void UpdateUpgradeItem();
    void OnClick_InventoryItem(const Held<_ITEM_DATA>& itemData);
    void OnPressRepeat_InventoryItem(const Held<_ITEM_DATA>& itemData);
    /// Deselects a material in the open tab. If the tab's `maxSacrifice` is above 1, deselects only one unit.
    void RemoveItem(const Held<_ITEM_DATA>& itemData);
    /// Updates the selected and blocked marks in the inventory.
    void UpdateInventoryItemState();
    bool bUpdateInventoryItemState = false; // update at the end of this frame
    /// Switches the inventory to the tab with the items that the player selects next: targets or materials.
    void ShowBagTab();
    /// Whether the inventory tab contains usable materials for the target. -1: any tab.
    bool HasMaterials(int32_t bagTab) const;
    /// Whether the current tab takes all its materials from the supplies tab of the inventory.
    bool NeedsSupplies() const;
    void SetInventoryTab(int32_t tab) { uiInventory->SetTab(tab); }
    void OnShowFx();

    Ref<UITitlebar> uiTitlebar;
    std::array<Ref<Toggle>, TabCount> toggleTab;
    Ref<UIInventory> uiInventory;
    Ref<UIItemUpgradeLevelUp> uiItemUpgradeLevelUp;
    Ref<UIItemUpgradeEnchnat> uiItemUpgradeEnchnat;
    Ref<UIItemUpgradeEvolution> uiItemUpgradeEvolution;
    Ref<UIItemUpgradeCombine> uiItemUpgradeCombine;
    Ref<UIItemUpgradeOption> uiItemUpgradeOption;
    Ref<UIItemUpgradeStonLevelUp> uiItemUpgradeStonLevelUp;
    Ref<UIItemUpgradeStonEvolution> uiItemUpgradeStonEvolution;
    Ref<UIItemUpgradeTranscendence> uiItemUpgradeTranscendence;
    Ref<UIItemUpgradeProperty> uiItemUpgradeProperty;
    Ref<UIItemUpgradeBreakDown> uiItemUpgradeBreakDown;
    Ref<Toggle> toggleFx;
    Ref<UIItemUpgradeSelector> uiItemUpgradeSelector;
    Ref<FxItemLevelUp> fxItemLevelUp;
    Ref<FxItemCombine> fxItemCombine;
    Ref<FxItemEnchant> fxItemEnchant;
    Ref<FxItemStoneEvolution> fxItemStoneEvolution;
    Ref<UIItemUpgradeResult> uiItemUpgradeResult;
    Ref<UIItemUpgradeResult2> uiItemUpgradeResult2;

    LAYOUT_FIELDS(uiTitlebar, toggleTab, uiInventory, uiItemUpgradeLevelUp, uiItemUpgradeEnchnat,
                  uiItemUpgradeEvolution, uiItemUpgradeCombine, uiItemUpgradeOption, uiItemUpgradeStonLevelUp,
                  uiItemUpgradeStonEvolution, uiItemUpgradeTranscendence, uiItemUpgradeProperty, uiItemUpgradeBreakDown,
                  toggleFx, uiItemUpgradeSelector, fxItemLevelUp, fxItemCombine, fxItemEnchant, fxItemStoneEvolution,
                  uiItemUpgradeResult, uiItemUpgradeResult2)
    LAYOUT_HANDLERS(On(toggleFx, OnShowFx))

protected:
    void created() override;
    void started() override;
    void afterUpdated() override;

private:
    std::array<Ref<UIItemUpgradeBase>, TabCount> Tabs() const;
    /// Panels above the tabs: animations, results and choices.
    std::array<Ref<UIInternalBase>, 7> Overlays() const;
    void Start(const Held<_ITEM_DATA>& itemData, int32_t tab);
    void Click(const Held<_ITEM_DATA>& itemData, bool argument);
    void Mark(IconSlot& slot) const;
    bool IsOffered(const _ITEM_DATA& item, const _TABLE_ITEM* row) const;
};
