/*
 * Builds navmeshes from small triangle lists and checks the paths and movements that agents get
 * from them. A test fills `source`, calls use() to build and install the navmesh, then places
 * agents and runs frames of 0.05 seconds. Later changes to `source` have no effect until use() is
 * called again. TearDown() removes the navmesh, so that none is left for the next test.
 */
#include "engine/Navigation.h"
#include "engine/Frame.h"
#include "engine/Physics.h"
#include "engine/Time.h"

#include <gtest/gtest.h>

namespace
{
/// Navmesh tests. SetUp() provides a plain of 60 by 60 metres.
class NavigationTest : public testing::Test
{
protected:
    void SetUp() override
    {
        Time::setFrameStep(0.05);
        source.points = {{0, 0, 0}, {60, 0, 0}, {60, 0, 60}, {0, 0, 60}};
        source.corners = {0, 1, 2, 0, 2, 3};
    }
    void TearDown() override { Navigation::use(nullptr); }

    // Appends a box to the source triangles. boxMesh() gets only the size, so its vertices are
    // moved by `foot`, the centre of the bottom face, and its indices by `first`, the number of
    // points already there.
    void addBox(Vec3 low, Vec3 high)
    {
        const auto box = boxMesh(high - low, {});
        const auto first = static_cast<uint32_t>(source.points.size());
        const Vec3 foot((low.x + high.x) / 2, low.y, (low.z + high.z) / 2);
        for (const MeshVertex& vertex : box->vertices) source.points.push_back(foot + vertex.position);
        for (const uint32_t corner : box->corners) source.corners.push_back(first + corner);
    }
    void use() { Navigation::use(Navigation::build(source)); }
    static Ref<NavAgent> agentAt(Vec3 place)
    {
        const auto object = GameObject::create("agent");
        object->setPosition(place);
        return object->add<NavAgent>();
    }
    /// Checks that the agent reaches the end of its path, and enters none of the boxes in `never`. Returns the walked distance.
    static float walk(const Ref<NavAgent>& agent, const std::vector<Box>& never = {})
    {
        float length = 0;
        // The limit of 2000 frames, or 100 seconds, ends the loop for an agent that never arrives.
        // The check after the loop then fails.
        for (int frame = 0; frame < 2000 && agent->hasPath(); ++frame) {
            const Vec3 before = agent->object()->worldPosition();
            Frame::run();
            const Vec3 now = agent->object()->worldPosition();
            length += (now - before).length();
            // The comparisons are strict, so touching a wall is allowed. Height is ignored.
            for (const Box& box : never)
                EXPECT_FALSE(now.x > box.low.x && now.x < box.high.x && now.z > box.low.z && now.z < box.high.z)
                    << now.x << ", " << now.z;
        }
        EXPECT_FALSE(agent->hasPath());
        return length;
    }
    static void expectAt(const Ref<NavAgent>& agent, Vec3 place, float within = 0.3f)
    {
        const Vec3 now = agent->object()->worldPosition();
        EXPECT_LT((now - place).length(), within) << now.x << ", " << now.y << ", " << now.z;
    }

    Navigation::Source source;
};
} // namespace

TEST_F(NavigationTest, AgentsAvoidObstacles)
{
    const Box house{{20, 0, 10}, {30, 4, 50}};
    addBox(house.low, house.high);
    use();
    const auto agent = agentAt({10, 0, 30});
    agent->speed = 5;
    ASSERT_TRUE(agent->setDestination({40, 0, 30}));
    EXPECT_EQ(agent->path().status, WalkPath::Complete);
    // A line that touches the house corners would measure 22.4 + 10 + 22.4, about 54.7 metres. The
    // path is a little longer because it keeps clear of the walls.
    EXPECT_NEAR(agent->remainingDistance(), 55.6, 1.5); // along the wall and around its corners
    // This frame already covers 5 * 0.05 = 0.25 metres, so walk() measures slightly less than the
    // whole path.
    Frame::run();
    EXPECT_NEAR(agent->velocity().length(), 5, 0.01);
    EXPECT_NEAR(walk(agent, {house}), 55.4, 1.5);
    expectAt(agent, {40, 0, 30});
    EXPECT_EQ(agent->remainingDistance(), 0);
    EXPECT_EQ(agent->velocity(), Vec3());

    ASSERT_TRUE(agent->setDestination({28, 4, 30})); // the roof is not reachable: the agent goes to the nearest point
    EXPECT_EQ(agent->path().status, WalkPath::Partial);
    walk(agent, {house});
    // From x = 28 the wall at x = 30 is nearer than the one at x = 20, so the agent ends just
    // outside the right wall.
    EXPECT_NEAR(agent->object()->position().x, 30.4, 0.4);

    ASSERT_TRUE(agent->setDestination({50, 0, 30}));
    // A stopped agent keeps its path but stays at the first corner. Only resetPath() below drops
    // the path.
    agent->isStopped = true;
    Frame::run();
    expectAt(agent, agent->path().corners.front(), 0.01f);
    EXPECT_TRUE(agent->hasPath());
    agent->resetPath();
    EXPECT_FALSE(agent->hasPath());
}

