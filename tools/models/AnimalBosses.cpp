/*
 * Builds the bosses of the boar, wolf and rat families from the ordinary animal of each. Its fur
 * is dyed relative to its usual colour, while its fixed parts keep theirs. Ornaments are built in
 * the animal's own coordinates, with x to the side, y up and z ahead, and are tied with heldBy to
 * the bones that carry them. Everything then goes through add, which shades the ornaments and
 * passes the boss on under its name. A change to an animal's body or base colour therefore has to
 * be followed by the positions and the `main` colours here.
 */
#include "models/BossGear.h"
#include "models/Things.h"

// Bosses among the animals: the animal in other colours, with ornaments.

namespace
{
constexpr Color gold = hex(0xF0BC4A), ivory = hex(0xF4EAD2), ice = hex(0xBFEAFF), red = hex(0xD8342A),
                iron = hex(0x4C4C58), wood = hex(0x6A4632), paper = hex(0xF6E08A), black = hex(0x241E26),
                stone = hex(0x8A8E94);

/// Changes the colour of fur from `main` to `dye`, and keeps the shades of darker and lighter parts.
Shape recolored(const Shape& fur, Color main, Color dye)
{
    const auto light = [](Color color) { return 0.3f * color.r + 0.59f * color.g + 0.11f * color.b; };
    return fur.changed([&](Point& point) {
        const float share = light(point.color) / light(main);
        point.color = share < 1 ? dye * Color{share, share, share, 1}
                                : lerp(dye, hex(0xFFFFFF), std::min((share - 1) * 0.5f, 0.8f));
    });
}

// Ornaments come in unshaded, because each is shaded here. Only the dyeable part of the animal
// changes its colour.
void add(ModelData& model, const std::string& name, const Piece& animal, Color main, Color dye,
         const std::vector<Shape>& ornaments)
{
    std::vector<Shape> shades;
    for (const Shape& ornament : ornaments) shades.push_back(shaded(ornament));
    addBoss(model, name, {recolored(animal.dyeable, main, dye), animal.fixed}, shades);
}

/// Creates a double row of spikes along a line on the back, from front to back. The longest are in the first half.
Shape spikes(const std::vector<Step>& line, float high, int count, Color color)
{
    Shape made;
    for (int i = 0; i < count; ++i) {
        // The half step keeps share between 0 and 1, so line[from + 1] exists, provided the line
        // has at least two steps. With 11 spikes on 4 steps, the last gets share 0.95 and along
        // 2.86: it stands 0.86 of the way from step 2 to step 3.
        const float share = (static_cast<float>(i) + 0.5f) / static_cast<float>(count),
                    along = share * static_cast<float>(line.size() - 1);
        const auto from = static_cast<size_t>(along);
        const float rest = along - static_cast<float>(from);
        const Vec3 at = lerp(line[from].at, line[from + 1].at, rest);
        // Full height comes at share 0.3, where the sine is 1. From 0.8 on the sum is capped at 1,
        // the sine is about 0 and 45 percent remains. At the very front it is about 77 percent.
        const float up = high * (0.45f + 0.55f * std::sin(3.1416f * std::min(share + 0.2f, 1.0f))),
                    side = (i % 2 ? 1.0f : -1.0f) * lerp(line[from].width, line[from + 1].width, rest) * 0.3f;
        // The root is sunk 0.03 into the back, so no gap shows. The tip stands 2.2 times as far
        // from the middle and leans back by half its height. The sign of `side` alternates, which
        // makes the double row. The whole spike follows the hold of the step in front of it.
        made += spike(at + Vec3(side, -0.03f, 0), at + Vec3(side * 2.2f, up, -0.5f * up), high * 0.4f, color)
                    .heldBy(line[from].hold);
    }
    return made;
}

/// Creates a stone or a snowball at each of these places.
Shape lumps(const std::vector<std::pair<Vec3, float>>& places, Color color)
{
    Shape made;
    unsigned seed = 1;
    // Each lump has a seed of its own, counted from 2, so inserting one in a list changes the
    // seeds of those after it. Lumps ahead of z = 0.08 follow the chest, the others Bip01; of the
    // eight on Hail, the first three go with the chest.
    for (const auto& [at, size] : places)
        made += rock(at, size, color, ++seed).heldBy({at.z > 0.08f ? "Chest" : "Bip01"});
    return made;
}

// An open band 0.06 long, with its front ring slightly higher than the back one. A ring along
// Axis::Ahead is written as z, x, y and two radii; along Axis::Up the order is y, x, z.
Shape collar(Vec3 centre, float radius, Color color)
{
    return skin(Axis::Ahead,
                {{centre.z - 0.03f, centre.x, centre.y, radius, radius * 1.1f},
                 {centre.z + 0.03f, centre.x, centre.y + 0.015f, radius, radius * 1.1f}},
                {.color = color, .sides = 12})
        .sheet();
}
} // namespace

