/*
 * Builds weapons and tools as shapes out of small shared parts such as blades, grips, knobs and
 * tassels, which the makers add up. makeTool looks up a maker by name, makeWeapon by kind and
 * grade. The makers of weapons count grades from 0 to 2, while makeWeapon and addWeapons count
 * from 1, so makeWeapon subtracts one. From grade 4 on there is no maker of its own: improved
 * takes the shape of grade 3, dyes it, broadens it and adds wings. addWeapons stores the results
 * in a model under kind and grade, for example "Sword4".
 */
#include "GradeColors.h"
#include "models/People.h"

// Weapons are held at the origin and point up. Ahead is the direction of the arm, and of an arrow.

namespace
{
constexpr Color wood = hex(0x8A5E3E), darkWood = hex(0x4E342B), steel = hex(0xC4CEDA), gold = hex(0xE0AE48),
                red = hex(0xC23A2C), black = hex(0x2E2630), bamboo = hex(0xC9B56A);

/// Rotation of blades. Seen from ahead, they would otherwise be as thin as a line.
constexpr Vec3 towardsViewer(0, 50, 0);

/// Creates a blade with a ridge along both flat sides, which face left and right.
Shape blade(const std::vector<Ring>& rings, Color dark, Color bright)
{
    Shape made;
    // Fewer than two rings give an empty shape. Adding to `i` instead of subtracting from the size
    // keeps an empty list from wrapping around.
    for (size_t i = 0; i + 1 < rings.size(); ++i) {
        const Ring &a = rings[i], &b = rings[i + 1];
        // Four faces join two rings, each from the ridge at x = ±width to the edge at x = 0. The
        // cross-section is thus a rhombus, 2 * width thick and 2 * depth broad: a ring with 0.006
        // and 0.026 is 0.012 thick and 0.052 broad.
        for (const float side : {-1.0f, 1.0f})
            for (const float half : {-1.0f, 1.0f}) {
                // The product is positive for two faces that lie diagonally opposite. Each flat
                // side therefore shows a bright half next to a dark one, which makes the ridge
                // visible.
                const Color color = half * side > 0 ? bright : dark;
                auto at = [&](const Ring& ring, bool isEdge) {
                    return Point{{isEdge ? 0 : side * ring.width, ring.at, ring.y + (isEdge ? half * ring.depth : 0)},
                                 color,
                                 {}};
                };
                Shape face;
                face.quad(at(a, false), at(b, false), at(b, true), at(a, true));
                // The same order of corners runs clockwise on one half of a side and anticlockwise
                // on the other. Reversing the two faces with a positive product turns all four
                // outwards.
                made += half * side > 0 ? face.reversed() : face;
            }
    }
    // Nothing closes the first ring, so a blade should begin in or on another part. A last ring
    // without width and depth closes the tip to a point.
    return made.rounded(0);
}

Shape grip(float low, float high, float width, Color color)
{
    return skin(Axis::Up, {{low, 0, 0, width, width * 1.15f}, {high, 0, 0, width, width * 1.15f}},
                {.color = color, .ends = Ends::Closed, .sides = 6});
}

Shape knob(float y, float size, Color color) { return ball({0, y, 0}, {size, size, size}, color, 6, 2); }

Shape tassel(Vec3 from, float length, Color color)
{
    // The cord ends 0.35 of the length below `from`, while the tuft already starts at 0.33, so
    // that they overlap. With a length of 0.2, they share the range from 0.066 to 0.07.
    return strip({{from, 0.008f}, {from + Vec3(0, -length * 0.35f, -0.01f), 0.01f}}, {0.7f, 0, 0.7f}, color).sheet() +
           skin(Axis::Up,
                {{from.y - length, from.x, from.z - 0.016f, 0.016f, 0.016f},
                 {from.y - length * 0.33f, from.x, from.z - 0.01f, 0.007f, 0.007f}},
                {.color = color, .ends = Ends::Closed, .sides = 5});
}

// As in the other weapons, `grade` indexes the arrays of colours without a check and has to be
// from 0 to 2.
Shape sword(int grade)
{
    const Color dark = std::array{hex(0xA98457), hex(0xB4BFCC), hex(0x7FA8D0)}[static_cast<size_t>(grade)],
                bright = std::array{hex(0xD2B07C), hex(0xDDE5EE), hex(0xE2F2FF)}[static_cast<size_t>(grade)];
    const Color metal = std::array{wood, hex(0x8C7A5A), gold}[static_cast<size_t>(grade)];
    Shape made = grip(-0.1f, 0.07f, 0.013f, grade == 2 ? hex(0x2C4468) : darkWood) + knob(-0.115f, 0.02f, metal) +
                 tassel({0, -0.12f, 0}, 0.16f + 0.03f * static_cast<float>(grade), grade == 2 ? hex(0x6FA8E0) : red);
    // The guard reaches further ahead and back with the grade: 0.05, 0.058 and 0.066.
    made += skin(Axis::Up,
                 {{0.065f, 0, 0, 0.013f, 0.03f},
                  {0.085f, 0, 0, 0.014f, 0.05f + 0.008f * static_cast<float>(grade)},
                  {0.105f, 0, 0, 0.009f, 0.026f}},
                 {.color = metal, .ends = Ends::Closed, .sides = 6})
                .rounded(0);
    // The turn applies to the blade alone, not to the parts in `made`. The blade starts at 0.1,
    // inside the guard that ends at 0.105, which hides its open end.
    return made + blade({{0.1f, 0, 0, 0.006f, 0.026f}, {0.8f, 0, 0, 0.005f, 0.021f}, {0.92f, 0, 0, 0, 0}}, dark, bright)
                      .turned(towardsViewer);
}

Shape sabre(int grade)
{
    const Color dark = std::array{hex(0x97A1AC), hex(0xB4BFCC), hex(0xC98A3C)}[static_cast<size_t>(grade)],
                bright = std::array{hex(0xAEB8C2), hex(0xE4EAF2), hex(0xFFE3A0)}[static_cast<size_t>(grade)];
    const Color metal = std::array{hex(0x5C5258), gold, hex(0xE86A34)}[static_cast<size_t>(grade)];
    Shape made = grip(-0.12f, 0.07f, 0.013f, grade ? black : wood) + knob(-0.13f, 0.022f, metal) +
                 skin(Axis::Up, {{0.065f, 0, 0, 0.034f, 0.046f}, {0.08f, 0, 0, 0.034f, 0.046f}},
                      {.color = metal, .ends = Ends::Closed, .sides = 8});
    made += strip({{{0, -0.13f, 0}, 0.03f}, {{0, -0.24f, -0.02f}, 0.045f}, {{0, -0.32f, -0.01f}, 0.05f}},
                  {0.3f, 0, 0.95f}, grade == 1 ? hex(0x3A76A8) : red)
                .sheet();
    // The factor is 1, 1.12 and 1.24, so the broadest ring below has a depth of 0.035, 0.0392 and
    // 0.0434.
    const float k = 1 + 0.12f * static_cast<float>(grade); // curved backwards, and broadest near the tip
    // The third number of a ring shifts its middle ahead or back. It falls from 0.006 to -0.1
    // here, which gives the curve.
    return made + blade({{0.08f, 0, 0.004f, 0.005f, 0.02f},
                         {0.32f, 0, 0.006f, 0.005f, 0.026f * k},
                         {0.58f, 0, -0.014f, 0.005f, 0.035f * k},
                         {0.72f, 0, -0.042f, 0.004f, 0.033f * k},
                         {0.86f, 0, -0.1f, 0, 0}},
                        dark, bright)
                      .turned(towardsViewer);
}

Shape spear(int grade)
{
    const Color shaft = std::array{bamboo, darkWood, hex(0x23485A)}[static_cast<size_t>(grade)],
                metal = std::array{bamboo, hex(0x8C7A5A), gold}[static_cast<size_t>(grade)];
    const Color dark = std::array{hex(0x9C8A4C), hex(0xB4BFCC), hex(0x4FA8A4)}[static_cast<size_t>(grade)],
                bright = std::array{hex(0xE2D08C), hex(0xE4EAF2), hex(0xC8F4EA)}[static_cast<size_t>(grade)];
    // The upper end of the shaft stays open, since it ends at 1.02 inside the metal collar, which
    // spans 0.99 to 1.05. Shortening the shaft or moving the collar would reveal the hole.
    Shape made = skin(Axis::Up, {{-0.75f, 0, 0, 0.013f, 0.013f}, {1.02f, 0, 0, 0.013f, 0.013f}},
                      {.color = shaft, .ends = Ends::ClosedStart, .sides = 6}) +
                 knob(-0.76f, 0.02f, metal);
    // The tuft is widest at its lower end and narrows to 0.014 at 1.0, just around the shaft of
    // 0.013. Its open top lies within the collar.
    made += skin(Axis::Up, {{0.88f, 0, 0, 0.05f, 0.05f}, {0.95f, 0, 0, 0.036f, 0.036f}, {1.0f, 0, 0, 0.014f, 0.014f}},
                 {.color = grade == 2 ? hex(0x58C0B8) : red, .ends = Ends::ClosedStart, .sides = 7});
    made += skin(Axis::Up, {{0.99f, 0, 0, 0.018f, 0.018f}, {1.05f, 0, 0, 0.016f, 0.02f}},
                 {.color = metal, .ends = Ends::Closed, .sides = 6});
    // The highest grade gets two side blades that lean away from the middle, one ahead and one
    // back. They mirror each other, so a change to one belongs in both.
    if (grade == 2)
        made += blade({{1.08f, 0, 0.02f, 0.004f, 0.012f}, {1.1f, 0, 0.07f, 0.004f, 0.018f}, {1.18f, 0, 0.1f, 0, 0}},
                      dark, gold) +
                blade({{1.08f, 0, -0.02f, 0.004f, 0.012f}, {1.1f, 0, -0.07f, 0.004f, 0.018f}, {1.18f, 0, -0.1f, 0, 0}},
                      dark, gold);
    // The blade begins at 1.04, below the top of the collar, and its broadest ring grows from
    // 0.034 to 0.046 with the grade.
    return made + blade({{1.04f, 0, 0, 0.006f, 0.014f},
                         {1.11f, 0, 0, 0.008f, 0.034f + 0.006f * static_cast<float>(grade)},
                         {1.34f, 0, 0, 0, 0}},
                        dark, bright)
                      .turned(towardsViewer);
}

Shape bow(int grade)
{
    const Color limb = std::array{bamboo, hex(0x7A3E2A), hex(0xE6EDF4)}[static_cast<size_t>(grade)],
                tip = std::array{wood, gold, hex(0x6FB2DC)}[static_cast<size_t>(grade)];
    // Only the upper half is described. The limb is open at the end where the tip starts with the
    // same position and thickness, so both have to change together to stay joined.
    Shape half =
        tube({{{0, 0.05f, 0.012f}, 0.03f},
              {{0, 0.2f, 0.04f}, 0.03f},
              {{0, 0.38f, 0.012f}, 0.024f},
              {{0, 0.54f, -0.075f}, 0.018f}},
             limb, 5, Ends::Open) +
        tube({{{0, 0.54f, -0.075f}, 0.018f}, {{0, 0.6f, -0.085f}, 0.016f}, {{0, 0.65f, -0.05f}, 0.004f}}, tip, 5);
    if (grade == 2)
        half += strip({{{0, 0.25f, 0.05f}, 0.07f}, {{0, 0.4f, 0.06f}, 0.05f}, {{0, 0.55f, 0.01f}, 0}},
                      {0, 0.25f, 0.97f}, hex(0x9CCBEA))
                    .sheet();
    // The mirrored copy forms the lower half. The halves start at 0.05 and -0.05, and the grip
    // from -0.06 to 0.06 covers the gap between them.
    Shape made =
        half + half.scaled({1, -1, 1}) + grip(-0.06f, 0.06f, 0.016f, grade == 2 ? gold : darkWood).moved({0, 0, 0.01f});
    // The string is a thin box around z = -0.084. It ends at a height of ±0.59, where the tips
    // pass through about z = -0.083, so it meets them. Moving the tips means moving the string as
    // well.
    return made + box({-0.0022f, -0.59f, -0.0862f}, {0.0022f, 0.59f, -0.0818f}, hex(0xF2EBDC));
}

Shape bell(int grade)
{
    const Color metal = std::array{hex(0xA8744A), hex(0xC48A3E), hex(0xF2C658)}[static_cast<size_t>(grade)],
                shaft = std::array{wood, hex(0x6A2E2A), hex(0xEFE8DC)}[static_cast<size_t>(grade)],
                cloth = std::array{hex(0xB8D8B0), hex(0x2F9C94), hex(0xF08A6A)}[static_cast<size_t>(grade)];
    Shape made = skin(Axis::Up, {{-0.42f, 0, 0, 0.012f, 0.012f}, {0.58f, 0, 0, 0.013f, 0.013f}},
                      {.color = shaft, .ends = Ends::ClosedStart, .sides = 6}) +
                 knob(-0.43f, 0.02f, metal);
    std::vector<Step> ring; // ring that holds the bell
    for (int i = 0; i <= 8; ++i) {
        // The angle runs from -2.7 to 2.7 radians, with 0 at the top. That is less than a full
        // turn and leaves a gap at the bottom, which is about 0.1 wide and sits just above the
        // knob at 0.6.
        const float angle = (static_cast<float>(i) / 8 - 0.5f) * 5.4f;
        ring.push_back({{0, 0.72f + std::cos(angle) * 0.13f, std::sin(angle) * 0.12f}, 0.022f});
    }
    made += tube(ring, metal, 4, Ends::Open).rounded(60) + knob(0.6f, 0.026f, metal);
    // The thin top of the bell reaches 0.84, where it touches the ring, whose middle line peaks at
    // 0.85. This end can stay open, while the mouth at 0.655 is closed.
    made += skin(Axis::Up,
                 {{0.655f, 0, 0, 0.056f, 0.056f},
                  {0.68f, 0, 0, 0.044f, 0.044f},
                  {0.745f, 0, 0, 0.034f, 0.034f},
                  {0.775f, 0, 0, 0.012f, 0.012f},
                  {0.84f, 0, 0, 0.005f, 0.005f}},
                 {.color = grade == 2 ? hex(0xFFE9A6) : metal, .ends = Ends::ClosedStart, .sides = 8});
    // One ribbon hangs ahead and one behind. The term with `z` ends them at different heights,
    // 0.32 and 0.24.
    for (const float z : {-1.0f, 1.0f})
        made += strip({{{0, 0.6f, 0.03f * z}, 0.025f},
                       {{0, 0.46f, 0.08f * z}, 0.035f},
                       {{0, 0.28f + 0.04f * z, 0.07f * z}, 0.03f}},
                      {1, 0, 0}, cloth)
                    .sheet();
    return made;
}

Shape dagger(int grade)
{
    const Color dark = std::array{hex(0x8C96A2), hex(0xB4BFCC), hex(0x6A4E9C)}[static_cast<size_t>(grade)],
                bright = std::array{hex(0xC8D0DA), hex(0xE4EAF2), hex(0xD9B8FF)}[static_cast<size_t>(grade)],
                metal = std::array{wood, gold, hex(0x3A2E54)}[static_cast<size_t>(grade)];
    Shape made = grip(-0.07f, 0.05f, 0.011f, black) + knob(-0.08f, 0.017f, metal) +
                 skin(Axis::Up, {{0.045f, 0, 0, 0.012f, 0.036f}, {0.06f, 0, 0, 0.012f, 0.036f}},
                      {.color = metal, .ends = Ends::Closed, .sides = 6});
    // Higher grades lengthen the blade and bend its tip further ahead: the tip is at a height of
    // 0.38, 0.42 and 0.46, and 0.03, 0.05 and 0.07 ahead.
    const float k = static_cast<float>(grade);
    return made + blade({{0.06f, 0, 0, 0.005f, 0.016f},
                         {0.2f, 0, -0.006f, 0.005f, 0.022f + 0.003f * k},
                         {0.3f + 0.03f * k, 0, 0.004f + 0.012f * k, 0.004f, 0.016f},
                         {0.38f + 0.04f * k, 0, 0.03f + 0.02f * k, 0, 0}},
                        dark, bright)
                      .turned(towardsViewer);
}

Shape club()
{
    Shape made = skin(Axis::Up,
                      {{-0.12f, 0, 0, 0.016f, 0.016f},
                       {0.3f, 0, 0, 0.026f, 0.026f},
                       {0.62f, 0, 0, 0.05f, 0.05f},
                       {0.7f, 0, 0, 0.036f, 0.036f}},
                      {.color = wood, .ends = Ends::Closed, .sides = 7});
    for (int i = 0; i < 6; ++i) {
        // 2.1 radians are about a third of a turn, so the spikes wind around the club in three
        // columns. The height grows from 0.42 to 0.645, along the thick part.
        const float angle = static_cast<float>(i) * 2.1f, y = 0.42f + 0.045f * static_cast<float>(i);
        // The order matters: the spike is made upright, laid down to point ahead, pushed out to
        // the surface, and only then swung around the club and lifted. Swinging it before pushing
        // it out would put every spike on the same side. The factor 57 converts radians to
        // degrees.
        made += skin(Axis::Up, {{0, 0, 0, 0.012f, 0.012f}, {0.04f, 0, 0, 0, 0}}, {.color = steel, .sides = 4})
                    .turned({90, 0, 0})
                    .moved({0, 0, 0.036f})
                    .turned({0, angle * 57, 0})
                    .moved({0, y, 0});
    }
    return made;
}

Shape hammer()
{
    // The handle ends at 0.3 inside the head, which starts at 0.27.
    return grip(-0.14f, 0.3f, 0.014f, wood) + box({-0.035f, 0.27f, -0.075f}, {0.035f, 0.34f, 0.075f}, hex(0x6A6E7A));
}

/// A walking stick.
Shape cane()
{
    // The last two steps lead ahead and down again, which forms the hook of the handle.
    return tube({{{0, -0.86f, 0}, 0.02f},
                 {{0, -0.3f, 0.01f}, 0.026f},
                 {{0, 0.12f, -0.01f}, 0.028f},
                 {{0, 0.3f, 0.02f}, 0.03f},
                 {{0, 0.36f, 0.1f}, 0.036f},
                 {{0, 0.3f, 0.15f}, 0.02f}},
                hex(0x6A4632), 6);
}

/// A mallet for ringing a bell.
Shape mallet()
{
    // Along this axis, the first number of a ring is the position ahead and the third is the
    // height. The head therefore lies across the shaft at a height of 0.62, and the shaft ends
    // inside it at 0.6.
    const Shape head = skin(Axis::Ahead,
                            {{-0.17f, 0, 0.62f, 0.085f, 0.085f},
                             {-0.1f, 0, 0.62f, 0.1f, 0.1f},
                             {0.1f, 0, 0.62f, 0.1f, 0.1f},
                             {0.17f, 0, 0.62f, 0.085f, 0.085f}},
                            {.color = hex(0x7A4A32), .ends = Ends::Closed, .sides = 9});
    Shape made = tube({{{0, -0.3f, 0}, 0.03f}, {{0, 0.6f, 0}, 0.036f}}, darkWood, 6) + head;
    // The two bands cover -0.1 to -0.07 and 0.07 to 0.1. Their radius of 0.104 lifts them just
    // above the wood with 0.1, since equal surfaces would flicker.
    for (const float z : {-0.1f, 0.07f})
        made += skin(Axis::Ahead, {{z, 0, 0.62f, 0.104f, 0.104f}, {z + 0.03f, 0, 0.62f, 0.104f, 0.104f}},
                     {.color = gold, .ends = Ends::Closed, .sides = 9});
    return made;
}

/// Creates an oar with a metal tip.
Shape oar()
{
    // The parts overlap: the shaft runs up to 0.72 into the blade, which starts at 0.62. The metal
    // is a slightly larger shell around the end of the blade and reaches 1.215, past the wood at
    // 1.2.
    return tube({{{0, -0.62f, 0}, 0.03f}, {{0, 0.55f, 0}, 0.034f}, {{0, 0.72f, 0}, 0.04f}}, hex(0x5A4632), 6) +
           skin(Axis::Up,
                {{0.62f, 0, 0, 0.014f, 0.02f},
                 {0.76f, 0, 0, 0.018f, 0.085f},
                 {1.12f, 0, 0, 0.016f, 0.105f},
                 {1.2f, 0, 0, 0.008f, 0.08f}},
                {.color = hex(0x7A6244), .ends = Ends::Closed, .sides = 8, .square = 0.5f}) +
           skin(Axis::Up, {{1.08f, 0, 0, 0.021f, 0.112f}, {1.16f, 0, 0, 0.019f, 0.108f}, {1.215f, 0, 0, 0.006f, 0.07f}},
                {.color = steel, .ends = Ends::Closed, .sides = 8, .square = 0.5f});
}

/// A very thin sword.
Shape needle()
{
    const Color silver = hex(0xB8C4DC);
    return grip(-0.12f, 0.07f, 0.013f, hex(0x3A3258)) + knob(-0.13f, 0.018f, silver) +
           tassel({0, -0.14f, 0}, 0.2f, hex(0xE4E6F0)) +
           skin(Axis::Up, {{0.065f, 0, 0, 0.03f, 0.03f}, {0.08f, 0, 0, 0.03f, 0.03f}},
                {.color = silver, .ends = Ends::Closed, .sides = 8}) +
           blade({{0.08f, 0, 0, 0.005f, 0.015f}, {1.0f, 0, 0, 0.004f, 0.009f}, {1.12f, 0, 0, 0, 0}}, hex(0x8FB4D8),
                 hex(0xF0FAFF))
               .turned(towardsViewer);
}

/// A basket of herbs, which hangs from the hand.
Shape herbBasket()
{
    const Color weave = hex(0xB08A50), leaf = hex(0x6E9A4E);
    // The last ring goes back down and inwards, from -0.195 to -0.2, which makes a raised rim
    // around the surface that closes the basket.
    Shape made = skin(Axis::Up,
                      {{-0.36f, 0, 0, 0.075f, 0.075f},
                       {-0.34f, 0, 0, 0.1f, 0.1f},
                       {-0.22f, 0, 0, 0.125f, 0.125f, {}, hex(0x8A6436)},
                       {-0.195f, 0, 0, 0.13f, 0.13f},
                       {-0.2f, 0, 0, 0.11f, 0.11f}},
                      {.color = weave, .ends = Ends::Closed, .sides = 10});
    // The handle passes through the origin, where the hand is, so the basket hangs below it.
    made += tube({{{0, -0.2f, -0.12f}, 0.014f},
                  {{0, -0.06f, -0.09f}, 0.014f},
                  {{0, 0, 0}, 0.016f},
                  {{0, -0.06f, 0.09f}, 0.014f},
                  {{0, -0.2f, 0.12f}, 0.014f}},
                 hex(0x8A6436), 5);
    for (int i = 0; i < 9; ++i) {
        // 2.4 radians are close to the golden angle, which spreads the herbs without visible rows.
        // Every third one stands near the middle at 0.02, the others at 0.07.
        const float angle = static_cast<float>(i) * 2.4f, away = i % 3 ? 0.07f : 0.02f;
        const Vec3 out(std::sin(angle), 0, std::cos(angle)), from = out * away + Vec3(0, -0.21f, 0);
        // Each herb starts at -0.21, slightly below the surface at -0.2, so that no gap shows.
        // Numbers 0, 4 and 8 are pale, the other six green.
        made += lock({{from, 0.03f},
                      {from + out * 0.03f + Vec3(0, 0.06f, 0), 0.05f},
                      {from + out * 0.08f + Vec3(0, 0.08f, 0), 0}},
                     out, i % 4 ? leaf : hex(0xE8D8A0))
                    .sheet();
    }
    return made;
}

/// Creates a gravestone on a wooden shaft, used as a club.
Shape gravestone()
{
    const Color stone = hex(0x8A8E94), moss = hex(0x66784C);
    Shape slab = skin(Axis::Up,
                      {{0.36f, 0, 0, 0.15f, 0.045f},
                       {0.4f, 0, 0, 0.165f, 0.055f},
                       {0.8f, 0, 0, 0.16f, 0.055f},
                       {0.9f, 0, 0, 0.11f, 0.05f},
                       {0.93f, 0, 0, 0.04f, 0.03f}},
                      {.color = stone, .ends = Ends::Closed, .sides = 8, .square = 0.7f})
                     .speckled(0.1f, 5)
                     .fading(0.36f, 0.56f, moss);
    // The engraved lines are boxes 0.12 deep that stick out of the 0.11 deep slab on both sides.
    // They are added after the speckles and the moss and so keep their plain colour.
    for (const float y : {0.56f, 0.64f, 0.72f})
        slab += box({-0.05f, y, -0.06f}, {0.05f, y + 0.025f, 0.06f}, hex(0x4A4C54));
    return tube({{{0, -0.3f, 0}, 0.05f}, {{0, 0.1f, 0}, 0.06f}, {{0, 0.5f, 0}, 0.07f}}, wood, 7) + slab;
}
} // namespace

