/*
 * Fills two lists: the members of the player's party, taken from PartyManager, and the players to
 * invite, requested from the server for the current tab. GetFriendsID starts each such request: it
 * gets the friend ids, OnUpdate sends them with the tab, and UpdateEnableInviteData rebuilds the
 * rows. Both steps answer through callbacks, so the tab number travels with them, and an answer
 * for a tab that was left is dropped.
 */
#include "features/social/UIPartyInvite.h"

#include "engine/LayoutBuilder.h"
#include "features/social/PartyManager.h"
#include "net/protocol/packets/Party.h"
#include "packets/Covered.h"
#include "packets/PacketManager.h"
#include "ui/UICommon.h"
#include "world/EntityMgr.h"

namespace
{
PART("UI/Parts/UIPartyInvite.json", UIPartyInvite)
} // namespace

void UIPartyInvite::created() { ReloadOnRefusal::loadWhenRefused(this, &UIPartyInvite::GetFriendsID); }

void UIPartyInvite::OnOpen(Action back)
{
    _CloseCallback = std::move(back);
    OnOpen();
}

// The member is emptied before the action runs, so the action happens once and may itself set a
// new one.
void UIPartyInvite::OnBackWnd() { std::exchange(_CloseCallback, {})(); }

void UIPartyInvite::ChangeTab(int32_t tab)
{
    // Ignores the toggle that is being switched off and a tap on the current tab; either would
    // cause a needless request.
    if (!Toggle::current()->value() || tab == nTab) return;
    nTab = tab;
    SetData();
}

void UIPartyInvite::SetData()
{
    if (!object()->isActive()) return; // saves a large reply (about 500 kB)
    UpdateCurrentParty();
    GetFriendsID();
}

void UIPartyInvite::UpdateCurrentParty()
{
    const auto& party = PartyManager::instance()->_selfParty;
    if (!party) return;
    while (_myParty.size() < party->PartyMember.size()) _myParty.push_back(_uiPlayerData.copy(_uiTable1->object()));
    for (size_t i = 0; i < _myParty.size(); ++i) _myParty[i]->SetData(party->PartyMember[i]);
    _uiTable1->repositionLater();
}

void UIPartyInvite::GetFriendsID()
{
    // `tab` is copied now, as nTab may have changed when the friend list arrives.
    EntityMgr::instance()->UpdateFriendList(
        {this, [this, tab = nTab](const std::vector<uint32_t>& friends) { OnUpdate(tab, friends); }});
}

void UIPartyInvite::OnUpdate(int32_t tab, std::span<const uint32_t> friends)
{
    if (tab != nTab) return; // the tab has changed
    const auto onReply = [this, tab](const Held<_PACKET_RESPONSE_PARTYMEMBER_FIND>& reply) {
        // The tab is compared a second time, because it can also change while this request is
        // under way. The return code is passed on in either case.
        if (reply->nReturnCode > 0 && tab == nTab) UpdateEnableInviteData(reply->PCInfo);
        return reply->nReturnCode;
    };
    packets().Send_ReqPartyMemberFind({this, onReply}, tab, friends);
}

void UIPartyInvite::UpdateEnableInviteData(std::span<const _CREATURE_PC> players)
{
    UICommon::DestroyAllChild(_uiTable2->object());
    const auto party = PartyManager::instance();
    bool isEmpty = true;
    for (const _CREATURE_PC& player : players) {
        // Invited players keep their list item, so that a double tap does not invite the next player.
        const bool isInvited = party->IsInvited(player.dwPlayerID);
        // An entry with id 0 is empty. A member is left out unless the invitation is still
        // recorded.
        if (player.dwPlayerID == 0 || (party->IsMember(player.dwPlayerID) && !isInvited)) continue;
        _uiPlayerData.copy(_uiTable2->object())->SetInviteData(player, isInvited);
        isEmpty = false;
    }
    _uiTable2->repositionLater();
    // Depends on the rows created, not on the players received: a reply with nothing but members
    // still shows the label.
    UICommon::Show(labelNobody, isEmpty);
}
