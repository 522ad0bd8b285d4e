/*
 * Runs a real client next to a second, plain client named Mei on the same server, and checks how
 * the story quest, travel, chat and hunting behave with other players around. The tests steer the
 * player through taps, keys and direct calls, and steer Mei through packets or her server record.
 * Nothing happens between two steps unless run or waitFor lets time pass, so those calls are part
 * of each scenario. Mei begins in the player's party, and tests about playing alone first make her
 * leave.
 */
#include "features/quests/InterNpcQuest.h"
#include "features/quests/InterTutorial.h"
#include "features/quests/TutorialManager.h"
#include "features/social/InterChatting.h"
#include "features/social/InterChattingMini.h"
#include "features/social/PartyManager.h"
#include "hud/InterMap.h"
#include "net/protocol/packets/Chat.h"
#include "net/protocol/packets/World.h"
#include "player/Creatures.h"
#include "server/world/Parties.h"
#include "server/world/Terrain.h"
#include "server/world/Zone.h"
#include "tables/rows/CreatureRows.h"
#include "ui/KeyButton.h"
#include "ui/TempMessage.h"
#include "WithQuests.h"
#include "world/CollectButton.h"

#include <cmath>

/// Playing next to other players. Mei starts in the player's party, and has her own client.
class SideBySideTest : public WithQuestWindow
{
protected:
    using Behaviour = EntityMyself::CurrentBehaviour;
    static constexpr int32_t village = 101, forest = 102, mine = 401;
    PlainClient client{service};
    server::Player& mei = client.enter("Mei");

    SideBySideTest()
    {
        MessageBox::Inst();
        waitFor([] { return SceneChanger::Inst()->allDoneAfterLoading; });
        // Fills the server's record and the client's copy alike, so that both sides agree about
        // the tutorials. Tests that need a tutorial start one themselves.
        for (auto* const seen : {&player.record.nTutorial, &GameData::Inst()->_UserData->nTutorial}) seen->fill(1);
        service.parties->match(mei, 0);
        service.parties->match(player, 0);
        run(2);
        Finger::key(Key::Escape); // closes the party window
        run(0.5);
    }

    // Moves Mei by a stop message whose start and end are the same point, so she stands there at
    // once instead of walking. The height comes from the terrain. The two seconds give the
    // player's client time to follow.
    void put(float x, float z, int32_t zone = village)
    {
        const _VECTOR3 place = service.terrain->onGround(zone, x, z);
        client.send(_PACKET_REQUEST_PLAYER_MOVE{
            .Move = {.nZone = zone, .eMoveType = eMOVETYPE::MOVETYPE_STOP, .vFrom = place, .vTo = place}});
        run(2);
    }
    Vec3 place() const { return own->entityGO->worldPosition(); }
    // Ignores height, so slopes don't count: (0, 5, 0) and (3, 9, 4) are 5 apart.
    static float between(const Vec3& a, const Vec3& b) { return std::hypot(a.x - b.x, a.z - b.z); }
    // Comes from the server's record, while place() reads the figure in the player's client.
    Vec3 placeOfMei() const { return Vector3(mei.record.Pos.vPos); }
    /// Reads the dialogue, and presses `button`.
    static void listen(const std::string& button)
    {
        ASSERT_TRUE(waitFor([] { return shows(NGType::NpcTalk); }, 60));
        for (int taps = 0; taps < 20 && shows(NGType::NpcTalk); ++taps) Pilot::press("InterNpcTalk.OnNext");
        Pilot::press("InterNpcQuest." + button);
        run(1);
    }
    // Goes through the small chat window as a player would, so that window must be on screen. The
    // typed words are added to any draft still in the input.
    void write(const std::string& words) const
    {
        tap(window<InterChattingMini>(NGType::ChattingMini)->uiReuseContainer);
        tap(window<InterChatting>(NGType::Chatting)->uiInput);
        Finger::type(words);
    }
    static std::string words() { return window<InterChatting>(NGType::Chatting)->uiInput->text(); }
    static bool isWriting() { return shows(NGType::Chatting) && InterChatting::Now() == InterChatting::Writes; }
};

