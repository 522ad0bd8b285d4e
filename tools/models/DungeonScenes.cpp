/*
 * Builds the JSON of dungeon scenes, and the light settings of zones that show such a scene in
 * another mood. ThingList collects placed objects singly, in rings or along roads, and sceneOf
 * joins a style holding such a list with the terrain and children of a layout. writeDungeonScenes
 * writes the generated scenes first and keeps their lights in a map by scene name. The light files
 * are then derived from that map, through atNight or tinted. Turns are degrees from the second
 * axis of Vec2 towards its first, so 0 points along +y and 90 along +x.
 */
#include "models/DungeonScenes.h"

#include "models/Models.h"

namespace
{
constexpr float degrees = 57.29578f;

std::string textOf(const Color& color)
{
    const auto byte = [](float part) { return static_cast<int>(std::lround(part * 255)); };
    // Holds exactly "#", six digits and the terminating zero. Colour parts must therefore stay
    // between 0 and 1: a part of 0.5 becomes 127.5, rounded to 128 and printed as 80, but one
    // above 1 could need a third digit.
    std::array<char, 8> text{};
    std::snprintf(text.data(), text.size(), "#%02X%02X%02X", byte(color.r), byte(color.g), byte(color.b));
    return text.data();
}

Json pointOf(Vec2 point) { return {rounded(point.x), rounded(point.y)}; }
Json pointOf(Vec3 point) { return {rounded(point.x), rounded(point.y), rounded(point.z)}; }

/// Returns points on the smooth curve of a road, every 0.25 metres, with their direction in degrees.
std::vector<std::pair<Vec2, float>> curve(const std::vector<Vec2>& road)
{
    constexpr float step = 0.25f;
    std::vector<std::pair<Vec2, float>> points;
    for (size_t i = 0; i + 1 < road.size(); ++i) {
        const Vec2 b = road[i], c = road[i + 1];
        // The curve is a Catmull-Rom spline, which needs a neighbour on both sides of the section
        // from b to c. At the ends of the road the missing one is mirrored: with b = (0, 0) and c
        // = (0, 4), a becomes (0, -4), so a road of two points stays straight.
        const Vec2 a = i ? road[i - 1] : b * 2 - c, d = i + 2 < road.size() ? road[i + 2] : c * 2 - b;
        // Counts steps by the straight distance, so points lie slightly further apart in bends. A
        // section of 4 metres gives 16 parts, and one shorter than 0.25 metres gives none.
        const int parts = static_cast<int>((c - b).length() / step);
        // Stops before t = 1, because the next section starts at that same point with t = 0. The
        // final point of the road is therefore not returned.
        for (int part = 0; part < parts; ++part) {
            const float t = static_cast<float>(part) / static_cast<float>(parts), t2 = t * t, t3 = t2 * t;
            const Vec2 at =
                (b * 2 + (c - a) * t + (a * 2 - b * 5 + c * 4 - d) * t2 + (b * 3 - a - c * 3 + d) * t3) * 0.5f;
            // The derivative of the curve without its factor 0.5, which does not matter as only
            // the direction is used.
            const Vec2 way = (c - a) + (a * 2 - b * 5 + c * 4 - d) * (2 * t) + (b * 3 - a - c * 3 + d) * (3 * t2);
            points.emplace_back(at, std::atan2(way.x, way.y) * degrees);
        }
    }
    return points;
}

/// Calls `place` with every point of a road's curve that is `spacing` metres from the last one.
void walk(const std::vector<Vec2>& road, float spacing, const std::function<void(Vec2, float)>& place)
{
    // Starting at half the spacing centres the first object in its section: with a spacing of 4,
    // objects stand about 2, 6 and 10 metres along the road.
    float way = spacing / 2;
    // The road must have at least one point, since front() of an empty vector is undefined. A
    // single point has no curve, so nothing is placed.
    Vec2 last = road.front();
    for (const auto& [at, turn] : curve(road)) {
        way += (at - last).length();
        last = at;
        if (way < spacing) continue;
        // Keeps the surplus instead of resetting to 0, so that the steps of the curve don't add up
        // to a growing error. At most one object is placed per curve point, so `spacing` has to be
        // larger than the distance between those points.
        way -= spacing;
        place(at, turn);
    }
}

// ---- Light of zones that share a scene

/// Returns the light of a scene in another mood. Multiplies all colours by `tint`. `brightness`: factor of the sunlight. The
/// ambient light keeps its brightness, because shaded rock would be black otherwise.
SceneLight tinted(SceneLight light, Color tint, float brightness = 1)
{
    for (Color* const color : {&light.sun, &light.fog, &light.zenith, &light.hills}) *color = *color * tint;
    // Dividing by the mean leaves only the hue of the tint: (1, 0.5, 0.5) has a mean of 0.667 and
    // gives the factors 1.5, 0.75 and 0.75, which average 1. The tint must not be black, as the
    // mean would be 0. The limit of 1 keeps the colours printable by textOf.
    const float mean = (tint.r + tint.g + tint.b) / 3;
    for (Color* const color : {&light.sky, &light.ground})
        *color = {std::min(color->r * tint.r / mean, 1.0f), std::min(color->g * tint.g / mean, 1.0f),
                  std::min(color->b * tint.b / mean, 1.0f)};
    light.brightness *= brightness;
    return light;
}

/// Returns the light of a scene in a moonlit night. The ambient light stays bright enough for the marks of attacks.
SceneLight atNight(SceneLight light)
{
    // Moves each colour three quarters of the way to its night colour, so a quarter of the scene's
    // own mood remains. Fog distances, shadow and the sun's rotation stay as they are.
    const auto mixed = [](Color from, Color to) { return lerp(from, to, 0.75f); };
    light.sky = mixed(light.sky, hex(0x6272B0));
    light.ground = mixed(light.ground, hex(0x4A527A));
    light.sun = mixed(light.sun, hex(0xB0C4FF));
    light.brightness *= 0.5f;
    light.fog = mixed(light.fog, hex(0x26305A));
    light.zenith = mixed(light.zenith, hex(0x141C40));
    light.hills = mixed(light.hills, hex(0x222A4E));
    return light;
}

void writeLight(const std::filesystem::path& content, const std::string& name, const SceneLight& light)
{
    Json config{{"linearFog",
                 {{"enable", true}, {"color", textOf(light.fog)}, {"start", light.fogStart}, {"end", light.fogEnd}}},
                {"dirLight",
                 {{"localPos", {0, 0, 0}},
                  {"localEuler", {light.pitch, light.yaw, 0}},
                  {"color", textOf(light.sun)},
                  {"intensity", rounded(light.brightness, 100)},
                  {"shadowStrength", rounded(light.shadow, 100)}}},
                {"ambientLight", {{"sky", textOf(light.sky)}, {"ground", textOf(light.ground)}}},
                {"sky", {{"zenith", textOf(light.zenith)}, {"hills", textOf(light.hills)}}},
                {"mainCamBGColor", textOf(light.fog)}};
    // Each name has a folder of its own, so two lights with the same name would share one file.
    writeJson(content / "_ExtraBundles" / "LightingSwitcher" / name / "mapconfig.json", config);
}
} // namespace

