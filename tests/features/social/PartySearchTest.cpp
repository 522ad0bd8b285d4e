/*
 * Tests how players find a party and how a leader finds members, with Mei as the other side. The
 * tracker's party tab creates a party or opens the search, and the panels of InterParty show
 * parties, members and candidates. Mei acts through a plain client, so her requests change the
 * service while the player's lists may still be old. Several tests rely on this: they tap an
 * outdated row or delay a reply, then check the message and the corrected list.
 */
#include "../../world/InZone.h"
#include "features/quests/InterQuickQuest.h"
#include "features/social/InterParty.h"
#include "features/social/PartyManager.h"
#include "net/protocol/packets/Party.h"
#include "server/SharedState.h"
#include "server/world/Parties.h"
#include "ui/MessageBox.h"

/// Fixture for party search and invitations, with a second player, Mei.
class PartySearchTest : public WithMei
{
protected:
    const Ref<InterQuickQuest> tracker = window<InterQuickQuest>(NGType::QuickQuest);
    const Ref<PartyManager> party = PartyManager::instance();
    const uint32_t meisID = mei.record.dwPlayerID;

    PartySearchTest()
    {
        MessageBox::Inst();
        // Selects the party tab, whose buttons the tests tap to create or search for a party.
        tap(tracker->tab[1]);
    }

    static Ref<InterParty> panels() { return window<InterParty>(NGType::Party); }
    // Skips objects without a Row component and rows that are inactive, so an empty result means
    // that nothing is shown.
    template <class Row> static std::vector<Ref<Row>> rows(const Ref<Table>& table)
    {
        std::vector<Ref<Row>> rows;
        for (const auto& object : table->items())
            if (const auto row = object->get<Row>(); row && row->isActive()) rows.push_back(row);
        return rows;
    }
    static std::vector<Ref<UIPlayerData>> candidates()
    {
        return rows<UIPlayerData>(panels()->_uiPartyInvite->_uiTable2);
    }
    void makeParty()
    {
        tap(tracker->uiQuickParty->_btnCreate);
        ASSERT_TRUE(waitFor([&] { return party->IsParty(); }));
    }
    // Opens the invitation panel through the second place of the party, the first free one while
    // the leader is alone. It therefore needs makeParty() first.
    void lookForOthers()
    {
        panels()->OpenManagementWnd();
        run(0.3);
        tap(rows<PartyChar>(panels()->_uiPartyManagement->_uiTable).at(1)->_btnPartyEmpty);
    }
    int searches() { return service.count<_PACKET_REQUEST_PARTYMEMBER_FIND>(); }
};

TEST_F(PartySearchTest, FindsAndJoinsPartyInZone)
{
    client.send(_PACKET_REQUEST_PARTY_CREATE{});
    tap(tracker->uiQuickParty->_btnSearch);
    EXPECT_EQ(service.count<_PACKET_REQUEST_PARTY_FIND>(), 1);
    const auto search = panels()->_uiPartySearch;
    const auto parties = rows<UIPartyData>(search->_uiTableParty);
    ASSERT_EQ(parties.size(), 1u);
    EXPECT_EQ(parties[0]->_labelCount->text(), "(1/5)");
    EXPECT_TRUE(rows<UIPlayerData>(search->_uiTableMember).empty());
    tap(parties[0]->_btnSearchMember);
    const auto members = rows<UIPlayerData>(search->_uiTableMember);
    // A party always has five rows here. Mei fills the first, and the others show their label for
    // an empty place.
    ASSERT_EQ(members.size(), 5u);
    EXPECT_EQ(members[0]->_labelName->text(), "Mei");
    EXPECT_TRUE(members[1]->_labelEmpty->object()->isActive());

    // Another zone has no parties. A late reply for it does not replace the list of the current selection.
    const auto areas = rows<UIAreaItem>(search->_uiTableLocal);
    // The area whose toggle is on is the selected one, and the search starts with the player's own
    // zone. Any other area serves for the comparison.
    const auto own = std::ranges::find_if(areas, [](const auto& area) { return area->toggle->value(); });
    ASSERT_NE(own, areas.end());
    EXPECT_EQ((*own)->_ZoneID, player.record.Pos.nZone);
    const auto other = own == areas.begin() ? areas[1] : areas[0];
    service.lag = 1;
    tap(other->toggle);
    EXPECT_EQ(service.last<_PACKET_REQUEST_PARTY_FIND>()->nZoneID, other->_ZoneID);
    tap((*own)->toggle);
    run(0.7);
    EXPECT_EQ(rows<UIPartyData>(search->_uiTableParty).size(), 1u);
    run(2);
    service.lag = 0;

    // Mei leaves and creates a new party, so the listed row refers to one that no longer exists.
    // Joining it fails, and after the message the first row must be the new party, which the
    // second tap joins.
    client.send(_PACKET_REQUEST_PARTY_EXIT{.nPartyID = service.parties->of(mei)->id, .dwPlayerID = meisID});
    client.send(_PACKET_REQUEST_PARTY_CREATE{});
    tap(rows<UIPartyData>(search->_uiTableParty).at(0)->_btnJoin);
    run(0.5);
    EXPECT_EQ(Pilot::text("MessagePopup.labelMessage"), "This party has broken up.");
    MessageBox::Clear();
    run(0.5);
    tap(rows<UIPartyData>(search->_uiTableParty).at(0)->_btnJoin);
    ASSERT_TRUE(waitFor([&] { return party->IsMyParty(meisID); }));
    EXPECT_FALSE(search->object()->isActive());
    EXPECT_TRUE(panels()->_uiPartyManagement->object()->isActive());
}

