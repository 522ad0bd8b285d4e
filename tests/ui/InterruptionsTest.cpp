/*
 * Lets parties, windows, level gains and cut-scenes collide with quest dialogues and checks what
 * is shown, delayed or dropped. The fixture brings the player to level 12 and adds a second
 * client, Mei, whose requests travel through the same service. Its helpers start a dialogue, form
 * a party and wait for a zone, and the tests then combine them in the order that provokes a
 * conflict. Many checks let time pass to show that something does not happen, and afterwards that
 * it still can.
 */
#include "ui/Interruptions.h"
#include "../features/quests/WithQuests.h"
#include "engine/Navigation.h"
#include "engine/Scene.h"
#include "features/social/PartyManager.h"
#include "net/protocol/packets/Party.h"
#include "player/Creatures.h"
#include "server/world/Parties.h"
#include "ui/InterItemPower.h"
#include "world/CameraTweenManager.h"
#include "world/overhead/UIEntityText.h"

/// Fixture for events that could interrupt the player, such as a new party during a dialogue.
class InterruptionsTest : public WithQuests
{
protected:
    static constexpr int32_t village = 101, forest = 102, gallery = 1101;
    // Must stay above the next member, which is initialised by entering the game through this
    // client.
    PlainClient client{service};
    server::Player& mei = client.enter("Mei");

    InterruptionsTest()
    {
        MessageBox::Inst();
        mei.point(ePOINT::LEVEL) = 12;
        grow(12);
        run(5);
    }

