/*
 * Builds head meshes at several levels of detail: a blank one that takes a painted texture, a
 * coarse one, a full face with modelled features, and a bony one with glowing eyes. Most start
 * from the cross-sections in `skull`, which are wrapped into a closed surface. `Relief` is built
 * from that finished head and places eyes, brows and mouth on it, so the head has to exist first.
 * Features are made for the right half and mirrored; whatever crosses the middle or must not be
 * mirrored is added afterwards.
 */
#include "models/People.h"

/// Returns the cross-sections of the head, from the chin to the crown.
static std::vector<Ring> skull(bool isWoman)
{
    // Scales the width of the four lowest rings; from 1.55 m upwards, both heads have the same
    // width.
    const float jaw = isWoman ? 0.92f : 1.06f;
    // The heights must rise, because onHead() searches them in order, and makeFace() changes rings
    // 6 and 7 by index. The last ring has no width and closes the crown in a point.
    return {{1.388f, 0, 0.05f, 0.024f * jaw, 0.04f, {"Head"}},
            {1.405f, 0, 0.038f, 0.056f * jaw, 0.068f},
            {1.44f, 0, 0.022f, 0.09f * jaw, 0.096f},
            {1.485f, 0, 0.011f, 0.117f * jaw, 0.115f},
            {1.55f, 0, 0.002f, 0.129f, 0.128f},
            {1.62f, 0, -0.006f, 0.122f, 0.125f},
            {1.68f, 0, -0.009f, 0.08f, 0.084f},
            {1.71f, 0, -0.01f, 0, 0}};
}

// Finds a point on the head, or `out` metres outside it, at a height and a direction, where 0
// degrees is ahead and 90 is to the right. It measures the wider male skull, whichever face the
// point is for.
Vec3 onHead(float degrees, float height, float out)
{
    const auto rings = skull(false);
    // Finds the pair of rings around the height. The search stops at the last pair, so `i + 1`
    // stays valid even above the crown.
    size_t i = 0;
    while (i + 2 < rings.size() && height > rings[i + 1].at) ++i;
    const Ring &a = rings[i], &b = rings[i + 1];
    // A height of 1.5 lies between the rings at 1.485 and 1.55, so `t` is about 0.23. Below the
    // chin, the limit keeps `t` at 0, and the lowest ring sets the width.
    const float t = std::clamp((height - a.at) / (b.at - a.at), 0.0f, 1.0f), angle = degrees * 0.0174533f;
    const float above = std::max(height - b.at, 0.0f);
    return {std::sin(angle) * (lerp(a.width, b.width, t) + out), height + above,
            lerp(a.y, b.y, t) + std::cos(angle) * (lerp(a.depth, b.depth, t) + out)};
}

Shape makeBlankFace()
{
    const Color white = hex(0xFFFFFF);
    // The neck. Its middle ring is shared between head and chest, so that it bends when the head
    // turns instead of tearing.
    Shape face = skin(Axis::Up,
                      {{1.3f, 0, -0.008f, 0.052f, 0.05f, {"Chest"}},
                       {1.36f, 0, -0.006f, 0.043f, 0.044f, {"Head", "Chest", 0.4f}},
                       {1.42f, 0, -0.006f, 0.046f, 0.046f, {"Head"}}},
                      {.color = white, .sides = 8});
    auto rings = skull(false);
    // Affects the three lowest rings; the factor for the jaw becomes about 1.02, between 0.92 and
    // 1.06.
    for (Ring& ring : rings) ring.width *= ring.at < 1.48f ? 0.96f : 1; // between a male and a female jaw
    Shape head = skin(Axis::Up, rings, {.color = white, .ends = Ends::ClosedStart, .sides = 16, .square = 0.12f});
    // One ear at the right side, then its mirror image; both follow the head.
    head += ball(onHead(88, 1.5f, 0.004f), {0.014f, 0.03f, 0.02f}, white, 5, 2).withMirrored().heldBy({"Head"});
    head += skin(Axis::Up,
                 {{1.456f, 0, 0.115f, 0.008f, 0.006f, {"Head"}},
                  {1.464f, 0, 0.12f, 0.009f, 0.013f},
                  {1.5f, 0, 0.121f, 0.003f, 0.004f}},
                 {.color = white, .ends = Ends::ClosedStart, .sides = 6})
                .rounded(100);
    // Runs after all parts are joined, so that ears, nose and neck get texture coordinates too.
    return (face + head).changed([](Point& p) {
        // Projects the picture flat from the front, with the same rectangle that paintFaces()
        // draws in. The second coordinate is turned around because images count from the top.
        p.uv = {(p.at.x - facePicture.x0) / facePicture.width(), (facePicture.y1 - p.at.y) / facePicture.height()};
        // The back of the head gets the edge of the texture.
        if (p.at.z < 0) p.uv.x = p.at.x < 0 ? 0.04f : 0.96f;
    });
}

