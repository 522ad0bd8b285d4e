#pragma once

#include "tables/SqliteDatabase.h"

#include <filesystem>

namespace server
{
/// Writes a backup of the database beside `file`, such as "players.version-4" for `version` 4, and removes the backups of
/// earlier migrations. Call before a data migration, so that the host can return to the earlier version of the game. Throws on
/// failure.
void backUpBeforeMigration(SqliteDatabase& database, const std::filesystem::path& file, int32_t version);
} // namespace server
