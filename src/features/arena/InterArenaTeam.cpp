/*
 * Fills the team arena window and decides whether a match can be started. UpdateData loads the
 * panels and ends in CheckEnableArena, which finds today's season by the server's date and asks
 * the server for its schedule. The reply goes to ShowSchedule, which sets the start button and
 * writes the remaining time, the days and the hours. The start button opens the member panel,
 * which shares its place with the invite panel: opening one closes the other.
 */
#include "features/arena/InterArenaTeam.h"

#include "core/StringMng.h"
#include "device/Analytics.h"
#include "engine/LayoutBuilder.h"
#include "net/protocol/packets/Upgrades.h"
#include "packets/PacketManager.h"
#include "player/GameData.h"
#include "tables/rows/ArenaRows.h"
#include "tables/rows/Periods.h"
#include "tables/rows/ZoneRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/UICommon.h"

namespace
{
TEMPLATE("UI/ScriptPrefab/Window/InterArenaTeam.prefab", InterArenaTeam)
}

void InterArenaTeam::created()
{
    NGUIBehaviour::created();
    // Both ranking lists have the same type; this flag sets the league list apart before
    // UpdateData fills them.
    uiArenaTabRankingLeague->league = true;
}

void InterArenaTeam::started()
{
    constexpr uint32_t teamArena = 357;
    uiTitlebar->SetTitle(TableHelper::GetString(teamArena));
}

void InterArenaTeam::OnOpen()
{
    // A player who already has a party sees its members at once.
    uiArenaPopupMember->object()->setActive(ArenaManager::instance()->myArenaParty.has_value());
    uiArenaPopupPartyInvite->object()->setActive(false);
    NGUIBehaviour::OnOpen();
    UpdateData();
    if (ArenaManager::instance()->duelArenaParty) ArenaManager::instance()->CheckArenaParty(); // the match may be over
}

void InterArenaTeam::Rejoined()
{
    // A closed window needs no update here, since OnOpen loads the data anyway.
    if (IsActive()) UpdateData();
}

void InterArenaTeam::UpdateData()
{
    _ARENA_DATA own = ArenaManager::ArenaTeamData();
    // With an id of 0 the starting points are shown. They go into the local copy, not into the
    // stored data.
    if (own.nPlayerID == 0) own.nAccumHonorPoint = ArenaManager::firstPoints;
    uiArenaUserInfo->SetData(own);
    uiArenaTabRankingLeague->SetData();
    uiArenaTabRankingAll->SetData();
    uiArenaTabLogLeague->SetData();
    CheckEnableArena();
}

// ---- Season

void InterArenaTeam::CheckEnableArena()
{
    constexpr uint32_t ofSeason = 637, beforeSeason = 638;
    // Blank the labels and lock the button first: they stay so if no season matches or the server
    // refuses the request.
    for (const auto& label : {labelSeasonType, labelRemainTime, labelSchedule}) label->setText("");
    UICommon::SetEnable(buttonStart, false);

    // Year, month and day form one number with the largest unit first, so comparing numbers
    // compares days. The first and the last day both belong to the season.
    const int32_t today = std::stoi(GameData::Inst()->GetServerDateTimeNow().text("yyyyMMdd"));
    const auto seasons = TableManager::instance()->mTableArena2Season.Values();
    const auto season = std::ranges::find_if(seasons, [today](const _TABLE_ARENA2_SEASON* row) {
        return row->dwStartDay <= today && today <= row->dwEndDay;
    });
    if (season == seasons.end()) return;
    labelSeasonType->setText(TableHelper::GetString((*season)->dwSeasonType == 1 ? ofSeason : beforeSeason));
    // The last day is copied into the callback, because the reply needs it after this method has
    // returned.
    const auto onReply = [this, lastDay = (*season)->dwEndDay](const Held<_PACKET_RESPONSE_TABLE_SCHEDULE>& reply) {
        if (reply->nReturnCode > 0) ShowSchedule(reply->Schedule, lastDay);
        return reply->nReturnCode;
    };
    packets().Send_ReqTableSchedule({this, onReply}, (*season)->dwScheduleID);
}

void InterArenaTeam::ShowSchedule(const _ARENA_SCHEDULE& schedule, int32_t lastDay)
{
    constexpr uint32_t timeLeft = 639, hours = 640, sunday = 641;
    _TABLE_SCHEDULE row;
    row.SetSchedule(schedule);
    UICommon::SetEnable(buttonStart, row.CheckEnable());

    // If the last day cannot be parsed, the remaining time stays blank, but the schedule below is
    // still shown.
    if (const auto day = DateTime::parse(std::to_string(lastDay), "yyyyMMdd")) {
        // Times are written as hours, minutes and seconds in one number. 240000 is no time within
        // the day, so it becomes 235959, the last second of it.
        const DateTime end = *day + sinceMidnight(row.dwendtime >= 240000 ? 235959 : row.dwendtime);
        // Once the end has passed, the difference would be negative; zero is shown instead.
        const TimeSpan left = std::max(end - GameData::Inst()->GetServerDateTimeNow(), TimeSpan());
        labelRemainTime->setText(StringMng::Format(TableHelper::GetString(timeLeft), left.days(), left.hours()));
    }
    std::string days;
    // The names of the days have consecutive text ids from Sunday on: index 0 reads 641, index 1
    // reads 642. The separator is left out before the first name.
    for (uint32_t day = 0; day < schedule.nDays.size(); ++day)
        if (schedule.nDays[day]) days += (days.empty() ? "" : " / ") + TableHelper::GetString(sunday + day);
    // The division keeps the full hours: 213000 gives 21. An end of 240000 is shown as 24 here.
    labelSchedule->setText(
        StringMng::Format(TableHelper::GetString(hours), days, row.dwopentime / 10000, row.dwendtime / 10000));
}

// ---- Party

void InterArenaTeam::UpdateParty()
{
    if (uiArenaPopupMember->object()->isActive()) uiArenaPopupMember->SetData();
    if (uiArenaPopupPartyInvite->object()->isActive()) uiArenaPopupPartyInvite->SetPartyList();
}

void InterArenaTeam::OnClickStart()
{
    Analytics::LogEvent("arena_team_battlestart");
    OnOpenMember();
}

void InterArenaTeam::OnOpenInvite()
{
    Analytics::LogEvent("arena_team_invitelist");
    uiArenaPopupMember->object()->setActive(false);
    uiArenaPopupPartyInvite->object()->setActive(true);
}

void InterArenaTeam::OnOpenMember()
{
    uiArenaPopupPartyInvite->object()->setActive(false);
    uiArenaPopupMember->object()->setActive(true);
}
