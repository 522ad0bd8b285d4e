/*
 * Steers the player's own character with taps, the joystick and server packets, and checks whether
 * it walks, stops or stays put. A walk is judged from several sides: the position of the
 * character's object, the animator's state, the position in the server's record, and the move
 * packets that a second client receives. The fixture provides these views, along with goals
 * relative to the camera. Time has to pass between an input and the comparison of positions, since
 * the server learns of a move by message.
 */
#include "core/UserSetting.h"
#include "engine/Animator.h"
#include "engine/Camera.h"
#include "engine/Navigation.h"
#include "engine/Scene.h"
#include "hud/PlayerController.h"
#include "InZone.h"
#include "net/protocol/packets/World.h"
#include "world/AnimationMgr.h"

namespace
{
class OwnMovementTest : public WithMei
{
protected:
    OwnMovementTest() { run(1); }

    Vec3 place() const { return own->entityGO->worldPosition(); }
    // Ignores height, so that slopes do not count: the offset (3, 7, 4) has the length 5.
    static float onMap(Vec3 way) { return std::hypot(way.x, way.z); }
    std::string movement() const { return own->_animationMgr->_animator->state(); }
    Vec3 heardByServer() const
    {
        const _VECTOR3& at = player.record.Pos.vPos;
        return {at.x, at.y, at.z};
    }
    /// Converts an offset in metres, relative to the camera's direction, to world axes.
    static Vec3 aside(float right, float ahead)
    {
        const auto camera = Camera::main()->object();
        // Clearing y before normalising keeps the lengths right when the camera looks down. A
        // forward axis of (0, -0.8, 0.6) becomes (0, 0, 0.6) and then (0, 0, 1), so `ahead` still
        // means metres on the map.
        Vec3 x = camera->worldRotation() * Vec3(1, 0, 0), z = camera->worldRotation() * Vec3(0, 0, 1);
        x.y = z.y = 0;
        return x.normalized() * right + z.normalized() * ahead;
    }
    /// Returns a reachable point near the given offset from the character. The offset is relative to the camera's direction.
    Vec3 goal(float right, float ahead) const
    {
        const auto ground = Navigation::nearest(place() + aside(right, ahead), 3);
        // Without ground within 3 m, the test is marked as failed but goes on, with the origin as
        // its goal.
        EXPECT_TRUE(ground);
        return ground.value_or(Vec3());
    }
    // Covers the packets since `client.received` was last cleared. The sequence number filters out
    // the moves of other creatures.
    std::vector<_MOVE> movesSeenByMei() const
    {
        std::vector<_MOVE> moves;
        for (const auto& packet : client.all<_PACKET_BROADCAST_CREATURE_MOVE>())
            if (packet->nSequenceID == player.sequence) moves.push_back(packet->Move);
        return moves;
    }
};
} // namespace

TEST_F(OwnMovementTest, WalksToTheTappedPoint)
{
    const Vec3 there = goal(4, 3);
    client.received.clear();
    touch(there);
    EXPECT_EQ(movement(), "Run");
    ASSERT_TRUE(waitFor([&] { return movement() != "Run"; }, 10));
    run(0.3);
    EXPECT_LT(onMap(place() - there), 1);
    EXPECT_LT(onMap(heardByServer() - place()), 0.1f);

    const auto moves = movesSeenByMei();
    // More than two packets means at least two running notifications plus the final stop, which
    // the loop below leaves out.
    ASSERT_GT(moves.size(), 2u) << "no notifications during the walk";
    for (size_t i = 0; i + 1 < moves.size(); ++i) EXPECT_EQ(moves[i].eMoveType, eMOVETYPE::MOVETYPE_RUN) << i;
    EXPECT_EQ(moves.back().eMoveType, eMOVETYPE::MOVETYPE_STOP);
    EXPECT_LT(onMap(Vec3(moves.back().vTo.x, 0, moves.back().vTo.z) - place()), 0.1f);
    run(2);
    EXPECT_EQ(movesSeenByMei().size(), moves.size()) << "a standing character sends no moves";
}

