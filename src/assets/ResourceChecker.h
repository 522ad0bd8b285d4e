#pragma once

#include "assets/AssetDataBase.h"
#include "engine/Callback.h"
#include "engine/Task.h"

#include <string>

/// Integrity check of the bundles on this device against the catalogue.
///
///     CoroutineAgent::StartCoroutine(ResourceChecker::CheckAndRecovery(library, database, url, {this, &Lobby::OnCheck}));
class ResourceChecker
{
public:
    /// Called after each file: progress from 0 to 1, the file, and the numbers of damaged files and of failed repairs so far.
    using RecoveryListener = Callback<void(float progress, const aCache& file, int32_t recovered, int32_t failed)>;
    /// Downloads damaged files again. Without any files, reports completion immediately.
    static Task CheckAndRecovery(std::string libraryPath, std::string databasePath, std::string url,
                                 RecoveryListener listener);

    /// Called before each file: progress from 0 to 1, the file, and the number of damaged files so far.
    using CheckListener = Callback<void(float progress, const aCache& file, int32_t damaged)>;
    /// Checks synchronously, without downloading.
    static void Check(const std::string& libraryPath, const std::string& databasePath, const CheckListener& listener);
};
