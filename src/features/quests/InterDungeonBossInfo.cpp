/*
 * Shows the details of one boss zone. OnOpen() sets the entrance panel, picture and scale each
 * time, so the window can be used again for another boss.
 */
#include "features/quests/InterDungeonBossInfo.h"

#include "engine/LayoutBuilder.h"
#include "tables/rows/ZoneRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"

namespace
{
TEMPLATE("UI/ScriptPrefab/Window/InterDungeon_Boss_In.prefab", InterDungeonBossInfo)
}

void InterDungeonBossInfo::started() { uiTitlebar->SetTitle(TableHelper::GetString(299)); }

void InterDungeonBossInfo::OnOpen(int32_t zoneid)
{
    DungeonWindow::OnOpen();
    uiDungeonEnteranceInfo->Init(zoneid, false);
    const _TABLE_ZONE* const zone = TableManager::instance()->mTableZone.Find(zoneid);
    // An unknown zone or one without icons shows picture 0.
    textureMonster->Show(zone && !zone->dwMonsterIcon.empty() ? zone->dwMonsterIcon[0] : 0);
    // The second icon value is the scale of the boss, in ten-thousandths.
    const bool hasSize = zone && zone->dwMonsterIcon.size() > 1;
    // A value of 12,500 gives 1.25. Without one the scale returns to 1, so that the previous
    // boss's scale does not remain.
    const float size = hasSize ? static_cast<float>(zone->dwMonsterIcon[1]) / 10'000 : 1;
    textureMonster->object()->setScale({size, size, size});
}
