// Those who fight together.

#include "net/protocol/packets/Party.h"
#include "net/protocol/packets/Dungeons.h"
#include "server/Answer.h"
#include "server/Dungeons.h"
#include "server/PartyDungeons.h"

using namespace server;

/// Whoever wants to go to a dungeon has to be let in there.
static void checkGoal(Player& player, int32_t zone)
{
    const _TABLE_ZONE* const row = zone ? &found(player.service.tables.mTableZone.Find(zone)) : nullptr;
    if (row && isDungeon(*row)) Dungeons(player).checkEntry(*row);
}

ANSWER(_PACKET_REQUEST_PARTY_CREATE, _PACKET_RESPONSE_PARTY_CREATE)
{
    Parties& parties = player.service.parties;
    if (parties.of(player)) throw Refusal{ErrorCode::ERROR_PARTY_ALREADY_PARTY};
    checkGoal(player, request.nZoneID);
    parties.create(player, request.nZoneID);
    reply.PartyInfo = parties.describe(player);
}

/// Who finds nobody goes on asking. The news of the party tells him that he is in.
ANSWER(_PACKET_REQUEST_PARTY_AUTO_MATCH, _PACKET_RESPONSE_PARTY_AUTO_MATCH)
{
    checkGoal(player, request.nZoneID);
    player.service.parties.match(player, request.nZoneID);
    reply.nPartyID = request.nPartyID;
    reply.nZoneID = request.nZoneID;
}

/// Everybody can leave; the leader can send others away.
ANSWER(_PACKET_REQUEST_PARTY_EXIT, _PACKET_RESPONSE_PARTY_EXIT)
{
    Parties& parties = player.service.parties;
    Player* const who = player.service.player(request.dwPlayerID);
    const Party* const party = parties.of(player);
    if (!who || !party || parties.of(*who) != party) throw Refusal{ErrorCode::ERROR_PARTY_NOT_MEMBER};
    if (who != &player && party->members.front() != player.record.dwPlayerID)
        throw Refusal{ErrorCode::ERROR_PARTY_NOT_LEADER};
    parties.leave(*who);
    if (who != &player) who->send(_PACKET_SEND_PARTY_KICKOUT{});
}

ANSWER(_PACKET_REQUEST_PARTY_OFFENCE_DUNGEON_DATA, _PACKET_RESPONSE_PARTY_OFFENCE_DUNGEON_DATA)
{
    const auto* const fort = dynamic_cast<const FortDungeon*>(&player.zone());
    demand(fort);
    fort->describe(reply);
}