// ---- Objects

ThingList& ThingList::add(const std::string& model, Vec2 at, float turn, float scale)
{
    Json thing{{"model", model}, {"at", pointOf(at)}};
    // Default values are left out, so an entry without "turn" or "scale" means 0 and 1.
    if (turn != 0) thing["turn"] = rounded(turn);
    if (scale != 1) thing["scale"] = rounded(scale);
    rows.push_back(thing);
    return *this;
}

ThingList& ThingList::both(const std::string& model, float middle, float aside, float z, float turn, float scale)
{
    // With middle 10, aside 3 and turn 30, the objects stand at x = 7 with turn 30 and at x = 13
    // with turn -30.
    return add(model, {middle - aside, z}, turn, scale).add(model, {middle + aside, z}, -turn, scale);
}

ThingList& ThingList::ring(const std::vector<std::string>& models, Vec2 centre, float radius, int count, float from,
                           float to, float scale, float uneven)
{
    // On a full circle the last object must not land on the first, so 4 objects are 90 degrees
    // apart. On a smaller arc both ends get an object: 3 objects from 0 to 180 stand at 0, 90 and
    // 180. The max avoids a division by zero for a single object.
    const float step = (to - from) / static_cast<float>(to - from < 360 ? std::max(count - 1, 1) : count);
    for (int i = 0; i < count; ++i) {
        const float angle = from + step * static_cast<float>(i);
        const Vec2 out{std::sin(angle / degrees), std::cos(angle / degrees)};
        // Varies sizes in a fixed pattern that looks irregular but is the same on every run. The
        // term i * 7 % 5 - 2 runs through -2, 0, 2, -1, 1 and repeats, so scale 1 with uneven 0.2
        // gives 0.8, 1, 1.2, 0.9 and 1.1.
        const float size = scale + uneven * static_cast<float>(i * 7 % 5 - 2) / 2;
        // `models` must not be empty, because its size is the divisor here. Adding 180 turns the
        // object back towards the centre.
        add(models[static_cast<size_t>(i) % models.size()], centre + out * radius, std::round(angle + 180), size);
    }
    return *this;
}

