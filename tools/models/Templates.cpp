/*
 * Builds the JSON templates for characters and combat effects in memory, and saves them as files.
 * writeTemplates() is the entry: it goes through the table of classes, joins letters, weapon names
 * and grades to paths and mesh names, and then writes what the classes share. Small builders nest
 * in each other: part() or surface() wraps model(), edged() adds a rim, and the writers add tweens
 * and children. Mesh and clip names are plain strings, which must match the model files exactly.
 * The coloured blows differ, as they are edited copies of templates that must already be in the
 * content folder.
 */
#include "models/Models.h"
#include "models/People.h"
#include "models/TemplateFiles.h"

#include <cstring>
#include <fstream>
#include <stdexcept>

// Templates that the game loads for a character, with names built from its class and items.

namespace
{
using States = std::vector<Json>;

// These strings become parts of names. The letter "K" and the weapon "Sword" give the folder PC_K,
// the mesh Human.glb#HairK, the file Sword_01.json and the clips Enter_Sword and Last_Sword. A new
// letter or weapon needs meshes and clips with such names.
struct Class
{
    std::string letter, weapon, stance, run;
    // Animation clips
    std::array<std::string, 3> attacks; // two basic attacks, and the strongest one
    // actionsOf() reads element `skill - 1` for the skills 1 to 7, so the order here decides which
    // skill plays which clip.
    std::array<std::string, 7> skills;  // the last one is the rare skill
};
// The position of a class counts too: writeTemplates() numbers the moonlight effects by it, so K
// gets Moonlight_1 and D gets Moonlight_6. A class inserted before others would renumber their
// files.
const std::vector<Class> classes{
    {"K",
     "Sword",
     "Armed_Wait",
     "Run",
     {"Attack1", "Attack2", "Attack3"},
     {"Attack3", "Whirl", "Lunge", "Rise", "Flurry", "Flip", "Rare_Sword"}},
    {"S",
     "Sabre",
     "Armed_Wait",
     "Run",
     {"Attack2", "Attack1", "Whirl"},
     {"Attack3", "Flip", "Whirl", "Kick", "Flurry", "Rise", "Rare_Sabre"}},
    {"B",
     "Spear",
     "Spear_Wait",
     "Spear_Run",
     {"Thrust", "Attack2", "Whirl"},
     {"Thrust", "Thrusts", "Twirl", "Vault", "Whirl", "Attack3", "Rare_Spear"}},
    {"A",
     "Bow",
     "Bow_Wait",
     "Bow_Run",
     {"Shoot", "Kneel_Shoot", "Volley"},
     {"Shoot", "Volley", "Kneel_Shoot", "Leap_Shoot", "Turn_Shoot", "Three_Shots", "Rare_Bow"}},
    {"E",
     "Bell",
     "Bell_Wait",
     "Spear_Run",
     {"Spell", "Ward", "Slam"},
     {"Slam", "Spell", "Ward", "Float", "Toll", "Twirl", "Rare_Bell"}},
    {"D",
     "Dagger",
     "Dagger_Wait",
     "Dagger_Run",
     {"Stab", "Attack2", "Whirl"},
     {"Flip", "Stab", "Whirl", "Flurry", "Rise", "Attack3", "Rare_Dagger"}},
};

// Adds a space after each colon and comma of the compact dump, which gives `{"a": 1, "b": 2}`. The
// loop does not track quotes, so a colon or comma inside a string would get a space as well, and
// the value would change.
std::string textOf(const Json& json)
{
    std::string text;
    for (const char letter : json.dump()) { // texts contain none of these characters
        text += letter;
        if (letter == ':' || letter == ',') text += ' ';
    }
    return text;
}

} // namespace

void write(const std::filesystem::path& path, const Json& json)
{
    // An output stream creates a file but no folders, so they have to exist before it opens.
    std::filesystem::create_directories(path.parent_path());
    std::ofstream file(path);
    // The key "while" marks an animation controller. All values beside it, such as "once", must be
    // lists then, because the loops below put each of their elements on its own line.
    if (json.contains("while")) {
        file << "{";
        const char* separator = "\n";
        for (const auto& [name, states] : json.items()) {
            // std::exchange returns the current separator and stores the one for the next round.
            // The first entry thus follows the bracket without a comma, and no comma is left after
            // the last one.
            file << std::exchange(separator, ",\n") << "    \"" << name << "\": [";
            const char* comma = "\n";
            for (const Json& state : states) file << std::exchange(comma, ",\n") << "        " << textOf(state);
            file << "\n    ]";
        }
        file << "\n}\n";
    } else {
        file << textOf(json) << '\n';
    }
    // This also catches a file that could not be opened, since such a stream ignores all output
    // and stays in its failed state.
    if (!file) throw std::runtime_error("cannot write " + path.string());
}

