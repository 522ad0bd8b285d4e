/*
 * Loads assets from bundles that are compared with a catalogue and downloaded when outdated, or
 * from the program's own files. Synchronous and asynchronous loads take the same path: FindEntry()
 * gives the cache entry, the bundle is fetched and opened, a reader makes the asset, and the entry
 * remembers it weakly. Asynchronous requests wait in a queue that up to eight worker tasks empty;
 * the reading runs on other threads, the cache stays on the main thread. mFileCache owns the
 * entries and mPriorityQueue holds raw pointers to them, so the two have to change together.
 */
#include "assets/ResourceManager.h"

#include "assets/AssetBundleCommon.h"
#include "assets/AssetBundleOptions.h"
#include "assets/Bundle.h"
#include "assets/CacheFileEntry.h"
#include "core/StringMng.h"
#include "core/Timer.h"
#include "engine/Animator.h"
#include "engine/Http.h"
#include "engine/Layout.h"
#include "engine/Log.h"
#include "engine/Scene.h"
#include "engine/Sound.h"
#include "engine/Time.h"
#include "engine/ui/Atlas.h"
#include "engine/Utf8.h"

#include <future>

namespace
{
constexpr uint32_t slow = 100; // milliseconds

constexpr uint32_t THIRTY_SECONDS = 30'000, THREE_MINUTE = 180'000, SIX_MINUTE = 360'000;
constexpr size_t MIN_CACHE_COUNT = 128, MAX_CACHE_COUNT = 16'384;

const std::string platformFolder = enumName(aPlatform::Android);

std::filesystem::path bundleFile(const aFile& row) { return AssetStore::library() + AssetStore::bundleName(row.UUID); }

/// Reads an asset from its bundle, or else from the program's own files. Any thread.
Held<Asset> readFrom(const Held<const Bundle>& bundle, const std::string& path, AssetReader read)
{
    Held<Asset> asset;
    const AssetFiles inBundle = [&](const std::string& file) {
        const auto bytes = bundle->find(lowerCase(file));
        return bytes ? std::optional<std::string>(*bytes) : std::nullopt;
    };
    if (bundle) Guard(("reading " + path).c_str(), [&] { asset = read(inBundle, path); });
    if (!asset) Guard(("reading " + path).c_str(), [&] { asset = read(Assets::file, path); });
    return asset;
}

/// Starts readFrom() on another thread. With a simulated clock, it runs when the result is requested, for determinism.
std::future<Held<Asset>> startReading(const CacheFileEntry& entry, const std::string& path, AssetReader read)
{
    const auto how = Time::isSimulated() ? std::launch::deferred : std::launch::async;
    // std::async copies its arguments, so the thread shares ownership of the bundle and can finish
    // even if the entry is dropped meanwhile. The destructor of a future from the async policy
    // waits for the thread.
    return std::async(how, readFrom, entry.mainBundle, path, read);
}

// A deferred read reports `deferred`, not `ready`, until get() is called. Testing for anything but
// `timeout` treats it as finished, so that get() can run it; a test for `ready` would wait forever
// with the simulated clock.
bool isReady(const std::future<Held<Asset>>& asset)
{
    return asset.wait_for(std::chrono::seconds(0)) != std::future_status::timeout;
}

/// Returns the asset that `entry` loaded last, if it is still in use and was read with `read`; otherwise null.
Held<Asset> findAlive(const CacheFileEntry& entry, AssetReader read)
{
    return entry.read == read ? entry.data.lock() : nullptr;
}

// An entry has room for one result. If a .png is loaded as a Picture and then as a TextAsset, the
// second replaces the first, and the next Picture load reads the file again. The reference is
// weak, so the caller must hold the asset.
void remember(CacheFileEntry& entry, AssetReader read, const Held<Asset>& asset)
{
    entry.data = asset;
    entry.read = read;
}

/// Returns the reader for a dependency: the atlas reader if the bundle has an atlas description, otherwise `usual`.
AssetReader readerForDependency(const CacheFileEntry& entry, AssetReader usual)
{
    const std::string list = AssetBundleCommon::GetFilePathWithoutExtension(entry.file.FileName) + ".json";
    return entry.mainBundle->find(list) ? &readAsset<Atlas> : usual;
}

template <class... Values> void logSuccess(uint32_t milliseconds, const char* format, const Values&... values)
{
    if (!AssetBundleOptions::enableLog()) return;
    Log::write(milliseconds > slow ? Log::Warning : Log::Information, StringMng::Format(format, values...));
}

double seconds(uint32_t milliseconds) { return milliseconds / double(Timer::TickToSeconds); }

std::vector<Held<Asset>> withParts(const Held<Asset>& asset)
{
    if (!asset) return {};
    std::vector<Held<Asset>> all = asset->parts();
    all.insert(all.begin(), asset);
    return all;
}

// The download goes to a name ending in `.new`, so an interrupted or damaged transfer does not
// overwrite a usable bundle. KeepDownload() gets the same name from here and renames the file once
// it has been checked.
HttpRequest downloadOf(const std::string& server, const aFile& row)
{
    return {.url = server + AssetStore::bundleName(row.UUID),
            .headers = {{"Cache-Control", "no-cache, no-store, must-revalidate"},
                        {"Content-Type", "application/octet-stream"}},
            .file = bundleFile(row) += ".new"};
}
} // namespace