// Builds a coarse head from five rings with eight sides. Neck and skull are one surface, and the
// face consists of dark eyes and brows alone.
Shape makeSmallFace()
{
    const Shape head = skin(Axis::Up,
                            {{1.32f, 0, -0.006f, 0.045f, 0.044f, {"Chest"}},
                             {1.4f, 0, 0.02f, 0.046f, 0.06f, {"Head"}},
                             {1.45f, 0, 0.018f, 0.1f, 0.1f},
                             {1.55f, 0, 0.002f, 0.129f, 0.128f},
                             {1.65f, 0, -0.006f, 0.1f, 0.1f}},
                            {.color = flesh, .ends = Ends::ClosedEnd, .sides = 8, .square = 0.12f});
    // Takes the head before the features are added, as they are laid on its surface.
    const Relief front(head);
    const Color dark = hex(0x2E1C1A);
    return head + (front.oval({0.05f, 1.505f}, {0.017f, 0.019f}, dark, 0.004f, 6) +
                   front.patch({{0.024f, 1.54f}, {0.078f, 1.54f}, {0.05f, 1.552f}}, dark, 0.004f))
                      .withMirrored();
}

/// Creates the wrinkles of an old face.
static Shape lines(const Relief& front, Color color)
{
    // Two lines that spread from the outer corner of the eye.
    Shape right = front.band({{0.086f, 1.509f}, {0.103f, 1.517f}}, 0.0035f, color, 0.0026f) +
                  front.band({{0.086f, 1.503f}, {0.103f, 1.495f}}, 0.0035f, color, 0.0026f);
    // The fold beside the mouth, then the line below the eye.
    right += front.band({{0.026f, 1.47f}, {0.037f, 1.452f}, {0.036f, 1.434f}}, 0.0038f, color, 0.0026f);
    right += front.band({{0.034f, 1.484f}, {0.052f, 1.479f}, {0.07f, 1.484f}}, 0.0032f, color, 0.0026f);
    // The line on the forehead crosses the middle, so it is added after the mirroring.
    return right.withMirrored() + front.band({{-0.036f, 1.588f}, {0.036f, 1.588f}}, 0.0035f, color, 0.0026f);
}

