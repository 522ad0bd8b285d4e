/*
 * Brings the bundles and the asset catalogue on the device up to date, as a state machine that
 * updated() drives. The new catalogue is downloaded and compared with the local one, and the
 * difference becomes a queue of archives, single bundles and a manifest. Finished downloads pass
 * through mExtractQueue to one extraction thread, which checks and installs them and reports back
 * through atomic counters and an error code. Once nothing is missing, Install() puts the new
 * catalogue in place. Starting() must follow Setup(), which supplies the address and the listener.
 */
#include "assets/PatchManager.h"

#include "assets/AssetBundleCommon.h"
#include "assets/AssetBundleOptions.h"
#include "assets/CurrentBundleVersion.h"
#include "core/StringMng.h"
#include "core/Timer.h"
#include "engine/ContentLimits.h"
#include "engine/Files.h"
#include "engine/Log.h"
#include "engine/Tar.h"
#include "tables/SqliteDatabase.h"

#include <charconv>
#include <cmath>
#include <ranges>
#include <strings.h>

namespace
{
// Selects the catalogue file to download, the `aVersion` row in it, and the folder of the archives
// and bundles on the server.
constexpr aPlatform mMainPlatform = aPlatform::Android;
const std::string platformName(enumName(mMainPlatform));
constexpr int32_t none = -1; // version without a catalogue

// OptimationDataBase() fills this table with an INSERT that names no columns, so the order here
// must stay UUID, Version, Size, Crc32.
constexpr const char* createCache = "CREATE TABLE IF NOT EXISTS `main`.`aCache` ('UUID' TEXT PRIMARY KEY, "
                                    "'Version' INTEGER, 'Size' INTEGER, 'Crc32' INTEGER)";

// In a separate folder, because SQLite would take a downloaded file of a suitable name for the database's journal.
std::string packedCatalogue() { return AssetStore::temporary() + ".new/AssetDataBase.db.gz"; }
std::string newDatabase() { return AssetStore::temporary() + ".new/AssetDataBase.db"; }
// Holds JSON text despite its extension. It lies with the catalogue and not with the temporary
// files, because Stop() deletes those and the next run needs this state to continue.
std::string patchStateFile() { return AssetStore::databases() + "PatchState.db"; }

// In this mode ListDownloads() and QueueMissing() queue no archives or bundles, so an update
// brings only the catalogue and the manifest.
bool isStreaming() { return AssetBundleOptions::Mode() == aMode::Streaming; }

// Compares the length first and the checksum second; FileChecksums() returns the one and stores
// the other in `found`. The catalogue keeps checksums as signed numbers, hence the cast: a stored
// -1 matches 4294967295. A file that does not exist is not intact.
bool isIntact(const std::string& path, int64_t size, int32_t crc)
{
    uint32_t found = 0;
    return std::filesystem::exists(path) &&
           AssetBundleCommon::FileChecksums(path, found) == static_cast<uint64_t>(size) &&
           found == static_cast<uint32_t>(crc);
}

// A cheap test that does not read the contents, for loops over the whole catalogue.
bool hasSize(const std::string& path, int32_t size)
{
    // With an error code, file_size() does not throw for a missing file but returns the largest
    // uintmax_t, which no 32-bit size can equal.
    std::error_code missing;
    return file_size(std::filesystem::path(path), missing) == static_cast<uint32_t>(size);
}

// Renames instead of copying, so a bundle never appears half-written under its final name. This
// needs both folders on the same file system. An existing target is replaced.
void moveToLibrary(const std::string& file, const std::string& name)
{
    const std::filesystem::path target = AssetStore::library() + name;
    // The name may contain a folder, which a rename would not create.
    create_directories(target.parent_path());
    std::filesystem::rename(file, target);
}

// For the log only: app version "1.2" with catalogue version 34 gives "1.2.34".
std::string nameOf(const aVersion& version) { return version.AppVersion + "." + std::to_string(version.Version); }

/// Returns a size from the asset catalogue. Throws if the size is negative, which would reduce the total that the player
/// confirms.
int32_t checkedSize(int32_t size)
{
    if (size < 0) throw std::runtime_error("The asset catalogue has a negative size.");
    return size;
}

// Nothing to do counts as finished, so 0 of 0 gives 1. The cap is needed because archives may hold
// bundles that ListDownloads() did not count: 5 of 4 also gives 1.
float fraction(int32_t part, int32_t all)
{
    return all > 0 ? std::min(static_cast<float>(part) / static_cast<float>(all), 1.0f) : 1;
}
} // namespace

