/*
 * Leads the player from the check of the downloaded files to the lobby. `PatchManager` reports its
 * states to `OnPatch`, and a larger download first waits for consent while a mini-game runs.
 * `Complete` and `Continue` then load the texts and the game tables side by side; both must be
 * there before the windows are created. After that come the version check, the sign-in and the
 * lobby, each started by the reply before it. `m_Service` keeps the service entry from the start
 * of the scene; its `external` is the SHA-256 digest of the packed tables and shows whether they
 * have changed.
 */
#include "frontend/Patch.h"

#include "assets/AssetBundleCommon.h"
#include "assets/AssetBundleOptions.h"
#include "assets/AudioManager.h"
#include "assets/ReadAhead.h"
#include "assets/ResourceManager.h"
#include "core/StringMng.h"
#include "device/Analytics.h"
#include "device/AppsFlyerSingleton.h"
#include "device/NativeManager.h"
#include "device/Purchase.h"
#include "engine/App.h"
#include "engine/Files.h"
#include "engine/Guard.h"
#include "engine/LayoutBuilder.h"
#include "engine/Localization.h"
#include "engine/Log.h"
#include "engine/render/Window.h"
#include "engine/Scene.h"
#include "engine/Settings.h"
#include "engine/Sha256.h"
#include "engine/Timed.h"
#include "frontend/Lobby.h"
#include "frontend/Match_Game.h"
#include "net/ControlService.h"
#include "net/protocol/ErrorCode.h"
#include "player/GameData.h"
#include "tables/SqliteDatabase.h"
#include "tables/TableManager.h"
#include "ui/InterWebBanner.h"
#include "ui/Keys.h"
#include "ui/MessageBox.h"
#include "ui/MessagePopup.h"
#include "ui/NGUIManager.h"
#include "world/SceneChanger.h"

#include <future>

using State = PatchManager::State;