// In a party the story must not go on by itself after a dialogue, a fight, a reward or a tutorial.
// Each part brings the quest to such a point and then checks that the character stands still.
TEST_F(SideBySideTest, StoryWaitsForInputWhileInParty)
{
    constexpr int32_t boars = 1003;
    const auto row = tracker->mainQuestItem();
    // Six seconds leave time for an unwanted start. Both checks are needed: the behaviour shows
    // that the story isn't running, and the distance shows that nothing else moves the character.
    const auto stays = [&] {
        const Vec3 here = place();
        run(6);
        return own->_currentBehaviour() == Behaviour::Normal && between(here, place()) < 2;
    };
    reachLevel(player, 3);
    beginWith({.nQuestID = boars});
    touch(row);
    listen("btnAccept");
    EXPECT_TRUE(stays()) << "after a dialogue";

    touch(row);
    ASSERT_TRUE(waitFor([&] { return quests->_mainQeust->eQuestState == QUESTSTATE_REWARD; }, 120));
    EXPECT_TRUE(stays()) << "after a fight";
    EXPECT_EQ(row->labelBrief->text(), "Touch to go on");
    touch(row);
    listen("btnOk");
    EXPECT_TRUE(stays()) << "after a reward";

    // Puts the same quest back in progress, so that a tutorial can interrupt the character on the
    // way.
    beginWith({.nQuestID = boars, .eQuestState = QUESTSTATE_REGIST});
    touch(row);
    run(0.5);
    TutorialManager::CheckTutorialButtonClick(2600, 2, nullptr);
    ASSERT_TRUE(waitFor([] { return InterTutorial::IsExplaining(); }, 5));
    // Completes the quest while the tutorial is still open. Closing the tutorial is then the
    // moment at which the story could wrongly go on.
    quests->QuestUpdate({.nQuestID = boars, .eQuestState = QUESTSTATE_REWARD, .nCount = {100}});
    run(4);
    window<InterTutorial>(NGType::Tutorial)->OnClose(false);
    EXPECT_TRUE(stays()) << "after a tutorial";

    beginWith({.nQuestID = boars, .eQuestState = QUESTSTATE_REGIST, .nCount = {100}});
    touch(row);
    // With Mei gone nobody else is in the party. The same update as before must now lead to the
    // dialogue without a touch.
    service.disconnect(client.connection);
    run(2);
    quests->QuestUpdate({.nQuestID = boars, .eQuestState = QUESTSTATE_REWARD, .nCount = {100}});
    EXPECT_TRUE(waitFor([] { return shows(NGType::NpcTalk); }, 60)) << "automatic again after the last member has left";
}

// Counterpart of the party test: alone, the story goes on by itself after the same kinds of
// interruption, except while the player is writing.
TEST_F(SideBySideTest, StoryContinuesAloneButWaitsForWriting)
{
    service.parties->leave(mei);
    run(1);
    const auto row = tracker->mainQuestItem();
    const auto setsOut = [&] { return waitFor([&] { return own->_currentBehaviour() == Behaviour::MainQuest; }, 5); };
    // The distance is taken before the input is emptied and closed, because the character may set
    // out as soon as writing ends. Emptying the input keeps "So" from turning up as a draft in the
    // next call.
    const auto staysToWrite = [&] {
        write("So");
        const Vec3 here = place();
        run(10);
        const float way = between(here, place());
        window<InterChatting>(NGType::Chatting)->uiInput->setText("");
        Finger::key(Key::Escape);
        return way < 1;
    };
    reachLevel(player, 3);
    beginWith({.nQuestID = 1003});
    touch(row);
    listen("btnAccept");
    EXPECT_TRUE(setsOut()) << "after a dialogue";
    EXPECT_NE(row->labelBrief->text(), "Touch to go on");
    EXPECT_TRUE(staysToWrite());

    TutorialManager::CheckTutorialButtonClick(2600, 2, nullptr);
    ASSERT_TRUE(waitFor([] { return InterTutorial::IsExplaining(); }, 5));
    EXPECT_NE(own->_currentBehaviour(), Behaviour::MainQuest);
    // The hint to touch the row belongs to a waiting story, so it must not replace the quest text
    // here.
    EXPECT_EQ(row->labelBrief->text(), quests->_mainQeust->szComment) << "quest text shows during a tutorial";
    window<InterTutorial>(NGType::Tutorial)->OnClose(false);
    EXPECT_TRUE(setsOut()) << "after a tutorial";
    ASSERT_TRUE(waitFor([&] { return quests->_mainQeust->eQuestState == QUESTSTATE_REWARD; }, 120));
    EXPECT_TRUE(staysToWrite());
    // No touch comes before this, so the dialogue has to open by itself.
    listen("btnOk"); // after a fight
    EXPECT_EQ(quests->_mainQeust->QuestID, 1004);
}

