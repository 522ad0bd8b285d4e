/*
 * Runs the endless tower window and works out how far the player has climbed. The static functions
 * share `currentDungeon`, the record of the highest cleared floor, which GetEndlessDungeonData()
 * looks up and the other two read. OnOpen() therefore refreshes it before anything else, and a
 * caller that cannot rely on this passes true to EnableDungeonClear().
 */
#include "features/quests/InterDungeonEndless.h"

#include "core/CoroutineAgent.h"
#include "engine/LayoutBuilder.h"
#include "engine/Localization.h"
#include "features/social/PartyManager.h"
#include "net/protocol/records/User.h"
#include "player/Effects.h"
#include "player/GameData.h"
#include "player/Progress.h"
#include "player/User.h"
#include "tables/rows/ZoneRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"

#include <algorithm>

namespace
{
TEMPLATE("UI/ScriptPrefab/Window/InterDungeon_endless.prefab", InterDungeonEndless)
}

void InterDungeonEndless::started()
{
    constexpr int32_t title = 209;
    uiTitlebar->SetTitle(TableHelper::GetString(title));
}

void InterDungeonEndless::OnOpen()
{
    GetEndlessDungeonData();
    DungeonWindow::OnOpen();
    UpdateData();
}

void InterDungeonEndless::UpdateData()
{
    constexpr int32_t tip = 757;
    const bool hasFriends = PartyManager::instance()->HasJoinedOthers();
    labelTip->setText(hasFriends ? Localization::text("Dungeon.ForOne") : TableHelper::GetString(tip));
    uiDungeonEndlessInfo->UpdateData(0);
    uiDungeonEndlessList->UpdateData();
}

void InterDungeonEndless::Choose(int32_t zone)
{
    // Compares zone ids, not floor numbers, so this relies on the ids rising with the floors.
    if (zone != 0 && zone < GetCurrentDungeon()) OnClickZone(zone);
}

void InterDungeonEndless::OnClickZone(int32_t zoneID)
{
    uiDungeonEndlessList->SelectZone(zoneID);
    uiDungeonEndlessInfo->UpdateData(zoneID);
}

void InterDungeonEndless::SetClearReward(const std::vector<Held<_ITEM_DATA>>& itemData)
{
    uiDungeonClearReward.SetActive(true);
    // The lambda holds its own copy of the items, because the caller's vector may be gone when the
    // delay of 0.1 seconds ends.
    CoroutineAgent::DelaySecondsRoutine({this, [this, itemData] { uiDungeonClearReward.SetData(itemData); }}, 0.1f);
}

// ---- Progress

void InterDungeonEndless::GetEndlessDungeonData()
{
    const auto game = GameData::Inst();
    const auto tables = TableManager::instance();
    currentDungeon = nullptr;
    // Goes from the top floor down and stops at the first one with a record. If no floor has one,
    // `currentDungeon` stays null.
    for (const _TABLE_ZONE* floor :
         tables->Query("dwZoneType = {0} and dwServiceStep <= {1} order by dwDungeonStep desc", tables->mTableZone,
                       +eZONETYPE::ZONETYPE_ENDLESS_DUNGEON, game->dwServiceStep))
        if ((currentDungeon = GetDungeonData(*game->_UserData, floor->dwID))) return;
}

int32_t InterDungeonEndless::GetCurrentDungeon()
{
    constexpr int32_t first = 701;
    const auto tables = TableManager::instance();
    const _TABLE_ZONE* const highest = currentDungeon ? tables->mTableZone.Find(currentDungeon->nDungeonID) : nullptr;
    // After a highest cleared step of 5 this looks for step 6, and without a record for step 1. An
    // empty result means that no further floor is available at the current service step.
    const auto next = tables->Query("dwZoneType = {0} and dwServiceStep <= {1} and dwDungeonStep = {2}",
                                    tables->mTableZone, +eZONETYPE::ZONETYPE_ENDLESS_DUNGEON,
                                    GameData::Inst()->dwServiceStep, highest ? highest->dwDungeonStep + 1 : 1);
    if (!next.empty()) return next.front()->dwID;
    return currentDungeon ? currentDungeon->nDungeonID : first;
}

int32_t InterDungeonEndless::EnableDungeonClear(bool getCurrentDungeon)
{
    if (getCurrentDungeon) GetEndlessDungeonData();
    if (!currentDungeon) return 0;
    const _AURA_DATA* const more = FindActiveAuraByType(user(), eAURA_TYPE::eAURA_TYPE_MAX_OVER_ENDLESS, true);
    // With an aura value of 2 and one sweep done, 1 + 2 - 1 = 2 remain. If the aura ends after
    // three sweeps, 1 + 0 - 3 = -2 becomes 0.
    return std::max(1 + (more ? more->nAuraValue : 0) - currentDungeon->nClearCount, 0);
}
