/*
 * Loads a terrain as a scene and checks that its ground, objects, navmesh and textures agree.
 * SetUp() describes the layout and runs frames until the terrain is ready. The tests then probe it
 * with vertical rays, paths and the brightness of the painted ground. Their numbers depend on that
 * layout: the house at (40, 54), the river along z = 28 and the bridge at x = 40.
 */
#include "engine/Terrain.h"
#include "engine/Frame.h"
#include "engine/Light.h"
#include "engine/Model.h"
#include "engine/Navigation.h"
#include "engine/Physics.h"
#include "engine/render/Window.h"
#include "engine/Scene.h"
#include "engine/Time.h"

#include <gtest/gtest.h>

namespace
{
/// A small valley with a house, a named tree, a river, a road and a bridge.
class TerrainTest : public testing::Test
{
protected:
    void SetUp() override
    {
        Time::setFrameStep(0.05);
        const auto load = Scenes::load("Valley", [this] {
            const auto light = GameObject::create("Sun");
            light->setRotation(Quat::euler({45, 90, 0})); // light from the left
            sun = light->add<Light>();
            // Stays inactive until its fields are filled, so the terrain is complete when it
            // becomes active.
            const auto object = GameObject::createInactive("Valley");
            terrain = object->add<Terrain>();
            terrain->size = 80;
            terrain->water = -0.5f;
            terrain->hills = {2, 20};
            terrain->rim = {24, 14};
            terrain->flats = {{{40, 54}, 12, 1}};
            terrain->rivers = {{9, 2.6f, {{0, 28}, {80, 28}}}};
            terrain->roads = {{4, {{40, 80}, {40, 0}}}};
            terrain->things = {{.model = "House", .at = {40, 54}},
                               {.model = "Maple", .at = {28, 48}, .name = "OldTree", .tag = "Fades", .layer = 12},
                               {.model = "Bridge", .at = {40, 28}, .height = 0}};
            terrain->scatter = {{.models = {"Rock"}, .count = 30, .apart = 2},
                                {.models = {"Grass"}, .count = 50, .step = 2}};
            object->setActive(true);
            return true;
        });
        // The load may only be done in the third frame, when the terrain is ready, too.
        for (const bool isThere : {false, false, true}) {
            Frame::run();
            EXPECT_EQ(load->done, isThere) << "the scene has loaded before its terrain";
        }
        // A fatal failure in SetUp() keeps the test body from running without a terrain.
        ASSERT_TRUE(terrain && terrain->isReady());
    }
    // The default mask selects layer 0 only, so the ray passes through the upper parts of houses
    // and trees in layer 12.
    static std::optional<RayHit> below(float x, float z, int layers = 1)
    {
        return Physics::ray({{x, 100, z}, {0, -1, 0}}, 200, layers);
    }
    /// Returns the green component of the ground texture at this point, as a measure of brightness. Returns 0 if there is no
    /// texture.
    float brightness(float x, float z) const
    {
        const Vec3 place = below(x, z)->point;
        for (const auto& model : terrain->object()->find("Ground")->getAllBelow<Model>()) {
            const Box box = model->worldBounds();
            // The low edge belongs to the tile and the high edge does not, so a point on the seam
            // between two tiles is found in just one of them.
            if (!model->mesh->picture || place.x < box.low.x || place.x >= box.high.x || place.z < box.low.z ||
                place.z >= box.high.z)
                continue;
            // Each texture covers its tile and a border of one metre, with the first row at the top.
            const Picture& picture = *model->mesh->picture;
            // Adds the border on both sides. For a tile of 40 metres the picture covers 42, and a
            // point 10 metres from the low edge is at 11 / 42 of the width.
            const float width = box.high.x - box.low.x + 2;
            const auto column =
                           static_cast<size_t>((place.x - box.low.x + 1) / width * static_cast<float>(picture.width())),
                       row = static_cast<size_t>((place.z - box.low.z + 1) / width *
                                                 static_cast<float>(picture.height()));
            const auto height = static_cast<size_t>(picture.height()), all = static_cast<size_t>(picture.width());
            // The rows in memory run against z, so the row is counted from the other end. The
            // shift and the mask then extract the green byte.
            return static_cast<float>(picture.pixels()[(height - 1 - row) * all + column] >> 8 & 255) / 255;
        }
        return 0;
    }

    Ref<Terrain> terrain;
    Ref<Light> sun;
};
} // namespace

TEST_F(TerrainTest, GroundObjectsAndNavmeshMatch)
{
    const Ground ground(*terrain);
    // The y of these points is the z of the world.
    for (const Vec2 place : {Vec2{20, 60}, {40, 10}, {60, 44}, {12, 40}})
        EXPECT_NEAR(below(place.x, place.y)->point.y, ground.height(place), 0.3f) << place.x << ", " << place.y;

    // Walls stop rays and characters. Parts above a character's height have a layer of their own, so that they can fade.
    EXPECT_GT(below(40, 54, 1 << 12)->point.y, 3);
    EXPECT_LT(below(40, 54)->point.y, 2);
    const auto tree = below(28, 48, 1 << 12);
    ASSERT_TRUE(tree);
    EXPECT_EQ(tree->collider->object()->name, "OldTree");
    EXPECT_EQ(tree->collider->object()->tag, "Fades");
    EXPECT_LT(below(28, 48)->point.y, 2);
    // The trunk leaves a hole in the navmesh, so there is no point within 0.2 metres.
    EXPECT_FALSE(Navigation::nearest({28, 1, 48}, 0.2f));
    // The straight line would be 16 metres, so a longer path proves the detour.
    EXPECT_GT(Navigation::path({40, 1, 46}, {40, 1, 62}).length(), 17) << "around the house";

    const WalkPath overRiver = Navigation::path({20, 1, 44}, {20, 1, 12});
    EXPECT_EQ(overRiver.status, WalkPath::Complete);
    // The straight line is 32 metres. By way of the bridge it is about 25.6 metres to its middle
    // and as much from there, 51 in total.
    EXPECT_GT(overRiver.length(), 48) << "over the bridge, not through the water";
    EXPECT_GT(ground.height({0.5f, 60}), 6) << "the rim";
    // The goal is up on the rim, which the path cannot reach.
    EXPECT_EQ(Navigation::path({40, 1, 66}, {3, 10, 60}).status, WalkPath::Partial);
    EXPECT_TRUE(Scenes::findObject("QualitySettingStep_2")->getBelow<Model>()) << "grass can be disabled";

    Scenes::load("Nothing", [] { return true; });
    Frame::run();
    // The navmesh goes away together with the scene of its terrain.
    EXPECT_FALSE(Navigation::exists());
}

TEST_F(TerrainTest, ShadowsFollowTheLight)
{
    EXPECT_EQ(brightness(35, 54), 0) << "painted without a window";
    ASSERT_TRUE(Window::openOffscreen(40, 30));
    Frame::run();
    Frame::run();
    // Measures 5 metres to the left and right of the middle of the house. Each call reads the
    // textures anew, so the result can be compared after the light has turned.
    const auto sides = [&] { return std::pair(brightness(35, 54), brightness(45, 54)); };
    const auto [left, right] = sides();
    EXPECT_GT(left, right * 1.2f);
    // The light now comes from the right, so the shadow has to change sides.
    sun->object()->setRotation(Quat::euler({45, -90, 0}));
    Frame::run();
    Frame::run();
    EXPECT_GT(sides().second, sides().first * 1.2f);
}
