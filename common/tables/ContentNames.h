#pragma once

#include "tables/RowMapping.h"

#include <filesystem>
#include <map>
#include <string>
#include <string_view>
#include <vector>

class SqliteDatabase;

struct MadeTable
{
    std::vector<TableColumn> columns;
    std::map<std::string, std::string> places; // of its rows, by their numbers: "items.txt:12"
};
using TablesByName = std::map<std::string, MadeTable, std::less<>>;

struct WrongName
{
    std::string place, what;
};

/// What rows name and is not there: other rows by their numbers, and files of the content. The source lists the columns
/// that name something. And zones that no row names a way into.
std::vector<WrongName> wrongNames(SqliteDatabase& database, const TablesByName& tables,
                                  const std::filesystem::path& content);

/// Who stands beyond the ground of his zone, and ways that begin there: nobody gets to them.
std::vector<WrongName> outsideOfZones(SqliteDatabase& database, const TablesByName& tables);

/// "dungeon_reward.2.dwValue" is the column "dungeon_reward.dwValue" of the entry "2".
struct ColumnPath
{
    explicit ColumnPath(const std::string& path);
    std::string name, entry;
};

/// The parts without the blanks around them. Between blanks, there are no empty ones.
std::vector<std::string> split(std::string_view text, char separator);
