/*
 * Reads game tables from one SQLite connection into row caches. A table calls back here for a
 * single key or for its remaining rows, load() fetches a whole table, and queries with a condition
 * reuse the rows that are already cached.
 */
#include "tables/SQLiteManager.h"

#include "tables/SqliteDatabase.h"

SQLiteManager::SQLiteManager() : db(std::make_unique<SqliteDatabase>()) {}

// Stops the loading while `db` and the load() of this class still exist; in the base destructor
// both would be gone.
SQLiteManager::~SQLiteManager() { stopLoading(); }

void SQLiteManager::openSource(const std::string& path) { db->OpenFromHost(path); }

void SQLiteManager::Query(std::string_view statement) { db->ExecuteNonQuery(statement); }

void SQLiteManager::AddTable(TableCacheBase& table)
{
    ITableManager::AddTable(table);
    // Both functions capture `this`, so the table must not call them after the manager is gone.
    table.SetQueryFunction([this](const TableCacheBase& table, uint32_t key) { return readRow(table, key); });
    table.SetRestFunction([this](TableCacheBase& table) { find("true", table, {}); });
}

RowPointer SQLiteManager::readRow(const TableCacheBase& table, uint32_t key)
{
    SqliteResult result =
        db->ExecuteResultQuery("SELECT * FROM `" + table.tableName + "` WHERE `" + table.keyColumn() + "` = {0}",
                               table.row, {key}, table.tableName);
    if (!result.Next()) return {};
    RowPointer row = makeRow(table.row);
    result.Read(row.get());
    return row;
}

void SQLiteManager::load(TableCacheBase& table)
{
    SqliteResult result =
        db->ExecuteResultQuery("SELECT * FROM `" + table.tableName + "`", table.row, {}, table.tableName);
    while (result.Next()) {
        RowPointer row = makeRow(table.row);
        result.Read(row.get());
        // The key is taken from the first column, so the key column must stand first in the table.
        table.add(result.FirstValue(), std::move(row));
    }
}

std::vector<RowPointer> SQLiteManager::rows(std::string_view query, const ValueType& row,
                                            const std::vector<Json>& values)
{
    SqliteResult result = db->ExecuteResultQuery(query, row, values);
    std::vector<RowPointer> rows;
    while (result.Next()) result.Read(rows.emplace_back(makeRow(row)).get());
    return rows;
}

std::vector<const void*> SQLiteManager::find(std::string_view where, TableCacheBase& table,
                                             const std::vector<Json>& values)
{
    // An empty condition would leave a dangling `where` in the SQL; to get every row, pass "true".
    if (where.empty()) throw std::invalid_argument("where");
    SqliteResult result = db->ExecuteResultQuery("select * from " + table.tableName + " where " + std::string(where),
                                                 table.row, values, table.tableName);
    std::vector<const void*> rows;
    while (result.Next()) {
        const uint32_t key = result.FirstValue();
        const void* row = table.findCached(key);
        // A cached row is reused, so pointers handed out earlier and the new result refer to the
        // same object.
        if (!row) {
            RowPointer made = makeRow(table.row);
            result.Read(made.get());
            row = table.add(key, std::move(made));
        }
        rows.push_back(row);
    }
    return rows;
}

void SQLiteManager::Close()
{
    ITableManager::Close();
    db->Close();
}
