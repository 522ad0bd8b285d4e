#pragma once

#include "core/MonoSingleton.h"
#include "core/PriorityQueue.h"
#include "engine/Asset.h"
#include "engine/Callback.h"
#include "tables/SqliteDatabase.h"

#include <algorithm>
#include <array>
#include <cstdint>
#include <deque>
#include <map>
#include <set>
#include <string>
#include <unordered_map>
#include <vector>

class Bundle;
class ObjectTemplate;
struct CacheFileEntry;
struct HttpReply;
struct SceneLoad;
struct aCache;
struct aFile;

/// Asset manager: loads assets by path, from bundles or the program's own files. Main thread only.
///
///     const auto asset = ResourceManager::instance()->Load<ObjectTemplate>("fx/5_ui/" + fileName + ".prefab");
///     ResourceManager::instance()->LoadAsync<ObjectTemplate>(fileName, {parent, arrived});
///
/// The asset catalogue maps paths to bundles. Other paths are looked up in the content folder and the registered templates.
/// Paths are case-insensitive. Assets are reference-counted; their bundles stay open for some time after the last use.
class ResourceManager : public MonoSingleton<ResourceManager>
{
public:
    using AssetListener = Callback<void(const Held<Asset>&)>;
    using AssetAllListener = Callback<void(const std::vector<Held<Asset>>&)>;
    using SceneListener = Callback<void(const Held<SceneLoad>&)>;

    /// Sets the download address, and reopens the asset catalogue. `ignoreFiles`, `ignoreGroups`: path endings and groups of
    /// the assets whose bundles GarbageCollection() keeps.
    void Setup(std::string url, std::vector<std::string> ignoreFiles = {}, std::vector<int16_t> ignoreGroups = {});

    // ---- Synchronous loading. Null, with an error in the log, on failure
    /// Loads an asset, whose class follows from the file type: ".prefab" ObjectTemplate, ".png" and ".jpg" Picture, ".asset"
    /// Atlas, ".wav" and ".ogg" AudioClip, ".glb" ModelFile, ".controller" AnimatorController, others TextAsset.
    Held<Asset> Load(const std::string& path) { return Load(path, readerFor(path)); }
    template <std::derived_from<Asset> T> Held<T> Load(const std::string& path)
    {
        return std::dynamic_pointer_cast<T>(Load(path, &readAsset<T>));
    }
    /// Loads an asset with its parts, for example an atlas with its picture.
    std::vector<Held<Asset>> LoadAll(const std::string& path);
    /// Loads a shader's source. `shaderName` may be a path such as "UI/Grey", of which only the last part counts.
    Held<TextAsset> LoadShader(const std::string& shaderName);

    // ---- Asynchronous loading. Calls the listener once in a later frame, with null on failure
    void LoadAsync(const std::string& path, AssetListener listener) { LoadAsync(path, listener, readerFor(path)); }
    template <std::derived_from<Asset> T>
    void LoadAsync(const std::string& path, const Callback<void(const Held<T>&)>& listener)
    {
        auto typed = [listener](const Held<Asset>& asset) { listener(std::dynamic_pointer_cast<T>(asset)); };
        LoadAsync(path, AssetListener(typed), &readAsset<T>);
    }
    void LoadAllAsync(const std::string& path, AssetAllListener listener);
    /// Whether asynchronous requests are pending.
    bool IsLoading() const { return !mAsyncQueue.empty() || std::ranges::any_of(mRoutine, &TaskHandle::running); }

    // ---- Scenes, loaded instead of the others, or additively
    void LoadScene(const std::string& name, bool additive);
    /// Loads a scene. Once its file is read, calls the listener with an object for the remaining progress.
    void LoadSceneAsync(const std::string& name, SceneListener listener, bool additive);
    Listeners<const std::string&> beforChangeOfSceen, afterChangeOfScene;

    // ---- Asset catalogue
    /// Whether the catalogue contains the path. Ignores the program's own files.
    bool Exists(const std::string& path);
    /// Downloads the asset's bundle if necessary. Returns the path of the bundle, even if the download failed. Empty if the
    /// asset is not in the catalogue.
    std::string GetAssetPath(const std::string& path);
    std::vector<aFile> GetGroupInAssets(int32_t group);
    const std::string& GetAssetServerUrl() const { return mAssetServerUrl; }

    /// Event after a failed download of a bundle. Parameters: HTTP status (0 without a reply), address, path of the asset,
    /// received bytes, and a callback. A listener must call the callback: with true to repeat the download, with false to give
    /// up.
    Listeners<int32_t, const std::string&, const std::string&, int64_t, Callback<void(bool)>> onErrorOfAssertDownload;

    // ---- Cache
    /// Returns the cache entry of `path`, which has to be in lower case. Null if there is none.
    Held<CacheFileEntry> GetFileEntry(const std::string& path) const;
    int32_t AssetCount() const; // number of open bundles
    int32_t fileCount() const;
    /// Frees all unused bundles immediately, except those that Setup() excludes.
    void GarbageCollection();
    /// Removes a bundle from the cache, so that the next load reads its file again.
    void Forget(const std::string& uuid);

protected:
    void Initializations() override;
    void Destroy() override;
    void updated() override;
    void afterUpdated() override;

private:
    struct AsyncEntry
    {
        std::string path;
        AssetReader read;
        AssetListener listener;
        uint32_t accessTicks; // time of the request
    };

    static AssetReader readerFor(const std::string& path);
    Held<Asset> Load(const std::string& path, AssetReader read);
    void LoadAsync(const std::string& path, AssetListener listener, AssetReader read);
    Held<SceneLoad> StartScene(const std::string& name, bool additive, const Held<ObjectTemplate>& scene);

    // ---- Asset catalogue
    void OpenCatalogue();
    std::vector<aCache> FindFiles(const std::string& column, const std::string& value);
    /// Returns the cache entry of a path, and marks the entry as used. Creates the entry if there is none.
    Held<CacheFileEntry> FindEntry(const std::string& path);
    Held<CacheFileEntry> FindEntry(const aCache& row);
    std::vector<Held<CacheFileEntry>> FindDependencies(const CacheFileEntry& entry);

    // ---- Asynchronous loading
    Task AsyncAssetBundleProcess();
    Task LoadEntry(std::string path, AssetReader read, std::vector<Held<Asset>>* loaded);

    // ---- Bundles, downloaded if they are missing or outdated on this device
    void OpenBundle(CacheFileEntry& entry);
    void RequestAssetServer(const Held<CacheFileEntry>& entry);
    Task RequestAsyncAssetServer(Held<CacheFileEntry> entry);
    bool KeepDownload(aCache& row, const HttpReply& reply);

    bool IsUnloadBundle(const Held<CacheFileEntry>& entry) const;

    std::string mAssetServerUrl;
    SqliteDatabase mDb;
    std::map<std::string, std::vector<std::string>> mManifast; // dependencies of each bundle
    std::vector<std::string> mIgnoreFiles;
    std::vector<int16_t> mIgnoreGroups;

    std::unordered_map<std::string, Held<CacheFileEntry>> mFileCache;         // by path in lower case
    PriorityQueue<CacheFileEntry*> mPriorityQueue;                            // entries of mFileCache by last use
    std::unordered_map<std::string, std::weak_ptr<const Bundle>> mAssetCache; // by UUID

    std::deque<AsyncEntry> mAsyncQueue;
    std::array<TaskHandle, 8> mRoutine;
    std::set<std::string> downloading_; // UUIDs of running downloads
};
