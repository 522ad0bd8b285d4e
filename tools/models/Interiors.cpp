/*
 * Builds the scenery models for built-up interiors out of simple primitives and registers them
 * with a model store. Small functions in an unnamed namespace return a Shape by joining boxes,
 * bars, panels, balls, tubes and skins stretched over rings. addInteriors calls them, passes
 * colours where one form serves several models, and stores the results by name. Bulky pieces also
 * get a second, much simpler model named with the suffix ".solid". The functions share no state
 * except the colour constants, so their order doesn't matter, but within a Shape the order of
 * fading, turning, scaling and moving does.
 */
#include "models/Models.h"
#include "models/Things.h"

// Walls, floors and furnishings of dungeons and arenas.

namespace
{
using namespace colors;

constexpr Color lacquer = hex(0x8E2F2A), beam = hex(0x54302E), bronze = hex(0xB98840), patina = hex(0x5FA08C),
                clay = hex(0xB8693F), snow = hex(0xE9F0F6), ember = hex(0xFF7A3A), bone = hex(0xD8CFB4);

// Makes a ring centred on the axis with equal width and depth, for bodies turned as on a lathe.
// Rings that are off centre or oval are written out as {height, x, z, width, depth} instead. A
// colour given here belongs to this one ring, as for the embers in the brazier.
Ring round(float y, float radius, std::optional<Color> color = {})
{
    return {.at = y, .width = radius, .depth = radius, .color = color};
}

// ---- Walls: sections of 6 m, facing ahead

/// Creates a wall with a coping of tiles.
Shape courtWall(Color face, Color foot, Color tile, Color post)
{
    // The wall is centred on x = 0 and starts at -0.8, so its foot is sunk below floor height. The
    // tile heights derive from `high`, but the solid box in addInteriors repeats the total as 3.4
    // and must be changed along with it.
    constexpr float half = 3, high = 2.9f;
    Shape made = box({-half, -0.8f, -0.3f}, {half, high, 0.3f}, face).fading(0, 0.9f, foot);
    // Posts stand 0.08 proud of the wall on both faces. Those at the ends reach 0.2 past the
    // section, so when sections are set 6 m apart, the end posts of neighbours coincide and cover
    // the joint.
    for (const float x : {-half, 0.0f, half}) made += box({x - 0.2f, -0.8f, -0.38f}, {x + 0.2f, high, 0.38f}, post);
    // Twelve rows, 0.5 apart, fill the 6 m exactly: the bars are centred at x + 0.25, so from
    // -2.75 to 2.75. Odd rows are 8% lighter and even ones 8% darker; the factor 1 leaves alpha
    // alone.
    for (int i = 0; i < 12; ++i) { // rows of tiles on both sides of the ridge
        const float x = -half + 0.5f * static_cast<float>(i), k = i % 2 ? 1.08f : 0.92f;
        const Color color = tile * Color{k, k, k, 1};
        for (const float side : {-1.0f, 1.0f})
            made += bar({x + 0.25f, high + 0.08f, side * 0.62f}, {x + 0.25f, high + 0.5f, 0}, 0.5f, 0.1f, color);
    }
    // Both slopes end at z = 0 and height 3.4; this bar lies over that seam.
    return made + bar({-half, high + 0.52f, 0}, {half, high + 0.52f, 0}, 0.22f, 0.2f, ridge);
}

/// Creates the wall of a hall: pillars, lit paper windows, and the eaves of the roof above.
Shape hallWall(Color panelColor, Color paper)
{
    // Unlike the court wall, this one has a single decorated side: its front is the plane z = 0,
    // and windows, pillar and eaves are built forward from there.
    constexpr float half = 3, sill = 1.1f, lintel = 3.6f, high = 6;
    Shape made = box({-half, -0.6f, -0.3f}, {half, high, 0}, panelColor).fading(3.5f, high, hex(0x1C1214));
    for (const float x : {-1.5f, 1.5f}) {
        // The paper lies 0.04 ahead of the wall, as two surfaces in one plane would flicker. The
        // lattice runs from 0.03 to beyond 0.1, so it encloses the paper's edge and still stands
        // out in front.
        made += panel(x - 1.1f, sill, x + 1.1f, lintel, 0.04f, paper).fading(sill, lintel, light).shining();
        // Within this loop `bar` is a number that hides the function of the same name, so the
        // lattice has to be made of boxes.
        for (const float bar : {-1.1f, -0.37f, 0.37f, 1.1f})
            made += box({x + bar - 0.04f, sill, 0.03f}, {x + bar + 0.04f, lintel, 0.1f}, beam);
        // Crossbars reach 0.12 forward and the uprights 0.1, which keeps their fronts out of one
        // plane where they cross.
        for (const float y : {sill, 1.9f, 2.75f, lintel})
            made += box({x - 1.15f, y - 0.05f, 0.03f}, {x + 1.15f, y + 0.05f, 0.12f}, beam);
    }
    // There is one pillar, at the right end. In a row of sections the neighbour supplies the left
    // one, so no pillar is doubled. The shaft starts at 0.3, inside the stone base that ends at
    // 0.35, which hides the seam.
    made += skin(Axis::Up, {{-0.4f, half, 0.2f, 0.42f, 0.42f}, {0.35f, half, 0.2f, 0.4f, 0.4f}},
                 {.color = stone, .ends = Ends::ClosedEnd, .sides = 8}) +
            skin(Axis::Up, {{0.3f, half, 0.2f, 0.3f, 0.3f}, {high, half, 0.2f, 0.27f, 0.27f}},
                 {.color = lacquer, .sides = 8});
    // Rafters sit at -2.5, -1.5 and so on to 2.5. The half metre left at both ends keeps the
    // spacing at 1 m across joined sections.
    for (int i = 0; i < 6; ++i) { // rafters
        const float x = -2.5f + static_cast<float>(i);
        made += bar({x, 5.1f, 0}, {x, 4.75f, 1.7f}, 0.16f, 0.2f, beam);
    }
    return made + bar({-half, 4.45f, 0.2f}, {half, 4.45f, 0.2f}, 0.3f, 0.4f, lacquer) +
           bar({-half, 4.72f, 1.7f}, {half, 4.72f, 1.7f}, 0.2f, 0.3f, bronze);
}

/// Creates a rough wall of bricks with a hole, as if a passage had been walled up and broken open again.
Shape brickWall()
{
    // Bricks are 0.7 long in steps of 0.75 and 0.33 high in steps of 0.36, with nothing behind the
    // narrow gaps. Odd rows are shifted by 0.2 and end at 3.15, past the section's edge; a
    // neighbour 6 m on begins its odd rows at 3.2, so the usual gap of 0.05 continues.
    Shape made;
    constexpr int rows = 9;
    for (int row = 0; row < rows; ++row)
        for (int i = 0; i < 8; ++i) {
            const float x = -3 + 0.75f * static_cast<float>(i) + (row % 2 ? 0.2f : 0),
                        y = 0.36f * static_cast<float>(row);
            // A fixed pattern in place of random numbers, so the wall comes out the same on every
            // run. The remainders by 4, 5 and 3 choose the gaps, the shade and the depth
            // independently.
            const int number = row * 5 + i * 3;
            // Only the rows at 2.52 and 2.88 are high enough. In row 7 the bricks 3 and 7 drop out
            // (35 + 9 = 44), in row 8 the bricks 0 and 4 (40 and 52).
            if (y > 2.3f && number % 4 == 0) continue; // missing bricks at the top
            // The shade runs from 0.85 to 1.09, and fronts lie at 0.2, 0.25 or 0.3. The last is
            // the front of the solid box, so no brick sticks out of it.
            const float k = 0.85f + 0.06f * static_cast<float>(number % 5),
                        out = 0.05f * static_cast<float>(number % 3);
            made += box({x, y - 0.2f, -0.3f}, {x + 0.7f, y + 0.13f, 0.2f + out}, hex(0x9A5C48) * Color{k, k, k, 1});
        }
    return made;
}

/// Creates a section of a barred gate, 3.2 m wide.
Shape bars()
{
    Shape made;
    // Six posts from -1.35 to 1.35, each with a four-sided spike whose last ring has no width and
    // so closes to a point at 3.1.
    for (int i = 0; i < 6; ++i) {
        const float x = -1.35f + 0.54f * static_cast<float>(i);
        made += post(x, 0, -0.4f, 2.7f, 0.07f, patina) +
                skin(Axis::Up, {{2.7f, x, 0, 0.13f, 0.13f}, {3.1f, x, 0, 0, 0}}, {.color = bronze, .sides = 4});
    }
    for (const float y : {0.5f, 1.5f, 2.4f}) made += bar({-1.6f, y, 0}, {1.6f, y, 0}, 0.16f, 0.16f, bronze);
    return made;
}

// ---- Ways to the last chamber: sections of 4 m

Shape carpet()
{
    constexpr float half = 1.5f, long_ = 2;
    // A panel is made upright, so it's tipped by 90 degrees to lie flat and lifted afterwards.
    // Moving it first would turn the lift into a shift along z.
    const auto sheet = [](float x, float y, Color color) {
        return panel(-x, -long_, x, long_, 0, color).turned({-90, 0, 0}).moved({0, y, 0});
    };
    // Layers are stacked 5 mm apart so that they don't flicker, and each is narrower than the one
    // below, which leaves the lower colours as borders.
    return sheet(half, 0.03f, hex(0xD6A24A)) + sheet(half - 0.18f, 0.035f, hex(0x6A3450)) +
           sheet(0.5f, 0.04f, hex(0x4C2440));
}

// Stones are 1 m apart along z and 0.5 m from both ends, so the stride stays even from one 4 m
// section to the next.
Shape steppingStones()
{
    Shape made;
    // Only the first row names std::tuple. Its literals fix the types for the braced rows after
    // it, so the suffixes f and u matter there.
    for (const auto& [x, z, size, seed] : {std::tuple(-0.35f, -1.5f, 0.62f, 3u),
                                           {0.4f, -0.5f, 0.55f, 5u},
                                           {-0.3f, 0.5f, 0.66f, 8u},
                                           {0.35f, 1.5f, 0.58f, 2u}})
        made += ball({x, -0.02f, z}, {size, 0.13f, size * 0.8f}, hex(0xCFCABC), 8, 3, 0.1f, seed).speckled(0.06f, seed);
    return made.rounded(0);
}

/// Creates a paved strip with a border of metal.
Shape inlay()
{
    const auto sheet = [](float from, float to, float y, Color color) {
        return panel(from, -2, to, 2, 0, color).turned({-90, 0, 0}).moved({0, y, 0});
    };
    Shape made = sheet(-1.3f, 1.3f, 0.03f, hex(0x3E5A52));
    // The metal strips lie 0.01 above the base and end flush with its edges, at -1.3 and 1.3.
    for (const float x : {-1.3f, 1.1f}) made += sheet(x, x + 0.2f, 0.04f, hex(0xE0A850));
    // These inlays stand 2 m apart, a distance that also holds across the joint of two sections.
    // Their tops at 0.045 clear the base at 0.03.
    for (const float z : {-1.0f, 1.0f})
        made += skin(Axis::Up, {{0.035f, 0, z, 0.5f, 0.5f}, {0.045f, 0, z, 0.5f, 0.5f}},
                     {.color = hex(0xE0A850), .ends = Ends::ClosedEnd, .sides = 4});
    return made;
}

// ---- Furnishings

Shape flames(float y, float size)
{
    // Three tongues of fire start at height `y`. `size` scales everything, while `scale` changes
    // only a tongue's height. For the brazier, with y = 1.3 and size = 1.1, the tallest tip is at
    // 1.3 + 1.1 * 1.1 = 2.51 and the lowest at about 2.15.
    Shape made;
    for (const auto& [x, z, scale] : {std::tuple(0.0f, 0.0f, 1.0f), {0.2f, 0.1f, 0.7f}, {-0.18f, -0.12f, 0.75f}})
        made += skin(Axis::Up,
                     {{y, x * size, z * size, 0.14f * size, 0.14f * size},
                      {y + 0.3f * size * scale, x * size, z * size, 0.24f * size, 0.24f * size},
                      {y + 1.1f * size * scale, x * size, z * size, 0, 0}},
                     {.color = ember, .sides = 5})
                    .fading(y, y + 0.8f * size, hex(0xFFE690));
    return made.shining();
}

Shape brazier()
{
    // Ring heights may go down again: after the rim at 1.35 the last ring drops to 1.3 and
    // narrows, which forms a sunken bed of embers. The flames start at that same 1.3, so keep the
    // two together.
    Shape made = skin(Axis::Up, {round(0.95f, 0.2f), round(1.15f, 0.62f), round(1.35f, 0.7f), round(1.3f, 0.6f, ember)},
                      {.color = bronze, .ends = Ends::Closed, .sides = 10});
    for (int i = 0; i < 3; ++i)
        made += bar({0.55f, -0.2f, 0}, {0.3f, 1.1f, 0}, 0.12f, 0.12f, iron).turned({0, 120 * static_cast<float>(i), 0});
    return made + flames(1.3f, 1.1f);
}

/// Creates two practice dummies with straw arms.
Shape dummies()
{
    // One figure is built around the origin and used twice. The second is turned by 25 degrees
    // before it's moved, so it turns on its own post and not around the middle of the pair.
    Shape one = post(0, 0, -0.3f, 1.9f, 0.12f, plank) + bar({-0.6f, 1.35f, 0}, {0.6f, 1.42f, 0}, 0.1f, 0.1f, rope) +
                bar({0, 0.85f, 0}, {0.1f, 0.95f, 0.6f}, 0.09f, 0.09f, rope);
    for (const float y : {0.4f, 1.0f, 1.6f}) one += box({-0.17f, y, -0.17f}, {0.17f, y + 0.16f, 0.17f}, red);
    return one.moved({-0.9f, 0, 0}) + one.turned({0, 25, 0}).moved({0.9f, 0, 0.2f});
}

Shape weaponRack()
{
    Shape made = bar({-1.3f, 0.5f, 0}, {1.3f, 0.5f, 0}, 0.12f, 0.12f, lacquer) +
                 bar({-1.3f, 1.35f, 0}, {1.3f, 1.35f, 0}, 0.12f, 0.12f, lacquer);
    for (const float x : {-1.25f, 1.25f}) made += post(x, 0, -0.2f, 1.6f, 0.08f, lacquer);
    for (int i = 0; i < 6; ++i) {
        // The heights repeat as 2, 2.2 and 2.4. The blade starts at `high` and z = -0.1, exactly
        // where the leaning shaft ends, so the two must change together.
        const float x = -1 + 0.4f * static_cast<float>(i), high = 2 + 0.2f * static_cast<float>(i % 3);
        made +=
            bar({x, 0, 0.25f}, {x, high, -0.1f}, 0.05f, 0.05f, plank) +
            skin(Axis::Up,
                 {{high, x, -0.1f, 0.05f, 0.03f}, {high + 0.15f, x, -0.1f, 0.1f, 0.03f}, {high + 0.5f, x, -0.1f, 0, 0}},
                 {.color = hex(0xC6CCD6), .sides = 4});
    }
    return made;
}

Shape drum()
{
    // The drum lies along z, so its rings read {z, x, height, ...} with the centre 1.5 up. The
    // pale cylinder runs through the whole barrel, but the bulge of up to 1.05 hides its middle.
    // It shows only from about 0.63 outward, as the two drumheads.
    Shape made =
        skin(Axis::Ahead, {{-0.7f, 0, 1.5f, 0.85f, 0.85f}, {0, 0, 1.5f, 1.05f, 1.05f}, {0.7f, 0, 1.5f, 0.85f, 0.85f}},
             {.color = hex(0xB5382C), .sides = 14}) +
        skin(Axis::Ahead, {{-0.72f, 0, 1.5f, 0.87f, 0.87f}, {0.72f, 0, 1.5f, 0.87f, 0.87f}},
             {.color = hex(0xEADCC0), .ends = Ends::Closed, .sides = 14});
    // On both sides two legs cross in an X, at z = 0 and a height of about 0.6.
    for (const float x : {-0.9f, 0.9f})
        made += bar({x, -0.2f, -0.5f}, {x * 0.8f, 1.1f, 0.3f}, 0.14f, 0.14f, beam) +
                bar({x, -0.2f, 0.5f}, {x * 0.8f, 1.1f, -0.3f}, 0.14f, 0.14f, beam);
    return made;
}

Shape jar(Vec3 at, float size, Color color)
{
    // The profile climbs to the lip at 1.3, then turns inward and down to a dark ring at 1.25, and
    // closing that ring makes the mouth look deep. Scaling comes before moving, so `at` is the
    // final place of the base whatever the size.
    return skin(Axis::Up,
                {round(0, 0.3f), round(0.5f, 0.55f), round(0.9f, 0.5f), round(1.15f, 0.25f), round(1.3f, 0.32f),
                 round(1.25f, 0.2f, hex(0x33201A))},
                {.color = color, .ends = Ends::ClosedEnd, .sides = 9})
        .scaled({size, size, size})
        .moved(at);
}

Shape jars()
{
    return jar({0, -0.05f, 0}, 1.1f, clay) + jar({1.1f, -0.05f, 0.2f}, 0.8f, hex(0xD08A55)) +
           jar({0.5f, -0.05f, 0.95f}, 0.6f, hex(0x8E4A30));
}

/// Creates a domed kiln with a glowing mouth and a chimney.
Shape kiln()
{
    // Dome and chimney are one skin: the rings narrow to 0.45 at 2.6 and then hardly change up to
    // 3.9.
    Shape made = skin(Axis::Up,
                      {round(-0.4f, 2.3f), round(0.6f, 2.25f), round(1.7f, 1.7f), round(2.4f, 0.8f), round(2.6f, 0.45f),
                       round(3.9f, 0.38f)},
                      {.color = hex(0x9C6248), .ends = Ends::ClosedEnd, .sides = 12})
                     .speckled(0.07f)
                     .fading(2, 3.9f, hex(0x3A2A28));
    // The glowing panel is set 0.03 ahead of the porch, whose front is at 2.4; there's no real
    // opening behind it.
    return made + box({-0.85f, -0.2f, 1.7f}, {0.85f, 1.5f, 2.4f}, hex(0x74483A)) +
           panel(-0.55f, 0.05f, 0.55f, 1.15f, 2.43f, ember).fading(0, 1.2f, hex(0xFFE690)).shining();
}

Shape coins()
{
    // Both heaps are centred at floor height, so just their upper halves show.
    Shape made = ball({0, 0, 0}, {1.5f, 0.6f, 1.3f}, hex(0xE8B040), 12, 6, 0.12f, 4).speckled(0.14f) +
                 ball({1.2f, 0, 0.7f}, {0.8f, 0.35f, 0.7f}, hex(0xF2C860), 9, 5, 0.12f, 7).speckled(0.14f);
    // The chest and its band turn about the origin, not about their own middle. They need the same
    // angle, or the band, which is 0.04 larger all round, would no longer fit the chest.
    made += box({-0.9f, 0.2f, -0.5f}, {0.2f, 0.95f, 0.2f}, hex(0x74402E)).turned({0, 20, 0}) +
            box({-0.94f, 0.5f, -0.54f}, {0.24f, 0.6f, 0.24f}, hex(0xF2C860)).turned({0, 20, 0});
    return made.rounded(0);
}

/// Creates a bronze column with a green patina and a ring of light.
Shape bronzePillar()
{
    // Rings at 0.3 and 0.35 make the step from the base to the shaft. The bands are slightly wider
    // than the shaft at their height: at 1.5 it has tapered to about 0.59 and the lit band has
    // 0.64. All three skins have eight sides, so their faces line up.
    return skin(Axis::Up,
                {round(-0.5f, 0.95f), round(0.3f, 0.9f), round(0.35f, 0.62f), round(3.9f, 0.52f), round(4, 0.85f),
                 round(4.5f, 0.95f)},
                {.color = patina, .ends = Ends::ClosedEnd, .sides = 8})
               .speckled(0.06f)
               .rounded(0) +
           skin(Axis::Up, {round(1.5f, 0.64f), round(1.75f, 0.64f)}, {.color = hex(0xFFC868), .sides = 8}).shining() +
           skin(Axis::Up, {round(2.9f, 0.62f), round(3.0f, 0.62f)}, {.color = bronze, .sides = 8});
}

/// Creates glowing mushrooms.
Shape mushrooms()
{
    Shape made;
    for (const auto& [x, z, high, wide] :
         {std::tuple(0.0f, 0.0f, 1.3f, 0.6f), {0.6f, 0.3f, 0.8f, 0.42f}, {-0.5f, 0.4f, 0.55f, 0.34f}})
        made += tube({{{x, -0.1f, z}, 0.09f}, {{x, high, z}, 0.07f}}, hex(0xD8E0F0), 5) +
                skin(Axis::Up,
                     {{high - 0.08f, x, z, wide, wide},
                      {high + 0.12f, x, z, wide * 0.75f, wide * 0.75f},
                      {high + 0.26f, x, z, 0, 0}},
                     {.color = hex(0x5C8CD8), .ends = Ends::ClosedStart, .sides = 8})
                    .shining();
    return made;
}

/// Creates a tall, finger-like stone with a paler tip.
Shape stoneFinger()
{
    // The ring centres drift to x = 0.34 and z = 0.22, which bends the stone. Rings that widen
    // again at 1.8 and 3.7 form the bulges of the joints, and the last one, of no width, closes
    // the tip.
    return skin(Axis::Up,
                {{-0.6f, 0, 0, 0.95f, 0.85f},
                 {1.6f, 0.05f, 0, 0.8f, 0.72f},
                 {1.8f, 0.05f, 0.05f, 0.88f, 0.8f},
                 {3.5f, 0.15f, 0.1f, 0.7f, 0.62f},
                 {3.7f, 0.15f, 0.1f, 0.76f, 0.68f},
                 {5, 0.3f, 0.2f, 0.52f, 0.46f},
                 {5.5f, 0.34f, 0.22f, 0, 0}},
                {.color = hex(0xB4A08C), .sides = 8})
               .speckled(0.05f)
               .fading(0, 2.5f, hex(0x7C6A60)) +
           box({0.1f, 4.6f, 0.55f}, {0.6f, 5.15f, 0.68f}, hex(0xE6DACA)).turned({-6, 0, 0});
}

Shape mud()
{
    // A nearly flat disc: the rings shrink inward while rising by just 0.035, so their colours
    // appear as nested patches. The empty braces skip a field to reach the colour.
    return skin(Axis::Up,
                {{0.02f, 0, 0, 3.4f, 2.6f},
                 {0.05f, 0, 0, 3, 2.2f, {}, hex(0x4A3322)},
                 {0.055f, 0.2f, 0, 1.8f, 1.2f, {}, hex(0x6E5238)}},
                {.color = hex(0x5E4430), .ends = Ends::ClosedEnd, .sides = 14});
}

Shape fallenTrunk()
{
    // The cut face is made at the origin looking ahead, turned to look along -x and then moved to
    // -2.62, just outside the trunk's end at -2.6. It's left out of the speckling.
    return (tube({{{-2.6f, 0.4f, 0}, 0.5f}, {{2.2f, 0.35f, 0.3f}, 0.38f}}, hex(0x6E5040), 8) +
            tube({{{0.6f, 0.5f, 0}, 0.16f}, {{1.1f, 1.5f, 0.5f}, 0.06f}}, hex(0x6E5040), 5))
               .speckled(0.08f) +
           skin(Axis::Ahead, {{0, 0, 0, 0.42f, 0.42f}, {0.03f, 0, 0, 0.4f, 0.4f}},
                {.color = hex(0xC89A70), .ends = Ends::ClosedEnd, .sides = 8})
               .turned({0, -90, 0})
               .moved({-2.62f, 0.4f, 0});
}

/// Creates a high cedar with a red trunk and flat branches.
Shape cedar()
{
    Shape made = tube({{{0, -0.4f, 0}, 0.85f}, {{0, 0.8f, 0}, 0.55f}, {{0, 9, 0}, 0.15f}}, hex(0x8E5038), 8, Ends::Open)
                     .speckled(0.07f);
    for (int i = 0; i < 7; ++i) {
        // `part` runs from 0 to 6/7 and never reaches 1, so the top branch is at 8.34, still below
        // the trunk's tip at 9, and keeps a width of about 0.93. Steps of 137 degrees, close to
        // the golden angle, keep branches from lining up above each other.
        const float part = static_cast<float>(i) / 7, y = 3.2f + 6 * part, wide = 2.6f * (1 - part * 0.75f);
        const float turn = 137 * static_cast<float>(i);
        // Shading is applied while the branch is still at the origin, so its limits are relative
        // to the branch. The turn then swings the offset from the trunk around, and the lift comes
        // last.
        made += ball({0.5f * (1 - part), 0, 0}, {wide, 0.5f, wide * 0.85f}, lerp(hex(0x3A6E54), hex(0x6A9A62), part), 8,
                     4, 0.12f, 3 + static_cast<unsigned>(i))
                    .fading(-0.5f, 0.4f, hex(0x264A3E))
                    .turned({0, turn, 0})
                    .moved({0, y, 0});
    }
    return made.rounded(0);
}

/// Creates a bare tree. `bark` with `snow` on it, or charred.
Shape bareTree(Color bark, bool hasSnow)
{
    Shape made = tube({{{0, -0.3f, 0}, 0.3f}, {{0.1f, 2, 0}, 0.2f}, {{-0.1f, 4.4f, 0.1f}, 0.1f}, {{0, 5.8f, 0}, 0.02f}},
                      bark, 6);
    for (int i = 0; i < 8; ++i) {
        // Branches shorten from 1.9 to 0.78 on the way up, and 2.4 radians is again about the
        // golden angle. The middle point of a branch is lowered by 0.1, so it sags before rising
        // to its tip.
        const float y = 1.7f + 0.45f * static_cast<float>(i), angle = 2.4f * static_cast<float>(i),
                    far = 1.9f - 0.16f * static_cast<float>(i);
        const Vec3 from(0, y, 0), to(std::sin(angle) * far, y + 1, std::cos(angle) * far);
        made += tube({{from, 0.1f}, {(from + to) * 0.5f - Vec3(0, 0.1f, 0), 0.07f}, {to, 0.02f}}, bark, 4);
        if (hasSnow) made += ball((from + to) * 0.5f + Vec3(0, 0.08f, 0), {0.4f, 0.09f, 0.3f}, snow, 6, 3);
    }
    return made;
}

Shape snowPine()
{
    Shape made = tube({{{0, -0.3f, 0}, 0.3f}, {{0, 1.5f, 0}, 0.22f}}, hex(0x5E4038), 6, Ends::Open);
    for (int i = 0; i < 4; ++i) {
        // Each cone is 2 high but the next starts just 1.3 further up, so they overlap by 0.7 and
        // hide the missing trunk above 1.5. The first ring lies above the second, which gives the
        // cone a hollow underside.
        const float low = 1 + 1.3f * static_cast<float>(i), wide = 1.9f - 0.42f * static_cast<float>(i);
        made += skin(Axis::Up,
                     {round(low + 0.2f, wide * 0.3f), round(low, wide), round(low + 0.5f, wide * 0.72f, snow),
                      round(low + 2, 0)},
                     {.color = hex(0x4A7068), .sides = 9})
                    .turned({0, 20 * static_cast<float>(i), 0});
    }
    return made.rounded(0);
}

Shape snowBank()
{
    return (ball({0, -0.1f, 0}, {2.2f, 0.7f, 1.6f}, snow, 11, 5, 0.1f, 3) +
            ball({1.7f, -0.1f, 0.5f}, {1.2f, 0.45f, 1}, snow, 9, 4, 0.1f, 6))
        .speckled(0.02f)
        .fading(-0.1f, 0.4f, hex(0xB4C8DE));
}

/// Creates the ribs of a huge animal, half buried.
Shape ribs()
{
    Shape made;
    for (int i = 0; i < 5; ++i)
        for (const float side : {-1.0f, 1.0f}) {
            // The ribs are highest in the middle: 1.46, 1.68, 1.9, 1.68, 1.46. `side` mirrors x
            // for the opposite rib.
            const float z = -1.6f + 0.8f * static_cast<float>(i),
                        high = 1.9f - 0.22f * std::abs(static_cast<float>(i) - 2);
            made += tube({{{side * 0.9f, -0.3f, z}, 0.13f},
                          {{side * 1.1f, high * 0.6f, z}, 0.11f},
                          {{side * 0.6f, high, z + 0.1f}, 0.07f},
                          {{side * 0.1f, high * 1.06f, z + 0.1f}, 0.03f}},
                         bone, 5);
        }
    return made + ball({0, 0.25f, 2.6f}, {0.6f, 0.5f, 0.75f}, bone, 8, 5) +
           ball({0.25f, 0.35f, 3.2f}, {0.13f, 0.15f, 0.15f}, hex(0x2A2420), 5, 3) +
           ball({-0.25f, 0.35f, 3.2f}, {0.13f, 0.15f, 0.15f}, hex(0x2A2420), 5, 3);
}

/// Creates a stone figure with folded arms on a pedestal.
Shape statue(Color color)
{
    // The forearms run from one shoulder across to the other side and forward to z = 0.45. They
    // end at 2 and 1.95, so they cross without lying in one plane.
    return (box({-0.75f, -0.4f, -0.75f}, {0.75f, 0.8f, 0.75f}, hex(0x6E6874)) +
            skin(Axis::Up,
                 {{0.8f, 0, 0, 0.62f, 0.5f},
                  {1.6f, 0, 0, 0.48f, 0.38f},
                  {2.6f, 0, 0, 0.66f, 0.4f},
                  {2.95f, 0, 0, 0.2f, 0.2f}},
                 {.color = color, .ends = Ends::ClosedEnd, .sides = 8}) +
            ball({0, 3.25f, 0}, {0.28f, 0.34f, 0.3f}, color, 8, 6) +
            ball({0, 3.62f, -0.05f}, {0.12f, 0.12f, 0.12f}, color, 6, 4) +
            bar({-0.62f, 2.3f, 0.1f}, {0.3f, 2, 0.45f}, 0.2f, 0.22f, color) +
            bar({0.62f, 2.3f, 0.1f}, {-0.3f, 1.95f, 0.45f}, 0.2f, 0.22f, color))
        .speckled(0.04f);
}

/// Creates a screen with a long scroll.
Shape scroll()
{
    // The brush stroke is at z = 0.05, ahead of the paper's front at 0.03.
    return post(-0.9f, 0, -0.2f, 3, 0.07f, beam) + post(0.9f, 0, -0.2f, 3, 0.07f, beam) +
           bar({-1.1f, 3, 0}, {1.1f, 3, 0}, 0.12f, 0.14f, lacquer) +
           box({-0.65f, 0.6f, -0.03f}, {0.65f, 2.9f, 0.03f}, hex(0xEFE4CC)) +
           box({-0.7f, 0.5f, -0.06f}, {0.7f, 0.62f, 0.06f}, lacquer) +
           strip({{{0.1f, 2.5f, 0.05f}, 0.2f},
                  {{-0.15f, 1.9f, 0.05f}, 0.3f},
                  {{0.2f, 1.3f, 0.05f}, 0.16f},
                  {{-0.1f, 0.9f, 0.05f}, 0.02f}},
                 {-1, 0, 0}, hex(0x2A2426))
               .sheet();
}
} // namespace

