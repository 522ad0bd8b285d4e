#pragma once

#include "engine/Guard.h"

#include <functional>
#include <future>

/// Runs a function on another thread, after all earlier ones. Simulates phones, which call listeners on their own thread.
inline void onPhoneThread(std::function<void()> function)
{
    static std::future<void> last;
    last = std::async(std::launch::async, [before = std::move(last), function = std::move(function)]() mutable {
        if (before.valid()) std::exchange(before, {}).wait();
        Guard("an answer of the phone", function);
    });
}
