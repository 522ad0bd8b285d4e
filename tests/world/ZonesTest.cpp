/*
 * Checks the game's zones against their scenes by simulating frames, casting rays and asking for
 * paths. The cases with a zone number load its scene, remove the dungeon barriers and compare
 * table positions with the walkable ground, or follow the preview camera through one round of its
 * views. Two further tests read the positions of ambient sounds from the scene files and walk an
 * agent through one village. The frame step, the loaded scene and the navigation data are global,
 * so a scene must be loaded and its barriers opened before paths or rays are asked for.
 */
#include "../server/LocalService.h"
#include "developers/TerrainEditorData.h"
#include "engine/App.h"
#include "engine/Camera.h"
#include "engine/Files.h"
#include "engine/Frame.h"
#include "engine/Json.h"
#include "engine/Landscape.h"
#include "engine/Navigation.h"
#include "engine/Physics.h"
#include "engine/Scene.h"
#include "engine/Time.h"
#include "Pilot.h"
#include "server/accounts/Accounts.h"
#include "server/world/Zone.h"
#include "world/ZoneFlight.h"

#include <filesystem>
#include <gtest/gtest.h>
#include <set>

namespace
{
void load(const std::string& zone)
{
    // The step is fixed, so frame counts stand for game time: 20 frames are one second, however
    // long they take to compute.
    Time::setFrameStep(0.05);
    const auto load = Scenes::load(zone);
    ASSERT_TRUE(Pilot::until([&] { return load->done; }));
    ASSERT_TRUE(Navigation::exists());
}

/// Opens the barriers between the waves of a dungeon.
void openBarriers()
{
    // Scenes without these objects are left as they are, so the function can be called for any
    // zone.
    for (const char* barrier : {"Collider_1", "Collider_2"})
        if (const auto object = Scenes::findObject(barrier)) object->setActive(false);
    // A frame runs after the change, before the callers ask for paths or cast rays.
    Frame::run();
}

// Finds the ground height by a ray straight down from y = 1000 to y = -1000, limited by mask 1 to
// the lowest layer bit. If nothing is hit, the result is the origin, not the given x and z.
Vec3 onGround(float x, float z)
{
    const auto ground = Physics::ray({{x, 1000, z}, {0, -1, 0}}, 2000, 1);
    return ground ? ground->point : Vec3();
}

// Each case gets its own service, and looks up the scene name of its zone in the tables of that
// service. The members are initialised in the order of their declaration: `tables` needs
// `service`, and `scene` needs both `tables` and `zone`, so they must not be reordered.
class ZonesTest : public testing::TestWithParam<int>
{
protected:
    LocalService service;
    TableManager& tables = service.tables;
    const int32_t zone = GetParam();
    const std::string scene = tables.mTableZone.Find(zone)->szScene;
};
} // namespace

