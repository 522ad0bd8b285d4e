/*
 * Builds the geometry of buildings, props and bells in code and files it by name in a ModelData.
 * Small helpers such as panel, post, window and roof return a Shape by value, and the larger
 * builders add such shapes together, so no state is shared between calls. Height runs along y,
 * with fronts facing positive z. addBuildings pairs a visible shape with an optional, much simpler
 * one stored under the same name plus ".solid". Those simple shapes repeat the dimensions of the
 * builders by hand, so a change of size has to be made in both places.
 */
#include "models/Models.h"
#include "models/Things.h"

using namespace colors;

// The corners run counterclockwise as seen from positive z, provided that x0 < x1 and y0 < y1.
// Swapping one pair reverses that order and so the side the panel faces. Other directions are
// reached by building the panel at positive z and turning it.
Shape panel(float x0, float y0, float x1, float y1, float z, Color color)
{
    Shape made;
    made.quad({{x0, y0, z}, color, {}}, {{x1, y0, z}, color, {}}, {{x1, y1, z}, color, {}}, {{x0, y1, z}, color, {}});
    return made;
}

// Takes half the thickness but absolute heights, so `low` and `high` are not relative to each
// other. A post with x = 2, half = 0.1 covers x from 1.9 to 2.1.
Shape post(float x, float z, float low, float high, float half, Color color)
{
    return box({x - half, low, z - half}, {x + half, high, z + half}, color);
}

// Modelled hanging from the origin, with nearly everything at negative y, so that `top` is the
// point of suspension. With size 0.62 and a top at y = 2.5 the tassel ends at 2.5 - 0.95 * 0.62 =
// 1.91, which is the clearance to check when a lantern is moved.
Shape lantern(Vec3 top, float size, Color color)
{
    // The glow is applied to the paper body alone. The caps and the tassel are added afterwards
    // and therefore keep their plain colours.
    Shape made = skin(Axis::Up,
                      {{-0.62f, 0, 0, 0.13f, 0.13f},
                       {-0.5f, 0, 0, 0.24f, 0.24f},
                       {-0.3f, 0, 0, 0.28f, 0.28f},
                       {-0.1f, 0, 0, 0.22f, 0.22f},
                       {-0.02f, 0, 0, 0.12f, 0.12f}},
                      {.color = color, .ends = Ends::Closed, .sides = 8})
                     .fading(-0.6f, -0.05f, lerp(color, hex(0xFFF0B0), 0.55f))
                     .shining();
    made += skin(Axis::Up, {{-0.04f, 0, 0, 0.14f, 0.14f}, {0.04f, 0, 0, 0.1f, 0.1f}},
                 {.color = ridge, .ends = Ends::ClosedEnd, .sides = 6}) +
            skin(Axis::Up, {{-0.68f, 0, 0, 0.1f, 0.1f}, {-0.61f, 0, 0, 0.14f, 0.14f}},
                 {.color = ridge, .ends = Ends::ClosedStart, .sides = 6});
    made += box({-0.02f, -0.95f, -0.02f}, {0.02f, -0.66f, 0.02f}, red);
    // Scaling has to come before moving, because scaling afterwards would also multiply the
    // distance of `top` from the origin.
    return made.scaled({size, size, size}).moved(top);
}

// `top` is the height where the bell hangs, and everything else is measured down from it in units
// of `size`. The mouth is 1.25 * size lower, so a bell with top 2.03 and size 1 has its lip at
// 0.78.
Shape bell(float top, float size, Color metal, Color band)
{
    // Rings from the open mouth up to the suspension.
    const auto ring = [&](float y, float radius, Color color) {
        // Converts a height above the lip to a world height. A y of 1.25 gives exactly `top`, and
        // the last ring at 1.27 reaches 0.02 * size above it, into whatever the bell hangs from.
        return Ring{.at = top - (1.25f - y) * size, .width = radius * size, .depth = radius * size, .color = color};
    };
    // The first ring lies higher than the second. The surface starts as a dark disc 0.1 inside the
    // mouth, comes down to the lip at 0 and only then climbs the outside, which makes the closed
    // bell look hollow from below.
    return skin(Axis::Up,
                {ring(0.1f, 0.44f, darkTimber), ring(0, 0.5f, band), ring(0.1f, 0.53f, metal), ring(0.3f, 0.48f, band),
                 ring(0.36f, 0.47f, metal), ring(0.75f, 0.41f, band), ring(0.81f, 0.4f, metal), ring(1, 0.3f, metal),
                 ring(1.08f, 0.14f, metal), ring(1.1f, 0.07f, band), ring(1.27f, 0.07f, band)},
                {.color = metal, .ends = Ends::ClosedStart, .sides = 14});
}

