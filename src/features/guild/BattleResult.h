#pragma once

#include "engine/Callback.h"

#include <cstdint>

/// Announces the result of a faction or guild battle, and revives the player's character if it is dead. `result`: eGAME_RESULT.
/// The message closes by itself after at least `seconds`. `then` runs when the message closes, unless another message replaces
/// it.
void AnnounceBattleResult(int32_t result, float seconds, Action then);
