#pragma once

#include "engine/ui/Toggle.h"
#include "features/growth/UIPet.h"
#include "features/growth/UIPetInventory.h"
#include "ui/NGUIBehaviour.h"
#include "ui/UITitlebar.h"

/// The pets and mounts: the player raises them with essences, chooses who comes along, and gives them what they wear.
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

    /// Opens it at a tab: 1 for pets, 2 for mounts.
    void OnTabOutSide(int32_t tabNum);
    void ShowPet(int32_t id);
    void OnTab1() { UpdateTab(1); }
    void OnTab2() { UpdateTab(2); }

    /// What the player can do with something that pets wear.
    void ItemInfoButton_Inventory(const Ref<UIItemInfoNew>& uiItemInfo, const Held<_ITEM_DATA>& itemData,
                                  const _TABLE_ITEM* tblItem);

    /// It gets dark around the pet, which turns and comes back.
    void FxUpgrade();
    /// At once as it is afterwards.
    void InitUpgrade();

    /// Whether a pet or a mount can be raised, or is there for the first time. The callback hears of each kind.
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
