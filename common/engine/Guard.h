#pragma once

#include <string_view>
#include <utility>

/// Logs the current exception with a stack trace. A rate limiter drops frequent repetitions. `subject`: the player or object
/// concerned, if known.
void logCaught(const char* what, std::string_view subject = {}) noexcept;

/// Exception boundary: runs the function, and passes its exceptions to logCaught(). `what` names the running code in the log.
/// False if the function threw.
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