// ---- Control by the patch scene

void PatchManager::Setup(std::string url, Listener listener, bool logEnable)
{
    mLog = logEnable;
    // Addresses are built by appending "/" and a path, so a slash at the end would be doubled.
    if (url.ends_with('/')) url.pop_back();
    mUrl = std::move(url);
    mListener = std::move(listener);
}

// Begins a run from any state, also after a failure. Stop() comes first, because the old
// extraction thread must have ended before its queue and counters are used again.
void PatchManager::Starting()
{
    Stop();
    mErrorCode = 0;
    mOneByOne = false;
    mExtractThread = std::jthread([this](const std::stop_token& stop) { AssetDeompress(stop); });
    // Set directly, since SetState() would refuse to leave a final state such as State::Failed.
    m_Mode.Set(State::Checkup);
}

// Rounds after scaling by 100: 1234567 bytes are 1.1774 MiB, which becomes 117.74, then 118, then
// 1.18.
double PatchManager::GetDownLoadFileSize() const
{
    constexpr double mebibyte = 1024 * 1024;
    return std::nearbyint(static_cast<double>(mDownLoadSize) / mebibyte * 100) / 100;
}

// ---- Component hooks

void PatchManager::created()
{
    if (mLog) {
        Log::information("Asset Bundle Root : " + AssetStore::root());
        Log::information("Asset Bundle Library : " + AssetStore::library());
        Log::information("Asset Bundle DataBase : " + AssetStore::databases());
        Log::information("Asset Bundle Temp : " + AssetStore::temporary());
    }
    m_Mode.Init(State::Initialize);
}

void PatchManager::updated()
{
    // The extraction thread only stores its error code; the change of state happens here, on the
    // thread of the component. exchange() clears the code, so one error is handled once. The
    // message is empty because the thread has already logged it.
    if (const int32_t code = mExtractError.exchange(0)) Fail(static_cast<ErrorCode>(code), "");
    m_Mode.Proc();
}

void PatchManager::destroyed()
{
    SetState(State::Destroy);
    Stop();
}

/// Cancels the downloads and the extraction, and deletes the temporary files. Keeps the bundles that are already extracted.
void PatchManager::Stop()
{
    mRequest.cancel();
    mDownloads.clear();
    // Assigning an empty jthread requests a stop and waits for the old thread to end. Only then
    // can the error code be reset, the queue emptied and the files deleted without the thread
    // interfering.
    mExtractThread = {};
    mExtractError = 0;
    mDownLoadQueue.clear();
    mExtractQueue.clear();
    // With an error code, remove_all() does not throw, so a file that cannot be deleted is logged
    // and the shutdown goes on.
    std::error_code error;
    remove_all(std::filesystem::path(AssetStore::temporary()), error);
    if (error) Log::error("Downloads cannot be removed: " + error.message());
}

// Keeps final states: a late reply or a second error cannot replace the result that the run
// already has. After State::Completed, for example, a request for State::Failed is ignored.
void PatchManager::SetState(State state)
{
    const State now = m_Mode.Get();
    const bool isFinal =
        now == State::Completed || now == State::Upgrade || now == State::Failed || now == State::Destroy;
    if (!isFinal || state == State::Initialize) m_Mode.Set(state);
}

void PatchManager::Report(float progress, float totalProgress)
{
    Guard("the patch scene", [&] { mListener(m_Mode.Get(), mErrorCode, progress, totalProgress); });
}

// Ends the run with an error. Network and size errors are expected in normal use, so their
// messages are logged only if logging is enabled; others are logged in either case.
void PatchManager::Fail(ErrorCode code, const std::string& message)
{
    const bool isUsual = code == ERROR_CODE_NETWROK || code == ERROR_CODE_FILE_SIZE;
    if (!message.empty() && (mLog || !isUsual)) Log::error(message);
    // Set before the state changes, because Failed_Init() passes it to the listener through
    // Report().
    mErrorCode = code;
    SetState(State::Failed);
}

// `start` is a tick count in milliseconds, and `text` has a placeholder for seconds: 2500 ticks
// are logged as 2.50.
void PatchManager::LogTime(const char* text, uint32_t start) const
{
    if (mLog) Log::information(StringMng::Format(text, Timer::Since(start) / 1000.0));
}

