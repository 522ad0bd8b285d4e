#pragma once

#include <utility>

/// Logs the exception that is being handled, with the place that it was thrown from.
void logCaught(const char* what) noexcept;

/// The one boundary between the engine and the game: runs the function, catches and logs what it throws, and
/// goes on. `what` says who was running. False when it failed.
template <class F> bool Guard(const char* what, F&& function)
{
    try {
        std::forward<F>(function)();
        return true;
    } catch (...) {
        logCaught(what);
        return false;
    }
}
