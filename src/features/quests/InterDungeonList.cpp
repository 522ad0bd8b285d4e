#include "features/quests/InterDungeonList.h"

#include "player/GameData.h"
#include "tables/rows/ZoneRows.h"
#include "tables/TableManager.h"

void InterDungeonList::CheckDungeonUI()
{
    const auto game = GameData::Inst();
    if (const _TABLE_ZONE* zone = TableManager::instance()->mTableZone.Find(game->curZoneID))
        game->curZoneType = zone->dwZoneType;
}
