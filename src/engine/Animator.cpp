#include "engine/Animator.h"

#include "engine/Frame.h"
#include "engine/LayoutBuilder.h"
#include "engine/Log.h"
#include "engine/Time.h"

#include <numbers>

namespace
{
COMPONENT(Animator)

constexpr float changeOver = 0.12f; // seconds of a blend between clips, and of half a turn

constinit std::vector<Animator*> animators; // the active ones; null if removed during advanceAll()
const bool joinedAnimation = (Frame::join(Frame::Phase::Animation, Action(Animator::advanceAll)), true);
} // namespace

// ---- AnimatorController

bool AnimatorController::State::holdsFor(float value) const
{
    const size_t equals = when.find('=');
    return equals == std::string::npos ? value != 0 : value == std::strtof(&when[equals + 1], nullptr);
}

Held<AnimatorController> AnimatorController::from(const AssetFiles& files, const std::string& path)
{
    const auto text = files(path);
    return text ? std::make_shared<AnimatorController>(::fromJson<AnimatorController>(Json::parse(*text))) : nullptr;
}

void fromJson(const Json& json, Held<AnimatorController>& controller)
{
    controller = Assets::load<AnimatorController>(json.toText());
}

// ---- What the game says

void Animator::setController(Held<AnimatorController> controller)
{
    endOnce();
    state_ = asked_ = held_ = nullptr;
    controller_ = std::move(controller);
    isChanged_ = true;
    if (isActive()) choose();
}

float Animator::value(std::string_view name) const
{
    const auto found = values_.find(name);
    return found == values_.end() ? 0 : found->second;
}

void Animator::set(const std::string& name, float value)
{
    if (std::exchange(values_[name], value) != value) isChanged_ = true;
    ask(name, value);
}

void Animator::trigger(const std::string& name) { ask(name, 1); }

void Animator::ask(const std::string& name, float value)
{
    if (!controller_ || !isActive()) return;
    for (const State& state : controller_->once)
        if (state.valueName() == name && state.holdsFor(value) && clipOf(state)) {
            asked_ = &state;
            isChanged_ = true;
            return;
        }
}

void Animator::play(const std::string& name, float seconds)
{
    auto isIt = [&](const State& state) { return state.shownName() == name && clipOf(state); };
    asked_ = nullptr;
    if (controller_)
        for (const auto* states : {&controller_->whileTrue, &controller_->once})
            if (const auto found = std::ranges::find_if(*states, isIt); found != states->end())
                return begin(&*found, states == &controller_->once, seconds);
    single_ = State();
    single_.clip = name;
    begin(&single_, false, seconds);
}

const std::string& Animator::state() const
{
    static const std::string none;
    return state_ ? state_->shownName() : none;
}

std::vector<const Clip*> Animator::clips() const
{
    std::vector<const Clip*> clips;
    if (!controller_) return clips;
    for (const auto* states : {&controller_->once, &controller_->whileTrue})
        for (const State& state : *states)
            if (const Clip* clip = clipOf(state); clip && std::ranges::find(clips, clip) == clips.end())
                clips.push_back(clip);
    return clips;
}

const Clip* Animator::clipOf(const State& state) const
{
    // May be called before created().
    const Ref<Skeleton> skeleton = skeleton_ ? skeleton_ : object()->get<Skeleton>();
    return skeleton && skeleton->file ? skeleton->file->findClip(state.clip) : nullptr;
}

void Animator::reset()
{
    values_.clear();
    speed = 1;
    setController(controller_);
}

// ---- State selection

/// Selects the state for the current parameters, and begins it if necessary.
void Animator::choose()
{
    if (!std::exchange(isChanged_, false) || !controller_) return;
    const auto& states = controller_->whileTrue;
    const auto found = std::ranges::find_if(states, [&](const State& state) {
        return (state.when.empty() || state.holdsFor(value(state.valueName()))) && clipOf(state);
    });
    const State* const held = found == states.end() ? nullptr : &*found;
    const bool isNew = std::exchange(held_, held) != held;
    const State* const asked = std::exchange(asked_, nullptr);

    const bool isAlone = held && held->alone;
    if (asked && !isAlone) return begin(asked, true);
    if (isOnce_ && !isAlone && !(isNew && held && held->interrupts)) return;
    if (state_ && !isOnce_ && !isNew) return;
    endOnce();
    isChanged_ = false;
    if (held != state_ || !held) begin(held, false);
}

