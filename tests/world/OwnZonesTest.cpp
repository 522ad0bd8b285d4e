/*
 * Takes the character through death, revival, zone changes and travel scrolls, and checks that
 * client and server agree afterwards. The tests act on the client through its windows or the
 * character, and on the server through its player record, scripted refusals and a configurable
 * lag. They then compare health, zone and position on both sides, and the packets that Mei
 * receives. Helpers such as `die` and `arrivesIn` wait until the client has caught up, so the
 * checks after them can follow directly.
 */
#include "../SampleIds.h"
#include "engine/Animator.h"
#include "engine/ui/Button.h"
#include "features/quests/InterDungeonList.h"
#include "hud/InterMainJoystick.h"
#include "hud/InterRevive.h"
#include "InZone.h"
#include "net/protocol/packets/Events.h"
#include "net/protocol/packets/Pets.h"
#include "net/protocol/packets/World.h"
#include "player/Creatures.h"
#include "player/UserItems.h"
#include "server/world/Zone.h"
#include "tables/TableHelper.h"
#include "ui/MessageBox.h"
#include "world/AnimationMgr.h"

namespace
{
/// Fixture for zone changes, death and travel scrolls. Another player, Mei, starts in the same zone.
class OwnZonesTest : public InZone
{
protected:
    // Has to be declared before `mei`, because members are initialised in this order and `mei`
    // comes from this client.
    PlainClient client{service};
    server::Player& mei = client.enter("Mei");
    Ref<EntityMyself> own = entities->_MyChar;

    OwnZonesTest() { MessageBox::Inst(); }

    Vec3 place() const { return own->entityGO->worldPosition(); }
    /// Returns the character's horizontal distance to a point, in metres.
    float distanceTo(Vec3 there) const
    {
        const Vec3 way = there - place();
        return std::hypot(way.x, way.z);
    }
    Vec3 knownPlace() const { return Vector3(player.record.Pos.vPos); }
    /// Moves the character to `there`, and reports the new position to the service.
    void standAt(Vec3 there)
    {
        own->Warp(there);
        own->MoveStop();
        run(0.2);
    }
    bool livesAsOnTheServer() const
    {
        // The client shows life in three places: health, the flag and the animation. With equal
        // health on both sides and the flag cleared, an animator still in "Die" makes `lives`
        // false while the server says alive, so the check fails.
        const bool lives = own->curHp > 0 && !own->_bIsDead && own->_animationMgr->_animator->state() != "Die";
        return lives == player.isAlive() && own->curHp == player.point(ePOINT::HP) && own->_bIsDead != lives;
    }
    static bool isAsked()
    {
        // The window does not count while the loading screen covers it, as the player could not
        // answer yet.
        return Pilot::find("InterRevive") && !NGUIManager::instance()->IsLoadedActive(NGType::Loading);
    }
    void die()
    {
        // The server's health must be 0 before the packet goes out, since the tests compare it
        // with the client's health afterwards.
        player.point(ePOINT::HP) = 0;
        player.zone().send(_PACKET_BROADCAST_CREATURE_DIE{.nAttackID = mei.sequence, .nDeadID = player.sequence});
        // A failed ASSERT leaves only this helper. The calling test goes on, and its own checks
        // fail next.
        ASSERT_TRUE(waitFor(isAsked, 10));
    }
    /// Presses a button of the revive window.
    static void press(const std::string& button)
    {
        Pilot::press("InterRevive." + button);
        run(1);
    }
    bool arrivesIn(int32_t zone)
    {
        // Both conditions are needed, because the server's record can name the new zone while the
        // client is still loading it.
        return waitFor([&] { return player.record.Pos.nZone == zone && hasArrived(); });
    }
    size_t timesSeenByMei() const
    {
        // Counts since `client.received` was last cleared, or since Mei entered if it never was.
        // More than 0 means that the character was shown to her.
        return std::ranges::count(client.all<_PACKET_BROADCAST_CREATURE_ADD>(), player.sequence,
                                  [](const auto& packet) { return packet->nSequenceID; });
    }
};
} // namespace

