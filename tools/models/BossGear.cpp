/*
 * Builds boss ornaments, clothing accessories and hand tools in code from primitives such as
 * tubes, skins, balls, boxes and strips. They share one space in which +X is right, +Y is up and
 * +Z is ahead; accessories are placed at body height in it, while tools stand around the origin. A
 * shape is modelled first, then turned, scaled or mirrored, and accessories are bound to joints
 * with `heldBy` or by joint names inside their steps. Callers reach the local builders by name
 * through `makeAccessory` and `makeBossTool`, and `Piece` prepares a finished shape for dyeing.
 */
#include "models/BossGear.h"

#include "models/People.h"
#include "models/Things.h"

#include <numbers>

namespace
{
constexpr Color gold = hex(0xE2B04A), iron = hex(0x4C4C58), cream = hex(0xF6ECD4), wood = hex(0x6A4632),
                steel = hex(0xB8C4D2), bone = hex(0xE6DCC2), black = hex(0x241E26), red = hex(0xC23A2C),
                bronze = hex(0xB87A36), ember = hex(0xFF8A30);

/// Returns the direction at an angle on the horizontal plane. 0 degrees is ahead, 90 is right.
Vec3 around(float degrees)
{
    // The factor is pi / 180. With sine on X and cosine on Z, 0 gives (0, 0, 1) and 90 gives (1,
    // 0, 0), so the result has length 1 and callers can multiply it by a radius.
    const float angle = degrees * 0.0174533f;
    return {std::sin(angle), 0, std::cos(angle)};
}

/// Creates a ring of round cross-section that faces left and right.
Shape ring(Vec3 centre, float radius, float width, Color color)
{
    std::vector<Step> steps;
    // Ten segments need eleven steps: i = 10 gives an angle of 2 pi, which repeats the position of
    // i = 0 and closes the ring. That is why the tube can keep open ends.
    for (int i = 0; i <= 10; ++i) {
        const float angle = static_cast<float>(i) / 5 * std::numbers::pi_v<float>;
        steps.push_back({centre + Vec3(0, std::cos(angle), std::sin(angle)) * radius, width});
    }
    return tube(steps, color, 4, Ends::Open);
}

/// Creates a flat disc that faces ahead.
Shape disc(Vec3 centre, float radius, float depth, Color color)
{
    // `centre.z` is the front face, and the depth extends backwards from it. Callers stack discs
    // by raising z by a few millimetres per layer. A section lists its position along the axis
    // first, then the centre on the other two axes, then the two radii.
    return skin(
        Axis::Ahead,
        {{centre.z - depth, centre.x, centre.y, radius, radius}, {centre.z, centre.x, centre.y, radius, radius}},
        {.color = color, .ends = Ends::Closed, .sides = 14});
}
} // namespace

// Splits the triangles of a shape by whether a dye may change them. A triangle is fixed only if
// all three of its points have a fixed colour, so one that joins skin and cloth counts as dyeable.
// With an empty list of fixed colours, everything is dyeable.
Piece::Piece(const Shape& shape, const std::vector<Color>& fixedColors)
{
    // The whole shape is shaded before the split, so that each half keeps the shadows that the
    // other half casts on it. Colours are compared on the unshaded original, because shading
    // changes them and exact matches would fail. This relies on `shaded` keeping the number and
    // the order of the triangles.
    const Shape dark = shaded(shape);
    for (size_t i = 0; i < shape.triangles.size(); ++i) {
        const bool isFixed = std::ranges::all_of(shape.triangles[i].points, [&](const Point& point) {
            return std::ranges::find(fixedColors, point.color) != fixedColors.end();
        });
        (isFixed ? fixed : dyeable).triangles.push_back(dark.triangles[i]);
    }
}

// The cone bulges a little: at 40% of its length it still has 75% of its width, where straight
// sides would leave about 60%. A width of 0.1 thus runs 0.1, 0.075, 0.004. The tip keeps a tiny
// width instead of zero.
Shape spike(Vec3 from, Vec3 to, float width, Color color)
{
    return tube({{from, width}, {lerp(from, to, 0.4f), width * 0.75f}, {to, 0.004f}}, color, 5).rounded(20);
}

// Proportions follow from `radius`. For 0.15 the band is 0.075 high, and its last section turns
// inwards at the same height, which gives the rim a visible thickness.
Shape crown(Vec3 centre, float radius, Color color, Color gems)
{
    Shape made = skin(Axis::Up,
                      {{centre.y, centre.x, centre.z, radius, radius},
                       {centre.y + radius * 0.5f, centre.x, centre.z, radius * 1.06f, radius * 1.06f},
                       {centre.y + radius * 0.5f, centre.x, centre.z, radius * 0.9f, radius * 0.9f}},
                      {.color = color, .sides = 12});
    for (int i = 0; i < 6; ++i) {
        // The feet of the six points start at 0.45 of the radius, just below the top of the band
        // at 0.5, so no gap shows between them. The points lean outwards by 0.2 of the radius, and
        // the gem repeats the same tip formula; change both together.
        const Vec3 out = around(static_cast<float>(i) * 60), foot = centre + Vec3(0, radius * 0.45f, 0) + out * radius;
        made +=
            lock({{foot, radius * 0.7f}, {foot + Vec3(0, radius, 0) + out * (radius * 0.2f), 0}}, out, color).sheet();
        made += ball(foot + Vec3(0, radius, 0) + out * (radius * 0.2f), Vec3(1, 1, 1) * (radius * 0.15f), gems, 5, 2);
    }
    return made;
}

