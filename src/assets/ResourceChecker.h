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
    /// Checks the bundles on this device, and downloads damaged or missing bundles again. If there are none to check, calls
    /// `listener` once with progress 1.
    static Task CheckAndRecovery(std::string libraryPath, std::string databasePath, std::string url,
                                 RecoveryListener listener);

    /// Receives the fraction of files already checked, the file that is checked next, and the number of damaged files so far.
    using CheckListener = Callback<void(float progress, const aCache& file, int32_t damaged)>;
    /// Checks the bundles on this device synchronously, without repairing them.
    static void Check(const std::string& libraryPath, const std::string& databasePath, const CheckListener& listener);
};
