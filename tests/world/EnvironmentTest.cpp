// Tests of fog and lighting.

#include "core/TagManager.h"
#include "engine/Camera.h"
#include "engine/Files.h"
#include "engine/Light.h"
#include "engine/Model.h"
#include "engine/Scene.h"
#include "engine/ui/ParticleSystem.h"
#include "InZone.h"
#include "world/LightingSwitcher.h"
#include "world/ParticleFallingManager.h"

namespace
{
// Takes the player to zone 102 before the test body starts, so that the test begins in a loaded
// zone.
class InTheForest : public InZone
{
protected:
    InTheForest()
    {
        Pilot::goTo(102);
        // The zone ID alone does not count as arrival: hasArrived() must hold at the same moment.
        EXPECT_TRUE(waitFor([this] { return GameData::Inst()->curZoneID == 102 && hasArrived(); }));
    }
};

/// Fixture that switches the lighting of a scene, with files that the test provides.
class LightingSwitcherTest : public testing::Test
{
protected:
    // Maps a path to its content, for example "set/red.json". A test fills it before it calls
    // switchLight().
    std::map<std::string, std::string> files;

    LightingSwitcherTest()
    {
        Time::setFrameStep(0.1);
        // The function holds `this`, so the destructor must remove it again; otherwise a later
        // request for a file would reach into a destroyed fixture. A path that is not in the map
        // counts as a missing file.
        Assets::setFiles([this](const std::string& path) -> std::optional<std::string> {
            const auto found = files.find(path);
            return found == files.end() ? std::nullopt : std::optional(found->second);
        });
    }
    ~LightingSwitcherTest() override { Assets::setFiles(nullptr); }

    static Ref<Model> model(const std::string& name, const std::string& tag)
    {
        const auto object = GameObject::create(name);
        object->tag = tag;
        return object->add<Model>();
    }
    // "set" is also the folder in the paths of `files`. Loading is finished before the return, so
    // that a test can check the scene at once.
    static void switchLight()
    {
        GameObject::create("LightingSwitcher")->add<LightingSwitcher>()->SetData("set");
        Pilot::finishLoading();
    }
};
} // namespace

TEST_F(InTheForest, FogChangesWithTheRegion)
{
    const auto own = entities->_MyChar;
    const Atmosphere& air = Atmosphere::current();
    // Places the character two metres short of the goal and lets it walk the rest, so that it
    // enters the region by moving. For example, walkTo(102, 125, 2) starts at z = 123.
    const auto walkTo = [&](float x, float z, double seconds) {
        own->SetPos({x, 0, z - 2}, {}, true);
        own->MoveToPos({x, own->entityGO->worldPosition().y, z});
        run(seconds);
    };
    EXPECT_NEAR(air.fogEnd, 140, 0.1f) << "set on arrival";
    // After two seconds the fog must lie between the old distance of 140 and the new one of 62,
    // which shows that it changes gradually.
    walkTo(102, 125, 2);
    EXPECT_LT(air.fogEnd, 130);
    EXPECT_GT(air.fogEnd, 70);
    run(3);
    EXPECT_NEAR(air.fogEnd, 62, 0.1f);
    EXPECT_NEAR(air.fog.r, 138 / 255.0f, 0.01f);
    walkTo(100, 92, 4); // the bridge belongs to no region
    EXPECT_NEAR(air.fogEnd, 62, 0.1f);
    walkTo(98, 60, 5);
    EXPECT_NEAR(air.fogEnd, 140, 0.1f);
    own->SetPos({102, 0, 125}, {}, true);
    for (int steps = 0; steps < 10; ++steps) {
        own->JoystickMove({1, 0});
        run(0.1);
    }
    own->JoystickStop();
    run(4);
    EXPECT_NEAR(air.fogEnd, 62, 0.1f) << "movement by the joystick counts, too";

    // Falling leaves follow the camera.
    const auto leaves = Scenes::findObject("psFallenLeaf");
    ASSERT_TRUE(leaves);
    EXPECT_GT(leaves->get<ParticleSystem>()->count(), 20);
    EXPECT_LT((leaves->worldPosition() - Camera::main()->object()->worldPosition()).length(), 0.01f);
    ParticleFallingManager::Inst()->psStop(ParticleFallingManager::psType::psFallenLeaf);
    run(12);
    EXPECT_EQ(leaves->get<ParticleSystem>()->count(), 0);
}

