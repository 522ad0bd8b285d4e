/*
 * Derives the local paths of the asset store from the data path, which is asked for on each call,
 * and guards names that become part of a path.
 */
#include "assets/AssetDataBase.h"

#include "engine/App.h"

#include <stdexcept>

std::string AssetStore::root() { return (App::dataPath() / "Resources/").string(); }
std::string AssetStore::library() { return root() + "Library/"; }
std::string AssetStore::databases() { return root() + ".db/"; }
std::string AssetStore::database() { return databases() + "AssetDataBase.db"; }
std::string AssetStore::temporary() { return root() + ".temp/"; }

std::string AssetStore::bundleName(const std::string& uuid)
{
    // The check comes first and ensures the two characters that name the subfolder.
    return uuid.empty() ? "" : checked(uuid).substr(0, 2) + "/" + uuid;
}

const std::string& AssetStore::checked(const std::string& fileName)
{
    constexpr size_t longest = 200;
    // The explicit length 3 includes the null character in the search, which would otherwise end
    // the string.
    const bool isPlain = fileName.size() >= 2 && fileName.size() <= longest && !fileName.starts_with('.') &&
                         fileName.find_first_of(std::string_view("/\\\0", 3)) == fileName.npos;
    if (!isPlain) throw std::runtime_error("'" + fileName + "' is not a valid file name");
    return fileName;
}
