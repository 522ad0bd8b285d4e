/*
 * Tests the camera that follows the player's character through a zone, and the coloured fade
 * between scenes. The rig stands at the character and carries the yaw and pitch, while the local
 * position of the camera gives its distance. The tests feed in fingers, the mouse or direct calls,
 * let the frames run until the camera has settled, and then compare the rig's angles, the distance
 * or the alpha of objects in the way. Others send rays from the camera to find out whether
 * terrain, walls or rock hide the character.
 */
#include "../engine/Mouse.h"
#include "core/LayerManager.h"
#include "core/UserSetting.h"
#include "engine/Camera.h"
#include "engine/Model.h"
#include "engine/Navigation.h"
#include "engine/Physics.h"
#include "engine/render/Window.h"
#include "engine/Scene.h"
#include "engine/Terrain.h"
#include "engine/ui/Filling.h"
#include "engine/ui/Panel.h"
#include "engine/ui/TouchArea.h"
#include "engine/ui/UIRoot.h"
#include "InZone.h"
#include "net/protocol/packets/Events.h"
#include "server/world/Terrain.h"
#include "world/CameraManager.h"
#include "world/CompCameraShake.h"
#include "world/effects/AutoFade.h"
#include "world/GameMain.h"

namespace
{
// The references are taken when the test starts. Tests that move to another zone fetch the
// character again after they have arrived.
class FieldCameraTest : public InZone
{
protected:
    const Ref<GameObject> own = entities->_MyChar->entityGO;
    const Ref<CameraManager> rig = GameData::Inst()->gamemain->cameramanager;
    const Ref<GameObject> camera = Camera::main()->object();

    // Gives the camera a second to settle behind the character, so that the tests start from its
    // usual place.
    FieldCameraTest() { run(1); }

    float distance() const { return camera->position().length(); }
    float pitch() const { return rig->object()->rotation().toEuler().x; }

    /// Presses two fingers on the screen, and moves the second one horizontally by `units` in each of `times` steps. Then waits
    /// for the camera.
    static void pinch(Vec2 still, Vec2 moving, float units, int times = 1)
    {
        // The two indices make this a gesture of two separate fingers. Both are released before
        // the wait, so the distance that is read afterwards is the final one.
        Finger first(0), second(1);
        first.pressAt(still);
        second.pressAt(moving);
        for (; times > 0; --times) second.moveBy({units, 0});
        first.release();
        second.release();
        run(1.5);
    }
    /// Creates a wall that can hide the character.
    static Ref<GameObject> wall(Vec3 place)
    {
        // The object stays inactive until its layer, collider and place are set, so that it
        // becomes active complete. On another layer it would not count as an obstacle.
        const auto object = GameObject::createInactive("Wall");
        object->layer = LayerManager::PXCO;
        object->add<Model>();
        object->add<BoxCollider>()->size = {4, 20, 0.2f};
        object->setPosition(place);
        object->setActive(true);
        return object;
    }
    // Reads the opacity from the tint of the model, so the object must have one: 1 is opaque, and
    // about 0.2 is seen through.
    static float alpha(const Ref<GameObject>& thing) { return thing->get<Model>()->look.tint.a; }
};
} // namespace

