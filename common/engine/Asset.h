#pragma once

// What is loaded by its path. How a class of assets is read, by itself and with all that belongs to it:
//
//     static Held<Atlas> Atlas::from(const AssetFiles& files, const std::string& path);

#include "engine/Slots.h"

#include <concepts>
#include <functional>
#include <optional>
#include <string>
#include <vector>

/// Shared by all who use it: a picture, an atlas, a text, a sound, a template of objects. It lives as long as somebody
/// holds it.
class Asset
{
public:
    virtual ~Asset() = default;
    /// Those that were read together with it.
    virtual std::vector<Held<Asset>> parts() const { return {}; }

    std::string name;             // of its file, without folders and ending, in small letters
    std::shared_ptr<void> memory; // of one that is larger than its file: see unpackedMemory()
};

/// The files below one root, by their path: those that come with the program, or those in a bundle.
using AssetFiles = std::function<std::optional<std::string>(const std::string& path)>;

/// Reads an asset of one class. Any thread; what goes wrong is thrown. None when there is no such file.
using AssetReader = Held<Asset> (*)(const AssetFiles& files, const std::string& path);
Held<Asset> named(Held<Asset> asset, const std::string& path);
template <std::derived_from<Asset> T> Held<Asset> readAsset(const AssetFiles& files, const std::string& path)
{
    return named(T::from(files, path), path);
}

/// A file as it is: a text, a list, or whatever its reader makes of the bytes.
class TextAsset : public Asset
{
public:
    explicit TextAsset(std::string content) : bytes(std::move(content)) {}
    static Held<TextAsset> from(const AssetFiles& files, const std::string& path);

    const std::string bytes;
};

/// The assets that layouts name, and the files that come with the program.
class Assets
{
public:
    /// The file of the content folder, in whatever letters it is written there.
    static std::optional<std::string> file(const std::string& path);
    /// Where these files come from instead; null: the content folder again.
    static void setFiles(AssetFiles files);

    /// What comes with the program. Those who ask for the same share it as long as one of them holds it.
    static Held<Asset> builtIn(const std::string& path, AssetReader read);

    /// What a layout names by its path; none, with an error in the log, when it cannot be loaded.
    template <std::derived_from<Asset> T> static Held<T> load(const std::string& path)
    {
        return std::dynamic_pointer_cast<T>(load(path, &readAsset<T>));
    }
    static Held<Asset> load(const std::string& path, AssetReader read);
    /// Who loads it; null: builtIn.
    using Loader = std::function<Held<Asset>(const std::string& path, AssetReader read)>;
    static void setLoader(Loader loader);
};
