/*
 * Models a large ape and its weapon as sums of simple shapes. Paired pieces, such as the arms, the
 * legs and the halves of the face, are built at positive x with right-hand bones or none;
 * `withMirrored` then adds the left half and swaps the bone names. The parts of the ape set their
 * own bone weights, through the holds of rings and steps or through `heldBy`, before `makeSnowApe`
 * adds them up. The weapon has no weights and is a rigid mesh.
 */
#include "models/People.h"

// The boss of the third bell: an old white ape.

namespace
{
constexpr Color fur = hex(0xEDF1F7), shade = hex(0xA9BAD6), hide = hex(0x54698C), darkHide = hex(0x37466A),
                ice = hex(0xBFEAFF), deepIce = hex(0x6FB6E8), cloth = hex(0x8A2F34), gold = hex(0xE0AE48),
                wood = hex(0x6A4632), rope = hex(0xCBB083), dark = hex(0x1C2238);

/// Creates a pointed tuft of fur from `from` to `to`.
Shape tuft(Vec3 from, Vec3 to, float width, Vec3 out, Color color = fur)
{
    // The middle is pushed out by a quarter of the width times the length of `out`, so a longer
    // `out` bends the tuft more.
    const Vec3 middle = lerp(from, to, 0.45f) + out * (width * 0.25f);
    // `lock` is open at the root, so the tuft is made two-sided. The limit of 70 smooths the
    // ridge, which bends by about 48 degrees, but not the much sharper side edges.
    return lock({{from, width * 0.8f}, {middle, width}, {to, 0}}, out, color).sheet().rounded(70);
}

Shape icicle(Vec3 from, Vec3 to, float width)
{
    // Five sides meet at 72 degrees, so the limit of 20 keeps flat facets. An icicle that points
    // up gets the deep colour at its root; a hanging one keeps a single colour. The two ends must
    // differ in height, or `fading` divides by zero.
    return tube({{from, width}, {lerp(from, to, 0.4f), width * 0.8f}, {to, 0.004f}}, ice, 5)
        .rounded(20)
        .fading(std::min(from.y, to.y), std::max(from.y, to.y), to.y > from.y ? deepIce : ice);
}

Shape head()
{
    const Shape skull = skin(Axis::Ahead,
                             {{-0.05f, 0, 1.5f, 0.1f, 0.11f, {"Head"}},
                              {0.04f, 0, 1.535f, 0.155f, 0.155f},
                              {0.14f, 0, 1.53f, 0.155f, 0.15f},
                              {0.21f, 0, 1.515f, 0.125f, 0.125f},
                              {0.24f, 0, 1.51f, 0.07f, 0.075f}},
                             {.color = fur, .ends = Ends::Closed, .sides = 12});
    // The open back rim lies inside the skull, so just the front is closed.
    Shape face = skin(Axis::Ahead,
                      {{0.17f, 0, 1.505f, 0.128f, 0.118f, {"Head"}},
                       {0.235f, 0, 1.5f, 0.108f, 0.1f},
                       {0.255f, 0, 1.5f, 0.06f, 0.06f}},
                      {.color = hide, .ends = Ends::ClosedEnd, .sides = 12});
    face += skin(Axis::Ahead,
                 {{0.2f, 0, 1.45f, 0.1f, 0.075f, {"Head"}},
                  {0.275f, 0, 1.445f, 0.088f, 0.062f},
                  {0.315f, 0, 1.445f, 0.055f, 0.042f}},
                 {.color = hex(0x7288AC), .ends = Ends::ClosedEnd, .sides = 10});
    face += box({-0.06f, 1.428f, 0.29f}, {0.06f, 1.436f, 0.312f}, dark).heldBy({"Head"});
    Shape side = ball({0.02f, 1.478f, 0.3f}, {0.011f, 0.008f, 0.01f}, dark, 5, 2);
    side += tube({{{0.04f, 1.43f, 0.3f}, 0.017f}, {{0.043f, 1.47f, 0.312f}, 0.002f}}, hex(0xF6F0DC), 5); // fang
    // The bright ball is smaller but sits 8 mm further ahead, so its front comes out of the dark
    // one by 4 mm.
    side += ball({0.052f, 1.528f, 0.245f}, {0.025f, 0.017f, 0.014f}, dark, 8, 4) +
            ball({0.051f, 1.528f, 0.253f}, {0.0155f, 0.012f, 0.01f}, hex(0xA8F0FF), 7, 4).shining();
    // Snowy brow and whiskers.
    side += tube({{{0, 1.553f, 0.265f}, 0.034f}, {{0.06f, 1.57f, 0.258f}, 0.046f}, {{0.125f, 1.575f, 0.2f}, 0.03f}},
                 fur, 6);
    side += ball({0.158f, 1.53f, 0.1f}, {0.022f, 0.045f, 0.035f}, hide, 6, 4);
    for (const auto& [degrees, length, low] : {std::tuple(55.0f, 0.1f, 0.0f),
                                               {80.0f, 0.11f, 0.01f},
                                               {105.0f, 0.13f, 0.02f},
                                               {130.0f, 0.15f, 0.03f},
                                               {155.0f, 0.16f, 0.04f}})
    {
        // Angles count from straight up, so 90 degrees would point sideways and 155 is almost
        // below the chin. The tufts get longer on the way down.
        const float angle = degrees * 0.0174533f;
        const Vec3 out(std::sin(angle), std::cos(angle), 0), from = Vec3(0, 1.505f, 0.17f) + out * 0.115f;
        side += tuft(from, from + out * length + Vec3(0, -low, -0.04f), 0.085f, {out.x * 0.4f, 0.2f, 1});
    }
    side += tuft({0.02f, 1.67f, 0.14f}, {0.05f, 1.77f, 0.02f}, 0.09f, {0.3f, 0.5f, 1});
    Shape made = skull + face + side.withMirrored();
    // Beard of hair and ice.
    made += tuft({0, 1.4f, 0.27f}, {0, 1.17f, 0.33f}, 0.13f, {0, 0.2f, 1});
    // The inner icicles reach lower: at x = 0.03 the tip is at 1.3 - 0.6 * 0.04 = 1.276, at 0.068
    // at about 1.299.
    for (const float x : {-0.065f, -0.028f, 0.03f, 0.068f})
        made += icicle({x, 1.405f, 0.29f}, {x * 1.1f, 1.3f - 0.6f * std::abs(0.07f - std::abs(x)), 0.325f}, 0.03f);
    // This replaces the weights of everything above, so the head moves as one piece.
    return made.heldBy({"Head"});
}

/// A necklace of large beads with a bell.
Shape necklace()
{
    Shape made;
    constexpr int beads = 18;
    for (int i = 0; i < beads; ++i) {
        // Half a step of offset puts the first and last beads 10 degrees to either side of the
        // front, with the bell between them.
        const float angle = (static_cast<float>(i) + 0.5f) * 6.2831853f / beads, ahead = std::cos(angle);
        // The ring is tilted: 1.21 high in front and 1.41 at the back of the neck.
        const Vec3 at(std::sin(angle) * 0.23f, 1.31f - 0.1f * ahead, 0.035f + 0.205f * ahead);
        made += ball(at, Vec3(1, 1, 1) * 0.036f, i % 3 ? wood : gold, 7, 4);
    }
    const auto bell = skin(Axis::Up,
                           {{1.045f, 0, 0.262f, 0.062f, 0.062f},
                            {1.07f, 0, 0.262f, 0.05f, 0.05f},
                            {1.13f, 0, 0.258f, 0.042f, 0.042f},
                            {1.165f, 0, 0.255f, 0.018f, 0.018f},
                            {1.19f, 0, 0.25f, 0.01f, 0.01f}},
                           {.color = gold, .ends = Ends::Closed, .sides = 9});
    return (made + bell).heldBy({"Chest"});
}

Shape arm()
{
    // The weights pass from Chest to ArmR to ForearmR along the tube, so that shoulder and elbow
    // bend gradually. The last step has no hold and keeps ForearmR.
    Shape made = tube({{{0.13f, 1.32f, 0.01f}, 0.2f, {"Chest"}},
                       {{0.25f, 1.3f, 0.01f}, 0.27f, {"ArmR", "Chest", 0.35f}},
                       {{0.31f, 1.15f, 0.015f}, 0.21f, {"ArmR"}},
                       {{0.33f, 0.99f, 0.02f}, 0.17f, {"ArmR", "ForearmR", 0.5f}},
                       {{0.34f, 0.87f, 0.025f}, 0.225f, {"ForearmR"}},
                       {{0.345f, 0.73f, 0.035f}, 0.15f}},
                      fur, 9, Ends::Closed)
                     .fading(0.7f, 1.1f, shade);
    for (int i = 0; i < 4; ++i) { // from the elbow down
        // Each tuft is 0.15 high and starts 0.075 below the last one, so neighbours overlap by
        // half.
        const float y = 1.0f - 0.075f * static_cast<float>(i), z = -0.05f + 0.03f * static_cast<float>(i % 2);
        made += tuft({0.41f, y, z + 0.04f}, {0.475f, y - 0.15f, z - 0.03f}, 0.1f, {1, 0.2f, 0}, lerp(fur, shade, 0.3f))
                    .heldBy({"ForearmR"});
    }
    for (int i = 0; i < 3; ++i) {
        const float z = 0.1f - 0.1f * static_cast<float>(i);
        made += tuft({0.33f, 1.38f, z}, {0.45f, 1.2f, z * 1.3f}, 0.14f, {1, 0.7f, 0}).heldBy({"ArmR", "Chest", 0.3f});
    }
    Shape hand = ball({0.345f, 0.655f, 0.05f}, {0.05f, 0.085f, 0.07f}, hide, 8, 5);
    hand += tube({{{0.32f, 0.69f, 0.09f}, 0.045f}, {{0.3f, 0.64f, 0.125f}, 0.04f}, {{0.31f, 0.595f, 0.13f}, 0.02f}},
                 darkHide, 5);
    made += hand.heldBy({"HandR"});
    // Ice on the shoulders.
    for (const auto& [at, up, width] : {std::tuple(Vec3(0.24f, 1.41f, -0.04f), Vec3(0.07f, 0.24f, -0.06f), 0.085f),
                                        {Vec3(0.31f, 1.39f, 0.03f), Vec3(0.12f, 0.17f, 0.02f), 0.07f},
                                        {Vec3(0.18f, 1.42f, -0.1f), Vec3(0.01f, 0.19f, -0.1f), 0.07f}})
        made += icicle(at, at + up, width).heldBy({"ArmR", "Chest", 0.4f});
    return made;
}

Shape leg()
{
    // At the knee and at the hip, half of the weight goes to the next bone, so the surface bends
    // there without a break.
    Shape made = skin(Axis::Up,
                      {{0.07f, 0.13f, -0.01f, 0.06f, 0.065f, {"ShinR"}},
                       {0.2f, 0.13f, 0, 0.09f, 0.095f},
                       {0.4f, 0.125f, 0.015f, 0.105f, 0.11f, {"ThighR", "ShinR", 0.5f}},
                       {0.6f, 0.12f, 0, 0.13f, 0.145f, {"ThighR"}},
                       {0.8f, 0.1f, 0, 0.12f, 0.15f, {"ThighR", "Bip01", 0.5f}}},
                      {.color = fur, .ends = Ends::Closed, .sides = 9})
                     .fading(0.1f, 0.5f, shade);
    for (const float z : {-0.05f, 0.05f})
        made += tuft({0.2f, 0.28f, z}, {0.25f, 0.1f, z * 1.4f}, 0.1f, {1, 0.2f, 0}, lerp(fur, shade, 0.6f))
                    .heldBy({"ShinR"});
    // Centre height and half-thickness are equal in the first three rings, so the sole is at y =
    // 0; the toe ends at 0.03 - 0.022 = 0.008.
    return made + skin(Axis::Ahead,
                       {{-0.08f, 0.13f, 0.05f, 0.05f, 0.05f, {"FootR"}},
                        {0.06f, 0.135f, 0.05f, 0.068f, 0.05f},
                        {0.17f, 0.14f, 0.036f, 0.07f, 0.036f},
                        {0.215f, 0.14f, 0.03f, 0.045f, 0.022f}},
                       {.color = hide, .ends = Ends::Closed, .sides = 7, .square = 0.3f});
}

Shape trunk()
{
    Shape body = skin(Axis::Up,
                      {{0.7f, 0, 0, 0.17f, 0.15f, {"Bip01"}},
                       {0.83f, 0, 0, 0.22f, 0.19f},
                       {0.97f, 0, 0.01f, 0.235f, 0.205f, {"Bip01", "Chest", 0.5f}},
                       {1.13f, 0, 0.02f, 0.275f, 0.215f, {"Chest"}},
                       {1.27f, 0, 0.015f, 0.285f, 0.2f},
                       {1.38f, 0, 0.01f, 0.2f, 0.17f},
                       {1.46f, 0, 0.05f, 0.1f, 0.1f}},
                      {.color = fur, .ends = Ends::Closed, .sides = 12});
    // The relief is built from the bare trunk, before chest and mane are added, so the patch
    // follows the body and takes over its weights.
    const Relief front(body);
    // The outline starts at x = 0.012, so mirroring it leaves a strip of fur 24 mm wide in the
    // middle.
    const Shape chest =
        front.patch({{0.012f, 1.05f}, {0.1f, 1.06f}, {0.165f, 1.13f}, {0.16f, 1.22f}, {0.09f, 1.27f}, {0.012f, 1.25f}},
                    hide, 0.012f, hex(0x6C82A6));
    body += chest.withMirrored();
    for (int i = 0; i < 6; ++i) { // mane along the back
        const float x = i % 2 ? 0.07f : -0.07f, y = 1.42f - 0.08f * static_cast<float>(i);
        body += tuft({x, y, -0.15f}, {x * 1.4f, y - 0.22f, -0.29f}, 0.2f, {0, 0.3f, -1}).heldBy({"Chest"});
    }
    return body;
}

/// Creates the ape's short skirt, with a rope around the waist.
Shape skirt()
{
    // The gold of the first ring colours just the hem, up to 0.5. There, the front point on the
    // right has side 0.22, so SkirtR gets 0.81 and SkirtL 0.19, which keeps the cloth together
    // when the two bones move apart.
    Shape made = skin(Axis::Up,
                      {{0.46f, 0, 0, 0.275f, 0.255f, {"Skirt~"}, gold},
                       {0.5f, 0, 0, 0.272f, 0.25f},
                       {0.68f, 0, 0, 0.255f, 0.23f, {"Skirt~", "Bip01", 0.4f}},
                       {0.86f, 0, 0, 0.232f, 0.202f, {"Bip01"}}},
                      {.color = cloth, .sides = 14})
                     .sheet();
    for (const float y : {0.84f, 0.885f})
        made += skin(Axis::Up,
                     {{y - 0.02f, 0, 0, 0.235f, 0.205f, {"Bip01"}},
                      {y, 0, 0, 0.255f, 0.225f},
                      {y + 0.02f, 0, 0, 0.235f, 0.205f}},
                     {.color = rope, .sides = 14});
    made += ball({0.05f, 0.86f, 0.22f}, {0.05f, 0.045f, 0.035f}, rope, 7, 4).heldBy({"Bip01"});
    // The cords start on Bip01 and end on SkirtR, so their lower ends swing with the cloth.
    for (const float x : {0.03f, 0.085f})
        made += tube({{{x, 0.85f, 0.235f}, 0.03f, {"Bip01"}}, {{x * 1.2f, 0.62f, 0.27f}, 0.034f, {"SkirtR"}}}, rope, 5);
    return made;
}
} // namespace

