/*
 * Installs a set of bundles, spoils some of them and expects the checker to count them and
 * download them again. The check lambda drives one whole pass frame by frame and leaves the last
 * report in a shared struct, which the expectations then read. Each pass starts from the files
 * that the pass before left behind, so the order of the steps matters.
 */
#include "assets/ResourceChecker.h"

#include "assets/AssetBundleOptions.h"
#include "core/CoroutineAgent.h"
#include "engine/Frame.h"
#include "PackedContent.h"

using ResourceCheckerTest = PackedContent;

TEST_F(ResourceCheckerTest, DownloadsDamagedBundlesAgain)
{
    for (int i = 0; i < 25; ++i) write("Lists/" + std::to_string(i) + ".txt", "list " + std::to_string(i));
    install(true);
    std::vector<std::filesystem::path> bundles;
    for (const auto& file : std::filesystem::recursive_directory_iterator(AssetStore::library()))
        if (file.is_regular_file() && file.path().filename() != "Android") bundles.push_back(file);
    // Directory iteration has no fixed order; sorting makes the indices 3 and 7 below mean the
    // same files in each run.
    std::ranges::sort(bundles);

    struct
    {
        float progress;
        int32_t damaged, failed;
        size_t files;
    } last;
    auto check = [&] {
        last = {};
        CoroutineAgent::StartCoroutine(
            ResourceChecker::CheckAndRecovery(AssetStore::library(), AssetStore::database(), "http://patch",
                                              [&](float progress, const aCache&, int32_t damaged, int32_t failed) {
                                                  last = {progress, damaged, failed, last.files + 1};
                                              }));
        int frames = 0;
        for (; last.progress < 1 && frames < 100; ++frames) Frame::run();
        EXPECT_EQ(last.files, bundles.size());
        return frames;
    };
    // The first eleven are checked inside StartCoroutine, before any frame: 11 files need 0
    // frames, 12 need 1.
    EXPECT_EQ(check(), static_cast<int>(bundles.size() - 1) / 11); // eleven per frame
    EXPECT_EQ(last.damaged, 0);

    std::ofstream(bundles[3]) << "damaged";
    remove(bundles[7]);
    int32_t found = 0;
    // Check only counts. The pass after it still finds both files damaged and replaces them.
    ResourceChecker::Check(AssetStore::library(), AssetStore::database(),
                           [&](float, const aCache&, int32_t damaged) { found = damaged; });
    EXPECT_EQ(found, 2);
    check();
    EXPECT_EQ(last.damaged, 2);
    EXPECT_EQ(last.failed, 0);
    check();
    EXPECT_EQ(last.damaged, 0);

    remove(bundles[7]);
    // The host now serves altered files, so the downloaded replacement is refused and counts as
    // failed too.
    host->change = [](std::string& file) { file += "more"; };
    check();
    EXPECT_EQ(last.damaged, 1);
    EXPECT_EQ(last.failed, 1);

    bundles.clear(); // without any streamed bundle
    AssetBundleOptions::setMode(aMode::Streaming);
    SqliteDatabase db;
    db.Open(AssetStore::database());
    // With no rows there is nothing to check, yet progress 1 must be reported before
    // StartCoroutine returns, as no frame runs here.
    db.ExecuteNonQuery("CREATE TABLE aCache (UUID TEXT PRIMARY KEY, Version, Size, Crc32)");
    bool done = false;
    CoroutineAgent::StartCoroutine(ResourceChecker::CheckAndRecovery(
        AssetStore::library(), AssetStore::database(), "http://patch",
        [&](float progress, const aCache&, int32_t, int32_t) { done = progress == 1; }));
    EXPECT_TRUE(done);
}
