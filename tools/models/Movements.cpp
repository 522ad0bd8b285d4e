#include "models/Movements.h"

#include <sstream>
#include <stdexcept>

namespace
{
struct Key
{
    float time, value;
};

/// The value at a moment, on a smooth curve that is level at its highest and lowest keys and never swings beyond them.
float valueAt(const std::vector<Key>& keys, float time, float length, bool loops)
{
    if (keys.size() == 1) return keys[0].value;
    size_t i = 0;
    while (i + 2 < keys.size() && time > keys[i + 1].time) ++i;
    auto rise = [&](size_t from) { // between a key and the next
        return (keys[from + 1].value - keys[from].value) / std::max(keys[from + 1].time - keys[from].time, 1e-4f);
    };
    auto slope = [&](size_t key) {
        const bool isEnd = key == 0 || key + 1 == keys.size();
        if (isEnd && !loops) return 0.0f;
        const float before = isEnd ? rise(keys.size() - 2) : rise(key - 1), after = isEnd ? rise(0) : rise(key);
        return before * after <= 0 ? 0 : 2 * before * after / (before + after);
    };
    const float width = std::max(keys[i + 1].time - keys[i].time, 1e-4f);
    const float t = std::clamp((time - keys[i].time) / width, 0.0f, 1.0f), t2 = t * t, t3 = t2 * t;
    return (2 * t3 - 3 * t2 + 1) * keys[i].value + (t3 - 2 * t2 + t) * width * slope(i) +
           (3 * t2 - 2 * t3) * keys[i + 1].value + (t3 - t2) * width * slope(i + 1);
}

using Curves = std::map<std::string, std::vector<Key>>; // "ArmR x"

Movement sample(Movement movement, const Curves& curves, const std::vector<Joint>& joints)
{
    const int count = static_cast<int>(std::lround(movement.length * Movement::perSecond)) + 1;
    auto at = [&](const std::string& name, float time) {
        const auto found = curves.find(name);
        return found == curves.end() ? 0 : valueAt(found->second, time, movement.length, movement.loops);
    };
    for (const Joint& joint : joints) {
        auto& turns = movement.turns[joint.name];
        for (int i = 0; i < count; ++i) {
            const float time = movement.length * static_cast<float>(i) / static_cast<float>(count - 1);
            auto of = [&](const std::string& bone) {
                return Vec3(at(bone + " x", time), at(bone + " y", time), at(bone + " z", time));
            };
            Vec3 angles = of(joint.name);
            // A skirt follows the legs in it, a cape the wind that moves the hair.
            const char side = joint.name.back();
            if (joint.name.starts_with("Skirt")) angles += of(std::string("Thigh") + side) * 0.92f;
            if (joint.name.starts_with("Hem")) angles += of(std::string("Shin") + side) * 0.85f;
            if (joint.name == "Cape") angles += of("Hair") * 0.6f;
            turns.push_back(Quat::euler(joint.turn) * Quat::euler(angles));
            if (&joint == &joints.front())
                movement.moves.push_back(joint.at + Vec3(at(joint.name + " aside", time), at(joint.name + " up", time),
                                                         at(joint.name + " ahead", time)));
        }
        if (joint.turn == Vec3() && std::ranges::all_of(turns, [](const Quat& q) { return q == Quat(); }))
            movement.turns.erase(joint.name);
    }
    return movement;
}
} // namespace