// Only the arm and leg are mirrored here, because mirroring the other parts would double them.
Shape makeSnowApe() { return trunk() + skirt() + necklace() + head() + (arm() + leg()).withMirrored(); }

/// Creates the ape's weapon: the wooden striker of a bell, with icicles.
Shape makeBellLog()
{
    Shape made =
        tube({{{0, -0.34f, 0}, 0.075f}, {{0, 0.05f, 0}, 0.085f}, {{0, 0.42f, 0}, 0.15f}, {{0, 0.95f, 0}, 0.17f}}, wood,
             8)
            .fading(-0.3f, 0.4f, hex(0x4B332B));
    // Widths in a tube are diameters, so the log has a radius of 0.075 to 0.085 here, and these
    // rings of 0.088 and more stand out from it.
    for (const float y : {0.46f, 0.6f, 0.86f})
        made += skin(Axis::Up, {{y, 0, 0, 0.088f, 0.088f}, {y + 0.05f, 0, 0, 0.09f, 0.09f}},
                     {.color = y < 0.7f ? rope : gold, .ends = Ends::Closed, .sides = 9});
    made += ball({0, 0.95f, 0}, {0.1f, 0.06f, 0.1f}, fur, 8, 4);
    for (int i = 0; i < 7; ++i) {
        // Steps of 2.4 radians, about 137.5 degrees, spread the seven icicles around the log, with
        // at least 32 degrees between neighbours.
        const float angle = static_cast<float>(i) * 2.4f, y = 0.9f - 0.05f * static_cast<float>(i % 3);
        const Vec3 out(std::sin(angle), 0, std::cos(angle));
        // The root, 0.07 from the axis, is hidden inside the log. The tip is higher than the root,
        // so `icicle` colours the root deep blue.
        made += icicle(out * 0.07f + Vec3(0, y, 0), out * 0.17f + Vec3(0, y + 0.13f, 0), 0.055f);
    }
    return made;
}
