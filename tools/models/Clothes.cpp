/*
 * Builds the clothes of people as shapes whose points are tied to named bones. `makeClothes` picks
 * a function by the kind of person and gives it a `Tailor`, which makes the single parts in sizes
 * for a man or a woman. The trunk usually comes first, because collars, straps and plates are laid
 * onto its surface; a sash needs the finished skirt in the same way. Parts for arms and legs are
 * made for the right side, joined and then mirrored. `makeMantle` uses the same parts for a
 * separate cape with shoulder guards, chosen by grade.
 */
#include "models/People.h"

namespace
{
constexpr Color white = hex(0xF3EADC), black = hex(0x322730), gold = hex(0xDDA640), leather = hex(0x7A4E33),
                darkLeather = hex(0x4B332B), steel = hex(0xA9B4C2), rope = hex(0xCBB083);

/// Factory for the clothes of a man or a woman. Parts for an arm or a leg are made for the right side; callers mirror them for
/// the left side.
struct Tailor
{
    // Has to stay above `skin`, whose default reads it: members are initialised in the order of
    // their declaration. That member also hides the function of the same name, which is why the
    // methods write `::skin` for the function.
    bool isWoman;
    Color skin = isWoman ? womanFlesh : flesh;

    float wide(float man, float woman) const { return isWoman ? woman : man; }

