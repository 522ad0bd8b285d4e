// Guilds, and their dungeon.

#include "engine/Utf8.h"
#include "features/guild/GuildData.h"
#include "net/protocol/packets/Guild.h"
#include "net/protocol/packets/Manor.h"
#include "server/accounts/Names.h"
#include "server/features/guild/GuildDungeon.h"
#include "server/features/guild/Guilds.h"
#include "server/features/guild/Manors.h"
#include "server/net/Answer.h"
#include "server/player/Periods.h"
#include "server/SharedState.h"
#include "tables/rows/GuildRows.h"

using namespace server;

namespace
{
using enum eMUNPAGRADE;

constexpr int32_t founding = 10004; // shop id

/// Returns the guild's rank by battle power. 0 for a guild with only NPC members.
int32_t rankOf(const GameService& service, const Guild& guild)
{
    if (!guild.hasPlayers()) return 0;
    const int32_t power = guild.power(service);
    return 1 + static_cast<int32_t>(std::ranges::count_if(
                   Guilds::of(service).guilds, [&](const Guild& other) { return other.power(service) > power; }));
}

/// Whether the guild has expelled the player or, as an NPC guild, rejected the player's application within the last day.
bool wasRemoved(Guild& guild, const Player& player)
{
    std::erase_if(guild.removals, [now = player.service.now()](const Guild::Removal& removal) {
        return !goesOn(now, removal.time + TimeSpan::days(1), TimeSpan::days(1));
    });
    return std::ranges::count(guild.removals, player.record.dwPlayerID, &Guild::Removal::player) > 0;
}

/// Whether the player has left the guild at least three times within the last day. Players who join and leave repeatedly would
/// otherwise fill the guild's log.
bool comesAndGoes(const Guild& guild, const Player& player)
{
    constexpr ptrdiff_t often = 3; // in a day
    const auto isLeaving = [&, now = player.service.now()](const Guild::Event& event) {
        return event.player == player.record.dwPlayerID && event.type == +eMUNPA_LOG::MUNPA_LOG_SECEDE &&
               goesOn(now, event.time + TimeSpan::days(1), TimeSpan::days(1));
    };
    return std::ranges::count_if(guild.log, isLeaving) >= often;
}

/// Returns the guild's master or, for an NPC guild, an elder who is online. Null if there is none. Requests to join the guild
/// count as requests to this player: see InvitationGuard.
const Player* leaderOf(GameService& service, const Guild& guild)
{
    if (const Player* const master = service.player(guild.master().player)) return master;
    for (const Player* const each : guild.playing(service))
        if (each->record.MunpaMemberData.eMunpaGrade == eMUNPAGRADE_SENIOR) return each;
    return nullptr;
}

/// Checks a join request with InvitationGuard, the spam protection. If the request is not allowed, throws Refusal with an error
/// about the guild instead of its leader.
void askToJoin(const Player& player, const Player& leader)
{
    try {
        player.service.sharedState->invitationGuard.ask(player, leader);
    } catch (const Refusal&) {
        throw Refusal{ErrorCode::ERROR_MUNPA_JOIN_ALREADY_KICK_OUT};
    }
}

/// Sends a mail about the removal from the guild, if the removed player is offline.
void mailRemovedMember(GameService& service, uint32_t removed, const Guild& guild)
{
    constexpr int32_t tea = 10001, youAreRemoved = 60026;
    Player* const player = service.player(removed);
    if (player && !player->connection)
        player->sendMail({.itemid = tea, .count = 1, .titleid = youAreRemoved, .nickname = guild.name});
}

Munpa summaryOf(const Guild& guild)
{
    return {.munpaid = guild.id,
            .munpaname = guild.name,
            .mark = guild.mark,
            .notice = guild.notice,
            .level = guild.level,
            .exp = guild.exp,
            .point = guild.points,
            .gold = guild.gold,
            .jointype = guild.isOpen,
            .registtime = guild.founded,
            .membercount = guild.memberCount()};
}

MunpaMember rowOf(const GameService& service, const Guild::Member& member)
{
    MunpaMember row{.playerid = member.player,
                    .nickname = nameOf(service, member),
                    .level = member.level,
                    .wclass = member.wclass,
                    .munpagrade = member.grade,
                    .donatepoint = member.points,
                    .donategold = member.gold,
                    .attendtime = member.attended,
                    .rewardcount = member.rewards,
                    .registtime = member.since};
    if (const Character* const character = service.character(member.player)) {
        row.level = character->level;
        row.wclass = character->wclass;
        row.gender = character->gender;
        row.lasttime = lastSeen(service, *character);
        row.online = character->isOnline();
        row.battlepower = static_cast<int32_t>(character->power);
    }
    return row;
}

/// Returns rows for the members and applicants that match `isMeant`. Empty if `guild` is null.
Json membersOf(const GameService& service, const Guild* guild, bool (*isMeant)(const Guild::Member&, DateTime now))
{
    Json rows = Json::array();
    if (guild)
        for (const Guild::Member& member : guild->members)
            if (isMeant(member, service.now())) rows.add(toJson(rowOf(service, member)));
    return rows;
}
} // namespace

