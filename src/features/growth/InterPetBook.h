#pragma once

#include "engine/ui/Toggle.h"
#include "features/growth/UIPet.h"
#include "features/growth/UIPetInventory.h"
#include "ui/NGUIBehaviour.h"
#include "ui/UITitlebar.h"

/// Pets and mounts window: levelling them up with essences, summoning them, and their equipment.
class InterPetBook : public NGUIBehaviour
{
public:
    Ref<UITitlebar> uiTitlebar;
    Ref<UIPet> uiPet;
    Opt<UIPetInventory> uiPetInventory;
    std::array<Ref<Toggle>, 2> tab; // pets, mounts
    std::array<Opt<Label>, 2> labelTabCount;

    void OnOpen() override;
    void OnClose(bool bBack) override;
    void Repaint() override;
    void DestroyReady() override;
    void CheckNewContent(bool update) override;
    void UpdateData();

    /// Switches to a tab: 1 pets, 2 mounts.
    void OnTabOutSide(int32_t tabNum);
    void ShowPet(int32_t id);
    void OnTab1() { UpdateTab(1); }
    void OnTab2() { UpdateTab(2); }

    /// Sets the buttons of the item panel for an item of the pet inventory. Handler for UIItemInfoNew::onUpdateButton.
    void ItemInfoButton_Inventory(const Ref<UIItemInfoNew>& uiItemInfo, const Held<_ITEM_DATA>& itemData,
                                  const _TABLE_ITEM* tblItem);

    /// Plays the level-up effect: the light on the model goes out, then gradually returns.
    void FxUpgrade();
    /// Ends the level-up effect at once.
    void InitUpgrade();

    /// Whether the player has an essence for a pet or a mount below the highest level. `actionResult` receives the results for
    /// pets and for mounts.
    static bool UpdateNewContent(Callback<void(bool newPet, bool newRide)> actionResult = {});
    static void CheckBadgePath(Callback<void(bool)> actionResult);

    LAYOUT_FIELDS(uiTitlebar, uiPet, uiPetInventory, tab, labelTabCount)
    LAYOUT_HANDLERS(On(tab, OnTab1, OnTab2))

protected:
    void created() override;
    void started() override;

private:
    void UpdateTab(int32_t tabNum);
    void CloseItemInfos();
    Task Upgrade();
    Ref<GameObject> Model() const;

    TaskHandle upgrade_;
};
