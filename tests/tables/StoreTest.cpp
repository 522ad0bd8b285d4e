/*
 * Takes the shared TableManager through its life: opening a file, reading rows ahead or on demand,
 * querying, changing rows by message, closing and opening again. Key lookups and condition queries
 * fill the same caches, so a row keeps one address however it is reached. Close has to come before
 * a new file is opened, since a second open just reports completion. The last test loads JSON
 * files through a separate JSONManager.
 */
#include "engine/Log.h"
#include "MadeTables.h"
#include "tables/JSONManager.h"
#include "tables/rows/CreatureRows.h"
#include "tables/rows/SocialRows.h"
#include "tables/rows/UpgradeRows.h"
#include "tables/SqliteDatabase.h"
#include "tables/TableHelper.h"
#include "tables/TableMessages.h"

namespace
{
/// Collects log messages during its lifetime.
struct Logged
{
    std::mutex mutex;
    std::string text;
    // Lines may arrive from a loading thread, hence the lock. The callback uses mutex and text, so
    // both are declared before it, and the destructor unsubscribes while they still exist.
    Log::Subscriber subscriber{[this](const std::string& line, const std::string&, Log::Type) {
        std::lock_guard lock(mutex);
        text += line + "\n";
    }};
    Logged() { Log::subscribe(subscriber); }
    ~Logged() { Log::unsubscribe(subscriber); }
};
} // namespace

using Store = MadeTables;

TEST_F(Store, PreloadsSomeTablesAndReadsOtherRowsOnDemand)
{
    EXPECT_EQ(tables->mTableExp.TryGetValue(1), nullptr) << "not open yet";
    make("[tb_mobile_transcendence]\ndwID | dwgold\n1 | 100\n2 | 200\n3 | 300\n"
         "[tb_mobile_stone_level]\ndwID | dwgrade1\n1 | 10\n2 | 30\n");
    const std::vector<float> progress = open();
    ASSERT_EQ(progress.size(), 24u);
    EXPECT_TRUE(std::ranges::is_sorted(progress));
    EXPECT_EQ(progress.back(), 1);
    EXPECT_EQ(open(), std::vector<float>{1}) << "already open";
    EXPECT_EQ(tables->Count(), 127u);

    EXPECT_EQ(tables->mTableStoneLevel.Count(), 2u);
    auto& steps = tables->mTableTranscendence;
    EXPECT_EQ(steps.Count(), 0u);
    const auto* second = steps.TryGetValue(2);
    ASSERT_NE(second, nullptr);
    // Rows 3 and 2 match, in that order. Row 2 was already read, so the query returns the held
    // object; row 3 joins the cache and row 1 stays unread, which makes the Count 2.
    const auto dear = tables->Query("dwgold >= {0} order by dwID desc", steps, 200);
    ASSERT_EQ(dear.size(), 2u);
    EXPECT_EQ(dear[0]->dwgold, 300u);
    EXPECT_EQ(dear[1], second) << "each row exists once";
    EXPECT_EQ(steps.Count(), 2u);
    EXPECT_THROW(tables->Query("", steps), std::invalid_argument);
    EXPECT_THROW(tables->Query("dwgold = ", steps), SqliteException);
    // A full statement fills a row from whatever columns it names: 100 + 200 + 300 lands in
    // dwgold.
    EXPECT_EQ(
        tables->Query<_TABLE_TRANSCENDENCE>("select sum(dwgold) as dwgold from tb_mobile_transcendence").at(0).dwgold,
        600u);
}

TEST_F(Store, CanReopenWithANewFile)
{
    makeAndOpen("[tb_mobile_exp]\ndwID | dwLevelOpen\n60 | 1\n");
    const _TABLE_Exp* old = tables->mTableExp.TryGetValue(60);
    // The highest key whose dwLevelOpen is set wins, which is why the second file gives 70 and not
    // 80.
    EXPECT_EQ(TableHelper::GetMaxLevel(), 60);

    tables->Close();
    EXPECT_EQ(tables->mTableExp.TryGetValue(60), nullptr);
    EXPECT_EQ(TableHelper::GetMaxLevel(), 210) << "the default";
    makeAndOpen("[tb_mobile_exp]\ndwID | dwLevelOpen | dwskillpoint\n60 | 1 | 5\n70 | 1 | 5\n80 | 0 | 5\n");
    EXPECT_EQ(tables->mTableExp[60].dwskillpoint, 5);
    // The first file had no dwskillpoint column, so its row still shows 0 while the new row for
    // the same key has 5.
    EXPECT_EQ(old->dwskillpoint, 0) << "held rows stay valid";
    EXPECT_EQ(TableHelper::GetMaxLevel(), 70);
}