/// Runs `step`. An exception ends the update in State::Failed.
template <class F> void PatchManager::Attempt(F step)
{
    try {
        step();
    } catch (const std::exception& error) {
        Fail(CodeOf(error), error.what());
    }
}

// Exceptions of std::filesystem derive from std::system_error, so failed file operations become
// ERROR_CODE_FILE_WRITE. All other exceptions count as damaged data.
PatchManager::ErrorCode PatchManager::CodeOf(const std::exception& error)
{
    return dynamic_cast<const std::system_error*>(&error) ? ERROR_CODE_FILE_WRITE : ERROR_CODE_DATA;
}

// ---- States

void PatchManager::Initialize_Init()
{
    ActiveState = false;
    Report(0, 0);
}

void PatchManager::Checkup_Init()
{
    Report(0, 0);
    mAddress = mUrl + StringMng::Format("/AssetDataBase.{0}.db.gz", +mMainPlatform);
    // The handle is kept so that Stop() can cancel the request. The run continues in
    // VersionDownloadListener().
    mRequest = Http::send({.url = mAddress,
                           .file = packedCatalogue(),
                           .timeLimit = 300, // seconds, because there is no progress bar
                           .sizeLimit = ContentLimits::longestCatalogue},
                          {this, &PatchManager::VersionDownloadListener});
}

void PatchManager::CheckDownSize_Init() { Report(0, 0); }

void PatchManager::CheckDownSize_Proc()
{
    if (mDownLoadSizeCheckOK) SetState(State::Download);
}

void PatchManager::Download_Init()
{
    Report(0, 0);
    DownloadNext();
}

// Called repeatedly while files are downloaded. Takes finished downloads from the front only, so
// files reach the extraction thread in the order of the queue, even if the second one ends
// earlier.
void PatchManager::Download_Proc()
{
    while (!mDownloads.empty() && !mDownloads.front().call.running())
        if (!Take(mDownloads.front())) return;
    if (mDownloads.empty() && mDownLoadQueue.empty()) return SetState(State::Extract);
    // Start the next download before the current one ends, to avoid a pause.
    const bool isSoonHere = mDownloads.size() == 1 && mDownloads.front().call.progress() > 0.5f;
    if (mDownloads.empty() || (isSoonHere && !mOneByOne)) DownloadNext();
    const float progress = mDownloads.front().call.progress();
    // Finished files plus the part of the current one: with 2 of 5 files done and the third at
    // 0.5, the total is 2.5 / 5 = 0.5.
    Report(progress, (static_cast<float>(mDownLoadIndex) + progress) / static_cast<float>(mDownloadCount));
}

// Waits until the extraction thread has installed every queued file, then checks the library
// against the whole catalogue. Bundles that the archives lacked, or that were damaged in them, are
// downloaded singly in another round.
void PatchManager::Extract_Proc()
{
    const float progress = fraction(mExtractFileIndex, mExtractFileCount);
    Report(progress, progress);
    // Once the counts are equal, the extraction queue is empty and the thread idle, so the counts
    // and lists can be changed here.
    if (mExtractIndex != mExtractCount) return;
    Attempt([&] {
        // Counts anew, so that the sum covers only this further round. It is compared with
        // mListedSize, the total of the first listing including archives applied by earlier runs.
        mDownLoadSize = 0;
        QueueMissing();
        if (mDownLoadSize > mListedSize) throw std::runtime_error("The archives do not match the catalogue.");
        StartOrFinish();
    });
}

void PatchManager::Completed_Init()
{
    Stop();
    // Set before the report, so that a listener that asks activeState() already gets true.
    ActiveState = true;
    Report(1, 1);
}

void PatchManager::Upgrade_Init()
{
    Stop();
    Report(1, 1);
}

void PatchManager::Failed_Init()
{
    Stop();
    Report(1, 1);
}

// ---- Comparing the catalogues

/// Whether the download succeeded. If not, ends the run with an error.
bool PatchManager::HasArrived(const HttpReply& reply)
{
    // The order matters if several flags are set: a local file error takes precedence over an
    // overlong reply, and a network error is what remains.
    const ErrorCode code = reply.isFileError ? ERROR_CODE_FILE_WRITE
                           : reply.isTooLong ? ERROR_CODE_DATA
                                             : ERROR_CODE_NETWROK;
    if (!reply.ok())
        Fail(code,
             StringMng::Format("you can't download this '{0}' file. \n error message : {1}", mAddress, reply.error));
    return reply.ok();
}

