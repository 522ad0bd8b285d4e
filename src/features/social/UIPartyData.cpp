/*
 * Shows a party from the search as a name and a member count, and uses the stored profile when the
 * player joins or asks for the members.
 */
#include "features/social/UIPartyData.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "features/social/PartyManager.h"
#include "features/social/UIPartySearch.h"

namespace
{
PART("UI/Parts/UIPartyData.json", UIPartyData)
} // namespace

void UIPartyData::SetData(const _PARTY_PROFILE& party)
{
    _playerData = party;
    _labelName->setText(party.szName);
    const auto& members = party.PartyMemberProfile;
    // A slot with player id 0 is free: 5 slots with 2 zeros give "(3/5)". The 5 in the text is
    // fixed and does not follow the size of the array.
    const auto free = std::ranges::count(members, 0u, &_PARTY_MEMBER_PROFILE::dwPlayerID);
    _labelCount->setText(StringMng::Format("({0}/5)", std::ssize(members) - free));
}

/// Requests to join the party.
void UIPartyData::OnJoin() { PartyManager::instance()->SendJoinPacket(_playerData.nPartyID); }

void UIPartyData::OnSearchMember() { object()->getAbove<UIPartySearch>()->ShowMembers(_playerData); }
