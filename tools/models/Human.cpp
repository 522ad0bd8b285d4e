#include "models/Models.h"
#include "models/Movements.h"

namespace
{
const std::vector<Joint> skeleton = [] {
    std::vector<Joint> joints{
        {"Bip01", "", {0, 0.93f, 0}, {}},          {"Chest", "Bip01", {0, 1.05f, 0}, {}},
        {"Head", "Chest", {0, 1.38f, 0}, {}},      {"Hair", "Head", {0, 1.6f, -0.11f}, {}},
        {"Cape", "Chest", {0, 1.32f, -0.09f}, {}},
    };
    for (const char side : {'L', 'R'}) {
        const float x = side == 'L' ? -1.0f : 1.0f;
        auto add = [&](const char* name, const std::string& parent, Vec3 at) {
            joints.push_back({std::string(name) + side, parent, {x * at.x, at.y, at.z}, {}});
        };
        add("Arm", "Chest", {0.168f, 1.3f, 0});
        add("Forearm", std::string("Arm") + side, {0.182f, 1.07f, 0});
        add("Hand", std::string("Forearm") + side, {0.188f, 0.86f, 0.01f});
        joints.push_back({side == 'R' ? "dummy_weapon" : "dummy_weapon02",
                          std::string("Hand") + side,
                          {x * 0.188f, 0.79f, 0.025f},
                          {78, 0, 0}});
        add("Thigh", "Bip01", {0.08f, 0.88f, 0});
        add("Shin", std::string("Thigh") + side, {0.084f, 0.47f, 0.005f});
        add("Foot", std::string("Shin") + side, {0.086f, 0.08f, -0.01f});
        add("Skirt", "Bip01", {0.08f, 0.9f, 0});
        add("Hem", std::string("Skirt") + side, {0.084f, 0.47f, 0.005f});
    }
    return joints;
}();

constexpr Color hex(uint32_t color) { return Color::rgb(color); }

Shape patch(const Shape& on, const std::vector<Vec2>& edge, Color color, float lift)
{
    Vec2 middle;
    for (const Vec2 p : edge) middle = middle + p * (1 / static_cast<float>(edge.size()));
    auto at = [&](Vec2 p) { return Point{on.front(p.x, p.y) + Vec3(0, 0, lift), color, {}}; };
    Shape made;
    for (size_t i = 0; i < edge.size(); ++i) made.triangle(at(middle), at(edge[i]), at(edge[(i + 1) % edge.size()]));
    return made;
}

std::vector<Vec2> oval(Vec2 centre, Vec2 radius, int corners)
{
    std::vector<Vec2> edge;
    for (int i = 0; i < corners; ++i) {
        const float angle = (static_cast<float>(i) + 0.5f) / static_cast<float>(corners) * 6.2831853f;
        edge.push_back({centre.x + std::cos(angle) * radius.x, centre.y + std::sin(angle) * radius.y});
    }
    return edge;
}

Shape makeFace(bool woman)
{
    const Color flesh = hex(woman ? 0xF2C9A6 : 0xE3B38C);
    Shape head = skin(Axis::Up,
                      {{1.33f, 0, -0.005f, 0.05f, 0.048f, {"Chest"}},
                       {1.40f, 0, -0.005f, 0.046f, 0.046f, {"Head"}},
                       {1.395f, 0, 0.045f, 0.03f, 0.055f},
                       {1.42f, 0, 0.028f, 0.078f, 0.086f},
                       {1.47f, 0, 0.012f, 0.114f, 0.112f},
                       {1.54f, 0, 0.004f, 0.130f, 0.126f},
                       {1.61f, 0, -0.004f, 0.126f, 0.126f},
                       {1.67f, 0, -0.01f, 0.095f, 0.1f},
                       {1.705f, 0, -0.01f, 0, 0}},
                      {.color = flesh, .sides = 12, .square = 0.15f});
    Shape face = head;
    Shape half;
    const Vec2 eye(0.05f, 1.52f);
    half += patch(head, oval(eye, {0.027f, 0.025f}, 8), hex(0xFFF8F0), 0.003f);
    half += patch(head, oval({eye.x - 0.003f, eye.y - 0.001f}, {0.016f, 0.022f}, 8), hex(0x3A2418), 0.0045f);
    half += patch(head,
                  {{eye.x - 0.03f, eye.y + 0.012f},
                   {eye.x + 0.034f, eye.y + 0.012f},
                   {eye.x + 0.024f, eye.y + 0.03f},
                   {eye.x - 0.014f, eye.y + 0.03f}},
                  hex(0x2A1A16), 0.006f);
    half += patch(head,
                  {{eye.x - 0.03f, eye.y + 0.043f},
                   {eye.x + 0.032f, eye.y + 0.052f},
                   {eye.x + 0.02f, eye.y + 0.06f},
                   {eye.x - 0.028f, eye.y + 0.052f}},
                  hex(0x2A1A16), 0.004f);
    Shape features = half.withMirrored();
    for (const float x : {-1.0f, 1.0f}) // the light falls from one side
        features += patch(head, oval({x * 0.05f + 0.004f, 1.529f}, {0.005f, 0.006f}, 4), hex(0xFFFFFF), 0.007f);
    features +=
        patch(head, {{-0.014f, 1.437f}, {0.014f, 1.437f}, {0.01f, 1.443f}, {-0.01f, 1.443f}}, hex(0xA8584A), 0.003f);
    const Vec3 nose = head.front(0, 1.48f);
    const Point tip{nose + Vec3(0, -0.002f, 0.014f), flesh, {}}, top{nose + Vec3(0, 0.022f, 0.001f), flesh, {}},
        left{nose + Vec3(-0.011f, -0.008f, 0), flesh, {}}, right{nose + Vec3(0.011f, -0.008f, 0), flesh, {}};
    features.triangle(left, tip, top);
    features.triangle(tip, right, top);
    features.triangle(left, right, tip);
    return face + features.heldBy({"Head"});
}

Shape makeHair(const std::string& letter, bool woman)
{
    const Color hair = hex(0x2E211F);
    Shape cap = skin(Axis::Up,
                     {{1.45f, 0, -0.05f, 0.1f, 0.08f, {"Head"}},
                      {1.52f, 0, -0.045f, 0.137f, 0.1f},
                      {1.6f, 0, -0.03f, 0.14f, 0.118f},
                      {1.64f, 0, -0.008f, 0.128f, 0.132f},
                      {1.69f, 0, -0.01f, 0.09f, 0.095f},
                      {1.725f, 0, -0.01f, 0, 0}},
                     {.color = hair, .sides = 12, .square = 0.15f});
    cap += ball({0, 1.755f, -0.03f}, {0.045f, 0.05f, 0.045f}, hair, 7, 4).heldBy({"Head"});
    return cap;
}

Shape makeArmor(const std::string& letter, bool woman)
{
    const Color cloth = hex(0xB8322A), dark = hex(0x3A2A2E), boots = hex(0x6B4028),
                flesh = hex(woman ? 0xF2C9A6 : 0xE3B38C);
    Shape made = skin(Axis::Up,
                      {{0.98f, 0, 0, 0.118f, 0.088f, {"Bip01", "Chest", 0.5f}},
                       {1.08f, 0, 0, 0.122f, 0.09f, {"Chest"}},
                       {1.2f, 0, 0.005f, 0.148f, 0.104f},
                       {1.29f, 0, 0, 0.15f, 0.092f},
                       {1.35f, 0, -0.005f, 0.07f, 0.06f}},
                      {.color = cloth, .sides = 12, .square = 0.2f});
    made += skin(Axis::Up,
                 {{0.975f, 0, 0, 0.132f, 0.1f, {"Bip01"}}, {1.04f, 0, 0, 0.128f, 0.097f, {"Bip01", "Chest", 0.5f}}},
                 {.color = dark, .ends = Ends::Closed, .sides = 12, .square = 0.2f});
    made += skin(Axis::Up,
                 {{0.62f, 0, 0, 0.2f, 0.165f, {"Skirt~"}},
                  {0.8f, 0, 0, 0.165f, 0.13f},
                  {0.98f, 0, 0, 0.126f, 0.094f, {"Bip01"}}},
                 {.color = cloth, .ends = Ends::Open, .sides = 12, .square = 0.1f})
                .sheet();
    Shape side = skin(Axis::Up,
                      {{0.84f, 0.188f, 0.01f, 0.032f, 0.034f, {"ForearmR"}},
                       {1.07f, 0.182f, 0, 0.036f, 0.038f, {"ForearmR", "ArmR", 0.5f}},
                       {1.2f, 0.176f, 0, 0.044f, 0.046f, {"ArmR"}},
                       {1.32f, 0.155f, 0, 0.05f, 0.052f, {"ArmR", "Chest", 0.3f}},
                       {1.35f, 0.14f, 0, 0.02f, 0.03f}},
                      {.color = cloth, .ends = Ends::ClosedEnd, .sides = 8});
    side += skin(Axis::Up,
                 {{0.76f, 0.188f, 0.02f, 0.02f, 0.03f, {"HandR"}},
                  {0.8f, 0.188f, 0.018f, 0.026f, 0.04f},
                  {0.85f, 0.188f, 0.01f, 0.02f, 0.024f}},
                 {.color = flesh, .ends = Ends::Closed, .sides = 6});
    side += skin(Axis::Up,
                 {{0.4f, 0.086f, 0, 0.052f, 0.056f, {"ShinR"}},
                  {0.47f, 0.086f, 0.005f, 0.058f, 0.062f, {"ShinR", "ThighR", 0.5f}},
                  {0.7f, 0.08f, 0, 0.075f, 0.078f, {"ThighR"}},
                  {0.9f, 0.06f, 0, 0.07f, 0.085f, {"ThighR", "Bip01", 0.4f}}},
                 {.color = dark, .sides = 8});
    side += skin(Axis::Up,
                 {{0.06f, 0.086f, -0.005f, 0.042f, 0.045f, {"FootR"}},
                  {0.12f, 0.086f, -0.005f, 0.043f, 0.046f, {"ShinR"}},
                  {0.3f, 0.086f, -0.005f, 0.056f, 0.06f},
                  {0.42f, 0.086f, 0, 0.062f, 0.066f}},
                 {.color = boots, .ends = Ends::ClosedEnd, .sides = 8});
    side += skin(Axis::Ahead,
                 {{-0.055f, 0.088f, 0.04f, 0.034f, 0.038f, {"FootR"}},
                  {0.02f, 0.088f, 0.045f, 0.044f, 0.045f},
                  {0.1f, 0.09f, 0.032f, 0.046f, 0.032f},
                  {0.15f, 0.09f, 0.024f, 0.028f, 0.022f}},
                 {.color = boots, .ends = Ends::Closed, .sides = 8, .square = 0.3f});
    return made + side.withMirrored();
}

Shape makeSword()
{
    Shape made = skin(Axis::Up, {{-0.09f, 0, 0, 0.012f, 0.014f}, {0.05f, 0, 0, 0.011f, 0.013f}},
                      {.color = hex(0x3A2A2E), .ends = Ends::Closed, .sides = 6});
    made += skin(Axis::Up, {{0.05f, 0, 0, 0.014f, 0.045f}, {0.07f, 0, 0, 0.014f, 0.045f}},
                 {.color = hex(0xD8A83C), .ends = Ends::Closed, .sides = 6});
    made += skin(Axis::Up, {{0.07f, 0, 0, 0.006f, 0.024f}, {0.8f, 0, 0, 0.005f, 0.02f}, {0.88f, 0, 0, 0, 0}},
                 {.color = hex(0xD8E0EA), .sides = 4})
                .rounded(0);
    return made;
}
} // namespace

ModelData makeHuman()
{
    ModelData model{.joints = skeleton};
    for (const bool woman : {false, true}) {
        const Shape face = makeFace(woman);
        const std::string end = woman ? "Woman" : "";
        model.add("Face" + end, face);
        for (const std::string letter : {"K"}) {
            model.add("Hair" + letter + end, makeHair(letter, woman), face);
            model.add("Armor" + letter + end, makeArmor(letter, woman), face);
        }
    }
    model.add("Sword", makeSword(), {}, 0);
    model.movements = readMovements(humanMovements, skeleton);
    return model;
}