namespace
{
SCENE("Patch", Patch)

constexpr double largestUnaskedDownload = 0.5; // MiB; larger downloads need the player's consent
constexpr int32_t appUpdateNeeded = -102;

/// File name suffixes of the assets whose bundles stay loaded.
const std::vector<std::string> ignoredFiles{".shader",           "notosans.otf",        "gensSekigothic-b.ttc",
                                            "luckiest_guy.ttf",  "merienda-bold.ttf",   "gensekigothic-b.asset",
                                            "notosans.prefab",   "luckiest_guy.prefab", "ui_base_01.prefab",
                                            "notosans-bold.ttf", "notosans-bold.prefab"};

std::string text(const char* term) { return Localization::text(term); }

/// Shows a dialog: the first button calls `goOn`, any other answer quits the game.
void AskOrQuit(const char* title, const std::string& message, const char* button, bool cancelable, Action goOn)
{
    NativeManager::showDialog(text(title), message, text(button), text("Exit"), cancelable,
                              [goOn](const std::string& answer) { answer == "0" ? goOn() : NativeManager::Quit(); });
}

/// Shows a message, and calls `goOn` after any answer.
void Tell(const char* title, const std::string& message, const char* button, bool cancelable, Action goOn)
{
    NativeManager::showDialog(text(title), message, text(button), "", cancelable,
                              [goOn](const std::string&) { goOn(); });
}

/// Whether the database contains all game tables.
bool hasAllTables()
{
    // `LIMIT 0` reads no rows, but SQLite still refuses the query if the table or its key column
    // is missing.
    return Guard("the game tables", [tables = TableManager::instance()] {
        for (const std::string& name : tables->GetTableNames())
            tables->Query("SELECT `" + tables->GetTable(name)->keyColumn() + "` FROM `" + name + "` LIMIT 0");
    });
}

/// Asks the player whether to retry a failed bundle download or to quit the game. A constant, so that adding the listener again
/// has no effect.
const decltype(ResourceManager::onErrorOfAssertDownload)::Listener onBundleError(
    [](int32_t, const std::string&, const std::string& fileName, int64_t, const Callback<void(bool)>& answer) {
        NativeManager::showDialog(text("DownloadErrorTitle"), StringMng::Format(text("DownloadError"), fileName),
                                  text("Retry"), text("Exit"), false, [answer](const std::string& button) {
                                      // The answer is also given before quitting, so that the
                                      // failed download is told not to retry.
                                      answer(button == "0");
                                      if (button != "0") NativeManager::Quit();
                                  });
    });

std::string below(const std::string& folder, const char* file)
{
    return folder + (folder.ends_with('/') ? "" : "/") + file;
}
// The packed file stays beside the unpacked one, because its digest tells which tables this device
// has. The unpacked file cannot serve for that, as `OnTablesLoaded` adds indexes to it.
std::string packedTables() { return below(NativeManager::GetInternalStorage(), "Table.db.gz"); }
std::string tablesFile() { return below(NativeManager::GetInternalStorage(), "Table.db"); }

void removeTables()
{
    // Closed first, as an open file may not be removable. The journals must go too, since SQLite
    // could apply a leftover one to the next database of the same name.
    TableManager::instance()->Close();
    std::filesystem::remove(tablesFile());
    AssetBundleCommon::RemoveJournals(tablesFile());
}

/// Runs `work` on another thread without blocking the game.
Task inBackground(std::function<void()> work)
{
    // `std::launch::async` is required: a deferred call would never become ready, and the wait
    // below would not end. Destroying the future waits for the thread, so `work` stays valid while
    // it runs.
    auto done = std::async(std::launch::async, [&] { work(); });
    co_await Until([&] { return done.wait_for(std::chrono::seconds(0)) == std::future_status::ready; });
    // Throws again here what `work` has thrown on its thread.
    done.get();
}

/// Whether the database is intact. Reads the whole file; callable on any thread.
bool canBeRead(const std::string& database)
{
    return std::filesystem::exists(database) && Guard("the game tables on this device", [&] {
               SqliteDatabase db;
               db.OpenFromHost(database);
               // The 1 limits the check to the first problem; an intact database answers with a
               // single row, "ok".
               const std::string problem = db.ExecuteQuery("PRAGMA quick_check(1)").at(0)["quick_check"].toText();
               if (problem != "ok") throw std::runtime_error(problem);
               // An empty file counts as a valid SQLite database and passes the check, so the
               // presence of tables is tested separately.
               if (db.ExecuteQuery("SELECT name FROM sqlite_master").empty())
                   throw std::runtime_error("there are no tables");
           });
}

/// Unpacks the game tables. Callable on any thread. Throws if they cannot be read.
void unpackTables(const std::string& packed, const std::string& unpacked)
{
    AssetBundleCommon::FileDecompress(packed, unpacked);
    if (!canBeRead(unpacked)) throw std::runtime_error("The game tables of this host cannot be read.");
}
} // namespace

void Patch::started()
{
    // A flag left from an earlier visit would make `OnPatch` show the Enter button at completion
    // although no mini-game is open.
    GameData::Inst()->isMatchGame = false;
    goLoading->setActive(true);
    goMatch->setActive(false);
    Analytics::SetCurrentScreen("Start", this);
    Analytics::LogEvent("patch_enter_scene");
    AppsFlyerSingleton::SendEventEnterScene("patch");

    // Copied, not referenced, so that `RestartAfterUpdateOr` can compare it with a newly requested
    // entry.
    if (const Service* service = StartupServices::instance()->GetService(Purchase::GetMarkeType()))
        m_Service = *service;
    m_PatchManager = object()->add<PatchManager>();
    m_PatchManager->Setup(m_Service.url, {this, &Patch::OnPatch}, false);
    m_PatchManager->Starting();
    Keys::onBack.add(this, [] {
        if (!MessageBox::top()) NativeManager::AskToQuit();
    });
}

void Patch::updated()
{
    if (PatchManager::activeState()) TableManager::instance()->Update();
}

// ---- Display

void Patch::SetMessageLoading(const std::string& text, float progress)
{
    sliderLoading->setValue(progress);
    // The parameter `text` hides the helper of the same name, hence the full call. A progress of
    // 0.25 is passed on as 25.
    labelLoading->setText(StringMng::Format(Localization::text("TotalMessage"), progress * 100));
    labelLoadingMessage->setText(text);
}