/// Checks that the creatures, triggers and arrival points of a zone can be reached on foot.
TEST_P(ZonesTest, TablePositionsAreReachable)
{
    load(scene);
    openBarriers();
    std::set<std::string> names; // must be unique, as logs identify objects by name
    for (const auto& thing : Scenes::findObject("Things")->getAllBelow<MeshCollider>())
        EXPECT_TRUE(names.insert(thing->object()->name).second) << thing->object()->name;

    // The first arrival point of the zone becomes the start of all paths below. Its height comes
    // from the ground, as only x and z are taken from the row.
    const auto entries = tables.Query("dwZone_Number = {0}", tables.mTableRegen, zone);
    ASSERT_FALSE(entries.empty());
    const Vec3 entry = onGround(entries[0]->fcoordinatex, entries[0]->fcoordinatez);
    // Looks for walkable ground within 0.6 of the place first, as a table position may lie
    // slightly beside it. The ASSERT leaves only this lambda, so one bad place does not keep the
    // others from being checked.
    auto expectReached = [&](Vec3 place, const std::string& what) {
        const auto walkable = Navigation::nearest(place, 0.6f);
        ASSERT_TRUE(walkable) << what << " at " << place.x << ", " << place.y << ", " << place.z;
        EXPECT_EQ(Navigation::path(entry, *walkable).status, WalkPath::Complete)
            << what << " at " << place.x << ", " << place.z;
    };
    // A path from the entry to itself shows that the start is on walkable ground. Otherwise every
    // later place would fail for the wrong reason.
    expectReached(entry, "the entry");
    auto& player = service.addPlayer(service.accounts->of(AuthType::Device, "me"), "Lin");
    player.goTo(zone);
    // The service computes heights without the physics of the client, and both may differ by at
    // most 0.3.
    EXPECT_NEAR(player.record.Pos.vPos.y, entry.y, 0.3f) << "the service has another ground height";
    // Without this check, a zone with no spawn areas would pass the loop below unnoticed.
    ASSERT_FALSE(tables.Query("nZone_Number = {0}", tables.mTablePosition, zone).empty());
    for (const auto& [sequence, creature] : service.zone(zone).creatures)
        expectReached({creature.home.x, creature.home.y, creature.home.z},
                      "creature " + std::to_string(creature.row->dwID) + " of " + std::to_string(creature.place->dwID));
    for (const auto* area : tables.Query("nZone_Number = {0}", tables.mTablePosition, zone)) {
        // The order matters: the row gives the marker its data, the data its transform, and only
        // then can PutDown look for ground at that place. The result is read from `navEnable`.
        const auto marker = GameObject::create("marker")->add<NPCPositionData>();
        marker->data = *area;
        marker->SetVauleToTransform();
        marker->PutDown();
        EXPECT_TRUE(marker->navEnable) << "spawn area " << area->dwID << " has no ground to stand on at "
                                       << marker->disableAreaPoint.x << ", " << marker->disableAreaPoint.z;
    }
    for (const auto* way : tables.Query("dwWarpZoneNumber = {0}", tables.mTableWarpZone, zone))
        expectReached(onGround(way->fCoordinateX, way->fCoordinateZ), "the end of a way");
    // The middle of each trigger box has to be reached: a box from x = 10 to x = 20 is tested at x
    // = 15.
    for (const auto* box : tables.Query("dwZoneNumber = {0}", tables.mTableTriggerEvent, zone))
        expectReached(onGround((box->fBoxMinX + box->fBoxMaxX) / 2, (box->fBoxMinZ + box->fBoxMaxZ) / 2), "a trigger");

    // Rivers and borders cannot be crossed.
    const auto ground = Ground::ofScene(scene);
    const float size = ground->landscape().size;
    // Samples the landscape every 3 units, at 1, 4, 7 and so on, in both directions.
    for (float x = 1; x < size; x += 3)
        for (float z = 1; z < size; z += 3) {
            const Vec3 place(x, ground->height({x, z}), z);
            // The distance to a river is negative within it. The limit of -2.5 leaves out the
            // shallow strip along the banks, where walking is allowed.
            const bool isDeep = ground->toRiver({x, z}) < -2.5f;
            // A place counts as border if the nearest edge is less than 3 away, unless a road or
            // river is within 16. With a size of 200, x = 1 and z = 100 give a distance of 1, so
            // this place is tested where no road or river is near.
            const bool isBorder = std::min({x, z, size - x, size - z}) < 3 &&
                                  std::min(ground->toRoad({x, z}), ground->toRiver({x, z})) > 16;
            if (!isDeep && !isBorder) continue;
            const auto walkable = Navigation::nearest(place, 0.5f);
            // Walkable ground may exist here, such as an island. It only must not be connected
            // with the entry.
            EXPECT_FALSE(walkable && Navigation::path(entry, *walkable).status == WalkPath::Complete)
                << (isDeep ? "the river" : "the border") << " at " << x << ", " << z;
        }
}

TEST_P(ZonesTest, PreviewCameraHitsNothing)
{
    Time::setFrameStep(0.1);
    ASSERT_TRUE(Pilot::openZone(scene));
    openBarriers();
    const auto flight = Scenes::findComponent<ZoneFlight>();
    const auto eye = Camera::main()->object();
    // One full round of the camera: 6 views with 4 seconds between them would take 24 seconds,
    // which are 240 frames of 0.1 seconds.
    const float seconds = flight->secondsBetween * static_cast<float>(flight->views.size());
    for (int frame = 0; frame < static_cast<int>(seconds * 10); ++frame) {
        const Vec3 before = eye->worldPosition();
        Frame::run();
        const Vec3 step = eye->worldPosition() - before;
        // The rays start at the old position and end at the new one or 0.5 beside it, so the
        // camera must also keep some distance from walls along its way.
        for (const Vec3 aside : {Vec3(), Vec3(0.5f, 0, 0), Vec3(-0.5f, 0, 0), Vec3(0, 0, 0.5f), Vec3(0, 0, -0.5f)})
            if (const auto hit = Physics::ray({before, (step + aside).normalized()}, (step + aside).length()))
                ADD_FAILURE() << "into " << hit->collider->object()->name << " at " << before.x << ", " << before.y
                              << ", " << before.z;
    }
}
// Each number must have a row in the zone table, as the fixture reads the scene name from it
// without a check.
INSTANTIATE_TEST_SUITE_P(All, ZonesTest,
                         testing::Values(101, 102, 211, 221, 301, 401, 501, 701, 703, 1201, 1501, 4001));