void Animator::begin(const State* state, bool isOnce, float seconds)
{
    if (clip_ && begunIn_ != Time::frame()) { // a clip that began in this frame was never displayed
        before_ = {clip_, time_};
        satBefore_ = state_ && state_->sits;
        changing_ = changeOver;
    }
    if (satBefore_ != (state && state->sits)) changing_ = 0;
    state_ = state;
    clip_ = state ? clipOf(*state) : nullptr;
    isOnce_ = isOnce;
    time_ = seconds;
    nextEvent_ = 0;
    while (clip_ && nextEvent_ < clip_->events.size() && clip_->events[nextEvent_].time < seconds) ++nextEvent_;
    begunIn_ = Time::frame();
    ++begins_;
}

void Animator::endOnce()
{
    if (!std::exchange(isOnce_, false)) return;
    state_ = nullptr;
    isChanged_ = true;
    if (!asked_) values_["Action"] = 0;
}

// ---- Time

void Animator::created() { skeleton_ = object()->get<Skeleton>(); }

void Animator::enabled()
{
    animators.push_back(this);
    choose();
    changing_ = 0;
    facing_.reset();
    show();
}

void Animator::disabled()
{
    std::ranges::replace(animators, this, nullptr);
    endOnce();
    asked_ = nullptr;
}

void Animator::advanceAll()
{
    for (size_t i = 0, count = animators.size(); i < count; ++i)
        if (Animator* const animator = animators[i]) Guard("an animation", [&] { animator->advance(Time::step()); });
    std::erase(animators, nullptr);
}

void Animator::advance(float seconds)
{
    changing_ -= seconds;
    if (clip_ && begunIn_ != Time::frame()) {
        const float faster = state_->speed.empty() ? 1 : value(state_->speed);
        move(std::max(0.0f, seconds * speed * (faster > 0 ? faster : 1)));
    }
    if (!isActive()) return; // a listener has deactivated the object
    // The time step above precedes the parameters set in this frame.
    choose();
    if (clip_) tellUpTo(time_); // events at time 0
    show(turned(seconds));
}

void Animator::move(float seconds)
{
    constexpr float shortest = 0.01f; // seconds; shorter clips do not loop
    auto isAskedForAgain = [&] {
        return state_->valueName() != "Action" && !state_->when.empty() && state_->holdsFor(value(state_->valueName()));
    };
    const bool goesRound = (isOnce_ ? state_->repeats || isAskedForAgain() : clip_->loops) && clip_->length > shortest;
    constexpr float mostRounds = 1000; // limits the loop below at extreme playback speeds
    float to = time_ + std::min(seconds, mostRounds * std::max(clip_->length, shortest));
    while (to >= clip_->length) {
        if (!tellUpTo(clip_->length)) return;
        if (!goesRound) {
            time_ = clip_->length;
            return endOnce();
        }
        to -= clip_->length;
        nextEvent_ = 0;
    }
    if (tellUpTo(to)) time_ = to;
}

/// Sends the clip's events up to `time` to the listeners. Stops and returns false if a listener ends or restarts the clip, or
/// deactivates the object.
bool Animator::tellUpTo(float time)
{
    while (nextEvent_ < clip_->events.size() && clip_->events[nextEvent_].time <= time) {
        const ClipEvent& event = clip_->events[nextEvent_++];
        // Parameters set before this frame's animation take effect after it; those set by a listener, immediately.
        const bool wasChanged = std::exchange(isChanged_, false);
        const State* const wasAsked = std::exchange(asked_, nullptr);
        const uint32_t begins = begins_;
        onEvent(event);
        if (isActive() && (!wasChanged || asked_)) choose();
        if (begins_ != begins || !isActive()) return false;
        isChanged_ |= wasChanged;
        if (!asked_) asked_ = wasAsked;
    }
    return true;
}

/// Turns the displayed figure towards the direction of its object, as far as a figure can turn in `seconds`. Riders and newly
/// activated figures turn completely. Returns the figure's rotation relative to the object. The object itself turns
/// immediately, for combat and movement.
Quat Animator::turned(float seconds)
{
    const Quat now = object()->worldRotation();
    if (!facing_ || (state_ && state_->sits)) facing_ = now; // riders turn with the mount
    const auto behind = [&] { return now.inverse() * *facing_; };
    constexpr float halfTurn = std::numbers::pi_v<float>; // the largest possible angle
    const float angle = 2 * std::acos(std::min(std::abs(behind().w), 1.0f)), most = halfTurn * seconds / changeOver;
    if (angle <= most) {
        facing_ = now;
        return {};
    }
    facing_ = turn(*facing_, now, most / angle);
    return behind();
}

void Animator::show(const Quat& turned)
{
    if (!skeleton_) return;
    const Skeleton::Moment now{clip_, time_};
    if (changing_ > 0)
        skeleton_->stand(before_, now, 1 - changing_ / changeOver, turned);
    else
        skeleton_->stand(now, now, 1, turned);
}