void ResourceManager::Initializations()
{
    OpenCatalogue();
    Assets::setLoader([this](const std::string& path, AssetReader read) { return Load(path, read); });
}

void ResourceManager::Destroy()
{
    // The loader captured `this` in Initializations(), so it has to go before the object does.
    Assets::setLoader(nullptr);
    stopTasks();
}

void ResourceManager::Setup(std::string url, std::vector<std::string> ignoreFiles, std::vector<int16_t> ignoreGroups)
{
    if (url.ends_with('/')) url.pop_back();
    mAssetServerUrl = url + "/Library/" + platformFolder + "/";
    if (AssetBundleOptions::enableLog()) Log::information("Assert Server URL : " + mAssetServerUrl);
    for (std::string& ending : ignoreFiles) ending = lowerCase(ending);
    mIgnoreFiles = std::move(ignoreFiles);
    mIgnoreGroups = std::move(ignoreGroups);
    OpenCatalogue(); // the patcher may have replaced it
}

// ---- Asset catalogue

void ResourceManager::OpenCatalogue()
{
    // The queue holds raw pointers to entries that mFileCache owns, so it is emptied first. If
    // there is no database file, everything stays empty, FindFiles() finds nothing, and loads turn
    // to the program's own files.
    mDb.Close();
    mManifast.clear();
    mPriorityQueue.Clear();
    mFileCache.clear();
    if (!exists(std::filesystem::path(AssetStore::database()))) return;
    Guard("opening the asset catalogue", [&] {
        mDb.OpenFromHost(AssetStore::database());
        mManifast = Bundle::readManifest(AssetStore::library() + platformFolder);
    });
}

std::vector<aCache> ResourceManager::FindFiles(const std::string& column, const std::string& value)
{
    if (!mDb.IsConnectionOpen()) return {};
    // `column` becomes part of the SQL text, so it must be a fixed column name such as FileName or
    // UUID; the value is passed separately.
    const std::string where = " WHERE aSource." + column + " = {0}";
    if (AssetBundleOptions::Mode() == aMode::Normal)
        return mDb.ExecuteQueryList<aCache>("SELECT 1 AS Result, * FROM aSource" + where, value);
    // Result tells whether the local copy is current. For a bundle without a row in aCache, ifnull
    // turns the missing values into 0, so a source version of 3 is compared with 0, Result is 0,
    // and the bundle gets downloaded. In Normal mode above, Result is constantly 1, which rules
    // downloads out.
    auto rows = mDb.ExecuteQueryList<aCache>("SELECT aSource.Version = ifnull(aCache.Version, 0)"
                                             " AND aSource.Crc32 = ifnull(aCache.Crc32, 0)"
                                             " AND aSource.Size = ifnull(aCache.Size, 0) AS Result, aSource.*"
                                             " FROM aSource LEFT JOIN aCache ON aSource.UUID = aCache.UUID" +
                                                 where,
                                             value);
    for (aCache& row : rows) row.Result = row.Result && exists(bundleFile(row));
    return rows;
}

Held<CacheFileEntry> ResourceManager::FindEntry(const std::string& path)
{
    const std::string name = lowerCase(path);
    if (const auto known = GetFileEntry(name)) return FindEntry(known->file);
    const auto rows = FindFiles("FileName", name);
    // A path outside the catalogue gets an entry as well, with an empty UUID. That marks it as
    // having no bundle: downloading and opening return at once for it.
    aCache builtIn;
    builtIn.FileName = name;
    return FindEntry(rows.empty() ? builtIn : rows.front());
}