    // Adds experience in large steps, so the level may end above the requested one. It does
    // nothing if the level is reached already, and it does not wait for the client.
    void grow(int32_t level) const
    {
        while (player.point(ePOINT::LEVEL) < level) player.addExperience(10'000);
    }

    // Walks the usual way into a dialogue, through a touch on the tracker, and returns while the
    // dialogue is still open.
    void isTalkedTo()
    {
        tell({hunt});
        touch(tracker->mainQuestItem());
        ASSERT_TRUE(waitFor([] { return shows(NGType::NpcTalk); }));
        run(1);
    }
    void joinsMei()
    {
        // Mei creates the party and is therefore its leader; the player joins as a member.
        service.parties->join(service.parties->create(mei, 0), player);
        run(1);
        ASSERT_TRUE(PartyManager::instance()->IsParty());
    }
    void isIn(int32_t zone)
    {
        // hasArrived() names no zone, so the zone recorded on the service is checked along with
        // it.
        ASSERT_TRUE(waitFor([&] { return player.record.Pos.nZone == zone && hasArrived(); }));
    }
};

TEST_F(InterruptionsTest, InterruptedDialogueCanBeResumedFromTheTracker)
{
    isTalkedTo();
    joinsMei();
    // Sets the party's zone directly on the service, so that Mei's request to start finds it in
    // place.
    service.parties->of(mei)->zone = gallery;
    client.send(_PACKET_REQUEST_PARTY_START{.nPartyID = service.parties->of(mei)->id, .nZoneID = gallery});
    run(8);
    EXPECT_TRUE(player.record.Pos.nZone == village && quests->_isNpcTalking) << "the dialogue was interrupted";
    entities->Recv_PARTY_START(gallery); // as if the player had confirmed
    isIn(gallery);
    run(10);
    EXPECT_FALSE(NGUIManager::instance()->IsFullMode()) << "a window covers the dungeon";
    // The quest must not have been accepted behind the player's back while the dialogue was cut
    // off.
    EXPECT_EQ(service.count<_PACKET_REQUEST_QUEST_REGIST>(), 0);
    tap(tracker->tab[0]);
    EXPECT_EQ(tracker->mainQuestItem()->labelBrief->text(), "Touch to start");
    touch(tracker->mainQuestItem());
    EXPECT_EQ(Pilot::text("MessagePopup.labelMessage"), "Leave the dungeon?");
    Pilot::press("MessagePopup.buttonDatas1.button");
    isIn(village);
    EXPECT_TRUE(waitFor([] { return shows(NGType::NpcTalk); }, 30));
}

TEST_F(InterruptionsTest, DialogueSkippedForAWindowWaitsForATap)
{
    tell({hunt});
    touch(tracker->mainQuestItem());
    Pilot::openWindow("Mail");
    // Leaves plenty of time for the character to reach the quest giver, so that a dialogue about
    // to cover the mail would have done so.
    run(90);
    EXPECT_TRUE(shows(NGType::Mail)) << "the dialogue has covered the window";
    Finger::key(Key::Back);
    run(3);
    // Closing the window must not start the dialogue by itself; the tracker asks for a new touch
    // instead.
    EXPECT_FALSE(shows(NGType::NpcTalk));
    EXPECT_EQ(tracker->mainQuestItem()->labelBrief->text(), "Touch to start");
    touch(tracker->mainQuestItem());
    EXPECT_TRUE(waitFor([] { return shows(NGType::NpcTalk); }, 30));
}

TEST_F(InterruptionsTest, TouchCancelsADialogueThatIsAboutToBegin)
{
    tell({hunt});
    touch(tracker->mainQuestItem());
    Finger finger;
    // The finger goes down before the dialogue is due and is lifted only once it is pending, so
    // the tap lands exactly in the short time between arrival and beginning.
    finger.press(Layouts::part(tracker->mainQuestItem()->object(), "OnClick"));
    ASSERT_TRUE(waitFor([this] { return static_cast<bool>(quests->waitingTalk); }, 30));
    finger.release();
    run(0.5);
    EXPECT_EQ(Pilot::text("InterMessage.labelMessage"), "You stop here. Touch the quest to go on.");
    run(10);
    EXPECT_FALSE(shows(NGType::NpcTalk));
    touch(tracker->mainQuestItem());
    EXPECT_TRUE(waitFor([] { return shows(NGType::NpcTalk); }, 10));
}

TEST_F(InterruptionsTest, NewPartyIsShownAfterADialogue)
{
    isTalkedTo();
    joinsMei();
    run(2);
    EXPECT_TRUE(shows(NGType::NpcTalk) && !shows(NGType::Party));
    EXPECT_TRUE(tracker->partyNew->isOn());
    Pilot::press("InterNpcTalk.skipButton");
    ASSERT_TRUE(waitFor([] { return shows(NGType::NpcQuest); }, 2));
    run(1);
    // The quest window that follows the dialogue holds the party window back as well, until the
    // back key closes it.
    EXPECT_FALSE(shows(NGType::Party));
    Finger::key(Key::Back);
    EXPECT_TRUE(waitFor([] { return shows(NGType::Party); }, 2));
    EXPECT_FALSE(tracker->partyNew->isOn());
}

/// The leader has ten seconds to answer a request for the leadership. This time begins when the question becomes visible.
TEST_F(InterruptionsTest, LeaderRequestWaitsForTheEndOfADialogue)
{
    const auto party = PartyManager::instance();
    const auto isAsked = [] { return static_cast<bool>(MessageBox::top()); };
    service.parties->join(service.parties->create(player, 0), mei);
    ASSERT_TRUE(waitFor([] { return shows(NGType::Party); }, 5));
    // Closes the party window that opens for the new party, so that it does not stand in the way
    // of the dialogue.
    Finger::key(Key::Back);
    run(0.5);
    isTalkedTo();
    client.send(_PACKET_REQUEST_PARTY_LEADER_ENTRUST{});
    run(2);
    EXPECT_FALSE(isAsked());
    // Nothing is pressed here: the dialogue has to end by itself before the question may appear.
    ASSERT_TRUE(waitFor(isAsked, 30));
    EXPECT_FALSE(shows(NGType::NpcTalk));
    // Counted from the visible question, 9 seconds are within the limit and 11 are beyond it.
    // Without an answer the leadership passes on.
    run(9);
    EXPECT_TRUE(party->IsLeader());
    run(2);
    EXPECT_FALSE(party->IsLeader());
}

TEST_F(InterruptionsTest, PowerChangeIsShownAfterADialogue)
{
    const auto gauge = window<InterItemPower>(NGType::ItemPower);
    const auto isShown = [&] { return gauge->powerValue->object()->isActive(); };
    // Starts one unit away from the quest giver, so that the dialogue begins within the 1.5
    // seconds allowed below, with no long walk before it.
    own->Warp(Vector3(entities->GetHomePosition(elder).vPos) + Vec3(1, 0, 0));
    tell({hunt});
    // One level gained outside a dialogue proves that the gauge appears at all; otherwise its
    // absence later would mean nothing.
    grow(13);
    ASSERT_TRUE(waitFor(isShown, 5));
    touch(tracker->mainQuestItem());
    ASSERT_TRUE(waitFor([] { return shows(NGType::NpcTalk); }, 1.5));
    // This gain falls into the dialogue. The gauge must stay hidden through the dialogue and the
    // quest window, and the change must not be lost.
    grow(20);
    run(1.5);
    EXPECT_FALSE(isShown());
    Pilot::press("InterNpcTalk.skipButton");
    ASSERT_TRUE(waitFor([] { return shows(NGType::NpcQuest); }, 2));
    run(1);
    EXPECT_FALSE(isShown());
    Finger::key(Key::Back);
    EXPECT_TRUE(waitFor(isShown, 2));
}

TEST_F(InterruptionsTest, CutSceneWaitsUntilThePageIsClosed)
{
    Pilot::goTo(forest);
    isIn(forest);
    // nearest() returns an optional result that is dereferenced at once, so walkable ground must
    // lie within the given distance of the point.
    own->Warp(*Navigation::nearest({93, 3, 125}, 3));
    run(0.3);
    Pilot::openWindow("PetBook");
    // The way from the first point to this one starts the cut-scene, which has to wait for the
    // open window.
    own->MoveToPos(*Navigation::nearest({91, 3, 142}, 3), false);
    run(6);
    const auto films = Scenes::findComponent<CameraTweenManager>();
    EXPECT_FALSE(films->isPlaying());
    EXPECT_TRUE(shows(NGType::PetBook));
    Finger::key(Key::Back);
    EXPECT_TRUE(waitFor([&] { return films->isPlaying(); }, 2));
}

TEST_F(InterruptionsTest, SkippedCutSceneStartsOnTheNextVisit)
{
    Pilot::goTo(forest);
    isIn(forest);
    const Vec3 before(93, 3, 125), behind(91, 3, 142);
    own->Warp(*Navigation::nearest(before, 3));
    run(0.3);
    Pilot::openWindow("PetBook");
    own->MoveToPos(*Navigation::nearest(behind, 3), false);
    run(6);
    // Leaves the place while the window is still open. Closing the window here must not start the
    // film far from its scene.
    own->Warp(*Navigation::nearest({100, 3, 40}, 5));
    run(1);
    Finger::key(Key::Back);
    const auto films = Scenes::findComponent<CameraTweenManager>();
    EXPECT_FALSE(waitFor([&] { return films->isPlaying(); }, 3));

    // Crosses the same place in the opposite direction, on foot, since the warp alone only sets
    // the starting point.
    own->Warp(*Navigation::nearest(behind, 3));
    run(0.3);
    own->MoveToPos(*Navigation::nearest(before, 3), false);
    EXPECT_TRUE(waitFor([&] { return films->isPlaying(); }, 6));
    EXPECT_FALSE(own->entityText->object()->isOn()) << "the character's name is visible in the cut-scene";
}
