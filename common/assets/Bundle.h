#pragma once

#include "engine/MappedFile.h"

#include <cstdint>
#include <filesystem>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

/// Several files in one, read in place:
///
///     const Bundle bundle(AssetStore::library() + AssetStore::bundleName(row.UUID));
///     if (const auto bytes = bundle.find("ui/img/icons/items.png")) …
///
/// The file begins with "BUNDLE1\n", the size of its directory and the CRC-32 of that, as uint32. The directory has for
/// each file, in the order of the names: offset, size, CRC-32 and the length of its name as uint32, then the name. Then
/// come the contents. All numbers are little-endian.
class Bundle
{
public:
    using Files = std::map<std::string, std::string, std::less<>>; // contents by path, which is in small letters

    /// Throws std::runtime_error when it cannot be read or its directory is damaged.
    explicit Bundle(const std::filesystem::path& file);

    /// The content, as long as the bundle lives; any thread. Throws std::runtime_error when it is damaged.
    std::optional<std::string_view> find(std::string_view path) const;
    std::vector<std::string> paths() const;

    /// The bytes of a bundle with these files: the same for the same files.
    static std::string pack(const Files& files);

    /// Which other bundles each bundle needs, both as AssetStore::bundleName says: the manifest of a library is a bundle
    /// whose one file, "assetbundlemanifest", is this list in JSON.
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
