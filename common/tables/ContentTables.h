#pragma once

// Source format of the game tables: text files with one row per line.
//
//     # What hunts in the forest.
//     [tb_mobile_creature]
//     dwType = MONSTER
//
//     dwID | szName    | szName zh-TW | dwLevel_Max | dwSkill_index
//     3003 | Mist Wolf | 霧狼         | 9           | 501 502
//
// The values below the table's name apply to all rows; then follow the columns and the rows. An omitted cell is 0 or empty; for
// a part of a model, it is "0", which means none.
//
//   - A list takes several values, separated by blanks: above, dwSkill_index.1 and dwSkill_index.2. In a list of
//     records, a column contains one field: dungeon_reward.dwIndex.
//   - An enumeration takes a name or a number.
//   - The column `info` of the ability tables takes abilities by name: HEALTH_POINT=120 HITRATE=5.
//   - Player-visible texts are in English, with a separate column for each translation.

#include "tables/ContentNames.h"

#include <stdexcept>

/// Errors in the content, one per line: "items.txt:12: There is no column 'dwGrad' in tb_mobile_item".
struct ContentError : std::runtime_error
{
    using std::runtime_error::runtime_error;
};

/// Maximum size of the table database in bytes. makeTables() and the service refuse larger ones.
constexpr size_t largestTables = 64 << 20;

/// Builds the table database and the text file for Localization::load from the .txt files in the folder `content`. With
/// `assets`, the folder of all content, also checks the rows with wrongNames(). Returns the columns of each table, and the file
/// position of each row. Throws ContentError if the content has errors.
TablesByName makeTables(const std::filesystem::path& content, const std::filesystem::path& database,
                        const std::filesystem::path& texts, const std::filesystem::path& assets = {});
