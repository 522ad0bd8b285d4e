/*
 * Fills three lists of players who can be invited to the arena party, and beside them the slots of
 * the party as it stands. Opening loads the lists one after another, each request starting from
 * the callback of the one before, and draws the slots at once without waiting for them. A tap on a
 * row passes the row's player id to OnClickInvite, which sends it with the party id. SetPartyList
 * works from ArenaManager's myArenaParty: it disables the rows of players already in the party,
 * refills the slots, and goes back to the member panel once members occupy every slot.
 */
#include "features/arena/UIArenaPopupPartyInvite.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "features/arena/ArenaManager.h"
#include "features/arena/InterArenaTeam.h"
#include "net/protocol/packets/Arena.h"
#include "packets/Covered.h"
#include "packets/PacketManager.h"
#include "tables/TableHelper.h"
#include "ui/UICommon.h"
#include "ui/Windows.h"
#include "world/EntityMgr.h"

using enum eMEMBERSTATE;

namespace
{
COMPONENT(UIArenaPopupPartyInviteInfo)
COMPONENT(UIArenaPopupPartyInvite)

constexpr uint32_t ofLevel = 717;
} // namespace

void UIArenaPopupPartyInviteInfo::SetData(const _ARENA_DATA& data, Callback<void(uint32_t)> ret)
{
    // The number is padded to two digits, so job 3 gives "UI_Party_icon_03".
    spriteJobIcon->setSpriteName(StringMng::Format("UI_Party_icon_{0:00}", data.nJob));
    labelLevel->setText(StringMng::Format(TableHelper::GetString(ofLevel), data.nArenaLevel));
    labelName->setText(data.szNickName);
    labelPower->setText(UICommon::GetDigitNumber(std::lrint(data.fBattlepower)));
    playerid = data.nPlayerID;
    OnClickInvite = std::move(ret);
}

// ---- Players to invite

void UIArenaPopupPartyInvite::created() { ReloadOnRefusal::loadWhenRefused(this, &UIArenaPopupPartyInvite::Opening); }

// The callbacks are declared in reverse order of use, because each one captures the next. The
// sequence is recommended players, then the friend list from EntityMgr, then the request with
// those friend ids, then the guild. RequestList runs `ret` on a refusal too, so one refused list
// does not keep the later ones from loading.
void UIArenaPopupPartyInvite::Opening()
{
    enum Type { Equals, Friends, Guild };
    const auto guild = [this] { RequestList(uiTableMunpa, Guild, {}, {}); };
    const auto friends = [this, guild](const std::vector<uint32_t>& friends) {
        RequestList(uiTableFriend, Friends, friends, {this, guild});
    };
    const auto askForFriends = [this, friends] { EntityMgr::instance()->UpdateFriendList({this, friends}); };
    RequestList(uiTableRecommend, Equals, {}, {this, askForFriends});
    SetPartyList();
}

void UIArenaPopupPartyInvite::RequestList(const Ref<Table>& uiTable, int32_t type, const std::vector<uint32_t>& friends,
                                          Action ret)
{
    const auto onReply = [this, uiTable, ret](const Held<_PACKET_RESPONSE_ARENA_PARTYMEMBER_FIND>& reply) {
        // Only a positive code fills the table. With any other code the table keeps the rows it
        // had.
        if (reply->nReturnCode > 0) SetData(reply->ArenaInfo, uiTable);
        ret();
        return reply->nReturnCode;
    };
    packets().Send_reqArenaPartyMemberFind({this, onReply}, type, friends);
}

void UIArenaPopupPartyInvite::SetData(std::span<const _ARENA_DATA> listData, const Ref<Table>& uiTable)
{
    // Rows of the previous reply go first, so a repeated request replaces the list instead of
    // adding to it.
    UICommon::DestroyActiveChild(uiTable->object());
    // Entries with player id 0 are skipped and get no row.
    for (const _ARENA_DATA& player : listData)
        if (player.nPlayerID != 0)
            baseInviteInfo.copy(uiTable->object())->SetData(player, {this, &UIArenaPopupPartyInvite::OnClickInvite});
    uiTable->reposition();
}

