/*
 * Builds a boar, a wolf, a fox, a rat king and a horse as jointed models in metres, with y up and
 * z ahead. Each maker picks a Stance, shapes the parts around it, binds them to joints by name and
 * adds legs made from the same Stance. animal() then turns the Stance into joints, adds the shape
 * and reads the shared movements against those joints. Boss additions and the white horse come
 * last, on the finished model. Shapes, skeleton and movement text must spell the joint names
 * alike.
 */
#include "models/BossGear.h"
#include "models/Models.h"
#include "models/Movements.h"

namespace
{

/// Proportions of an animal, in metres.
struct Stance
{
    // Also sets the height of the legs: with 0.57 the upper leg joints sit at 0.57 * 0.76 = 0.433
    // and the shins at 0.57 * 0.38 = 0.217, above soles at height 0.
    float back;            // height of the spine at the hips
    float front, behind;   // z of the front and hind legs
    float apart;           // half the distance between the legs of a pair
    // These are positions in the space of the whole model, not offsets from the parent joint: the
    // horse has its neck at height 1.26 and its head at 1.76.
    Vec3 neck, head, tail; // starting points
};

// Lists parents before their children. The holds of the shapes and the rows of the movement text
// refer to joints by the names made here.
std::vector<Joint> skeletonOf(const Stance& s)
{
    // The hip joint lies 0.6 of the way to the hind legs and the chest joint half the way to the
    // front legs, so the spine bends between the two pairs. For the wolf that gives z -0.216 and
    // 0.16.
    std::vector<Joint> joints{{"Bip01", "", {0, s.back, s.behind * 0.6f}, {}},
                              {"Chest", "Bip01", {0, s.back, s.front * 0.5f}, {}},
                              {"Neck", "Chest", s.neck, {}},
                              {"Head", "Neck", s.head, {}},
                              {"Tail", "Bip01", s.tail, {}}};
    for (const bool front : {true, false})
        for (const char side : {'L', 'R'}) {
            const std::string end = std::string(front ? "F" : "B") + side;
            // Left is negative x. legs() relies on this when it builds the side of positive x with
            // the R joints.
            const float x = side == 'L' ? -s.apart : s.apart, z = front ? s.front : s.behind;
            joints.push_back({"Leg" + end, front ? "Chest" : "Bip01", {x, s.back * 0.76f, z}, {}});
            // A hind shin starts further back by 0.06 of the back height, for the boar at -0.34 -
            // 0.034 = -0.374. legs() shifts its hock ring by the same amount, so change both
            // together or the leg will bend beside its joint.
            joints.push_back({"Shin" + end, "Leg" + end, {x, s.back * 0.38f, front ? z : z - s.back * 0.06f}, {}});
        }
    return joints;
}

/// Creates the four legs of an animal. `thick` is the size of their upper part, `thin` that of their lower part.
Shape legs(const Stance& s, float thick, float thin, Color color, Color foot, float footLength)
{
    Shape made;
    for (const bool front : {true, false}) {
        // Only the legs at positive x are described, hence the R names; withMirrored() at the end
        // supplies the other side.
        const char *leg = front ? "LegFR" : "LegBR", *shin = front ? "ShinFR" : "ShinBR";
        const float z = front ? s.front : s.behind, h = s.back, hock = front ? 0 : -0.06f * h;
        // Rings give height, x, z, two radii and the joints that hold them. Shin and leg share the
        // ring at 0.36 * h, close to the shin joint at 0.38 * h. The two upper rings are shared
        // with the trunk, by 0.35 and then 0.7, so that the shoulder stretches instead of breaking
        // off. Only the sole is closed, because the top end lies hidden inside the body.
        made += skin(
            Axis::Up,
            {{0, s.apart, z + hock * 0.6f + footLength * 0.25f, thin * 1.15f, footLength * 0.62f, {shin}, foot},
             {h * 0.09f, s.apart, z + hock * 0.7f, thin, thin * 1.2f, {}},
             {h * 0.36f, s.apart, z + hock, thin * 1.1f, thin * 1.35f, {shin, leg, 0.5f}},
             {h * 0.58f,
              s.apart * 0.96f,
              z + (front ? 0 : 0.02f * h),
              thick * 0.6f,
              thick * (front ? 0.9f : 1.2f),
              {leg}},
             {h * 0.74f, s.apart * 0.84f, z, thick * 0.72f, thick * 1.35f, {leg, front ? "Chest" : "Bip01", 0.35f}},
             {h * 0.9f, s.apart * 0.56f, z, thick * 0.45f, thick * 1.1f, {leg, front ? "Chest" : "Bip01", 0.7f}}},
            {.color = color, .ends = Ends::ClosedStart, .sides = 7});
    }
    return made.withMirrored();
}

/// Creates erect fur along a line from front to back, as spikes that lean backwards.
Shape crest(const std::vector<Step>& line, float high, int count, Color color)
{
    Shape made;
    // The line needs at least two points. A single one would make this 0, and line[from + 1] would
    // then read past the end.
    const auto parts = static_cast<float>(line.size() - 1);
    for (int i = 0; i < count; ++i) {
        // The half step centres each tuft in its share of the line and keeps the result below
        // parts, so from + 1 stays a valid index. With 5 points and 12 tufts the last one gets
        // 11.5 / 12 * 4 = 3.83 and lies between points 3 and 4.
        const float along = (static_cast<float>(i) + 0.5f) / static_cast<float>(count) * parts;
        const auto from = static_cast<size_t>(along);
        const Step &a = line[from], &b = line[from + 1];
        // The vector way is the step from one tuft to the next on this segment. Its cross product
        // with +x points up only while the line runs from front to back; listed the other way
        // round, the spikes would grow downwards. Neighbouring points must differ, or there is no
        // direction to normalize.
        const Vec3 way = (b.at - a.at) * (parts / static_cast<float>(count)), side(1, 0, 0),
                   up = cross(side, way).normalized(), at = lerp(a.at, b.at, along - static_cast<float>(from));
        const float half = lerp(a.width, b.width, along - static_cast<float>(from)) / 2;
        // The base reaches 0.9 steps both ways, so neighbours overlap without gaps, while the tip
        // at 1.1 steps lies behind its own base and makes the spike lean. The side corners sink by
        // 0.3 of the height to bury the open underside in the body.
        const Point tip{at + way * 1.1f + up * high, color, {}}, ahead{at - way * 0.9f, color, {}},
            behind{at + way * 0.9f, color, {}}, left{at - side * half - up * (high * 0.3f), color, {}},
            right{at + side * half - up * (high * 0.3f), color, {}};
        Shape tuft;
        tuft.triangle(ahead, right, tip);
        tuft.triangle(right, behind, tip);
        tuft.triangle(behind, left, tip);
        tuft.triangle(left, ahead, tip);
        // A whole tuft follows the hold of the point in front of it, so the last point of a line
        // contributes only its place and width.
        made += tuft.heldBy(a.hold);
    }
    return made;
}

// Expects a point at positive x and mirrors the result for the other eye. The small white ball is
// shifted outwards, up and ahead, far enough to break through the surface as a glint.
Shape eye(Vec3 at, float size, Color color)
{
    Shape made = ball(at, {size * 0.5f, size, size}, color, 6, 3) +
                 ball(at + Vec3(size * 0.35f, size * 0.4f, size * 0.4f), {size * 0.3f, size * 0.35f, size * 0.35f},
                      hex(0xFFFFFF), 4, 2);
    return made.withMirrored().heldBy({"Head"});
}

// Takes the middle of the base and the tip, both at positive x. The blade has 0.7 of the width at
// its base, the full width at 45 percent of its length and none at the tip. It must not point
// exactly along z, since the cross product for its width would then be zero.
Shape ear(Vec3 from, Vec3 to, float width, Color color, Color inside)
{
    const Vec3 along = (to - from).normalized(), across = cross({0, 0, 1}, along).normalized();
    Shape made = strip({{from, width * 0.7f}, {from + (to - from) * 0.45f, width}, {to, 0}}, across, inside);
    // The front shows the inner colour. A copy facing backwards carries the outer colour and sits
    // 4 mm behind, so that the two faces do not share a plane and flicker.
    return (made + made.reversed().colored(color).moved({0, 0, -0.004f})).withMirrored().heldBy({"Head"});
}

// The extra joints must be in the list before readMovements() receives it. They are appended after
// the skeleton, so they can name one of its joints as parent. Shapes that a caller adds later
// share the joints and movements set up here.
ModelData animal(const std::string& name, const Stance& stance, const Shape& shape, const std::vector<Joint>& more = {})
{
    ModelData model{.joints = skeletonOf(stance)};
    model.joints.insert(model.joints.end(), more.begin(), more.end());
    model.add(name, shape);
    model.movements = readMovements(animalMovements, model.joints);
    return model;
}
} // namespace