/// Given: the player chooses a destination on the map before the notice about the completed zone has closed.
TEST_F(SideBySideTest, AcceptedQuestDoesNotReplaceChosenTravel)
{
    service.parties->leave(mei);
    run(1);
    reachLevel(player, 4);
    beginWith({.nQuestID = 1005}); // first quest of a zone
    // Opens the quest window directly, so the player need not travel to the NPC first.
    NGUIManager::instance()->GetUI<InterNpcQuest>(NGType::NpcQuest, true)->OnOpen(quests->_mainQeust);
    Pilot::press("InterNpcQuest.btnAccept");
    ASSERT_TRUE(waitFor([] { return shows(NGType::QuestAZMessage); }, 5));
    const Vec3 goal = place() + Vec3(-14, 0, 0);
    // Starts while the notice is still open. Behaviour::Normal marks this as the player's own
    // travel, so a later switch to MainQuest would show that the accepted quest took over.
    own->AutoMove(village, goal, {}, {}, "", 0, Behaviour::Normal);
    run(0.5);
    EXPECT_TRUE(waitFor([&] { return between(place(), goal) < 2; }, 20));
    EXPECT_EQ(own->_currentBehaviour(), Behaviour::Normal);
    // The result is expected only now, after the 14 units of travel, so that it doesn't interrupt
    // them.
    EXPECT_TRUE(waitFor([] { return NGUIManager::instance()->IsLoadedActive(NGType::QuestResult); }, 20))
        << "result shows after arrival";
}

/// Given: the player taps the next quest before the window with the reward of a completed zone appears.
TEST_F(SideBySideTest, ResultShowsBeforeTravelStarts)
{
    reachLevel(player, 3);
    beginWith({.nQuestID = 1003, .eQuestState = QUESTSTATE_REGIST});
    // Completes a different quest id, while the story quest 1003 stays in progress and can be
    // touched.
    quests->QuestUpdate({.nQuestID = zone, .eQuestState = QUESTSTATE_REWARD});
    run(1);
    const Vec3 here = place();
    touch(tracker->mainQuestItem());
    ASSERT_TRUE(waitFor([] { return shows(NGType::QuestResult); }, 10));
    run(3);
    // Without the wait for the result, the touch would have moved the character during these three
    // seconds.
    EXPECT_LT(between(here, place()), 2);
    // Several results may follow one another, so Escape is pressed until none is left.
    while (shows(NGType::QuestResult)) {
        Finger::key(Key::Escape);
        run(0.5);
    }
    EXPECT_TRUE(waitFor([&] { return between(here, place()) > 10; }, 10)) << "travel starts after the result";
}

// Writing holds the character back until about a minute passes without input. The unfinished text
// must survive the pause, other windows, a change of zone and the character's death.
TEST_F(SideBySideTest, WritingPausesTravelAndKeepsText)
{
    constexpr int32_t boars = 1003;
    reachLevel(player, 3);
    beginWith({.nQuestID = boars});
    // Moves the character 30 units away, so that the travel lasts long enough to be interrupted.
    own->Warp(Vector3(service.terrain->onGround(village, place().x, place().z + 30)));
    run(1);
    touch(tracker->mainQuestItem());
    ASSERT_TRUE(waitFor([&] { return own->isTravelling(); }, 3));
    run(1);
    write("I wait for");
    ASSERT_TRUE(isWriting());
    const Vec3 here = place();
    run(20);
    EXPECT_LT(between(here, place()), 1) << "mount waits, too";
    EXPECT_EQ(words(), "I wait for");
    // Together with the 20 seconds before, 80 seconds have passed since the last key. That is past
    // the limit, so writing ends and the travel goes on to the NPC.
    run(60);
    EXPECT_FALSE(isWriting());
    EXPECT_TRUE(waitFor([] { return shows(NGType::NpcTalk); }, 60)) << "no input for a minute";
    // The dialogue covers the whole screen and has to be closed before the small chat window can
    // be tapped.
    while (NGUIManager::instance()->IsFullMode()) {
        Finger::key(Key::Escape);
        run(1);
    }
    // Types only the ending. The full sentence appears only if the earlier draft was kept.
    write(" you");
    EXPECT_EQ(words(), "I wait for you");

    own->ChangeZone(forest, {});
    ASSERT_TRUE(waitFor([&] { return player.record.Pos.nZone == forest && hasArrived(); }));
    // The server's record is set before the message goes out, so that both sides hold the
    // character dead.
    player.point(ePOINT::HP) = 0;
    player.send(_PACKET_BROADCAST_CREATURE_DIE{.nDeadID = player.sequence});
    run(5);
    if (Pilot::find("InterRevive._btnRevive")) Pilot::press("InterRevive._btnRevive");
    run(3);
    // A tap is needed only if the chat isn't open already.
    if (!shows(NGType::Chatting)) tap(window<InterChattingMini>(NGType::ChattingMini)->uiReuseContainer);
    EXPECT_EQ(words(), "I wait for you");
}