TEST_F(FieldCameraTest, PinchingChangesTheDistance)
{
    const auto follows = [&] { return (rig->object()->worldPosition() - own->worldPosition()).length() < 2; };
    EXPECT_TRUE(follows());
    EXPECT_NEAR(distance(), 9, 0.01);
    const float before = pitch();

    // The fingers move from 200 to 220 units apart, which brings the camera 0.8 metres closer. A
    // closer camera also looks down less steeply.
    pinch({-100, 0}, {100, 0}, 20);
    EXPECT_NEAR(distance(), 8.2, 0.01) << "0.2 metres per frame";
    EXPECT_LT(pitch(), before);
    pinch({-100, 0}, {100, 0}, 4);
    EXPECT_NEAR(distance(), 8.2, 0.01) << "small movements are ignored";
    // Ten steps bring the fingers from 600 to 400 units apart. The camera must stop at its largest
    // distance of 15 metres, and in the next gesture at its smallest of 5.
    pinch({-300, 0}, {300, 0}, -20, 10);
    EXPECT_NEAR(distance(), 15, 0.01);
    pinch({-100, 0}, {0, 0}, 20, 15);
    EXPECT_NEAR(distance(), 5, 0.01);

    const auto button = GameObject::create("button")->add<Panel>()->object();
    button->add<Filling>();
    TouchArea::on(button);
    run(0.1);
    // The button lies under the finger at the origin. The gesture is tried with that finger
    // resting and then with it moving, as either one must be enough to exclude it.
    pinch({0, 0}, {300, 0}, -20); // fingers on buttons do not count
    pinch({300, 0}, {0, 0}, -20);
    EXPECT_NEAR(distance(), 5, 0.01);

    // With this switched on, a single finger turns the camera. The drag of 40 units to the left
    // must end at a yaw of -10 degrees.
    rig->CameraRotation = true;
    Finger finger;
    finger.pressAt({300, 0});
    finger.moveBy({-40, 8});
    finger.release();
    run(1);
    EXPECT_NEAR(rig->object()->rotation().toEuler().y, -10, 0.1);
    EXPECT_NEAR(pitch(), 8, 0.1);

    // The distance of 5 metres from the last pinch must be kept outside the scene, as its objects
    // go away with it.
    Scenes::unload("InGame");
    run(0.2);
    EXPECT_EQ(GameData::Inst()->curCamZoom(), 5) << "the next zone keeps the distance";
}

TEST_F(FieldCameraTest, MouseRotatesAndZooms)
{
    ASSERT_TRUE(Window::openOffscreen(320, 180));
    run(0.2);
    const auto yaw = [this] { return rig->object()->rotation().toEuler().y; };
    const float first = yaw();
    Mouse mouse;
    // Starts each drag from the same point and leaves the pointer in a corner afterwards. The wait
    // lets the camera finish its movement before the angles are read.
    const auto drag = [&](uint8_t button, int x, int y) {
        mouse.moveTo(160, 60);
        mouse.press(button);
        mouse.moveTo(160 + x, 60 + y);
        mouse.release(button);
        mouse.moveTo(10, 10); // ends the hover
        run(1.5);
    };
    mouse.moveTo(160, 60);
    // Two steps of the wheel bring the camera from 9 to 7 metres, one metre for each. Later, -20
    // steps would lead far beyond the limit and must end at 15.
    mouse.wheel(2);
    run(1.5);
    EXPECT_NEAR(distance(), 7, 0.01);
    const float usual = pitch();

    drag(SDL_BUTTON_LEFT, 40, 40);
    EXPECT_NEAR(yaw(), first, 0.1);
    // The right button turns the camera by a quarter of a degree per pixel, so 40 pixels make 10
    // degrees. The left button above must leave it alone.
    drag(SDL_BUTTON_RIGHT, 40, 40);
    EXPECT_NEAR(yaw(), first + 10, 0.1);
    EXPECT_NEAR(pitch(), usual + 10, 0.1);
    mouse.moveTo(160, 60);
    mouse.wheel(-20);
    run(1.5);
    EXPECT_NEAR(distance(), 15, 0.01);
    EXPECT_NEAR(pitch(), usual + 10, 0.1) << "the chosen pitch is kept";

    // The first drag goes far beyond the lower limit, and the second returns by 80 pixels, which
    // is 20 degrees. A result of 26 means that the pitch stopped at 6 and that the excess was not
    // stored; otherwise the way back would first have to use it up.
    drag(SDL_BUTTON_RIGHT, 0, -500);
    drag(SDL_BUTTON_RIGHT, 0, 80);
    EXPECT_NEAR(pitch(), 26, 0.1) << "a drag below the limit takes effect at once";
    const float last = yaw();

    const auto list = GameObject::create("list")->add<Panel>()->object();
    list->add<Filling>();
    // The list covers the whole picture, so the wheel and the drag belong to it and must not reach
    // the camera.
    TouchArea::on(list)->setRect({-2000, -2000, 2000, 2000});
    mouse.wheel(5);
    drag(SDL_BUTTON_RIGHT, 40, 40);
    EXPECT_NEAR(distance(), 15, 0.01);
    EXPECT_NEAR(yaw(), last, 0.1);
}

