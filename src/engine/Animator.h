#pragma once

#include "engine/Component.h"
#include "engine/Layout.h"
#include "engine/ModelFile.h"

#include <map>

/// Which movement plays, by the values and triggers that the game sets: one table for each kind of figure.
///
///     {
///         "once": [{"when": "Action=10126", "clip": "Attack1", "speed": "AttackSpeed"}, {"when": "Hurt", "clip": "Hurt"}],
///         "while": [{"when": "Die", "clip": "Die", "interrupts": true}, {"when": "Run", "clip": "Run"},
///                   {"name": "UnArmed_Male_Wait", "clip": "Wait"}]
///     }
///
/// Of "while", the first that holds plays. "once" plays to its end, sets "Action" back to 0 and goes back to these. A
/// value or trigger that is set again begins the clip anew. A state is called as its clip, unless it has a name.
class AnimatorController : public Asset
{
public:
    struct State
    {
        std::string when; // "Run": not 0; "Action=10126"; the name of a trigger. Empty: always
        std::string name, clip;
        std::string speed;       // the value that it is played faster by
        bool interrupts = false; // what plays once

        FIELDS(when, name, clip, speed, interrupts)
    };
    std::vector<State> once, whileTrue;

    FIELDS(once, (whileTrue, "while"))

    /// By the path of its file, or one ending in ".controller".
    static Held<AnimatorController> from(const AssetFiles& files, const std::string& path);
};
void fromJson(const Json& json, Held<AnimatorController>& controller);

/// Plays the movements of the Skeleton beside it. Its clips and their events go on in time also where nobody sees the
/// figure, and without a display: the game waits for them. Its values outlast hiding.
class Animator : public Component
{
public:
    float speed = 1;

    const Held<AnimatorController>& controller() const { return controller_; }
    void setController(Held<AnimatorController> controller);

    void set(const std::string& name, float value); // "Run", "Action", "AttackSpeed"
    float value(const std::string& name) const;
    void trigger(const std::string& name); // "Hurt", "111"
    /// A state from its beginning or from a later moment, whatever the values say.
    void play(const std::string& state, float seconds = 0);
    const std::string& state() const; // the one that plays
    float time() const { return time_; }

    /// The clips that the controller names, in its order: their names and lengths.
    std::vector<const Clip*> clips() const;
    /// As new: all values at 0, in its first state. For a figure that is used again.
    void reset();

    /// Everything that a clip tells, in the order of time. Once another clip has begun, nothing of the old one.
    Listeners<const ClipEvent&> onEvent;

    LAYOUT_FIELDS((controller_, "controller"), speed)

protected:
    void enabled() override;
    void disabled() override;

private:
    float time_ = 0;
    Held<AnimatorController> controller_;
    std::map<std::string, float, std::less<>> values_;
};
