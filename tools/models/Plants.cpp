/*
 * Builds trees, bamboo, rocks, grasses and flowers from simple geometry and adds them to a model
 * under fixed names. addPlants is the entry point: it calls one builder per plant, with sizes,
 * colours and a seed, and the builders join tubes, balls and strips into one Shape. Variation
 * comes from the seeds, so changing a seed changes the look of that plant. Some names get
 * companions ending in ".solid" or ".hides", which are much simpler shapes that must be kept in
 * line with the visible one by hand.
 */
#include "models/Things.h"

#include <random>

namespace
{
using namespace colors;

constexpr Color bark = hex(0x5E4038), pale = hex(0x8A6A52);

// Random numbers that depend only on the seed. Each call uses up one number, so an additional call
// in a builder changes the values that follow it.
class Chance
{
public:
    explicit Chance(unsigned seed) : random_(seed) {}
    // Has 10000 possible steps and doesn't reach `high`: between 0 and 40, the largest result is
    // 39.996.
    float between(float low, float high) { return low + (high - low) * static_cast<float>(random_() % 10000) / 10000; }

private:
    std::mt19937 random_;
};

/// Creates a rounded mass of foliage, with `color` at the top and `below` at the bottom.
Shape crown(Vec3 centre, Vec3 radius, Color color, Color below, unsigned seed, int sides = 8, int rings = 5)
{
    // The colour changes within a band around the centre. For a centre at 3.1 and a vertical
    // radius of 0.85, it runs from 2.42 to about 3.53.
    return ball(centre, radius, color, sides, rings, 0.09f, seed)
        .fading(centre.y - radius.y * 0.8f, centre.y + radius.y * 0.5f, below)
        .speckled(0.05f, seed)
        .rounded(0);
}

// Builds a trunk with five overlapping cones of branches, all in proportion to `height`.
Shape pine(unsigned seed, float height)
{
    Chance chance(seed);
    // The trunk starts below height 0, so its foot stays buried where the ground dips a little. It
    // ends at half the height, within the third tier, which spans 0.464 to 0.804 of the height.
    Shape made =
        tube({{{0, -0.4f, 0}, 0.42f}, {{0, 0.5f, 0}, 0.3f}, {{0, height * 0.5f, 0}, 0.2f}}, bark, 6, Ends::Open);
    constexpr int tiers = 5;
    for (int i = 0; i < tiers; ++i) {
        const float part = static_cast<float>(i) / tiers;
        // Tiers start 0.132 of the height apart but are up to 0.34 tall, so they overlap. The last
        // one would end at 1.068 of the height and is cut to the height itself.
        const float low = height * (0.2f + part * 0.66f), top = std::min(low + height * 0.34f, height);
        // From the lowest to the highest tier, the radius shrinks from 0.27 to about 0.106 of the
        // height.
        const float wide = height * 0.27f * (1 - part * 0.76f);
        const Color green = lerp(hex(0x35604F), hex(0x5C8C62), part);
        // Hanging branches with random variation.
        Shape tier = skin(Axis::Up,
                          {{low + height * 0.05f, 0, 0, wide * 0.35f, wide * 0.35f},
                           {low, 0, 0, wide, wide},
                           {low + height * 0.07f, 0, 0, wide * 0.62f, wide * 0.62f},
                           {top, 0, 0, 0, 0}},
                          {.color = green, .sides = 9});
        // Nine sides repeat every 40 degrees, so this range covers all the different orientations
        // of a tier.
        const float turn = chance.between(0, 40), droop = height * 0.018f;
        made += tier.changed([&](Point& p) {
                        // Numbers the corners by their direction. `atan2` gives -4.5 to 4.5 after
                        // scaling; adding 20 makes this positive, so that `% 2` yields 0 or 1, and
                        // keeps even numbers even. The numbering needs the unrotated tier, hence
                        // `turned` comes later.
                        const int around =
                            static_cast<int>(std::lround(std::atan2(p.at.x, p.at.z) * 9 / 6.2831853f + 20));
                        // Selects the rim, as the next ring has just 0.62 of its radius. Odd
                        // corners move in and up, even ones out and down, which gives a jagged
                        // edge. Since nine is odd, at least two neighbours move alike.
                        if (std::hypot(p.at.x, p.at.z) > wide * 0.9f) {
                            p.at = p.at * (around % 2 ? Vec3(0.82f, 1, 0.82f) : Vec3(1.04f, 1, 1.04f));
                            p.at.y += around % 2 ? droop : -droop;
                            p.color = p.color * Color{1.14f, 1.12f, 1.05f, 1};
                        }
                    })
                    .turned({0, turn, 0})
                    .speckled(0.05f, seed + static_cast<unsigned>(i))
                    .rounded(0);
    }
    return made;
}

Shape maple(unsigned seed)
{
    // The top of the trunk ends inside the large crown, which hides its open end.
    Shape made = tube(
        {{{0, -0.4f, 0}, 0.6f}, {{0.02f, 0.5f, 0}, 0.36f}, {{0.1f, 1.5f, 0.05f}, 0.27f}, {{-0.05f, 2.6f, 0}, 0.2f}},
        bark, 6, Ends::Open);
    // Branches start inside the trunk and end inside one of the side crowns, so neither open end
    // shows. Moving a crown means moving its branch too.
    made += tube({{{0.08f, 1.4f, 0.04f}, 0.17f}, {{0.9f, 2.4f, 0.2f}, 0.1f}}, bark, 5, Ends::Open);
    made += tube({{{0.05f, 1.6f, 0}, 0.16f}, {{-0.85f, 2.5f, -0.2f}, 0.1f}}, bark, 5, Ends::Open);
    const Color dark = hex(0x9A3424);
    // The crowns overlap into one mass. Different seeds keep them from having the same bumps.
    made += crown({0, 3.1f, 0}, {1.45f, 0.85f, 1.35f}, hex(0xDB6A2C), dark, seed, 9);
    made += crown({0.95f, 2.65f, 0.35f}, {0.9f, 0.6f, 0.85f}, hex(0xE0752E), dark, seed + 1);
    made += crown({-1, 2.75f, -0.25f}, {0.9f, 0.62f, 0.9f}, hex(0xCF5428), dark, seed + 2);
    made += crown({-0.05f, 3.85f, -0.1f}, {0.85f, 0.6f, 0.8f}, hex(0xF0973C), hex(0xC9562A), seed + 3);
    return made;
}

// Built like the maple, but with flatter crowns: the largest is 1.7 wide and 0.68 high in radius.
// Here too the two branches end inside the side crowns.
Shape cherry(unsigned seed)
{
    Shape made =
        tube({{{0, -0.4f, 0}, 0.6f}, {{0.05f, 0.5f, 0}, 0.36f}, {{0.3f, 1.5f, 0.1f}, 0.28f}, {{0.2f, 2.5f, 0}, 0.2f}},
             hex(0x4A3034), 6, Ends::Open);
    made += tube({{{0.28f, 1.4f, 0.08f}, 0.18f}, {{-0.7f, 2.3f, 0.3f}, 0.1f}}, hex(0x4A3034), 5, Ends::Open);
    made += tube({{{0.28f, 1.7f, 0.08f}, 0.16f}, {{1.3f, 2.35f, -0.3f}, 0.09f}}, hex(0x4A3034), 5, Ends::Open);
    const Color dark = hex(0xC26E86);
    made += crown({0.15f, 2.95f, 0}, {1.7f, 0.68f, 1.6f}, hex(0xF6B9C4), dark, seed, 10);
    made += crown({1.4f, 2.5f, -0.35f}, {1, 0.48f, 0.95f}, hex(0xF3A9B8), dark, seed + 1);
    made += crown({-1, 2.5f, 0.45f}, {1.1f, 0.5f, 1}, hex(0xF5B2BF), dark, seed + 2);
    made += crown({0.1f, 3.5f, 0.05f}, {1, 0.5f, 0.95f}, hex(0xFCD3D8), hex(0xE79AAC), seed + 3);
    return made;
}

Shape willow(unsigned seed)
{
    Chance chance(seed);
    Shape made = tube(
        {{{0, -0.4f, 0}, 0.8f}, {{0.05f, 0.6f, 0}, 0.5f}, {{-0.1f, 1.9f, 0.05f}, 0.38f}, {{0.15f, 3.2f, 0}, 0.26f}},
        hex(0x6A5646), 7, Ends::Open);
    const Color leaf = hex(0xA9B65A), dark = hex(0x6C8242);
    made += crown({0.1f, 3.85f, 0}, {1.7f, 1.3f, 1.65f}, leaf, dark, seed, 9);
    made += crown({0.9f, 3.5f, 0.7f}, {1.1f, 0.95f, 1.05f}, hex(0xB5BF62), dark, seed + 1, 7, 4);
    made += crown({-1, 3.45f, -0.4f}, {1.1f, 0.95f, 1.05f}, hex(0x9DAE55), dark, seed + 2, 7, 4);
    constexpr int strands = 22; // hanging strands all around
    for (int i = 0; i < strands; ++i) {
        // Strands are about 16.4 degrees apart, shifted by up to 0.3 of that distance. Two
        // neighbours can thus come closer, to 0.4 of the distance, but never swap places.
        const float angle = (static_cast<float>(i) + chance.between(-0.3f, 0.3f)) / strands * 6.2831853f,
                    far = chance.between(1.45f, 2.05f);
        // `out` points away from the trunk and `across` is horizontal and at right angles to it,
        // so the width of a strand follows the outline of the tree.
        const Vec3 out(std::sin(angle), 0, std::cos(angle)), across = cross({0, 1, 0}, out);
        const float low = chance.between(0.75f, 2.1f), wide = chance.between(0.4f, 0.62f);
        // A strand leaves the crown at height 4, swings outwards until 3.2 and then hangs almost
        // straight down, narrowing to a tip between 0.75 and 2.1 above the ground.
        made += strip({{out * (far * 0.86f) + Vec3(0, 4, 0), wide * 0.6f},
                       {out * far + Vec3(0, 3.2f, 0), wide},
                       {out * (far + 0.12f) + Vec3(0, low, 0), 0.05f}},
                      across * -1, i % 3 ? leaf : hex(0xC2CA6E))
                    .sheet()
                    .fading(low, 3.4f, hex(i % 2 ? 0x8CA04C : 0x7E9448));
    }
    return made.rounded(0);
}

Shape bamboo(unsigned seed, int stalks)
{
    Chance chance(seed);
    Shape made;
    for (int i = 0; i < stalks; ++i) {
        // Steps of 2.4 radians, about 137.5 degrees, with a distance that grows with the square
        // root, spread the stalks evenly for any number of them. The sixth stands about 0.87 from
        // the middle.
        const float angle = static_cast<float>(i) * 2.4f, far = 0.2f + 0.3f * std::sqrt(static_cast<float>(i));
        const Vec3 foot(std::sin(angle) * far, -0.3f, std::cos(angle) * far);
        // Stalks lean away from the middle, the outer ones more, so that the clump opens towards
        // the top.
        const Vec3 lean(foot.x * 1.1f + chance.between(-0.3f, 0.3f), chance.between(4.8f, 7.4f),
                        foot.z * 1.1f + chance.between(-0.3f, 0.3f));
        // Point on a stalk, from the foot at 0 to the tip at 1. Height grows evenly but the
        // sideways shift with the square: halfway up, a stalk has made a quarter of its lean.
        auto at = [&](float t) { return foot + Vec3(lean.x * t * t, lean.y * t, lean.z * t * t); };
        const Color green = lerp(hex(0x7FA24E), hex(0xB3B65C), chance.between(0, 1));
        // Segments overlap by 0.01 of the stalk, which leaves no gaps in the bend. A segment
        // starts thinner than the previous one ends, 0.124 after 0.14, and this step forms the
        // visible joint.
        for (const float part : {0.0f, 0.33f, 0.66f}) // pale at the start of a segment
            made +=
                tube({{at(part), 0.15f - part * 0.08f}, {at(part + 0.34f), 0.14f - part * 0.09f}}, green, 3, Ends::Open)
                    .fading(at(part).y, at(part).y + 0.6f, hex(0xDDDBA0));
        for (int leaf = 0; leaf < 11; ++leaf) {
            const float turn = static_cast<float>(leaf) * 2.4f + chance.between(-0.4f, 0.4f),
                        length = chance.between(0.85f, 1.35f);
            // Leaves sit from 0.45 of the stalk up to its very tip, as 0.45 + 10 * 0.055 is 1. The
            // lower part stays bare.
            const Vec3 from = at(0.45f + 0.055f * static_cast<float>(leaf)), out(std::sin(turn), 0, std::cos(turn)),
                       across = cross({0, 1, 0}, out);
            const Color color = lerp(hex(0x5E8A44), hex(0xA9C062), chance.between(0, 1));
            // Pointed at both ends and widest at 0.42 of the length, with the tip 0.3 below the
            // start.
            made += strip({{from, 0},
                           {from + out * (length * 0.42f) + Vec3(0, chance.between(-0.06f, 0.06f), 0), 0.26f},
                           {from + out * length + Vec3(0, -0.3f, 0), 0}},
                          across * -1, color)
                        .sheet();
        }
    }
    return made;
}

Shape rock(Vec3 size, unsigned seed, int sides = 7)
{
    // `size` holds radii, not widths. The centre lies at 0.3 of the vertical radius, so the larger
    // part is above the ground.
    return ball({0, size.y * 0.3f, 0}, size, hex(0x97909A), sides, 4, 0.16f, seed)
        .speckled(0.06f, seed)
        .changed([](Point& p) {
            // Flattens the underside. With a vertical radius of 0.5, the rock would reach down to
            // about -0.35. The limit is relative to the rock itself, so it must be applied before
            // the rock is moved.
            p.at.y = std::max(p.at.y, -0.25f);
            if (p.at.y > 0.1f) p.color = lerp(p.color, hex(0xB5AC9F), 0.35f);
        })
        .rounded(0);
}

// Builds a tuft of pointed blades. The same method serves for grass, reed and fern; the
// proportions make the difference.
Shape blades(unsigned seed, int count, float height, float spread, Color low, Color high)
{
    Chance chance(seed);
    Shape made;
    for (int i = 0; i < count; ++i) {
        const float turn = chance.between(0, 6.28f), bend = chance.between(0.2f, 0.6f),
                    tall = height * chance.between(0.6f, 1);
        // The foot is shifted in the direction in which the blade bends, so the tuft opens
        // outwards and blades don't lean across the middle.
        const Vec3 out(std::sin(turn), 0, std::cos(turn)), across = cross({0, 1, 0}, out),
                                                           foot = out * chance.between(0, spread);
        // Most of the bend is in the upper part: a blade 0.4 tall with a bend of 0.5 is shifted by
        // 0.07 at height 0.24 and by 0.2 at its tip. It starts slightly below the ground.
        made += strip({{foot + Vec3(0, -0.05f, 0), height * 0.1f},
                       {foot + out * (bend * tall * 0.35f) + Vec3(0, tall * 0.6f, 0), height * 0.07f},
                       {foot + out * (bend * tall) + Vec3(0, tall, 0), 0}},
                      across * -1, high)
                    .sheet()
                    .fading(0, height * 0.8f, low);
    }
    return made;
}

Shape flowers(unsigned seed, Color petal, Color middle)
{
    Chance chance(seed);
    // blades has a random generator of its own, so the number of leaves doesn't influence the
    // flowers.
    Shape made = blades(seed, 3, 0.24f, 0.16f, hex(0x5D7A3C), hex(0x8FA650));
    for (int i = 0; i < 4; ++i) {
        const float turn = static_cast<float>(i) * 1.7f + chance.between(0, 0.6f),
                    far = 0.08f + 0.07f * static_cast<float>(i);
        const Vec3 at(std::sin(turn) * far, chance.between(0.2f, 0.34f), std::cos(turn) * far);
        // The stem starts nearer to the middle than its flower, at 0.7 of the distance, and so
        // leans outwards. It ends exactly where the blossom is placed.
        made += strip({{{at.x * 0.7f, -0.03f, at.z * 0.7f}, 0.03f}, {at, 0}}, {1, 0, 0}, hex(0x6F8A44)).sheet();
        // A blossom with five petals.
        const Shape cup =
            skin(Axis::Up, {{-0.02f, 0, 0, 0, 0}, {0.02f, 0, 0, 0.06f, 0.06f}, {0.005f, 0, 0, 0.02f, 0.02f}},
                 {.color = petal, .ends = Ends::ClosedEnd, .sides = 5});
        // Colours the innermost ring, which has a radius of 0.02. The height test leaves out the
        // closed point on the underside, which is just as close to the axis. Tilting comes before
        // moving, so the blossom turns about its own centre.
        made += cup.changed([&](Point& p) {
                       if (std::hypot(p.at.x, p.at.z) < 0.03f && p.at.y > 0) p.color = middle;
                   })
                    .turned({chance.between(-20, 20), turn * 50, chance.between(-20, 20)})
                    .moved(at);
    }
    return made.rounded(0);
}

// Both masses reach below the ground, to about -0.18 and -0.12, so no gap shows under them.
Shape bush(unsigned seed, Color color, Color dark)
{
    return crown({0, 0.34f, 0}, {0.72f, 0.52f, 0.66f}, color, dark, seed, 8, 4) +
           crown({0.52f, 0.22f, 0.3f}, {0.42f, 0.34f, 0.4f}, color, dark, seed + 1, 7, 4);
}

Shape post(float radius, float height) { return box({-radius, -0.4f, -radius}, {radius, height, radius}, {}); }
} // namespace

