#pragma once

#include "engine/MappedFile.h"

#include <cstdint>
#include <filesystem>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

/// An archive of several files, which is read in place (memory-mapped):
///
///     const Bundle bundle(AssetStore::library() + AssetStore::bundleName(row.UUID));
///     if (const auto bytes = bundle.find("ui/img/icons/items.png")) …
///
/// Format: "BUNDLE1\n", size of the directory and its CRC-32, directory, contents. The directory has for each file, sorted by
/// name: offset, size, CRC-32, length of the name, name. All numbers are little-endian uint32.
class Bundle
{
public:
    using Files = std::map<std::string, std::string, std::less<>>; // contents by path in lower case

    /// Throws std::runtime_error if the file cannot be read or its directory is damaged.
    explicit Bundle(const std::filesystem::path& file);

    /// Returns the content of a file, which stays valid as long as the bundle; nullopt if the file is missing. Throws
    /// std::runtime_error if the content is damaged. Thread-safe.
    std::optional<std::string_view> find(std::string_view path) const;
    std::vector<std::string> paths() const;

    /// Creates a bundle from these files. The output is deterministic.
    static std::string pack(const Files& files);

    /// Dependencies between bundles: the name of a bundle, and the names of the bundles that it needs. AssetStore::bundleName()
    /// returns these names. The manifest of a library is a bundle with one file, "assetbundlemanifest", which contains the
    /// dependencies in JSON.
    using Dependencies = std::map<std::string, std::vector<std::string>>;
    static Dependencies readManifest(const std::filesystem::path& file);
    static std::string packManifest(const Dependencies& dependencies);

private:
    struct Place
    {
        uint32_t offset, size, crc;
    };
    MappedFile file_;
    std::map<std::string_view, Place> places_;
};
