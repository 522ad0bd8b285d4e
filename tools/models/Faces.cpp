#include "models/People.h"

namespace
{
/// From the chin to the crown: what hair and hats rest on.
std::vector<Ring> skull(bool isWoman)
{
    const float jaw = isWoman ? 0.92f : 1.06f;
    return {{1.388f, 0, 0.05f, 0.024f * jaw, 0.04f, {"Head"}},
            {1.405f, 0, 0.038f, 0.056f * jaw, 0.068f},
            {1.44f, 0, 0.022f, 0.09f * jaw, 0.096f},
            {1.485f, 0, 0.011f, 0.117f * jaw, 0.115f},
            {1.55f, 0, 0.002f, 0.129f, 0.128f},
            {1.62f, 0, -0.006f, 0.122f, 0.125f},
            {1.68f, 0, -0.009f, 0.08f, 0.084f},
            {1.71f, 0, -0.01f, 0, 0}};
}

/// On the head, so far outside; 0 degrees is ahead, 90 the right ear.
Vec3 onHead(float degrees, float height, float out)
{
    const auto rings = skull(false);
    size_t i = 0;
    while (i + 2 < rings.size() && height > rings[i + 1].at) ++i;
    const Ring &a = rings[i], &b = rings[i + 1];
    const float t = std::clamp((height - a.at) / (b.at - a.at), 0.0f, 1.0f), angle = degrees * 0.0174533f;
    const float above = std::max(height - b.at, 0.0f);
    return {std::sin(angle) * (lerp(a.width, b.width, t) + out), height + above,
            lerp(a.y, b.y, t) + std::cos(angle) * (lerp(a.depth, b.depth, t) + out)};
}
} // namespace

Shape makeFace(bool isWoman)
{
    const Color skin_ = isWoman ? hex(0xF6CDAC) : flesh, shade = hex(0xD99A7E), ink = hex(0x2E1C1A);
    Shape face = skin(Axis::Up,
                      {{1.3f, 0, -0.008f, 0.052f, 0.05f, {"Chest"}},
                       {1.36f, 0, -0.006f, isWoman ? 0.04f : 0.046f, 0.044f, {"Head", "Chest", 0.4f}},
                       {1.42f, 0, -0.006f, 0.046f, 0.046f, {"Head"}}},
                      {.color = skin_, .sides = 8})
                     .fading(1.32f, 1.4f, skin_);
    const Shape head =
        skin(Axis::Up, skull(isWoman), {.color = skin_, .ends = Ends::ClosedStart, .sides = 12, .square = 0.12f});
    face += head;

    const Relief front(head);
    Shape right; // one half of the face; the light in the eyes comes from one side
    const Vec2 eye{0.052f, 1.507f};
    const float wide = isWoman ? 0.027f : 0.0235f, high = isWoman ? 0.029f : 0.0195f;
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
    const float lid = eye.y + high * 0.62f, wing = isWoman ? 0.009f : 0.004f;
    right += front.patch({{eye.x - wide * 1.12f, lid - 0.012f},
                          {eye.x - wide * 0.55f, lid + 0.002f},
                          {eye.x + wide * 0.5f, lid + 0.003f},
                          {eye.x + wide * 1.05f + wing, lid - 0.009f + wing * 0.6f},
                          {eye.x + wide * 0.75f, lid + 0.012f},
                          {eye.x - wide * 0.5f, lid + 0.011f}},
                         ink, 0.0052f);
    const float brow = eye.y + (isWoman ? 0.052f : 0.036f), thick = isWoman ? 0.006f : 0.0125f;
    right += front.patch({{eye.x - 0.029f, brow - 0.002f},
                          {eye.x + 0.004f, brow + 0.006f},
                          {eye.x + 0.034f, brow - (isWoman ? 0.003f : 0.0f)},
                          {eye.x + 0.006f, brow + 0.006f + thick},
                          {eye.x - 0.026f, brow - 0.002f + thick}},
                         isWoman ? hex(0x4A2C26) : ink, 0.003f);
    right += front.oval({0.07f, 1.464f}, {0.02f, 0.013f}, skin_, 0.0012f, 8, isWoman ? hex(0xF2A08E) : hex(0xE9AC8C));
    Shape features = right.withMirrored();
    for (const float side : {-1.0f, 1.0f})
        features +=
            front.oval({side * 0.05f + 0.007f, eye.y + high * 0.3f}, {0.0065f, 0.0075f}, hex(0xFFFFFF), 0.0052f, 6);
    features += front.patch({{-0.008f, 1.462f}, {0, 1.457f}, {0.008f, 1.462f}, {0.003f, 1.478f}, {-0.003f, 1.478f}},
                            shade, 0.0025f, lerp(shade, skin_, 0.3f));
    if (isWoman)
        features += front.patch(
            {{-0.015f, 1.4325f}, {0, 1.424f}, {0.015f, 1.4325f}, {0.006f, 1.436f}, {0, 1.4345f}, {-0.006f, 1.436f}},
            hex(0xC84E50), 0.0025f);
    else
        features +=
            front.patch({{-0.019f, 1.433f}, {0, 1.4255f}, {0.019f, 1.433f}, {0, 1.4305f}}, hex(0x9E4C40), 0.0025f);
    // Ears, which hair may cover.
    Shape ear = ball(onHead(88, 1.5f, 0.004f), {0.014f, 0.03f, 0.02f}, lerp(skin_, shade, 0.25f), 5, 2);
    return face + features + ear.withMirrored().heldBy({"Head"});
}