/// A whisper must not turn into a message to all.
TEST_F(SideBySideTest, InterruptedWhisperKeepsRecipient)
{
    // Mei writes first, so that the list of whisper names has an entry for her. The code below
    // picks entry 0.
    client.send(_PACKET_REQUEST_PLAYER_WHISPER{.szRecvPlayer = player.record.szNickName, .szMessage = "Psst"});
    run(0.3);
    const auto open = [] { tap(window<InterChattingMini>(NGType::ChattingMini)->uiReuseContainer); };
    open();
    const auto chat = window<InterChatting>(NGType::Chatting);
    tap(chat->toggleTab[4]);
    tap(chat->chatNameList_Whisper->uiTable->items().at(0)->get<ChatNameItem>()->buttonSelect);
    chat->uiInput->setText("Only for you");
    // Another window interrupts the whisper before it is sent.
    Pilot::openWindow("Mail");
    run(1);
    Finger::key(Key::Escape);
    run(1);
    open();
    EXPECT_EQ(words(), "Only for you");
    EXPECT_EQ(chat->labelWhisperName->text(), "Whisper: Mei");
    // Drops everything Mei has received so far, so that entry 0 below is the message submitted
    // next.
    client.received.clear();
    chat->uiInput->submit();
    run(0.5);
    EXPECT_EQ(client.all<_PACKET_BROADCAST_PLAYER_CHAT>().at(0)->eChatType, eCHATTYPE::CHATTYPE_WHISPER);

    // Another whisper is abandoned for a message to all.
    chat->uiInput->setText("Later");
    Finger::key(Key::Escape);
    run(1);
    constexpr size_t all = 0, region = 1;
    // Changes the tab in the small window while the large one is closed, then picks the tab for
    // all in the large one. The abandoned whisper must not bring its recipient back after these
    // changes.
    tap(window<InterChattingMini>(NGType::ChattingMini)->toggleTab[region]);
    open();
    tap(chat->toggleTab[all]);
    chat->uiInput->setText("Hello, everybody");
    Finger::key(Key::Escape);
    run(1);
    open();
    EXPECT_EQ(words(), "Hello, everybody");
    EXPECT_EQ(chat->labelWhisperName->text(), "");
}