TEST(ZoneSoundsTest, AmbientSoundsAreNearTheGroundAndRiversAtTheirWater)
{
    int rivers = 0;
    for (const auto& file : std::filesystem::directory_iterator(App::contentPath() / "scenes")) {
        const Json sounds = Json::parse(readFile(file.path()))["children"]["Sounds"]["children"];
        // Scenes without sounds get no ground. This is enough, as the loop below then has no
        // members and does not use it.
        const auto ground = sounds.size() ? Ground::ofScene(file.path().stem()) : nullptr;
        for (const auto& [name, sound] : sounds.members()) {
            SCOPED_TRACE(file.path().stem().string() + ", " + name);
            const auto place = fromJson<Vec3>(sound["position"]);
            // The higher of ground and water counts: over a river bed at -3 with water at -1, a
            // sound is measured from -1.
            const float surface = std::max(ground->height({place.x, place.z}), ground->landscape().water);
            EXPECT_NEAR(place.y, surface, 8);
            if (!sound["components"]["AudioSource"]["clip"].toText().ends_with("river.ogg")) continue;
            ++rivers;
            EXPECT_LT(ground->toRiver({place.x, place.z}), 0);
        }
    }
    // Makes sure that the river check has run at all. If the clip were renamed, the loop would
    // skip each sound and still pass.
    EXPECT_GT(rivers, 0);
}

TEST(ZoneWaysTest, PathsAvoidHousesAndUseTheBridge)
{
    load("WillowFord");
    const auto walker = GameObject::create("walker");
    walker->setPosition(onGround(80, 120)); // behind the houses
    const auto agent = walker->add<NavAgent>();
    agent->speed = 6;

    /// Walks to `target`, and checks for obstacles at knee height.
    auto walkTo = [&](Vec3 target) {
        ASSERT_TRUE(agent->setDestination(target));
        EXPECT_EQ(agent->path().status, WalkPath::Complete);
        // At most 4000 frames, which are 200 seconds of game time. An agent that gets stuck ends
        // the loop here and fails the distance check below.
        for (int frame = 0; frame < 4000 && agent->hasPath(); ++frame) {
            const Vec3 before = walker->worldPosition();
            Frame::run();
            const Vec3 step = walker->worldPosition() - before;
            // The ray covers just the step of this frame, 0.6 above the feet. Together the rays of
            // all frames cover the whole way without gaps.
            if (const auto wall = Physics::ray({before + Vec3(0, 0.6f, 0), step.normalized()}, step.length()))
                FAIL() << "through " << wall->collider->object()->name << " at " << before.x << ", " << before.z;
            EXPECT_GT(walker->worldPosition().y, -0.9f) << "in the river at " << before.x << ", " << before.z;
        }
        EXPECT_LT((walker->worldPosition() - target).length(), 0.5f);
    };
    ASSERT_TRUE(agent->warp(onGround(87.9f, 111.1f))); // on the floor in front of a house's door
    // The ray starts 1 above the feet and ends 1 below them, and sees only layer 12. It tells the
    // floor of the house from the ground that onGround finds with mask 1.
    const auto floor = Physics::ray({walker->worldPosition() + Vec3(0, 1, 0), {0, -1, 0}}, 2, 1 << 12);
    ASSERT_TRUE(floor);
    EXPECT_NEAR(walker->worldPosition().y, floor->point.y, 0.05f);

    const Vec3 square = onGround(100, 104), south = onGround(140, 40);
    // Each walk starts where the last one ended. The final target is `south`, where the walker
    // stays until the last line of the test.
    for (const Vec3 target : {onGround(80, 94), onGround(122, 98), square, south}) walkTo(target);
    // The two points are 60 apart in a straight line, so a path of more than 80 shows that it
    // leads around by the bridge.
    EXPECT_GT(Navigation::path(south, onGround(140, 100)).length(), 80) << "there is a second bridge";

    // An obstacle on the road causes a detour, one on the bridge blocks the path.
    const Vec3 north = onGround(100, 160);
    const float straight = Navigation::path(square, north).length();
    const auto wall = GameObject::create("wall");
    wall->setPosition(onGround(100, 140));
    // The obstacle is 20 wide and stands across the line from (100, 104) to (100, 160), so the
    // path has to become longer.
    wall->add<NavObstacle>()->size = {20, 4, 1};
    Frame::run();
    EXPECT_GT(Navigation::path(square, north).length(), straight + 2);
    // Moving the same obstacle must also free its old place: the road is as short as before, while
    // the way from the south now ends at the bridge.
    wall->setPosition(onGround(101.5f, 75.7f));
    Frame::run();
    EXPECT_NEAR(Navigation::path(square, north).length(), straight, 0.1f);
    EXPECT_EQ(Navigation::path(south, square).status, WalkPath::Partial);
    wall->setActive(false);
    // The walker still stands in the south, so this walk succeeds only if the bridge is open
    // again.
    walkTo(square);
}
