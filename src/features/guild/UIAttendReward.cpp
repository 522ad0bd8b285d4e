/*
 * Lists the attendance rewards straight from the table, one copied item per row, without a request
 * to the server.
 */
#include "features/guild/UIAttendReward.h"

#include "engine/LayoutBuilder.h"
#include "tables/rows/GuildRows.h"
#include "tables/TableManager.h"
#include "ui/UICommon.h"

namespace
{
PART("UI/Parts/UIAttendReward.json", UIAttendReward)
PART("UI/Parts/UIAttendRewardItem.json", UIAttendRewardItem)
} // namespace

void UIAttendRewardItem::SetData(const _TABLE_GUILDREWARD& row)
{
    labelCount->setText(std::to_string(row.dwguildpeople));
    labelReward01->setText(UICommon::GetDigitNumber(row.dwguild_Point));
    labelReward02->setText(UICommon::GetDigitNumber(row.dwGold));
}

void UIAttendReward::OnOpen()
{
    UIInternalBase::OnOpen();
    // Removes the items of the previous opening, which would otherwise appear twice.
    UICommon::DestroyActiveChild(uitable->object());
    for (const _TABLE_GUILDREWARD* const row : TableManager::instance()->mTableGuildReward.Values())
        rewradItem.copy(uitable->object())->SetData(*row);
    uitable->repositionLater();
}
