#pragma once

/// What the client may take of the memory (ContentLimits::memory) from now on, once its window is open. What wants more
/// throws, and the rest goes on: content that asks for too much does not stop the machine.
class MemoryLimit
{
public:
    static void set();

    /// For a program that is started while this lives: it would have the same limit.
    class Lifted
    {
    public:
        Lifted();
        ~Lifted();
        Lifted(const Lifted&) = delete;
    };
};
