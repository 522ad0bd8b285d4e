#include "world/GroundMark.h"
#include "../server/LocalService.h"
#include "engine/Frame.h"
#include "engine/Physics.h"
#include "engine/Scene.h"
#include "engine/Terrain.h"
#include "engine/Time.h"
#include "Pilot.h"

#include <gtest/gtest.h>

/// Or nobody would see a circle below the water.
TEST(GroundMarkTest, LiesOnTheWaterThatOneStandsIn)
{
    const LocalService service;
    Time::setFrameStep(0.05);
    const auto load = Scenes::load("FloodedShaft");
    ASSERT_TRUE(Pilot::until([&] { return load->done; }));
    const float water = Scenes::findComponent<Terrain>()->water;
    const auto stands = GameObject::create("Figure"), mark = GameObject::create("Mark", stands);
    mark->add<GroundMark>();
    const auto above = [&](float x, float z) { // the ground, and how high the mark lies on it
        const float ground = Physics::ray({{x, 100, z}, {0, -1, 0}}, 200, 1)->point.y;
        stands->setPosition({x, ground, z});
        Frame::run();
        return std::pair(ground, mark->worldPosition().y - ground);
    };
    const auto [deep, onWater] = above(50, 172);
    EXPECT_GT(water - deep, 0.3f) << "knee-deep";
    EXPECT_NEAR(deep + onWater, water, 0.1f);
    const auto [dry, onGround] = above(16, 84);
    EXPECT_GT(dry, water);
    EXPECT_NEAR(onGround, 0, 0.1f);
}
