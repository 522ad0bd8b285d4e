#pragma once

#include <utility>

/// Logs the current exception, with the stack trace of its origin.
void logCaught(const char* what) noexcept;

/// Exception boundary between engine and game: runs the function, catches and logs its exceptions. `what` names the running
/// code in the log. False if the function threw.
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
