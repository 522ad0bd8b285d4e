/*
 * Checks that saved data survives migrations, kills, other programs and disks that are full or do
 * not answer, and that unreadable data is refused and left unchanged. A typical test starts a
 * GameService on a temporary folder, changes a player, saves, and starts another service on the
 * folder or on a copy from killed. That copy is taken while the service runs, so it has only what
 * has reached the files, without the save at the service's end. The file players is an SQLite
 * database, and players-wal beside it holds recent saves until they are merged.
 */
#include "server/storage/SavedData.h"
#include "../engine/TemporaryFolder.h"
#include "../server/EarlierData.h"
#include "../server/PlainClient.h"
#include "engine/Files.h"
#include "engine/Gzip.h"
#include "engine/Log.h"
#include "engine/Time.h"
#include "net/protocol/packets/System.h"
#include "server/accounts/Accounts.h"
#include "server/accounts/HostCommands.h"
#include "server/player/Abilities.h"
#include "server/SharedState.h"
#include "server/storage/ShutdownSave.h"
#include "tables/SqliteDatabase.h"

#include <atomic>
#include <csignal>
#include <fstream>
#include <optional>
#include <random>
#include <sqlite3.h>
#include <sys/mman.h>
#include <sys/resource.h>
#include <sys/syscall.h>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>

namespace server
{
namespace
{
// The view carries its length, so content with zero bytes, such as gzip data or a database, is
// written in full.
void write(const std::filesystem::path& path, std::string_view bytes)
{
    SafeFile file(path);
    file.write(bytes);
    file.commit();
}

// Returns a view into the bytes without a copy, so they must outlive it.
std::string_view textOf(const Json::Bytes& bytes)
{
    return {reinterpret_cast<const char*>(bytes.data()), bytes.size()};
}

// The default id is 1, so two default parts have the same id, on which the test with the twins
// relies.
struct Part
{
    int32_t id = 1;

    FIELDS(id)
};

// Has no id of its own, only a part that has one. A snapshot refuses it.
struct Bunch
{
    Part part;

