/*
 * Manages the player's party for the team arena: its members, the search for a match, and leaving
 * or disbanding. SetData rebuilds the panel from the party in ArenaManager and from matchingState.
 * The buttons only send requests, while the methods for notifications change the state, so that
 * the panel follows the server. A search moves the state from NONE to ING and then to DONE when a
 * match is found.
 */
#include "features/arena/UIArenaPopupMember.h"

#include "core/StringMng.h"
#include "device/Analytics.h"
#include "engine/LayoutBuilder.h"
#include "engine/Localization.h"
#include "features/arena/ArenaManager.h"
#include "features/arena/InterArenaTeam.h"
#include "net/protocol/packets/Arena.h"
#include "packets/Covered.h"
#include "packets/PacketManager.h"
#include "player/GameData.h"
#include "player/User.h"
#include "tables/TableHelper.h"
#include "ui/AtlasLink.h"
#include "ui/InterMessage.h"
#include "ui/UICommon.h"
#include "ui/Windows.h"

using enum eMATCHINGSTATE;

namespace
{
COMPONENT(UIArenaPopupMemberInfo)
COMPONENT(UIArenaPopupMember)

/// Removes the members one after the other. The leader must be the last one, and disbands the party by leaving.
void sendAway(int32_t party, std::vector<uint32_t> members)
{
    // Reached after the reply to the leader's own exit, when nobody is left to remove.
    if (members.empty()) return ArenaManager::instance()->ReceiveArenaPartyDisperse(false);
    const uint32_t first = members.front();
    members.erase(members.begin());
    // The same handler serves success and failure, so a member who can't be removed doesn't stop
    // the rest. With members 7, 9 and 4, the reply for 7 continues with 9 and 4.
    const auto goOn = [party, members](const auto&) { sendAway(party, members); };
    packets().Send_ReqArenaPartyExit(covered(goOn, goOn), party, first);
}
} // namespace

void UIArenaPopupMemberInfo::SetData(const _CREATURE_PC& pcInfo, const _ARENA_DATA& arenaData, bool isLeader)
{
    constexpr uint32_t ofLevel = 717;
    goMemberInfo->setActive(true);
    // A copy is either a member or an empty place with a plus mark, so SetData and SetEmpty set
    // both parts in opposite ways.
    goMarkPlus->object()->setActive(false);
    labelName->setText(pcInfo.szName);
    labelLevel->setText(StringMng::Format(TableHelper::GetString(ofLevel), pcInfo.nLevel));
    AtlasLink::UISprite(spriteJobFace, GameData::GetClassIcon(pcInfo.eGender, pcInfo.eClass));
    spriteJobIcon->setSpriteName(StringMng::Format("UI_Party_icon_{0:00}", +pcInfo.eClass));
    // The cast drops the fraction, so 1234.9 shows as 1234.
    labelBattlePower->setText(UICommon::GetDigitNumber(static_cast<int32_t>(pcInfo.fAbility[+eABILITY::BATTLE_POWER])));
    ArenaManager::SetArenaInfo(arenaData.nLeague, spriteLeague, labelLeague, {});
    spriteLeader->object()->setActive(isLeader);
}

void UIArenaPopupMemberInfo::SetEmpty()
{
    goMemberInfo->setActive(false);
    goMarkPlus->object()->setActive(true);
}

void UIArenaPopupMemberInfo::OnInvite() { window<InterArenaTeam>(NGType::ArenaTeam)->OnOpenInvite(); }

void UIArenaPopupMember::Opening()
{
    // Shows what is known at once, even without a party.
    SetData();
    if (ArenaManager::instance()->myArenaParty) return;
    packets().Send_ReqArenaPartyCreate(covered([](const auto&) {})); // a notification brings the party
}

void UIArenaPopupMember::SetData()
{
    const auto arena = ArenaManager::instance();
    const auto& party = arena->myArenaParty;
    const bool isLeader = party && party->dwLeaderID == user().dwPlayerID;
    // Places with player ID 0 are empty and don't count.
    const auto members =
        party ? std::ranges::count_if(party->PartyMember,
                                      [](const _PARTY_MEMBER& member) { return member.PCInfo.dwPlayerID != 0; })
              : 0;
    // A lone player without a league gets labelArrangement instead of the member list. A second
    // member or a league brings the list.
    const bool isTeam = members > 1 || ArenaManager::ArenaTeamData().nLeague != 0;

    // ShowMembers only adds copies, so the old ones have to go first.
    UICommon::DestroyActiveChild(uiTable->object());
    if (party && isTeam) ShowMembers(*party, isLeader);
    uiTable->reposition();
    labelArrangement->object()->setActive(!isTeam);
    buttonDisperse->object()->setActive(isLeader);
    buttonWithdraw->object()->setActive(party && !isLeader);
    // Once a match is found, nobody can leave or disband the party from here.
    for (const auto& button : {buttonDisperse, buttonWithdraw})
        UICommon::SetEnable(button, matchingState != eMATCHINGSTATE_DONE);
    // Only the leader can start a search, and not while one is running or a match is found.
    UICommon::SetEnable(buttonLiaise, isLeader && matchingState == eMATCHINGSTATE_NONE);
    labelTime->object()->setActive(party && matchingState == eMATCHINGSTATE_ING);
}

