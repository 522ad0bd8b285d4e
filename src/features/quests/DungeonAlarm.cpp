/*
 * Shows the remaining time, counts or waves of the current dungeon and opens a dialog when it
 * ends. SetDungeonInfo() derives `type` from the zone, and `type` then decides which widgets are
 * visible and which updates have an effect. Updates come through the two UpdateDungeonPlay()
 * methods, and for the VIP timer through updated(). ShowGuildDungeon() also keeps the remaining
 * times that TimeOut() compares later.
 */
#include "features/quests/DungeonAlarm.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "engine/Log.h"
#include "features/guild/FactionAlarm.h"
#include "features/guild/MunpaArenaAlarm.h"
#include "features/guild/UIGuildDungeon.h"
#include "features/quests/InterDungeonList.h"
#include "hud/InterRevive.h"
#include "net/protocol/packets/World.h"
#include "player/Dates.h"
#include "player/Effects.h"
#include "player/GameData.h"
#include "player/Gathering.h"
#include "player/Progress.h"
#include "player/User.h"
#include "tables/rows/GuildRows.h"
#include "tables/rows/ZoneRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/InterMessage.h"
#include "ui/Interruptions.h"
#include "ui/NGUIManager.h"
#include "ui/UICommon.h"
#include "ui/Windows.h"
#include "world/EntityMgr.h"

LAYOUT_COMPILED_HERE(DungeonAlarm)

namespace
{
using enum InterRevive::Kind;

const _TABLE_ZONE* zoneOf(int32_t id) { return TableManager::instance()->mTableZone.Find(id); }

// Chooses the display for a zone. For the first group, the play time decides whether a timer joins
// the monster counter: 600 gives TIMERnCOUNTER, 0 gives MONSTERCOUNTER. Zone types not listed get
// a plain timer if they have a play time, otherwise nothing.
DungeonAlarm::eTYPE kindOf(const _TABLE_ZONE& zone)
{
    using enum eZONETYPE;
    using enum DungeonAlarm::eTYPE;
    switch (zone.dwZoneType) {
    case ZONETYPE_SCHEDULE_DUNGEON:
    case ZONETYPE_EXP_DUNGEON:
    case ZONETYPE_ENDLESS_DUNGEON:
    case ZONETYPE_PARTY_DUNGEON:
    case ZONETYPE_PARTY_RAID_DUNGEON:
    case ZONETYPE_BOSS_DUNGEON_TIME: return zone.dwPlayTime != 0 ? TIMERnCOUNTER : MONSTERCOUNTER;
    case ZONETYPE_COLLECT_DUNGEON: return COUNTER;
    case ZONETYPE_MUNPA_TOWN: return AGITTIMER;
    case ZONETYPE_PARTY_OFFENCE_DUNGEON: return WAVEINFO;
    case ZONETYPE_FACTION_DUNGEON: return Faction;
    case ZONETYPE_MUNPA_BATTLE: return TIMER;
    case ZONETYPE_MUNPA_DUNGEON: return GUILDTIMER;
    case ZONETYPE_VIP_DUNGEON: return VIPTIMER;
    case ZONETYPE_SKULL_DUNGEON: return SCHEDULETIMER;
    default: return zone.dwPlayTime != 0 ? TIMER : NONE;
    }
}

void askToLeave(InterRevive::Kind ending, const std::string& message, float seconds)
{
    const auto window = NGUIManager::instance()->GetUI<InterRevive>(NGType::Revive, true);
    if (window) window->OnOpen(ending, message, seconds);
}
} // namespace

void DungeonAlarm::UIDungeonAlarm::SetActive(bool shows) const
{
    if (goAlarm) goAlarm->setActive(shows);
}

void DungeonAlarm::UIDungeonCollectCount::SetCount(int32_t count) const
{
    constexpr uint32_t timesLeft = 267;
    // A count below zero is shown as 0, for example when 7 of 5 have been used.
    labelCount->setText(StringMng::Format(text(timesLeft), std::max(count, 0)));
}

void DungeonAlarm::UIDungeonMonsterCounter::SetMonster(int32_t count) const
{
    constexpr uint32_t monsters = 390;
    labelMonster->setText(StringMng::Format(text(monsters), count));
}

