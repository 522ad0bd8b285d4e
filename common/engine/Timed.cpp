/*
 * Keeps timers in one list and calls those whose game time has come. Cancelling only sets a flag,
 * which the run loop checks before each call. Entries leave the list only at the end of
 * runTimedCalls(), so its indexes stay valid while actions add or cancel timers.
 */
#include "engine/Timed.h"

#include "engine/Time.h"

#include <memory>

namespace
{
struct Timed
{
    double due;
    float every; // seconds between calls; 0: once
    Action action;
    bool cancelled = false;
};

std::vector<std::shared_ptr<Timed>> calls;

template <class Which> void cancel(Which which)
{
    for (const auto& call : calls)
        if (which(*call)) call->cancelled = true;
}
} // namespace

void CallAfter(float seconds, Action action)
{
    calls.push_back(std::make_shared<Timed>(Time::game() + seconds, 0.0f, std::move(action)));
}

void CallEvery(float first, float seconds, Action action)
{
    // The minimum keeps `every` above 0, which would mean a single call, and lets the loop in
    // runTimedCalls() end.
    calls.push_back(std::make_shared<Timed>(Time::game() + first, std::max(seconds, 0.001f), std::move(action)));
}

void CancelCall(const Action& action)
{
    cancel([&](const Timed& call) { return call.action == action; });
}

void CancelCalls(const Ref<Object>& owner)
{
    cancel([&](const Timed& call) { return call.action.owner() == owner; });
}

bool IsCallPending(const Action& action)
{
    return std::any_of(calls.begin(), calls.end(),
                       [&](const auto& call) { return !call->cancelled && call->action == action; });
}

void runTimedCalls()
{
    // `n` is fixed here: timers that actions add wait for the next run.
    for (size_t i = 0, n = calls.size(); i < n; ++i) {
        const auto call = calls[i]; // a copy, because the list may grow meanwhile
        // Catches up after a long frame: due at 1 and every 0.5, a timer runs three times at game
        // time 2.2, and is next due at 2.5.
        while (!call->cancelled && call->due <= Time::game()) {
            // Updated before the call, so a single timer is no longer pending inside its own
            // action.
            if (call->every > 0 && call->action)
                call->due += call->every;
            else
                call->cancelled = true;
            Guard("a timed call", [&] { call->action(); });
        }
    }
    std::erase_if(calls, [](const auto& call) { return call->cancelled; });
}
