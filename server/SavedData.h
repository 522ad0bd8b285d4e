#pragma once

#include "engine/Json.h"

namespace server
{
class Player;

/// What the service saves has this number. Whoever changes what a saved value means raises it, and adds to bringUpToDate
/// what becomes of the values before.
constexpr int32_t dataVersion = 1;

/// Of the service that has saved it; 0: it had no number yet. Throws when that one knew more than this.
int32_t versionOf(const Json& saved);
/// A character with its mail, as it was saved by that version, gets what its values mean today.
void bringUpToDate(Player& player, int32_t version);
} // namespace server