namespace
{
// Measurements for roof(). A `ridge` of 0 makes the four sides meet in one point, and the separate
// ridge beam is then left out.
struct RoofSize
{
    float width, depth; // half size at the eaves
    float low, high;    // height of the eaves and of the ridge
    float ridge = 0;    // half the length of the ridge, which runs from left to right
    float lift = 0.35f; // height of the upturned corners
    Color tiles = colors::tiles;
};

/// Creates a concave roof with upturned corners.
Shape roof(const RoofSize& size)
{
    // Distances from the ridge (0) to the eaves (1), giving four bands per side. The last two are
    // narrower, since the lift of the corners grows fastest there.
    const std::array<float, 5> steps{0, 0.3f, 0.62f, 0.85f, 1};
    // Gives a point on the front or the right side. `along` runs from -1 to 1 across the side and
    // `down` from 0 at the ridge to 1 at the eaves. For the front, `along` = 1 is the same point
    // as `along` = -1 on the right side, so the two meet without a gap.
    auto at = [&](bool front, float along, float down) {
        // The cube keeps the middle of the eaves almost level and bends only the ends: halfway to
        // a corner the lift is an eighth of its full value. At the corner itself, with `down` = 1,
        // it equals size.lift.
        const float corner = std::pow(std::abs(along), 3.0f) * size.lift * std::pow(down, 2.5f);
        // An exponent above 1 makes the slope steep at the ridge and flat at the eaves. For the
        // house (2.62 to 4.6), `down` = 0.3 gives 2.62 + 1.98 * 0.575 = 3.76, where a straight
        // slope would give 4.01. The max is needed because the corner ridges ask for `down` =
        // 1.03, and a negative base with a fractional exponent yields NaN.
        const float y = size.low + (size.high - size.low) * std::pow(std::max(1 - down, 0.0f), 1.55f) + corner;
        const float x = size.ridge + (size.width - size.ridge) * down, z = size.depth * down;
        return front ? Vec3(x * along, y, z) : Vec3(x, y, z * -along);
    };
    Shape made;
    for (const bool front : {true, false}) {
        // The number of tile rows follows the size, with at least 6 so that the curve of the eaves
        // survives on small roofs. The house gets 9 in front (3.9 * 2.2 = 8.58) and 7 at the side
        // (7.48), while the well needs the minimum.
        const int parts = std::max(6, static_cast<int>(std::lround((front ? size.width : size.depth) * 2.2f)));
        Shape side;
        for (int i = 0; i < parts; ++i) {
            // Maps the row number to the range from -1 to 1. With 9 rows the first one runs from
            // -1 to -0.78.
            const float from = static_cast<float>(i) / static_cast<float>(parts) * 2 - 1,
                        to = from + 2 / static_cast<float>(parts);
            const float k = i % 2 ? 1.06f : 0.95f; // rows of tiles
            const Color color = size.tiles * Color{k, k, k, 1};
            // Goes from the ridge down, one quad per band. Where the ridge has no extent, as on
            // the gable side, the two upper points of the first band coincide and the quad shrinks
            // to a triangle.
            for (size_t s = 0; s + 1 < steps.size(); ++s)
                side.quad({at(front, from, steps[s + 1]), color, {}}, {at(front, to, steps[s + 1]), color, {}},
                          {at(front, to, steps[s]), color, {}}, {at(front, from, steps[s]), color, {}});
            // Edge of the roof, with the wood below.
            const Vec3 a = at(front, from, 1), b = at(front, to, 1), down(0, -0.09f, 0),
                       in(front ? 0 : -0.75f, -0.14f, front ? -0.75f : 0);
            // First an upright edge 0.09 high, then a board that runs 0.75 inwards and drops
            // another 0.14. The board faces down, so the overhang shows wood to somebody standing
            // below it.
            side.quad({a + down, ridge, {}}, {b + down, ridge, {}}, {b, ridge, {}}, {a, ridge, {}});
            side.quad({a + down + in, darkTimber, {}}, {b + down + in, darkTimber, {}}, {b + down, timber, {}},
                      {a + down, timber, {}});
        }
        made += side + side.turned({0, 180, 0});
    }
    // Has to happen before the ridges are added, so that it affects only the tiled sides and their
    // edges.
    made = made.rounded(35);
    // Ridges along the top and down to the corners.
    Shape corner = tube({{at(true, 1, 0), 0.2f},
                         {at(true, 1, 0.5f), 0.16f},
                         {at(true, 1, 0.85f), 0.16f},
                         {at(true, 1, 1.03f) + Vec3(0, 0.05f, 0), 0.12f}},
                        ridge, 4);
    corner += corner.scaled({1, 1, -1});
    made += corner.withMirrored();
    if (size.ridge > 0) {
        made += bar({-size.ridge - 0.15f, size.high + 0.06f, 0}, {size.ridge + 0.15f, size.high + 0.06f, 0}, 0.2f,
                    0.24f, ridge);
        // The ornament at the right end of the ridge leans outwards as it rises, from 0.12 to 0.34
        // beyond the end, and is mirrored to the left.
        made += skin(Axis::Up,
                     {{size.high, size.ridge + 0.12f, 0, 0.12f, 0.1f},
                      {size.high + 0.26f, size.ridge + 0.18f, 0, 0.13f, 0.08f},
                      {size.high + 0.46f, size.ridge + 0.34f, 0, 0.02f, 0.02f}},
                     {.color = ridge, .sides = 4})
                    .rounded(0)
                    .withMirrored();
    }
    return made;
}

/// Creates a lit paper window with a wooden frame.
Shape window(float x, float low, float high, float half, float z, int bars = 2)
{
    // Kept apart from the frame until the end, since fading and glow are meant for the paper only.
    Shape made = panel(x - half, low, x + half, high, z + 0.02f, light).fading(low, high, hex(0xFFC65C)).shining();
    Shape frame = box({x - half - 0.08f, low - 0.08f, z}, {x + half + 0.08f, low, z + 0.08f}, timber) +
                  box({x - half - 0.08f, high, z}, {x + half + 0.08f, high + 0.08f, z + 0.08f}, timber);
    frame += box({x - half - 0.08f, low, z}, {x - half, high, z + 0.08f}, timber) +
             box({x + half, low, z}, {x + half + 0.08f, high, z + 0.08f}, timber);
    for (int i = 1; i <= bars; ++i) {
        // Dividing by bars + 1 spaces the bars evenly without placing one on the frame. With x =
        // 0, half = 0.6 and 2 bars they are at -0.2 and 0.2.
        const float at = x - half + 2 * half * static_cast<float>(i) / static_cast<float>(bars + 1);
        frame += panel(at - 0.025f, low, at + 0.025f, high, z + 0.04f, timber);
    }
    frame += panel(x - half, (low + high) / 2 - 0.025f, x + half, (low + high) / 2 + 0.025f, z + 0.04f, timber);
    return made + frame;
}

// The walls are a plain box that ends at 2.75, and details are layered on its faces. The roof
// starts lower, at 2.62, but its eaves lie far outside the walls; above the front wall it has
// already risen to about 3.1 and clears the box.
Shape house()
{
    Shape made = box({-3.3f, -0.8f, -2.7f}, {3.3f, 0.28f, 2.9f}, stone).fading(-0.2f, 0.3f, hex(0x6E6874)) +
                 box({-1, -0.5f, 2.9f}, {1, 0.14f, 3.35f}, hex(0xA39C9E));
    made += box({-2.6f, 0.28f, -2}, {2.6f, 2.75f, 2}, plaster);
    for (const float z : {-2.0f, 2.0f})
        for (const float x : {-2.6f, -0.85f, 0.85f, 2.6f}) made += post(x, z, 0.28f, 2.75f, 0.11f, timber);
    // These bands are the same in front and behind, so they are built once and turned. The door
    // and the two front windows are added separately and exist only in front.
    Shape wall =
        panel(-2.6f, 0.28f, 2.6f, 0.75f, 2.03f, hex(0x9A5A40)) + panel(-2.6f, 2.42f, 2.6f, 2.6f, 2.05f, timber);
    made += wall + wall.turned({0, 180, 0});
    // The doorway, its two leaves and their paper panes are stacked at 2.06, 2.08 and 2.09. Equal
    // depths would make the surfaces flicker against each other.
    made += panel(-0.74f, 0.28f, 0.74f, 2.3f, 2.06f, hex(0x4A2620)) +
            panel(-0.66f, 0.36f, -0.03f, 2.2f, 2.08f, hex(0x7C3B2C)) +
            panel(0.03f, 0.36f, 0.66f, 2.2f, 2.08f, hex(0x7C3B2C));
    made += panel(-0.56f, 1.2f, -0.13f, 2.05f, 2.09f, light).shining() +
            panel(0.13f, 1.2f, 0.56f, 2.05f, 2.09f, light).shining();
    for (const float x : {-1.72f, 1.72f}) made += window(x, 1.1f, 2.1f, 0.52f, 2.0f);
    // Built facing forwards at z = 2.6, half the width of the house. Turning it by 90 degrees
    // either way brings it onto the side walls at x = 2.6 and -2.6.
    const Shape side = window(0, 1.1f, 2.1f, 0.6f, 2.6f);
    made += side.turned({0, 90, 0}) + side.turned({0, -90, 0});
    for (const float x : {-2.6f, 2.6f}) made += post(x, 2.75f, 0.28f, 2.6f, 0.08f, red); // a porch
    made += roof({.width = 3.9f, .depth = 3.4f, .low = 2.62f, .high = 4.6f, .ridge = 2});
    made += lantern({-1.0f, 2.5f, 2.75f}, 0.62f, hex(0xF2803A)) + lantern({1.0f, 2.5f, 2.75f}, 0.62f, hex(0xF2803A));
    return made;
}

/// Creates an open-fronted smithy with a furnace and an anvil.
Shape workshop()
{
    Shape made = box({-2.5f, -0.8f, -2.1f}, {2.5f, 0.16f, 2.1f}, stone).fading(-0.2f, 0.2f, hex(0x6E6874));
    made += box({-2.3f, 0.16f, -1.95f}, {2.3f, 2.5f, -1.75f}, hex(0xA06A4C)) +
            box({-2.3f, 0.16f, -1.95f}, {-2.1f, 2.5f, 0.2f}, hex(0x96624A));
    for (const float x : {-2.2f, 2.2f})
        for (const float z : {-1.85f, 1.85f}) made += post(x, z, 0.16f, 2.55f, 0.1f, timber);
    made += roof(
        {.width = 3, .depth = 2.6f, .low = 2.45f, .high = 3.7f, .ridge = 1.6f, .lift = 0.22f, .tiles = hex(0x8A5F4E)});
    // Furnace and anvil.
    made += skin(Axis::Up,
                 {{0.16f, -1.1f, -1.1f, 0.62f, 0.55f},
                  {1.1f, -1.1f, -1.1f, 0.55f, 0.48f},
                  {1.6f, -1.1f, -1.1f, 0.28f, 0.28f},
                  {3.9f, -1.1f, -1.1f, 0.22f, 0.22f}},
                 {.color = hex(0x7A7078), .ends = Ends::ClosedEnd, .sides = 6})
                .rounded(0);
    made += panel(-1.4f, 0.35f, -0.8f, 0.85f, -0.53f, hex(0xFFB040)).fading(0.3f, 0.9f, hex(0xFF6A28)).shining();
    made += skin(Axis::Up, {{0.16f, 0.9f, 0.3f, 0.24f, 0.24f}, {0.62f, 0.9f, 0.3f, 0.22f, 0.22f}},
                 {.color = hex(0x8A5A3E), .ends = Ends::ClosedEnd, .sides = 8});
    made += box({0.62f, 0.62f, 0.18f}, {1.18f, 0.84f, 0.42f}, iron) +
            lock({{{1.18f, 0.76f, 0.3f}, 0.2f}, {{1.5f, 0.8f, 0.3f}, 0}}, {0, 1, 0}, iron).sheet();
    return made;
}

/// Creates the Chinese characters for "Great Peace" in brush script, one below the other. Each is in a square with sides of
/// length `size`.
Shape greatPeace(float size, float top, float z, Color color)
{
    // Each vector is its direction of writing turned clockwise by a quarter. Keeping to this rule
    // gives both kinds of stroke the same facing; a vector with the opposite sign would turn its
    // stroke to the back.
    constexpr Vec3 right(0, -1, 0), down(-1, 0, 0); // normals of strokes in these directions
    const auto stroke = [color](Vec3 across, const std::vector<Step>& steps) { return strip(steps, across, color); };
    const Shape great = stroke(right, {{{0.06f, 0.6f}, 0.13f}, {{0.5f, 0.63f}, 0.09f}, {{0.94f, 0.64f}, 0.15f}}) +
                        stroke(down, {{{0.5f, 0.98f}, 0.13f},
                                      {{0.47f, 0.62f}, 0.12f},
                                      {{0.34f, 0.28f}, 0.12f},
                                      {{0.05f, 0.03f}, 0.02f}}) +
                        stroke(down, {{{0.52f, 0.6f}, 0.08f}, {{0.66f, 0.3f}, 0.14f}, {{0.93f, 0.04f}, 0.22f}}) +
                        stroke(down, {{{0.4f, 0.24f}, 0.04f}, {{0.54f, 0.06f}, 0.16f}}),
                peace = stroke(right, {{{0.14f, 0.85f}, 0.12f}, {{0.86f, 0.88f}, 0.13f}}) +
                        stroke(down, {{{0.26f, 0.74f}, 0.05f}, {{0.36f, 0.55f}, 0.15f}}) +
                        stroke(down, {{{0.76f, 0.76f}, 0.15f}, {{0.63f, 0.55f}, 0.05f}}) +
                        stroke(right, {{{0.03f, 0.41f}, 0.13f}, {{0.5f, 0.43f}, 0.09f}, {{0.97f, 0.44f}, 0.15f}}) +
                        stroke(down, {{{0.5f, 0.88f}, 0.12f}, {{0.5f, 0}, 0.1f}});
    // Shifting by -0.5 centres the characters on x = 0 and puts their upper edge at y = 0, so the
    // scaling leaves that edge in place and `top` can be added last.
    return (great.moved({-0.5f, -1, 0}) + peace.moved({-0.5f, -2.12f, 0})).scaled({size, size, 1}).moved({0, top, z});
}

/// Creates a gate that spans a road, with a name board below the roof.
Shape gate()
{
    const Color beam = hex(0x2F6B66), board = hex(0x23304A);
    Shape made;
    for (const float x : {-2.3f, 2.3f}) {
        made += skin(Axis::Up, {{-0.6f, x, 0, 0.3f, 0.3f}, {0.42f, x, 0, 0.28f, 0.28f}},
                     {.color = stone, .ends = Ends::ClosedEnd, .sides = 8});
        // Starts at 0.4, slightly below the top of the stone base at 0.42, so that no gap shows
        // between them.
        made += skin(Axis::Up, {{0.4f, x, 0, 0.19f, 0.19f}, {4.75f, x, 0, 0.17f, 0.17f}}, {.color = red, .sides = 8})
                    .fading(0.4f, 1.6f, hex(0x8E2A24));
    }
    made +=
        box({-2.3f, 3.22f, -0.13f}, {2.3f, 3.5f, 0.13f}, beam) + box({-2.3f, 4.3f, -0.15f}, {2.3f, 4.62f, 0.15f}, beam);
    // Wall, gold border, board and characters lie at 0.04, 0.2, 0.21 and 0.22. The border and
    // everything on it must stay in front of the beams, which reach 0.15.
    const Shape side = panel(-2.3f, 3.5f, 2.3f, 4.3f, 0.04f, red) + panel(-0.54f, 3.24f, 0.54f, 4.72f, 0.2f, gold) +
                       panel(-0.47f, 3.31f, 0.47f, 4.65f, 0.21f, board) +
                       greatPeace(0.61f, 4.63f, 0.22f, hex(0xFFE08A));
    // A turned copy keeps the characters readable from behind, which a mirrored one would not.
    made += side + side.turned({0, 180, 0});
    made += roof({.width = 3.6f, .depth = 1.45f, .low = 4.72f, .high = 5.85f, .ridge = 2.5f, .lift = 0.45f});
    made += lantern({-1.5f, 3.2f, 0}, 0.75f, hex(0xE8452E)) + lantern({1.5f, 3.2f, 0}, 0.75f, hex(0xE8452E));
    return made;
}

/// Half the length of the bridge, which runs along z. Its ends are in the river banks.
constexpr float bridgeHalf = 4.8f;
// Height of the deck as a parabola: 0.95 in the middle and 0.95 - 1.25 = -0.3 at both ends. It
// passes y = 0 at about 4.18 from the middle, so the last 0.6 on each side is below that level.
float bridgeHeight(float z) { return 0.95f - 1.25f * (z / bridgeHalf) * (z / bridgeHalf); }

// Builds either the visible bridge or, with `solid`, its simplified counterpart. Both take the
// deck from the same code and bridgeHeight(), so the two surfaces match exactly.
Shape bridge(bool solid)
{
    Shape made;
    constexpr int parts = 12;
    for (int i = 0; i < parts; ++i) {
        // Twelve parts of 0.8 each. The first goes from -4.8 to -4.0 and climbs from -0.3 to 0.08.
        const float from = -bridgeHalf + 2 * bridgeHalf * static_cast<float>(i) / parts,
                    to = from + 2 * bridgeHalf / parts;
        const float a = bridgeHeight(from), b = bridgeHeight(to);
        const Color color = i % 2 ? hex(0xBE6A4C) : hex(0xAE5C44);
        // Adds a slab between the two ends of this part, with `top` and `bottom` as offsets from
        // the curve. It has top, underside and two long sides, but no end faces, because the
        // neighbouring parts continue there.
        auto deck = [&](float half, float top, float bottom, Color c) {
            auto at = [&](float x, float y, float z) { return Point{{x, y, z}, c, {}}; };
            made.quad(at(-half, b + top, to), at(half, b + top, to), at(half, a + top, from), at(-half, a + top, from));
            made.quad(at(-half, a + bottom, from), at(half, a + bottom, from), at(half, b + bottom, to),
                      at(-half, b + bottom, to));
            made.quad(at(half, a + bottom, from), at(half, a + top, from), at(half, b + top, to),
                      at(half, b + bottom, to));
            made.quad(at(-half, a + bottom, from), at(-half, b + bottom, to), at(-half, b + top, to),
                      at(-half, a + top, from));
        };
        deck(1.4f, 0, -0.16f, color);
        if (solid) continue;
        for (const float x : {-1.42f, 1.42f}) {
            made += bar({x, a - 0.05f, from}, {x, b - 0.05f, to}, 0.16f, 0.34f, red); // the arch
            // The rail leaves out the first and the last part, so it runs from -4 to 4, exactly
            // between the four thick posts added at the end, at 5/6 of the half length.
            if (i == 0 || i + 1 == parts) continue;
            made += bar({x, a + 0.92f, from}, {x, b + 0.92f, to}, 0.11f, 0.1f, red); // the rail
            // A post stands at the start of its part. Part 1 starts at -4, where a thick post
            // already stands, so the thin ones begin with part 2 at -3.2 and end with part 10 at
            // 3.2.
            if (i > 1) made += post(x, from, a, a + 1.05f, 0.065f, i % 3 ? hex(0xB03427) : red);
        }
    }
    // These are 1 high, with their axis 0.5 above the deck, and use all twelve parts, so unlike
    // the visible rail they reach the ends of the bridge.
    if (solid) { // invisible railings
        for (int i = 0; i < parts; ++i) {
            const float from = -bridgeHalf + 2 * bridgeHalf * static_cast<float>(i) / parts,
                        to = from + 2 * bridgeHalf / parts;
            for (const float x : {-1.42f, 1.42f})
                made += bar({x, bridgeHeight(from) + 0.5f, from}, {x, bridgeHeight(to) + 0.5f, to}, 0.12f, 1, {});
        }
        return made;
    }
    for (const float x : {-1.42f, 1.42f})
        for (const float z : {-bridgeHalf * 5 / 6, bridgeHalf * 5 / 6}) {
            made += post(x, z, bridgeHeight(z) - 0.6f, bridgeHeight(z) + 1.2f, 0.12f, red);
            made +=
                skin(Axis::Up, {{bridgeHeight(z) + 1.2f, x, z, 0.15f, 0.15f}, {bridgeHeight(z) + 1.45f, x, z, 0, 0}},
                     {.color = gold, .sides = 4})
                    .rounded(0);
        }
    return made;
}

// Stacks five storeys, with `low` carrying the floor height from one to the next. The half width
// shrinks by 0.3 per storey, from 2.3 to 1.1.
Shape pagoda()
{
    Shape made = box({-3.4f, -0.8f, -3.4f}, {3.4f, 0.4f, 3.4f}, stone).fading(-0.2f, 0.4f, hex(0x6E6874)) +
                 box({-0.9f, -0.5f, 3.4f}, {0.9f, 0.2f, 3.9f}, hex(0xA39C9E));
    float low = 0.4f;
    for (int floor = 0; floor < 5; ++floor) {
        // The ground floor is 2 high and the others 1.35. The first storey thus runs from 0.4 to
        // 2.4 and the second from 2.9 to 4.25.
        const float half = 2.3f - 0.3f * static_cast<float>(floor), high = low + (floor ? 1.35f : 2);
        made += box({-half, low, -half}, {half, high + 0.1f, half}, plaster);
        // One face of the storey, built towards positive z and then turned to all four sides. This
        // works because the plan is square.
        Shape wall = panel(-half, high - 0.3f, half, high, half + 0.03f, red);
        for (const float x : {-half, half}) wall += post(x, half, low, high, 0.1f, red);
        if (floor == 0)
            wall += panel(-0.6f, low, 0.6f, low + 1.5f, half + 0.03f, hex(0x5A2820));
        else
            wall += panel(-0.45f, low + 0.4f, 0.45f, high - 0.35f, half + 0.03f, light).shining() +
                    panel(-0.03f, low + 0.4f, 0.03f, high - 0.35f, half + 0.05f, timber);
        for (const float turn : {0.0f, 90.0f, 180.0f, 270.0f}) made += wall.turned({0, turn, 0});
        // The lower roofs peak 0.85 above their walls, but the next storey starts 0.5 above them,
        // so the peak ends inside it. The last roof has nothing on top and rises by 1.5.
        const float wide = half + 1.15f, top = high + (floor == 4 ? 1.5f : 0.85f);
        made += roof({.width = wide,
                      .depth = wide,
                      .low = high - 0.05f,
                      .high = top,
                      .ridge = 0,
                      .lift = 0.4f,
                      .tiles = hex(0x4F7068)});
        // After the last storey this is 10.3, the value the spire below is measured from.
        low = high + 0.5f;
    }
    // Gives 11.25, while the last roof peaks at 11.3. The shaft starts 0.2 lower still, so it
    // stands in the tiles rather than on their tip.
    const float top = low + 0.95f; // rings of a spire
    made += tube({{{0, top - 0.2f, 0}, 0.2f}, {{0, top + 1.6f, 0}, 0.03f}}, gold, 6);
    for (int i = 0; i < 3; ++i)
        made += skin(Axis::Up,
                     {{top + 0.25f + 0.35f * static_cast<float>(i), 0, 0, 0.05f, 0.05f},
                      {top + 0.32f + 0.35f * static_cast<float>(i), 0, 0, 0.26f - 0.06f * static_cast<float>(i),
                       0.26f - 0.06f * static_cast<float>(i)},
                      {top + 0.4f + 0.35f * static_cast<float>(i), 0, 0, 0.05f, 0.05f}},
                     {.color = gold, .sides = 8});
    return made;
}

Shape stall()
{
    Shape made;
    // The rear posts are taller because the cloth slopes forwards, from 2.5 at the back to 2.12 in
    // front. Both heights stay just below the cloth.
    for (const float x : {-1.2f, 1.2f})
        for (const float z : {-0.7f, 0.7f}) made += post(x, z, -0.3f, z > 0 ? 2.1f : 2.4f, 0.05f, timber);
    made += box({-1.25f, 0.78f, -0.1f}, {1.25f, 0.9f, 0.75f}, plank) +
            box({-1.2f, 0.1f, 0.6f}, {1.2f, 0.78f, 0.68f}, hex(0x8A5A40));
    // Six strips of 0.45 cover x from -1.35 to 1.35 above the counter. Each has a sloping part and
    // a short piece hanging down to 1.86 at the front.
    for (int i = 0; i < 6; ++i) { // striped tablecloth
        const float x = -1.35f + 0.45f * static_cast<float>(i);
        const Color color = i % 2 ? hex(0xF2E6CE) : hex(0x4E7F86);
        Shape cloth;
        auto at = [&](float dx, float y, float z) { return Point{{x + dx, y, z}, color, {}}; };
        cloth.quad(at(0, 2.12f, 0.85f), at(0.45f, 2.12f, 0.85f), at(0.45f, 2.5f, -0.85f), at(0, 2.5f, -0.85f));
        cloth.quad(at(0, 1.86f, 0.92f), at(0.45f, 1.86f, 0.92f), at(0.45f, 2.12f, 0.85f), at(0, 2.12f, 0.85f));
        made += cloth.sheet();
    }
    auto basket = [&](float x, Color fruit) {
        made += skin(Axis::Up, {{0.9f, x, 0.35f, 0.18f, 0.18f}, {1.04f, x, 0.35f, 0.24f, 0.24f}},
                     {.color = rope, .ends = Ends::ClosedEnd, .sides = 7});
        // The first pair is written out with its type so that the type of the whole list can be
        // deduced; the others can then be plain braces.
        for (const auto& [dx, dz] : {std::pair(-0.09f, 0.06f), {0.1f, 0.05f}, {0, -0.1f}})
            made += ball({x + dx, 1.09f, 0.35f + dz}, {0.1f, 0.1f, 0.1f}, fruit, 5, 3);
    };
    basket(-0.8f, hex(0xE2703A));
    basket(-0.15f, hex(0x9CB04E));
    for (int i = 0; i < 3; ++i)
        made += skin(Axis::Up,
                     {{0.9f, 0.45f + 0.25f * static_cast<float>(i), 0.35f, 0.07f, 0.07f},
                      {1.1f, 0.45f + 0.25f * static_cast<float>(i), 0.35f, 0.09f, 0.09f},
                      {1.2f, 0.45f + 0.25f * static_cast<float>(i), 0.35f, 0.04f, 0.04f}},
                     {.color = i % 2 ? hex(0xDDE3E6) : hex(0x5D7F94), .ends = Ends::ClosedEnd, .sides = 6});
    return made;
}

Shape stoneLantern()
{
    const Color dark = hex(0x6C6772);
    Shape made = skin(Axis::Up,
                      {{-0.3f, 0, 0, 0.42f, 0.42f},
                       {0.14f, 0, 0, 0.36f, 0.36f},
                       {0.24f, 0, 0, 0.15f, 0.15f},
                       {0.95f, 0, 0, 0.13f, 0.13f},
                       {1.08f, 0, 0, 0.32f, 0.32f},
                       {1.16f, 0, 0, 0.3f, 0.3f}},
                      {.color = stone, .ends = Ends::ClosedEnd, .sides = 6})
                     .rounded(0);
    made += skin(Axis::Up, {{1.16f, 0, 0, 0.21f, 0.21f}, {1.5f, 0, 0, 0.21f, 0.21f}}, {.color = light, .sides = 6})
                .fading(1.1f, 1.5f, hex(0xFFC050))
                .shining();
    // The profile begins under the lid at 1.54, drops to the rim at 1.5 and then rises to the tip.
    // That gives the wide lid an underside.
    made += skin(Axis::Up,
                 {{1.54f, 0, 0, 0.2f, 0.2f},
                  {1.5f, 0, 0, 0.46f, 0.46f},
                  {1.58f, 0, 0, 0.47f, 0.47f},
                  {1.74f, 0, 0, 0.2f, 0.2f},
                  {1.84f, 0, 0, 0.06f, 0.06f},
                  {1.94f, 0, 0, 0.08f, 0.08f},
                  {2.02f, 0, 0, 0, 0}},
                 {.color = dark, .sides = 6})
                .rounded(0);
    return made;
}

// The lantern hangs from the arm at x = 0.68, so the model is not symmetric, and its direction
// matters when it is placed.
Shape lanternPost()
{
    Shape made = post(0, 0, -0.4f, 2.7f, 0.06f, timber) + bar({-0.1f, 2.6f, 0}, {0.85f, 2.6f, 0}, 0.09f, 0.1f, timber) +
                 bar({0, 2.15f, 0}, {0.42f, 2.56f, 0}, 0.06f, 0.06f, timber);
    return made + lantern({0.68f, 2.5f, 0}, 0.9f, hex(0xF2803A));
}

Shape fence()
{
    Shape made;
    for (const float x : {-1.45f, 0.0f, 1.45f}) made += post(x, 0, -0.4f, 1, 0.06f, hex(0x8A6248));
    // The rails are exactly 3 long, so sections placed 3 apart meet end to end.
    for (const float y : {0.42f, 0.8f}) made += bar({-1.5f, y, 0.03f}, {1.5f, y, 0.03f}, 0.05f, 0.09f, plank);
    return made;
}

/// A table with a teapot and eleven cups.
Shape teaTable()
{
    constexpr float top = 0.74f;
    const Color white = hex(0xF4EADA), tea = hex(0xA9682E), celadon = hex(0x86A892);
    Shape made = skin(Axis::Up,
                      {{-0.1f, 0, 0, 0.3f, 0.3f},
                       {0.07f, 0, 0, 0.27f, 0.27f},
                       {0.16f, 0, 0, 0.12f, 0.12f},
                       {0.55f, 0, 0, 0.1f, 0.1f},
                       {top - 0.07f, 0, 0, 0.34f, 0.34f},
                       {top - 0.06f, 0, 0, 0.62f, 0.62f, {}, plank},
                       {top, 0, 0, 0.64f, 0.64f}},
                      {.color = timber, .ends = Ends::ClosedEnd, .sides = 14});
    made += ball({0, top + 0.11f, 0}, {0.16f, 0.13f, 0.16f}, celadon, 10, 6) +
            ball({0, top + 0.25f, 0}, {0.035f, 0.03f, 0.035f}, celadon, 6, 3) +
            tube({{{0.12f, top + 0.08f, 0}, 0.035f}, {{0.26f, top + 0.2f, 0}, 0.018f}}, celadon) +
            tube({{{-0.13f, top + 0.17f, 0}, 0.015f},
                  {{-0.24f, top + 0.16f, 0}, 0.015f},
                  {{-0.14f, top + 0.05f, 0}, 0.015f}},
                 celadon);
    // The last ring is 0.015 lower than the rim and coloured as tea. The profile turns back into
    // the cup there, and its closed end forms the surface of the drink.
    const Shape cup = skin(
        Axis::Up,
        {{top, 0, 0, 0.035f, 0.035f}, {top + 0.085f, 0, 0, 0.06f, 0.06f}, {top + 0.07f, 0, 0, 0.05f, 0.05f, {}, tea}},
        {.color = white, .ends = Ends::ClosedEnd, .sides = 8});
    constexpr int cups = 11;
    for (int i = 0; i < cups; ++i)
        made += cup.moved({0, 0, 0.47f}).turned({0, 360.0f / cups * static_cast<float>(i), 0});
    return made;
}

Shape barrel()
{
    Shape made = skin(Axis::Up, {{0, 0, 0, 0.26f, 0.26f}, {0.4f, 0, 0, 0.33f, 0.33f}, {0.8f, 0, 0, 0.26f, 0.26f}},
                      {.color = plank, .ends = Ends::ClosedEnd, .sides = 9});
    // The hoops have as many sides as the barrel, so their flat faces line up and stay outside the
    // wood: 0.315 against a radius of 0.288 at y = 0.16.
    for (const float y : {0.16f, 0.6f})
        made +=
            skin(Axis::Up, {{y, 0, 0, 0.315f, 0.315f}, {y + 0.06f, 0, 0, 0.325f, 0.325f}}, {.color = iron, .sides = 9});
    return made;
}

// Stands on y = 0 and is twice `half` high, which is what allows stacking: a crate with half =
// 0.38 carries the next one at 0.76. The boards lie 0.015 in front of the faces.
Shape crate(float half)
{
    Shape made = box({-half, 0, -half}, {half, half * 2, half}, plank);
    for (const float turn : {0.0f, 90.0f, 180.0f, 270.0f}) {
        Shape side = panel(-half, 0, half, 0.09f, half + 0.015f, hex(0x7A4E38)) +
                     panel(-half, half * 2 - 0.09f, half, half * 2, half + 0.015f, hex(0x7A4E38));
        side += panel(-half, 0, -half + 0.09f, half * 2, half + 0.015f, hex(0x7A4E38)) +
                panel(half - 0.09f, 0, half, half * 2, half + 0.015f, hex(0x7A4E38));
        made += side.turned({0, turn, 0});
    }
    return made;
}

Shape well()
{
    // The profile climbs the outside, crosses the flat rim at 0.7 and goes down the inner wall to
    // 0.35. The water surface at 0.36 has a radius of 0.6, slightly more than the wall at that
    // height, so it closes the shaft without a gap.
    Shape made = skin(Axis::Up,
                      {{-0.3f, 0, 0, 0.85f, 0.85f},
                       {0.7f, 0, 0, 0.8f, 0.8f},
                       {0.7f, 0, 0, 0.6f, 0.6f},
                       {0.35f, 0, 0, 0.58f, 0.58f}},
                      {.color = stone, .sides = 9})
                     .speckled(0.07f)
                     .rounded(0);
    made += skin(Axis::Up, {{0.3f, 0, 0, 0.62f, 0.62f}, {0.36f, 0, 0, 0.6f, 0.6f}},
                 {.color = hex(0x3F6F80), .ends = Ends::ClosedEnd, .sides = 9});
    for (const float x : {-0.72f, 0.72f}) made += post(x, 0, 0.6f, 2, 0.06f, timber);
    made += bar({-0.75f, 1.75f, 0}, {0.75f, 1.75f, 0}, 0.09f, 0.09f, timber) + post(0, 0, 1, 1.72f, 0.015f, rope);
    made += skin(Axis::Up, {{0.8f, 0, 0, 0.11f, 0.11f}, {1.03f, 0, 0, 0.15f, 0.15f}},
                 {.color = plank, .ends = Ends::Closed, .sides = 7});
    return made + roof({.width = 1.25f, .depth = 0.95f, .low = 1.95f, .high = 2.5f, .ridge = 0.7f, .lift = 0.15f});
}

// Starts from a closed hull, removes its upper part and adds a slightly smaller copy as the
// inside.
Shape boat()
{
    Shape hull = skin(Axis::Ahead,
                      {{-2.1f, 0, 0.42f, 0.2f, 0.05f},
                       {-1.5f, 0, 0.2f, 0.52f, 0.28f},
                       {0, 0, 0.12f, 0.66f, 0.34f},
                       {1.4f, 0, 0.2f, 0.5f, 0.28f},
                       {2.3f, 0, 0.55f, 0.06f, 0.06f}},
                      {.color = hex(0x8A5A40), .sides = 8, .square = 0.4f});
    Shape open; // only the part below the rim
    // The rim is higher at the ends: 0.2 in the middle, but 0.52 at z = 2.3. A triangle stays
    // whole if at least one of its points is below this curve, so the edge follows the triangles
    // and nothing is cut.
    for (const Triangle& triangle : hull.triangles)
        if (std::ranges::any_of(triangle.points,
                                [](const Point& p) { return p.at.y < 0.2f + 0.06f * p.at.z * p.at.z; }))
            open.triangles.push_back(triangle);
    // The smaller copy must be reversed, since its surface has to face into the boat.
    Shape made = open + open.scaled({0.93f, 0.96f, 0.97f}).reversed().colored(hex(0xA87450));
    for (const float z : {-1.0f, 0.6f}) made += box({-0.55f, 0.16f, z}, {0.55f, 0.22f, z + 0.3f}, plank);
    return made;
}

Shape banner(Color color)
{
    Shape made =
        post(0, 0, -0.4f, 3.4f, 0.045f, timber) + bar({-0.05f, 3.2f, 0}, {0.75f, 3.2f, 0}, 0.05f, 0.05f, timber);
    // The small changes in z make the cloth look wavy. Its top at 3.17 tucks in just under the bar
    // at 3.2.
    made += strip({{{0.4f, 1.35f, 0.05f}, 0.5f},
                   {{0.4f, 1.7f, 0}, 0.62f},
                   {{0.4f, 2.5f, 0.06f}, 0.62f},
                   {{0.4f, 3.17f, 0}, 0.62f}},
                  {1, 0, 0}, color)
                .sheet();
    // The cloth is at about z = 0.05 at this height. The disc spans 0.02 to 0.085, so it shows on
    // both faces.
    made += skin(Axis::Ahead, {{0.02f, 0.4f, 2.4f, 0.17f, 0.17f}, {0.085f, 0.4f, 2.4f, 0.17f, 0.17f}},
                 {.color = hex(0xF4E8D0), .ends = Ends::Closed, .sides = 8});
    return made;
}

Shape tent()
{
    Shape made;
    const Color cloth = hex(0xB89A72), shadow = hex(0x4A3A38);
    auto at = [](float x, float y, float z, Color c) { return Point{{x, y, z}, c, {}}; };
    // The factor of -1 or 1 builds both halves from one list of points. Each half bends at a
    // height of 0.95, and the ridge is longer than the walls so that it overhangs at both ends.
    for (const float x : {-1.0f, 1.0f}) {
        Shape side;
        side.quad(at(x * 1.5f, 0, 1.5f, cloth), at(x * 1.5f, 0, -1.5f, cloth), at(x * 0.7f, 0.95f, -1.5f, cloth),
                  at(x * 0.7f, 0.95f, 1.5f, cloth));
        side.quad(at(x * 0.7f, 0.95f, 1.5f, cloth), at(x * 0.7f, 0.95f, -1.5f, cloth), at(0, 2, -1.6f, cloth),
                  at(0, 2, 1.7f, cloth));
        made += side.sheet();
    }
    Shape back;
    back.triangle(at(-1.5f, 0, -1.45f, cloth), at(0, 2, -1.5f, cloth), at(1.5f, 0, -1.45f, cloth));
    made += back.sheet();
    Shape flap;
    // The inner corner is at x = -0.35, so with the mirrored flap an opening 0.7 wide remains at
    // the ground and narrows towards the top.
    flap.triangle(at(-1.45f, 0, 1.45f, shadow), at(-0.35f, 0, 1.4f, cloth), at(0, 1.95f, 1.6f, cloth));
    made += flap.sheet() + flap.mirrored().sheet();
    return made + bar({0, 1.95f, -1.75f}, {0, 1.95f, 1.9f}, 0.06f, 0.06f, timber) +
           post(0, 1.55f, -0.2f, 2, 0.04f, timber);
}

Shape campfire()
{
    Shape made;
    for (int i = 0; i < 7; ++i) {
        // In radians: seven steps of 0.8976 make a full turn of 6.283. The four logs multiply this
        // by 7 / 4, which spaces them a quarter turn apart.
        const float angle = static_cast<float>(i) * 0.8976f;
        made += ball({std::sin(angle) * 0.5f, 0.06f, std::cos(angle) * 0.5f}, {0.14f, 0.11f, 0.14f}, stone, 5, 3, 0.15f,
                     static_cast<unsigned>(i))
                    .rounded(0);
        if (i < 4)
            made += tube({{{std::sin(angle * 1.75f) * 0.4f, 0.04f, std::cos(angle * 1.75f) * 0.4f}, 0.1f},
                          {{0, 0.34f, 0}, 0.07f}},
                         hex(0x4A322C), 5);
    }
    made += skin(Axis::Up, {{0.05f, 0, 0, 0.2f, 0.2f}, {0.22f, 0, 0, 0.24f, 0.24f}, {0.75f, 0.03f, 0, 0, 0}},
                 {.color = hex(0xFF9A3A), .sides = 5})
                .fading(0.1f, 0.6f, hex(0xFFE28A))
                .shining();
    made += skin(Axis::Up, {{0.08f, 0.12f, 0.08f, 0.1f, 0.1f}, {0.5f, 0.16f, 0.1f, 0, 0}},
                 {.color = hex(0xFF6E2A), .sides = 4})
                .shining();
    return made;
}

Shape palisade()
{
    Shape made;
    for (int i = 0; i < 9; ++i) {
        // The remainder varies the heights in the order 0, 3, 2, 1, so the posts are 1.9, 2.56,
        // 2.34 and 2.12 high before the pattern repeats.
        const float x = -1.44f + 0.36f * static_cast<float>(i), high = 1.9f + 0.22f * static_cast<float>(i * 7 % 4);
        made += skin(Axis::Up, {{-0.4f, x, 0, 0.17f, 0.17f}, {high - 0.3f, x, 0, 0.16f, 0.16f}, {high, x, 0, 0, 0}},
                     {.color = i % 2 ? hex(0x86604A) : hex(0x785240), .sides = 6});
    }
    return made + bar({-1.6f, 1.2f, 0.18f}, {1.6f, 1.2f, 0.18f}, 0.08f, 0.14f, darkTimber);
}

Shape bench()
{
    return box({-0.8f, 0.42f, -0.2f}, {0.8f, 0.5f, 0.2f}, plank) +
           box({-0.68f, -0.1f, -0.16f}, {-0.56f, 0.42f, 0.16f}, timber) +
           box({0.56f, -0.1f, -0.16f}, {0.68f, 0.42f, 0.16f}, timber);
}

/// Creates the guardian bell of a guild manor. `grade` is from 0 to 2; the bell is larger at higher grades.
Shape guardianBell(int grade)
{
    // Chooses a value by grade. Anything other than 0 or 1 takes the third one, so there is no
    // check of the range.
    const auto is = [grade](auto first, auto second, auto third) {
        return grade == 0 ? first : grade == 1 ? second : third;
    };
    // Nearly all other measurements derive from these. Grade 1 has posts at 0.95 on either side
    // and the beam at 2.15; grade 2 has them at 1.14 and 2.58.
    const float size = is(0.8f, 1.0f, 1.2f), half = size * 0.95f, high = size * 2.15f;
    const Color metal = is(hex(0x7E7458), hex(0xA8763A), hex(0xE2B04A)), wood = is(timber, red, red),
                band = is(hex(0x5E5844), hex(0xD8A85A), hex(0xFFE9A6));
    Shape made = skin(Axis::Up, {{-0.3f, 0, 0, half + 0.42f, 0.72f * size}, {0.16f, 0, 0, half + 0.34f, 0.64f * size}},
                      {.color = stone, .ends = Ends::ClosedEnd, .sides = 8, .square = 0.85f})
                     .speckled(0.06f)
                     .rounded(0);
    for (const float x : {-half, half}) {
        made += post(x, 0, 0.1f, high + 0.12f, 0.09f * size, wood);
        for (const float z : {-0.5f, 0.5f})
            made += bar({x, 0.16f, z * size}, {x, 0.85f * size, 0}, 0.09f, 0.09f, is(darkTimber, timber, timber));
    }
    made += bar({-half - 0.3f, high, 0}, {half + 0.3f, high, 0}, 0.17f * size, 0.2f * size, wood);
    // The lowest grade has no roof. For the others the eaves start at the height where the posts
    // end.
    if (grade > 0)
        made += roof({.width = half + 0.7f,
                      .depth = 0.95f * size,
                      .low = high + 0.12f,
                      .high = high + 0.12f + 0.62f * size,
                      .ridge = half * 0.7f,
                      .lift = 0.22f,
                      .tiles = is(tiles, tiles, hex(0x3F7C74))});

    // The mouth ends up 1.37 * size below the beam, at 0.78 for grade 1, well above the stone base
    // at 0.16.
    made += bell(high - 0.12f * size, size, metal, band);
    // Striker beam.
    const float struck = high - 1.1f * size;
    // At this height the bell has a radius of about 0.49 * size, so a start at 0.56 * size leaves
    // a small gap. Both scale together, which keeps the gap in proportion at each grade.
    made += tube({{{0, struck, 0.56f * size}, 0.07f}, {{0, struck, 1.3f * size}, 0.08f}}, plank, 7);
    for (const float z : {0.72f, 1.12f})
        made += bar({0, struck, z * size}, {0, high, z * size * 0.4f}, 0.02f, 0.02f, rope);
    return made;
}
} // namespace