// All parts but the legs are laid out 0.15 too high and lowered at the end. Take that off before
// comparing heights with the stance: the tail starts at 0.74, which becomes 0.59, close to its
// joint at 0.61.
ModelData makeBoar()
{
    const Stance stance{0.57f, 0.3f, -0.34f, 0.13f, {0, 0.57f, 0.4f}, {0, 0.53f, 0.56f}, {0, 0.61f, -0.52f}};
    const Color fur = hex(0x7A4E38), dark = hex(0x412A26), snout = hex(0xC08A72), ivory = hex(0xF4EAD2);
    // Rings run from back to front and give z, x, y, half width, half height and the joints that
    // hold them. The first has no size and closes the rump to a point; the front end is covered by
    // the snout.
    Shape body = skin(Axis::Ahead,
                      {{-0.57f, 0, 0.66f, 0, 0, {"Bip01"}},
                       {-0.52f, 0, 0.66f, 0.12f, 0.13f},
                       {-0.34f, 0, 0.65f, 0.19f, 0.21f},
                       {-0.05f, 0, 0.66f, 0.215f, 0.235f, {"Bip01", "Chest", 0.5f}},
                       {0.22f, 0, 0.7f, 0.22f, 0.265f, {"Chest"}},
                       {0.42f, 0, 0.7f, 0.175f, 0.215f, {"Neck", "Chest", 0.4f}},
                       {0.58f, 0, 0.655f, 0.135f, 0.155f, {"Head"}},
                       {0.72f, 0, 0.6f, 0.085f, 0.095f},
                       {0.82f, 0, 0.575f, 0.066f, 0.068f}},
                      {.color = fur, .sides = 10});
    // The bounds are heights before the body is lowered. Parts added after this call keep their
    // plain colours.
    body = body.fading(0.42f, 0.72f, hex(0x54362C));
    // Starts 5 mm inside the head and is slightly wider, 0.07 against 0.066, so it hides the end
    // of the trunk. The last ring shrinks from 0.074 to 0.04 within 5 mm, which forms the flat
    // disc for the nostrils.
    body += skin(Axis::Ahead,
                 {{0.815f, 0, 0.575f, 0.07f, 0.072f, {"Head"}},
                  {0.85f, 0, 0.578f, 0.072f, 0.074f},
                  {0.855f, 0, 0.578f, 0.04f, 0.04f}},
                 {.color = snout, .ends = Ends::ClosedEnd, .sides = 8});
    for (const float x : {-0.026f, 0.026f})
        body += ball({x, 0.585f, 0.856f}, {0.012f, 0.018f, 0.008f}, dark, 5, 2).heldBy({"Head"});
    body += crest({{{0, 0.8f, 0.6f}, 0.07f, {"Head"}},
                   {{0, 0.9f, 0.44f}, 0.1f, {"Neck"}},
                   {{0, 0.955f, 0.22f}, 0.11f, {"Chest"}},
                   {{0, 0.885f, -0.08f}, 0.1f, {"Bip01"}},
                   {{0, 0.85f, -0.36f}, 0.06f, {"Bip01"}}},
                  0.09f, 12, dark);
    body += ear({0.085f, 0.77f, 0.53f}, {0.16f, 0.87f, 0.5f}, 0.085f, dark, snout) +
            eye({0.108f, 0.69f, 0.645f}, 0.02f, hex(0x1E1210));
    body += tube({{{0.06f, 0.54f, 0.74f}, 0.035f}, {{0.105f, 0.565f, 0.79f}, 0.03f}, {{0.125f, 0.64f, 0.8f}, 0.004f}},
                 ivory, 5)
                .withMirrored()
                .heldBy({"Head"});
    body += tube({{{0, 0.74f, -0.54f}, 0.03f},
                  {{0.02f, 0.66f, -0.62f}, 0.022f},
                  {{0, 0.56f, -0.6f}, 0.05f},
                  {{0, 0.5f, -0.6f}, 0.004f}},
                 dark, 5)
                .heldBy({"Tail"});
    // Only the body is lowered. The legs come from the stance and already stand at height 0, so
    // moving the sum would sink them into the ground.
    const Shape boar = body.moved({0, -0.15f, 0}) + legs(stance, 0.1f, 0.044f, hex(0x5E3B30), dark, 0.095f);
    ModelData model = animal("Boar", stance, boar);
    // The two literals repeat the eye colour passed above and the white glint from eye(), so keep
    // them equal when repainting.
    addBoarBosses(model, {boar, {snout, ivory, hex(0x1E1210), hex(0xFFFFFF)}});
    return model;
}

