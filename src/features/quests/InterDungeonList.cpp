/*
 * Decides which dungeon types the player can open, which deserve a badge, and what happens to
 * their windows on entering and leaving. The table `hubKinds` drives this: it links a zone type to
 * its window and unlock condition, and types outside it have neither. Opening checks the unlock
 * condition and then hands over to the window. Leaving starts with a question, stores the
 * follow-up action in `goal`, and ends in CheckDungeonUI(), which compares the old and new zone
 * types and uses `goal` to tell whether the player already has other plans.
 */
#include "features/quests/InterDungeonList.h"

#include "engine/LayoutBuilder.h"
#include "engine/Localization.h"
#include "features/growth/InterMonsterBook.h"
#include "features/quests/DungeonDays.h"
#include "features/quests/InterDungeonBoss.h"
#include "features/quests/InterDungeonCollection.h"
#include "features/quests/InterDungeonEndless.h"
#include "features/quests/InterDungeonNormal.h"
#include "features/quests/InterDungeonSkull.h"
#include "features/quests/QuestManager.h"
#include "features/quests/UIDungeonEnteranceInfo.h"
#include "features/shop/InterShop.h"
#include "features/social/InterChatting.h"
#include "net/protocol/packets/Dungeons.h"
#include "packets/PacketManager.h"
#include "player/CharacterScope.h"
#include "player/Effects.h"
#include "player/GameData.h"
#include "player/Gathering.h"
#include "player/Progress.h"
#include "player/User.h"
#include "tables/rows/ZoneRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/BadgeManager.h"
#include "ui/MessageBox.h"
#include "ui/MessageOffer.h"
#include "ui/NGUIManager.h"
#include "ui/OthersAsk.h"
#include "world/EntityMgr.h"
#include "world/SceneChanger.h"
#include "world/ZoneManager.h"

namespace
{
using enum eZONETYPE;

TEMPLATE("UI/ScriptPrefab/Window/InterDungeonList.prefab", InterDungeonList)

struct HubKind
{
    eZONETYPE type;
    NGType window;
    int32_t contentLimit; // 0: unlocked for all players
};
// Needs one row per type, since kindOf() returns the first match. Types may share a window, as the
// three with DungeonNormal do. The row order is also the order in which CheckDungeon() reports the
// types.
constexpr HubKind hubKinds[] = {
    {ZONETYPE_ENDLESS_DUNGEON, NGType::DungeonEndless, 3}, {ZONETYPE_SCHEDULE_DUNGEON, NGType::DungeonWeek, 5},
    {ZONETYPE_EXP_DUNGEON, NGType::DungeonNormal, 9},      {ZONETYPE_GOLD_DUNGEON, NGType::DungeonNormal, 4},
    {ZONETYPE_ELITE_DUNGEON, NGType::DungeonNormal, 12},   {ZONETYPE_COLLECT_DUNGEON, NGType::DungeonCollection, 0},
    {ZONETYPE_VIP_DUNGEON, NGType::MonsterBook, 0},        {ZONETYPE_BOSS_DUNGEON_NOTIME, NGType::DungeonBoss, 36},
    {ZONETYPE_SKULL_DUNGEON, NGType::SkullDungeon, 0},     {ZONETYPE_BOSS_DUNGEON_TIME, NGType::DungeonBoss, 0},
};

const HubKind* kindOf(eZONETYPE type)
{
    const auto* const found = std::ranges::find(hubKinds, type, &HubKind::type);
    return found == std::end(hubKinds) ? nullptr : found;
}

const _TABLE_ZONE* zoneRow(int32_t zone) { return TableManager::instance()->mTableZone.Find(zone); }

bool hasTicket() { return IsActiveAura(*GameData::Inst()->_UserData, InterDungeonList::huntingTicket); }

bool canEnter(int32_t zone)
{
    const _TABLE_ZONE* const row = zoneRow(zone);
    return row && UIDungeonEnteranceInfo::CanEnter(*row);
}

/// Whether the player's daily limit of herbs or time in `zone` is not yet used up. False for null.
bool isSomeLeft(const _TABLE_ZONE* zone)
{
    if (!zone) return false;
    _USER_DATA& user = *GameData::Inst()->_UserData;
    const auto record = GetDungeonData(user, *zone);
    const bool isCounted = zone->dwZoneType == ZONETYPE_COLLECT_DUNGEON;
    // `nClearTime` holds herbs or time, depending on the zone type, and counts as 0 without a
    // record. With a `dwPlayTime` of 3600, a used time of 3000 leaves some, but 3600 does not.
    return (isCounted ? MostGathered(user, *zone) : zone->dwPlayTime) > (record ? record->nClearTime : 0);
}

void openWindow(eZONETYPE type, NGType window)
{
    // DungeonNormal needs the type because it serves several of them, and MonsterBook has its own
    // entry point for its dungeon part. The other windows open without arguments.
    const auto windows = NGUIManager::instance();
    if (window == NGType::MonsterBook)
        windows->GetUI<InterMonsterBook>(window, true)->OnOpenDungeon();
    else if (window == NGType::DungeonNormal)
        windows->GetUI<InterDungeonNormal>(window, true)->OnOpen(type);
    else
        windows->GetUI(window, true)->OnOpen();
}

Action goal; // action that the player left the last dungeon for

void offerTicket()
{
    constexpr uint32_t question = 552;
    MessageOffer::Ask(TableHelper::GetString(question), [] { InterShop::OnOpenItemShop(); });
}

// Without this, an action of the previous character could still count as the goal of the next one
// in CheckDungeonUI().
ON_CHARACTER_LEFT { goal = {}; }
} // namespace

