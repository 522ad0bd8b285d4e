/*
 * Builds the models of a mine and cave, from tunnel timbers and rails to ore, crystals and rock
 * walls, and stores them by name. As for the interiors, functions in an unnamed namespace assemble
 * a Shape from primitives, and addMine registers it, mostly with a box named ".solid". Several
 * measures are shared by plain numbers, not constants: the cart's wheels match the rails, and
 * frames leave room for a passage. Irregular forms come from fixed seeds and formulas, so they are
 * the same on every run.
 */
#include "models/Things.h"

namespace
{
using namespace colors;

constexpr Color wood = hex(0x8A5C42), darkWood = hex(0x5E3D30), copper = hex(0xD07A48), patina = hex(0x4FA08A),
                rock = hex(0x7A6C6E);

/// A support frame for a tunnel along z, which characters walk through.
Shape frame()
{
    Shape made;
    // The sign of x mirrors the whole side. Legs lean inward, from 2.16 at the foot to 2 at the
    // top, and the brace meets the crossbeam at half that distance. The legs end at 3.2, just
    // inside the beam, whose underside is at 3.16.
    for (const float x : {-2.0f, 2.0f}) {
        made += bar({x * 1.08f, -0.4f, 0}, {x, 3.2f, 0}, 0.34f, 0.34f, wood);
        made += bar({x, 2.3f, 0}, {x * 0.5f, 3.2f, 0}, 0.2f, 0.2f, darkWood);
        made += box({x * 1.04f - 0.2f, 0.5f, -0.2f}, {x * 1.04f + 0.2f, 0.6f, 0.2f}, iron);
    }
    made += bar({-2.5f, 3.35f, 0}, {2.5f, 3.35f, 0}, 0.38f, 0.38f, wood);
    for (const float x : {-1.2f, 0.0f, 1.2f}) made += bar({x, 3.6f, -0.6f}, {x, 3.6f, 0.6f}, 0.3f, 0.1f, darkWood);
    // A hanging lamp.
    made += box({-0.015f, 2.85f, -0.015f}, {0.015f, 3.2f, 0.015f}, iron);
    // Only the glass shines, as the call is chained before the part is added. Cap and foot overlap
    // its ends slightly to leave no gap.
    made += skin(Axis::Up, {{2.5f, 0, 0, 0.1f, 0.1f}, {2.78f, 0, 0, 0.1f, 0.1f}}, {.color = light, .sides = 6})
                .fading(2.45f, 2.75f, hex(0xFFB84A))
                .shining();
    made += skin(Axis::Up, {{2.76f, 0, 0, 0.15f, 0.15f}, {2.9f, 0, 0, 0, 0}}, {.color = iron, .sides = 6}) +
            skin(Axis::Up, {{2.44f, 0, 0, 0.13f, 0.13f}, {2.5f, 0, 0, 0.12f, 0.12f}},
                 {.color = iron, .ends = Ends::Closed, .sides = 6});
    return made;
}

/// A section of rails, 4 m along z.
Shape rails()
{
    Shape made;
    for (int i = 0; i < 5; ++i) {
        // Sleepers lie 0.8 apart and 0.4 from both ends, so the spacing continues when 4 m
        // sections are joined.
        const float z = -1.6f + 0.8f * static_cast<float>(i);
        made += box({-0.75f, -0.08f, z - 0.11f}, {0.75f, 0.06f, z + 0.11f}, i % 2 ? wood : darkWood);
    }
    // The rails rest on the sleepers' tops at 0.06. Their distance of 0.46 from the middle is
    // repeated for the wheels in cart().
    for (const float x : {-0.46f, 0.46f}) made += box({x - 0.04f, 0.06f, -2}, {x + 0.04f, 0.15f, 2}, hex(0x8A8890));
    return made;
}

/// A shaft with a headframe, a bucket on a rope, and a ladder that leads down.
Shape hoist()
{
    // The shaft has no depth: a nearly flat, almost black sheet between the timbers stands in for
    // it.
    Shape made =
        skin(Axis::Up, {{0.36f, 0, 0, 1.25f, 1.25f}, {0.37f, 0, 0, 0, 0}}, {.color = hex(0x08060A), .sides = 4});
    // `side` serves as x for one pair of timbers and as z for the other. The legs keep their x and
    // lean only along z, from 1.35 to 0.27, so they form an A at both ends of the axle beam.
    for (const float side : {-1.35f, 1.35f}) {
        made += bar({side, 0.2f, -1.6f}, {side, 0.2f, 1.6f}, 0.3f, 0.44f, wood);
        made += bar({-1.6f, 0.2f, side}, {1.6f, 0.2f, side}, 0.3f, 0.44f, darkWood);
        for (const float z : {-1.35f, 1.35f}) made += bar({side, -0.4f, z}, {side, 3.6f, z * 0.2f}, 0.2f, 0.2f, wood);
    }
    made += bar({-1.7f, 3.6f, 0}, {1.7f, 3.6f, 0}, 0.3f, 0.3f, darkWood);
    // Wheel, hub, rope and bucket share x = 0 and z = 0.3, and the rope ends at 1.6, the bucket's
    // rim. Move them together.
    made += skin(Axis::Ahead, {{-0.1f, 0, 0, 0.55f, 0.55f}, {0.1f, 0, 0, 0.55f, 0.55f}},
                 {.color = hex(0x9A9298), .ends = Ends::Closed, .sides = 10})
                .moved({0, 3.3f, 0.3f});
    made += box({-0.12f, 3.18f, 0.15f}, {0.12f, 3.42f, 0.45f}, iron);
    made += box({-0.03f, 1.6f, 0.27f}, {0.03f, 3.4f, 0.33f}, hex(0xD8C090));
    made += skin(Axis::Up, {{0.9f, 0, 0.3f, 0.36f, 0.36f}, {1.6f, 0, 0.3f, 0.48f, 0.48f}},
                 {.color = copper, .ends = Ends::Closed, .sides = 8});
    for (const float x : {-1.0f, 1.0f})
        made += skin(Axis::Up, {{2.9f, x, -0.6f, 0.14f, 0.14f}, {3.25f, x, -0.6f, 0.14f, 0.14f}},
                     {.color = light, .ends = Ends::Closed, .sides = 6})
                    .shining();
    for (const float x : {0.55f, 1.05f}) made += bar({x, 0.2f, 0.9f}, {x, 1.9f, 1.5f}, 0.09f, 0.09f, hex(0xC89A68));
    for (int i = 0; i < 5; ++i) {
        // Rungs climb 1.7 for every 0.6 forward, the same slope as the side rails, so they stay on
        // them. The last is at 1.86, just below the rails' end at 1.9.
        const float up = static_cast<float>(i) * 0.2f;
        made += bar({0.55f, 0.5f + up * 1.7f, 1 + up * 0.6f}, {1.05f, 0.5f + up * 1.7f, 1 + up * 0.6f}, 0.07f, 0.07f,
                    hex(0xC89A68));
    }
    return made;
}

Shape nuggets(Vec3 centre, float spread, int count, unsigned seed)
{
    Shape made;
    for (int i = 0; i < count; ++i) {
        // Sets the lumps on a spiral: steps of 2.4 radians, about the golden angle, avoid rows,
        // and the square root spreads them evenly over the area. With spread 0.45 and 7 lumps, the
        // first is in the centre and the last about 0.42 out. A count of 0 gives an empty shape,
        // but `spread` must not be 0, because the height is divided by it.
        const float angle = static_cast<float>(i) * 2.4f,
                    far = spread * std::sqrt(static_cast<float>(i) / static_cast<float>(count));
        made += ball(centre + Vec3(std::sin(angle) * far, 0.1f * (1 - far / spread), std::cos(angle) * far),
                     {0.15f, 0.13f, 0.14f},
                     i % 3 == 1 ? patina
                     : i % 3    ? rock
                                : copper,
                     5, 3, 0.2f, seed + static_cast<unsigned>(i));
    }
    return made.rounded(0);
}

Shape cart()
{
    // The skin goes up the outside to 1, inward at the same height to form the rim, and down the
    // inside to 0.8. It has no floor there; the heap of nuggets at 0.86 covers the opening.
    Shape made =
        skin(Axis::Up,
             {{0.34f, 0, 0, 0.42f, 0.6f}, {1, 0, 0, 0.62f, 0.84f}, {1, 0, 0, 0.56f, 0.78f}, {0.8f, 0, 0, 0.52f, 0.74f}},
             {.color = hex(0x6A5A5E), .ends = Ends::ClosedStart, .sides = 8, .square = 0.9f})
            .rounded(20);
    for (const float z : {-0.42f, 0.42f})
        for (const float x : {-0.46f, 0.46f})
            made += skin(Axis::Ahead, {{-0.05f, 0, 0, 0.2f, 0.2f}, {0.05f, 0, 0, 0.2f, 0.2f}},
                         {.color = iron, .ends = Ends::Closed, .sides = 8})
                        .turned({0, 90, 0})
                        .moved({x, 0.34f, z});
    return made + nuggets({0, 0.86f, 0}, 0.5f, 11, 3);
}

/// Rock with copper veins.
Shape ore()
{
    Shape made = ball({0, 0.35f, 0}, {0.85f, 0.75f, 0.75f}, rock, 8, 5, 0.17f, 7).speckled(0.07f);
    // Recolours two of every eleven triangles (0, 8, 11, 19 and so on), unless their first point
    // is near or below the ground. All three points get the same colour, so veins have sharp
    // edges. This has to run before the lumps are added, or it would recolour those as well.
    for (size_t i = 0; i < made.triangles.size(); ++i)
        if (i * 7 % 11 < 2 && made.triangles[i].points[0].at.y > 0.1f)
            for (Point& point : made.triangles[i].points) point.color = i % 2 ? copper : patina;
    for (const Vec3 at :
         {Vec3(0.5f, 0.75f, 0.42f), Vec3(-0.45f, 0.6f, 0.55f), Vec3(0.05f, 1.05f, 0.1f), Vec3(-0.6f, 0.65f, -0.3f)})
        made += ball(at, {0.17f, 0.15f, 0.16f}, copper, 5, 3, 0.2f, 5);
    return made.rounded(0);
}

Shape crystals(Color color, Color tip)
{
    Shape made = ball({0, 0, 0}, {0.6f, 0.22f, 0.55f}, rock, 7, 4, 0.15f, 3);
    for (const auto& [x, z, lean, height, wide] : {std::tuple(0.0f, 0.0f, 4.0f, 1.5f, 0.2f),
                                                   {0.26f, 0.1f, -22.0f, 1.0f, 0.15f},
                                                   {-0.25f, 0.12f, 24.0f, 0.95f, 0.14f},
                                                   {0.08f, -0.27f, -9.0f, 0.8f, 0.13f},
                                                   {-0.1f, 0.3f, 14.0f, 0.6f, 0.11f}})
    {
        // Colour and speckles are applied while the crystal is upright, so the shading follows its
        // own length. The seed comes from the height, which differs for each crystal.
        const Shape crystal =
            skin(Axis::Up,
                 {{-0.1f, 0, 0, wide * 0.7f, wide * 0.7f}, {height * 0.75f, 0, 0, wide, wide}, {height, 0, 0, 0, 0}},
                 {.color = tip, .sides = 5})
                .fading(0, height * 0.9f, color)
                .speckled(0.12f, static_cast<unsigned>(height * 100));
        // Leaning comes before moving, so a crystal tilts about its own foot, which stays buried
        // in the rock.
        made += crystal.shining().turned({lean * 0.6f, 0, lean}).moved({x, 0.08f, z});
    }
    return made.rounded(0);
}

Shape spikes(bool hanging)
{
    Shape made;
    for (const auto& [x, z, height, wide] :
         {std::tuple(0.0f, 0.0f, 2.1f, 0.42f), {0.6f, 0.2f, 1.2f, 0.3f}, {-0.45f, 0.35f, 0.8f, 0.24f}})
        made += skin(Axis::Up,
                     {{-0.3f, x, z, wide, wide},
                      {height * 0.3f, x, z, wide * 0.6f, wide * 0.6f},
                      {height * 0.7f, x + 0.03f, z, wide * 0.28f, wide * 0.28f},
                      {height, x, z, 0, 0}},
                     {.color = rock, .sides = 6})
                    .speckled(0.06f);
    // The shading limits refer to upright spikes, so the mirroring has to come last. When hanging,
    // y = 0 is the ceiling: the longest tip is at -2.1 and the roots reach 0.3 up into the rock.
    made = made.fading(0, 1.6f, hex(0x5C5054)).rounded(0);
    return hanging ? made.scaled({1, -1, 1}) : made;
}

/// A section of a cave wall, 5 m wide, facing ahead.
Shape wall()
{
    Shape made;
    constexpr int wide = 5, high = 4;
    // Gives the grid point for column i and row j. It depends on nothing else, so neighbouring
    // quads get identical corners and no cracks appear. `push` stays within 0.7 either way, and
    // every row lies 0.35 further back. At both ends of row 1, z is 0.1 - 0.35 = -0.25, so
    // sections fit together.
    auto at = [&](int i, int j) {
        const float push =
            std::sin(static_cast<float>(i * 5 + j * 3)) * 0.4f + std::cos(static_cast<float>(i * 2 - j * 7)) * 0.3f;
        const bool isEnd = i == 0 || i == wide; // equal at both ends, because sections are joined
        return Point{{-2.5f + 5.0f * static_cast<float>(i) / wide, -0.5f + 5.5f * static_cast<float>(j) / high,
                      (isEnd ? 0.1f * static_cast<float>(j % 2) : push) - 0.35f * static_cast<float>(j)},
                     rock,
                     {}};
    };
    // Corners run anticlockwise as seen from ahead, the side the wall faces. It's a single layer
    // with no back.
    for (int i = 0; i < wide; ++i)
        for (int j = 0; j < high; ++j) made.quad(at(i, j), at(i + 1, j), at(i + 1, j + 1), at(i, j + 1));
    return made.speckled(0.08f).fading(-0.3f, 3, hex(0x5A4C50)).rounded(0);
}

Shape torch()
{
    Shape made = bar({0, -0.4f, 0}, {0, 1.5f, 0}, 0.08f, 0.08f, darkWood) +
                 skin(Axis::Up, {{1.42f, 0, 0, 0.07f, 0.07f}, {1.62f, 0, 0, 0.13f, 0.13f}},
                      {.color = iron, .ends = Ends::Closed, .sides = 6});
    // The flame starts at 1.6, just inside the iron bowl that ends at 1.62, so no gap shows.
    made += skin(Axis::Up, {{1.6f, 0, 0, 0.09f, 0.09f}, {1.74f, 0, 0, 0.13f, 0.13f}, {2.1f, 0.02f, 0, 0, 0}},
                 {.color = hex(0xFF8A30), .sides = 5})
                .fading(1.62f, 2, hex(0xFFE690))
                .shining();
    return made;
}
} // namespace

