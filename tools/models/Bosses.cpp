/*
 * Turns a table of bosses into meshes and then into the templates that use them. `makeBosses`
 * walks the table, and for each row `assemble` takes the face, clothes, hair, tool and accessories
 * from caches, tints and scales copies of them and hands them to `addBoss`, which stores one or
 * two named meshes in the model. `writeBosses` afterwards goes through the meshes of such a model,
 * finds people again in the table by name, and connects a second mesh through the shared name
 * ending.
 */
#include "models/BossGear.h"
#include "models/Models.h"
#include "models/People.h"
#include "models/TemplateFiles.h"

#include <set>

// Bosses of human shape, assembled from dyed clothes of other characters, their heads and tools, and distinctive objects.

namespace
{
// Rows of the table fill these fields by position, so a new field belongs at the end, with a
// default, or each row must change.
struct Boss
{
    std::string name; // of the mesh. The template of "OldThumb" is monster/old_thumb.json.
    Person clothes;
    std::string hair; // kind of person that has this hair; "Skull": no face either
    Color dye;
    // An empty `tool` leaves the hands free. `controller` is the name of a file in the monster
    // folder, without its ending.
    std::string tool, controller;
    std::vector<std::string> accessories;
    // From 0 to 5, the range that `pennants` accepts; 0 adds none.
    int pennants;
    Color flag;
    // Multiplied with the colours of the face and of bare skin, so the default of white changes
    // nothing.
    Color skin = hex(0xFFFFFF); // tint
};

constexpr const char* ornamentsEnd = ".ornaments"; // end of the name of a second mesh

constexpr Color red = hex(0xD8342A), gold = hex(0xF0A528), blue = hex(0x3C78C8), violet = hex(0x8A4CC0),
                white = hex(0xE8E4DA), green = hex(0x2F9A70), dark = hex(0x3A3644);
constexpr Color wet = hex(0xA8D8D0), rotten = hex(0xC8DCA8), frozen = hex(0x8AB0E8); // tints of skin

// The kinds of clothes and hair are independent: "FifthCaptain" combines the clothes of "K" with
// the hair of "Smith". The skin tint also applies to a skull, as with "IronAbacus".
const std::vector<Boss> bosses{
    // Story, field and dungeons of the day
    {"NineFingerWu", {"Bandit", false}, "Bandit", hex(0x4A3A58), "Sabre", "Bandit", {}, 2, red},
    {"Foreman", {"Smith", false}, "Smith", hex(0xD08A2C), "Sledge", "Bandit", {"MinersLamp"}, 1, gold},
    {"KeeperOfTheDay", {"Elder", false}, "Keeper", hex(0xF2B838), "Spear", "Spear", {"Sun"}, 2, gold},
    {"KeeperOfTheNight", {"Elder", false}, "D", hex(0x34386C), "Spear", "Spear", {"Moon"}, 2, blue},

    // Party dungeons
    {"MoleEyedShu", {"Smith", false}, "Smith", hex(0x6A4E3A), "Pick", "Bandit", {"MoleFace"}, 1, gold},
    {"BatEaredHou", {"D", false}, "D", hex(0x4A4452), "Dagger", "Bandit", {"BatEars"}, 1, violet},
    {"DeepWaterMo", {"Ferryman", false, true}, "Ferryman", hex(0x2C8A94), "Trident", "Spear", {"Weeds"}, 2, green, wet},
    {"ElderTang", {"Elder", false, true}, "Elder", hex(0x8A3EA8), "Cane", "Bandit", {}, 2, violet},
    {"LeftHandLuo", {"S", false}, "D", hex(0x2F8C7C), "", "Fists", {"LeftFist"}, 1, green},
    {"RightHandFan", {"S", false}, "S", hex(0xB8483A), "", "Fists", {"RightFist"}, 1, red},
    {"NoHandsNie", {"Guest", false}, "Guest", hex(0xE8ECF4), "", "Kicks", {"LongSleeves"}, 2, white},
    {"SootyGu", {"Smith", false}, "Smith", hex(0x34302E), "Mallet", "Bandit", {"Coals"}, 2, dark, hex(0x7A6A64)},
    {"KilnMotherTian", {"Matchmaker", true, true}, "Matchmaker", hex(0xE0682C), "Shovel", "Spear", {"Kiln"}, 2, gold},
    {"TenthMaster", {"Blesser", false, true}, "Ferryman", hex(0xE0708A), "Needle", "Bandit", {"Fingers"}, 2, white},
    {"OldThumb", {"Keeper", false, true}, "Keeper", hex(0x9A9484), "Thumb", "Bandit", {}, 2, gold},
    {"CaptainMa", {"B", false}, "B", hex(0x5A7AA8), "Spear", "Spear", {"Horsetail"}, 2, blue},
    {"MarshalQu", {"B", false}, "Bandit", hex(0x8A2438), "Spear", "Spear", {"MarshalsHelmet", "Drum"}, 4, gold},
    {"FirstCaptain", {"K", false}, "K", hex(0x901C26), "Sword", "Bandit", {}, 1, red},
    {"SecondCaptain", {"S", false}, "S", hex(0x901C26), "Sabre", "Bandit", {}, 2, red},
    {"ThirdCaptain", {"B", false}, "B", hex(0x901C26), "Spear", "Spear", {}, 3, red},
    {"FourthCaptain", {"K", true}, "A", hex(0x901C26), "Dagger", "Bandit", {}, 4, red},
    {"FifthCaptain", {"K", false}, "Smith", hex(0x901C26), "Abacus", "Bandit", {"Crown"}, 5, red},

    // The guilds' vault
    {"VaultsKeeper", {"K", false}, "Smith", hex(0xD87A28), "Key", "Bandit", {"Helmet"}, 2, gold},
    {"IronAbacus", {"Giant", false}, "Skull", hex(0x6A7080), "Abacus", "Bandit", {"Beads"}, 2, dark, hex(0x9AA4B8)},
    {"TwiceBuried", {"Elder", false}, "Skull", hex(0x66704C), "Shovel", "Spear", {"Gravestones"}, 1, green, rotten},
    {"Locksmith", {"Giant", false}, "Smith", hex(0xB08A4C), "Padlock", "Bandit", {"KeyRing"}, 2, gold},
    {"HollowMonk", {"Keeper", false}, "Skull", hex(0xE4D8C4), "RingStaff", "Spear", {"Beads", "Hollow"}, 2, white},
    {"DoorItself", {"Giant", false}, "Skull", hex(0x7A4E34), "Club", "Bandit", {"Doorway"}, 0, red, hex(0xD8A888)},
    {"FirstDebtor", {"AuntSu", false, true}, "Elder", hex(0x6A5480), "IronBall", "Bandit", {"Cangue"}, 2, violet},

    // Giants and factions
    {"DarkGiant", {"Giant", false}, "Skull", hex(0x3A2C5C), "Gravestone", "Bandit", {"Graves"}, 0, violet, frozen},
    {"OrdersChampion", {"Giant", false}, "Blesser", hex(0xE8E8F0), "Sword", "Bandit", {"WhiteHelmet"}, 4, blue},
    {"WesternStandardBearer", {"Giant", false}, "Bandit", hex(0xC8A478), "Sabre", "Bandit", {"Standard"}, 0, white},
};

/// Returns a shape from the cache by its name, and creates it on its first use. Ambient occlusion takes long, and bosses share
/// most shapes.
template <class Make> const Piece& cached(const std::string& name, const Make& make)
{
    // Each lambda type instantiates this template anew, so each place that calls it has a map of
    // its own. The key must contain everything on which the result of `make` depends, or a boss
    // gets the shape of another. References stay valid, because a std::map does not move its
    // elements on insertion.
    static std::map<std::string, Piece> all;
    auto found = all.find(name);
    // The two skin colours are the fixed ones, so a dye for the clothes leaves hands and other
    // bare skin alone.
    if (found == all.end()) found = all.emplace(name, Piece(make(), {flesh, womanFlesh})).first;
    return found->second;
}

Shape tinted(const Shape& shape, Color tint)
{
    return shape.changed([&](Point& point) { point.color = point.color * tint; });
}

// Tries the weapons first, then the common tools. Any other name goes to `makeBossTool`, so a
// misspelt tool in the table ends in its exception.
Shape toolOf(const std::string& name)
{
    for (const char* weapon : {"Sword", "Sabre", "Spear", "Dagger"})
        if (name == weapon) return makeWeapon(name, 3);
    for (const char* common : {"Club", "Cane", "Gravestone", "Mallet", "Needle"})
        if (name == common) return makeTool(name);
    return makeBossTool(name);
}

/// Adds a boss to `model`.
void assemble(ModelData& model, const Boss& boss)
{
    const bool isGiant = boss.clothes.kind == "Giant", isSkull = boss.hair == "Skull";
    const auto& [kind, isWoman, isOld] = boss.clothes;
    // Part of the cache keys below, such as " man old", so that sexes and ages do not share a
    // shape.
    const std::string person = std::string(isWoman ? " woman" : " man") + (isOld ? " old" : "");
    // Giants have broad bodies and small heads.
    const Vec3 neck(0, 1.33f, 0), broad = isGiant ? Vec3(1.2f, 1, 1.25f) : Vec3(1, 1, 1);
    auto onNeck = [&](const Shape& head) {
        // Scales around the neck instead of the ground. A point at height 1.63 moves to 1.33 + 0.3
        // * 0.82 = 1.576; without the two moves it would drop to about 1.34, and the head would
        // sink into the chest.
        return isGiant ? head.moved(-neck).scaled(Vec3(1, 1, 1) * 0.82f).moved(neck) : head;
    };

    const Piece& face = cached("face" + (isSkull ? " skull" : person), [&] {
        return isSkull ? makeSkull() : makeFace(isWoman, isOld ? hex(0xEDE6DA) : hex(0x2E1C1A), isOld);
    });
    const Piece& clothes = cached("clothes " + kind + person, [&] { return makeClothes(boss.clothes); });
    // The cached pieces are shared between bosses, so dye, tint and scale work on copies. Only the
    // dyeable part of the clothes takes the dye, while their bare skin gets the same tint as the
    // face to match it.
    std::vector<Shape> parts{onNeck(tinted(face.whole(), boss.skin)),
                             dyed(clothes.dyeable, boss.dye, 0.8f).scaled(broad)};
    if (!clothes.fixed.triangles.empty()) parts.push_back(tinted(clothes.fixed, boss.skin).scaled(broad));
    if (!isSkull) {
        const auto make = [&] { return makeHair({boss.hair, isWoman}); };
        parts.push_back(onNeck(cached("hair " + boss.hair + person, make).whole()));
    }
    if (!boss.tool.empty())
        parts.push_back(cached("tool " + boss.tool, [&] { return inHand(toolOf(boss.tool)); }).whole().scaled(broad));

    std::vector<Shape> ornaments;
    for (const std::string& name : boss.accessories)
        ornaments.push_back(cached(name, [&] { return makeAccessory(name); }).whole());
    // Pennants depend on count and colour, so they are built directly and not cached. Giants carry
    // them further back and larger. A single one also grows inside `pennants`: 1.25 * 1.3 = 1.625
    // for a person of normal size.
    if (boss.pennants > 0)
        ornaments.push_back(
            pennants(boss.pennants, boss.flag, {0, 1.0f, isGiant ? -0.25f : -0.17f}, isGiant ? 1.4f : 1.25f));
    addBoss(model, boss.name, parts, ornaments);
}

/// Returns the name of the template of a mesh: "old_thumb" for "OldThumb".
std::string fileOf(const std::string& name)
{
    std::string file;
    for (const char letter : name) {
        const bool isCapital = letter >= 'A' && letter <= 'Z';
        // The underscore precedes each capital except at the start, so "KeeperOfTheDay" becomes
        // "keeper_of_the_day". Capitals in a row are separated too: "AB" gives "a_b".
        if (isCapital && !file.empty()) file += '_';
        file += isCapital ? static_cast<char>(letter - 'A' + 'a') : letter;
    }
    return file;
}
} // namespace

