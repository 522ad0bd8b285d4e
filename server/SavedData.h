#pragma once

#include "engine/Json.h"

#include <filesystem>

namespace server
{
class Player;

/// What the service saves has this number. Whoever changes what a saved value means raises it, and adds to bringUpToDate
/// what becomes of the values before.
constexpr int32_t dataVersion = 1;

/// What the service has saved in this folder; null when it is new. Throws when it cannot be read, or when a later service
/// has saved it: then nothing may be written there.
Json readSaved(const std::filesystem::path& data);
/// A character with its mail, as that version has saved it, gets what its values mean today; 0: it had no number yet.
void bringUpToDate(Player& player, int32_t version);
} // namespace server
