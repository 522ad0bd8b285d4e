/*
 * Builds twelve dungeon scenes on a shared 120 m floor plan. A function per place fills a Court
 * with style, colours, scattered plants and placed things, and may then choose a wall, its
 * outline, water and rivers. The local sceneOf turns that description into terrain settings, adds
 * the wall sections through enclose, and hands the result to the general sceneOf. courtScenes
 * gathers the finished scenes and reworks the last one into a cave. Positions are x and z in
 * metres, with x 60 as the axis from the entrance in the south (small z) to the far end in the
 * north.
 */
#include "models/DungeonScenes.h"

// Courts, halls, arenas and lairs of 120 × 120 m. Players enter in the south, and fight within 25 m of the centre.

namespace
{
// Middle of the rings of things and of the largest flat in courts without walls. The walls are
// centred 2 m further north, see enclose.
constexpr Vec2 centre{60, 60};
// The axis on which paths, carpets and rails are laid. Both ends lie inside the walls, which stand
// at z 29 and 95. The vector is filled when the program starts, so courtScenes must not be called
// while globals of other source files are still being initialised.
const std::vector<Vec2> way{{60, 30}, {60, 88}};

// The three shapes fit the same box of 54 × 66 m, so changing the outline of a court cuts its
// corners but leaves the four sides where they are.
enum class Outline { Square, Octagon, Round };

// An aggregate on top of DungeonStyle: the inner braces in the functions below fill the base, and
// the fields declared here are set afterwards. Designated initialisers must follow the order in
// which the base declares its members, or the code does not compile.
struct Court : DungeonStyle
{
    std::string wall; // section of 6 m; empty: hills only
    Outline outline = Outline::Square;
    // sceneOf tests whether a value is present, not its size, so a height of 0 would still be
    // written, while an unset one leaves the key out of the terrain.
    std::optional<float> water; // height of the water surface
    // Written to the terrain as they are; an empty list leaves the key out.
    std::vector<Json> rivers;
};

/// Places sections of a wall around the court, facing its inside.
void enclose(ThingList& things, const std::string& wall, Outline outline)
{
    // The walls stand 27 m west and east and 33 m south and north of the middle, at x 33 and 87
    // and z 29 and 95. That keeps them about 2 m or more beyond the 25 m in which players fight.
    // If these numbers grow, the flat for walled courts in sceneOf must grow too.
    constexpr float section = 6, half = 27, length = 33, corner = 12;
    const Vec2 middle{60, 62};
    std::vector<Vec2> edge; // clockwise, from above
    // The order of the corners matters as much as their places: the angle of a wall section comes
    // from the direction in which its side is walked. All outlines therefore run from the south to
    // the west, north and east. Reversed, the walls would face outwards.
    const auto add = [&](float x, float z) { edge.push_back(middle + Vec2{x, z}); };
    switch (outline) {
    case Outline::Square:
        // The first pair names its type, as the loop deduces the element type from it; the bare
        // braces after it take over that type. The sides are 66 m and 54 m long and divide evenly
        // into 11 and 9 sections.
        for (const auto& [x, z] : {std::pair(-half, -length), {-half, length}, {half, length}, {half, -length}})
            add(x, z);
        break;
    case Outline::Octagon:
        // Cutting 12 m off both sides of a corner leaves straight sides of 42 m and 30 m, that is
        // 7 and 5 sections. A diagonal is 16.97 m long and gets 3 sections, shrunk to 0.94 of
        // their size.
        for (const auto& [x, z] : {std::pair(-half + corner, -length),
                                   {-half, -length + corner},
                                   {-half, length - corner},
                                   {-half + corner, length},
                                   {half - corner, length},
                                   {half, length - corner},
                                   {half, -length + corner},
                                   {half - corner, -length}})
            add(x, z);
        break;
    case Outline::Round:
        // 32 points on an ellipse, and 0.19635 is a full turn divided by 32 in radians, so both
        // numbers must change together. Point 0 lies in the south and point 8 in the west.
        // Neighbours are about 5.3 to 6.5 m apart, which gives one section between two points.
        for (int i = 0; i < 32; ++i) {
            const float angle = static_cast<float>(i) * 0.19635f;
            add(-std::sin(angle) * half, -std::cos(angle) * length);
        }
        break;
    }
    for (size_t i = 0; i < edge.size(); ++i) {
        // The remainder leads from the last corner back to the first and so closes the wall.
        const Vec2 from = edge[i], along = edge[(i + 1) % edge.size()] - from;
        // Rounds to the nearest whole number of sections; stretching or shrinking them below takes
        // up the difference. The minimum of 1 keeps a side shorter than 3 m from being left open.
        const int count = std::max(1, static_cast<int>(std::lround(along.length() / section)));
        for (int part = 0; part < count; ++part) {
            // The half step puts a section's middle, not its edge, at the position. On the west
            // side of the square, the first of 11 sections lands at z 29 + 66 × 0.5 / 11 = 32.
            const Vec2 at = from + along * ((static_cast<float>(part) + 0.5f) / static_cast<float>(count));
            // The angle in whole degrees follows from the walking direction: the south side gets
            // 0, the west side 90, the north side 180 and the east side -90. The last argument is
            // the real length of a section divided by 6, so 1 where the side divides evenly.
            things.add(wall, at, std::round(std::atan2(along.y, -along.x) * 57.29578f),
                       along.length() / static_cast<float>(count) / section);
        }
    }
}

// Takes the court by value because enclose adds the wall to its list of things; the caller's court
// stays as it was. The wall comes after the things which the court has placed itself.
DungeonScene sceneOf(Court court)
{
    if (!court.wall.empty()) enclose(court.things, court.wall, court.outline);
    // Height 2 is the level of the fighting ground. courtScenes lowers it for the cave, and the
    // water of the ferry landing is set to stay below it.
    const auto flat = [](float x, float z, float radius) {
        return Json{{"at", {rounded(x), rounded(z)}}, {"radius", rounded(radius)}, {"height", 2}};
    };
    Json terrain{{"size", 120}, {"hills", {{"height", 1.5}, {"width", 22}}}};
    // Without a wall, higher and wider hills at the rim close off the court, and separate flats
    // level the fighting ground, the entrance and the far end of the way.
    if (court.wall.empty()) {
        terrain["rim"] = {{"height", 26}, {"width", 20}};
        terrain["flats"] = {flat(60, 60, 25), flat(60, 34, 7), flat(60, 88, 8)};
    } else { // level up to the walls, with steeper hills behind
        terrain["rim"] = {{"height", 24}, {"width", 16}};
        // One circle around the same middle as the walls. The corners of the square are the
        // farthest points, √(27² + 33²) = 42.6 m away, so a radius of 44 keeps the ground level
        // under the whole wall.
        terrain["flats"] = {flat(60, 62, 44)};
    }
    if (court.water) terrain["water"] = rounded(*court.water, 100);
    if (!court.rivers.empty()) terrain["rivers"] = court.rivers;
    // Picks the overload for a general style, not this function again. The five pairs of points
    // are shared by courts with and without walls. Read as x, height and z, they stay within x 40
    // to 80 and z 44 to 88, inside all three outlines.
    return sceneOf(court, terrain, Json::object(),
                   {{{{60, 5.5f, 46}, {60, 5, 88}}},
                    {{{46, 6, 54}, {80, 4, 76}}},
                    {{{52, 7, 74}, {60, 4, 44}}},
                    {{{72, 7, 72}, {40, 4, 48}}},
                    {{{72, 6, 52}, {60, 6, 88}}}});
}

/// Trees and plants outside the walls.
Json hillside(const std::vector<std::string>& trees, int grass = 500)
{
    // Returns three entries: trees, rocks and grass. A grass count of 0 still yields the third
    // entry, so the list keeps its length.
    return {scattered(trees, 120, 4, 40, 4, {0.9f, 1.5f}), scattered({"Rock", "Boulder"}, 30, 4, 30, 4, {0.7f, 1.4f}),
            scattered({"Grass"}, grass, 2.6f, 10, 0.6f, {0.8f, 1.5f}, 2)};
}

// Gives grass and meadow the same colour. Courts in which the two differ, or which need colours
// for shore and water, write their own table.
Json ground(const std::string& floor, const std::string& grass = "#93A065", const std::string& rock = "#8F8A92")
{
    return {{"grass", grass}, {"meadow", grass}, {"road", floor}, {"rock", rock}};
}

const SceneLight evening{.sky = hex(0x9AA0C4),
                         .ground = hex(0x6E6654),
                         .sun = hex(0xFFDDB8),
                         .brightness = 0.95f,
                         .fog = hex(0xE6CDB8),
                         .fogStart = 36,
                         .fogEnd = 190,
                         .zenith = hex(0x7F96CC),
                         .hills = hex(0xB9A6B8),
                         .pitch = 34,
                         .yaw = 140};

// ---- Courts

Court stoneCourt()
{
    Court court{{.scene = "StoneCourt",
                 .seed = 47,
                 .light = evening,
                 .colors = ground("#B8B4B0"),
                 .pattern = "Slabs",
                 .scatter = hillside({"Maple", "Pine", "PineTall"})}};
    court.wall = "CourtWall";
    court.outline = Outline::Octagon;
    // The two rings mirror each other, as 40 + 320 and 140 + 220 both make 360, and leave 80
    // degrees open around 0 and around 180. The pagoda stands 4 m before the north wall and has
    // the same angle of 180 as its sections.
    court.things.add("Gate", {60, 40})
        .add("Pagoda", {60, 91}, 180)
        .both("LanternPost", 60, 7, 44)
        .both("LanternPost", 60, 7, 80)
        .ring({"Dummies", "WeaponRack"}, centre, 22, 6, 40, 140, 1.2f)
        .ring({"Dummies", "WeaponRack"}, centre, 22, 6, 220, 320, 1.2f)
        .both("Drum", 60, 9, 88, 160, 1.2f);
    return court;
}

Court courtOfCedars()
{
    Court court{{.scene = "CourtOfCedars",
                 .seed = 52,
                 .light = {.sky = hex(0x9CB8A4),
                           .ground = hex(0x5A6C4C),
                           .sun = hex(0xF2F0B8),
                           .brightness = 0.9f,
                           .fog = hex(0xBCD4B4),
                           .fogStart = 24,
                           .fogEnd = 150,
                           .zenith = hex(0x88B4A8),
                           .hills = hex(0x94B49C),
                           .pitch = 44,
                           .yaw = 130},
                 .colors = ground("#8C9C78", "#6E8C50"),
                 .pattern = "Slabs",
                 .scatter = hillside({"Cedar", "PineTall"})}};
    court.wall = "WoodWall";
    // No outline is chosen, so the wall is the default square. Trees at 21.5 m from the centre
    // keep 5.5 m to the side walls at 27 m.
    court.things.along(way, "SteppingStones")
        .ring({"Cedar"}, centre, 21.5f, 6, 35, 150, 1.1f, 0.3f)
        .ring({"Cedar"}, centre, 21.5f, 6, 210, 325, 1.1f, 0.3f)
        .both("Lantern", 60, 5, 42)
        .both("Lantern", 60, 5, 84)
        .both("Cedar", 60, 12, 88, 0, 1.4f)
        .add("Pagoda", {60, 91}, 180);
    // Adds undergrowth to the entries from hillside instead of replacing them.
    court.scatter.push_back(scattered({"Fern", "Bush"}, 160, 1.9f, 2.6f, 1.2f, {0.8f, 1.4f}, 1));
    return court;
}

Court courtOfClay()
{
    Court court{{.scene = "CourtOfClay",
                 .seed = 55,
                 .light = {.sky = hex(0xB4A49C),
                           .ground = hex(0x8A5A3E),
                           .sun = hex(0xFFD8A0),
                           .brightness = 1,
                           .fog = hex(0xEABC90),
                           .fogStart = 34,
                           .fogEnd = 180,
                           .zenith = hex(0x90A8C0),
                           .hills = hex(0xC89878),
                           .pitch = 48,
                           .yaw = 210},
                 .colors = ground("#B47A54", "#A88C5C", "#A8745A"),
                 .pattern = "Cracks",
                 .scatter = hillside({"Pine", "Bush"}, 300)}};
    court.colors["grass"] = court.colors["meadow"] = "#AC7450";
    court.wall = "ClayWall";
    court.outline = Outline::Octagon;
    // At 21 m from the axis, the side kilns keep 6 m to the walls. Their z of 50 and 74 lies on
    // the straight part of the octagon's sides, which runs from 41 to 83, clear of the cut
    // corners.
    court.things.add("Kiln", {60, 90}, 180, 1.6f)
        .both("Kiln", 60, 21, 74, 110)
        .both("Kiln", 60, 21, 50, 75)
        .ring({"Jars"}, centre, 22, 7, 50, 130, 1.3f, 0.4f)
        .ring({"Jars"}, centre, 22, 7, 230, 310, 1.3f, 0.4f)
        .both("Jars", 60, 6, 42, 0, 1.2f)
        .both("Jars", 60, 7, 86, 0, 1.5f);
    return court;
}

Court hallOfEmbers()
{
    Court court{{.scene = "HallOfEmbers",
                 .seed = 58,
                 .light = {.sky = hex(0xA88880),
                           .ground = hex(0x7A4838),
                           .sun = hex(0xFFBC8C),
                           .brightness = 0.85f,
                           .fog = hex(0x8E3E28),
                           .fogStart = 30,
                           .fogEnd = 150,
                           .zenith = hex(0x5A2828),
                           .hills = hex(0x6A2C28),
                           .pitch = 38,
                           .yaw = 190},
                 .colors = ground("#80665E", "#6A4038", "#5E3C3C"),
                 .pattern = "Tiles",
                 .scatter = hillside({"CharredTree"}, 0)}};
    court.wall = "HallWall";
    // The open spans of the two rings are the same as in the stone court, but at 21 m, one metre
    // further in.
    court.things.along(way, "Carpet")
        .both("Brazier", 60, 4, 42, 0, 1.2f)
        .both("Brazier", 60, 4, 84, 0, 1.4f)
        .ring({"Brazier"}, centre, 21, 5, 40, 140, 1.4f)
        .ring({"Brazier"}, centre, 21, 5, 220, 320, 1.4f)
        .add("Kiln", {60, 90.5f}, 180, 1.4f);
    return court;
}

Court hallOfMasters()
{
    Court court{{.scene = "HallOfMasters",
                 .seed = 61,
                 .light = {.sky = hex(0xA4ACBC),
                           .ground = hex(0x7A6450),
                           .sun = hex(0xFFF0D0),
                           .brightness = 0.8f,
                           .fog = hex(0x8C8478),
                           .fogStart = 34,
                           .fogEnd = 170,
                           .zenith = hex(0x7888A8),
                           .hills = hex(0x8C90A0),
                           .pitch = 46,
                           .yaw = 160},
                 .colors = ground("#B08660"),
                 .pattern = "Planks",
                 .scatter = hillside({"Pine", "PineTall"})}};
    court.wall = "MasterWall";
    // The large statue stands at z 91, beyond the end of the carpet at 88 and 4 m before the wall.
    court.things.along(way, "Carpet")
        .ring({"Statue", "Scroll"}, centre, 22, 7, 40, 140, 1.1f)
        .ring({"Statue", "Scroll"}, centre, 22, 7, 220, 320, 1.1f)
        .both("WeaponRack", 60, 8, 88, 180, 1.2f)
        .add("Statue", {60, 91}, 180, 1.9f)
        .both("Brazier", 60, 4, 88);
    return court;
}

// ---- Arenas

Court singleArena()
{
    // The colours are written out because grass and meadow differ here, which ground() cannot
    // express.
    Court court{{.scene = "SingleArena",
                 .seed = 66,
                 .light = {.sky = hex(0xA4A8CC),
                           .ground = hex(0x8A7450),
                           .sun = hex(0xFFE8C0),
                           .brightness = 1,
                           .fog = hex(0xF0D8B0),
                           .fogStart = 40,
                           .fogEnd = 200,
                           .zenith = hex(0x6E9CDC),
                           .hills = hex(0xB8AEBE),
                           .pitch = 46,
                           .yaw = 150},
                 .colors = {{"grass", "#BC9C6C"}, {"meadow", "#B09060"}, {"road", "#BC9C6C"}, {"rock", "#9A8A80"}},
                 .scatter = hillside({"Maple", "Cherry"})}};
    court.wall = "CourtWall";
    court.outline = Outline::Round;
    // The banners and drums go full circle; 45 to 405 is one turn that begins at 45 degrees
    // instead of 0. The benches leave 20 degrees open around 0. With the side walls at 27 m, the
    // largest radius of 23 leaves about 4 m behind the drums.
    court.things.ring({"Banner"}, centre, 20, 18, 0, 360, 1.5f)
        .ring({"Drum"}, centre, 23, 4, 45, 405, 1.4f)
        .ring({"Bench"}, centre, 22.5f, 14, 10, 350, 1.2f);
    return court;
}

Court brothersCourt()
{
    Court court{{.scene = "BrothersCourt",
                 .seed = 68,
                 .light = {.sky = hex(0xA89CC4),
                           .ground = hex(0x70606C),
                           .sun = hex(0xFFC8B8),
                           .brightness = 0.9f,
                           .fog = hex(0xDCB4C4),
                           .fogStart = 36,
                           .fogEnd = 180,
                           .zenith = hex(0x7C7CBC),
                           .hills = hex(0xA890B4),
                           .pitch = 34,
                           .yaw = 240},
                 .colors = ground("#B4A0A8"),
                 .pattern = "Tiles",
                 .scatter = hillside({"Cherry", "Pine"})}};
    court.wall = "CourtWall";
    court.outline = Outline::Octagon;
    // The angles 20 and 160 add up to 180 and so mirror the two pairs. The southern pair is turned
    // close to the 0 of the south wall, the northern one close to the 180 of the north wall, so
    // both look into the court.
    court.things.both("Statue", 60, 5, 40, 20, 1.6f)
        .both("JadeStatue", 60, 5, 84, 160, 1.6f)
        .ring({"Cherry"}, centre, 22, 5, 50, 130, 1.2f, 0.3f)
        .ring({"Cherry"}, centre, 22, 5, 230, 310, 1.2f, 0.3f);
    return court;
}

// ---- Lairs of single bosses

Court tuskersWood()
{
    Court court{{.scene = "TuskersWood",
                 .seed = 71,
                 .light = {.sky = hex(0xA89C94),
                           .ground = hex(0x6A5438),
                           .sun = hex(0xFFC880),
                           .brightness = 0.95f,
                           .fog = hex(0xDCA870),
                           .fogStart = 26,
                           .fogEnd = 150,
                           .zenith = hex(0xA0A4B8),
                           .hills = hex(0xB48860),
                           .pitch = 32,
                           .yaw = 120},
                 .colors = {{"grass", "#A88448"}, {"meadow", "#B86E3C"}, {"road", "#8A6444"}, {"rock", "#84705E"}},
                 .scatter = {scattered({"Maple", "Maple", "Pine"}, 150, 2.4f, 40, 4, {1, 1.6f}),
                             scattered({"BushRed"}, 90, 2.2f, 12, 2.6f, {0.7f, 1.3f}, 0),
                             scattered({"GrassDry"}, 900, 1.9f, 10, 0.5f, {0.9f, 1.7f}, 2, 16)}}};
    // The angle is derived from the position, which varies the puddles yet gives the same scene on
    // each run. It may exceed a full turn: x 52 gives 1040, the same direction as 320, and x 55
    // gives 1100, the same as 20.
    for (const auto& [x, z, size] : {std::tuple(52.0f, 58.0f, 1.2f), {68, 66, 1.5f}, {55, 74, 1}, {70, 52, 0.9f}})
        court.things.add("Mud", {x, z}, x * 20, size);
    // With no wall, this ring marks the edge of the lair. It leaves 40 degrees open around 0.
    court.things.ring({"FallenTrunk", "Maple"}, centre, 23, 12, 20, 340, 1.1f, 0.3f)
        .add("Ribs", {50, 80}, 140)
        .add("Ribs", {74, 78}, 220, 0.8f);
    return court;
}

Court ferryLanding()
{
    Court court{{.scene = "FerryLanding",
                 .seed = 73,
                 .light = {.sky = hex(0x94A8B8),
                           .ground = hex(0x586868),
                           .sun = hex(0xDCE8E8),
                           .brightness = 0.8f,
                           .fog = hex(0xB0C8D0),
                           .fogStart = 16,
                           .fogEnd = 110,
                           .zenith = hex(0x9CB4C4),
                           .hills = hex(0xA0B8C4),
                           .pitch = 42,
                           .yaw = 170},
                 .colors = {{"grass", "#8C9878"},
                            {"meadow", "#98987C"},
                            {"road", "#A89C80"},
                            {"rock", "#7A8488"},
                            {"shore", "#B8AC90"},
                            {"water", "#4C8898"}},
                 .scatter = {scattered({"Willow", "Willow", "Pine"}, 60, 2.6f, 30, 6, {1, 1.4f}),
                             scattered({"Reed"}, 700, 0.3f, 3, 0.6f, {0.9f, 1.5f}, 1, 10),
                             scattered({"Stones"}, 80, 0.4f, 8, 1.5f, {0.8f, 1.6f}, 1)}}};
    // 0.6 m below the flats at height 2, so the level ground stays dry. A value of 2 or more would
    // reach the fighting ground.
    court.water = 1.4f;
    // Crosses the whole map from x 0 to 120 at the northern end, close to the end of the way at z
    // 88.
    court.rivers = {{{"width", 13}, {"depth", 1}, {"points", {{0, 92}, {30, 90}, {60, 90}, {90, 94}, {120, 90}}}}};
    // The first two boats lie by the river, 25.3 m and 26.2 m from the centre and so just beyond
    // the flat with a radius of 25. The other two are about 21 m and 22 m away, on the level
    // ground.
    court.things.add("Boat", {52, 84}, 70, 1.4f)
        .add("Boat", {68, 85}, 110, 1.4f)
        .add("Boat", {39, 62}, 20, 1.2f)
        .add("Boat", {82, 56}, 160, 1.2f)
        .beside(way, "LanternPost", 9, 6)
        .ring({"Barrel", "Crates"}, centre, 20, 6, 60, 130, 1.2f)
        .ring({"Crates", "Barrel"}, centre, 20, 6, 230, 300, 1.2f);
    return court;
}

Court paleMoor()
{
    Court court{{.scene = "PaleMoor",
                 .seed = 76,
                 .light = {.sky = hex(0xB0BCD4),
                           .ground = hex(0x8C98B0),
                           .sun = hex(0xF0F4FF),
                           .brightness = 0.65f,
                           .fog = hex(0xD0DCEC),
                           .fogStart = 18,
                           .fogEnd = 110,
                           .zenith = hex(0xA4B8D8),
                           .hills = hex(0xC0CCE0),
                           .pitch = 30,
                           .yaw = 160},
                 .colors = {{"grass", "#A4B0C2"}, {"meadow", "#98A4B8"}, {"road", "#8E9AAC"}, {"rock", "#7C8698"}},
                 .scatter = {scattered({"Birch"}, 150, 2.2f, 30, 4, {0.9f, 1.5f}),
                             scattered({"SnowBank", "Rock"}, 60, 2.2f, 14, 4, {0.6f, 1.2f}),
                             scattered({"GrassDry"}, 260, 1.9f, 8, 0.8f, {0.7f, 1.2f}, 2, 14)}}};
    // A full circle without an opening, unlike the rings of the other lairs.
    court.things.ring({"Birch", "SnowBank", "Birch"}, centre, 23, 20, 0, 360, 1.2f, 0.3f)
        .add("Ribs", {72, 74}, 200)
        .add("Boulder", {60, 90}, 0, 2.6f);
    return court;
}

Court deepHollow()
{
    // Describes the cave only in part: courtScenes lowers its ground, replaces hills and rim and
    // removes the sky. The light leaves zenith and hills at their defaults.
    Court court{{.scene = "DeepHollow",
                 .seed = 79,
                 .light = {.sky = hex(0x7C8C94),
                           .ground = hex(0x4A4450),
                           .sun = hex(0xA0E0D0),
                           .brightness = 0.5f,
                           .fog = hex(0x16262C),
                           .fogStart = 30,
                           .fogEnd = 110,
                           .shadow = 0.4f,
                           .pitch = 66,
                           .yaw = 200},
                 .colors = {{"grass", "#66706C"}, {"meadow", "#5A6464"}, {"road", "#727A70"}, {"rock", "#48545A"}},
                 .pattern = "Cracks",
                 .scatter = {scattered({"Stalagmite", "Ore"}, 60, 0, 4, 3, {0.8f, 1.6f}),
                             scattered({"Stones"}, 80, 0, 4, 1.5f, {0.7f, 1.4f}, 1)}}};
    // The red crystals stand at z 93, beyond the rails, which end at 88. Without a wall there is
    // nothing at z 95 that they could run into.
    court.things.ring({"Stalagmite", "Mushrooms", "Ribs", "Crystals"}, centre, 22, 16, 20, 340, 1.5f, 0.5f)
        .add("CrystalsRed", {60, 93}, 0, 3.5f)
        .both("Torch", 60, 4.5f, 36)
        .along(way, "Rails");
    return court;
}

Court guestHouse()
{
    Court court{{.scene = "GuestHouse",
                 .seed = 82,
                 .light = {.sky = hex(0x8C80B0),
                           .ground = hex(0x6A5060),
                           .sun = hex(0xFFB0A0),
                           .brightness = 0.7f,
                           .fog = hex(0x9C6C8C),
                           .fogStart = 34,
                           .fogEnd = 170,
                           .zenith = hex(0x544C8C),
                           .hills = hex(0x7C5C84),
                           .pitch = 30,
                           .yaw = 230},
                 .colors = ground("#A08474", "#7C8458"),
                 .pattern = "Planks",
                 .scatter = hillside({"Cherry", "Willow"})}};
    court.wall = "WoodWall";
    // The side houses are 21 m from the axis, 6 m before the walls, and the rings stay further in
    // at 19.5 m.
    court.things.add("House", {60, 90}, 180, 1.5f)
        .both("House", 60, 21, 76, 120)
        .both("LanternPost", 60, 6, 42, 0, 1.2f)
        .both("LanternPost", 60, 9, 82, 0, 1.2f)
        .ring({"TeaTable", "Stall", "TeaTable"}, centre, 19.5f, 6, 60, 125, 1.2f)
        .ring({"TeaTable", "Stall", "TeaTable"}, centre, 19.5f, 6, 235, 300, 1.2f)
        .both("Cherry", 60, 20, 42, 0, 1.4f);
    return court;
}
} // namespace

