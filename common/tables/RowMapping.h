#pragma once

#include "tables/ValueType.h"

#include <string>
#include <string_view>
#include <vector>

/// Type of a column, from its declared type in SQLite.
enum class ColumnKind : uint8_t { Bool, Short, Int, Long, Float, Double, DateTime, Time, String, None, Any };

struct Column
{
    std::string name;
    std::string declaredType; // empty for an expression, whose type depends on the value

    ColumnKind kind() const;
    bool operator==(const Column&) const = default;
};

/// Mapping from the columns of a query to the members of a row class.
class RowMapping
{
public:
    /// Target of a column's value: in the row (base 0) or in one of its lists.
    struct Place
    {
        int column;
        ColumnKind kind;
        size_t base;
        size_t offset;
        const ValueType* type;
    };

    RowMapping(const ValueType& row, std::vector<Column> columns);

    const ValueType& row;
    const std::vector<Column> columns;
    std::vector<Place> places;
    /// Columns that cannot be mapped to a member, each with the reason.
    std::vector<std::string> unused;

    /// Addresses of a row and of its lists, indexed by Place::base. The constructor resizes the lists for the columns.
    class Bases
    {
    public:
        Bases(const RowMapping& mapping, void* record);
        std::byte* at(const Place& place) const { return base_[place.base] + place.offset; }

    private:
        static constexpr size_t most = 24;
        std::byte* base_[most];
        friend class RowMapping;
    };

private:
    struct List
    {
        size_t base;
        size_t offset;
        const ValueType* type;
        size_t length;
    };
    void add(int index);
    Place find(std::string_view path, bool named);
    size_t baseOf(size_t base, size_t offset, const ValueType& list, size_t entry, bool named);

    std::vector<List> lists_;
};

/// Column of a game table, with the member of the row class that the column fills.
struct TableColumn : Column
{
    std::string path; // "dungeon_reward.2.dwValue"
    const ValueType* type = nullptr;
    bool isOptional = false; // entry of a list of variable length
};

/// Returns the columns of the table for a row class, in the order of its members. The first column is the key. Lists declared
/// without a length (`Entries<T>`) get `listLength` entries.
std::vector<TableColumn> columnsOf(const ValueType& row, size_t listLength);
