#pragma once

// A game table in memory: its rows by key, each read from the database when it is first asked for.
//
//     if (const _TABLE_ITEM* item = tables->mTableItem.TryGetValue(id)) label->setText(item->ItemName());
//     for (const _TABLE_SHOP* goods : tables->mTableShop.Values()) …        // all of them, by key
//
// Rows are shared and read-only. They live as long as the program, also when the table is emptied: a plain
// pointer to one can be kept. Main thread only.

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <unordered_map>
#include <vector>

struct ValueType;
template <class T> const ValueType& valueType();

/// Destroys a row as what it is.
struct RowDeleter
{
    const ValueType* type = nullptr;
    void operator()(void* row) const;
};
using RowPointer = std::unique_ptr<void, RowDeleter>;
RowPointer makeRow(const ValueType& type);

/// What does not depend on the class of the rows.
class TableCacheBase
{
public:
    /// Gives the row of a key, or none.
    using QueryFunction = std::function<RowPointer(const TableCacheBase& table, uint32_t key)>;

    TableCacheBase(std::string_view tableName, const ValueType& row) : tableName(tableName), row(row) {}
    TableCacheBase(const TableCacheBase&) = delete;

    const std::string tableName;
    const ValueType& row;
    /// The first one.
    std::string keyColumn() const;

    void SetQueryFunction(QueryFunction function) { dataQueryFunction_ = std::move(function); }
    /// Reads the rows that nobody has asked for yet.
    void SetRestFunction(std::function<void(TableCacheBase& table)> function) { restFunction_ = std::move(function); }

    /// The rows read so far.
    size_t Count() const { return rows_.size(); }
    std::vector<uint32_t> Keys() const;
    bool ContainsKeyWithCache(uint32_t key) const { return rows_.contains(key); }
    /// Also one that has not been read yet.
    bool ContainsKey(uint32_t key) { return find(key) != nullptr; }

    /// Forgets rows. Whoever holds them can go on reading them.
    bool Remove(uint32_t key);
    void Clear();

    /// Throws std::invalid_argument when the key is there already.
    void* add(uint32_t key, RowPointer row);
    void* find(uint32_t key);
    void* findCached(uint32_t key) const;

    bool isWhole = false; // all rows have been read

protected:
    [[noreturn]] void missing(uint32_t key) const;
    void readRest();

private:
    std::unordered_map<uint32_t, RowPointer> rows_;
    std::vector<RowPointer> forgotten_;
    QueryFunction dataQueryFunction_;
    std::function<void(TableCacheBase&)> restFunction_;
    bool failureLogged_ = false;
};

template <class T> class TableCache : public TableCacheBase
{
public:
    explicit TableCache(std::string_view tableName) : TableCacheBase(tableName, valueType<T>()) {}

    /// The row, or null.
    const T* TryGetValue(uint32_t key) { return static_cast<const T*>(find(key)); }
    /// Keys of 0 and less mean none.
    template <std::integral Key> const T* Find(Key key)
    {
        return std::is_signed_v<Key> && key <= 0 ? nullptr : TryGetValue(static_cast<uint32_t>(key));
    }
    /// Throws std::out_of_range when there is none.
    const T& operator[](uint32_t key)
    {
        const T* row = TryGetValue(key);
        if (!row) missing(key);
        return *row;
    }

    /// All rows, by key.
    std::vector<const T*> Values()
    {
        readRest();
        std::vector<const T*> values;
        values.reserve(Count());
        for (uint32_t key : Keys()) values.push_back(static_cast<const T*>(findCached(key)));
        return values;
    }

    const T& Add(uint32_t key, T row)
    {
        RowPointer made = makeRow(this->row);
        *static_cast<T*>(made.get()) = std::move(row);
        return *static_cast<const T*>(add(key, std::move(made)));
    }
};
