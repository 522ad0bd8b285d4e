#include "features/quests/InterDungeonList.h"

#include "net/protocol/records/User.h"
#include "player/GameData.h"
#include "player/Progress.h"
#include "tables/rows/ZoneRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/MessageBox.h"
#include "world/EntityMgr.h"

namespace
{
/// Who cannot come back today is told so.
int32_t leaveQuestion(const _TABLE_ZONE* zone)
{
    constexpr int32_t leaveTown = 169, leave = 19, leaveForToday = 352;
    if (!zone) return leave;
    int32_t limit = 0;
    switch (zone->dwZoneType) {
    case eZONETYPE::ZONETYPE_MUNPA_TOWN: return leaveTown;
    case eZONETYPE::ZONETYPE_COLLECT_DUNGEON: limit = zone->dwClearnumber; break;
    case eZONETYPE::ZONETYPE_ELITE_DUNGEON: limit = zone->dwPlayTime; break;
    default: return leave;
    }
    const _USER_DATA& user = *GameData::Inst()->_UserData;
    const auto record = zone->dw_Group != 0 ? GetDungeonGroupData(user, zone->dw_Group)
                                            : GetDungeonData(user, +zone->dwZoneType * 100 + 1);
    return limit - (record ? record->nClearTime : 0) < 1 ? leaveForToday : leave;
}
} // namespace

void InterDungeonList::CheckDungeonUI()
{
    const auto game = GameData::Inst();
    if (const _TABLE_ZONE* zone = TableManager::instance()->mTableZone.Find(game->curZoneID))
        game->curZoneType = zone->dwZoneType;
}

void InterDungeonList::ExitDungeonMessageBox()
{
    const auto* zone = TableManager::instance()->mTableZone.Find(GameData::Inst()->curZoneID);
    MessageBox::Set(
        TableHelper::GetString(leaveQuestion(zone)),
        [](bool leaves) {
            const auto own = EntityMgr::instance()->_MyChar;
            if (leaves && own) own->ExitDungeon({});
        },
        0, MessageBox::BS_OKCANCEL);
}
