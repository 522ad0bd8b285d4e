/*
 * Describes seven outdoor valleys that share one landscape and differ in light, colours, plants
 * and objects. Each valley has a function that fills a Valley, and the local sceneOf adds what
 * they have in common: bridge, road marks, scattered plants, terrain and camera views. It then
 * hands the result to the general sceneOf for dungeon styles. The places at the top tie everything
 * together, because roads, level areas and rings of objects all refer to them, while some
 * coordinates further down repeat them as plain numbers.
 */
#include "models/DungeonScenes.h"

// Valleys of 200 × 200 m for raids. A road leads from the south over a bridge to the boss in the north; the first fight is in a
// clearing beside the road.

namespace
{
// The point (100, 90) is where the river crosses. The bridge and the river's points repeat it, so
// all three have to move together. The last point is the lair, and (88, 45) is the fork where the
// side road begins.
const std::vector<Vec2> mainRoad{{100, 0}, {100, 20}, {88, 45}, {98, 68}, {100, 90}, {102, 112}, {92, 132}, {80, 155}};
const std::vector<Vec2> sideRoad{{88, 45}, {70, 60}};
constexpr Vec2 glade{95.5f, 40}, clearing{70, 60}, lair{80, 155};

// Adds to the general style what only the valleys need. These fields mean nothing to the general
// sceneOf, so the local one has to turn them into objects, scatter and terrain first.
struct Valley : DungeonStyle
{
    std::string marks; // objects beside the road
    std::vector<std::string> trees;
    std::vector<std::string> bushes; // without a collision mesh, also in combat areas
    std::string grass = "Grass";
    bool hasGlade = false; // whether objects at the glade are seen from the entrance, without trees in between
};

// Takes the valley by value, because it completes the lists of its own copy before passing it on.
DungeonScene sceneOf(Valley valley)
{
    const std::vector<Vec2> approach(mainRoad.begin(), mainRoad.end() - 1); // without the combat area of the boss
    // The objects of the valley itself are already in the list at this point; the bridge and the
    // road marks follow them.
    valley.things.add("Bridge", {100, 90}, 3, 1.6f).beside(approach, valley.marks, 12, 3.4f);
    // Sets the bridge to a fixed height of 0, which is 0.6 m above the water level given below.
    // The bridge is found by its model, so a second one in a valley would get the same height.
    for (Json& thing : valley.things.rows)
        if (thing["model"] == "Bridge") thing["height"] = 0;
    // Trees are scattered in two passes with different settings. This replaces any scatter that a
    // valley's function might have set.
    valley.scatter = {scattered(valley.trees, 420, 0.8f, 14, 3.6f, {0.9f, 1.5f}, -1, 26),
                      scattered(valley.trees, 130, 0.8f, 30, 5, {0.9f, 1.5f}),
                      scattered({"Rock", "Boulder", "Stones"}, 90, 0.3f, 30, 3, {0.7f, 1.7f}),
                      scattered(valley.bushes, 160, 0.7f, 9, 2, {0.7f, 1.3f}, 0),
                      scattered({valley.grass}, 1300, 0.5f, 9, 0.5f, {0.9f, 1.7f}, 2, 20)};
    // `z` is the second coordinate on the ground, stored as y in a Vec2; `height` is the level of
    // the area.
    const auto flat = [](float x, float z, float radius, float height) {
        return Json{{"at", {rounded(x), rounded(z)}}, {"radius", rounded(radius)}, {"height", rounded(height)}};
    };
    const auto road = [](const Json& width, const std::vector<Vec2>& points) {
        // The points start as an explicit array, and each one is appended as a pair of numbers, so
        // the road keeps the order in which it is travelled.
        Json row{{"width", width}, {"points", Json::array()}};
        for (const Vec2 point : points) row["points"].push_back({rounded(point.x), rounded(point.y)});
        return row;
    };
    // The level areas have to be larger than the rings of objects around them. Rings at the
    // clearing have a radius of 13.5 within 15, and those at the lair reach at most 17.5 within
    // 19.
    Json flats{flat(100, 20, 9, 1), flat(clearing.x, clearing.y, 15, 2), flat(lair.x, lair.y, 19, 2.4f)};
    // This area lies about 5.2 m from the glade's centre, towards the entrance. Its radius of 13
    // still covers the widest ring there: 5.2 + 7.5 = 12.7.
    if (valley.hasGlade) flats.push_back(flat(94, 35, 13, 1.2f));
    // The river runs from one edge of the zone to the other (x = 0 to 200) and cuts the valley in
    // two, so the main road needs the bridge to reach the lair.
    const Json terrain{
        {"size", 200},
        {"water", -0.6},
        {"hills", {{"height", 5}, {"width", 40}}},
        {"rim", {{"height", 25}, {"width", 26}}},
        {"flats", flats},
        {"rivers",
         {{{"width", 9}, {"depth", 2.7}, {"points", {{0, 112}, {50, 104}, {100, 90}, {150, 76}, {200, 82}}}}}},
        {"roads", {road(4, mainRoad), road(3, sideRoad)}}};
    // Four camera views, each from one point to another, in the order of the route: from the
    // entrance to the glade, from the fork to the clearing, over the bridge, and to the lair. They
    // are plain numbers and don't follow changes to the roads.
    return sceneOf(valley, terrain, Json::object(),
                   {{{{100, 6, 14}, {94, 3, 40}}},
                    {{{88, 6, 44}, {68, 2, 62}}},
                    {{{98, 7, 72}, {100, 2, 100}}},
                    {{{94, 6, 132}, {80, 3, 158}}}});
}

// Dry valley with mud at the glade, the clearing and the lair.
Valley boarWallow()
{
    // The inner braces fill the DungeonStyle part. The valley's own fields keep their defaults
    // here and are assigned afterwards. The other valleys are built in the same way.
    Valley valley{{.scene = "BoarWallow",
                   .seed = 112,
                   .light = {.sky = hex(0xA0A090),
                             .ground = hex(0x6A5A3C),
                             .sun = hex(0xFFD890),
                             .brightness = 0.95f,
                             .fog = hex(0xE0C090),
                             .fogStart = 30,
                             .fogEnd = 170,
                             .zenith = hex(0x98A8B8),
                             .hills = hex(0xBCA078),
                             .pitch = 36,
                             .yaw = 215},
                   .colors = {{"grass", "#98904C"},
                              {"meadow", "#AC8A4C"},
                              {"road", "#7E5C40"},
                              {"shore", "#8A6E4C"},
                              {"rock", "#84705E"},
                              {"water", "#5C7C7C"}}}};
    valley.marks = "Stones", valley.trees = {"Maple", "Pine", "Maple"}, valley.bushes = {"BushRed", "Bush"},
    valley.grass = "GrassDry";
    // The first two patches belong to the clearing, the other three to the lair. The rotation
    // comes from x, which gives different angles: 66 * 30 = 1980 is 180 degrees, and 75 * 30 =
    // 2250 is 90.
    for (const Vec2 at : {Vec2{66, 57}, {75, 64}, {76, 150}, {86, 158}, {80, 163}})
        valley.things.add("Mud", at, at.x * 30, 1.3f);
    // Without this, the ground under the objects at the glade would not be levelled.
    valley.hasGlade = true;
    // The ring around the lair covers 200 of 360 degrees. The main road ends at the lair's centre,
    // so a closed ring would stand across it.
    valley.things.add("Mud", glade, 20, 1.6f)
        .ring({"Ribs", "FallenTrunk"}, glade, 7.5f, 4, -10, 130)
        .ring({"FallenTrunk", "Ribs"}, clearing, 13.5f, 4, 180, 330, 1.1f)
        .ring({"FallenTrunk", "Ribs", "Mud"}, lair, 17, 7, -100, 100, 1.3f);
    return valley;
}

// Green, misty valley with a camp at the glade: benches at 4 m and banners at 6.5 m share an arc
// around the campfire, so each circle stands behind the other.
Valley bambooCouncil()
{
    Valley valley{{.scene = "BambooCouncil",
                   .seed = 115,
                   .light = {.sky = hex(0x90AC94),
                             .ground = hex(0x4E644C),
                             .sun = hex(0xE8F4B0),
                             .brightness = 0.85f,
                             .fog = hex(0xB8D4B0),
                             .fogStart = 18,
                             .fogEnd = 130,
                             .zenith = hex(0x98BCB0),
                             .hills = hex(0xA4C4A8),
                             .pitch = 40,
                             .yaw = 205},
                   .colors = {{"grass", "#5E7A50"},
                              {"meadow", "#72845A"},
                              {"road", "#A0946E"},
                              {"shore", "#A9A688"},
                              {"rock", "#7F8A84"},
                              {"water", "#5D8A84"}}}};
    valley.marks = "Lantern", valley.trees = {"Bamboo", "Bamboo", "BambooThin"},
    valley.bushes = {"Fern", "Fern", "Bush"};
    valley.hasGlade = true;
    // The pagoda stands about 18 m from the lair's centre, behind the ring at 16.5 m but still on
    // the level area of 19 m. It is turned by 180 degrees, towards the valley.
    valley.things.add("Campfire", glade)
        .ring({"Bench"}, glade, 4, 6, -30, 210, 1.3f)
        .ring({"Banner"}, glade, 6.5f, 7, -30, 210, 1.3f)
        .ring({"Lantern", "Bench"}, clearing, 13.5f, 6, 160, 350, 1.3f)
        .ring({"Scroll", "Statue", "Bench"}, lair, 16.5f, 9, -105, 105, 1.3f)
        .add("Pagoda", {78, 173}, 180);
    return valley;
}

// Bluish, dim valley. It has no objects at the glade and therefore leaves `hasGlade` off; the
// valleys below do the same.
Valley wolvesRidge()
{
    Valley valley{{.scene = "WolvesRidge",
                   .seed = 118,
                   .light = {.sky = hex(0x7480B4),
                             .ground = hex(0x444C70),
                             .sun = hex(0xC4D0FF),
                             .brightness = 0.7f,
                             .fog = hex(0x46527E),
                             .fogStart = 26,
                             .fogEnd = 150,
                             .zenith = hex(0x222A54),
                             .hills = hex(0x343E68),
                             .pitch = 38,
                             .yaw = 175},
                   .colors = {{"grass", "#6A7A74"},
                              {"meadow", "#7C8486"},
                              {"road", "#9A9AA0"},
                              {"shore", "#8C9098"},
                              {"rock", "#70748A"},
                              {"water", "#4A6894"}}}};
    valley.marks = "Boulder", valley.trees = {"PineTall", "Pine"}, valley.bushes = {"Fern", "Stones"};
    // Only the clearing and the lair get rings. Their arcs of 170 and 210 degrees leave the rest
    // of each circle open.
    valley.things.ring({"StoneFinger", "Ribs"}, clearing, 13.5f, 5, 170, 340, 0.8f)
        .ring({"Boulder", "StoneFinger", "Ribs"}, lair, 17, 9, -105, 105, 1.1f, 0.3f);
    return valley;
}

// Reddish valley with mine tracks. The scene's name differs from the function's name, and it is
// the one that goes into the result.
Valley ratHills()
{
    Valley valley{{.scene = "IrontoothHills",
                   .seed = 121,
                   .light = {.sky = hex(0xA094A0),
                             .ground = hex(0x6C5044),
                             .sun = hex(0xFFC0A0),
                             .brightness = 0.9f,
                             .fog = hex(0xC89C8C),
                             .fogStart = 28,
                             .fogEnd = 160,
                             .zenith = hex(0x8888A8),
                             .hills = hex(0xA88078),
                             .pitch = 32,
                             .yaw = 235},
                   .colors = {{"grass", "#9C7C5C"},
                              {"meadow", "#8C6C54"},
                              {"road", "#A87C5C"},
                              {"shore", "#94785C"},
                              {"rock", "#7A5C50"},
                              {"water", "#5A8478"}}}};
    valley.marks = "Torch", valley.trees = {"CharredTree", "Pine"}, valley.bushes = {"Stones", "BushRed"},
    valley.grass = "GrassDry";
    // The track leaves the main road at its last bend before the lair, (92, 132), crosses the
    // lair's centre and ends 1 m before the mine frame at (78, 169). These points are literals, so
    // a moved lair needs new ones.
    valley.things.along({{92, 132}, {86, 144}, {80, 155}, {78, 168}}, "Rails")
        .along(sideRoad, "Rails")
        .add("MineFrame", {78, 169}, 5, 1.5f)
        .add("MineCart", {73, 152}, 50, 1.3f)
        .add("MineCart", {88, 151}, 110, 1.3f)
        .add("MineCart", {65, 64}, 60, 1.3f)
        .ring({"Ore", "Crates", "Ore"}, clearing, 13.5f, 5, 170, 340, 1.4f)
        .ring({"Ore", "Nuggets", "Crates"}, lair, 17, 9, -105, 105, 1.6f, 0.4f);
    return valley;
}

// Grey valley with the nearest fog of all: it starts at 16 and ends at 120.
Valley charcoalKilns()
{
    Valley valley{{.scene = "CharcoalKilns",
                   .seed = 124,
                   .light = {.sky = hex(0x948C90),
                             .ground = hex(0x5C4640),
                             .sun = hex(0xFFB888),
                             .brightness = 0.75f,
                             .fog = hex(0x7C6A66),
                             .fogStart = 16,
                             .fogEnd = 120,
                             .zenith = hex(0x6C6468),
                             .hills = hex(0x6C5C5C),
                             .pitch = 42,
                             .yaw = 195},
                   .colors = {{"grass", "#5E5854"},
                              {"meadow", "#6C6460"},
                              {"road", "#4A4446"},
                              {"shore", "#5C5654"},
                              {"rock", "#5A5052"},
                              {"water", "#4C6C7C"}}}};
    valley.marks = "Torch", valley.trees = {"CharredTree", "CharredTree", "Pine"}, valley.bushes = {"Stones"},
    valley.grass = "GrassDry";
    // The ring at the lair is the widest of all valleys. At 17.5 m it leaves 1.5 m to the edge of
    // the level area, so larger objects or a larger radius would reach the slope.
    valley.things.ring({"Kiln", "FallenTrunk"}, clearing, 13.5f, 5, 170, 340)
        .ring({"Kiln", "FallenTrunk"}, lair, 17.5f, 7, -100, 100, 1.2f, 0.3f);
    return valley;
}

// Bright, dry valley with the farthest fog, which ends at 190. Stone fingers are the only model in
// both of its rings.
Valley nineFingers()
{
    Valley valley{{.scene = "NineFingers",
                   .seed = 127,
                   .light = {.sky = hex(0xA49CB8),
                             .ground = hex(0x78664C),
                             .sun = hex(0xFFE0B0),
                             .brightness = 1,
                             .fog = hex(0xE8CCA8),
                             .fogStart = 36,
                             .fogEnd = 190,
                             .zenith = hex(0x7C9CD0),
                             .hills = hex(0xC4A490),
                             .pitch = 40,
                             .yaw = 225},
                   .colors = {{"grass", "#988C5C"},
                              {"meadow", "#AC9468"},
                              {"road", "#BC9C70"},
                              {"shore", "#B49C74"},
                              {"rock", "#AC9880"},
                              {"water", "#58909C"}}}};
    valley.marks = "Banner", valley.trees = {"Pine", "Willow"}, valley.bushes = {"Bush", "Stones"},
    valley.grass = "GrassDry";
    valley.things.ring({"StoneFinger"}, lair, 17, 9, -105, 105, 1.3f, 0.4f)
        .ring({"StoneFinger"}, clearing, 13.5f, 9, 175, 455, 0.9f, 0.3f)
        .add("Campfire", {64, 66});
    return valley;
}

// Snowy valley. Snow banks serve as road marks, as bushes and in the rings; as bushes they fall
// under the rule that such models have no collision mesh.
Valley frostDen()
{
    Valley valley{{.scene = "FrostDen",
                   .seed = 130,
                   .light = {.sky = hex(0xA4B8D8),
                             .ground = hex(0x8498B4),
                             .sun = hex(0xFFF4E4),
                             .brightness = 0.75f,
                             .fog = hex(0xC8DCF0),
                             .fogStart = 24,
                             .fogEnd = 150,
                             .zenith = hex(0x7CA4DC),
                             .hills = hex(0xB4CCE4),
                             .pitch = 32,
                             .yaw = 210},
                   .colors = {{"grass", "#B0BED0"},
                              {"meadow", "#A4B2C6"},
                              {"road", "#94A2B8"},
                              {"shore", "#A4B4C8"},
                              {"rock", "#8C9CB4"},
                              {"water", "#7CB0D0"}}}};
    valley.marks = "SnowBank", valley.trees = {"SnowPine"}, valley.bushes = {"SnowBank"}, valley.grass = "GrassDry";
    // Crystals and snow banks are enlarged to 1.5 at the clearing and 1.8 at the lair, the largest
    // scale in any valley's rings.
    valley.things.ring({"SnowBank", "Crystals"}, clearing, 13.5f, 6, 170, 340, 1.5f)
        .ring({"Crystals", "SnowBank", "Ribs"}, lair, 17, 9, -105, 105, 1.8f, 0.5f);
    return valley;
}
} // namespace

// Builds the scenes in the order of the list below. A new valley needs its own function and an
// entry there; roads, river and views come from sceneOf.
std::vector<DungeonScene> valleyScenes()
{
    std::vector<DungeonScene> scenes;
    for (const Valley& valley :
         {boarWallow(), bambooCouncil(), wolvesRidge(), ratHills(), charcoalKilns(), nineFingers(), frostDen()})
        scenes.push_back(sceneOf(valley));
    return scenes;
}
