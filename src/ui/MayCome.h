#pragma once

#include "engine/Enum.h"
#include "engine/Ref.h"
#include "engine/Time.h"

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

/// An `if` takes it, and Until does not: what waits has a Moment.
struct JustNow
{
    bool itMay;
    explicit operator bool() const { return itMay; }
};

/// Whatever comes by itself, a window, a film, a hint or a word, asks first whether it may come now, and says what it can
/// bear. This is for what does not come at all otherwise:
///
///     if (!mayCome(During::Fight | During::Errand)) return;
JustNow mayCome(During bears = During::Nothing);

/// And what waits for it has a Moment. A question, a dungeon or a change of zone ends by itself, and may hold it back for as
/// long. From then on, a fight delays it for 20 seconds at most, and all else, such as a page, for 60: then it comes.
/// What would rather stay away asks mayCome again then.
///
///     co_await Until(Moment{During::Errand});
///     co_await Until([&, moment = Moment()] { return isOver() || moment(); });
struct Moment
{
    During bears = During::Nothing;
    During ends = During::Question | During::Dungeon | During::ZoneChange | During::NewLevel; // by themselves
    mutable double start = Time::game();

    /// It has come. `alsoBears`: what it can bear just now.
    bool operator()(During alsoBears = During::Nothing) const;
};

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
///     Task calm = Calm(Moment{During::Errand});
///     co_await calm;
Task Calm(std::function<bool()> isCalm);

/// The own character has reached it, and is full of light for some seconds.
void ShineForNewLevel();
