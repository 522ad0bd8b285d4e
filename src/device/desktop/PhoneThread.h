#pragma once

#include "engine/Guard.h"

#include <functional>
#include <future>

/// Runs functions in order on another thread, as phones call listeners.
inline void onPhoneThread(std::function<void()> function)
{
    static std::future<void> last;
    last = std::async(std::launch::async, [before = std::move(last), function = std::move(function)]() mutable {
        if (before.valid()) std::exchange(before, {}).wait();
        Guard("an answer of the phone", function);
    });
}
