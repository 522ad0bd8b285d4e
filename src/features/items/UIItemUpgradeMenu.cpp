/*
 * Opens the item menu in place of the main object, and leads from it to a tab of the upgrade
 * window.
 */
#include "features/items/UIItemUpgradeMenu.h"

#include "engine/LayoutBuilder.h"
#include "features/items/InterItemUpgrade.h"
#include "ui/NGUIManager.h"

namespace
{
COMPONENT(UIItemUpgradeMenu)
}

void UIItemUpgradeMenu::OnOpen(const Held<_ITEM_DATA>& item)
{
    itemData = item;
    OnOpen();
    goMainObject->setActive(false);
}

void UIItemUpgradeMenu::OnClose()
{
    UIInternalBase::OnClose();
    goMainObject->setActive(true);
}

void UIItemUpgradeMenu::StartMenu(int32_t type)
{
    // Closing first brings the main object back before the upgrade window opens; itemData is still
    // held for the call below.
    OnClose();
    NGUIManager::instance()->GetUI<InterItemUpgrade>(NGType::ItemUpgrade, true)->OnOpen(itemData, type);
}