TEST_F(OwnZonesTest, RevivesAtTheStartOrOnTheSpot)
{
    const Vec3 start = place(), there = start + Vec3(9, 0, 4);
    const auto& user = GameData::Inst()->_UserData;

    // Without rubies, the character can only revive at the start of the zone.
    player.point(ePOINT::RUBY) = user->nPoint[+ePOINT::RUBY] = 0;
    // Moves away from the start, so that reviving there can be told from reviving on the spot.
    standAt(there);
    die();
    EXPECT_TRUE(livesAsOnTheServer());
    EXPECT_EQ(Pilot::text("InterRevive._labelruby"), "5");
    EXPECT_FALSE(window<InterRevive>(NGType::Revive)->_btnChargeRevive->isEnabled());
    NGUIManager::instance()->CloseLastUI();
    EXPECT_TRUE(isAsked()) << "the back key has closed the window";
    press("_btnRevive");
    EXPECT_TRUE(player.isAlive() && livesAsOnTheServer());
    EXPECT_FALSE(isAsked());
    EXPECT_LT(distanceTo(start), 0.5f);
    EXPECT_GT(timesSeenByMei(), 0u);

    standAt(there);
    // The server's record and the client's copy are set together, as the window relies on the
    // client's number and the server keeps its own. Reviving for 5 rubies must leave 2 of the 7.
    player.point(ePOINT::RUBY) = user->nPoint[+ePOINT::RUBY] = 7;
    die();
    press("_btnChargeRevive");
    EXPECT_TRUE(player.isAlive() && livesAsOnTheServer());
    EXPECT_FALSE(isAsked());
    EXPECT_LT(distanceTo(there), 0.5f);
    EXPECT_EQ(user->nPoint[+ePOINT::RUBY], 2);

    // After a refused request, the character stays dead.
    die();
    // Only one request is refused, so pressing the same button again further down succeeds.
    service.script<_PACKET_REQUEST_PLAYER_RESPAWN>(server::refuse(0));
    press("_btnRevive");
    EXPECT_TRUE(!player.isAlive() && livesAsOnTheServer() && isAsked());
    EXPECT_LT(distanceTo(there), 0.5f);
    // A dead character must not leave the zone by an ordinary zone change either.
    own->ChangeZone(forest, {});
    run(1);
    EXPECT_EQ(player.record.Pos.nZone, village);
    EXPECT_TRUE(livesAsOnTheServer() && isAsked());
    Pilot::press("MessagePopup.buttonDatas0.button"); // closes the message with the reason
    press("_btnRevive");
    EXPECT_TRUE(player.isAlive() && livesAsOnTheServer());
    EXPECT_FALSE(isAsked());
}

TEST_F(OwnZonesTest, DeadPlayerIsStillDeadAfterReconnectAndLogin)
{
    GameData::userSetting.autoSummon = true;
    // The setting has to be saved to survive the login below. With it switched on, the missing
    // summon request really is due to the character's death.
    GameData::SaveUserSetting();
    die();
    service.dropConnections();
    ASSERT_TRUE(waitFor([&] { return player.isInZone; }));
    run(3);
    EXPECT_TRUE(livesAsOnTheServer() && isAsked());

    returnToCharacters();
    const std::string start = "InterCharacterSelect.viewselectchar.btnStart";
    ASSERT_TRUE(waitFor([&] { return static_cast<bool>(Pilot::find(start)); }));
    Pilot::press(start);
    ASSERT_TRUE(waitFor([this] { return hasArrived() && isAsked(); }));
    // The login creates a new character object. Without this line, the checks would look at the
    // one from the previous session.
    own = entities->_MyChar;
    EXPECT_TRUE(!player.isAlive() && livesAsOnTheServer());
    EXPECT_FALSE(service.last<_PACKET_REQUEST_PET_SUMMON>()) << "dead players cannot summon pets";
    press("_btnRevive");
    EXPECT_TRUE(player.isAlive() && livesAsOnTheServer());
    EXPECT_FALSE(isAsked());
}