std::vector<Movement> readMovements(const char* text, const std::vector<Joint>& joints)
{
    std::vector<Movement> made;
    std::map<std::string, Curves> all;
    Movement now;
    auto finish = [&] {
        if (!now.name.empty()) made.push_back(sample(now, all[now.name], joints));
    };
    std::istringstream lines(text);
    for (std::string line; std::getline(lines, line);) {
        std::istringstream words(line);
        std::string first, second;
        if (!(words >> first)) continue;
        if (line[0] != ' ') {
            finish();
            std::string seconds, loop;
            now = {.name = first};
            words >> now.length >> seconds >> loop;
            now.loops = loop == "loop";
            if (now.length <= 0) throw std::runtime_error("no length: " + line);
            continue;
        }
        Curves& curves = all[now.name];
        words >> second;
        if (first == "like") {
            curves = all.at(second);
            continue;
        }
        if (first == "begin" || first == "blow") { // what the game waits for: an attack begins; it hits
            const std::string length = std::to_string(now.length).substr(0, 4);
            std::string hits = "1";
            words >> hits;
            std::string data = R"({"_fxList":[],"_sndList":[],"_exfxList":[],)";
            data += first == "begin" ? R"("_infoList":[{"_AniLength":)" + length + R"(,"_HitCount":)" + hits +
                                           R"(,"_BlendTime":)" + length + R"(}],"_hitList":[],"_shakeList":[],)"
                                     : R"("_infoList":[],"_hitList":[{}],"_shakeList":[{"_intensity":1}],)";
            now.events.push_back({std::stof(second), "funcTriggerData", data + R"("_animationType":1})"});
            continue;
        }
        std::vector<Key> keys;
        std::vector<std::string> values;
        for (std::string value; words >> value;) values.push_back(value);
        if (values.empty()) throw std::runtime_error("no values: " + line);
        for (size_t i = 0; i < values.size(); ++i) {
            const size_t colon = values[i].find(':');
            const float even =
                values.size() > 1 ? now.length * static_cast<float>(i) / static_cast<float>(values.size() - 1) : 0;
            keys.push_back(colon == std::string::npos
                               ? Key{even, std::stof(values[i])}
                               : Key{std::stof(values[i]), std::stof(values[i].substr(colon + 1))});
        }
        if (first.back() != '~') {
            curves[first + " " + second] = keys;
            continue;
        }
        first.pop_back();
        curves[first + "L " + second] = keys;
        std::vector<Key> later;
        const float half = now.length / 2;
        if (!now.loops || keys.size() == 1)
            later = keys;
        else
            for (int i = 0; i <= 16; ++i) {
                const float time = now.length * static_cast<float>(i) / 16;
                later.push_back({time, valueAt(keys, std::fmod(time + half, now.length), now.length, true)});
            }
        if (second != "x") // about the other axes, the sides are mirrored
            for (Key& key : later) key.value = -key.value;
        curves[first + "R " + second] = later;
    }
    finish();
    return made;
}

// ---- People

const char* const humanMovements = R"(

Wait 2.4 s loop
    Bip01 up 0 -0.012 0
    Chest x 0 2.5 0
    Head x 0 -2 0
    ArmL z -7 -9 -7
    ArmR z 7 9 7
    ForearmL x -14 -18 -14
    ForearmR x -14 -18 -14
    ThighL z -3
    ThighR z 3
    Hair x 4 8 4

Armed_Wait 1.6 s loop
    Bip01 up -0.07 -0.09 -0.07
    Bip01 y -28
    Chest x 8 10 8
    Chest y 10
    Head y 18
    Head x -6 -8 -6
    ThighL x -38 -40 -38
    ThighL z -8
    ThighR x 16 18 16
    ThighR z 10
    ShinL x 38 42 38
    ShinR x 26 30 26
    FootL x 0
    FootR x -34
    ArmR x -38 -42 -38
    ArmR z 24
    ForearmR x -62 -58 -62
    ArmL x -22 -26 -22
    ArmL z -30
    ForearmL x -70 -66 -70
    HandR x 20
    Hair x 8 14 8

Walk 1.0 s loop
    Bip01 up -0.01 0.012 -0.01 0.012 -0.01
    Thigh~ x -24 0 22 -4 -24
    Shin~ x 4 8 22 46 4
    Foot~ x -6 0 14 6 -6
    Arm~ x 22 -22 22
    Arm~ z -7
    Forearm~ x -12 -26 -12
    Chest y 5 -5 5
    Hair x 6 12 6 12 6

Run 0.62 s loop
    Bip01 up -0.03 0.05 -0.03 0.05 -0.03
    Bip01 x 10
    Bip01 y -7 7 -7
    Thigh~ x -58 -10 36 -14 -58
    Shin~ x 30 18 46 104 30
    Foot~ x -4 4 30 16 -4
    Chest x 9
    Chest y 14 -14 14
    Head x -14
    Arm~ x 52 -50 52
    Arm~ z -12
    Forearm~ x -62 -92 -62
    Hair x 46 62 46 62 46

