#pragma once

#include "engine/ui/Button.h"
#include "ui/IconSlot.h"
#include "ui/NGUIBehaviour.h"

#include <array>

/// Main menu of the HUD: buttons for opening windows and for leaving a dungeon.
class InterMainMenu : public NGUIBehaviour
{
public:
    enum { SubMenu, Inven, Shop, Quest, Dungeon, Letter, ExitDungeon, Event, Activity, Manor };
    std::array<Ref<Button>, 10> uiButtons; // received items fly to the Inven button
    Ref<IconSlot> itemSlotLucky;           // recommended shop item, if any

    /// In the open world, shows the button for the dungeon list; in all other zones, shows the exit button instead.
    void SetEnableDungeonExit();
    /// Shows the manor button only in the guild manor.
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