Ref<DungeonAlarm> DungeonAlarm::Get() { return partOf<DungeonAlarm>(NGType::MiniMap); }

// ---- Visible widgets

void DungeonAlarm::SetType(eTYPE kind)
{
    using enum eTYPE;
    type = kind;
    const auto isOneOf = [kind](std::initializer_list<eTYPE> kinds) {
        return std::ranges::find(kinds, kind) != kinds.end();
    };
    // A kind may need several widgets: TIMERnCOUNTER shows the timer here and the monster counter
    // below. AGITTIMER is not in the list, because UpdateDungeonPlay() shows its timer only while
    // time remains.
    UICommon::Show(uiDungeonTimer, isOneOf({TIMER, GUILDTIMER, Faction, VIPTIMER, TIMERnCOUNTER, SCHEDULETIMER}));
    UICommon::Show(uiDungeonOpenTimer, isOneOf({GUILDTIMER, SCHEDULETIMER}));
    UICommon::Show(uiDungeonWaveInfo, kind == WAVEINFO);
    // Hidden for every kind, so that the grade of an earlier dungeon disappears. SetGrade() shows
    // it again.
    UICommon::Show(uiDungeonGrade, false);
    uiDungeonCollectCount.SetActive(kind == COUNTER);
    uiDungeonMonsterCounter.SetActive(isOneOf({MONSTERCOUNTER, TIMERnCOUNTER}));
}

void DungeonAlarm::HideTimes()
{
    // SetType(NONE) hides the widgets but also overwrites `type`, by which the update methods
    // choose what to do.
    const eTYPE kind = type;
    SetType(eTYPE::NONE);
    type = kind; // the next time update shows the timer again
}

void DungeonAlarm::SetGrade(int32_t grade)
{
    UICommon::Show(uiDungeonGrade, true);
    uiDungeonGrade->SetGrade(grade);
}

void DungeonAlarm::SetDungeonInfo()
{
    const auto game = GameData::Inst();
    const _TABLE_ZONE* const zone = zoneOf(game->curZoneID);
    // Inside a dungeon without a table row, the display stays as it is. Outside, the zone may be
    // null, because kindOf() is not called then.
    if (game->isInDungeon() && !zone) return;
    dungeonData = nullptr;
    SetType(game->isInDungeon() ? kindOf(*zone) : eTYPE::NONE);
    if (type == eTYPE::NONE) return;
    // The zone is not null here: a type other than NONE is set only inside a dungeon, where the
    // row was checked above.
    dungeonData = GetDungeonData(user(), *zone);
    uiDungeonWaveInfo->Reset();
    uiDungeonMonsterCounter.labelMonster->setText("");
    if (zone->dwZoneType == eZONETYPE::ZONETYPE_MUNPA_BATTLE) {
        // The time limit of this zone type comes from MunpaArenaAlarm, which ShowProgress() does
        // not ask.
        UpdateDungeonPlay(0);
        if (const auto war = MunpaArenaAlarm::Get()) war->CheckArenaStart();
    } else if (type == eTYPE::Faction) {
        UpdateDungeonPlay(0);
    } else {
        // Without a record nothing has been used yet, so the full time or count appears.
        ShowProgress(*zone, dungeonData ? dungeonData->nClearTime : 0);
    }
}

void DungeonAlarm::ShowProgress(const _TABLE_ZONE& zone, int32_t used)
{
    // `used` is a time for the timers but a number of gathered things for COUNTER. With a play
    // time of 600 and 150 used, the timer shows 450. Kinds not listed here ignore the value.
    switch (type) {
    case eTYPE::TIMER:
    case eTYPE::TIMERnCOUNTER: return uiDungeonTimer->SetTime(zone.dwPlayTime - used);
    case eTYPE::COUNTER: return uiDungeonCollectCount.SetCount(MostGathered(user(), zone) - used);
    case eTYPE::GUILDTIMER: return ShowGuildDungeon(used);
    case eTYPE::SCHEDULETIMER: {
        uiDungeonTimer->SetTime(zone.dwPlayTime - used);
        TimeSpan untilClosing;
        const _TABLE_SCHEDULE* const hours = TableManager::instance()->mTableSchedule.Find(zone.dwScheduleId);
        // CheckEnable() fills in untilClosing, which is used only if the schedule is open.
        if (hours && hours->CheckEnable(untilClosing)) uiDungeonOpenTimer->SetTime(untilClosing);
        return;
    }
    default: return;
    }
}