// Trunk and head are separate skins: one ends at z 0.46 and height 0.78, the other starts at z
// 0.48 and height 0.97. The ruff bridges that gap with holds from Chest to Head and must keep
// overlapping both. As with the boar, all but the legs is laid out too high, here by 0.1.
ModelData makeWolf()
{
    const Stance stance{0.62f, 0.32f, -0.36f, 0.11f, {0, 0.68f, 0.38f}, {0, 0.82f, 0.54f}, {0, 0.66f, -0.48f}};
    const Color fur = hex(0x75809C), dark = hex(0x434C66), pale = hex(0xD3D7DF);
    Shape body = skin(Axis::Ahead,
                      {{-0.53f, 0, 0.68f, 0, 0, {"Bip01"}},
                       {-0.48f, 0, 0.68f, 0.1f, 0.11f},
                       {-0.3f, 0, 0.67f, 0.145f, 0.155f},
                       {-0.05f, 0, 0.67f, 0.135f, 0.145f, {"Bip01", "Chest", 0.5f}},
                       {0.2f, 0, 0.68f, 0.17f, 0.2f, {"Chest"}},
                       {0.38f, 0, 0.73f, 0.145f, 0.175f, {"Chest", "Neck", 0.4f}},
                       {0.46f, 0, 0.78f, 0.07f, 0.09f, {"Neck"}}},
                      {.color = fur, .ends = Ends::ClosedEnd, .sides = 9})
                     .fading(0.52f, 0.68f, pale);
    // Thick ruff of two layers of tufts.
    body += tube({{{0, 0.72f, 0.24f}, 0.3f, {"Chest"}},
                  {{0, 0.83f, 0.42f}, 0.31f, {"Neck"}},
                  {{0, 0.93f, 0.56f}, 0.24f, {"Head"}}},
                 fur, 8, Ends::Closed)
                .fading(0.66f, 0.88f, pale);
    for (const float side : {-1.0f, 1.0f})
        for (int i = 0; i < 4; ++i) {
            // Going down, the four tufts of a side start at heights 0.98, 0.905, 0.83 and 0.755.
            // The sine moves them out to about 0.114, 0.134, 0.128 and 0.102, so the ruff bulges
            // in the middle, and the colour shifts by 0, 0.22, 0.44 and 0.66 towards pale.
            const float y = 0.98f - 0.075f * static_cast<float>(i),
                        x = 0.1f + 0.035f * std::sin(static_cast<float>(i) * 0.9f + 0.4f);
            body += lock({{{side * x, y, 0.5f - 0.02f * static_cast<float>(i)}, 0.13f},
                          {{side * (x + 0.075f), y - 0.075f, 0.4f}, 0}},
                         {side, 0.1f, 0.2f}, lerp(fur, pale, 0.22f * static_cast<float>(i)))
                        .sheet()
                        .heldBy({"Neck"});
        }
    Shape head = skin(Axis::Ahead,
                      {{0.48f, 0, 0.97f, 0.09f, 0.09f, {"Head"}},
                       {0.58f, 0, 0.98f, 0.125f, 0.112f},
                       {0.69f, 0, 0.955f, 0.095f, 0.08f},
                       {0.745f, 0, 0.93f, 0.056f, 0.054f},
                       {0.88f, 0, 0.912f, 0.038f, 0.036f}},
                      {.color = fur, .ends = Ends::Closed, .sides = 8})
                     .fading(0.86f, 0.96f, pale);
    for (const float side : {-1.0f, 1.0f})
        head += lock({{{side * 0.1f, 0.95f, 0.62f}, 0.11f}, {{side * 0.18f, 0.87f, 0.54f}, 0}}, {side, 0, 0.5f},
                     lerp(fur, pale, 0.6f))
                    .sheet()
                    .heldBy({"Head"}); // cheeks
    // Nose, eyes and ears join after the fade of the head. The nose at height 0.928 lies within
    // its bounds and would otherwise turn pale.
    head += ball({0, 0.928f, 0.885f}, {0.026f, 0.022f, 0.02f}, hex(0x20202A), 6, 3).heldBy({"Head"});
    head += eye({0.078f, 0.985f, 0.705f}, 0.021f, hex(0xF6C84C)) +
            ear({0.07f, 1.06f, 0.57f}, {0.105f, 1.21f, 0.54f}, 0.1f, dark, hex(0xB58E92));
    body += head;
    body += crest({{{0, 1.07f, 0.56f}, 0.12f, {"Head"}},
                   {{0, 0.985f, 0.42f}, 0.2f, {"Neck"}},
                   {{0, 0.875f, 0.2f}, 0.2f, {"Chest"}},
                   {{0, 0.81f, -0.06f}, 0.13f, {"Bip01"}},
                   {{0, 0.815f, -0.34f}, 0.1f, {"Bip01"}}},
                  0.055f, 12, dark);
    // The tail hangs down, so a fade by height colours its end: the last point at 0.42 is below
    // the lower bound of 0.44.
    body += tube({{{0, 0.73f, -0.46f}, 0.07f},
                  {{0, 0.68f, -0.6f}, 0.15f},
                  {{0, 0.56f, -0.78f}, 0.165f},
                  {{0, 0.42f, -0.9f}, 0.004f}},
                 fur, 7)
                .fading(0.44f, 0.58f, pale)
                .heldBy({"Tail"});
    const Shape wolf = body.moved({0, -0.1f, 0}) + legs(stance, 0.088f, 0.033f, fur, pale, 0.085f);
    ModelData model = animal("Wolf", stance, wolf);
    // As for the boar, the colours repeat those of the eyes, nose, inner ears and glint, and have
    // to change together with them.
    addWolfBosses(model, {wolf, {hex(0xF6C84C), hex(0x20202A), hex(0xB58E92), hex(0xFFFFFF)}});
    return model;
}

