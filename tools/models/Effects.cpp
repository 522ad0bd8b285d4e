/*
 * Builds the meshes of visual effects out of plain geometry, collects them under names in one
 * model, and separately paints a small leaf image. Light travels in the alpha of white points:
 * `lit` sets it, `around` places the point, and `flat` and `line` turn rows of such points into
 * quads that fade to nothing at their borders. The shape functions add these pieces together, and
 * `makeEffects` passes their results through `shining()`, except for the dust cloud. Nothing is
 * shared between the shape functions, and their irregularities come from formulas on the loop
 * index, so each run gives the same meshes.
 */
#include "models/Models.h"

#include <algorithm>
#include <cairo.h>
#include <memory>
#include <stdexcept>

// Building blocks of effects: white, with varying alpha. Templates tint them and blend them additively or normally. Size about
// 1 m, on the ground or around the origin.

namespace
{
constexpr float pi = 3.14159265f;

// Puts the light into alpha and keeps the colour white. An alpha of 0 at a border is what makes
// the soft edges below.
Point lit(Vec3 at, float light) { return {at, {1, 1, 1, light}, {}}; }
// Puts the light into the colour instead and stays opaque, for solid bodies such as star(), which
// must not become transparent where they are darker.
Point shaded(Vec3 at, float light) { return {at, {light, light, light, 1}, {}}; }

/// Returns the point with these polar coordinates around the origin. 0 degrees is ahead, 90 degrees is to the right.
Vec3 around(float radius, float degrees, float height = 0)
{
    // The angle is measured from the z axis, so sine gives x and cosine gives z. A radius of 2 at
    // 90 degrees gives x = 2 and z = 0, which is to the right.
    const float angle = degrees * pi / 180;
    return {radius * std::sin(angle), height, radius * std::cos(angle)};
}

// One step in a profile of light. flat() reads `radius` as a distance from the origin, but flame()
// and beam() use it as a width beside a centre line, and sun() as an x coordinate.
struct Band
{
    float radius, light;
};
/// Creates a flat sector of a ring around the origin, between two angles in degrees. Each band sets the light at its radius;
/// the light in between is interpolated.
Shape flat(const std::vector<Band>& bands, float from, float to, int sides)
{
    // Stays empty for fewer than two bands or for no sides. List the bands from the inside
    // outwards, as all callers do; n bands give n - 1 quads per side.
    Shape made;
    for (int side = 0; side < sides; ++side) {
        // Both angles come from the index instead of a running sum, so `b` of one side is computed
        // exactly like `a` of the next and no gap can open. A full circle with 16 sides gets steps
        // of 22.5 degrees.
        const float a = from + (to - from) * static_cast<float>(side) / static_cast<float>(sides),
                    b = from + (to - from) * static_cast<float>(side + 1) / static_cast<float>(sides);
        for (size_t i = 0; i + 1 < bands.size(); ++i) {
            const Band &in = bands[i], &out = bands[i + 1];
            // With an inner radius of 0, the first and last corners coincide in the origin and the
            // quad narrows to a triangle.
            made.quad(lit(around(in.radius, a), in.light), lit(around(out.radius, a), out.light),
                      lit(around(out.radius, b), out.light), lit(around(in.radius, b), in.light));
        }
    }
    return made;
}
Shape flat(const std::vector<Band>& bands, int sides) { return flat(bands, 0, 360, sides); }

/// Creates a straight line on the ground with soft sides.
Shape line(Vec3 from, Vec3 to, float width, float light)
{
    // The cross product with the up axis gives a horizontal vector at right angles to the line;
    // for a line that runs ahead it points to the right. `from` and `to` must differ and must not
    // lie exactly above each other, otherwise there is no direction to normalise.
    const Vec3 across = cross({0, 1, 0}, (to - from).normalized()) * (width / 2);
    Shape made;
    // The light peaks on the centre line and reaches 0 at half the width on either side, so
    // `width` includes the soft borders.
    made.quad(lit(from - across, 0), lit(to - across, 0), lit(to, light), lit(from, light));
    made.quad(lit(from, light), lit(to, light), lit(to + across, 0), lit(from + across, 0));
    return made;
}

/// The area of an attack, with a bright edge.
Shape sector(float degrees)
{
    // The area is centred on the direction ahead: 90 degrees reach from -45 to 45.
    const float half = degrees / 2;
    // One side per 9 degrees, but at least 8: 90 degrees get 10 sides, 360 get 40, and 45 would
    // get 8 instead of 5. The narrow plateau from 0.96 to 0.985 is the bright edge.
    Shape made = flat({{0, 0.05f}, {0.35f, 0.12f}, {0.7f, 0.18f}, {0.93f, 0.36f}, {0.96f, 1}, {0.985f, 1}, {1, 0}},
                      -half, half, std::max(8, static_cast<int>(degrees / 9)));
    // A full circle has no straight borders; lines here would draw a seam behind the origin.
    if (degrees < 360)
        for (const float side : {-half, half}) made += line({}, around(0.98f, side), 0.05f, 0.9f);
    return made;
}

/// An outline just inside the edge of sector(), as a separate mesh that can have another colour.
Shape sectorRim(float degrees)
{
    const float half = degrees / 2;
    const int sides = std::max(8, static_cast<int>(degrees / 9));
    // The ring ends at 0.94, before the bright edge of sector() starts at 0.96, so the two colours
    // do not overlap there. The number of sides follows the same rule as in sector(), which keeps
    // the corners of both outlines on the same angles.
    Shape made = flat({{0.84f, 0}, {0.86f, 1}, {0.92f, 1}, {0.94f, 0}}, -half, half, sides);
    if (degrees < 360)
        for (const float side : {-half, half}) {
            // A step of 0.06 m at right angles to the border, towards the middle of the sector.
            // For the border at -45 degrees it points to 45 degrees, for the one at 45 it points
            // to -45.
            const Vec3 inwards = around(0.06f, side + (side < 0 ? 90 : -90));
            // Runs parallel to the border. Starting 0.06 m along it lets the two lines of a 90
            // degree sector meet in one point, about 0.085 m ahead of the origin.
            made += line(inwards + around(0.06f, side), inwards + around(0.86f, side), 0.05f, 1);
        }
    return made;
}

/// A telegraph: a disc on the ground that marks the area of a coming attack.
Shape danger()
{
    // The inside is much brighter than that of sector(), 0.42 against 0.05 in the middle, so that
    // the whole disc reads as filled and not just its edge.
    return flat({{0, 0.42f}, {0.25f, 0.42f}, {0.5f, 0.44f}, {0.75f, 0.48f}, {0.95f, 0.56f}, {0.98f, 0.9f}, {1, 0}}, 40);
}

/// Frozen ground: a thin white sheet with an uneven edge, and ice crystals.
Shape frost(float degrees)
{
    const float half = degrees / 2;
    // One side per 7.5 degrees: 12, 24 and 48 for the three sizes that makeEffects() asks for.
    // There is no lower limit here, so an angle below 7.5 degrees would give no sheet.
    const int sides = static_cast<int>(degrees / 7.5f);
    const auto point = [&](int side, float way, float light) {
        // In a full circle the last point must have the same uneven radius as the first, or the
        // outline would not close: side 48 of 48 counts as 0. A part of a circle has two separate
        // ends and needs no wrap.
        const int number = degrees < 360 ? side : side % sides;
        // Varies the radius between 0.88 and 1. It depends on nothing but the number of the side,
        // so neighbouring quads get the same corner when they ask for it separately.
        const float edge = 0.94f + 0.06f * std::sin(static_cast<float>(number * number * 7 + 3));
        return lit(around(edge * way, -half + degrees * static_cast<float>(side) / static_cast<float>(sides)), light);
    };
    constexpr std::array<Band, 6> bands{
        {{0, 0.3f}, {0.3f, 0.38f}, {0.6f, 0.44f}, {0.88f, 0.52f}, {0.96f, 0.8f}, {1, 0}}};
    Shape made;
    for (int side = 0; side < sides; ++side)
        for (size_t i = 0; i + 1 < bands.size(); ++i)
            made.quad(point(side, bands[i].radius, bands[i].light),
                      point(side, bands[i + 1].radius, bands[i + 1].light),
                      point(side + 1, bands[i + 1].radius, bands[i + 1].light),
                      point(side + 1, bands[i].radius, bands[i].light));
    // One crystal per 9 degrees, so the density is the same for all angles.
    const int flowers = static_cast<int>(degrees / 9);
    for (int i = 0; i < flowers; ++i) {
        // The middle of the crystal's share, so it never becomes 0 or 1. The square root below
        // spreads the crystals evenly over the area instead of crowding them near the origin, and
        // the remainder of `part * 23.6` scatters their directions over the inner 88 % of the
        // angle. The first of 10 crystals at 90 degrees has `part` 0.05, so it lies 0.19 m away at
        // about -25 degrees.
        const float part = (static_cast<float>(i) + 0.5f) / static_cast<float>(flowers);
        const Vec3 middle =
            around(0.84f * std::sqrt(part), -half * 0.88f + degrees * 0.88f * std::fmod(part * 23.6f, 1.0f));
        // Every third crystal, starting with the first, is large.
        const float size = i % 3 ? 0.045f : 0.08f;
        // Three lines through the middle, 60 degrees apart, make a star with six arms. `i * 17`
        // turns each star differently.
        for (int arm = 0; arm < 3; ++arm) {
            const Vec3 way = around(size, static_cast<float>(i * 17 + arm * 60));
            made += line(middle - way, middle + way, 0.016f, 0.9f);
        }
    }
    return made;
}

// Builds a path 1 m wide and 1 m long that starts at the origin and runs ahead. It gets brighter
// with the distance, and three chevrons show the direction.
Shape lane()
{
    Shape made;
    made.quad(lit({-0.5f, 0, 0}, 0.05f), lit({-0.5f, 0, 1}, 0.3f), lit({0.5f, 0, 1}, 0.3f), lit({0.5f, 0, 0}, 0.05f));
    for (const float x : {-0.5f, 0.5f}) made += line({x, 0, 0}, {x, 0, 1}, 0.1f, 0.9f);
    made += line({-0.5f, 0, 1}, {0.5f, 0, 1}, 0.03f, 0.9f);
    // The distance also serves as the light, so the chevrons brighten from 0.35 to 0.75 on the
    // way. Each tip lies 0.12 m further ahead than its ends.
    for (const float z : {0.35f, 0.55f, 0.75f})
        for (const float x : {-0.3f, 0.3f}) made += line({x, 0, z}, {0, 0, z + 0.12f}, 0.1f, z);
    return made;
}

// Builds an outline that fits inside lane(), as a separate mesh. Its side lines reach from 0.36 to
// 0.44 m, while those of the lane begin at 0.45 m, so the two do not cover each other.
Shape laneRim()
{
    Shape made;
    for (const float x : {-0.4f, 0.4f}) made += line({x, 0, 0}, {x, 0, 0.96f}, 0.08f, 1);
    return made + line({-0.4f, 0, 0.96f}, {0.4f, 0, 0.96f}, 0.024f, 1);
}

/// An arrow on the ground.
Shape arrow()
{
    Shape made;
    for (const float side : {-0.45f, 0.45f}) {
        // `behind` is an offset, not a point: it moves the bright front edge back to where the
        // light has faded to 0. The wings move by half of it, which makes the arrow thinner
        // towards its ends.
        const Vec3 tip{0, 0, 0.5f}, wing{side, 0, 0.08f}, behind{0, 0, -0.34f};
        made.quad(lit(tip, 1), lit(wing, 0.7f), lit(wing + behind * 0.5f, 0), lit(tip + behind, 0));
    }
    return made.sheet();
}

/// Two rings with the eight trigrams between them.
Shape seal()
{
    // The outer ring, the inner ring and a weak glow in the middle. The space from 0.54 to 0.9
    // stays free for the signs.
    Shape made = flat({{0.9f, 0}, {0.94f, 1}, {0.97f, 1}, {1, 0}}, 36) +
                 flat({{0.46f, 0}, {0.49f, 0.9f}, {0.51f, 0.9f}, {0.54f, 0}}, 24) +
                 flat({{0, 0.35f}, {0.3f, 0.12f}, {0.46f, 0}}, 16);
    for (int sign = 0; sign < 8; ++sign) {
        const float middle = static_cast<float>(sign) * 45;
        for (int stroke = 0; stroke < 3; ++stroke) {
            // The three strokes lie at 0.61, 0.71 and 0.81 m. A sign covers 28 of its 45 degrees,
            // which leaves gaps between neighbours.
            const float radius = 0.61f + static_cast<float>(stroke) * 0.1f, half = 14;
            auto draw = [&](float from, float to) {
                made += flat({{radius - 0.03f, 0}, {radius - 0.015f, 1}, {radius + 0.015f, 1}, {radius + 0.03f, 0}},
                             middle + from, middle + to, 2);
            };
            // The bits of `sign` choose the broken strokes, so the eight signs are all different.
            // Sign 5 is 101 in binary: the inner and outer strokes are broken, the middle one is
            // whole. The shift binds more tightly than the `&`.
            if (sign >> stroke & 1) {
                draw(-half, -3);
                draw(3, half);
            } else {
                draw(-half, half);
            }
        }
    }
    return made;
}

/// Creates a flower petal that lies on the ground and points away from the origin.
Shape petal(float degrees, float base, float tip, float half, float light)
{
    // The petal is widest at 55 % of its length. `half` is an angle, so the same value makes a
    // wider petal further from the origin.
    const float middle = base + (tip - base) * 0.55f;
    const Vec3 first = around(base, degrees), last = around(tip, degrees), left = around(middle, degrees - half),
               right = around(middle, degrees + half), heart = around(middle, degrees);
    Shape made;
    // Four triangles around the darker `heart` give the petal a hollow look; a single quad would
    // have no point in the middle to darken.
    made.triangle(lit(first, light), lit(left, light), lit(heart, light * 0.55f));
    made.triangle(lit(left, light), lit(last, light), lit(heart, light * 0.55f));
    made.triangle(lit(last, light), lit(right, light), lit(heart, light * 0.55f));
    made.triangle(lit(right, light), lit(first, light), lit(heart, light * 0.55f));
    return made;
}

// Lays a ring of eight short, bright petals over eight long, dimmer ones, above a glow that
// reaches slightly beyond 1 m.
Shape lotus()
{
    Shape made = flat({{0, 0.9f}, {0.12f, 0.5f}, {0.3f, 0}}, 12) + flat({{0.3f, 0}, {0.8f, 0.1f}, {1.05f, 0}}, 20);
    for (int i = 0; i < 8; ++i) {
        const float turn = static_cast<float>(i) * 45;
        // The inner petals are turned by half a step, 22.5 degrees, and so cover the gaps between
        // the outer ones. Outer petals span 42 of 45 degrees and do not touch.
        made += petal(turn, 0.3f, 1, 21, 0.75f) + petal(turn + 22.5f, 0.08f, 0.66f, 22, 1);
    }
    return made;
}

/// A thick, upright star with five points.
Shape star()
{
    Shape made;
    const Point front = shaded({0, 0, 0.15f}, 1), back = shaded({0, 0, -0.15f}, 1);
    auto corner = [](int i) {
        // Even corners are the tips at radius 1, odd ones the notches at 0.45. Corner 0 points
        // straight up, and corner 10 falls on corner 0 again, which closes the outline.
        const float angle = static_cast<float>(i) * pi / 5, radius = i % 2 ? 0.45f : 1;
        return shaded({radius * std::sin(angle), radius * std::cos(angle), 0}, i % 2 ? 0.85f : 0.7f);
    };
    for (int i = 0; i < 10; ++i) {
        // The back uses the opposite order of corners, so that front and back faces point away
        // from each other.
        made.triangle(front, corner(i + 1), corner(i));
        made.triangle(back, corner(i), corner(i + 1));
    }
    return made;
}

/// A flame that is visible from all sides.
Shape flame()
{
    // From bottom to top: the half width of the flame and the light on its centre line. The last
    // width of 0 closes the tip.
    const std::vector<Band> steps{{0.05f, 0.2f}, {0.2f, 0.8f}, {0.24f, 1}, {0.15f, 0.6f}, {0.06f, 0.25f}, {0, 0}};
    Shape sheet;
    for (size_t i = 0; i + 1 < steps.size(); ++i) {
        const float low = static_cast<float>(i) / 5, high = static_cast<float>(i + 1) / 5;
        // The centre line sways with the height. Both ends use the same formula, so each section
        // starts where the one below it ended.
        const float from = 0.06f * std::sin(low * 6), to = 0.06f * std::sin(high * 6);
        for (const float side : {-1.0f, 1.0f})
            sheet.quad(lit({from, low, 0}, steps[i].light), lit({to, high, 0}, steps[i + 1].light),
                       lit({to + side * steps[i + 1].radius, high, 0}, 0),
                       lit({from + side * steps[i].radius, low, 0}, 0));
    }
    // One flat sheet would vanish when seen edge-on. Of three sheets at 60 degree intervals, some
    // always face the viewer.
    return (sheet + sheet.turned({0, 60, 0}) + sheet.turned({0, 120, 0})).sheet();
}

/// A cylinder of light around the origin, fading upwards.
Shape veil()
{
    Shape made;
    constexpr int sides = 20;
    const std::vector<Band> steps{{1, 0.85f}, {1, 0.4f}, {1, 0.14f}, {1, 0}};
    for (int side = 0; side < sides; ++side) {
        // Whole angles are computed from the index, as in flat(), so that the sides meet. The
        // light drops from 0.85 to 0.4, 0.14 and 0 in three steps of equal height.
        const float a = static_cast<float>(side) * 360 / sides, b = static_cast<float>(side + 1) * 360 / sides;
        for (size_t i = 0; i + 1 < steps.size(); ++i) {
            const float low = static_cast<float>(i) / 3, high = static_cast<float>(i + 1) / 3;
            made.quad(lit(around(1, a, low), steps[i].light), lit(around(1, b, low), steps[i].light),
                      lit(around(1, b, high), steps[i + 1].light), lit(around(1, a, high), steps[i + 1].light));
        }
    }
    return made.sheet();
}

/// A ball of light with a halo.
Shape spark()
{
    // Three nested balls, the larger the fainter: alphas of 1, 0.3 and 0.1 imitate light that
    // falls off with the distance.
    return ball({}, {0.5f, 0.5f, 0.5f}, {1, 1, 1, 1}, 8, 5) + ball({}, {1, 1, 1}, {1, 1, 1, 0.3f}, 10, 6) +
           ball({}, {1.7f, 1.7f, 1.7f}, {1, 1, 1, 0.1f}, 10, 6);
}

/// An ice crystal.
Shape shard()
{
    // Both end rings have no width, so the crystal is pointed at the bottom and at the top, and it
    // is thickest at 30 % of its height.
    return skin(Axis::Up, {{0, 0, 0, 0, 0}, {0.3f, 0, 0, 0.2f, 0.2f}, {1, 0, 0, 0, 0}},
                {.color = {1, 1, 1, 1}, .sides = 5})
        .speckled(0.25f, 3)
        .rounded(0);
}

/// The crescent-shaped trail of a blade that has swung from right to left around the origin. The trail is brightest near its
/// left end.
Shape slash()
{
    Shape made;
    constexpr int steps = 22;
    auto point = [](int step, int row) {
        // `way` runs from 0 at 85 degrees on the right to 1 at -85 on the left. The sine makes the
        // crescent close at both ends; the power moves its widest place past the middle, to a
        // `way` of about 0.59.
        const float way = static_cast<float>(step) / steps, wide = 0.4f * std::sin(pi * std::pow(way, 1.3f));
        // From the outer rim inwards, as parts of the local width. The light jumps from 0 to 1
        // within the first 5 % and then fades slowly, which gives a sharp cutting edge with a soft
        // trail.
        const std::array<float, 5> in{0, 0.05f, 0.16f, 0.5f, 1}, lights{0, 1, 0.75f, 0.2f, 0};
        const auto at = static_cast<size_t>(row);
        // The light grows with `way`, and the last factor takes it back to 0 over the final sixth,
        // so the peak lies at a `way` of 5/6, near -57 degrees.
        return lit(around(1 - in[at] * wide, 85 - 170 * way), lights[at] * way * std::min(1.0f, (1 - way) * 6));
    };
    for (int step = 0; step < steps; ++step)
        for (int row = 0; row < 4; ++row)
            made.quad(point(step, row), point(step + 1, row), point(step + 1, row + 1), point(step, row + 1));
    return made.sheet();
}

/// A beam from the origin to a point 1 m ahead, visible from all sides.
Shape beam()
{
    const std::vector<Band> steps{{0, 0}, {0.5f, 0.25f}, {0.8f, 0.6f}, {1, 1}, {0, 1}}; // half width, light
    // Belongs to `steps` index by index. The loop is bounded by `steps` alone, so both lists need
    // the same length.
    const std::array<float, 5> ahead{0, 0.35f, 0.7f, 0.88f, 1};
    Shape sheet;
    for (size_t i = 0; i + 1 < steps.size(); ++i)
        for (const float side : {-0.5f, 0.5f})
            sheet.quad(lit({0, 0, ahead[i]}, steps[i].light), lit({0, 0, ahead[i + 1]}, steps[i + 1].light),
                       lit({side * steps[i + 1].radius, 0, ahead[i + 1]}, 0),
                       lit({side * steps[i].radius, 0, ahead[i]}, 0));
    // The sheets are turned around the z axis, along which the beam runs, so they share its centre
    // line.
    return (sheet + sheet.turned({0, 0, 60}) + sheet.turned({0, 0, 120})).sheet();
}

/// Spikes of light in all directions, for a hit.
Shape burst()
{
    Shape made;
    constexpr int thorns = 15;
    for (int i = 0; i < thorns; ++i) {
        // Equal steps in height, from 0.93 down to -0.93, with a constant turn in radians wind the
        // thorns around a sphere in a spiral and spread them evenly.
        const float up = 1 - 2 * (static_cast<float>(i) + 0.5f) / thorns, turn = static_cast<float>(i) * 2.39996f;
        // `flat` is the radius of the unit sphere at this height, so `to` has length 1. Every
        // third thorn is long.
        const float flat = std::sqrt(1 - up * up), length = i % 3 ? 0.62f : 1;
        const Vec3 to{flat * std::cos(turn), up, flat * std::sin(turn)};
        // A thorn that is nearly vertical would give almost no cross product with the up axis, so
        // the x axis replaces it there.
        const Vec3 side = cross(to, std::abs(up) > 0.8f ? Vec3(1, 0, 0) : Vec3(0, 1, 0)).normalized();
        // Two blades at right angles to each other keep the thorn visible when one of them is seen
        // edge-on.
        for (const Vec3 across : {side, cross(to, side)}) {
            const Vec3 belly = to * (length * 0.22f);
            made.triangle(lit({}, 1), lit(to * length, 0), lit(belly + across * 0.06f, 0.5f));
            made.triangle(lit({}, 1), lit(to * length, 0), lit(belly - across * 0.06f, 0.5f));
        }
    }
    return made.sheet() + ball({}, {0.2f, 0.2f, 0.2f}, {1, 1, 1, 0.6f}, 8, 5) +
           ball({}, {0.36f, 0.36f, 0.36f}, {1, 1, 1, 0.2f}, 8, 5);
}

/// Three claw marks that stand upright and face ahead.
Shape claws()
{
    Shape made;
    constexpr int steps = 8;
    for (const float side : {-0.34f, 0.0f, 0.34f})
        for (int step = 0; step < steps; ++step) {
            auto point = [&](int at, float edge) {
                // Each mark runs from the upper right to the lower left, and its middle bulges
                // 0.25 m ahead. The width is 0 at both ends and 0.07 m in the middle.
                const float way = static_cast<float>(at) / steps, wide = 0.07f * std::sin(pi * way);
                const Vec3 middle{side + 0.5f - way, 0.85f - 1.7f * way, 0.25f * std::sin(pi * way)};
                // `edge` is 0 on the bright centre line and -1 or 1 on the dark borders. The exact
                // comparison works because the callers pass these very values.
                return lit(middle + Vec3(edge * wide, edge * wide * 0.6f, 0), edge == 0 ? 1.0f : 0.0f);
            };
            for (const float edge : {-1.0f, 1.0f})
                made.quad(point(step, 0), point(step + 1, 0), point(step + 1, edge), point(step, edge));
        }
    return made.sheet();
}

/// Cracked ground around the origin.
Shape cracks()
{
    Shape made;
    constexpr int rays = 9;
    for (int ray = 0; ray < rays; ++ray) {
        // The rays are 40 degrees apart, and every second one is shorter.
        const float turn = static_cast<float>(ray) * 360 / rays, length = ray % 2 ? 0.66f : 1;
        // Shifts the direction from point to point, so that the crack zigzags. Ray 1 starts at 40
        // degrees and goes on at 49, 33 and 45.
        const std::array<Vec3, 4> way{around(0.08f, turn), around(length * 0.4f, turn + (ray % 3 ? 9 : -11)),
                                      around(length * 0.7f, turn - (ray % 2 ? 7 : -4)), around(length, turn + 5)};
        for (size_t i = 0; i + 1 < way.size(); ++i)
            made += line(way[i], way[i + 1], 0.13f - 0.035f * static_cast<float>(i), 1 - 0.2f * static_cast<float>(i));
    }
    return made;
}

/// An upright sun, painted in eight brush strokes that fade towards the right.
Shape sun()
{
    constexpr int strokes = 8, hairs = 12;
    // Gives a repeatable value from 0 to 1 for a seed. Seeds made from `stroke` are shared by its
    // 12 hairs, those made from `hair` differ within the stroke; the added offsets keep the uses
    // apart.
    const auto noise = [](int seed) { return 0.5f + 0.5f * std::sin(static_cast<float>(seed * seed * 13 + seed * 7)); };
    Shape made;
    for (int hair = 0; hair < strokes * hairs; ++hair) {
        // Cuts the disc into 96 flat slices from -1 to 1. `half` is half the width of a unit
        // circle at the middle of the slice, which never reaches 1 or -1, so the root stays above
        // 0.
        const float low = 2 * static_cast<float>(hair) / (strokes * hairs) - 1, high = low + 2.0f / (strokes * hairs),
                    half = std::sqrt(1 - (low + high) * (low + high) / 4);
        const int stroke = hair / hairs;
        const float across =
            2 * (static_cast<float>(hair % hairs) + 0.5f) / hairs - 1; // from -1 to 1, across the width of the brush
        // Rounds the ends of each stroke, and darkens its outermost hairs a little so that the
        // strokes can be told apart.
        const float round = 0.05f * (1 - across * across),
                    paint = 0.94f - 0.1f * noise(hair) - 0.12f * std::pow(across, 8.0f);
        // The left end varies little, the right end more. `dry` is the length of the fade on the
        // right; limiting it to `half` keeps the fade in the right half of the hair.
        const float left = -half - round - 0.03f * noise(stroke) - 0.012f * noise(hair + 100),
                    right = half + round + 0.05f * noise(stroke + 20) + 0.05f * noise(hair + 200),
                    dry = std::min(0.08f + 0.25f * noise(hair + 300) * noise(stroke + 40), half);
        const std::array<Band, 4> steps{
            {{left, 0}, {left + 0.02f, paint}, {std::max(right - dry, left + 0.02f), paint}, {right, 0}}};
        for (size_t i = 0; i + 1 < steps.size(); ++i) {
            const Band &a = steps[i], &b = steps[i + 1];
            made.quad(lit({a.radius, low, 0}, a.light), lit({a.radius, high, 0}, a.light),
                      lit({b.radius, high, 0}, b.light), lit({b.radius, low, 0}, b.light));
        }
    }
    return made.turned({0, 0, 14}).sheet();
}

/// A cloud of dust or smoke, which does not glow.
Shape puff() { return ball({}, {1, 0.85f, 1}, {1, 1, 1, 1}, 8, 5, 0.12f, 4).speckled(0.04f, 2); }
} // namespace

