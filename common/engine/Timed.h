#pragma once

#include "engine/Callback.h"

// Timed calls, by game time. Unlike waiting tasks they go on while their owner's object is switched off; they end
// with their owner, or when they are cancelled. Equal callbacks (engine/Callback.h) are one and the same to Cancel.

/// Once, after some seconds.
void CallAfter(float seconds, Action action);
/// After some seconds, and then again and again.
void CallEvery(float first, float seconds, Action action);
void CancelCall(const Action& action);
/// All of this owner.
void CancelCalls(const Ref<Object>& owner);
bool IsCallPending(const Action& action);

/// Called by the engine once a frame.
void runTimedCalls();