TEST_F(FieldCameraTest, TurnsBehindTheCharacterOnAutoTravel)
{
    ASSERT_TRUE(Window::openOffscreen(320, 180));
    const auto me = entities->_MyChar;
    const auto& pivot = rig->object();
    const auto yaw = [&] { return pivot->rotation().toEuler().y; };
    // Returns by how many degrees the camera is off the direction of travel, from 0 to 180. The
    // remainder takes the shorter way round: a difference of 350 degrees becomes -10, and so 10.
    const auto offBehind = [&] {
        return std::abs(std::remainder(yaw() - me->carrier().entityGO->worldRotation().toEuler().y, 360.0f));
    };
    // The journey runs along z. Towards larger z the character looks at yaw 0, so the camera is
    // set to 180, and the other way round. It must be turned after the warp and before the journey
    // begins.
    const auto travel = [&](float from, float to) { // starts with the camera in front of the character
        me->Warp({100, 1.4f, from});
        pivot->setRotation(Quat::euler({22, to > from ? 180.0f : 0, 0}));
        me->AutoMove(player.record.Pos.nZone, {100, 1.4f, to}, {}, {}, "", 1, EntityMyself::CurrentBehaviour::Normal);
        run(0.5);
    };
    travel(20, 140);
    // The turn begins at 180 degrees, so after half a second at least two thirds of it must be
    // left.
    EXPECT_GT(offBehind(), 120) << "turns too quickly";
    EXPECT_TRUE(waitFor([&] { return offBehind() < 15; }, 4.5));

    Mouse mouse;
    mouse.moveTo(160, 60);
    mouse.press(SDL_BUTTON_RIGHT);
    // 160 pixels turn the camera by 40 degrees. It was less than 15 off before, so it is now more
    // than 20 off in either case.
    mouse.moveTo(320, 60);
    const float chosen = yaw();
    EXPECT_GT(offBehind(), 20);
    run(5);
    EXPECT_NEAR(yaw(), chosen, 0.01) << "the player holds the camera";
    mouse.release(SDL_BUTTON_RIGHT);
    run(2);
    EXPECT_NEAR(yaw(), chosen, 0.01) << "the chosen direction is kept";
    // Without this check, the camera could have kept its direction because the journey had ended.
    // The next journey must then turn it again, in spite of the direction chosen before.
    ASSERT_TRUE(me->isTravelling());
    travel(140, 20);
    run(2);
    EXPECT_TRUE(waitFor([&] { return offBehind() < 15; }, 5));

    travel(20, 140);
    run(0.5);
    // The joystick takes over while the camera is still turning, and the turn must stop at once;
    // otherwise the character would walk in a curve under a steady thumb.
    const float steered = yaw();
    me->JoystickMove({0, 1});
    run(0.5);
    EXPECT_NEAR(yaw(), steered, 0.01) << "the joystick depends on the camera's direction";
    me->JoystickStop();

    // The camera does not turn during sequences, cut-scenes and dialogues, or while the character stands.
    const std::pair<const char*, std::function<void(bool)>> others[] = {
        {"a sequence", [&](bool on) { rig->SetCameraCustomMove(on); }},
        {"a film", [&](bool on) { camera->setActive(!on); }},
        {"a talk", [&](bool on) { rig->FollowEntity(on ? own : nullptr); }},
        {"no journey", [&](bool on) { me->MoveStop(); }}};
    for (const auto& [what, take] : others) {
        travel(20, 140);
        take(true);
        run(1.2); // until the camera has stopped
        const float before = yaw();
        run(1);
        EXPECT_NEAR(yaw(), before, 0.5f) << what;
        take(false);
    }
}