void addPlants(ModelData& model)
{
    // Adds the visible tree and, as its solid part, a plain square post around the trunk. `radius`
    // is half the width of the post; crown and branches have no solid part.
    auto tree = [&](const std::string& name, const Shape& shape, float radius) {
        model.add(name, shape, {}, 0.55f);
        model.add(name + ".solid", post(radius, 2.2f), {}, 0);
    };
    tree("Pine", pine(3, 6.2f), 0.22f);
    tree("PineTall", pine(8, 8.4f), 0.26f);
    tree("Maple", maple(5), 0.25f);
    tree("Cherry", cherry(11), 0.25f);
    tree("Willow", willow(4), 0.32f);
    tree("Bamboo", bamboo(2, 6), 0.55f);
    tree("BambooThin", bamboo(9, 3), 0.3f);
    // A six-sided column between the heights 2 and 6.6, where the leaves are.
    const auto foliage = [](float radius) { // includes the leaves around the stalks
        return skin(Axis::Up, {{2, 0, 0, radius, radius}, {6.6f, 0, 0, radius, radius}},
                    {.ends = Ends::Closed, .sides = 6});
    };
    // Considerably wider than the solid post, 1.2 instead of 0.55, with the foliage on top of
    // that. If the number or height of the stalks changes, these sizes need to follow.
    model.add("Bamboo.hides", post(1.2f, 7) + foliage(2), {}, 0);
    model.add("BambooThin.hides", post(0.6f, 7) + foliage(1.5f), {}, 0);
    model.add("Rock", rock({0.7f, 0.5f, 0.6f}, 4));
    // Smaller than the radii of the rock, so that the corners of the box don't stick out: 0.5 of
    // 0.7 and 0.42 of 0.6 put them right on the outline of the ellipse.
    model.add("Rock.solid", box({-0.5f, -0.3f, -0.42f}, {0.5f, 0.55f, 0.42f}, {}), {}, 0);
    model.add("Boulder", rock({1.7f, 1.3f, 1.4f}, 9, 8) + rock({0.8f, 0.6f, 0.7f}, 12).moved({1.5f, 0, 0.7f}));
    // One box for each of the two rocks. The second surrounds the smaller rock at 1.5 and 0.7, and
    // has to move with it.
    model.add("Boulder.solid",
              box({-1.35f, -0.3f, -1.1f}, {1.35f, 1.5f, 1.1f}, {}) + box({1, -0.3f, 0.2f}, {2.1f, 0.6f, 1.2f}, {}), {},
              0);
    // Different seeds and sizes keep the three stones from looking like copies. They get no solid
    // part.
    model.add("Stones", rock({0.24f, 0.16f, 0.2f}, 2, 6) + rock({0.15f, 0.1f, 0.13f}, 5, 5).moved({0.36f, 0, 0.1f}) +
                            rock({0.11f, 0.08f, 0.1f}, 6, 5).moved({-0.2f, 0, 0.3f}));
    model.add("Bush", bush(3, hex(0x86A354), hex(0x4E6E40)));
    model.add("BushRed", bush(7, hex(0xD0703A), hex(0x8E3C2C)));
    model.add("Grass", blades(3, 5, 0.42f, 0.14f, hex(0x5F7A3A), hex(0xB2B658)), {}, 0);
    model.add("GrassDry", blades(6, 5, 0.5f, 0.16f, hex(0x8C7E42), hex(0xD9C474)), {}, 0);
    model.add("Reed", blades(8, 7, 1.25f, 0.2f, hex(0x5C7440), hex(0xA8AC5E)), {}, 0);
    // More blades than the grasses but little spread, so the leaves fan out from almost one point.
    model.add("Fern", blades(5, 9, 0.6f, 0.06f, hex(0x3F6A3C), hex(0x7DA04E)), {}, 0);
    model.add("Flowers", flowers(3, hex(0xF4EFE6), hex(0xE8B33C)), {}, 0);
    model.add("FlowersPink", flowers(5, hex(0xEE8FA6), hex(0xF6D77A)), {}, 0);
    model.add("FlowersBlue", flowers(8, hex(0x7F8FD6), hex(0xF2EBCF)), {}, 0);
}
