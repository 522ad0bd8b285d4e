/*
 * Works out where each column of a query result goes in a row object. RowMapping turns a column
 * name into a path such as dungeon_reward.2.dwValue and walks it through the ValueType description
 * to a base and an offset. Base 0 is the row itself; higher bases are the storage of its variable
 * lists, whose addresses differ from row to row, so Bases finds them for one record before values
 * are written. columnsOf() goes the other way, from a row class to the columns of its table.
 */
#include "tables/RowMapping.h"

#include "engine/ContentLimits.h"

#include <algorithm>
#include <charconv>
#include <stdexcept>

namespace
{
struct Unmapped : std::runtime_error
{
    using std::runtime_error::runtime_error;
};

/// Parses the number of a list entry: a positive integer without leading zeros. Returns 0 for any other text.
size_t entryNumber(std::string_view text)
{
    size_t number = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    // from_chars accepts a mere prefix, so `end` must have reached the end of the text: "2x" gives
    // 0, as do "", "-1" and "02".
    return error == std::errc() && end == text.data() + text.size() && !text.starts_with('0') ? number : 0;
}

std::string replaceNumber(std::string_view pattern, size_t number)
{
    std::string text(pattern);
    if (const size_t at = text.find('#'); at != text.npos) text.replace(at, 1, std::to_string(number));
    return text;
}

/// Returns the number that `text` contains in place of the # in `pattern`; 0 if `text` does not match.
size_t numberIn(std::string_view text, std::string_view pattern)
{
    const size_t at = pattern.find('#');
    if (at == pattern.npos) return 0;
    const std::string_view end = pattern.substr(at + 1);
    // The length test leaves at least one character for the #. With the pattern "a#b", "a12b"
    // gives 12 and "ab" gives 0.
    if (text.size() < pattern.size() || !text.starts_with(pattern.substr(0, at)) || !text.ends_with(end)) return 0;
    return entryNumber(text.substr(at, text.size() - end.size() - at));
}

/// Returns the path of the member that a column fills, if their names differ; otherwise an empty text.
std::string namedPath(const ValueType& row, std::string_view column)
{
    for (const ColumnName& name : row.columnNames) {
        if (column == name.column) return name.path;
        // With a shift of 1, column number 2 fills entry 3. columnName() subtracts the shift
        // again, so the two must change together.
        if (const size_t number = numberIn(column, name.column)) return replaceNumber(name.path, number + name.shift);
    }
    return {};
}

/// Returns the column name of a member path; empty if no column fills it.
std::string columnName(const ValueType& row, const std::string& path)
{
    for (const ColumnName& name : row.columnNames) {
        if (path == name.path) return name.column;
        const size_t number = numberIn(path, name.path), shift = static_cast<size_t>(name.shift);
        // With a shift of 1, entry 1 has no column; the test also keeps the unsigned subtraction
        // from wrapping.
        if (number) return number > shift ? replaceNumber(name.column, number - shift) : "";
    }
    return path;
}

// Each name returned here is also in the table of Column::kind(), so a column declared with it can
// be read back.
std::string declaredType(const ValueType& type)
{
    switch (type.kind) {
    case ValueType::Bool: return "BOOLEAN";
    case ValueType::Int8:
    case ValueType::UInt8:
    case ValueType::Int16:
    case ValueType::UInt16: return "SMALLINT";
    case ValueType::Int64:
    case ValueType::UInt64: return "BIGINT";
    case ValueType::Float: return "FLOAT";
    case ValueType::Double: return "DOUBLE";
    case ValueType::Text: return "TEXT";
    case ValueType::Date: return "DATETIME";
    case ValueType::Span: return "TIME";
    default: return "INT";
    }
}

// Descends depth first, so columns come in member order. `row` stays the outermost class, because
// its columnNames hold patterns for whole paths.
void addColumns(const ValueType& row, const ValueType& type, const std::string& path, size_t listLength,
                bool isOptional, std::vector<TableColumn>& columns)
{
    if (type.kind == ValueType::Record) {
        for (const auto& member : type.members) {
            const std::string name = (path.empty() ? "" : path + ".") + std::string(member.name);
            addColumns(row, *member.type, name, listLength, isOptional, columns);
        }
    } else if (type.element) {
        const size_t length = type.length ? type.length : listLength;
        for (size_t i = 1; i <= length; ++i)
            addColumns(row, *type.element, path + "." + std::to_string(i), listLength, !type.length, columns);
    } else if (const std::string name = columnName(row, path); !name.empty()) {
        columns.push_back({{name, declaredType(type)}, path, &type, isOptional});
    }
}
} // namespace

ValueType::ValueType(void (*describe)(ValueType& type)) { describe(*this); }

void value_detail::MemberList::add(const char* name, const void* field, const ValueType& type) const
{
    // `field` must lie inside `record`: address 1016 in a record at 1000 gives the offset 16. The
    // address of `type` is kept, so it must outlive the list.
    const auto offset = static_cast<const std::byte*>(field) - static_cast<const std::byte*>(record);
    members.push_back({name, static_cast<size_t>(offset), &type});
}

const ValueType::Member* ValueType::find(std::string_view name) const
{
    const auto found = std::ranges::find(members, name, &Member::name);
    return found == members.end() ? nullptr : &*found;
}

