/*
 * Tests how the server treats characters that are not in memory: lists show them without loading
 * them, requests load them, and idle ones are released again. Mei plays the absent character and
 * Lin makes the requests. Three of the four tests first release Mei and then watch what comes back
 * from disk: intact data, a row with a wrong checksum, or nothing while reads are held. The held
 * reads work through a replacement for the system's read function, which the whole test program
 * shares.
 */
#include "server/player/StoredCharacters.h"
#include "../server/LinAndMei.h"
#include "engine/Log.h"
#include "net/protocol/Constants.h"
#include "net/protocol/packets/Friends.h"
#include "server/accounts/Accounts.h"
#include "server/accounts/HostCommands.h"
#include "server/SharedState.h"
#include "server/storage/SavedData.h"
#include "tables/SqliteDatabase.h"

#include <atomic>
#include <sys/syscall.h>
#include <unistd.h>

namespace server
{
namespace
{
// Atomic, because the test sets it while another thread may be waiting on it inside `pread64`.
std::atomic<bool> isReadHeld = false;
}

/// Simulates a disk that does not answer while `isReadHeld` is true. SQLite calls this function instead of the system's.
extern "C" ssize_t pread64(int file, void* bytes, size_t size, off64_t place)
{
    // Returns at once while the flag is false. C linkage makes this the global symbol although it
    // stands in a namespace.
    isReadHeld.wait(true);
    // Goes to the kernel directly, because a call of `pread64` would end up here again. Failure is
    // reported in the same way, by -1 and errno.
    return syscall(SYS_pread64, file, bytes, size, place);
}

class StoredCharactersTest : public LinAndMei
{
protected:
    // A copy, because `mei` cannot be read any more after `releaseMei()`.
    const uint32_t meisId = mei.record.dwPlayerID;

