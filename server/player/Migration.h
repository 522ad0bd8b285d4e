#pragma once

#include <cstdint>

namespace server
{
class Player;

/// Converts a loaded character and its mails to the current dataVersion. `version`: data version of the saved character, or 0
/// if it has none.
void migrate(Player& player, int32_t version);
} // namespace server
