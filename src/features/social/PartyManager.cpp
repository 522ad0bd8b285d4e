#include "features/social/PartyManager.h"

#include "core/StringMng.h"
#include "engine/Log.h"
#include "features/quests/QuestManager.h"
#include "features/social/InterChattingMini.h"
#include "features/social/InterParty.h"
#include "hud/InterQuickQuest.h"
#include "hud/UIQuickParty.h"
#include "net/protocol/packets/Party.h"
#include "net/protocol/records/User.h"
#include "net/SocketMng.h"
#include "packets/PacketManager.h"
#include "player/GameData.h"
#include "tables/TableHelper.h"
#include "ui/NGUIManager.h"
#include "world/EntityMgr.h"

#include <algorithm>

namespace
{
uint32_t ownID()
{
    const auto& user = GameData::Inst()->_UserData;
    return user ? user->dwPlayerID : 0;
}

/// Where this player is in it; null when he is not.
template <class Party> auto* find(Party& party, uint32_t playerID)
{
    const auto found = std::ranges::find(party.PartyMember, playerID,
                                         [](const _PARTY_MEMBER& member) { return member.PCInfo.dwPlayerID; });
    return playerID == 0 || found == party.PartyMember.end() ? nullptr : &*found;
}

void logParty(const _PARTY& party)
{
    std::string text = StringMng::Format("Party {0}, led by {1}:", party.nPartyID, party.dwLeaderID);
    for (const _PARTY_MEMBER& member : party.PartyMember)
        if (member.PCInfo.dwPlayerID != 0)
            text += StringMng::Format(" {0} ({1}, {2})", member.PCInfo.szName.str(), member.PCInfo.dwPlayerID,
                                      enumName(member.eMemberState));
    Log::information(text);
}

void closeWindow()
{
    if (const auto window = NGUIManager::instance()->GetUI<InterParty>(NGType::Party, false)) window->OnCloseWnd();
}
} // namespace

// ---- Questions

bool PartyManager::IsPartyMember(int32_t nIndex) const
{
    if (!_selfParty || nIndex < 0 || nIndex >= std::ssize(_selfParty->PartyMember)) return false;
    const _PARTY_MEMBER& member = _selfParty->PartyMember[static_cast<size_t>(nIndex)];
    return member.PCInfo.dwPlayerID != 0 && member.PCInfo.dwPlayerID != ownID() &&
           member.eMemberState == eMEMBERSTATE::MEMBERSTATE_MEMBER;
}

bool PartyManager::IsMyParty(uint32_t dwPlayerID) const { return IsParty() && find(*_selfParty, dwPlayerID); }

// ---- What the server tells

void PartyManager::pckPartyUpdate(const Held<_PARTY>& partyinfo, bool automatch)
{
    logParty(*partyinfo);
    const auto* const own = find(*partyinfo, ownID());
    if (!own || own->eMemberState == eMEMBERSTATE::MEMBERSTATE_INVITE) return;
    const bool hadNone = !_selfParty || _selfParty->nPartyID == 0;
    const Held<_PARTY> before = std::exchange(_selfParty, partyinfo);
    if (before) TellWhoCameAndWent(*before);

    const auto window = NGUIManager::instance()->GetUI<InterParty>(NGType::Party, true);
    window->UpdateData();
    const auto panel = UIQuickParty::Get();
    if (panel) panel->UpdateData();
    EntityMgr::instance()->UpdatePartyList();
    window->_uiPartyManagement->SetPartyGoalText(partyinfo->nZoneID, partyinfo->nTargetID);
    if (automatch && hadNone && panel) panel->SuccessAutoPartyMatch();
}

void PartyManager::TellWhoCameAndWent(const _PARTY& before) const
{
    constexpr int32_t hasJoined = 124, hasLeft = 125;
    bool isNews = false;
    const auto tell = [&](const _PARTY& party, const _PARTY& other, int32_t text) {
        for (const _PARTY_MEMBER& member : party.PartyMember) {
            const uint32_t id = member.PCInfo.dwPlayerID;
            if (id == 0 || find(other, id)) continue;
            InterChattingMini::AddChatData(eCHATTYPE::CHATTYPE_PARTY, 0, eCLASS::CLASS_NONE, "",
                                           StringMng::Format(TableHelper::GetString(text), member.PCInfo.szName.str()),
                                           "");
            isNews = true;
        }
    };
    tell(before, *_selfParty, hasLeft);
    tell(*_selfParty, before, hasJoined);
    if (!isNews) return;
    if (const auto tracker = NGUIManager::instance()->GetUI<InterQuickQuest>(NGType::QuickQuest, false))
        tracker->PartyNewCheck(true);
}

void PartyManager::pckPartyMemberUpdate(const Held<_PACKET_BROADCAST_PARTYMEMBER_UPDATE>& member)
{
    auto* const known = _selfParty ? find(*_selfParty, member->dwPlayerID) : nullptr;
    if (!known) return;
    known->nOnline = member->nOnline;
    _CREATURE_PC& info = known->PCInfo;
    info.nLevel = member->nLevel;
    info.fAbility = member->fAbility;
    info.Move = member->Move;
    info.nPoint = member->nPoint;
    if (const auto panel = UIQuickParty::Get()) panel->UpdateMember();
}

void PartyManager::pckPartyKickOut()
{
    _selfParty = nullptr;
    EntityMgr::instance()->UpdatePartyList();
    if (const auto panel = UIQuickParty::Get()) panel->_bIsParty(false);
    closeWindow();
}

void PartyManager::PartyCheck(const Held<_PARTY>& partyinfo, uint32_t playerID)
{
    if (const auto panel = UIQuickParty::Get()) panel->OnAutoPartyCancel(); // another character may have looked for one
    if (partyinfo->nPartyID > 0) return pckPartyUpdate(partyinfo, false);
    if (!_selfParty) return;
    SendLeavePacket(playerID);
    LeaveUpdate(); // whatever the reply is, this character has none
}

void PartyManager::pckErrorPartyUpdate(const Held<_PARTY>& partyinfo)
{
    if (partyinfo->nPartyID > 0)
        pckPartyUpdate(partyinfo, false);
    else if (_selfParty)
        LeaveUpdate();
}

// ---- What the player does

void PartyManager::SendLeavePacket(uint32_t dwPlayerID)
{
    if (!_selfParty) return;
    const PacketListener<_PACKET_RESPONSE_PARTY_EXIT> listener = [this, dwPlayerID](const auto& reply) {
        if (reply->nReturnCode > 0 && dwPlayerID == ownID()) LeaveUpdate();
        return reply->nReturnCode;
    };
    SocketMng::Inst()->PacketManager->Send_ReqPartyExit(listener, _selfParty->nPartyID, dwPlayerID);
}

void PartyManager::LeaveUpdate()
{
    pckPartyKickOut();
    QuestManager::instance()->DeleteAllDungeonEnter();
}

void PartyManager::AutoMatchParty(int32_t nZoneID)
{
    if (nZoneID == 0) return;
    if (const auto panel = UIQuickParty::Get())
        panel->OnAutoPartyMatch(_selfParty ? _selfParty->nPartyID : -1, nZoneID);
    EntityMgr::instance()->UpdatePartyList();
    if (const auto dungeons = NGUIManager::instance()->GetUI(NGType::PartyDungeon, false)) dungeons->OnClose(false);
    closeWindow();
}
