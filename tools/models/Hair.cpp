/*
 * Builds the hair, beards, hats and crests of the characters as meshes, mostly from fixed
 * coordinates. `makeHair` picks a function by the person's kind; that function usually lays a
 * `cap` over the head and adds tufts, buns, bands, beards or hats. Parts close to the head are
 * given by angle and height, which `onHead` turns into a position, while free parts such as tails
 * and hats use plain coordinates. Layers differ in their distance from the head, so a thicker one
 * covers a thinner one. Parts are bound to named joints, such as the head for a bun and the hair
 * joint for a tail.
 */
#include "models/People.h"

namespace
{
using Line = std::vector<Vec2>; // heights of the hairline by angle, from front to back

// Interpolates between the two entries around the angle; both sides of the head share one table.
// The angles must rise strictly, because equal ones would divide by zero, and a line needs at
// least two entries. For `shortLine` at 45 degrees the entries 35 and 58 apply: t = 10 / 23 =
// 0.43, which gives a height of about 1.623.
float lineAt(const Line& line, float degrees)
{
    degrees = std::abs(degrees);
    // The search stops at the last pair, so that `i + 1` stays a valid index for an angle beyond
    // the end. The clamp below then holds the last height.
    size_t i = 0;
    while (i + 2 < line.size() && degrees > line[i + 1].x) ++i;
    const float t = std::clamp((degrees - line[i].x) / (line[i + 1].x - line[i].x), 0.0f, 1.0f);
    return lerp(line[i].y, line[i + 1].y, t);
}

/// Creates a layer of hair or cloth that covers the head above `line`.
Shape cap(const Line& line, Color color, float thick = 0.016f)
{
    // The half-side shift puts the columns next to the front at -12.9 and 12.9 degrees, so a flat
    // side faces ahead, not an edge. `headband` has its corners at the same angles; keep both
    // counts equal.
    constexpr int sides = 14;
    const std::array<float, 6> rows{0, 0.14f, 0.45f, 0.75f, 0.93f, 1};
    Shape made;
    auto at = [&](int side, size_t row) {
        const float degrees = (static_cast<float>(side) + 0.5f) * 360 / sides - 180, low = lineAt(line, degrees);
        const float height = lerp(low, 1.706f, rows[row]);
        // The first row has no thickness, so the edge of the hair lies on the head itself.
        Point p{onHead(degrees, height, row ? thick : 0.0f), color, {{"Head", 1}}};
        // The last row puts its columns on one point above the crown, so the topmost quads shrink
        // to triangles.
        if (row + 1 == rows.size()) p.at = {0, 1.706f + thick, -0.01f};
        // Brightens only the rows at 0.45 and 0.75, which makes a ring of shine between the darker
        // edge and crown.
        const float shine = rows[row] > 0.4f && rows[row] < 0.9f ? 1.45f : 1;
        p.color = color * Color{shine, shine, shine, 1};
        return p;
    };
    for (int side = 0; side < sides; ++side)
        for (size_t row = 0; row + 1 < rows.size(); ++row)
            made.quad(at(side, row), at(side + 1, row), at(side + 1, row + 1), at(side, row + 1));
    return made.rounded(70);
}

/// Creates a tuft of hair from one point of the head to another. The greater `off` is, the farther the end of the tuft stands
/// off from the head.
Shape tuft(Vec2 from, Vec2 to, float width, float off, Color color)
{
    // Averages angle and height separately: {10, 1.69} and {50, 1.56} give {30, 1.625}. Angles
    // don't wrap here, so a tuft across the back has to run on past 180, as from 180 to 195; from
    // 170 to -170 the middle would land at the front.
    const Vec2 middle = (from + to) * 0.5f;
    // With `off` = 0.045 the middle is 0.0375 and the end 0.051 off the head, so the tuft springs
    // away. With 0.004 the end is at 0.01, closer than the root, and the tuft hugs the head.
    const Vec3 a = onHead(from.x, from.y, 0.012f), b = onHead(middle.x, middle.y, 0.015f + off * 0.5f),
               c = onHead(to.x, to.y, 0.006f + off);
    const Vec3 out = (b - Vec3(0, b.y, -0.01f)).normalized();
    return lock({{a, width * 0.7f}, {b, width}, {c, 0}}, out, color).heldBy({"Head"}).rounded(80);
}

// Climbs from 1.5 at 76 degrees to 1.53 at 90 before it falls to the nape, which leaves a notch at
// the side. `fullLine` keeps falling and is at about 1.447 there, so it covers some 0.08 more.
const Line shortLine{{0, 1.645f}, {35, 1.64f}, {58, 1.6f}, {76, 1.5f}, {90, 1.53f}, {110, 1.45f}, {180, 1.415f}};
const Line fullLine{{0, 1.64f}, {22, 1.625f}, {45, 1.595f}, {62, 1.55f}, {78, 1.46f}, {110, 1.425f}, {180, 1.4f}};

/// Creates a beard that reaches down to the height `low`. The greater `full` is, the thicker the beard.
Shape beard(Color color, float low, float full)
{
    const float out = 0.012f + 0.01f * full;
    // The tip is a plain position, because it hangs free of the head. `low` should stay below the
    // second step, at about 1.375, for the beard to point down.
    Shape made = lock({{onHead(0, 1.412f, out * 0.6f), 0.075f + 0.03f * full},
                       {onHead(0, 1.395f, out + 0.01f) + Vec3(0, -0.02f, 0.004f), 0.08f + 0.02f * full},
                       {{0, low, 0.12f}, 0}},
                      {0, 0, 1}, color)
                     .sheet();
    for (const float side : {-1.0f, 1.0f}) {
        made += lock({{onHead(side * 74, 1.47f, 0.006f), 0.04f},
                      {onHead(side * 50, 1.425f, out), 0.05f},
                      {onHead(side * 16, 1.398f, out), 0.04f}},
                     {side * 0.6f, -0.3f, 1}, color);
        // Runs outward and down from beside the middle, as a moustache. Its ends hang lower on a
        // fuller beard: at 1.395 for `full` = 0.5 and at 1.38 for 1.
        made += lock({{onHead(side * 2, 1.448f, 0.006f), 0.014f},
                      {onHead(side * 20, 1.438f, 0.012f), 0.018f},
                      {onHead(side * 32, 1.41f - 0.03f * full, 0.014f), 0}},
                     {0, 0, 1}, color);
    }
    return made.heldBy({"Head"}).rounded(80);
}

/// Creates a braid from behind the ear over the right shoulder.
Shape braid(Color color, Color tie)
{
    std::vector<Step> steps;
    // Odd steps are wide and even ones narrow, so that a plain tube looks plaited. The factor 1 -
    // 0.3 * t thins it toward the end.
    for (int i = 0; i <= 9; ++i) {
        const float t = static_cast<float>(i) / 9;
        // The square root brings the braid forward early: at t = 1/9, z has already gone a third
        // of its way, from -0.065 to -0.01. The joint share grows from 0 to 0.8, so the top
        // follows the head and the end mostly the chest.
        steps.push_back({{0.1f + 0.028f * t, 1.45f - 0.33f * t, -0.065f + 0.165f * std::sqrt(t)},
                         (i % 2 ? 0.068f : 0.04f) * (1 - 0.3f * t),
                         {"Head", "Chest", t * 0.8f}});
    }
    return tube(steps, color, 5, Ends::Open).rounded(40) +
           ball({0.128f, 1.1f, 0.1f}, {0.018f, 0.032f, 0.018f}, tie, 5, 2).heldBy({"Chest"});
}

/// Creates long hair that falls down the back and swings.
Shape fall(float low, float width, Color color)
{
    // The rings run upward from `low`. It must stay under about 1.344, or the third ring would
    // rise above the fixed one at 1.43; with `low` = 1.3 the third is at 1.41. The bottom ring
    // follows the hair joint, the one at 1.43 shares it with the head, and the top one belongs to
    // the head, so the hair swings without leaving its root.
    return skin(Axis::Up,
                {{low, 0, -0.135f, 0.02f, 0.012f, {"Hair"}},
                 {lerp(low, 1.5f, 0.2f), 0, -0.138f, width * 0.75f, 0.026f},
                 {lerp(low, 1.5f, 0.55f), 0, -0.132f, width, 0.036f},
                 {1.43f, 0, -0.1f, 0.102f, 0.052f, {"Hair", "Head", 0.5f}},
                 {1.53f, 0, -0.075f, 0.118f, 0.074f, {"Head"}}},
                {.color = color, .ends = Ends::ClosedStart, .sides = 8})
        .fading(low, 1.45f, color * Color{1.5f, 1.4f, 1.35f, 1});
}

// `steps` must not be empty and must run from root to tip, since the fading takes its lower height
// from the last step and its upper one from the first. The whole tail hangs on the hair joint and
// swings as one piece.
Shape tail(const std::vector<Step>& steps, Color color)
{
    return tube(steps, color, 6)
        .heldBy({"Hair"})
        .fading(steps.back().at.y, steps.front().at.y, color * Color{1.6f, 1.5f, 1.4f, 1});
}

// `at` is the middle of the bun, not its foot. The fading spans one `size` above and below it,
// slightly more than the flattened ball.
Shape bun(Vec3 at, float size, Color color)
{
    return ball(at, {size, size * 0.92f, size}, color, 8, 5)
        .heldBy({"Head"})
        .fading(at.y - size, at.y + size, color * Color{0.75f, 0.75f, 0.75f, 1});
}

// Wraps a short band around the vertical axis through `at`, which is its middle: with `size` =
// 0.034 it reaches about 0.01 up and down.
Shape ribbon(Vec3 at, float size, Color color)
{
    return skin(Axis::Up,
                {{at.y - size * 0.3f, at.x, at.z, size, size, {"Head"}}, {at.y + size * 0.3f, at.x, at.z, size, size}},
                {.color = color, .ends = Ends::Closed, .sides = 8});
}

// Lays one ring of quads around the head at a distance of 0.0215. That is more than the default
// thickness of `cap`, 0.016, so the band shows over the hair; a cap thicker than the band's
// distance would cover it.
Shape headband(Color color, float low = 1.592f, float high = 1.622f)
{
    Shape made;
    constexpr int sides = 14;
    for (int side = 0; side < sides; ++side) {
        auto at = [&](int i, float height) {
            return Point{onHead((static_cast<float>(i) + 0.5f) * 360 / sides, height, 0.0215f), color, {{"Head", 1}}};
        };
        made.quad(at(side, low), at(side + 1, low), at(side + 1, high), at(side, high));
    }
    return made;
}

/// Creates a tuft of hair on each side of the head.
Shape tufts(Vec2 from, Vec2 to, float width, float off, Color color)
{
    // Mirroring flips the sign of the angles. With a `from` angle below 0 the two tufts cross at
    // the front: the twin of {-4, 1.69} to {20, 1.63} goes from 4 to -20, so no parting opens
    // between them.
    return tuft(from, to, width, off, color) + tuft({-from.x, from.y}, {-to.x, to.y}, width, off, color);
}

constexpr Color black = hex(0x2B2026), brown = hex(0x4A2F26), dark = hex(0x3A2620), auburn = hex(0x5A2E20),
                red = hex(0xC23A2C), gold = hex(0xE0AC48), white = hex(0xEDE6DA), teal = hex(0x3FA79C);

/// Creates the hair of the swordsman class. Men have a bun with a hairpin, women a long ponytail.
Shape swordsman(bool woman)
{
    Shape made = cap(woman ? fullLine : shortLine, black);
    made += tufts({10, 1.69f}, {50, woman ? 1.535f : 1.56f}, 0.075f, 0.01f, black);
    made += tufts({26, 1.675f}, {72, woman ? 1.4f : 1.47f}, 0.075f, 0.008f, black);
    // The tail climbs from 1.71 to 1.755 before it falls, so it arches out of the ribbon. The
    // ribbon stays with the head while the tail swings.
    if (woman)
        return made + ribbon({0, 1.715f, -0.075f}, 0.034f, red) +
               tail({{{0, 1.71f, -0.07f}, 0.05f},
                     {{0, 1.755f, -0.12f}, 0.075f},
                     {{0, 1.66f, -0.19f}, 0.08f},
                     {{0, 1.45f, -0.2f}, 0.07f},
                     {{0, 1.2f, -0.18f}, 0.05f},
                     {{0, 1.08f, -0.19f}, 0.006f}},
                    black);
    // The bun has a radius of 0.043, so about 0.032 of the pin shows on each side.
    const Shape pin = bar({-0.075f, 1.762f, -0.03f}, {0.075f, 1.768f, -0.03f}, 0.008f, 0.008f, gold).heldBy({"Head"});
    return made + bun({0, 1.765f, -0.03f}, 0.043f, black) + ribbon({0, 1.728f, -0.025f}, 0.034f, red) + pin +
           fall(1.2f, 0.075f, black);
}

/// Creates the hair of the sabre class, with a headband. Women also have a braid.
Shape sabre(bool woman)
{
    Shape made = cap(woman ? fullLine : shortLine, brown) + headband(white, 1.605f, 1.632f);
    // The tufts start at 1.622, between the edges of the band, and closer to the head than the
    // band is, so it hides their roots.
    made += tufts({0, 1.622f}, {18, 1.55f}, 0.06f, 0.012f, brown) +
            tufts({20, 1.622f}, {44, 1.535f}, 0.062f, 0.014f, brown) +
            tufts({46, 1.622f}, {70, 1.49f}, 0.064f, 0.012f, brown);
    if (woman) return made + braid(brown, red);
    for (const float angle : {-155.0f, -125.0f, 125.0f, 155.0f, 180.0f})
        made += tuft({angle, 1.6f}, {angle, 1.42f}, 0.085f, 0.03f, brown);
    // These stand up around the crown: they drop by only 0.03 but end 0.051 off the head. They
    // turn by 15 degrees in the same direction, which looks ruffled instead of mirrored.
    for (const float angle : {-100.0f, -35.0f, 35.0f, 100.0f, 180.0f})
        made += tuft({angle, 1.69f}, {angle + 15, 1.66f}, 0.075f, 0.045f, brown);
    return made;
}

/// Creates the hair of the lancer class, with a headband. Women also have two braids.
Shape lancer(bool woman)
{
    Shape made = cap(shortLine, woman ? auburn : black) + headband(hex(0x8A3426), 1.585f, 1.62f);
    // An ornament on the front of the band. Along this axis the first value of a ring is its depth
    // and the third its height; 1.604 is near the middle of the band.
    made += skin(Axis::Ahead, {{0.128f, 0, 1.604f, 0.036f, 0.024f, {"Head"}}, {0.148f, 0, 1.604f, 0.026f, 0.016f}},
                 {.color = gold, .ends = Ends::ClosedEnd, .sides = 6});
    if (woman)
        return made + tufts({0, 1.68f}, {38, 1.555f}, 0.07f, 0.012f, auburn) +
               tufts({26, 1.67f}, {68, 1.48f}, 0.07f, 0.01f, auburn) + braid(auburn, gold).withMirrored();
    return made + tufts({-4, 1.69f}, {20, 1.63f}, 0.06f, 0.012f, black) + bun({0, 1.655f, -0.135f}, 0.042f, black) +
           fall(1.3f, 0.05f, black);
}

/// Creates hair that fits under a broad hat.
Shape underHat(bool woman, Color color)
{
    const Shape made = cap(woman ? fullLine : shortLine, color) + tufts({8, 1.66f}, {42, 1.55f}, 0.07f, 0.012f, color) +
                       tufts({30, 1.65f}, {72, woman ? 1.4f : 1.48f}, 0.07f, 0.01f, color);
    return woman ? made + fall(1.02f, 0.08f, color) : made;
}

/// Creates the hair of the archer class, with a straw hat.
Shape archer(bool woman)
{
    const Color straw = hex(0xE6CB8E);
    Shape made = underHat(woman, woman ? dark : brown);
    // The rings trace the outline in one go: from the inside at 1.7 down and out to the brim at
    // 1.625, over its edge at 1.64 and up to the tip, where the radius 0 closes it. The heights
    // therefore fall before they rise, and sorting them would lose the underside. The other hats
    // use the same order.
    made += skin(Axis::Up,
                 {{1.7f, 0, -0.01f, 0.1f, 0.1f, {"Head"}, hex(0xA8854F)},
                  {1.625f, 0, -0.01f, 0.315f, 0.315f, {}, hex(0xC9A468)},
                  {1.64f, 0, -0.01f, 0.32f, 0.32f},
                  {1.71f, 0, -0.01f, 0.2f, 0.2f, {}, hex(0xF0D9A0)},
                  {1.79f, 0, -0.01f, 0.09f, 0.09f},
                  {1.865f, 0, -0.01f, 0, 0}},
                 {.color = straw, .sides = 14});
    return made + bar({0.125f, 1.66f, 0.02f}, {0.07f, 1.4f, 0.07f}, 0.006f, 0.01f, hex(0x8E3A2E))
                      .heldBy({"Head"})
                      .withMirrored();
}

/// Creates the long hair of the mystic class. Women have two buns, men have one.
Shape mystic(bool woman)
{
    Shape made = cap(fullLine, black) + fall(woman ? 0.95f : 1.05f, 0.09f, black);
    if (!woman) {
        made += tufts({8, 1.69f}, {48, 1.555f}, 0.07f, 0.01f, black) +
                tufts({28, 1.67f}, {74, 1.38f}, 0.07f, 0.006f, black);
        return made + bun({0, 1.75f, -0.03f}, 0.035f, black) +
               skin(Axis::Up, {{1.715f, 0, -0.03f, 0.044f, 0.044f, {"Head"}}, {1.75f, 0, -0.03f, 0.05f, 0.05f}},
                    {.color = teal, .ends = Ends::Closed, .sides = 8});
    }
    made += tufts({0, 1.67f}, {14, 1.565f}, 0.055f, 0.006f, black) +
            tufts({16, 1.67f}, {38, 1.56f}, 0.06f, 0.006f, black) +
            tufts({40, 1.66f}, {70, 1.4f}, 0.075f, 0.004f, black);
    // Only the right side is built here. It is kept apart from `made`, because the cap and the
    // tufts already cover both sides and must not be mirrored again.
    Shape side = bun({0.1f, 1.725f, -0.03f}, 0.05f, black) + ribbon({0.085f, 1.69f, -0.025f}, 0.034f, teal);
    side += strip({{{0.14f, 1.7f, -0.045f}, 0.022f, {"Head"}},
                   {{0.17f, 1.58f, -0.05f}, 0.03f},
                   {{0.16f, 1.45f, -0.045f}, 0.02f}},
                  {0.8f, 0, 0.6f}, teal)
                .sheet();
    return made + side.withMirrored();
}

/// Creates the hair of the shadow class, with a hood.
Shape shadow(bool woman)
{
    const Color night = hex(0x241C2C), cloth = hex(0x4B4080);
    Shape made = tufts({-4, 1.67f}, {26, 1.548f}, 0.065f, 0.014f, night) +
                 tufts({20, 1.66f}, {56, woman ? 1.47f : 1.53f}, 0.065f, 0.013f, night) + cap(shortLine, night);
    // The hood is a second cap over the hair, 0.034 thick against 0.016. Its edge is higher in
    // front, 1.672 against 1.645, so some hair shows there, and lower at the side, where it hides
    // the hair.
    made += cap({{0, 1.672f}, {30, 1.662f}, {52, 1.6f}, {66, 1.5f}, {84, 1.41f}, {120, 1.395f}, {180, 1.39f}}, cloth,
                0.034f);
    return made + lock({{{0, 1.73f, -0.03f}, 0.07f}, {{0, 1.745f, -0.12f}, 0.09f}, {{0, 1.66f, -0.21f}, 0}},
                       {0, 1, -0.6f}, cloth)
                      .heldBy({"Head"})
                      .rounded(80);
}

/// Creates the hair and beard of a bandit, with a headscarf.
Shape bandit(bool)
{
    // The scarf is thicker than the hair, 0.02 against 0.012, so it lies on top. At the back it
    // ends at 1.5 and the hair at 1.4, so hair shows beneath it.
    Shape made = cap({{0, 1.61f}, {60, 1.585f}, {90, 1.56f}, {180, 1.5f}}, red, 0.02f) +
                 cap({{0, 1.64f}, {62, 1.6f}, {78, 1.49f}, {110, 1.42f}, {180, 1.4f}}, black, 0.012f) +
                 beard(black, 1.36f, 0.5f);
    return made + lock({{{0.02f, 1.55f, -0.145f}, 0.05f}, {{0.05f, 1.47f, -0.2f}, 0.05f}, {{0.06f, 1.38f, -0.2f}, 0}},
                       {0, 0, -1}, red)
                      .sheet()
                      .heldBy({"Head"});
}

// The front hairline is at 1.675, 0.03 above that of `shortLine`, for a higher forehead. The beard
// ends at 1.12, lower than the hair at the back, which ends at 1.25.
Shape elder(bool)
{
    return cap({{0, 1.675f}, {40, 1.66f}, {62, 1.58f}, {78, 1.49f}, {110, 1.42f}, {180, 1.4f}}, white) +
           bun({0, 1.76f, -0.03f}, 0.036f, white) + ribbon({0, 1.725f, -0.025f}, 0.03f, hex(0x74403A)) +
           beard(white, 1.12f, 1) + fall(1.25f, 0.06f, white);
}

// The crossing tufts stay above the band: they end at 1.64 and its upper edge is at 1.63.
Shape smith(bool)
{
    return cap(shortLine, dark) + headband(hex(0x8A5A3C), 1.6f, 1.63f) + beard(dark, 1.33f, 0.9f) +
           tufts({-6, 1.69f}, {20, 1.64f}, 0.06f, 0.01f, dark);
}

/// Creates the hair of the tea seller, with a bun and a flower.
Shape teaSeller(bool)
{
    Shape made = cap(fullLine, brown) + bun({0, 1.71f, -0.1f}, 0.058f, brown) +
                 tufts({10, 1.69f}, {46, 1.545f}, 0.07f, 0.01f, brown) +
                 tufts({28, 1.67f}, {74, 1.42f}, 0.07f, 0.006f, brown);
    // The flower sits at the side of the head, so its petals circle in the plane of y and z, 72
    // degrees apart. Its middle lies 0.002 farther out than they do.
    Shape blossom = ball({0.114f, 1.68f, -0.02f}, {0.01f, 0.009f, 0.009f}, gold, 5, 2);
    for (int i = 0; i < 5; ++i) {
        const float angle = static_cast<float>(i) * 1.2566f;
        blossom += ball({0.112f, 1.68f + std::sin(angle) * 0.022f, -0.02f + std::cos(angle) * 0.022f},
                        {0.01f, 0.014f, 0.014f}, hex(0xF7B6C6), 5, 2);
    }
    return made + blossom.heldBy({"Head"});
}

/// Creates the hair of the NPC Aunt Su: a low, grey bun with a wooden hairpin.
Shape auntSu(bool)
{
    const Color gray = hex(0x918C90), strand = hex(0xC4C0C2), was = hex(0x6A6064);
    // The pin slants through the low bun, and its ends at x = -0.1 and 0.1 stand out beyond the
    // bun's radius of 0.062.
    return cap(fullLine, gray) + bun({0, 1.62f, -0.165f}, 0.062f, gray) +
           bar({-0.1f, 1.66f, -0.17f}, {0.1f, 1.6f, -0.17f}, 0.011f, 0.011f, hex(0x7A4E33)).heldBy({"Head"}) +
           tufts({10, 1.69f}, {46, 1.545f}, 0.07f, 0.01f, strand) + tufts({28, 1.67f}, {74, 1.44f}, 0.07f, 0.006f, was);
}

/// Creates the hair of the matchmaker, with a high, black bun and a flower.
Shape matchmaker(bool)
{
    Shape made = cap(fullLine, black) + bun({0, 1.755f, -0.05f}, 0.07f, black) +
                 ribbon({0, 1.71f, -0.045f}, 0.05f, gold) + tufts({10, 1.69f}, {50, 1.55f}, 0.07f, 0.01f, black) +
                 tufts({28, 1.67f}, {74, 1.44f}, 0.07f, 0.006f, black);
    Shape flower = ball({0.1f, 1.735f, 0.035f}, {0.014f, 0.014f, 0.014f}, gold, 6, 3);
    for (int i = 0; i < 6; ++i) {
        const float angle = static_cast<float>(i) * 1.0472f;
        flower += ball({0.095f, 1.735f + std::sin(angle) * 0.034f, 0.03f + std::cos(angle) * 0.034f},
                       {0.014f, 0.022f, 0.022f}, red, 6, 3);
    }
    return made + flower.heldBy({"Head"});
}

/// Creates the hair and beard of the boss monster "The Ferryman", with a wide straw hat.
Shape ferryman(bool)
{
    const Color gray = hex(0x8A8A92), straw = hex(0x4E4638);
    // The brim hangs at 1.545, 0.1 below the front hairline, so the hat comes down over the
    // forehead.
    return cap(shortLine, gray) + beard(gray, 1.2f, 0.9f) +
           skin(Axis::Up,
                {{1.66f, 0, -0.01f, 0.1f, 0.1f, {"Head"}, hex(0x2C2620)},
                 {1.545f, 0, 0, 0.33f, 0.33f, {}, hex(0x3E3628)},
                 {1.56f, 0, 0, 0.335f, 0.335f},
                 {1.69f, 0, -0.01f, 0.17f, 0.17f, {}, hex(0x645A46)},
                 {1.8f, 0, -0.01f, 0.05f, 0.05f},
                 {1.84f, 0, -0.01f, 0, 0}},
                {.color = straw, .sides = 14});
}

/// Creates the very long hair and beard of the NPC who gives blessings, with a straw hat.
Shape blesser(bool)
{
    return cap(shortLine, white) + beard(white, 1.05f, 0.6f) + fall(1.05f, 0.09f, white) +
           skin(Axis::Up,
                {{1.67f, 0, -0.01f, 0.1f, 0.1f, {"Head"}, hex(0x8C7440)},
                 {1.6f, 0, 0, 0.27f, 0.27f, {}, hex(0xB89A58)},
                 {1.612f, 0, 0, 0.275f, 0.275f},
                 {1.74f, 0, -0.01f, 0.12f, 0.12f, {}, hex(0xF0DCA0)},
                 {1.8f, 0, -0.01f, 0, 0}},
                {.color = hex(0xDCC484), .sides = 14});
}

/// Creates the hair of the boss monster "The Guest", with a hat from which strips of silk hang.
Shape guest(bool)
{
    const Color silk = hex(0xE4E6F0), lacquer = hex(0x3A3258);
    Shape made = cap(shortLine, black) + fall(1.15f, 0.08f, black) +
                 skin(Axis::Up,
                      {{1.69f, 0, -0.01f, 0.1f, 0.1f, {"Head"}},
                       {1.655f, 0, -0.01f, 0.25f, 0.25f},
                       {1.67f, 0, -0.01f, 0.255f, 0.255f},
                       {1.72f, 0, -0.01f, 0.13f, 0.13f},
                       {1.79f, 0, -0.01f, 0.1f, 0.1f},
                       {1.8f, 0, -0.01f, 0, 0}},
                      {.color = lacquer, .sides = 16});
    // The gap of 124 degrees between 298 and 62 lies around 0, straight ahead, and keeps the face
    // open.
    for (const float degrees : {62.0f, 100.0f, 140.0f, 180.0f, 220.0f, 260.0f, 298.0f}) {
        const float angle = degrees * 0.0174533f;
        // Sine goes to x and cosine to z, so 180 degrees points to the back, where `rim` is (0,
        // 1.665, -0.235). The radius 0.225 is less than the brim's 0.25, so the strips hang from
        // its underside.
        const Vec3 out(std::sin(angle), 0, std::cos(angle)), rim = out * 0.225f + Vec3(0, 1.665f, -0.01f);
        made += strip({{rim, 0.16f}, {rim + Vec3(0, -0.25f, 0) - out * 0.03f, 0.15f}, {rim + Vec3(0, -0.5f, 0), 0.1f}},
                      cross({0, 1, 0}, out), silk)
                    .sheet()
                    .heldBy({"Head"})
                    .fading(1.16f, 1.5f, hex(0x8C86B0));
    }
    return made;
}

/// Creates the stubble, beard and headband of a bell keeper, whose head is shaved.
Shape keeper(bool)
{
    // The stubble is an ordinary cap in a brownish tone. The ball is centred between the edges of
    // the band and, at 0.022, just clears the band's 0.0215.
    return cap(shortLine, hex(0x8A6A58)) + headband(hex(0x7C2A2C), 1.6f, 1.632f) + beard(dark, 1.28f, 1) +
           ball(onHead(0, 1.616f, 0.022f), {0.02f, 0.02f, 0.01f}, gold, 7, 4).heldBy({"Head"});
}

/// Creates the hair of the costume "Straw Hat", with a broad hat that has a red band and a flower.
Shape strawHat(bool woman)
{
    Shape made = underHat(woman, black);
    made += skin(Axis::Up,
                 {{1.69f, 0, -0.01f, 0.1f, 0.1f, {"Head"}, hex(0x8A6A34)},
                  {1.6f, 0, -0.01f, 0.43f, 0.43f, {}, hex(0xB08A48)},
                  {1.615f, 0, -0.01f, 0.435f, 0.435f},
                  {1.69f, 0, -0.01f, 0.2f, 0.2f, {}, red},
                  {1.74f, 0, -0.01f, 0.15f, 0.15f, {}, hex(0xE8C880)},
                  {1.8f, 0, -0.01f, 0.09f, 0.09f},
                  {1.82f, 0, -0.01f, 0, 0}},
                 {.color = hex(0xD8B060), .sides = 16});
    // This flower faces ahead: the petals lie in the plane of x and y at z = 0.1, with the middle
    // in front of them at 0.115.
    for (int i = 0; i < 5; ++i) {
        const float angle = static_cast<float>(i) * 1.2566f;
        made += ball({0.15f + std::cos(angle) * 0.035f, 1.73f + std::sin(angle) * 0.035f, 0.1f},
                     {0.025f, 0.025f, 0.018f}, white, 6, 3)
                    .heldBy({"Head"});
    }
    return made + ball({0.15f, 1.73f, 0.115f}, {0.018f, 0.018f, 0.014f}, gold, 6, 3).heldBy({"Head"});
}

/// Creates the long hair and the crown of a giant boss monster, such as "The Sleepless Giant".
Shape giant(bool)
{
    const Color pale = hex(0xC9C6BC);
    Shape made = cap({{0, 1.66f}, {60, 1.64f}, {80, 1.5f}, {110, 1.42f}, {180, 1.4f}}, pale) + fall(1.05f, 0.11f, pale);
    made += skin(Axis::Up,
                 {{1.615f, 0, -0.004f, 0.14f, 0.141f, {"Head"}},
                  {1.65f, 0, -0.004f, 0.15f, 0.151f},
                  {1.655f, 0, -0.004f, 0.13f, 0.13f}},
                 {.color = gold, .sides = 14});
    for (int spike = 0; spike < 8; ++spike) {
        const float degrees = static_cast<float>(spike) * 45, angle = degrees * 0.0174533f;
        // Even spikes are tall and odd ones short. Spike 0 points ahead, so a tall one stands over
        // the forehead and the red stone.
        const float high = spike % 2 ? 0.07f : 0.13f;
        const Vec3 out(std::sin(angle), 0, std::cos(angle)), foot = out * 0.142f + Vec3(0, 1.64f, -0.004f);
        made += lock({{foot, 0.05f},
                      {foot + Vec3(0, high * 0.5f, 0) + out * 0.01f, 0.035f},
                      {foot + Vec3(0, high, 0) + out * 0.03f, 0}},
                     out, gold)
                    .sheet()
                    .heldBy({"Head"});
    }
    return made + ball(onHead(0, 1.635f, 0.022f), {0.018f, 0.02f, 0.012f}, red, 6, 4).heldBy({"Head"});
}
} // namespace

