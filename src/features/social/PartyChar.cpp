/*
 * Fills one card of the party window from a member record and turns its buttons into requests to
 * PartyManager. SetData stores the party id, player id and member state, and the handlers read
 * them later, so a handler acts on what the card was last given. Player id 0 turns the card into a
 * free slot. Questions go through Ask, which runs the request only after the player agrees.
 */
#include "features/social/PartyChar.h"

#include "core/StringMng.h"
#include "device/Analytics.h"
#include "engine/LayoutBuilder.h"
#include "engine/Localization.h"
#include "engine/ui/Touch.h"
#include "features/social/InterParty.h"
#include "features/social/PartyManager.h"
#include "net/protocol/records/User.h"
#include "player/Creatures.h"
#include "player/GameData.h"
#include "tables/TableHelper.h"
#include "ui/AtlasLink.h"
#include "ui/MessageBox.h"
#include "ui/UICommon.h"

namespace
{
PART("UI/Parts/PartyChar.json", PartyChar)
} // namespace

void PartyChar::SetData(const _PARTY_MEMBER& member, int32_t partyID)
{
    constexpr int32_t leader = 421, other = 422, channel = 440, invited = 443;
    const _CREATURE_PC& info = member.PCInfo;
    const auto party = PartyManager::instance();
    PartyID = partyID;
    // The comparison needs the old id, so it comes before the assignment below. A refresh of the
    // same player leaves the touch alone.
    if (playerID != info.dwPlayerID) Touch::forget(object());
    playerID = info.dwPlayerID;
    _memberstate = member.eMemberState;
    _objMember->setActive(playerID != 0);
    UICommon::Show(_btnPartyEmpty, playerID == 0 && !GameData::Inst()->bIsPartyDungeon());
    // Brings back the zone and channel labels on a card that is now free or invited. This has to
    // happen before the early return for free slots.
    if (!isMember()) bEntrust(false);
    if (playerID == 0) return;

    const bool isLeader = party->_selfParty && playerID == party->_selfParty->dwLeaderID;
    AtlasLink::UISprite(_img, GameData::GetClassIcon(info.eGender, info.eClass), true);
    // The unary plus gives the class as a number: class 2 becomes "UI_Party_icon_02".
    _spriteClass->setSpriteName(StringMng::Format("UI_Party_icon_0{0}", +info.eClass));
    _owner->setText(TableHelper::GetString(isLeader ? leader : other));
    _level->setText(std::to_string(info.nLevel));
    _name->setText(info.szName);
    _guild->setText(IsInGuild(info) ? info.szMunpaName.ToString() : "");
    _power->setText(UICommon::GetDigitNumber(std::lrint(GetPower(info))));
    // Invited players count as here even when offline, so their cover shows the invitation text
    // and not PlaceOf.
    const bool isHere = member.nOnline != 0 || isInvite();
    _zone->setText(isHere ? PartyManager::PlaceOf(member) : "");
    _channel->setText(isHere ? StringMng::Format("{0} {1}", TableHelper::GetString(channel), info.nChannelID) : "");
    UICommon::Show(_gung, info.eFaction == eFACTION::FACTION_ORDER);
    UICommon::Show(_sa, info.eFaction != eFACTION::FACTION_ORDER);
    UICommon::Show(_btnLeave, party->IsLeader() && !PartyManager::IsMySelf(playerID));
    _objInactivation->setActive(isInvite() || !isHere);
    _lableInactivation->setText(isHere ? TableHelper::GetString(invited) : PartyManager::PlaceOf(member));
}

void PartyChar::bEntrust(bool chooses)
{
    UICommon::Show(_btnEntrust, chooses);
    UICommon::Show(_zone, !chooses);
    UICommon::Show(_channel, !chooses);
}

/// Shows a question with the member's name. The dialog closes when the member leaves the party.
void PartyChar::Ask(const char* question, Action yes) const
{
    const auto party = PartyManager::instance();
    MessageBox::MessageData data(
        StringMng::Format(Localization::text(question), party->GetMemberName(playerID)),
        [yes = std::move(yes)](bool agrees) {
            if (agrees) yes();
        },
        0, MessageBox::BS_OKCANCEL, {}, NGType::Party);
    // The id is copied, because the card may show another player while the question is open.
    data.funcClose = [party, id = playerID] { return !party->IsMember(id); };
    MessageBox::Set(data);
}

void PartyChar::OnEntrust()
{
    Ask("InterParty.AskLead", [party = PartyID, id = playerID, done = _endEntrustCallback] {
        PartyManager::instance()->SendEntrustPacket(party, id, done);
    });
}

void PartyChar::OnLeave()
{
    const auto leave = [id = playerID] { PartyManager::instance()->SendLeavePacket(id); };
    // An invitation is withdrawn without a question, as nobody loses a place in the party.
    if (isInvite()) return leave();
    Ask("InterParty.AskSendAway", leave);
}

void PartyChar::OnPartyInvite()
{
    constexpr int32_t onlyTheLeader = 441;
    if (!PartyManager::instance()->IsLeader()) return MessageBox::Set(TableHelper::GetString(onlyTheLeader));
    Analytics::LogEvent("partydungeon_invite");
    baseNGUI.as<InterParty>()->OpenInviteWnd();
}
