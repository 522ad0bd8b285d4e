#pragma once

#include "engine/Layout.h"
#include "engine/Slots.h"
#include "net/protocol/records/Items.h"
#include "ui/UIInternalBase.h"

/// Menu for an item: each entry opens the smithy at one of its tabs, with the item as the target.
class UIItemUpgradeMenu : public UIInternalBase
{
public:
    using UIInternalBase::OnOpen;
    void OnOpen(const Held<_ITEM_DATA>& item);
    void OnClose() override;
    void StartMenu(int32_t type);

    Opt<GameObject> goMainObject; // hidden while the menu is open
    Held<_ITEM_DATA> itemData;

    void OnStartMenu0() { StartMenu(0); }
    void OnStartMenu1() { StartMenu(1); }
    void OnStartMenu2() { StartMenu(2); }
    void OnStartMenu3() { StartMenu(3); }
    void OnStartMenu4() { StartMenu(4); }
    void OnStartMenu5() { StartMenu(5); }
    void OnStartMenu6() { StartMenu(6); }
    void OnStartMenu7() { StartMenu(7); }
    void OnStartMenu8() { StartMenu(8); }

    LAYOUT_FIELDS(goMainObject)
    LAYOUT_HANDLERS(OnStartMenu0, OnStartMenu1, OnStartMenu2, OnStartMenu3, OnStartMenu4, OnStartMenu5, OnStartMenu6,
                    OnStartMenu7, OnStartMenu8, OnClose)
};