TEST_F(FieldCameraTest, ObjectsBetweenCameraAndCharacterAreTransparent)
{
    // The camera looks along positive z, so three metres towards negative z is between it and the
    // character. The second wall stands one metre behind the first, as the nearest obstacle must
    // not be the only one to fade.
    const Vec3 between = own->worldPosition() - Vec3(0, 0, 3), aside = between + Vec3(10, 0, 0);
    const auto first = wall(between), second = wall(between - Vec3(0, 0, 1)), other = wall(aside);
    auto move = [&](Vec3 place, double seconds) {
        first->setPosition(place);
        second->setPosition(place - Vec3(0, 0, 1));
        run(seconds);
    };
    run(1);
    for (const auto& hides : {first, second}) EXPECT_NEAR(alpha(hides), 0.2, 0.001);
    EXPECT_EQ(alpha(other), 1);
    // After 0.4 seconds the walls must be on their way back, neither at 0.2 nor fully opaque.
    move(aside, 0.4);
    EXPECT_GT(alpha(first), 0.3);
    EXPECT_LT(alpha(first), 1);
    // The walls return in the middle of the fade and then leave again. They must still end at
    // exactly 1, so the half-transparent state may not be taken for their original look.
    move(between, 0.2); // before the wall is opaque again
    move(aside, 1);
    for (const auto& passed : {first, second}) EXPECT_EQ(alpha(passed), 1);

    // Objects of the village: a well behind the character, and a house close to the camera, beside its line of sight.
    const auto isSeenThrough = [](const std::string& model) {
        return std::ranges::any_of(Scenes::findObject("Things")->children(), [&](const Ref<GameObject>& thing) {
            return thing->name.starts_with(model) && thing->get<Model>() && alpha(thing) < 0.3f;
        });
    };
    EXPECT_FALSE(isSeenThrough("Well"));
    own->setWorldPosition(Navigation::nearest({109, 1.4f, 105.5f}).value());
    run(1);
    EXPECT_TRUE(isSeenThrough("Well"));
    // The wall is four metres wide and its middle is 3.2 metres to the right, so its near edge
    // misses the line of sight by about 1.2 metres. It still fills a part of the picture and must
    // fade.
    const auto atTheSide = wall(Camera::main()->ray({}).from + camera->worldRotation() * Vec3(3.2f, 0, 3));
    run(1);
    EXPECT_NEAR(alpha(atTheSide), 0.2, 0.001);

    // Thin objects near the camera are hidden at any angle, with a hysteresis in the distance.
    const auto stalk = wall({});
    stalk->get<BoxCollider>()->size = {0.2f, 20, 0.2f};
    // Puts the stalk at an angle to the camera's view and at a distance from its eye, waits for
    // the fade to end, and returns its alpha.
    const auto standAt = [&](float angle, float far) {
        const Vec3 ahead = Quat::euler({0, angle, 0}) * Vec3(0, 0, far);
        stalk->setPosition(Camera::main()->ray({}).from + camera->worldRotation() * ahead);
        run(0.7);
        return alpha(stalk);
    };
    for (const float angle : {-31.0f, -11.0f, 7.0f, 12.0f, 17.0f, 30.0f}) {
        EXPECT_EQ(standAt(angle, 12), 1) << angle;
        EXPECT_NEAR(standAt(angle, 2.5f), 0.2, 0.001) << angle;
    }
    EXPECT_LT(standAt(0, 0.1f), 0.01f) << "invisible where the camera is inside it";
    // Hides the stalk at 4.5 metres first. It must then stay hidden while the distance goes back
    // and forth up to 5 metres, so that it does not flicker at the edge of the range.
    standAt(12, 4.5f);
    for (const float far : {4.9f, 4.5f, 5.0f, 4.6f}) EXPECT_NEAR(standAt(12, far), 0.2, 0.001) << far;
}

TEST_F(FieldCameraTest, TowerWallsInFrontOfTheCameraAreTransparent)
{
    constexpr int32_t tower = 701;
    player.changeZone(tower);
    // The server has moved the player already; this packet makes the client follow, and the test
    // waits until it has arrived.
    player.send(_PACKET_SEND_FORCE_ZONE_CHANGE{.Pos = player.record.Pos});
    ASSERT_TRUE(waitFor([&] { return GameData::Inst()->curZoneID == tower && hasArrived(); }));
    const Vec3 middle(32, 1, 30);
    for (const Vec3 place : {Vec3(32, 0, 7), {11, 0, 7}, {53, 0, 8}, {32, 0, 30}, {12, 0, 51}}) {
        entities->_MyChar->entityGO->setWorldPosition(Navigation::nearest(place, 3).value());
        run(1.5);
        const Vec3 eye = Camera::main()->ray({}).from,
                   head = GameData::Inst()->gamemain->cameramanager->object()->worldPosition();
        // The distance must stay at 9 metres: the walls have to become transparent, and the camera
        // may not avoid them by moving closer.
        EXPECT_NEAR((eye - head).length(), 9, 0.1f) << place.x << ", " << place.z;
        // Both the character's head and the middle of the room must be visible. The ray ends at
        // the point looked at, so walls behind it do not count.
        for (const Vec3 seen : {head, middle}) {
            const Vec3 way = seen - eye;
            for (const RayHit& hit : Physics::rayAll({eye, way.normalized()}, way.length(), LayerManager::PXCOMask)) {
                const auto& thing = hit.collider->object();
                const bool isWall = thing->name.find("Wall") != std::string::npos;
                EXPECT_TRUE(!isWall || alpha(thing) < 0.3f) << thing->name << " from " << place.x << ", " << place.z;
            }
        }
    }
}