// Decides what the run has to do. Any exception on the way, such as from a damaged catalogue, ends
// it through Attempt().
void PatchManager::VersionDownloadListener(const HttpReply& reply)
{
    if (!HasArrived(reply)) return;
    Attempt([&] {
        AssetBundleCommon::FileDecompress(packedCatalogue(), newDatabase(), ContentLimits::longestCatalogue);
        Catalogue fresh = ReadCatalogue(newDatabase());
        // Checked before anything is listed, so that no bundles are downloaded for an app that
        // cannot use them.
        if (AppVersionChecker(fresh.version)) return SetState(State::Upgrade);

        const uint32_t start = Timer::TickCount();
        std::optional<Catalogue> current = ReadLocalCatalogue();
        // Packages need fewer requests than many single bundles.
        if (current && IsMostlyMissing(fresh, current->version.Version)) current.reset();
        if (mLog)
            Log::information("Version : " + (current ? nameOf(current->version) + " => " : "") + nameOf(fresh.version));
        // Compare the contents, because version numbers of different hosts are independent.
        mIsUpdate = !current || toJson(current->version) != toJson(fresh.version) ||
                    !std::ranges::equal(std::views::keys(current->bundles), std::views::keys(fresh.bundles));
        // Without a usable local catalogue, `none` makes ListDownloads() choose packages. The
        // value is taken before `fresh` is moved, and the comparison above also needs `fresh`
        // intact.
        const int32_t version = current ? current->version.Version : none;
        mCatalogue = std::move(fresh);
        ListDownloads(version);
        LogTime("Update Checking Time : {0:0.00}s", start);
        StartOrFinish();
    });
}

// Reads the version row of this platform and the bundles that belong to it. Used for both the new
// and the local catalogue, so OptimationDataBase() must keep the `aVersion` and `aSource` tables.
PatchManager::Catalogue PatchManager::ReadCatalogue(const std::string& database)
{
    SqliteDatabase db;
    db.OpenFromHost(database);
    const auto version =
        db.ExecuteQueryObject<aVersion>("SELECT * FROM `aVersion` WHERE `Platform` = {0}", +mMainPlatform);
    if (!version) throw std::runtime_error("The asset catalogue is for other platforms.");
    // The name becomes part of file paths and of a download address.
    AssetStore::checked(version->Name);

    Catalogue catalogue{.version = *version, .bundles = {}};
    // Several assets can share a bundle; GROUP BY leaves one row for each UUID. The limit is one
    // above the maximum, so that an excess is noticed without reading it all: with a maximum of
    // 10, an 11th row makes the check below throw.
    for (const aFile& file : db.ExecuteQueryList<aFile>(
             "SELECT * FROM `aSource` WHERE `VersionId` = {0} AND `State` <> {1} GROUP BY `UUID` LIMIT {2}",
             version->Id, +aFileState::Delete, ContentLimits::mostBundles + 1))
        catalogue.bundles[AssetStore::checked(file.UUID)] = file;
    if (catalogue.bundles.size() > ContentLimits::mostBundles)
        throw std::runtime_error("The asset catalogue is too long.");
    return catalogue;
}

/// Returns the catalogue on this device. None if it is missing or unreadable.
std::optional<PatchManager::Catalogue> PatchManager::ReadLocalCatalogue()
{
    // Opening is not attempted without a file, so a first start logs no error.
    if (!std::filesystem::exists(AssetStore::database())) return std::nullopt;
    try {
        return ReadCatalogue(AssetStore::database());
    } catch (const std::exception& error) {
        Log::error(std::string("The asset catalogue on this device cannot be read: ") + error.what());
        return std::nullopt;
    }
}

/// Whether more than half of the catalogue's bundles up to `version` are missing or incomplete. Always false in streaming mode.
bool PatchManager::IsMostlyMissing(const Catalogue& catalogue, int32_t version)
{
    if (isStreaming()) return false;
    int32_t here = 0, missing = 0;
    for (const auto& [uuid, bundle] : catalogue.bundles)
        if (bundle.Version <= version)
            ++(hasSize(AssetStore::library() + AssetStore::bundleName(uuid), bundle.Size) ? here : missing);
    return here < missing;
}