    /// Ends Mei's session, and waits until the character is released from memory. `mei` is invalid from then on.
    void releaseMei()
    {
        service.disconnect(meisClient.connection);
        // The character is still in memory after 590 and gone after 590 + 70 = 660, so the release
        // must fall between the two.
        run(590);
        ASSERT_EQ(service.loaded(meisId), &mei) << "clients can reconnect, and others may still write";
        run(70);
        ASSERT_FALSE(service.loaded(meisId));
    }
    Json friends() { return linsClient.web("loadfriend", {{"playerid", lin.record.dwPlayerID}})["friends"]; }
};

/// Lists show characters that are not loaded. Changes load them, and are saved.
TEST_F(StoredCharactersTest, AbsentCharactersCanBeSeenAndChanged)
{
    service.sharedState->friendships = {{.players = {lin.record.dwPlayerID, meisId}, .isMutual = true}};
    lin.record.ChatBlock[0].szNickName = "Mei";
    releaseMei();
    const Json row = friends()[0];
    EXPECT_EQ(row["nickname"].toText(), "Mei");
    EXPECT_EQ(row["level"], 30);
    EXPECT_EQ(row["online"], 0);
    EXPECT_FALSE(service.loaded(meisId)) << "a list loads nobody";
    EXPECT_EQ(linsClient.createCharacter(lin.account, "mei"), ErrorCode::ERROR_REGIST_NICKNAME)
        << "names that look like that of an absent character are taken";

    linsClient.send(_PACKET_REQUEST_FRIEND_GIFT{.dwFriendID = meisId});
    ASSERT_TRUE(service.loaded(meisId));
    EXPECT_EQ(service.player(meisId)->mails.back().senderid, lin.record.dwPlayerID);
    run(700);
    EXPECT_FALSE(service.loaded(meisId));
    service.save();
    const TemporaryFolder killed;
    // Copied while `service` is still running, so the second service finds what is on disk by now
    // and nothing from an orderly shutdown.
    copy(folder.path, killed.path, std::filesystem::copy_options::recursive);
    GameService again({.data = killed.path});
    EXPECT_EQ(again.player("Mei")->mails.back().senderid, lin.record.dwPlayerID);
    EXPECT_EQ(again.character(meisId)->level, 30);

    again.player("Mei")->record.ChatBlock[2].szNickName = "Lin";
    Time::advance(700);
    for (int i = 0; i < 100 && again.loaded(meisId); ++i) again.update(), Time::advance(31);
    // Mei is absent here. The check for that has to come before `again.player("Mei")`, which loads
    // her.
    again.renameBlocked("Lin", "Hua");
    EXPECT_FALSE(again.loaded(meisId)) << "all who have blocked a character could be too many to load at once";
    EXPECT_EQ(again.player("Mei")->record.ChatBlock[2].szNickName, "Hua");

    service.removePlayer(meisId);
    EXPECT_EQ(friends().size(), 0);
    EXPECT_TRUE(lin.record.ChatBlock[0].szNickName.empty());
}

/// Requests about absent characters load them. The memory must not fill with these.
TEST_F(StoredCharactersTest, ReleasesCharactersAfterManyRequests)
{
    constexpr size_t usual = 310;
    for (int32_t i = 0; i < 400; ++i) service.addPlayer(100 + i, "Hero " + std::to_string(i));
    service.save();
    run(10);
    EXPECT_LT(service.loaded().size(), usual);
    service.disconnect(meisClient.connection);
    for (const Character* character : service.everybody()) service.player(character->id);
    EXPECT_GT(service.loaded().size(), 400u);
    run(10);
    EXPECT_LT(service.loaded().size(), usual) << "unchanged characters need no save";
    EXPECT_TRUE(service.loaded(meisId)) << "the client can reconnect, in a dungeon and with its cooldowns";
}

/// One damaged character does not affect the others, and can be replaced.
TEST_F(StoredCharactersTest, DamagedCharacterFailsAlone)
{
    service.sharedState->friendships = {{.players = {lin.record.dwPlayerID, meisId}, .isMutual = true}};
    releaseMei();
    // The row must be on disk first, since an UPDATE that matches no row changes nothing and
    // reports no error.
    service.save(true);
    SqliteDatabase database;
    database.Open(folder.path / "players");
    // Changes the stored checksum and leaves the data alone, so the two no longer agree. For the
    // id 7 the row would be `players 7`.
    database.ExecuteNonQuery("UPDATE parts SET crc32 = crc32 + 1 WHERE name = {0}",
                             "players " + std::to_string(meisId));
    database.Close();
    std::string warnings;
    const Log::Subscriber subscriber(
        [&](const std::string& text, const std::string&, Log::Type) { warnings += text + '\n'; });
    Log::subscribe(subscriber);

    EXPECT_EQ(
        linsClient.ask<_PACKET_RESPONSE_FRIEND_GIFT>(_PACKET_REQUEST_FRIEND_GIFT{.dwFriendID = meisId})->nReturnCode,
        common::DATABASE_ERROR);
    EXPECT_NE(warnings.find("Mei"), std::string::npos) << warnings;
    EXPECT_EQ(friends().size(), 1);
    EXPECT_EQ(PlainClient(service).play("Mei", "Mei")->nReturnCode, common::DATABASE_ERROR)
        << "the player still sees the character, and reads the reason";
    EXPECT_TRUE(service.tables.mTableErrorMessage.Find(-common::DATABASE_ERROR));
    EXPECT_NE(HostCommand("--players", "").run(service).find("damaged"), std::string::npos);
    HostCommand("--remove", "Mei").run(service);
    EXPECT_EQ(friends().size(), 0);
    EXPECT_EQ(linsClient.createCharacter(lin.account, "Mei"), 1);
    // The subscriber writes to the local `warnings`, so it must be gone before the test returns.
    Log::unsubscribe(subscriber);
}

/// While the disk does not answer, requests that need an absent character fail, and the game goes on.
TEST_F(StoredCharactersTest, DiskWithoutAnswerDoesNotStopTheGame)
{
    service.sharedState->friendships = {{.players = {lin.record.dwPlayerID, meisId}, .isMutual = true}};
    releaseMei();
    SavedData::simulatedTimeout = {};
    const auto give = [&] {
        return linsClient.ask<_PACKET_RESPONSE_FRIEND_GIFT>(_PACKET_REQUEST_FRIEND_GIFT{.dwFriendID = meisId})
            ->nReturnCode;
    };
    // Set after Mei's release, because a character still in memory would need no read.
    isReadHeld = true;
    EXPECT_EQ(give(), common::DATABASE_ERROR);
    // The first refusal may take the whole timeout, so the clock starts after it.
    const auto begin = std::chrono::steady_clock::now();
    EXPECT_EQ(give(), common::DATABASE_ERROR);
    run(1);
    EXPECT_LT(std::chrono::steady_clock::now() - begin, SavedData::usualTimeout) << "the disk is known to be late";
    isReadHeld = false;
    isReadHeld.notify_all();
    // Sleeps in real time, because the held read finishes on another thread. Gives up after about
    // 100 * 10 ms = 1 s of sleep.
    for (int i = 0; i < 100 && give() != 1; ++i) std::this_thread::sleep_for(std::chrono::milliseconds(10));
    EXPECT_EQ(service.player(meisId)->mails.size(), 1u + 8u);
}
} // namespace server