Held<CacheFileEntry> ResourceManager::FindEntry(const aCache& row)
{
    // An existing entry keeps its own row; `row` counts only for a new one. The ticks serve as the
    // priority, so the entry unused for longest comes first in the queue.
    Held<CacheFileEntry>& entry = mFileCache[row.FileName];
    if (!entry) {
        entry = std::make_shared<CacheFileEntry>();
        entry->file = row;
        mPriorityQueue.Enqueue(entry.get(), 0);
    }
    entry->ticks = Timer::TickCount();
    mPriorityQueue.UpdatePriority(entry.get(), entry->ticks);
    return entry;
}

/// Returns the cache entries of the assets that are slow to read (pictures, sounds and models) in the bundles that `entry`
/// depends on.
std::vector<Held<CacheFileEntry>> ResourceManager::FindDependencies(const CacheFileEntry& entry)
{
    std::vector<Held<CacheFileEntry>> found;
    const auto needed = mManifast.find(AssetStore::bundleName(entry.file.UUID));
    if (needed == mManifast.end()) return found;
    // The manifest's list is followed one level deep. A bundle can hold several files, so one UUID
    // may give several rows.
    for (const std::string& bundle : needed->second) {
        const std::string uuid = AssetBundleCommon::GetFileName(bundle);
        for (const aCache& row : FindFiles("UUID", uuid)) {
            const AssetReader read = readerFor(row.FileName);
            if (read == &readAsset<Picture> || read == &readAsset<AudioClip> || read == &readAsset<ModelFile>)
                found.push_back(FindEntry(row));
        }
    }
    return found;
}

bool ResourceManager::Exists(const std::string& path)
{
    const std::string name = lowerCase(path);
    const auto entry = GetFileEntry(name);
    return entry ? !entry->file.UUID.empty() : !FindFiles("FileName", name).empty();
}

std::string ResourceManager::GetAssetPath(const std::string& path)
{
    const auto entry = FindEntry(path);
    if (entry->file.UUID.empty()) return "";
    RequestAssetServer(entry);
    return bundleFile(entry->file);
}

std::vector<aFile> ResourceManager::GetGroupInAssets(int32_t group)
{
    if (!mDb.IsConnectionOpen()) return {};
    return mDb.ExecuteQueryList<aFile>("SELECT * FROM aSource WHERE GroupId = {0}", group);
}

Held<CacheFileEntry> ResourceManager::GetFileEntry(const std::string& path) const
{
    const auto found = mFileCache.find(path);
    return found == mFileCache.end() ? nullptr : found->second;
}

int32_t ResourceManager::fileCount() const { return static_cast<int32_t>(mFileCache.size()); }
int32_t ResourceManager::AssetCount() const
{
    return static_cast<int32_t>(
        std::ranges::count_if(mAssetCache, [](auto& entry) { return !entry.second.expired(); }));
}

// ---- Synchronous loading

AssetReader ResourceManager::readerFor(const std::string& path)
{
    const std::string ending = lowerCase(std::filesystem::path(path).extension().string());
    if (ending == ".prefab") return &readAsset<ObjectTemplate>;
    if (ending == ".asset") return &readAsset<Atlas>;
    if (ending == ".png" || ending == ".jpg") return &readAsset<Picture>;
    if (ending == ".wav" || ending == ".ogg") return &readAsset<AudioClip>;
    if (ending == ".glb") return &readAsset<ModelFile>;
    if (ending == ".controller") return &readAsset<AnimatorController>;
    return &readAsset<TextAsset>;
}

Held<Asset> ResourceManager::Load(const std::string& path, AssetReader read)
{
    const uint32_t start = Timer::TickCount();
    const auto entry = FindEntry(path);
    Held<Asset> asset = findAlive(*entry, read);
    if (!asset) {
        // Blocks until the download has ended. If it fails, there may be no bundle to open, and
        // readFrom() turns to the program's own files.
        RequestAssetServer(entry);
        OpenBundle(*entry);
        asset = readFrom(entry->mainBundle, path, read);
        remember(*entry, read, asset);
    }
    const uint32_t time = Timer::Since(start);
    if (asset)
        logSuccess(time, "Load success, Time : {0:0.00}s, Path : '{1}'", seconds(time), entry->file.FileName);
    else
        Log::error(
            StringMng::Format("Load failed, Time : {0:0.00}s, Path : '{1}'", seconds(time), entry->file.FileName));
    return asset;
}