Attack1 0.80 s
    begin 0.05
    blow 0.36
    Bip01 up 0:-0.06 0.22:-0.04 0.36:-0.15 0.55:-0.14 0.8:-0.07
    Bip01 ahead 0:0 0.22:-0.06 0.36:0.22 0.55:0.2 0.8:0
    Bip01 y 0:-28 0.22:38 0.36:-48 0.55:-46 0.8:-28
    Chest y 0:10 0.22:30 0.36:-34 0.55:-30 0.8:10
    Chest x 0:8 0.22:-8 0.36:20 0.55:18 0.8:8
    Head y 0:18 0.22:-50 0.36:60 0.55:58 0.8:18
    ArmR x 0:-38 0.22:-178 0.36:-52 0.42:-10 0.55:-6 0.8:-38
    ArmR z 0:24 0.22:22 0.36:-8 0.55:-16 0.8:24
    ForearmR x 0:-62 0.22:-66 0.36:-12 0.55:-12 0.8:-62
    HandR x 0:20 0.22:-20 0.36:34 0.8:20
    ArmL x 0:-22 0.22:-50 0.36:42 0.55:40 0.8:-22
    ArmL z -30
    ForearmL x -70
    ThighL x 0:-38 0.22:-20 0.36:-66 0.55:-64 0.8:-38
    ThighR x 0:16 0.22:10 0.36:40 0.55:38 0.8:16
    ShinL x 0:38 0.22:24 0.36:62 0.55:60 0.8:38
    ShinR x 0:26 0.36:16 0.8:26
    Hair x 0:8 0.36:60 0.8:8

Attack2 0.86 s
    begin 0.05
    blow 0.42
    Bip01 up 0:-0.07 0.25:-0.16 0.42:-0.08 0.86:-0.07
    Bip01 y 0:-28 0.25:-110 0.42:60 0.6:66 0.86:-28
    Bip01 ahead 0:0 0.42:0.16 0.6:0.16 0.86:0
    Chest y 0:10 0.25:-34 0.42:34 0.6:34 0.86:10
    Chest x 10
    Head y 0:18 0.25:60 0.42:-58 0.86:18
    ArmR x 0:-38 0.25:-74 0.42:-84 0.6:-76 0.86:-38
    ArmR y 0:0 0.25:-70 0.42:58 0.6:64 0.86:0
    ArmR z 0:24 0.86:24
    ForearmR x 0:-62 0.25:-60 0.42:-6 0.6:-10 0.86:-62
    HandR x 20
    ArmL x -30
    ArmL z 0:-30 0.42:-76 0.86:-30
    ForearmL x -50
    ThighL x 0:-38 0.25:-52 0.42:-34 0.86:-38
    ThighR x 0:16 0.25:6 0.42:26 0.86:16
    ShinL x 0:38 0.25:60 0.42:40 0.86:38
    ShinR x 0:26 0.25:44 0.86:26
    Hair x 0:8 0.42:50 0.86:8

Attack3 1.1 s
    begin 0.05
    blow 0.66
    Bip01 up 0:-0.07 0.2:-0.22 0.48:0.62 0.66:-0.24 0.85:-0.22 1.1:-0.07
    Bip01 ahead 0:0 0.2:0 0.48:0.3 0.66:0.5 0.85:0.5 1.1:0
    Bip01 x 0:0 0.48:-14 0.66:24 0.85:22 1.1:0
    Chest x 0:8 0.48:-26 0.66:30 0.85:28 1.1:8
    Head x 0:-6 0.48:10 0.66:-40 1.1:-6
    ArmR x 0:-38 0.2:-10 0.48:-196 0.66:-56 0.85:-50 1.1:-38
    ArmL x 0:-22 0.2:-10 0.48:-190 0.66:-56 0.85:-50 1.1:-22
    ArmR z 0:24 0.48:-8 0.66:-14 1.1:24
    ArmL z 0:-30 0.48:8 0.66:14 1.1:-30
    ForearmR x 0:-62 0.48:-50 0.66:-8 1.1:-62
    ForearmL x 0:-70 0.48:-50 0.66:-8 1.1:-70
    HandR x 0:20 0.48:-20 0.66:30 1.1:20
    ThighL x 0:-38 0.2:-70 0.48:-80 0.66:-90 0.85:-88 1.1:-38
    ThighR x 0:16 0.2:-50 0.48:18 0.66:10 0.85:12 1.1:16
    ShinL x 0:38 0.2:90 0.48:100 0.66:84 1.1:38
    ShinR x 0:26 0.2:90 0.48:70 0.66:60 1.1:26
    Hair x 0:8 0.48:10 0.66:100 1.1:8

Hurt 0.45 s
    Bip01 ahead 0:0 0.1:-0.12 0.45:0
    Bip01 up 0:-0.04 0.1:-0.1 0.45:-0.05
    Chest x 0:0 0.1:-22 0.45:6
    Head x 0:0 0.1:30 0.45:0
    Arm~ x 0:-20 0.1:-60 0.45:-30
    ArmL z 0:-20 0.1:-46 0.45:-24
    ArmR z 0:20 0.1:46 0.45:24
    ForearmL x -60
    ForearmR x -60
    ThighL x 0:-20 0.1:-44 0.45:-30
    ThighR x 0:10 0.1:18 0.45:14
    ShinL x 30
    ShinR x 26