// Builds a complete head with modelled features. Eyes, brows, mouth and proportions depend on
// `isWoman`; `isOld` adds wrinkles and gives an old woman the smaller eyes that men have.
Shape makeFace(bool isWoman, Color brows, bool isOld)
{
    const Color tone = isWoman ? womanFlesh : flesh, shade = hex(0xD99A7E), ink = hex(0x2E1C1A);
    Shape face = skin(Axis::Up,
                      {{1.3f, 0, -0.008f, 0.052f, 0.05f, {"Chest"}},
                       {1.36f, 0, -0.006f, isWoman ? 0.04f : 0.046f, 0.044f, {"Head", "Chest", 0.4f}},
                       {1.42f, 0, -0.006f, 0.046f, 0.046f, {"Head"}}},
                      {.color = tone, .sides = 8})
                     .fading(1.32f, 1.4f, tone);
    auto rings = skull(isWoman);
    // The indices count from the chin: 6 is the ring at 1.68 m and 7 the crown. They must be
    // adapted when rings are added to skull().
    rings[6].width = rings[6].depth = 0.07f; // smaller, so that simplified hair covers it
    rings[7].at = 1.69f;
    // Kept apart from the neck in `face`, so that the relief works on the head alone.
    const Shape head = skin(Axis::Up, rings, {.color = tone, .ends = Ends::ClosedStart, .sides = 12, .square = 0.12f});
    face += head;

    const Relief front(head);
    Shape right; // right half; the eyes' highlights are not mirrored
    const Vec2 eye{0.052f, 1.507f};
    const float wide = isWoman && !isOld ? 0.027f : 0.0235f, high = isWoman && !isOld ? 0.029f : 0.0195f;
    // The layers of the eye overlap, and the number after the colour rises from one to the next:
    // 0.002 for the white, 0.0032 for the iris, 0.0042 for its light part, 0.0052 for the lashes.
    // Keep this order when changing one of them.
    right += front.patch({{eye.x - wide, eye.y - 0.004f},
                          {eye.x - wide * 0.6f, eye.y - high * 0.85f},
                          {eye.x + wide * 0.5f, eye.y - high * 0.85f},
                          {eye.x + wide, eye.y - 0.002f},
                          {eye.x + wide * 0.7f, eye.y + high * 0.75f},
                          {eye.x - wide * 0.6f, eye.y + high * 0.75f}},
                         hex(0xFFF9F2), 0.002f);
    right += front.oval({eye.x - 0.002f, eye.y}, {wide * 0.66f, high * 0.95f}, isWoman ? hex(0x5A3324) : hex(0x4A2E24),
                        0.0032f, 8, hex(0x2A1512));
    right += front.oval({eye.x - 0.002f, eye.y - high * 0.5f}, {wide * 0.4f, high * 0.28f},
                        isWoman ? hex(0xA8643E) : hex(0x8A5A3C), 0.0042f, 6);
    // `wing` lengthens the outer end of the lashes and also lifts it, by 0.6 of its length.
    const float lid = eye.y + high * 0.62f, wing = isWoman && !isOld ? 0.009f : 0.004f;
    right += front.patch({{eye.x - wide * 1.12f, lid - 0.012f},
                          {eye.x - wide * 0.55f, lid + 0.002f},
                          {eye.x + wide * 0.5f, lid + 0.003f},
                          {eye.x + wide * 1.05f + wing, lid - 0.009f + wing * 0.6f},
                          {eye.x + wide * 0.75f, lid + 0.012f},
                          {eye.x - wide * 0.5f, lid + 0.011f}},
                         ink, 0.0052f);
    // Brows of a woman are higher and half as thick. Their colour comes from the caller, unlike
    // that of the lashes.
    const float brow = eye.y + (isWoman ? 0.052f : 0.036f), thick = isWoman ? 0.006f : 0.0125f;
    right += front.patch({{eye.x - 0.029f, brow - 0.002f},
                          {eye.x + 0.004f, brow + 0.006f},
                          {eye.x + 0.034f, brow - (isWoman ? 0.003f : 0.0f)},
                          {eye.x + 0.006f, brow + 0.006f + thick},
                          {eye.x - 0.026f, brow - 0.002f + thick}},
                         brows, 0.003f);
    if (isWoman) right += front.oval({0.068f, 1.464f}, {0.018f, 0.011f}, tone, 0.0012f, 8, hex(0xEFAC94));
    // Everything added to `right` after this line would be lost.
    Shape features = right.withMirrored();
    if (isOld) features += lines(front, lerp(tone, shade, 0.75f));
    // The offset of 0.007 has the same sign for both eyes, so the highlights lie at 0.057 and
    // -0.043, each to the right of its eye's middle. Mirroring would have made the light come from
    // two sides.
    for (const float side : {-1.0f, 1.0f})
        features +=
            front.oval({side * 0.05f + 0.007f, eye.y + high * 0.3f}, {0.0065f, 0.0075f}, hex(0xFFFFFF), 0.0052f, 6);
    // The nose and the mouth are symmetrical in themselves and span the middle, so they are not
    // mirrored.
    features += front.patch({{-0.008f, 1.462f}, {0, 1.457f}, {0.008f, 1.462f}, {0.003f, 1.478f}, {-0.003f, 1.478f}},
                            shade, 0.0025f, lerp(shade, tone, 0.3f));
    if (isWoman)
        features += front.patch(
            {{-0.015f, 1.4325f}, {0, 1.424f}, {0.015f, 1.4325f}, {0.006f, 1.436f}, {0, 1.4345f}, {-0.006f, 1.436f}},
            hex(0xC84E50), 0.0025f);
    else
        features +=
            front.patch({{-0.019f, 1.433f}, {0, 1.4255f}, {0.019f, 1.433f}, {0, 1.4305f}}, hex(0x9E4C40), 0.0025f);
    // Ears, partly covered by hair.
    Shape ear = ball(onHead(88, 1.5f, 0.004f), {0.014f, 0.03f, 0.02f}, lerp(tone, shade, 0.25f), 5, 2);
    return face + features + ear.withMirrored().heldBy({"Head"});
}

