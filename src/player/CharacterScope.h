#pragma once

#include <cstdint>

/// Cleanup after leaving a character, for state that must not be visible to the next one. Windows are created anew for each
/// character; other code registers a cleanup function in its source file:
///
///     ON_CHARACTER_LEFT { listMail.clear(); }
///
/// Runs when the player selects another character, signs out, or restarts the game; not after reconnecting. The order is
/// undefined: access singletons with Get(), so that none is created.
#define ON_CHARACTER_LEFT ON_CHARACTER_LEFT_(__COUNTER__)
#define ON_CHARACTER_LEFT_(n) ON_CHARACTER_LEFT__(n)
#define ON_CHARACTER_LEFT__(n)                                                                                         \
    static void forget##n();                                                                                           \
    [[maybe_unused]] static const bool forgets##n = CharacterScope::add(&forget##n);                                   \
    static void forget##n()

class CharacterScope
{
public:
    /// Runs all cleanup functions.
    static void leave();
    /// Returns how often the player has left a character. Used to recognise replies to requests of a previous character.
    static int32_t left();

    static bool add(void (*forget)());
};
