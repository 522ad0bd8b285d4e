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

/// The store of assets: everything that is loaded by its path comes from here.
///
///     const auto asset = ResourceManager::instance()->Load<ObjectTemplate>("fx/5_ui/" + fileName + ".prefab");
///     ResourceManager::instance()->LoadAsync<ObjectTemplate>(fileName, {parent, arrived});
///
/// A path names a row of the asset catalogue, which says in which bundle the asset is. One that the catalogue does not
/// know is looked for among what comes with the program: the content folder, and the registered templates. Capitals
/// and small letters are the same. Main thread only.
///
/// An asset lives as long as somebody holds it. Its bundle stays open for some minutes after its last use, so that
/// loading it again is quick.
class ResourceManager : public MonoSingleton<ResourceManager>
{
public:
    using AssetListener = Callback<void(const Held<Asset>&)>;
    using AssetAllListener = Callback<void(const std::vector<Held<Asset>>&)>;
    using SceneListener = Callback<void(const Held<SceneLoad>&)>;

    /// Where bundles are downloaded from, and what is never unloaded: files with these endings, and these groups of
    /// the catalogue.
    void Setup(std::string url, std::vector<std::string> ignoreFiles = {}, std::vector<int16_t> ignoreGroups = {});

    // ---- At once: none, with an error in the log, when it cannot be loaded
    /// Its class is said by the ending: ".prefab" an ObjectTemplate, ".png" and ".jpg" a Picture, ".asset" an Atlas,
    /// ".wav" and ".ogg" an AudioClip, ".glb" a ModelFile, ".controller" an AnimatorController, all others a TextAsset.
    Held<Asset> Load(const std::string& path) { return Load(path, readerFor(path)); }
    template <std::derived_from<Asset> T> Held<T> Load(const std::string& path)
    {
        return std::dynamic_pointer_cast<T>(Load(path, &readAsset<T>));
    }
    /// With its parts: an atlas and its picture.
    std::vector<Held<Asset>> LoadAll(const std::string& path);
    /// The source of a shader, by its name or by the last part of "UI/Grey".
    Held<TextAsset> LoadShader(const std::string& shaderName);

    // ---- In the background: the listener is called once, in a later frame, with none when it cannot be loaded
    void LoadAsync(const std::string& path, AssetListener listener) { LoadAsync(path, listener, readerFor(path)); }
    template <std::derived_from<Asset> T>
    void LoadAsync(const std::string& path, const Callback<void(const Held<T>&)>& listener)
    {
        auto typed = [listener](const Held<Asset>& asset) { listener(std::dynamic_pointer_cast<T>(asset)); };
        LoadAsync(path, AssetListener(typed), &readAsset<T>);
    }
    void LoadAllAsync(const std::string& path, AssetAllListener listener);
    /// Somebody still waits for something.
    bool IsLoading() const { return !mAsyncQueue.empty() || std::ranges::any_of(mRoutine, &TaskHandle::running); }

    // ---- Scenes, in the place of all others or beside them
    void LoadScene(const std::string& name, bool additive);
    /// The listener hears when the scene begins to load, with its progress.
    void LoadSceneAsync(const std::string& name, SceneListener listener, bool additive);
    Listeners<const std::string&> beforChangeOfSceen, afterChangeOfScene;

    // ---- The catalogue
    /// Whether the catalogue knows it. What comes with the program does not count.
    bool Exists(const std::string& path);
    /// The file of its bundle, which is downloaded first when it must be; empty when the catalogue does not know it.
    std::string GetAssetPath(const std::string& path);
    std::vector<aFile> GetGroupInAssets(int32_t group);
    const std::string& GetAssetServerUrl() const { return mAssetServerUrl; }

    /// A bundle could not be downloaded: the HTTP status or 0, the address, the file's name in the catalogue, how many
    /// bytes came. `answer` must be called: with true it is tried again.
    Listeners<int32_t, const std::string&, const std::string&, int64_t, Callback<void(bool)>> onErrorOfAssertDownload;

    // ---- What is loaded
    /// What is known of a path, which is written as in the catalogue: in small letters.
    Held<CacheFileEntry> GetFileEntry(const std::string& path) const;
    int32_t AssetCount() const; // open bundles
    int32_t fileCount() const;
    /// Lets go now of all that nobody uses.
    void GarbageCollection();
    /// This bundle has been replaced on the device: from now on, the new one is used.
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
        uint32_t accessTicks; // when it was asked for
    };

    static AssetReader readerFor(const std::string& path);
    Held<Asset> Load(const std::string& path, AssetReader read);
    void LoadAsync(const std::string& path, AssetListener listener, AssetReader read);
    Held<SceneLoad> StartScene(const std::string& name, bool additive, const Held<ObjectTemplate>& scene);

    // ---- The catalogue
    void OpenCatalogue();
    std::vector<aCache> FindFiles(const std::string& column, const std::string& value);
    /// What is known of the path already, or what the catalogue says; used now.
    Held<CacheFileEntry> FindEntry(const std::string& path);
    Held<CacheFileEntry> FindEntry(const aCache& row);
    std::vector<Held<CacheFileEntry>> FindDependencies(const CacheFileEntry& entry);

    // ---- Loading in the background
    Task AsyncAssetBundleProcess();
    Task LoadEntry(std::string path, AssetReader read, std::vector<Held<Asset>>* loaded);

    // ---- Bundles. They are downloaded where the catalogue says that the one on this device is not current.
    void OpenBundle(CacheFileEntry& entry);
    void RequestAssetServer(const Held<CacheFileEntry>& entry);
    Task RequestAsyncAssetServer(Held<CacheFileEntry> entry);
    bool KeepDownload(aCache& row, const HttpReply& reply);

    bool IsUnloadBundle(const Held<CacheFileEntry>& entry) const;

    std::string mAssetServerUrl;
    SqliteDatabase mDb;
    std::map<std::string, std::vector<std::string>> mManifast; // which bundles a bundle needs
    std::vector<std::string> mIgnoreFiles;
    std::vector<int16_t> mIgnoreGroups;

    std::unordered_map<std::string, Held<CacheFileEntry>> mFileCache;         // by path, in small letters
    PriorityQueue<CacheFileEntry*> mPriorityQueue;                            // the same, by their last use
    std::unordered_map<std::string, std::weak_ptr<const Bundle>> mAssetCache; // by UUID

    std::deque<AsyncEntry> mAsyncQueue;
    std::array<TaskHandle, 8> mRoutine;
    std::set<std::string> downloading_; // UUIDs
};
