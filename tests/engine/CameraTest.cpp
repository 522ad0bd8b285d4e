/*
 * Draws small scenes offscreen and checks the colours of single pixels. SetUp opens the window and
 * places the main camera, box and figure put models at world points, and Frame::run advances the
 * scene by one fixed step. Then at projects a world point through the same camera and reads the
 * pixel there, either from a screenshot or from a picture made by draw. The scenes use plain
 * colours on a black background, so many checks only compare one colour channel with another.
 */
#include "engine/Camera.h"
#include "engine/Frame.h"
#include "engine/Light.h"
#include "engine/Model.h"
#include "engine/render/Window.h"
#include "engine/Skeleton.h"
#include "engine/Time.h"
#include "engine/Trail.h"
#include "engine/ui/ParticleSystem.h"
#include "engine/ui/UIRoot.h"

#include <gtest/gtest.h>

namespace
{
class CameraTest : public testing::Test
{
protected:
    void SetUp() override
    {
        Time::setFrameStep(0.1);
        // A failure here ends SetUp before the camera exists, and the test body is then skipped.
        ASSERT_TRUE(Window::openOffscreen(1280, 720));
        camera = GameObject::create("camera")->add<Camera>();
        camera->isMain = true;
        // Opaque black: a pixel with this exact value shows that nothing was drawn there.
        camera->background = {0, 0, 0, 1};
        camera->object()->setPosition({3, 2, -10});
        camera->object()->setRotation(Quat::euler({5, -10, 0}));
    }
    // The object stays inactive until the model has its size, colour and place, so the model never
    // becomes active half set up.
    static Ref<Model> box(Vec3 place, Color color)
    {
        const auto object = GameObject::createInactive("box");
        const auto model = object->add<Model>();
        model->size = {1, 1, 1};
        model->look.tint = color;
        model->look.unlit = true;
        object->setPosition(place - Vec3(0, 0.5f, 0)); // centres the box
        object->setActive(true);
        return model;
    }
    /// Creates a model with one bone.
    static Ref<Model> figure(Vec3 place, Color color)
    {
        const auto file = std::make_shared<ModelFile>();
        file->bones.push_back({"Bip01", -1, {{0, 0, 0}, {}, {1, 1, 1}}});
        const auto skin = std::make_shared<Skin>();
        // The same name as in the model file links the skin to the bone; toBone has one entry for
        // each name.
        skin->bones = {"Bip01"};
        skin->toBone.resize(1);
        const auto object = GameObject::createInactive("figure");
        object->add<Skeleton>()->file = file;
        const auto model = object->add<Model>();
        // The colour goes into the mesh and not into the tint, so a test can still tint the
        // figure. Unlike box, the place is not lowered by half the height.
        model->mesh = boxMesh({0.6f, 0.6f, 0.6f}, color);
        model->mesh->skin = skin;
        object->setPosition(place);
        object->setActive(true);
        return model;
    }
    // Takes a new screenshot for each call. The other overload reads a picture that already
    // exists.
    Color at(Vec3 point) const { return at(point, Renderer::screenshot()); }
    // Gives transparent black if the point has no place on the screen or there is no picture. That
    // differs from the opaque background, so a check for an empty pixel cannot pass by accident.
    // The point must project into the 1280 by 720 picture, as the index relies on it.
    Color at(Vec3 point, const Held<Picture>& screen) const
    {
        const auto pixel = camera->toScreen(point);
        if (!pixel || !screen) return {0, 0, 0, 0};
        // Screen positions count upwards from the bottom, but pixel rows count from the top: y =
        // 0.5 is row 719, and y = 719.5 is row 0.
        const int x = static_cast<int>(pixel->x), y = 719 - static_cast<int>(pixel->y);
        const uint32_t rgba = screen->pixels()[static_cast<size_t>(y * 1280 + x)];
        // A pixel has red in its lowest byte, while Color::rgba takes it in the highest. Opaque
        // green is read as 0xFF00FF00 and becomes 0x00FF00FF.
        return Color::rgba(__builtin_bswap32(rgba));
    }
    /// Draws into a texture, without running a frame.
    Held<Picture> draw(bool isAntiAliased) const
    {
        // The target has the size of the window, because at computes its index from that size. It
        // stays set on the camera after the call.
        camera->target = std::make_shared<RenderTexture>(1280, 720, true);
        camera->target->isAntiAliased = isAntiAliased;
        camera->render();
        return camera->target->readBack();
    }
    Ref<Camera> camera;
};
} // namespace

