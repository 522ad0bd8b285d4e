#pragma once

#include "engine/Callback.h"

#include <cstdint>

/// A battle of factions or guilds is over. Who lies on the ground stands up again, the player hears how it ended, an
/// eGAME_RESULT, and then sees it.
void AnnounceBattleResult(int32_t result, float seconds, Action then);