TEST_F(FieldCameraTest, ComesCloseToTheDialoguePartner)
{
    const auto partner = GameObject::create("Partner"), other = GameObject::create("Other");
    partner->setPosition(own->worldPosition() + Vec3(4, 0, 0));
    // Compares the horizontal position only, as the rig stands higher than the feet of what it
    // follows.
    const auto isAt = [&](const Ref<GameObject>& object) {
        const Vec3 way = rig->object()->worldPosition() - object->worldPosition();
        return std::hypot(way.x, way.z) < 0.01f;
    };
    rig->FollowEntity(partner);
    run(0.5);
    // While the camera follows the partner, a second object must be ignored. Passing null ends the
    // dialogue and gives the character and the old distance back.
    rig->FollowEntity(other);
    run(0.5);
    EXPECT_TRUE(isAt(partner));
    EXPECT_NEAR(distance(), 5, 0.01);
    rig->FollowEntity(nullptr);
    run(1);
    EXPECT_TRUE(isAt(own));
    EXPECT_NEAR(distance(), 9, 0.01);

    // The camera shows the partner's face from any direction.
    const auto direction = [this] { return rig->object()->rotation().toEuler().y; };
    const float usual = direction();
    for (int yaw = 0; yaw < 360; yaw += 45) {
        partner->setRotation(Quat::euler({0, static_cast<float>(yaw), 0}));
        rig->FollowEntity(partner);
        run(0.5);
        const Vec3 toEye = camera->worldPosition() - partner->worldPosition();
        // A positive product means that the eye is in front of the partner. The small tolerance
        // allows a view exactly from the side, where the product is 0.
        EXPECT_GT(dot(partner->rotation() * Vec3(0, 0, 1), toEye), -0.01f) << yaw;
        rig->FollowEntity(nullptr);
        run(0.1);
        EXPECT_NEAR(direction(), usual, 0.01) << yaw;
    }
}

TEST_F(FieldCameraTest, HillsDoNotHideTheCharacter)
{
    const auto eye = [] { return Camera::main()->ray({}).from; };
    // The ray returns its full length if no ground stops it, so equality means that the view is
    // free.
    const auto sees = [&] { // whether the character's head is visible
        const Vec3 way = rig->object()->worldPosition() - eye();
        return Terrain::sight({eye(), way.normalized()}, way.length()) == way.length();
    };
    // Measures the height of the eye over the ground with a ray from 100 metres above it. Ground
    // 103 metres below that start gives 3, and an eye inside a hill gives a negative number.
    const auto overGround = [&] {
        const Vec3 from = eye() + Vec3(0, 100, 0);
        return Terrain::sight({from, {0, -1, 0}}, 200) - 100;
    };
    const float usual = (eye() - rig->object()->worldPosition()).length(), usualPitch = pitch();
    // At the foot of steep slopes.
    for (const Vec3 place : {Vec3(186, 0.1f, 66), {17, 2, 47}, {192.5f, 1.7f, 62.4f}, {67, 2.7f, 32}}) {
        own->setWorldPosition(Navigation::nearest(place).value());
        run(1.5);
        EXPECT_TRUE(sees()) << place.x;
        EXPECT_GT(overGround(), 0.3f) << place.x;
        // The camera may come closer to avoid a slope, but not so close that little more than the
        // character is visible.
        EXPECT_GT((eye() - rig->object()->worldPosition()).length(), 4) << place.x;
    }
    // On open ground the usual distance and pitch must come back, so what the slopes changed may
    // not remain.
    own->setWorldPosition(Navigation::nearest({100, 1.2f, 104}).value());
    run(2);
    EXPECT_NEAR((eye() - rig->object()->worldPosition()).length(), usual, 0.01);
    EXPECT_NEAR(pitch(), usualPitch, 0.1);
}

