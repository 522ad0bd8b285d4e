#include "features/quests/InterDungeonBoss.h"

#include "net/protocol/records/User.h"
#include "player/GameData.h"
#include "player/Progress.h"
#include "tables/rows/ZoneRows.h"
#include "tables/TableManager.h"

namespace
{
std::vector<const _TABLE_ZONE*> bossZones()
{
    const auto tables = TableManager::instance();
    return tables->Query("dwZoneType = {0} or dwZoneType = {1}", tables->mTableZone,
                         +eZONETYPE::ZONETYPE_BOSS_DUNGEON_NOTIME, +eZONETYPE::ZONETYPE_BOSS_DUNGEON_TIME);
}

bool isBeaten(int32_t zone)
{
    const auto record = GetDungeonData(*GameData::Inst()->_UserData, zone);
    return record && record->nClearCount != 0;
}
} // namespace

int32_t InterDungeonBoss::EnableDungeonEnter(const _TABLE_ZONE& tblZone)
{
    if (isBeaten(tblZone.dwID)) return -1;
    return tblZone.dw_Condition == 0 || isBeaten(tblZone.dw_Condition) ? 1 : 0;
}

int32_t InterDungeonBoss::EnableDungeonEnter()
{
    const auto canFight = [](const _TABLE_ZONE* zone) { return EnableDungeonEnter(*zone) == 1; };
    return std::ranges::any_of(bossZones(), canFight) ? 1 : 0;
}