// `main` has to be the base colour of the boar's fur, since recolored measures all shades against
// it. `back` runs from neck to rump, the order that spikes needs to put its longest ones in front.
void addBoarBosses(ModelData& model, const Piece& fur)
{
    const Color main = hex(0x7A4E38);
    const std::vector<Step> back{{{0, 0.74f, 0.42f}, 0.1f, {"Neck"}},
                                 {{0, 0.8f, 0.22f}, 0.2f, {"Chest"}},
                                 {{0, 0.74f, -0.08f}, 0.2f, {"Bip01"}},
                                 {{0, 0.68f, -0.42f}, 0.12f, {"Bip01"}}};
    // The root stays in place while size stretches the curve and its thickness, so larger tusks
    // grow out of the same spot. At 2.1 the tip moves from the root by 0.21 sideways, 0.50 up and
    // 0.36 ahead. Only one tusk is built; the other is its mirror image.
    auto tusks = [](float size, Color color) {
        const Vec3 root(0.06f, 0.4f, 0.74f);
        Shape made = tube({{root, 0.05f * size},
                           {root + Vec3(0.09f, 0.0f, 0.1f) * size, 0.05f * size},
                           {root + Vec3(0.13f, 0.1f, 0.17f) * size, 0.036f * size},
                           {root + Vec3(0.1f, 0.24f, 0.17f) * size, 0.004f}},
                          color, 6);
        return made.withMirrored().heldBy({"Head"});
    };

    // Broken pickets of a fence
    Shape fence = bar({-0.3f, 0.78f, 0.16f}, {0.3f, 0.9f, 0.12f}, 0.05f, 0.03f, wood) +
                  bar({-0.32f, 0.66f, -0.2f}, {0.28f, 0.84f, -0.16f}, 0.05f, 0.03f, wood);
    // Each picket is made around the origin, leaned there and only then moved to its rail. Turning
    // it after the move would swing it around the origin of the animal. The first three belong to
    // the front rail, the last two to the rear one.
    for (const auto& [x, z, lean] : {std::tuple(-0.2f, 0.14f, -16.0f),
                                     {0.03f, 0.12f, 6.0f},
                                     {0.2f, 0.1f, 20.0f},
                                     {-0.12f, -0.18f, 14.0f},
                                     {0.13f, -0.2f, -12.0f}})
        fence += (box({-0.035f, -0.16f, -0.012f}, {0.035f, 0.26f, 0.012f}, hex(0xB08A5C)) +
                  spike({0, 0.25f, 0}, {0, 0.34f, 0}, 0.07f, hex(0xB08A5C)))
                     .turned({0, 0, lean})
                     .moved({x, 0.84f, z});
    add(model, "OldTusker", fur, main, hex(0x6E6C76), {tusks(2.1f, ivory), fence.heldBy({"Chest", "Bip01", 0.5f})});

    add(model, "BoarKing", fur, main, hex(0x9A2A20),
        {tusks(1.5f, gold), spikes(back, 0.26f, 11, gold),
         crown({0, 0.66f, 0.53f}, 0.12f, gold, red).heldBy({"Head"})});

    // Densely set green spikes serve as grass.
    Shape meadow = spikes(back, 0.2f, 16, hex(0x7CBC3C));
    // Multiplying x by 1.2 leans the stems outwards on either side, as it keeps the sign. The cap
    // uses the same x, so it sits on the end of its stem.
    for (const auto& [x, y, z] :
         {std::tuple(0.12f, 0.76f, 0.1f), {-0.14f, 0.72f, -0.05f}, {0.1f, 0.7f, -0.26f}}) // mushrooms
        meadow += (tube({{{x, y, z}, 0.05f}, {{x * 1.2f, y + 0.13f, z}, 0.04f}}, ivory, 6) +
                   ball({x * 1.2f, y + 0.14f, z}, {0.09f, 0.05f, 0.09f}, red, 8, 4))
                      .heldBy({"Bip01", "Chest", 0.5f});
    add(model, "MotherMudback", fur, main, hex(0x5E5A34),
        {tusks(1, ivory), meadow,
         lumps({{{0.16f, 0.66f, 0.2f}, 0.13f},
                {{-0.17f, 0.66f, 0.12f}, 0.14f},
                {{0.15f, 0.6f, -0.2f}, 0.14f},
                {{-0.14f, 0.6f, -0.3f}, 0.13f}},
               hex(0x6A4A2C))});

    Shape beard;
    // Seven locks from x = -0.12 to 0.12. Every second one lies 0.012 further back, so neighbours
    // do not share a plane. The tips rise by 0.3 of their distance from the middle, from 0.13
    // there to 0.166 outside, so the beard ends in a point.
    for (int i = 0; i < 7; ++i) {
        const float x = 0.04f * static_cast<float>(i - 3);
        beard += lock({{{x, 0.42f, 0.68f - 0.012f * static_cast<float>(i % 2)}, 0.07f},
                       {{x * 1.3f, 0.3f, 0.7f}, 0.08f},
                       {{x, 0.13f + 0.3f * std::abs(x), 0.69f}, 0}},
                      {0, 0, 1}, hex(0xF2EEE6))
                     .sheet();
    }
    Shape tree = tube({{{0, 0.74f, -0.05f}, 0.07f}, {{0.03f, 1.0f, -0.07f}, 0.05f}}, wood, 6);
    // Three cones, each 0.22 high and narrower than the one below. Each starts under the tip of
    // the previous one, at 1.06 below 1.14 and at 1.19 below 1.28, so the trunk does not show
    // between them.
    for (const auto& [y, wide] : {std::pair(0.92f, 0.23f), {1.06f, 0.18f}, {1.19f, 0.12f}}) // a young pine
        tree += skin(Axis::Up, {{y, 0.03f, -0.07f, wide, wide}, {y + 0.22f, 0.03f, -0.07f, 0, 0}},
                     {.color = hex(0x3E7A4C), .ends = Ends::ClosedStart, .sides = 8})
                    .rounded(10);
    add(model, "GrandfatherBoar", fur, main, hex(0xAEA296),
        {tusks(1.8f, ivory), beard.heldBy({"Head"}), tree.heldBy({"Bip01", "Chest", 0.5f})});
}