/// Whether the catalogue requires a newer app.
bool PatchManager::AppVersionChecker(const aVersion& version)
{
    std::string_view own = CurrentBundleVersion::version, wanted = version.AppVersion;
    // Equal texts need no parsing, so a version that is not numeric is accepted if the app has the
    // same one, ignoring case.
    if (own.size() == wanted.size() && strncasecmp(own.data(), wanted.data(), own.size()) == 0) return false;
    // Cuts the text up to the next dot off the front and returns it as a number. An exhausted text
    // gives 0, so "1.2" equals "1.2.0". A part with other characters, such as "2b", throws.
    auto takePart = [&](std::string_view& text) {
        const std::string_view part = text.substr(0, text.find('.'));
        int number = 0;
        if (std::from_chars(part.begin(), part.end(), number).ptr != part.end())
            throw std::runtime_error("'" + version.AppVersion + "' is not an app version.");
        text.remove_prefix(std::min(part.size() + 1, text.size()));
        return number;
    };
    while (!own.empty() || !wanted.empty()) {
        const int ownPart = takePart(own), wantedPart = takePart(wanted);
        // The first difference decides, by number and not by text: with own "1.9" and wanted
        // "1.10", 9 is less than 10 and the app is too old.
        if (ownPart != wantedPart) return wantedPart > ownPart;
    }
    return false;
}

// Fills the download queue and sets the totals for the progress. `current` is the version of the
// local catalogue, or `none`. Reads the archive tables from the new database, so it must run
// before OptimationDataBase() drops them.
void PatchManager::ListDownloads(int32_t current)
{
    mDownLoadSize = mListedSize = mDownloadCount = mDownLoadIndex = 0;
    mExtractCount = mExtractIndex = mExtractFileCount = mExtractFileIndex = 0;
    if (mIsUpdate && !isStreaming()) {
        const int16_t line = mCatalogue.version.Id;
        SqliteDatabase db;
        db.OpenFromHost(newDatabase());
        // Patches reach back only to MiniVersion. If that is 5, a device at version 7 gets the
        // patches above 7, while one at version 3 gets the packages.
        if (current != none && current >= mCatalogue.version.MiniVersion) {
            for (const auto& [uuid, bundle] : mCatalogue.bundles) mExtractFileCount += bundle.Version > current;
            QueueArchives(FileType::Patch,
                          db.ExecuteQueryList<aData>(
                              "SELECT * FROM `aPatch` WHERE `VersionId` = {0} and `Version` > {1} LIMIT {2}", line,
                              current, ContentLimits::mostArchives));
            QueueMissing(current); // patches assume that all earlier bundles exist
        } else {
            mExtractFileCount = static_cast<int32_t>(mCatalogue.bundles.size());
            QueueArchives(FileType::Package,
                          db.ExecuteQueryList<aData>("SELECT * FROM `aPackage` WHERE `VersionId` = {0} LIMIT {1}", line,
                                                     ContentLimits::mostArchives));
        }
    }
    // Applies if there are no archives, if all were applied by earlier runs, or if the catalogue
    // is unchanged. The queue then holds every bundle that is missing, whatever its version.
    if (mDownLoadQueue.empty()) QueueMissing();
    // QueueArchives() has already added the applied archives. For sizes 10, 20 and 30 with the
    // first one applied, this is 10 + 50 = 60.
    mListedSize += mDownLoadSize;
    // Comes last, since a queued manifest would make the test for an empty queue fail. Its size is
    // not part of mDownLoadSize.
    QueueManifast();
}

/// Queues archives for download. Skips those that the saved progress lists as applied.
void PatchManager::QueueArchives(FileType type, const std::vector<aData>& archives)
{
    const int32_t version = mCatalogue.version.Version;
    mApplied = {};
    if (std::filesystem::exists(patchStateFile()))
        Guard("the state of the last patch", [&] { fromJson(Json::parse(readFile(patchStateFile())), mApplied); });
    const auto count = static_cast<int32_t>(archives.size());
    // The saved progress counts archives of one list, so it is valid only for the same type and
    // version and within the length of that list. Otherwise all archives are applied from the
    // start.
    if (mApplied.type != type || mApplied.version != version || mApplied.index < 0 || mApplied.index > count)
        mApplied = {type, version, 0, 0};

    for (int32_t i = 0; i < count; ++i) {
        const aData& archive = archives[static_cast<size_t>(i)];
        const bool isApplied = i < mApplied.index;
        (isApplied ? mListedSize : mDownLoadSize) += checkedSize(archive.Size);
        if (!isApplied) mDownLoadQueue.push_back({type, AssetStore::checked(archive.FileName), archive.Size, 0});
    }
    // The counts include the applied archives, so progress resumes where it stopped: with 2 of 5
    // applied, it starts at 2 / 5.
    mDownloadCount = mExtractCount = count;
    mDownLoadIndex = mExtractIndex = mApplied.index;
    mExtractFileIndex = mApplied.fileIndex;
}

