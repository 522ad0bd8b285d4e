// The guild war.

#include "features/guild/GuildWarData.h"
#include "net/protocol/packets/Party.h"
#include "net/protocol/packets/Upgrades.h"
#include "server/features/guild/GuildBattle.h"
#include "server/features/guild/GuildWar.h"
#include "server/net/Answer.h"
#include "tables/rows/GuildRows.h"
#include "tables/rows/ZoneRows.h"

using namespace server;

namespace
{
// Totals are counted from the log each time, so there is no separate score to keep in step with
// it. Two victories, one draw and four defeats give 3 * 2 + 1 * 1 = 7 points.
MunpaArenaData recordOf(const Guild& guild)
{
    constexpr int32_t forVictory = 3, forDraw = 1;
    const auto count = [&guild](eGAME_RESULT result) {
        return static_cast<int32_t>(std::ranges::count(guild.war.log, result, &Guild::War::Past::result));
    };
    const int32_t won = count(eGAME_RESULT::eGAME_WIN), drawn = count(eGAME_RESULT::eGAME_DREW);
    return {static_cast<int32_t>(guild.id),    guild.name, guild.mark, won, count(eGAME_RESULT::eGAME_LOSE), drawn,
            forVictory * won + forDraw * drawn};
}
} // namespace

/// Returns the opening days and hours in the requested row of the schedule table.
ANSWER(_PACKET_REQUEST_TABLE_SCHEDULE, _PACKET_RESPONSE_TABLE_SCHEDULE)
{
    // The client chooses the row, which need not be the one for guild wars.
    const _TABLE_SCHEDULE& row = found(player.service.tables.mTableSchedule.Find(request.nTablelID));
    // The days start with Sunday, as in GuildWar. For the row of the guild war, GuildWar takes
    // nOpenTime2 as the start of sign-up, nOpenTime as its end, and nOpenTime1 as the start of the
    // fights.
    reply.Schedule = {.nID = row.dwID,
                      .nZoneID = row.dwzoneID,
                      .nDays = {row.dwSunday, row.dwMonday, row.dwTuesday, row.dwWednesday, row.dwThursday,
                                row.dwFriday, row.dwSaturday},
                      .nOpenTime = row.dwopentime,
                      .nCloseTime = row.dwendtime,
                      .nOpenTime1 = row.dwopendaytime1,
                      .nCloseTime1 = row.dwendtime1,
                      .nOpenTime2 = row.dwopendaytime2,
                      .nCloseTime2 = row.dwendtime2};
}

// Needs no membership check: a player without a guild gets the empty state instead of a refusal.
ANSWER(_PACKET_REQUEST_MUNPA_ARENA, _PACKET_RESPONSE_MUNPA_ARENA) { reply.MunpaArena = GuildWar::stateFor(player); }

ANSWER(_PACKET_REQUEST_RECEIPT_MUNPA_ARENA, _PACKET_RESPONSE_RECEIPT_MUNPA_ARENA)
{
    // Sets nothing in the reply. The new state reaches the leader through the broadcast that
    // signUp() sends to the guild's members in the game. A second sign-up on the same day succeeds
    // without another broadcast.
    GuildWar::signUp(player.service, Membership::ofLeader(player).guild);
}

ANSWER(_PACKET_REQUEST_MUNPA_ARENA_RECEIPT_CANCEL, _PACKET_RESPONSE_MUNPA_ARENA_RECEIPT_CANCEL)
{
    // As with the sign-up, the members learn of it by broadcast, here with the empty state.
    GuildWar::withdraw(player.service, Membership::ofLeader(player).guild);
}

// ---- Battle

ANSWER(_PACKET_REQUEST_MUNPA_ARENA_BATTLE_INFO, _PACKET_RESPONSE_MUNPA_ARENA_BATTLE_INFO)
{
    GuildBattle::of(player).describe(reply);
}

ANSWER(_PACKET_REQUEST_MUNPA_ARENA_SHOP_INFO, _PACKET_RESPONSE_MUNPA_ARENA_SHOP_INFO)
{
    GuildBattle& battle = GuildBattle::of(player);
    // Buys before the points are read, so that the reply shows what is left after the purchase. An
    // unknown shop id is refused by found() before the battle changes.
    battle.buy(player, found(player.service.tables.mTableGuildWar.Find(request.nShopID)));
    reply.nMunpaPoint = battle.points(player.record.nClassify);
    reply.nArenaPoint = battle.fighter(player).points;
}

// ---- Public data

/// Returns the guild's total results in guild wars. Null if there are none.
WEB_ANSWER(munpaarenapoint)
{
    const Guild& guild = Guilds::of(service).get(request);
    // A guild without past wars gets null, while the ranking below returns an empty array if there
    // are no results.
    if (guild.war.log.empty()) return reply.set("data", Json());
    Json rows = Json::array();
    // The single record is still wrapped in an array, the same form as in the ranking.
    rows.add(toJson(recordOf(guild)));
    reply.set("data", rows);
}

WEB_ANSWER(munpaarenaranking)
{
    std::vector<MunpaArenaData> records;
    // Guilds that have not finished a war are left out instead of being listed with 0 points.
    for (const Guild& guild : Guilds::of(service).guilds)
        if (!guild.war.log.empty()) records.push_back(recordOf(guild));
    // Sorts by points from high to low. Guilds with equal points keep the order of the guild list,
    // so the ranking does not change between requests without a reason.
    std::ranges::stable_sort(records, std::greater(), &MunpaArenaData::point);
    Json rows = Json::array();
    for (const MunpaArenaData& record : records) rows.add(toJson(record));
    reply.set("data", rows);
}

/// Returns the results of the guild's past wars, the latest first.
WEB_ANSWER(munpaarenalog)
{
    const Guild& guild = Guilds::of(service).get(request);
    Json rows = Json::array();
    // ended() appends to the log, so reading it backwards gives the latest war first. The day is
    // sent as one number, yyyymmdd: month 3 and day 9 give 3 * 100 + 9 = 309, the last four digits
    // being 0309.
    for (auto past = guild.war.log.rbegin(); past != guild.war.log.rend(); ++past)
        rows.add(toJson(
            MunpaArenaLogData{static_cast<int32_t>(guild.id), static_cast<int32_t>(past->opponent), past->name,
                              past->day.year() * 10000 + past->day.month() * 100 + past->day.day(), +past->result}));
    reply.set("data", rows);
}
