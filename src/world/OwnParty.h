#pragma once

#include "engine/Slots.h"
#include "net/protocol/records/Groups.h"

#include <algorithm>
#include <vector>

/// The player's party, as the server has described it last. PartyManager hears of it, and does what the player wants there.
class OwnParty
{
public:
    inline static Held<_PARTY> _selfParty; // none without a party

    static bool IsParty() { return _selfParty && _selfParty->nPartyID > 0; }
    /// In this place of the party is somebody else who has joined.
    static bool IsPartyMember(int32_t nIndex);
    /// The player is in it, or has been invited.
    static bool IsMyParty(uint32_t dwPlayerID) { return IsParty() && IsMember(dwPlayerID); }
    static bool IsMember(uint32_t dwPlayerID) { return FindMember(dwPlayerID) != nullptr; }
    /// Null when he is not in the party.
    static const _PARTY_MEMBER* FindMember(uint32_t dwPlayerID);
    /// He has not answered yet.
    static bool IsInvited(uint32_t dwPlayerID);
    static bool IsMySelf(uint32_t dwPlayerID) { return dwPlayerID != 0 && dwPlayerID == ownID(); }
    static bool IsLeader() { return _selfParty && IsMySelf(_selfParty->dwLeaderID); }
    /// Who is alone in his party is as free as without one.
    static bool HasJoinedOthers();
    /// The others of it who are in the game, wherever they are.
    static std::vector<const _PARTY_MEMBER*> Company();
    static bool HasCompany() { return !Company().empty(); }

protected:
    static uint32_t ownID();
    /// Where this player is in a party; null when he is not.
    template <class Party> static auto* find(Party& party, uint32_t playerID)
    {
        const auto found = std::ranges::find(party.PartyMember, playerID,
                                             [](const _PARTY_MEMBER& member) { return member.PCInfo.dwPlayerID; });
        return playerID == 0 || found == party.PartyMember.end() ? nullptr : &*found;
    }
};
