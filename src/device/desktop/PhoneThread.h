#pragma once

#include "engine/Guard.h"

#include <functional>
#include <future>

/// Runs a function on a background thread, after the functions of earlier calls. Simulates a phone, which calls listeners on a
/// background thread, too.
inline void onPhoneThread(std::function<void()> function)
{
    static std::future<void> last;
    last = std::async(std::launch::async, [before = std::move(last), function = std::move(function)]() mutable {
        if (before.valid()) std::exchange(before, {}).wait();
        Guard("an answer of the phone", function);
    });
}
