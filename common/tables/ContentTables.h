#pragma once

// The game tables as they are written: text files in which a row is a line.
//
//     # What hunts in the forest.
//     [tb_mobile_creature]
//     dwType = MONSTER
//
//     dwID | szName    | szName zh-TW | dwLevel_Max | dwSkill_index
//     3003 | Mist Wolf | 霧狼         | 9           | 501 502
//
// Below the table's name stand the values that all rows have in common, then the columns that matter here, then the
// rows. A cell that is left out is 0 or empty; where a part of a model belongs, "0", which stands for none.
//
//   - A list takes several values with blanks between them: above, the columns dwSkill_index.1 and dwSkill_index.2.
//     Of a list of records, one column takes one field: dungeon_reward.dwIndex.
//   - An enumeration takes the name of a value or its number.
//   - The column `info` of the ability tables takes abilities by name: HEALTH_POINT=120 HITRATE=5.
//   - A text that the player reads stands here in English, and in another language in a column of its own.

#include "tables/ContentNames.h"

#include <stdexcept>

/// All mistakes, one in each line: "items.txt:12: There is no column 'dwGrad' in tb_mobile_item".
struct ContentError : std::runtime_error
{
    using std::runtime_error::runtime_error;
};

/// In bytes. No service opens larger ones.
constexpr size_t largestTables = 64 << 20;

/// Makes the database with all its tables, and the file with the texts for Localization::load, from the .txt files of a
/// folder. With the folder of all content, whose models, pictures and sounds the rows name, every name that leads nowhere
/// is a mistake as well, also that of another row. Returns where each row is written.
TablesByName makeTables(const std::filesystem::path& content, const std::filesystem::path& database,
                        const std::filesystem::path& texts, const std::filesystem::path& assets = {});
