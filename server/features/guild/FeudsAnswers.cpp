// Enemies of guilds, and kills between players.

#include "features/guild/StabData.h"
#include "net/protocol/Constants.h"
#include "net/protocol/packets/Guild.h"
#include "net/protocol/packets/System.h"
#include "server/features/guild/Guilds.h"
#include "server/net/Answer.h"
#include "server/SharedState.h"

#include <algorithm>
#include <ranges>

using namespace server;

namespace
{
constexpr int32_t unexplained = -1; // the client has a text for it

// Direction matters: the player must be the victim and the enemy the killer. Having killed the
// enemy does not count.
bool isDefeatedBy(const Player& player, uint32_t enemy)
{
    return std::ranges::any_of(player.service.sharedState->defeats, [&](const Defeat& defeat) {
        return defeat.killer == enemy && defeat.victim == player.record.dwPlayerID;
    });
}

/// Returns a player's entry on the guild's list of enemies. Throws Refusal if there is none with this `isHunted`.
std::vector<Guild::Wanted>::iterator wantedBy(Guild& guild, uint32_t player, bool isHunted)
{
    const auto wanted = std::ranges::find(guild.wanted, player, &Guild::Wanted::player);
    // The test for the end must come first, since the iterator can't be dereferenced there. A
    // missing entry and one in the other state get the same refusal.
    if (wanted == guild.wanted.end() || wanted->isHunted != isHunted)
        throw Refusal{ErrorCode::ERROR_MUNPA_ALREADY_DONE}; // done by another leader
    return wanted;
}

// Having an entry in the guild is not enough, as the entry itself must also count as a member.
bool isMember(Guild& guild, uint32_t player)
{
    const Guild::Member* const member = guild.find(player);
    return member && member->isMember();
}

void answer(Json& reply, const auto& rows)
{
    Json players = Json::array();
    for (const auto& row : rows) players.add(toJson(row));
    reply.set("returncode", Json::object({{"players", players}}));
}
} // namespace

WEB_ANSWER(munpawantedplayers)
{
    std::vector<StabPlayer> rows;
    for (const Guild::Wanted& wanted : Guilds::of(service).getOwn(service, call, request).wanted) {
        const Character* const character = service.character(wanted.player);
        // One request serves both lists: state 1 selects the players being hunted, another number
        // those whom members have only asked to hunt. Deleted characters are skipped.
        if (!character || wanted.isHunted != (request["state"].toInt() == 1)) continue;
        rows.push_back({.playerid = wanted.player,
                        .nickname = character->name.str(),
                        .munpaname = guildNameOf(service, wanted.player),
                        .wclass = character->wclass,
                        .level = character->level,
                        .battlepower = static_cast<int32_t>(character->power),
                        .count = static_cast<int32_t>(wanted.askedBy.size()),
                        .gender = character->gender});
    }
    answer(reply, rows);
}

// Counts the recorded kills of each guild member. The map groups them by killer, so rows are
// ordered by player id and not by count.
WEB_ANSWER(munpabutcherranking)
{
    Guild& guild = Guilds::of(service).getOwn(service, call, request);
    std::map<uint32_t, StabMember> rows;
    for (const Defeat& defeat : service.sharedState->defeats) {
        const Character *killer = service.character(defeat.killer), *victim = service.character(defeat.victim);
        if (!killer || !victim || !isMember(guild, defeat.killer)) continue;
        StabMember& row = rows[defeat.killer];
        // The new row is built before it is assigned, so `row.count` on the right is still the old
        // count. Victim and time are overwritten by each further defeat, so they belong to the
        // last one in the list.
        row = {killer->name.str(), row.count + 1, victim->name.str(), defeat.time};
    }
    answer(reply, rows | std::views::values);
}

// The reverse of the butcher ranking: here the victim has to be a member, and the rows are the
// killers.
WEB_ANSWER(munpaenemyranking)
{
    Guild& guild = Guilds::of(service).getOwn(service, call, request);
    std::map<uint32_t, StabEnemy> rows;
    for (const Defeat& defeat : service.sharedState->defeats) {
        const Character* const killer = service.character(defeat.killer);
        if (!killer || !isMember(guild, defeat.victim)) continue;
        StabEnemy& row = rows[defeat.killer];
        // Looked up now, so the row shows the killer's present guild, not the one at the time of
        // the kill. Killers without a guild get id 0 and an empty name.
        const Guild* const own = Guilds::of(service).ofPlayer(defeat.killer);
        row = {own ? static_cast<int32_t>(own->id) : 0,
               static_cast<int32_t>(defeat.killer),
               killer->name.str(),
               own ? own->name : "",
               row.count + 1,
               defeat.time};
    }
    answer(reply, rows | std::views::values);
}

// ---- Requests of members, and decisions of leaders

