#pragma once

/// Memory limit of the process, so that oversized content does not exhaust the machine. Allocations beyond the limit throw.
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