TEST_F(OwnZonesTest, DeadPlayerRevivesInADungeonOrLeavesIt)
{
    using enum EntityMyself::CurrentBehaviour;
    player.point(ePOINT::LEVEL) = 10;
    own->ChangeZone(mine, {});
    ASSERT_TRUE(arrivesIn(mine));
    own->SetCurrentBehaviour(AutoPlay);
    run(0.3);
    player.point(ePOINT::RUBY) = GameData::Inst()->_UserData->nPoint[+ePOINT::RUBY] = 10;
    die();
    // Death ends automatic play, but the client has to remember it, since reviving on the spot
    // resumes it.
    EXPECT_EQ(own->_currentBehaviour(), Normal);
    press("_btnChargeRevive");
    EXPECT_TRUE(player.isAlive() && livesAsOnTheServer());
    EXPECT_EQ(own->_currentBehaviour(), AutoPlay) << "auto play continues";

    // In party dungeons, automatic play continues with the next wave.
    const auto game = GameData::Inst();
    // Only the client's idea of the zone type is replaced, so the character stays in the same
    // mine. The old value is put back below, before the character leaves.
    const eZONETYPE type = std::exchange(game->curZoneType, eZONETYPE::ZONETYPE_PARTY_DUNGEON);
    die();
    entities->ReqPlayerRespawn(0);
    run(1);
    // The character waits in this state until DungeonReadyCheck lets it continue.
    EXPECT_EQ(own->_currentBehaviour(), DungeonReady);
    own->DungeonReadyCheck();
    EXPECT_EQ(own->_currentBehaviour(), AutoPlay);
    game->curZoneType = type;

    die();
    // In a dungeon, this button leads back to the village, so a zone change is refused here and
    // not a respawn. The player stays dead and is asked again, and the second press gets through.
    service.script<_PACKET_REQUEST_CHANGE_ZONE>(server::refuse(0));
    press("_btnRevive");
    EXPECT_TRUE(!player.isAlive() && livesAsOnTheServer() && isAsked());
    press("_btnRevive");
    ASSERT_TRUE(arrivesIn(village));
    EXPECT_TRUE(player.isAlive() && livesAsOnTheServer());
    EXPECT_FALSE(isAsked());
}

TEST_F(OwnZonesTest, MovementLockEndsWithTheZone)
{
    // Opening the window in this mode locks movement. The test never closes it, so only the zone
    // change can lift the lock.
    NGUIManager::instance()->GetUI<InterRevive>(NGType::Revive, true)->OnOpen(InterRevive::TimeOver, "", 0);
    own->MoveToPos(place() + Vec3(4, 0, 0), false);
    run(0.5);
    // Taken half a second after the order to move, so a character that ignored the lock would be
    // walking by now.
    const Vec3 start = place();
    run(0.5);
    EXPECT_LT(distanceTo(start), 0.01f);
    player.changeZone(forest);
    // The position is read after the server has changed the zone, so the packet carries the new
    // zone.
    player.send(_PACKET_SEND_FORCE_ZONE_CHANGE{.Pos = player.record.Pos});
    ASSERT_TRUE(arrivesIn(forest));
    run(1);
    const Vec3 goal = place() + Vec3(0, 0, 4);
    touch(goal);
    // Walking 4 m proves that the lock has gone.
    EXPECT_TRUE(waitFor([&] { return distanceTo(goal) < 0.5f; }, 5));
}