// First finds the spot the player takes when nobody is there, then puts Mei exactly on it. A
// second ride to the same goal has to end elsewhere, but still near the NPC.
TEST_F(SideBySideTest, ArrivesBesidePlayersAlreadyThere)
{
    const Vec3 lin = Vector3(entities->GetHomePosition(elder).vPos);
    const Vec3 start = place();
    const auto ride = [&](Vec3 goal, float near) {
        bool isThere = false;
        // A travel that ends with _Stop was broken off and doesn't count as an arrival.
        own->AutoMove(
            village, goal, [&](auto end) { isThere = end != EntityMyself::eAutoMove::_Stop; }, {}, "", near,
            Behaviour::Normal);
        EXPECT_TRUE(waitFor([&] { return isThere; }, 30));
        run(2);
    };
    ride(lin, 1);
    const Vec3 alone = place();
    own->Warp(start);
    put(alone.x, alone.z);
    ride(lin, 1);
    EXPECT_GT(between(place(), placeOfMei()), 1);
    EXPECT_LT(between(place(), lin), 4.5f) << "in front of the NPC";

    // Nineteen other players already stand there.
    std::vector<std::unique_ptr<PlainClient>> crowd;
    // Mei is the first of the nineteen, and the loop adds eighteen guests.
    std::vector<Vec3> taken{placeOfMei()};
    for (int i = 0; i < 18; ++i) {
        crowd.push_back(std::make_unique<PlainClient>(service));
        server::Player& other = crowd.back()->enter("Guest" + std::to_string(i));
        // Steps of 0.35 radians reach 5.95 for the last guest, almost a full circle of 6.28. At a
        // radius of 2.4 neighbours stand about 0.84 apart, so the ring has no gap that keeps 0.9
        // from both sides.
        const float angle = 0.35f * static_cast<float>(i);
        const _VECTOR3 at =
            service.terrain->onGround(village, lin.x + 2.4f * std::sin(angle), lin.z + 2.4f * std::cos(angle));
        crowd.back()->send(_PACKET_REQUEST_PLAYER_MOVE{
            .Move = {.nZone = village, .eMoveType = eMOVETYPE::MOVETYPE_STOP, .vFrom = at, .vTo = at}});
        taken.push_back(Vector3(other.record.Pos.vPos));
    }
    own->Warp(start);
    run(10);
    ride(lin, 1);
    for (const Vec3& other : taken) EXPECT_GT(between(place(), other), 0.9f);
}

/// Each client chooses the place where its character stops. Players who arrive at the same moment must get different places.
TEST_F(SideBySideTest, SimultaneousArrivalsTakeDifferentPlaces)
{
    // Keeps the clients alive for the whole test, as `others` holds only plain pointers to their
    // players.
    std::vector<std::unique_ptr<PlainClient>> clients;
    std::vector<server::Player*> others;
    for (int i = 0; i < 8; ++i)
        others.push_back(
            &clients.emplace_back(std::make_unique<PlainClient>(service))->enter("Guest" + std::to_string(i)));
    enterAgain(); // the player has the last id
    ASSERT_TRUE(waitFor(
        [&] { return std::ranges::all_of(others, [this](const auto* other) { return bool(figureOf(*other)); }); }));
    // Looks the character up on each call, because the player has entered again since the test
    // began.
    const auto here = [this] { return entities->_MyChar->entityGO->worldPosition(); };
    const Vec3 start = here(), goal = start + Vec3(0, 0, 12);
    // Moves only the figures in the player's client. This imitates other clients that chose the
    // same spot, and the server isn't told.
    const auto bring = [&](size_t count, Vec3 at) {
        for (size_t i = 0; i < count; ++i) figureOf(*others[i])->SetPos(at, {}, true);
    };
    std::vector<Vec3> taken;
    // Each round plays one more client that arrives at the same moment. In round 3, three figures
    // land on the player's spot after the arrival, and the player has four seconds to step aside.
    // The place must differ from those of rounds 1 and 2, so eight rounds give eight separate
    // places.
    for (size_t before = 1; before <= others.size(); ++before) {
        bring(others.size(), start + Vec3(9, 0, 0));
        entities->_MyChar->Warp(start);
        run(1);
        bool isThere = false;
        entities->_MyChar->AutoMove(
            village, goal, [&](auto) { isThere = true; }, {}, "", 1, Behaviour::Normal);
        ASSERT_TRUE(waitFor([&] { return isThere; }, 30));
        bring(before, here());
        run(4);
        for (const Vec3& other : taken) EXPECT_GT(between(here(), other), 0.9f) << before;
        taken.push_back(here());
    }
}