void Patch::SetMessageDownLoad(float progress)
{
    sliderDownload->setValue(progress);
    labelDownload->setText(StringMng::Format(text("TotalMessage"), progress * 100));
}

void Patch::SetActiveDownload()
{
    sliderDownload->object()->setActive(true);
    goReqDown->setActive(false);
}

void Patch::SetActiveReqDownload()
{
    sliderDownload->object()->setActive(false);
    goReqDown->setActive(true);
    // Hidden until `DownLoadCompleteInGame`, because leaving the mini-game leads to `Complete`,
    // which expects the download to be over.
    btnEnter->object()->setActive(false);
}

void Patch::SetReqDownlaod() { labelReqDownMessage->setText(StringMng::Format(text("DownSizeMessage"), m_PatchSize)); }

void Patch::DownLoadCompleteInGame()
{
    sliderDownload->setValue(1);
    sliderDownload->object()->setActive(false);
    btnEnter->object()->setActive(true);
}

// ---- Patch progress

void Patch::OnPatch(State state, int32_t errorCode, float, float totalProgress)
{
    switch (state) {
    case State::Initialize: return SetMessageLoading(text("PreparingStartGame"), 0);
    case State::Checkup: return SetMessageLoading(text("CheckingData"), 0);
    case State::CheckDownSize: return CheckDownSize();
    case State::Download:
    case State::Extract:
        SetMessageDownLoad(totalProgress);
        return SetMessageLoading(text("Downloading"), totalProgress); // only one of the two bars is visible
    // While the mini-game is open, only the Enter button is shown, and `OfferMatchGame` calls
    // `Complete` after the player leaves.
    case State::Completed: return GameData::Inst()->isMatchGame ? DownLoadCompleteInGame() : Complete();
    case State::Upgrade: return AskForUpdate();
    case State::Failed: {
        const bool isNetwork = errorCode == PatchManager::ERROR_CODE_NETWROK;
        // Network and file size errors give a cancelable dialog; the file size error still uses
        // the text of the remaining codes, `DataMismatchError`.
        const bool cancelable = isNetwork || errorCode == PatchManager::ERROR_CODE_FILE_SIZE;
        const char* const message = isNetwork                                          ? "NetwrokError"
                                    : errorCode == PatchManager::ERROR_CODE_FILE_WRITE ? "DiskError"
                                                                                       : "DataMismatchError";
        return AskOrQuit("Error", text(message), "Ok", cancelable, {m_PatchManager, &PatchManager::Starting});
    }
    default: return;
    }
}

void Patch::CheckDownSize()
{
    m_PatchSize = m_PatchManager->GetDownLoadFileSize();
    // Streaming mode and small patches need no consent: 0.3 MiB goes straight on, 0.5 MiB asks.
    // The flag is not cleared here, so a repeated run after an error does not ask a second time.
    if (AssetBundleOptions::Mode() == aMode::Streaming || m_PatchSize < largestUnaskedDownload)
        m_SkipCheckDownSize = true;
    if (m_SkipCheckDownSize)
        m_PatchManager->DownLoadSizeCheckOK();
    else
        startTask(OfferMatchGame());
}

Task Patch::OfferMatchGame()
{
    // Set before the player can start the download, so that its completion is routed to the Enter
    // button and not to `Complete`.
    GameData::Inst()->isMatchGame = true;
    goLoading->setActive(false);
    goMatch->setActive(true);
    Layouts::make("Patch/MatchGame.prefab", goMatch);
    co_await NextFrame();
    SetActiveReqDownload();
    co_await NextFrame();
    SetReqDownlaod();
    // The wait ends when `OnClickEnter` calls `Match_Game::OnClickExit`, which clears the flag.
    co_await Until([] { return !GameData::Inst()->isMatchGame; });
    goMatch->setActive(false);
    Complete();
}

void Patch::OnClickDownload()
{
    Analytics::LogEvent("patch_click_download");
    AppsFlyerSingleton::SendEventClickButton("patch", "download");
    SetActiveDownload();
    m_SkipCheckDownSize = true;
    m_PatchManager->DownLoadSizeCheckOK();
}

