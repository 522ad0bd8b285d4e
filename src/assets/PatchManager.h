#pragma once

#include "assets/AssetDataBase.h"
#include "core/ConcurrentQueue.h"
#include "core/Mode.h"
#include "engine/Component.h"
#include "engine/Http.h"

#include <atomic>
#include <deque>
#include <map>
#include <optional>
#include <string>
#include <thread>

/// Patcher: updates the bundles and the asset catalogue on this device from the patch server:
///
///     patcher->Setup(service->url, {this, &Patch::OnPatch}, false);
///     patcher->Starting();                 // and once more to try again after State::Failed
///
/// In State::CheckDownSize, the patcher waits for DownLoadSizeCheckOK(). An update can be interrupted at any time: the old
/// version stays usable until the new one is complete. The next run continues the update.
class PatchManager : public Component
{
public:
    MODE_STATES(State, Initialize, Checkup, CheckDownSize, StartDownload, FullDownload, Download, Extract, Completed,
                Upgrade, Failed, Destroy)
    enum ErrorCode : int32_t {
        ERROR_CODE_NETWROK = -1,
        ERROR_CODE_FILE_WRITE = -2, // cannot write files
        ERROR_CODE_FILE_SIZE = -3,
        ERROR_CODE_DATA = -4 // damaged or invalid data
    };
    /// Receives the state, the error code and the progress of the patcher. Both progress values are from 0 to 1; in
    /// State::Download, `progress` is that of the current file.
    using Listener = Callback<void(State state, int32_t errorCode, float progress, float totalProgress)>;

    void Setup(std::string url, Listener listener, bool logEnable);
    void Starting();
    /// Confirms the download size, so that the patcher starts the download.
    void DownLoadSizeCheckOK() { mDownLoadSizeCheckOK = true; }
    double GetDownLoadFileSize() const; // in MiB, with two decimals

    /// Whether patching has completed. False again after Reboot(), or once a new PatchManager is created.
    static bool activeState() { return ActiveState; }
    static void Reboot() { ActiveState = false; }

protected:
    void created() override;
    void updated() override;
    void destroyed() override;

private:
    enum class FileType { Asset, Manifast, Patch, Package };
    struct FileEntry
    {
        FileType type{};
        std::string fileName;
        int64_t size = 0;
        int32_t crc = 0; // 0 for archives, whose bundles are checked one by one
    };
    struct Catalogue
    {
        aVersion version;
        std::map<std::string, aFile> bundles; // one asset of each bundle, by UUID
    };
    struct Download
    {
        FileEntry entry;
        std::string address;
        HttpCall call;
        bool isAlone = false; // no other download ran at the same time
    };
    /// Progress in applying the archives of a version, saved for the next run.
    struct FullVersion
    {
        FileType type{};
        int32_t version = 0, index = 0, fileIndex = 0;

        FIELDS(type, version, index, fileIndex)
    };

    void Initialize_Init();
    void Checkup_Init();
    void CheckDownSize_Init();
    void CheckDownSize_Proc();
    void Download_Init();
    void Download_Proc();
    void Extract_Proc();
    void Completed_Init();
    void Upgrade_Init();
    void Failed_Init();

    void SetState(State state);
    void Report(float progress, float totalProgress);
    void Fail(ErrorCode code, const std::string& message);
    void LogTime(const char* text, uint32_t start) const;
    template <class F> void Attempt(F step);
    static ErrorCode CodeOf(const std::exception& error);
    void Stop();

    bool HasArrived(const HttpReply& reply);
    void VersionDownloadListener(const HttpReply& reply);
    static Catalogue ReadCatalogue(const std::string& database);
    static std::optional<Catalogue> ReadLocalCatalogue();
    static bool IsMostlyMissing(const Catalogue& catalogue, int32_t version);
    static bool AppVersionChecker(const aVersion& version);

    void ListDownloads(int32_t current);
    void QueueArchives(FileType type, const std::vector<aData>& archives);
    void QueueManifast();
    void QueueMissing(int32_t version = INT32_MAX);
    void StartOrFinish();
    void DownloadNext();
    void Ask(Download& download) const;
    bool Take(Download& download);

    // On the extraction thread
    void AssetDeompress(const std::stop_token& stop);
    void Apply(const FileEntry& entry, const std::stop_token& stop);
    void ExtractPackageFile(const std::string& archive, const std::stop_token& stop);

    void Install();
    void OptimationDataBase() const;
    static void ForgetMissing();
    void RemoveUnused() const;

    inline static bool ActiveState = false;

    Mode<PatchManager, State> m_Mode{this};
    std::string mUrl;
    Listener mListener;
    bool mLog = true;
    int32_t mErrorCode = 0;

    HttpCall mRequest;
    std::string mAddress; // of mRequest
    std::deque<FileEntry> mDownLoadQueue;
    std::deque<Download> mDownloads; // running downloads, at most two
    bool mOneByOne = false;          // no parallel downloads
    int32_t mDownloadCount = 0, mDownLoadIndex = 0;
    int64_t mDownLoadSize = 0;
    int64_t mListedSize = 0; // including the parts applied by earlier runs; larger downloads need a confirmation
    bool mDownLoadSizeCheckOK = false;

    Catalogue mCatalogue;   // new catalogue; constant during the extraction
    bool mIsUpdate = false; // differs from the catalogue on this device

    ConcurrentQueue<FileEntry> mExtractQueue;
    FullVersion mApplied; // used by the extraction thread while it runs
    int32_t mExtractCount = 0, mExtractFileCount = 0;
    std::atomic<int32_t> mExtractIndex = 0, mExtractFileIndex = 0;
    std::atomic<int32_t> mExtractError = 0; // an ErrorCode
    std::jthread mExtractThread;            // destroyed first, because it uses the other members
};