// As with the boar, `main` is the reference for all shades of the fur, and `back` goes from front
// to rear for spikes.
void addWolfBosses(ModelData& model, const Piece& fur)
{
    const Color main = hex(0x75809C);
    const std::vector<Step> back{{{0, 0.9f, 0.44f}, 0.16f, {"Neck"}},
                                 {{0, 0.79f, 0.2f}, 0.2f, {"Chest"}},
                                 {{0, 0.72f, -0.06f}, 0.16f, {"Bip01"}},
                                 {{0, 0.71f, -0.34f}, 0.1f, {"Bip01"}}};
    // Icicles hang straight down from their places, every second one at 70 percent of the length.
    // One hold serves the whole group, so the places should belong to the same part of the body.
    auto hanging = [](const std::vector<Vec3>& places, float length, const Hold& hold) {
        Shape made;
        for (size_t i = 0; i < places.size(); ++i)
            made += spike(places[i], places[i] + Vec3(0, -length * (i % 2 ? 0.7f : 1.0f), 0), length * 0.24f, ice);
        return made.heldBy(hold);
    };

    add(model, "PaleWolf", fur, main, hex(0xF4ECE8), {spikes(back, 0.34f, 12, red)});
    add(model, "OldFrostfur", fur, main, hex(0xA4C4E4),
        {spikes(back, 0.4f, 14, ice),
         hanging({{0, 0.78f, 0.84f}, {0.05f, 0.79f, 0.76f}, {-0.05f, 0.79f, 0.76f}, {0, 0.78f, 0.7f}}, 0.3f, {"Head"}),
         (spike({0.15f, 0.72f, 0.3f}, {0.42f, 0.98f, 0.22f}, 0.13f, ice) +
          spike({0.14f, 0.64f, 0.2f}, {0.44f, 0.74f, 0.08f}, 0.11f, ice))
             .withMirrored()
             .heldBy({"Chest"})});
    add(model, "YoungFrostfur", fur, main, hex(0x74A4D8), {spikes(back, 0.2f, 8, hex(0xF4FCFF))});

    Shape fangs =
        spike({0.036f, 0.8f, 0.83f}, {0.062f, 0.44f, 0.88f}, 0.07f, hex(0xFFFBEC)).withMirrored().heldBy({"Head"});
    // The angle runs from -1.44 to 1.44, almost a half circle around the throat. The middle tooth,
    // at angle 0, hangs lowest and furthest ahead, at y = 0.61 and z = 0.5. The teeth are held by
    // the neck one by one, since the fangs in the same shape already belong to the head.
    for (int i = 0; i < 9; ++i) { // necklace
        const float angle = (static_cast<float>(i) - 4) * 0.36f;
        const Vec3 at(std::sin(angle) * 0.17f, 0.74f - 0.13f * std::cos(angle), 0.44f + 0.06f * std::cos(angle));
        fangs += spike(at, at + Vec3(std::sin(angle) * 0.05f, -0.14f, 0.04f), 0.05f, hex(0xFFFBEC)).heldBy({"Neck"});
    }
    add(model, "WhiteFang", fur, main, hex(0xE8DCC4),
        {fangs, collar({0, 0.72f, 0.42f}, 0.185f, hex(0x8A2A24)).heldBy({"Neck"})});

    // The moon is built at the origin and turned there, first in its own plane and then a little
    // sideways. Moving comes last, so the turns do not carry it away from its place above the
    // back.
    add(model, "BrokenMoon", fur, main, hex(0x3A3058),
        {spikes(back, 0.16f, 8, hex(0xA070E0)), crescent({0, 0, 0}, 0.34f, hex(0xFFF2B8), true)
                                                    .turned({0, 0, 66})
                                                    .turned({0, 12, 0})
                                                    .moved({0, 1.22f, -0.02f})
                                                    .heldBy({"Chest", "Bip01", 0.5f})});
    add(model, "Hail", fur, main, hex(0x7C868E),
        {lumps({{{0, 0.86f, 0.3f}, 0.14f},
                {{0.13f, 0.8f, 0.2f}, 0.11f},
                {{-0.13f, 0.79f, 0.16f}, 0.12f},
                {{0.02f, 0.82f, 0.06f}, 0.13f},
                {{0.1f, 0.74f, -0.08f}, 0.1f},
                {{-0.09f, 0.74f, -0.14f}, 0.11f},
                {{0.02f, 0.74f, -0.28f}, 0.12f},
                {{0.09f, 0.69f, -0.4f}, 0.08f}},
               hex(0xF2FAFF))});
    add(model, "Icicle", fur, main, hex(0x8ADCE0),
        {spike({0, 0.94f, 0.62f}, {0, 1.42f, 0.92f}, 0.09f, ice).heldBy({"Head"}), hanging({{0, 0.42f, 0.12f},
                                                                                            {0.08f, 0.44f, 0.04f},
                                                                                            {-0.08f, 0.44f, 0.02f},
                                                                                            {0, 0.45f, -0.1f},
                                                                                            {0.06f, 0.46f, -0.2f}},
                                                                                           0.26f, {"Bip01"})});

    // The pet: a cub with a large head, and a bell at its collar.
    const auto young = [](const Shape& shape) {
        return shape.changed([](Point& point) {
            const Vec3 neck(0, 0.84f, 0.54f);
            if (point.weights.contains("Head"))
                point.at = neck + (point.at - neck) * (1 + 0.4f * point.weights.at("Head"));
        });
    };
    // Works on a copy, as `fur` belongs to the caller. Both parts need the same change, or the
    // fixed parts would no longer fit the larger head.
    Piece cub = fur;
    cub.fixed = young(fur.fixed);
    cub.dyeable = young(fur.dyeable);
    add(model, "MistCub", cub, main, hex(0xA4B4D4),
        {(collar({0, 0.7f, 0.42f}, 0.19f, red) + ball({0, 0.5f, 0.47f}, {0.06f, 0.06f, 0.06f}, gold, 8, 5))
             .heldBy({"Neck"})});
}

