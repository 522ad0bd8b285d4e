/*
 * Times the loading of the preloaded tables through `TableManager`, the same kind of reading with
 * plain SQLite, and single lookups by key. Each benchmark first calls `needDatabase`, which
 * generates one database file from the table definitions, shares it among them and removes it at
 * exit. The keys in each table run from 1 without gaps, so the lookups can draw random keys that
 * exist.
 */
#include "tables/RowMapping.h"
#include "tables/rows/ItemRows.h"
#include "tables/SqliteDatabase.h"
#include "tables/TableManager.h"

#include <benchmark/benchmark.h>
#include <sqlite3.h>

#include <filesystem>
#include <random>
#include <thread>

// Database with the size of a mature game: 50,000 items, 20,000 texts, and thousands of rows in each preloaded table.

namespace
{
const std::string path = std::filesystem::temp_directory_path() / "TablesBench.db";

size_t rowsOf(const std::string& table)
{
    if (table == "tb_mobile_item") return 50'000;
    return table == "tb_mobile_string" ? 20'000 : 3'000;
}

void makeDatabase()
{
    // A file left by an interrupted run would make CREATE TABLE fail.
    std::filesystem::remove(path);
    SqliteDatabase database;
    database.Open(path);
    // One transaction without a journal keeps the many inserts fast. A crash can ruin the file,
    // but the next run makes it anew.
    database.ExecuteScript("PRAGMA journal_mode = OFF; BEGIN");
    TableManager tables;
    tables.AddTables();
    for (const std::string& name : tables.GetTableNames()) {
        std::string columns, values;
        for (const TableColumn& column : columnsOf(tables.GetTable(name)->row, 5)) {
            // The first column becomes the primary key, as `columns` is still empty then.
            const bool isKey = columns.empty();
            columns += (isKey ? "`" : ", `") + column.name + "` " + column.declaredType + (isKey ? " PRIMARY KEY" : "");
            // In row 1,500, the key is 1500, a text column ends in 1500, and the other columns
            // hold 500.
            values += isKey ? "i" : column.type->isTerm ? ", '" + name + "_" + column.name + "' || i" : ", i % 1000";
        }
        database.ExecuteNonQuery("CREATE TABLE " + name + " (" + columns + ")");
        // The recursive query counts from 1 to the table's size and yields one row per number.
        database.ExecuteNonQuery("INSERT INTO " + name +
                                 " WITH RECURSIVE n(i) AS (SELECT 1 UNION ALL SELECT i + 1 FROM n WHERE i < " +
                                 std::to_string(rowsOf(name)) + ") SELECT " + values + " FROM n");
    }
    database.ExecuteScript("COMMIT");
}

struct MadeDatabase
{
    MadeDatabase() { makeDatabase(); }
    ~MadeDatabase() { std::filesystem::remove(path); }
};
// The first call makes the file, and later calls find it made. `made` is constructed after `path`
// and so destroyed before it, which its destructor needs.
void needDatabase() { static const MadeDatabase made; }

std::vector<std::string> preloaded()
{
    // Gives values to the names that `GAME_TABLES` passes as `loading`, so that the macro can
    // compare them.
    enum { WhenAsked, Preloaded };
    std::vector<std::string> names;
#define ADD_PRELOADED(Row, member, name, loading)                                                                      \
    if (loading == Preloaded) names.push_back(name);
    GAME_TABLES(ADD_PRELOADED)
    return names;
}
} // namespace

static void PreloadTables(benchmark::State& state)
{
    needDatabase();
    for (auto _ : state) {
        auto tables = std::make_unique<TableManager>();
        tables->PreLoadTables();
        bool finished = false;
        tables->ThreadOpen(path, {}, [&] { finished = true; });
        while (!finished) {
            std::this_thread::sleep_for(std::chrono::microseconds(100));
            tables->Update();
        }
        state.PauseTiming(); // the client never frees its rows
        tables.reset();
        state.ResumeTiming();
    }
}
BENCHMARK(PreloadTables)->Unit(benchmark::kMillisecond)->UseRealTime();

/// Reads the preloaded tables with SQLite alone, for comparison.
static void StepThroughTables(benchmark::State& state)
{
    needDatabase();
    for (auto _ : state) {
        sqlite3* database = nullptr;
        sqlite3_open(path.c_str(), &database);
        for (const std::string& name : preloaded()) {
            sqlite3_stmt* statement = nullptr;
            sqlite3_prepare_v2(database, ("SELECT * FROM " + name).c_str(), -1, &statement, nullptr);
            // Steps over the rows without fetching column values, so this is a lower bound for
            // loading.
            while (sqlite3_step(statement) == SQLITE_ROW) {
            }
            sqlite3_finalize(statement);
        }
        sqlite3_close(database);
    }
}
BENCHMARK(StepThroughTables)->Unit(benchmark::kMillisecond)->UseRealTime();

static void CachedLookup(benchmark::State& state)
{
    needDatabase();
    TableManager tables;
    tables.Open(path, {"tb_mobile_item"});
    std::mt19937 random;
    std::vector<uint32_t> keys(4096);
    // Gives 1 to 50,000, the keys that `rowsOf` provides for this table. The generator has its
    // default seed, so each run looks up the same keys.
    for (uint32_t& key : keys) key = random() % 50'000 + 1;
    size_t i = 0;
    for (auto _ : state) benchmark::DoNotOptimize(tables.mTableItem.TryGetValue(keys[++i % keys.size()]));
}
BENCHMARK(CachedLookup);
