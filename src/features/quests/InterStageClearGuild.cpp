/*
 * Shows the clear time of a guild dungeon and two lists of rewards, which come from the table row
 * for the current dungeon level and not from the caller.
 */
#include "features/quests/InterStageClearGuild.h"

#include "engine/LayoutBuilder.h"
#include "player/GameData.h"
#include "tables/rows/GuildRows.h"
#include "tables/TableManager.h"
#include "ui/UICommon.h"

#include <algorithm>

namespace
{
TEMPLATE("UI/ScriptPrefab/Game/InterStageClear_3vs3.prefab", InterStageClearGuild)

void showRewards(const Ref<Table>& table, const Template<UIDungeonIcon>& icon,
                 std::span<const _TABLE_GUILD_DUNGEON::RewardData> rewards)
{
    // Removes the icons of the previous result, since SetData can run more than once.
    UICommon::DestroyActiveChild(table->object());
    for (const auto& [item, count] : rewards)
        if (item > 0) icon.copy(table->object())->SetDataItem(item, count, 0, true);
    table->reposition();
}
} // namespace

void InterStageClearGuild::ShowStageClear(int32_t dungeonID, int32_t clearTime)
{
    OnOpen();
    PlayFanfare();
    SetInvokeData(dungeonID, clearTime, 0, {});
    SetData(clearTime);
}

void InterStageClearGuild::SetData(int32_t clearTime)
{
    ShowClearTime(clearTime);
    const auto* const row = TableManager::instance()->mTableGuildDungeon.Find(GameData::Inst()->nMunpaDungeonLevel);
    bool hasProduct = false;
    if (row) {
        showRewards(uiTable1, rewardIcon, row->_RewardGuild);
        showRewards(uiTable2, rewardIcon, row->RewardIndividual);
        // One positive product id is enough to show the hint about the shop; without a table row
        // the hint stays hidden.
        hasProduct = std::ranges::any_of(row->StoreProduct, [](int32_t product) { return product > 0; });
    }
    labelRewardText->object()->setActive(hasProduct);
}
