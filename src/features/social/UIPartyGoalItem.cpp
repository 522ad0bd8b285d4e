#include "features/social/UIPartyGoalItem.h"

#include "engine/LayoutBuilder.h"
#include "features/quests/InterDungeonList.h"
#include "features/social/PartyManager.h"
#include "player/GameData.h"
#include "player/Progress.h"
#include "player/User.h"
#include "tables/rows/CreatureRows.h"
#include "tables/rows/ZoneRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"

namespace
{
COMPONENT(UIPartyGoalItem)

constexpr int32_t bosses = 1; // the kind of goal whose entries are no zones
} // namespace

void UIPartyGoalItem::SetData(CategoryCallback callback, const _TABLE_PARTY_TARGET& category)
{
    _tbl = &category;
    _callback = std::move(callback);
    toggle->label->setText(category.PartyName());
}

void UIPartyGoalItem::SetData2(GoalCallback callback, int32_t type, int32_t id)
{
    const auto tables = TableManager::instance();
    _callback1 = std::move(callback);
    if (type == bosses) {
        const _TABLE_ADVENT_MONSTER* const boss = tables->mTableAdventMonster.Find(id);
        const _TABLE_CREATURE* const creature = boss ? tables->mTableCreature.Find(boss->dwMonsterIndex) : nullptr;
        if (!creature) return;
        _zoneid = PartyManager::huntingZone;
        _monid = boss->dwMonsterIndex;
        _enable = true;
        return toggle->label->setText(TableHelper::GetCreatureName(_monid));
    }
    const _TABLE_ZONE* const zone = tables->mTableZone.Find(id);
    if (!zone) return;
    _zoneid = id;
    _enable = CheckCondition(*zone) && (zone->dwScheduleId <= 0 || CheckWeek(zone->dwScheduleId));
    toggle->label->setText(zone->ZoneName());
    toggle->label->setColor(_enable ? Color::rgb(0x00FF00) : Color::rgb(0xFF0000));
}

/// The party and the player may go there.
bool UIPartyGoalItem::CheckCondition(const _TABLE_ZONE& zone)
{
    const auto clears = GetDungeonData(user(), zone);
    return PartyManager::instance()->levelCheck(zone.dwLevelMin) &&
           (zone.dw_Condition == 0 || GetDungeonData(user(), zone.dw_Condition)) &&
           (zone.dwClearnumber == 0 || zone.dwClearnumber > (clears ? clears->nClearCount : 0)) &&
           InterDungeonList::CheckDungeonLimit(zone.dwZoneType, false);
}

/// The number of the opening hours tells the day: 1200 to 1209 for Monday, …, 1260 to 1269 for Sunday.
bool UIPartyGoalItem::CheckWeek(int32_t scheduleID)
{
    const int32_t day = GameData::Inst()->GetServerDateTimeNow().dayOfWeek();
    return scheduleID / 10 == (day == 0 ? 126 : 119 + day);
}

void UIPartyGoalItem::OnClick()
{
    if (!toggle->value()) return;
    if (_tbl)
        _callback(*_tbl);
    else
        _callback1(_enable, _zoneid, _monid);
}
