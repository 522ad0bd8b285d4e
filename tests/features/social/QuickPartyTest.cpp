/*
 * Plays through the party tab and the damage meter of the quest tracker, while a second player,
 * Mei, takes part through her own client. State reaches the game in two ways: taps on the panel
 * send requests that the service answers, and packets pushed with `player.send` put it directly
 * into a given situation. The tests then let time pass with `run` or `waitFor`, and read the
 * outcome from the widgets, from PartyManager and from the requests that the service counted.
 * Steps within a test build on each other, so their order and the waiting times matter.
 */
#include "../../world/InZone.h"
#include "engine/text/Markup.h"
#include "features/quests/InterQuickQuest.h"
#include "features/social/InterChattingMini.h"
#include "features/social/InterParty.h"
#include "features/social/PartyManager.h"
#include "net/protocol/packets/Party.h"
#include "net/protocol/packets/World.h"
#include "server/world/Zone.h"
#include "tables/rows/CreatureRows.h"

/// Fixture that opens the party tab of the quest tracker.
class QuickPartyTest : public WithMei
{
protected:
    // Must stay ahead of `panel`, which is initialised through it.
    const Ref<InterQuickQuest> tracker = window<InterQuickQuest>(NGType::QuickQuest);
    const Ref<UIQuickParty> panel = tracker->uiQuickParty;
    const Ref<PartyManager> party = PartyManager::instance();

    QuickPartyTest() { tap(tracker->tab[1]); }

    // Counts active rows, because the length of `_charInfo` does not tell how many members are
    // shown.
    size_t rows() const
    {
        return static_cast<size_t>(
            std::ranges::count_if(panel->_charInfo, [](const auto& row) { return row->object()->isActive(); }));
    }
    /// Returns a party of four other members and the player.
    _PARTY partyOfFive() const
    {
        _PARTY record{.nPartyID = 7, .dwLeaderID = 2001};
        // `i` is raised while the name is built, after the ID has used it. The first member is
        // therefore 2001, "Friend 1", who is also the leader, and the third is 2003, "Friend 3".
        for (size_t i = 0; _PARTY_MEMBER & member : record.PartyMember) {
            member = {.eMemberState = eMEMBERSTATE::MEMBERSTATE_MEMBER, .nOnline = 1, .PCInfo = mei.creature()};
            member.PCInfo.dwPlayerID = static_cast<uint32_t>(2001 + i);
            member.PCInfo.szName = "Friend " + std::to_string(++i);
        }
        // Only the creature data is replaced. The member state and the online flag set by the loop
        // stay, so the player counts as a joined member.
        record.PartyMember[4].PCInfo = player.creature();
        return record;
    }
    // Replaces the whole party state of the client. The party window is closed afterwards, in case
    // the update has opened it.
    void tell(const _PARTY& record)
    {
        player.send(_PACKET_BROADCAST_PARTY_UPDATE{.PartyInfo = record});
        run(0.3);
        backToField();
    }
    /// Closes the party window if it is open.
    static void backToField()
    {
        if (const auto party = window<NGUIBehaviour>(NGType::Party)) party->OnClose(false);
        run(0.1);
    }
};

TEST_F(QuickPartyTest, MatchesTwoSearchingPlayers)
{
    // Mei searches first, so the player's tap finds somebody waiting.
    client.send(_PACKET_REQUEST_PARTY_AUTO_MATCH{.nPartyID = -1});
    tap(panel->_btnAutoParty);
    ASSERT_TRUE(waitFor([&] { return party->IsParty(); }));
    backToField();
    // The party has two members but one row, as the player is not listed.
    EXPECT_EQ(rows(), 1u);
    EXPECT_TRUE(party->IsMyParty(mei.record.dwPlayerID));
    EXPECT_FALSE(panel->_btnAutoPartyCancel->object()->isActive());
    // Reads the update that Mei's client received. The player is in slot 1 here, and the same slot
    // has ID 0 after the player has left.
    EXPECT_EQ(client.all<_PACKET_BROADCAST_PARTY_UPDATE>().back()->PartyInfo.PartyMember[1].PCInfo.szName,
              player.record.szNickName.view());
    const auto& row = panel->_charInfo[0];
    EXPECT_EQ(row->_name->text(), "Mei");
    EXPECT_FALSE(row->_block->isActive());

    // Half of full health gives 0.5. The limit of 0.6 leaves some room above that.
    mei.point(ePOINT::HP) /= 2;
    ASSERT_TRUE(waitFor([&] { return row->_hp->value() < 0.6f; })) << "health of the member updates";
    // Mei is still in the same zone, only too far away: the row is blocked, but names no place.
    // The place appears once her zone differs.
    mei.record.Pos.vPos.x += 25;
    EXPECT_TRUE(waitFor([&] { return row->_block->isActive(); })) << "out of range";
    EXPECT_EQ(row->labelPlace->text(), "");
    mei.record.Pos.nZone = 703;
    EXPECT_TRUE(waitFor([&] { return row->labelPlace->text() == "Alone: 3F The First Bell"; }));

    party->SendLeavePacket(player.record.dwPlayerID);
    EXPECT_TRUE(waitFor([&] { return !party->IsParty(); }));
    EXPECT_TRUE(panel->_objMenu->isActive());
    EXPECT_EQ(client.all<_PACKET_BROADCAST_PARTY_UPDATE>().back()->PartyInfo.PartyMember[1].PCInfo.dwPlayerID, 0u);
}

