/*
 * Tests how the patch scene downloads, checks and opens the game data, signs in and shows the
 * lobby. The fixture packs a content folder into a host folder, points the service at it, requests
 * the directory and signs in as a guest. Tests then load the scene and follow it by the objects
 * and texts on screen. They provoke failures by marking a request path as broken on `network`, by
 * changing files of the host or the player, or by scripting a reply of the service. The size of
 * the packed noise decides whether the scene asks before it downloads.
 */
#include "frontend/Patch.h"
#include "../device/NamedPlayer.h"
#include "assets/AssetDataBase.h"
#include "assets/ResourceManager.h"
#include "device/SocialManager.h"
#include "engine/Files.h"
#include "engine/Random.h"
#include "engine/Settings.h"
#include "engine/ui/Finger.h"
#include "engine/ui/TouchHandler.h"
#include "FirstStart.h"
#include "net/ControlService.h"
#include "player/GameData.h"
#include "server/accounts/Accounts.h"
#include "server/accounts/NamedSignIns.h"
#include "tables/rows/ItemRows.h"
#include "tables/SqliteDatabase.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/MessageBox.h"
#include "ui/NGUIManager.h"

#include <thread>

namespace
{
class PatchTest : public FirstStart
{
protected:
    // The host offers what packContent() made of `content`, so a test that changes `content` has
    // to pack again.
    const std::filesystem::path content = data.path / "content", host = data.path / "host";

