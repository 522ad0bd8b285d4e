#pragma once

#include "assets/AssetDataBase.h"
#include "engine/Callback.h"
#include "engine/Task.h"

#include <string>

/// Checks the bundles on this device against the catalogue.
///
///     CoroutineAgent::StartCoroutine(ResourceChecker::CheckAndRecovery(library, database, url, {this, &Lobby::OnCheck}));
class ResourceChecker
{
public:
    /// After each file: the part that is done, up to 1, the file, and how many were damaged, and still are.
    using RecoveryListener = Callback<void(float progress, const aCache& file, int32_t recovered, int32_t failed)>;
    /// Downloads what is damaged again. Without any files the listener hears at once that all is done.
    static Task CheckAndRecovery(std::string libraryPath, std::string databasePath, std::string url,
                                 RecoveryListener listener);

    /// Before each file: the part that is done, the file, and how many were damaged so far.
    using CheckListener = Callback<void(float progress, const aCache& file, int32_t damaged)>;
    /// At once, and without downloading.
    static void Check(const std::string& libraryPath, const std::string& databasePath, const CheckListener& listener);
};
