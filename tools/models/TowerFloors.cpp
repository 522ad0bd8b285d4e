/*
 * Builds the meshes that set the tower's floors apart and writes one scene for each floor. Meshes
 * and scenes meet only by name: addTowerThings registers a mesh under a string, and the object
 * lists in floors() refer to such strings, so a renamed mesh needs the same change in both places.
 * Each floor is plain data (objects, light, pillars, ground), which sceneOf combines with the
 * walls, pillars and middle path that all floors share. Object positions are relative to the
 * hall's centre until Things::add shifts them into the zone.
 */
#include "models/DungeonScenes.h"
#include "models/Models.h"
#include "models/TowerHall.h"

// Differences between the tower's floors: light, and objects along the walls, outside of the combat area.

namespace
{
using namespace colors;
using namespace hall;

constexpr Color lacquer = hex(0x8E2F2A), beam = hex(0x54302E), charcoal = hex(0x2A2426), ember = hex(0xFF7A3A),
                bronze = hex(0xC08F45), snow = hex(0xE6EEF6);

// ---- Objects

/// Creates steps that rise ahead.
Shape steps(float wide, int count, float high, float deep, Color color)
{
    // `wide` is half the width, since each box runs from -wide to wide. Every step is a full block
    // down to y = -0.1, so there are no gaps to see below the treads. With 7 steps of 0.3 m by 0.5
    // m, the top lies at y = 2.1 and the back at z = 3.5.
    Shape made;
    for (int i = 0; i < count; ++i) {
        const float y = high * static_cast<float>(i + 1), z = deep * static_cast<float>(i);
        // The second box is a thin, lighter edge that juts out 0.04 m in front of the step and
        // 0.01 m above it, so that its faces don't coincide with those of the step.
        made += box({-wide, -0.1f, z}, {wide, y, z + deep}, color) +
                box({-wide, y - 0.05f, z - 0.04f}, {wide, y + 0.01f, z + 0.06f}, lerp(color, hex(0xFFFFFF), 0.16f));
    }
    return made;
}

// Creates a dark opening with a lintel and two posts. `y` is the height of the sill, and `z` is
// the plane behind the door, for example the back of a stair. All parts lie in front of that
// plane.
Shape doorway(float y, float z)
{
    constexpr float half = 1.7f, high = 3.4f;
    // The panel is symmetrical about x = 0, so the half turn changes only the side it faces, not
    // its place. It lies 0.1 m before `z`, and the frame another 0.1 m before the panel.
    Shape made = panel(-half, y, half, y + high, 0, hex(0x0C080C)).turned({0, 180, 0}).moved({0, 0, z - 0.1f}) +
                 bar({-half - 0.5f, y + high, z - 0.2f}, {half + 0.5f, y + high, z - 0.2f}, 0.34f, 0.4f, lacquer);
    for (const float x : {-half, half}) made += bar({x, y, z - 0.2f}, {x, y + high, z - 0.2f}, 0.34f, 0.34f, lacquer);
    return made;
}

/// Creates a wolf statue on a block, facing ahead.
Shape stoneWolf()
{
    // Takes a copy of the wolf's first mesh, so the model needs at least one. The changes below
    // don't affect the wolf itself.
    Shape wolf = makeWolf().meshes.front().second;
    // Each point is rebuilt with the position scaled by 1.9 and one stone colour in place of the
    // fur's colours; its third member is reset. The shift by 1 m comes after the scaling and puts
    // the wolf's origin on top of the block, which ends at y = 1.
    for (Triangle& triangle : wolf.triangles)
        for (Point& point : triangle.points) point = {point.at * 1.9f + Vec3(0, 1, 0), stone, {}};
    // Speckles and fading are applied before the block is added, so they affect the wolf alone.
    return wolf.speckled(0.05f).fading(0.8f, 2, hex(0x5E5A66)) +
           box({-0.7f, -0.1f, -1.1f}, {0.7f, 0.85f, 1.2f}, hex(0x6E6874)) +
           box({-0.8f, 0.85f, -1.2f}, {0.8f, 1, 1.3f}, stone);
}

/// Creates a stair, 39 m long and 6.5 m high, which starts at the origin and rises ahead.
Shape longStair()
{
    // 26 steps of 1.5 m by 0.25 m give the length of 39 m and the height of 6.5 m. The solid box
    // in addTowerThings repeats the length as a literal and has to follow a change here.
    constexpr int count = 26;
    constexpr float deep = 1.5f, high = 0.25f, wide = 1.2f;
    Shape made;
    for (int i = 0; i < count; ++i) {
        const float z = deep * static_cast<float>(i), y = high * static_cast<float>(i + 1);
        // A step is 0.7 m thick, but its underside never goes below -0.1. That limit matters for
        // the first two steps: at y = 0.25 the underside would be at -0.45.
        made += box({-wide, std::max(y - 0.7f, -0.1f), z}, {wide, y, z + deep}, hex(0x8A5C42)) +
                box({-wide - 0.1f, y, z - 0.1f}, {wide + 0.1f, y + 0.08f, z + deep}, hex(0xC08A5E));
        for (const float x : {-wide, wide}) {
            made += post(x, z + 0.1f, y, y + 1, 0.06f, lacquer);
            // Every fourth step gets supports, beginning with the fourth, where y = 1 leaves a
            // support of 0.4 m. At the first step, y - 0.6 would be below the ground. Supports end
            // 0.1 m inside the step above them.
            if (i % 4 == 3) made += post(x, z + 0.7f, 0, y - 0.6f, 0.13f, beam);
        }
    }
    // The handrail is one straight bar on each side. It starts at 1.25 because the first post ends
    // there (0.25 + 1), and it rises by the stair's whole height, so it meets the tops of the
    // other posts too.
    const Vec3 up(0, high * count, deep * count);
    for (const float x : {-wide, wide}) made += bar({x, 1.25f, 0}, Vec3(x, 1.25f, 0) + up, 0.1f, 0.12f, lacquer);
    return made;
}

/// Creates a row of lanterns on a sagging rope. The rope spans 8 m, and its middle is 3.3 m above the ground.
Shape lanternLine(unsigned seed)
{
    const std::array paper{hex(0xF2703A), hex(0xF6C98A), hex(0xE8503C), hex(0xF2E2C0), hex(0xF08AA0)};
    constexpr int count = 7;
    // Height of the rope as a parabola: z = ±4 gives 4.2, and z = 0 gives 4.2 - 0.9 = 3.3.
    const auto at = [](float z) { return 4.2f - 0.9f * (1 - z * z / 16); };
    Shape made;
    for (int i = 0; i < count; ++i) {
        // The rope is divided into 7 equal parts with a lantern in the middle of each, so the
        // first hangs at about -3.43 and the last at 3.43. `next` is the position of the following
        // lantern.
        const float z = -4 + 8 * (static_cast<float>(i) + 0.5f) / count, next = z + 8.0f / count;
        // Steps of 3 share no factor with the 4 sizes or the 5 colours, so neighbours differ in
        // both. Seed 1 gives the numbers 1, 4, 7, 10 and thus the colours 1, 4, 2, 0.
        const unsigned number = seed + static_cast<unsigned>(i) * 3;
        made += lantern({0, at(z), z}, 0.8f + 0.15f * static_cast<float>(number % 4), paper.at(number % paper.size()));
        if (i + 1 < count) made += bar({0, at(z), z}, {0, at(next), next}, 0.02f, 0.02f, rope);
    }
    // The loop ties lanterns only to each other. These two bars close the rope between the outer
    // lanterns and the ends at ±4, where lines placed 8 m apart meet.
    return made + bar({0, at(4), -4}, {0, at(3.4f), -3.4f}, 0.02f, 0.02f, rope) +
           bar({0, at(4), 4}, {0, at(3.4f), 3.4f}, 0.02f, 0.02f, rope);
}

/// Creates lit paper lanterns on the floor.
Shape floorLanterns()
{
    Shape made;
    // The first tuple determines the element type, so the others can be written as plain braces,
    // but their numbers need to be floats.
    for (const auto& [x, z, size, color] : {std::tuple(0.0f, 0.0f, 0.42f, hex(0xF6C98A)),
                                            {0.9f, 0.3f, 0.3f, hex(0xF2703A)},
                                            {-0.7f, 0.5f, 0.26f, hex(0xF2E2C0)},
                                            {0.3f, 0.95f, 0.2f, hex(0xF08AA0)}})
    {
        const float high = size * 2.6f;
        made += box({x - size, 0.06f, z - size}, {x + size, high, z + size}, color)
                    .fading(0, high, hex(0xFFF0B0))
                    .shining();
        for (const float dx : {-size, size})
            for (const float dz : {-size, size}) made += post(x + dx, z + dz, 0, high + 0.06f, 0.03f, darkTimber);
    }
    return made;
}

// Creates a leaning, leafless tree. Odd seeds lean towards positive x, even ones towards negative
// x, and each seed turns the branches by another 40 degrees.
Shape burntTree(unsigned seed)
{
    const float lean = seed % 2 ? 0.5f : -0.4f;
    Shape made = tube({{{0, -0.2f, 0}, 0.34f},
                       {{lean * 0.3f, 1.4f, 0}, 0.24f},
                       {{lean, 2.9f, 0.2f}, 0.14f},
                       {{lean * 0.8f, 4.1f, 0.1f}, 0.03f}},
                      charcoal, 6);
    for (const auto& [y, angle, length] :
         {std::tuple(1.5f, 30.0f, 1.4f), {2.1f, 160.0f, 1.6f}, {2.6f, 260.0f, 1.2f}, {3.1f, 80.0f, 0.9f}})
    {
        // Converts degrees to radians. For seed 1, the first branch points to 30 + 40 = 70
        // degrees; for seed 2, to 110.
        const float turn = (angle + 40 * static_cast<float>(seed)) * 0.01745f;
        // A branch starts at lean * y / 3, which roughly follows the trunk's slant, so that it
        // doesn't begin in the air beside the trunk.
        const Vec3 from(lean * y / 3, y, 0.05f), out(std::sin(turn) * length, length * 0.7f, std::cos(turn) * length);
        made += tube({{from, 0.1f}, {from + out * 0.6f, 0.06f}, {from + out + Vec3(0, 0.3f, 0), 0.015f}}, charcoal, 5);
    }
    return made.fading(0.1f, 0.9f, hex(0x6A3A2C));
}

/// Creates a heap of ash with glowing embers.
Shape ashHeap()
{
    Shape made = ball({0, 0, 0}, {1.5f, 0.42f, 1.2f}, hex(0x8C8286), 10, 5, 0.12f, 4).speckled(0.08f) +
                 ball({1.1f, 0, 0.5f}, {0.8f, 0.26f, 0.7f}, hex(0x767076), 8, 4, 0.12f, 9).speckled(0.08f);
    for (int i = 0; i < 9; ++i) {
        // 2.4 radians are close to the golden angle, so the embers spread over the heap without
        // forming rows. The distance grows from 0.3 to 1.02, and the height below falls with its
        // square, from about 0.39 to 0.23, as the heap slopes.
        const float angle = static_cast<float>(i) * 2.4f, far = 0.3f + 0.09f * static_cast<float>(i);
        made += ball({std::sin(angle) * far, 0.4f - 0.16f * far * far, std::cos(angle) * far * 0.8f},
                     {0.08f, 0.05f, 0.08f}, i % 2 ? ember : hex(0xFFB050), 5, 3)
                    .shining();
    }
    return made;
}

// Creates a gong of 1 m radius that hangs in a frame, with its centre 1.5 m above the ground.
Shape gong()
{
    Shape made = bar({-1.5f, 2.9f, 0}, {1.5f, 2.9f, 0}, 0.16f, 0.2f, lacquer);
    for (const float x : {-1.25f, 1.25f})
        made += post(x, 0, 0, 2.9f, 0.1f, lacquer) + box({x - 0.16f, 0, -0.5f}, {x + 0.16f, 0.16f, 0.5f}, beam);
    // The ropes end at 2.3, slightly inside the disc: at x = 0.45 its edge is at about 2.39.
    for (const float x : {-0.45f, 0.45f}) made += bar({x, 2.3f, 0}, {x, 2.85f, 0}, 0.03f, 0.03f, rope);
    const auto ring = [](float z, float radius, std::optional<Color> color = {}) {
        return Ring{.at = z, .y = 1.5f, .width = radius, .depth = radius, .color = color};
    };
    // The rings follow the surface from the back over the rim to the middle, so their order
    // matters and their z values go back and forth: 0.1 at the rim, 0.07 in the recess, 0.18 at
    // the boss.
    return made + skin(Axis::Ahead,
                       {ring(-0.08f, 0.98f), ring(0.06f, 1, hex(0x8A5E2C)), ring(0.1f, 0.9f, bronze),
                        ring(0.07f, 0.86f, hex(0xE2B868)), ring(0.09f, 0.36f, hex(0xFFDC8C)), ring(0.18f, 0.2f)},
                       {.color = bronze, .ends = Ends::Closed, .sides = 22});
}

/// Creates a snowdrift that lies along a wall.
Shape snowDrift()
{
    return (ball({0, 0, -0.2f}, {3.2f, 0.75f, 1.3f}, snow, 12, 6, 0.08f, 3) +
            ball({1.9f, 0, 0.4f}, {1.6f, 0.4f, 1.1f}, snow, 9, 5, 0.08f, 5))
        .speckled(0.03f)
        .fading(0, 0.5f, hex(0xB8CCE0));
}

/// Creates icicles on a beam of 6 m.
Shape icicles()
{
    Shape made =
        bar({-3, 4.2f, 0}, {3, 4.2f, 0}, 0.18f, 0.2f, beam) + bar({-3, 4.32f, 0}, {3, 4.32f, 0}, 0.3f, 0.1f, snow);
    for (int i = 0; i < 17; ++i) {
        // The remainder runs through 0, 2, 4, 1, 3, which gives lengths of 0.3, 0.74, 1.18, 0.52
        // and 0.96 m without randomness. The longest tip ends 2.97 m above the ground.
        const float x = -2.9f + 0.36f * static_cast<float>(i), length = 0.3f + 0.22f * static_cast<float>(i * 7 % 5);
        made += skin(Axis::Up, {{4.15f - length, x, 0, 0, 0}, {4.15f, x, 0, 0.09f, 0.09f}},
                     {.color = hex(0xCFE6F6), .sides = 5})
                    .shining();
    }
    return made;
}
} // namespace

