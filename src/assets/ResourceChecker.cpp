/*
 * Compares the bundles on the device with the sizes and checksums in the catalogue. Both entry
 * points take their rows from readCatalogue() and judge files with isIntact(). Check() counts and
 * logs damage, whereas CheckAndRecovery() downloads a damaged bundle, makes the ResourceManager
 * forget it and tests it again. The latter is a coroutine that gives up control during downloads
 * and after every eleventh file.
 */
#include "assets/ResourceChecker.h"

#include "assets/AssetBundleCommon.h"
#include "assets/AssetBundleOptions.h"
#include "assets/ResourceManager.h"
#include "engine/Guard.h"
#include "engine/Http.h"
#include "engine/Log.h"
#include "tables/SqliteDatabase.h"

namespace
{
constexpr int filesPerFrame = 11;

// GROUP BY leaves one row per UUID, so a bundle that holds several assets is checked once. In
// streaming mode the list starts from aCache, the record of finished downloads, so bundles not yet
// fetched do not count as missing.
std::vector<aCache> readCatalogue(const std::string& path)
{
    SqliteDatabase db;
    db.OpenFromHost(path);
    if (AssetBundleOptions::Mode() == aMode::Streaming)
        return db.ExecuteQueryList<aCache>("SELECT 1 AS Result, aSource.* FROM aCache"
                                           " LEFT JOIN aSource ON aSource.UUID = aCache.UUID GROUP BY aCache.UUID");
    return db.ExecuteQueryList<aCache>("SELECT 1 AS Result, * FROM aSource GROUP BY aSource.UUID");
}

/// Whether a file has the size and the checksum of its catalogue row. Always true for a row without a UUID.
bool isIntact(const std::filesystem::path& file, const aCache& row)
{
    if (row.UUID.empty()) return true;
    uint32_t crc = 0;
    uint64_t size = 0;
    try {
        size = AssetBundleCommon::FileChecksums(file, crc);
    } catch (const std::exception&) {
        // The size is still 0 here, because the assignment did not happen. A file that cannot be
        // read therefore fails the comparison with a row whose size is not 0.
        crc = 0;
    }
    return size == static_cast<uint64_t>(row.Size) && crc == static_cast<uint32_t>(row.Crc32);
}
} // namespace

Task ResourceChecker::CheckAndRecovery(std::string libraryPath, std::string databasePath, std::string url,
                                       RecoveryListener listener)
{
    if (url.ends_with('/')) url.pop_back();
    const auto files = readCatalogue(databasePath);
    if (files.empty()) listener(1, {}, 0, 0);
    int32_t recovered = 0, failed = 0;
    for (size_t i = 0; i < files.size(); ++i) {
        const aCache& row = files[i];
        const std::string name = AssetStore::bundleName(row.UUID);
        if (!isIntact(libraryPath + name, row)) {
            ++recovered;
            HttpCall call = Http::send(
                {.url = url + "/Library/" + enumName(aPlatform::Android) + "/" + name, .file = libraryPath + name});
            co_await call;
            // Without this, a bundle opened before the download could still serve the old
            // contents.
            if (const auto resources = ResourceManager::Get()) resources->Forget(row.UUID);
            if (!call.reply().ok() || !isIntact(libraryPath + name, row)) {
                ++failed;
                Log::error("'" + row.FileName + "' file recovery failed!");
            }
        }
        const float progress = static_cast<float>(i + 1) / static_cast<float>(files.size());
        Guard("a listener of the resource check", [&] { listener(progress, row, recovered, failed); });
        if ((i + 1) % filesPerFrame == 0) co_await NextFrame();
    }
}

void ResourceChecker::Check(const std::string& libraryPath, const std::string& databasePath,
                            const CheckListener& listener)
{
    const auto files = readCatalogue(databasePath);
    int32_t damaged = 0;
    for (size_t i = 0; i < files.size(); ++i) {
        const aCache& row = files[i];
        listener(static_cast<float>(i) / static_cast<float>(files.size()), row, damaged);
        if (isIntact(libraryPath + AssetStore::bundleName(row.UUID), row)) continue;
        ++damaged;
        Log::error("'" + row.FileName + "(" + row.UUID + ")' file check error!");
    }
}