// In a party the player should choose the monsters near Mei, even if others are closer. The groups
// stand 7 units to the west and 22 to the east, so going east can't be explained by distance.
TEST_F(SideBySideTest, PartyMembersHuntSameMonsterGroup)
{
    constexpr int32_t boars = 1003;
    // Two groups of monsters. The player is closer to the first one.
    const Vec3 middle = place(), west = middle - Vec3(7, 0, 0), east = middle + Vec3(22, 0, 0);
    auto& zone = player.zone();
    int herd = 0;
    for (auto& [sequence, creature] : zone.creatures)
        if (creature.row->dwID == boar) {
            // Monsters go to the two groups in turn: the first to the east, the second to the
            // west. Their home moves along with them, so that it doesn't lie at the old place.
            const Vec3 at = herd++ % 2 ? west : east;
            creature.position = creature.home = service.terrain->onGround(village, at.x, at.z);
        }
    // One monster would fill only the eastern group, and the choice would prove nothing.
    ASSERT_GT(herd, 1);
    enterAgain();
    reachLevel(player, 3);
    // Puts Mei at `x`, starts the story from the middle and returns the x coordinate of the first
    // target. It resets the behaviour at the end, so that one hunt doesn't run into the next.
    const auto hunts = [&](float x) {
        put(x, middle.z);
        run(10); // until Mei's figure is loaded
        entities->_MyChar->Warp(middle);
        beginWith({.nQuestID = boars, .eQuestState = QUESTSTATE_REGIST});
        entities->_MyChar->SetCurrentBehaviour(Behaviour::MainQuest);
        Vec3 prey;
        waitFor(
            [&] {
                const auto& target = entities->_MyChar->curaction.target;
                // A target may have no figure yet, so its position is read only when there is one.
                if (target && target->entityGO) prey = target->entityGO->worldPosition();
                return static_cast<bool>(target);
            },
            10);
        entities->_MyChar->SetCurrentBehaviour(Behaviour::Normal);
        run(1);
        return prey.x;
    };
    EXPECT_GT(hunts(east.x), middle.x) << "near Mei";
    EXPECT_LT(hunts(west.x), middle.x);
    service.parties->leave(mei);
    run(1);
    EXPECT_LT(hunts(east.x), middle.x) << "nearest group without a party";
}

/// Compares how long the player needs to gather the herbs of a quest, first in a party and then alone. Each party member needs
/// herbs of their own, so the positions of the other members must not influence the choice of a herb.
TEST_F(SideBySideTest, GathersAsFastInPartyAsAlone)
{
    constexpr int32_t valley = 501, ginseng = 1005;
    reachLevel(player, 6);
    reachLevel(mei, 6);
    const auto enter = [&] {
        Pilot::goTo(valley);
        return waitFor([&] { return player.record.Pos.nZone == valley && hasArrived(); });
    };
    const auto secondsToGather = [&] {
        beginWith({.nQuestID = ginseng, .eQuestState = QUESTSTATE_REGIST});
        tap(tracker->tab[0]);
        touch(tracker->mainQuestItem());
        const auto button = CollectButton::Get();
        const double start = Time::game();
        // Watches the server's record, so the time ends when the server counts the quest as done
        // and not when the client shows it.
        for (double shown = 0; recordOf(eQUESTSLOT::QUESTSLOT_EPIC).eQuestState == QUESTSTATE_REGIST;) {
            run(0.1);
            // Counts how long the button has been visible without a break, and starts again from 0
            // when it is hidden.
            shown = button->object()->isActive() ? shown + 0.1 : 0;
            // The sum of 0.1 steps isn't exact, so 1 is met with a tolerance. Of 0.9, 1.0 and 1.1
            // only the middle one fits, which gives one press for each appearance.
            if (std::abs(shown - 1) < 0.05) button->OnClickButton(); // one second after the button appears
            // Ends the measurement after 100 seconds, so a quest that can't be finished doesn't
            // block the test.
            if (Time::game() - start > 100) break;
        }
        return Time::game() - start;
    };
    ASSERT_TRUE(enter());
    // Changes Mei's zone on the server first. Her client then asks to join it, and only after that
    // is she given a place there.
    mei.changeZone(valley);
    client.ask<_PACKET_RESPONSE_JOIN_ZONE>(_PACKET_REQUEST_JOIN_ZONE{.nZoneID = valley});
    put(100, 32, valley); // Mei does not gather
    const double together = secondsToGather();
    Pilot::goTo(village);
    ASSERT_TRUE(waitFor([&] { return player.record.Pos.nZone == village && hasArrived(); }));
    service.parties->leave(mei);
    run(60); // herbs respawn, and the result shows
    Pilot::press("InterQuestResult.btnContinue");
    ASSERT_TRUE(enter());
    run(3);
    // The second measurement runs here, after Mei has left. Three seconds of tolerance allow for
    // chance differences between the two runs.
    EXPECT_LT(together, secondsToGather() + 3);
}