// This animal is laid out at its final height, so its numbers compare directly with the stance and
// nothing is lowered before the legs join.
ModelData makeFox()
{
    const Stance stance{0.42f, 0.18f, -0.2f, 0.07f, {0, 0.47f, 0.21f}, {0, 0.56f, 0.29f}, {0, 0.44f, -0.27f}};
    const Color fur = hex(0xE07B2E), dark = hex(0x3E2A28), cream = hex(0xFBEBD3);
    Shape body = skin(Axis::Ahead,
                      {{-0.31f, 0, 0.4f, 0, 0, {"Bip01"}},
                       {-0.28f, 0, 0.4f, 0.06f, 0.065f},
                       {-0.17f, 0, 0.4f, 0.088f, 0.092f},
                       {-0.02f, 0, 0.4f, 0.08f, 0.084f, {"Bip01", "Chest", 0.5f}},
                       {0.12f, 0, 0.415f, 0.095f, 0.11f, {"Chest"}},
                       {0.21f, 0, 0.455f, 0.075f, 0.09f, {"Chest", "Neck", 0.4f}},
                       {0.27f, 0, 0.5f, 0.04f, 0.05f, {"Neck"}}},
                      {.color = fur, .ends = Ends::ClosedEnd, .sides = 9})
                     .fading(0.32f, 0.4f, cream);
    // Covers the step between the trunk, which ends at height 0.5, and the head, which starts at
    // 0.62.
    body += tube({{{0, 0.43f, 0.15f}, 0.17f, {"Chest"}},
                  {{0, 0.5f, 0.235f}, 0.18f, {"Neck"}},
                  {{0, 0.58f, 0.3f}, 0.13f, {"Head"}}},
                 fur, 8)
                .fading(0.42f, 0.53f, cream);
    Shape head = skin(Axis::Ahead,
                      {{0.25f, 0, 0.62f, 0.07f, 0.07f, {"Head"}},
                       {0.32f, 0, 0.625f, 0.112f, 0.09f},
                       {0.385f, 0, 0.605f, 0.09f, 0.07f},
                       {0.43f, 0, 0.58f, 0.045f, 0.042f},
                       {0.52f, 0, 0.565f, 0.02f, 0.018f}},
                      {.color = fur, .ends = Ends::Closed, .sides = 9})
                     .fading(0.55f, 0.6f, cream);
    for (const float side : {-1.0f, 1.0f})
        head +=
            lock({{{side * 0.085f, 0.6f, 0.35f}, 0.09f}, {{side * 0.165f, 0.555f, 0.3f}, 0}}, {side, 0, 0.5f}, cream)
                .sheet()
                .heldBy({"Head"}); // cheeks
    head += ball({0, 0.576f, 0.522f}, {0.016f, 0.014f, 0.013f}, dark, 6, 3).heldBy({"Head"});
    head += eye({0.066f, 0.628f, 0.385f}, 0.018f, hex(0x2A1A16)) +
            ear({0.058f, 0.68f, 0.315f}, {0.098f, 0.835f, 0.3f}, 0.09f, dark, cream);
    body += head;
    // The tail is nearly as long as the body.
    body += tube({{{0, 0.43f, -0.26f}, 0.05f},
                  {{0, 0.44f, -0.36f}, 0.12f},
                  {{0, 0.4f, -0.49f}, 0.15f},
                  {{0, 0.32f, -0.6f}, 0.12f},
                  {{0, 0.25f, -0.69f}, 0.004f}},
                 fur, 8)
                .fading(0.29f, 0.36f, cream)
                .heldBy({"Tail"});
    // The fade applies to the legs alone, because the member call binds tighter than the plus.
    // They are dark up to 0.1 and reach the fur colour at 0.19.
    return animal("Fox", stance, body + legs(stance, 0.052f, 0.019f, fur, dark, 0.05f).fading(0.1f, 0.19f, dark));
}