// Sweeps a tube over 250 degrees, from 55 to 305. With the negated cosine, 0 degrees is at the
// bottom, so the opening of 110 degrees faces down and the thickest part, 0.42 of the radius, is
// at the top.
Shape crescent(Vec3 centre, float radius, Color color, bool isBroken)
{
    constexpr int parts = 14;
    std::vector<Step> steps;
    for (int i = 0; i <= parts; ++i) {
        const float share = static_cast<float>(i) / parts, angle = (share * 250 + 55) * 0.0174533f;
        const float width = radius * 0.42f * std::sin(share * std::numbers::pi_v<float>);
        // Half the width is taken off the radius, so the outer edge stays on one circle and only
        // the inner edge moves, which makes the sickle. The sine is zero or, by rounding, slightly
        // negative at the ends, hence the lower limit of the width.
        steps.push_back(
            {centre + Vec3(std::sin(angle), -std::cos(angle), 0) * (radius - width / 2), std::max(width, 0.004f)});
    }
    // The broken form uses steps 0 to 6 and 8 to 14. Leaving out step 7, the middle one, opens a
    // gap of two segments, about 36 degrees, at the thickest place.
    const Shape made = isBroken ? tube({steps.begin(), steps.begin() + parts / 2}, color, 6) +
                                      tube({steps.begin() + parts / 2 + 1, steps.end()}, color, 6)
                                : tube(steps, color, 6);
    // Flattens the round tube to 40% of its depth around the plane of the centre, so the position
    // of the moon does not shift.
    return made.changed([&](Point& point) { point.at.z = centre.z + (point.at.z - centre.z) * 0.4f; }).shining();
}

Shape flame(Vec3 foot, float high)
{
    Shape made;
    // Tongue 0 stands in the middle at full height. The others turn by 137 degrees each, which
    // spreads them without visible rows, and reach 0.62, 0.74 or 0.5 of `high` in turn. Odd
    // tongues are orange, even ones yellow.
    for (int i = 0; i < 7; ++i) {
        const Vec3 out = around(static_cast<float>(i) * 137) * (i ? 0.3f * high : 0.0f);
        const float up = high * (i ? 0.5f + 0.12f * static_cast<float>(i % 3) : 1.0f);
        made +=
            spike(foot + out * 0.7f, foot + out * 0.9f + Vec3(0, up, 0), high * 0.4f, i % 2 ? ember : hex(0xFFC94A));
    }
    return made.shining();
}

// The cloth is sized from the height of the pole: for 1.75 it is 0.63 wide, and its lower edge is
// about 1.09 below the top. The offsets of the bar and the emblem's stripes are partly fixed
// lengths, so a very short pole would squeeze the emblem.
Shape standard(Vec3 foot, float high, Color cloth, Color emblem)
{
    const Vec3 top = foot + Vec3(0, high, 0);
    const float wide = high * 0.36f, low = top.y - high * 0.62f;
    Shape made = tube({{foot, 0.034f}, {top, 0.026f}}, wood, 5) + ball(top, {0.04f, 0.05f, 0.04f}, gold, 6, 3);
    made += bar(top + Vec3(-wide * 0.6f, -0.06f, 0.02f), top + Vec3(wide * 0.6f, -0.06f, 0.02f), 0.022f, 0.022f, wood);
    const auto panel = [&](float half, float from, float to, float z, Color color) {
        const Vec3 middle(top.x, 0, top.z + z);
        return strip({{middle + Vec3(0, from, 0), half * 2}, {middle + Vec3(0, to, 0), half * 2}}, {1, 0, 0}, color)
            .sheet();
    };
    made += panel(wide / 2, top.y - 0.07f, low, 0.02f, cloth);
    // The cloth lies at z = 0.02. The emblem is drawn twice, 0.008 behind and 0.008 in front of
    // it, so that it shows from both sides and does not flicker in the plane of the cloth.
    for (const float z : {0.012f, 0.028f}) {
        made += panel(wide * 0.36f, top.y - 0.16f, top.y - 0.2f, z, emblem);
        made += panel(wide * 0.36f, low + 0.1f, low + 0.06f, z, emblem);
        made += panel(wide * 0.2f, lerp(low, top.y, 0.72f), lerp(low, top.y, 0.3f), z, emblem);
    }
    return made;
}

