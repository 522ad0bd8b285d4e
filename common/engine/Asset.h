#pragma once

// Assets: shared resources that are loaded by path. An asset class has a function that reads it with its dependencies:
//
//     static Held<Atlas> Atlas::from(const AssetFiles& files, const std::string& path);

#include "engine/Slots.h"

#include <concepts>
#include <functional>
#include <optional>
#include <string>
#include <vector>

/// A shared resource, such as a picture, a sound or an object template. Freed with its last holder.
class Asset
{
public:
    virtual ~Asset() = default;
    /// Returns the assets that count as parts of this one, such as the picture of an atlas. By default, none.
    virtual std::vector<Held<Asset>> parts() const { return {}; }

    std::string name;             // file name without folders and extension, in lower case
    std::shared_ptr<void> memory; // reservation for an asset that is larger than its file: see unpackedMemory()
};

/// Function that reads a file by its path, for example from the content folder or a bundle. Returns nullopt if the file is
/// missing.
using AssetFiles = std::function<std::optional<std::string>(const std::string& path)>;

/// Function that reads an asset of one class, possibly on another thread. Throws or returns null on failure.
using AssetReader = Held<Asset> (*)(const AssetFiles& files, const std::string& path);
Held<Asset> named(Held<Asset> asset, const std::string& path);
template <std::derived_from<Asset> T> Held<Asset> readAsset(const AssetFiles& files, const std::string& path)
{
    return named(T::from(files, path), path);
}

/// The raw content of a file, such as a text or a list.
class TextAsset : public Asset
{
public:
    explicit TextAsset(std::string content) : bytes(std::move(content)) {}
    static Held<TextAsset> from(const AssetFiles& files, const std::string& path);

    const std::string bytes;
};

/// Loads the assets that layouts name, and the files that come with the program.
class Assets
{
public:
    /// Reads a file from the source that setFiles() has set; by default, from the content folder, ignoring the case of `path`.
    /// Returns nullopt if the file is missing.
    static std::optional<std::string> file(const std::string& path);
    /// Replaces the source from which file() reads; null: the content folder.
    static void setFiles(AssetFiles files);

    /// Returns an asset that comes with the program. Assets stay in a cache as long as they are in use.
    static Held<Asset> builtIn(const std::string& path, AssetReader read);

    /// Loads an asset by its path. Null, with an error in the log, on failure.
    template <std::derived_from<Asset> T> static Held<T> load(const std::string& path)
    {
        return std::dynamic_pointer_cast<T>(load(path, &readAsset<T>));
    }
    static Held<Asset> load(const std::string& path, AssetReader read);
    /// Function that load() calls to load an asset. Without one, load() uses builtIn().
    using Loader = std::function<Held<Asset>(const std::string& path, AssetReader read)>;
    static void setLoader(Loader loader);
};