TEST_F(QuickPartyTest, MarksOfflineMembers)
{
    client.send(_PACKET_REQUEST_PARTY_AUTO_MATCH{.nPartyID = -1});
    tap(panel->_btnAutoParty);
    ASSERT_TRUE(waitFor([&] { return party->IsParty(); }));
    backToField();
    const auto& row = panel->_charInfo[0];
    ASSERT_FALSE(row->_block->isActive());
    // Losing the connection is not the same as leaving: the member keeps the row, which is blocked
    // and labelled instead.
    service.disconnect(client.connection);
    EXPECT_TRUE(waitFor([&] { return row->_block->isActive(); }, 5));
    // Looks at the newest chat message only, without markup, so nothing else may be written to the
    // chat before the check.
    const auto news = [] { return stripMarkup(InterChattingMini::Filtered().back()->chatMessage.message); };
    EXPECT_EQ(news(), "Mei is not in the game any more.");
    EXPECT_EQ(row->labelPlace->text(), "Not in the game");
    tap(panel->_btnPartyInfo);
    // The card in the party window has a separate label for inactive members and leaves the zone
    // empty, while the quick row shows the same text in its place label.
    const auto card = window<InterParty>(NGType::Party)->_uiPartyManagement->_uiTable->items().at(0)->get<PartyChar>();
    EXPECT_EQ(card->_zone->text(), "");
    EXPECT_EQ(card->_lableInactivation->text(), "Not in the game");
    backToField();
    PlainClient again(service);
    again.enter("Mei");
    run(1.5);
    EXPECT_EQ(news(), "Mei is in the game again.");
    EXPECT_EQ(row->labelPlace->text(), "");
}

TEST_F(QuickPartyTest, RepeatsSearchUntilCancelled)
{
    const auto requests = [&] { return service.count<_PACKET_REQUEST_PARTY_AUTO_MATCH>(); };
    // Code 0 does not end the search. The tap sends request 1, the repetition within ten seconds
    // is request 2, and AutoMatchParty sends request 3.
    service.script<_PACKET_REQUEST_PARTY_AUTO_MATCH>(server::refuse(0).again(2));
    tap(panel->_btnAutoParty);
    EXPECT_EQ(requests(), 1);
    EXPECT_FALSE(panel->_objMenu->isActive());
    run(10);
    EXPECT_EQ(requests(), 2);
    party->AutoMatchParty(102);
    run(0.3);
    EXPECT_TRUE(Pilot::text("InterMessage.labelMessage").starts_with("Looking for a party."));
    tap(panel->_btnAutoPartyCancel);
    EXPECT_FALSE(Pilot::find("InterMessage")) << "search was cancelled";
    EXPECT_TRUE(panel->_objMenu->isActive());
    // Ten seconds were enough for a repetition above, so a search that survived the cancellation
    // would show up in this time.
    run(21);
    EXPECT_EQ(requests(), 3);

    // Starts at a value other than the expected 1, which proves that the callback has run.
    int32_t code = 0;
    panel->pckPartyCreate([&](int32_t reply) { code = reply; }, 101);
    ASSERT_TRUE(waitFor([&] { return party->IsParty(); }));
    EXPECT_EQ(code, 1);
    backToField();
    EXPECT_TRUE(panel->_objParty->isActive());
    panel->OnAutoPartyMatch(1, 102);
    // Long enough for a single player's search to repeat, yet the count rises only from 3 to 4.
    run(11);
    EXPECT_EQ(requests(), 4) << "a party searches once";
    EXPECT_FALSE(panel->_btnAutoPartyCancel->object()->isActive());
}

