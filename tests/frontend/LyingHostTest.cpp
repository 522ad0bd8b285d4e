// Malicious or broken hosts, from the start of the client on.

#include "assets/AssetBundleCommon.h"
#include "assets/AssetDataBase.h"
#include "engine/Files.h"
#include "engine/Gzip.h"
#include "engine/Log.h"
#include "engine/Tar.h"
#include "tables/SqliteDatabase.h"
#include "ui/NGUIManager.h"
#include "WholeGame.h"
#include "world/SceneChanger.h"

#include <thread>

namespace
{
class LyingHostTest : public WholeGame
{
protected:
    /// HTTP transport that replaces the replies for some URLs.
    struct Liar : HttpTransport
    {
        std::shared_ptr<HttpTransport> honest;
        std::string path; // URL part of the replaced replies; empty: none
        std::function<void(std::unique_ptr<HttpExchange>)> lie;

        void send(std::unique_ptr<HttpExchange> exchange) override
        {
            if (path.empty() || exchange->request().url.find(path) == std::string::npos)
                return honest->send(std::move(exchange));
            lie(std::move(exchange));
        }
    };
    std::shared_ptr<Liar> liar = std::make_shared<Liar>();
    const std::filesystem::path host = data.path / "host", catalogue = host / "AssetDataBase.1.db.gz";

    LyingHostTest()
    {
        liar->honest = network;
        Http::setTransport(liar);
    }

    static void sendForEver(std::unique_ptr<HttpExchange> exchange)
    {
        const std::string piece(1 << 20, 'x');
        exchange->begin(200, {});
        for (int sent = 0; exchange->receive(piece); ++sent) ASSERT_LT(sent, 1000) << "MiB";
    }
    void alterCatalogue(const std::string& script) const { alter(catalogue, script); }
    void alter(const std::filesystem::path& packed, const std::string& script) const
    {
        const auto altered = data.path / "altered.db";
        AssetBundleCommon::FileDecompress(packed, altered);
        SqliteDatabase db;
        db.Open(altered);
        db.ExecuteScript(script);
        db.Close();
        AssetBundleCommon::FileCompress(altered, packed);
    }

