/*
 * Checks how SQL results become C++ structs and how a connection binds values, limits queries and
 * reports errors. SetUp opens a new in-memory database for each test. The row helper builds a
 * table t with one row and reads it back as a Row, whose FIELDS list ties column names to members.
 * Tests of failures compare the thrown text through errorOf.
 */
#include "tables/RowMapping.h"
#include "tables/SqliteDatabase.h"

#include <gtest/gtest.h>

namespace
{
ENUM(Colour, int32_t, Red, Green)

struct Price
{
    int32_t item = 0, count = 0;
    FIELDS(item, count)
};
struct Row
{
    uint32_t id = 0;
    Colour colour{};
    int8_t small = 0;
    uint64_t big = 0;
    bool open = false;
    double rate = 0;
    std::string name = "as it was";
    DateTime day;
    std::array<float, 3> values{};
    Entries<int32_t, 4> steps;
    Entries<Price, 2> prices;
    Entries<int32_t, 3> hours;
    // In the names below, # stands for an index that counts from 1, as in plain paths. The last
    // number is added to the one in the column name: price1Count means path index 2, thus
    // prices[1], while hour_02 fills hours[1].
    FIELDS(id, colour, small, big, open, rate, name, day, values, steps, prices, hours)
    static constexpr ColumnName columnNames[] = {{"hours.#", "hour_0#"}, {"prices.#.count", "price#Count", 1}};
};

std::string errorOf(const std::function<void()>& function)
{
    try {
        function();
    } catch (const std::exception& error) {
        return error.what();
    }
    return "no error";
}
} // namespace

class Sqlite : public testing::Test
{
protected:
    void SetUp() override { database.Open(":memory:"); }

    /// Creates a table with these columns and values, and returns its row.
    Row row(const std::string& columns, const std::string& values)
    {
        // Dropping t first lets a test call this repeatedly. Both texts are pasted in as SQL, so
        // values must be written as literals.
        database.ExecuteScript("DROP TABLE IF EXISTS t; CREATE TABLE t (" + columns + "); INSERT INTO t VALUES (" +
                               values + ")");
        return database.ExecuteQueryList<Row>("SELECT * FROM t").at(0);
    }

    SqliteDatabase database;
};

