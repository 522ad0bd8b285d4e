#pragma once

#include "tables/ValueType.h"

#include <string>
#include <string_view>
#include <vector>

/// What a column's declared type makes of its values.
enum class ColumnKind : uint8_t { Bool, Short, Int, Long, Float, Double, DateTime, Time, String, None, Any };

struct Column
{
    std::string name;
    std::string declaredType; // empty for an expression: its values decide

    ColumnKind kind() const;
    bool operator==(const Column&) const = default;
};

/// Which column fills which member of a row.
class RowMapping
{
public:
    /// Where a column's value lies: in the row (base 0), or in one of its lists.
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
    /// The columns that fill nothing, and why: "dwFoo: …".
    std::vector<std::string> unused;

    /// The row and its lists, made as long as the columns want them: what Place::base counts.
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

/// A column of the table that holds the rows of a class.
struct TableColumn : Column
{
    std::string path; // "dungeon_reward.2.dwValue"
    const ValueType* type = nullptr;
    bool isOptional = false; // an entry of a list whose length only the table decides
};

/// All of them in their order, the key first. Lists whose length only the table decides get this many columns.
std::vector<TableColumn> columnsOf(const ValueType& row, size_t listLength);
