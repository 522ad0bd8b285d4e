#pragma once

#include "tables/SqliteDatabase.h"

#include <filesystem>

namespace server
{
/// Writes a backup of the database before a data migration: "players.version-4" beside `file`. With it, the host can return to
/// the earlier version of the game. Then removes the backup of the previous migration. Throws on failure.
void backUpBeforeMigration(SqliteDatabase& database, const std::filesystem::path& file, int32_t version);
} // namespace server