void Patch::OnClickExit()
{
    Analytics::LogEvent("patch_click_exit");
    AppsFlyerSingleton::SendEventClickButton("patch", "exit");
    NativeManager::Quit();
}

void Patch::OnClickEnter() { Match_Game::instance()->OnClickExit(); }

/// Shows a message that the app must be updated. Its button opens the download page; then the message appears again.
void Patch::AskForUpdate()
{
    Tell("Notice", text("AppUpdated"), "Update", false, {this, [this] {
                                                             Window::openUrl(m_Service.appUrl);
                                                             CallAfter(1, {this, &Patch::AskForUpdate});
                                                         }});
}

// ---- After the download

void Patch::Complete()
{
    // `OfferMatchGame` has hidden the loading panel, so it is shown again.
    goLoading->setActive(true);
    SetMessageLoading(text("PreparingData"), 0);
    ResourceManager::instance()->onErrorOfAssertDownload.add(onBundleError);
    // Must precede the loads in `Continue`, which go through the same manager.
    ResourceManager::instance()->Setup(m_Service.url, ignoredFiles);
    if (AssetBundleOptions::Mode() == aMode::Streaming)
        AskOrQuit("DownSizeTitle", text("BGDownMessage"), "Ok", true, {this, &Patch::Continue});
    else
        Continue();
}

void Patch::Continue()
{
    for (const char* source : {"_ExtraBundles/UISource.asset", "_ExtraBundles/TableSource.asset"}) {
        // Counts the loads still open. `AddTexts` counts down and `OnTablesLoaded` waits for zero,
        // so texts and tables may arrive in either order.
        ++m_TextsToLoad;
        ResourceManager::instance()->LoadAsync<TextAsset>(source, {this, &Patch::AddTexts});
    }
    startTask(PrepareTables());
    AudioManager::instance()->Setup("Sounds/Musics/Login.ogg");
}

void Patch::AddTexts(const Held<TextAsset>& texts)
{
    // Counted down even if the asset is null; otherwise the wait in `OnTablesLoaded` would never
    // end.
    --m_TextsToLoad;
    if (texts) Localization::loadText(texts->bytes, texts->name);
    // Set again once all texts are here, because the saved language may be known only now;
    // `Login::started` falls back to another one in that case.
    if (m_TextsToLoad == 0) Localization::setLanguage(Settings::text(Localization::settingsKey));
}

// ---- Game tables

std::string Patch::Sha256(const std::string& path) { return sha256(readFile(path)); }

/// Loads the game tables, and downloads them first if this device has no current and intact copy.
Task Patch::PrepareTables()
{
    const std::string packed = packedTables(), unpacked = tablesFile();
    bool isCurrent = false, isWhole = false;
    // Hashing and checking read whole files, hence the other thread. The cheap tests come first,
    // and the database is checked only if the packed file has the expected digest.
    Task reading = inBackground([&] {
        isCurrent =
            !m_Service.external.empty() && std::filesystem::exists(packed) && Sha256(packed) == m_Service.external;
        isWhole = isCurrent && canBeRead(unpacked);
    });
    co_await reading;
    // There are three cases: a current packed file with an intact database is loaded at once; with
    // a damaged or missing database it is unpacked again without a download; anything else,
    // including a failed unpacking, leads to a download.
    if (isCurrent && !isWhole) {
        removeTables();
        Task unpacking =
            inBackground([&] { isWhole = Guard("the game tables", [&] { unpackTables(packed, unpacked); }); });
        co_await unpacking;
    }
    if (isWhole) {
        LoadTables();
        co_return;
    }
    const auto onArrival = [this](bool isHere, const std::string& error) {
        if (isHere) return LoadTables();
        // The download also fails if the host has replaced the tables since this scene started, as
        // the digest no longer fits. In that case the game restarts instead of showing the error.
        RestartAfterUpdateOr({this, [error] { Tell("Error", error, "Exit", true, NativeManager::Quit); }});
    };
    startTask(RequestDataBaseFile(below(m_Service.url, "Table.db.gz"), packed, unpacked, {this, &Patch::ShowPreparing},
                                  {this, onArrival}));
}