namespace
{
using Line = std::vector<Vec2>; // heights of the hairline by the angle from ahead to behind

float lineAt(const Line& line, float degrees)
{
    degrees = std::abs(degrees);
    size_t i = 0;
    while (i + 2 < line.size() && degrees > line[i + 1].x) ++i;
    const float t = std::clamp((degrees - line[i].x) / (line[i + 1].x - line[i].x), 0.0f, 1.0f);
    return lerp(line[i].y, line[i + 1].y, t);
}

/// What grows on the head itself: lighter where the light falls on its crown.
Shape cap(const Line& line, Color color, float thick = 0.016f)
{
    constexpr int sides = 14;
    const std::array<float, 6> rows{0, 0.14f, 0.45f, 0.75f, 0.93f, 1};
    Shape made;
    auto at = [&](int side, size_t row) {
        const float degrees = (static_cast<float>(side) + 0.5f) * 360 / sides - 180, low = lineAt(line, degrees);
        const float height = lerp(low, 1.706f, rows[row]);
        Point p{onHead(degrees, height, row ? thick : 0.0f), color, {{"Head", 1}}};
        if (row + 1 == rows.size()) p.at = {0, 1.706f + thick, -0.01f};
        const float shine = rows[row] > 0.4f && rows[row] < 0.9f ? 1.45f : 1;
        p.color = color * Color{shine, shine, shine, 1};
        return p;
    };
    for (int side = 0; side < sides; ++side)
        for (size_t row = 0; row + 1 < rows.size(); ++row)
            made.quad(at(side, row), at(side + 1, row), at(side + 1, row + 1), at(side, row + 1));
    return made.rounded(70);
}

/// A tuft that lies on the head, from one place on it to another, and stands off there.
Shape tuft(Vec2 from, Vec2 to, float width, float off, Color color)
{
    const Vec2 middle = (from + to) * 0.5f;
    const Vec3 a = onHead(from.x, from.y, 0.012f), b = onHead(middle.x, middle.y, 0.015f + off * 0.5f),
               c = onHead(to.x, to.y, 0.006f + off);
    const Vec3 out = (b - Vec3(0, b.y, -0.01f)).normalized();
    return lock({{a, width * 0.7f}, {b, width}, {c, 0}}, out, color).heldBy({"Head"}).rounded(80);
}

const Line shortLine{{0, 1.645f}, {35, 1.64f}, {58, 1.6f}, {76, 1.5f}, {90, 1.53f}, {110, 1.45f}, {180, 1.415f}};
const Line fullLine{{0, 1.64f}, {40, 1.632f}, {62, 1.57f}, {78, 1.46f}, {110, 1.425f}, {180, 1.4f}};

/// From behind an ear over the shoulder, on the right.
Shape braid(Color color, Color tie)
{
    std::vector<Step> steps;
    for (int i = 0; i <= 9; ++i) {
        const float t = static_cast<float>(i) / 9;
        steps.push_back({{0.1f + 0.028f * t, 1.45f - 0.33f * t, -0.065f + 0.165f * std::sqrt(t)},
                         (i % 2 ? 0.068f : 0.04f) * (1 - 0.3f * t),
                         {"Head", "Chest", t * 0.8f}});
    }
    return tube(steps, color, 5, Ends::Open).rounded(40) +
           ball({0.128f, 1.1f, 0.1f}, {0.018f, 0.032f, 0.018f}, tie, 5, 2).heldBy({"Chest"});
}

/// Hair that falls down the back, and swings.
Shape fall(float low, float width, Color color)
{
    return skin(Axis::Up,
                {{low, 0, -0.135f, 0.02f, 0.012f, {"Hair"}},
                 {lerp(low, 1.5f, 0.2f), 0, -0.138f, width * 0.75f, 0.026f},
                 {lerp(low, 1.5f, 0.55f), 0, -0.132f, width, 0.036f},
                 {1.43f, 0, -0.1f, 0.102f, 0.052f, {"Hair", "Head", 0.5f}},
                 {1.53f, 0, -0.075f, 0.118f, 0.074f, {"Head"}}},
                {.color = color, .ends = Ends::ClosedStart, .sides = 8})
        .fading(low, 1.45f, color * Color{1.5f, 1.4f, 1.35f, 1});
}

Shape tail(const std::vector<Step>& steps, Color color)
{
    return tube(steps, color, 6)
        .heldBy({"Hair"})
        .fading(steps.back().at.y, steps.front().at.y, color * Color{1.6f, 1.5f, 1.4f, 1});
}

Shape bun(Vec3 at, float size, Color color)
{
    return ball(at, {size, size * 0.92f, size}, color, 8, 5)
        .heldBy({"Head"})
        .fading(at.y - size, at.y + size, color * Color{0.75f, 0.75f, 0.75f, 1});
}

Shape ribbon(Vec3 at, float size, Color color)
{
    return skin(Axis::Up,
                {{at.y - size * 0.3f, at.x, at.z, size, size, {"Head"}}, {at.y + size * 0.3f, at.x, at.z, size, size}},
                {.color = color, .ends = Ends::Closed, .sides = 8});
}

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
} // namespace