Die 1.2 s
    Bip01 up 0:0 0.35:-0.4 0.75:-0.78 0.9:-0.75 1.2:-0.77
    Bip01 ahead 0:0 0.75:-0.3 1.2:-0.32
    Bip01 x 0:0 0.35:-20 0.75:-88 0.9:-82 1.2:-86
    Chest x 0:0 0.2:24 0.75:-4 1.2:0
    Head x 0:0 0.2:24 0.75:-14 1.2:6
    ArmL z 0:-10 0.75:-66 1.2:-62
    ArmR z 0:10 0.75:58 1.2:56
    ForearmL x -24
    ForearmR x -30
    ThighL x 0:0 0.35:-84 0.75:-30 1.2:-16
    ThighR x 0:0 0.35:-70 0.75:-12 1.2:-4
    ShinL x 0:0 0.35:110 0.75:40 1.2:26
    ShinR x 0:0 0.35:100 0.75:20 1.2:8

Pet_Ride 2.0 s loop
    Bip01 up 0 -0.01 0
    ThighL x -62
    ThighL z -40
    ThighR x -62
    ThighR z 40
    ShinL x 66
    ShinR x 66
    ArmL x -44 -46 -44
    ArmR x -44 -46 -44
    ArmL z 8
    ArmR z -8
    ForearmL x -34
    ForearmR x -34
    Chest x 2 4 2

Pet_Run 0.5 s loop
    Bip01 up 0.03 -0.04 0.03
    Bip01 x 18
    ThighL x -74
    ThighL z -38
    ThighR x -74
    ThighR z 38
    ShinL x 78
    ShinR x 78
    ArmL x -62 -50 -62
    ArmR x -62 -50 -62
    ArmL z 8
    ArmR z -8
    ForearmL x -30
    ForearmR x -30
    Chest x 12 18 12
    Head x -24 -30 -24
    Hair x 50 66 50

)";

// ---- Animals

const char* const animalMovements = R"(

Wait 2.2 s loop
    Chest x 0 1 0
    Neck x 0 5 0
    Head x 0 4 0
    Tail z -12 12 -12
    Tail x 8 14 8

Walk 1.0 s loop
    LegFL x -20 18 -20
    LegBR x -18 18 -18
    LegFR x 18 -20 18
    LegBL x 18 -18 18
    ShinFL x 0 0 40 0
    ShinFR x 0 40 0 0
    ShinBL x 0 30 0 0
    ShinBR x 0 0 30 0
    Neck x 0 5 0 5 0
    Tail z -14 14 -14

Run 0.44 s loop
    Bip01 up 0 0.10 0
    Bip01 x -7 7 -7
    Chest x 8 -8 8
    LegFL x -52 44 -52
    LegFR x -44 50 -44
    LegBL x 44 -48 44
    LegBR x 50 -40 50
    ShinFL x 0 30 70 0
    ShinFR x 0 36 70 0
    ShinBL x 10 50 4 10
    ShinBR x 10 46 4 10
    Neck x 6 -8 6
    Tail x 60 44 60

Attack1 0.9 s
    begin 0.05
    blow 0.45
    Bip01 ahead 0:0 0.3:-0.2 0.45:0.5 0.9:0
    Bip01 x 0:0 0.3:-10 0.45:6 0.9:0
    Neck x 0:0 0.3:24 0.45:-26 0.9:0
    Head x 0:0 0.3:14 0.45:-24 0.9:0
    LegFL x 0:0 0.3:20 0.45:-40 0.9:0
    LegFR x 0:0 0.3:14 0.45:-46 0.9:0
    LegBL x 0:0 0.3:-20 0.45:34 0.9:0
    LegBR x 0:0 0.3:-14 0.45:30 0.9:0

Hurt 0.4 s
    Bip01 ahead 0:0 0.1:-0.15 0.4:0
    Neck y 0:0 0.1:30 0.4:0
    Head x 0:0 0.1:-20 0.4:0

Die 1.0 s
    Bip01 z 0:0 0.5:80 0.62:74 1:78
    Bip01 up 0:0 0.5:-0.3 1:-0.32
    Neck x 0:0 0.5:30 1:20
    LegFL x 0:0 0.5:-30 1:-20
    LegBL x 0:0 0.5:26 1:16
)";