ThingList& ThingList::along(const std::vector<Vec2>& road, const std::string& model, float spacing)
{
    walk(road, spacing, [&](Vec2 at, float turn) { add(model, at, std::round(turn)); });
    return *this;
}

ThingList& ThingList::beside(const std::vector<Vec2>& road, const std::string& model, float spacing, float aside,
                             float scale)
{
    float side = aside;
    walk(road, spacing, [&](Vec2 at, float turn) {
        // The direction of the road turned clockwise by 90 degrees: turn 0 gives (1, 0), and turn
        // 90 gives (0, -1).
        const Vec2 right{std::cos(turn / degrees), -std::sin(turn / degrees)};
        // Turns the object towards the road: beside a road with turn 0, one on the right gets -90
        // and one on the left 90.
        add(model, at + right * side, std::round(turn + (side > 0 ? -90 : 90)), scale);
        // Objects on the same side are thus two spacings apart. A negative `aside` starts on the
        // left.
        side = -side;
    });
    return *this;
}

Json scattered(const std::vector<std::string>& models, int count, float above, float below, float apart, Vec2 scale,
               int step, float patches)
{
    Json row{{"models", models},        {"count", count},          {"above", rounded(above)},
             {"below", rounded(below)}, {"apart", rounded(apart)}, {"scale", pointOf(scale)}};
    // Step 0 is a real value and is written; only negative ones, such as the default -1, mean that
    // there is no step.
    if (step >= 0) row["step"] = step;
    if (patches > 0) row["patches"] = rounded(patches);
    return row;
}

// ---- Scenes

DungeonScene sceneOf(const DungeonStyle& style, Json terrain, Json children,
                     const std::vector<std::array<Vec3, 2>>& views)
{
    const SceneLight& light = style.light;
    // Values of the style replace entries with the same keys in the layout's terrain.
    terrain["seed"] = style.seed;
    terrain["colors"] = style.colors;
    if (!style.pattern.empty()) terrain["pattern"] = style.pattern;
    terrain["things"] = style.things.rows;
    terrain["scatter"] = style.scatter;
    Json components{{"Atmosphere",
                     {{"sky", textOf(light.sky)},
                      {"ground", textOf(light.ground)},
                      {"hasFog", true},
                      {"fog", textOf(light.fog)},
                      {"fogStart", light.fogStart},
                      {"fogEnd", light.fogEnd}}}};
    // Only the presence of the key counts, so "indoors" set to false also leaves out the sky. This
    // check has to come before `terrain` is moved into the components below.
    if (!terrain.contains("indoors"))
        components["Sky"] = {{"zenith", textOf(light.zenith)},
                             {"sun", textOf(light.sun)},
                             {"sunHeight", 20},
                             {"hills", textOf(light.hills)}};
    components["Terrain"] = std::move(terrain);
    children["Sun"] = {{"rotation", {light.pitch, light.yaw, 0}},
                       {"components",
                        {{"Light",
                          {{"color", textOf(light.sun)},
                           {"intensity", rounded(light.brightness, 100)},
                           {"shadowStrength", rounded(light.shadow, 100)}}}}}};
    // An explicit array, so that a scene without views gets an empty list rather than null.
    Json flight = Json::array();
    for (const auto& [from, to] : views) flight.push_back({{"from", pointOf(from)}, {"to", pointOf(to)}});
    children["Flight"] = {{"active", false}, {"components", {{"ZoneFlight", {{"views", flight}}}}}};
    // Returns the light beside the JSON, because writeDungeonScenes derives other moods from it.
    return {style.scene, light, {{"components", components}, {"children", children}}};
}