void addInteriors(ModelData& model)
{
    // Stores the visible model and, if a solid was given, its plain companion under name +
    // ".solid". The default is a Shape without triangles, which registers nothing; flat or soft
    // things such as the carpet, mud and snow bank rely on that.
    const auto add = [&](const std::string& name, const Shape& shape, const Shape& solid = {}) {
        model.add(name, shape);
        if (!solid.triangles.empty()) model.add(name + ".solid", solid, {}, 0);
    };
    // Makes a box centred on x and z. `height` counts from the floor, and 0.4 below it is added:
    // block(6, 3.4f, 0.7f) spans -3 to 3, -0.4 to 3.4 and -0.35 to 0.35.
    const auto block = [](float width, float height, float depth) {
        return box({-width / 2, -0.4f, -depth / 2}, {width / 2, height, depth / 2}, {});
    };
    add("CourtWall", courtWall(hex(0xD8CCBC), hex(0x8A8088), tiles, timber), block(6, 3.4f, 0.7f));
    add("ClayWall", courtWall(clay, hex(0x8A4A30), hex(0x9C5A40), hex(0x8A4A30)), block(6, 3.4f, 0.7f));
    add("WoodWall", courtWall(hex(0x8E5A3E), hex(0x4E5A3C), hex(0x4E7050), hex(0x6A3E2C)), block(6, 3.4f, 0.7f));
    add("HallWall", hallWall(hex(0x6A2E2A), hex(0xE8A860)), block(6, 6, 0.8f));
    add("MasterWall", hallWall(hex(0x3A4450), hex(0xC8D4E0)), block(6, 6, 0.8f));
    add("BrickWall", brickWall(), block(6, 2.9f, 0.6f));
    add("BronzeBars", bars(), block(3.3f, 2.7f, 0.4f));
    add("Carpet", carpet());
    add("SteppingStones", steppingStones());
    add("Inlay", inlay());
    add("Brazier", brazier(), block(1.1f, 1.5f, 1.1f));
    add("Dummies", dummies(), block(2.4f, 1.9f, 0.5f));
    add("WeaponRack", weaponRack(), block(2.8f, 1.8f, 0.5f));
    add("Drum", drum(), block(1.9f, 2.4f, 1.5f));
    // The jars stand off to one side of the origin, so a centred block wouldn't fit them.
    add("Jars", jars(), box({-0.6f, -0.3f, -0.6f}, {1.5f, 1.4f, 1.3f}, {}));
    add("Kiln", kiln(), block(4, 2.6f, 4));
    add("Coins", coins(), block(2.4f, 0.6f, 2));
    add("BronzePillar", bronzePillar(), block(1.5f, 4, 1.5f));
    add("Mushrooms", mushrooms());
    add("StoneFinger", stoneFinger(), block(1.7f, 5, 1.5f));
    add("Mud", mud());
    add("FallenTrunk", fallenTrunk(), block(5, 0.8f, 0.9f));
    // For trees the solid covers just the trunk up to 3 m, not the spreading branches.
    add("Cedar", cedar(), block(1, 3, 1));
    add("Birch", bareTree(hex(0xE2DCD4), true), block(0.5f, 3, 0.5f));
    add("CharredTree", bareTree(hex(0x2E282A), false), block(0.5f, 3, 0.5f));
    add("SnowPine", snowPine(), block(0.5f, 3, 0.5f));
    add("SnowBank", snowBank());
    add("Ribs", ribs());
    add("Statue", statue(hex(0xA8A2AA)), block(1.5f, 3, 1.5f));
    add("JadeStatue", statue(hex(0x78B8A0)), block(1.5f, 3, 1.5f));
    add("Scroll", scroll(), block(2, 2.5f, 0.2f));
}