TEST_F(CameraTest, ScreenPositionsMatchTheWorld)
{
    const Vec3 left(-2, 1, 4), right(5, 0, 12);
    const auto red = box(left, {1, 0, 0, 1}), green = box(right, {0, 1, 0, 1});
    Frame::run();
    EXPECT_GT(at(left).r, at(left).g + 0.2f);
    EXPECT_GT(at(right).g, at(right).r + 0.2f);
    EXPECT_TRUE(red->isOnScreen());

    // The ray through the pixel leads back to the point.
    const Ray ray = camera->ray(*camera->toScreen(right));
    // With a direction of length one, the dot product is the distance along the ray to the spot
    // nearest to the point. The gap between that spot and the point must be almost zero.
    const float along = dot(right - ray.from, ray.direction);
    EXPECT_NEAR((ray.from + ray.direction * along - right).length(), 0, 0.01f);

    EXPECT_FALSE(camera->toScreen(camera->object()->toWorld({0, 0, -1}))) << "the point is behind the camera";
}

TEST_F(CameraTest, NearThingsHideFarOnesAndOtherLayersDoNotShow)
{
    // Extends the line from the camera through the place by half its length, so both points fall
    // on the same pixel. From (3, 2, -10) through (0, 0, 5), this gives (-1.5, -1, 12.5).
    const Vec3 place(0, 0, 5), behind = place + (place - camera->object()->worldPosition()) * 0.5f;
    const auto front = box(place, {1, 0, 0, 1}), back = box(behind, {0, 1, 0, 1});
    Frame::run();
    EXPECT_GT(at(place).r, at(place).g);
    // The camera does not show this layer, so the pixel changes from the red box to the green one
    // behind it.
    front->object()->layer = 8;
    Frame::run();
    EXPECT_GT(at(place).g, at(place).r);

    camera->object()->setActive(false);
    EXPECT_FALSE(Camera::main());
    // No frame runs after the camera is switched off, so the screenshot itself has to notice that
    // there is no main camera.
    EXPECT_EQ(at(place), (Color{0, 0, 0, 1}));
}

/// Given: a transparent pillar stands between the camera and the mark.
TEST_F(CameraTest, GroundMarksShowThroughTransparentObjects)
{
    const Vec3 place(0, 0, 5), behind = place + (place - camera->object()->worldPosition()) * 0.5f;
    const auto pillar = box(place, {1, 1, 1, 0.2f}), mark = box(behind, {1, 0, 0, 0.8f});
    pillar->object()->setScale({1, 60, 1});
    pillar->look.unlit = false;
    mark->isOnGround = true;
    Frame::run();
    // The white pillar adds the same amount to red and green, so a clear difference between them
    // can only come from the mark.
    EXPECT_GT(at(behind).r, at(behind).g + 0.3f);
}