namespace
{
Json model(const std::string& mesh, const Json& look = {})
{
    Json model{{"mesh", "Models/" + mesh}};
    // A look that is not given is null, not an empty object, so the key is left out entirely.
    if (!look.is_null()) model["look"] = look;
    return model;
}
Json part(const Json& model) { return {{"components", {{"Model", model}, {"PartsInfo", Json::object()}}}}; }

/// Writes the eight glow effects of a kind of weapon, such as "Sword", for increasing enchantment levels.
void writeGlows(const std::filesystem::path& folder, const std::string& weapon)
{
    // The number of colours sets the number of files, and their order sets the level: the first
    // colour goes to _Glow_1, the last to _Glow_8.
    const std::array<const char*, 8> colors{"#8FA8C8", "#6FB4F0", "#58C8E0", "#60D890",
                                            "#E8D060", "#F0A040", "#F07048", "#D878F0"};
    for (size_t step = 0; step < colors.size(); ++step) {
        // The opacity is appended to the colour as two digits, from "20" at the first step to "55"
        // at the last. It must keep exactly two digits, so more or larger steps must not take it
        // past 99.
        const std::string color = colors[step], alpha = std::to_string(20 + 5 * step);
        Json glow = model("Human.glb#" + weapon + "3", {{"tint", color + alpha},
                                                        {"outline", color},
                                                        {"outlineWidth", static_cast<double>(5 + step) / 1000},
                                                        {"unlit", true},
                                                        {"adds", true}});
        // The flag belongs to the component, beside "look" and not in it, so it is added after
        // model() has built both.
        glow["castsShadow"] = false;
        write(folder / (weapon + "_Glow_" + std::to_string(step + 1) + ".json"), {{"components", {{"Model", glow}}}});
    }
}

/// Writes the moonlight effect, which players can buy, for the weapon of a class.
void writeMoonlight(const std::filesystem::path& folder, const std::string& weapon, size_t number)
{
    // There is one effect for each class, not for each grade; like the glows, it uses the mesh of
    // grade 3.
    const Json glow = model("Human.glb#" + weapon + "3",
                            {{"tint", "#8FB4FF50"}, {"outline", "#9CC8FF"}, {"outlineWidth", 0.014}, {"adds", true}});
    const Json pulse{{"from", "#8FB4FF30"}, {"to", "#D8E8FFB0"}, {"duration", 0.9}, {"plays", "PingPong"}};
    write(folder / ("Moonlight_" + std::to_string(number) + ".json"),
          {{"components", {{"Model", glow}, {"TweenColor", pulse}}}});
}

/// Duration and fade curve of a ground effect.
struct Fade
{
    double seconds;
    Json curve;
};

// `color` must have the form "#RRGGBB", because the two digits for opacity are appended here. The
// look and the start of the tween both have opacity 00, so the surface does not flash up before
// the fade begins.
Json surface(const std::string& mesh, const std::string& color, const Fade& fade)
{
    const Json tint{{"from", color + "00"}, {"to", color + "E0"}, {"duration", fade.seconds}, {"curve", fade.curve}};
    return {
        {"components",
         {{"Model", model("Effects.glb#" + mesh, {{"tint", color + "00"}, {"unlit", true}})}, {"TweenColor", tint}}}};
}

/// Returns a coloured area mark with a pale outline. The outline helps colour-blind players to see the mark.
Json edged(const std::string& mesh, const std::string& color, const Fade& fade)
{
    // Each shape that comes here needs a second mesh whose name ends in "Rim", such as LaneRim for
    // Lane. Both surfaces get the same fade, so the outline vanishes together with the area.
    Json made = surface(mesh, color, fade);
    made["children"]["Light"] = surface(mesh + "Rim", "#FFF4E0", fade);
    return made;
}

// `parts` becomes "children", so it must be an object that maps names to nodes, not a list.
void writeMark(const std::filesystem::path& folder, const std::string& name, const Json& parts)
{
    write(folder / ("FX_UI_AttRange_" + name + ".json"),
          {{"components", {{"GroundMark", Json::object()}}}, {"children", parts}});
}

/// Writes the ground mark for a player's attack. The mark grows briefly and fades.
void writeBlow(const std::filesystem::path& folder, const std::string& name, const std::string& shape, Vec2 size,
               const std::string& color, double seconds)
{
    Json ground = edged(shape, color, {seconds, {{0, 0.4}, {0.2, 1}, {0.55, 0.8}, {1, 0}}});
    // A mark with size 1.9 and 0.45 s grows from 0.665 to 1.9 in 0.1575 s, and then keeps its size
    // while it fades. `size.y` is the depth along z; the height stays 1. The rim is a child of
    // this node and grows with it.
    ground["components"]["TweenScale"] = {{"from", {size.x * 0.35, 1, size.y * 0.35}},
                                          {"to", {size.x, 1, size.y}},
                                          {"duration", seconds * 0.35},
                                          {"easing", "EaseOut"}};
    writeMark(folder, name, {{"Shape", ground}});
}

/// Writes the telegraph of a monster's skill: a ground mark that announces the hit. The game adapts the size and the duration
/// of the mark to the skill.
void writeSpell(const std::filesystem::path& folder, const std::string& name, const std::string& shape, Vec2 size,
                const std::string& color)
{
    // The fade is tied to the growth of 3 s below. The mark keeps its strength until 0.9 of 3.4 s,
    // which is 3.06 s, just after the growth ends. It then brightens until about 3.3 s and is gone
    // at 3.4 s.
    const Fade fade{3.4, {{0, 0.4}, {0.1, 0.8}, {0.9, 0.8}, {0.97, 1}, {1, 0}}};
    // Takes the node by value, so it adds the tween to a copy and returns that.
    auto growing = [&](Json part, double from, const Json& curve) {
        part["components"]["TweenScale"] = {{"from", {size.x * from, 1, size.y * from}},
                                            {"to", {size.x, 1, size.y}},
                                            {"duration", 3},
                                            {"curve", curve}};
        return part;
    };
    // The edge reaches its full size after 0.3 s and shows the whole area early. The fill starts
    // at 5% and takes the full 3 s, so it shows how much time is left. A full circle has a fill
    // mesh of its own, "Danger", which needs no rim because it goes through surface() directly.
    writeMark(
        folder, name,
        {{"Edge", growing(edged(shape, color, fade), 0.35, {{0, 0}, {0.1, 1}, {1, 1}})},
         {"Fill", growing(surface(shape == "Sector360" ? "Danger" : shape, color, fade), 0.05, {{0, 0}, {1, 1}})}});
}

void writeMarks(const std::filesystem::path& folder)
{
    struct Shape
    {
        // `end` is the last part of the file name: "K_01" leads to FX_UI_AttRange_K_01.json.
        std::string end, mesh;
        Vec2 size;
    };
    // Basic attacks by class, and skills.
    const std::vector<Shape> plain{{"K_01", "Sector90", {1.9f, 1.9f}}, {"S_01", "Sector90", {2.1f, 2.1f}},
                                   {"B_01", "Lane", {0.7f, 3}},        {"A_01", "Lane", {0.45f, 5}},
                                   {"E_01", "Sector90", {2.6f, 2.6f}}, {"D_01", "Sector90", {1.6f, 1.6f}}},
        skills{{"1d", "Lane", {1, 4}},
               {"90d", "Sector90", {4, 4}},
               {"180d", "Sector180", {4, 4}},
               {"360d", "Sector360", {4, 4}}};
    const std::string own = "#58B8FF", others = "#F04830";
    // Each attack gets two files that differ only in colour and in the prefix "R", such as K_01
    // and RK_01.
    for (const auto& [end, mesh, size] : plain) {
        writeBlow(folder, end, mesh, size, own, 0.45);
        writeBlow(folder, "R" + end, mesh, size, others, 0.45);
    }
    // Skills have a third file, the telegraph, in the same red as the marks of others. "90d" leads
    // to Chr_90d, RChr_90d and Mon_90d.
    for (const auto& [end, mesh, size] : skills) {
        writeBlow(folder, "Chr_" + end, mesh, size, own, 0.8);
        writeBlow(folder, "RChr_" + end, mesh, size, others, 0.8);
        writeSpell(folder, "Mon_" + end, mesh, size, others);
    }
}

/// Writes the ice that a monster's skill leaves on the ground, in a sector of `degrees`. The ice melts at the end. The game
/// scales it to the skill.
void writeFrost(const std::filesystem::path& folder, double degrees)
{
    // The cast to int keeps decimals out of the names: 90.0 gives "90", and with it the mesh
    // Frost90 and the file Frost_90d.json.
    const std::string angle = std::to_string(static_cast<int>(degrees)), color = "#D6F0FF";
    const Json sheet{{"type", "Model"},
                     {"mesh", "Models/Effects.glb#Frost" + angle},
                     {"look", {{"tint", color + "00"}, {"unlit", true}}},
                     {"components",
                      {{"TweenColor",
                        {{"from", color + "00"},
                         {"to", color + "FF"},
                         {"duration", 4},
                         {"curve", {{0, 0}, {0.03, 1}, {0.75, 0.9}, {1, 0}}}}}}}};
    Json effect{
        {"children", {{"Ground", {{"components", {{"GroundMark", Json::object()}}}, {"children", {{"Ice", sheet}}}}}}}};
    // One shard for every 18 degrees: 5 for 90 degrees, 10 for 180 and 20 for 360.
    const int shards = static_cast<int>(degrees / 18);
    for (int i = 0; i < shards; ++i) {
        // Spreads the shards evenly over 92% of the sector, centred straight ahead, and converts
        // degrees to radians. For the first of 5 shards in 90 degrees, `part` is 0.1 and the angle
        // is -0.4 * 90 * 0.92 = -33.12 degrees, or about -0.578.
        const double part = (i + 0.5) / shards, turn = (part - 0.5) * degrees * 0.92 / 57.29578;
        // Distances repeat after three shards and heights after two, so neighbours always differ
        // in both.
        const double away = std::array{0.88, 0.5, 0.7}[static_cast<size_t>(i % 3)], high = i % 2 ? 0.075 : 0.11;
        // Three decimals keep the noise of binary fractions out of the JSON text.
        const auto rounded = [](double number) { return std::round(number * 1000) / 1000; };
        // The shard is lowered by 0.3 of its final scale, which is 0.033 for a scale of 0.11. It
        // shoots up from almost nothing, overshoots to 1.15 after 0.16 s and settles at 0.28 s.
        // Its 4 s equal those of the sheet, so that both end together.
        const Json ice{{"type", "Model"},
                       {"mesh", "Models/Effects.glb#Shard"},
                       {"look", {{"tint", "#A8DCFFE0"}, {"unlit", true}}},
                       {"position", {0, rounded(-0.3 * high), 0}},
                       {"rotation", {i % 3 * 9 - 9, i * 40, 8 - i % 4 * 6}},
                       {"scale", 0.01},
                       {"components",
                        {{"TweenScale",
                          {{"from", {0.01, 0.001, 0.01}},
                           {"to", {high, high, high}},
                           {"duration", 4},
                           {"curve", {{0, 0}, {0.04, 1.15}, {0.07, 1}, {0.8, 0.9}, {1, 0}}}}}}}};
        // The outer node holds the place on a circle of radius 1 or less, with z ahead: the first
        // shard of 90 degrees is at about (-0.481, 0, 0.737). Each shard has its own ground node
        // instead of sharing that of the sheet.
        effect["children"]["Shard" + std::to_string(i + 1)] = {
            {"position", {rounded(away * std::sin(turn)), 0, rounded(away * std::cos(turn))}},
            {"children",
             {{"Ground", {{"components", {{"GroundMark", Json::object()}}}, {"children", {{"Ice", ice}}}}}}}};
    }
    write(folder / ("Frost_" + angle + "d.json"), effect);
}

/// Returns the animation states for actions such as attacks, skills and emotes.
States actionsOf(const Class& c)
{
    States states;
    // For actions whose clip follows the attack speed. States that should ignore it are pushed
    // directly, without "speed".
    auto add = [&](int action, const std::string& clip) {
        states.push_back({{"when", "Action=" + std::to_string(action)}, {"clip", clip}, {"speed", "AttackSpeed"}});
    };
    add(10101, c.attacks[0]);
    add(10112, "Punch");
    add(10113, "Kick");
    // The second number is an index into `attacks`, so 10131 and 10134 play the strongest one. The
    // first pair alone sets the type of the list, and the others convert to it.
    for (const auto& [action, attack] :
         {std::pair(10126, 0), {10127, 1}, {10128, 0}, {10129, 1}, {10130, 0}, {10131, 2}, {10134, 2}})
        add(action, c.attacks[static_cast<size_t>(attack)]);
    // Skill previews look up the animation by this name: "AMCK0201".
    for (const int faction : {1, 2, 3})
        for (int skill = 1; skill <= 7; ++skill) {
            // Faction 1 and skill 1 give the action 10201; faction 3 and skill 7 give 30207.
            add(faction * 10000 + 200 + skill, c.skills[static_cast<size_t>(skill - 1)]);
            // Names the state that add() has just appended, so no other state may be pushed in
            // between. Factions 1 and 2 share the names with "AMC", and the clips behind them are
            // the same.
            states.back()["name"] = (faction == 3 ? "BMC" : "AMC") + c.letter + "020" + std::to_string(skill);
        }
    for (const auto& [action, clip] : {std::pair(10107, "Breath"), {10114, "Hurt"}, {10135, "Hurt"}})
        states.push_back({{"when", "Action=" + std::to_string(action)}, {"clip", clip}});
    states.push_back({{"when", "LastSpecialAttack"}, {"clip", "Last_" + c.weapon}});
    // Numbers come from the order of the clips: "Gasp" is 801, "Bow" is 806 and the last "Shy" is
    // 814. A clip inserted in the middle would shift all that follow.
    int emotion = 801;
    for (const char* clip : {"Gasp", "Shy", "Think", "Cheer", "Yawn", "Bow", "Applaud", "Cheer", "Beg", "Cheer",
                             "Think", "Cry", "Yawn", "Shy"})
        states.push_back({{"when", "Emotion_Action=" + std::to_string(emotion++)}, {"clip", clip}});
    return states;
}

/// Writes effects of blows in the colours of other fighters: sabres (S), daggers (D), and monsters (M). The originals are golden.
void writeColoredBlows(const std::filesystem::path& folder)
{
    struct Colors
    {
        // `ending` is appended to the name of the source file, so "Slash" becomes Slash_S.json.
        // Light, medium and dark tones of the source turn into `pale`, `bright` and `deep`.
        std::string ending, pale, bright, deep;
        std::vector<std::string> effects;
    };
    const std::vector<Colors> all{
        {"_S", "#D4F2FF", "#6CCBFF", "#3A8CFF", {"Slash", "Slash_Heavy", "Whirl"}},
        {"_D", "#ECDCFF", "#BC90FF", "#8450F4", {"Slash", "Slash_Heavy", "Whirl"}},
        {"_M", "#FFDCCC", "#FF9A78", "#D8603C", {"Slash", "Slash_Heavy", "Whirl", "Thrust", "Stab"}}};
    for (const Colors& colors : all)
        for (const std::string& effect : colors.effects) {
            // The golden template is read as plain text and is never changed itself, so this can
            // run repeatedly with the same result.
            std::ifstream source(folder / (effect + ".json"));
            std::string text(std::istreambuf_iterator<char>(source), {});
            // The replacements run one after another on the same text, so no new colour may equal
            // a colour that is searched for later. The first pair makes the type of the list a C
            // string and a std::string, hence the explicit std::string in the last pair. The
            // quotes around "adds" limit the match to the whole word.
            for (const auto& [from, to] : {std::pair("#FFE9B8", colors.pale),
                                           {"#FFF2CC", colors.pale},
                                           {"#EAF2FF", colors.pale},
                                           {"#FFFFFF", colors.pale},
                                           {"#FFC85C", colors.bright},
                                           {"#FFC060", colors.bright},
                                           {"#B8A0FF", colors.bright},
                                           {"#FF9A3A", colors.deep},
                                           {"#FF7A28", colors.deep},
                                           {"#8060E0", colors.deep},
                                           // Added to the colours of the ground, blue would be white.
                                           {R"("adds")", std::string(R"("unlit")")}})
                for (size_t at = 0; (at = text.find(from, at)) != text.npos; at += to.size())
                    text.replace(at, std::strlen(from), to);
            std::ofstream(folder / (effect + colors.ending + ".json")) << text;
        }
}

void writeControllers(const std::filesystem::path& folder, const Class& c)
{
    States actions = actionsOf(c);
    // State names such as "Run" are the same for all classes, while the clips differ. "Run=2"
    // stands before the broader "Run", and the state without a condition comes last, so a search
    // from the top finds the most specific state first.
    write(folder / "PlayerController" / ("PC_" + c.letter + "_AnimatorController.controller"),
          {{"once", actions},
           {"while",
            {{{"when", "Die"}, {"clip", "Die"}, {"alone", true}},
             {{"when", "Pet_Run"}, {"clip", "Pet_Run"}, {"alone", true}, {"sits", true}},
             {{"when", "Pet_Ride"}, {"clip", "Pet_Ride"}, {"alone", true}, {"sits", true}},
             {{"when", "Run=2"}, {"name", "Run"}, {"clip", "Unarmed_Run"}, {"interrupts", true}},
             {{"when", "Run"}, {"name", "Run"}, {"clip", c.run}, {"interrupts", true}},
             {{"when", "Talk"}, {"name", "Talk_Wait"}, {"clip", c.weapon == "Spear" ? "Spear_Rest" : "Rest"}},
             {{"when", "Armed"}, {"name", "Armed_Wait"}, {"clip", c.stance}},
             {{"name", "UnArmed_Male_Wait"}, {"clip", "Wait"}}}}});
    // Animations of character creation and selection.
    actions.push_back({{"when", "anim_Start"}, {"name", "CharacterCreate_Start"}, {"clip", "Enter_" + c.weapon}});
    // `actions` has one more state by now, the entrance. It is added after the controller for play
    // was written, which therefore does not contain it.
    const Json shown{{"once", actions}, {"while", {{{"name", "CharacterCreate_Armed_Wait"}, {"clip", c.stance}}}}};
    for (const std::string scene : {"Create", "Select"})
        write(folder / "CharacterCreate" / ("PC_" + c.letter + "_Character" + scene + ".controller"), shown);
}
} // namespace

