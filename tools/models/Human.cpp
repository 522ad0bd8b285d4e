/*
 * Assembles the models of people, monsters, gear and crowds from shapes, joints and movements. The
 * functions that return a model start with a copy of one constant skeleton and add named shapes;
 * those for characters also read movements, and several then drop the ones they don't need. Player
 * parts are separate shapes named by part, class letter and sex, whereas a villager is a single
 * mesh. Models that only add gear, crests or clothes have the same joints but are given no
 * movements. Where a model needs other joints, its own copy is changed.
 */
#include "models/Models.h"
#include "models/Movements.h"
#include "models/People.h"

#include <set>

namespace
{
// Parents are listed before their children. The places are absolute, not relative to the parent:
// the head's 1.38 is a height in the model, not a distance from the chest.
const std::vector<Joint> skeleton = [] {
    std::vector<Joint> joints{
        {"Bip01", "", {0, 0.93f, 0}, {}},          {"Chest", "Bip01", {0, 1.05f, 0}, {}},
        {"Head", "Chest", {0, 1.38f, 0}, {}},      {"Hair", "Head", {0, 1.6f, -0.11f}, {}},
        {"Cape", "Chest", {0, 1.32f, -0.09f}, {}},
    };
    for (const char side : {'L', 'R'}) {
        // Right is the side of positive x. The places below are written for the right and mirrored
        // for L, so HandL lies at x = -0.188.
        const float x = side == 'L' ? -1.0f : 1.0f;
        auto add = [&](const char* name, const std::string& parent, Vec3 at) {
            joints.push_back({std::string(name) + side, parent, {x * at.x, at.y, at.z}, {}});
        };
        add("Arm", "Chest", {0.168f, 1.3f, 0});
        add("Forearm", std::string("Arm") + side, {0.182f, 1.07f, 0});
        add("Hand", std::string("Forearm") + side, {0.188f, 0.86f, 0.01f});
        // These names don't end in the side's letter, so `add` can't create them. dummy_weapon
        // belongs to the right hand, dummy_weapon02 to the left.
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

const std::vector<Joint>& humanSkeleton() { return skeleton; }

// Gives the tool the turn and then the place of the joint dummy_weapon. The turn has to come
// first, while the tool is still at the origin; after the move it would swing the tool away from
// the hand. The place is that of the human skeleton, so `makeApe` does these steps with its own
// joint.
Shape inHand(const Shape& tool)
{
    const auto hand = std::ranges::find(skeleton, "dummy_weapon", &Joint::name);
    return tool.turned(hand->turn).moved(hand->at).heldBy({"HandR"});
}

Shape dyed(const Shape& clothes, Color cloth, float much)
{
    return clothes.changed([=](Point& point) {
        Color& color = point.color;
        // Skin is recognised by its exact colour, so a slightly different skin tone would be dyed,
        // and cloth in one of these two colours would not.
        if (color == flesh || color == womanFlesh) return;
        // Carries the brightness of the old colour over to the dye, so that light and dark parts
        // stay distinct: black gives 0.75, mid grey 1.05 and white 1.35.
        const float light = 0.75f + 0.6f * (0.3f * color.r + 0.6f * color.g + 0.1f * color.b);
        color = lerp(color, cloth * Color{light, light, light, 1}, much);
    });
}

namespace
{
/// Creates a character as a single mesh: face, hair, clothes and a hand-held tool. If `tool` is empty, the character has none.
Shape makeWhole(const Person& person, const std::string& tool, Color brows)
{
    // The kind has to be in the table of `makeHair`, which throws otherwise.
    const Shape whole = makeFace(person.isWoman, brows, person.isOld) + makeHair(person) + makeClothes(person);
    return tool.empty() ? whole : whole + inHand(makeTool(tool));
}
} // namespace

ModelData makeHuman()
{
    ModelData model{.joints = skeleton};
    for (const bool isWoman : {false, true}) {
        const std::string end = isWoman ? "Woman" : "";
        const Shape face = makeFace(isWoman);
        model.add("Face" + end, face);
        // Gives names such as HairK and ArmorDWoman. The clothing models use the same endings.
        for (const std::string kind : {"K", "S", "B", "A", "E", "D"}) {
            model.add("Hair" + kind + end, makeHair({kind, isWoman}), face);
            model.add("Armor" + kind + end, makeClothes({kind, isWoman}), face);
        }
    }
    model.add("FaceNear", makeBlankFace(), {}, 0.2f);
    // Covers the grades 1 to 3; `makeGear` adds 4 to 7.
    addWeapons(model, 1, 3);
    model.movements = readMovements(std::string(humanMovements) + rareMovements, skeleton);
    return model;
}

namespace
{
// Call this after the movements have been read. The order of the remaining ones is kept. A name
// that the model lacks is passed over silently, so a misspelt one shows only as a missing
// movement.
void keepMovements(ModelData& model, const std::set<std::string>& names)
{
    std::erase_if(model.movements, [&](const Movement& movement) { return !names.contains(movement.name); });
}
} // namespace

ModelData makeVillagers()
{
    ModelData model{.joints = skeleton};
    const Color dark = hex(0x2E1C1A);
    model.add("Elder", makeWhole({"Elder", false}, "Cane", hex(0xEDE6DA)));
    model.add("Smith", makeWhole({"Smith", false}, "Hammer", dark));
    model.add("TeaSeller", makeWhole({"TeaSeller", true}, "", dark));
    model.add("Bandit", makeWhole({"Bandit", false}, "Club", dark));
    model.add("AuntSu", makeWhole({"AuntSu", true, true}, "", hex(0x6E666A)));
    // Hangs straight down while the NPC stands.
    const Vec3 hand = std::ranges::find(skeleton, "dummy_weapon", &Joint::name)->at;
    // `inHand` would also tilt the basket by the joint's 78 degrees, so it is only moved to the
    // hand.
    model.add("HerbBasket", makeTool("HerbBasket").moved(hand).heldBy({"HandR"}));
    model.add("Matchmaker", makeWhole({"Matchmaker", true, true}, "", dark));
    model.add("Keeper", makeWhole({"Keeper", false}, "Mallet", dark));
    model.add("Ferryman", makeWhole({"Ferryman", false, true}, "Oar", hex(0x6E6E78)));
    model.add("Guest", makeWhole({"Guest", false}, "Needle", dark));
    model.add("Blesser", makeWhole({"Blesser", false, true}, "", hex(0xEDE6DA)));
    model.movements = readMovements(humanMovements, skeleton);
    // The same set as for the giant and the ape, plus Work and Lean.
    keepMovements(model, {"Wait", "Armed_Wait", "Walk", "Run", "Attack1", "Attack2", "Attack3", "Threaten", "Smash",
                          "Hurt", "Die", "Work", "Lean"});
    return model;
}

ModelData makeGiant()
{
    ModelData model{.joints = skeleton};
    const Person giant{"Giant", false};
    const Vec3 neck(0, 1.33f, 0);
    // Shrinks the head around the neck by moving the neck to the origin, scaling and moving back.
    // The height 1.706 thus becomes 1.33 + 0.376 * 0.82 = 1.638, while the neck stays in place.
    const Shape head = (makeSkull() + makeHair(giant)).moved(-neck).scaled(Vec3(1, 1, 1) * 0.82f).moved(neck);
    // Only width and depth grow, so the body still matches the heights of the human joints. The
    // gravestone is put in the hand before the scaling and so moves outward with it.
    model.add("Giant", head + (makeClothes(giant) + inHand(makeTool("Gravestone"))).scaled({1.2f, 1, 1.25f}));
    model.movements = readMovements(humanMovements, skeleton);
    keepMovements(model, {"Wait", "Armed_Wait", "Walk", "Run", "Attack1", "Attack2", "Attack3", "Threaten", "Smash",
                          "Hurt", "Die"});
    return model;
}

/// Creates the model of the snow ape, which holds a log in its right hand.
ModelData makeApe()
{
    // Places for the middle and the right side. Hair and Cape have no entry and keep their human
    // places.
    const std::map<std::string, Vec3> places{{"Bip01", {0, 0.82f, -0.02f}},
                                             {"Chest", {0, 0.98f, 0}},
                                             {"Head", {0, 1.4f, 0.1f}},
                                             {"Arm", {0.27f, 1.28f, 0.01f}},
                                             {"Forearm", {0.33f, 0.99f, 0.02f}},
                                             {"Hand", {0.345f, 0.71f, 0.04f}},
                                             {"dummy_weapon", {0.345f, 0.62f, 0.07f}},
                                             {"Thigh", {0.11f, 0.76f, 0}},
                                             {"Shin", {0.125f, 0.41f, 0.015f}},
                                             {"Foot", {0.13f, 0.09f, -0.01f}},
                                             {"Skirt", {0.11f, 0.8f, 0}},
                                             {"Hem", {0.12f, 0.41f, 0}}};
    ModelData model{.joints = skeleton};
    // Compares whole names, so Arm doesn't match ForearmR. The entry Hand puts HandR at x = 0.345
    // and HandL at -0.345; the ending 02 covers the left weapon joint.
    for (Joint& joint : model.joints)
        for (const auto& [name, at] : places)
            if (joint.name == name || joint.name == name + "R")
                joint.at = at;
            else if (joint.name == name + "L" || joint.name == name + "02")
                joint.at = at * Vec3(-1, 1, 1);
    // Must follow the loop, because the log needs the changed place of the hand. The movements are
    // likewise read with the ape's joints, not with `skeleton`.
    const Joint& hand = *std::ranges::find(model.joints, "dummy_weapon", &Joint::name);
    model.add("Ape", makeSnowApe() + makeBellLog().turned(hand.turn).moved(hand.at).heldBy({"HandR"}));
    model.movements = readMovements(humanMovements, model.joints);
    keepMovements(model, {"Wait", "Armed_Wait", "Walk", "Run", "Attack1", "Attack2", "Attack3", "Threaten", "Smash",
                          "Hurt", "Die"});
    return model;
}

// Creates Crest2 and Crest3, the two looks that `makeCrest` distinguishes.
ModelData makeCrests()
{
    ModelData model{.joints = skeleton};
    for (const int grade : {2, 3}) model.add("Crest" + std::to_string(grade), makeCrest(grade));
    return model;
}

// Creates weapons and mantles of the grades 4 to 7, and the straw hat costume together with its
// hair, once for each sex.
ModelData makeGear()
{
    ModelData model{.joints = skeleton};
    addWeapons(model, 4, 7);
    for (int grade = 4; grade <= 7; ++grade) model.add("Mantle" + std::to_string(grade), makeMantle(grade));
    for (const bool isWoman : {false, true})
        model.add(isWoman ? "StrawHatWoman" : "StrawHat", makeHair({"StrawHat", isWoman}), makeFace(isWoman));
    return model;
}

namespace
{
/// Adds the clothes of each character class to `model`, for men and women. `colors`: the dyes for the classes K, S, B, A, E and
/// D.
void addDyed(ModelData& model, const std::string& name, const std::array<Color, 6>& colors, float much)
{
    for (const bool isWoman : {false, true})
        for (size_t i = 0; i < colors.size(); ++i) {
            // The letters stand in the same order as `colors`; reordering only one of them would
            // give classes each other's dyes. The names become, for example, HempS or CoatDWoman.
            const std::string kind(1, "KSBAED"[i]);
            model.add(name + kind + (isWoman ? "Woman" : ""), dyed(makeClothes({kind, isWoman}), colors[i], much),
                      makeFace(isWoman));
        }
}
} // namespace

/// Creates the models of the Hemp Robe and the Traveller's Coat, for each character class, for men and women. The dyes are
/// chosen so that characters stand out from the ground.
ModelData makeClothing()
{
    ModelData model{.joints = skeleton};
    const Color indigo = hex(0x6FA8C4), darker = hex(0x5F8CA6); // for pale clothes
    addDyed(model, "Hemp", {indigo, darker, indigo, indigo, indigo, darker}, 0.75f);
    addDyed(model, "Coat", {hex(0xA8583C), hex(0xB26A3E), hex(0xA04E34), hex(0x9A5C38), hex(0xBC7450), hex(0x8E4638)},
            0.8f);
    return model;
}

/// Creates the models of the Pine Cloak, for each character class, for men and women. The models are in a separate file,
/// because few characters wear the cloak.
ModelData makeCloaks()
{
    ModelData model{.joints = skeleton};
    addDyed(model, "Pine", {hex(0x4F7A66), hex(0x74804A), hex(0x5C8258), hex(0x5F7A50), hex(0x7C9468), hex(0x4E7F70)},
            0.8f);
    return model;
}

/// Creates simplified characters for crowds. Their clothes differ only by faction, and each class has joints of its own for its
/// weapons.
ModelData makeCrowd()
{
    ModelData model{.joints = skeleton};
    for (const std::string kind : {"K", "S", "B", "A", "E", "D"})
        for (const std::string hand : {"dummy_weapon", "dummy_weapon02"}) {
            // Skips the right-hand joint for A and the left-hand one for all but A and D. This
            // leaves seven new joints: two for D and one for each other class.
            if (hand == "dummy_weapon" ? kind == "A" : kind != "A" && kind != "D") continue;
            // Copies parent, place and turn, so the new joint, such as K_dummy_weapon, hangs on
            // the same hand as the original.
            Joint joint = *std::ranges::find(skeleton, hand, &Joint::name);
            joint.name = kind + "_" + hand;
            model.joints.push_back(joint);
        }
    model.add("Face", makeSmallFace());
    model.add("Hair", makeSmallHair());
    // `makeHair` has no entry for these two kinds, so the crowd takes its hair from
    // `makeSmallHair`.
    for (const std::string kind : {"Order", "Chaos"}) model.add("Armor" + kind, makeClothes({kind, false}));
    // Combat movements only, without emotes.
    model.movements = readMovements(std::string(humanMovements) + rareMovements, model.joints);
    // The crowd mixes all six classes, so it keeps waiting, running and attack movements for
    // several weapons, unlike the villagers.
    keepMovements(model,
                  {"Wait",       "Armed_Wait", "Spear_Wait", "Bow_Wait",   "Bell_Wait",   "Dagger_Wait", "Walk",
                   "Run",        "Spear_Run",  "Bow_Run",    "Dagger_Run", "Unarmed_Run", "Attack1",     "Attack2",
                   "Attack3",    "Whirl",      "Rise",       "Thrust",     "Slam",        "Shoot",       "Volley",
                   "Spell",      "Ward",       "Stab",       "Hurt",       "Kneel_Shoot", "Die",         "Breath",
                   "Pet_Ride",   "Pet_Run",    "Lunge",      "Flurry",     "Flip",        "Thrusts",     "Twirl",
                   "Vault",      "Kick",       "Leap_Shoot", "Turn_Shoot", "Three_Shots", "Float",       "Toll",
                   "Rare_Sword", "Rare_Sabre", "Rare_Spear", "Rare_Bow",   "Rare_Bell",   "Rare_Dagger"});
    return model;
}
