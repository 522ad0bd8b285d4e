/*
 * Draws one player as a list item in one of three forms: party member, empty slot or player to
 * invite. The SetData and SetInviteData overloads bring their input into a _PARTY_MEMBER_PROFILE,
 * and Show alone decides from it which parts are visible. Show also stores the player's ID, which
 * OnInvite later sends to the server.
 */
#include "features/social/UIPlayerData.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "features/social/PartyManager.h"
#include "net/protocol/packets/Party.h"
#include "packets/Covered.h"
#include "packets/PacketManager.h"
#include "player/Creatures.h"
#include "player/GameData.h"
#include "tables/TableHelper.h"
#include "ui/AtlasLink.h"
#include "ui/UICommon.h"

namespace
{
PART("UI/Parts/UIPlayerData.json", UIPlayerData)

constexpr int32_t placeIsFree = 442, invited = 443;

// Converts a full creature record to the short profile, so that Show needs to handle one type
// only. Power is rounded to the nearest whole number: 1520.5 becomes 1521.
_PARTY_MEMBER_PROFILE profileOf(const _CREATURE_PC& player, eMEMBERSTATE state)
{
    return {.dwPlayerID = player.dwPlayerID,
            .szNickName = player.szName,
            .eGender = player.eGender,
            .eClass = player.eClass,
            .eFaction = player.eFaction,
            .nLevel = player.nLevel,
            .nBattlePoint = static_cast<int32_t>(std::lround(GetPower(player))),
            .nZoneID = player.Move.nZone,
            .nChannelID = player.nChannelID,
            .eMemberState = state};
}
} // namespace

void UIPlayerData::SetData(const _PARTY_MEMBER& member) { Show(profileOf(member.PCInfo, member.eMemberState), false); }

void UIPlayerData::SetInviteData(const _CREATURE_PC& player, bool isInvited)
{
    // The state is set to member because Show would otherwise draw the player as an empty slot.
    Show(profileOf(player, eMEMBERSTATE::MEMBERSTATE_MEMBER), true);
    if (!isInvited) return;
    UICommon::SetEnable(_btnInvite, false);
    _btnInvite->label->setText(TableHelper::GetString(invited));
}

void UIPlayerData::Show(const _PARTY_MEMBER_PROFILE& player, bool canBeInvited)
{
    playerID = player.dwPlayerID;
    // An invited player can have an ID and still counts as absent: the state must be member as
    // well. Such a slot shows text 443 instead of 442.
    const bool isHere = playerID != 0 && player.eMemberState == eMEMBERSTATE::MEMBERSTATE_MEMBER;
    for (const Ref<Component>& part :
         std::initializer_list<Ref<Component>>{_spriteImg, _spriteClass, _labelName, _labelLevel, _labelPower})
        UICommon::Show(part, isHere);
    // Zone and channel give way to the invite button, so an item shows either these two labels or
    // the button.
    UICommon::Show(_labelZone, isHere && !canBeInvited);
    UICommon::Show(_labelChannel, isHere && !canBeInvited);
    UICommon::Show(_btnInvite, isHere && canBeInvited);
    UICommon::Show(_jungImg, isHere && player.eFaction == eFACTION::FACTION_ORDER);
    UICommon::Show(_saImg, isHere && player.eFaction == eFACTION::FACTION_CHAOS);
    UICommon::Show(_labelEmpty, !isHere);
    // The hidden labels keep their old text here; they are written again before an item shows a
    // player.
    if (!isHere) {
        const bool isInvited = player.eMemberState == eMEMBERSTATE::MEMBERSTATE_INVITE;
        return _labelEmpty->setText(TableHelper::GetString(isInvited ? invited : placeIsFree));
    }
    AtlasLink::UISprite(_spriteImg, GameData::GetClassIcon(player.eGender, player.eClass), true);
    // The unary plus turns the enum into its number, so class value 3 gives "UI_Party_icon_03".
    _spriteClass->setSpriteName(StringMng::Format("UI_Party_icon_0{0}", +player.eClass));
    _labelName->setText(player.szNickName);
    _labelLevel->setText(StringMng::Format(TableHelper::GetString(717), player.nLevel));
    _labelPower->setText(TableHelper::GetString(119) + " " + UICommon::GetDigitNumber(player.nBattlePoint));
    _labelZone->setText(TableHelper::GetZoneName(player.nZoneID));
    _labelChannel->setText(TableHelper::GetString(440) + " " + std::to_string(player.nChannelID));
}

/// Invites the player to the party. The list is updated when the server reports the changed party.
void UIPlayerData::OnInvite()
{
    const auto& party = PartyManager::instance()->_selfParty;
    // Without an own party there is no party ID to invite to, so nothing is sent.
    if (!party) return;
    packets().Send_ReqPartyInvite(covered([](const auto&) {}), party->nPartyID, playerID);
}
