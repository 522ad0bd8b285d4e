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
    std::map<std::string, std::string> places; // position of each row by its key: "items.txt:12"
};
using TablesByName = std::map<std::string, MadeTable, std::less<>>;

struct WrongName
{
    std::string place, what;
};

/// Finds errors in the rows, such as references to missing rows or content files, and numbers out of range.
std::vector<WrongName> wrongNames(SqliteDatabase& database, const TablesByName& tables,
                                  const std::filesystem::path& content);

/// Finds creature spawn points outside of their zone, and triggers, such as zone exits, that are at least partly outside.
std::vector<WrongName> outsideOfZones(SqliteDatabase& database, const TablesByName& tables);

/// Column path, split into a column and a list entry: for "dungeon_reward.2.dwValue", `name` is "dungeon_reward.dwValue" and
/// `entry` is "2".
struct ColumnPath
{
    explicit ColumnPath(const std::string& path);
    std::string name, entry;
};

/// Splits a text and trims the parts. With a blank as separator, there are no empty parts.
std::vector<std::string> split(std::string_view text, char separator);
