#pragma once

#include "engine/Slots.h"
#include "net/protocol/records/Groups.h"

#include <algorithm>
#include <vector>

/// The player's party, as last reported by the server. The derived class PartyManager manages it.
class OwnParty
{
public:
    inline static Held<_PARTY> _selfParty; // null without a party

    static bool IsParty() { return _selfParty && _selfParty->nPartyID > 0; }
    /// Whether the party entry at this index is another player who has joined.
    static bool IsPartyMember(int32_t nIndex);
    /// Whether a player is in the party, or invited to it.
    static bool IsMyParty(uint32_t dwPlayerID) { return IsParty() && IsMember(dwPlayerID); }
    static bool IsMember(uint32_t dwPlayerID) { return FindMember(dwPlayerID) != nullptr; }
    /// Returns the party entry of a member or an invited player; null if there is none.
    static const _PARTY_MEMBER* FindMember(uint32_t dwPlayerID);
    /// Whether a player is invited to the party, and has not answered yet.
    static bool IsInvited(uint32_t dwPlayerID);
    static bool IsMySelf(uint32_t dwPlayerID) { return dwPlayerID != 0 && dwPlayerID == ownID(); }
    static bool IsLeader() { return _selfParty && IsMySelf(_selfParty->dwLeaderID); }
    /// Whether another player has joined the party. Invited players do not count.
    static bool HasJoinedOthers();
    /// Returns the other members that are online, in any zone.
    static std::vector<const _PARTY_MEMBER*> Company();
    static bool HasCompany() { return !Company().empty(); }

protected:
    static uint32_t ownID();
    /// Returns the entry of a player in a party, or null.
    template <class Party> static auto* find(Party& party, uint32_t playerID)
    {
        const auto found = std::ranges::find(party.PartyMember, playerID,
                                             [](const _PARTY_MEMBER& member) { return member.PCInfo.dwPlayerID; });
        return playerID == 0 || found == party.PartyMember.end() ? nullptr : &*found;
    }
};