TEST_F(QuickPartyTest, CancelledSearchMatchesNoParty)
{
    tap(panel->_btnAutoParty);
    run(0.5);
    tap(panel->_btnAutoPartyCancel);
    // Gives the cancellation time to reach the service before Mei searches. Otherwise she could be
    // matched with the player's old request.
    run(0.5);
    client.send(_PACKET_REQUEST_PARTY_AUTO_MATCH{.nPartyID = -1});
    run(1);
    EXPECT_FALSE(party->IsParty());
    EXPECT_FALSE(MessageBox::top());
    // Mei's request is still waiting, so a new search by the player succeeds at once.
    tap(panel->_btnAutoParty);
    EXPECT_TRUE(waitFor([&] { return party->IsParty(); }));
}

TEST_F(QuickPartyTest, ReportsRefusedSearchOnce)
{
    MessageBox::Inst();
    // Unlike code 0, this error ends the search. Further refusals are scripted so that an unwanted
    // repetition would be refused as well, and would show in the count.
    service.script<_PACKET_REQUEST_PARTY_AUTO_MATCH>(server::refuse(ErrorCode::ERROR_CONDITION).again(3));
    party->AutoMatchParty(102);
    run(25);
    EXPECT_EQ(service.count<_PACKET_REQUEST_PARTY_AUTO_MATCH>(), 1);
    EXPECT_TRUE(panel->_objMenu->isActive());
    ASSERT_TRUE(MessageBox::top());
    Pilot::press("MessagePopup.buttonDatas0.button");
    run(0.5);
    // One press must be enough, since a second report would leave another box open.
    EXPECT_FALSE(MessageBox::top());
}

TEST_F(QuickPartyTest, ListsJoinedMembersOnly)
{
    _PARTY record = partyOfFive();
    record.PartyMember[4] = {};
    tell(record);
    EXPECT_FALSE(party->_selfParty) << "the player is not a member";
    record = partyOfFive();
    record.PartyMember[4].eMemberState = eMEMBERSTATE::MEMBERSTATE_INVITE;
    tell(record);
    EXPECT_FALSE(party->_selfParty) << "the player is only invited";

    record = partyOfFive();
    // Keeps the search running, so that the party update arrives in the middle of it.
    service.script<_PACKET_REQUEST_PARTY_AUTO_MATCH>(server::refuse(0));
    tap(panel->_btnAutoParty);
    tell(record);
    EXPECT_EQ(rows(), 4u);
    EXPECT_FALSE(panel->_btnAutoPartyCancel->object()->isActive()) << "joining another party ends the search";
    // Friend 2 is only invited and gets no row, so the others move up: row 0 is Friend 1, row 1 is
    // Friend 3 and row 2 is Friend 4. The changed zone of slot 2 therefore blocks row 1.
    record.PartyMember[1].eMemberState = eMEMBERSTATE::MEMBERSTATE_INVITE;
    record.PartyMember[2].PCInfo.Move.nZone = 102;
    tell(record);
    EXPECT_EQ(rows(), 3u);
    EXPECT_EQ(panel->_charInfo[1]->_name->text(), "Friend 3");
    EXPECT_TRUE(panel->_charInfo[1]->_block->isActive());
    EXPECT_FALSE(panel->_charInfo[2]->_block->isActive());

    // Addresses the member by ID, not by slot: 2003 is Friend 3, shown in row 1.
    player.send(_PACKET_BROADCAST_PARTYMEMBER_UPDATE{.dwPlayerID = 2003, .nLevel = 33, .nOnline = 1});
    run(0.2);
    EXPECT_EQ(panel->_charInfo[1]->_level->text(), "33");
    player.send(_PACKET_SEND_PARTY_KICKOUT{});
    run(0.2);
    EXPECT_FALSE(party->_selfParty);
    EXPECT_TRUE(panel->_objMenu->isActive());
}

// ---- The damage meter

class QuickDamageTest : public QuickPartyTest
{
protected:
    const Ref<UIQuickDamage> meter = tracker->uiQuickDamage;
    using Line = std::array<std::string, 3>;

    /// Returns the rank, name and damage percentage in each row of the damage meter, from the top.
    std::vector<Line> lines() const
    {
        std::vector<Line> lines;
        for (const auto& item : meter->uiTable->items()) {
            const auto row = item->get<QuickDamageItem>();
            lines.push_back({row->labelNum->text(), row->labelName->text(), row->labelPercent->text()});
        }
        return lines;
    }
    // Hides `tell` of the base class. It sends the packet as it is and does not close the party
    // window.
    template <class Packet> void tell(const Packet& packet)
    {
        player.send(packet);
        run(0.2);
    }
    _PACKET_BROADCAST_DAMAGE_METER damage(int32_t own, int32_t meis, int32_t lins) const
    {
        // The third entry is empty on purpose: the meter has to skip it and still find Lin behind
        // it.
        return {.DamageMeter = {{{player.record.dwPlayerID, "I", own}, {900, "Mei", meis}, {}, {901, "Lin", lins}}}};
    }
};

