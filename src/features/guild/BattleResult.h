#pragma once

#include "engine/Callback.h"

#include <cstdint>

/// Announces the result of a faction or guild battle, and revives the player's character. `result`: eGAME_RESULT. `then` runs
/// after the message, which lasts `seconds`.
void AnnounceBattleResult(int32_t result, float seconds, Action then);