void addTowerThings(ModelData& model)
{
    // Dark surroundings for floors with bare ground.
    Shape night;
    // The panels are built upright and form a frame around an opening as large as the hall. These
    // two cover x from 22 to 32 on either side.
    for (const float x : {-1.0f, 1.0f}) night += panel(-5, -34, 5, 34, 0, hex(0x15100E)).moved({x * (half + 5), 0, 0});
    // Laying the panels down later turns y into -z, hence the negated positions: 25 to 31 ends up
    // behind the near wall, and -33 to -21 behind the far wall.
    for (const auto& [z, wide] : {std::pair(-nearEnd, 6.0f), {-farEnd - 12, 12.0f}})
        night += panel(-half, 0, half, wide, 0, hex(0x15100E)).moved({0, z, 0});
    // A mesh with a solid shape is registered a second time as "name.solid". Without the third
    // argument, the object gets no such mesh.
    const auto add = [&](const std::string& name, const Shape& shape, const Shape& solid = {}) {
        model.add(name, shape);
        if (!solid.triangles.empty()) model.add(name + ".solid", solid, {}, 0);
    };
    const auto block = [](float width, float height, float depth) {
        return box({-width / 2, -0.3f, -depth / 2}, {width / 2, height, depth / 2}, {});
    };
    const Shape flight = steps(5, 7, 0.3f, 0.5f, hex(0x7C7684));
    // The doorway stands on the top step, so its numbers come from the flight: 7 * 0.3 = 2.1 and 7
    // * 0.5 = 3.5. The solid shape is one block over the whole flight, not a row of steps.
    add("Stair", flight + doorway(2.1f, 3.5f), box({-5, -0.3f, 0}, {5, 3, 3.5f}, {}));
    add("StoneWolf", stoneWolf(), block(1.6f, 2, 2.5f));
    add("Night", night.turned({-90, 0, 0}).moved({0, 0.05f, 0}));
    add("LongStair", longStair(), box({-1.3f, -0.3f, 0}, {1.3f, 3, 39}, {}));
    add("LanternLine1", lanternLine(1));
    add("LanternLine2", lanternLine(6));
    add("FloorLanterns", floorLanterns(), block(1.4f, 1, 1.4f));
    add("BurntTree1", burntTree(1), block(0.6f, 2, 0.6f));
    add("BurntTree2", burntTree(2), block(0.6f, 2, 0.6f));
    add("AshHeap", ashHeap());
    add("Gong", gong(), block(2.8f, 2.5f, 0.5f));
    add("SnowDrift", snowDrift());
    add("Icicles", icicles());
    const ModelData things = makeThings(); // some objects are also used outside
    // Names are compared as a whole, and the solid mesh is taken along with the visible one.
    for (const auto& [name, shape] : things.meshes)
        for (const std::string known : {"Gate", "Lantern", "Banner", "Rock", "Crystals", "Carpet", "SteppingStones"})
            if (name == known || name == known + ".solid") model.meshes.emplace_back(name, shape);
}

