#pragma once

#include "engine/Json.h"
#include "tables/ITableManager.h"
#include "tables/ValueType.h"

class SqliteDatabase;

/// Game tables in an SQLite file. Rows are loaded on first use, unless their table is preloaded.
class SQLiteManager : public ITableManager
{
public:
    SQLiteManager();
    ~SQLiteManager() override;

    /// Returns the rows of a game table that fulfil the SQL condition `where`, which can end with "order by". `values` replace
    /// {0}, {1}, … in the condition, as in Query("dwRankType = {0}", tables->mTableRanking, group).
    template <class T, class... Values>
    std::vector<const T*> Query(std::string_view where, TableCache<T>& table, const Values&... values)
    {
        std::vector<const T*> rows;
        for (const void* row : find(where, table, {Json(values)...})) rows.push_back(static_cast<const T*>(row));
        return rows;
    }

    /// Runs a complete query and returns its rows by value:
    ///
    ///     auto places = tables->Query<ZonePos>("select npcID1, count(*) as npc_count from … where … = {0} …", zone);
    template <WithFields T, class... Values> std::vector<T> Query(std::string_view query, const Values&... values)
    {
        std::vector<T> list;
        for (const RowPointer& row : rows(query, valueType<T>(), {Json(values)...}))
            list.push_back(std::move(*static_cast<T*>(row.get())));
        return list;
    }

    /// Runs a statement without a result.
    void Query(std::string_view statement);

    void Close() override;

protected:
    void AddTable(TableCacheBase& table) override;
    void openSource(const std::string& path) override;
    void load(TableCacheBase& table) override;

private:
    std::vector<const void*> find(std::string_view where, TableCacheBase& table, const std::vector<Json>& values);
    RowPointer readRow(const TableCacheBase& table, uint32_t key);

    std::vector<RowPointer> rows(std::string_view query, const ValueType& row, const std::vector<Json>& values);

    const std::unique_ptr<SqliteDatabase> db;
};
