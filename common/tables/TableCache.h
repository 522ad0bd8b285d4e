#pragma once

// Cache of a game table: rows by key, loaded from the database on first use.
//
//     if (const _TABLE_ITEM* item = tables->mTableItem.TryGetValue(id)) label->setText(item->ItemName());
//     for (const _TABLE_SHOP* goods : tables->mTableShop.Values()) …        // all of them, by key
//
// Rows are shared, read-only, and valid until the program ends, even after Clear(). Main thread only.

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

/// Deletes a row by its runtime type.
struct RowDeleter
{
    const ValueType* type = nullptr;
    void operator()(void* row) const;
};
using RowPointer = std::unique_ptr<void, RowDeleter>;
RowPointer makeRow(const ValueType& type);

/// The part of a table cache that does not depend on the row class.
class TableCacheBase
{
public:
    /// Loads the row of a key; null if there is none.
    using QueryFunction = std::function<RowPointer(const TableCacheBase& table, uint32_t key)>;

    TableCacheBase(std::string_view tableName, const ValueType& row) : tableName(tableName), row(row) {}
    TableCacheBase(const TableCacheBase&) = delete;

    const std::string tableName;
    const ValueType& row;
    /// Returns the name of the first column.
    std::string keyColumn() const;

    void SetQueryFunction(QueryFunction function) { dataQueryFunction_ = std::move(function); }
    /// Sets the function that loads all rows not in the cache yet.
    void SetRestFunction(std::function<void(TableCacheBase& table)> function) { restFunction_ = std::move(function); }

    /// Number of cached rows.
    size_t Count() const { return rows_.size(); }
    std::vector<uint32_t> Keys() const;
    bool ContainsKeyWithCache(uint32_t key) const { return rows_.contains(key); }
    /// Whether the table has this key, cached or not.
    bool ContainsKey(uint32_t key) { return find(key) != nullptr; }

    /// Removes a row from the cache. Pointers to the row stay valid. False if it is not cached.
    bool Remove(uint32_t key);
    void Clear();

    /// Adds a row to the cache. Throws std::invalid_argument if the key is cached already.
    void* add(uint32_t key, RowPointer row);
    void* find(uint32_t key);
    void* findCached(uint32_t key) const;

    bool isWhole = false; // all rows are cached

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

    /// Returns the row with this key, or null.
    const T* TryGetValue(uint32_t key) { return static_cast<const T*>(find(key)); }
    /// Returns the row with this key, or null. A signed key of 0 or less always gives null.
    template <std::integral Key> const T* Find(Key key)
    {
        return std::is_signed_v<Key> && key <= 0 ? nullptr : TryGetValue(static_cast<uint32_t>(key));
    }
    /// Returns the row with this key. Throws std::out_of_range if there is none.
    const T& operator[](uint32_t key)
    {
        const T* row = TryGetValue(key);
        if (!row) missing(key);
        return *row;
    }

    /// Returns all rows, sorted by key.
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