void writeTemplates(const std::filesystem::path& content)
{
    const std::filesystem::path characters = content / "Character";
    // The return type is spelled out because a lambda cannot deduce one from a braced list.
    auto node = [](const std::string& file) -> Json {
        return {{"components", {{"Skeleton", {{"file", "Models/" + file}}}, {"Animator", Json::object()}}}};
    };
    for (const Class& c : classes) {
        const std::filesystem::path own = characters / ("PC_" + c.letter);
        write(own / ("PC_" + c.letter + "_NODE.json"), node("Human.glb"));
        // The ending is appended to mesh names: HairK is for men and HairKWoman for women. File
        // names are equal for both, and the folder tells them apart.
        for (const std::string end : {"", "Woman"}) {
            const std::filesystem::path parts = own / (end.empty() ? "Parts_M" : "Parts_F");
            Json hair = part(model("Human.glb#Hair" + c.letter + end));
            write(parts / "Hair.json", hair);
            // The plain hair is saved before this loop adds a crest. The second round overwrites
            // the crest of the first, because both use the same key.
            for (const std::string grade : {"2", "3"}) {
                hair["children"]["crest"]["components"]["Model"] = model("Crests.glb#Crest" + grade);
                write(parts / ("Hair_Grade" + grade + ".json"), hair);
            }
            // "Body" and "Hemp_Robe" share a mesh and differ in tint only. The names are C
            // strings, so one side of the comparison is made a std::string to compare text and not
            // pointers.
            for (const auto& [name, mesh] : {std::pair("Body", "Clothing.glb#Hemp"),
                                             {"Hemp_Robe", "Clothing.glb#Hemp"},
                                             {"Travellers_Coat", "Clothing.glb#Coat"},
                                             {"Crane_Robe", "Human.glb#Armor"}})
                write(parts / (std::string(name) + ".json"),
                      part(model(mesh + c.letter + end,
                                 {{"tint", name == std::string("Body") ? "#C8BCAA" : "#FFFFFF"}})));
            for (const auto& [name, mesh, grade] : {std::tuple("Pine_Cloak", "Cloaks.glb#Pine", "4"),
                                                    {"Tiger_Robe", "Human.glb#Armor", "5"},
                                                    {"Lotus_Robe", "Human.glb#Armor", "6"},
                                                    {"Phoenix_Robe", "Human.glb#Armor", "7"}})
            {
                // The mantle is a child node with its own model from another file, numbered by
                // grade: Tiger_Robe gets Mantle5.
                Json robe = part(model(mesh + c.letter + end));
                robe["children"]["mantle"]["components"]["Model"] = model(std::string("Gear.glb#Mantle") + grade);
                write(parts / (std::string(name) + ".json"), robe);
            }
        }
        // Meshes of the grades 1 to 3 are in Human.glb, and those of 4 to 7 in Gear.glb.
        for (int grade = 1; grade <= 7; ++grade)
            write(characters / "Weapon" / ("WP_" + c.letter) / (c.weapon + "_0" + std::to_string(grade) + ".json"),
                  {{"components",
                    {{"Model", model((grade <= 3 ? "Human.glb#" : "Gear.glb#") + c.weapon + std::to_string(grade))}}}});
        writeGlows(content / "fx" / "7_item", c.weapon);
        // The index is the distance of `c` from the start of the vector, so the loop must take `c`
        // by reference; a copy would have an unrelated address.
        writeMoonlight(content / "fx" / "7_item", c.weapon, static_cast<size_t>(&c - classes.data()) + 1);
        writeControllers(content / "_ExtraBundles", c);
    }
    writeMarks(content / "fx" / "5_ui");
    writeColoredBlows(content / "fx" / "2_player");
    for (const double degrees : {90, 180, 360}) writeFrost(content / "fx" / "3_state", degrees);
    // None of the calls to write() puts a file into this folder, so it is created here before the
    // leaf is painted.
    std::filesystem::create_directories(content / "fx" / "6_world");
    paintLeaf(content / "fx" / "6_world" / "Leaf.png");
    // Costumes are equal for all classes, and include hair.
    for (const std::string end : {"", "Woman"}) {
        // The files are stored once, under PC_K, although their meshes come from the sets of E and
        // S.
        const std::filesystem::path parts = characters / "PC_K" / (end.empty() ? "Parts_M" : "Parts_F");
        write(parts / "Lantern_Robe.json", part(model("Human.glb#ArmorE" + end, {{"tint", "#FFDFA0"}})));
        write(parts / "Lantern_Hair.json", part(model("Human.glb#HairE" + end)));
        write(parts / "Straw_Hat.json", part(model("Gear.glb#StrawHat" + end)));
        write(parts / "Bamboo_Robe.json", part(model("Human.glb#ArmorS" + end, {{"tint", "#A8D098"}})));
    }
    const std::filesystem::path faces = characters / "Common";
    write(faces / "PC_Face_M" / "Face.json", part(model("Human.glb#Face")));
    write(faces / "PC_Face_F" / "Face.json", part(model("Human.glb#FaceWoman")));
    write(faces / "PC_Face_C" / "Face_EX.json",
          part(model("Human.glb#FaceNear",
                     {{"picture", "Character/Common/PC_Face_C/Face.png"}, {"part", {0, 0.5, 0.5, 1}}})));
    // Comes after Face_EX.json, since write() creates the folder PC_Face_C for it. That template
    // refers to this picture by its path.
    paintFaces(faces / "PC_Face_C" / "Face.png");

    // The simpler figures from Crowd.glb have one set of parts, in the folders for men, and no
    // variants by class.
    const std::filesystem::path low = characters / "PC_K";
    write(low / "PC_LOW_NODE.json", node("Crowd.glb"));
    write(faces / "PC_Face_M" / "Low_Face.json", part(model("Crowd.glb#Face")));
    for (const auto& [name, mesh] :
         {std::pair("Low_Hair", "Hair"), {"Low_Body_Order", "ArmorOrder"}, {"Low_Body_Chaos", "ArmorChaos"}})
        write(low / "Parts_M" / (std::string(name) + ".json"), part(model(std::string("Crowd.glb#") + mesh)));
}