ModelData makeBells()
{
    ModelData model;
    // Grades count from 0 but names from 1, so grade 0 becomes "Bell1" and grade 2 "Bell3".
    for (int grade = 0; grade < 3; ++grade) model.add("Bell" + std::to_string(grade + 1), guardianBell(grade));
    return model;
}

void addBuildings(ModelData& model)
{
    // Without a third argument `solid` is empty and no ".solid" entry is made, as for the tea
    // table and the boat.
    auto add = [&](const std::string& name, const Shape& shape, const Shape& solid = {}) {
        model.add(name, shape);
        if (!solid.triangles.empty()) model.add(name + ".solid", solid, {}, 0);
    };
    // Takes full sizes, unlike post(), and centres the box on x and z. The height counts from y =
    // 0, with 0.4 more below it.
    auto block = [](float width, float height, float depth) {
        return box({-width / 2, -0.4f, -depth / 2}, {width / 2, height, depth / 2}, {});
    };
    add("House", house(),
        box({-3.3f, -0.8f, -2.7f}, {3.3f, 0.28f, 2.9f}, {}) + box({-2.7f, 0.28f, -2.1f}, {2.7f, 2.75f, 2.1f}, {}));
    // The second box is deep enough to take in the furnace as well as the back wall. The others
    // stand for the rest of the left wall, the two front posts and the anvil, so the floor between
    // them stays free.
    add("Workshop", workshop(),
        box({-2.5f, -0.8f, -2.1f}, {2.5f, 0.16f, 2.1f}, {}) + box({-2.3f, 0.16f, -1.95f}, {2.3f, 2.5f, -0.5f}, {}) +
            box({-2.3f, 0.16f, -0.5f}, {-2.1f, 2.5f, 0.2f}, {}) + post(-2.2f, 1.85f, 0.16f, 2.5f, 0.1f, {}) +
            post(2.2f, 1.85f, 0.16f, 2.5f, 0.1f, {}) + box({0.55f, 0.16f, 0}, {1.4f, 0.85f, 0.6f}, {}));
    // Only the pillars are included. The beams begin at 3.22, above the road, and between the
    // pillars 4.04 remains free.
    add("Gate", gate(), post(-2.3f, 0, -0.5f, 3, 0.28f, {}) + post(2.3f, 0, -0.5f, 3, 0.28f, {}));
    add("Bridge", bridge(false), bridge(true));
    add("Pagoda", pagoda(),
        box({-3.4f, -0.8f, -3.4f}, {3.4f, 0.4f, 3.4f}, {}) + box({-2.4f, 0.4f, -2.4f}, {2.4f, 8, 2.4f}, {}));
    // Covers the counter but not the cloth above it. The lantern post likewise gets a block for
    // its post and none for the arm.
    add("Stall", stall(), block(2.6f, 0.95f, 1.5f));
    add("Lantern", stoneLantern(), block(0.6f, 1.6f, 0.6f));
    add("LanternPost", lanternPost(), block(0.2f, 2, 0.2f));
    add("Fence", fence(), block(3, 1, 0.16f));
    add("Barrel", barrel(), block(0.56f, 0.8f, 0.56f));
    add("TeaTable", teaTable());
    // The third crate is raised by 0.76, the height of the first, to stand on it. One box of that
    // height stands for the two lower crates together.
    add("Crates",
        crate(0.38f) + crate(0.3f).turned({0, 24, 0}).moved({0.78f, 0, 0.1f}) +
            crate(0.26f).turned({0, 12, 0}).moved({0.04f, 0.76f, 0}),
        box({-0.4f, -0.3f, -0.4f}, {1.1f, 0.76f, 0.45f}, {}));
    add("Well", well(), block(1.7f, 0.8f, 1.7f));
    add("Boat", boat());
    add("Banner", banner(hex(0xB5382C)), block(0.16f, 2, 0.16f));
    add("Tent", tent(), box({-1.4f, -0.3f, -1.5f}, {1.4f, 1.4f, 1.4f}, {}));
    add("Campfire", campfire(), block(0.9f, 0.3f, 0.9f));
    add("Palisade", palisade(), block(3.3f, 2, 0.4f));
    add("Bench", bench(), block(1.6f, 0.5f, 0.4f));
}
