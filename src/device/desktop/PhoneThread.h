#pragma once

#include "engine/Guard.h"

#include <functional>
#include <future>

/// Phones answer on threads that are not the game's. Runs the functions there, one after the other.
inline void onPhoneThread(std::function<void()> function)
{
    static std::future<void> last;
    last = std::async(std::launch::async, [before = std::move(last), function = std::move(function)]() mutable {
        if (before.valid()) std::exchange(before, {}).wait();
        Guard("an answer of the phone", function);
    });
}
