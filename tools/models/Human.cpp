#include "models/Models.h"
#include "models/Movements.h"
#include "models/People.h"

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

} // namespace

ModelData makeHuman()
{
    ModelData model{.joints = skeleton};
    for (const bool woman : {false, true}) {
        const Shape face = makeFace(woman);
        const std::string end = woman ? "Woman" : "";
        model.add("Face" + end, face);
        for (const std::string letter : {"K", "S", "B", "A", "E", "D"}) {
            model.add("Hair" + letter + end, makeHair({letter, woman}), face);
            model.add("Armor" + letter + end, makeClothes({letter, woman}), face);
        }
    }
    addWeapons(model);
    model.movements = readMovements(humanMovements, skeleton);
    return model;
}