// Body, crown and cloak are kept as separate shapes until the end, because the boss call needs the
// body without the other two and the cloak by itself.
ModelData makeRatKing()
{
    const Stance stance{0.7f, 0.26f, -0.3f, 0.16f, {0, 0.8f, 0.32f}, {0, 0.9f, 0.46f}, {0, 0.5f, -0.5f}};
    const Color fur = hex(0x6C5F6A), belly = hex(0xB8A6A0), pink = hex(0xE3A196), gold = hex(0xF0BC4A),
                wine = hex(0x9E2F38);
    Shape body = skin(Axis::Ahead,
                      {{-0.56f, 0, 0.52f, 0, 0, {"Bip01"}},
                       {-0.5f, 0, 0.54f, 0.18f, 0.2f},
                       {-0.28f, 0, 0.6f, 0.29f, 0.32f},
                       {0, 0, 0.66f, 0.28f, 0.33f, {"Bip01", "Chest", 0.5f}},
                       {0.22f, 0, 0.72f, 0.22f, 0.27f, {"Chest"}},
                       {0.38f, 0, 0.82f, 0.16f, 0.2f, {"Neck"}}},
                      {.color = fur, .ends = Ends::ClosedEnd, .sides = 10})
                     .fading(0.32f, 0.6f, belly);
    Shape head = skin(Axis::Ahead,
                      {{0.32f, 0, 0.9f, 0.13f, 0.13f, {"Neck", "Head", 0.5f}},
                       {0.48f, 0, 0.93f, 0.16f, 0.15f, {"Head"}},
                       {0.64f, 0, 0.9f, 0.115f, 0.105f},
                       {0.78f, 0, 0.86f, 0.06f, 0.058f},
                       {0.87f, 0, 0.85f, 0.03f, 0.03f}},
                      {.color = fur, .ends = Ends::Closed, .sides = 9})
                     .fading(0.8f, 0.92f, belly);
    head += ball({0, 0.862f, 0.88f}, {0.034f, 0.03f, 0.026f}, pink, 6, 3).heldBy({"Head"});
    // The teeth span x -0.026 to -0.002 and 0.004 to 0.028, which leaves a gap of 6 mm. They are
    // not mirrored, since the two differ in colour.
    for (const float x : {-0.014f, 0.016f})
        head += box({x - 0.012f, 0.745f, 0.8f}, {x + 0.012f, 0.83f, 0.82f}, x > 0 ? hex(0x9AA6B4) : hex(0xF6EED8))
                    .heldBy({"Head"}); // iron tooth
    for (const float side : {-1.0f, 1.0f}) {
        // The rings go ahead from z 0.4 to 0.43 and then back to 0.4 with a smaller radius, which
        // makes a hollow cup with a rim.
        head += skin(Axis::Ahead,
                     {{0.4f, side * 0.16f, 1.08f, 0.1f, 0.1f, {"Head"}, pink},
                      {0.43f, side * 0.165f, 1.085f, 0.11f, 0.11f},
                      {0.4f, side * 0.16f, 1.08f, 0.03f, 0.03f}},
                     {.color = fur, .ends = Ends::ClosedEnd, .sides = 8});
        // A pink disc lies 2 to 4 mm ahead of the rim and forms the inside of the ear. Move it
        // along with the cup, or it will sink in or float.
        head += skin(
            Axis::Ahead,
            {{0.432f, side * 0.165f, 1.085f, 0.085f, 0.085f, {"Head"}}, {0.434f, side * 0.165f, 1.085f, 0.02f, 0.02f}},
            {.color = pink, .ends = Ends::ClosedEnd, .sides = 8});
        for (int i = 0; i < 2; ++i)
            head += strip({{{side * 0.04f, 0.85f, 0.82f}, 0.008f},
                           {{side * 0.2f, 0.88f - 0.06f * static_cast<float>(i), 0.8f}, 0}},
                          {0, 1, 0}, hex(0xF0E6E0))
                        .sheet()
                        .heldBy({"Head"});
    }
    head += eye({0.098f, 0.955f, 0.655f}, 0.026f, hex(0xD8362C));
    // The leading colons are needed: the new variable already hides the function of the same name
    // within its own initializer.
    const Shape crown = ::crown({0, 1.05f, 0.46f}, 0.095f, gold, wine).heldBy({"Head"});
    // Follows the rings of the trunk about 2 to 3 cm further out, for example 0.315 against 0.29
    // at z -0.28, and changes joints at similar places so that the fur does not poke through when
    // the spine bends.
    Shape cloak = skin(Axis::Ahead,
                       {{-0.62f, 0, 0.56f, 0.27f, 0.3f, {"Bip01"}, hex(0xF0E6D4)},
                        {-0.56f, 0, 0.57f, 0.3f, 0.33f},
                        {-0.28f, 0, 0.61f, 0.315f, 0.35f},
                        {0, 0, 0.67f, 0.305f, 0.36f, {"Bip01", "Chest", 0.5f}},
                        {0.24f, 0, 0.74f, 0.24f, 0.29f, {"Chest"}, hex(0xF0E6D4)},
                        {0.34f, 0, 0.8f, 0.215f, 0.25f, {"Neck"}}},
                       {.color = wine, .sides = 12});
    // Opens the closed hull underneath by dropping triangles whose mean height is below 0.6.
    // Comparing the sum with 3 * 0.6 saves a division. Corners at 0.5, 0.6 and 0.75 add up to
    // 1.85, so that triangle stays although one corner is lower.
    std::erase_if(cloak.triangles,
                  [](const Triangle& t) { return t.points[0].at.y + t.points[1].at.y + t.points[2].at.y < 3 * 0.6f; });
    body += head + tube({{{0, 0.5f, -0.5f}, 0.1f},
                         {{0.06f, 0.3f, -0.72f}, 0.075f},
                         {{-0.04f, 0.12f, -0.98f}, 0.055f},
                         {{0.1f, 0.08f, -1.24f}, 0.035f},
                         {{0, 0.12f, -1.42f}, 0.004f}},
                        pink, 6)
                       .heldBy({"Tail"});
    body += legs(stance, 0.12f, 0.045f, fur, pink, 0.12f);
    ModelData model = animal("RatKing", stance, body + crown + cloak.sheet());
    // Gets the body without crown and cloak. The colours are those of the skin, both teeth, the
    // whiskers, the eyes and the glint.
    addRatBosses(model, {body, {pink, hex(0x9AA6B4), hex(0xF6EED8), hex(0xF0E6E0), hex(0xD8362C), hex(0xFFFFFF)}},
                 cloak.sheet());
    return model;
}