std::vector<Held<Asset>> ResourceManager::LoadAll(const std::string& path) { return withParts(Load(path)); }

Held<TextAsset> ResourceManager::LoadShader(const std::string& shaderName)
{
    return Load<TextAsset>("shaders/" + AssetBundleCommon::GetFileName(shaderName) + ".shader");
}

// ---- Asynchronous loading

void ResourceManager::LoadAsync(const std::string& path, AssetListener listener, AssetReader read)
{
    mAsyncQueue.push_back({path, read, std::move(listener), Timer::TickCount()});
}

void ResourceManager::LoadAllAsync(const std::string& path, AssetAllListener listener)
{
    LoadAsync(path, AssetListener([listener](const Held<Asset>& asset) { listener(withParts(asset)); }));
}

void ResourceManager::updated()
{
    // Three requests use the first three slots, twenty use all eight. With two requests and the
    // first two slots busy, no task starts: the running ones take the requests from the queue when
    // they are done.
    const size_t wanted = std::min(mAsyncQueue.size(), mRoutine.size());
    for (size_t i = 0; i < wanted; ++i)
        if (!mRoutine[i]) mRoutine[i] = startTask(AsyncAssetBundleProcess());
}

/// Worker task: processes requests until the queue is empty.
Task ResourceManager::AsyncAssetBundleProcess()
{
    while (!mAsyncQueue.empty()) {
        const AsyncEntry request = std::move(mAsyncQueue.front());
        // Taken off the queue before the first co_await, so that no other worker picks up the same
        // request.
        mAsyncQueue.pop_front();
        const uint32_t start = Timer::TickCount();
        // Keeps dependencies alive until the listener has created its objects.
        std::vector<Held<Asset>> loaded;
        Task loading = LoadEntry(request.path, request.read, &loaded);
        try {
            co_await loading;
        } catch (const std::exception& error) {
            Log::error(request.path + ": " + error.what());
            // LoadEntry() may have added dependencies already; without this, back() would pass one
            // of them off as the requested asset.
            loaded.clear();
        }
        const Held<Asset> asset = loaded.empty() ? nullptr : loaded.back();
        const uint32_t time = Timer::Since(start);
        if (asset)
            logSuccess(time, "Load(a) success. Using time : {0:0.00}s, Escape time : {1:0.00}s, Path : '{2}'",
                       seconds(time), seconds(Timer::Since(request.accessTicks)), request.path);
        else
            Log::error("Can't load asynchronously the '" + request.path + "'.");
        Guard("a listener of the resource manager", [&] { request.listener(asset); });
    }
}

/// Loads an asset and its dependencies into `loaded`, with the asset last. Throws if the bundle of a dependency is not
/// available.
Task ResourceManager::LoadEntry(std::string path, AssetReader read, std::vector<Held<Asset>>* loaded)
{
    // One file to load. Holding the entry raises its reference count, which keeps IsUnloadBundle()
    // from releasing it while the task is suspended.
    struct Part
    {
        Held<CacheFileEntry> entry;
        std::string path;
        AssetReader read;
        std::future<Held<Asset>> reading;
        Held<Asset> asset;
    };
    const auto entry = FindEntry(path);
    std::vector<Part> parts;
    for (auto& needed : FindDependencies(*entry))
        parts.push_back({needed, needed->file.FileName, readerFor(needed->file.FileName), {}, {}});
    // Must stay last: the loop below recognises dependencies by not being parts.back(), and the
    // worker takes loaded.back() as the result.
    parts.push_back({entry, path, read, {}, {}});

    // Downloads run one after another here, but a read starts as soon as its bundle is open and
    // goes on in parallel. The second loop then collects the results in the same order.
    for (Part& part : parts) {
        Task download = RequestAsyncAssetServer(part.entry);
        co_await download;
        OpenBundle(*part.entry);
        const bool isDependency = &part != &parts.back();
        // The requested asset may lack a bundle, since it can come from the program's own files.
        if (isDependency && !part.entry->mainBundle) throw std::runtime_error("it needs " + part.path);
        // Needs the open bundle, and has to precede findAlive(), which compares readers.
        if (isDependency) part.read = readerForDependency(*part.entry, part.read);
        part.asset = findAlive(*part.entry, part.read);
        if (!part.asset) part.reading = startReading(*part.entry, part.path, part.read);
    }
    for (Part& part : parts) {
        if (!part.asset) {
            co_await Until([&] { return isReady(part.reading); });
            // Prefers a copy that another task or Load() stored during the wait, so that one asset
            // does not exist twice; the own result is then dropped.
            part.asset = findAlive(*part.entry, part.read); // may have been loaded meanwhile
            if (!part.asset) remember(*part.entry, part.read, part.asset = part.reading.get());
        }
        loaded->push_back(part.asset);
    }
}