void addMine(ModelData& model)
{
    // Takes two opposite corners, so a box needn't be centred on the origin; the stalagmites' box,
    // for one, reaches further to the right. The name must be the same as the visible model's.
    auto solid = [&](const std::string& name, Vec3 low, Vec3 high) {
        model.add(name + ".solid", box(low, high, {}), {}, 0);
    };
    model.add("MineFrame", frame());
    // Two boxes, one for each leg, leave 3.7 m free between them. A single box around the frame
    // would fill the passage.
    model.add("MineFrame.solid",
              box({-2.35f, -0.4f, -0.2f}, {-1.85f, 2.6f, 0.2f}, {}) +
                  box({1.85f, -0.4f, -0.2f}, {2.35f, 2.6f, 0.2f}, {}),
              {}, 0);
    model.add("Rails", rails());
    model.add("Hoist", hoist());
    solid("Hoist", {-1.6f, -0.4f, -1.6f}, {1.6f, 3.6f, 1.6f});
    model.add("MineCart", cart());
    solid("MineCart", {-0.6f, -0.2f, -0.82f}, {0.6f, 1, 0.82f});
    model.add("Ore", ore());
    solid("Ore", {-0.7f, -0.3f, -0.6f}, {0.7f, 0.95f, 0.6f});
    model.add("Crystals", crystals(hex(0x3E8FA6), hex(0x9FE6E0)), {}, 0.3f);
    solid("Crystals", {-0.4f, -0.3f, -0.4f}, {0.4f, 1.3f, 0.4f});
    model.add("CrystalsRed", crystals(hex(0xA8483E), hex(0xFFC08A)), {}, 0.3f);
    solid("CrystalsRed", {-0.4f, -0.3f, -0.4f}, {0.4f, 1.3f, 0.4f});
    model.add("Stalagmite", spikes(false));
    solid("Stalagmite", {-0.6f, -0.3f, -0.35f}, {0.8f, 1.4f, 0.5f});
    model.add("Stalactite", spikes(true));
    model.add("CaveWall", wall());
    solid("CaveWall", {-2.5f, -0.5f, -1.4f}, {2.5f, 4, 0.2f});
    model.add("Torch", torch());
    solid("Torch", {-0.08f, -0.3f, -0.08f}, {0.08f, 1.7f, 0.08f});
    model.add("Nuggets", nuggets({0, 0.04f, 0}, 0.45f, 7, 2));
}
