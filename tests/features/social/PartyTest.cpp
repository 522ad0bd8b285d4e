/*
 * The tests play a party from both sides: the player through the real windows and message boxes,
 * and Mei through packets sent by a plain client, both against a service in the same process.
 * Checks on `party` or a window read what the player's client has learned, while `service.parties`
 * and the player records hold the service's own state. A change on one side reaches the other as
 * time passes, so `run` or `waitFor` stands between an action and its check. In a message box,
 * button 0 closes a notice, button 1 agrees and button 2 declines.
 */
#include "net/protocol/packets/Party.h"
#include "../../SampleIds.h"
#include "../../world/InZone.h"
#include "engine/text/Markup.h"
#include "features/quests/InterFieldBoss.h"
#include "features/quests/InterQuickQuest.h"
#include "features/quests/StageClear.h"
#include "features/social/InterChattingMini.h"
#include "features/social/InterParty.h"
#include "features/social/PartyManager.h"
#include "net/protocol/packets/Arena.h"
#include "net/protocol/packets/World.h"
#include "player/Creatures.h"
#include "player/User.h"
#include "server/features/arena/TeamArena.h"
#include "server/SharedState.h"
#include "server/world/Dungeon.h"
#include "server/world/Dungeons.h"
#include "server/world/Parties.h"
#include "server/world/Zone.h"
#include "tables/rows/CreatureRows.h"
#include "tables/rows/ZoneRows.h"
#include "ui/InterMessage.h"
#include "ui/MessageBox.h"
#include "ui/MessagePopup.h"
#include "ui/Windows.h"

namespace
{
// The second gallery is open to players who have a record of the first. The first needs level 10,
// so the fixture's level 12 admits both players.
constexpr int32_t gallery = 1101, deeperGallery = 1102;

/// Fixture for parties. The player and a second player, Mei, have level 12, enough for the easiest party dungeons and raids.
class PartyTest : public WithMei
{
protected:
    // The client's view of the party. It can lag behind the service, so tests that change
    // `service.parties` directly let time pass before they ask it.
    const Ref<PartyManager> party = PartyManager::instance();
    const uint32_t ownID = player.record.dwPlayerID, meisID = mei.record.dwPlayerID;

