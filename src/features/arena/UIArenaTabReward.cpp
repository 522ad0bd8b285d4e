/*
 * Shows the rewards of the single arena in two tables, one for ranks and one for honor. `started`
 * sorts the reward rows into them by arena type, and each copied item fills itself in `SetReward`.
 */
#include "features/arena/UIArenaTabReward.h"

#include "device/Analytics.h"
#include "engine/LayoutBuilder.h"
#include "features/arena/ArenaRows.h"
#include "tables/rows/ArenaRows.h"
#include "tables/rows/ItemRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/AtlasLink.h"
#include "ui/UICommon.h"

namespace
{
COMPONENT(UIArenaTabRewardItem)
COMPONENT(UIArenaTabReward)

constexpr int32_t forRank = 1, forHonor = 2;
} // namespace

void UIArenaTabRewardItem::SetReward(const _TABLE_ARENA_REWARD& reward)
{
    // For rank rewards the row's ID serves as the rank. This must come before the next line, which
    // replaces the label's text with the reward's name.
    if (reward.dwArenaType == forRank) showArenaRank(reward.dwID, spriteRanking, labelRanking);
    labelRanking->setText(reward.ArenaName());
    labelCount->setText("x " + UICommon::GetDigitNumber(reward.dwArenaRewardCount_1));
    if (const auto* const item = TableManager::instance()->mTableItem.Find(reward.dwArenaRewardItem_1))
        AtlasLink::UISprite(spriteIcon, item->dwIcon_index);
}

void UIArenaTabReward::enabled()
{
    UIInternalBase::enabled();
    Analytics::LogEvent("arena_single_rewardlist");
}

void UIArenaTabReward::started()
{
    constexpr uint32_t byMail = 797;
    // Nothing here removes old rows, so running this on every enabling would duplicate them. Rows
    // of other types are skipped.
    for (const _TABLE_ARENA_REWARD* row : TableManager::instance()->mTableArenaReward.Values()) {
        if (row->dwArenaType == forRank) baseRewardItemRanking.copy(uiTableRanking->object())->SetReward(*row);
        if (row->dwArenaType == forHonor) baseRewardItemHonor.copy(uiTableHonor->object())->SetReward(*row);
    }
    for (const auto& table : {uiTableHonor, uiTableRanking}) table->reposition();
    labelMessage->setText(TableHelper::GetString(byMail));
}
