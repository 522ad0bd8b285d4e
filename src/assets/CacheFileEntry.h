#pragma once

#include "assets/AssetDataBase.h"
#include "engine/Asset.h"

class Bundle;

/// What the ResourceManager knows of a path that was loaded.
struct CacheFileEntry
{
    aCache file;                   // its row of the catalogue; without a UUID it comes with the program
    uint32_t ticks = 0;            // the time of its last use
    Held<const Bundle> mainBundle; // once it is open
    std::weak_ptr<Asset> data;     // what was read last, and how
    AssetReader read = nullptr;

    bool IsAlive() const { return !data.expired(); }
};