// Looks up the function for the person's kind and calls it. An unknown kind makes `at` throw
// std::out_of_range, so a new kind needs an entry here. The table is built once, on the first
// call, and stores plain function pointers, which is why the styles that ignore the bool still
// take it.
Shape makeHair(const Person& person)
{
    static const std::map<std::string, Shape (*)(bool)> all{{"K", swordsman},       {"S", sabre},
                                                            {"B", lancer},          {"A", archer},
                                                            {"E", mystic},          {"D", shadow},
                                                            {"Bandit", bandit},     {"Elder", elder},
                                                            {"Smith", smith},       {"TeaSeller", teaSeller},
                                                            {"Giant", giant},       {"Keeper", keeper},
                                                            {"AuntSu", auntSu},     {"Matchmaker", matchmaker},
                                                            {"Ferryman", ferryman}, {"Guest", guest},
                                                            {"Blesser", blesser},   {"StrawHat", strawHat}};
    return all.at(person.kind)(person.isWoman);
}

// Grade 2 gives red feathers of size 1; any other grade gives white ones of size 1.5.
Shape makeCrest(int grade)
{
    const float size = grade == 2 ? 1 : 1.5f;
    const Color feather = grade == 2 ? red : white;
    std::vector<Step> steps;
    for (int i = 0; i <= 6; ++i) {
        const float t = static_cast<float>(i) / 6;
        // The height rises steeply at first and flattens, but doesn't turn down before t = 1. The
        // tip is at (0.17, 1.98, -0.3) for size 1 and at (0.235, 2.1, -0.42) for 1.5. The feather
        // is widest near its middle, and the last step has width 0 to end in a point.
        steps.push_back(
            {{0.04f + 0.13f * t * size, 1.74f + (0.4f * t - 0.16f * t * t) * size, -0.06f - 0.24f * t * t * size},
             i == 6 ? 0 : 0.014f + 0.075f * t * (1.15f - t) * size});
    }
    Shape side = lock(steps, {0.6f, 0.5f, 1}, feather).rounded(80).fading(1.72f, 1.74f + 0.2f * size, gold);
    side += ball({0.04f, 1.745f, -0.06f}, {0.017f, 0.017f, 0.017f}, gold, 6, 4);
    // The bar already spans both sides, so it is added after the mirroring.
    return (side.withMirrored() + bar({-0.085f, 1.745f, -0.06f}, {0.085f, 1.745f, -0.06f}, 0.009f, 0.009f, gold))
        .heldBy({"Head"});
}

Shape makeSmallHair()
{
    return cap(shortLine, black) + ball({0, 1.74f, -0.03f}, {0.045f, 0.04f, 0.045f}, black, 6, 3).heldBy({"Head"});
}