// `count` selects a row of lean angles and must be 0 to 5; anything else, including a negative
// number, makes `at` throw. 0 gives an empty shape.
Shape pennants(int count, Color color, Vec3 foot, float size)
{
    static const std::array<std::vector<float>, 6> leans{
        {{}, {-14}, {-32, 32}, {-46, 8, 46}, {-60, -20, 20, 60}, {-66, -34, 6, 34, 66}}};
    // A single pennant is enlarged, so that it does not look lost behind the back.
    if (count == 1) size *= 1.3f;
    Shape made;
    for (const float lean : leans.at(static_cast<size_t>(count))) {
        // The cloth flies to the side to which its pole leans: -32 degrees gives -1, so the flag
        // points left and a pair opens outwards. The vector `up` also tilts slightly backwards,
        // away from the head.
        const float angle = lean * 0.0174533f, side = lean < 0 ? -1.0f : 1.0f;
        const Vec3 up(std::sin(angle), std::cos(angle), -0.08f), top = foot + up * (1.08f * size);
        made += tube({{foot, 0.02f * size}, {top, 0.016f * size}}, wood, 4) +
                ball(top, Vec3(1, 1, 1) * (0.026f * size), gold, 5, 2);
        const std::array corners{foot + up * (1.05f * size), foot + up * (0.64f * size),
                                 foot + up * (0.8f * size) + Vec3(side * 0.4f, 0, -0.2f) * size};
        const Vec3 middle = (corners[0] + corners[1] + corners[2]) * (1 / 3.0f);
        // Draws each flag as three triangles. A share of 1 gives the full cloth, and 0.45 shrinks
        // the corners towards the middle for the cream emblem, which lies 0.006 in front of the
        // cloth and again behind it.
        for (const auto& [share, z, dye] :
             {std::tuple(1.0f, 0.0f, color), {0.45f, 0.006f, cream}, {0.45f, -0.006f, cream}})
        {
            Shape cloth;
            auto at = [&](int i) {
                return Point{lerp(middle, corners.at(static_cast<size_t>(i)), share) + Vec3(0, 0, z), dye, {}};
            };
            cloth.triangle(at(0), at(1), at(2));
            made += cloth.sheet();
        }
    }
    return made.heldBy({"Chest"});
}

Shape rock(Vec3 centre, float size, Color color, unsigned seed)
{
    return ball(centre, {size, size * 0.8f, size}, color, 6, 4, 0.25f, seed).rounded(10);
}

// ---- Accessories

