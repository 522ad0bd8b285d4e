/*
 * Collects cleanup functions and runs them when a character is left. The counter rises first, so
 * the functions already see the new value.
 */
#include "player/CharacterScope.h"

#include "engine/Guard.h"

#include <vector>

namespace
{
std::vector<void (*)()>& all()
{
    // Created on first use, because static initialisers in other source files call add() in no
    // fixed order.
    static std::vector<void (*)()> all;
    return all;
}

int32_t count = 0;
} // namespace

bool CharacterScope::add(void (*forget)())
{
    all().push_back(forget);
    return true;
}

void CharacterScope::leave()
{
    ++count;
    for (const auto forget : all()) Guard("forgetting a character", forget);
}

int32_t CharacterScope::left() { return count; }
