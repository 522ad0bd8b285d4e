/*
 * Checks how a service starts on data that another version has written. Each test puts bytes into
 * the file players of a temporary folder with write, and then constructs a GameService on that
 * folder. Data without a version must be migrated and stay so after a restart, while data with a
 * version above dataVersion must be refused and left as it is.
 */
#include "server/SavedData.h"
#include "../engine/TemporaryFolder.h"
#include "engine/Files.h"
#include "engine/Gzip.h"
#include "PlainClient.h"

using namespace server;

namespace
{
void write(const std::filesystem::path& path, std::string_view bytes)
{
    SafeFile file(path);
    file.write(bytes);
    file.commit();
}
} // namespace

/// Gao had reached step 10 of the season. She has 60 coins of the arena, 40 more in the mail, and a lantern that she could
/// not wear; and no blow of hers was ever critical.
TEST(SavedDataTest, ACharacterOfAnEarlierVersionLosesNothing)
{
    const TemporaryFolder folder;
    write(folder.path / "players", readFile(std::filesystem::path(__FILE__).parent_path() / "players-without-version"));
    // The second pass starts on what the first service has saved. Coins that were credited twice
    // would show as more than 60 + 40 = 100 points.
    for (const char* time : {"first", "second"}) {
        SCOPED_TRACE(time);
        GameService service({.data = folder.path});
        PlainClient client(service);
        Player& gao = client.enter("Gao");
        EXPECT_EQ(gao.point(ePOINT::SEASONPASS), 8000);
        EXPECT_EQ(gao.point(ePOINT::ARENAPOINT), 100);
        EXPECT_EQ(std::ranges::count(gao.record.ItemData, 38, &_ITEM_DATA::nItemID), 0);
        EXPECT_EQ(std::ranges::count(gao.mails, 38, &MailData::itemid), 0);
        EXPECT_GT(std::ranges::find(gao.record.ItemData, 6601, &_ITEM_DATA::nItemID)->dtExpireTime.nDate, 0);
        EXPECT_EQ(gao.record.fAbility[+eABILITY::CRITICAL_HITRATE], 500);
    }
}

TEST(SavedDataTest, WhatALaterVersionHasSavedStaysAsItIs)
{
    const TemporaryFolder folder;
    const auto bytes = Json::object({{"version", dataVersion + 1}, {"players", "something new"}}).bson();
    const std::string saved = gzip({reinterpret_cast<const char*>(bytes.data()), bytes.size()});
    write(folder.path / "players", saved);
    try {
        GameService({.data = folder.path});
        // Reached only if the constructor did not throw.
        ADD_FAILURE();
    } catch (const std::runtime_error& error) {
        EXPECT_NE(std::string_view(error.what()).find("later version"), std::string_view::npos) << error.what();
    }
    // Compares the raw compressed bytes, not the parsed content.
    EXPECT_EQ(readFile(folder.path / "players"), saved);
    EXPECT_EQ(std::distance(std::filesystem::directory_iterator(folder.path), {}), 1)
        << "nothing else is written there";
}