    /// Signs in as a guest. The patch host offers the game tables, and a file of `bytes` random bytes.
    explicit PatchTest(size_t bytes = 600'000)
    {
        // Random bytes hardly compress, so the packed download stays about as large as `bytes`.
        // Spaces alone would shrink to almost nothing and never trigger the question.
        std::string noise(bytes, ' ');
        for (char& byte : noise) byte = static_cast<char>(Random::range(0, 256));
        create_directories(content);
        // A link, not a copy: writing below `content / "tables"` would change the application's
        // own tables.
        create_directory_symlink(App::contentPath() / "tables", content / "tables");
        std::ofstream(content / "noise.bin") << noise;
        packContent(content, host);
        service.options.patch = host;

        requestDirectory();
        ControlService::instance()->Setup("http://127.0.0.1:8080/");
        SocialManager::instance()->Login(AuthType::Device, {});
    }

    // Waits until the callback reports success; a reply with `found` = false does not end the
    // wait. The lambda writes to a local variable, so this function must not return while the
    // request is pending.
    static void requestDirectory()
    {
        bool isKnown = false;
        StartupServices::instance()->RequestServices([&](bool found) { isKnown = found; });
        Pilot::until([&] { return isKnown; });
    }
    // May be called again in the same test, which then starts over with the files that the
    // previous start left in the data folder.
    static std::string start()
    {
        Scenes::load("Patch");
        return after(1);
    }
    /// Runs frames until `condition` is true. Pauses between the frames, so that background threads can work. Returns false on
    /// a timeout.
    static bool waitFor(const std::function<bool()>& condition)
    {
        // At least 1 ms passes per try, so a timeout takes ten seconds or more of real time.
        for (int tries = 0; tries < 10'000 && !condition(); ++tries) {
            Frame::run();
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        // Asks once more, so that a success in the last frame counts. The condition must therefore
        // bear repeated calls.
        return condition();
    }
    // Returns the text on screen once a dialog is open, or "none" after the timeout. A dialog that
    // is still open satisfies the wait at once, so press its button before asking for the next
    // one.
    static std::string question()
    {
        return waitFor([] { return bool(Pilot::find("PhoneDialog")); }) ? shows() : "none";
    }
    // Needed after the large download only; the tests with the small one reach the lobby without
    // this button.
    static void enter()
    {
        waitFor([] { return bool(Pilot::find("Patch.btnEnter")); });
        Pilot::press("Patch.btnEnter");
    }
    static bool isInLobby()
    {
        return waitFor([] { return NGUIManager::Get() && NGUIManager::Get()->IsLoadedActive(NGType::Lobby); });
    }
};

// Has a twelfth of the noise, so that start() leads to the lobby with no button pressed on the
// way.
class SmallPatchTest : public PatchTest
{
protected:
    SmallPatchTest() : PatchTest(50'000) {} // small enough to download without a question
};
} // namespace

TEST_F(PatchTest, AsksBeforeLargeDownloadAndOffersGame)
{
    start();
    // The size is below one unit: 600,000 bytes are about 0.6 megabytes.
    EXPECT_TRUE(Pilot::text("Patch.labelReqDownMessage").starts_with("0."));
    // Has to be checked before the button is pressed, as the packs are requested afterwards.
    EXPECT_FALSE(network->wasAskedFor("Pack/"));
    press("Patch.btnDownload");
    EXPECT_TRUE(Pilot::find("Patch.goMatch")) << "the player can finish the game";
    enter();
    ASSERT_TRUE(isInLobby());
    EXPECT_FALSE(Pilot::find("Patch.goMatch"));
    EXPECT_TRUE(waitFor([] { return Pilot::text("Lobby.labelServer") == "Willow Lake"; }));

    const auto game = GameData::Inst();
    // Compares with the service's own record for this guest, so the login must have delivered the
    // right account.
    EXPECT_EQ(game->mainAccount,
              service.accounts->of(AuthType::Device, SocialManager::instance()->MainSocial()->AccountID));
    EXPECT_FALSE(game->szOTP.empty());
    after(0.2);
    // The date is one decimal number: year * 10,000 + month * 100 + day. It is compared with the
    // clock of the service, not of the computer.
    EXPECT_EQ(game->_ServerTime.nDate, std::stoi(service.now().text("yyyyMMdd")));
}

TEST_F(SmallPatchTest, SelectsSavedLanguageOfTheHost)
{
    create_directories(content / "texts");
    // The first line links the code "de" to the name "German"; "[Lake]" is the key whose German
    // text is "See".
    std::ofstream(content / "texts" / "german.txt") << "language de = German\n[Lake]\nde = See\n";
    // The constructor has packed already, so the new file reaches the host only by packing again.
    packContent(content, host);
    // The setting holds the name of the language, while the check below expects its code.
    Settings::setText(Localization::settingsKey, "German");
    start();
    ASSERT_TRUE(isInLobby());
    EXPECT_EQ(Localization::text("Lake"), "See");
    EXPECT_EQ(Localization::language().code, "de");
}

TEST_F(SmallPatchTest, DownloadsOnlyMissingData)
{
    start();
    ASSERT_TRUE(isInLobby()) << "no question for a small download";
    const std::filesystem::path tables = data.path / "Table.db";
    // Kept in memory, because the damaged variants are cut from the intact file.
    const std::string good = readFile(tables);
    // Each case starts from the file that the previous start repaired. The first one changes
    // nothing and shows that a plain restart downloads nothing either.
    const std::pair<const char*, std::function<void()>> cases[] = {
        {"as it is", [] {}},
        {"missing", [&] { remove(tables); }},
        {"empty", [&] { std::ofstream{tables}; }},
        {"cut off", [&] { resize_file(tables, good.size() / 2); }},
        {"overwritten", [&] { std::ofstream(tables) << good.substr(0, 9000) + std::string(good.size() - 9000, 'x'); }},
    };
    for (const auto& [damage, inflict] : cases) {
        // Closes the database before its file is changed, so that the next start has to open it
        // anew.
        TableManager::instance()->Close();
        inflict();
        // Forgets earlier requests, so that the checks below concern this start only.
        network->asked.clear();
        start();
        ASSERT_TRUE(waitFor([&] { return network->wasAskedFor("users/getservertime"); })) << damage;
        // Even a missing Table.db causes no download: it is restored from what the first start
        // left in the data folder.
        EXPECT_FALSE(network->wasAskedFor("Pack/") || network->wasAskedFor("Table.db.gz")) << damage;
        EXPECT_FALSE(TableHelper::GetString(868).empty()) << damage;
        EXPECT_TRUE(TableManager::instance()->mTableItem.TryGetValue(1)) << damage;
    }
}

TEST_F(SmallPatchTest, FileCheckRepairsDamagedBundle)
{
    start();
    ASSERT_TRUE(isInLobby());
    // Bundles are stored under names made from a UUID, so the catalogue is needed to find the one
    // with noise.bin.
    SqliteDatabase catalogue;
    catalogue.Open(AssetStore::database());
    const auto row = catalogue.ExecuteQueryObject<aFile>("SELECT * FROM aSource WHERE FileName = 'noise.bin'");
    const std::filesystem::path bundle = AssetStore::library() + AssetStore::bundleName(row->UUID);
    const std::string good = readFile(bundle);
    // Flips the lowest bit of the last byte. The length stays the same, so only a check of the
    // content can notice the damage.
    std::ofstream(bundle) << good.substr(0, good.size() - 1) + static_cast<char>(good.back() ^ 1);
    // Loads anew on each call, so the same lambda serves before and after the repair.
    const auto noise = [] { return ResourceManager::instance()->Load<TextAsset>("noise.bin"); };
    EXPECT_FALSE(noise());

    network->asked.clear();
    press("Lobby.btnResCheck");
    press("MessagePopup.buttonDatas1.button");
    EXPECT_EQ(Pilot::text("MessagePopup.labelMessage"), "All game data is complete.");
    EXPECT_FALSE(network->wasAskedFor("//"));
    EXPECT_TRUE(noise()) << "repaired bundle is used at once";
}

TEST_F(SmallPatchTest, BackKeyClosesOneWindowPerPress)
{
    start();
    ASSERT_TRUE(isInLobby());
    press("Lobby.btnResCheck");
    ASSERT_TRUE(Pilot::find("MessagePopup"));
    Finger::key(Key::Back);
    EXPECT_FALSE(Pilot::find("MessagePopup") || Pilot::find("PhoneDialog"));
    // Looks for all windows after each press, and for the dialog too: the key that closes a window
    // must not also ask whether to leave.
    for (const char* panel : {"Servers", "Characters", "Account"}) {
        press(std::string("Lobby.btn") + panel);
        Finger::key(Key::Back);
        for (const char* closed : {"Lobby._ServerSelect", "Lobby._CharSelect", "Lobby._wndAccount", "PhoneDialog"})
            EXPECT_FALSE(Pilot::find(closed)) << panel;
    }
    // No window is left to close, so the key now leads to the question.
    Finger::key(Key::Back);
    EXPECT_EQ(shows(), "Do you want to leave the game?");
    // Opens a message while the question is still shown. The next press may close the question
    // only.
    MessageBox::Set("below");
    Finger::key(Key::Back);
    EXPECT_FALSE(Pilot::find("PhoneDialog"));
    EXPECT_TRUE(Pilot::find("MessagePopup"));
}

TEST_F(PatchTest, RetriesInterruptedDownload)
{
    // Requests with this text in their path fail until `broken` is cleared. The first retry
    // therefore ends in the same question, and the second one succeeds.
    network->broken = "Pack/";
    start();
    press("Patch.btnDownload");
    EXPECT_EQ(question(), Localization::text("NetwrokError"));
    press("PhoneDialog.button0");
    EXPECT_EQ(question(), Localization::text("NetwrokError"));
    network->broken.clear();
    press("PhoneDialog.button0");
    enter();
    EXPECT_TRUE(isInLobby());
}

TEST_F(SmallPatchTest, NeverUsesTablesOfAnotherVersion)
{
    // The journal matters as well: SQLite could roll a leftover journal back into a new database
    // of the same name.
    for (const char* old : {"Table.db", "Table.db-journal", "Table.db.gz"}) std::ofstream(data.path / old) << "old";
    // With the download failing, the old tables would be the only ones at hand. They must be gone
    // all the same.
    network->broken = "Table.db.gz";
    start();
    EXPECT_EQ(question(), "the connection was lost");
    EXPECT_FALSE(exists(data.path / "Table.db"));
    EXPECT_FALSE(exists(data.path / "Table.db-journal"));
}

/// Given: the host was updated while the player was at the sign-in screen.
TEST_F(SmallPatchTest, StartsAgainIfTheHostHasNewTables)
{
    start();
    ASSERT_TRUE(isInLobby());
    // Runs once with the downloaded archive in the data folder and once without it.
    for (const bool hasTables : {true, false}) {
        // Requested before the host changes, so that the client's knowledge is outdated when the
        // scene starts.
        requestDirectory();
        if (!hasTables) remove(data.path / "Table.db.gz");
        std::ofstream(host / "Table.db.gz", std::ios::app) << "new";
        start();
        EXPECT_TRUE(waitFor([] { return Scenes::active()->name == "Intro"; })) << hasTables;
    }
}

TEST_F(SmallPatchTest, RejectsTablesWithWrongChecksum)
{
    std::ofstream(host / "Table.db.gz") << "others";
    // In StartsAgainIfTheHostHasNewTables changed tables lead back to Intro. Without
    // `startup.bson` the scene reports the mismatch instead.
    network->broken = "startup.bson";
    start();
    EXPECT_EQ(question(), "Database file checksum mismatching.");
    EXPECT_FALSE(exists(data.path / "Table.db"));
}

/// Given: the service no longer knows the player's registered name, because an older backup was restored.
TEST_F(SmallPatchTest, AsksForNameAgainIfAccountIsUnknown)
{
    SocialManager::instance()->Logout({});
    SocialManager::instance()->Login(AuthType::Apple, {});
    takeName("Lin");
    ASSERT_TRUE(waitFor([] { return SocialManager::instance()->MainSocialType() == AuthType::Apple; }));
    // Only the service forgets the name. The client still has it, and offers it in the form below.
    service.named->all.clear();

    start();
    ASSERT_TRUE(waitFor([] { return bool(Pilot::find("NameForm")); }));
    EXPECT_EQ(Pilot::text("NameForm.labelMessage"), Localization::text("NameFormLost"));
    EXPECT_EQ(Pilot::find("NameForm.inputName")->get<Input>()->text(), "Lin");
    takeName("Lin");
    ASSERT_TRUE(isInLobby());
    // The list was cleared, so its first entry is the one that the second takeName() registered.
    EXPECT_EQ(GameData::Inst()->mainAccount, service.accounts->find(AuthType::Apple, service.named->all.at(0).account));
}

// ---- The control server

namespace
{
// One scripted reply of the service, and what the player sees because of it.
struct RefusalCase
{
    // Becomes part of the test's name, so it must be unique and consist of letters and digits.
    const char* name;
    const char* action;
    server::ScriptedReply script;
    const char* message;
    // "quits", "plays" for the lobby, or else the text that after() returns.
    const char* afterwards;

    // GoogleTest finds this function by the type of its argument, and names the case in its output
    // instead of dumping the bytes.
    friend void PrintTo(const RefusalCase& refusal, std::ostream* out) { *out << refusal.name; }
};
class ControlServerTest : public SmallPatchTest, public testing::WithParamInterface<RefusalCase>
{
};
} // namespace

TEST_P(ControlServerTest, ShowsErrorAndContinues)
{
    // Has to be set before start(), which sends the requests.
    service.script(GetParam().action, GetParam().script);
    start();
    EXPECT_EQ(question(), GetParam().message);
    press("PhoneDialog.button0");
    const std::string then = after(0.5);
    const bool plays = NGUIManager::Get() && NGUIManager::Get()->IsLoadedActive(NGType::Lobby);
    // For OldApp `then` equals `update`: the button does not get the player past this message.
    EXPECT_EQ(Frame::hasQuit() ? "quits" : plays ? "plays" : then, GetParam().afterwards);
}

constexpr const char* update = "A new version of the game is available. Please update to go on.";
constexpr const char* unreachable = "The server cannot be reached. Please try again.";
// The last argument names the tests, as in
// "Replies/ControlServerTest.ShowsErrorAndContinues/OldApp".
INSTANTIATE_TEST_SUITE_P(Replies, ControlServerTest,
                         testing::Values(RefusalCase{"OldApp", "checkversion", server::refuse(-102), update, update},
                                         RefusalCase{"OtherVersion", "checkversion", server::refuse(-5),
                                                     "The server did not accept the request. (errorCode=-5)", "quits"},
                                         RefusalCase{"NoVersion", "checkversion", server::drop(), unreachable, "plays"},
                                         RefusalCase{"NoServiceStep", "servicestep", server::rubbish(), unreachable,
                                                     "plays"},
                                         RefusalCase{"NoLogin", "login", server::drop(), unreachable, "plays"},
                                         RefusalCase{"SilentLogin", "login", server::silent(), unreachable, "plays"},
                                         RefusalCase{"RefusedLogin", "login", server::refuse(-1),
                                                     "The server did not accept the request.", "Login"}),
                         [](const auto& info) { return std::string(info.param.name); });
