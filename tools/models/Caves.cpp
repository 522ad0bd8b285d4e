/*
 * Builds six cave dungeons that share one layout and differ in style, water and objects. A
 * function for each dungeon fills a `Cave` with light, colours and scattered models, then adds
 * things along the shared road and around the shared chambers. `sceneOf` reads the finished `Cave`
 * and writes terrain with flat areas, roads, optional water and two gates. Water, niches, pools,
 * wall height and gate model therefore have to be set before that call, which `caveScenes` makes
 * last.
 */
#include "models/DungeonScenes.h"

// Caves of 100 × 200 m: three chambers, one behind the other, with a gate between two waves of monsters each.

namespace
{
// The second number of a `Vec2` becomes `z` in the `Vec3` positions further down. The constants
// below repeat four points of this road, so the road and the chambers have to be moved together.
const std::vector<Vec2> mainRoad{{50, 20}, {44, 40}, {54, 56}, {50, 72}, {46, 100}, {50, 130}, {50, 170}};
constexpr Vec2 entry{50, 20}, firstChamber{50, 72}, middleChamber{50, 130}, lastChamber{50, 170};

// The inner braces of `Cave cave{{...}}` fill the members of `DungeonStyle`. The members below
// keep their defaults there and are assigned afterwards, where a cave differs.
struct Cave : DungeonStyle
{
    float rock = 6.5f;             // height of the walls
    std::string gate = "Palisade"; // section of 3.2 m
    // Being set at all, whatever the value, switches `sceneOf` from level floors at 0 to its list
    // of flooded heights.
    std::optional<float> water;    // height of the water surface; the chambers are then below it
    std::vector<Vec2> niches;      // small recesses beside the chambers
    std::vector<Vec2> pools;       // recesses with water that is too deep to walk in
};

/// Returns a gate that blocks the way until the next wave of monsters.
Json gateAt(const std::string& mesh, Vec3 at, float turn)
{
    // `x` is an offset along the gate, not a place in the cave; place and turn are written once,
    // for the whole gate. Sections of 3.2 m centred at -3.2, 0 and 3.2 join without gaps and reach
    // from -4.8 to 4.8, inside the collider's width of 10.
    const auto part = [&](float x) {
        return Json{{"type", "Model"}, {"mesh", "Models/Things.glb#" + mesh}, {"position", {rounded(x), 0, 0}}};
    };
    return {{"position", {rounded(at.x), rounded(at.y), rounded(at.z)}},
            {"rotation", {0, rounded(turn), 0}},
            {"components",
             {{"BoxCollider", {{"center", {0, 2, 0}}, {"size", {10, 4, 0.6}}}},
              {"NavObstacle", {{"center", {0, 1, 0}}, {"size", {10, 3, 1}}}}}},
            {"children", {{"Left", part(-3.2f)}, {"Middle", part(0)}, {"Right", part(3.2f)}}}};
}

// Turns the settings of a cave into terrain and hands both to the overload of `sceneOf` with four
// arguments. Chambers, roads and gate positions are fixed here and are the same for each cave.
DungeonScene sceneOf(const Cave& cave)
{
    const bool isFlooded = cave.water.has_value();
    // The third argument counts only in a flooded cave: `flat(entry, 9, 0.8)` gets the height 0.8
    // there, but 0 in a dry one.
    const auto flat = [&](Vec2 at, float radius, double flooded) {
        return Json{{"at", {rounded(at.x), rounded(at.y)}},
                    {"radius", rounded(radius)},
                    {"height", isFlooded ? Json(flooded) : Json(0)}};
    };
    // The areas at {16, 84}, {86, 96} and {27, 25.5} are the ends of the three side roads below.
    // Moving one means moving the last point of its road too, or the road would miss the area.
    Json flats{flat(entry, 9, 0.8),         flat(firstChamber, 10, -0.05),  flat({16, 84}, 8, 0.5),
               flat({86, 96}, 9, 0.1),      flat(middleChamber, 15, -0.05), flat(lastChamber, 16, -0.05),
               flat({27, 25.5f}, 11, -0.05)};
    for (const Vec2 niche : cave.niches) flats.push_back(flat(niche, 5, 0.3));
    for (const Vec2 pool : cave.pools) flats.push_back(flat(pool, 4, -1));
    // The entry lies at 0.8 and the chambers at -0.05. These areas give the road between them the
    // depth of the chambers; without them the hills would decide how deep the water is there.
    if (isFlooded) // the way from the entrance, within the width of the road
        for (const Vec2 at : {Vec2{46.5f, 33}, {45, 38}, {45.5f, 43}, {49, 49}, {53, 55}})
            flats.push_back(flat(at, 2.5f, -0.05));
    const auto road = [](int width, const std::vector<Vec2>& points) {
        Json row{{"width", width}, {"points", Json::array()}};
        for (const Vec2 point : points) row["points"].push_back({rounded(point.x), rounded(point.y)});
        return row;
    };
    Json terrain{{"size", 200},
                 {"indoors", true},
                 {"hills", {{"height", 0.3}, {"width", 14}}},
                 {"rim", {{"height", rounded(cave.rock)}, {"width", 30}}},
                 {"flats", flats},
                 {"roads",
                  {road(6, mainRoad), road(5, {{50, 72}, {32, 76}, {16, 84}}),
                   road(5, {{50, 130}, {72, 116}, {86, 96}}), road(5, {{50, 20}, {27, 25.5f}})}}};
    // The key is left out in a dry cave. Writing 0 instead would put a water surface at the very
    // height of the dry floors.
    if (isFlooded) terrain["water"] = rounded(*cave.water, 100);
    // The gates stand across the main road, at z = 95 between the first and the middle chamber and
    // at z = 147 between the middle and the last. The first is shifted to x = 46.6 and turned by
    // -6, because the road runs aside there, from {50, 72} to {46, 100}.
    return sceneOf(
        cave, terrain,
        {{"Collider_1", gateAt(cave.gate, {46.6f, 0, 95}, -6)}, {"Collider_2", gateAt(cave.gate, {50, 0, 147}, 0)}},
        {{{{51, 1.9f, 146}, {50, 1.6f, 176}}},   {{{50.5f, 2.6f, 164}, {42, 1.4f, 182}}},
         {{{53, 3, 170}, {36, 1.6f, 170}}},      {{{51, 2.6f, 162}, {50, 1.6f, 140}}},
         {{{49, 1.9f, 149}, {51, 1.4f, 126}}},   {{{50, 2.8f, 130}, {47, 1.4f, 104}}},
         {{{46.6f, 2.4f, 110}, {47, 1.4f, 92}}}, {{{48, 1.9f, 91}, {49, 1.4f, 78}}},
         {{{49, 2.6f, 76}, {52, 1.5f, 56}}},     {{{53.2f, 2.2f, 61}, {49, 1.6f, 44}}},
         {{{52.9f, 1.9f, 53}, {47, 1.6f, 38}}},  {{{47, 2.2f, 44}, {47, 1.6f, 30}}},
         {{{47, 1.8f, 33}, {48, 1.6f, 20}}},     {{{48, 2.6f, 24}, {56, 1.6f, 12}}},
         {{{51, 2.8f, 18}, {60, 1.6f, 24}}},     {{{47.4f, 1.9f, 31}, {44, 1.6f, 46}}},
         {{{47, 2.2f, 44}, {52, 1.6f, 56}}},     {{{51, 1.9f, 51}, {53, 1.6f, 64}}},
         {{{53, 2.2f, 60}, {48, 1.6f, 76}}},     {{{49, 2.6f, 70}, {24, 1.2f, 82}}},
         {{{48, 1.9f, 89}, {47, 1.4f, 110}}},    {{{46.6f, 2.4f, 109}, {49, 1.4f, 126}}},
         {{{49, 2.8f, 122}, {68, 1.4f, 122}}},   {{{50, 2.6f, 134}, {52, 1.5f, 156}}}});
}

/// Places lamps along the walls of the whole cave.
void light(ThingList& things, const std::string& lamp, float scale = 1)
{
    // These places are tied to the shared layout. {38, 122}, for example, is 12 across and 8 back
    // from the middle chamber at {50, 130}, so about 14.4 from its centre and just inside its
    // radius of 15. Moved chambers need new places here.
    for (const Vec2 at : {Vec2{44, 22},
                          {56, 22},
                          {20, 18},
                          {20, 33},
                          {35, 32},
                          {42.5f, 40},
                          {56, 56},
                          {43, 68},
                          {57, 78},
                          {43, 100},
                          {38, 122},
                          {62, 122},
                          {38, 139},
                          {62, 139},
                          {38, 162},
                          {62, 162},
                          {14, 79},
                          {90, 91}})
        things.add(lamp, at, 0, scale);
}

/// Places objects along the walls of the chambers, beside the ways.
void furnish(ThingList& things, const std::vector<std::string>& models, float scale = 1, float uneven = 0.3f)
{
    // The radii stay below those of the flat areas in `sceneOf`, with 8.6 of 10, 13.4 of 15 and
    // 14.2 of 16, so the objects stand on level ground near the edge.
    things.ring(models, firstChamber, 8.6f, 3, 50, 140, scale, uneven)
        .ring(models, middleChamber, 13.4f, 4, 200, 320, scale, uneven)
        .ring(models, middleChamber, 13.4f, 2, 55, 85, scale, uneven)
        .ring(models, lastChamber, 14.2f, 7, -120, 120, scale, uneven);
}

Json rubble(const std::vector<std::string>& large, const std::vector<std::string>& small)
{
    // The stones in the middle are the same for each caller; only the large and the small models
    // can be chosen. A cave without loose stones has to write its own list, as `bronzeVault` does.
    return {scattered(large, 120, 0, 3, 3.4f, {0.7f, 1.5f}), scattered({"Stones"}, 90, 0, 3, 1.5f, {0.6f, 1.3f}, 1),
            scattered(small, 170, 0, 3, 0.8f, {0.6f, 1.2f}, 2, 14)};
}

Cave goldMine()
{
    Cave cave{{.scene = "CopperMine",
               .seed = 31,
               .light = {.sky = hex(0x8E7C78),
                         .ground = hex(0x6A4A38),
                         .sun = hex(0xFFC890),
                         .brightness = 0.55f,
                         .fog = hex(0x2A1C15),
                         .fogStart = 24,
                         .fogEnd = 110,
                         .shadow = 0.45f,
                         .pitch = 62,
                         .yaw = 30},
               .colors = {{"grass", "#7C5A46"}, {"meadow", "#6E4F3E"}, {"road", "#8A664A"}, {"rock", "#6A4E42"}},
               .pattern = "Cracks",
               .scatter = rubble({"Ore", "Stalagmite", "Rock"}, {"GrassDry"})}};
    cave.niches = {{42, 48}};
    cave.things.along(mainRoad, "Rails")
        .add("Hoist", {42, 48}, 150, 1.2f)
        .add("Hoist", {43.5f, 26.5f}, 140)
        .add("MineCart", {55, 74}, 60)
        .add("MineCart", {59, 125}, 20)
        .add("MineCart", {39, 128}, 100);
    // Only the first item names its type; the others are plain braces that take it over, so
    // `-15.0f` has to stay a float. The turns roughly follow the road: from {50, 72} to {46, 100}
    // it goes 4 aside over 28 ahead, about -8 degrees, which is the turn of the frame at {47, 90}.
    for (const auto& [at, turn] : {std::pair(Vec2{46, 32}, -15.0f), {{52, 52}, 25}, {{47, 90}, -8}, {{50, 150}, 0}})
        cave.things.add("MineFrame", at, turn);
    light(cave.things, "Torch");
    furnish(cave.things, {"Ore", "Coins", "Crates"}, 1.2f);
    cave.things.add("Coins", {50, 183}, 0, 2)
        .add("Campfire", {16, 84})
        .add("Crates", {12, 88}, 40)
        .add("Barrel", {20, 89});
    return cave;
}

Cave floodedShaft()
{
    Cave cave{{.scene = "FloodedShaft",
               .seed = 31,
               .light = {.sky = hex(0x7E949E),
                         .ground = hex(0x4A5A5C),
                         .sun = hex(0xC8D8D0),
                         .brightness = 0.5f,
                         .fog = hex(0x14262C),
                         .fogStart = 24,
                         .fogEnd = 100,
                         .shadow = 0.45f,
                         .pitch = 62,
                         .yaw = 30},
               .colors = {{"grass", "#6A6860"},
                          {"meadow", "#5E5C58"},
                          {"road", "#7A6E5E"},
                          {"rock", "#545A5C"},
                          {"shore", "#4C5654"},
                          {"water", "#1F7F98"}},
               .pattern = "Cracks",
               .scatter = rubble({"Stalagmite", "Rock", "Rock"}, {"Reed"})}};
    // Decides which areas are wet. Of the heights in `sceneOf`, the entry at 0.8 and the side
    // chamber {16, 84} at 0.5 rise above this surface, while {86, 96} at 0.1 and the main chambers
    // at -0.05 lie below it.
    cave.water = 0.42f;
    cave.pools = {{42, 48}};
    cave.things.along(mainRoad, "Rails")
        .add("Boat", {42.5f, 47}, 60)
        .add("Boat", {39.5f, 136}, 35)
        .add("Boat", {43.5f, 66.5f}, 115)
        .add("Boat", {61, 166}, 200);
    // Has to run after the last boat is added, because it changes rows that are already in the
    // list. The height sets the boats 0.06 below the water surface and is not derived from
    // `cave.water`, so both have to change together.
    for (Json& boat : cave.things.rows)
        if (boat["model"] == "Boat") boat["height"] = 0.36;
    // These are the same four frames as in `goldMine`. A new course of the road needs both lists
    // changed.
    for (const auto& [at, turn] : {std::pair(Vec2{46, 32}, -15.0f), {{52, 52}, 25}, {{47, 90}, -8}, {{50, 150}, 0}})
        cave.things.add("MineFrame", at, turn);
    light(cave.things, "Torch");
    furnish(cave.things, {"Barrel", "Stalagmite", "Crates"});
    return cave;
}

Cave moonGrotto()
{
    Cave cave{{.scene = "MoonGrotto",
               .seed = 57,
               .light = {.sky = hex(0x8894C8),
                         .ground = hex(0x4C5684),
                         .sun = hex(0xC0D4FF),
                         .brightness = 0.55f,
                         .fog = hex(0x1E2850),
                         .fogStart = 24,
                         .fogEnd = 110,
                         .shadow = 0.4f,
                         .pitch = 70,
                         .yaw = 20},
               .colors = {{"grass", "#545C80"}, {"meadow", "#4C5478"}, {"road", "#666E90"}, {"rock", "#4C5480"}},
               .pattern = "Cracks",
               .scatter = rubble({"Crystals", "Stalagmite", "Stalagmite"}, {"FlowersBlue"})}};
    cave.rock = 8;
    // A niche has to overlap its chamber to be open to it. {33, 124} is 17 across and 6 back from
    // {50, 130}, so about 18 from the centre, which is less than the two radii of 15 and 5
    // together.
    cave.niches = {{33, 124}, {67, 136}, {33, 176}, {67, 176}};
    cave.things.along(mainRoad, "SteppingStones");
    light(cave.things, "Mushrooms", 1.3f);
    furnish(cave.things, {"Crystals", "Mushrooms"}, 2);
    cave.things.add("Crystals", {50, 183.5f}, 0, 4);
    return cave;
}

Cave bronzeVault()
{
    Cave cave{{.scene = "BronzeVault",
               .seed = 64,
               .light = {.sky = hex(0x8CA094),
                         .ground = hex(0x64603C),
                         .sun = hex(0xF0D080),
                         .brightness = 0.55f,
                         .fog = hex(0x18281F),
                         .fogStart = 26,
                         .fogEnd = 120,
                         .shadow = 0.45f,
                         .pitch = 62,
                         .yaw = 330},
               .colors = {{"grass", "#5E6454"}, {"meadow", "#5E6454"}, {"road", "#6A6C5C"}, {"rock", "#48564C"}},
               .pattern = "Tiles",
               .scatter = {scattered({"Coins"}, 26, 0, 3, 5, {0.5f, 0.9f}),
                           scattered({"Nuggets"}, 60, 0, 3, 2, {0.8f, 1.4f}, 1)}}};
    cave.rock = 7.5f;
    cave.gate = "BronzeBars";
    cave.things.along(mainRoad, "Inlay");
    light(cave.things, "Brazier", 0.9f);
    furnish(cave.things, {"BronzePillar", "Coins"}, 1.1f, 0);
    cave.things.add("Coins", {50, 183}, 0, 2.4f).both("JadeStatue", 50, 7, 182, 170, 1.3f);
    return cave;
}

Cave sunlitCave()
{
    // With a brightness of 0.95 against at most 0.55 elsewhere, this is the one cave that places
    // no lamps through `light`.
    Cave cave{{.scene = "SunlitCave",
               .seed = 78,
               .light = {.sky = hex(0xB4A898),
                         .ground = hex(0x8E7448),
                         .sun = hex(0xFFE4A8),
                         .brightness = 0.95f,
                         .fog = hex(0x6A5234),
                         .fogStart = 26,
                         .fogEnd = 120,
                         .shadow = 0.5f,
                         .pitch = 56,
                         .yaw = 60},
               .colors = {{"grass", "#7C8C48"}, {"meadow", "#AC8A58"}, {"road", "#B89666"}, {"rock", "#A07C54"}},
               .pattern = "Cracks",
               .scatter = {scattered({"Rock", "Boulder", "Bush"}, 90, 0, 3, 3.6f, {0.7f, 1.3f}),
                           scattered({"Fern", "Flowers", "FlowersPink"}, 420, 0, 3, 0.8f, {1, 1.8f}, 1, 12),
                           scattered({"Grass"}, 900, 0, 3, 0.4f, {0.8f, 1.6f}, 2, 16)}}};
    cave.rock = 5.5f;
    cave.niches = {{33, 136}, {67, 124}, {33, 166}, {67, 178}};
    cave.things.along(mainRoad, "SteppingStones");
    furnish(cave.things, {"Bush", "Cherry", "Fern"}, 1.2f);
    cave.things.add("Willow", {50, 183}, 0, 1.3f);
    return cave;
}

Cave walledGallery()
{
    Cave cave{{.scene = "WalledGallery",
               .seed = 83,
               .light = {.sky = hex(0x9A8890),
                         .ground = hex(0x6A4C48),
                         .sun = hex(0xE8B8A0),
                         .brightness = 0.5f,
                         .fog = hex(0x2A1A1C),
                         .fogStart = 24,
                         .fogEnd = 110,
                         .shadow = 0.45f,
                         .pitch = 62,
                         .yaw = 200},
               .colors = {{"grass", "#6E5650"}, {"meadow", "#6E5650"}, {"road", "#765C54"}, {"rock", "#604840"}},
               .pattern = "Slabs",
               .scatter = rubble({"Rock", "Barrel", "Stalagmite"}, {"Stones"})}};
    cave.things.beside(mainRoad, "LanternPost", 11, 2.7f);
    // The brick walls take the place of `furnish`, which is not called here. They stand further
    // out than its objects, at 9.4 instead of 8.6 in the first chamber, but still inside the flat
    // radius of 10.
    cave.things.ring({"BrickWall"}, firstChamber, 9.4f, 2, 60, 110)
        .ring({"BrickWall"}, middleChamber, 14.4f, 5, 200, 320)
        .ring({"BrickWall"}, middleChamber, 14.4f, 2, 50, 76)
        .ring({"BrickWall"}, lastChamber, 15.2f, 9, -100, 100);
    cave.things.add("Ribs", {41, 134}, 40).add("Ribs", {58, 176}, 200, 1.3f).add("Ribs", {56, 76}, 90, 0.8f);
    light(cave.things, "Torch");
    return cave;
}
} // namespace

std::vector<DungeonScene> caveScenes()
{
    std::vector<DungeonScene> scenes;
    // The six caves are built before the first pass and live until the loop ends, so the reference
    // stays valid. The scenes keep the order of this list.
    for (const Cave& cave : {goldMine(), floodedShaft(), moonGrotto(), bronzeVault(), sunlitCave(), walledGallery()})
        scenes.push_back(sceneOf(cave));
    return scenes;
}