ANSWER(_PACKET_REQUEST_REGIST_MUNPA_WANTED_PLAYER, _PACKET_RESPONSE_REGIST_MUNPA_WANTED_PLAYER)
{
    constexpr size_t most = 50;
    Guild& guild = Membership::ofMember(player).guild;
    const uint32_t own = player.record.dwPlayerID;
    if (isMember(guild, request.dwEnemyID)) throw Refusal{ErrorCode::ERROR_MUNPA_OWN_MEMBER};
    demand(isDefeatedBy(player, request.dwEnemyID));
    auto wanted = std::ranges::find(guild.wanted, request.dwEnemyID, &Guild::Wanted::player);
    if (wanted == guild.wanted.end()) {
        // The limit is on listed players, not on requests. With 50 entries, members can still add
        // their support to an existing one.
        if (guild.wanted.size() >= most) throw Refusal{ErrorCode::ERROR_MAX_MUNPA_WANTED};
        // Inserting may move the vector's storage, so the iterator has to be taken from the result
        // before it is used below.
        wanted = guild.wanted.insert(wanted, {.player = request.dwEnemyID});
    }
    // Each member counts once per enemy, since the web list shows the number of askers. A new
    // entry has no askers yet, so this refusal never leaves an empty entry behind.
    if (std::ranges::count(wanted->askedBy, own)) throw Refusal{ErrorCode::ERROR_MUNPA_JOIN_ALREADY};
    wanted->askedBy.push_back(own);
    reply.dwEnemyID = request.dwEnemyID;
}

ANSWER(_PACKET_REQUEST_ALLOW_MUNPA_WANTED_PLAYER, _PACKET_RESPONSE_ALLOW_MUNPA_WANTED_PLAYER)
{
    Guild& guild = Membership::ofLeader(player).guild;
    const auto wanted = wantedBy(guild, request.dwEnemyID, false);
    const Player& enemy = *player.service.player(request.dwEnemyID);
    // Payment comes before the entry is changed, so if it throws, the request stays open.
    guild.pay(player, Define::REGIST_MUNPA_WANTED_PLAYER_GOLD);
    guild.tell(enemy, +eMUNPA_LOG::MUNPA_LOG_BUTCHAR);
    wanted->isHunted = true;
    reply.dwEnemyID = request.dwEnemyID;
    reply.nMunpaGold = guild.gold;
    showGuild(player.service, guild);
}

ANSWER(_PACKET_REQUEST_UNREGIST_MUNPA_WANTED_PLAYER, _PACKET_RESPONSE_UNREGIST_MUNPA_WANTED_PLAYER)
{
    Guild& guild = Membership::ofLeader(player).guild;
    // Removes only a request that is still open. If another leader has approved it in the
    // meantime, wantedBy() refuses.
    guild.wanted.erase(wantedBy(guild, request.dwEnemyID, false));
    reply.dwEnemyID = request.dwEnemyID;
}

ANSWER(_PACKET_REQUEST_DELETE_MUNPA_WANTED_PLAYER, _PACKET_RESPONSE_DELETE_MUNPA_WANTED_PLAYER)
{
    Guild& guild = Membership::ofLeader(player).guild;
    // Ends a hunt that was approved. The entry goes with all its askers, and the gold paid for it
    // is not returned.
    guild.wanted.erase(wantedBy(guild, request.dwEnemyID, true));
    reply.dwEnemyID = request.dwEnemyID;
}

/// Returns the position of a player whom the guild hunts. Throws Refusal if that player is offline or in a dungeon.
ANSWER(_PACKET_REQUEST_FIND_MUNPA_WANTED_PLAYER, _PACKET_RESPONSE_FIND_MUNPA_WANTED_PLAYER)
{
    // Called for its refusal only: any member may ask, but only about a player whose hunt has been
    // approved.
    wantedBy(Membership::ofMember(player).guild, request.dwEnemyID, true);
    const Player* const enemy = player.service.loaded(request.dwEnemyID);
    // A player can be loaded without being connected, so both are tested.
    if (!enemy || !enemy->connection || enemy->isInDungeon()) throw Refusal{unexplained};
    reply.dwEnemyID = request.dwEnemyID;
    reply.nZoneID = enemy->record.Pos.nZone;
    reply.vPos = enemy->record.Pos.vPos;
    reply.vFace = enemy->record.Pos.vFace;
    // The reply is complete here. It has no channel, so a player on another one is told by a
    // separate notice.
    if (enemy->channel == player.channel) return;
    _PACKET_BROADCAST_NOTICE channel{.nMessageID = 10507}; // not part of the reply
    channel.szParam[0] = enemy->record.szNickName.view();
    channel.szParam[1] = std::to_string(enemy->channel);
    player.send(channel);
}