void DungeonAlarm::ShowGuildDungeon(int32_t used)
{
    if (const auto* const row = TableManager::instance()->mTableGuildDungeon.Find(1)) {
        // The table holds minutes and `used` is in seconds: 30 * 60 - 200 leaves 1600. The result
        // is kept for TimeOut().
        remainPlayTime = row->dwPlayTime_01 * 60 - used;
        uiDungeonTimer->SetTime(remainPlayTime);
    }
    // Both values are seconds since midnight. If nOpenClock were 79200 (22:00), 21:30 would be
    // 77400 and 1800 seconds would remain.
    const double now = GameData::Inst()->GetServerDateTimeNow().timeOfDay().totalSeconds();
    remainOpenTime = static_cast<int32_t>(UIGuildDungeon::nOpenClock - now);
    uiDungeonOpenTimer->SetTime(remainOpenTime);
}

// ---- Time updates

void DungeonAlarm::updated()
{
    if (type != eTYPE::VIPTIMER) return;
    TimeSpan left;
    // The permit can run out during the stay, so each call asks again and hides the timer once it
    // is gone.
    const bool hasPermit = IsActiveAura(user(), InterDungeonList::huntingTicket, left);
    UICommon::Show(uiDungeonTimer, hasPermit);
    if (hasPermit) uiDungeonTimer->SetTime(left);
}

void DungeonAlarm::UpdateDungeonPlay(int32_t playTime)
{
    if (type == eTYPE::TIMER) {
        const auto war = MunpaArenaAlarm::Get();
        const _TABLE_ZONE* const zone = zoneOf(GameData::Inst()->curZoneID);
        const bool isOfGuilds = GameData::Inst()->curZoneType == eZONETYPE::ZONETYPE_MUNPA_BATTLE;
        // A guild battle takes its limit from the alarm, other zones from their table row. If the
        // source is lacking, the limit is 0. A limit of 300 and a play time of 120 show 180.
        const int32_t limit = isOfGuilds ? (war ? war->Time() : 0) : (zone ? zone->dwPlayTime : 0);
        uiDungeonTimer->SetTime(limit - playTime);
    } else if (type == eTYPE::AGITTIMER) {
        const _DATETIME& fire = user().AgitData.FireDateTime;
        UICommon::Show(uiDungeonTimer, IsRemainTime(fire));
        uiDungeonTimer->SetTime(static_cast<int32_t>(RemainTime(fire).totalSeconds()));
    } else if (type == eTYPE::Faction) {
        const auto war = FactionAlarm::Get();
        UICommon::Show(uiDungeonTimer, true);
        uiDungeonTimer->SetTime(war ? war->totalSeconds() : 0);
    }
}

void DungeonAlarm::UpdateDungeonPlay(const Held<_PACKET_BROADCAST_DUNGEON_PLAY>& packet)
{
    using enum eZONETYPE;
    const _TABLE_ZONE* const zone = zoneOf(packet->nDungeonID);
    // Type NONE means that SetDungeonInfo() has chosen no display, so the broadcast is ignored,
    // and so is one for an unknown zone.
    if (type == eTYPE::NONE || !zone) return;
    const eZONETYPE kind = zone->dwZoneType;
    // Only these zone types keep the broadcast progress in the user's record; the others just
    // display it.
    if (kind == ZONETYPE_COLLECT_DUNGEON || kind == ZONETYPE_ELITE_DUNGEON || kind == ZONETYPE_MUNPA_DUNGEON)
        Store(*zone, *packet);
    if (kind == ZONETYPE_ELITE_DUNGEON) CheckEliteTime(zone->dwPlayTime - packet->nPlayTime);
    ShowProgress(*zone, packet->nPlayTime);
    uiDungeonMonsterCounter.SetMonster(packet->nNPCCount);
}

