#pragma once

#include "engine/Enum.h"
#include "engine/Ref.h"

#include <functional>

class Component;
class Task;
class TaskHandle;

/// What the player may be in the midst of.
enum class During : uint32_t {
    Nothing = 0,
    Question = 1,     // or anything else that must not be covered
    Page = 2,         // he reads or uses it; or a film shows
    Talk = 4,         // somebody talks to him, or offers him a quest
    Hint = 8,         // the tutorial explains something
    Fight = 16,       // or the last blow is just over
    Dungeon = 32,     // where the next fight may begin at any moment; also an arena
    Errand = 64,      // his character does something by itself
    ZoneChange = 128, // until he sees the new one
    NewLevel = 256,   // its light shines
    Writing = 512,    // to somebody: InterChatting
};
constexpr During operator|(During a, During b) { return During(+a | +b); }
constexpr During anythingBut(During some) { return During(~+some); }

/// Whatever comes by itself, a window, a film, a hint or a word, asks first whether it may come now, and says what it can
/// bear:
///
///     if (!mayCome(During::Fight | During::Errand)) return;
///     co_await Until([] { return mayCome(anythingBut(During::Question)); });
bool mayCome(During bears = During::Nothing);

/// What waits for its moment belongs to something, and goes with that: as a callback with its owner, or as a task with its
/// host. What is about this zone, or about a fight or a person here, belongs to the player's stay, which ends when he
/// leaves:
///
///     NGUIManager::instance()->SafeOpen({thisStay(), [] { … }});
///     waiting = StartHere(tellLater());
Ref<Component> thisStay();
TaskHandle StartHere(Task task);

/// For what can wait: ends when it has been allowed for a second. Whatever follows from what the player has just done
/// begins sooner.
///
///     Task calm = Calm([] { return mayCome(During::Errand); });
///     co_await calm;
Task Calm(std::function<bool()> isCalm);

/// The own character has reached it, and is full of light for some seconds.
void ShineForNewLevel();
