#pragma once

/// Memory limit of the process (ContentLimits::memory above its current use), set once the window is open. Larger allocations
/// throw, so that oversized content does not exhaust the machine.
class MemoryLimit
{
public:
    static void set();

    /// Suspends the limit in this scope, because child processes inherit it.
    class Lifted
    {
    public:
        Lifted();
        ~Lifted();
        Lifted(const Lifted&) = delete;
    };
};