// Laid out at its final height. Saddle, cloth and rider joint are placed to fit each other, and
// the white variant recognises parts by their colour, so a change to shape or paint here can reach
// further down.
ModelData makeHorse()
{
    const Stance stance{1.2f, 0.46f, -0.5f, 0.15f, {0, 1.26f, 0.52f}, {0, 1.76f, 0.82f}, {0, 1.28f, -0.72f}};
    const Color coat = hex(0x9A5A38), dark = hex(0x33231F), red = hex(0xB8342C), gold = hex(0xE2B04A),
                white = hex(0xF1E8DA);
    Shape body = skin(Axis::Ahead,
                      {{-0.78f, 0, 1.16f, 0, 0, {"Bip01"}},
                       {-0.73f, 0, 1.14f, 0.165f, 0.19f},
                       {-0.5f, 0, 1.12f, 0.24f, 0.28f},
                       {-0.1f, 0, 1.08f, 0.235f, 0.27f, {"Bip01", "Chest", 0.5f}},
                       {0.3f, 0, 1.09f, 0.235f, 0.3f, {"Chest"}},
                       {0.55f, 0, 1.16f, 0.185f, 0.25f},
                       {0.66f, 0, 1.2f, 0.08f, 0.12f}},
                      {.color = coat, .ends = Ends::ClosedEnd, .sides = 10});
    // The tube is narrowed afterwards to 0.72 of its width, so a neck of 0.5 becomes 0.36 wide but
    // stays as deep. Scaling x works because the neck is centred on x = 0.
    body += tube({{{0, 1.14f, 0.34f}, 0.5f, {"Chest"}},
                  {{0, 1.34f, 0.53f}, 0.43f, {"Neck", "Chest", 0.4f}},
                  {{0, 1.58f, 0.68f}, 0.31f, {"Neck"}},
                  {{0, 1.77f, 0.8f}, 0.23f, {"Head", "Neck", 0.4f}},
                  {{0, 1.83f, 0.84f}, 0.1f, {"Head"}}},
                 coat, 8)
                .changed([](Point& p) { p.at.x *= 0.72f; });
    Shape head = tube({{{0, 1.83f, 0.76f}, 0.14f},
                       {{0, 1.8f, 0.86f}, 0.2f},
                       {{0, 1.7f, 1.0f}, 0.15f},
                       {{0, 1.6f, 1.13f}, 0.115f},
                       {{0, 1.55f, 1.2f}, 0.1f}},
                      coat, 8)
                     .changed([](Point& p) { p.at.x *= 0.78f; })
                     .heldBy({"Head"});
    // Darkens the muzzle, fully below 1.52. It runs before the white stripe, eyes and ears are
    // added, so those keep their colours.
    head = head.fading(1.52f, 1.62f, dark);
    head += strip({{{0, 1.84f, 0.955f}, 0.02f}, {{0, 1.77f, 1.015f}, 0.05f}, {{0, 1.67f, 1.125f}, 0.02f}}, {-1, 0, 0},
                  white)
                .reversed()
                .sheet()
                .heldBy({"Head"});
    head += eye({0.074f, 1.79f, 0.93f}, 0.022f, hex(0x1E1210)) +
            ear({0.045f, 1.88f, 0.79f}, {0.055f, 2.01f, 0.8f}, 0.055f, coat, dark);
    // With 4 points and 11 tufts, tufts 0 to 3 fall on the first segment and follow Head, while
    // tufts 4 to 10 follow Neck.
    body += crest({{{0, 1.9f, 0.83f}, 0.08f, {"Head"}},
                   {{0, 1.72f, 0.6f}, 0.09f, {"Neck"}},
                   {{0, 1.52f, 0.4f}, 0.09f, {"Neck"}},
                   {{0, 1.38f, 0.26f}, 0.06f, {"Chest"}}},
                  0.13f, 11, dark);
    body += head + tube({{{0, 1.3f, -0.72f}, 0.08f},
                         {{0, 1.26f, -0.86f}, 0.13f},
                         {{0, 0.95f, -0.98f}, 0.17f},
                         {{0, 0.6f, -0.98f}, 0.1f},
                         {{0, 0.45f, -0.96f}, 0.004f}},
                        dark, 7)
                       .heldBy({"Tail"});
    // Saddle, saddle cloth and bridle.
    Shape cloth = skin(Axis::Ahead,
                       {{-0.36f, 0, 1.1f, 0.252f, 0.292f, {"Bip01"}, gold},
                        {-0.32f, 0, 1.1f, 0.254f, 0.292f},
                        {0.14f, 0, 1.09f, 0.252f, 0.302f, {"Chest"}, gold},
                        {0.18f, 0, 1.09f, 0.25f, 0.304f}},
                       {.color = red, .sides = 12});
    // Removes the part under the belly, as with the cloak. The hull reaches from about 0.81 to
    // 1.39, so the cut at 1.0 leaves flaps on both flanks.
    std::erase_if(cloth.triangles,
                  [](const Triangle& t) { return t.points[0].at.y + t.points[1].at.y + t.points[2].at.y < 3 * 1.0f; });
    body += cloth.sheet();
    // The top edge runs at 1.49, 1.425, 1.405 and 1.49 from back to front, which forms a seat
    // between two raised ends.
    body += skin(Axis::Ahead,
                 {{-0.3f, 0, 1.42f, 0.13f, 0.07f, {"Bip01"}},
                  {-0.24f, 0, 1.37f, 0.17f, 0.055f},
                  {-0.02f, 0, 1.36f, 0.14f, 0.045f},
                  {0.07f, 0, 1.42f, 0.07f, 0.07f}},
                 {.color = hex(0x6A3A2A), .ends = Ends::Closed, .sides = 8});
    const Color bridle = hex(0x5A2A24);
    // The first element names the tuple type, which lets the second be plain braces. Each band is
    // built around the origin, tilted there and only then moved to its place, so that the tilt
    // does not depend on where it ends up.
    for (const auto& [y, z, width] : {std::tuple(1.625f, 1.095f, 0.06f), {1.765f, 0.915f, 0.088f}})
        body += skin(Axis::Up, {{-0.012f, 0, 0, width, width * 1.3f, {"Head"}}, {0.012f, 0, 0, width, width * 1.3f}},
                     {.color = bridle, .sides = 8})
                    .turned({42, 0, 0})
                    .moved({0, y, z});
    // Sits at 1.43, just above the lowest part of the seat at 1.405. It hangs on Bip01 like the
    // saddle, so both move together.
    const Joint rider{"Dummy_Ride", "Bip01", {0, 1.43f, -0.12f}, {}};
    const Shape horse = body + legs(stance, 0.13f, 0.042f, coat, dark, 0.1f);
    ModelData model = animal("Horse", stance, horse, {rider});
    // Variant: a white horse with a blue cloth.
    model.add("SnowHorse", horse.changed([&](Point& point) {
        Color& color = point.color;
        // Reads from the red channel how far a colour has gone from coat to dark: 0 for the coat
        // itself, 1 for the dark of mane and hooves, and values between for the faded muzzle.
        const float darker = (coat.r - color.r) / (coat.r - dark.r);
        // The colour expected at that fraction if the point really belongs to the blend of coat
        // and dark.
        const Color between = lerp(coat, dark, darker);
        // Green and blue confirm the guess made from red, with a small tolerance for rounding.
        // Matching points keep their fraction on the new scale from white to grey, so the fade
        // survives. The cloth fails this test and is found by exact comparison, which works only
        // while its red is not faded.
        if (std::abs(between.g - color.g) + std::abs(between.b - color.b) < 0.04f)
            color = lerp(hex(0xF2F3F6), hex(0x9AA6BC), darker);
        else if (color == red)
            color = hex(0x3C64A4);
    }));
    return model;
}