    /// Creates the torso, from the hips to the neck.
    Shape trunk(Color color, float loose = 0) const
    {
        // A ring along `Axis::Up` gives its height, its centre in x and z, its half width, its
        // half depth and the bones that hold it. `loose` widens each ring but the last, so even a
        // wide coat closes at the same neck of 0.056. A man's lowest ring grows from 0.122 to
        // 0.167 with the giant's 0.045.
        return ::skin(
            Axis::Up,
            {{0.95f, 0, 0, wide(0.122f, 0.122f) + loose, wide(0.096f, 0.096f) + loose, {"Bip01"}},
             {1.03f, 0, 0, wide(0.116f, 0.099f) + loose, wide(0.088f, 0.08f) + loose, {"Bip01", "Chest", 0.6f}},
             {1.19f, 0, wide(0.004f, 0.012f), wide(0.143f, 0.12f) + loose, wide(0.102f, 0.105f) + loose, {"Chest"}},
             {1.27f, 0, 0.002f, wide(0.146f, 0.124f) + loose, wide(0.094f, 0.09f) + loose},
             {1.325f, 0, -0.003f, wide(0.11f, 0.094f) + loose, 0.073f + loose},
             {1.355f, 0, -0.006f, 0.056f, 0.056f}},
            {.color = color, .sides = 10, .square = 0.15f});
    }
    /// Creates a sleeve. Upper half, lower half and cuff can have different colours.
    Shape sleeve(Color upper, Color lower, Color cuff, float cuffWidth = 0.064f, float low = 0.885f) const
    {
        // `k` makes a woman's sleeve thinner and `in` moves its shoulder towards the body, to fit
        // her narrower trunk.
        const float k = wide(1, 0.88f), in = wide(0, 0.014f);
        // The cuff starts 72% of the way from the elbow at 1.075 down to `low`. With the default
        // of 0.885 that is 1.075 - 0.72 * 0.19, about 0.938.
        const float middle = lerp(1.075f, low, 0.72f);
        // The sleeve ends where the cuff begins, already three quarters of the way to the cuff's
        // width, so a wide cuff flares from the elbow on. The lower colour starts at 1.07, just
        // under the elbow ring.
        Shape made = tube({{{0.08f, 1.312f, -0.003f}, 0.086f * k, {"Chest"}},
                           {{0.142f - in, 1.296f, 0}, 0.1f * k, {"Chest", "ArmR", 0.5f}},
                           {{0.174f - in, 1.225f, 0}, 0.094f * k, {"ArmR"}},
                           {{0.183f, 1.075f, 0}, 0.078f * k, {"ArmR", "ForearmR", 0.5f}},
                           {{0.186f, middle, 0.004f}, lerp(0.078f * k, cuffWidth, 0.75f), {"ForearmR"}}},
                          upper, 6, Ends::Open)
                         .coloredBelow(1.07f, lower);
        // The cuff is 0.004 wider than the sleeve at the height where they meet and so covers its
        // open end. The last ring goes back up by 0.01 and inwards to 0.04, which gives the hem a
        // visible thickness and narrows the opening around the hand.
        return made + tube({{{0.186f, middle, 0.004f}, lerp(0.078f * k, cuffWidth, 0.75f) + 0.004f, {"ForearmR"}},
                            {{0.188f, low, 0.006f}, cuffWidth + 0.004f},
                            {{0.188f, low + 0.01f, 0.006f}, 0.04f}},
                           cuff, 6, Ends::Open);
    }
    Shape hand(Color color) const
    {
        // The wrist reaches up to 0.9, while the cuffs used here end between 0.865 and 0.89, so
        // the open end of the hand stays hidden in the sleeve. Only the fingertips need a closed
        // end. The holds pass from `HandR` to `ForearmR`, which lets the wrist bend.
        Shape made = ::skin(Axis::Up,
                            {{0.75f, 0.186f, 0.03f, 0.011f, 0.02f, {"HandR"}},
                             {0.79f, 0.19f, 0.026f, 0.018f, 0.036f},
                             {0.832f, 0.19f, 0.014f, 0.018f, 0.032f},
                             {0.9f, 0.188f, 0.006f, 0.018f, 0.021f, {"ForearmR"}}},
                            {.color = color, .ends = Ends::ClosedStart, .sides = 6, .square = 0.2f})
                         .rounded(88);
        return made + tube({{{0.183f, 0.845f, 0.02f}, 0.02f},
                            {{0.176f, 0.815f, 0.05f}, 0.024f},
                            {{0.172f, 0.785f, 0.058f}, 0.012f}},
                           color, 5)
                          .heldBy({"HandR"});
    }
    Shape trousers(Color color, float loose = 0, float low = 0.34f) const
    {
        // `loose` counts fully around the knee and thigh, with 40% at the lower end and not at all
        // in the two top rings, so wide trousers still fit under the belt. By default the leg ends
        // at 0.34, inside a boot that reaches 0.38. The knee ring at 0.5 is shared by thigh and
        // shin.
        return ::skin(Axis::Up,
                      {{low, 0.085f, -0.002f, 0.045f + loose * 0.4f, 0.048f + loose * 0.4f, {"ShinR"}},
                       {0.42f, 0.085f, 0.002f, 0.054f + loose, 0.058f + loose},
                       {0.5f, 0.084f, 0.006f, 0.06f + loose, 0.065f + loose, {"ThighR", "ShinR", 0.4f}},
                       {0.74f, 0.077f, 0, 0.073f + loose, 0.08f + loose, {"ThighR"}},
                       {0.9f, 0.064f, 0, 0.062f, 0.084f, {"ThighR", "Bip01", 0.4f}},
                       {0.95f, 0.06f, 0, 0.03f, 0.05f, {"Bip01"}}},
                      {.color = color, .sides = 6});
    }
    Shape boot(Color color, Color edge, float high = 0.38f) const
    {
        // The last ring lies 0.01 below the top and further in, which turns the rim inwards.
        // `high` has to stay above 0.18, since the ring at `high - 0.04` must come after the one
        // at 0.14; the lowest boots here use 0.2 and get 0.16.
        Shape made = ::skin(Axis::Up,
                            {{0.07f, 0.086f, -0.012f, 0.034f, 0.038f, {"FootR"}},
                             {0.14f, 0.086f, -0.008f, 0.04f, 0.043f, {"ShinR"}},
                             {high - 0.04f, 0.086f, -0.004f, 0.056f, 0.06f, {}, edge},
                             {high, 0.086f, -0.003f, 0.063f, 0.067f, {}, edge},
                             {high - 0.01f, 0.086f, -0.003f, 0.045f, 0.045f}},
                            {.color = color, .sides = 6});
        // The foot runs along `Axis::Ahead`, so the first number of a ring is now z, from the heel
        // at -0.058 to the toes at 0.148. Points below the ground are lifted to 0, which makes the
        // sole flat.
        return made + ::skin(Axis::Ahead,
                             {{-0.058f, 0.087f, 0.042f, 0.032f, 0.038f, {"FootR"}},
                              {0.03f, 0.088f, 0.048f, 0.044f, 0.048f},
                              {0.11f, 0.09f, 0.034f, 0.042f, 0.034f},
                              {0.148f, 0.089f, 0.028f, 0.018f, 0.02f}},
                             {.color = color, .ends = Ends::Closed, .sides = 6, .square = 0.35f})
                          .changed([](Point& p) { p.at.y = std::max(p.at.y, 0.0f); });
    }
    /// Creates a skirt, which hangs from the belt and follows the legs. `isOpen`: whether the skirt has an opening at a point.
    Shape skirt(Color color, Color edge, float low, float width, Color lining,
                const std::function<bool(Vec3)>& isOpen = {}) const
    {
        // The hem of a long skirt hangs on `Hem~` and gets a further ring at 0.48, shared with
        // `Skirt~`, so that the cloth can bend between the two. The hem of a shorter one hangs on
        // `Skirt~`.
        const bool isLong = low < 0.42f;
        std::vector<Ring> rings{{low, 0, 0, width, width * 0.86f, {isLong ? "Hem~" : "Skirt~"}, edge},
                                {low + 0.035f, 0, 0, width * 0.985f, width * 0.85f}};
        // The two limits keep the rings in ascending order. The second ring lies 0.035 above the
        // hem, hence below 0.455 in a long skirt, under the ring at 0.48, and below 0.785 wherever
        // the ring at 0.82 is added.
        if (isLong)
            rings.push_back(
                {0.48f, 0, 0, lerp(width, 0.15f, 0.4f), lerp(width * 0.86f, 0.13f, 0.4f), {"Hem~", "Skirt~", 0.5f}});
        if (low < 0.75f)
            rings.push_back({0.82f,
                             0,
                             0,
                             lerp(width, 0.145f, 0.65f),
                             lerp(width * 0.86f, 0.135f, 0.65f),
                             {"Skirt~", "Bip01", 0.15f}});
        // The skirt ends at 0.985, between the edges of a default belt from 0.955 to 1.025, which
        // hides the upper edge.
        rings.push_back({0.985f, 0, 0, wide(0.122f, 0.108f), wide(0.094f, 0.086f), {"Bip01"}});
        Shape made = ::skin(Axis::Up, rings, {.color = color, .sides = 12});
        // Without an opening the function is empty, and calling it would throw. The test takes the
        // centre of a triangle, so whole triangles disappear and the edge of an opening follows
        // the rings and the 12 sides rather than the exact limit.
        if (isOpen)
            std::erase_if(made.triangles, [&](const Triangle& triangle) {
                return isOpen((triangle.points[0].at + triangle.points[1].at + triangle.points[2].at) * (1 / 3.0f));
            });
        // The lining is copied after the opening is cut, so both layers have the same gaps.
        Shape inside = made.reversed().colored(lining);
        // A triangle with a single point above 0.9 is dropped from the lining. This removes the
        // strip between the rings at 0.82 and 0.985, where the lining would lie close to the body
        // and out of sight.
        std::erase_if(inside.triangles, [](const Triangle& triangle) {
            return triangle.points[0].at.y > 0.9f || triangle.points[1].at.y > 0.9f || triangle.points[2].at.y > 0.9f;
        });
        return made + inside;
    }
    Shape belt(Color color, Color buckle, float low = 0.955f, float high = 1.025f) const
    {
        // The belt starts 0.008 outside the trunk's lowest ring, for instance 0.13 against 0.122
        // for a man, and gets 0.007 more at its lower edge. The buckle is placed from the same
        // depth `d`, so it stays on the front when the sizes change.
        const float w = wide(0.13f, 0.116f), d = wide(0.104f, 0.096f);
        Shape made = ::skin(Axis::Up,
                            {{low, 0, 0, w + 0.007f, d + 0.007f, {"Bip01"}},
                             {high, 0, 0, w - 0.003f, d - 0.003f, {"Bip01", "Chest", 0.4f}},
                             {high + 0.004f, 0, 0, w - 0.02f, d - 0.02f}},
                            {.color = color, .sides = 10, .square = 0.15f});
        return made + ::skin(Axis::Ahead,
                             {{d - 0.01f, 0, (low + high) / 2, 0.034f, 0.032f, {"Bip01"}},
                              {d + 0.01f, 0, (low + high) / 2, 0.026f, 0.024f}},
                             {.color = buckle, .ends = Ends::ClosedEnd, .sides = 6});
    }
    /// Creates the loose end of a sash on the skirt.
    Shape sash(const Shape& skirt, float x, float low, float width, Color color) const
    {
        // The band follows the surface of the given skirt, so it has to be the same shape that is
        // added to the clothes. It drifts outwards as it falls, from x = 0.055 to 0.0825 for
        // example; with x = 0 it hangs straight down the middle.
        return Relief(skirt).band({{x, 0.975f}, {x * 1.5f, low}}, width, color, 0.016f).sheet();
    }
    Shape hips(Color color) const
    {
        // Fills the space between the trousers, the trunk and the openings of a skirt. It overlaps
        // the trunk, which starts at 0.95, and the upper part of the trousers, so no gap shows
        // when the legs move.
        return ::skin(Axis::Up,
                      {{0.8f, 0, 0, 0.1f, 0.07f, {"Thigh~", "Bip01", 0.3f}},
                       {0.88f, 0, 0, 0.119f, 0.09f, {"Bip01", "Thigh~", 0.25f}},
                       {0.97f, 0, 0, wide(0.124f, 0.12f), 0.096f, {"Bip01"}}},
                      {.color = color, .sides = 10});
    }
    /// Creates a crossed collar, with the left edge on top.
    Shape collar(const Shape& trunk, Color inner, Color outer, float width = 0.034f) const
    {
        const Relief front(trunk);
        // Makes the two bands of one side, which start beside the neck and cross the middle on
        // their way down. `out` shifts a band sideways and `lift` raises it from the trunk. The
        // width is chosen by comparing colours, so `inner` and `outer` must differ, or the outer
        // band would become as narrow as the inner one.
        auto half = [&](float side, Color color, float out, float lift) {
            return front.band(
                {{side * (0.046f + out), 1.335f}, {side * (0.036f + out), 1.26f}, {side * (-0.066f + out), 1.035f}},
                color == inner ? 0.016f : width, color, lift);
        };
        // Shifts the inner band towards the other side so that it shows along the outer one; a
        // width of 0.034 gives 0.0255. The second side has twice the lift, 0.012 against 0.006,
        // which puts it on top where the two cross.
        const float edge = width / 2 + 0.0085f;
        Shape made = half(1, inner, -edge, 0.006f) + half(1, outer, 0, 0.006f) + half(-1, inner, -edge, 0.012f) +
                     half(-1, outer, 0, 0.012f);
        return made + ::skin(Axis::Up,
                             {{1.335f, 0, -0.008f, 0.062f, 0.06f, {"Chest"}},
                              {1.372f, 0, -0.014f, 0.058f, 0.054f},
                              {1.37f, 0, -0.014f, 0.045f, 0.042f}},
                             {.color = inner, .sides = 8});
    }
    /// Creates layered armour for the right shoulder.
    Shape pauldron(Color color, Color edge, int layers = 2, float size = 1) const
    {
        Shape made;
        const float in = wide(0, 0.012f);
        for (int i = 0; i < layers; ++i) {
            // Each layer lies lower and a little further out than the one before. A layer is 0.072
            // high and the step is 0.044 times `size`, so at size 1 they overlap by 0.028. The
            // step grows with the size but the height does not: above a size of about 1.6 gaps
            // would appear.
            const float down = 0.044f * static_cast<float>(i) * size, x = 0.18f + 0.007f * static_cast<float>(i) - in;
            // Only the first layer has a closed top, since the tops of the others are covered by
            // the layer above.
            made += ::skin(Axis::Up,
                           {{1.258f - down, x, 0, 0.064f * size, 0.078f * size, {"ArmR", "Chest", 0.2f}, edge},
                            {1.272f - down, x - 0.001f, 0, 0.063f * size, 0.077f * size},
                            {1.33f - down, x - 0.022f, 0, 0.042f * size, 0.054f * size}},
                           {.color = color, .ends = i ? Ends::Open : Ends::ClosedEnd, .sides = 7});
        }
        // The test on x holds for the right shoulder only, so mirroring has to come after it.
        std::erase_if(made.triangles,
                      [](const Triangle& triangle) { return triangle.normal().x < -0.75f; }); // inside the body
        return made;
    }
    Shape scarf(Color color) const
    {
        return ::skin(Axis::Up,
                      {{1.32f, 0, 0, 0.09f, 0.082f, {"Chest"}},
                       {1.36f, 0, 0.008f, 0.098f, 0.094f},
                       {1.398f, 0, 0.006f, 0.08f, 0.078f},
                       {1.39f, 0, 0, 0.055f, 0.053f}},
                      {.color = color, .sides = 9})
            .rounded(70);
    }
    /// Creates a cape that swings from the shoulders.
    Shape cape(Color color, Color edge, float low, float width) const
    {
        Shape made;
        constexpr int parts = 4;
        // `i` runs from one edge of the cape to the other, giving `side` from -1 to 1, and `down`
        // from 0 at the shoulders to 1 at the hem. The square root lets the cloth leave the back
        // quickly and then fall more steeply. The square of `side` brings both edges forward
        // around the body: at the hem the middle lies at z = -0.173 and the edges at -0.143. Only
        // the top row is held by the chest; the others swing.
        auto at = [&](int i, float down) {
            const float side = static_cast<float>(i) / parts * 2 - 1, half = lerp(0.125f, width, down);
            const float z = -0.088f - 0.085f * std::sqrt(down) + side * side * lerp(0.05f, 0.03f, down);
            return Point{{side * half, lerp(1.325f, low, down), z}, color, Hold{down < 0.1f ? "Chest" : "Cape"}.at(0)};
        };
        // The last strip, from 0.94 to 1, is the hem in the edge colour. It is found by its index
        // 2 below, so a further row here needs that number changed.
        const std::array<float, 4> rows{0, 0.4f, 0.94f, 1};
        for (size_t row = 0; row + 1 < rows.size(); ++row) {
            Shape strip;
            for (int i = 0; i < parts; ++i)
                strip.quad(at(i + 1, rows[row + 1]), at(i, rows[row + 1]), at(i, rows[row]), at(i + 1, rows[row]));
            made += row == 2 ? strip.colored(edge) : strip;
        }
        // The copy facing the other way makes the cape visible from the front as well. It has a
        // darker cloth colour throughout, without the hem.
        return made + made.reversed().colored(color * Color{0.7f, 0.7f, 0.75f, 1});
    }
    /// Creates a strap from a shoulder across the chest to the opposite hip, and up the back.
    Shape strap(const Shape& trunk, Color color, float width) const
    {
        // The same line serves front and back, so the two bands start and end at the same places
        // on shoulder and hip.
        const std::vector<Vec2> line{{-0.085f, 1.318f}, {0, 1.17f}, {0.085f, 1.0f}};
        return Relief(trunk).band(line, width, color, 0.006f) +
               Relief(trunk, Relief::Back).band(line, width, color, 0.006f);
    }
};

// Meant for the `isOpen` argument of `Tailor::skirt`, which passes the centre of each triangle.
// Without the test on z the back of the skirt would open too.
bool isInFront(Vec3 p, float half) { return p.y < 0.96f && p.z > 0 && std::abs(p.x) < half; }

// ---- Character classes

/// Creates the clothes of the swordsman class: a scarlet coat with black and gold.
Shape swordsman(const Tailor& t)
{
    const Color red = hex(0xBF362B);
    const Shape trunk = t.trunk(red);
    const Shape right = t.sleeve(red, red, black, 0.07f) + t.hand(t.skin) + t.pauldron(black, gold) +
                        t.trousers(hex(0x3B3038)) + t.boot(darkLeather, gold);
    // The hips have the same colour as the trousers, so the opening in the front of the coat shows
    // one continuous cloth below the belt.
    return trunk + t.hips(hex(0x3B3038)) + t.collar(trunk, white, black) + t.belt(black, gold) +
           t.skirt(red, gold, t.wide(0.56f, 0.6f), 0.215f, hex(0x6E1F22), [](Vec3 p) { return isInFront(p, 0.05f); }) +
           right.withMirrored();
}

/// Creates the clothes of the sabre class: blue, with steel on the left shoulder and a bare right upper arm.
Shape sabre(const Tailor& t)
{
    const Color blue = hex(0x2F74A2), navy = hex(0x24405E);
    const Shape trunk = t.trunk(blue);
    Shape made = trunk + t.collar(trunk, white, navy) + t.belt(white, steel, 0.95f, 1.035f);
    // Slits on both sides leave a front and a back panel. The limit of 0.85 keeps the strip above
    // the ring at 0.82 closed all round, as the centres of its triangles lie at 0.875 and higher.
    Shape skirt = t.skirt(blue, navy, t.wide(0.7f, 0.64f), 0.2f, navy,
                          [](Vec3 p) { return p.y < 0.85f && std::abs(p.x) > 0.135f; });
    for (Triangle& triangle : skirt.triangles) { // the end of the sash follows the skirt
        const Vec3 middle = (triangle.points[0].at + triangle.points[1].at + triangle.points[2].at) * (1 / 3.0f);
        // This is the tangent of the angle from straight ahead towards negative x; 0.35 to 1.15
        // means about 19 to 49 degrees. Points behind the body can give the same quotient, hence
        // the test of `middle.z`. The test for blue spares the hem and the lining, which are navy.
        const float aside = -middle.x / middle.z;
        if (middle.z > 0 && aside > 0.35f && aside < 1.15f && triangle.points[0].color == blue)
            for (Point& point : triangle.points) point.color = white;
    }
    made += skirt;
    made += t.sleeve(t.skin, white, white, 0.064f) + t.hand(t.skin);
    // The arms differ, so each is added once: the right one as it is, the left one built like a
    // right one and then replaced by its mirror image. Only the legs are doubled with
    // `withMirrored`.
    made += (t.sleeve(blue, blue, navy, 0.07f) + t.hand(navy) + t.pauldron(steel, hex(0xE6EAF0), 3, 1.12f)).mirrored();
    return made + (t.trousers(hex(0x53697E), 0.012f, 0.26f) + t.boot(leather, white, 0.3f)).withMirrored();
}

/// Creates the clothes of the lancer class: amber cloth with brown armour and a cape.
Shape lancer(const Tailor& t)
{
    const Color amber = hex(0xD9842C), plate = hex(0x6A3526), bronze = hex(0xC98A45), wine = hex(0x7E2A28);
    const Shape trunk = t.trunk(amber);
    Shape made = trunk + t.belt(darkLeather, gold) + t.skirt(amber, wine, 0.66f, 0.2f, hex(0x8A4A24)) +
                 t.cape(wine, gold, 0.42f, 0.24f) + t.scarf(wine);
    // Rows of plates on the chest.
    const Relief front(trunk);
    // The plates lie at the heights 1.22, 1.158 and 1.096. With a width of 0.054 and a step of
    // 0.062 a narrow line of cloth stays between them. The lift falls from 0.012 to 0.006, so the
    // upper plates stand out more.
    for (int i = 0; i < 3; ++i) {
        const float y = 1.22f - 0.062f * static_cast<float>(i);
        made += front.band({{0.098f, y}, {0, y - 0.016f}, {-0.098f, y}}, 0.054f, i % 2 ? hex(0x7C4230) : plate,
                           0.012f - 0.003f * static_cast<float>(i));
    }
    made += front.oval({0, 1.235f}, {0.026f, 0.026f}, gold, 0.018f, 6, hex(0xF4CE78));
    Shape right = t.sleeve(amber, plate, bronze, 0.078f) + t.hand(t.skin) + t.pauldron(plate, bronze, 3, 1.2f) +
                  t.trousers(hex(0x4A332C)) + t.boot(plate, bronze, 0.42f);
    // The plate is held by the hips at its upper end and by `Skirt~` at its lower end, so it hangs
    // from the belt and moves with the cloth.
    right += strip({{{0.128f, 0.965f, 0.07f}, 0.1f, {"Bip01"}}, {{0.165f, 0.74f, 0.1f}, 0.12f, {"Skirt~"}}},
                   {0.75f, 0, -0.66f}, plate)
                 .sheet(); // thigh plate
    return made + right.withMirrored();
}

/// Creates the clothes of the archer class: green and brown, with a quiver on the back.
Shape archer(const Tailor& t)
{
    const Color green = hex(0x3A7D48), moss = hex(0x27543A), straw = hex(0xE3C887);
    const Shape trunk = t.trunk(green);
    Shape made = trunk + t.collar(trunk, straw, moss, 0.03f) + t.strap(trunk, leather, 0.028f) + t.belt(leather, gold) +
                 t.skirt(green, straw, t.wide(0.7f, 0.66f), 0.195f, moss) + t.scarf(hex(0xA34A2E));
    made += ::skin(Axis::Up, {{0.78f, 0.15f, 0.03f, 0.035f, 0.05f, {"Bip01"}}, {0.9f, 0.135f, 0.03f, 0.034f, 0.048f}},
                   {.color = leather, .ends = Ends::Closed, .sides = 6}); // a pouch
    // The quiver is built upright around its own origin, from -0.2 to 0.2. Like the pouch, it goes
    // into `made` and not into `right`, since it must not appear on both sides.
    Shape quiver = ::skin(
        Axis::Up, {{-0.2f, 0, 0, 0.036f, 0.036f}, {0.17f, 0, 0, 0.048f, 0.048f, {}, gold}, {0.2f, 0, 0, 0.05f, 0.05f}},
        {.color = darkLeather, .ends = Ends::Closed, .sides = 7});
    // Each arrow is a thin shaft with a wider strip of feathers near its end. It starts at 0.18,
    // inside the quiver, and stands 0.14 above the rim at 0.2.
    for (const auto& [x, z] : {std::pair(-0.02f, 0.01f), {0.02f, 0.015f}, {0, -0.02f}}) {
        quiver += strip({{{x, 0.18f, z}, 0.006f}, {{x, 0.34f, z}, 0.006f}}, {1, 0, 0}, straw).sheet();
        quiver += strip({{{x, 0.25f, z}, 0.03f}, {{x, 0.33f, z}, 0.034f}}, {0.7f, 0, 0.7f}, white).sheet();
    }
    // The arrows have to be added before this line to tilt with the quiver. Turning comes before
    // moving, because a turn afterwards would swing the quiver around the origin instead of
    // tilting it in place.
    made += quiver.turned({-8, 0, -28}).moved({-0.015f, 1.17f, -0.15f}).heldBy({"Chest"});
    const Shape right = t.sleeve(green, leather, darkLeather, 0.07f) + t.hand(darkLeather) + t.trousers(hex(0x5A4A3A)) +
                        t.boot(leather, moss, 0.4f);
    return made + right.withMirrored();
}

/// Creates the clothes of the mystic class: long white robes with wide sleeves.
Shape mystic(const Tailor& t)
{
    const Color robe = hex(0xF2EEE8), teal = hex(0x2F9C94), pale = hex(0xBFE0DA);
    const Shape trunk = t.trunk(robe);
    Shape made = trunk + t.collar(trunk, pale, teal, 0.036f) + t.belt(teal, gold, 0.95f, 1.05f);
    // The skirt is kept as a value of its own because both sashes are laid onto it. Its hem at
    // 0.13 lies below the top of the boots at 0.22, so no trousers are needed.
    const Shape skirt = t.skirt(robe, teal, 0.13f, t.wide(0.22f, 0.235f), pale);
    made += skirt + t.sash(skirt, 0.055f, 0.36f, 0.046f, teal) + t.sash(skirt, 0.085f, 0.5f, 0.04f, pale);
    Shape right = t.sleeve(robe, robe, teal, 0.17f, 0.865f) + t.hand(t.skin) + t.boot(hex(0xE6DDD2), teal, 0.22f);
    // A shawl that floats behind the arms.
    right += strip({{{0.1f, 1.27f, -0.11f}, 0.07f, {"Chest"}},
                    {{0.215f, 1.12f, -0.13f}, 0.09f, {"Cape"}},
                    {{0.25f, 0.8f, -0.17f}, 0.085f},
                    {{0.23f, 0.42f, -0.2f}, 0.06f}},
                   {0.6f, 0, 0.6f}, pale)
                 .sheet();
    return made + right.withMirrored();
}

/// Creates the clothes of the shadow class: dark, with a long scarf.
Shape shadow(const Tailor& t)
{
    const Color indigo = hex(0x4B4080), night = hex(0x2A2440), scarf = hex(0xB23A62);
    const Shape trunk = t.trunk(indigo);
    Shape made = trunk + t.hips(night) + t.strap(trunk, night, 0.03f) + t.belt(night, steel) + t.scarf(scarf);
    // Wide openings at the sides leave narrow panels in front and behind; hips and trousers in the
    // same dark colour show between them.
    made += t.skirt(indigo, scarf, 0.62f, 0.19f, night, [](Vec3 p) { return p.y < 0.93f && std::abs(p.x) > 0.07f; });
    // A loop is used instead of mirroring because the two ends of the scarf differ in length: the
    // height 0.6 + 0.09 * side gives 0.69 on one side and 0.51 on the other.
    for (const float side : {-1.0f, 1.0f})
        made += strip({{{side * 0.03f, 1.37f, -0.085f}, 0.05f, {"Chest"}},
                       {{side * 0.05f, 1.22f, -0.16f}, 0.075f, {"Cape"}},
                       {{side * 0.09f, 0.92f, -0.21f}, 0.085f},
                       {{side * 0.12f, 0.6f + 0.09f * side, -0.24f}, 0.05f}},
                      {1, 0, 0.2f * side}, scarf)
                    .sheet();
    const Shape right = t.sleeve(indigo, night, steel, 0.062f) + t.hand(night) + t.trousers(night) +
                        t.boot(hex(0x3A3050), indigo, 0.4f);
    return made + right.withMirrored();
}

// ---- NPCs

Shape bandit(const Tailor& t)
{
    const Color vest = hex(0x7A5A3C), fur = hex(0xA98D6A), cloth = hex(0x8E4A38);
    const Shape trunk = t.trunk(cloth);
    Shape made = trunk + t.belt(darkLeather, steel) + t.strap(trunk, darkLeather, 0.035f) +
                 t.skirt(vest, fur, 0.7f, 0.2f, darkLeather, [](Vec3 p) { return isInFront(p, 0.06f); });
    made += ::skin(Axis::Up,
                   {{1.29f, 0, -0.005f, 0.135f, 0.105f, {"Chest"}},
                    {1.345f, 0, -0.005f, 0.125f, 0.105f},
                    {1.385f, 0, -0.01f, 0.08f, 0.075f}},
                   {.color = fur, .sides = 9})
                .rounded(20);
    return made + (t.sleeve(t.skin, cloth, darkLeather, 0.07f) + t.hand(t.skin) +
                   t.trousers(hex(0x4F463E), 0.01f, 0.3f) + t.boot(leather, fur, 0.34f))
                      .withMirrored();
}

Shape elder(const Tailor& t)
{
    const Color robe = hex(0x8A6A4A), light = hex(0xE6D8BC), wine = hex(0x74403A);
    const Shape trunk = t.trunk(robe, 0.006f);
    Shape made = trunk + t.collar(trunk, light, wine, 0.038f) + t.belt(wine, gold);
    const Shape skirt = t.skirt(robe, wine, 0.14f, 0.21f, wine);
    made += skirt + t.sash(skirt, 0.055f, 0.5f, 0.04f, wine);
    return made +
           (t.sleeve(robe, robe, wine, 0.14f, 0.87f) + t.hand(t.skin) + t.boot(darkLeather, wine, 0.2f)).withMirrored();
}

Shape smith(const Tailor& t)
{
    const Color apron = hex(0x6E4630), shirt = hex(0xC9B79C);
    const Shape trunk = t.trunk(shirt, 0.01f);
    const Relief front(trunk);
    // Removing all that lies behind z = 0.02 leaves just the front of the skirt, as an apron. The
    // patch below continues it up the chest, and the two bands start at 1.25, slightly below the
    // patch's upper edge at 1.26, so that they join.
    Shape made = trunk + t.belt(darkLeather, steel) + t.skirt(apron, darkLeather, 0.5f, 0.2f, darkLeather, [](Vec3 p) {
        return p.y < 0.93f && p.z < 0.02f;
    });
    made += front.patch(
        {{-0.085f, 1.03f}, {0.085f, 1.03f}, {0.075f, 1.2f}, {0.05f, 1.26f}, {-0.05f, 1.26f}, {-0.075f, 1.2f}}, apron,
        0.008f);
    for (const float side : {-1.0f, 1.0f})
        made += front.band({{side * 0.045f, 1.25f}, {side * 0.066f, 1.33f}}, 0.02f, darkLeather, 0.008f);
    return made + (t.sleeve(shirt, t.skin, darkLeather, 0.072f) + t.hand(t.skin) +
                   t.trousers(hex(0x4A4450), 0.008f, 0.26f) + t.boot(darkLeather, leather, 0.3f))
                      .withMirrored();
}

Shape teaSeller(const Tailor& t)
{
    const Color dress = hex(0xE79A94), green = hex(0x6E9A62), cream = hex(0xF6EAD6);
    const Shape trunk = t.trunk(cream);
    Shape made = trunk + t.collar(trunk, green, dress, 0.034f) + t.belt(green, cream, 0.97f, 1.06f);
    const Shape skirt = t.skirt(dress, green, 0.18f, 0.235f, hex(0xB86E6C));
    // With x = 0 and a width of 0.13 the sash becomes an apron down the middle of the dress.
    // `aunt` does the same with 0.19.
    made += skirt + t.sash(skirt, 0, 0.45f, 0.13f, cream);
    return made + (t.sleeve(dress, dress, cream, 0.12f, 0.88f) + t.hand(t.skin) + t.boot(hex(0xB0675C), green, 0.2f))
                      .withMirrored();
}

/// Creates the clothes of an elderly woman: a coat, a skirt and an apron.
Shape aunt(const Tailor& t, Color coat, Color edge, Color skirtColor, Color apron)
{
    // All colours but that of the inner collar come from the caller. `edge` colours the belt, the
    // cuffs and the rims of skirt and boots together, so a single argument changes the whole
    // trimming.
    const Shape trunk = t.trunk(coat, 0.012f);
    Shape made = trunk + t.collar(trunk, hex(0xF2E6D0), edge, 0.032f) + t.belt(edge, apron, 0.96f, 1.03f);
    const Shape skirt = t.skirt(skirtColor, edge, 0.22f, 0.225f, skirtColor);
    made += skirt + t.sash(skirt, 0, 0.46f, 0.19f, apron);
    return made + (t.sleeve(coat, coat, edge, 0.09f, 0.89f) + t.hand(t.skin) + t.boot(darkLeather, edge, 0.24f))
                      .withMirrored();
}

Shape auntSu(const Tailor& t) { return aunt(t, hex(0x5E7C6C), hex(0x3C4E48), hex(0x566078), hex(0xD2BF98)); }
Shape matchmaker(const Tailor& t) { return aunt(t, hex(0xB8343C), gold, hex(0x7C2436), hex(0xE89A6C)); }

/// Creates one layer of a straw raincoat.
Shape thatch(float high, float low, Vec2 top, Vec2 bottom, Color color, const Hold& hold)
{
    Shape made;
    constexpr int sheaves = 18;
    for (int i = 0; i < sheaves; ++i) {
        // The 18 sheaves stand 20 degrees apart around the body, starting at 10 degrees. In `top`
        // and `bottom` the second number is the depth, which goes with z.
        const float angle = (static_cast<float>(i) + 0.5f) * 6.2831853f / sheaves, x = std::sin(angle),
                    z = std::cos(angle);
        // Varies length and brightness in a pattern of three: the sheaves end 0, 0.07 and 0.035
        // below `low`, with factors of 0.9, 1 and 1.1 for the colour. As 18 is a multiple of
        // three, the pattern closes without a seam.
        const float end = low - 0.035f * static_cast<float>(i * 5 % 3), k = 0.9f + 0.1f * static_cast<float>(i % 3);
        made += lock({{{x * top.x, high, z * top.y}, top.x * 0.45f},
                      {{x * lerp(top.x, bottom.x, 0.7f), lerp(high, low, 0.6f), z * lerp(top.y, bottom.y, 0.7f)},
                       bottom.x * 0.5f},
                      {{x * bottom.x, end, z * bottom.y}, bottom.x * 0.22f}},
                     {x, 0.3f, z}, color * Color{k, k, k, 1})
                    .sheet()
                    .heldBy(hold);
    }
    return made;
}

/// Creates the clothes of the boss monster "The Ferryman": dark cloth below a straw raincoat.
Shape ferryman(const Tailor& t)
{
    const Color night = hex(0x262B3C), wet = hex(0x6E654E), water = hex(0x3E6C78);
    Shape made = t.trunk(night) + t.scarf(water) + t.belt(rope, wet) +
                 t.skirt(night, water, 0.5f, 0.2f, black, [](Vec3 p) { return isInFront(p, 0.05f); });
    // The upper layer moves with the chest, the lower one mostly hangs from the hips and follows
    // the skirt. They are separate so that the body can bend between them.
    made += thatch(1.365f, 1.17f, {0.08f, 0.08f}, {0.245f, 0.2f}, wet, {"Chest"}) +
            thatch(0.99f, 0.7f, {0.13f, 0.11f}, {0.235f, 0.21f}, wet, {"Skirt~", "Bip01", 0.3f});
    return made + (t.sleeve(night, t.skin, water, 0.06f) + t.hand(t.skin) + t.trousers(hex(0x2F3444), 0.012f, 0.3f) +
                   t.boot(darkLeather, wet, 0.22f))
                      .withMirrored();
}

/// Creates the clothes of the NPC who gives blessings: white robes with wide sleeves.
Shape blesser(const Tailor& t)
{
    const Color linen = hex(0xE8E6DC), jade = hex(0x3E8C78), gilt = hex(0xC89A3C);
    const Shape trunk = t.trunk(linen, 0.006f);
    Shape made = trunk + t.collar(trunk, jade, gilt, 0.04f) + t.belt(jade, gilt);
    const Shape skirt = t.skirt(linen, jade, 0.12f, 0.23f, jade);
    made += skirt + t.sash(skirt, 0.06f, 0.45f, 0.045f, jade);
    return made + (t.sleeve(linen, linen, jade, 0.16f, 0.87f) + t.hand(t.skin) + t.boot(darkLeather, jade, 0.2f))
                      .withMirrored();
}

/// Creates the clothes of the boss monster "The Guest": pale silk robes with a violet cape.
Shape guest(const Tailor& t)
{
    const Color silk = hex(0xDCDFEA), violet = hex(0x4A3E72), silver = hex(0xB8C4DC);
    const Shape trunk = t.trunk(silk);
    Shape made = trunk + t.collar(trunk, violet, silver, 0.034f) + t.belt(violet, silver);
    const Shape skirt = t.skirt(silk, violet, 0.13f, 0.23f, violet, [](Vec3 p) { return isInFront(p, 0.035f); });
    made += skirt + t.sash(skirt, 0.075f, 0.5f, 0.04f, violet) + t.cape(violet, silver, 0.5f, 0.2f);
    return made + (t.sleeve(silk, silk, violet, 0.12f, 0.88f) + t.hand(t.skin) + t.trousers(violet) +
                   t.boot(hex(0x2E2A44), silver))
                      .withMirrored();
}

/// Creates the clothes of a bell keeper: a monk's robe that leaves the right arm bare.
Shape keeper(const Tailor& t)
{
    const Color saffron = hex(0xD08A38), lacquer = hex(0x7C2A2C), brass = hex(0xC89A3C);
    const Shape trunk = t.trunk(saffron, 0.008f);
    Shape made = trunk + t.strap(trunk, lacquer, 0.05f) + t.belt(lacquer, brass);
    const Shape skirt = t.skirt(saffron, lacquer, 0.3f, 0.22f, lacquer);
    made += skirt + t.sash(skirt, 0.05f, 0.45f, 0.06f, lacquer);
    // The hand is among the parts that are mirrored, because it is alike on both sides. The
    // sleeves are not: a bare one goes on the right, and one of cloth is mirrored to the left.
    const Shape legs = t.trousers(hex(0x4A3230), 0.01f) + t.boot(leather, lacquer, 0.26f) + t.hand(t.skin);
    return made + legs.withMirrored() + t.sleeve(t.skin, t.skin, brass, 0.066f) +
           t.sleeve(saffron, saffron, lacquer, 0.11f, 0.88f).mirrored();
}

/// Creates the body of a giant boss monster, such as "The Sleepless Giant": broad, in the remains of old armour.
Shape giant(const Tailor& t)
{
    const Color stone = hex(0x7E8C8A), moss = hex(0x66784C), iron = hex(0x50566A), rust = hex(0x8A5238),
                wine = hex(0x6A2A3A), bone = hex(0xE6DCC2);
    const Shape trunk = t.trunk(stone, 0.045f).fading(1.22f, 1.34f, stone);
    const Relief front(trunk);
    // The trunk is 0.045 wider than usual, so a plain belt would vanish in it. Scaling takes a
    // man's lower belt edge from 0.137 to about 0.181, outside the trunk's 0.167, and leaves the
    // height as it is.
    Shape made = trunk + t.belt(iron, bone, 0.95f, 1.05f).scaled({1.32f, 1, 1.42f}) +
                 t.skirt(wine, rust, 0.52f, 0.26f, hex(0x3A1C26), [](Vec3 p) { return isInFront(p, 0.03f); });
    for (const float height : {1.1f, 1.15f, 1.2f}) // ribs
        for (const float side : {-1.0f, 1.0f})
            made +=
                front.band({{side * 0.02f, height}, {side * 0.09f, height + 0.012f}, {side * 0.13f, height - 0.01f}},
                           0.015f, bone, 0.006f);
    made += front.band({{-0.12f, 1.31f}, {0.13f, 1.08f}}, 0.05f, rust, 0.014f);

    Shape right = tube({{{0.1f, 1.31f, 0}, 0.13f, {"Chest"}},
                        {{0.17f, 1.29f, 0}, 0.15f, {"ArmR", "Chest", 0.35f}},
                        {{0.196f, 1.19f, 0}, 0.14f, {"ArmR"}},
                        {{0.19f, 1.07f, 0}, 0.11f, {"ArmR", "ForearmR", 0.5f}},
                        {{0.192f, 0.98f, 0.004f}, 0.13f, {"ForearmR"}},
                        {{0.19f, 0.87f, 0.006f}, 0.09f}},
                       stone, 8, Ends::Open) +
                  tube({{{0.192f, 0.99f, 0.004f}, 0.145f, {"ForearmR"}}, {{0.19f, 0.885f, 0.006f}, 0.115f}}, iron, 8);
    const Vec3 wrist(0.188f, 0.88f, 0.008f);
    // Moves the wrist to the origin, enlarges the hand and moves it back, so it grows around the
    // wrist. Scaling it in place would also multiply its distance from the middle of the body and
    // push it from x = 0.188 to about 0.3, away from the arm.
    right += t.hand(stone).moved(-wrist).scaled({1.6f, 1.25f, 1.5f}).moved(wrist);
    right += ball({0.185f, 1.335f, 0}, {0.115f, 0.075f, 0.115f}, iron, 8, 5).heldBy({"ArmR", "Chest", 0.4f});
    for (const Vec3 spike : {Vec3(0.2f, 1.39f, 0.04f), Vec3(0.235f, 1.375f, -0.03f), Vec3(0.16f, 1.4f, -0.02f)})
        right +=
            tube({{spike, 0.05f}, {spike + Vec3(0.03f, 0.1f, 0), 0.006f}}, bone, 5).heldBy({"ArmR", "Chest", 0.4f});
    return made + (right + t.trousers(hex(0x4A4A50), 0.03f, 0.3f) + t.boot(iron, moss, 0.36f).scaled({1.12f, 1, 1.1f}))
                      .withMirrored();
}

/// Creates plain clothes with few triangles, for characters in crowds.
Shape soldier(const Tailor& t, Color cloth, Color edge)
{
    Shape right = tube({{{0.08f, 1.31f, 0}, 0.086f, {"Chest"}},
                        {{0.16f, 1.27f, 0}, 0.104f, {"ArmR", "Chest", 0.35f}},
                        {{0.183f, 1.075f, 0}, 0.08f, {"ArmR", "ForearmR", 0.5f}},
                        {{0.188f, 0.885f, 0.006f}, 0.07f, {"ForearmR"}}},
                       cloth, 5, Ends::Open) +
                  ::skin(Axis::Up,
                         {{0.755f, 0.188f, 0.03f, 0.013f, 0.026f, {"HandR"}},
                          {0.82f, 0.19f, 0.018f, 0.02f, 0.036f},
                          {0.9f, 0.188f, 0.006f, 0.018f, 0.022f, {"ForearmR"}}},
                         {.color = t.skin, .ends = Ends::ClosedStart, .sides = 5});
    // Boot shaft and trouser leg are one shape here; the two lowest rings have the colour of the
    // boot. This saves the overlapping parts that `boot` and `trousers` would make.
    right += ::skin(Axis::Up,
                    {{0.06f, 0.086f, -0.01f, 0.04f, 0.044f, {"FootR"}, darkLeather},
                     {0.14f, 0.086f, -0.008f, 0.042f, 0.046f, {"ShinR"}, darkLeather},
                     {0.38f, 0.086f, -0.003f, 0.058f, 0.062f},
                     {0.5f, 0.084f, 0.006f, 0.06f, 0.066f, {"ThighR", "ShinR", 0.4f}},
                     {0.88f, 0.066f, 0, 0.066f, 0.084f, {"ThighR", "Bip01", 0.3f}}},
                    {.color = black, .sides = 6});
    right += ::skin(Axis::Ahead,
                    {{-0.055f, 0.087f, 0.042f, 0.034f, 0.042f, {"FootR"}},
                     {0.05f, 0.089f, 0.045f, 0.044f, 0.045f},
                     {0.145f, 0.089f, 0.028f, 0.024f, 0.026f}},
                    {.color = darkLeather, .ends = Ends::Closed, .sides = 5});
    return t.trunk(cloth) + t.belt(edge, gold) + t.skirt(cloth, edge, 0.64f, 0.2f, edge) + right.withMirrored();
}
Shape order(const Tailor& t) { return soldier(t, hex(0x4A7FB0), white); }
Shape chaos(const Tailor& t) { return soldier(t, hex(0x8E3440), black); }
} // namespace

