/*
 * Shows the schedule of the giant's grave and an entrance that depends on it. UpdateData() finds
 * the dungeon, passes its schedule to the info panel, and sets up the entrance when that panel
 * reports whether the giant is dead.
 */
#include "features/quests/InterDungeonSkull.h"

#include "engine/LayoutBuilder.h"
#include "features/quests/DungeonSkullAlarm.h"
#include "tables/rows/ZoneRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/InterMessage.h"
#include "world/EntityMgr.h"

namespace
{
TEMPLATE("UI/ScriptPrefab/Window/InterPartyDungeon_boss.prefab", InterDungeonSkull)
}

void InterDungeonSkull::started()
{
    constexpr uint32_t title = 514;
    uiTitlebar->SetTitle(TableHelper::GetString(title));
}

void InterDungeonSkull::OnOpen()
{
    DungeonWindow::OnOpen();
    UpdateData();
    if (const auto alarm = DungeonSkullAlarm::Get()) {
        alarm->SetDisable();
        alarm->SetDungeonEnable(false, nullptr);
    }
}

void InterDungeonSkull::Rejoined()
{
    // A window that is not active needs no refresh here, since OnOpen() updates it anyway.
    if (IsActive()) UpdateData();
}

void InterDungeonSkull::UpdateData()
{
    // Resets the entrance first, so that it does not keep an earlier zone if no schedule is found
    // or while the answer is pending.
    uiDungeonEnteranceInfo->Init(0, false);
    const _TABLE_ZONE* const zone = DungeonSkullAlarm::FindDungeon();
    const _TABLE_SCHEDULE* const hours =
        zone ? TableManager::instance()->mTableSchedule.Find(zone->dwScheduleId) : nullptr;
    if (!hours) return;
    // Whether the schedule is closed is determined now, but `isDead` arrives with the answer.
    // Either one closes the entrance.
    const auto onAnswer = [this, id = zone->dwID, isClosed = !hours->CheckEnable()](bool isDead) {
        uiDungeonEnteranceInfo->Init(id, isClosed || isDead, {this, &InterDungeonSkull::RequestEnterDungeon});
    };
    uiDungeonSkullInfo->Init(hours, {this, onAnswer});
}

void InterDungeonSkull::RequestEnterDungeon(int32_t zoneid)
{
    constexpr uint32_t comeAgain = 990;
    const _TABLE_SCHEDULE* const hours = TableManager::instance()->mTableSchedule.Find(zoneid);
    if (!hours) return;
    if (hours->CheckEnable()) {
        if (const auto own = EntityMgr::instance()->_MyChar) own->ChangeZone(hours->dwzoneID, {});
        return;
    }
    InterMessage::Set(TableHelper::GetString(comeAgain));
    UpdateData();
}
