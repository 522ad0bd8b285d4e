#pragma once

#include "engine/Component.h"
#include "engine/Layout.h"
#include "engine/Skeleton.h"

#include <map>
#include <optional>

/// Animation state machine for a kind of figure, from a ".controller" file such as:
///
///     {
///         "once": [{"when": "Action=10126", "clip": "Attack1", "speed": "AttackSpeed"}, {"when": "Hurt", "clip": "Hurt"}],
///         "while": [
///             {"when": "Die", "clip": "Die", "alone": true}, {"when": "Run", "clip": "Run", "interrupts": true},
///             {"when": "Armed", "clip": "Armed_Wait"}, {"name": "UnArmed_Male_Wait", "clip": "Wait"}
///         ]
///     }
///
/// A "once" state can start when the game sets the parameter or trigger in its "when". The default is the first "while" state
/// whose condition holds. States whose clip the figure lacks are skipped.
class AnimatorController : public Asset
{
public:
    struct State
    {
        std::string when;        // condition: "Run" (not 0), "Action=10126", or a trigger. Empty: always
        std::string name;        // empty: the name of the clip
        std::string clip, speed; // speed: name of the parameter that multiplies the speed
        bool interrupts = false; // starting this state ends a "once" state
        bool alone = false;      // blocks "once" states while its condition holds
        bool repeats = false;    // loops until another parameter is set, as for long casts
        bool sits = false;       // riding pose: entered and left without a blend

        FIELDS(when, name, clip, speed, interrupts, alone, repeats, sits)

        const std::string& shownName() const { return name.empty() ? clip : name; }
        std::string_view valueName() const { return std::string_view(when).substr(0, when.find('=')); }
        bool holdsFor(float value) const;
    };
    std::vector<State> once, whileTrue;

    FIELDS(once, (whileTrue, "while"))

    static Held<AnimatorController> from(const AssetFiles& files, const std::string& path);
};
void fromJson(const Json& json, Held<AnimatorController>& controller);

/// Animation player for the Skeleton on the same object. Clips and their events advance off screen, too, because game logic
/// depends on the events.
class Animator : public Component
{
public:
    float speed = 1;

    const Held<AnimatorController>& controller() const { return controller_; }
    void setController(Held<AnimatorController> controller);

    void set(const std::string& name, float value); // a parameter: "Run", "Action", "AttackSpeed"
    float value(std::string_view name) const;
    void trigger(const std::string& name); // starts a "once" state: "Hurt", "111"
    /// Plays a controller state or a clip immediately, from `seconds` on. Parameters that are set later can select another
    /// state.
    void play(const std::string& state, float seconds = 0);
    const std::string& state() const; // name of the current state
    float time() const { return time_; }

    /// Returns the clips that the controller uses.
    std::vector<const Clip*> clips() const;
    /// Clears all parameters and returns to the initial state, so that a pooled figure can be used again.
    void reset();

    /// Listeners that are notified when the current clip reaches an animation event.
    Listeners<const ClipEvent&> onEvent;

    /// Advances all active animators. Called by the engine in each frame.
    static void advanceAll();

    LAYOUT_FIELDS((controller_, "controller"), speed)

protected:
    void created() override;
    void enabled() override;
    void disabled() override;

private:
    using State = AnimatorController::State;

    void ask(const std::string& name, float value);
    void choose();
    void begin(const State* state, bool isOnce, float seconds = 0);
    void endOnce();
    void advance(float seconds);
    void move(float seconds);
    bool tellUpTo(float time);
    Quat turned(float seconds);
    void show(const Quat& turned = {});
    const Clip* clipOf(const State& state) const;

    Held<AnimatorController> controller_;
    Ref<Skeleton> skeleton_;
    std::map<std::string, float, std::less<>> values_;
    bool isChanged_ = true;        // a parameter was set since the last state selection
    const State* asked_ = nullptr; // "once" state to start next
    const State* held_ = nullptr;  // first "while" state that held at the last selection

    const State* state_ = nullptr; // current state
    State single_;                 // state for a clip that the controller does not name
    const Clip* clip_ = nullptr;
    bool isOnce_ = false;
    float time_ = 0;
    size_t nextEvent_ = 0;
    uint64_t begunIn_ = 0; // frame in which the current state began
    uint32_t begins_ = 0;  // number of states begun so far

    Skeleton::Moment before_;    // pose that the blend starts from
    bool satBefore_ = false;     // whether the previous state was a riding pose
    float changing_ = 0;         // remaining seconds of the blend
    std::optional<Quat> facing_; // displayed rotation; none right after activation
};