Shape makeClothes(const Person& person)
{
    // The table is built at the first call and then kept. Its functions must all take just a
    // `Tailor`, which is why `auntSu`, `matchmaker`, `order` and `chaos` wrap functions that need
    // colours as well. A kind that is not listed makes `at` throw.
    static const std::map<std::string, Shape (*)(const Tailor&)> all{{"K", swordsman},       {"S", sabre},
                                                                     {"B", lancer},          {"A", archer},
                                                                     {"E", mystic},          {"D", shadow},
                                                                     {"Bandit", bandit},     {"Elder", elder},
                                                                     {"Smith", smith},       {"TeaSeller", teaSeller},
                                                                     {"Order", order},       {"Chaos", chaos},
                                                                     {"Giant", giant},       {"Keeper", keeper},
                                                                     {"AuntSu", auntSu},     {"Matchmaker", matchmaker},
                                                                     {"Ferryman", ferryman}, {"Guest", guest},
                                                                     {"Blesser", blesser}};
    return all.at(person.kind)(Tailor{person.isWoman});
}

Shape makeMantle(int grade)
{
    struct Style
    {
        Color cloth, edge, plate, trim;
        float low, width;
        int layers; // of the shoulder guards
    };
    // The entries are for the grades 4 to 7, in this order. Grade 4 has no shoulder guards, so its
    // plate colours stay empty. For any other grade `at` throws; 3, for example, gives -1, which
    // becomes a huge index.
    static const std::array<Style, 4> styles{
        {{hex(0x3E6A50), hex(0xA8BC70), {}, {}, 0.4f, 0.25f, 0},
         {hex(0xC06A1E), black, hex(0x5A3A26), hex(0xE8A04A), 0.4f, 0.255f, 2},
         {hex(0xE4E0F6), hex(0x9C90E0), hex(0xDCE4F0), white, 0.39f, 0.27f, 3},
         {hex(0xE01830), hex(0xFFC83C), hex(0xFFB020), hex(0xFFE08A), 0.3f, 0.36f, 3}}};
    const Style& style = styles.at(static_cast<size_t>(grade - 4));
    const Tailor tailor{false};
    // Behind the lancer's own cape.
    Shape made = tailor.cape(style.cloth, style.edge, style.low, style.width).moved({0, 0.012f, -0.035f});
    if (style.layers == 0) return made;
    // The guards grow with the grade: 1.17, 1.28 and 1.39 for grades 5, 6 and 7. That stays below
    // the size at which the layers of `pauldron` would separate.
    const float size = 1.06f + 0.11f * static_cast<float>(grade - 4);
    Shape right = tailor.pauldron(style.plate, style.trim, style.layers, size);
    // Grades 5, 6 and 7 get 1, 3 and 5 feathers. They fan out from upright towards the side in
    // steps of 0.3 radians, each 0.03 shorter than the last. For grade 7 the lengths run from 0.51
    // down to 0.39. More feathers would need a check that the length stays positive.
    for (int i = 0; i < 2 * grade - 9; ++i) { // feathers behind the shoulder
        const float angle = 0.3f + 0.3f * static_cast<float>(i),
                    length = 0.17f * static_cast<float>(grade - 4) - 0.03f * static_cast<float>(i);
        const Vec3 out(std::sin(angle), std::cos(angle), -0.15f), root(0.1f, 1.26f, -0.12f);
        right += lock({{root, 0.07f}, {root + out * length * 0.6f, 0.16f}, {root + out * length, 0}}, {0, 0, 1},
                      i % 2 ? style.plate : style.trim)
                     .sheet()
                     .heldBy({"Chest"});
    }
    return made + right.withMirrored();
}