void PatchManager::QueueManifast()
{
    const aVersion& version = mCatalogue.version;
    // Install() therefore cannot rely on finding a manifest among the temporary files.
    if (isIntact(AssetStore::library() + version.Name, version.Size, version.Crc32)) return;
    mDownLoadQueue.push_back({FileType::Manifast, version.Name, version.Size, version.Crc32});
    ++mDownloadCount;
    ++mExtractCount;
    ++mExtractFileCount;
}

/// Queues the download of bundles up to `version` that are missing or incomplete on this device. Does nothing in streaming
/// mode.
void PatchManager::QueueMissing(int32_t version)
{
    if (isStreaming()) return;
    int32_t count = 0;
    for (const auto& [uuid, bundle] : mCatalogue.bundles) {
        const std::string file = AssetStore::library() + AssetStore::bundleName(uuid);
        // Compares the installed size, while the queue entry below carries PackedSize, the number
        // of bytes that Take() expects from the server.
        if (bundle.Version > version || hasSize(file, bundle.Size)) continue;
        mDownLoadQueue.push_back({FileType::Asset, uuid, bundle.PackedSize, bundle.Crc32});
        mDownLoadSize += checkedSize(bundle.PackedSize);
        ++count;
    }
    // Added and not assigned, because archives or an earlier round may already be counted.
    mDownloadCount += count;
    mExtractCount += count;
    mExtractFileCount += count;
}

// Common end of the first comparison and of each extraction. Both callers wrap it in Attempt(),
// because Install() throws if a file operation fails.
void PatchManager::StartOrFinish()
{
    if (!mDownLoadQueue.empty()) return SetState(State::CheckDownSize);
    Install();
    SetState(State::Completed);
}

// ---- Downloading

void PatchManager::DownloadNext()
{
    if (mDownLoadQueue.empty()) return;
    const bool isAlone = mDownloads.empty();
    // The running download now has a neighbour, so Take() will repeat it if it fails.
    if (!isAlone) mDownloads.front().isAlone = false;
    mDownloads.push_back({.entry = std::move(mDownLoadQueue.front()), .address = {}, .call = {}, .isAlone = isAlone});
    mDownLoadQueue.pop_front();
    Ask(mDownloads.back());
}

// Starts the request for an entry, or repeats it. The file is saved under entry.fileName, the UUID
// in the case of a bundle, and Apply() builds the same path again.
void PatchManager::Ask(Download& download) const
{
    const std::string& name = download.entry.fileName;
    const FileType type = download.entry.type;
    const char* folder = type == FileType::Patch ? "Patch" : type == FileType::Package ? "Pack" : "Library";
    download.address = mUrl + "/" + folder + "/" + platformName + "/" +
                       (type == FileType::Asset ? AssetStore::bundleName(name) : name);
    download.call = Http::send({.url = download.address, .file = AssetStore::temporary() + name});
    if (mLog || type == FileType::Package) Log::information("download : " + download.address);
}

/// Moves a finished download to the extraction queue. Returns false if the download did not succeed: the update has then
/// failed, unless the download is repeated or waits for other ones.
bool PatchManager::Take(Download& download)
{
    const HttpReply& reply = download.call.reply();
    if (!reply.ok() || reply.received != download.entry.size) {
        // Apply earlier downloads first, so that the next run continues from there.
        const auto isRunning = [](const Download& each) { return each.call.running(); };
        // Not equal while the extraction thread still works on files taken earlier.
        // Download_Proc() calls again with the same finished download until this is settled.
        if (mExtractIndex != mDownLoadIndex || std::ranges::any_of(mDownloads, isRunning)) return false;
        // A file that failed beside another download gets one more try alone, and mOneByOne keeps
        // new downloads from overlapping. If it fails alone, the code below ends the run.
        if (!download.isAlone) { // some proxies allow only one connection
            mOneByOne = download.isAlone = true;
            Ask(download);
            return false;
        }
    }
    // HasArrived() names this address in its message.
    mAddress = download.address;
    if (!HasArrived(reply)) return false;
    // The request itself succeeded here, so a wrong length gets its own error code.
    if (reply.received != download.entry.size) {
        Fail(ERROR_CODE_FILE_SIZE,
             StringMng::Format("The size of the '{0}' file do not match.", download.entry.fileName));
        return false;
    }
    mExtractQueue.push(std::move(download.entry));
    mDownloads.pop_front();
    ++mDownLoadIndex;
    return true;
}

