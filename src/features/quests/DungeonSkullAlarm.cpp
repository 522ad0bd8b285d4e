#include "features/quests/DungeonSkullAlarm.h"

#include "engine/LayoutBuilder.h"
#include "engine/Timed.h"
#include "net/protocol/records/User.h"
#include "player/GameData.h"
#include "player/User.h"
#include "tables/rows/Periods.h"
#include "tables/rows/ZoneRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/AtlasLink.h"
#include "ui/NGUIManager.h"
#include "ui/Windows.h"

LAYOUT_COMPILED_HERE(DungeonSkullAlarm)

namespace
{
PART("UI/Parts/DungeonSkullAlarm.json", DungeonSkullAlarm)
}

Ref<DungeonSkullAlarm> DungeonSkullAlarm::Get() { return partOf<DungeonSkullAlarm>(NGType::MiniMap); }

const _TABLE_ZONE* DungeonSkullAlarm::FindDungeon()
{
    const auto tables = TableManager::instance();
    const auto zones = tables->Query("dwZoneType = {0} and dwLevelMin <= {1} and dwLevelMax >= {1}", tables->mTableZone,
                                     +eZONETYPE::ZONETYPE_SKULL_DUNGEON, user().nPoint[+ePOINT::LEVEL]);
    return zones.empty() ? nullptr : zones.front();
}

const _TABLE_SCHEDULE* DungeonSkullAlarm::FindDungeonSchedule()
{
    const _TABLE_ZONE* const zone = FindDungeon();
    const _TABLE_SCHEDULE* const hours =
        zone ? TableManager::instance()->mTableSchedule.Find(zone->dwScheduleId) : nullptr;
    return hours && GameData::Inst()->dwServiceStep >= hours->dwServiceStep ? hours : nullptr;
}

void DungeonSkullAlarm::created()
{
    constexpr uint32_t skull = 32;
    btnEnter->object()->setActive(false);
    AtlasLink::UISprite(spriteIcon, skull, true);
}

/// Updates whether the button is visible. It is hidden in dungeons, so that the player does not leave one by mistake.
void DungeonSkullAlarm::updated() { btnEnter->object()->setActive(isOpen_ && !GameData::Inst()->isInDungeon()); }

void DungeonSkullAlarm::OnEnter() { NGUIManager::instance()->GetUI(NGType::SkullDungeon, true)->OnOpen(); }

// ---- Schedule

void DungeonSkullAlarm::CheckDungeonEnable()
{
    if (!disable) InvokeDungeonSwitch();
}

void DungeonSkullAlarm::SetDungeonEnable(bool enable, const _TABLE_SCHEDULE* tblSchedule)
{
    constexpr uint32_t giantsGrave = 1011;
    const Action change(this, &DungeonSkullAlarm::InvokeDungeonSwitch);
    CancelCall(change);
    if (!tblSchedule) tblSchedule = FindDungeonSchedule();
    isOpen_ = enable && tblSchedule;
    updated();
    if (!tblSchedule) return;
    labelText->setText(TableHelper::GetString(giantsGrave));
    // The dungeon is still open during its closing second.
    CallAfter(enable ? GetRemainTime(tblSchedule->dwendtime) + 1 : GetRemainTime(tblSchedule->dwopentime), change);
}

/// Updates the button from the schedule of the giant's grave. Reads the schedule each time instead of toggling the button,
/// because the dungeon can be closed all day, or open without a break.
void DungeonSkullAlarm::InvokeDungeonSwitch()
{
    const _TABLE_SCHEDULE* const hours = FindDungeonSchedule();
    SetDungeonEnable(hours && hours->CheckEnable(), hours);
}

/// Returns the seconds until the server clock next shows `time` (hhmmss).
float DungeonSkullAlarm::GetRemainTime(int32_t time)
{
    const int32_t clock = time % 240000;
    const TimeSpan then = sinceMidnight(clock);
    const TimeSpan left = then - GameData::Inst()->GetServerDateTimeNow().timeOfDay();
    return static_cast<float>((left > TimeSpan() ? left : left + TimeSpan::days(1)).totalSeconds());
}
