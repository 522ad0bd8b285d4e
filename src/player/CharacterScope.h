#pragma once

#include <cstdint>

/// Defines a cleanup function for state that must not be visible to the next character, such as static variables:
///
///     ON_CHARACTER_LEFT { listMail.clear(); }
///
/// Runs when the player returns to the character selection, and when the game restarts, as after signing out; not after
/// reconnecting. The order of the cleanup functions is undefined: access singletons with Get(), so that none is created.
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
    /// Returns a counter that changes when the player leaves a character. Used to recognise replies to requests of a previous
    /// character.
    static int32_t left();

    static bool add(void (*forget)());
};