/// The rock of a cave sinks before the character, for the camera and for taps.
TEST_F(FieldCameraTest, RockIsCutAway)
{
    constexpr int32_t mine = 401;
    player.changeZone(mine);
    player.send(_PACKET_SEND_FORCE_ZONE_CHANGE{.Pos = player.record.Pos});
    ASSERT_TRUE(waitFor([&] { return GameData::Inst()->curZoneID == mine && hasArrived(); }));
    const auto character = entities->_MyChar->entityGO;
    // Finds the floor with a ray straight down. The places below are given as x and z, although
    // the second value is called y.
    const auto ground = [](float x, float z) { return Physics::ray({{x, 100, z}, {0, -1, 0}}, 200, 1)->point; };
    for (const Vec2 place : {Vec2{86, 89}, {40, 119}, {16, 78}}) { // with rock to the south, where the camera is
        character->setWorldPosition(Navigation::nearest(ground(place.x, place.y)).value());
        run(1.5);
        const auto eye = Camera::main();
        const Vec3 from = eye->ray({}).from, way = character->worldPosition() - from;
        EXPECT_NEAR(way.length(), 9, 1) << place.x;
        EXPECT_LT(std::asin(-way.normalized().y), 0.5f) << place.x;
        // The collider of the rock must still be in the way, or the place would not test the cut
        // at all. The ray ends 0.3 metres early, so that the floor at the character's feet does
        // not count.
        EXPECT_TRUE(Physics::ray({from, way.normalized()}, way.length() - 0.3f, 1)) << "no rock in between";
        // Returns how far the picked point is from the one aimed at. A tap that hits nothing gives
        // 1000, which fails the comparison.
        const auto tapped = [&](Vec3 point) {
            const auto hit = Terrain::pick({from, (point - from).normalized()}, *eye);
            return hit ? (hit->point - point).length() : 1000;
        };
        EXPECT_LT(tapped(character->worldPosition()), 0.5f) << place.x;
        EXPECT_LT(tapped(ground(place.x + 1, place.y + 3)), 0.5f) << place.x;
    }
    // The wall behind the character stands, and stops the ray.
    character->setWorldPosition(Navigation::nearest(ground(86, 99)).value());
    run(1.5);
    const Vec3 from = Camera::main()->ray({}).from;
    const auto wall = Terrain::pick({from, (Vec3(86, 3, 108) - from).normalized()}, *Camera::main());
    ASSERT_TRUE(wall);
    // The ray is aimed at z = 108, and must end there or earlier instead of passing through the
    // wall.
    EXPECT_LT(wall->point.z, 109);
}

/// Where slopes near the character would hide much of the picture, the camera must look down more steeply.
TEST_F(FieldCameraTest, GroundHidesAtMostAQuarterOfThePicture)
{
    for (const Vec2 place : {Vec2{92, 7}, {107, 12}, {167, 92}, {157, 107}, {132, 127}, {147, 87}}) {
        const _VECTOR3 ground = player.service.terrain->onGround(player.record.Pos.nZone, place.x, place.y);
        own->setWorldPosition(Navigation::nearest({ground.x, ground.y, ground.z}).value());
        run(2.5);
        const auto eye = Camera::main();
        // Rays go only half of the way to the character, so that ground near the camera counts and
        // the ground around the character does not.
        const float half = (eye->ray({}).from - rig->object()->worldPosition()).length() / 2;
        int hidden = 0, all = 0;
        // Samples the middles of a grid of 10 by 10 fields, so `all` becomes 100 and fewer than 25
        // rays may be stopped by the ground.
        for (float x = 0.05f; x < 1; x += 0.1f)
            for (float y = 0.05f; y < 1; y += 0.1f, ++all) {
                const Vec2 pixel{x * static_cast<float>(Screen::width()), y * static_cast<float>(Screen::height())};
                hidden += Terrain::sight(eye->ray(pixel), half) < half;
            }
        EXPECT_LT(hidden * 4, all) << place.x << ", " << place.y;
    }
}

