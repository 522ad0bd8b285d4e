/*
 * Turns movement descriptions in text into sampled rotations, offsets and game events.
 * readMovements goes line by line: curve lines fill a table of keys under the movement's name, and
 * event lines pass through tell into JSON objects sorted by time. At the next heading or the end
 * of the text, the collected movement goes to sample, which evaluates the curves with valueAt at
 * even steps and, if no hip height is given, lets stand set it. "like" and "then" look up curves
 * read before, so a movement must come after those it refers to.
 */
#include "models/Movements.h"

#include <nlohmann/json.hpp>
#include <set>
#include <sstream>
#include <stdexcept>

namespace
{
struct Key
{
    float time, value;
};

/// Interpolates between keys, without overshooting: the curve is level at local extremes.
float valueAt(const std::vector<Key>& keys, float time, float length, bool loops)
{
    // A single key is a constant. The code below needs two keys, because it reads `keys[i + 1]`.
    if (keys.size() == 1) return keys[0].value;
    // Keys must be sorted by time. The search stops at the last but one key at the latest, so
    // later times use the last segment and are clamped to its end.
    size_t i = 0;
    while (i + 2 < keys.size() && time > keys[i + 1].time) ++i;
    // The lower limit for the time difference prevents a division by zero when two keys share a
    // time.
    auto rise = [&](size_t from) { // slope between a key and the next
        return (keys[from + 1].value - keys[from].value) / std::max(keys[from + 1].time - keys[from].time, 1e-4f);
    };
    // Harmonic mean of the slopes on both sides: 100 and 300 per second give 150. It stays below
    // twice the smaller slope, which prevents overshooting. Slopes of opposite sign, or a level
    // side, give 0.
    auto slope = [&](size_t key) {
        const bool isEnd = key == 0 || key + 1 == keys.size();
        if (isEnd && !loops) return 0.0f;
        // In a loop, the first and last key both use the last segment as "before" and the first
        // one as "after". Their slopes are thus equal, and the speed doesn't jump where the loop
        // restarts.
        const float before = isEnd ? rise(keys.size() - 2) : rise(key - 1), after = isEnd ? rise(0) : rise(key);
        return before * after <= 0 ? 0 : 2 * before * after / (before + after);
    };
    const float width = std::max(keys[i + 1].time - keys[i].time, 1e-4f);
    const float t = std::clamp((time - keys[i].time) / width, 0.0f, 1.0f), t2 = t * t, t3 = t2 * t;
    // Cubic Hermite curve. Slopes are per second but `t` runs from 0 to 1, hence the factor
    // `width`. Halfway, the values weigh 0.5 each and the slopes 0.125 and -0.125.
    return (2 * t3 - 3 * t2 + 1) * keys[i].value + (t3 - 2 * t2 + t) * width * slope(i) +
           (3 * t2 - 2 * t3) * keys[i + 1].value + (t3 - t2) * width * slope(i + 1);
}

using Curves = std::map<std::string, std::vector<Key>>; // "ArmR x"

/// Replaces the keys from `seconds` on by those of `next`. Curves that are missing in `next` end with 0 at `seconds`.
void append(Curves& curves, const Curves& next, float seconds)
{
    // Erasing first keeps the keys in order of time, as the appended ones start at `seconds`.
    for (auto& [name, keys] : curves) std::erase_if(keys, [&](const Key& key) { return key.time >= seconds; });
    for (const auto& [name, keys] : next) {
        std::vector<Key>& all = curves[name];
        // A curve that is new, or has lost its keys, starts from rest at 0 s and moves towards the
        // first appended key.
        if (all.empty()) all.push_back({0, 0});
        // With "then Flip 0.7", a key of Flip at 0.1 s lands at 0.8 s.
        for (const Key& key : keys) all.push_back({seconds + key.time, key.value});
    }
    // A constant with its single key at 0 s thereby becomes a gradual change to 0, and the value
    // stays 0 after `seconds`.
    for (auto& [name, keys] : curves)
        if (!next.contains(name)) keys.push_back({seconds, 0});
}

/// Moves the first joint so that the lowest foot touches the ground in each sample.
void stand(Movement& movement, const std::vector<Joint>& joints)
{
    for (size_t moment = 0; moment < movement.moves.size(); ++moment) {
        std::map<std::string, std::pair<Quat, Vec3>> places; // transforms of the joints in the model
        float lowest = 1e9f;
        // Parents must precede their children in the list, because a child reads its parent's
        // finished transform from `places`.
        for (const Joint& joint : joints) {
            const auto turns = movement.turns.find(joint.name);
            // sample drops the rotations of joints that stay at rest, so a missing entry means the
            // rest rotation.
            const Quat turn = turns == movement.turns.end() ? Quat::euler(joint.turn) : turns->second[moment];
            const auto parent = std::ranges::find(joints, joint.parent, &Joint::name);
            if (parent == joints.end()) {
                places[joint.name] = {turn, movement.moves[moment]};
                continue;
            }
            const auto& [parentTurn, parentAt] = places[joint.parent];
            // Joint positions are given in the model at rest. The difference to the parent's
            // position is therefore the bone, which the parent's rotation then swings.
            const auto place =
                places[joint.name] = {parentTurn * turn, parentAt + parentTurn * (joint.at - parent->at)};
            const bool isFoot = joint.name.starts_with("Foot"),
                       isPaw = joint.name.starts_with("ShinF") || joint.name.starts_with("ShinB");
            if (!isFoot && !isPaw) continue;
            // Tests points that lie at ground height while the model is at rest: for a foot one
            // behind and one ahead of the joint, so a tilted foot rests on heel or toe; for a paw
            // a single point, tested twice.
            for (const float ahead : {-0.05f, 0.14f})
                lowest = std::min(lowest, (place.second + place.first * Vec3(0, -joint.at.y, isFoot ? ahead : 0)).y);
        }
        // Moving the first joint carries the whole body along. If the lowest point is at -0.03,
        // the body rises by 0.03.
        movement.moves[moment].y -= lowest;
    }
}

Movement sample(Movement movement, const Curves& curves, const std::vector<Joint>& joints)
{
    // A movement of exactly 1.2 s still gets the higher rate.
    const float perSecond = movement.length > 1.2f ? 15 : 30; // sample rate; long movements are slow
    // One more than the number of steps, so that both the start and the end are sampled: 0.8 s
    // gives 24 steps and 25 samples.
    const int count = static_cast<int>(std::lround(movement.length * perSecond)) + 1;
    auto at = [&](const std::string& name, float time) {
        const auto found = curves.find(name);
        // A missing curve counts as 0, which leaves the joint at rest.
        return found == curves.end() ? 0 : valueAt(found->second, time, movement.length, movement.loops);
    };
    for (const Joint& joint : joints) {
        auto& turns = movement.turns[joint.name];
        for (int i = 0; i < count; ++i) {
            // Dividing by `count - 1` puts the last sample exactly at the end. At 0.62 s there are
            // 19 steps of about 0.0326 s, not quite 1/30 s.
            const float time = movement.length * static_cast<float>(i) / static_cast<float>(count - 1);
            auto of = [&](const std::string& bone) {
                return Vec3(at(bone + " x", time), at(bone + " y", time), at(bone + " z", time));
            };
            Vec3 angles = of(joint.name);
            // Secondary motion: skirts follow the legs, capes follow the hair.
            const char side = joint.name.back();
            // The last letter of the joint selects the leg: a skirt joint ending in L adds 92% of
            // the angles of ThighL. Without such a curve, nothing is added.
            if (joint.name.starts_with("Skirt")) angles += of(std::string("Thigh") + side) * 0.92f;
            if (joint.name.starts_with("Hem")) angles += of(std::string("Shin") + side) * 0.85f;
            if (joint.name == "Cape") angles += of("Hair") * 0.6f;
            // Curves hold angles relative to the rest rotation. They may exceed 360 degrees for
            // several spins, since interpolation is done before the conversion to quaternions.
            turns.push_back(Quat::euler(joint.turn) * Quat::euler(angles));
            // Offsets belong to the first joint, so they are recorded once per sample, with aside,
            // up and ahead as x, y and z.
            if (&joint == &joints.front())
                movement.moves.push_back(joint.at + Vec3(at(joint.name + " aside", time), at(joint.name + " up", time),
                                                         at(joint.name + " ahead", time)));
        }
        if (std::ranges::all_of(turns, [&](const Quat& q) { return q == Quat::euler(joint.turn); })) // same as at rest
            movement.turns.erase(joint.name);
    }
    // Has to follow the loop, because stand needs the rotations of the whole skeleton. An "up"
    // curve copied by "like" also prevents it.
    if (!curves.contains(joints.front().name + " up")) stand(movement, joints);
    return movement;
}
// ---- Animation events for the game

using Json = nlohmann::ordered_json;

// First words that mark an event line; other words are taken for bones. A new kind of event needs
// an entry here as well as a branch in tell.
const std::set<std::string> tellings{"begin", "blow", "fx", "sound", "voice", "quake", "step"};

/// Parses the options that follow the name of an effect. Returns the effect as an entry for an animation event.
Json effect(const std::string& name, std::istringstream& words)
{
    Json made{{"_fxPath", name.empty() ? "" : "fx/" + name + ".prefab"},
              {"_Scale", 0},
              {"_slotName", "None"},
              {"_duration", 1},
              {"_childadd", true},
              {"_keepMemory", true}};
    auto number = [&] {
        double value = 0;
        if (!(words >> value)) throw std::runtime_error("a number is missing after the effect " + name);
        return value;
    };
    for (std::string word; words >> word;) {
        if (word == "at" || word == "turn") {
            // Separate variables ensure that the numbers are read in the order x, y, z.
            const double x = number(), y = number(), z = number();
            made[word == "at" ? "_offset" : "_rotation"] = {{"x", x}, {"y", y}, {"z", z}};
        } else if (word == "for") {
            made["_duration"] = number();
        } else if (word == "on") {
            words >> word;
            made["_slotName"] = word;
        } else if (word == "stays") {
            made["_childadd"] = false;
        } else {
            // Unknown words stop the run, so a misspelt option isn't silently lost.
            throw std::runtime_error("'" + word + "' says nothing of the effect " + name);
        }
    }
    return made;
}

/// Adds an action to an animation event. `what` is its kind, such as "fx". A new event gets all lists, also empty ones: a
/// missing list would keep the entries of the previous event, because the game reads all events of a model into one object.
void tell(Json& event, const std::string& what, std::istringstream& words, float length)
{
    if (event.is_null())
        for (const char* list : {"_fxList", "_exfxList", "_infoList", "_sndList", "_hitList", "_shakeList"})
            event[list] = Json::array();
    std::string name;
    if (what == "begin") {
        const double seconds = std::round(length * 100) / 100;
        int hits = 0;
        // The hit count and name must be taken from the stream first, because effect reads the
        // rest of the line as options.
        if (!(words >> hits >> name)) throw std::runtime_error("An attack says how often it hits, and how that looks.");
        event["_infoList"].push_back({{"_AniLength", seconds}, {"_HitCount", hits}, {"_BlendTime", seconds}});
        event["_fxList"].push_back(effect(name, words));
        event["_fxList"].back()["_useTargetPos"] = true;
    } else if (what == "blow") {
        // The strength is optional: "blow 0.96" keeps 1, while "blow 0.7 2" gives 2.
        int shake = 1;
        words >> shake;
        event["_hitList"].push_back(Json::object());
        event["_shakeList"].push_back({{"_intensity", shake}});
    } else if (what == "quake") { // shakes the cameras of all players
        int shake = 1;
        words >> shake;
        event["_shakeList"].push_back({{"_bossNPC", true}, {"_intensity", shake}});
    } else if (what == "step") {
        words >> name;
        Json own = effect("", words); // purchased run effect
        own["_statusValue"] = 100;
        event["_exfxList"].push_back(own);
        event["_sndList"].push_back({{"_sndPath", "Sounds/Effects/" + name + ".wav"}, {"_isStep", true}});
    } else {
        words >> name;
        const std::string sound = "Sounds/Effects/" + name;
        if (what == "fx") event["_fxList"].push_back(effect(name, words));
        // The name has no extension in the text. A voice "shout" refers to two files, shout_M.wav
        // and shout_F.wav.
        if (what == "sound") event["_sndList"].push_back({{"_sndPath", sound + ".wav"}});
        if (what == "voice")
            event["_sndList"].push_back(
                {{"_gender", true}, {"_malePath", sound + "_M.wav"}, {"_femalePath", sound + "_F.wav"}});
    }
}
} // namespace

