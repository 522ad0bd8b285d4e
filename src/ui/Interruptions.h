#pragma once

#include "engine/Enum.h"
#include "engine/Ref.h"
#include "engine/Time.h"

#include <functional>

class Component;
class Task;
class TaskHandle;

/// What the player may be in the midst of.
enum class PlayerActivity : uint32_t {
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
constexpr PlayerActivity operator|(PlayerActivity a, PlayerActivity b) { return PlayerActivity(+a | +b); }
constexpr PlayerActivity anythingBut(PlayerActivity some) { return PlayerActivity(~+some); }

/// An `if` takes it, and Until does not: what waits has an InterruptionGate.
struct JustNow
{
    bool itMay;
    explicit operator bool() const { return itMay; }
};

/// Whatever comes by itself, a window, a film, a hint or a word, asks first whether it may come now, and says what it can
/// bear. This is for what does not come at all otherwise:
///
///     if (!mayInterrupt(PlayerActivity::Fight | PlayerActivity::Errand)) return;
JustNow mayInterrupt(PlayerActivity bears = PlayerActivity::Nothing);

/// And what waits for it has an InterruptionGate. A question, a dungeon or a change of zone ends by itself, and may hold it back for as
/// long. From then on, a fight delays it for 20 seconds at most, and all else, such as a page, for 60: then it comes.
/// What would rather stay away asks mayInterrupt again then.
///
///     co_await Until(InterruptionGate{PlayerActivity::Errand});
///     co_await Until([&, gate = InterruptionGate()] { return isOver() || gate(); });
struct InterruptionGate
{
    PlayerActivity bears = PlayerActivity::Nothing;
    PlayerActivity ends = PlayerActivity::Question | PlayerActivity::Dungeon | PlayerActivity::ZoneChange |
                          PlayerActivity::NewLevel; // by themselves
    mutable double start = Time::game();

    /// It has come. `alsoBears`: what it can bear just now.
    bool operator()(PlayerActivity alsoBears = PlayerActivity::Nothing) const;
};

/// What waits for its moment belongs to something, and goes with that: as a callback with its owner, or as a task with its
/// host. What is about this zone, or about a fight or a person here, belongs to the player's stay, which ends when he
/// leaves:
///
///     NGUIManager::instance()->SafeOpen({zoneScope(), [] { … }});
///     waiting = startInZone(tellLater());
Ref<Component> zoneScope();
TaskHandle startInZone(Task task);

/// For what can wait: ends when it has been allowed for a second. Whatever follows from what the player has just done
/// begins sooner.
///
///     Task calm = Calm(InterruptionGate{PlayerActivity::Errand});
///     co_await calm;
Task Calm(std::function<bool()> isCalm);

/// The own character has reached it, and is full of light for some seconds.
void ShineForNewLevel();
