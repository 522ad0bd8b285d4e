#include "features/quests/InterFieldBoss.h"

#include "engine/LayoutBuilder.h"
#include "tables/rows/CreatureRows.h"
#include "tables/TableManager.h"

namespace
{
TEMPLATE("UI/ScriptPrefab/Window/InterFieldBoss.prefab", InterFieldBoss)
}

void InterFieldBoss::OnClose(bool bBack)
{
    NGUIBehaviour::OnClose(bBack);
    EnableNGUIDestroy(60);
}

bool InterFieldBoss::GetNextAppearTime(int32_t adventID, int32_t curAppearTime, int32_t& nextAppearTime)
{
    nextAppearTime = 0;
    const _TABLE_ADVENT_MONSTER* const boss = TableManager::instance()->mTableAdventMonster.Find(adventID);
    if (!boss) return true;
    const auto later = std::ranges::find_if(boss->dwAdventTime, [&](int32_t hour) { return hour > curAppearTime; });
    const bool isTomorrow = later == boss->dwAdventTime.end();
    nextAppearTime = isTomorrow ? boss->dwAdventTime[0] : *later;
    return isTomorrow;
}