TEST_F(LightingSwitcherTest, AppliesALightingSet)
{
    // Tags and materials are paired by index, so models tagged LS_Mtrl_01 get red.json. Two
    // entries name "Wall", but the scene has one: the first entry must apply, and its index 1
    // selects blue.png.
    files["set/mapconfig.json"] = R"({
        "linearFog": {"enable": true, "color": {"r": 0.5, "g": 0.25, "b": 0, "a": 1}, "start": 3, "end": 9},
        "dirLight": {"localEuler": {"x": 30, "y": 90, "z": 0}, "color": {"r": 1, "g": 0.5, "b": 0, "a": 1}, "intensity": 2},
        "mainCamBGColor": {"r": 0, "g": 0, "b": 1, "a": 1}, "ambientLight": {"sky": "#0000FF", "ground": "#FF0000"},
        "lightmapObj": [{"name": "Wall", "lightmapIndex": 1, "lightmapScaleOffset": {"x": 0.5, "y": 0.25, "z": 0.1, "w": 0.2}},
                        {"name": "Wall", "lightmapIndex": 0}],
        "lightmaps": ["dark.png", "blue.png"], "materials": ["red.json", "blue.json"], "tags": ["LS_Mtrl_01"]})";
    files["set/red.json"] = R"({"tint": "#FF0000"})";
    TemporaryFolder folder;
    // From the highest byte down, a pixel holds alpha, blue, green and red, so 0xFFFF0000 is an
    // opaque blue.
    for (const auto& [name, color] : {std::pair("dark.png", 0xFF000000), {"blue.png", 0xFFFF0000}}) {
        Picture picture(1, 1);
        picture.pixels().front() = color;
        picture.savePng(folder.path / name);
        files[std::string("set/") + name] = readFile(folder.path / name);
    }

    const auto camera = GameObject::create("camera")->add<Camera>();
    camera->isMain = true;
    const auto sun = GameObject::create("sun")->add<Light>(), lamp = GameObject::create("lamp")->add<Light>();
    lamp->layers = 1 << 8; // lights models in windows
    const auto wall = model("Wall", TagManager::LightmapObject), lantern = model("Lantern", TagManager::LS_Mtrl_01);
    // The lightmap's colour is checked in the vertices, so the wall needs a mesh.
    wall->mesh = boxMesh({1, 1, 1}, Color());
    switchLight();
    EXPECT_EQ(camera->background, (Color{0, 0, 1, 1}));
    EXPECT_EQ(sun->intensity, 2);
    EXPECT_EQ(lamp->intensity, 1);
    // A pitch of 30 and a yaw of 90 degrees turn the forward vector to x = cos(30°) · sin(90°) =
    // 0.87.
    EXPECT_NEAR((sun->object()->worldRotation() * Vec3(0, 0, 1)).x, 0.87f, 0.01f);
    EXPECT_EQ(Atmosphere::current().fogEnd, 9);
    EXPECT_EQ(Atmosphere::current().sky, (Color{0, 0, 1, 1}));
    EXPECT_EQ(Atmosphere::current().ground, (Color{1, 0, 0, 1}));
    EXPECT_EQ(Atmosphere::current().fog, (Color{0.5f, 0.25f, 0, 1}));
    EXPECT_EQ(lantern->look.tint, (Color{1, 0, 0, 1}));
    EXPECT_EQ(wall->mesh->vertices.front().color, (std::array<uint8_t, 4>{0, 0, 255, 255}));

    // With two suns, neither is changed.
    GameObject::create("moon")->add<Light>();
    // Both values are reset, so that a second application of the set would show in each of them.
    sun->intensity = 1;
    camera->background = {};
    switchLight();
    EXPECT_EQ(sun->intensity, 1);
    EXPECT_EQ(camera->background, (Color{0, 0, 1, 1}));
}