// ---- Scenes

void ResourceManager::LoadScene(const std::string& name, bool additive)
{
    StartScene(name, additive, Load<ObjectTemplate>(Layouts::scenePath(name)));
}

void ResourceManager::LoadSceneAsync(const std::string& name, SceneListener listener, bool additive)
{
    LoadAsync<ObjectTemplate>(Layouts::scenePath(name), {this, [=, this](const Held<ObjectTemplate>& scene) {
                                                             const auto load = StartScene(name, additive, scene);
                                                             listener(load);
                                                         }});
}

Held<SceneLoad> ResourceManager::StartScene(const std::string& name, bool additive, const Held<ObjectTemplate>& scene)
{
    beforChangeOfSceen(name);
    // The lambda holds the template until the scene is made. A null template, after a failed load,
    // makes it return false.
    const auto make = [scene] { return scene && scene->make(); };
    const auto load = additive ? Scenes::add(name, make) : Scenes::load(name, make);
    load->finished.add(this, [this, name] { afterChangeOfScene(name); });
    return load;
}

// ---- Bundles

void ResourceManager::OpenBundle(CacheFileEntry& entry)
{
    if (entry.file.UUID.empty() || entry.mainBundle) return;
    // Files of the same bundle share one Bundle object through this weak pointer. It closes when
    // the last entry or reader lets go of it; if opening fails, the entry's bundle stays null.
    std::weak_ptr<const Bundle>& known = mAssetCache[entry.file.UUID];
    entry.mainBundle = known.lock();
    if (entry.mainBundle) return;
    Guard("opening a bundle", [&] { entry.mainBundle = std::make_shared<const Bundle>(bundleFile(entry.file)); });
    known = entry.mainBundle;
}

/// Moves a download to the library if its checksum matches the catalogue. Returns false on any failure.
bool ResourceManager::KeepDownload(aCache& row, const HttpReply& reply)
{
    const std::filesystem::path target = bundleFile(row), arrived = downloadOf(mAssetServerUrl, row).file;
    Guard("keeping a download", [&] {
        uint32_t crc = 0;
        if (!reply.ok()) return;
        if (AssetBundleCommon::FileChecksums(arrived, crc) != static_cast<uint64_t>(row.PackedSize) ||
            crc != static_cast<uint32_t>(row.Crc32))
        {
            remove(arrived);
            return;
        }
        // Order matters: the file is renamed first, then recorded in aCache, and Result is set
        // last. If a step throws, Result stays false, and no record is written for a file that is
        // not in place.
        rename(arrived, target);
        mDb.ExecuteNonQuery("INSERT OR REPLACE INTO aCache (Version, UUID, Size, Crc32) VALUES ({0}, {1}, {2}, {3})",
                            row.Version, row.UUID, row.Size, row.Crc32);
        row.Result = true;
    });
    return row.Result;
}

void ResourceManager::RequestAssetServer(const Held<CacheFileEntry>& entry)
{
    aCache& row = entry->file;
    if (row.UUID.empty() || row.Result) return;
    const HttpRequest request = downloadOf(mAssetServerUrl, row);
    const HttpReply reply = Http::sendAndWait(request);
    if (KeepDownload(row, reply)) return;
    // The callback owns the entry, so it may be called after this method has returned. If the
    // listener answers `true` at once, the repeated download finishes before the caller goes on to
    // open the bundle.
    const auto answer = [this, entry](bool again) {
        if (again) RequestAssetServer(entry);
    };
    onErrorOfAssertDownload(reply.status, request.url, row.FileName, reply.received, {this, answer});
}