// Collects all effects in one model. The names are the keys given to the model, and the degrees in
// a name repeat the argument of the shape function.
ModelData makeEffects()
{
    ModelData model;
    auto add = [&](const char* name, const Shape& shape) { model.add(name, shape.shining(), {}, 0); };
    add("Glow", flat({{0, 1}, {0.3f, 0.55f}, {0.65f, 0.16f}, {1, 0}}, 16));
    add("Ring", flat({{0.74f, 0}, {0.88f, 0.22f}, {0.93f, 1}, {0.97f, 1}, {1, 0}}, 32));
    add("Seal", seal());
    add("Arrow", arrow());
    add("Lotus", lotus());
    add("Lane", lane());
    add("LaneRim", laneRim());
    add("Sector90", sector(90));
    add("Sector180", sector(180));
    add("Sector360", sector(360));
    add("Sector90Rim", sectorRim(90));
    add("Sector180Rim", sectorRim(180));
    add("Sector360Rim", sectorRim(360));
    add("Danger", danger());
    add("Frost90", frost(90));
    add("Frost180", frost(180));
    add("Frost360", frost(360));
    add("Star", star());
    add("Flame", flame());
    add("Veil", veil());
    add("Spark", spark());
    add("Shard", shard());
    add("Slash", slash());
    add("Beam", beam());
    add("Burst", burst());
    add("Claws", claws());
    add("Cracks", cracks());
    add("Sun", sun());
    // Added directly, because the helper above would make it shine; it also has 0.3 instead of 0
    // as the last argument.
    model.add("Puff", puff(), {}, 0.3f);
    return model;
}