TEST_F(OwnMovementTest, IgnoresTouchesThatAreNoTapOnTheGround)
{
    // The refused inputs are all measured from this one point, so even small movements would add
    // up and be noticed.
    const Vec3 start = place(), there = goal(4, 3);
    auto expectStays = [&](const char* why) {
        run(0.5);
        EXPECT_LT(onMap(place() - start), 0.01f) << why;
    };
    touch(there, 0.7);
    expectStays("the finger lay too long");
    Finger finger;
    finger.pressAt({0, 100});
    finger.moveBy({80, 0});
    finger.release();
    expectStays("the player looks round");
    // This setting and the lock below are undone before the next case. Otherwise the later inputs
    // would be refused for the wrong reason.
    GameData::userSetting.touchMove = false;
    touch(there);
    expectStays("the player has switched it off");
    GameData::userSetting.touchMove = true;
    own->SetActionLock(true);
    touch(there);
    expectStays("it is locked");
    own->SetActionLock(false);
    player.send(
        _PACKET_BROADCAST_CREATURE_MOVE{.nSequenceID = player.sequence, .Move = {.vTo = {there.x, there.y, there.z}}});
    expectStays("the server only repeats what it has heard");
    // The same tap works once nothing prevents it, which proves that the point was reachable all
    // along.
    touch(there);
    run(0.5);
    EXPECT_GT(onMap(place() - start), 1);
}

TEST_F(OwnMovementTest, FollowsTheJoystick)
{
    const auto stick = Scenes::findComponent<PlayerController>();
    ASSERT_TRUE(stick);
    auto push = [&](Vec2 direction, double seconds) {
        // Ten additions of 0.1 stay just below 1, so a push of one second makes eleven calls. The
        // tolerance for the distance below has room for that.
        for (double t = 0; t < seconds; t += 0.1) {
            stick->JoystickMove(direction);
            Frame::run();
        }
    };
    // The joystick replaces the path of a tap.
    touch(goal(-4, 0));
    Vec3 start = place();
    push({1, 0}, 1);
    EXPECT_EQ(movement(), "Run");
    const Vec3 way = place() - start, right = aside(1, 0);
    EXPECT_NEAR(onMap(way), own->info->fAbility[+eABILITY::RUN_SPEED], 0.6f);
    // `right` has the length 1, so the dot product is the part of the way that leads to the right.
    // More than 95% means a deviation of less than about 18 degrees.
    EXPECT_GT(dot(way, right), 0.95f * onMap(way)) << "to the right on the screen";

    client.received.clear();
    stick->JoystickStop();
    start = place();
    run(1);
    EXPECT_NE(movement(), "Run");
    EXPECT_LT(onMap(place() - start), 0.01f);
    ASSERT_EQ(movesSeenByMei().size(), 1u);
    EXPECT_EQ(movesSeenByMei()[0].eMoveType, eMOVETYPE::MOVETYPE_STOP);
    EXPECT_LT(onMap(heardByServer() - place()), 0.1f);

    // The zone's border stops the character.
    push({0, 1}, 60);
    // After a minute of pushing ahead, the character must still stand within 0.5 m of walkable
    // ground.
    EXPECT_TRUE(Navigation::nearest(place(), 0.5f));
}

TEST_F(OwnMovementTest, TapInterruptsAutoPlayAndDeathEndsIt)
{
    using enum EntityMyself::CurrentBehaviour;
    own->SetCurrentBehaviour(AutoPlay);
    run(0.2);
    touch(goal(4, 3));
    EXPECT_EQ(own->_currentBehaviour(), UserAction);
    // The tap only suspends automatic play, which resumes by itself when the walk is over.
    ASSERT_TRUE(waitFor([&] { return own->_currentBehaviour() == AutoPlay; }, 10));
    run(0.5);
    EXPECT_NE(movement(), "Run");

    // Death ends automatic play, and dead characters cannot move.
    player.send(_PACKET_BROADCAST_CREATURE_DIE{.nAttackID = mei.sequence, .nDeadID = player.sequence});
    run(0.5);
    EXPECT_EQ(own->_currentBehaviour(), Normal);
    const Vec3 start = place();
    touch(goal(-4, 0));
    Scenes::findComponent<PlayerController>()->JoystickMove({1, 0});
    run(1);
    EXPECT_LT(onMap(place() - start), 0.01f);
    EXPECT_EQ(movement(), "Die");
}