void DungeonAlarm::Store(const _TABLE_ZONE& zone, const _PACKET_BROADCAST_DUNGEON_PLAY& packet)
{
    if (!dungeonData) dungeonData = GetDungeonData(user(), zone); // the record may have arrived since
    if (!dungeonData) {
        auto& records = user().DungeonData;
        // An entry with dungeon ID 0 is free. If there is none, the progress is not stored.
        const auto free = std::ranges::find(records, 0, &_DUNGEON_DATA::nDungeonID);
        if (free == records.end()) return;
        dungeonData = records.held(static_cast<size_t>(free - records.begin()));
        dungeonData->nDungeonID = packet.nDungeonID;
    }
    dungeonData->nClearCount = packet.nClearCount;
    dungeonData->nClearTime = packet.nPlayTime;
}

/// Warns before the time of an elite dungeon is up, and then leaves the dungeon: the server does not end it.
void DungeonAlarm::CheckEliteTime(int32_t left)
{
    constexpr uint32_t secondsLeft = 394;
    const auto own = EntityMgr::instance()->_MyChar;
    if (left <= 0) {
        // While a zone change is under way, further broadcasts with no time left do not ask to
        // leave again.
        if (own && !GameData::Inst()->isZoneChanging) own->ExitDungeon({});
    } else if (left < 6 || (left <= 30 && left % 5 == 0)) {
        // Appears at 30, 25, 20, 15 and 10 seconds and then at each of the last five. At 12, for
        // example, neither test holds.
        InterMessage::Set(StringMng::Format(text(secondsLeft), left));
    }
}

// ---- End of the dungeon

void DungeonAlarm::TimeOut(const Held<_PACKET_BROADCAST_DUNGEON_TIMEOUT>& packet)
{
    using enum eZONETYPE;
    const _TABLE_ZONE* const zone = zoneOf(packet->nDungeonID);
    const int32_t shared = zone && zone->dw_Group != 0 ? zone->dw_Group : packet->nDungeonID; // all difficulties
    // A mismatch is only logged; the records are still updated from the packet. A zone 105 in
    // group 101 is compared as 101.
    if (dungeonData && dungeonData->nDungeonID != shared)
        Log::error(StringMng::Format("Dungeon ID is not match => dungeonData.nDungeonID = {0}, packet.nDungeonID = {1}",
                                     dungeonData->nDungeonID, packet->nDungeonID));
    // Must come before the cases below, because the skull dungeon reads its used time from the
    // updated record.
    UpdateDungeonData(user(), packet->DungeonData);

    const eZONETYPE kind = GameData::Inst()->curZoneType;
    // Compares the times from the last ShowGuildDungeon(). With 300 seconds until closing and 900
    // of play time, the closing ended the visit, so play time is left over.
    if (kind == ZONETYPE_MUNPA_DUNGEON)
        return askToLeave(remainOpenTime < remainPlayTime ? SomeTimeLeft : NoTimeLeft, "", 0);
    if (kind == ZONETYPE_BOSS_DUNGEON_TIME) return askToLeave(SomeTimeLeft, "", 0);
    if (kind == ZONETYPE_SKULL_DUNGEON) {
        constexpr float thenOut = 10;
        if (!zone) return;
        const auto record = GetDungeonData(user(), *zone);
        // A play time of 3600 with 3000 used leaves 600 and gives SomeTimeLeft; with 3600 used it
        // is 0 and gives NoTimeLeft. Without a record the whole time counts as left.
        const int32_t left = zone->dwPlayTime - (record ? record->nClearTime : 0);
        return askToLeave(left < 1 ? NoTimeLeft : SomeTimeLeft, "", thenOut);
    }
    constexpr uint32_t timeIsUp = 52, gateHasFallen = 298;
    const bool isDefence = TableHelper::GetZoneType(packet->nDungeonID) == ZONETYPE_PARTY_DEFENCE_DUNGEON;
    const std::string message = text(isDefence ? gateHasFallen : timeIsUp);
    // The lambda owns a copy of the message, so it does not depend on this method still running
    // when the dialog opens.
    NGUIManager::instance()->SafeOpen({zoneScope(), [message] { askToLeave(TimeOver, message, 0); }});
}

void DungeonAlarm::DungeonClear(int32_t zoneID)
{
    // The name is copied into the lambda for the same reason as in TimeOut(). An unknown zone
    // opens no dialog.
    if (const _TABLE_ZONE* const zone = zoneOf(zoneID))
        NGUIManager::instance()->SafeOpen({zoneScope(), [name = zone->ZoneName()] { askToLeave(Cleared, name, 0); }});
}
