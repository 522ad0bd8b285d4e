#pragma once

#include "engine/ui/Button.h"
#include "ui/IconSlot.h"
#include "ui/NGUIBehaviour.h"

#include <array>

/// The buttons that open the windows of the field.
class InterMainMenu : public NGUIBehaviour
{
public:
    enum { SubMenu, Inven, Shop, Quest, Dungeon, Letter, ExitDungeon, Event, Activity, Manor };
    std::array<Ref<Button>, 10> uiButtons; // items that come fly to the bag
    Ref<IconSlot> itemSlotLucky;           // what the shop recommends, if anything

    /// The way out of a dungeon shows only there.
    void SetEnableDungeonExit();
    /// The manor is in the guild's town.
    void CheckActivity();

    void OnButtonSubMenu();
    void OnButtonInven();
    void OnButtonShop();
    void OnButtonQuest();
    void OnButtonDungeon();
    void OnButtonLetter();
    void OnButtonExitDungeon();
    void OnButtonEvent();
    void OnButtonActivity();
    void OnButtonManor();
    void OnButtonShopLucky(const Ref<IconSlot>& slot);

    LAYOUT_FIELDS(uiButtons, itemSlotLucky)
    LAYOUT_HANDLERS(On(uiButtons, OnButtonSubMenu, OnButtonInven, OnButtonShop, OnButtonQuest, OnButtonDungeon,
                       OnButtonLetter, OnButtonExitDungeon, OnButtonEvent, OnButtonActivity, OnButtonManor))

protected:
    void created() override;
};