// ---- Installation of files, on the extraction thread

void PatchManager::AssetDeompress(const std::stop_token& stop)
{
    try {
        while (!stop.stop_requested()) {
            if (const auto entry = mExtractQueue.take())
                Apply(*entry, stop);
            else
                std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
    } catch (const std::exception& error) {
        Log::error(error.what());
        mExtractError = CodeOf(error);
    }
}

// Installs one downloaded file. Archives are unpacked and their progress saved; a bundle or
// manifest is checked as a whole.
void PatchManager::Apply(const FileEntry& entry, const std::stop_token& stop)
{
    const std::string file = AssetStore::temporary() + entry.fileName;
    if (entry.type == FileType::Patch || entry.type == FileType::Package) {
        if (mLog) Log::information("extract : " + file);
        ExtractPackageFile(file, stop);
        // An archive that was cut short must not be recorded as applied, or the next run would
        // skip the rest of it.
        if (stop.stop_requested()) return;
        ++mApplied.index;
        mApplied.fileIndex = mExtractFileIndex;
        // Saved after the bundles are in the library. If the app ends between the two, the next
        // run only repeats this archive; the other order could lose bundles.
        SafeFile state(patchStateFile());
        state.write(toJson(mApplied).text());
        state.commit();
    } else {
        if (mLog) Log::information("copy : " + file);
        const bool isBundle = entry.type == FileType::Asset;
        const bool fits =
            !isBundle || mCatalogue.bundles.at(entry.fileName).Size == entry.size; // otherwise always incomplete
        if (!fits || !isIntact(file, entry.size, entry.crc))
            throw std::runtime_error("'" + entry.fileName + "' does not match the asset catalogue.");
        // Install() moves the manifest together with its catalogue.
        if (isBundle) moveToLibrary(file, AssetStore::bundleName(entry.fileName));
        ++mExtractFileIndex;
    }
    // Must be the last step, because Extract_Proc() takes equal counts as a sign that the files
    // are in place.
    ++mExtractIndex;
}

/// Extracts an archive of bundles, and deletes the archive. Skips bundles that are not in the catalogue, and leaves damaged
/// ones to QueueMissing().
void PatchManager::ExtractPackageFile(const std::string& archive, const std::stop_token& stop)
{
    TarReader tar(archive);
    while (!stop.stop_requested() && tar.next()) {
        const std::string name = AssetStore::bundleName(tar.name());
        const auto known = mCatalogue.bundles.find(tar.name());
        if (known == mCatalogue.bundles.end()) continue;
        SafeFile file(AssetStore::library() + name);
        uint32_t crc = 0;
        // The checksum is built up piece by piece, each call continuing from the result of the one
        // before.
        tar.read([&](std::string_view piece) {
            file.write(piece);
            crc = AssetBundleCommon::crc32(piece, crc);
        });
        const aFile& bundle = known->second;
        // Only a bundle with the size and checksum of the catalogue is committed to the library.
        if (tar.size() == static_cast<uint32_t>(bundle.Size) && crc == static_cast<uint32_t>(bundle.Crc32))
            file.commit(false);
        else
            Log::error("The bundle " + tar.name() + " in " + archive + " is damaged.");
        // Damaged bundles count too, since this number only drives the progress display.
        ++mExtractFileIndex;
    }
    std::filesystem::remove(archive);
}

// ---- After all files are installed

void PatchManager::Install()
{
    if (mIsUpdate) OptimationDataBase();
    const std::string& manifest = mCatalogue.version.Name;
    if (std::filesystem::exists(AssetStore::temporary() + manifest))
        moveToLibrary(AssetStore::temporary() + manifest, manifest);
    if (mIsUpdate) {
        std::filesystem::create_directories(AssetStore::databases());
        // SQLite would apply a journal left by the old database to the new file of the same name.
        AssetBundleCommon::RemoveJournals(AssetStore::database());
        std::filesystem::rename(newDatabase(), AssetStore::database());
    }
    // The state file is deleted after this cleanup. If it still exists without an update, a run
    // ended between the rename and that deletion, and the cleanup is made up for here.
    if (mIsUpdate || std::filesystem::exists(patchStateFile())) RemoveUnused();
    if (isStreaming()) ForgetMissing();
    std::filesystem::remove(patchStateFile());
    mIsUpdate = false;
}

/// Removes unneeded rows from the new catalogue, and adds indexes. In streaming mode, also copies the list of downloaded
/// bundles from the old catalogue.
void PatchManager::OptimationDataBase() const
{
    const uint32_t start = Timer::TickCount();
    const std::string old = AssetStore::database();
    SqliteDatabase db;
    db.OpenFromHost(newDatabase());
    if (isStreaming()) {
        db.ExecuteNonQuery(createCache);
        if (std::filesystem::exists(old))
            Guard("the list of bundles that were downloaded", [&] {
                db.ExecuteNonQuery("ATTACH DATABASE {0} AS prev", old);
                // The old catalogue may have no such table, for example if it was installed in
                // another mode.
                const auto table = "SELECT * FROM `prev`.`sqlite_master` WHERE type = 'table' AND name = 'aCache'";
                if (!db.ExecuteQuery(table).empty())
                    db.ExecuteNonQuery("INSERT INTO `main`.`aCache` SELECT `UUID`, `Version`, `Size`, `Crc32` FROM "
                                       "`prev`.`aCache`");
            });
    }
    db.ExecuteNonQuery("BEGIN TRANSACTION");
    // These tables are dropped only in the new database, after ListDownloads() has read the
    // archives from it.
    for (const char* table : {"aPatch", "aPackage", "aGUID"})
        db.ExecuteNonQuery(StringMng::Format("DROP TABLE IF EXISTS `main`.`{0}`", table));
    // Leaves the rows that ReadCatalogue() would select, so the smaller catalogue still compares
    // as equal on the next start.
    db.ExecuteNonQuery("DELETE FROM `main`.`aSource` WHERE `VersionId` <> {0} OR `State` = {1}", mCatalogue.version.Id,
                       +aFileState::Delete);
    for (const char* column : {"FileName", "UUID"})
        db.ExecuteNonQuery(
            StringMng::Format("CREATE INDEX IF NOT EXISTS `main`.`aSource_{0}` ON `aSource` (`{0}`)", column));
    db.ExecuteNonQuery("END TRANSACTION");
    // Returns the space of the deleted rows to the file system. SQLite refuses VACUUM inside a
    // transaction, so it follows the end of it.
    db.ExecuteNonQuery("VACUUM `main`");
    LogTime("DataBase Optimation Time : {0:0.00}s", start);
}

/// Removes bundles from the list of downloaded bundles if their files are missing or incomplete.
void PatchManager::ForgetMissing()
{
    SqliteDatabase db;
    db.OpenFromHost(AssetStore::database());
    // Without an update, OptimationDataBase() has not run, and the catalogue may lack the table.
    db.ExecuteNonQuery(createCache);
    for (const aFile& bundle : db.ExecuteQueryList<aFile>("SELECT * FROM `aCache`"))
        if (!hasSize(AssetStore::library() + AssetStore::bundleName(bundle.UUID), bundle.Size))
            db.ExecuteNonQuery("DELETE FROM `main`.`aCache` WHERE `UUID` = {0}", bundle.UUID);
}

// Deletes files from the library that are neither the manifest nor a bundle of the new catalogue.
// Compares only the last part of each path; folders stay, even if they become empty.
void PatchManager::RemoveUnused() const
{
    // Collected first, because it is unspecified whether a directory iterator notices files that
    // are deleted during the iteration.
    std::vector<std::filesystem::path> unused;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(AssetStore::library())) {
        const std::string name = entry.path().filename();
        if (!entry.is_directory() && name != mCatalogue.version.Name && !mCatalogue.bundles.contains(name))
            unused.push_back(entry.path());
    }
    for (const auto& path : unused) {
        if (mLog) Log::information("delete file : " + path.string());
        std::filesystem::remove(path);
    }
}