// ---- The floors

namespace
{
// With the dimensions in TowerHall.h, the hall covers x from 10 to 54 and z from 6 to 52 in the
// zone.
constexpr Vec2 middle{32, 31}; // centre of the hall in its zone

/// List of the objects in a tower hall. Positions are relative to its centre.
class Things : public ThingList
{
public:
    // Hides the inherited method, which takes positions in the zone. Returning Things keeps
    // chained calls in hall coordinates.
    Things& add(const std::string& model, float x, float z, float turn = 0, float scale = 1)
    {
        ThingList::add(model, middle + Vec2{x, z}, turn, scale);
        return *this;
    }
    /// Adds an object twice: on the left with the rotation `turn`, and on the right with the rotation `-turn`.
    Things& both(const std::string& model, float aside, float z, float turn = 0, float scale = 1)
    {
        return add(model, -aside, z, turn, scale).add(model, aside, z, -turn, scale);
    }
    /// Adds objects along both sides of the hall, level with the gaps between the pillars. `aside` is the distance of the
    /// objects from the hall's middle line.
    Things& alongAisles(const std::string& model, float aside, float turn, float scale = 1)
    {
        // The 6 pillars of a row leave 5 gaps, with middles at -19, -11, -3, 5 and 13, so a call
        // adds 10 objects.
        for (size_t i = 0; i + 1 < pillarsAt.size(); ++i)
            both(model, aside, (pillarsAt[i] + pillarsAt[i + 1]) / 2, turn, scale);
        return *this;
    }
};

// The defaults apply to floors that give no light of their own. A floor can also replace single
// values, as TowerAshes does with `fogEnd`.
struct Light
{
    std::string sky = "#9A9CC4", ground = "#6E4E44", fog = "#14101A", sun = "#C6CCF2";
    double brightness = 0.7;
    int fogEnd = 90;
};

// Description of one floor. floors() fills it with designated initialisers, so those have to keep
// the order of these fields.
struct Floor
{
    Things things;
    Light light;
    std::string pillar = "Pillar";
    Json ground;   // colours of the ground; null: floorboards
    Json children; // additional child objects
};

// Combines a floor with the shared hall. Whether `ground` is null decides several things together:
// floor model, middle path, rim, ground colours and the sun's angle.
Json sceneOf(const Floor& floor)
{
    Things things;
    things.add(floor.ground.is_null() ? "Floor" : "Night", 0, 0);
    things.add("FarWall", 0, farEnd, 180)
        .add("NearWall", 0, nearEnd)
        .both("SideWall", half, (farEnd + nearEnd) / 2, 90);
    for (const float z : pillarsAt) things.add(floor.pillar, -aisle, z).add(floor.pillar, aisle, z, 180);
    // These rows already contain zone positions. Passing them through add() would shift them by
    // `middle` a second time.
    for (const Json& row : floor.things.rows) things.rows.push_back(row);
    // Pieces lie every 4 m from -21 to 15, ten in all.
    for (float z = nearEnd + 4; z < farEnd - 3; z += 4) // the way through the hall
        things.add(floor.ground.is_null() ? "Carpet" : "SteppingStones", 0, z);

    const Light& light = floor.light;
    // The flat area repeats `middle` as plain numbers. Its radius of 60 reaches past the zone's
    // corners, which are at most about 46 m away, so the whole ground is level.
    Json terrain{{"size", 64},
                 {"indoors", true},
                 {"rim", {{"height", floor.ground.is_null() ? -1 : 4}}},
                 {"flats", {{{"at", {32, 31}}, {"radius", 60}}}},
                 {"models", "Models/Tower.glb"}};
    if (!floor.ground.is_null()) {
        terrain["colors"] = floor.ground;
        terrain["pattern"] = "Cracks";
    }
    terrain["things"] = things.rows;
    Json children{{"Sun",
                   {{"rotation", {floor.ground.is_null() ? 40 : 65, 190, 0}},
                    {"components",
                     {{"Light", {{"color", light.sun}, {"intensity", light.brightness}, {"shadowStrength", 0.5}}}}}}}};
    // Null children give no iterations. A floor's child named "Sun" would replace the one above,
    // whereas "Flight" is set afterwards and can't be replaced.
    for (const auto& [name, child] : floor.children.items()) children[name] = child;
    const auto view = [](const Json& from, const Json& to) { return Json{{"from", from}, {"to", to}}; };
    // The views use zone coordinates with the height in the middle, unlike the object lists. All
    // of them lie inside the hall.
    children["Flight"] = {
        {"active", false},
        {"components",
         {{"ZoneFlight",
           {{"views",
             {view({32, 3.2, 16}, {31, 2, 48}), view({21.5, 3, 34}, {44, 1.5, 20}), view({42, 3, 36}, {22, 2.5, 50}),
              view({27, 2, 38}, {25, 3, 50}), view({32, 7, 46}, {32, 1, 24})}}}}}}};
    return {{"components",
             {{"Atmosphere",
               {{"sky", light.sky},
                {"ground", light.ground},
                {"hasFog", true},
                {"fog", light.fog},
                {"fogStart", 30},
                {"fogEnd", light.fogEnd}}},
              {"Terrain", terrain}}},
            {"children", children}};
}

// Describes the floor with the bell. The frame is an ordinary object, but the bell is a child
// object of its own, because it carries a component and has separate parts for body and striker.
Floor bell()
{
    // The bell has to hang where the frame stands, at (moonX, 16) from the centre. Here `middle`
    // is added by hand, since children don't pass through Things::add. x is 25.714 and is written
    // as 25.7.
    constexpr double x = middle.x + moonX, z = middle.y + 16, top = 4.75;
    const auto part = [](const std::string& mesh) {
        return Json{{"type", "Model"}, {"mesh", "Models/Tower.glb#" + mesh}};
    };
    Json striker = part("Striker");
    striker["position"] = {2.35, 0, 0};
    return {.things = Things().add("BellFrame", moonX, 16),
            .children = {{"Bell",
                          {{"position", {std::round(x * 10) / 10, top, z}},
                           {"components", {{"TowerBell", Json::object()}}},
                           {"children", {{"Body", part("Bell")}, {"Striker", striker}}}}}}};
}

/// Returns the contents of the scenes for the tower's floors, by scene name.
std::map<std::string, Floor> floors()
{
    // Lines just inside the walls for objects that stand against them: 20.4 from the middle line,
    // and z = 19.5 at the far end.
    constexpr float wall = half - 1.6f, end = farEnd - 1.5f;
    const Json ash{{"grass", "#4A4448"}, {"meadow", "#625A5E"}, {"road", "#3E383C"}, {"rock", "#3A3438"}},
        ice{{"grass", "#36424F"}, {"meadow", "#4A5868"}, {"road", "#323E4C"}, {"rock", "#2E3A48"}};
    Things gate, wolves, lanterns, stair, garden, echoes, landing;
    gate.add("Gate", moonX, end - 1, 180, 1.7f)
        .add("Lantern", moonX - 5.5f, end - 1, 0, 1.5f)
        .add("Lantern", moonX + 5.5f, end - 1, 0, 1.5f);
    gate.both("Banner", 13, end - 0.5f).alongAisles("Banner", wall, 90);
    // The flight is 3.5 m deep, so starting 3.6 m before the far wall leaves 0.1 m behind its
    // doorway. The wolves stand 7 m to either side of its middle.
    wolves.add("Stair", 3, farEnd - 3.6f).add("StoneWolf", -4, end - 1, 180).add("StoneWolf", 10, end - 1, 180);
    wolves.alongAisles("StoneWolf", wall, 90);
    // A line turned by 90 degrees spans 8 m across the hall. At a spacing of 8 m, the five join
    // into one rope from x = -20 to 20.
    for (const float x : {-16.0f, -8.0f, 0.0f, 8.0f, 16.0f})
        lanterns.add("LanternLine1", x, end - 0.5f, 90).add("FloorLanterns", x + 2, end - 0.5f, 180);
    for (const float z : {-3.0f, 5.0f, 13.0f}) lanterns.both("LanternLine2", 11.5f, z);
    lanterns.alongAisles("FloorLanterns", wall, 90);
    // The turned stair runs along the far wall from x = -20 to 19; the other two follow the side
    // walls from z = -22 to 17.
    stair.add("LongStair", -20, end, 90).both("LongStair", wall, -22);
    for (const float x : {-17.0f, -11.5f, 0.5f, 9.0f, 16.5f})
        garden.add("BurntTree1", x, end - 0.5f, x * 20).add("AshHeap", x + 3, end - 0.3f, x * 7);
    garden.add("BurntTree2", 4.5f, end, 40).add("BurntTree2", -14, end, 200).add("Lantern", -3, end - 1, 0, 1.2f);
    garden.alongAisles("BurntTree2", wall, 60).both("AshHeap", aisle + 2, -3);
    for (const auto& [x, scale] : {std::pair(0.0f, 1.7f), {5.2f, 1.25f}, {9.2f, 0.95f}, {12.2f, 0.7f}}) {
        echoes.add("Gong", 2 + x, end, 180, scale);
        // The largest gong stands in the middle at x = 2. The condition keeps it from being added
        // twice; the other three appear on both sides, which makes seven.
        if (x > 0) echoes.add("Gong", 2 - x, end, 180, scale);
    }
    echoes.alongAisles("Gong", wall, 90);
    landing.add("Stair", 3, farEnd - 3.6f).add("Crystals", -4, end, 0, 1.8f).add("Crystals", 11, end, 60, 1.5f);
    for (const float x : {-18.0f, -10.0f, 13.5f, 18.5f}) landing.add("SnowDrift", x, end + 0.5f, 180);
    // The beams are 6 m long, so each pair joins into 12 m: from -20 to -8 and from 8 to 20, with
    // the middle left open.
    for (const float x : {-17.0f, -11.0f, 11.0f, 17.0f}) landing.add("Icicles", x, end - 3);
    landing.alongAisles("SnowDrift", wall, 90);
    return {{"TowerHall", {.things = gate}},
            {"TowerBell", bell()},
            {"TowerWolves",
             {.things = wolves,
              .light = {.sky = "#8FA6B4", .ground = "#4E5248", .fog = "#0E1416", .sun = "#C8E0E8", .brightness = 0.8}}},
            {"TowerLanterns",
             {.things = lanterns,
              .light = {.sky = "#C8A090", .ground = "#7E5044", .fog = "#2A1418", .sun = "#F6CCAA", .brightness = 0.6}}},
            {"TowerStair",
             {.things = stair,
              .light = {.sky = "#7680AC", .ground = "#463A48", .fog = "#0A0C16", .sun = "#D8E0FF", .brightness = 0.9}}},
            {"TowerAshes",
             {.things = garden,
              .light = {.sky = "#98949C",
                        .ground = "#5A4440",
                        .fog = "#2A2426",
                        .sun = "#E8DCD8",
                        .brightness = 0.7,
                        .fogEnd = 70},
              .pillar = "BurntPillar",
              .ground = ash}},
            {"TowerEchoes",
             {.things = echoes,
              .light = {.sky = "#A890BC", .ground = "#80603A", .fog = "#1A1020", .sun = "#F6DCA8", .brightness = 0.7}}},
            {"TowerLanding",
             {.things = landing,
              .light = {.sky = "#A0B8D0", .ground = "#7088A4", .fog = "#5E7690", .sun = "#E0F0FF", .brightness = 0.8},
              .pillar = "ColdPillar",
              .ground = ice}}};
}
} // namespace

void writeTowerFloors(const std::filesystem::path& content)
{
    // The map is sorted by name, so scenes are written in alphabetical order, not in the order of
    // the list above.
    for (const auto& [scene, floor] : floors()) writeScene(content, scene, sceneOf(floor));
}
