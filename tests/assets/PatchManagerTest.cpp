/*
 * Runs the patcher against a simulated host and checks which states it reports, which files it
 * requests and what it leaves on disk. The fixture packs content for the host; publish() raises
 * its version, start() imitates a new start of the app by replacing the patcher while the data
 * stays, and run() lets the same patcher try again. Failures come from altered host files, broken
 * transfers, a file size limit and child processes that end before a renaming or deletion. After
 * such failures, a later run must complete the update.
 */
#include "assets/PatchManager.h"

#include "../engine/TemporaryFolder.h"
#include "assets/AssetBundleCommon.h"
#include "assets/AssetBundleOptions.h"
#include "assets/Bundle.h"
#include "assets/ContentPack.h"
#include "engine/App.h"
#include "engine/Files.h"
#include "engine/Frame.h"
#include "engine/GameObject.h"
#include "engine/Tar.h"
#include "tables/SqliteDatabase.h"

#include <csignal>
#include <fcntl.h>
#include <fstream>
#include <gtest/gtest.h>
#include <set>
#include <sys/resource.h>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>

using Path = std::filesystem::path;
using State = PatchManager::State;

// ---- Simulated kills before each renaming and deletion of a file. Other steps need no test, as the patcher writes only unused
// files.

namespace
{
std::atomic<int> stepsToLive = -1; // until the process ends; -1: never

void stepFrame()
{
    // With 2, two steps pass and the third ends the process before it is carried out. _exit() runs
    // no destructors and flushes no buffers, much like a kill.
    if (stepsToLive >= 0 && stepsToLive-- == 0) _exit(9);
}
} // namespace

// Takes the place of the C library's function in this program, so that renamings by other
// libraries can be counted too. It must go through renameat(), since a call of rename() would lead
// back here.
extern "C" int rename(const char* from, const char* to) noexcept
{
    stepFrame();
    return renameat(AT_FDCWD, from, AT_FDCWD, to);
}

extern "C" int remove(const char* path) noexcept
{
    stepFrame();
    return unlinkat(AT_FDCWD, path, 0) == 0 ? 0 : unlinkat(AT_FDCWD, path, AT_REMOVEDIR);
}

namespace
{
/// Patch host that serves a folder.
struct ServedFolder : HttpTransport
{
    Path folder;
    std::string requests;  // since the last call of requests()
    std::string broken;    // the transfer of files whose path contains this text is interrupted
    bool isNarrow = false; // allows one connection at a time, and sends archives in several frames
    // The archive being sent over the narrow connection; while it is set, requests for other
    // existing files get 503.
    std::unique_ptr<HttpExchange> only;
    // Runs in a thread of its own and delays the interruption until it returns.
    std::function<void()> beforeBreak;

    void send(std::unique_ptr<HttpExchange> exchange) override
    {
        const std::string path = exchange->request().url.substr(std::string("http://patch/").size());
        requests += path + "\n";
        if (!exists(folder / path)) return exchange->answer(404);
        const std::string body = readFile(folder / path);
        if (only) return exchange->answer(503);
        if (isNarrow && path.ends_with(".tar")) {
            only = std::move(exchange);
            // The full length is announced, but a quarter of the archive is held back, so that the
            // patcher has time to ask for the next one meanwhile.
            only->begin(200, {{"Content-Length", std::to_string(body.size())}});
            only->receive(std::string_view(body).substr(0, body.size() * 3 / 4));
            return finishLater(body.substr(body.size() * 3 / 4), 3);
        }
        exchange->begin(200, {{"Content-Length", std::to_string(body.size())}});
        // An empty text is found in every path, so it has to be excluded.
        const bool breaks = !broken.empty() && path.find(broken) != path.npos;
        exchange->receive(std::string_view(body).substr(0, breaks ? body.size() / 2 : body.size()));
        if (!breaks) return exchange->complete();
        // The broken transfer is never completed: the exchange is destroyed on return, or by the
        // thread once the wait is over.
        if (beforeBreak) breaking = std::jthread([wait = beforeBreak, line = std::move(exchange)] { wait(); });
    }
    std::jthread breaking;

private:
    void finishLater(const std::string& rest, int frames)
    {
        // The count of 3 falls to 0 over three calls, and the fourth sends the rest.
        Frame::post([this, rest, frames] {
            if (frames > 0) return finishLater(rest, frames - 1);
            only->receive(rest);
            // Frees the connection before complete(), which may cause the next request at once.
            std::exchange(only, nullptr)->complete();
        });
    }
};

class PatchManagerTest : public testing::Test
{
protected:
    const TemporaryFolder folder;
    const Path content = folder.path / "content", served = folder.path / "served";
    std::shared_ptr<ServedFolder> host = std::make_shared<ServedFolder>();
    Ref<PatchManager> patcher;
    std::string states; // reported states without repetitions
    int32_t errorCode = 0;
    float lastProgress = 0;
    double size = 0; // of the download that the player confirms, in MiB