TEST_F(OwnZonesTest, LeavingADungeonClosesItsExitDialog)
{
    constexpr int32_t valley = 501;
    Pilot::goTo(valley);
    ASSERT_TRUE(arrivesIn(valley));
    run(3);
    EXPECT_FALSE(window<InterMainJoystick>(NGType::MainJoystick)->GetAuto())
        << "auto play is off in gathering dungeons";
    InterDungeonList::ExitDungeonMessageBox();
    run(0.5);
    // Makes sure that the dialog was open, as its absence after the zone change would otherwise
    // prove nothing.
    ASSERT_TRUE(MessageBox::top());
    Pilot::goTo(forest);
    ASSERT_TRUE(arrivesIn(forest));
    EXPECT_FALSE(MessageBox::top());
}

TEST_F(OwnZonesTest, MovesDuringAZoneChangeAreIgnored)
{
    // The lag keeps the zone change pending for long enough that the order to move arrives in the
    // middle of it.
    service.lag = 1;
    own->ChangeZone(forest, {});
    run(0.2);
    own->MoveToPos(place() + Vec3(8, 0, 0), false);
    ASSERT_TRUE(arrivesIn(forest));
    // This is the arrival point in the forest. If the order had survived the zone change, the
    // character would have walked away from it.
    EXPECT_LT(distanceTo({100, 0, 16}), 0.5f);
}

TEST_F(OwnZonesTest, TravelScrollIsOfferedForLongWays)
{
    // An answer of 0 means that the player goes on without a scroll, and 1 that a scroll has been
    // used.
    std::vector<int32_t> answers;
    const Callback<void(int32_t)> onAnswer = [&](int32_t answer) { answers.push_back(answer); };
    const auto isOffered = [] {
        // Time has to pass first, because the message box need not be open when CheckTeleport
        // returns.
        run(0.3);
        return static_cast<bool>(MessageBox::top());
    };
    const auto scrolls = [] { return GetItemData_ItemCount(*GameData::Inst()->_UserData, server::travelScroll); };
    const Vec3 start = place();
    const int64_t before = scrolls();
    // Two scrolls are needed: one for the jump within the zone, one for the jump to the monster.
    ASSERT_GT(before, 1);

    // Not offered for short distances.
    own->CheckTeleport(village, start + Vec3(0, 0, 85), {1, 0, 0}, onAnswer);
    // At 85 m the question is skipped and the callback gets 0 straight away.
    EXPECT_FALSE(isOffered());
    EXPECT_EQ(answers, std::vector{0});
    // The player declines and walks.
    own->CheckTeleportZoneName(forest, {50, 0, 50}, {1, 0, 0}, onAnswer);
    ASSERT_TRUE(isOffered());
    EXPECT_EQ(Pilot::text("MessagePopup.labelMessage"), "Do you want to go to The Misty Bamboo Forest?");
    // Button 1 declines, while button 2, used below, confirms the use of a scroll.
    Pilot::press("MessagePopup.buttonDatas1.button");
    EXPECT_EQ(answers, (std::vector{0, 0}));
    EXPECT_EQ(scrolls(), before);

    // Unreachable destinations cost nothing.
    service.options.usesNavmesh = true;
    // With this server option, the destination is refused after the player has confirmed. A second
    // box gives the reason, the callback is not called, and the scroll is kept.
    own->CheckTeleport(forest, {100, 0, 190}, {1, 0, 0}, onAnswer);
    ASSERT_TRUE(isOffered());
    Pilot::press("MessagePopup.buttonDatas2.button");
    ASSERT_TRUE(isOffered()) << "the reason is missing";
    Pilot::press("MessagePopup.buttonDatas0.button");
    EXPECT_EQ(answers.size(), 2u);
    EXPECT_EQ(scrolls(), before);

    // Within the zone, other players see the character disappear and reappear.
    standAt(start + Vec3(0, 0, -80));
    client.received.clear();
    // The character now stands 80 m on one side of the start and the goal lies 30 m on the other.
    // These 110 m are enough for the offer.
    const Vec3 goal = start + Vec3(0, 0, 30);
    own->CheckTeleport(village, goal, {1, 0, 0}, onAnswer);
    ASSERT_TRUE(isOffered());
    Pilot::press("MessagePopup.buttonDatas2.button");
    run(0.5);
    EXPECT_EQ(answers.back(), 1);
    EXPECT_LT(distanceTo(goal), 0.5f);
    EXPECT_LT(distanceTo(knownPlace()), 0.5f);
    // The direction (1, 0, 0) points along the x axis, which is a rotation of 90 degrees.
    EXPECT_NEAR(own->GetRotation(), 90, 1);
    EXPECT_EQ(scrolls(), before - 1);
    // Exactly one removal and one addition: a repeated packet would make the character flicker for
    // others.
    ASSERT_EQ(client.all<_PACKET_BROADCAST_CREATURE_REMOVE>().size(), 1u);
    EXPECT_EQ(timesSeenByMei(), 1u);

    // To a monster in another zone, which the character faces. This uses the last scroll.
    for (_ITEM_DATA& item : player.record.ItemData)
        if (item.nItemID == server::travelScroll) item.nCount = 1;
    constexpr int32_t wolf = 3003;
    // The expected place is looked up in the client's own data, and the assertion makes sure that
    // it lies in another zone.
    const _POS home = entities->GetHomePosition(wolf);
    ASSERT_EQ(home.nZone, forest);
    own->CheckTeleport(wolf, onAnswer);
    ASSERT_TRUE(isOffered());
    Pilot::press("MessagePopup.buttonDatas2.button");
    ASSERT_TRUE(arrivesIn(forest));
    // The answers so far are 0, 0 and 1, so this jump adds exactly one.
    EXPECT_EQ(answers.size(), 4u);
    EXPECT_LT(distanceTo(Vector3(home.vPos)), 2);
    EXPECT_EQ(scrolls(), 0);

    // Without a scroll, the button is disabled.
    own->SetCurrentBehaviour(EntityMyself::CurrentBehaviour::AutoPlay);
    run(0.3);
    own->CheckTeleport(village, start, {1, 0, 0}, onAnswer);
    ASSERT_TRUE(isOffered());
    Pilot::press("MessagePopup.buttonDatas2.button");
    EXPECT_FALSE(isOffered());
    EXPECT_EQ(own->_currentBehaviour(), EntityMyself::CurrentBehaviour::AutoPlay);
    const Vec3 here = place();
    // Bypasses the question and asks for the jump directly. Without a scroll, the character must
    // stay and a message must appear.
    own->UseTeleportItem({});
    run(0.5);
    EXPECT_LT(distanceTo(here), 0.1f);
    EXPECT_TRUE(isOffered()) << "the reason is missing";
}

