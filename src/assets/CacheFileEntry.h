#pragma once

#include "assets/AssetDataBase.h"
#include "engine/Asset.h"

class Bundle;

/// Cache entry of the ResourceManager for a path.
struct CacheFileEntry
{
    aCache file;                   // catalogue row; without a UUID, the file is included in the program
    uint32_t ticks = 0;            // time of the last use
    Held<const Bundle> mainBundle; // null until opened
    std::weak_ptr<Asset> data;     // last loaded asset, and its reader
    AssetReader read = nullptr;

    bool IsAlive() const { return !data.expired(); }
};
