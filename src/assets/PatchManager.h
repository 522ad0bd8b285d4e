#pragma once

#include "core/Mode.h"
#include "engine/Callback.h"
#include "engine/Component.h"

#include <string>

/// Brings the bundles and the catalogue on this device up to date with the patch server.
///
///     patcher->Setup(service->url, {this, &Patch::OnPatch}, false);
///     patcher->Starting();                 // and once more to try again after State::Failed
///
/// In State::CheckDownSize it waits for DownLoadSizeCheckOK. It can be stopped at any moment, also by a power cut: the
/// bundles on this device always fit the catalogue on it, and the next run goes on with the archive that was not done.
class PatchManager : public Component
{
public:
    MODE_STATES(State, Initialize, Checkup, CheckDownSize, StartDownload, FullDownload, Download, Extract, Completed,
                Upgrade, Failed, Destroy)
    enum ErrorCode : int32_t { ERROR_CODE_NETWROK = -1, ERROR_CODE_FILE_WRITE = -2, ERROR_CODE_FILE_SIZE = -3 };
    /// Both kinds of progress go from 0 to 1: of the file on its way, and of all.
    using Listener = Callback<void(State state, int32_t errorCode, float progress, float totalProgress)>;

    void Setup(std::string url, Listener listener, bool logEnable);
    void Starting();
    /// The player agrees to download so much.
    void DownLoadSizeCheckOK();
    double GetDownLoadFileSize() const; // in MiB, with two decimals

    /// Whether a run has been completed since the program started, or since Reboot().
    static bool activeState();
    static void Reboot();
};