Task ResourceManager::RequestAsyncAssetServer(Held<CacheFileEntry> entry)
{
    aCache& row = entry->file;
    if (row.UUID.empty() || row.Result) co_return;
    // Wait for another worker that downloads the same bundle.
    co_await Until([&] { return !downloading_.contains(row.UUID); });
    // The row is read again, because the other worker may have finished this bundle for a
    // different path. There must be no co_await between the wait and the insert below, or two
    // workers could start the same download.
    row = FindFiles("FileName", row.FileName).at(0);
    if (row.Result) co_return;

    downloading_.insert(row.UUID);
    for (bool again = true; again;) {
        HttpRequest request = downloadOf(mAssetServerUrl, row);
        HttpCall call = Http::send(request);
        co_await call;
        again = false;
        if (KeepDownload(row, call.reply())) break;
        row = FindFiles("FileName", row.FileName).at(0); // a synchronous request may have downloaded it meanwhile
        // Without a listener nobody could answer, and the wait below would not end.
        if (row.Result || onErrorOfAssertDownload.empty()) break;

        // Shared, because the answer can come in a later frame. No value means that none has come
        // yet.
        const auto answer = std::make_shared<std::optional<bool>>();
        onErrorOfAssertDownload(call.reply().status, request.url, row.FileName, call.reply().received,
                                [answer](bool yes) { *answer = yes; });
        co_await Until([&] { return answer->has_value(); });
        again = **answer;
        if (again) co_await RealSeconds(1);
    }
    // Lets waiting workers go on, also after a failure; they then find Result false and try for
    // themselves.
    downloading_.erase(row.UUID);
}

// ---- Unloading

/// Whether the cache must keep this entry, for example because its asset is in use.
bool ResourceManager::IsUnloadBundle(const Held<CacheFileEntry>& entry) const
{
    // Pass the reference held in mFileCache, not a copy: a copy would raise the count to 2, and
    // the entry would look used.
    const aFile& file = entry->file;
    const bool inUse = entry.use_count() > 1 || entry->IsAlive(); // the cache itself holds one reference
    return inUse || std::ranges::count(mIgnoreGroups, file.GroupId) ||
           std::ranges::any_of(mIgnoreFiles, [&](auto& ending) { return file.FileName.ends_with(ending); });
}

void ResourceManager::afterUpdated()
{
    if (Time::frame() % 10 != 0 || mPriorityQueue.Count() < 2) return;
    CacheFileEntry& oldest = *mPriorityQueue.First();
    const auto found = mFileCache.find(oldest.file.FileName);
    if (IsUnloadBundle(found->second)) {
        // Moves the kept entry to the end of the queue, so that it does not block the others from
        // being examined.
        oldest.ticks = Timer::TickCount();
        mPriorityQueue.UpdatePriority(&oldest, oldest.ticks);
        return;
    }
    const size_t count = mPriorityQueue.Count();
    // With 100 entries an unused one stays six minutes, with 200 three minutes, and with more than
    // 16,384 it goes at its next turn. Scenes get thirty seconds up to that limit.
    const uint32_t longest = count > MAX_CACHE_COUNT                       ? 0
                             : oldest.file.BuildType == aBuildType::Scenes ? THIRTY_SECONDS
                             : count > MIN_CACHE_COUNT                     ? THREE_MINUTE
                                                                           : SIX_MINUTE;
    if (Timer::Since(oldest.ticks) < longest) return;
    // Erasing the entry destroys it, so its raw pointer has to leave the queue first.
    mPriorityQueue.Remove(&oldest);
    mFileCache.erase(found);
}

void ResourceManager::Forget(const std::string& uuid)
{
    // Otherwise OpenBundle() would find the old bundle again as long as somebody holds it. Entries
    // go even while in use; their holders keep the old contents, and the next search creates a new
    // entry.
    mAssetCache.erase(uuid);
    std::erase_if(mFileCache, [&](const auto& cached) {
        const auto& [path, entry] = cached;
        if (entry->file.UUID != uuid) return false;
        mPriorityQueue.Remove(entry.get());
        return true;
    });
}

void ResourceManager::GarbageCollection()
{
    // Entries first: their removal releases bundles, whose weak pointers then count as expired in
    // the second pass. The age of an entry plays no part here, unlike in afterUpdated().
    std::erase_if(mFileCache, [this](const auto& cached) {
        const auto& [path, entry] = cached;
        if (IsUnloadBundle(entry)) return false;
        mPriorityQueue.Remove(entry.get());
        return true;
    });
    std::erase_if(mAssetCache, [](const auto& bundle) { return bundle.second.expired(); });
}