void UIArenaPopupPartyInvite::OnClickInvite(uint32_t playerid)
{
    // The request needs the party's id, so without a party a tap does nothing.
    const auto& party = ArenaManager::instance()->myArenaParty;
    if (!party) return;
    packets().Send_ReqArenaPartyInvite(covered([](const auto&) {}), party->nPartyID, playerid); // see UpdateParty()
}

// ---- Party

void UIArenaPopupPartyInvite::SetPartyList()
{
    const auto& party = ArenaManager::instance()->myArenaParty;
    if (!party) return;
    for (const auto& table : {uiTableRecommend, uiTableFriend, uiTableMunpa})
        for (const auto& item : table->items()) { // rows stay, so that a double tap invites one player
            const auto row = item->get<UIArenaPopupPartyInviteInfo>();
            // This compares ids without looking at eMemberState, so a player whose invitation is
            // still pending cannot be invited again either.
            const auto isHe = [&](const _PARTY_MEMBER& member) { return member.PCInfo.dwPlayerID == row->playerid; };
            row->buttonInvite->setEnabled(std::ranges::none_of(party->PartyMember, isHe));
        }
    // Both variants of each slot are hidden first. The passes below switch on at most one of them
    // per slot, and slots left over stay blank.
    for (size_t i = 0; i < goInfo.size(); ++i)
        for (const auto& place : {goInfo[i], goInvite[i]}) place->setActive(false);

    // `index` is the next free slot and is shared by all passes, so the slots fill without gaps in
    // the order leader, other members, pending invitations. If the leader is at position 1, a
    // member at 0 and an invited player at 2, slot 0 shows the leader, slot 1 the member and slot
    // 2 the invitation. The check against goInfo.size() in `visit` keeps `index` within the slot
    // arrays.
    size_t index = 0;
    const auto visit = [&](auto isMeant, auto show) {
        for (size_t i = 0; i < party->PartyMember.size() && index < goInfo.size(); ++i)
            if (isMeant(party->PartyMember[i])) show(i);
    };
    for (const bool leads : {true, false})
        visit(
            [&](const _PARTY_MEMBER& member) {
                return member.eMemberState == MEMBERSTATE_MEMBER &&
                       (member.PCInfo.dwPlayerID == party->dwLeaderID) == leads;
            },
            [&](size_t i) {
                // PartyMember and ArenaData are read with the same `i`: entry i of both belongs to
                // the same player.
                SetPartyInfo(index++, party->PartyMember[i].PCInfo,
                             static_cast<int32_t>(party->ArenaData[i].fBattlepower), leads);
            });
    // Pending invitations are not counted yet at this point, so only actual members make the party
    // full.
    if (index == goInfo.size()) return OnBack(); // the party is full
    visit([](const _PARTY_MEMBER& member) { return member.eMemberState == MEMBERSTATE_INVITE; },
          [&](size_t) { goInvite[index++]->setActive(true); });
}

void UIArenaPopupPartyInvite::SetPartyInfo(size_t index, const _CREATURE_PC& pcinfo, int32_t battlepower, bool leader)
{
    goInfo[index]->setActive(true);
    labelName[index]->setText(pcinfo.szName);
    spriteJobIcon[index]->setSpriteName(StringMng::Format("UI_Party_icon_{0:00}", +pcinfo.eClass));
    labelLevel[index]->setText(StringMng::Format(TableHelper::GetString(ofLevel), pcinfo.nLevel));
    labelBattlePower[index]->setText(UICommon::GetDigitNumber(battlepower));
    spriteLeader[index]->object()->setActive(leader);
}

void UIArenaPopupPartyInvite::OnBack() { window<InterArenaTeam>(NGType::ArenaTeam)->OnOpenMember(); }
