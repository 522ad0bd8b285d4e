/*
 * Checks the height of ground marks in two loaded scenes: on the water or the dry ground below a
 * figure, and triangle by triangle on a rocky slope. Both tests set a frame step of 0.05 seconds,
 * wait for the scene, find the ground with a ray from above, place a parent object there and run
 * frames so that its mark can settle before it is measured.
 */
#include "world/GroundMark.h"
#include "../server/LocalService.h"
#include "engine/Camera.h"
#include "engine/Frame.h"
#include "engine/Layout.h"
#include "engine/Model.h"
#include "engine/Physics.h"
#include "engine/render/Window.h"
#include "engine/Scene.h"
#include "engine/Terrain.h"
#include "engine/Time.h"
#include "engine/ui/TweenScale.h"
#include "Pilot.h"

#include <gtest/gtest.h>

/// Below the surface of deep water, a mark would hardly be visible.
TEST(GroundMarkTest, MarkLiesOnTheWaterSurface)
{
    const LocalService service;
    Time::setFrameStep(0.05);
    const auto load = Scenes::load("FloodedShaft");
    ASSERT_TRUE(Pilot::until([&] { return load->done; }));
    const float water = Scenes::findComponent<Terrain>()->water;
    const auto stands = GameObject::create("Figure"), mark = GameObject::create("Mark", stands);
    mark->add<GroundMark>();
    const auto above = [&](float x, float z) { // returns the height of the ground, and that of the mark above it
        const float ground = Physics::ray({{x, 100, z}, {0, -1, 0}}, 200, 1)->point.y;
        stands->setPosition({x, ground, z});
        Frame::run();
        return std::pair(ground, mark->worldPosition().y - ground);
    };
    const auto [deep, onWater] = above(50, 172);
    EXPECT_GT(water - deep, 0.3f) << "the water is too shallow for this test";
    // The second value is relative to the ground, so the sum is the height of the mark itself.
    EXPECT_NEAR(deep + onWater, water, 0.1f);
    const auto [dry, onGround] = above(16, 84);
    EXPECT_GT(dry, water);
    EXPECT_NEAR(onGround, 0, 0.1f);
}

/// The mark of an attack with a radius of 12 metres, at the foot of rocks.
TEST(GroundMarkTest, MarkFollowsTheGroundOnSlopes)
{
    const LocalService service;
    Time::setFrameStep(0.05);
    ASSERT_TRUE(Window::openOffscreen(320, 180));
    const auto load = Scenes::load("GiantsGrave");
    ASSERT_TRUE(Pilot::until([&] { return load->done; }));
    const auto camera = GameObject::create("Camera")->add<Camera>();
    camera->isMain = true;
    for (const Vec2 place : {Vec2{64.5f, 83.8f}, {55.5f, 83.8f}, {60, 85}}) {
        const Vec3 ground = Physics::ray({{place.x, 100, place.y}, {0, -1, 0}}, 200, 1)->point;
        camera->object()->setPosition(ground + Vec3(0, 30, 0));
        camera->object()->setRotation(Quat::euler({90, 0, 0}));
        const auto stands = GameObject::create("Giant");
        stands->setPosition(ground);
        const auto mark = Layouts::make("fx/5_ui/FX_UI_AttRange_Mon_360d.prefab", stands);
        for (const auto& tween : mark->getAllBelow<TweenScale>(true)) {
            tween->from = *tween->from * 3;
            tween->to = *tween->to * 3;
        }
        // 50 steps of 0.05 seconds give the mark 2.5 seconds to grow.
        for (int i = 0; i < 50; ++i) Frame::run();
        int sunk = 0, all = 0, onBoulder = 0; // the 9 metres high boulder can be walked on
        for (const auto& model : mark->getAllBelow<Model>())
            for (size_t i = 0; i + 2 < model->mesh->corners.size(); i += 3, ++all) {
                Vec3 middle;
                for (size_t corner = i; corner < i + 3; ++corner)
                    middle += model->mesh->vertices[model->mesh->corners[corner]].position * (1 / 3.0f);
                const Vec3 point = model->object()->toWorld(middle);
                onBoulder += point.y > 8.5f && std::hypot(point.x - 70, point.z - 90) < 1.5f;
                // Looks from 4 above the triangle's middle to 4 below it.
                const auto above = Physics::ray({point + Vec3(0, 4, 0), {0, -1, 0}}, 8, 1);
                // A triangle is sunk if ground tilted by less than 60 degrees (normal.y above 0.5)
                // lies more than 0.3 above it; steeper faces do not count.
                sunk += above && above->normal.y > 0.5f && above->point.y > point.y + 0.3f;
            }
        EXPECT_GT(all, 500);
        // Fewer than 6 in 100 may be sunk: of 600 triangles 35 pass and 36 fail, as 3600 < 3600 is
        // false.
        EXPECT_LT(sunk * 100, all * 6) << place.x << ", " << place.y;
        // Only the first place, about 8.3 from the boulder at (70, 90), has to reach it; the other
        // two have an x below 64.
        EXPECT_TRUE(onBoulder > 0 || place.x < 64);
        stands->destroy();
        Frame::run();
    }
}