/// Between the vertices of a ground mark, the ground can be slightly higher than the mark.
TEST_F(CameraTest, GroundMarkIsHiddenByModelsButNotBySlightlyHigherGround)
{
    const Vec3 place(0, 0, 5), way = place - camera->object()->worldPosition();
    // The mark lies 3% farther from the camera than the green box, which plays the ground: (-0.09,
    // -0.06, 0.45) behind it on the same line of sight.
    const auto front = box(place, {0, 1, 0, 1}), mark = box(place + way * 0.03f, {1, 0, 0, 0.8f});
    mark->isOnGround = true;
    // Runs a frame first, so that each change to the scene counts before the pixel is read.
    const auto isSeen = [&] {
        Frame::run();
        return at(place).r > at(place).g;
    };
    EXPECT_TRUE(isSeen());
    front->object()->setActive(false);
    // The distance to the mark stays the same, but now a model with a skeleton stands in front.
    // The tolerance that lets the mark show through the ground must not apply to it.
    const auto stands = figure(place, {0, 1, 0, 1});
    EXPECT_FALSE(isSeen());
    stands->object()->setActive(false);
    front->object()->setActive(true);
    // At 50% instead of 3%, the mark is too far behind the ground to be seen. The half unit is
    // subtracted as in box, to keep the mark centred on the line of sight.
    mark->object()->setPosition(place + way * 0.5f - Vec3(0, 0.5f, 0));
    EXPECT_FALSE(isSeen()) << "hidden by a hill";
}

TEST_F(CameraTest, AnimationOutsideTheBoundsIsVisible)
{
    const auto model = figure({-20, 0, 4}, {1, 0, 0, 1}); // far outside the view frustum
    Frame::run();
    EXPECT_FALSE(model->isOnScreen());
    // The second pose moves the only bone by 20 along x, which would carry the figure from x = -20
    // to x = 0, into view. The object itself does not move.
    const Clip leap{"Leap", 1, false, {}, {{{0, 0, 0}, {}, {1, 1, 1}}, {{20, 0, 0}, {}, {1, 1, 1}}}};
    model->bentBy()->stand({&leap, 1});
    Frame::run();
    EXPECT_TRUE(model->isOnScreen());
}

TEST_F(CameraTest, FiguresAndTheirWeaponsAreBrightAgainstTheSun)
{
    const auto sun = GameObject::create("sun");
    sun->setRotation(Quat::euler({30, 180, 0})); // shines towards the camera
    sun->add<Light>();
    const Color cloth{0.5f, 0.5f, 0.5f, 1};
    const Vec3 left(-1, 0.5f, 0), middle(1, 0.5f, 0), right(3, 0.5f, 0);
    // Both boxes have the same cloth tint and lighting. They differ in that the weapon becomes a
    // child of the figure below.
    const auto stone = box(left, cloth), weapon = box(right, cloth);
    stone->look.unlit = weapon->look.unlit = false;
    // The mesh is 0.6 high, so lowering it by 0.3 puts its centre at the point that is read later.
    const auto person = figure(middle - Vec3(0, 0.3f, 0), Color::rgb(0x8C8278)); // the color of boxes
    person->look.tint = cloth;
    weapon->object()->setParent(person->object());
    Frame::run();
    const float shade = at(left).g;
    // Keeps the next check meaningful: if the stone were black, the slightest light on the figure
    // would exceed 1.3 times its shade.
    EXPECT_GT(shade, 0.05f);
    EXPECT_GT(at(middle).g, 1.3f * shade);
    EXPECT_NEAR(at(right).g, at(middle).g, 0.05f);

    sun->setRotation(Quat::euler({30, 0, 0})); // shines from behind the camera: nothing is overexposed
    Frame::run();
    EXPECT_NEAR(at(middle).g, at(left).g, 0.03f);
}

