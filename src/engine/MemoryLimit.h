#pragma once

/// Memory limit of the process, so that oversized content does not exhaust the machine. Beyond the limit, `new` throws
/// std::bad_alloc.
class MemoryLimit
{
public:
    static void set();

    /// Scope guard that suspends the limit while child processes are started, because they would inherit it.
    class Lifted
    {
    public:
        Lifted();
        ~Lifted();
        Lifted(const Lifted&) = delete;
    };
};