// Builds a head of bare bone on the male skull: dark hollows with glowing eyes, a nose hole, and
// teeth.
Shape makeSkull()
{
    const Color bone = hex(0xE6DCC2), hollow = hex(0x1E1418), glow = hex(0xFF9A3C);
    const Shape head =
        skin(Axis::Up, skull(false), {.color = bone, .ends = Ends::ClosedStart, .sides = 12, .square = 0.2f});
    const Relief front(head);
    Shape right = front.patch(
        {{0.018f, 1.505f}, {0.05f, 1.478f}, {0.088f, 1.492f}, {0.094f, 1.53f}, {0.06f, 1.552f}, {0.024f, 1.534f}},
        hollow, 0.003f);
    // Lies in the dark socket with a larger value, 0.006 against 0.003, so that the socket does
    // not hide it.
    right += front.oval({0.055f, 1.512f}, {0.016f, 0.014f}, glow, 0.006f, 6, hex(0xFFE2A0)).shining();
    right += front.patch({{0.016f, 1.54f}, {0.06f, 1.565f}, {0.104f, 1.548f}, {0.06f, 1.585f}}, hex(0xC4B698), 0.012f);
    // One half of the nose hole. Two of its corners are at or near x = 0, where it joins its
    // mirror image.
    right += front.patch({{0, 1.465f}, {0.012f, 1.462f}, {0.002f, 1.492f}}, hollow, 0.004f);
    Shape features = right.withMirrored() +
                     front.patch({{-0.05f, 1.445f}, {-0.04f, 1.415f}, {0.04f, 1.415f}, {0.05f, 1.445f}, {0, 1.437f}},
                                 hollow, 0.004f);
    // Seven teeth per row, from -0.0375 to 0.0375. They are 0.0125 apart and 0.0095 wide, so the
    // dark mouth behind them shows through gaps of 0.003; the same gap separates the upper row
    // from the lower one.
    for (int tooth = -3; tooth <= 3; ++tooth) {
        const float x = static_cast<float>(tooth) * 0.0125f;
        features += front.band({{x, 1.444f}, {x, 1.4285f}}, 0.0095f, bone, 0.008f);
        features += front.band({{x, 1.4255f}, {x, 1.413f}}, 0.0095f, bone, 0.008f);
    }
    // The neck is a separate piece in a greyer colour, held by the chest below and the head above.
    return skin(Axis::Up,
                {{1.28f, 0, -0.008f, 0.085f, 0.075f, {"Chest"}}, {1.42f, 0, -0.006f, 0.06f, 0.055f, {"Head"}}},
                {.color = hex(0x7E8C8A), .sides = 8}) +
           head + features;
}