namespace
{
Shape batEars()
{
    Shape made;
    // The pink inside is a second layer at 62% of the width, 0.012 in front of the dark one. Its
    // tip ends at about 1.94 instead of 2.02, so a dark border remains all around.
    for (const auto& [z, width, color] : {std::tuple(0.0f, 1.0f, hex(0x4A4050)), {0.012f, 0.62f, hex(0xD08A8C)}})
        made += lock({{{0.09f, 1.62f, z - 0.01f}, 0.15f * width},
                      {{0.22f, 1.8f, z - 0.02f}, 0.21f * width},
                      {{0.33f, 1.8f + 0.22f * width, z - 0.05f}, 0}},
                     {0, 0, 1}, color)
                    .sheet();
    return made.withMirrored().heldBy({"Head"});
}

/// Creates the dark round glasses and the pink snout of a mole.
Shape moleFace()
{
    Shape glass = skin(Axis::Ahead, {{0.1f, 0.056f, 1.51f, 0.056f, 0.056f}, {0.152f, 0.056f, 1.51f, 0.056f, 0.056f}},
                       {.color = gold, .ends = Ends::Closed, .sides = 10});
    glass += disc({0.056f, 1.51f, 0.158f}, 0.045f, 0.01f, black);
    // Only the glass at x = 0.056 is mirrored. The snout lies on the middle plane and is added
    // afterwards, since mirroring it would double its triangles in the same place.
    return (glass.withMirrored() + spike({0, 1.47f, 0.1f}, {0, 1.475f, 0.23f}, 0.07f, hex(0xE89A9A)) +
            ball({0, 1.475f, 0.215f}, {0.03f, 0.026f, 0.024f}, hex(0xE07A80), 7, 4))
        .heldBy({"Head"});
}

Shape sun()
{
    const Vec3 centre(0, 1.58f, -0.19f);
    Shape made = disc(centre, 0.27f, 0.02f, hex(0xFFD050));
    // Twelve rays, 0.5236 radians or 30 degrees apart, alternate between a reach of 0.46 and 0.38.
    // They start at 0.25, inside the disc of 0.27, so their feet are covered. The disc stands
    // behind the head at z = -0.19.
    for (int i = 0; i < 12; ++i) {
        const float angle = static_cast<float>(i) * 0.5236f;
        const Vec3 out(std::sin(angle), std::cos(angle), 0);
        made +=
            lock({{centre + out * 0.25f, 0.1f}, {centre + out * (i % 2 ? 0.38f : 0.46f), 0}}, {0, 0, 1}, hex(0xFFA62E))
                .sheet();
    }
    return made.shining().heldBy({"Chest"});
}

Shape moon() { return crescent({0, 1.58f, -0.19f}, 0.42f, hex(0xD4E4FF)).heldBy({"Chest"}); }

/// Creates a steel helmet with a neck guard.
Shape helmet(Color metal, Color trim)
{
    // A section may carry its own colour, which gives the trim at the lower edge and near the top.
    // Only the upper end is closed, because the head fills the lower one.
    return (skin(Axis::Up,
                 {{1.58f, 0, -0.006f, 0.155f, 0.155f, {}, trim},
                  {1.61f, 0, -0.006f, 0.16f, 0.16f},
                  {1.67f, 0, -0.01f, 0.135f, 0.138f},
                  {1.745f, 0, -0.01f, 0.07f, 0.07f, {}, trim},
                  {1.79f, 0, -0.01f, 0.022f, 0.022f},
                  {1.85f, 0, -0.01f, 0.01f, 0.01f}},
                 {.color = metal, .ends = Ends::ClosedEnd, .sides = 12}) +
            lock({{{0, 1.6f, -0.15f}, 0.24f}, {{0, 1.5f, -0.18f}, 0.27f}, {{0, 1.42f, -0.2f}, 0.25f}}, {0, 0, -1},
                 metal)
                .sheet())
        .heldBy({"Head"});
}

/// Creates a helmet with a horsetail.
Shape horsetail()
{
    // The helmet comes back already bound to the head, and `heldBy` here applies to the tube
    // alone. The tail can therefore swing with the hair joint while the helmet stays put.
    return helmet(steel, hex(0x3A5E9C)) + tube({{{0, 1.84f, -0.01f}, 0.03f},
                                                {{0, 1.98f, -0.08f}, 0.1f},
                                                {{0, 1.86f, -0.26f}, 0.13f},
                                                {{0, 1.5f, -0.34f}, 0.1f},
                                                {{0, 1.3f, -0.33f}, 0.01f}},
                                               hex(0xF2F2F0), 6)
                                              .heldBy({"Hair"});
}

/// Creates a golden helmet with two long feathers.
Shape marshalsHelmet() { return helmet(gold, red) + makeCrest(3).scaled({1.25f, 1, 1}).moved({0, 0.04f, 0}); }

/// Creates a war drum, carried in front of the belly.
Shape drum()
{
    return (skin(Axis::Ahead,
                 {{0.1f, 0, 0.93f, 0.17f, 0.17f, {}, gold},
                  {0.13f, 0, 0.93f, 0.175f, 0.175f},
                  {0.2f, 0, 0.93f, 0.2f, 0.2f},
                  {0.28f, 0, 0.93f, 0.175f, 0.175f, {}, gold},
                  {0.31f, 0, 0.93f, 0.17f, 0.17f, {}, gold}},
                 {.color = red, .ends = Ends::Closed, .sides = 12}) +
            disc({0, 0.93f, 0.318f}, 0.15f, 0.01f, cream) + disc({0, 0.93f, 0.322f}, 0.05f, 0.01f, red))
        .heldBy({"Bip01"});
}

/// Creates a wooden board around the neck, which prisoners wear.
Shape cangue()
{
    Shape made = box({-0.37f, 1.335f, -0.3f}, {0.37f, 1.38f, 0.32f}, hex(0x8A5E3C));
    // The iron band is slightly larger than the board on the upper, lower and outer faces, so it
    // stands out instead of sharing their planes.
    made += box({-0.38f, 1.33f, -0.012f}, {0.38f, 1.386f, 0.012f}, iron);
    for (const float x : {-0.26f, 0.2f}) {
        // The paper lies on the board, bends over the front edge at z = 0.33 and hangs down. The
        // red writing runs about a centimetre in front of the hanging part and follows its slope.
        made +=
            strip({{{x, 1.384f, 0.24f}, 0.1f}, {{x, 1.384f, 0.33f}, 0.1f}, {{x, 1.12f, 0.35f}, 0.1f}}, {1, 0, 0}, cream)
                .sheet();
        made += strip({{{x, 1.3f, 0.345f}, 0.035f}, {{x, 1.17f, 0.357f}, 0.035f}}, {1, 0, 0}, red).sheet();
    }
    return made.heldBy({"Chest"});
}

/// Creates a basket of glowing charcoal on the back.
Shape coals()
{
    Shape made = skin(
        Axis::Up, {{1.02f, 0, -0.27f, 0.15f, 0.12f}, {1.46f, 0, -0.3f, 0.22f, 0.17f}, {1.47f, 0, -0.3f, 0.17f, 0.12f}},
        {.color = hex(0x8A6A3C), .ends = Ends::Closed, .sides = 9});
    // Places the coals in a spiral: turns of 137 degrees and a distance that grows with the square
    // root of i cover the opening evenly. The last one lies 0.127 from the middle. Coals 0, 3 and
    // 6 glow.
    for (int i = 0; i < 9; ++i) {
        const Vec3 at = Vec3(0, 1.49f + 0.03f * static_cast<float>(i % 2), -0.3f) +
                        around(static_cast<float>(i) * 137) * (0.045f * std::sqrt(static_cast<float>(i)));
        made += i % 3 ? rock(at, 0.06f, black, 3) : rock(at, 0.055f, ember, 3).shining();
    }
    return made.heldBy({"Chest"});
}

/// Creates a brick kiln with a fire inside, carried on the back, and burning hair.
Shape kiln()
{
    return (skin(Axis::Up,
                 {{0.98f, 0, -0.3f, 0.25f, 0.17f},
                  {1.25f, 0, -0.3f, 0.27f, 0.18f},
                  {1.5f, 0, -0.3f, 0.17f, 0.12f},
                  {1.62f, 0, -0.3f, 0.09f, 0.08f},
                  {1.76f, 0, -0.3f, 0.09f, 0.08f}},
                 {.color = hex(0x9A4E34), .ends = Ends::Closed, .sides = 10})
                .speckled(0.16f) +
            flame({0, 1.74f, -0.3f}, 0.3f))
               .heldBy({"Chest"}) +
           flame({0, 1.66f, -0.03f}, 0.46f).heldBy({"Head"});
}

/// Creates ragged water plants over the shoulders, and a fin on the back.
Shape weeds()
{
    Shape made;
    for (int i = 0; i < 12; ++i) {
        const Vec3 out = around(static_cast<float>(i) * 30 + 15);
        const Vec3 from(out.x * 0.17f, 1.33f, out.z * 0.12f - 0.01f);
        // For i = 0 to 3 the length is 0.34, 0.5, 0.66 and 0.82, then the sequence repeats, which
        // makes the hem ragged. The width of each strip runs along the cross product, at right
        // angles to `out`, so the plants lie flat around the body.
        const float low = 0.34f + 0.16f * static_cast<float>(i * 5 % 4);
        made += strip({{from, 0.05f},
                       {from + out * 0.09f + Vec3(0, -low * 0.5f, 0), 0.06f},
                       {from + out * 0.07f + Vec3(0, -low, 0), 0}},
                      cross({0, 1, 0}, out), i % 2 ? hex(0x3E8A5A) : hex(0x6CB46A))
                    .sheet();
    }
    // Each spine starts 0.11 lower than the one before and reaches 0.04 less far back, from -0.42
    // to -0.26, so the fin tapers downwards.
    for (int i = 0; i < 5; ++i) {
        const float y = 1.4f - 0.11f * static_cast<float>(i);
        made += spike({0, y, -0.1f}, {0, y + 0.1f, -0.42f + 0.04f * static_cast<float>(i)}, 0.09f, hex(0x5AC8C8));
    }
    return made.heldBy({"Chest"});
}

/// Creates a necklace of large beads.
Shape beads()
{
    Shape made;
    for (int i = 0; i < 14; ++i) {
        // The step is 360 / 14, and the added half puts the front of the neck between two beads.
        // The height falls with `out.z`, so the necklace hangs at about 1.14 in front and 1.33 at
        // the nape. Beads 0 and 7, on opposite sides, are red.
        const Vec3 out = around((static_cast<float>(i) + 0.5f) * 25.714f);
        made += ball({out.x * 0.165f, 1.235f - 0.095f * out.z, 0.015f + out.z * 0.135f}, Vec3(1, 1, 1) * 0.033f,
                     i % 7 ? hex(0x3A2A2A) : red, 6, 3);
    }
    return made.heldBy({"Chest"});
}

/// Creates a glowing hole in the chest.
Shape hollow()
{
    // The dark disc is smaller and lies 0.006 in front of the bright one. What remains visible of
    // the latter is a glowing rim 0.019 wide.
    return (disc({0, 1.15f, 0.127f}, 0.085f, 0.02f, hex(0x6CF0D8)).shining() +
            disc({0, 1.15f, 0.133f}, 0.066f, 0.02f, hex(0x08141A)))
        .heldBy({"Chest"});
}

/// Creates two gravestones on the back.
Shape gravestones()
{
    Shape made;
    for (const float side : {-1.0f, 1.0f})
        made += makeTool("Gravestone")
                    .moved({0, -0.36f, 0})
                    .scaled({1.3f, 1.35f, 1.2f})
                    .turned({0, 0, side * -24})
                    .moved({side * 0.2f, 1.12f, -0.22f});
    // The height of 1.0 is measured in body space, so this must come after the stones have been
    // moved into place. Only the first point of a triangle is tested, so one that crosses the
    // limit may stay or go as a whole.
    std::erase_if(made.triangles, [](const Triangle& t) { return t.points[0].at.y < 1.0f; }); // shafts
    return made.heldBy({"Chest"});
}

/// Creates a belt with ten finger bones.
Shape fingers()
{
    Shape made;
    for (int i = 0; i < 10; ++i) {
        // The angles run from -76.5 to 76.5 degrees, so the bones cover the front half of the belt
        // only. The radii differ because the waist is wider than it is deep.
        const Vec3 out = around((static_cast<float>(i) - 4.5f) * 17), from(out.x * 0.155f, 0.97f, out.z * 0.135f);
        made += tube({{from, 0.03f},
                      {from + out * 0.02f + Vec3(0, -0.06f, 0), 0.022f},
                      {from + out * 0.03f + Vec3(0, -0.13f, 0), 0.03f}},
                     bone, 5);
    }
    return made.heldBy({"Bip01"});
}

/// Creates an oversized iron fist on the right hand.
Shape fist(Color metal)
{
    const Vec3 hand(0.21f, 0.76f, 0.02f);
    Shape made = ball(hand, {0.14f, 0.17f, 0.16f}, metal, 8, 5).rounded(20);
    for (int i = 0; i < 4; ++i)
        made += spike(hand + Vec3(0, -0.1f + 0.065f * static_cast<float>(i), 0.11f),
                      hand + Vec3(0, -0.12f + 0.08f * static_cast<float>(i), 0.25f), 0.06f, gold);
    // The fist is bound to the hand before the cuff is added. The cuff names the forearm in its
    // steps instead, so the wrist can bend between the two.
    made = made.heldBy({"HandR"});
    return made +
           tube({{{0.188f, 0.86f, 0.006f}, 0.2f, {"ForearmR"}}, {{0.19f, 1.04f, 0}, 0.26f}, {{0.19f, 1.05f, 0}, 0.12f}},
                metal, 8, Ends::Open)
               .rounded(20) +
           tube({{{0.19f, 1.0f, 0}, 0.275f, {"ForearmR"}}, {{0.19f, 1.05f, 0}, 0.275f}}, gold, 8);
}

/// Creates sleeves that hang far over the hands.
Shape longSleeves()
{
    // The upper steps belong to the forearm and the lower ones to the hand, so the cloth bends at
    // the wrist and then swings with the hand. Only the right sleeve is modelled; the left one is
    // its mirror image.
    return tube({{{0.185f, 1.0f, 0}, 0.12f, {"ForearmR"}},
                 {{0.19f, 0.82f, 0.01f}, 0.2f},
                 {{0.2f, 0.56f, 0.03f}, 0.27f, {"HandR"}},
                 {{0.2f, 0.38f, 0.04f}, 0.29f}},
                hex(0xF4F2EE), 8, Ends::Open)
        .sheet()
        .fading(0.36f, 0.6f, hex(0x6A86B8))
        .withMirrored();
}

/// Creates a hard hat with a lamp, and a lantern on a pole.
Shape minersLamp()
{
    Shape hat = skin(Axis::Up,
                     {{1.6f, 0, 0.01f, 0.2f, 0.21f},
                      {1.615f, 0, 0.01f, 0.2f, 0.21f},
                      {1.64f, 0, -0.005f, 0.15f, 0.15f},
                      {1.74f, 0, -0.01f, 0.1f, 0.1f},
                      {1.78f, 0, -0.01f, 0, 0}},
                     {.color = hex(0xE8B83A), .ends = Ends::ClosedStart, .sides = 12});
    hat +=
        disc({0, 1.69f, 0.17f}, 0.05f, 0.06f, iron) + disc({0, 1.69f, 0.178f}, 0.038f, 0.01f, hex(0xFFF2B0)).shining();
    Shape pole =
        tube({{{0.1f, 1.0f, -0.17f}, 0.03f}, {{0.34f, 1.95f, -0.2f}, 0.024f}, {{0.5f, 1.98f, -0.16f}, 0.02f}}, wood, 5);
    // The lantern hangs from the same point at which the pole ends; move both together. The hat
    // follows the head, whereas the pole stays with the chest, so that a nod does not swing the
    // lantern.
    return hat.heldBy({"Head"}) + (pole + lantern({0.5f, 1.98f, -0.16f}, 0.43f, hex(0xFFB050))).heldBy({"Chest"});
}

/// Creates a closed double door with a roof, carried on the back.
Shape doorway()
{
    const Color leaf = hex(0x9A2C24);
    Shape made = box({-0.5f, 0.5f, -0.38f}, {0.5f, 2.02f, -0.3f}, leaf);
    for (const float x : {-0.56f, 0.5f}) made += box({x, 0.45f, -0.4f}, {x + 0.06f, 2.08f, -0.27f}, hex(0x44241F));
    // This thin black box is 0.005 deeper than the leaves on both sides and draws the seam between
    // the two halves of the door.
    made += box({-0.012f, 0.5f, -0.385f}, {0.012f, 2.02f, -0.295f}, black);
    made += box({-0.72f, 2.06f, -0.5f}, {0.72f, 2.14f, -0.18f}, hex(0x55698C)) +
            box({-0.58f, 2.14f, -0.42f}, {0.58f, 2.24f, -0.26f}, hex(0x39415A));
    for (int i = 0; i < 20; ++i) {
        // i % 4 is the column and i / 4 the row: four columns from x = 0.11 to 0.425 and five rows
        // from y = 0.72 to 1.84. Each stud is repeated at -x for the other leaf.
        const float x = 0.11f + 0.105f * static_cast<float>(i % 4), y = 0.72f + 0.28f * static_cast<float>(i / 4);
        made += ball({x, y, -0.3f}, {0.03f, 0.03f, 0.025f}, gold, 5, 2) +
                ball({-x, y, -0.3f}, {0.03f, 0.03f, 0.025f}, gold, 5, 2);
    }
    return made.heldBy({"Chest"});
}

/// Creates a ring of keys at the belt.
Shape keyRing()
{
    // `ring` faces left and right, so a quarter turn around Y makes it face ahead. The ring is
    // built on the Y axis, so the turn leaves its centre in place, and only then is it moved to
    // the belt.
    Shape made = ring({0.0f, 0.9f, 0.0f}, 0.11f, 0.022f, iron).turned({0, 90, 0}).moved({0.08f, 0, 0.22f});
    for (int i = 0; i < 3; ++i)
        made += makeBossTool("Key")
                    .scaled(Vec3(1, 1, 1) * 0.3f)
                    .turned({0, 90, 160 + 14 * static_cast<float>(i)})
                    .moved({0.02f + 0.045f * static_cast<float>(i), 0.72f, 0.24f});
    return made.heldBy({"Bip01"});
}

Shape goldCrown() { return crown({0, 1.6f, -0.006f}, 0.15f, gold, red).heldBy({"Head"}); }
Shape westernStandard() { return standard({0, 0.95f, -0.28f}, 1.75f, hex(0xF4F0E6), red).heldBy({"Chest"}); }

/// Creates small gravestones that stick in the shoulders and the back.
Shape graves()
{
    Shape made;
    for (const auto& [at, lean] : {std::pair(Vec3(-0.2f, 1.26f, -0.1f), 28.0f),
                                   {{0.22f, 1.28f, -0.06f}, -32.0f},
                                   {{0.06f, 1.3f, -0.24f}, -8.0f},
                                   {{-0.1f, 1.12f, -0.28f}, 16.0f}})
        made +=
            makeTool("Gravestone").moved({0, -0.4f, 0}).scaled({0.95f, 0.8f, 0.95f}).turned({-14, 0, lean}).moved(at);
    return made.heldBy({"Chest"});
}

// ---- Tools

Shape shaft(float low, float high, float width, Color color)
{
    return tube({{{0, low, 0}, width}, {{0, high, 0}, width}}, color, 6);
}

Shape thumb()
{
    const Color hand = hex(0xD8B078);
    Shape made = shaft(-0.3f, 0.4f, 0.07f, wood) + ball({0, 0.55f, 0}, {0.13f, 0.16f, 0.17f}, hand, 8, 5);
    for (int i = 0; i < 4; ++i) {
        const float y = 0.44f + 0.07f * static_cast<float>(i);
        made += tube({{{0.1f, y, -0.1f}, 0.08f}, {{0.14f, y, 0.06f}, 0.08f}, {{0.04f, y, 0.15f}, 0.07f}},
                     lerp(hand, hex(0x8A5A3C), 0.2f), 6);
    }
    return made +
           tube({{{0, 0.62f, -0.06f}, 0.13f},
                 {{0, 0.8f, -0.07f}, 0.12f},
                 {{0, 0.9f, -0.06f}, 0.14f},
                 {{0, 1.0f, -0.02f}, 0.08f}},
                hand, 7) +
           ball({0, 0.93f, 0.0f}, {0.045f, 0.05f, 0.02f}, cream, 6, 3);
}

Shape key()
{
    // The bit is three boxes that overlap, with a notch in front of the middle one. That one is
    // 0.001 wider on each side, so that its faces do not coincide with those of its neighbours.
    return shaft(-0.15f, 0.86f, 0.05f, gold) + ring({0, -0.28f, 0}, 0.14f, 0.05f, gold) +
           box({-0.025f, 0.6f, 0}, {0.025f, 0.68f, 0.2f}, gold) +
           box({-0.025f, 0.76f, 0}, {0.025f, 0.86f, 0.26f}, gold) +
           box({-0.026f, 0.68f, 0.12f}, {0.026f, 0.78f, 0.17f}, gold);
}

Shape pick()
{
    return shaft(-0.3f, 0.62f, 0.045f, wood) + spike({0, 0.58f, 0}, {0, 0.46f, 0.4f}, 0.08f, steel) +
           spike({0, 0.58f, 0}, {0, 0.46f, -0.4f}, 0.08f, steel);
}

Shape trident()
{
    Shape made =
        shaft(-0.75f, 1.0f, 0.034f, hex(0x2F6A6C)) + bar({0, 1.0f, -0.15f}, {0, 1.0f, 0.15f}, 0.035f, 0.035f, bronze);
    for (const float z : {-0.15f, 0.0f, 0.15f})
        made += spike({0, 1.0f, z}, {0, z == 0 ? 1.42f : 1.34f, z}, 0.05f, hex(0xE8D070));
    return made;
}

Shape abacus()
{
    const Color frame = hex(0x4A3A34);
    Shape made = shaft(-0.3f, 0.3f, 0.06f, wood) + box({-0.03f, 0.3f, -0.26f}, {0.03f, 0.36f, 0.26f}, frame) +
                 box({-0.03f, 1.0f, -0.26f}, {0.03f, 1.06f, 0.26f}, frame) +
                 box({-0.028f, 0.78f, -0.24f}, {0.028f, 0.82f, 0.24f}, frame);
    for (const float z : {-0.26f, 0.2f}) made += box({-0.03f, 0.3f, z}, {0.03f, 1.06f, z + 0.06f}, frame);
    for (int rod = 0; rod < 4; ++rod)
        for (const float y : {0.42f, 0.5f, 0.62f, 0.88f})
            made += ball({0, y + 0.02f * static_cast<float>(rod % 2), -0.15f + 0.1f * static_cast<float>(rod)},
                         {0.045f, 0.034f, 0.045f}, y > 0.8f ? red : gold, 6, 2);
    return made.turned({0, 60, 0});
}

Shape padlock()
{
    // The centre of the ring is just above the top of the body at 0.82, so its lower half vanishes
    // inside and the rest looks like a shackle.
    Shape made = shaft(-0.3f, 0.42f, 0.07f, iron) + box({-0.09f, 0.4f, -0.24f}, {0.09f, 0.82f, 0.24f}, gold) +
                 ring({0, 0.84f, 0}, 0.16f, 0.07f, steel);
    for (const float x : {-0.1f, 0.1f})
        made += ball({x, 0.66f, 0}, {0.012f, 0.05f, 0.05f}, black, 8, 3) +
                box({x - 0.01f, 0.5f, -0.02f}, {x + 0.01f, 0.64f, 0.02f}, black);
    return made.turned({0, 60, 0});
}

/// Creates an iron ball on a chain.
Shape ironBall()
{
    Shape made = shaft(-0.16f, 0.2f, 0.04f, wood);
    // The links are 0.075 apart but about 0.088 high, so they overlap, and a quarter turn on every
    // other one makes them interlock. They fill the space between the handle and the ball.
    for (int i = 0; i < 4; ++i)
        made += ring({0, 0.25f + 0.075f * static_cast<float>(i), 0}, 0.035f, 0.018f, iron)
                    .turned({0, i % 2 ? 90.0f : 0.0f, 0});
    return made + ball({0, 0.68f, 0}, {0.16f, 0.16f, 0.16f}, hex(0x3A3A44), 9, 6);
}

/// Creates a long shovel.
Shape shovel()
{
    return shaft(-0.6f, 0.8f, 0.04f, wood) + skin(Axis::Up,
                                                  {{0.76f, 0, 0, 0.02f, 0.11f},
                                                   {0.84f, 0, 0, 0.03f, 0.15f},
                                                   {1.1f, 0, 0, 0.02f, 0.14f},
                                                   {1.16f, 0, 0, 0.01f, 0.08f}},
                                                  {.color = steel, .ends = Ends::Closed, .sides = 8, .square = 0.5f})
                                                 .turned({0, 50, 0});
}

/// Creates a monk's staff with rings.
Shape ringStaff()
{
    Shape made = shaft(-0.75f, 0.95f, 0.034f, wood) + ring({0, 1.1f, 0}, 0.16f, 0.035f, gold) +
                 spike({0, 1.24f, 0}, {0, 1.4f, 0}, 0.05f, gold);
    for (const float z : {-0.14f, 0.14f})
        for (const float y : {1.0f, 1.12f}) made += ring({0, y, z * 1.2f}, 0.05f, 0.016f, hex(0xF4D27A));
    return made.turned({0, 60, 0});
}

Shape sledge()
{
    return shaft(-0.3f, 0.66f, 0.05f, wood) + box({-0.09f, 0.56f, -0.2f}, {0.09f, 0.76f, 0.2f}, hex(0x6A6E7A)) +
           box({-0.095f, 0.55f, 0.14f}, {0.095f, 0.77f, 0.2f}, steel);
}
} // namespace