    PatchManagerTest()
    {
        App::setDataPath(folder.path / "data");
        // The mode outlives a test, and one of them sets Streaming.
        AssetBundleOptions::setMode(aMode::Normal);
        host->folder = served;
        Http::setTransport(host);
        write("UI/Window.json", R"({"picture": "UI/Icons.bytes"})");
        write("UI/Icons.bytes", std::string(200'000, 'p'));
        write("scenes/Login.json", "{}");
        packContent(content, served, 1);
    }
    // Ends the patcher while its folder still exists; the members are destroyed after this body.
    ~PatchManagerTest() override { quit(); }

    void write(const Path& path, const std::string& text) const
    {
        create_directories((content / path).parent_path());
        std::ofstream(content / path) << text;
    }
    /// Changes the content, and packs it.
    void publish(const Path& path, const std::string& text) const
    {
        write(path, text);
        // Without a given version, the output folder supplies the last one, so each change adds
        // one: the first publish() makes version 2.
        packContent(content, served);
    }
    /// Changes the catalogue on the patch host.
    void alterCatalogue(const std::string& statement) const
    {
        const Path catalogue = served / "altered.db";
        AssetBundleCommon::FileDecompress(served / "AssetDataBase.1.db.gz", catalogue);
        SqliteDatabase db;
        db.Open(catalogue);
        db.ExecuteNonQuery(statement);
        db.Close();
        AssetBundleCommon::FileCompress(catalogue, served / "AssetDataBase.1.db.gz");
    }

    void quit()
    {
        if (patcher) patcher->object()->destroy();
        Frame::run();
    }
    void restart()
    {
        quit();
        patcher = GameObject::create("patcher")->add<PatchManager>();
        patcher->Setup("http://patch/", {[this](State state, int32_t code, float, float totalProgress) {
                           const std::string name(enumName(state));
                           // Drops a state only if it repeats the last one, so a second round of
                           // CheckDownSize and Download stays visible.
                           if (!states.ends_with(name)) states += (states.empty() ? "" : " ") + name;
                           if (state == State::CheckDownSize) {
                               size = patcher->GetDownLoadFileSize();
                               patcher->DownLoadSizeCheckOK();
                           }
                           errorCode = code;
                           lastProgress = totalProgress;
                       }},
                       false);
    }
    /// Runs the patcher until it ends or 10,000 frames have passed. Returns the reported states, followed by " for ever" if it
    /// has not ended.
    std::string run()
    {
        states.clear();
        patcher->Starting();
        for (int i = 0; i < 10'000; ++i) {
            Frame::run();
            for (const char* end : {"Completed", "Failed", "Upgrade"})
                if (states.ends_with(end)) return states;
            // Gives other threads time, so 10,000 frames last at least ten seconds.
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        return states + " for ever";
    }
    std::string start()
    {
        restart();
        return run();
    }
    // Also clears the list, so some tests call it just to forget earlier requests.
    std::string requests() const { return std::exchange(host->requests, ""); }

    /// Returns error messages about missing and damaged bundles.
    static std::string wrongBundles()
    {
        std::string wrong;
        for (const aFile& file : catalogue()) {
            try {
                const Bundle bundle(AssetStore::library() + AssetStore::bundleName(file.UUID));
                // Opening checks only the description of the bundle; damage in the data shows when
                // each file is read.
                for (const std::string& path : bundle.paths()) bundle.find(path);
            } catch (const std::exception& error) {
                wrong += error.what() + std::string("\n");
            }
        }
        return wrong;
    }
    /// Returns error messages about missing and damaged bundles, and the paths of unexpected files. Throws if the manifest is
    /// damaged.
    static std::string wrongFiles()
    {
        std::string wrong = wrongBundles();
        std::set<Path> known{AssetStore::library() + "Android"};
        for (const aFile& file : catalogue()) known.insert(AssetStore::library() + AssetStore::bundleName(file.UUID));
        for (const auto& entry : std::filesystem::recursive_directory_iterator(AssetStore::library()))
            if (entry.is_regular_file() && !known.contains(entry.path())) wrong += entry.path().string() + "\n";
        // Both belong to an unfinished update, so a completed one must have removed them.
        for (const std::string& left : {AssetStore::temporary(), AssetStore::databases() + "PatchState.db"})
            if (std::filesystem::exists(left)) wrong += left + "\n";
        Bundle::readManifest(AssetStore::library() + "Android");
        return wrong;
    }
    static std::vector<aFile> catalogue(const std::string& where = "1")
    {
        SqliteDatabase db;
        db.Open(AssetStore::database());
        return db.ExecuteQueryList<aFile>("SELECT * FROM aSource WHERE " + where);
    }
    static std::string bundleOf(const std::string& path)
    {
        return AssetStore::bundleName(catalogue("FileName = '" + path + "'").at(0).UUID);
    }
    /// Returns the contents of the asset `path` from its installed bundle.
    static std::string asset(const std::string& path)
    {
        const Bundle bundle(AssetStore::library() + bundleOf(path));
        return std::string(bundle.find(path).value_or("none in the bundle"));
    }
};
} // namespace

TEST_F(PatchManagerTest, DownloadsEverythingThenOnlyChanges)
{
    EXPECT_EQ(start(), "Checkup CheckDownSize Download Extract Completed");
    EXPECT_EQ(requests(), "AssetDataBase.1.db.gz\nPack/Android/1.1.tar\nLibrary/Android/Android\n");
    // 200,000 bytes and a little more are about 0.19 MiB, reported as 0.2.
    EXPECT_EQ(size, 0.2);
    EXPECT_EQ(lastProgress, 1);
    EXPECT_TRUE(PatchManager::activeState());
    EXPECT_EQ(wrongFiles(), "");
    EXPECT_EQ(asset("ui/window.json"), R"({"picture": "UI/Icons.bytes"})");

    EXPECT_EQ(start(), "Checkup Completed");
    EXPECT_EQ(requests(), "AssetDataBase.1.db.gz\n");

    publish("UI/Window.json", "{}");
    publish("new.txt", "text");
    // Not packed by itself: the removal becomes part of version 4 together with new2.txt, so there
    // are three patches for four changes.
    std::filesystem::remove(content / "scenes/Login.json");
    publish("new2.txt", "text");
    EXPECT_EQ(start(), "Checkup CheckDownSize Download Extract Completed");
    EXPECT_EQ(requests(), "AssetDataBase.1.db.gz\nPatch/Android/2.1.tar\nPatch/Android/3.1.tar\nPatch/Android/4.1.tar\n"
                          "Library/Android/Android\n");
    EXPECT_EQ(wrongFiles(), "");
    EXPECT_EQ(asset("ui/window.json"), "{}");
    EXPECT_EQ(asset("new.txt"), "text");
    EXPECT_TRUE(catalogue("FileName = 'scenes/login.json'").empty());

    // Versions that are too old for patches are replaced completely.
    publish("UI/Icons.bytes", std::string(300'000, 'q'));
    // Version 4 is installed, and patches now serve versions from 5 on. The manifest is not
    // requested, as new icons change no dependencies.
    alterCatalogue("UPDATE aVersion SET MiniVersion = 5");
    EXPECT_EQ(start(), "Checkup CheckDownSize Download Extract Completed");
    EXPECT_EQ(requests(), "AssetDataBase.1.db.gz\nPack/Android/5.1.tar\n");
    EXPECT_EQ(wrongFiles(), "");
}

TEST_F(PatchManagerTest, DetectsOtherContentWithTheSameVersion)
{
    publish("text.txt", "the third version");
    publish("text.txt", "the third version.");
    start();
    for (const int32_t first : {1, 1, 50}) {
        // Longer in each round, so the new pack always differs from the installed content, whether
        // its version is lower, equal or higher: 1 after 3, 1 after 1, then 50 after 1.
        const std::string text = asset("text.txt") + " Packed anew.";
        write("text.txt", text);
        remove_all(served);
        packContent(content, served, first);
        requests();
        EXPECT_TRUE(start().ends_with("Completed")) << states;
        EXPECT_EQ(asset("text.txt"), text);
        EXPECT_EQ(wrongFiles(), "");
        // With version 1, the bundles that still fit are kept and no package is loaded, while 50
        // is reached through a package.
        EXPECT_EQ(requests().find("Pack/") == std::string::npos, first == 1)
            << "installed bundles are downloaded again";
        EXPECT_EQ(start(), "Checkup Completed");
    }
}

TEST_F(PatchManagerTest, ResumesAnInterruptedUpdate)
{
    start();
    for (const char* text : {"one", "two", "three"}) publish("text.txt", text);
    const std::string state = AssetStore::databases() + "PatchState.db";
    // The state file shows that the patch to version 2 is applied. Without the wait, the transfer
    // of 3 could fail before that, and the requests expected below would vary.
    host->broken = "Patch/Android/3.1";
    host->beforeBreak = [&] {
        while (!std::filesystem::exists(state)) std::this_thread::yield();
    };
    EXPECT_EQ(start(), "Checkup CheckDownSize Download Failed");
    EXPECT_EQ(errorCode, PatchManager::ERROR_CODE_NETWROK);
    EXPECT_EQ(wrongBundles(), "") << "the previous version still works";
    const Path interrupted = folder.path / "interrupted";
    copy(folder.path / "data", interrupted, std::filesystem::copy_options::recursive);

    host->broken = "";
    requests();
    EXPECT_EQ(start(), "Checkup CheckDownSize Download Extract Completed");
    EXPECT_EQ(requests(), "AssetDataBase.1.db.gz\nPatch/Android/3.1.tar\nPatch/Android/4.1.tar\n");
    EXPECT_EQ(wrongFiles(), "");
    EXPECT_EQ(asset("text.txt"), "three");

    // A patch applied before the interruption does not count for a new installation.
    quit();
    remove_all(folder.path / "data");
    std::filesystem::rename(interrupted, folder.path / "data");
    // The state file of the first patch is still there, but with an unreadable catalogue there is
    // no installation to patch, so the whole package is needed.
    std::ofstream(AssetStore::database()) << "torn";
    EXPECT_EQ(start(), "Checkup CheckDownSize Download Extract Completed");
    EXPECT_EQ(requests(), "AssetDataBase.1.db.gz\nPack/Android/4.1.tar\n");
    EXPECT_EQ(wrongFiles(), "");
}

/// Simulates a tunnel that refuses parallel connections: the patch host refuses other requests while it sends an archive.
TEST_F(PatchManagerTest, WorksWithOneConnectionAtATime)
{
    start();
    for (const char* text : {"one", "two", "three"}) publish("text.txt", text);
    host->isNarrow = true;
    requests();
    EXPECT_EQ(start(), "Checkup CheckDownSize Download Extract Completed");
    // The patch to 3 is requested while the one to 2 is being sent, gets 503, and is requested
    // again. From then on one archive follows another, so 4 appears once.
    EXPECT_EQ(requests(), "AssetDataBase.1.db.gz\nPatch/Android/2.1.tar\nPatch/Android/3.1.tar\n"
                          "Patch/Android/3.1.tar\nPatch/Android/4.1.tar\n");
    EXPECT_EQ(wrongFiles(), "");
}

TEST_F(PatchManagerTest, DownloadsDamagedBundlesAgain)
{
    // Adds bundles, so that the two damaged ones stay a minority and are fetched singly.
    for (const char* more : {"a.txt", "b.txt", "c.txt"}) publish(more, more);
    start();
    const std::string icons = bundleOf("ui/icons.bytes"), window = bundleOf("ui/window.json");
    resize_file(Path(AssetStore::library() + icons), 1000);
    std::filesystem::remove(AssetStore::library() + window);
    std::filesystem::remove(AssetStore::library() + "Android");
    requests();
    EXPECT_EQ(start(), "Checkup CheckDownSize Download Extract Completed");
    std::string wanted = "AssetDataBase.1.db.gz\n";
    for (const std::string& bundle : std::set{icons, window}) wanted += "Library/Android/" + bundle + "\n";
    EXPECT_EQ(requests(), wanted + "Library/Android/Android\n");
    EXPECT_EQ(wrongFiles(), "");

    // With most bundles missing, packages need fewer requests.
    remove_all(Path(AssetStore::library()));
    EXPECT_EQ(start(), "Checkup CheckDownSize Download Extract Completed");
    EXPECT_EQ(requests(), "AssetDataBase.1.db.gz\nPack/Android/4.1.tar\nLibrary/Android/Android\n");
    EXPECT_EQ(wrongFiles(), "");

    // A bundle that is damaged in its archive.
    publish("text.txt", "a text");
    const Path archive = served / "Patch/Android/5.1.tar";
    std::string bytes = readFile(archive);
    // The new text has the same length, so the archive keeps its size and structure, and the
    // damage shows only in the contents of the bundle. A second round of states follows to replace
    // it.
    bytes.replace(bytes.find("a text"), 6, "a test");
    std::ofstream(archive) << bytes;
    EXPECT_EQ(start(), "Checkup CheckDownSize Download Extract CheckDownSize Download Extract Completed");
    EXPECT_EQ(wrongFiles(), "");
}

TEST_F(PatchManagerTest, ReportsFailuresAndCanRetry)
{
    const std::string bundle = "Pack/Android/1.1.tar";
    auto archiveWith = [&](const std::string& name) {
        // Captures copies, because the parameters are gone when the case runs. The same holds for
        // altered().
        return [=, this] {
            TarWriter tar(served / bundle);
            tar.add(name, "evil");
            tar.close();
            // Without the matching size, the archive would already fail with -3, and its names
            // would not be looked at.
            alterCatalogue("UPDATE aPackage SET Size = " + std::to_string(file_size(served / bundle)));
        };
    };
    auto altered = [&](const std::string& statement) { return [=, this] { alterCatalogue(statement); }; };
    auto rubbish = [&] {
        const std::string text(file_size(served / bundle), 'x');
        std::ofstream(served / bundle) << text;
    };
    const Path good = folder.path / "good";
    copy(served, good, std::filesystem::copy_options::recursive);
    struct Case
    {
        const char* what;
        std::function<void()> spoil;
        int32_t errorCode;
    };
    // By the codes expected here, -1 stands for a file the host does not have, -3 for an archive
    // of another size than in the catalogue, and -4 for contents that are refused.
    const Case cases[] = {
        {"no catalogue", [&] { std::filesystem::remove(served / "AssetDataBase.1.db.gz"); }, -1},
        {"no gzip", [&] { std::ofstream(served / "AssetDataBase.1.db.gz") << "rubbish"; }, -4},
        {"another platform", altered("UPDATE aVersion SET Platform = 2"), -4},
        {"no version of the app", altered("UPDATE aVersion SET AppVersion = '1.x'"), -4},
        {"a manifest elsewhere", altered("UPDATE aVersion SET Name = '../../../evil'"), -4},
        {"a bundle elsewhere", altered("UPDATE aSource SET UUID = '../../../evil'"), -4},
        {"an archive elsewhere", altered("UPDATE aPackage SET FileName = '../../../evil'"), -4},
        {"no archive", [&] { std::filesystem::remove(served / bundle); }, -1},
        {"an archive of another size", altered("UPDATE aPackage SET Size = Size + 1"), -3},
        {"no tar", rubbish, -4},
        {"a file elsewhere", archiveWith("../../../evil"), -4},
        {"a short name", archiveWith("a"), -4},
        {"another manifest", altered("UPDATE aVersion SET Crc32 = Crc32 + 1"), -4},
    };
    for (const Case& each : cases) {
        SCOPED_TRACE(each.what);
        quit();
        remove_all(folder.path / "data");
        each.spoil();
        EXPECT_TRUE(start().ends_with("Failed")) << states;
        EXPECT_EQ(errorCode, each.errorCode);
        EXPECT_FALSE(PatchManager::activeState());
        EXPECT_FALSE(exists(folder.path / "evil") || exists(folder.path / "data/evil"));

        remove_all(served);
        copy(good, served, std::filesystem::copy_options::recursive);
        // Uses run() instead of start(), as the same patcher must recover once the host is
        // restored.
        EXPECT_TRUE(run().ends_with("Completed")) << states;
        EXPECT_EQ(wrongFiles(), "");
    }
}

TEST_F(PatchManagerTest, AsksForANewerApp)
{
    for (const auto& [version, isNewer] : std::initializer_list<std::pair<const char*, bool>>{
             {"1.0.52", false}, {"1.0.53", true}, {"1.0", false}, {"1.1", true}, {"1.0.52.1", true}, {"0.9.99", false}})
    {
        alterCatalogue(std::string("UPDATE aVersion SET AppVersion = '") + version + "'");
        EXPECT_EQ(start().ends_with("Upgrade"), isNewer) << version;
    }
}

TEST_F(PatchManagerTest, SurvivesAKillAtEachStep)
{
    start();
    quit();
    const Path data = folder.path / "data", old = folder.path / "old";
    // The installed version 1 is set aside, so that each round of the second pass can start from
    // it.
    std::filesystem::rename(data, old);
    publish("UI/Window.json", "{}");
    publish("UI/Icons.bytes", "small");

    for (const bool isFirstStart : {true, false}) {
        int steps = 0;
        // Each round lets one more step pass, until the child completes with status 0.
        for (int status = 1; status != 0; ++steps) {
            remove_all(data);
            if (!isFirstStart) copy(old, data, std::filesystem::copy_options::recursive);
            // No patcher runs at this point, as fork() copies only the calling thread.
            const pid_t child = fork();
            if (child == 0) {
                stepsToLive = steps;
                // _exit() keeps the child from running the destructors of the fixture, which would
                // delete the folder that the parent still uses.
                _exit(start().ends_with("Completed") ? 0 : 1);
            }
            waitpid(child, &status, 0);
            // The child ends with 0, or with 9 from stepFrame(); 1 means that the update failed by
            // itself.
            ASSERT_TRUE(WIFEXITED(status) && WEXITSTATUS(status) != 1);
            // Whichever catalogue is in place after the kill, its bundles must be complete. Before
            // a first start there is no previous version to keep.
            if (!isFirstStart) {
                EXPECT_EQ(wrongBundles(), "") << steps << ": the previous version is damaged";
            }
            EXPECT_TRUE(start().ends_with("Completed")) << steps << ": " << states;
            EXPECT_EQ(wrongFiles(), "") << steps;
            EXPECT_EQ(asset("ui/icons.bytes"), "small") << steps;
            quit();
        }
        // If renamings and deletions were not caught, the first child would complete and steps
        // would be 1.
        EXPECT_GT(steps, 10);
    }
}

TEST_F(PatchManagerTest, FullDiskKeepsThePreviousVersion)
{
    start();
    publish("UI/Icons.bytes", std::string(200'000, 'q'));
    // Otherwise the signal for exceeding the size limit would end the process; ignored, it lets
    // the write fail with an error.
    std::signal(SIGXFSZ, SIG_IGN);
    rlimit before{};
    getrlimit(RLIMIT_FSIZE, &before);
    for (const rlim_t room : {0, 100'000}) { // too small for the catalogue, then for the archive
        // Only the soft limit is lowered, so it can be raised again without privileges.
        const rlimit full{room, before.rlim_max};
        setrlimit(RLIMIT_FSIZE, &full);
        const std::string result = start();
        setrlimit(RLIMIT_FSIZE, &before);
        EXPECT_TRUE(result.ends_with("Failed")) << result;
        EXPECT_EQ(errorCode, PatchManager::ERROR_CODE_FILE_WRITE);
        EXPECT_EQ(wrongBundles(), "");
        EXPECT_EQ(asset("ui/icons.bytes")[0], 'p');
    }
    // Writing fails while archives are applied.
    std::string bundle;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(served / "Library/Android"))
        if (entry.is_regular_file() && entry.file_size() > 200'000) bundle = entry.path().parent_path().filename();
    const Path inTheWay = AssetStore::library() + bundle;
    // A file with the name of the bundle's folder makes it impossible to create the folder and to
    // write the bundle.
    std::ofstream(inTheWay) << "no folder";
    EXPECT_TRUE(run().ends_with("Failed")) << states;
    EXPECT_EQ(errorCode, PatchManager::ERROR_CODE_FILE_WRITE);
    EXPECT_EQ(wrongBundles(), "");

    std::filesystem::remove(inTheWay);
    EXPECT_TRUE(run().ends_with("Completed")) << states;
    EXPECT_EQ(wrongFiles(), "");
    EXPECT_EQ(asset("ui/icons.bytes")[0], 'q');
}

TEST_F(PatchManagerTest, StreamingDownloadsOnlyTheCatalogue)
{
    AssetBundleOptions::setMode(aMode::Streaming);
    EXPECT_EQ(start(), "Checkup CheckDownSize Download Extract Completed");
    EXPECT_EQ(requests(), "AssetDataBase.1.db.gz\nLibrary/Android/Android\n");

    // Of three streamed bundles, one is missing and one is outdated.
    SqliteDatabase db;
    db.Open(AssetStore::database());
    // Several files can share a bundle, so grouping gives one row for each bundle. All count as
    // streamed, but just two are put on disk below.
    db.ExecuteNonQuery("INSERT INTO aCache SELECT UUID, Version, Size, Crc32 FROM aSource GROUP BY UUID");
    db.Close();
    for (const char* path : {"ui/icons.bytes", "ui/window.json"}) {
        const std::string bundle = bundleOf(path);
        create_directories(Path(AssetStore::library() + bundle).parent_path());
        copy_file(served / "Library/Android" / bundle, AssetStore::library() + bundle);
    }
    // A bundle name is a folder part of three characters followed by the UUID, which is what
    // aCache holds.
    const std::string icons = bundleOf("ui/icons.bytes").substr(3);
    publish("UI/Window.json", "{}");
    EXPECT_TRUE(start().ends_with("Completed"));
    db.Open(AssetStore::database());
    const auto known = db.ExecuteQueryList<aFile>("SELECT * FROM aCache");
    db.Close();
    // The rows of the missing login bundle and the outdated window bundle are gone, while the one
    // of the icons is carried over into the new catalogue.
    ASSERT_EQ(known.size(), 1u);
    EXPECT_EQ(known[0].UUID, icons);

    // Without streaming, all other bundles are downloaded.
    AssetBundleOptions::setMode(aMode::Normal);
    EXPECT_TRUE(start().ends_with("Completed"));
    EXPECT_EQ(wrongFiles(), "");
}