// While the party tab hides the quest list, the story must still be reachable by its key and by a
// button on the panel. Both act on the same behaviour: the key starts the story, and the button
// then stops it.
TEST_F(SideBySideTest, StoryCanBeStartedFromPartyTab)
{
    constexpr int32_t boars = 1003;
    reachLevel(player, 3);
    beginWith({.nQuestID = boars, .eQuestState = QUESTSTATE_REGIST});
    tap(tracker->tab[1]);
    run(0.5);
    const auto panel = tracker->uiQuickParty;
    EXPECT_EQ(panel->labelStory->text(), tracker->mainQuestItem()->labelTitle->text());
    const auto key = KeyButton::Reached(KeyFor::Quest);
    ASSERT_TRUE(key);
    Finger().tap(key->object());
    EXPECT_EQ(own->_currentBehaviour(), Behaviour::MainQuest);
    tap(panel->btnStory);
    EXPECT_EQ(own->_currentBehaviour(), Behaviour::Normal) << "second tap stops the character";
}

// A tap on a party member's row leads to where she is now, not to where she was at the tap. If she
// can't be reached, the character stays where it is.
TEST_F(SideBySideTest, TappingMemberLeadsToHer)
{
    tap(tracker->tab[1]);
    const auto row = tracker->uiQuickParty->_charInfo[0];
    const auto touchRow = [&] { tap(Layouts::part(row->object(), "OnClick")->get<Button>()); };
    const Vec3 start = place();
    put(start.x + 12, start.z);
    touchRow();
    // Takes two seconds, while the player is under way. Stopping at her old place would leave the
    // player about 12 units short, far over the limit of 3.
    put(start.x + 12, start.z + 12); // Mei moves on during the travel
    EXPECT_TRUE(waitFor([&] { return !own->isTravelling() && between(place(), placeOfMei()) < 3; }, 30));
    run(3);
    EXPECT_GT(between(place(), figureOf(mei)->entityGO->worldPosition()), 0.9f);

    // Changes only the zone in the server's record, which is enough for the row to show another
    // place.
    mei.record.Pos.nZone = mine;
    run(2);
    const Vec3 here = place();
    EXPECT_EQ(row->labelPlace->text(), "Alone: The Old Gold Mine");
    touchRow();
    const auto messages = window<TempMessage>(NGType::TempMessage)->object()->getAllBelow<Label>();
    ASSERT_FALSE(messages.empty());
    EXPECT_EQ(messages.back()->text(), "Mei is in The Old Gold Mine, where everybody is alone.");
    service.disconnect(client.connection);
    run(3);
    // Mei is gone from the party, but the tap still lands where her row was. `here` was taken
    // before both taps, so neither may have moved the character.
    touchRow();
    run(1);
    EXPECT_LT(between(place(), here), 0.5f) << "tap does not reach the ground";
}

/// Given: the player chooses a destination during a tutorial.
TEST_F(SideBySideTest, StoryDoesNotReplaceChosenTravel)
{
    service.parties->leave(mei);
    run(1);
    beginWith({.nQuestID = 1003});
    // Starts the story directly, so that the tutorial has something to interrupt.
    own->SetCurrentBehaviour(Behaviour::MainQuest);
    run(0.3);
    TutorialManager::CheckTutorialButtonClick(2600, 2, nullptr);
    ASSERT_TRUE(waitFor([] { return InterTutorial::IsExplaining(); }, 5));
    const Vec3 goal = place() + Vec3(-14, 0, 0);
    run(1);
    own->AutoMove(village, goal, {}, {}, "", 0, Behaviour::Normal);
    // Closing a tutorial is the moment at which a lone player's story goes on. The travel chosen
    // meanwhile has to win.
    window<InterTutorial>(NGType::Tutorial)->OnClose(false);
    run(0.5);
    EXPECT_TRUE(own->isTravelling());
    EXPECT_EQ(own->_currentBehaviour(), Behaviour::Normal);
    EXPECT_TRUE(waitFor([&] { return between(place(), goal) < 2; }, 20));
}