Shape makeHair(const Person& person)
{
    const bool woman = person.isWoman;
    const Color black = hex(0x2B2026), brown = hex(0x4A2F26), red = hex(0xC23A2C), gold = hex(0xE0AC48),
                white = hex(0xEDE6DA), teal = hex(0x3FA79C);
    Shape made;
    auto both = [&](Vec2 from, Vec2 to, float width, float off, Color color) {
        made += tuft(from, to, width, off, color) + tuft({-from.x, from.y}, {-to.x, to.y}, width, off, color);
    };
    if (person.kind == "K") { // tied up high; the men with a pin, the women with a long tail
        made = cap(woman ? fullLine : shortLine, black);
        both({10, 1.69f}, {50, woman ? 1.535f : 1.56f}, 0.075f, 0.01f, black);
        both({26, 1.675f}, {72, woman ? 1.4f : 1.47f}, 0.075f, 0.008f, black);
        if (woman) {
            made += ribbon({0, 1.715f, -0.075f}, 0.034f, red);
            made += tail({{{0, 1.71f, -0.07f}, 0.05f},
                          {{0, 1.755f, -0.12f}, 0.075f},
                          {{0, 1.66f, -0.19f}, 0.08f},
                          {{0, 1.45f, -0.2f}, 0.07f},
                          {{0, 1.2f, -0.18f}, 0.05f},
                          {{0, 1.08f, -0.19f}, 0.006f}},
                         black);
        } else {
            made += bun({0, 1.765f, -0.03f}, 0.043f, black) + ribbon({0, 1.728f, -0.025f}, 0.034f, red);
            made += bar({-0.075f, 1.762f, -0.03f}, {0.075f, 1.768f, -0.03f}, 0.008f, 0.008f, gold).heldBy({"Head"});
            made += fall(1.2f, 0.075f, black);
        }
    } else if (person.kind == "S") { // wild, with a band; the women's tail is braided
        made = cap(woman ? fullLine : shortLine, brown) + headband(white, 1.605f, 1.632f);
        both({0, 1.622f}, {18, 1.55f}, 0.06f, 0.012f, brown);
        both({20, 1.622f}, {44, 1.535f}, 0.062f, 0.014f, brown);
        both({46, 1.622f}, {70, 1.49f}, 0.064f, 0.012f, brown);
        if (woman) {
            made += braid(brown, red);
        } else {
            for (const float angle : {-155.0f, -125.0f, 125.0f, 155.0f, 180.0f})
                made += tuft({angle, 1.6f}, {angle, 1.42f}, 0.085f, 0.03f, brown);
            for (const float angle : {-100.0f, -35.0f, 35.0f, 100.0f, 180.0f})
                made += tuft({angle, 1.69f}, {angle + 15, 1.66f}, 0.075f, 0.045f, brown);
        }
    } else if (person.kind == "B") { // a plate on the brow; short, or two braids
        made = cap(shortLine, woman ? hex(0x5A2E20) : black) + headband(hex(0x8A3426), 1.585f, 1.62f);
        made += skin(Axis::Ahead, {{0.128f, 0, 1.604f, 0.036f, 0.024f, {"Head"}}, {0.148f, 0, 1.604f, 0.026f, 0.016f}},
                     {.color = gold, .ends = Ends::ClosedEnd, .sides = 6});
        if (woman) {
            both({0, 1.68f}, {38, 1.555f}, 0.07f, 0.012f, hex(0x5A2E20));
            both({26, 1.67f}, {68, 1.48f}, 0.07f, 0.01f, hex(0x5A2E20));
            made += braid(hex(0x5A2E20), gold).withMirrored();
        } else {
            both({-4, 1.69f}, {20, 1.63f}, 0.06f, 0.012f, black);
            made += bun({0, 1.655f, -0.135f}, 0.042f, black) + fall(1.3f, 0.05f, black);
        }
    } else if (person.kind == "A") { // below a hat of straw
        made = cap(woman ? fullLine : shortLine, woman ? hex(0x3A2620) : brown);
        both({8, 1.66f}, {42, 1.55f}, 0.07f, 0.012f, woman ? hex(0x3A2620) : brown);
        both({30, 1.65f}, {72, woman ? 1.4f : 1.48f}, 0.07f, 0.01f, woman ? hex(0x3A2620) : brown);
        if (woman) made += fall(1.02f, 0.08f, hex(0x3A2620));
        {
            Shape hat = skin(Axis::Up,
                             {{1.625f, 0, -0.01f, 0.315f, 0.315f, {"Head"}, hex(0xC9A468)},
                              {1.64f, 0, -0.01f, 0.32f, 0.32f, {}, hex(0xE6CB8E)},
                              {1.71f, 0, -0.01f, 0.2f, 0.2f, {}, hex(0xF0D9A0)},
                              {1.79f, 0, -0.01f, 0.09f, 0.09f, {}, hex(0xE6CB8E)},
                              {1.865f, 0, -0.01f, 0, 0}},
                             {.color = hex(0xE6CB8E), .sides = 14});
            made += hat + skin(Axis::Up, {{1.7f, 0, -0.01f, 0.1f, 0.1f, {"Head"}}, {1.625f, 0, -0.01f, 0.315f, 0.315f}},
                               {.color = hex(0xA8854F), .sides = 14})
                              .reversed();
            for (const float side : {-1.0f, 1.0f})
                made += bar({side * 0.125f, 1.66f, 0.02f}, {side * 0.07f, 1.4f, 0.07f}, 0.006f, 0.01f, hex(0x8E3A2E))
                            .heldBy({"Head"});
        }
    } else if (person.kind == "E") { // two buns, or a crown of jade, and long hair
        made = cap(fullLine, black);
        if (woman) {
            both({0, 1.67f}, {14, 1.565f}, 0.055f, 0.006f, black);
            both({16, 1.67f}, {38, 1.56f}, 0.06f, 0.006f, black);
            both({40, 1.66f}, {70, 1.4f}, 0.075f, 0.004f, black);
            for (const float side : {-1.0f, 1.0f}) {
                made += bun({side * 0.1f, 1.725f, -0.03f}, 0.05f, black) +
                        ribbon({side * 0.085f, 1.69f, -0.025f}, 0.034f, teal);
                made += strip({{{side * 0.135f, 1.7f, -0.05f}, 0.024f, {"Head"}},
                               {{side * 0.165f, 1.58f, -0.06f}, 0.03f},
                               {{side * 0.16f, 1.45f, -0.055f}, 0.02f}},
                              {0, 0, 1}, teal)
                            .sheet()
                            .heldBy({"Head"});
            }
        } else {
            both({8, 1.69f}, {48, 1.555f}, 0.07f, 0.01f, black);
            both({28, 1.67f}, {74, 1.38f}, 0.07f, 0.006f, black);
            made += bun({0, 1.75f, -0.03f}, 0.035f, black) +
                    skin(Axis::Up, {{1.715f, 0, -0.03f, 0.044f, 0.044f, {"Head"}}, {1.75f, 0, -0.03f, 0.05f, 0.05f}},
                         {.color = teal, .ends = Ends::Closed, .sides = 8});
        }
        made += fall(woman ? 0.95f : 1.05f, 0.09f, black);
    } else if (person.kind == "D") { // a hood
        made = cap(shortLine, hex(0x241C2C));
        both({-4, 1.67f}, {26, 1.548f}, 0.065f, 0.008f, hex(0x241C2C));
        both({20, 1.66f}, {56, woman ? 1.47f : 1.53f}, 0.065f, 0.006f, hex(0x241C2C));
        made += cap({{0, 1.672f}, {30, 1.662f}, {52, 1.6f}, {66, 1.5f}, {84, 1.41f}, {120, 1.395f}, {180, 1.39f}},
                    hex(0x4B4080), 0.034f);
        made += lock({{{0, 1.73f, -0.03f}, 0.07f}, {{0, 1.745f, -0.12f}, 0.09f}, {{0, 1.66f, -0.21f}, 0}},
                     {0, 1, -0.6f}, hex(0x4B4080))
                    .heldBy({"Head"})
                    .rounded(80);
    } else {
        made = cap(shortLine, black);
    }
    return made;
}
