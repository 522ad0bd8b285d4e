#pragma once

#include <cstdint>

/// What belongs to one character must not show with the next. Windows are new for each. Whoever else keeps such a thing
/// forgets it in his own source:
///
///     ON_CHARACTER_LEFT { listMail.clear(); }
///
/// That happens when the player leaves the character: to choose another one, to sign out, or since the game starts anew.
/// After a lost line he comes back to the same one, and nobody forgets anything. There is no order, and whatever is not
/// there yet need not be made for it: ask with Get().
#define ON_CHARACTER_LEFT ON_CHARACTER_LEFT_(__COUNTER__)
#define ON_CHARACTER_LEFT_(n) ON_CHARACTER_LEFT__(n)
#define ON_CHARACTER_LEFT__(n)                                                                                         \
    static void forget##n();                                                                                           \
    [[maybe_unused]] static const bool forgets##n = CharacterScope::add(&forget##n);                                   \
    static void forget##n()

class CharacterScope
{
public:
    /// Everybody forgets what belongs to it.
    static void leave();
    /// How many have been left: whoever has asked something before that asked for another one.
    static int32_t left();

    static bool add(void (*forget)());
};