// ---- Public data

WEB_ANSWER(munpa)
{
    const Guild& guild = Guilds::of(service).get(request);
    LoadMunpa all;
    static_cast<Munpa&>(all) = summaryOf(guild);
    all.ranking = rankOf(service, guild);
    all.battlepoint = guild.power(service);
    all.munpamaster = nameOf(service, guild.master());
    if (const Manor* const manor = Manors::of(service).find(guild.id)) all.agitlevel = std::to_string(manor->level);
    for (const int32_t id : guild.skills)
        if (const _TABLE_GUILDBOOK* const row = service.tables.mTableGuildBook.Find(id))
            all.munpaskills.push_back(
                {.munpaid = guild.id, .group = row->dwSkillGroup, .skillid = id, .level = row->dwSkillLevel});
    reply = toJson(all);
}

/// Finds guilds by part of the name.
WEB_ANSWER(findmunpas)
{
    const std::string name = lowerCase(trimmed(request["munpaname"].toText()));
    Json rows = Json::array();
    for (const Guild& guild : Guilds::of(service).guilds)
        if (lowerCase(guild.name).find(name) != std::string::npos) rows.add(toJson(summaryOf(guild)));
    reply.set("munpas", rows.size() == 0 ? Json("") : rows);
}

WEB_ANSWER(munpamembers)
{
    const Guild* const guild = Guilds::of(service).find(request);
    reply.set("munpamembers", membersOf(service, guild, [](const auto&, DateTime) { return true; }));
    reply.set("eldersdecide", guild && guild->master().isVillager()); // for clients that show permissions
}
WEB_ANSWER(checkmunpamembers) { reply.set("returncode", Guilds::of(service).get(request).stateOfMembers()); }
WEB_ANSWER(checkmunpalog) { reply.set("returncode", Guilds::of(service).get(request).stateOfLog()); }

// ---- Data for members

WEB_ANSWER(munpaawaitors)
{
    const Guild* const guild = Guilds::of(service).findOwn(service, call, request);
    reply.set("munpamembers",
              membersOf(service, guild, [](const auto& member, DateTime) { return !member.isMember(); }));
    reply.set("eldersdecide", guild && guild->master().isVillager());
}
/// Returns the members who have signed in for the guild's attendance today.
WEB_ANSWER(attendmunpamembers)
{
    const Guild* const guild = Guilds::of(service).findOwn(service, call, request);
    reply.set("munpamembers", membersOf(service, guild, [](const auto& member, DateTime now) {
                  return member.attended.date() == now.date();
              }));
}

// ---- Joining and leaving

ANSWER(_PACKET_CLIENT_SERVER_REGIST_MUNPA, _PACKET_SERVER_CLIENT_REGIST_MUNPA)
{
    Guilds& guilds = Guilds::of(player.service);
    if (player.record.MunpaData.dwMunpaID != 0) throw Refusal{ErrorCode::ERROR_MUNPA_JOIN_ALREADY};
    const std::string name = guilds.newName(player.service, request.szMunpaName.view());
    player.payFor(founding);
    const DateTime now = player.service.now();
    guilds.guilds.push_back(
        {.id = ++guilds.last,
         .name = name,
         .mark = request.szMark.str(),
         .notice = readableLines(request.szNotice.view()),
         .isOpen = request.nJoinType == 1,
         .founded = now,
         .members = {{.player = player.record.dwPlayerID, .grade = eMUNPAGRADE_MASTER, .since = now}}});
    guilds.guilds.back().tell(player, +eMUNPA_LOG::MUNPA_LOG_REGIST);
    showGuild(player);
    reply.dwMunpaID = guilds.last;
    reply.nGold = player.point(ePOINT::GOLD);
    reply.szMunpaName = name;
    reply.szMark = request.szMark;
    reply.szNotice = guilds.guilds.back().notice;
    reply.nJoinType = request.nJoinType;
}

ANSWER(_PACKET_CLIENT_SERVER_REFRESH_MUNPA, _PACKET_SERVER_CLIENT_REFRESH_MUNPA)
{
    if (Membership::of(player).guild.id != request.dwMunpaID) throw Refusal{ErrorCode::ERROR_NOT_MUNPA_MEMBER};
    readGuild(player);
    reply.dwMunpaID = request.dwMunpaID;
    reply.nAgitOpen = Manors::of(player.service).find(request.dwMunpaID) != nullptr;
    reply.MunpaData = player.record.MunpaData;
}