/// Writes the image of a bamboo leaf with a dry tip.
void paintLeaf(const std::filesystem::path& file)
{
    constexpr int size = 64;
    // The smart pointers release the cairo objects in reverse order of creation, pattern first and
    // surface last, also when the function throws. A new ARGB32 surface is transparent, and so the
    // surroundings of the leaf remain so.
    const std::unique_ptr<cairo_surface_t, void (*)(cairo_surface_t*)> picture(
        cairo_image_surface_create(CAIRO_FORMAT_ARGB32, size, size), cairo_surface_destroy);
    const std::unique_ptr<cairo_t, void (*)(cairo_t*)> cairo(cairo_create(picture.get()), cairo_destroy);
    cairo_t* const c = cairo.get();
    // From here on, coordinates and line widths run from 0 to 1 across the image, with y pointing
    // down.
    cairo_scale(c, size, size);
    cairo_move_to(c, 0.03, 0.52);
    cairo_curve_to(c, 0.2, 0.3, 0.6, 0.34, 0.97, 0.5);
    cairo_curve_to(c, 0.6, 0.68, 0.24, 0.7, 0.03, 0.52);
    // The gradient runs from the stem on the left to the tip on the right: green, yellow, then
    // brown.
    const std::unique_ptr<cairo_pattern_t, void (*)(cairo_pattern_t*)> colors(cairo_pattern_create_linear(0, 0, 1, 0),
                                                                              cairo_pattern_destroy);
    cairo_pattern_add_color_stop_rgb(colors.get(), 0, 0.62, 0.68, 0.36);
    cairo_pattern_add_color_stop_rgb(colors.get(), 0.55, 0.8, 0.76, 0.42);
    cairo_pattern_add_color_stop_rgb(colors.get(), 1, 0.76, 0.56, 0.3);
    cairo_set_source(c, colors.get());
    cairo_fill(c);
    // cairo_fill() has emptied the path, so the vein starts a new one. Its width of 0.025 is 1.6
    // pixels.
    cairo_move_to(c, 0.05, 0.52);
    cairo_curve_to(c, 0.3, 0.48, 0.6, 0.49, 0.93, 0.5);
    cairo_set_line_width(c, 0.025);
    cairo_set_source_rgba(c, 0.95, 0.92, 0.66, 0.8);
    cairo_stroke(c);
    if (cairo_surface_write_to_png(picture.get(), file.c_str()) != CAIRO_STATUS_SUCCESS)
        throw std::runtime_error("cannot write " + file.string());
}