// ---- Dungeon types

NGType InterDungeonList::GetNGUIType(eZONETYPE type)
{
    const HubKind* const kind = kindOf(type);
    return kind ? kind->window : NGType::None;
}

int32_t InterDungeonList::GetContentLimit(eZONETYPE type)
{
    const HubKind* const kind = kindOf(type);
    return kind ? kind->contentLimit : 0;
}

bool InterDungeonList::CheckDungeonLimit(eZONETYPE type, bool showMessage)
{
    return GameData::CheckContentLimit(GetContentLimit(type), showMessage);
}

bool InterDungeonList::EnableDungeonEnter(eZONETYPE type)
{
    if (!CheckDungeonLimit(type, false)) return false;
    switch (type) {
    // The weekday dungeons are 10 ids apart, starting at 201. If Today() returns 2, the id is 201
    // + 10 * 2 = 221.
    case ZONETYPE_SCHEDULE_DUNGEON: return canEnter(201 + 10 * DungeonDays::Today());
    case ZONETYPE_EXP_DUNGEON: return canEnter(301);
    case ZONETYPE_GOLD_DUNGEON: return canEnter(401);
    case ZONETYPE_COLLECT_DUNGEON: return canEnter(501) && isSomeLeft(zoneRow(501));
    case ZONETYPE_ELITE_DUNGEON: return canEnter(601) && isSomeLeft(zoneRow(601));
    // Passing true also refreshes the shared `InterDungeonEndless::currentDungeon`, so a badge
    // check updates that record as well.
    case ZONETYPE_ENDLESS_DUNGEON: return InterDungeonEndless::EnableDungeonClear(true) > 0;
    case ZONETYPE_VIP_DUNGEON: return hasTicket();
    case ZONETYPE_BOSS_DUNGEON_NOTIME: return InterDungeonBoss::EnableDungeonEnter() > 0;
    // Types such as ZONETYPE_SKULL_DUNGEON end here: they have a row in `hubKinds` and can be
    // opened, but give no badge.
    default: return false;
    }
}

void InterDungeonList::CheckDungeon(const Found& callback)
{
    for (const HubKind& kind : hubKinds)
        if (EnableDungeonEnter(kind.type)) callback(kind.type);
}

BADGE(NGType::DungeonList, InterDungeonList, Repeat)
void InterDungeonList::CheckBadgePath(Callback<void(bool)> actionResult)
{
    actionResult(std::ranges::any_of(hubKinds, EnableDungeonEnter, &HubKind::type));
}

// ---- Entering and leaving

void InterDungeonList::OpenDungeonUI(eZONETYPE type)
{
    // The limit comes first, so a player who lacks the unlock condition gets the message even
    // inside a dungeon. Being in a dungeon alone ends the call silently.
    if (!CheckDungeonLimit(type, true) || GameData::Inst()->isInDungeon()) return;
    const NGType window = GetNGUIType(type);
    if (window == NGType::MonsterBook && !hasTicket()) return offerTicket();
    if (window != NGType::None) openWindow(type, window);
}