TEST_F(QuickDamageTest, RanksPartyByDamage)
{
    // The total is 500, so 300 gives 60% and 100 gives 20%. Equal damage keeps the order of the
    // packet, with "I" before Lin.
    tell(damage(100, 300, 100));
    tap(tracker->tab[2]);
    EXPECT_EQ(lines(), (std::vector<Line>{{"1", "Mei", "60%"}, {"2", "I", "20%"}, {"3", "Lin", "20%"}}));
    tell(damage(0, 0, 0));
    EXPECT_EQ(lines()[0][2], "60%") << "empty update changes nothing";
    // The sum of 6,000,000,000 does not fit into 32 bits, although each value does.
    tell(damage(2'000'000'000, 2'000'000'000, 2'000'000'000));
    EXPECT_EQ(meter->labelPercent->text(), "33%");
    EXPECT_EQ(lines()[2][2], "33%");

    auto others = damage(100, 300, 100);
    // Takes Lin's slot, so her row must disappear. The new total is 1000, which gives 60%, 30% and
    // 10%.
    others.DamageMeter[3] = {902, "Gao", 600};
    tell(others);
    EXPECT_EQ(lines(), (std::vector<Line>{{"1", "Gao", "60%"}, {"2", "Mei", "30%"}, {"3", "I", "10%"}}));
}

TEST_F(QuickDamageTest, ShowsFieldBossRankingOfServer)
{
    _PACKET_SEND_BOSS_DAMAGE_METER packet;
    // Percentages and ranks come from the server. The slots are in reverse order of rank, which
    // shows that rows are sorted by `nRank`.
    packet.BossDamageMeter[0] = {.nPlayerID = 5, .szNickName = "Lin", .nDamage = 10, .nPer = 20, .nRank = 2};
    packet.BossDamageMeter[1] = {.nPlayerID = 6, .szNickName = "Mei", .nDamage = 40, .nPer = 80, .nRank = 1};
    // No row contains 29, so the label can only have taken it from this field.
    packet.MyBossDamageMeter.nPer = 29;
    tell(packet);
    tap(tracker->tab[2]);
    EXPECT_EQ(lines(), (std::vector<Line>{{"1", "Mei", "80%"}, {"2", "Lin", "20%"}}));
    EXPECT_EQ(meter->labelPercent->text(), "29%");
    packet.BossDamageMeter[0] = {.nPlayerID = 5, .szNickName = "Lin", .nDamage = 60, .nPer = 60, .nRank = 1};
    packet.BossDamageMeter[1] = {.nPlayerID = 6, .szNickName = "Mei", .nDamage = 40, .nPer = 40, .nRank = 2};
    tell(packet);
    EXPECT_EQ(lines(), (std::vector<Line>{{"1", "Lin", "60%"}, {"2", "Mei", "40%"}}));

    // The tab outlasts nine seconds without a new packet, but not ten and a half. Hiding it also
    // empties the list.
    run(9);
    EXPECT_TRUE(tracker->tab[2]->object()->isActive());
    run(1.5);
    EXPECT_FALSE(tracker->tab[2]->object()->isActive());
    EXPECT_TRUE(lines().empty());
}

TEST_F(QuickDamageTest, UpdatesBossRankingOncePerSecond)
{
    constexpr int32_t irontooth = 3004;
    server::Zone& zone = player.zone();
    server::Creature& boss = zone.creatures.begin()->second;
    boss.row = service.tables.mTableCreature.Find(irontooth);
    // Writes to the table row that the boss points to, before the first hit, so that the damage
    // counts as damage to a world boss.
    const_cast<_TABLE_CREATURE*>(boss.row)->dwGrade = +eNPC_GRADE::eNPC_GRADE_WORLD_BOSS;
    zone.hurt(boss, 30, mei);
    run(0.3);
    EXPECT_FALSE(tracker->tab[2]->object()->isActive()) << "the player has not attacked";
    zone.hurt(boss, 5, player);
    run(0.8);
    EXPECT_FALSE(tracker->tab[2]->object()->isActive());
    // The hits fall at about 0, 0.3 and 1.1 seconds. The player's first hit comes too soon after
    // Mei's to be sent. The second one brings both: 30 of 40 is 75%, and 5 + 5 of 40 is 25%.
    zone.hurt(boss, 5, player);
    run(0.3);
    tap(tracker->tab[2]);
    EXPECT_EQ(lines(), (std::vector<Line>{{"1", "Mei", "75%"}, {"2", player.record.szNickName.str(), "25%"}}));
    EXPECT_EQ(meter->labelPercent->text(), "25%");
}
