/*
 * Shows the icon and name of a crafted book, and empties both when the player closes the panel.
 */
#include "features/growth/UISkillCombineResult.h"

#include "engine/LayoutBuilder.h"
#include "tables/rows/ItemRows.h"

void UISkillCombineResult::ShowResult(const Held<_ITEM_DATA>& item)
{
    object()->setActive(true);
    iconSlot->SetItemIcon(item);
    if (iconSlot->tblItem) labelName->setText(iconSlot->tblItem->ItemName());
}

void UISkillCombineResult::OnClickOK()
{
    object()->setActive(false);
    iconSlot->Clear();
    labelName->setText("");
}
