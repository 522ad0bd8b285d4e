// Who wants to be in a party joins the one that there is.

#include "net/protocol/packets/Party.h"
#include "server/Answer.h"

using namespace server;

ANSWER(_PACKET_REQUEST_PARTY_CREATE, _PACKET_RESPONSE_PARTY_CREATE)
{
    Party& party = player.service.party;
    if (party.has(player)) throw Refusal{ErrorCode::ERROR_PARTY_ALREADY_PARTY};
    if (party.isFull()) throw Refusal{ErrorCode::ERROR_CONDITION};
    party.join(player);
    reply.PartyInfo = party.describe(player);
}

/// Who finds no room goes on asking. The news of the party tells him that he is in.
ANSWER(_PACKET_REQUEST_PARTY_AUTO_MATCH, _PACKET_RESPONSE_PARTY_AUTO_MATCH)
{
    Party& party = player.service.party;
    if (!party.has(player) && !party.isFull()) party.join(player);
    reply.nPartyID = request.nPartyID;
    reply.nZoneID = request.nZoneID;
}

/// Everybody can leave; the leader can send others away.
ANSWER(_PACKET_REQUEST_PARTY_EXIT, _PACKET_RESPONSE_PARTY_EXIT)
{
    Party& party = player.service.party;
    Player* const who = player.service.player(request.dwPlayerID);
    if (!who || !party.has(player) || !party.has(*who)) throw Refusal{ErrorCode::ERROR_PARTY_NOT_MEMBER};
    if (who != &player && !party.isLedBy(player)) throw Refusal{ErrorCode::ERROR_PARTY_NOT_LEADER};
    party.leave(*who);
    if (who != &player) who->send(_PACKET_SEND_PARTY_KICKOUT{});
}
