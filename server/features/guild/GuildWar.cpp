/*
 * Runs a guild war from sign-up to result. The state that clients see is not stored as such:
 * stateOf() derives it from the fields of Guild::war and the clock. A guild counts as signed up
 * while war.day is today, and as unmatched while war.opponent is 0. On a day of war, sign-up runs
 * from dwopendaytime2 to dwopentime, then update() pairs the guilds, and the fights start at
 * dwopendaytime1. ended() marks the war as over and adds the result to the log of each side.
 */
#include "server/features/guild/GuildWar.h"

#include "net/protocol/packets/Party.h"
#include "server/GameService.h"
#include "tables/rows/ZoneRows.h"

#include <algorithm>

namespace server
{
namespace
{
using enum eMUNPA_ARENA;

/// Returns the time as hhmmss.
int32_t clockOf(DateTime now) { return now.hour() * 10000 + now.minute() * 100 + now.second(); }

// The array starts with Sunday to match dayOfWeek(), which returns 0 for it. A column other than 0
// marks a day of war.
bool isDayOfWar(const _TABLE_SCHEDULE& hours, DateTime now)
{
    const int32_t days[] = {hours.dwSunday,   hours.dwMonday, hours.dwTuesday, hours.dwWednesday,
                            hours.dwThursday, hours.dwFriday, hours.dwSaturday};
    return days[now.dayOfWeek()] != 0;
}

void tell(GameService& service, const Guild& guild, _MUNPA_ARENA state)
{
    for (Player* const member : guild.playing(service))
        member->send(_PACKET_BROADCAST_MUNPA_ARENA{.MunpaArena = state});
}
} // namespace

const _TABLE_SCHEDULE& GuildWar::hours(GameService& service)
{
    // update() and tellState() look for this row themselves first, so that content without guild
    // wars makes them return quietly instead of throwing.
    const _TABLE_SCHEDULE* const row = service.tables.mTableSchedule.Find(schedule);
    if (!row) throw Refusal{ErrorCode::ERROR_TABLE};
    return *row;
}

_MUNPA_ARENA GuildWar::stateOf(GameService& service, const Guild& guild)
{
    const _TABLE_SCHEDULE& hours = GuildWar::hours(service);
    const DateTime now = service.now();
    const int32_t clock = clockOf(now);
    const Guild::War& war = guild.war;
    const auto opponent = static_cast<int32_t>(war.opponent);
    // An old sign-up needs no cleaning up: once the date changes, the other fields are ignored.
    if (war.day != now.date()) return {};
    // After dwopentime, a guild without an opponent is no longer signing up, and has nothing to
    // show until findOpponents() has dealt with it.
    if (opponent == 0) return {.eMunpaArena = clock < hours.dwopentime ? eMUNPA_ARENA_RECEIPT : eMUNPA_ARENA_NONE};
    if (war.isOver) return {eMUNPA_ARENA_CLOSE, opponent};
    // If dwopendaytime1 is 210000, the state is still MATCH at 205959 and becomes START at 210000.
    return {clock < hours.dwopendaytime1 ? eMUNPA_ARENA_MATCH : eMUNPA_ARENA_START, opponent};
}

_MUNPA_ARENA GuildWar::stateFor(const Player& player)
{
    // An entry as an applicant does not end the search, so a player who has applied to one guild
    // and belongs to another gets the state of the latter.
    for (Guild& guild : Guilds::of(player.service).guilds)
        if (const auto* const own = guild.find(player.record.dwPlayerID); own && own->isMember())
            return stateOf(player.service, guild);
    return {};
}

void GuildWar::tellState(Player& player)
{
    if (player.service.tables.mTableSchedule.Find(schedule)) // no guild wars without a schedule
        player.send(_PACKET_BROADCAST_MUNPA_ARENA{.MunpaArena = stateFor(player)});
}

// ---- Sign-up and matchmaking

void GuildWar::signUp(GameService& service, Guild& guild)
{
    const _TABLE_SCHEDULE& hours = GuildWar::hours(service);
    const DateTime now = service.now();
    const int32_t clock = clockOf(now);
    // The start is included and the end is not. With hours from 200000 to 203000, a guild can sign
    // up at 200000 and at 202959, but not at 203000.
    if (!isDayOfWar(hours, now) || clock < hours.dwopendaytime2 || clock >= hours.dwopentime)
        throw Refusal{ErrorCode::ERROR_NOT_PLAYSTATE};
    // update() calls this again and again for guilds with `isAlwaysIn`. Without this line, their
    // members would be notified on each call.
    if (guild.war.day == now.date()) return;
    guild.war.day = now.date();
    guild.war.opponent = 0;
    guild.war.side = guild.war.battle = 0;
    guild.war.isOver = false;
    tell(service, guild, stateOf(service, guild));
}

void GuildWar::withdraw(GameService& service, Guild& guild)
{
    constexpr int32_t alwaysFights = -21041;
    // RECEIPT means signed up today, without an opponent, and before dwopentime. Withdrawing
    // therefore cannot leave a matched guild without its opponent.
    if (stateOf(service, guild).eMunpaArena != eMUNPA_ARENA_RECEIPT) throw Refusal{ErrorCode::ERROR_CHANGED};
    // The next update() would sign such a guild up again.
    if (guild.war.isAlwaysIn) throw Refusal{alwaysFights};
    // Clearing the day is enough, because the other fields count only if the day is today.
    guild.war.day = {};
    tell(service, guild, {});
}

void GuildWar::update(GameService& service)
{
    if (!service.tables.mTableSchedule.Find(schedule)) return; // the host's content has no guild wars
    const _TABLE_SCHEDULE& hours = GuildWar::hours(service);
    const DateTime now = service.now();
    const int32_t clock = clockOf(now);
    if (!isDayOfWar(hours, now) || clock < hours.dwopendaytime2) return;
    if (clock < hours.dwopentime) {
        for (Guild& guild : Guilds::of(service).guilds)
            if (guild.war.isAlwaysIn) signUp(service, guild);
        return;
    }
    // Pairs are normally formed in the first call after sign-up closes. Later calls find no
    // waiting guilds and change nothing.
    findOpponents(service);
    for (Guild& guild : Guilds::of(service).guilds) {
        if (guild.war.day != now.date() || guild.war.opponent == 0) continue;
        if (!guild.war.isOver) service.zone(hours.dwzoneID, guild.war.battle); // updated even without players
        const eMUNPA_ARENA state = stateOf(service, guild).eMunpaArena;
        // Stores the new state and compares it with the previous one, so members hear of each
        // change once, such as from MATCH to START.
        if (std::exchange(guild.war.told, state) != state) tell(service, guild, stateOf(service, guild));
    }
}

/// Matches the signed-up guilds in pairs. Guilds with `isAlwaysIn` come last. Cancels the sign-up of a guild that finds no
/// opponent. Once the fights have begun, matches no more guilds, and cancels the sign-ups of all unmatched ones.
void GuildWar::findOpponents(GameService& service)
{
    const DateTime today = service.now().date();
    std::vector<Guild*> waiting;
    int32_t battles = 0;
    for (Guild& guild : Guilds::of(service).guilds) {
        if (guild.war.day != today) continue;
        // New pairs continue after the highest number already used today, so that two pairs do not
        // share a battle.
        battles = std::max(battles, guild.war.battle);
        if (guild.war.opponent == 0) waiting.push_back(&guild);
    }
    // Guilds that signed up themselves are paired first. Of A and B, which did, and C, which is
    // always in, A meets B and C is left over. The order within both groups stays the same.
    std::ranges::stable_partition(waiting, [](const Guild* guild) { return !guild->war.isAlwaysIn; });
    const bool isLate = clockOf(service.now()) >= hours(service).dwopendaytime1;
    for (size_t i = 0; i < waiting.size(); i += 2) {
        if (isLate || i + 1 == waiting.size()) {
            // Covers both guilds of a late pair, or the single one at the end of an odd list,
            // where i + 2 would lie beyond the end.
            for (size_t left = i; left < std::min(i + 2, waiting.size()); ++left) {
                waiting[left]->war.day = {};
                waiting[left]->tell(service, +eMUNPA_LOG::MUNPA_LOG_MUNPAARENA_MATCH_FAIL);
                tell(service, *waiting[left], {.eMunpaArena = eMUNPA_ARENA_MATCH_FAIL});
                // The failure is only a message. This second one brings clients to the empty
                // state, which stateOf() returns now that the day is cleared.
                tell(service, *waiting[left], {});
            }
            continue;
        }
        ++battles;
        for (const size_t side : {0, 1}) {
            Guild::War& war = waiting[i + side]->war;
            // Side 0 gets the guild at i + 1 and side 1 the one at i, so each is the other's
            // opponent.
            war.opponent = waiting[i + 1 - side]->id;
            // Sides are saved as 1 and 2, because ended() takes 0 as a draw.
            war.side = static_cast<int32_t>(side) + 1;
            war.battle = battles;
            waiting[i + side]->tell(service, +eMUNPA_LOG::MUNPA_LOG_MUNPAARENA_MATCH_SUCCESS);
        }
    }
}

// ---- Battle

BattlePlace GuildWar::placeOf(const Player& player)
{
    const Guild& guild = Membership::ofMember(player).guild;
    // MATCH implies that findOpponents() has set the side and the battle, so both are valid here.
    if (stateOf(player.service, guild).eMunpaArena != eMUNPA_ARENA_MATCH) throw Refusal{ErrorCode::ERROR_INVALID_ZONE};
    return {guild.war.side, guild.war.battle};
}

void GuildWar::ended(GameService& service, const Zone& battle, int32_t winner)
{
    Guilds& guilds = Guilds::of(service);
    const DateTime today = service.now().date();
    for (Guild& guild : guilds.guilds) {
        Guild::War& war = guild.war;
        // The battle is recognised by its address: the zone with the guild's battle number has to
        // be the one that ended. Both guilds of a pair have the same number, so the loop finds
        // both. `isOver` keeps a repeated call from logging the result twice.
        if (war.day != today || war.opponent == 0 || war.isOver || &service.zone(battle.id, war.battle) != &battle)
            continue;
        war.isOver = true;
        // If side 2 wins, the guild with side 1 gets a defeat and the guild with side 2 a victory.
        const eGAME_RESULT result = winner == 0          ? eGAME_RESULT::eGAME_DREW
                                    : winner == war.side ? eGAME_RESULT::eGAME_WIN
                                                         : eGAME_RESULT::eGAME_LOSE;
        const Guild* const opponent = guilds.find(war.opponent);
        // Stores the opponent's name along with its id, so the log can still show it if that guild
        // no longer exists later.
        war.log.push_back({war.opponent, opponent ? opponent->name : "", today, result});
    }
}
} // namespace server