    PartyTest()
    {
        MessageBox::Inst();
        mei.point(ePOINT::LEVEL) = 12;
        while (player.point(ePOINT::LEVEL) < 12) player.addExperience(10'000);
        run(4); // the level-up effect ends
    }

    /// Creates a party with the button of the quest tracker.
    void found()
    {
        // The button is on the second tab of the tracker, so that tab has to be opened first.
        const auto tracker = window<InterQuickQuest>(NGType::QuickQuest);
        tap(tracker->tab[1]);
        tap(tracker->uiQuickParty->_btnCreate);
        // A fatal assertion in a helper returns from the helper only. The calling test goes on
        // after a failure here.
        ASSERT_TRUE(party->IsLeader());
    }
    // Mei joins by the party's ID without an invitation. The ID comes from the client's copy, so
    // the player must already have a party. Return code 1 means success, and the half second lets
    // the player's client hear of the new member.
    void meiJoins()
    {
        EXPECT_EQ(
            client
                .ask<_PACKET_RESPONSE_PARTY_JOIN>(_PACKET_REQUEST_PARTY_JOIN{.nPartyID = party->_selfParty->nPartyID})
                ->nReturnCode,
            1);
        run(0.5);
        EXPECT_TRUE(party->IsMember(meisID));
    }
    /// Lets Mei create a party and invite the player, and accepts the invitation.
    void joinMeis()
    {
        client.send(_PACKET_REQUEST_PARTY_CREATE{});
        // The ID is read from the service right after the creation packet is sent, so this order
        // matters: without the first packet Mei has no party to read it from.
        client.send(_PACKET_REQUEST_PARTY_INVITE{.nPartyID = service.parties->of(mei)->id, .dwPlayerID = ownID});
        run(0.5);
        // An invitation alone changes nothing for the client. Membership starts with the answer
        // given below.
        EXPECT_FALSE(party->IsParty());
        Pilot::press("MessagePopup.buttonDatas1.button");
        run(0.5);
        EXPECT_TRUE(party->IsMember(meisID));
    }
    // Sets the goal on the service and tells the members, then calls them with the start packet,
    // and finally moves Mei herself with the two zone packets. She must be in a party. No time
    // passes in here, so the caller has to run the clock before the player can see the call.
    void meiSetsOut()
    {
        server::Party& meis = *service.parties->of(mei);
        meis.zone = gallery;
        service.parties->tell(meis);
        client.send(_PACKET_REQUEST_PARTY_START{.nPartyID = meis.id, .nZoneID = gallery});
        client.send(_PACKET_REQUEST_CHANGE_ZONE{.nZoneID = gallery});
        client.send(_PACKET_REQUEST_JOIN_ZONE{.nZoneID = gallery});
    }
    // Defeats the monsters in Mei's dungeon on the service. She has to be in a dungeon already,
    // because the cast to a reference throws for another kind of zone.
    void meiWins()
    {
        // Keeps Mei alive while time passes: the loop can take up to 12 × 3 = 36 seconds.
        mei.point(ePOINT::HP) = 1'000'000;
        // Looking again every three seconds also reaches monsters that were not there at first.
        // The loop simply ends after twelve looks, so a dungeon that is still not won shows up in
        // the caller's checks.
        for (int looks = 0; looks < 12 && !dynamic_cast<server::Dungeon&>(mei.zone()).isOver(); ++looks) {
            run(3);
            // Iterates over a copy because a hit may remove creatures from the zone's map. For the
            // same reason each one is looked up again before it is hit: the copy may still list a
            // creature that has gone, and damage to the copy would not count.
            for (auto& [sequence, creature] : std::map(mei.zone().creatures))
                if (creature.row->dwType == eCREATURETYPE::MONSTER && mei.zone().creatures.contains(sequence))
                    mei.zone().hurt(mei.zone().creatures.at(sequence), 1'000'000, mei);
        }
    }
    // Gives an empty text when no message box is open, so one comparison can check both the
    // wording and the absence of a question.
    static std::string question() { return MessageBox::top() ? Pilot::text("MessagePopup.labelMessage") : ""; }
    static Ref<UIPartyManagement> panel() { return window<InterParty>(NGType::Party)->_uiPartyManagement; }
    // Places count from 0 and go on after the members: invited players and empty places have
    // cards, too. With two members, `card(2)` is the first place without one.
    static Ref<PartyChar> card(size_t place) { return panel()->_uiTable->items().at(place)->get<PartyChar>(); }
    static bool showsWindow() { return NGUIManager::instance()->IsLoadedActive(NGType::Party); }
    // Finds a goal by the text the player reads, and takes the first match. A name that is not in
    // the table is reported as a failure that quotes it.
    static Ref<UIPartyGoalItem> goal(const Ref<Table>& table, std::string_view name)
    {
        for (const auto& item : table->items())
            if (const auto goal = item->get<UIPartyGoalItem>(); goal->toggle->label->text() == name) return goal;
        ADD_FAILURE() << name;
        return nullptr;
    }
    // Asks the service, which decides on leadership, rather than the client. The player must be in
    // a party.
    uint32_t leader() { return service.parties->of(player)->leader(); }
};
} // namespace

TEST_F(PartyTest, LeaderChoosesGoalAndPartySetsOut)
{
    found();
    EXPECT_TRUE(showsWindow());
    EXPECT_EQ(panel()->txt_partyCount->text(), "Members: 1");
    EXPECT_EQ(panel()->_labelGoalMng->text(), "Anything");
    // Closes the notice after reading it, so that the next call starts without a message box and
    // cannot read the old text.
    const auto whyNot = [] {
        tap(panel()->_btnStart);
        const std::string text = Pilot::text("MessagePopup.labelMessage");
        Pilot::press("MessagePopup.buttonDatas0.button");
        run(0.5);
        return text;
    };
    EXPECT_EQ(whyNot(), "Choose a goal first.");
    party->SendGoalPacket(gallery, 0);
    run(0.5);
    // The goal is set now, so the next obstacle is named: a party of one lacks one member of the
    // required two.
    EXPECT_EQ(whyNot(), "Only two or more can set out: one is missing.");
    // Takes the goal back, so that the selection below starts from nothing and the confirm button
    // has to be disabled at first.
    party->SendGoalPacket(0, 0);
    meiJoins();
    EXPECT_EQ(panel()->txt_partyCount->text(), "Members: 2");
    EXPECT_EQ(card(1)->_name->text(), "Mei");

    const auto goals = panel()->_uiPartyGoalSetting;
    tap(panel()->_btnGoalMng);
    EXPECT_FALSE(goals->_btnOk->isEnabled()) << "no goal selected";
    tap(goal(goals->_uiTable1, "Party dungeons")->toggle);
    // A locked goal can still be tapped. It explains itself in its own row and leaves the confirm
    // button disabled.
    tap(goal(goals->_uiTable2, "The Gallery by Night")->toggle);
    EXPECT_FALSE(goals->_btnOk->isEnabled());
    EXPECT_EQ(goal(goals->_uiTable2, "The Gallery by Night")->labelWhyNot->text(), "The Walled-Up Gallery comes first");
    tap(goal(goals->_uiTable2, "The Walled-Up Gallery")->toggle);
    tap(goals->_btnOk);
    EXPECT_FALSE(goals->object()->isActive());
    EXPECT_EQ(panel()->_labelGoalMng->text(), "Party dungeons - The Walled-Up Gallery");
    // Opening the selection again must show the confirmed goal. Closing it with the other button
    // leaves that goal in place for the start below.
    tap(panel()->_btnGoalMng);
    EXPECT_TRUE(goal(goals->_uiTable2, "The Walled-Up Gallery")->toggle->value());
    tap(goals->_btnClose);

    // Forgets earlier packets, so the count of one below belongs to this start alone.
    client.received.clear();
    tap(panel()->_btnStart);
    ASSERT_EQ(client.all<_PACKET_RESPONSE_PARTY_START>().size(), 1u);
    EXPECT_EQ(client.all<_PACKET_RESPONSE_PARTY_START>()[0]->nZoneID, gallery);
    // The zone in the service's record is not enough: the client must also have finished its own
    // arrival before its windows can be checked.
    ASSERT_TRUE(waitFor([&] { return player.record.Pos.nZone == gallery && hasArrived(); }));
    EXPECT_FALSE(showsWindow());

    const auto tracker = window<InterQuickQuest>(NGType::QuickQuest);
    EXPECT_TRUE(tracker->uiQuickParty->object()->isActive()) << "party status is visible in the dungeon";
    entities->_MyChar->ExitDungeon({});
    ASSERT_TRUE(waitFor([&] { return player.record.Pos.nZone != gallery && hasArrived(); }));
    EXPECT_TRUE(tracker->uiQuickQuest->object()->isActive());
}

TEST_F(PartyTest, SharedDungeonCanBeTheGoal)
{
    // The local name hides the `valley` of the fixture's headers, which `OnlyLastPartyCallCounts`
    // uses.
    constexpr int32_t valley = 501, giantsGrave = 1501;
    found();
    meiJoins();
    // Starts from a different goal, so that the selection below has to replace an existing one and
    // not just fill an empty one.
    party->SendGoalPacket(giantsGrave, 0);
    run(0.5);
    EXPECT_EQ(panel()->_labelGoalMng->text(), "Giants - The Giant's Grave");
    const auto goals = panel()->_uiPartyGoalSetting;
    tap(panel()->_btnGoalMng);
    tap(goal(goals->_uiTable1, "Gathering")->toggle);
    tap(goal(goals->_uiTable2, "Crane Valley")->toggle);
    tap(goals->_btnOk);
    EXPECT_EQ(panel()->_labelGoalMng->text(), "Gathering - Crane Valley");
    client.received.clear();
    tap(panel()->_btnStart);
    ASSERT_TRUE(waitFor([&] { return player.record.Pos.nZone == valley && hasArrived(); }));
    EXPECT_EQ(client.all<_PACKET_RESPONSE_PARTY_START>().size(), 1u);

    // A member who stayed behind can follow alone.
    const _PACKET_REQUEST_PARTY_START start{.nPartyID = service.parties->of(mei)->id, .nZoneID = valley};
    // Mei is not the leader, yet her start is accepted with code 1, because her party has already
    // set out for this zone.
    EXPECT_EQ(client.ask<_PACKET_RESPONSE_PARTY_START>(start)->nReturnCode, 1);

    // A party created in a dungeon has no goal, although clients send the zone.
    service.parties->leave(mei);
    client.send(_PACKET_REQUEST_CHANGE_ZONE{.nZoneID = valley});
    client.send(_PACKET_REQUEST_PARTY_CREATE{.nZoneID = valley});
    EXPECT_EQ(service.parties->of(mei)->zone, 0);
}

TEST_F(PartyTest, NamesMembersWhoCannotSetOut)
{
    constexpr int32_t valley = 401;
    found();
    PlainClient gaosClient(service), yunsClient(service);
    server::Player &gao = gaosClient.enter("Gao"), &yun = yunsClient.enter("Yun");
    for (server::Player* player : {&gao, &yun}) player->point(ePOINT::LEVEL) = 12;
    server::Party& all = *service.parties->of(player);
    // Joining on the service skips the invitation and the player's answer, which are not the
    // subject here.
    for (server::Player* player : {&mei, &gao, &yun}) service.parties->join(all, *player);
    all.zone = gallery;
    // Assigning the zone changes the service's party only. This call passes it on to the members,
    // so that the player's panel has a goal to start.
    service.parties->tell(all);
    run(0.5);

    const auto whoCannot = [&] { // one message box for repeated taps
        // The position is taken once, before the first tap, so both taps hit the same spot even if
        // a message box has opened in between. With one box per tap, a second one would remain
        // after the button press, and the check at the end would fail.
        const Vec2 start(panel()->_btnStart->object()->worldPosition());
        for (int taps = 0; taps < 2; ++taps) {
            Finger finger;
            finger.pressAt(start);
            finger.release();
        }
        run(1);
        const std::string text = Pilot::text("MessagePopup.labelMessage");
        Pilot::press("MessagePopup.buttonDatas0.button");
        run(0.5);
        EXPECT_FALSE(MessageBox::top());
        return text;
    };
    const std::string notAll = "Not all of your party can go there now.";
    // Level 9 is one below the required 10. With Yun in another dungeon there are two different
    // reasons, so the expected text has a line for each, and players with the same reason share a
    // line.
    mei.point(ePOINT::LEVEL) = gao.point(ePOINT::LEVEL) = 9;
    yun.changeZone(valley);
    EXPECT_EQ(whoCannot(),
              notAll + "\nLevel 10 needed: Mei, Gao\nStill in " + PartyManager::ZoneName(valley) + ": Yun");
    // Removes both earlier reasons, so that the next text can name only the new one.
    mei.point(ePOINT::LEVEL) = gao.point(ePOINT::LEVEL) = 12;
    yun.changeZone(101);
    const _TABLE_ZONE& row = *service.tables.mTableZone.Find(gallery);
    server::Dungeons gaos(gao);
    gaos.enter(row);
    // Uses up the zone's whole daily allowance by counting as many clears as its row permits.
    for (int i = 0; i < row.dwClearnumber; ++i) gaos.countClear(row);
    EXPECT_EQ(whoCannot(), notAll + "\nDone for today: Gao");
    all.zone = deeperGallery;
    // An entry record of the first gallery is enough for the second, even without a clear. Mei
    // alone gets none. Level 20 for everybody keeps the level from becoming a second reason.
    for (server::Player* each : {&player, &gao, &yun}) each->dungeon(gallery) = {.nDungeonID = gallery};
    for (server::Player* each : {&player, &mei, &gao, &yun}) each->point(ePOINT::LEVEL) = 20;
    service.parties->tell(all);
    run(0.5);
    EXPECT_EQ(whoCannot(), notAll + "\nThe Walled-Up Gallery comes first: Mei");
    // Both requests are answered with scripted refusals: the start itself and the question who is
    // in the way. Without names, the client falls back to the general sentence.
    service.script<_PACKET_REQUEST_PARTY_START>(server::refuse(ErrorCode::ERROR_NOT_CONDITION_PARTY_MEMBER));
    service.script("partyhindrances", server::refuse(0));
    EXPECT_EQ(whoCannot(), notAll) << "earlier services send no names";
}

TEST_F(PartyTest, FieldBossGoalOpensItsPage)
{
    found();
    const auto goals = panel()->_uiPartyGoalSetting;
    tap(panel()->_btnGoalMng);
    tap(goal(goals->_uiTable1, "Field bosses")->toggle);
    tap(goal(goals->_uiTable2, "Old Frostfur")->toggle);
    tap(goals->_btnOk);
    EXPECT_EQ(panel()->_labelGoalMng->text(), "Field bosses - Old Frostfur");
    // A field boss needs no second member, unlike a dungeon: the party still consists of the
    // player alone.
    ASSERT_TRUE(panel()->_btnStart->isEnabled());
    tap(panel()->_btnStart);
    EXPECT_FALSE(showsWindow());
    const auto bosses = shownWindow<InterFieldBoss>(NGType::FieldBoss);
    ASSERT_TRUE(bosses);
    EXPECT_EQ(bosses->uiFieldBoss->labelName->text(), "Old Frostfur");
    EXPECT_EQ(bosses->uiFieldBoss->labelPosition->text(), PartyManager::ZoneName(102));

    // When the leader travels to the boss, the other members are asked.
    server::Party& both = *service.parties->of(player);
    service.parties->join(both, mei);
    run(0.5);
    client.received.clear();
    // Returns how many calls Mei has received since her packets were cleared. The count adds up
    // over both uses: 0 after the cancelled journey, then 1 after the confirmed one.
    const auto goThere = [&](const char* answer) {
        tap(Layouts::part(bosses->uiFieldBoss->object(), "OnClickWarp")->get<Button>());
        Pilot::press(answer);
        run(0.5);
        return client.all<_PACKET_RESPONSE_PARTY_START>().size();
    };
    ASSERT_EQ(goThere("MessagePopup.itemMark.close"), 0u) << "travel is cancelled";
    ASSERT_EQ(goThere("MessagePopup.buttonDatas1.button"), 1u);
    EXPECT_EQ(client.all<_PACKET_RESPONSE_PARTY_START>()[0]->nZoneID, 0) << "earlier clients ignore zone 0";
    MessageBox::Clear();
    bosses->OnClose(false);
    // Ends the player's own journey to the boss. Otherwise the check for travelling at the end
    // could succeed without Mei's call.
    entities->_MyChar->MoveStop();
    service.parties->lead(both, meisID);
    run(0.5);
    client.send(_PACKET_REQUEST_PARTY_START{.nZoneID = PartyManager::huntingZone});
    run(1);
    EXPECT_EQ(question(), "Mei sets out with your party: Old Frostfur.");
    EXPECT_FALSE(entities->_MyChar->isTravelling());
    // Nobody answers the question. One second after the call the player still stands, and eight
    // seconds later silence has counted as consent.
    run(8);
    EXPECT_TRUE(entities->_MyChar->isTravelling());
}

TEST_F(PartyTest, UsesDefaultNameInLanguageOfCreator)
{
    const auto nameOf = [&] { return service.parties->of(player)->name.str(); };
    found();
    run(0.5);
    EXPECT_EQ(nameOf(), "Wanderers");
    // The default name travels with the creation of the party. A separate renaming request would
    // mean that the party had the wrong name for a while.
    EXPECT_EQ(service.count<_PACKET_REQUEST_PARTY_NAME>(), 0) << "name is already set";
    tap(panel()->_btnLeave);
    run(0.5);
    Localization::setLanguage("zh-TW");
    run(0.5);
    found();
    run(0.5);
    EXPECT_EQ(nameOf(), "江湖行者");
    EXPECT_EQ(panel()->_labelName->text(), "江湖行者");
    tap(panel()->_btnLeave);
    run(0.5);

    // Matchmaking creates the party, with the player as leader.
    tap(window<InterQuickQuest>(NGType::QuickQuest)->uiQuickParty->_btnAutoParty);
    client.send(_PACKET_REQUEST_PARTY_AUTO_MATCH{.nPartyID = -1});
    run(1);
    ASSERT_TRUE(party->IsLeader());
    EXPECT_EQ(nameOf(), "江湖行者");
}

/// The easy and the hard raid share a limit of one clear a day.
TEST_F(PartyTest, ExcludesHarderRaidAfterEasyClear)
{
    constexpr int32_t raid = 1201, harderRaid = 1202;
    // The service and the client each have a clock, and both must show the same moment, because
    // the limit on clears depends on the day.
    service.setNow({2024, 1, 8, 12, 0});
    GameData::Inst()->SetServerTime({.nDate = 20240108, .nTime = 120000});
    // The levels of Mei and the player are set on the service. The last target is the client's own
    // copy, which the goal selection consults.
    mei.point(ePOINT::LEVEL) = player.point(ePOINT::LEVEL) = user().nPoint[+ePOINT::LEVEL] = 25;
    found();
    const auto goals = panel()->_uiPartyGoalSetting;
    // Leaves the selection without confirming, so the party's goal does not change and the calls
    // do not influence each other.
    const auto canChoose = [&](const char* name) {
        tap(panel()->_btnGoalMng);
        tap(goal(goals->_uiTable1, "Raids")->toggle);
        tap(goal(goals->_uiTable2, name)->toggle);
        const bool can = goals->_btnOk->isEnabled();
        tap(goals->_btnClose);
        return can;
    };
    EXPECT_TRUE(canChoose("The Boar King"));
    EXPECT_FALSE(canChoose("The Mother of Boars")) << "first raid was never entered";
    server::Dungeons dungeons(player);
    const _TABLE_ZONE& row = *service.tables.mTableZone.Find(raid);
    // Entering creates the record that opens the harder raid. No clear is needed for this.
    dungeons.enter(row);
    run(0.5);
    EXPECT_TRUE(canChoose("The Mother of Boars"));
    // One clear of the easy raid uses the shared limit, so the harder one is closed although it
    // has not been cleared itself.
    dungeons.countClear(row);
    dungeons.tell();
    run(0.5);
    EXPECT_FALSE(canChoose("The Mother of Boars"));
    // The service applies the same limit as the menu, so a request that does not come from the
    // menu is refused as well.
    EXPECT_THROW(dungeons.checkEntry(*service.tables.mTableZone.Find(harderRaid)), server::Refusal);
}

TEST_F(PartyTest, DelaysPartyCallWhileReadingAndAllowsJoining)
{
    joinMeis();
    const auto tracker = window<InterQuickQuest>(NGType::QuickQuest);
    // Closes the party window, which opened when the player joined. The mark for news is meant for
    // changes the player does not see.
    Finger::key(Key::Back);
    run(0.5);
    EXPECT_FALSE(tracker->partyNew->isActive()) << "change was seen";
    PlainClient gaosClient(service);
    server::Player& gao = gaosClient.enter("Gao");
    // Lets Gao join or leave and reports whether the tracker then marks the party tab. Gao must be
    // in Mei's party before he can leave it, so the calls alternate.
    const auto gaoMoves = [&](bool joins) {
        joins ? service.parties->join(*service.parties->of(mei), gao) : service.parties->leave(gao);
        run(0.5);
        return tracker->partyNew->isActive();
    };
    EXPECT_TRUE(gaoMoves(true));
    tap(tracker->tab[1]);
    EXPECT_FALSE(tracker->partyNew->isActive());
    EXPECT_FALSE(gaoMoves(false)) << "party list is visible";
    // Both players have level 12, one short of 13. After both have risen, the same check succeeds.
    EXPECT_FALSE(party->levelCheck(13));
    mei.point(ePOINT::LEVEL) = player.point(ePOINT::LEVEL) = 13;
    run(1.5);
    EXPECT_TRUE(party->levelCheck(13)) << "the player's own level counts, too";

    service.parties->leave(gao);
    Pilot::openWindow("Mail");
    meiSetsOut();
    // The call arrives under the mail window. Ten seconds later it is still held back, and the
    // mail window has not been closed for it.
    run(10);
    EXPECT_FALSE(MessageBox::top());
    EXPECT_TRUE(NGUIManager::instance()->IsLoadedActive(NGType::Mail));
    Finger::key(Key::Back);
    run(1);
    EXPECT_EQ(Pilot::text("MessagePopup.labelMessage"), "Mei sets out with your party: The Walled-Up Gallery.");
    // This call was held back before it was shown, and ten seconds without an answer leave the
    // player in the village. In `PartyWindowLeadsMemberAlongAutomatically`, where it is shown at
    // once, silence takes the player along.
    run(10);
    EXPECT_EQ(player.record.Pos.nZone, village) << "no consent without an answer";

    const auto row = tracker->uiQuickParty->_charInfo[0];
    EXPECT_EQ(row->labelPlace->text(), "The Walled-Up Gallery");
    tap(row->btnFollow);
    ASSERT_TRUE(waitFor([&] { return player.record.Pos.nZone == gallery && hasArrived(); }, 5));
    // Compares the zone objects and not their numbers. A dungeon can exist several times under one
    // number, and the player must be in Mei's.
    EXPECT_EQ(&player.zone(), &mei.zone());
    Pilot::openWindow("Mail");
    run(2);
    EXPECT_FALSE(row->btnFollow->object()->isOn());
}

TEST_F(PartyTest, PartyWindowLeadsMemberAlongAutomatically)
{
    joinMeis();
    ASSERT_TRUE(showsWindow()) << "opens with a new party";
    meiSetsOut();
    run(1.5);
    EXPECT_EQ(question(), "Mei sets out with your party: The Walled-Up Gallery.");
    // No button is pressed: the call itself has to bring the player to Mei when its answer time
    // ends.
    ASSERT_TRUE(waitFor([&] { return player.record.Pos.nZone == gallery && hasArrived(); }, 20));
    EXPECT_EQ(&player.zone(), &mei.zone());
}

TEST_F(PartyTest, ReviveWindowOffersReturnOnlyToLivingMembers)
{
    joinMeis();
    meiSetsOut();
    ASSERT_TRUE(waitFor([&] { return player.record.Pos.nZone == gallery && hasArrived(); }, 20));
    run(1);
    const auto line = [] { return Pilot::text("InterRevive._labelText1"); };
    // The revive window is opened directly, without a death of the player. Its advice depends on
    // Mei and changes while the window stays open, when she falls and when she is healed.
    EntityMgr::AskToRevive();
    run(0.5);
    EXPECT_EQ(line(), "Leave, and \"Set out\" brings you back to your friends.");
    mei.point(ePOINT::HP) = 0;
    run(1.5);
    EXPECT_EQ(line(), "Nothing is lost. Try again.") << "Mei may leave, too";
    mei.heal();
    run(1.5);
    EXPECT_EQ(line(), "Leave, and \"Set out\" brings you back to your friends.");
}

TEST_F(PartyTest, ResultScreenAllowsNextPartyCall)
{
    joinMeis();
    meiSetsOut();
    ASSERT_TRUE(waitFor([&] { return &player.zone() == &mei.zone() && hasArrived(); }, 20));
    ownCharacter()->Warp({50, 0, 165});
    meiWins();
    // Mei goes back to the village by herself and calls again, while the player is still in the
    // dungeon they have won. The second call therefore meets a player whose result screen is yet
    // to come.
    client.send(_PACKET_REQUEST_CHANGE_ZONE{.nZoneID = village});
    client.send(_PACKET_REQUEST_JOIN_ZONE{.nZoneID = village});
    run(0.5);
    meiSetsOut();
    EXPECT_FALSE(StageClear::ShowsResult()) << "last monster dies near the player";
    ASSERT_TRUE(waitFor([] { return StageClear::ShowsResult(); }, 10));
    run(1.5);
    EXPECT_EQ(question(), "Mei sets out with your party: The Walled-Up Gallery.");
    // The zone number would not do here, because the player is already in a gallery. Only the
    // comparison with Mei's zone shows the move from the won dungeon to the new one.
    ASSERT_TRUE(waitFor([&] { return &player.zone() == &mei.zone() && hasArrived(); }, 20));
    EXPECT_FALSE(StageClear::ShowsResult());
}

TEST_F(PartyTest, RefusesEntryAfterPartyHasWon)
{
    joinMeis();
    // The mail window holds the call back until Mei has won. The player can therefore agree only
    // when it is too late to enter.
    Pilot::openWindow("Mail");
    meiSetsOut();
    meiWins();
    Finger::key(Key::Back);
    run(1);
    Pilot::press("MessagePopup.buttonDatas1.button"); // agrees to follow
    run(2);
    EXPECT_EQ(question(), "Not all of your party can go there now.\nReading the result of The Walled-Up Gallery: Mei");
    EXPECT_NE(player.record.Pos.nZone, gallery) << "would be alone there";
}

/// During automatic play, the character may fight for hours while the player is away.
TEST_F(PartyTest, AutoPlayDoesNotDelayQuestions)
{
    constexpr int32_t boar = 3001;
    // Brings the character to the boar's home and waits up to a minute until automatic play has
    // started a fight, so that the question which follows arrives in the middle of it.
    const auto hunts = [&] {
        own->Warp(Vector3(entities->GetHomePosition(boar).vPos));
        own->SetCurrentBehaviour(EntityMyself::CurrentBehaviour::AutoPlay);
        return waitFor([&] { return own->_BattleMode(); }, 60);
    };
    ASSERT_TRUE(hunts());
    client.send(_PACKET_REQUEST_PARTY_CREATE{});
    client.send(_PACKET_REQUEST_PARTY_INVITE{.dwPlayerID = ownID});
    run(1);
    EXPECT_EQ(question(), "Mei invites you to a party. Do you join?");
    Pilot::press("MessagePopup.buttonDatas1.button");
    run(1);
    service.parties->lead(*service.parties->of(mei), ownID);
    // Starts a fight again, because the second question has to arrive during one as well.
    ASSERT_TRUE(hunts());
    client.send(_PACKET_REQUEST_PARTY_LEADER_ENTRUST{});
    // The leader's silence hands over the lead only after the question has been shown. The change
    // of leader thus proves that the fight did not hold it back.
    run(12);
    EXPECT_EQ(leader(), meisID);
}

TEST_F(PartyTest, DeclinedPartyCallCanBeFollowedLater)
{
    joinMeis();
    Finger::key(Key::Back);
    meiSetsOut();
    run(1.5);
    EXPECT_EQ(Pilot::text("MessagePopup.labelMessage"), "Mei sets out with your party: The Walled-Up Gallery.");
    Pilot::press("MessagePopup.buttonDatas2.button");
    run(10);
    EXPECT_NE(player.record.Pos.nZone, gallery);
    EXPECT_TRUE(stripMarkup(InterChattingMini::Filtered().back()->chatMessage.message).starts_with("You stay behind."));

    const auto tracker = window<InterQuickQuest>(NGType::QuickQuest);
    tap(tracker->tab[1]);
    tap(tracker->uiQuickParty->_btnPartyInfo);
    // For a member whose party is already under way, this button follows it. The player has asked
    // for the journey, so no further question is answered here.
    tap(panel()->_btnStart);
    ASSERT_TRUE(waitFor([&] { return player.record.Pos.nZone == gallery && hasArrived(); }, 5))
        << "requested by the player";
    EXPECT_EQ(&player.zone(), &mei.zone());
}

TEST_F(PartyTest, QuestTrackerLeadsToPartyDungeon)
{
    joinMeis();
    Finger::key(Key::Back); // closes the party window
    // Collects the tracker's visible rows for party dungeons by the start of their object names.
    // Rows that exist but are switched off do not count.
    const auto rows = [] {
        std::vector<Ref<QuickQuestItem>> shown;
        const auto quests = window<InterQuickQuest>(NGType::QuickQuest)->uiQuickQuest;
        for (const auto& row : quests->object()->getAllBelow<QuickQuestItem>())
            if (row->object()->name.starts_with("0_dungeon_") && row->object()->isOn()) shown.push_back(row);
        return shown;
    };
    run(2);
    EXPECT_TRUE(rows().empty());
    meiSetsOut();
    run(1.5);
    Pilot::press("MessagePopup.buttonDatas2.button"); // declines the call
    run(2);
    ASSERT_EQ(rows().size(), 1u);
    EXPECT_EQ(rows()[0]->labelTitle->text(), "Your party fights!");
    // Repeated taps must lead to one question and must not confirm it by accident.
    tapThrice(Layouts::part(rows()[0]->object(), "OnClick")->get<Button>());
    EXPECT_EQ(question(), "Do you want to go to The Walled-Up Gallery?");
    Pilot::press("MessagePopup.buttonDatas1.button");
    ASSERT_TRUE(waitFor([&] { return player.record.Pos.nZone == gallery && hasArrived(); }, 10));
    EXPECT_EQ(&player.zone(), &mei.zone());

    own->ExitDungeon({});
    ASSERT_TRUE(waitFor([&] { return player.record.Pos.nZone != gallery && hasArrived(); }, 10));
    run(1);
    EXPECT_EQ(rows().size(), 1u) << "can return after leaving";
    // 100 clears exceed the daily limit and hide the row, and 0 brings it back. The order matters:
    // with 0 last, the row is visible again before Mei wins, so its absence at the end is due to
    // her victory.
    for (const int32_t clears : {100, 0}) {
        for (_DUNGEON_DATA& record : player.record.DungeonData) record.nClearCount = clears;
        run(2);
        EXPECT_EQ(rows().empty(), clears > 0) << "shown only if entry is allowed";
    }
    meiWins();
    run(2);
    EXPECT_TRUE(rows().empty());
}

TEST_F(PartyTest, OnlyLastPartyCallCounts)
{
    joinMeis();
    Finger::key(Key::Back);
    // Unlike `meiSetsOut`, this only calls the party and leaves Mei where she is. It can therefore
    // be repeated without moving her.
    const auto call = [&] {
        server::Party& meis = *service.parties->of(mei);
        meis.zone = gallery;
        service.parties->tell(meis);
        client.send(_PACKET_REQUEST_PARTY_START{.nPartyID = meis.id, .nZoneID = gallery});
        run(1.5);
    };
    call();
    call();
    // Two calls came in, but one refusal is given. If the first call were still pending, the ten
    // seconds that follow would take the player to the gallery.
    Pilot::press("MessagePopup.buttonDatas2.button");
    run(10);
    EXPECT_EQ(player.record.Pos.nZone, village) << "one refusal is enough";

    call();
    // With the 1.5 seconds in `call`, 6.8 seconds have passed when the player leaves for another
    // zone. The rest of the answer time runs out on the way and must not redirect the journey.
    run(5.3); // the answer time ends while the player travels
    entities->_MyChar->ChangeZone(valley, {});
    run(10);
    EXPECT_EQ(player.record.Pos.nZone, valley);
    entities->_MyChar->ExitDungeon({});
    ASSERT_TRUE(waitFor([&] { return player.record.Pos.nZone == village && hasArrived(); }));

    call();
    service.parties->leave(player);
    PlainClient gaosClient(service);
    // The call is still open when the player changes to Gao's party. It belongs to the old party,
    // so the new membership must not bring it into effect.
    service.parties->join(service.parties->create(gaosClient.enter("Gao"), 0), player);
    run(10);
    EXPECT_TRUE(party->IsParty());
    EXPECT_EQ(player.record.Pos.nZone, village);
}

TEST_F(PartyTest, HandlesInvitationsBySettingAndTimeout)
{
    client.send(_PACKET_REQUEST_PARTY_CREATE{});
    const int32_t id = service.parties->of(mei)->id;
    const auto invite = [&] {
        client.send(_PACKET_REQUEST_PARTY_INVITE{.nPartyID = id, .dwPlayerID = ownID});
        run(0.5);
    };
    // Reads the open invitations on the service. A refusal by the client shows up here as an empty
    // list, whether the player or a setting has refused.
    const auto isInvited = [&] { return !service.parties->invited(*service.parties->of(mei)).empty(); };
    GameData::userSetting.allowHero = false;
    invite();
    EXPECT_FALSE(isInvited()) << "setting: no invitations from strangers";
    constexpr uint32_t guild = 1;
    server::Guild& herons = server::Guilds::of(service).get(guild);
    // Both sides have to know of the guild: Mei's membership is entered on the service, the
    // player's own guild in the client's data.
    herons.members.push_back({.player = meisID, .grade = eMUNPAGRADE::eMUNPAGRADE_NORMAL});
    user().MunpaData.dwMunpaID = guild;
    invite();
    EXPECT_TRUE(isInvited()) << "guild member";
    Pilot::press("MessagePopup.buttonDatas2.button");
    run(0.5);
    user().MunpaData.dwMunpaID = 0;
    invite();
    EXPECT_FALSE(isInvited()) << "left the guild";
    GameData::userSetting.allowHero = true;
    invite();
    EXPECT_EQ(Pilot::text("MessagePopup.labelMessage"), "Mei invites you to a party. Do you join?");
    EXPECT_TRUE(isInvited());
    EXPECT_FALSE(party->_selfParty);
    // Together with the half second in `invite`, 11.5 seconds pass without an answer. Unlike a
    // call to set out, an invitation lapses then and is not accepted.
    run(11);
    EXPECT_FALSE(isInvited()) << "invitation has expired";

    // A tap on the ground just before the message box appears must not press its button.
    client.send(_PACKET_REQUEST_PARTY_INVITE{.nPartyID = id, .dwPlayerID = ownID});
    // Waits just until the message box exists, so that the tap comes at the earliest possible
    // moment. Half a second later, the same button works.
    ASSERT_TRUE(waitFor([] { return bool(MessageBox::top()); }, 2));
    Finger finger;
    finger.pressAt(Vec2(Pilot::find("MessagePopup.buttonDatas1.button")->worldPosition()));
    finger.release();
    run(0.5);
    EXPECT_FALSE(party->IsParty());
    Pilot::press("MessagePopup.buttonDatas1.button");
    run(0.5);
    EXPECT_TRUE(party->IsMember(meisID));
    EXPECT_TRUE(showsWindow());
    EXPECT_FALSE(panel()->_btnGoalMng->isEnabled()) << "only the leader can choose";
    EXPECT_FALSE(card(0)->_btnLeave->object()->isActive());
}

TEST_F(PartyTest, LimitsRepeatedInvitations)
{
    PlainClient gaosClient(service);
    server::Player& gao = gaosClient.enter("Gao");
    // The sender leaves the old party and founds a new one for each invitation. The limit can
    // therefore not rest on the party and has to follow the sender. The result tells whether any
    // message box is open.
    const auto invite = [this](PlainClient& from, const server::Player& leader) {
        from.send(_PACKET_REQUEST_PARTY_EXIT{.dwPlayerID = leader.record.dwPlayerID});
        from.send(_PACKET_REQUEST_PARTY_CREATE{});
        from.send(_PACKET_REQUEST_PARTY_INVITE{.dwPlayerID = ownID});
        run(0.5);
        return static_cast<bool>(MessageBox::top());
    };
    const auto refuse = [] { tap(MessageBox::top()->buttonDatas[2].button); };

    // Two invitations at once. The player declines one, and taps again.
    EXPECT_TRUE(invite(gaosClient, gao) && invite(client, mei));
    // Where the button for agreeing is, taken while the first question is open. After the refusal,
    // the second question appears in the same place, and a tap 0.3 seconds later was still meant
    // for the first.
    const Vec2 ok(Pilot::find("MessagePopup.buttonDatas1.button")->worldPosition());
    refuse();
    run(0.3);
    Finger finger;
    finger.pressAt(ok);
    finger.release();
    run(0.5);
    EXPECT_FALSE(party->IsParty());
    EXPECT_EQ(question(), "Mei invites you to a party. Do you join?") << "invitation of Mei came second";
    refuse();

    EXPECT_TRUE(invite(client, mei)) << "a first refusal may be a mistake";
    refuse();
    run(30);
    // Mei has been refused twice by now, and 30 seconds are not enough to be heard again. Gao has
    // been refused once and still gets through.
    EXPECT_FALSE(invite(client, mei));
    EXPECT_TRUE(invite(gaosClient, gao));
    run(11);
    EXPECT_TRUE(invite(gaosClient, gao)) << "an expired invitation is no refusal";
    refuse();
    run(60);
    // Since Mei's second refusal, 30 + 11 + 60 seconds and a few halves have passed. After this
    // time she may invite again.
    EXPECT_TRUE(invite(client, mei));
}

TEST_F(PartyTest, DelaysInvitationsUntilPlayerCanRead)
{
    const std::string meis = "Mei invites you to a party. Do you join?";
    PlainClient gaosClient(service);
    gaosClient.enter("Gao");
    const auto invite = [this](PlainClient& from) {
        from.send(_PACKET_REQUEST_PARTY_CREATE{});
        from.send(_PACKET_REQUEST_PARTY_INVITE{.dwPlayerID = ownID});
        run(0.5);
    };
    Pilot::openWindow("Mail");
    invite(client);
    invite(gaosClient);
    // Far longer than the time for an answer. Both invitations must survive it, because neither
    // has been shown.
    run(50);
    EXPECT_EQ(question(), "");
    Finger::key(Key::Back);
    run(1);
    EXPECT_EQ(question(), meis);
    run(8);
    EXPECT_EQ(question(), meis) << "the answer time starts when the invitation is shown";
    // Leaving the party in the name of the invited player withdraws the invitation. Mei's question
    // has then been open for 1 + 8 + 3 = 12 seconds and has expired, so without the withdrawal
    // Gao's would come up now.
    gaosClient.send(_PACKET_REQUEST_PARTY_EXIT{.dwPlayerID = ownID});
    run(3);
    EXPECT_EQ(question(), "") << "withdrawn by Gao";

    // Earlier services have dropped the invitation by then.
    Pilot::openWindow("Mail");
    invite(client);
    run(61);
    EXPECT_EQ(question(), meis) << "mail window was open all the time";
    // Makes the service forget the invitation while the question is still open. Agreeing must lead
    // into the party all the same.
    service.sharedState->invitationGuard.invitations.clear();
    Pilot::press("MessagePopup.buttonDatas1.button");
    run(1);
    EXPECT_TRUE(party->IsMember(meisID));
    party->SendLeavePacket(ownID);
    run(1);

    constexpr int32_t valley = 401;
    Pilot::goTo(valley);
    invite(client);
    // More than six minutes in a dungeon neither show the question nor let it lapse. It appears
    // after the player has left.
    run(400);
    EXPECT_EQ(question(), "");
    entities->_MyChar->ExitDungeon({});
    ASSERT_TRUE(waitFor([] { return question() != ""; }, 30)) << "after a fight of any length";
    Pilot::press("MessagePopup.buttonDatas1.button");
    run(1);
    EXPECT_TRUE(party->IsMember(meisID));
}

TEST_F(PartyTest, ExpiredInvitationCanBeRepeated)
{
    const std::string meis = "Mei invites you to a party. Do you join?";
    client.send(_PACKET_REQUEST_PARTY_CREATE{});
    // Each round hides the invitation for 30 seconds and then shows it. In the first three rounds
    // it expires after 11 more seconds; in the last, with `i` at 3, it stays open for the steps
    // below. Expired invitations do not add up to a block, as two refusals do in
    // `LimitsRepeatedInvitations`.
    for (int i = 0; i < 4; ++i) {
        Pilot::openWindow("Mail");
        client.send(_PACKET_REQUEST_PARTY_INVITE{.dwPlayerID = ownID});
        run(30);
        Finger::key(Key::Back);
        run(1);
        ASSERT_EQ(question(), meis);
        if (i < 3) run(11); // does not answer
    }
    MessageBox::Clear(); // simulates a death, which closes message boxes
    run(1);
    // The box was closed without an answer, so the invitation is still open and has to be shown
    // again.
    EXPECT_EQ(question(), meis);
    Pilot::press("MessagePopup.buttonDatas1.button");
    run(0.5);
    EXPECT_TRUE(party->IsMember(meisID));
}

/// Given: both players have created a party of their own.
TEST_F(PartyTest, SingleMemberCanJoinAnotherParty)
{
    found();
    client.send(_PACKET_REQUEST_PARTY_CREATE{});
    // A player alone in a party still counts as free and is listed for others who look for
    // members.
    const auto free = client.ask<_PACKET_RESPONSE_PARTYMEMBER_FIND>(_PACKET_REQUEST_PARTYMEMBER_FIND{});
    EXPECT_EQ(free->PCInfo[0].dwPlayerID, ownID);
    client.send(_PACKET_REQUEST_PARTY_INVITE{.dwPlayerID = ownID});
    run(0.5);
    ASSERT_TRUE(showsWindow()) << "party window is open";
    InterChattingMini::ClearChatData();
    Pilot::press("MessagePopup.buttonDatas1.button");
    run(0.5);
    EXPECT_TRUE(party->IsMember(meisID));
    EXPECT_TRUE(InterChattingMini::Filtered().empty()) << "no notice of the player's own action";
    // The player's former party had no other member and is gone. Only Mei's is left.
    EXPECT_EQ(service.parties->all().size(), 1u);
    EXPECT_EQ(client.ask<_PACKET_RESPONSE_PARTY_INVITE>(_PACKET_REQUEST_PARTY_INVITE{.dwPlayerID = ownID})->nReturnCode,
              ErrorCode::ERROR_PARTY_ALREADY_PARTY);

    // Matchmaking merges parties of one member, too.
    tap(panel()->_btnLeave);
    run(0.5);
    found();
    client.send(_PACKET_REQUEST_PARTY_AUTO_MATCH{});
    run(0.5);
    EXPECT_TRUE(party->IsMember(meisID));
}

TEST_F(PartyTest, LeaderSetsRequirementsForMembers)
{
    found();
    const auto setting = panel()->_uiPartyMemberSetting;
    const auto open = [&] {
        tap(panel()->_btnMemberSetting);
        return setting->_inputLevel->text() + ", " + setting->_inputBattle->text();
    };
    EXPECT_EQ(open(), "0, 0");
    setting->_inputLevel->setText("20");
    // An empty field counts as 0, as the text shows when the setting is opened again.
    setting->_inputBattle->setText("");
    tap(setting->_btnOk);
    run(0.5);
    EXPECT_FALSE(setting->isActive());
    EXPECT_EQ(service.parties->of(player)->level, 20);
    EXPECT_EQ(open(), "20, 0");
}

TEST_F(PartyTest, RemovedMemberIsNotified)
{
    joinMeis();
    InterChattingMini::ClearChatData();
    client.send(_PACKET_REQUEST_PARTY_EXIT{.dwPlayerID = ownID});
    run(0.5);
    EXPECT_FALSE(party->IsParty());
    ASSERT_EQ(InterChattingMini::Filtered().size(), 1u);
    EXPECT_TRUE(stripMarkup(InterChattingMini::Filtered()[0]->chatMessage.message).ends_with("removed you."));
}

TEST_F(PartyTest, NotifiesOfJoinedLeftAndDecliningPlayers)
{
    found();
    // Joins the chat lines into one text, each closed by a bar, so that one comparison checks the
    // wording, the number and the order of the notices. Clearing limits the next call to what is
    // new.
    const auto news = [] { // clears the chat, too
        std::string all;
        for (const auto& line : InterChattingMini::Filtered()) all += stripMarkup(line->chatMessage.message) + "|";
        InterChattingMini::ClearChatData();
        return all;
    };
    // Invites Mei from the player's client, checks that this alone causes no notice, and returns
    // the notices after her answer. The refusal has to be tried first, because she is a member
    // after the other answer.
    const auto answer = [&](bool joins) {
        InterChattingMini::ClearChatData();
        packets().Send_ReqPartyInvite([](const auto& reply) { return reply->nReturnCode; }, party->_selfParty->nPartyID,
                                      meisID);
        run(0.5);
        EXPECT_EQ(news(), "") << "invitation is still open";
        client.send(_PACKET_REQUEST_PARTY_REPLY{.nPartyID = party->_selfParty->nPartyID, .nAllow = joins});
        run(0.5);
        return news();
    };
    EXPECT_EQ(answer(false), "Mei does not join the party.|");
    EXPECT_EQ(answer(true), "Mei has joined the party.|");

    constexpr int32_t brush = 6501;
    // The change of name uses up an item, so Mei needs one, and the request names it by its serial
    // number.
    const int32_t serial = mei.give(brush).nSerial;
    mei.record.MunpaData = {.dwMunpaID = 1, .szMunpaName = "Herons"};
    mei.record.MunpaMemberData.eMunpaGrade = eMUNPAGRADE::eMUNPAGRADE_AWAITER;
    client.send(_PACKET_REQUEST_NICKNAME_CHANGE{.nItemSerial = serial, .szChangeNickName = "Hua"});
    run(0.5);
    EXPECT_EQ(card(1)->_name->text(), "Hua");
    EXPECT_EQ(card(1)->_guild->text(), "") << "guild applicants have no guild name";
    // A new name updates the card but is no news for the chat.
    EXPECT_EQ(news(), "");

    client.send(_PACKET_REQUEST_CHANGE_CHANNEL{.nChannelID = 2});
    run(0.5);
    EXPECT_TRUE(card(1)->_channel->text().ends_with(" 2")) << card(1)->_channel->text();
    service.parties->lead(*service.parties->of(mei), meisID);
    run(0.5);
    EXPECT_EQ(news(), "Hua leads the party now.|");
    service.parties->lead(*service.parties->of(mei), ownID);
    mei.changeZone(102);
    EXPECT_TRUE(waitFor([] { return card(1)->_zone->text() == PartyManager::ZoneName(102); }))
        << "updates the open window";
}

TEST_F(PartyTest, LeadershipCanBeRequestedAndHandedOver)
{
    joinMeis();
    tap(panel()->_btnAssume);
    EXPECT_TRUE(party->_isLeaderRequesting);
    EXPECT_EQ(
        Pilot::text("InterMessage.labelMessage"),
        "The leader is asked. Without an answer, you lead in five minutes at most, not counting time in a dungeon.");
    // A second request is turned away while the first is open, and also right after the leader's
    // refusal. It is accepted again after a minute.
    tap(panel()->_btnAssume);
    EXPECT_EQ(Pilot::text("MessagePopup.labelMessage"), "You cannot ask for this now.");
    Pilot::press("MessagePopup.buttonDatas0.button");
    client.send(_PACKET_REQUEST_ENTRUST_REPLY{.nReply = 0});
    run(0.5);
    EXPECT_EQ(Pilot::text("MessagePopup.labelMessage"), "The leader wants to go on leading.");
    Pilot::press("MessagePopup.buttonDatas0.button");
    tap(panel()->_btnAssume);
    EXPECT_EQ(Pilot::text("MessagePopup.labelMessage"), "You cannot ask for this now.");
    Pilot::press("MessagePopup.buttonDatas0.button");
    run(60);
    tap(panel()->_btnAssume);
    client.send(_PACKET_REQUEST_ENTRUST_REPLY{.nReply = 1});
    run(0.5);
    EXPECT_TRUE(party->IsLeader());
    EXPECT_FALSE(party->_isLeaderRequesting);

    // Opens the goal selection while the player leads, so that the loss of the lead has a window
    // to close.
    tap(panel()->_btnGoalMng);
    client.send(_PACKET_REQUEST_PARTY_LEADER_ENTRUST{});
    run(0.5);
    EXPECT_EQ(Pilot::text("MessagePopup.labelMessage"), "Mei wants to lead the party. Agree?");
    run(10.5);
    EXPECT_EQ(leader(), meisID) << "no answer counts as consent";
    EXPECT_FALSE(panel()->_uiPartyGoalSetting->object()->isActive()) << "goal selection is for the leader only";

    client.send(_PACKET_REQUEST_PARTY_LEADER{.nPartyID = party->_selfParty->nPartyID, .dwPlayerID = ownID});
    run(0.5);
    // This button only brings up a button on each member's card. The lead changes hands after a
    // card is chosen and the question is confirmed.
    tap(panel()->_btnEntrust);
    EXPECT_FALSE(card(0)->_btnEntrust->object()->isActive()) << "already the leader";
    tap(card(1)->_btnEntrust);
    EXPECT_EQ(Pilot::text("MessagePopup.labelMessage"), "Make Mei the leader?");
    EXPECT_EQ(leader(), ownID);
    Pilot::press("MessagePopup.buttonDatas1.button");
    run(0.5);
    EXPECT_EQ(leader(), meisID);
    EXPECT_FALSE(card(1)->_btnEntrust->object()->isActive());

    service.parties->lead(*service.parties->of(mei), ownID);
    run(0.5);
    // An empty place opens the list of players to invite, which takes the place of the panel. When
    // the player loses the lead, the panel has to come back.
    tap(card(2)->_btnPartyEmpty);
    EXPECT_FALSE(panel()->isActive());
    service.parties->lead(*service.parties->of(mei), meisID);
    run(0.5);
    EXPECT_TRUE(panel()->isActive()) << "only the leader can invite";
}

TEST_F(PartyTest, LeadershipRequestWaitsUntilLeaderCanAnswer)
{
    const auto said = [] { return window<InterMessage>(NGType::Message)->labelMessage->text(); };
    joinMeis();
    mei.changeZone(gallery);
    tap(panel()->_btnAssume);
    EXPECT_TRUE(said().starts_with("The leader is asked.")) << said();
    // Longer than the five minutes the player was promised, but Mei is in a dungeon and the time
    // does not count. After her return, 200 seconds are too few, and 200 + 110 = 310 are enough.
    run(400);
    EXPECT_EQ(leader(), meisID) << "question was not shown yet";
    mei.changeZone(101);
    run(200);
    EXPECT_EQ(leader(), meisID);
    run(110);
    EXPECT_EQ(leader(), ownID);

    service.parties->lead(*service.parties->of(mei), meisID);
    run(0.5);
    tap(panel()->_btnAssume);
    service.disconnect(client.connection);
    // A leader without a connection gets about a minute: after 50 seconds Mei still leads, after
    // 50 + 15 = 65 the player does.
    run(50);
    EXPECT_EQ(leader(), meisID) << "the leader may reconnect";
    run(15);
    EXPECT_EQ(leader(), ownID);

    service.parties->lead(*service.parties->of(mei), meisID);
    run(5);
    // A marker text. If it is still there after the tap, no message about asking the leader was
    // shown: Mei has been away for more than a minute, and the lead changes at once.
    InterMessage::Set("-");
    tap(panel()->_btnAssume);
    run(0.5);
    EXPECT_TRUE(party->IsLeader());
    EXPECT_EQ(said(), "-") << "no leader to ask";

    PlainClient meisNext(service);
    meisNext.enter("Mei");
    service.parties->lead(*service.parties->of(mei), meisID);
    run(5);
    // Mei was back and has been gone for only three seconds when the player asks, so her minute
    // starts anew. Her earlier absence must not count.
    service.disconnect(meisNext.connection);
    run(3);
    tap(panel()->_btnAssume);
    EXPECT_TRUE(said().starts_with("The leader is asked.")) << said();
    EXPECT_EQ(leader(), meisID) << "the leader may reconnect";
    run(60);
    EXPECT_EQ(leader(), ownID);
}

TEST_F(PartyTest, LeadershipRequestCanBeRepeatedAfterReconnect)
{
    joinMeis();
    tap(panel()->_btnAssume);
    service.dropConnections();
    PlainClient meisNext(service);
    meisNext.enter("Mei");
    // The refusal is sent before the test has waited for the player's return. The client must not
    // stay stuck with a request that has already been answered.
    meisNext.send(_PACKET_REQUEST_ENTRUST_REPLY{.nReply = 0});
    ASSERT_TRUE(waitFor([this] { return hasArrived(); }));
    run(60);
    InterMessage::Set("-");
    tap(panel()->_btnAssume);
    EXPECT_EQ(question(), "");
    EXPECT_EQ(service.parties->of(mei)->requestor, ownID);
}

/// Given: Mei asks to lead the party while its leader is in a dungeon. The leader then reconnects.
TEST_F(PartyTest, AsksLeaderAfterLeavingDungeon)
{
    found();
    meiJoins();
    run(1);
    Pilot::goTo(gallery);
    ASSERT_TRUE(waitFor([&] { return player.record.Pos.nZone == gallery && hasArrived(); }, 20));
    client.send(_PACKET_REQUEST_PARTY_LEADER_ENTRUST{});
    player.point(ePOINT::HP) = 1'000'000;
    // Beyond the five minutes, but the leader is in a dungeon: the question is neither shown nor
    // decided by silence. It also has to outlast the loss of connection that follows.
    run(310);
    EXPECT_FALSE(MessageBox::top());
    EXPECT_EQ(leader(), ownID);
    service.dropConnections();
    PlainClient meisNext(service);
    meisNext.enter("Mei");
    run(2);
    ASSERT_TRUE(waitFor([this] { return hasArrived(); }));
    run(2);
    EXPECT_EQ(leader(), ownID) << "short interruption";
    entities->_MyChar->ExitDungeon({});
    ASSERT_TRUE(waitFor([&] { return player.record.Pos.nZone != gallery && hasArrived(); }, 20));
    run(2);
    EXPECT_EQ(Pilot::text("MessagePopup.labelMessage"), "Mei wants to lead the party. Agree?");
    Pilot::goTo(forest);
    ASSERT_TRUE(waitFor([&] { return player.record.Pos.nZone == forest && hasArrived(); }, 5));
    service.lag = 0.5;
    Pilot::press("MessagePopup.buttonDatas2.button");
    // Shorter than the delay of 0.5 seconds, so the service's reply is still on its way. The
    // question must not come back in the meantime.
    run(0.3);
    EXPECT_EQ(question(), "") << "already answered";
    run(1);
    EXPECT_EQ(leader(), ownID);
}

/// Given: the invited player was disconnected for a moment, too short for the service to notice.
TEST_F(PartyTest, ReconnectedPlayerCanBeInvitedAgain)
{
    found();
    const auto invite = [&] {
        int32_t code = 0;
        packets().Send_ReqPartyInvite([&](const auto& reply) { return code = reply->nReturnCode; },
                                      party->_selfParty->nPartyID, meisID);
        run(0.5);
        return code;
    };
    EXPECT_EQ(invite(), 1);
    client.enter("Mei");
    run(0.5);
    // Each new entry drops the open invitation. Were this taken for a refusal, the second one
    // would block further invitations for a while, so several rounds are needed to show the
    // difference.
    for (int again = 0; again < 3; ++again) {
        EXPECT_EQ(invite(), 1) << "no refusal";
        client.enter("Mei");
    }
    EXPECT_EQ(invite(), 1);
    client.send(_PACKET_REQUEST_PARTY_REPLY{.nPartyID = party->_selfParty->nPartyID, .nAllow = 1});
    run(0.5);
    EXPECT_TRUE(party->IsMember(meisID));
}

TEST_F(PartyTest, RemainingMemberBecomesLeader)
{
    found();
    meiJoins();
    tap(card(1)->_btnLeave);
    Pilot::press("MessagePopup.buttonDatas1.button");
    run(0.5);
    EXPECT_EQ(client.all<_PACKET_SEND_PARTY_KICKOUT>().size(), 1u);
    EXPECT_FALSE(party->IsMember(meisID));

    // Gao has a higher level, but is only invited.
    PlainClient gaosClient(service);
    server::Player& gao = gaosClient.enter("Gao");
    gao.point(ePOINT::LEVEL) = 50;
    const int32_t own = party->_selfParty->nPartyID;
    const auto invite = [own](uint32_t guest) {
        packets().Send_ReqPartyInvite([](const auto& reply) { return reply->nReturnCode; }, own, guest);
        run(0.5);
    };
    invite(meisID); // the removal was a mistake
    client.send(_PACKET_REQUEST_PARTY_REPLY{.nPartyID = own, .nAllow = 1});
    run(0.5);
    EXPECT_TRUE(party->IsMember(meisID));
    invite(gao.record.dwPlayerID);
    // An invited player takes up a card but is not counted: the window shows three cards in use
    // and two members.
    EXPECT_EQ(card(2)->_lableInactivation->text(), "Invited");
    EXPECT_EQ(panel()->txt_partyCount->text(), "Members: 2");
    // Set by hand, because a leader has no reason to ask. The check below then shows that leaving
    // the party clears it.
    party->_isLeaderRequesting = true;
    tap(panel()->_btnLeave);
    EXPECT_FALSE(party->IsParty());
    EXPECT_FALSE(party->_isLeaderRequesting) << "request belongs to the previous party";
    EXPECT_FALSE(showsWindow());
    EXPECT_EQ(service.parties->of(mei)->leader(), meisID);
}

TEST_F(PartyTest, ReleasedButtonActsOnPressedMemberOnly)
{
    PlainClient gaosClient(service);
    server::Player& gao = gaosClient.enter("Gao");
    found();
    meiJoins();
    service.parties->join(*service.parties->of(player), gao);
    run(0.5);
    Finger finger;
    // The finger goes down on Mei's card. When she leaves, Gao moves up to this place, and the
    // release must not ask about him.
    finger.press(card(1)->_btnLeave->object());
    service.parties->leave(mei);
    run(0.5);
    EXPECT_EQ(card(1)->_name->text(), "Gao");
    finger.release();
    run(0.5);
    EXPECT_FALSE(MessageBox::top()) << "the member has already left";

    // The open question closes when its member leaves.
    tap(card(1)->_btnLeave);
    EXPECT_EQ(Pilot::text("MessagePopup.labelMessage"), "Send Gao away from your party?");
    service.parties->leave(gao);
    run(0.5);
    EXPECT_FALSE(MessageBox::top());

    // Invited players keep their list item.
    tap(card(1)->_btnPartyEmpty);
    const auto rows = [] { return window<InterParty>(NGType::Party)->_uiPartyInvite->_uiTable2->items(); };
    ASSERT_EQ(rows().size(), 2u);
    const std::string first = rows()[0]->get<UIPlayerData>()->_labelName->text();
    tap(rows()[0]->get<UIPlayerData>()->_btnInvite);
    run(0.5);
    ASSERT_EQ(rows().size(), 2u);
    EXPECT_EQ(rows()[0]->get<UIPlayerData>()->_labelName->text(), first);
    EXPECT_FALSE(rows()[0]->get<UIPlayerData>()->_btnInvite->isEnabled());
    EXPECT_TRUE(rows()[1]->get<UIPlayerData>()->_btnInvite->isEnabled());
}

TEST_F(PartyTest, QuestionClosesWhenItsSenderLeaves)
{
    found();
    meiJoins();
    client.send(_PACKET_REQUEST_PARTY_LEADER_ENTRUST{});
    run(0.5);
    EXPECT_EQ(Pilot::text("MessagePopup.labelMessage"), "Mei wants to lead the party. Agree?");
    service.parties->leave(mei);
    run(0.5);
    EXPECT_FALSE(MessageBox::top());
    tap(panel()->_btnLeave);

    // The party of the invitation is gone before the player answers.
    client.send(_PACKET_REQUEST_PARTY_CREATE{});
    client.send(_PACKET_REQUEST_PARTY_INVITE{.nPartyID = service.parties->of(mei)->id, .dwPlayerID = ownID});
    run(0.5);
    ASSERT_TRUE(MessageBox::top());
    service.parties->leave(mei);
    // The answer time ends after the party has gone. The refusal that follows has no party to go
    // to, and the player must not be bothered with an error.
    run(11);
    EXPECT_FALSE(MessageBox::top()) << "no error for a late refusal";

    // Arena invitations close when they are withdrawn, and when the team is disbanded.
    for (server::Player* each : {&player, &mei}) server::teamRecord(*each).nWinCount = server::TeamArena::soloFights;
    // The same packet has two meanings. With the player's ID, Mei withdraws the invitation; with
    // her own, she leaves and the team is disbanded. The question must close in both cases.
    for (const uint32_t goes : {ownID, meisID}) {
        client.send(_PACKET_REQUEST_ARENA_PARTY_CREATE{});
        client.send(_PACKET_REQUEST_ARENA_PARTY_INVITE{.dwPlayerID = ownID});
        run(1);
        ASSERT_TRUE(MessageBox::top());
        client.send(_PACKET_REQUEST_ARENA_PARTY_EXIT{.dwPlayerID = goes});
        run(0.5);
        EXPECT_FALSE(MessageBox::top());
        run(10);
    }

    // A connection loss declines the invitation.
    Pilot::openWindow("Mail");
    client.send(_PACKET_REQUEST_PARTY_CREATE{});
    client.send(_PACKET_REQUEST_PARTY_INVITE{.dwPlayerID = ownID});
    run(1);
    EXPECT_EQ(service.parties->invited(*service.parties->of(mei)).size(), 1u);
    service.dropConnections();
    run(15);
    ASSERT_TRUE(player.isInZone);
    EXPECT_TRUE(service.parties->invited(*service.parties->of(mei)).empty());
    Finger::key(Key::Back);
    run(5);
    EXPECT_FALSE(MessageBox::top());
}

TEST_F(PartyTest, LateReplyAppliesToWhatWasPressed)
{
    found();
    meiJoins();
    // Replies take a second from here on, so the steps below follow each other before the first
    // one is answered.
    service.lag = 1;
    Pilot::type("InterParty._uiPartyManagement._inputName", "Cranes");
    panel()->_inputName->submit();
    tap(panel()->_btnGoalMng);
    const auto goals = panel()->_uiPartyGoalSetting;
    tap(goal(goals->_uiTable1, "Party dungeons")->toggle);
    tap(goal(goals->_uiTable2, "The Walled-Up Gallery")->toggle);
    tap(goals->_btnOk);
    // Selects another category while the confirmed goal is still on its way. The reply must set
    // the gallery, which was confirmed, and not what is selected when it arrives.
    tap(goal(goals->_uiTable1, "Raids")->toggle);
    run(3);
    EXPECT_EQ(party->_AutoZoneID, gallery);
    EXPECT_EQ(panel()->_labelName->text(), "Cranes");
    // The name and the goal were sent shortly after each other. The last update to Mei must still
    // have the new name, so the goal did not bring back the old one.
    EXPECT_EQ(client.all<_PACKET_BROADCAST_PARTY_UPDATE>().back()->PartyInfo.szName, "Cranes");

    // The reply arrives after the player has left the party.
    tap(panel()->_isAutoAccept);
    tap(panel()->_btnLeave);
    window<InterParty>(NGType::Party)->OnCloseWnd();
    run(5);
    EXPECT_FALSE(party->IsParty());
    EXPECT_EQ(service.parties->of(mei)->leader(), meisID);
    EXPECT_FALSE(service.parties->of(mei)->isOpen);
}

TEST_F(PartyTest, MembersShareExperience)
{
    joinMeis();
    server::Zone& zone = player.zone();
    // Small values leave no room for the checks below. For 10 points, two equal shares must add up
    // to more than 10 and each stay below it, so each is 6 to 9; for 1 or 2 points no whole number
    // would fit.
    auto& [sequence, creature] =
        *std::ranges::find_if(zone.creatures, [](const auto& entry) { return entry.second.row->dwExp >= 10; });
    const int64_t own = player.record.llExp, meis = mei.record.llExp;
    zone.hurt(creature, 1'000'000, player);
    EXPECT_EQ(player.record.llExp - own, mei.record.llExp - meis);
    // Together the members gain more than the creature is worth alone, while each gets less than a
    // single player would. Playing together pays, but not by doubling the reward.
    EXPECT_GT(player.record.llExp - own + mei.record.llExp - meis, creature.row->dwExp);
    EXPECT_LT(player.record.llExp - own, creature.row->dwExp);
}