// The strings are passed by value, because the coroutine runs on after the caller's temporaries
// are gone.
Task Patch::RequestDataBaseFile(std::string url, std::string inputFilePath, std::string outputFilePath,
                                Callback<void(float)> progressListener,
                                Callback<void(bool, const std::string&)> completedListener)
{
    // Removed first: after an interruption, the next start finds either no tables, or those of the packed file.
    removeTables();

    HttpCall call = Http::send({.url = url, .file = inputFilePath});
    while (call.running()) {
        progressListener(call.progress());
        co_await NextFrame();
    }
    // `error` must be empty for a good reply, as its emptiness decides at the end whether the
    // listener hears of success.
    std::string error = call.reply().isFileError ? text("DiskError")
                        : call.reply().isTooLong ? text("DataMismatchError")
                                                 : call.reply().error;
    if (!call.reply().ok()) {
        Log::error("you can't download this '" + url + "' file. \n error message : " + call.reply().error);
        completedListener(false, error);
        co_return;
    }
    // The thread stores only the term of the message; the text is looked up after the wait.
    const char* problem = nullptr;
    Task unpacking = inBackground([&] {
        try {
            const std::string digest = Sha256(inputFilePath);
            // Compared before unpacking, so that a file other than the announced one never becomes
            // the database. A transfer cut short would fail here too.
            if (digest != m_Service.external) {
                error = "Database file checksum mismatching.";
                return;
            }
            Log::information("Downloaded DataBase File => (" + digest + ")");
            unpackTables(inputFilePath, outputFilePath);
        } catch (const std::exception& failure) {
            Log::error(failure.what());
            // File system and stream errors derive from `std::system_error` and point to the disk;
            // other failures, such as unreadable tables, point to the data.
            problem = dynamic_cast<const std::system_error*>(&failure) ? "DiskError" : "DataMismatchError";
        }
    });
    co_await unpacking;
    if (problem) error = text(problem);
    completedListener(error.empty(), error);
}

void Patch::ShowPreparing(float progress)
{
    goLoading->setActive(true);
    SetMessageLoading(text("PreparingStartGame"), progress);
}

void Patch::LoadTables()
{
    TableManager::instance()->PreLoadTables();
    TableManager::instance()->ThreadOpen(tablesFile(), {this, &Patch::ShowPreparing}, {this, &Patch::OnTablesLoaded});
}

void Patch::OnTablesLoaded()
{
    if (!hasAllTables()) return Tell("Error", text("DataMismatchError"), "Exit", true, NativeManager::Quit);
    ShowPreparing(1);
    // One transaction saves the indexes together, and `IF NOT EXISTS` makes later starts skip the
    // work. Each statement is guarded by itself, as a missing index only makes queries slower and
    // need not stop the start.
    for (const char* statement :
         {"BEGIN TRANSACTION",
          "CREATE INDEX IF NOT EXISTS `tb_mobile_position_nZone_Number` ON `tb_mobile_position` (`nZone_Number`)",
          "CREATE INDEX IF NOT EXISTS `tb_mobile_position_npcID1` ON `tb_mobile_position` (`npcID1`)",
          "CREATE INDEX IF NOT EXISTS `tb_environment_ZoneNumber` ON `tb_mobile_environment` (`dwZoneNumber`, "
          "`dwMapInfoR`)",
          "END TRANSACTION"})
        Guard("the indexes of the game tables", [&] { TableManager::instance()->Query(statement); });
    startTask([this]() -> Task {
        co_await Until([this] { return m_TextsToLoad == 0; }); // windows read the texts when they are created
        NGUIManager::LoadManager({this, &Patch::CheckVersion});
    });
}

