/*
 * Drives a walking character over a small flat navmesh and checks its position, the paths it
 * reports, and the places it cannot reach. The fixture puts the navmesh into global use and takes
 * it out again after the test. Tests give destinations with Move, let time pass in frames of 0.1
 * s, and compare the position; at speed 10 that is about one metre a frame.
 */
#include "world/NavMove.h"
#include "engine/Frame.h"
#include "engine/Navigation.h"
#include "engine/Physics.h"
#include "engine/Time.h"

#include <gtest/gtest.h>

namespace
{
/// Fixture with a character at (10, 0, 10) on a flat navmesh of 60 by 60 metres. The character does not walk before
/// SetNavEnable(true).
class NavMoveTest : public testing::Test
{
protected:
    Ref<GameObject> walker = GameObject::create("walker");
    Ref<NavMove> mover;

    NavMoveTest()
    {
        Time::setFrameStep(0.1);
        const auto ground = GameObject::create("ground");
        // The box is 1 m high, so with its centre at -0.5 its top lies at 0, level with the
        // navmesh.
        ground->setPosition({30, -0.5f, 30});
        ground->add<BoxCollider>()->size = {200, 1, 200};
        Navigation::use(Navigation::build({{{0, 0, 0}, {60, 0, 0}, {60, 0, 60}, {0, 0, 60}}, {0, 1, 2, 0, 2, 3}}));
        walker->setPosition({10, 0, 10});
        mover = walker->add<NavMove>();
        mover->SetSpeed(10);
    }
    ~NavMoveTest() override { Navigation::use(nullptr); }

    static void run(double seconds)
    {
        for (int frames = static_cast<int>(seconds * 10); frames > 0; --frames) Frame::run();
    }
    void expectAt(Vec3 place) const
    {
        const Vec3 now = walker->position();
        EXPECT_LT((now - place).length(), 0.1f) << now.x << ", " << now.y << ", " << now.z;
    }
};
} // namespace

TEST_F(NavMoveTest, FollowsTheLastDestinationAndReportsThePath)
{
    int forgotten = 0;
    std::vector<WalkPath> ways;
    mover->Move({10, 50, 50}, [&](const WalkPath&) { ++forgotten; });
    // Replaces the first order together with its callback: `forgotten` stays 0 to the end.
    mover->Move({50, 50, 10}, [&](const WalkPath& way) { ways.push_back(way); });
    run(1);
    expectAt({10, 0, 10});
    EXPECT_TRUE(ways.empty());

    mover->SetNavEnable(true);
    run(1);
    ASSERT_EQ(ways.size(), 1);
    EXPECT_LT((ways[0].corners.back() - Vec3(50, 0, 10)).length(), 0.3f) << "the end of the path is on the navmesh";

    // The wall spans z from -5 to 25 and crosses the straight way at z = 10. The character, now
    // near x = 20, must go around its end, about 21 m to it and 21 m on, which the 8 s below
    // allow.
    const auto wall = GameObject::create("wall");
    wall->setPosition({35, 0, 10});
    wall->add<NavObstacle>()->size = {0.1f, 4, 30};
    run(1);
    ASSERT_EQ(ways.size(), 2) << "the obstacle causes a longer path";
    EXPECT_GT(ways[1].corners.size(), 2);
    run(7);
    expectAt({50, 0, 10});
    EXPECT_EQ(forgotten, 0);
}

TEST_F(NavMoveTest, ReportsUnreachableDestinationsAndContinues)
{
    std::vector<Vec3> unreachable;
    mover->_moveException = [&](const Vec3& place) { unreachable.push_back(place); };
    mover->SetNavEnable(true);
    mover->Move({90, 50, 30});
    run(1);
    EXPECT_EQ(unreachable, std::vector<Vec3>{Vec3(90, 0, 30)});
    expectAt({10, 0, 10});

    mover->Move({20, 0, 10});
    run(0.5);
    mover->Stop();
    const Vec3 stopped = walker->position();
    // Half a second at speed 10 gives up to 5 m, so x can be near 15; 13 leaves room for the
    // start.
    EXPECT_GT(stopped.x, 13);
    run(1);
    expectAt(stopped);
    mover->Move({20, 0, 10});
    run(2);
    expectAt({20, 0, 10});
    mover->Warp({40, 0, 40});
    expectAt({40, 0, 40});
}