void UIArenaPopupMember::ShowMembers(const _PARTY_ARENA& party, bool isLeader)
{
    constexpr int32_t places = 3;
    int32_t shown = 0;
    // The first pass finds the leader and the second the others, in party order. With the leader
    // at index 2, the order is 2, 0, 1.
    for (const bool leads : {true, false})
        for (size_t i = 0; i < party.PartyMember.size() && shown < places; ++i) {
            const _PARTY_MEMBER& member = party.PartyMember[i];
            if (member.eMemberState != eMEMBERSTATE::MEMBERSTATE_MEMBER ||
                (member.PCInfo.dwPlayerID == party.dwLeaderID) != leads)
                continue;
            // ArenaData runs parallel to PartyMember, so both need the same index.
            baseMemberInfo.copy(uiTable->object())->SetData(member.PCInfo, party.ArenaData[i], leads);
            ++shown;
        }
    // Only the leader sees a place for inviting, and only outside of a search. A single one
    // appears, however many places are free.
    if (isLeader && shown < places && matchingState == eMATCHINGSTATE_NONE)
        baseMemberInfo.copy(uiTable->object())->SetEmpty();
}

void UIArenaPopupMember::updated()
{
    if (matchingState != eMATCHINGSTATE_ING) return;
    // The time is taken anew from the server clock in each update, so it doesn't drift. After 75
    // seconds the label shows 00:01:15.
    const TimeSpan time = GameData::Inst()->GetServerDateTimeNow() - timeLiaise;
    labelTime->setText(StringMng::Format("{0:00}:{1:00}:{2:00}", time.hours(), time.minutes(), time.seconds()));
}

// ---- Notifications

void UIArenaPopupMember::ReceiveArenaLiaise()
{
    matchingState = eMATCHINGSTATE_ING;
    // Both ends of the measured time must come from the server clock, as the device clock may
    // differ.
    timeLiaise = GameData::Inst()->GetServerDateTimeNow();
    SetData();
}

void UIArenaPopupMember::ReceiveArenaMatchDone()
{
    matchingState = eMATCHINGSTATE_DONE;
    SetData();
}

/// Resets the matchmaking state. Notifies the player if a search was running.
void UIArenaPopupMember::CancelMatch()
{
    // The exchange resets the state and returns the old one. A state of DONE is therefore reset
    // without a message.
    if (std::exchange(matchingState, eMATCHINGSTATE_NONE) == eMATCHINGSTATE_ING)
        InterMessage::Set(Localization::text("InterArenaTeam.SearchEnds"));
}

void UIArenaPopupMember::PartyDisperse()
{
    matchingState = eMATCHINGSTATE_NONE;
    const auto lobby = window<InterArenaTeam>(NGType::ArenaTeam);
    // The invitation popup belongs to the lobby window, and would otherwise stay open for a party
    // that is gone.
    for (const auto& popup : {object(), lobby->uiArenaPopupPartyInvite->object()}) popup->setActive(false);
}

// ---- Widget handlers

void UIArenaPopupMember::OnClickDisperse()
{
    const auto& party = ArenaManager::instance()->myArenaParty;
    const uint32_t own = user().dwPlayerID;
    // Only the leader may disband. The party can also have changed since the button was last
    // drawn.
    if (!party || party->dwLeaderID != own) return;
    Analytics::LogEvent("arena_team_disband");
    std::vector<uint32_t> members;
    for (const _PARTY_MEMBER& member : party->PartyMember)
        if (const uint32_t id = member.PCInfo.dwPlayerID; id != 0 && id != own) members.push_back(id);
    // The leader's own ID goes last, as sendAway requires, because leaving earlier would end the
    // party before the others are removed.
    members.push_back(own);
    sendAway(party->nPartyID, members);
}

void UIArenaPopupMember::OnClickWithdraw()
{
    const auto& party = ArenaManager::instance()->myArenaParty;
    // The leader can't withdraw this way, and uses OnClickDisperse instead.
    if (party && party->dwLeaderID != user().dwPlayerID) ArenaManager::instance()->ExitArenaParty();
}

void UIArenaPopupMember::OnClickLiaise()
{
    const auto& party = ArenaManager::instance()->myArenaParty;
    if (!party) return;
    Analytics::LogEvent("arena_team_enter");
    // Blocks a second request while the first is pending. If the request fails, SetData enables
    // the button again according to the current state.
    UICommon::SetEnable(buttonLiaise, false);
    // A notification starts the matchmaking for all members.
    packets().Send_ReqArenaPartyLiaise(covered(
                                           this, [](const auto&) {}, [this](int32_t) { SetData(); }),
                                       party->nPartyID);
}