// Looks up a builder and runs it, so each call creates a new shape; callers that need it often
// should keep the result. An unknown name throws std::out_of_range. Lambdas supply the colours for
// variants and must not capture anything, or they would not convert to function pointers.
Shape makeAccessory(const std::string& name)
{
    static const std::map<std::string, Shape (*)()> all{
        {"BatEars", batEars},
        {"MoleFace", moleFace},
        {"Sun", sun},
        {"Moon", moon},
        {"Horsetail", horsetail},
        {"MarshalsHelmet", marshalsHelmet},
        {"Helmet", [] { return helmet(bronze, gold); }},
        {"WhiteHelmet", [] { return helmet(hex(0xF0EEE6), hex(0x3A6EB4)); }},
        {"Drum", drum},
        {"Cangue", cangue},
        {"Coals", coals},
        {"Kiln", kiln},
        {"Weeds", weeds},
        {"Beads", beads},
        {"Hollow", hollow},
        {"Gravestones", gravestones},
        {"Graves", graves},
        {"Fingers", fingers},
        {"RightFist", [] { return fist(hex(0xB8382C)); }},
        {"LeftFist", [] { return fist(hex(0x2F8C7C)).mirrored(); }},
        {"LongSleeves", longSleeves},
        {"MinersLamp", minersLamp},
        {"Doorway", doorway},
        {"KeyRing", keyRing},
        {"Crown", goldCrown},
        {"Standard", westernStandard}};
    return all.at(name)();
}

// Works like `makeAccessory`, with the same exception for an unknown name. It also serves as a
// building block, since the key ring at the belt is made of three small copies of "Key".
Shape makeBossTool(const std::string& name)
{
    static const std::map<std::string, Shape (*)()> all{
        {"Thumb", thumb},     {"Key", key},           {"Pick", pick},     {"Trident", trident},     {"Abacus", abacus},
        {"Padlock", padlock}, {"IronBall", ironBall}, {"Shovel", shovel}, {"RingStaff", ringStaff}, {"Sledge", sledge}};
    return all.at(name)();
}