TEST_F(FieldCameraTest, ShakesByIntensityAndOnlyIfEnabled)
{
    // Shakes are measured in frames below, so the step is fixed: 10 frames are 0.2 seconds, and
    // 125 are 2.5.
    Time::setFrameStep(0.02);
    // The height of the character in the picture shows the shake as the player sees it, and
    // `still` is its value at rest.
    const auto shown = [&] { return Camera::main()->toScreen(own->worldPosition())->y; };
    const float still = shown();
    /// A camera shake: duration in frames, and largest offset in pixels.
    struct Shaking
    {
        int frames = 0;
        float far = 0;
    };
    // Runs one shake to its end and returns how long and how strong it was. If none begins, the
    // loop ends after its first frame and the duration stays 0.
    auto shake = [&](int32_t intensity) {
        rig->Shake(intensity);
        Shaking shaking;
        for (Frame::run(); CompCameraShake::isShaking(); Frame::run()) {
            if (++shaking.frames == 5) rig->Shake(3); // ignored while the camera shakes
            shaking.far = std::max(shaking.far, std::abs(shown() - still));
            EXPECT_NEAR(distance(), 9, 0.01);
        }
        EXPECT_NEAR(shown(), still, 0.01);
        return shaking;
    };
    const Shaking weak = shake(1), strong = shake(4), last = shake(6);
    EXPECT_NEAR(weak.frames, 10, 1);
    EXPECT_NEAR(last.frames, 125, 1);
    EXPECT_GT(weak.far, 2);
    EXPECT_GT(strong.far, 8 * weak.far);
    // Intensities outside the range from 1 to 6 must not start a shake.
    EXPECT_EQ(shake(0).frames + shake(7).frames + shake(99).frames, 0);

    rig->Shake(6);
    Frame::run();
    // The camera is switched off one frame into the longest shake. The picture must be back in
    // place at once, and the next shake must run for its full time, without a rest of the old one.
    camera->setActive(false); // as when a window hides the world
    camera->setActive(true);
    EXPECT_NEAR(shown(), still, 0.01);
    EXPECT_EQ(shake(1).frames, weak.frames);
    GameData::userSetting.shake = 0;
    EXPECT_EQ(shake(1).frames, 0);
}

/// Checks the colour in the middle of an offscreen window.
TEST(AutoFadeTest, CoversTheScreenWhileTheSceneChanges)
{
    Time::setFrameStep(0.1);
    ASSERT_TRUE(Window::openOffscreen(100, 60));
    GameObject::create("root")->add<UIRoot>();
    const auto middle = [] {
        const auto picture = Renderer::screenshot();
        // The pixel in row 30 and column 50 of a picture that is 100 wide. The mask drops alpha,
        // and red is the lowest byte, so 0x0000FF is pure red.
        return picture->pixels()[static_cast<size_t>(30 * 100 + 50)] & 0xFFFFFF;
    };
    int calls = 0;
    const Color red{1, 0, 0};
    // The colour covers the screen within 0.5 seconds, the function is called while nothing else
    // is visible, and the colour then fades for one second.
    AutoFade::SetFade(0.5f, 1, red, [&] {
        ++calls;
        EXPECT_EQ(middle(), 0x0000FF);
    });
    AutoFade::SetFade(0.1f, 0.1f, red, [&] { ADD_FAILURE() << "ignored while another fade runs"; });
    // With steps of 0.1 seconds, the call must be missing after 0.3 seconds and made once after
    // 1.3, when the fade still runs. After 1.8 seconds both phases, 1.5 together, are over.
    for (int i = 0; i < 3; ++i) Frame::run();
    EXPECT_EQ(calls, 0);
    for (int i = 0; i < 10; ++i) Frame::run();
    EXPECT_EQ(calls, 1);
    EXPECT_TRUE(AutoFade::Fading());
    for (int i = 0; i < 5; ++i) Frame::run();
    EXPECT_FALSE(AutoFade::Fading());
    EXPECT_EQ(middle(), 0u);
}
