#pragma once

#include "core/MonoSingleton.h"
#include "engine/Slots.h"
#include "engine/Unbuilt.h"
#include "net/protocol/records/Groups.h"

struct _PACKET_BROADCAST_PARTYMEMBER_UPDATE;
struct _PACKET_SEND_PARTY_INVITE;

/// The player's party, as the server has described it last, and whoever shows it.
class PartyManager : public MonoSingleton<PartyManager>
{
public:
    Held<_PARTY> _selfParty; // none without a party
    int32_t _AutoZoneID = 0; // where the party wants to go; 0: nowhere

    // ---- Questions
    bool IsParty() const { return _selfParty && _selfParty->nPartyID > 0; }
    /// In this place of the party is somebody else who has joined.
    bool IsPartyMember(int32_t nIndex) const;
    /// The player is in it, or has been invited.
    bool IsMyParty(uint32_t dwPlayerID) const;

    // ---- What the server tells
    /// Others have come or gone. `automatch`: a first party is one that the player has waited for.
    void pckPartyUpdate(const Held<_PARTY>& partyinfo, bool automatch);
    void pckPartyMemberUpdate(const Held<_PACKET_BROADCAST_PARTYMEMBER_UPDATE>& member);
    void pckPartyKickOut();
    /// The party of the login's reply, if there is one.
    void PartyCheck(const Held<_PARTY>& partyinfo, uint32_t playerID);
    /// The same, after the line had dropped.
    void pckErrorPartyUpdate(const Held<_PARTY>& partyinfo);
    void Recv_SendPartyInvite(const Held<_PACKET_SEND_PARTY_INVITE>& invite) { UNBUILT(); }
    void pckPartyLeaderEntrust(const _Leader_Entrust& entrust) { UNBUILT(); }

    // ---- What the player does
    /// Leaves it, or as its leader sends somebody away.
    void SendLeavePacket(uint32_t dwPlayerID);
    /// The player has left.
    void LeaveUpdate();
    /// Looks for others who want to go to this zone. 0: nowhere.
    void AutoMatchParty(int32_t nZoneID);

private:
    void TellWhoCameAndWent(const _PARTY& before) const;
};
