#pragma once

#include "core/MonoSingleton.h"
#include "engine/Slots.h"
#include "engine/Unbuilt.h"
#include "net/protocol/records/Groups.h"

struct _PACKET_BROADCAST_PARTYMEMBER_UPDATE;
struct _PACKET_SEND_PARTY_INVITE;

/// The player's party.
class PartyManager : public MonoSingleton<PartyManager>
{
public:
    Held<_PARTY> _selfParty; // none without a party
    bool IsParty() const { return _selfParty && _selfParty->nPartyID > 0; }
    /// The player is in it, or has been invited.
    bool IsMyParty(uint32_t dwPlayerID) const;

    void Recv_SendPartyInvite(const Held<_PACKET_SEND_PARTY_INVITE>& invite) { UNBUILT(); }
    void pckPartyUpdate(const _PARTY& partyinfo, bool automatch) { UNBUILT(); }
    void pckPartyMemberUpdate(const Held<_PACKET_BROADCAST_PARTYMEMBER_UPDATE>& member) { UNBUILT(); }
    void pckPartyLeaderEntrust(const _Leader_Entrust& entrust) { UNBUILT(); }
    void pckPartyKickOut() { UNBUILT(); }
    void PartyCheck(const _PARTY& partyinfo, uint32_t playerID) { UNBUILT(); }
    void pckErrorPartyUpdate(const _PARTY& partyinfo) { UNBUILT(); }
};