std::vector<DungeonScene> courtScenes()
{
    std::vector<DungeonScene> scenes;
    // The scenes keep the order of this list, and the cave comes last. Elements of such a list are
    // const, which is why sceneOf has to work on its own copy. A new court must be added here to
    // become a scene.
    for (const Court& court : {stoneCourt(), courtOfCedars(), courtOfClay(), hallOfEmbers(), hallOfMasters(),
                               singleArena(), brothersCourt(), tuskersWood(), ferryLanding(), paleMoor(), guestHouse()})
        scenes.push_back(sceneOf(court));
    DungeonScene hollow = sceneOf(deepHollow()); // a cave with the paths of a court
    // A reference into hollow, so the changes below go straight into the scene. It must not be
    // used after hollow has been moved into the list.
    Json& terrain = hollow.json["components"]["Terrain"];
    terrain["indoors"] = true;
    terrain["hills"] = {{"height", 0.3}, {"width", 14}};
    terrain["rim"] = {{"height", 7}, {"width", 30}};
    // Follows the axis of the court, but from z 32 to 90, 2 m further north than the way on which
    // the rails lie.
    terrain["roads"] = {{{"width", 8}, {"points", {{60, 32}, {60, 90}}}}};
    // Lowers the three flats that sceneOf writes for a court without a wall from 2 to 0. This has
    // to follow sceneOf, which creates them.
    for (Json& flat : terrain["flats"]) flat["height"] = 0;
    hollow.json["components"].erase("Sky");
    scenes.push_back(std::move(hollow));
    return scenes;
}