void InterDungeonList::CheckDungeonUI()
{
    const auto game = GameData::Inst();
    const eZONETYPE before = game->curZoneType;
    // Until this line `curZoneType` still describes the zone before the change, so `before` must
    // be read first. If the new zone has no row, the type stays as it is and the function ends
    // below.
    if (const _TABLE_ZONE* const zone = zoneRow(game->curZoneID)) game->curZoneType = zone->dwZoneType;
    if (game->curZoneType == before) return;
    // On entering, this is the type of the new zone. On leaving, it is the type of the zone just
    // left, whose window may open again.
    const eZONETYPE dungeon = game->isInDungeon() ? game->curZoneType : before;
    const NGType window = GetNGUIType(dungeon);
    if (window == NGType::None) return;
    const auto own = ownCharacter();
    const bool isOnItsWay =
        own && (own->isTravelling() || own->_currentBehaviour() != EntityMyself::CurrentBehaviour::Normal);
    // `goal` counts only while it is still among the callbacks that wait for the end of loading.
    // An older goal that is no longer queued does not keep the window closed.
    const bool goesOn = isOnItsWay || (goal && std::ranges::count(SceneChanger::Inst()->callbackLoadingDone, goal));
    const auto isOfThisKind = [dungeon](const _TABLE_ZONE& zone) { return zone.dwZoneType == dungeon; };
    if (game->isInDungeon())
        NGUIManager::instance()->GetUI(window, true)->OnClose(false);
    else if (!goesOn && QuestManager::instance()->AwaitingNpc(isOfThisKind) == 0 &&
             InterChatting::Now() != InterChatting::Writes && !DoOthersAsk())
        openWindow(dungeon, window);
}

void InterDungeonList::LoadVisits()
{
    const auto onReply = [](const Held<_PACKET_RESPONSE_DUNGEON_DATA>& reply) {
        // A code below 1 means failure: the old records stay and no window is refreshed.
        if (reply->nReturnCode < 1) return reply->nReturnCode;
        // Must come before the updates below, because the windows read their numbers from these
        // records.
        user().DungeonData = reply->DungeonData;
        const auto windows = NGUIManager::instance();
        if (const auto normal = windows->GetUI<InterDungeonNormal>(NGType::DungeonNormal, false)) normal->UpdateData();
        if (const auto collection = windows->GetUI<InterDungeonCollection>(NGType::DungeonCollection, false))
            collection->UpdateData();
        if (const auto skull = windows->GetUI<InterDungeonSkull>(NGType::SkullDungeon, false)) skull->UpdateData();
        return reply->nReturnCode;
    };
    packets().Send_ReqDungeonData({ownCharacter(), onReply});
}

std::string InterDungeonList::ExitQuestion(eZONETYPE type)
{
    constexpr uint32_t leave = 19, leaveForToday = 352, leaveTown = 169;
    // Answered before the zone lookup, so the town question does not depend on a table row.
    if (type == ZONETYPE_MUNPA_TOWN) return TableHelper::GetString(leaveTown);
    const auto game = GameData::Inst();
    const _TABLE_ZONE* const zone = zoneRow(game->curZoneID);
    if (!zone) return TableHelper::GetString(leave);
    game->curZoneType = zone->dwZoneType;
    if (ZoneManager::Inst()->factionPlayStartTime != DateTime()) return Localization::text("InterDungeonList.LeaveWar");
    const bool isMeasured = type == ZONETYPE_COLLECT_DUNGEON || type == ZONETYPE_ELITE_DUNGEON;
    // The warning applies only to types with a daily limit, once it is used up. With 3600 of 3600
    // spent in a ZONETYPE_ELITE_DUNGEON zone, the text is `leaveForToday`; with 3000 spent, it is
    // `leave`.
    return TableHelper::GetString(isMeasured && !isSomeLeft(zone) ? leaveForToday : leave);
}

void InterDungeonList::ExitDungeonMessageBox(const Action& next)
{
    const auto leave = [next](bool agrees) {
        // Looks up the character when the answer arrives, not when the question is asked, because
        // it may have gone in between.
        const auto own = EntityMgr::instance()->_MyChar;
        if (!own || !agrees) return;
        NGUIManager::instance()->CloseFullMode();
        // Set before ExitDungeon(), so that CheckDungeonUI() can recognise this action after the
        // change of zone and leave the dungeon window closed.
        goal = next;
        own->ExitDungeon(next);
    };
    MessageBox::MessageData data(ExitQuestion(GameData::Inst()->curZoneType), leave, 0, MessageBox::BS_OKCANCEL);
    // Remembers the zone in which the question was asked. The condition becomes true once the
    // player is in another zone, where the question no longer applies.
    data.funcClose = [zone = GameData::Inst()->curZoneID] { return GameData::Inst()->curZoneID != zone; }; // outside
    MessageBox::Set(data);
}
