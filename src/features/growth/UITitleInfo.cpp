/*
 * Switches between the worn title's icon and a text for no title, and shows the total power that
 * the ability panel reports through a callback.
 */
#include "features/growth/UITitleInfo.h"

#include "engine/LayoutBuilder.h"
#include "tables/rows/GrowthRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/UICommon.h"

namespace
{
COMPONENT(UITitleInfo)
}

void UITitleInfo::created() { SetTitle(0); }

void UITitleInfo::SetTitle(int32_t id)
{
    const _TABLE_TITLE* const title = TableManager::instance()->mTableTitle.Find(id);
    UICommon::Show(titleIcon, title != nullptr);
    UICommon::Show(labelNoTitle, !title);
    if (title)
        titleIcon->SetTitle(*title);
    else
        labelNoTitle->setText(TableHelper::GetString(71));
}

void UITitleInfo::UpdateData(bool updateAbility)
{
    if (!updateAbility) return;
    // The power arrives as a float and loses its fraction: 1234.9 is shown as 1234.
    titleAbility->UpdateData(
        {this, [this](float power) { labelPower->setText(UICommon::GetDigitNumber(static_cast<int32_t>(power))); }});
}
