/*
 * Answers questions about the player's party from the record in _selfParty. Checks by index go
 * through IsPartyMember(), which accepts only others who have joined; searches by player go
 * through FindMember(), which also finds invited ones.
 */
#include "world/OwnParty.h"

#include "net/protocol/records/User.h"
#include "player/GameData.h"

uint32_t OwnParty::ownID()
{
    const auto& user = GameData::Inst()->_UserData;
    // Without user data this is 0, which IsMySelf() never accepts.
    return user ? user->dwPlayerID : 0;
}

bool OwnParty::IsPartyMember(int32_t nIndex)
{
    if (!_selfParty || nIndex < 0 || nIndex >= std::ssize(_selfParty->PartyMember)) return false;
    const _PARTY_MEMBER& member = _selfParty->PartyMember[static_cast<size_t>(nIndex)];
    // An ID of 0 is no player, and an invited player fails the last test.
    return member.PCInfo.dwPlayerID != 0 && member.PCInfo.dwPlayerID != ownID() &&
           member.eMemberState == eMEMBERSTATE::MEMBERSTATE_MEMBER;
}

const _PARTY_MEMBER* OwnParty::FindMember(uint32_t dwPlayerID)
{
    return _selfParty ? find(*_selfParty, dwPlayerID) : nullptr;
}

bool OwnParty::IsInvited(uint32_t dwPlayerID)
{
    const auto* const member = FindMember(dwPlayerID);
    return member && member->eMemberState == eMEMBERSTATE::MEMBERSTATE_INVITE;
}

bool OwnParty::HasJoinedOthers()
{
    // IsParty() comes first, because _selfParty may be null.
    for (int32_t i = 0; IsParty() && i < std::ssize(_selfParty->PartyMember); ++i)
        if (IsPartyMember(i)) return true;
    return false;
}

std::vector<const _PARTY_MEMBER*> OwnParty::Company()
{
    std::vector<const _PARTY_MEMBER*> company;
    for (size_t i = 0; IsParty() && i < _selfParty->PartyMember.size(); ++i)
        if (IsPartyMember(static_cast<int32_t>(i)) && _selfParty->PartyMember[i].nOnline)
            company.push_back(&_selfParty->PartyMember[i]);
    return company;
}
