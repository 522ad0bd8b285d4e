#include "models/Models.h"
#include "models/Things.h"
#include "models/TowerHall.h"

// The hall of a pagoda at night, 44 m wide and 46 m long. Its far end, which players see first, has paper windows with the moon
// behind them. The centre of the floor is at 0.

namespace
{
using namespace colors;
using namespace hall;

constexpr float moonY = 3.35f, moonRadius = 2.75f;
constexpr float slat = 0.035f; // half the width of a slat in a window
constexpr Color lacquer = hex(0x8E2F2A), beam = hex(0x54302E), night = hex(0x3C4A78), moonlight = hex(0xFFF3D2),
                brass = hex(0xB98840); // in lantern light

float smooth(float from, float to, float value)
{
    const float t = std::clamp((value - from) / (to - from), 0.0f, 1.0f);
    return t * t * (3 - 2 * t);
}

/// Returns the colour of window paper by its distance from the moon.
Color paper(float toMoon)
{
    return lerp(lerp(hex(0xC9CDE4), hex(0x7684B4), smooth(moonRadius, 9, toMoon)), night, smooth(7, 22, toMoon));
}

// ---- The floor

/// Returns the strength of the moonlight at a point of the floor, from 0 to 0.6. The light falls through the windows at the far
/// end.
float moonOnFloor(float x, float z)
{
    const float away = farEnd - z, bay = std::remainder(x, 2 * half / 7) / (half / 7);
    const float windows = smooth(0.95f, 0.7f, std::abs(bay)) * smooth(1, 3, away) * smooth(17, 6, away);
    const float path = smooth(4.2f, 0.6f, std::abs(x - moonX)) * smooth(30, 4, away); // floor reflection
    return std::min(0.25f * windows + 0.45f * path, 0.6f);
}

/// Returns the colour of a point on a floorboard, with lantern light, moonlight and the shadows of the pillars.
Color board(float x, float z, float tone)
{
    float lamps = 0, shade = 0;
    for (const float at : pillarsAt) {
        const float side = std::abs(x);
        lamps += smooth(5.5f, 0, std::hypot(side - aisle + 1.1f, z - at));
        shade = std::max(shade,
                         smooth(1, 0.35f, std::abs(side - aisle)) * smooth(0.9f, 0, z - at) * smooth(5, 0.5f, at - z));
    }
    const float wall = smooth(0, 2.5f, std::min({half - std::abs(x), farEnd - z, z - nearEnd}));
    const float k = tone * (1 - 0.4f * shade) * (0.7f + 0.3f * wall);
    const Color wood = lerp(hex(0x75584C), hex(0xB6BCDC), moonOnFloor(x, z));
    return lerp(wood, hex(0xE08A50), std::min(0.42f * lamps, 0.5f)) * Color{k, k, k, 1};
}

/// Creates the floorboards along the hall.
Shape floor()
{
    constexpr float wide = 0.8f, gap = 0.025f, part = 1.6f;
    Shape made = panel(-half, -farEnd, half, -nearEnd, 0, hex(0x4A383A)).turned({-90, 0, 0}).moved({0, -0.02f, 0});
    const int rows = static_cast<int>(std::lround(2 * half / wide));
    for (int row = 0; row < rows; ++row) {
        const float left = -half + wide * static_cast<float>(row) + gap / 2, right = left + wide - gap;
        int piece = row * 5 % 4, number = row * 7;
        for (float z = nearEnd; z < farEnd - 0.01f; z += part) {
            const bool ends = ++piece % 4 == 0;
            const float to = std::min(z + part, farEnd), end = ends ? to - gap : to;
            const float tone = 0.9f + 0.05f * static_cast<float>(number * 37 % 5);
            const auto at = [&](float x, float z) { return Point{{x, 0, z}, board(x, z, tone), {}}; };
            made.quad(at(left, end), at(right, end), at(right, z), at(left, z));
            if (ends) ++number;
        }
    }
    return made;
}

// ---- The walls

/// Creates the wooden lattice of a window.
Shape lattice(float left, float low, float right, float high)
{
    constexpr float front = 0.06f;
    const float in = (right - left) * 0.24f, middleX = (left + right) / 2, middleY = (low + high) / 2;
    const auto upright = [&](float x, float from, float to, float wide = slat) {
        return panel(x - wide, from, x + wide, to, front, darkTimber);
    };
    const auto level = [&](float y, float from, float to) {
        return panel(from, y - slat, to, y + slat, front, darkTimber);
    };
    Shape made = upright(left + slat, low, high, 0.08f) + upright(right - slat, low, high, 0.08f);
    for (const float x : {left + in, right - in}) made += upright(x, low, high);
    for (const float y : {low + in, high - in}) made += level(y, left, right);
    if (high - low < 2) return made;
    made += upright(middleX, low, low + in) + upright(middleX, high - in, high);
    for (const float y : {middleY - in, middleY + in}) made += level(y, left, right);
    return made + level(middleY, left, left + in) + level(middleY, right - in, right);
}

/// Creates the part of a wall between two posts, with two rows of paper windows. `toMoon` returns the distance of a point from
/// the moon.
Shape bay(float left, float right, const std::function<float(float, float)>& toMoon)
{
    constexpr float sill = 0.9f, lintel = 5.3f, top = 6.9f, high = 9;
    Shape made = panel(left, 0, right, sill, 0.1f, beam) +
                 panel(left + 0.5f, 0.2f, right - 0.5f, sill - 0.2f, 0.12f, hex(0x6E3E36));
    constexpr int parts = 4;
    const float step = (right - left) / parts;
    for (const auto& [low, up] : {std::pair(sill, 2.4f), {2.4f, 3.9f}, {3.9f, lintel}, {lintel, top}})
        for (int i = 0; i < parts; ++i) {
            const float x = left + step * static_cast<float>(i);
            const auto at = [&](float x, float y) { return Point{{x, y, 0}, paper(toMoon(x, y)), {}}; };
            Shape sheet;
            sheet.quad(at(x, low), at(x + step, low), at(x + step, up), at(x, up));
            made += sheet.shining();
        }
    constexpr int leaves = 3;
    const float leaf = (right - left) / leaves;
    for (int i = 0; i < leaves; ++i) {
        const float x = left + leaf * static_cast<float>(i);
        made += lattice(x, sill, x + leaf, lintel) + lattice(x, lintel, x + leaf, top);
    }
    for (const float y : {sill, lintel, top}) made += box({left, y - 0.12f, 0}, {right, y + 0.12f, 0.2f}, lacquer);
    return made + panel(left, top, right, high, 0.05f, hex(0x140E14)).fading(top, high, beam);
}

/// Creates a wall that faces ahead. The middle of its lower edge is at the origin.
Shape wall(float length, const std::function<float(float, float)>& toMoon)
{
    constexpr int bays = 7;
    const float wide = length / bays;
    Shape made;
    for (int i = 0; i <= bays; ++i) {
        const float x = -length / 2 + wide * static_cast<float>(i);
        made += box({x - 0.28f, 0, 0}, {x + 0.28f, 9, 0.35f}, hex(0x1A0F14)).fading(4.5f, 9, lacquer) +
                box({x - 0.34f, 0, 0}, {x + 0.34f, 0.35f, 0.42f}, stone);
        if (i < bays) made += bay(x, x + wide, toMoon);
    }
    return made;
}

/// Creates the silhouette of a pine branch in front of the moon.
Shape branch()
{
    const Color dark = hex(0x2C3358);
    Shape made = strip(
        {{{-4.6f, 1.1f, 0}, 0.3f}, {{-2.6f, 1.9f, 0}, 0.22f}, {{-0.6f, 2.1f, 0}, 0.15f}, {{1.3f, 2.9f, 0}, 0.05f}},
        {0, 1, 0}, dark);
    for (const auto& [x, y, size] :
         {std::tuple(-2.9f, 2.45f, 1.0f), {-1.5f, 1.75f, 0.75f}, {-0.5f, 2.65f, 0.9f}, {1.2f, 3.15f, 0.65f}})
        for (int i = 0; i < 3; ++i) { // flat clusters of needles
            const float aside = size * 0.55f * static_cast<float>(i - 1),
                        low = y - 0.1f * size * static_cast<float>(i % 2);
            made.triangle({{x + aside - 0.75f * size, low, 0}, dark, {}},
                          {{x + aside + 0.75f * size, low, 0}, dark, {}},
                          {{x + aside, low + 0.5f * size, 0}, dark, {}});
        }
    return made.sheet().shining();
}

/// Creates the far wall, whose paper windows show the moon and a pine branch.
Shape farWall()
{
    Shape made = wall(2 * half, [](float x, float y) { return std::hypot(x + moonX, y - moonY); });
    Shape moon =
        skin(Axis::Ahead, {{0, -moonX, moonY, moonRadius, moonRadius}, {0.02f, -moonX, moonY, moonRadius, moonRadius}},
             {.color = moonlight, .ends = Ends::ClosedEnd, .sides = 28});
    return made + moon.shining() + branch().moved({-moonX + 0.4f, 0.9f, 0.035f});
}

/// Creates the collision mesh of a wall: a simple box, which also serves for raycasts.
Shape outline(float length)
{
    constexpr float thick = 1, high = 9;
    return box({-length / 2 - thick, -0.5f, -thick}, {length / 2 + thick, high, 0.3f}, {});
}

/// Creates a pillar with a lantern on the right.
Shape pillar(Color lamp)
{
    Shape made = skin(Axis::Up, {{-0.1f, 0, 0, 0.62f, 0.62f}, {0.22f, 0, 0, 0.6f, 0.6f}, {0.4f, 0, 0, 0.46f, 0.46f}},
                      {.color = stone, .ends = Ends::ClosedEnd, .sides = 10});
    made += skin(Axis::Up, {{0.35f, 0, 0, 0.4f, 0.4f}, {4.6f, 0, 0, 0.37f, 0.37f}, {9, 0, 0, 0.35f, 0.35f}},
                 {.color = hex(0x1A0F14), .sides = 10})
                .fading(4.6f, 9, lacquer);
    for (const float y : {0.9f, 3.1f})
        made +=
            skin(Axis::Up, {{y, 0, 0, 0.41f, 0.41f}, {y + 0.14f, 0, 0, 0.41f, 0.41f}}, {.color = brass, .sides = 10})
                .shining();
    made += bar({0.3f, 4.1f, 0}, {1.25f, 4.1f, 0}, 0.1f, 0.12f, beam) +
            bar({0.3f, 3.5f, 0}, {0.8f, 4.06f, 0}, 0.07f, 0.07f, beam);
    return made + lantern({1.12f, 4, 0}, 1.25f, lamp);
}

// ---- The large bell

constexpr float bellSize = 2.4f;

/// Creates the frame in which the bell and its striker log hang.
Shape bellFrame()
{
    constexpr float wide = 3.4f;
    Shape made = box({-wide - 0.6f, -0.1f, -1.6f}, {wide + 0.6f, 0.22f, 1.6f}, stone).fading(0, 0.22f, hex(0x6E6874));
    for (const float x : {-wide, wide}) {
        made += bar({x * 1.04f, 0.2f, 0}, {x, 5.1f, 0}, 0.36f, 0.36f, lacquer);
        for (const float z : {-1.3f, 1.3f}) made += bar({x * 1.04f, 0.2f, z}, {x, 2.4f, 0}, 0.16f, 0.16f, beam);
        made += box({x * 1.04f - 0.3f, 0.2f, -0.3f}, {x * 1.04f + 0.3f, 0.5f, 0.3f}, brass).shining();
    }
    return made + bar({-wide - 0.7f, 5, 0}, {wide + 0.7f, 5, 0}, 0.42f, 0.46f, lacquer) +
           bar({-wide - 0.8f, 5.32f, 0}, {wide + 0.8f, 5.32f, 0}, 0.6f, 0.14f, brass).shining();
}

/// Creates the bell, which hangs from the origin. As seen from the entrance of the hall, lantern light comes from the left and
/// moonlight from behind.
Shape greatBell()
{
    const Color metal = hex(0xE0A850), band = hex(0xFFDC8C);
    Shape made = bell(0, bellSize, metal, band);
    for (int i = 0; i < 12; ++i) // two rows of studs
        for (const auto& [y, radius] : {std::pair(-0.62f, 0.435f), {-0.75f, 0.455f}})
            made += ball(Vec3(0, y, radius) * bellSize, Vec3(1, 1, 1) * 0.09f, band, 5, 3)
                        .turned({0, 30 * static_cast<float>(i), 0});
    return made
        .changed([](Point& point) {
            const Vec3 out = Vec3(point.at.x, 0, point.at.z).normalized();
            const float lamp = smooth(-0.5f, 1, -0.93f * out.x - 0.37f * out.z), edge = smooth(-0.35f, 0.05f, out.z);
            const Color warm = lerp(hex(0x5E4C58), hex(0xFFF0D4), lamp);
            point.color = point.color * lerp(warm, hex(0xD8DCFF), 0.7f * edge);
        })
        .shining();
}

/// Creates the striker log of the bell. The log hangs on two ropes, and swings around the origin.
Shape striker()
{
    constexpr float low = -1.08f * bellSize;
    Shape made = tube({{{-0.8f, low, 0}, 0.17f}, {{0.8f, low, 0}, 0.17f}}, plank, 8);
    for (const float x : {-0.5f, 0.5f}) made += bar({x, low, 0}, {x, 0.2f, 0}, 0.035f, 0.035f, rope);
    return made;
}
} // namespace