ColumnKind Column::kind() const
{
    static constexpr std::pair<std::string_view, ColumnKind> kinds[] = {
        {"", ColumnKind::Any},           {"INTEGER", ColumnKind::Int},    {"INT", ColumnKind::Int},
        {"MEDIUMINT", ColumnKind::Int},  {"TEXT", ColumnKind::String},    {"VARCHAR", ColumnKind::String},
        {"FLOAT", ColumnKind::Float},    {"REAL", ColumnKind::Float},     {"NUMERIC", ColumnKind::Float},
        {"DECIMAL", ColumnKind::Float},  {"SMALLINT", ColumnKind::Short}, {"TINYINT", ColumnKind::Short},
        {"BIGINT", ColumnKind::Long},    {"BOOLEAN", ColumnKind::Bool},   {"UNSIGNED BIG INT", ColumnKind::Long},
        {"DOUBLE", ColumnKind::Double},  {"DATE", ColumnKind::DateTime},  {"DATETIME", ColumnKind::DateTime},
        {"TIMESTAMP", ColumnKind::Time}, {"TIME", ColumnKind::Time},      {"CHARACTER", ColumnKind::String},
    };
    std::string upper = declaredType;
    for (char& c : upper)
        if (c >= 'a' && c <= 'z') c -= 'a' - 'A';
    // The whole name has to match: "varchar" gives String, but "VARCHAR(20)" gives None, and
    // RowMapping then lists the column as unused.
    for (auto [name, kind] : kinds)
        if (upper == name) return kind;
    return ColumnKind::None;
}

RowMapping::RowMapping(const ValueType& row, std::vector<Column> columns) : row(row), columns(std::move(columns))
{
    for (size_t i = 0; i < this->columns.size(); ++i) add(static_cast<int>(i));
}

// A column that cannot be mapped goes to `unused` instead of failing the query; a duplicate is
// dropped without an entry there.
void RowMapping::add(int index)
{
    const Column& column = columns[index];
    try {
        if (column.kind() == ColumnKind::None)
            throw Unmapped("A column of type '" + column.declaredType + "' fills no member");
        const std::string named = namedPath(row, column.name);
        Place place = named.empty() ? find(column.name, false) : find(named, true);
        for (const Place& other : places) // of columns with the same name, the first wins
            if (other.base == place.base && other.offset == place.offset) return;
        place.column = index;
        place.kind = column.kind();
        places.push_back(place);
    } catch (const Unmapped& error) {
        unused.push_back("'" + column.name + "'. " + error.what());
    }
}

/// Resolves a member path.
RowMapping::Place RowMapping::find(std::string_view path, bool named)
{
    // Take dungeon_reward.2.dwValue with entries of 12 bytes and dwValue at 4. A list stored in
    // the row adds 12 + 4 to the member's offset and keeps base 0; a variable list starts a new
    // base, where the offset is 16.
    Place place{0, ColumnKind::Any, 0, 0, &row};
    while (true) {
        const std::string_view part = path.substr(0, path.find('.'));
        if (place.type->kind == ValueType::Record) {
            const auto* member = place.type->find(part);
            if (!member) throw Unmapped("Can not found object member");
            place.offset += member->offset;
            place.type = member->type;
        } else if (place.type->element) {
            const size_t entry = entryNumber(part);
            if (!entry) throw Unmapped("Field value '" + std::string(part) + "' must be of type number");
            const ValueType& list = *place.type;
            place.type = list.element;
            if (list.kind == ValueType::List) {
                place.base = baseOf(place.base, place.offset, list, entry, named);
                place.offset = 0;
            } else if (entry > list.length) {
                throw Unmapped("It has " + std::to_string(list.length) + " entries");
            }
            place.offset += (entry - 1) * place.type->size;
        } else {
            throw Unmapped("Can not found object member");
        }
        if (part.size() == path.size()) break;
        path.remove_prefix(part.size() + 1);
    }
    // Relies on the order of the enumerators: from Record on, a type has parts and cannot take one
    // value.
    if (place.type->kind >= ValueType::Record) throw Unmapped("A column fills a single value");
    return place;
}

/// Returns the index of a list in Bases. Makes the list long enough for `entry`.
size_t RowMapping::baseOf(size_t base, size_t offset, const ValueType& list, size_t entry, bool named)
{
    if (entry > (named ? list.length : ContentLimits::longestRowList)) throw Unmapped("Can not found object member");
    auto found = std::ranges::find_if(lists_, [&](const List& l) { return l.base == base && l.offset == offset; });
    if (found == lists_.end()) {
        // Index 0 is the row, which leaves room for 23 lists. Lists inside different entries of an
        // outer list count separately.
        if (lists_.size() + 1 == Bases::most) throw Unmapped("Too many lists");
        found = lists_.insert(found, {base, offset, &list, 0});
    }
    // A named column gives the list its full declared length at once; plain paths extend it to the
    // highest entry, so entries 1 and 3 make a length of 3.
    found->length = std::max(found->length, named ? list.length : entry);
    return found - lists_.begin() + 1;
}

RowMapping::Bases::Bases(const RowMapping& mapping, void* record)
{
    base_[0] = static_cast<std::byte*>(record);
    size_t next = 1;
    // find() registers an outer list before the lists in its entries, so its base is set, and its
    // resize done, before an inner address is derived from it.
    for (const List& list : mapping.lists_) {
        void* const place = base_[list.base] + list.offset;
        if (list.type->entries(place).size() != list.length * list.type->element->size)
            list.type->resize(place, list.length);
        // Taken after the resize, which can move the entries.
        base_[next++] = list.type->entries(place).data();
    }
}

std::vector<TableColumn> columnsOf(const ValueType& row, size_t listLength)
{
    std::vector<TableColumn> columns;
    addColumns(row, row, "", listLength, false, columns);
    // SQLite makes an INTEGER primary key an alias of its rowid, but not an INT one, which
    // declaredType() would give.
    if (!columns.empty()) columns[0].declaredType = "INTEGER"; // key
    return columns;
}
