#include "assets/ResourceManager.h"

#include "assets/AssetDataBase.h"
#include "engine/Frame.h"
#include "engine/Layout.h"
#include "engine/Scene.h"
#include "engine/Sound.h"
#include "engine/ui/Atlas.h"
#include "engine/Unbuilt.h"

void ResourceManager::Setup(std::string, std::vector<std::string>, std::vector<int16_t>) { UNBUILT(); }
std::vector<Held<Asset>> ResourceManager::LoadAll(const std::string&) { UNBUILT(); }
void ResourceManager::LoadAllAsync(const std::string&, AssetAllListener listener) { UNBUILT(listener); }
void ResourceManager::LoadScene(const std::string&, bool) { UNBUILT(); }
void ResourceManager::LoadSceneAsync(const std::string&, SceneListener listener, bool) { UNBUILT(listener); }
bool ResourceManager::Exists(const std::string&) { UNBUILT(); }
std::string ResourceManager::GetAssetPath(const std::string&) { UNBUILT(); }
std::vector<aFile> ResourceManager::GetGroupInAssets(int32_t) { UNBUILT(); }
Held<CacheFileEntry> ResourceManager::GetFileEntry(const std::string&) const { UNBUILT(); }
int32_t ResourceManager::AssetCount() const { UNBUILT(); }
int32_t ResourceManager::fileCount() const { UNBUILT(); }
void ResourceManager::GarbageCollection() { UNBUILT(); }

// For now without the catalogue: from what comes with the program.

AssetReader ResourceManager::readerFor(const std::string& path)
{
    auto ends = [&](const char* with) { return path.ends_with(with); };
    if (ends(".prefab")) return &readAsset<ObjectTemplate>;
    if (ends(".asset")) return &readAsset<Atlas>;
    if (ends(".png") || ends(".jpg")) return &readAsset<Picture>;
    if (ends(".wav") || ends(".ogg")) return &readAsset<AudioClip>;
    return &readAsset<TextAsset>;
}

Held<Asset> ResourceManager::Load(const std::string& path, AssetReader read) { return Assets::load(path, read); }

void ResourceManager::LoadAsync(const std::string& path, AssetListener listener, AssetReader read)
{
    Frame::post([=] { listener(Assets::load(path, read)); });
}