// The cloak arrives separately from the fur, and only bosses that call robe wear it. `wine` has to
// be the cloak's own base colour, as `main` is for the fur, because both serve as the reference in
// recolored.
void addRatBosses(ModelData& model, const Piece& fur, const Shape& cloak)
{
    const Color main = hex(0x6C5F6A), wine = hex(0x9E2F38);
    const std::vector<Step> back{{{0, 1.0f, 0.3f}, 0.16f, {"Neck"}},
                                 {{0, 1.0f, 0.1f}, 0.3f, {"Chest"}},
                                 {{0, 0.96f, -0.1f}, 0.34f, {"Bip01"}},
                                 {{0, 0.84f, -0.42f}, 0.2f, {"Bip01"}}};
    auto robe = [&](Color color) { return recolored(cloak, wine, color); };
    // Size changes only the radius. The centre stays on the head, so a large crown sits at the
    // same height as a small one.
    auto headgear = [](float size, Color color, Color gems) {
        return crown({0, 1.05f, 0.46f}, 0.1f * size, color, gems).heldBy({"Head"});
    };
    const Hold middle{"Chest", "Bip01", 0.5f};

    Shape ribs; // of a dead rat
    // Five pairs from z = 0.2 back to -0.32. The sine varies their width: 0.27 in front, about
    // 0.315 at the third pair and 0.23 at the last. Each rib starts at x = 0, so it meets its
    // mirror image on the spine.
    for (int i = 0; i < 5; ++i) {
        const float z = 0.2f - 0.13f * static_cast<float>(i), wide = 0.27f + 0.05f * std::sin(static_cast<float>(i));
        ribs += tube({{{0, 0.99f, z}, 0.05f},
                      {{wide * 0.8f, 0.9f, z - 0.02f}, 0.045f},
                      {{wide * 1.12f, 0.66f, z - 0.03f}, 0.045f},
                      {{wide * 0.9f, 0.44f, z}, 0.02f}},
                     ivory, 5)
                    .withMirrored();
    }
    const Shape glow = ball({0.108f, 0.955f, 0.665f}, {0.03f, 0.045f, 0.045f}, hex(0x8CFF9A), 7, 4)
                           .shining()
                           .withMirrored()
                           .heldBy({"Head"});
    add(model, "DeadIrontooth", fur, main, hex(0x8CB49A),
        {ribs.heldBy(middle), glow, headgear(1, hex(0x6A7A5C), hex(0x8CFF9A))});

    Shape crystals;
    // The tips lie 1.9 times as far from the middle as the roots, so the crystals spread like a
    // fan. The one at x = 0.16 with height 0.36 ends at x = 0.304 and y = 1.31; the one at x = 0
    // does not lean sideways.
    for (const auto& [x, z, high] : {std::tuple(0.0f, 0.12f, 0.5f),
                                     {0.16f, 0.0f, 0.36f},
                                     {-0.16f, 0.04f, 0.4f},
                                     {0.05f, -0.18f, 0.42f},
                                     {-0.12f, -0.28f, 0.3f},
                                     {0.16f, -0.32f, 0.26f}})
        crystals += spike({x, 0.88f, z}, {x * 1.9f, 0.95f + high, z - 0.1f}, 0.13f, hex(0x4CE0F0));
    add(model, "KingOfTheDeep", fur, main, hex(0x3C4E86),
        {robe(hex(0x1E6A8C)), crystals.shining().heldBy(middle), headgear(1.7f, gold, hex(0x4CE0F0))});

    const Color bronze = hex(0xD88A34);
    Shape jaw = skin(Axis::Ahead,
                     {{0.5f, 0, 0.8f, 0.15f, 0.08f}, {0.7f, 0, 0.76f, 0.12f, 0.07f}, {0.9f, 0, 0.75f, 0.075f, 0.05f}},
                     {.color = bronze, .ends = Ends::Closed, .sides = 8});
    // The teeth stand on the right side only and are mirrored one by one. Their distance from the
    // middle grows towards the back, as the jaw widens from 0.075 to 0.15.
    for (const auto& [x, z] : {std::pair(0.05f, 0.88f), {0.09f, 0.78f}, {0.12f, 0.68f}})
        jaw += spike({x, 0.78f, z}, {x * 1.15f, 0.93f, z + 0.02f}, 0.05f, gold).withMirrored();
    add(model, "Bronzejaw", fur, main, hex(0x8A5A3A), {jaw.heldBy({"Head"}), spikes(back, 0.2f, 12, bronze)});

    // A candle snuffer as a hat, and stolen lamps.
    Shape lamps = bar({-0.62f, 1.24f, 0}, {0.62f, 1.24f, 0}, 0.04f, 0.04f, wood) +
                  tube({{{0, 0.9f, 0}, 0.05f}, {{0, 1.26f, 0}, 0.05f}}, wood, 5);
    // The lanterns hang just inside the ends of the pole, which reaches 0.62 to each side, and a
    // little below it.
    for (const float x : {-0.58f, 0.58f}) lamps += lantern({x, 1.22f, 0}, 0.45f, hex(0xFFB040));
    add(model, "LampSnuffer", fur, main, hex(0x38343E),
        {lamps.heldBy(middle),
         (skin(Axis::Up,
               {{1.02f, 0, 0.46f, 0.19f, 0.19f}, {1.06f, 0, 0.46f, 0.18f, 0.18f}, {1.5f, 0, 0.42f, 0.03f, 0.03f}},
               {.color = hex(0xC8D0DA), .ends = Ends::Closed, .sides = 10}) +
          ball({0, 1.52f, 0.42f}, {0.05f, 0.05f, 0.05f}, gold, 7, 4))
             .heldBy({"Head"})});

    Shape slips;
    // The remainder of i chooses the side, and the whole-number division i / 2 gives each pair the
    // same z: 0.26, 0.09, -0.08 and -0.25. The remainder by 3 varies how far down the slips reach,
    // so they look torn.
    for (int i = 0; i < 8; ++i) { // torn paper seals
        const float side = i % 2 ? 1.0f : -1.0f, z = 0.26f - 0.17f * static_cast<float>(i / 2);
        slips += strip({{{side * 0.2f, 0.98f, z}, 0.12f},
                        {{side * 0.36f, 0.78f, z}, 0.12f},
                        {{side * 0.42f, 0.5f + 0.05f * static_cast<float>(i % 3), z}, 0.11f}},
                       {0, 0, 1}, paper)
                     .sheet();
        // The red stripe lies about 0.02 further out than the paper at the same height. On the
        // same surface the two would flicker through each other.
        slips += strip({{{side * 0.3f, 0.88f, z}, 0.05f},
                        {{side * 0.375f, 0.78f, z}, 0.05f},
                        {{side * 0.41f, 0.62f, z}, 0.05f}},
                       {0, 0, 1}, red)
                     .sheet();
    }
    for (const float side : {-1.0f, 1.0f}) { // a seal in two halves
        // The paper disc is narrower but thicker than the red one, 0.05 against 0.04 to each side,
        // so it stands out on both faces.
        Shape half = skin(Axis::Ahead, {{-0.04f, 0, 0, 0.3f, 0.3f}, {0.04f, 0, 0, 0.3f, 0.3f}},
                          {.color = red, .ends = Ends::Closed, .sides = 16}) +
                     skin(Axis::Ahead, {{-0.05f, 0, 0, 0.2f, 0.2f}, {0.05f, 0, 0, 0.2f, 0.2f}},
                          {.color = paper, .ends = Ends::Closed, .sides = 16});
        // Cuts the disc by pressing all points of the other half onto the plane x = 0. For side =
        // -1, x = 0.3 becomes 0 and x = -0.3 stays. The points are kept, so the cut is closed by a
        // flat face.
        half = half.changed([&](Point& point) { point.at.x = side * std::max(point.at.x * side, 0.0f); });
        // The halves tilt away from each other by 14 degrees and move 0.07 apart. The tilt comes
        // first, while the cut still lies on the axis.
        slips += half.turned({0, 0, side * -14}).moved({side * 0.07f, 1.3f, -0.08f});
    }
    add(model, "SealBreaker", fur, main, hex(0xE4DED8), {slips.heldBy(middle), pennants(2, red, {0, 0.85f, -0.1f})});

    // The beam rises from 1.5 on the left to 1.6 on the right, so the balance is tilted.
    Shape balance = tube({{{0, 0.9f, -0.05f}, 0.06f}, {{0, 1.62f, -0.05f}, 0.045f}}, gold, 6) +
                    bar({-0.6f, 1.5f, -0.05f}, {0.6f, 1.6f, -0.05f}, 0.04f, 0.04f, gold);
    for (const float side : {-1.0f, 1.0f}) {
        // Repeats the slope of the beam, 1.5 on one side and 1.6 on the other, so that the cords
        // start on it. Each pan hangs 0.42 below its own end and therefore tilts with the beam. A
        // change to the beam has to be made here too.
        const Vec3 end(side * 0.58f, 1.55f + side * 0.05f, -0.05f), pan = end + Vec3(0, -0.42f, 0);
        // The cords end 0.16 from the middle of the pan, inside its rim of 0.19.
        for (const float x : {-0.16f, 0.16f}) balance += bar(end, pan + Vec3(x, 0, 0), 0.012f, 0.012f, iron);
        balance += skin(Axis::Up, {{pan.y - 0.06f, pan.x, pan.z, 0.07f, 0.07f}, {pan.y, pan.x, pan.z, 0.19f, 0.19f}},
                        {.color = gold, .ends = Ends::Closed, .sides = 10});
        balance += ball(pan + Vec3(0, 0.09f, 0), {0.1f, 0.11f, 0.1f}, side > 0 ? hex(0x9CF0FF) : hex(0xD8A0FF), 8, 5)
                       .shining();
    }
    add(model, "WeigherOfSouls", fur, main, hex(0x7C5CA8), {robe(hex(0x3A2C5C)), balance.heldBy(middle)});

    // The last stone is the largest and lies low, at y = 0.4, where it forms the belly. The others
    // cover the shoulders and the back.
    add(model, "Stonebelly", fur, main, hex(0x9A928A),
        {lumps({{{0, 1.0f, 0.12f}, 0.2f},
                {{0.24f, 0.88f, 0.04f}, 0.18f},
                {{-0.24f, 0.86f, 0.0f}, 0.2f},
                {{0.08f, 0.96f, -0.14f}, 0.2f},
                {{0.28f, 0.72f, -0.16f}, 0.17f},
                {{-0.28f, 0.66f, -0.2f}, 0.18f},
                {{-0.08f, 0.86f, -0.32f}, 0.18f},
                {{0, 0.4f, 0.05f}, 0.26f}},
               stone),
         headgear(1, ivory, stone)});

    // The posts lean inwards from 0.34 to 0.3 and end inside the crossbeam, which overhangs them.
    // The bell gets the same shift to z = -0.05 as the frame, so it hangs under the beam.
    const Shape belfry = bar({-0.34f, 0.85f, -0.05f}, {-0.3f, 1.7f, -0.05f}, 0.06f, 0.06f, wood) +
                         bar({0.34f, 0.85f, -0.05f}, {0.3f, 1.7f, -0.05f}, 0.06f, 0.06f, wood) +
                         bar({-0.42f, 1.68f, -0.05f}, {0.42f, 1.68f, -0.05f}, 0.07f, 0.07f, hex(0xA83A2C)) +
                         bell(1.66f, 0.46f, hex(0xC88A34), hex(0x8A5420)).moved({0, 0, -0.05f});
    add(model, "KeeperOfTheSecondBell", fur, main, hex(0x8A6A50), {robe(hex(0xE09A34)), belfry.heldBy(middle)});

    // Bends outwards first and then straight up, narrowing to almost nothing at the tip. The
    // mirror image is the other horn.
    const Shape horns =
        tube({{{0.1f, 1.03f, 0.46f}, 0.09f}, {{0.26f, 1.16f, 0.44f}, 0.075f}, {{0.27f, 1.4f, 0.52f}, 0.004f}}, black, 6)
            .withMirrored();
    add(model, "ChaossChampion", fur, main, hex(0x6A1E2A),
        {robe(hex(0x2A2028)), horns.heldBy({"Head"}), spikes(back, 0.2f, 10, black),
         pennants(4, red, {0, 0.85f, -0.1f}, 1.1f)});
    // The gems of the crown take the blue of the standard, so a change of that colour concerns
    // both.
    add(model, "EasternStandardBearer", fur, main, hex(0x5C8A70),
        {robe(hex(0x2C5CA0)), standard({0, 0.85f, -0.1f}, 1.5f, hex(0x2C6CC0), gold).heldBy(middle),
         headgear(1, gold, hex(0x2C6CC0))});
}