Shape makeTool(const std::string& name)
{
    // The table is built once, during the first call. A new tool needs a function without
    // parameters and an entry here.
    static const std::map<std::string, Shape (*)()> all{
        {"Club", club},     {"Hammer", hammer}, {"Cane", cane},     {"Gravestone", gravestone},
        {"Mallet", mallet}, {"Oar", oar},       {"Needle", needle}, {"HerbBasket", herbBasket}};
    // `at` throws std::out_of_range for an unknown name. Names are case-sensitive.
    return all.at(name)();
}

namespace
{
struct Weapon
{
    Shape (*make)(int); // `grade`: from 0 to 2
    float guard;        // height of the wings of better weapons
    float wings;        // their size
};
// The key is also the first part of the name in the model. The map is sorted, so addWeapons goes
// through the kinds alphabetically.
const std::map<std::string, Weapon> weapons{{"Bell", {bell, 0.6f, 1.1f}},      {"Bow", {bow, 0.34f, 0.9f}},
                                            {"Dagger", {dagger, 0.06f, 0.8f}}, {"Sabre", {sabre, 0.1f, 1}},
                                            {"Spear", {spear, 1.06f, 1.2f}},   {"Sword", {sword, 0.1f, 1}}};

/// Makes a weapon of a grade from 4 to 7 out of that of grade 3: broader, in the colour of the grade, and with wings.
Shape improved(const Weapon& weapon, int grade)
{
    // The step runs from 1 for grade 4 to 4 for grade 7 and drives both breadth and size of the
    // wings.
    const auto step = static_cast<float>(grade - 3);
    const Color color = hex(gradeColors.at(static_cast<size_t>(grade - 4)));
    const Shape base = weapon.make(2);
    // Heights are not scaled, which keeps `guard` valid for the wings added below. Grade 4 is 1.28
    // times as wide and 1.22 times as deep, grade 7 2.12 and 1.88 times. A bow keeps its depth, as
    // that direction holds its curve and the distance to the string.
    Shape made =
        base.changed([&](Point& point) {
                // The weights add up to 1, so a grey of 0.5 has a brightness of 0.5.
                const float light = 0.3f * point.color.r + 0.6f * point.color.g + 0.1f * point.color.b;
                const Color dyed = lerp(color * Color{0.6f, 0.6f, 0.6f, 1}, lerp(color, hex(0xFFFFFF), 0.4f), light);
                // Bright parts such as metal take on 90 % of the new colour, dark ones such as a
                // black grip only 30 %, so the parts remain distinguishable.
                point.color = lerp(point.color, dyed, light > 0.35f ? 0.9f : 0.3f);
            })
            .scaled({1 + 0.28f * step, 1, weapon.make == bow ? 1 : 1 + 0.22f * step});
    // Integer division gives one pair of wings for grade 4, two for 5 and 6, and three for 7.
    for (int pair = 0; pair < (grade + 1) / 2 - 1; ++pair)
        for (const float side : {-1.0f, 1.0f}) {
            // Pairs after the first have 0.7 of its size. For a sword of grade 7, that is 1.16 for
            // the first and 0.812 for the others.
            const float size = weapon.wings * (0.6f + 0.14f * step) * (pair ? 0.7f : 1.0f);
            const Vec3 root(0, weapon.guard - 0.05f * static_cast<float>(pair), side * 0.02f);
            // The root is not multiplied by the size, so larger wings grow outwards from the same
            // place. They get the same turn as the blades.
            made += lock({{root, 0.05f * size},
                          {root + Vec3(0, 0.05f, side * 0.12f) * size, 0.06f * size},
                          {root + Vec3(0, 0.24f, side * 0.2f) * size, 0}},
                         {1, 0, 0}, lerp(color, hex(0xFFFFFF), 0.25f))
                        .sheet()
                        .turned(towardsViewer);
        }
    return made;
}
} // namespace

Shape makeWeapon(const std::string& kind, int grade)
{
    const Weapon& weapon = weapons.at(kind);
    // Grades start at 1 here; 0 would index the colours with -1. Grade 3 calls the maker with 2,
    // and grade 4 starts from that same shape.
    return grade <= 3 ? weapon.make(grade - 1) : improved(weapon, grade);
}

void addWeapons(ModelData& model, int lowestGrade, int highestGrade)
{
    // Both limits are included. If the lowest grade is above the highest, nothing is added.
    for (const auto& [kind, weapon] : weapons)
        for (int grade = lowestGrade; grade <= highestGrade; ++grade)
            model.add(kind + std::to_string(grade), makeWeapon(kind, grade), {}, 0.3f);
}
