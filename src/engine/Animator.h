#pragma once

#include "engine/Component.h"
#include "engine/Layout.h"
#include "engine/Skeleton.h"

#include <map>
#include <optional>

/// Which movement plays, by the values and triggers that the game sets: one file for each kind of figure, which ends in
/// ".controller".
///
///     {
///         "once": [{"when": "Action=10126", "clip": "Attack1", "speed": "AttackSpeed"}, {"when": "Hurt", "clip": "Hurt"}],
///         "while": [
///             {"when": "Die", "clip": "Die", "alone": true}, {"when": "Run", "clip": "Run", "interrupts": true},
///             {"when": "Armed", "clip": "Armed_Wait"}, {"name": "UnArmed_Male_Wait", "clip": "Wait"}
///         ]
///     }
///
/// What plays once begins when its value or trigger is set, also when it is set again. At its end "Action" becomes 0; if
/// another value still asks for it, it plays again. Else the first of "while" that holds goes on. A state whose clip the
/// figure does not have is passed over.
class AnimatorController : public Asset
{
public:
    struct State
    {
        std::string when;        // "Run": not 0; "Action=10126"; the name of a trigger. Empty: always
        std::string name;        // none: as the clip
        std::string clip, speed; // the value that it is played faster by
        bool interrupts = false; // what plays once ends when this begins to hold
        bool alone = false;      // as long as this holds, nothing plays once
        bool repeats = false;    // goes round, until something else is set: a long spell
        bool sits = false;       // on a mount: nobody gets there by and by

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

/// Plays the movements of the Skeleton beside it. Its clips and their events go on in time also where nobody sees the
/// figure, and without a display: the game waits for them. Its values outlast hiding; what played once does not.
class Animator : public Component
{
public:
    float speed = 1;

    const Held<AnimatorController>& controller() const { return controller_; }
    void setController(Held<AnimatorController> controller);

    void set(const std::string& name, float value); // "Run", "Action", "AttackSpeed"
    float value(std::string_view name) const;
    void trigger(const std::string& name); // "Hurt", "111"
    /// At once, from its beginning or from a later moment, and until a value is set that something else wants: a state of
    /// the controller, or else a clip.
    void play(const std::string& state, float seconds = 0);
    const std::string& state() const; // the one that plays
    float time() const { return time_; }

    /// Those that the controller names, in its order.
    std::vector<const Clip*> clips() const;
    /// As new: no values, in its first state. For a figure that is used again.
    void reset();

    /// Everything that a clip tells, in the order of time. Once another clip has begun, nothing of the old one.
    Listeners<const ClipEvent&> onEvent;

    /// Moves all that are active. Called by the engine in each frame.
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
    bool isChanged_ = true;        // something has been set since the state was chosen
    const State* asked_ = nullptr; // what is to play once
    const State* held_ = nullptr;  // of "while", the first that held when the state was chosen

    const State* state_ = nullptr; // the one that plays
    State single_;                 // that of a clip which the controller does not name
    const Clip* clip_ = nullptr;
    bool isOnce_ = false;
    float time_ = 0;
    size_t nextEvent_ = 0;
    uint64_t begunIn_ = 0; // the frame
    uint32_t begins_ = 0;  // how many states have begun

    Skeleton::Moment before_;    // from which it changes over
    bool satBefore_ = false;     // there
    float changing_ = 0;         // seconds that this still takes
    std::optional<Quat> facing_; // how it shows itself; none: it has just come
};
