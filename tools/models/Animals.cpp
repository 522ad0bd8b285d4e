#include "models/Models.h"
#include "models/Movements.h"

ModelData makeBoar()
{
    std::vector<Joint> joints{{"Bip01", "", {0, 0.62f, 0}, {}},
                              {"Chest", "Bip01", {0, 0.66f, 0.2f}, {}},
                              {"Neck", "Chest", {0, 0.7f, 0.42f}, {}},
                              {"Head", "Neck", {0, 0.66f, 0.6f}, {}},
                              {"Tail", "Bip01", {0, 0.7f, -0.5f}, {}}};
    for (const bool front : {true, false})
        for (const char side : {'L', 'R'}) {
            const std::string end = std::string(front ? "F" : "B") + side;
            const float x = side == 'L' ? -0.14f : 0.14f, z = front ? 0.3f : -0.36f;
            joints.push_back({"Leg" + end, front ? "Chest" : "Bip01", {x, 0.48f, z}, {}});
            joints.push_back({"Shin" + end, "Leg" + end, {x, 0.24f, z}, {}});
        }
    const Color fur = Color::rgb(0x6E4630), dark = Color::rgb(0x3C2722), snout = Color::rgb(0xB98068);
    Shape body = skin(Axis::Ahead,
                      {{-0.56f, 0, 0.62f, 0, 0, {"Bip01"}},
                       {-0.5f, 0, 0.62f, 0.13f, 0.15f},
                       {-0.3f, 0, 0.62f, 0.2f, 0.23f},
                       {0, 0, 0.64f, 0.22f, 0.26f, {"Bip01", "Chest", 0.5f}},
                       {0.25f, 0, 0.67f, 0.22f, 0.28f, {"Chest"}},
                       {0.45f, 0, 0.68f, 0.18f, 0.22f, {"Neck"}},
                       {0.6f, 0, 0.65f, 0.14f, 0.16f, {"Head"}},
                       {0.78f, 0, 0.58f, 0.08f, 0.09f}},
                      {.color = fur, .sides = 10});
    body += skin(Axis::Ahead, {{0.78f, 0, 0.58f, 0.08f, 0.09f, {"Head"}}, {0.84f, 0, 0.57f, 0.07f, 0.08f}},
                 {.color = snout, .ends = Ends::ClosedEnd, .sides = 10});
    for (const bool front : {true, false}) {
        const std::string leg = front ? "LegFR" : "LegBR", shin = front ? "ShinFR" : "ShinBR";
        const float z = front ? 0.3f : -0.36f;
        body += skin(Axis::Up,
                     {{0, 0.14f, z + 0.01f, 0.04f, 0.05f, {shin.c_str()}},
                      {0.07f, 0.14f, z, 0.035f, 0.04f},
                      {0.24f, 0.14f, z, 0.045f, 0.055f, {shin.c_str(), leg.c_str(), 0.5f}},
                      {0.5f, 0.13f, z, 0.08f, 0.11f, {leg.c_str()}},
                      {0.62f, 0.1f, z, 0.05f, 0.08f}},
                     {.color = dark, .ends = Ends::Closed, .sides = 7})
                    .withMirrored();
    }
    Shape ear = lock({{{0.09f, 0.76f, 0.55f}, 0.08f}, {{0.15f, 0.86f, 0.52f}, 0.0f}}, {0, 0, 1}, dark).sheet();
    ear +=
        lock({{{0.07f, 0.53f, 0.78f}, 0.03f}, {{0.12f, 0.6f, 0.84f}, 0.0f}}, {0, 0, 1}, Color::rgb(0xF2E6CC)).sheet();
    body += ear.withMirrored().heldBy({"Head"});
    body += lock({{{0, 0.68f, -0.54f}, 0.03f}, {{0, 0.5f, -0.6f}, 0.05f}, {{0, 0.42f, -0.6f}, 0.0f}}, {0, 0, -1}, dark)
                .sheet()
                .heldBy({"Tail"});
    ModelData model{.joints = joints};
    model.add("Boar", body);
    model.movements = readMovements(animalMovements, joints);
    return model;
}
