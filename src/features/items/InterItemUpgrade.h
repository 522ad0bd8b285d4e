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

/// The smithy: the bag beside ten tabs, each of which improves items in its own way. They share one target.
class InterItemUpgrade : public NGUIBehaviour
{
public:
    /// The tabs, by their number.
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
    /// With this item, or with none. Where the tab does not take it, another one opens that does.
    void OnOpen(const Held<_ITEM_DATA>& itemData, int32_t tab);
    void OnClose(bool bBack) override;
    void UpdateRubyGold() override;
    void Rejoined() override;
    /// As if the player pressed the tab.
    void StartMenu(int32_t type);

    // ---- For the tabs and the results
    static inline bool showFx = true; // or the result shows at once
    Ref<UIItemUpgradeBase> curItemUpgrade;
    Tab CurrentTab() const;
    void ChangeTab(const Ref<UIItemUpgradeBase>& tab);
    /// Gives all tabs this target, or none.
    void ChangeTargetItemData(const Held<_ITEM_DATA>& itemData);
    /// Shows which tabs can be opened, and tells the action of each.
    void RefreshTabButton(const std::function<void(int32_t)>& action = {});
    /// Something has been improved.
    void UpdateUpgradeItem();
    void OnClick_InventoryItem(const Held<_ITEM_DATA>& itemData);
    void OnPressRepeat_InventoryItem(const Held<_ITEM_DATA>& itemData);
    /// One unit less of a material.
    void RemoveItem(const Held<_ITEM_DATA>& itemData);
    /// Marks what is chosen in the grid, and covers what cannot be.
    void UpdateInventoryItemState();
    bool bUpdateInventoryItemState = false; // at the end of this frame
    /// The tab of the bag with what can be chosen next.
    void ShowBagTab();
    /// Whether the bag has something for the target there; -1: anywhere.
    bool HasMaterials(int32_t bagTab) const;
    /// Its materials are all there.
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
    /// What lies over the rest: effects, results, choices.
    std::array<Ref<UIInternalBase>, 7> Overlays() const;
    void Start(const Held<_ITEM_DATA>& itemData, int32_t tab);
    void Click(const Held<_ITEM_DATA>& itemData, bool argument);
    void Mark(IconSlot& slot) const;
    bool IsOffered(const _ITEM_DATA& item, const _TABLE_ITEM* row) const;
};
