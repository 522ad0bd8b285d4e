#pragma once

#include "engine/Callback.h"

// Timers, by game time. Unlike coroutines, they continue while their owner's object is inactive; they end with their owner, or
// when cancelled. CancelCall finds a timer by the identity of its callback (engine/Callback.h).

/// Calls `action` once, after `seconds` of game time.
void CallAfter(float seconds, Action action);
/// Calls `action` after `first` seconds, then every `seconds`.
void CallEvery(float first, float seconds, Action action);
void CancelCall(const Action& action);
/// Cancels all timers of this owner.
void CancelCalls(const Ref<Object>& owner);
bool IsCallPending(const Action& action);

/// Calls the actions of all timers that are due. The engine calls this function once per frame.
void runTimedCalls();