ModelData makeTower()
{
    ModelData model;
    model.add("Floor", floor(), {}, 0);
    model.add("Floor.solid", box({-half, -0.5f, nearEnd}, {half, 0, farEnd}, {}), {}, 0);
    // Walls fade when the camera is behind them. Side walls do so only from 1 m outside, because characters run along them.
    const auto addWall = [&](const std::string& name, const Shape& wall, float length, float hidesFrom = 0) {
        model.add(name, wall, {}, 0);
        model.add(name + ".solid", outline(length), {}, 0);
        model.add(name + ".hides", outline(length).moved({0, 0, -hidesFrom}), {}, 0);
    };
    const auto isFar = [](float, float) { return 14.0f; };
    addWall("FarWall", farWall(), 2 * half);
    addWall("NearWall", wall(2 * half, isFar), 2 * half);
    addWall("SideWall", wall(farEnd - nearEnd, isFar), farEnd - nearEnd, 1);
    for (const auto& [name, lamp] :
         {std::pair("Pillar", hex(0xF2703A)), {"ColdPillar", hex(0x5E9CE8)}, {"BurntPillar", hex(0x6E2A20)}})
    {
        model.add(name, pillar(lamp), {}, 0);
        model.add(std::string(name) + ".solid", box({-0.5f, -0.3f, -0.5f}, {0.5f, 3, 0.5f}, {}), {}, 0);
    }
    model.add("BellFrame", bellFrame());
    model.add("BellFrame.solid", box({-4, -0.3f, -1.6f}, {4, 3, 1.6f}, {}), {}, 0);
    model.add("Bell", greatBell());
    model.add("Striker", striker());
    addTowerThings(model);
    return model;
}