/// Given: the player confirms the use of a travel scroll just after a zone change has begun.
TEST_F(OwnZonesTest, ScrollDuringAZoneChangeKeepsPositionsInSync)
{
    const Vec3 start = place(), goal = start + Vec3(0, 0, 30);
    // The confirmation comes immediately, 0.2 s or 0.5 s after the zone change was requested, each
    // time with a lag of 1.
    for (const double between : {0.0, 0.2, 0.5}) {
        SCOPED_TRACE(between);
        service.lag = 1;
        // Every round ends at the goal in the village, so the next one has to return to the far
        // side first.
        standAt(start + Vec3(0, 0, -80));
        run(2);
        own->CheckTeleport(village, goal, {1, 0, 0}, {});
        run(2);
        ASSERT_TRUE(MessageBox::top());
        own->ChangeZone(forest, {});
        run(between);
        Pilot::press("MessagePopup.buttonDatas2.button");
        // Leaves plenty of time for both the zone change and the jump to be completed despite the
        // lag.
        run(20);
        ASSERT_TRUE(hasArrived());
        EXPECT_EQ(GameData::Inst()->curZoneID, player.record.Pos.nZone);
        // Whatever the order of events, the jump has the last word: the character ends in the
        // village, at the goal.
        EXPECT_EQ(player.record.Pos.nZone, village);
        EXPECT_LT(distanceTo(knownPlace()), 0.5f);
        EXPECT_LT(distanceTo(goal), 0.5f);
    }
}