std::vector<Movement> readMovements(const std::string& text, const std::vector<Joint>& joints)
{
    std::vector<Movement> made;
    std::map<std::string, Curves> all;
    Movement now;
    // Lines with the same time share one entry, so their actions end up in the same event.
    std::map<float, Json> events;                          // events of the movement by time
    std::map<std::string, std::vector<std::string>> steps; // lines with steps, by movement
    auto finish = [&] {
        // Only "begin" fills `_infoList`. The type applies to the events of the whole movement, so
        // it can't be set until all its lines are read.
        const bool isAttack = std::ranges::any_of(events, [](auto& it) { return !it.second["_infoList"].empty(); });
        for (auto& [time, event] : events) {
            event["_animationType"] = isAttack ? 1 : 0; // players can switch off attack effects
            now.events.push_back({time, "funcTriggerData", event.dump()});
        }
        events.clear();
        // The name is still empty at the first heading, when there is nothing to finish yet.
        if (!now.name.empty()) made.push_back(sample(now, all[now.name], joints));
    };
    auto tellLine = [&](const std::string& line) {
        std::istringstream words(line);
        std::string what, time;
        words >> what >> time;
        tell(events[std::stof(time)], what, words, now.length);
        // Steps are kept as text so that "like" can replay them. Replayed steps are recorded again
        // under the new name, which lets a third movement copy them in turn.
        if (what == "step") steps[now.name].push_back(line);
    };
    std::istringstream lines(text);
    for (std::string line; std::getline(lines, line);) {
        std::istringstream words(line);
        std::string first, second;
        if (!(words >> first)) continue;
        // A heading starts in the first column; lines of the movement are indented by spaces.
        if (line[0] != ' ') {
            // Must come before `now` is replaced, as it completes the previous movement.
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
            // Replaces the curves read so far, so "like" belongs before the movement's own curves.
            // Events given above it are kept.
            curves = all.at(second);
            for (const std::string& step : steps[second]) tellLine(step);
            continue;
        }
        if (first == "then") {
            float after = 0;
            words >> after;
            append(curves, all.at(second), after);
            continue;
        }
        if (tellings.contains(first)) {
            tellLine(line);
            continue;
        }
        std::vector<Key> keys;
        std::vector<std::string> values;
        for (std::string value; words >> value;) values.push_back(value);
        if (values.empty()) throw std::runtime_error("no values: " + line);
        for (size_t i = 0; i < values.size(); ++i) {
            const size_t colon = values[i].find(':');
            // Five values over 0.62 s fall at 0, 0.155, 0.31, 0.465 and 0.62 s. A single value
            // gets the time 0 and is constant.
            const float even =
                values.size() > 1 ? now.length * static_cast<float>(i) / static_cast<float>(values.size() - 1) : 0;
            // `stof` stops at the colon, so "0.36:-52" yields the time 0.36 and then the value
            // -52.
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
                // Each new key takes the value from half a cycle later, wrapped at the end. In
                // Run, ThighR at 0.155 s gets the value of ThighL at 0.465 s, -14. The first and
                // last key both read the middle, so the loop stays closed.
                const float time = now.length * static_cast<float>(i) / 16;
                later.push_back({time, valueAt(keys, std::fmod(time + half, now.length), now.length, true)});
            }
        if (second != "x") // the other rotations are mirrored between the sides
            for (Key& key : later) key.value = -key.value;
        curves[first + "R " + second] = later;
    }
    // No heading follows the last movement, so it is completed here.
    finish();
    return made;
}