void addBoss(ModelData& model, const std::string& name, std::vector<Shape> parts, const std::vector<Shape>& ornaments)
{
    // Decides by name whether the ornaments join the first mesh. A new boss of the vault must be
    // entered here as well as where it is built, or its ornaments land in a second mesh.
    static const std::set<std::string> inVault{"VaultsKeeper", "LampSnuffer", "IronAbacus", "TwiceBuried",
                                               "SealBreaker",  "Locksmith",   "HollowMonk", "WeigherOfSouls",
                                               "DoorItself",   "FirstDebtor"};
    if (inVault.contains(name)) {
        parts.insert(parts.end(), ornaments.begin(), ornaments.end());
        model.assemblies.emplace_back(name, parts);
    } else {
        model.assemblies.emplace_back(name, parts);
        // Without ornaments there is no second mesh, and `writeBosses` then adds no child to the
        // template.
        if (!ornaments.empty()) model.assemblies.emplace_back(name + ornamentsEnd, ornaments);
    }
}

ModelData makeBosses()
{
    ModelData model{.joints = humanSkeleton()};
    for (const Boss& boss : bosses) assemble(model, boss);
    // For bosses with models in Villagers.glb
    for (const auto& [name, color] : {std::pair("Ferryman", green), {"Guest", violet}, {"Keeper", gold}})
        model.assemblies.emplace_back(name + std::string(ornamentsEnd), std::vector{pennants(2, color)});
    return model;
}

