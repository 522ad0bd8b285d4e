#pragma once

#include "engine/Enum.h"
#include "engine/Ref.h"
#include "engine/Time.h"

#include <functional>

class Component;
class Task;
class TaskHandle;

/// Activities of the player that can forbid interruptions.
enum class PlayerActivity : uint32_t {
    Nothing = 0,
    Question = 1,     // a question, or anything else that must not be covered
    Page = 2,         // a full-screen window or cut-scene
    Talk = 4,         // an NPC talks, or offers a quest
    Hint = 8,         // the tutorial explains something
    Fight = 16,       // in combat, or just after it
    Dungeon = 32,     // the next fight may begin at any moment; also in an arena
    Errand = 64,      // the character does something automatically
    ZoneChange = 128, // until the new zone is visible
    NewLevel = 256,   // the level-up effect plays
    Writing = 512,    // in the chat: see InterChatting
};
constexpr PlayerActivity operator|(PlayerActivity a, PlayerActivity b) { return PlayerActivity(+a | +b); }
constexpr PlayerActivity anythingBut(PlayerActivity some) { return PlayerActivity(~+some); }

/// Result of mayInterrupt(). Converts to bool in an `if`, but cannot be the condition of Until(): use an InterruptionGate
/// there.
struct JustNow
{
    bool itMay;
    explicit operator bool() const { return itMay; }
};

/// Whether a window, cut-scene, hint or message may appear by itself now (do not disturb). `bears`: activities that it may
/// interrupt. To delay the interruption instead, use InterruptionGate. Example:
///
///     if (!mayInterrupt(PlayerActivity::Fight | PlayerActivity::Errand)) return;
JustNow mayInterrupt(PlayerActivity bears = PlayerActivity::Nothing);

/// Condition that delays an interruption until it is allowed. The activities in `ends` can delay it without limit. After these,
/// a fight delays it for at most 20 seconds, and any other activity for at most 60:
///
///     co_await Until(InterruptionGate{PlayerActivity::Errand});
///     co_await Until([&, gate = InterruptionGate()] { return isOver() || gate(); });
struct InterruptionGate
{
    PlayerActivity bears = PlayerActivity::Nothing;
    PlayerActivity ends = PlayerActivity::Question | PlayerActivity::Dungeon | PlayerActivity::ZoneChange |
                          PlayerActivity::NewLevel; // these end by themselves
    mutable double start = Time::game();

    /// Whether the interruption may start. `alsoBears`: more activities that it may interrupt now.
    bool operator()(PlayerActivity alsoBears = PlayerActivity::Nothing) const;
};

/// Returns the owner for callbacks and tasks that have to end when the player leaves the zone:
///
///     NGUIManager::instance()->SafeOpen({zoneScope(), [] { … }});
///     waiting = startInZone(tellLater());
Ref<Component> zoneScope();
TaskHandle startInZone(Task task);

/// Task that ends once `isCalm` has continuously returned true for a second:
///
///     Task calm = Calm(InterruptionGate{PlayerActivity::Errand});
///     co_await calm;
Task Calm(std::function<bool()> isCalm);

/// Starts the activity PlayerActivity::NewLevel, which ends after 3.5 seconds.
void ShineForNewLevel();