TEST_F(CameraTest, ParticlesAndTrailsFaceTheCamera)
{
    const Vec3 place(0, 1, 4);
    const auto spark = GameObject::createInactive("spark");
    const auto particles = spark->add<ParticleSystem>();
    particles->inWorld = true;
    particles->burst = 1;
    // Far longer than the few steps of 0.1 in this test, so the single particle is still there at
    // the end.
    particles->life = {9, 9};
    particles->size = {1, 1};
    particles->setColor({1, 0, 0, 1});
    spark->setPosition(place);
    spark->setActive(true);
    const auto blade = GameObject::create("blade");
    const auto trail = blade->add<Trail>();
    trail->startWidth = trail->endWidth = 0.5f;
    trail->colors = {{0, 1, 0, 1}};
    // The trail needs movement to have a length: it runs from y = 0 to y = 3, and the checks below
    // read it halfway up.
    for (int i = 0; i < 4; ++i) { // moves up
        blade->setPosition({2, static_cast<float>(i), 4});
        Frame::run();
    }
    EXPECT_GT(at(place).r, 0.8f);
    // A particle of size 1 that faces the camera reaches 0.5 from its centre, so 0.7 above it is
    // background. Likewise, the trail of width 0.5 reaches 0.25 to each side, and 0.4 beside it is
    // empty.
    EXPECT_EQ(at(place + Vec3(0, 0.7f, 0)), (Color{0, 0, 0, 1}));
    EXPECT_GT(at({2, 1.5f, 4}).g, 0.8f);
    EXPECT_EQ(at({2.4f, 1.5f, 4}), (Color{0, 0, 0, 1}));

    // Lies 30% of the way from the particle to the camera, on the same line of sight, and so
    // covers the same pixel.
    box(place + (camera->object()->worldPosition() - place) * 0.3f, {0, 0, 1, 1});
    Frame::run();
    EXPECT_EQ(at(place).r, 0) << "the particle is behind the box";
}

TEST_F(CameraTest, AntiAliasingSmoothsEdges)
{
    // Fog could mix further colours into the picture, and the count of colours below would no
    // longer depend on the edges alone.
    camera->hasFog = false;
    // The turn makes the edges slanted, so they cut through pixels that smoothing can blend.
    box({0, 1, 4}, {1, 0, 0, 1})->object()->setRotation(Quat::euler({0, 0, 20}));
    // Otherwise, a picture has only the colours of the box and of the background.
    const auto isSmooth = [](const Held<Picture>& picture) {
        return std::set(picture->pixels().begin(), picture->pixels().end()).size() > 2;
    };
    // Comes before the calls of draw, which redirect the camera into a texture.
    EXPECT_TRUE(isSmooth(Renderer::screenshot()));
    EXPECT_TRUE(isSmooth(draw(true)));
    EXPECT_FALSE(isSmooth(draw(false)));
}

TEST_F(CameraTest, HeatHazeDistortsTheBackground)
{
    // The empty colour is a placeholder; the loop sets a tint before each picture.
    const auto behind = box({0, 1, 4}, {});
    behind->object()->setScale({1.8f, 3, 0.1f});
    const auto air = std::make_shared<Mesh>();
    // A square of 4 by 4 around the origin, with texture coordinates from 0 to 1, made of the two
    // triangles listed in corners.
    for (const Vec2 corner : {Vec2{0, 0}, Vec2{0, 1}, Vec2{1, 1}, Vec2{1, 0}}) {
        MeshVertex& vertex = air->vertices.emplace_back();
        vertex.position = {corner.x * 4 - 2, corner.y * 4 - 2, 0};
        vertex.uv = corner;
    }
    air->corners = {0, 1, 2, 2, 3, 0};
    air->isTwoSided = true;
    const auto model = GameObject::create("air")->add<Model>();
    model->object()->setPosition({0, 1, 3.8f});
    model->setMesh(air);
    model->look.bend = 64;
    const Vec3 beside(1, 1, 4); // outside the box, which ends at 0.9
    for (const bool isAntiAliased : {true, false}) {
        // Another colour each time, as the haze would show the last picture if it could not copy this one.
        behind->look.tint = isAntiAliased ? Color{1, 0, 0, 1} : Color{0, 1, 0, 1};
        model->shows = true;
        const Color haze = at(beside, draw(isAntiAliased));
        // The box does not cover this point, so its colour can only get here by the shift of the
        // background.
        EXPECT_GT(isAntiAliased ? haze.r : haze.g, 0.5f) << isAntiAliased;
        EXPECT_EQ(isAntiAliased ? haze.g : haze.r, 0) << isAntiAliased;
        model->shows = false;
        // Without the haze the same point is black, which proves that the colour above came
        // through it.
        EXPECT_EQ(at(beside, draw(isAntiAliased)), (Color{0, 0, 0, 1}));
    }
}
