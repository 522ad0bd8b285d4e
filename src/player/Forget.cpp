/*
 * Keeps registered functions and a counter; leaving a character raises the counter, then runs the
 * functions in order of registration, each through Guard.
 */
#include "player/Forget.h"

#include "engine/Guard.h"

#include <vector>

namespace
{
std::vector<void (*)()>& all()
{
    static std::vector<void (*)()> all;
    return all;
}

int32_t count = 0;
} // namespace

bool OneCharacter::add(void (*forget)())
{
    all().push_back(forget);
    return true;
}

void OneCharacter::leave()
{
    ++count;
    for (const auto forget : all()) Guard("forgetting a character", forget);
}

int32_t OneCharacter::left() { return count; }