/// Restarts the game if the host has other tables than at the start. Otherwise calls `goOn`.
void Patch::RestartAfterUpdateOr(Action goOn)
{
    const auto services = StartupServices::instance();
    services->RequestServices({this, [this, services, goOn](bool) {
                                   const Service* const now = services->GetService(Purchase::GetMarkeType());
                                   // A missing entry counts as unchanged, and the success of the
                                   // request itself is not looked at. If the digest was A at the
                                   // start and is B now, the game returns to the Intro scene.
                                   const bool isSame = !now || now->external == m_Service.external;
                                   isSame ? goOn() : SceneChanger::Reboot("Intro", false);
                               }});
}

// ---- Control server

void Patch::CheckVersion() { ControlService::instance()->RequestCheckVersion({this, &Patch::OnCheckVersion}); }

void Patch::OnCheckVersion(ReturnCode result, const Json& reply)
{
    // A failed request can be repeated from its dialog; a refusal by code ends in the update
    // message or in quitting, and only code 1 goes on.
    if (result != ReturnCode::OK)
        return Tell("Notice", text("ErrorReConnect"), "Ok", false, {this, &Patch::CheckVersion});
    const int64_t code = reply["returncode"].toInt();
    if (code == appUpdateNeeded) return AskForUpdate();
    if (code != 1)
        return Tell("Error", StringMng::Format("{0} (errorCode={1})", text("ErrorConnect"), code), "Ok", false,
                    NativeManager::Quit);
    // Both requests run at the same time; the sign-in does not wait for the service step, which
    // offers its own retry after an error.
    RequestServiceStep();
    SignIn();
}

void Patch::RequestServiceStep()
{
    ControlService::instance()->RequestServiceStep(
        {this, [this](ReturnCode result, const Json& reply) {
             if (result == ReturnCode::OK)
                 GameData::Inst()->dwServiceStep = static_cast<int32_t>(reply["servicestep"].toInt());
             else
                 Tell("Notice", text("ErrorReConnect"), "Ok", false, {this, &Patch::RequestServiceStep});
         }});
}

void Patch::CheckBanner()
{
    if (SupportService::Inst()->IsValid())
        NGUIManager::instance()->GetUI<InterWebBanner>(NGType::WebBanner, true)->Setup({this, &Patch::SignIn});
    else
        SignIn();
}

void Patch::SignIn() { ControlService::instance()->RequestLogin({this, &Patch::OnSignIn}); }

void Patch::OnSignIn(ReturnCode result, const Json& reply)
{
    if (result != ReturnCode::OK) return Tell("Notice", text("ErrorReConnect"), "Ok", false, {this, &Patch::SignIn});
    const int64_t code = reply["returncode"].toInt();
    // This code gets a detour: the account is renewed and the sign-in is sent again, or the
    // sign-in screen opens if the renewal fails.
    if (code == ErrorCode::ERROR_VERSION_NOTEXIST_PLAYER)
        return SocialManager::instance()->Renew({this, [this](bool success) {
                                                     if (success) return SignIn();
                                                     Scenes::load("Login");
                                                 }});
    if (code != 1) // forget the saved account, which would always be refused
        return Tell("Notice", text(ControlService::RefusalText(code)), "Ok", false,
                    [] { SocialManager::instance()->Logout([] { Scenes::load("Login"); }); });

    const auto game = GameData::Inst();
    game->mainAccount = static_cast<int32_t>(reply["accountid"].toInt());
    game->szOTP = reply["otp"].toText();
    // An update with new tables ends the session, but it may have come before the sign-in, while the player was still at the
    // sign-in screen.
    RestartAfterUpdateOr({this, &Patch::EnterLobby});
}

void Patch::EnterLobby()
{
    goLoading->setActive(false);
    NGUIManager::instance()->NGUIInstant(NGType::Lobby);
    readAhead(AssetStore::library()); // not earlier, as it would slow down the start
    // The lobby does not wait for the time, and a failed request leaves the stored time as it is.
    // The listener captures nothing of this scene, so the reply may arrive after the scene is
    // gone.
    ControlService::instance()->RequestServerTime([](ReturnCode answer, const Json& time) {
        if (answer == ReturnCode::OK)
            GameData::Inst()->SetServerTime({.nDate = static_cast<int32_t>(time["date"].toInt()),
                                             .nTime = static_cast<int32_t>(time["time"].toInt())});
    });
}