    FIELDS(part)
};

// Read by fdatasync on whichever thread saves. To release the disk, store false and then notify,
// as a waiting thread sleeps until it is notified.
std::atomic<bool> isDiskHeld = false;

/// Saves repeatedly in different ways, until the process is killed at a random moment.
[[noreturn]] void saveAndSave(const std::filesystem::path& folder, unsigned seed, std::atomic<int>& confirmed)
{
    // The seed is the number of the kill, so each process makes different choices, and the same
    // ones in every run of the test.
    std::mt19937 random(seed);
    SavedData data(folder);
    // Continues from the number that the previous process has left, so the numbers grow over all
    // the kills.
    int number = static_cast<int>(data.take()["number"].toInt());
    // One process in three, on average, is ended by a timer within about 20 milliseconds, possibly
    // in the middle of a write. The others end themselves between two saves.
    const bool inTheMidst = random() % 3 == 0;
    if (inTheMidst)
        ualarm(static_cast<useconds_t>(1 + random() % 20'000), 0); // the unhandled signal SIGALRM ends the process
    for (;;) {
        const std::vector<Part> parts{{.id = ++number}};
        Snapshot snapshot;
        // The same number goes into a plain value and into a part, so a mixture of two states
        // would show as a difference.
        snapshot("number", number);
        snapshot("parts", parts);
        if (random() % 3 == 0) {
            // confirmed stays as it is here, so the parent relies only on saves that were complete
            // when save returned.
            data.saveMeanwhile(snapshot);
        } else {
            data.save(snapshot, random() % 3 == 0);
            // Set after save has returned. If the process dies in between, the file is ahead of
            // confirmed, which the parent accepts.
            confirmed = number;
        }
        if (!inTheMidst && random() % 2) raise(SIGKILL);
    }
}
} // namespace

/// Simulates a disk that does not answer while `isDiskHeld` is true. SQLite calls this function instead of the system's.
extern "C" int fdatasync(int file)
{
    // Returns at once if the value is false, and otherwise blocks until it has changed.
    isDiskHeld.wait(true);
    // Goes to the kernel directly, since a call by name would end up in this function again.
    return static_cast<int>(syscall(SYS_fdatasync, file));
}

// The folders belong to the fixture, so they outlive the services, which are local to the tests.
class SavedDataTest : public testing::Test
{
protected:
    /// Returns a copy of the data as `kill -9` would leave it now.
    std::filesystem::path killed() const
    {
        // The copies are numbered from 1, and the log is copied along with the database.
        copy(folder.path, copies.path / std::to_string(++count), std::filesystem::copy_options::recursive);
        return copies.path / std::to_string(count);
    }
    /// Returns the error with which the service refuses to start with `data`, or "none". Checks that a refusal leaves the files
    /// directly in `data` unchanged.
    static std::string problemOf(const std::filesystem::path& data)
    {
        // Maps each name to the content of the file. Folders get a fixed text, so changes inside
        // them are not noticed.
        const auto files = [&] {
            std::map<std::string, std::string> files;
            for (const auto& file : std::filesystem::directory_iterator(data))
                files[file.path().filename()] = file.is_regular_file() ? readFile(file) : "a folder";
            return files;
        };
        const auto before = files();
        std::string problem = "none";
        try {
            // The service is a temporary object. If it starts after all, it ends at once, and the
            // files are not compared.
            GameService({.data = data});
        } catch (const std::runtime_error& error) {
            problem = error.what();
            EXPECT_EQ(files(), before) << problem;
        }
        return problem;
    }

    const TemporaryFolder folder, copies;
    mutable int count = 0;
};

/// Given: in saved data of an earlier version, Gao has 60 arena coins, 40 more in the mail, and a lantern that could not be
/// equipped.
TEST_F(SavedDataTest, MigratesCharactersOfEarlierVersionsWithoutLoss)
{
    const std::string before = playersWithoutVersion();
    write(folder.path / "players", before);
    // Takes the name that the backup would get, so the backup must go to players.old.old and leave
    // this file alone.
    write(folder.path / "players.old", "a copy that somebody has made");
    // The second pass starts on migrated data, where nothing may be converted or credited again.
    for (const char* time : {"first", "second"}) {
        SCOPED_TRACE(time);
        GameService service({.data = folder.path});
        PlainClient client(service);
        Player& gao = client.enter("Gao");
        EXPECT_EQ(gao.point(ePOINT::SEASONPASS), 80000);
        EXPECT_EQ(gao.point(ePOINT::ARENAPOINT), 100);
        EXPECT_EQ(std::ranges::count(gao.record.ItemData, 38, &_ITEM_DATA::nItemID), 0);
        EXPECT_EQ(std::ranges::count(gao.mails, 38, &MailData::itemid), 0);
        EXPECT_GT(std::ranges::find(gao.record.ItemData, 6601, &_ITEM_DATA::nItemID)->dtExpireTime.nDate, 0);
        EXPECT_EQ(gao.record.fAbility[+eABILITY::CRITICAL_HITRATE], 500);
        EXPECT_EQ(gao.record.nArenaDeckPreset, noPreset) << "uses the current equipment in the arena";
        EXPECT_EQ(readFile(folder.path / "players.old.old"), before);
        EXPECT_EQ(readFile(folder.path / "players.old"), "a copy that somebody has made");
    }
}

/// The migration must also update the version number in the file, so that earlier versions refuse the data.
TEST_F(SavedDataTest, MigratesDataThatAnEarlierVersionHasChanged)
{
    constexpr std::streamoff version = 60; // offset of the version in an SQLite file
    const auto file = folder.path / "players";
    {
        GameService service({.data = folder.path});
        PlainClient(service).enter("Lin").point(ePOINT::GOLD) = 7;
    }
    // Writes version 1 as four bytes with the highest first, as SQLite stores it. The length is
    // given because the text has zero bytes. The temporary stream closes the file at the end of
    // the statement, before the next service opens it.
    std::fstream(file).seekp(version).write("\0\0\0\1", 4);
    EXPECT_EQ(GameService({.data = folder.path}).player("Lin")->point(ePOINT::GOLD), 7);
    // Read after the temporary service above has ended, so the version must be in the file itself
    // and not only in a log.
    EXPECT_EQ(readFile(file).substr(version, 4), std::string({0, 0, 0, dataVersion}));
}

/// Up to version 7, the database had no directory of the characters. Given: the disk has damaged one of them.
TEST_F(SavedDataTest, MigratesDataWithoutDirectory)
{
    {
        GameService service({.data = folder.path});
        PlainClient(service).enter("Lin").point(ePOINT::GOLD) = 7;
        PlainClient(service).enter("Mei");
    }
    {
        SqliteDatabase database;
        database.Open(folder.path / "players");
        // Removes what version 7 did not have, and falsifies the checksum of the player whose part
        // has the greatest name. That is Mei, who was created after Lin, so Lin must still load
        // intact.
        database.ExecuteScript("DROP TABLE entries; DROP INDEX digests; DELETE FROM parts WHERE name = 'sum';"
                               "UPDATE parts SET crc32 = crc32 + 1"
                               " WHERE name = (SELECT max(name) FROM parts WHERE name LIKE 'players %');"
                               "PRAGMA user_version = 7");
    }
    for (const char* time : {"first", "second"}) {
        SCOPED_TRACE(time);
        GameService service({.data = folder.path});
        EXPECT_EQ(service.character("Lin")->level, 1);
        EXPECT_EQ(service.player("Lin")->point(ePOINT::GOLD), 7);
        EXPECT_TRUE(exists(folder.path / "players.version-7"));
        const std::string players = HostCommand("--players", "").run(service);
        // The damage must be reported as such in the host's list, as an entry without readable
        // data could also look like a character that was never used.
        EXPECT_NE(players.find("damaged"), std::string::npos);
        EXPECT_EQ(players.find("never played"), std::string::npos) << "the host may remove all such characters";
    }
}

/// The backup includes changes that are only in the write-ahead log, as after a crash.
TEST_F(SavedDataTest, KeepsABackupForTheEarlierVersion)
{
    const auto setVersion = [](SqliteDatabase& database, int32_t version) {
        database.ExecuteScript("PRAGMA user_version = " + std::to_string(version));
    };
    { // saved by version 4, and ended by a crash
        GameService service({.data = folder.path});
        PlainClient(service).enter("Lin").point(ePOINT::GOLD) = 7;
        service.save();
        // A second connection sets the version while the service still has the database open, so
        // the change stays in the log.
        SqliteDatabase database;
        database.Open(folder.path / "players");
        setVersion(database, 4);
        write(folder.path / "players.version-3", "the backup of the previous migration");
        write(folder.path / "players.mine", "a copy that the host has made");
        // Copied before the service and the database close, as closing would merge the log into
        // the file. This is copy number 1.
        killed();
    }
    const auto crashed = copies.path / "1", backup = crashed / "players.version-4", before = copies.path / "before";
    ASSERT_GT(file_size(crashed / "players-wal"), 0);

    // Without a backup, nothing is migrated.
    create_directories(backup / "in the way");
    // A folder with content has taken the name of the backup, so the backup fails and the start
    // with it. The gold that is found below shows that the data has survived this.
    EXPECT_THROW(GameService({.data = crashed}), std::runtime_error);
    remove_all(backup);
    EXPECT_EQ(GameService({.data = crashed}).player("Lin")->point(ePOINT::GOLD), 7);
    // The migration removes the backup of an earlier migration, but not a file of the host with a
    // similar name.
    EXPECT_FALSE(exists(crashed / "players.version-3"));
    EXPECT_TRUE(exists(crashed / "players.mine"));
    // Only the owner may read and write the backup.
    EXPECT_EQ(status(backup).permissions(), std::filesystem::perms(0600));

    create_directories(before);
    // The backup is opened alone, without a log, so version 4 must be in the file itself.
    copy_file(backup, before / "players");
    SqliteDatabase database;
    database.Open(before / "players");
    EXPECT_EQ(database.ExecuteQuery("PRAGMA user_version")[0]["user_version"].toInt(), 4);
    database.Close();
    // The backup is complete enough to be migrated in its turn.
    EXPECT_EQ(GameService({.data = before}).player("Lin")->point(ePOINT::GOLD), 7);
    const auto time = last_write_time(backup);
    GameService({.data = crashed});
    EXPECT_EQ(last_write_time(backup), time) << "no migration, no backup";
}

/// Earlier versions also created records for arenas that do not exist. The seventh record did not fit into the array, and
/// overwrote the first entries of the purchases, which follow it.
TEST_F(SavedDataTest, RemovesRecordsOfMissingArenasAndDamagedPurchases)
{
    constexpr int32_t arena = +eZONETYPE::ZONETYPE_ARENA_3VS3;
    for (const bool isFull : {false, true}) {
        SCOPED_TRACE(isFull);
        const TemporaryFolder data;
        {
            GameService service({.data = data.path});
            _USER_DATA& record = PlainClient(service).enter("Lin").record;
            const auto arenaOf = [&](int32_t type) {
                return _ARENA_DATA{
                    .nArenaID = type, .nPlayerID = record.dwPlayerID, .fBattlepower = 100, .nArenaType = type};
            };
            // Nine purchases with the ids 5001 to 5009, each with a count of 2.
            for (int32_t i = 0; i < 9; ++i) record.ShopData[i] = {5001 + i, {20260101, 120000}, 2, 0};
            // Only index 2 has an arena that exists. The others get the types 100, 101, 103, 104
            // and 105.
            for (int32_t i = 0; i < 6; ++i) record.ArenaData[i] = arenaOf(i == 2 ? arena : 100 + i);
            const _ARENA_DATA seventh = arenaOf(106);
            // Copies the seventh record over the start of the purchases. It reaches into seven
            // entries, so 5001 to 5007 must be cleared, and 5008 and 5009 must stay.
            if (isFull) std::memcpy(static_cast<void*>(&record.ShopData), &seventh, sizeof seventh);
        }
        GameService service({.data = data.path});
        const _USER_DATA& record = service.player("Lin")->record;
        for (int32_t i = 0; i < 6; ++i) EXPECT_EQ(record.ArenaData[i].nArenaType, i == 2 ? arena : 0);
        for (int32_t i = 0; i < 9; ++i) {
            const bool isLost = isFull && i < 7;
            EXPECT_EQ(record.ShopData[i].nShopID, isLost ? 0 : 5001 + i);
            EXPECT_EQ(record.ShopData[i].nCount, isLost ? 0 : 2)
                << "the count of the next purchase starts from this value";
        }
    }
}

/// Earlier versions could write a file that was too large for them to read.
TEST_F(SavedDataTest, LoadsLargeFilesOfEarlierVersions)
{
    const std::string before = gunzip(playersWithoutVersion());
    Json saved = Json::parseBson({reinterpret_cast<const uint8_t*>(before.data()), before.size()});
    // 65 << 20 is 65 MiB. The zeros compress to very little, so the data is large only once it is
    // unpacked.
    saved.set("many more", Json::Bytes(65 << 20));
    const auto bytes = saved.bson();
    write(folder.path / "players", gzip(textOf(bytes)));
    EXPECT_TRUE(GameService({.data = folder.path}).player("Gao"));
}

TEST_F(SavedDataTest, LeavesUnreadableDataUnchanged)
{
    // The temporary service ends here, so the next line reads a complete database without a log.
    GameService({.data = folder.path}).save();
    const std::string good = readFile(folder.path / "players");
    // Overwrites bytes in a copy without changing its length, so everything else keeps its place.
    const auto changed = [&](size_t place, std::string_view bytes) {
        return std::string(good).replace(place, bytes.size(), bytes);
    };
    const auto later = Json::object({{"version", dataVersion + 1}, {"players", "something new"}}).bson();
    constexpr size_t version = 60; // offset of the version in an SQLite file
    // Pairs the content of the file with a part of the expected message. The third case changes
    // one letter of the last \"notice\" in the file, and the fourth cuts the file in half.
    const std::pair<std::string, const char*> cases[] = {
        {gzip(textOf(later)), "later version"},
        {changed(version, std::string({0, 0, 0, dataVersion + 1})), "later version"},
        {changed(good.rfind("notice"), "n0"), "is damaged"},
        {good.substr(0, good.size() / 2), "malformed"},
        {"damaged", "damaged"},
        {"", "truncated"},
    };
    for (const auto& [bytes, problem] : cases) {
        const TemporaryFolder data;
        write(data.path / "players", bytes);
        // problemOf also checks that the refused files stay the same. The call in the message runs
        // only if the expectation fails.
        EXPECT_NE(problemOf(data.path).find(problem), std::string::npos) << problem << ": " << problemOf(data.path);
    }
}

TEST_F(SavedDataTest, RejectsASecondServiceForTheFolder)
{
    {
        GameService first({.data = folder.path});
        PlainClient(first).enter("Lin");
        EXPECT_NE(problemOf(folder.path).find("accepts no players"), std::string::npos);
        // From now on the refusal can name the address at which the running service is reached.
        announce(folder.path, "127.0.0.1:1234");
        EXPECT_NE(problemOf(folder.path).find("--host 127.0.0.1:1234"), std::string::npos);
    }
    // The first service has ended with its block, and the folder is free again.
    EXPECT_TRUE(GameService({.data = folder.path}).player("Lin"));
}

TEST_F(SavedDataTest, KilledServiceKeepsTheLastSavedState)
{
    GameService service({.data = folder.path});
    PlainClient(service).enter("Lin");
    PlainClient client(service);
    Player& mei = client.enter("Mei");
    mei.give(1103);
    mei.sendMail({.itemid = 2, .count = 7});
    service.sharedState->hearts.push_back({.from = 1, .to = 2});
    service.save();
    const auto first = killed();
    service.removePlayer(service.player("Lin")->record.dwPlayerID);
    mei.point(ePOINT::GOLD) = 5;
    mei.mails.back().count = 8;
    service.sharedState->hearts.clear();
    // Taken after the changes but before their save, so it must show the same state as the first
    // copy.
    const auto unsaved = killed();
    service.save();
    const auto second = killed();
    for (const auto& [data, isLater] : {std::pair(first, false), {unsaved, false}, {second, true}}) {
        GameService again({.data = data});
        const Player& then = *again.player("Mei");
        // Lin was removed after the first save, so she is missing only in the later state.
        EXPECT_EQ(again.player("Lin") == nullptr, isLater);
        EXPECT_EQ(then.record.nPoint[+ePOINT::GOLD], isLater ? 5 : 1000);
        EXPECT_EQ(then.mails.back().count, isLater ? 8 : 7);
        EXPECT_EQ(again.sharedState->hearts.empty(), isLater);
        // The item was given once before the first save, and must be neither lost nor doubled in
        // any copy.
        EXPECT_EQ(std::ranges::count(then.record.ItemData, 1103, &_ITEM_DATA::nItemID), 1);
    }
}

/// When another program closes the database, SQLite deletes the write-ahead log, unless a lock shows that the service still
/// uses it.
TEST_F(SavedDataTest, OtherProgramsCanReadTheDatabaseWithoutDataLoss)
{
    GameService service({.data = folder.path});
    PlainClient(service).enter("Lin");
    // Merges the log into the file, so the states that follow are in the log alone.
    service.save(true);
    // The second round shows that a save still works after the other program has closed the
    // database.
    for (int32_t gold = 1; gold <= 2; ++gold) {
        service.player("Lin")->point(ePOINT::GOLD) = gold;
        service.save();
        // A process of its own has its own locks, like any other program.
        const pid_t other = fork();
        if (other == 0) {
            sqlite3* database = nullptr;
            sqlite3_open((folder.path / "players").c_str(), &database);
            const int result = sqlite3_exec(database, "SELECT count(*) FROM parts", nullptr, nullptr, nullptr);
            sqlite3_close(database);
            // Skips the destructors of the copied objects, which would otherwise save or delete
            // the folder that the parent still uses.
            _exit(result);
        }
        int result = -1;
        waitpid(other, &result, 0);
        EXPECT_EQ(result, 0);
    }
    service.player("Lin")->point(ePOINT::GOLD) = 3;
    service.save();
    const std::filesystem::path copy = killed();
    sqlite3* database = nullptr;
    sqlite3_open((copy / "players").c_str(), &database);
    EXPECT_EQ(sqlite3_exec(database, "BEGIN EXCLUSIVE", nullptr, nullptr, nullptr), SQLITE_OK);
    // Closes the database after a tenth of a second, which ends the transaction and its lock,
    // while the service below is starting. The thread is joined at the end of the test.
    const std::jthread other([&] {
        std::this_thread::sleep_for(std::chrono::milliseconds(100));
        sqlite3_close(database);
    });
    EXPECT_EQ(GameService({.data = copy}).player("Lin")->point(ePOINT::GOLD), 3)
        << "waits for the lock of the other program";
}

TEST_F(SavedDataTest, SavesAgainAfterTheLockOfAnotherProgram)
{
    Time::setFrameStep(0.1); // writes may take longer
    GameService service({.data = folder.path});
    PlainClient(service).enter("Lin");
    service.save();
    sqlite3* other = nullptr;
    sqlite3_open((folder.path / "players").c_str(), &other);
    // Takes the lock for writing, which keeps others from writing but not from reading.
    ASSERT_EQ(sqlite3_exec(other, "BEGIN IMMEDIATE", nullptr, nullptr, nullptr), SQLITE_OK);
    service.player("Lin")->point(ePOINT::GOLD) = 7;
    EXPECT_THROW(service.save(), std::runtime_error);
    sqlite3_close(other);
    EXPECT_NO_THROW(service.save());
    // Reads a copy of the files while the service still runs, so the 7 must come from the repeated
    // save.
    EXPECT_EQ(GameService({.data = killed()}).player("Lin")->point(ePOINT::GOLD), 7);
}

/// After a kill, the next save merges the write-ahead log into the file. The process can be killed during that, too.
TEST_F(SavedDataTest, DataStaysReadableAfterRepeatedKills)
{
    // Shared memory, as an ordinary variable would be copied by fork, and the parent would not see
    // what the child confirms.
    void* const shared =
        mmap(nullptr, sizeof(std::atomic<int>), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
    std::atomic<int>& confirmed = *new (shared) std::atomic<int>();
    // All rounds use the same folder, so each process starts on what the kill before it has left.
    for (unsigned kills = 1; kills <= 40; ++kills) {
        const pid_t service = fork();
        if (service == 0) saveAndSave(folder.path, kills, confirmed);
        waitpid(service, nullptr, 0);
        const Json found = SavedData(folder.path).take();
        // The state may be newer than the last confirmed one, but never older.
        ASSERT_GE(found["number"].toInt(), confirmed) << "after " << kills << " kills";
        ASSERT_EQ(found["parts"][0]["id"], found["number"]);
    }
}

/// A backup together with the log of another state would mix both states, or damage the data.
TEST_F(SavedDataTest, RejectsABackupWithTheLogOfAnotherState)
{
    // The index is the day: entry 0 has the data without a version, and entries 1 and 2 the states
    // with that much gold.
    std::vector<std::string> backups{playersWithoutVersion()};
    std::optional<GameService> service;
    for (int32_t gold = 1; gold <= 3; ++gold) { // one state for each day
        service.emplace(GameService::Options{.data = folder.path});
        for (const char* name : {"Lin", "Mei"}) PlainClient(*service).enter(name).point(ePOINT::GOLD) = gold;
        // The third service goes on running, and produces the log that does not belong to the
        // backups.
        if (gold == 3) break;
        // Ended before the file is read, so that the backup is complete without a log.
        service.reset();
        backups.push_back(readFile(folder.path / "players"));
    }
    service->save(true); // merges the log into the file
    service->player("Lin")->point(ePOINT::GOLD) = 4;
    // This save is only in the log. The file has 3 for both players, and the log raises Lin to 4.
    service->save();
    for (size_t day = 0; day < backups.size(); ++day) {
        const auto data = killed();
        // Replaces only the database, so that it lies beside the log of the later state.
        write(data / "players", backups[day]);
        EXPECT_NE(problemOf(data).find("move players-wal out"), std::string::npos) << day << ": " << problemOf(data);
        std::filesystem::remove(data / "players-wal");
        GameService again({.data = data});
        // The data without a version has no gold of a day to compare; it only has to load.
        if (day == 0) continue;
        for (const char* name : {"Lin", "Mei"}) EXPECT_EQ(again.player(name)->point(ePOINT::GOLD), day) << name;
    }
    // File and log of the same state belong together and load as before.
    GameService last({.data = killed()});
    EXPECT_EQ(last.player("Lin")->point(ePOINT::GOLD), 4);
    EXPECT_EQ(last.player("Mei")->point(ePOINT::GOLD), 3);
}

/// Guards against programming errors: data that could not be loaded again is not saved.
TEST_F(SavedDataTest, RejectsDataThatCouldNotBeLoaded)
{
    EXPECT_THROW(Snapshot()("bunch", Bunch()), std::logic_error);
    SavedData data(folder.path);
    // Both have the default id 1. The duplicate is noticed in save, not when the snapshot takes
    // the list.
    const std::vector<Part> twins(2);
    Snapshot snapshot;
    snapshot("twins", twins);
    EXPECT_THROW(data.save(snapshot, false), std::logic_error);
}

/// While the disk is full, requests that must be saved fail.
TEST_F(SavedDataTest, FullDiskLosesNoData)
{
    GameService service({.data = folder.path});
    PlainClient client(service);
    client.enter("Lin");
    const auto make = [&](const char* name) { return client.createCharacter(1, name); };
    const auto remove = [&](uint32_t player) {
        return client.web("unregistplayer", {{"accountid", 1}, {"playerid", player}})["returncode"].toInt();
    };
    const uint32_t old = service.addPlayer(1, "Old").record.dwPlayerID,
                   young = service.addPlayer(1, "Young").record.dwPlayerID;
    EXPECT_EQ(remove(old), 1);
    // A write beyond the limit sends this signal, which would end the process. When it is ignored,
    // the write fails with an error instead, as on a full disk.
    std::signal(SIGXFSZ, SIG_IGN);
    const auto limitFiles = [](rlim_t size) {
        // Lowers only the soft limit, so that the process can raise it again later.
        const rlimit limit{size, RLIM_INFINITY};
        setrlimit(RLIMIT_FSIZE, &limit);
    };
    limitFiles(4096);
    EXPECT_EQ(make("Mei"), ErrorCode::ERROR_INSERT_FAIL);
    EXPECT_EQ(remove(young), ErrorCode::ERROR_UPDATE_FAIL);
    EXPECT_EQ(remove(old), 1) << "already deleted, which needs no save";
    // The second attempt must fail too: the first one must not leave the sign-in in memory as if
    // it had been saved.
    for (int i = 0; i < 2; ++i)
        EXPECT_THROW(client.web("auth", {{"accountid", 1}, {"authtype", 1}, {"account", "other"}}), std::runtime_error);
    service.player("Lin")->point(ePOINT::GOLD) = 7;
    EXPECT_THROW(service.save(), std::runtime_error);
    // Moves the clock on second by second with an update for each, and counts the notices that
    // arrive meanwhile.
    const auto warnings = [&](double seconds) {
        client.received.clear();
        for (const double end = Time::real() + seconds; Time::real() < end; service.update()) Time::advance(1);
        return client.all<_PACKET_BROADCAST_NOTICE>().size();
    };
    Time::setFrameStep(0.1);
    EXPECT_EQ(warnings(40), 1) << "players are warned that progress may be lost";
    EXPECT_EQ(warnings(150), 1) << "the warning is repeated";

    // Moves the clock, and returns whether the shutdown is over. isStopped stands for a Ctrl+C
    // since the last call.
    const auto ends = [](ShutdownSave& save, double seconds, bool isStopped) {
        Time::advance(seconds);
        return !save.goesOn(isStopped);
    };
    // Two shutdowns of the same service: one is given up by a second Ctrl+C, the other lasts until
    // there is space again.
    ShutdownSave lost(service), kept(service);
    for (ShutdownSave* const save : {&lost, &kept}) EXPECT_FALSE(ends(*save, 0, false));
    EXPECT_FALSE(ends(lost, 0.1, true)) << "the Ctrl+C that has started the shutdown";
    EXPECT_FALSE(ends(lost, 5, false));
    EXPECT_TRUE(ends(lost, 1, true));
    EXPECT_FALSE(lost.isDone());
    EXPECT_NE(problemOf(folder.path).find("Free some disk space"), std::string::npos)
        << "the next start reports the full disk";
    limitFiles(RLIM_INFINITY);
    // Taken before the next attempt to save, so it must still show the 1000 gold from before the
    // disk was full, and no Mei.
    const auto full = killed();
    EXPECT_TRUE(ends(kept, 5, false));
    EXPECT_TRUE(kept.isDone());
    EXPECT_EQ(make("Mei"), 1);
    EXPECT_EQ(warnings(200), 0);
    service.save(); // waits for the running save, so that the copy is complete
    for (const auto& [data, gold] : {std::pair(full, 1000), {killed(), 7}}) {
        GameService again({.data = data});
        EXPECT_EQ(again.player("Lin")->point(ePOINT::GOLD), gold);
        EXPECT_EQ(again.player("Mei") != nullptr, gold == 7);
    }
}

/// While the disk does not answer, requests that must be saved fail within seconds, and the game goes on.
TEST_F(SavedDataTest, DiskWithoutAnswerDoesNotStopTheGame)
{
    using Clock = std::chrono::steady_clock;
    SavedData::simulatedTimeout = {};
    Time::setFrameStep(0.1);
    // Atomic, as the message may come from another thread than the one that runs the test.
    std::atomic<int> recoveries = 0;
    const Log::Subscriber subscriber(
        [&](const std::string& text, const std::string&, Log::Type) { recoveries += text == "Saving works again."; });
    Log::subscribe(subscriber);
    GameService service({.data = folder.path});
    PlainClient lin(service), mei(service);
    lin.enter("Lin");
    mei.enter("Mei");
    const auto make = [&](const char* name) { return lin.createCharacter(service.player("Lin")->account, name); };
    const auto link = [&] {
        return lin.web("auth", {{"accountid", service.player("Lin")->account}, {"authtype", 1}, {"account", "phone"}});
    };
    // Measures with the clock of the system, since Time is moved by hand here.
    const auto seconds = [](auto&& action) {
        const auto begin = Clock::now();
        action();
        return std::chrono::duration<double>(Clock::now() - begin).count();
    };
    const auto playFor = [&](int halfMinutes) {
        for (int i = 0; i < halfMinutes; ++i) {
            Time::advance(31);
            service.update();
            lin.send(_PACKET_REQUEST_HEARTBEAT());
            EXPECT_EQ(lin.all<_PACKET_RESPONSE_HEARTBEAT>().size(), 1);
        }
    };

    isDiskHeld = true;
    mei.received.clear();
    // One step of 31 seconds starts a save in the background, which then waits for the disk.
    playFor(1);
    // Waits in real time until that save counts as late. The four steps after it must not wait for
    // it again.
    std::this_thread::sleep_for(SavedData::usualTimeout);
    EXPECT_LT(seconds([&] { playFor(4); }), 0.9);
    EXPECT_EQ(mei.all<_PACKET_BROADCAST_NOTICE>().size(), 1) << "players are warned that progress may be lost";
    EXPECT_LT(seconds([&] { EXPECT_EQ(make("Gao"), ErrorCode::ERROR_INSERT_FAIL); }), 0.9) << "known to be late";
    // The refused character must not stay in memory either.
    EXPECT_FALSE(service.player("Gao"));
    EXPECT_THROW(link(), std::runtime_error);
    // Changed while the disk is held, and expected in the last copy, so the failed saves must not
    // lose it.
    service.player("Mei")->point(ePOINT::GOLD) = 7;
    EXPECT_EQ(recoveries, 0);

    const auto release = [&] {
        const int before = recoveries;
        isDiskHeld = false;
        // Wakes the threads that wait in fdatasync; the new value alone would not.
        isDiskHeld.notify_all();
        // Waits up to 1000 times 10 milliseconds for the message that saving works again.
        for (int i = 0; i < 1000 && recoveries == before; ++i)
            std::this_thread::sleep_for(std::chrono::milliseconds(10));
        EXPECT_EQ(recoveries, before + 1);
    };
    release();
    EXPECT_EQ(link()["returncode"], 1);
    EXPECT_NE(GameService({.data = killed()}).accounts->find(AuthType::Device, "phone"), 0)
        << "the save that has succeeded since began before the first request";
    EXPECT_EQ(make("Gao"), 1);

    service.save(true); // the next save begins a new log, and waits for the disk
    isDiskHeld = true;
    // The first request does not know yet that the disk is late, and waits for the timeout. The
    // next one fails at once.
    const double first = seconds([&] { EXPECT_EQ(make("Tang"), ErrorCode::ERROR_INSERT_FAIL); });
    EXPECT_GT(first, 0.9);
    EXPECT_LT(first, 5);
    EXPECT_LT(seconds([&] { EXPECT_EQ(make("Qing"), ErrorCode::ERROR_INSERT_FAIL); }), 0.9);
    release();
    service.save();
    GameService again({.data = killed()});
    EXPECT_EQ(again.player("Mei")->point(ePOINT::GOLD), 7);
    EXPECT_TRUE(again.player("Gao"));
    EXPECT_FALSE(again.player("Tang")) << "was refused";
    // The subscriber refers to a local variable, so it must be gone before the test returns.
    Log::unsubscribe(subscriber);
}
} // namespace server