void writeDungeonScenes(const std::filesystem::path& content)
{
    // Scenes that are edited by hand.
    std::map<std::string, SceneLight> lights{{"GiantsGrave",
                                              {.sky = hex(0x6E78A8),
                                               .ground = hex(0x3C3A48),
                                               .sun = hex(0xB8C4EC),
                                               .brightness = 0.75f,
                                               .fog = hex(0x5A5878),
                                               .fogStart = 18,
                                               .fogEnd = 120,
                                               .zenith = hex(0x2C3158),
                                               .hills = hex(0x3E3E5E),
                                               .shadow = 0.4f,
                                               .pitch = 40,
                                               .yaw = 165}},
                                             {"ReedFort",
                                              {.sky = hex(0x8E88A8),
                                               .ground = hex(0x5E5244),
                                               .sun = hex(0xFFD2A4),
                                               .brightness = 1,
                                               .fog = hex(0xDDB08E),
                                               .fogStart = 40,
                                               .fogEnd = 240,
                                               .zenith = hex(0x6F7AAE),
                                               .hills = hex(0xB08A8A)}},
                                             {"WarPlateau",
                                              {.sky = hex(0x94A6CC),
                                               .ground = hex(0x6A6A58),
                                               .sun = hex(0xFFE6C0),
                                               .brightness = 1,
                                               .fog = hex(0xDCD6DA),
                                               .fogStart = 40,
                                               .fogEnd = 220,
                                               .zenith = hex(0x6E8FCE),
                                               .hills = hex(0xAEB2CC)}}};
    // Has to run before the loops below, which look up these lights with at(); that throws
    // std::out_of_range for an unknown scene name.
    for (const auto& scenes : {caveScenes(), courtScenes(), valleyScenes()})
        for (const DungeonScene& scene : scenes) {
            writeScene(content, scene.name, scene.json);
            lights[scene.name] = scene.light;
        }

    // Both loops change copies, so the map keeps the original lights and one scene can serve
    // several zones: ReedFort is the base of LongestNight here and of RedBannerFort below.
    for (const auto& [name, scene] : {std::pair("HallOfEmbersNight", "HallOfEmbers"),
                                      {"CourtOfCedarsNight", "CourtOfCedars"},
                                      {"CourtOfClayNight", "CourtOfClay"},
                                      {"GalleryNight", "WalledGallery"},
                                      {"SecondCouncil", "BambooCouncil"},
                                      {"IrontoothsHeir", "IrontoothHills"},
                                      {"SecondLitter", "FrostDen"},
                                      {"LongestNight", "ReedFort"}})
        writeLight(content, name, atNight(lights.at(scene)));
    // The last value is a factor, not the final brightness: DarkGrave gets 0.75 * 0.6 = 0.45 from
    // GiantsGrave. Derived lights are not added to the map, so a zone listed here can't be the
    // base of another.
    for (const auto& [name, scene, tint, brightness] :
         {std::tuple("MoonGrottoDeeper", "MoonGrotto", hex(0xE8A8FF), 0.8f),
          {"FloodedShaftDeeper", "FloodedShaft", hex(0xA8E0B0), 0.8f},
          {"FloodedGallery", "FloodedShaft", hex(0xD0B0FF), 1.0f},
          {"BronzeVaultDeeper", "BronzeVault", hex(0xFFB890), 0.8f},
          {"SunlitCaveDeeper", "SunlitCave", hex(0xE8B0C8), 0.7f},
          {"GoldMineDeeper", "CopperMine", hex(0xB4B0FF), 0.8f},
          {"DeepGallery", "CopperMine", hex(0xA4F0E0), 1.2f},
          {"InnerCourt", "StoneCourt", hex(0xF0B0C8), 0.8f},
          {"MotherOfBoars", "BoarWallow", hex(0xE8A0A8), 0.8f},
          {"MoonlessNight", "WolvesRidge", hex(0xA0A0D8), 0.4f},
          {"GreatKiln", "CharcoalKilns", hex(0xFFC0A0), 1.3f},
          {"LastFinger", "NineFingers", hex(0xC8A0D8), 0.8f},
          {"RedBannerFort", "ReedFort", hex(0xFFD0B0), 1.0f},
          {"DarkGrave", "GiantsGrave", hex(0xC8F0B0), 0.6f},
          {"GuildsPlateau", "WarPlateau", hex(0xF8B8A0), 0.9f}})
        writeLight(content, name, tinted(lights.at(scene), tint, brightness));
}
