/*
 * Finds, reads and shares assets by path. Assets::load() goes to the loader if one is set,
 * otherwise to builtIn(), which passes file() to the asset's reader; file() in turn asks the
 * replaced source or searches the content folder. The source, the loader and the cache are shared
 * by the whole program.
 */
#include "engine/Asset.h"

#include "engine/App.h"
#include "engine/Files.h"
#include "engine/Log.h"
#include "engine/Utf8.h"

#include <map>
#include <strings.h>

namespace
{
/// Finds a file below `root` by a path whose case may differ. Returns an empty path on failure. Of several folders whose names
/// differ only in case, searches only one.
std::filesystem::path findInAnyCase(const std::filesystem::path& root, const std::filesystem::path& path)
{
    if (is_regular_file(root / path)) return root / path;
    std::filesystem::path found = root;
    for (const auto& part : path) {
        std::error_code error; // a missing folder counts as empty
        std::filesystem::path next = found / part;
        // Lists the folder only if the exact name is missing. Without a match, `next` stays a
        // missing path, and the search ends with an empty result.
        if (!exists(next, error))
            for (const auto& entry : std::filesystem::directory_iterator(found, error))
                if (strcasecmp(entry.path().filename().c_str(), part.c_str()) == 0) next = entry.path();
        found = next;
    }
    return is_regular_file(found) ? found : std::filesystem::path();
}

AssetFiles otherFiles;
Assets::Loader loader;
} // namespace

Held<Asset> named(Held<Asset> asset, const std::string& path)
{
    if (asset) asset->name = lowerCase(std::filesystem::path(path).stem().string());
    return asset;
}

Held<TextAsset> TextAsset::from(const AssetFiles& files, const std::string& path)
{
    auto content = files(path);
    return content ? std::make_shared<TextAsset>(*std::move(content)) : nullptr;
}

std::optional<std::string> Assets::file(const std::string& path)
{
    if (otherFiles) return otherFiles(path);
    const auto found = findInAnyCase(App::contentPath(), path);
    if (found.empty()) return std::nullopt;
    return readFile(found);
}

void Assets::setFiles(AssetFiles files) { otherFiles = std::move(files); }
void Assets::setLoader(Loader newLoader) { loader = std::move(newLoader); }

Held<Asset> Assets::builtIn(const std::string& path, AssetReader read)
{
    static std::map<std::pair<std::string, AssetReader>, std::weak_ptr<Asset>> known;
    // The reader is part of the key, because one path can be read as different classes. The weak
    // pointer does not keep the asset alive.
    std::weak_ptr<Asset>& entry = known[{path, read}];
    Held<Asset> held = entry.lock();
    // A null result is not remembered: the next call reads again.
    if (!held) entry = held = read(file, path);
    return held;
}

Held<Asset> Assets::load(const std::string& path, AssetReader read)
{
    // A loader replaces the cache and the error message below as well.
    if (loader) return loader(path, read);
    Held<Asset> asset;
    Guard(("loading " + path).c_str(), [&] { asset = builtIn(path, read); });
    if (!asset) Log::error("There is no \"" + path + "\".");
    return asset;
}