/// Joins an open guild, or applies to a closed one. nJoinType of the reply: 0 joined, 1 applied.
ANSWER(_PACKET_CLIENT_SERVER_JOIN_MUNPA, _PACKET_SERVER_CLIENT_JOIN_MUNPA)
{
    Guild& guild = Guilds::of(player.service).get(request.dwMunpaID);
    if (player.record.MunpaData.dwMunpaID != 0) throw Refusal{ErrorCode::ERROR_MUNPA_JOIN_ALREADY};
    if (wasRemoved(guild, player) || comesAndGoes(guild, player))
        throw Refusal{ErrorCode::ERROR_MUNPA_JOIN_ALREADY_KICK_OUT};
    const Player* const master = player.service.player(guild.master().player);
    if (master) demandReach(player, *master);
    if (guild.memberCount() >= mostMunpaMembers) throw Refusal{ErrorCode::ERROR_MUNPA_JOIN_FULL_MEMBER};
    if (guild.members.size() >= 2 * mostMunpaMembers) throw Refusal{ErrorCode::ERROR_MUNPA_JOIN_FULL_WAIT};
    const Player* const leader = leaderOf(player.service, guild);
    if (leader && !guild.isOpen) askToJoin(player, *leader);
    guild.members.push_back(
        {.player = player.record.dwPlayerID, .grade = eMUNPAGRADE_AWAITER, .since = player.service.now()});
    guild.isOpen ? guild.admit(player) : showGuild(player);
    for (Player* const each : guild.playing(player.service))
        if (!guild.isOpen && guild.find(each->record.dwPlayerID)->grade >= eMUNPAGRADE_MASTER)
            notifyOfRequest(player, *each);
    reply.dwMunpaID = guild.id;
    reply.nJoinType = !guild.isOpen;
    reply.AgitData = player.record.AgitData;
}

ANSWER(_PACKET_CLIENT_SERVER_ALLOW_MUNPA, _PACKET_SERVER_CLIENT_ALLOW_MUNPA)
{
    Guild& guild = Membership::ofLeader(player).guild;
    Guild::Member* const asks = guild.find(request.nMemberID);
    if (!asks || asks->isMember()) throw Refusal{ErrorCode::ERROR_MUNPA_JOIN_ALEADY_CANCLE__USER};
    if (guild.memberCount() >= mostMunpaMembers) throw Refusal{ErrorCode::ERROR_MUNPA_JOIN_FULL_MEMBER};
    guild.admit(*player.service.player(request.nMemberID));
    reply.dwMunpaID = guild.id;
}

/// Removes a member or applicant from the guild, at the request of that player or of a leader. A master cannot leave before
/// appointing another master. In NPC guilds, elders can remove a member only after a long absence of that member, since no
/// master could stop an abuse.
ANSWER(_PACKET_CLIENT_SERVER_KICKOUT_MUNPA, _PACKET_SERVER_CLIENT_KICKOUT_MUNPA)
{
    constexpr int32_t isStillHere = -21036;
    const auto id = static_cast<uint32_t>(request.nMemberID);
    const bool leaves = id == player.record.dwPlayerID;
    const Membership membership = leaves ? Membership::of(player) : Membership::ofLeader(player);
    Guild& guild = membership.guild;
    const Guild::Member* const goes = guild.find(id);
    const bool wasAsked = request.nDroptype == +MunpaDrop::NotLetIn;
    if (!goes) throw Refusal{wasAsked ? ErrorCode::ERROR_MUNPA_JOIN_ALEADY_CANCLE__USER : memberIsGone};
    if (wasAsked && goes->isMember()) throw Refusal{ErrorCode::ERROR_MUNPA_JOIN_NOT_ENSURE};
    if (goes->grade == eMUNPAGRADE_MASTER) // appointed just now
        throw Refusal{leaves ? ErrorCode::ERROR_MUNPA_UNREGIST_USER_IN_GUILD : ErrorCode::ERROR_CHANGED};
    if (!leaves && goes->grade == eMUNPAGRADE_SENIOR) Membership::inMastersPlace(player);
    const Player* const other = player.service.player(id); // null: an NPC
    const bool isOfVillagers = guild.master().isVillager();
    if (!leaves && goes->isMember() && isOfVillagers &&
        !(other && staysAway(player.service, *player.service.character(id))))
        throw Refusal{isStillHere};
    const Player* const leader = goes->isMember() ? nullptr : leaderOf(player.service, guild);
    if (goes->isMember() && leaves) guild.tell(player, +eMUNPA_LOG::MUNPA_LOG_SECEDE);
    if (goes->isMember() && !leaves) {
        guild.tell(player.service, *goes, MunpaLog::RemovedBy, {player.record.szNickName.str()});
        mailRemovedMember(player.service, id, guild);
    }
    if (!leaves && (goes->isMember() || isOfVillagers)) guild.removals.push_back({id, player.service.now()});
    if (leader) player.service.sharedState->invitationGuard.refuse(*other, *leader);
    leaveGuild(player.service, guild, id);
    reply.dwMunpaID = request.dwMunpaID;
    reply.nMemberID = request.nMemberID;
    reply.nDroptype = request.nDroptype;
    reply.szMemberName = request.szMemberName;
}

// ---- Guild dungeon

ANSWER(_PACKET_REQUEST_MUNPA_DUNGEON_INFO, _PACKET_RESPONSE_MUNPA_DUNGEON_INFO)
{
    reply.MunpaDungeon = GuildDungeon::describe(player);
}
