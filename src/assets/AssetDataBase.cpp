/*
 * Builds the asset store's paths below App::dataPath(). The other paths rely on root() ending in a
 * slash.
 */
#include "assets/AssetDataBase.h"

#include "engine/App.h"

std::string AssetStore::root() { return (App::dataPath() / "Resources/").string(); }
std::string AssetStore::library() { return root() + "Library/"; }
std::string AssetStore::database() { return root() + ".db/AssetDataBase.db"; }

// "ab12" gives "ab/ab12".
std::string AssetStore::bundleName(std::string_view uuid)
{
    return std::string(uuid.substr(0, 2)) + "/" + std::string(uuid);
}