TEST_F(Store, ToleratesDamagedDatabases)
{
    make("");
    {
        SqliteDatabase edited;
        edited.Open(database);
        // Row 2 survives its bad number, which is merely logged, as is the unknown column. The
        // second key 1 stops the loading, so row 3 is missing.
        edited.ExecuteScript(
            "DROP TABLE tb_mobile_shop;"
            "DROP TABLE tb_mobile_stone_level;"
            "CREATE TABLE tb_mobile_stone_level (dwID INT, dwgrade1 INT, dwNew INT);"
            "INSERT INTO tb_mobile_stone_level VALUES (1, 10, 0), (2, 'much', 0), (1, 20, 0), (3, 0, 0)");
    }
    Logged log;
    open();
    EXPECT_EQ(tables->mTableStoneLevel.Keys(), (std::vector<uint32_t>{1, 2})) << "a repeated key ends the table";
    for (const char* line : {"'tb_mobile_shop' table load failed. 'no such table: tb_mobile_shop",
                             "'tb_mobile_stone_level' table load failed. 'key already present in dictionary: 1'",
                             "'tb_mobile_stone_level' can not found of table field 'dwNew'",
                             "'tb_mobile_stone_level': 'dwgrade1' holds a text instead of a number: 'much'"})
        EXPECT_NE(log.text.find(line), std::string::npos) << line << "\nis not in\n" << log.text;

    // Even a file that is no database lets open() finish, with empty tables, whereas a path that
    // cannot be opened throws directly from ThreadOpen.
    tables->Close();
    std::ofstream(database) << "This is no database.";
    open();
    EXPECT_EQ(tables->mTableStoneLevel.Count(), 0u);
    EXPECT_EQ(tables->mTableExp.TryGetValue(1), nullptr);
    tables->Close();
    EXPECT_THROW(tables->ThreadOpen("/no/such/folder/Table.db", {}, {}), SqliteException);
}

TEST_F(Store, AppliesMessagesThatChangeRows)
{
    makeAndOpen("[tb_mobile_couplelevel]\ndwID | dwCouplePoint\n3 | 30\n");
    // Taken before the update, to show that the message writes into the held row rather than
    // replacing it.
    const auto* three = tables->mTableCoupleLevel.TryGetValue(3);

    const Json rows = Json::parse(R"({"table": [{"dwID": 3, "dwCouplePoint": 33}, {"dwID": 9, "dwCouplePoint": 99}]})");
    auto message = Msg::create(Json::object({{"klass", "MsgUpdate"},
                                             {"mode", "All"},
                                             {"tableName", "tb_mobile_couplelevel"},
                                             {"dataBuffer", rows.bson()}}));
    ASSERT_TRUE(message);
    EXPECT_TRUE(message->Execute(*tables, false));
    EXPECT_EQ(three->dwCouplePoint, 33) << "updated in place";
    EXPECT_EQ(tables->mTableCoupleLevel[9].dwCouplePoint, 99);

    // In Line mode the key comes from id: the buffer says dwID 9, but the row is stored under 12.
    message->mode = Msg::Mode::Line;
    message->id = 12;
    message->dataBuffer = rows["table"][1].bson();
    EXPECT_TRUE(message->Execute(*tables, false));
    EXPECT_EQ(tables->mTableCoupleLevel[12].dwCouplePoint, 99);

    MsgCommit commit;
    commit.tableName = "tb_mobile_couplelevel";
    commit.mode = Msg::Mode::Line;
    commit.id = 3;
    // A commit goes the other way and fills dataBuffer from the row in memory, hence 33 and not
    // the 30 that the table was made with.
    EXPECT_TRUE(commit.Execute(*tables, true));
    EXPECT_EQ(Json::parseBson(commit.dataBuffer)["dwCouplePoint"].toInt(), 33);
    EXPECT_THROW(commit.Execute(*tables, false), std::logic_error);

    for (const char* other : {R"({})", R"({"klass": 7})", R"({"klass": "TableManager"})"})
        EXPECT_FALSE(Msg::create(Json::parse(other))) << other;
}

TEST_F(Store, LoadsRowsFromJsonFiles)
{
    struct Couples : JSONManager
    {
        TableCache<_TABLE_TEACHER> teachers{"teachers"};
        TableCache<_TABLE_COUPLE_LEVEL> levels{"levels"};
        void AddTables() override
        {
            AddTable(teachers);
            AddTable(levels);
        }
    } store;
    // The repeated dwID 2 is dropped, the first row keeps its students, and loading goes on to 7,
    // unlike with the database table above. An empty array counts as a failed load.
    std::ofstream(folder.path / "teachers.json")
        << R"([{"dwID": 2, "dw_Exp": 5, "dw_student": [1, 2]}, {"dwID": 2}, {"dwID": 7}])";
    std::ofstream(folder.path / "levels.json") << "[]";
    Logged log;
    store.Open(folder.path);
    EXPECT_EQ(store.teachers.Keys(), (std::vector<uint32_t>{2, 7}));
    EXPECT_EQ(store.teachers[2].dw_student, (Entries<uint32_t>{1, 2}));
    EXPECT_NE(log.text.find("'levels' table load failed."), std::string::npos);
}
