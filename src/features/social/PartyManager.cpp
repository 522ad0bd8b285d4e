#include "features/social/PartyManager.h"

#include <algorithm>

bool PartyManager::IsMyParty(uint32_t dwPlayerID) const
{
    return IsParty() && std::ranges::any_of(_selfParty->PartyMember, [&](const _PARTY_MEMBER& member) {
               return member.PCInfo.dwPlayerID == dwPlayerID;
           });
}