    /// Plays until the lobby opens, and returns "lobby". Stops at the first dialog, and returns its text. Returns "nothing" on
    /// a timeout.
    static std::string play()
    {
        const auto isInLobby = [] { return NGUIManager::Get() && NGUIManager::Get()->IsLoadedActive(NGType::Lobby); };
        for (int tries = 0; tries < 20'000 && !isInLobby(); ++tries) {
            if (Pilot::find("PhoneDialog")) return Pilot::text("PhoneDialog.labelMessage");
            if (Scenes::active()->name == "Login") Pilot::playUntil("sign-in", 1000);
            for (const char* button : {"Intro.m_IntroMovie.btnClose", "Patch.btnDownload", "Patch.btnEnter"})
                Pilot::tryPress(button);
            Frame::run();
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        return isInLobby() ? "lobby" : "nothing";
    }
};

const char* const useless = "The game data of this host cannot be used. Please try again.";
} // namespace

TEST_F(LyingHostTest, RefusesMaliciousDataAndRecovers)
{
    const std::filesystem::path good = data.path / "good";
    copy(host, good, std::filesystem::copy_options::recursive);
    const std::string forEver = "WITH RECURSIVE turns(n) AS (SELECT 1 UNION ALL SELECT n + 1 FROM turns) SELECT ";
    const std::function<void()> none = [] {};
    struct Case
    {
        const char* what;
        const char* path; // URL part that gets an endless reply
        std::function<void()> spoil;
    };
    for (const Case& lie : {
             Case{"an endless directory", "startup.bson", none},
             {"an endless catalogue", "AssetDataBase", none},
             {"an endless archive", "Pack/", none},
             {"a catalogue that unpacks to gigabytes", "",
              [&] {
                  SafeFile file(catalogue);
                  GzipStream stream(GzipStream::Pack, [&](std::string_view piece) { file.write(piece); });
                  for (int i = 0; i < 200; ++i) stream.write(std::string(1 << 20, '\0'));
                  stream.finish();
                  file.commit();
              }},
             {"a catalogue that counts for ever", "",
              [&] {
                  alterCatalogue("ALTER TABLE aSource RENAME TO files; CREATE VIEW aSource AS " + forEver +
                                 "files.* FROM files, turns WHERE n < 0");
              }},
             {"an archive of less than nothing", "",
              [&] {
                  alterCatalogue("INSERT INTO aPackage SELECT 9, VersionId, Version, 'more', -Size FROM aPackage");
              }},
             {"bundles that stay missing", "", [&] { alterCatalogue("UPDATE aSource SET Size = Size + 1"); }},
             {"much more than the player was asked for", "",
              [&] {
                  const auto archive = host / "Pack/Android/small.tar";
                  TarWriter(archive).close();
                  alterCatalogue("UPDATE aPackage SET FileName = 'small.tar', Size = " +
                                 std::to_string(file_size(archive)));
              }},
         })
    {
        SCOPED_TRACE(lie.what);
        lie.spoil();
        liar->path = lie.path;
        liar->lie = sendForEver;
        EXPECT_EQ(play(), useless);

        liar->path.clear();
        remove_all(host);
        copy(good, host, std::filesystem::copy_options::recursive);
        Pilot::press("PhoneDialog.button0");
        EXPECT_EQ(play(), "lobby");
        SceneChanger::Inst()->Reboot("Intro", false);
        after(0.2);
        remove_all(std::filesystem::path(AssetStore::root()));
    }
}

TEST_F(LyingHostTest, PlaysOnHostWithoutKeyExchange)
{
    liar->path = "/users/hostkey";
    liar->lie = [](std::unique_ptr<HttpExchange> exchange) { exchange->answer(200, {}, R"({"returncode": 0})"); };
    EXPECT_EQ(play(), "lobby");
    EXPECT_FALSE(service.last("login")["account"].toText().empty());
}

TEST_F(LyingHostTest, IgnoresMaliciousDatabasesOfPreviousHost)
{
    std::filesystem::create_directories(AssetStore::databases());
    SqliteDatabase left;
    left.Open(AssetStore::database());
    for (const char* table : {"aVersion", "aSource"})
        left.ExecuteScript("CREATE VIEW " + std::string(table) +
                           " AS WITH RECURSIVE turns(n) AS (SELECT 1 UNION ALL SELECT n + 1 FROM turns) "
                           "SELECT n AS FileName FROM turns");
    left.Close();
    EXPECT_EQ(play(), "lobby");
}

TEST_F(LyingHostTest, RefusesEndlessOrMissingTables)
{
    for (const char* lie :
         {"DROP TABLE tb_mobile_seasonpass",
          "ALTER TABLE tb_mobile_string RENAME TO strings; CREATE VIEW tb_mobile_string AS WITH RECURSIVE turns(n) AS "
          "(SELECT 1 UNION ALL SELECT n + 1 FROM turns) SELECT strings.* FROM strings, turns WHERE n < 0"})
    {
        alter(host / "Table.db.gz", lie);
        EXPECT_EQ(play(), useless) << lie;
        SceneChanger::Inst()->Reboot("Intro", false);
        after(0.2);
    }
}

namespace
{
std::string bigEndian(uint32_t number)
{
    std::string bytes;
    for (const int shift : {24, 16, 8, 0}) bytes += static_cast<char>(number >> shift);
    return bytes;
}

/// Returns a malicious rollback journal: it makes SQLite delete the file `victim` when the database is opened and read.
/// `pages`: size of the database in pages.
std::string journalThatRemoves(const std::string& victim, uint32_t pages)
{
    const std::string mark = "\xd9\xd5\x05\xf9\x20\xa1\x63\xd7";
    std::string journal = mark + bigEndian(0) + bigEndian(0) + bigEndian(pages) + bigEndian(512) + bigEndian(4096);
    journal.resize(512);
    uint32_t sum = 0;
    for (const char c : victim) sum += static_cast<uint32_t>(c);
    return journal + bigEndian(0) + victim + bigEndian(static_cast<uint32_t>(victim.size())) + bigEndian(sum) + mark;
}
} // namespace

TEST_F(LyingHostTest, DownloadCannotBecomeDatabaseJournal)
{
    const std::filesystem::path diary = data.path / "diary.txt", unpacked = data.path / "unpacked";
    std::ofstream(diary) << "dear diary";
    AssetBundleCommon::FileDecompress(catalogue, unpacked);
    const std::string journal = journalThatRemoves(diary, static_cast<uint32_t>(file_size(unpacked) / 4096));
    const std::string name = "AssetDataBase.db-journal";
    std::ofstream(host / "Library/Android" / name) << journal;
    alterCatalogue("UPDATE aVersion SET Name = '" + name + "', Size = " + std::to_string(journal.size()) +
                   ", Crc32 = " + std::to_string(static_cast<int32_t>(AssetBundleCommon::crc32(journal))));
    EXPECT_EQ(play(), "lobby");
    EXPECT_TRUE(network->wasAskedFor(name));
    EXPECT_TRUE(exists(diary));
}

TEST_F(LyingHostTest, TimesOutOnSlowDownload)
{
    std::unique_ptr<HttpExchange> slow;
    liar->path = "AssetDataBase";
    liar->lie = [&](std::unique_ptr<HttpExchange> exchange) {
        exchange->begin(200, {{"Content-Length", "1000000"}});
        exchange->receive("x");
        slow = std::move(exchange);
        Time::advance(300);
    };
    EXPECT_EQ(play(), "The download was interrupted. Check your connection and try again.");
    liar->path.clear();
    Pilot::press("PhoneDialog.button0");
    EXPECT_EQ(play(), "lobby");
}

TEST_F(LyingHostTest, RemovesControlCharactersFromTerminalOutput)
{
    const std::string evil = "Nǐ hǎo 你好\x1b]0;title\x07\xc2\x9b"
                             "2J\r\n  0: Exit";
    const Json notice = Json::object(
        {{"flag", 1}, {"type", 1}, {"datestart", "20200101000000"}, {"dateend", "20990101000000"}, {"message", evil}});
    service.script("intronotice", server::send(Json::object({{"notice", Json::array({notice})}}).text()));
    testing::internal::CaptureStdout();
    testing::internal::CaptureStderr();
    play();
    Log::error(evil);
    const std::string shown = "Nǐ hǎo 你好]0;title2J\n      0: Exit\n";
    EXPECT_NE(testing::internal::GetCapturedStdout().find(": " + shown + "  0: Close"), std::string::npos);
    EXPECT_NE(testing::internal::GetCapturedStderr().find("error: " + shown), std::string::npos);
}