TEST_F(NavigationTest, NewObstacleChangesThePath)
{
    use();
    const auto agent = agentAt({10, 0, 30});
    agent->setDestination({50, 0, 30});
    EXPECT_NEAR(agent->remainingDistance(), 40, 0.5);
    Frame::run();

    const auto wall = GameObject::create("wall");
    wall->setPosition({30, 0, 30});
    wall->setRotation(Quat::about({0, 1, 0}, 90));
    wall->add<NavObstacle>()->size = {30, 4, 0.1f}; // from z = 15 to 45
    Frame::run();
    Frame::run();
    // The way around an end of the wall is 20 metres across and 15 along, so 25 metres to the end
    // and 25 from there: 50 in total, less what the agent has walked since.
    EXPECT_NEAR(agent->remainingDistance(), 49.8, 1);
    wall->setActive(false);
    Frame::run();
    EXPECT_NEAR(agent->remainingDistance(), 39.5, 0.5);

    wall->setActive(true);
    wall->setPosition({30, 0, 15}); // leaves a gap at the other end
    walk(agent, {{{29.9f, 0, 0}, {30.1f, 4, 30}}});
    expectAt(agent, {50, 0, 30});
}

TEST_F(NavigationTest, BridgesCrossDeepWater)
{
    // Two banks, a river bed 2 metres below them, and a bridge.
    source.points = {{0, 0, 0},   {60, 0, 0}, {60, 0, 25}, {0, 0, 25},   {0, 0, 35},   {60, 0, 35},
                     {60, 0, 60}, {0, 0, 60}, {0, -2, 26}, {60, -2, 26}, {60, -2, 34}, {0, -2, 34}};
    // Two triangles each for the first bank, the second bank, the slope down, the river bed and
    // the slope up.
    source.corners = {0, 1, 2, 0, 2, 3, 4, 5, 6, 4, 6, 7, 3, 2, 9, 3, 9, 8, 8, 9, 10, 8, 10, 11, 11, 10, 5, 11, 5, 4};
    // Excludes the bed at -2 from the navmesh. Without this, the path could lead through the
    // river.
    source.lowest = -1;
    use();
    EXPECT_EQ(Navigation::path({30, 0, 10}, {30, 0, 50}).status, WalkPath::Partial);
    // The bridge overlaps each bank by one metre, and its top is 0.2 metres above them. The path
    // has to climb this step to be complete.
    addBox({49, -0.2f, 24}, {51, 0.2f, 36});
    use();
    const WalkPath path = Navigation::path({30, 0, 10}, {30, 0, 50});
    EXPECT_EQ(path.status, WalkPath::Complete);
    EXPECT_NEAR(path.length(), 57, 2);
    EXPECT_FALSE(Navigation::nearest({20, -2, 30}, 1));
    EXPECT_TRUE(Navigation::nearest({50, 0, 30}, 1));
}

TEST_F(NavigationTest, DirectMovementStaysOnTheNavmesh)
{
    const Box house{{20, 0, 10}, {30, 4, 50}};
    addBox(house.low, house.high);
    use();
    const auto agent = agentAt({18, 0, 30});
    for (int i = 0; i < 40; ++i) { // diagonal movement against the wall
        agent->object()->setPosition(agent->object()->position() + Vec3(0.2f, 0, 0.2f));
        Frame::run();
        EXPECT_LT(agent->object()->position().x, 20);
    }
    // The wall holds x at 19.6, while z takes the full 40 * 0.2 = 8 metres: the agent slides
    // instead of stopping.
    expectAt(agent, {19.6f, 0, 38});

    agent->object()->setPosition({45, 0, 10}); // a large jump
    Frame::run();
    expectAt(agent, {45, 0, 10}, 0.01f);
    EXPECT_TRUE(agent->warp({31, 0, 20}));
    expectAt(agent, {31, 0, 20});
    // This place is outside the plain. A refused warp leaves the agent where it was.
    EXPECT_FALSE(agent->warp({100, 0, 100}));
    expectAt(agent, {31, 0, 20});

    const auto late = agentAt({10, 0, 10}); // without a navmesh
    Navigation::use(nullptr);
    EXPECT_FALSE(late->setDestination({20, 0, 5}));
    EXPECT_FALSE(Navigation::nearest({10, 0, 10}));
    Frame::run();
    expectAt(late, {10, 0, 10}, 0.01f);
}