TEST_F(PartySearchTest, LeaderInvitesNearbyPlayer)
{
    makeParty();
    EXPECT_EQ(searches(), 0) << "list is loaded only when opened";
    // Drops the reply for the friend list. Candidates from the same zone must appear without it.
    service.script("loadfriend", server::drop()); // works without the friend list
    lookForOthers();
    ASSERT_EQ(candidates().size(), 1u);
    EXPECT_EQ(searches(), 1);
    EXPECT_EQ(candidates()[0]->_labelName->text(), "Mei");
    tap(candidates()[0]->_btnInvite);
    ASSERT_EQ(client.all<_PACKET_SEND_PARTY_INVITE>().size(), 1u);
    ASSERT_EQ(candidates().size(), 1u);
    EXPECT_FALSE(candidates()[0]->_btnInvite->isEnabled()) << "already invited";
    const auto places = rows<UIPlayerData>(panels()->_uiPartyInvite->_uiTable1);
    ASSERT_EQ(places.size(), 5u);
    // The first place is the leader's, so the invitation holds the second until Mei answers. On
    // acceptance the same row changes from "Invited" to her name.
    EXPECT_EQ(places[1]->_labelEmpty->text(), "Invited");

    client.send(_PACKET_REQUEST_PARTY_REPLY{.nPartyID = party->_selfParty->nPartyID, .nAllow = 1});
    run(0.5);
    EXPECT_TRUE(candidates().empty());
    EXPECT_EQ(places[1]->_labelName->text(), "Mei");
    EXPECT_FALSE(places[1]->_labelEmpty->object()->isActive());
    tap(panels()->_uiPartyInvite->_btnBack);
    EXPECT_TRUE(panels()->_uiPartyManagement->object()->isActive());
    // The invitation panel is closed by now. A member who leaves must not cause another search in
    // the background.
    const int before = searches();
    client.send(_PACKET_REQUEST_PARTY_EXIT{.nPartyID = party->_selfParty->nPartyID, .dwPlayerID = meisID});
    run(0.5);
    EXPECT_EQ(searches(), before);
}

TEST_F(PartySearchTest, RemovesOfflinePlayerFromCandidates)
{
    makeParty();
    lookForOthers();
    ASSERT_EQ(candidates().size(), 1u);
    // The list was loaded while Mei was online, so her row is still there to tap. The refusal must
    // also remove it.
    service.disconnect(client.connection);
    tap(candidates()[0]->_btnInvite);
    EXPECT_EQ(Pilot::text("MessagePopup.labelMessage"), "This player is not here.");
    EXPECT_TRUE(candidates().empty());
}

TEST_F(PartySearchTest, InvitesFriendFromAnotherZone)
{
    service.sharedState->friendships.push_back({.players = {meisID, player.record.dwPlayerID}, .isMutual = true});
    mei.changeZone(102);
    makeParty();
    lookForOthers();
    // The first tab lists players of the zone, and Mei is in another one, though she is a friend.
    EXPECT_TRUE(candidates().empty());
    const auto& tabs = panels()->_uiPartyInvite->_uiToggle;
    service.lag = 1;
    tap(tabs[1]);
    // The reply for the second tab contains Mei but arrives when the third is selected. It must be
    // ignored, or she would appear in the wrong list.
    tap(tabs[2]); // before the first reply
    run(4);
    EXPECT_EQ(service.last<_PACKET_REQUEST_PARTYMEMBER_FIND>()->nType, 2);
    EXPECT_TRUE(candidates().empty());
    service.lag = 0;
    // Selecting the tab again must send a new search, as the earlier reply was not kept for it.
    tap(tabs[1]);
    ASSERT_TRUE(waitFor([] { return candidates().size() == 1; }));
    tap(candidates()[0]->_btnInvite);
    EXPECT_FALSE(client.all<_PACKET_SEND_PARTY_INVITE>().empty());
}