TEST_F(Sqlite, ColumnsFillMembersByPath)
{
    const Row r = row("id INTEGER, colour INT, big BIGINT, rate REAL, name TEXT, `values.2` FLOAT, `steps.1` INT, "
                      "`steps.6` SMALLINT, `prices.1.item` INT, price1Count INT, hour_02 INT, day DATETIME",
                      "4000000000, 1, -1, 0.1, '鐵劍', 1.5, 7, 9, 5, 3, 18, '2026-12-24 18:30:05'");
    EXPECT_EQ(r.id, 4'000'000'000u);
    EXPECT_EQ(r.colour, Colour::Green);
    // SQLite integers are signed, so the upper half of uint64_t appears as negative numbers and -1
    // stands for the maximum.
    EXPECT_EQ(r.big, UINT64_MAX);
    EXPECT_EQ(r.rate, 0.1f) << "REAL columns are read with single precision";
    EXPECT_EQ(r.name, "鐵劍");
    EXPECT_EQ(r.values[1], 1.5f);
    // The columns steps.1 and steps.6 give six entries with zeros between them, more than the 4 in
    // the type.
    EXPECT_EQ(r.steps, (Entries<int32_t, 4>{7, 0, 0, 0, 0, 9})) << "the highest index determines the length";
    ASSERT_EQ(r.prices.size(), 2u);
    EXPECT_EQ(r.prices[0].item, 5);
    EXPECT_EQ(r.prices[1].count, 3);
    EXPECT_EQ(r.hours, (Entries<int32_t, 3>{0, 18, 0})) << "lists with their own column names keep their length";
    EXPECT_EQ(r.day, DateTime(2026, 12, 24, 18, 30, 5));

    const Row shorter = row("id INT, `steps.2` INT", "1, 5");
    EXPECT_EQ(shorter.steps, (Entries<int32_t, 4>{0, 5}));
    EXPECT_EQ(shorter.steps[99], 0) << "entries past the end are empty";
}

TEST_F(Sqlite, IgnoresUnknownColumnsAndRejectsInvalidValues)
{
    // VARCHAR(32) is not taken for text, indices start at 1, values and hours end at 3, and
    // neither a part of a string nor a whole list can be a column. Such columns are skipped while
    // id is still read.
    const std::pair<const char*, const char*> ignored[] = {
        {"id INT, other INT", "1, 2"},        {"id INT, name VARCHAR(32)", "1, 'x'"},
        {"id INT, `steps.x` INT", "1, 2"},    {"id INT, `steps.0` INT", "1, 2"},
        {"id INT, `3` INT", "1, 2"},          {"id INT, `values.4` FLOAT", "1, 2"},
        {"id INT, `name.more` TEXT", "1, 2"}, {"id INT, hour_04 INT", "1, 2"},
        {"id INT, prices INT", "1, 2"},
    };
    for (auto [columns, values] : ignored) {
        const Row r = row(columns, values);
        EXPECT_EQ(r.id, 1u) << columns;
        EXPECT_EQ(r.name, "as it was") << columns;
        EXPECT_EQ(r.hours, (Entries<int32_t, 3>(3))) << columns;
    }

    EXPECT_FALSE(row("open BOOLEAN", "2").open);
    EXPECT_EQ(row("small TINYINT", "-100").small, -100);
    EXPECT_NE(errorOf([&] { row("small TINYINT", "300"); }).find("'small' (TINYINT) cannot hold '300'"),
              std::string::npos);
    // The declared column type matters and not just the value: 1 would fit, yet DOUBLE is refused
    // for an integer. NULL is an error for a date but empties a text.
    EXPECT_NE(errorOf([&] { row("id DOUBLE", "1"); }), "no error");
    EXPECT_NE(errorOf([&] { row("day DATETIME", "NULL"); }), "no error");
    EXPECT_EQ(row("name TEXT", "NULL").name, "");
}

TEST_F(Sqlite, ValuesNeverBecomePartOfTheStatement)
{
    const std::string name = "x'); DROP TABLE t; --";
    database.ExecuteScript("CREATE TABLE t (id INTEGER, name TEXT)");
    // The numbers in braces are argument positions, so {1} takes 7 and {0} the name, whatever
    // their order in the statement.
    database.ExecuteNonQuery("INSERT INTO t VALUES ({1}, {0})", name, 7);
    const auto found = database.ExecuteQueryObject<Row>("SELECT * FROM t WHERE name = {0}", name);
    ASSERT_TRUE(found);
    EXPECT_EQ(found->id, 7u);
    EXPECT_FALSE(database.ExecuteQueryObject<Row>("SELECT * FROM t WHERE name = {0}", "x"));
    // Inside quotes the braces belong to an SQL text, so the argument has no place to go and the
    // call fails.
    EXPECT_NE(errorOf([&] { database.ExecuteQuery("SELECT * FROM t WHERE name = '{0}'", name); }), "no error");

    const auto rows = database.ExecuteQuery("SELECT count(*) AS count, 'a' AS text, NULL AS none FROM t");
    ASSERT_EQ(rows.size(), 1u);
    EXPECT_EQ(rows[0], Json::object({{"count", 1}, {"text", "a"}, {"none", nullptr}}));
    EXPECT_TRUE(rows[0]["other"].isNull());
}

TEST_F(Sqlite, LimitsQueriesOfDownloadedDatabases)
{
    // This recursion has no end of its own. A LIMIT stops it after nine rows, but a filter that no
    // row passes keeps it running until it is interrupted.
    const std::string count =
        "WITH RECURSIVE turns(n) AS (SELECT 1 UNION ALL SELECT n + 1 FROM turns) SELECT n FROM turns";
    SqliteDatabase sent;
    sent.OpenFromHost(":memory:");
    for (SqliteDatabase* const any : {&database, &sent}) any->ExecuteScript("CREATE VIEW v AS " + count);
    EXPECT_EQ(database.ExecuteQuery("SELECT n FROM v LIMIT 9").size(), 9u);
    // The connection from OpenFromHost refuses the view even with a LIMIT, while the same
    // recursion written out in the query starts and is cut off.
    EXPECT_NE(errorOf([&] { sent.ExecuteQuery("SELECT n FROM v LIMIT 9"); }), "no error");
    EXPECT_TRUE(errorOf([&] { sent.ExecuteQuery(count + " WHERE n < 0"); }).starts_with("interrupted"));
}

TEST_F(Sqlite, ReportsErrorsAndKeepsTheConnectionUsable)
{
    EXPECT_EQ(errorOf([&] { database.Open(":memory:"); }), "There is already an open connection");
    EXPECT_EQ(errorOf([&] { database.ExecuteNonQuery("SELECT * FROM nowhere"); }),
              "no such table: nowhere, 'SELECT * FROM nowhere'");
    EXPECT_EQ(errorOf([&] { database.ExecuteQuery(""); }), "query");
    database.ExecuteScript("CREATE TABLE t (id INTEGER PRIMARY KEY); INSERT INTO t VALUES (1)");
    EXPECT_EQ(errorOf([&] { database.ExecuteNonQuery("SELECT * FROM t"); }),
              "Could not execute SQL statement. \nSELECT * FROM t");
    database.ExecuteNonQuery("DROP TABLE t"); // not blocked by an unfinished statement

    database.Close();
    EXPECT_EQ(errorOf([&] { database.ExecuteQuery("SELECT 1"); }), "SQLite database is not open.");
    EXPECT_EQ(errorOf([&] { database.Open("/no/such/folder/Table.db"); }),
              "Could not open database file: /no/such/folder/Table.db");
    // This works only if the failed attempt left the object closed; otherwise it would throw as at
    // the start of this test.
    database.Open(":memory:");
}