void writeBosses(const std::filesystem::path& content, const std::string& file, const ModelData& model)
{
    const auto has = [&](const std::string& mesh) {
        return std::ranges::any_of(model.assemblies, [&](const auto& assembly) { return assembly.first == mesh; });
    };
    for (const auto& [name, parts] : model.assemblies) {
        // Ornaments are not creatures of their own. They enter the template of their boss as a
        // child further down.
        if (name.ends_with(ornamentsEnd)) continue;
        const auto person = std::ranges::find(bosses, name, &Boss::name);
        // A name outside the table is taken for an animal: it uses the skeleton in its own model
        // file and the common "Animal" controller, while people share the skeleton of "Human".
        const bool isPerson = person != bosses.end();
        const std::string mesh = "Models/" + file + ".glb#" + name,
                          controller = isPerson ? person->controller : "Animal";
        Json figure{{"components",
                     {{"Skeleton", {{"file", "Models/" + (isPerson ? "Human" : file) + ".glb"}}},
                      {"Animator", {{"controller", "monster/" + controller + ".controller"}}},
                      {"Model", {{"mesh", mesh}}}}}};
        // For "Foreman" the child refers to the mesh "Foreman.ornaments" in the same model file,
        // and the template is monster/foreman.json.
        if (has(name + ornamentsEnd))
            figure["children"]["Ornaments"] = {{"type", "Model"}, {"mesh", mesh + ornamentsEnd}};
        const std::filesystem::path path = content / "monster" / fileOf(name);
        write(path.string() + ".json", figure);
        // Each boss of this model gets its own copy under its template's name. Overwriting lets
        // the tool run again over earlier output; without that option, an existing copy would
        // raise an error.
        if (file == "RatKing") // effects that belong to the model
            copy_file(content / "monster/ratking.asset", path.string() + ".asset",
                      std::filesystem::copy_options::overwrite_existing);
    }
}
