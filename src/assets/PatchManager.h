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

/// Brings the bundles and the catalogue on this device up to date with the patch server.
///
///     patcher->Setup(service->url, {this, &Patch::OnPatch}, false);
///     patcher->Starting();                 // and once more to try again after State::Failed
///
/// In State::CheckDownSize it waits for DownLoadSizeCheckOK. It can be stopped at any moment, also by a power cut: bundles
/// of the new version come beside those of the old one, then the new catalogue takes the old one's place, and then what
/// it does not name is removed. The next run goes on with the archive that was not done, and fetches by itself each
/// bundle that is missing or cut off.
class PatchManager : public Component
{
public:
    MODE_STATES(State, Initialize, Checkup, CheckDownSize, StartDownload, FullDownload, Download, Extract, Completed,
                Upgrade, Failed, Destroy)
    enum ErrorCode : int32_t {
        ERROR_CODE_NETWROK = -1,
        ERROR_CODE_FILE_WRITE = -2, // this device cannot keep it
        ERROR_CODE_FILE_SIZE = -3,
        ERROR_CODE_DATA = -4 // what has arrived is damaged, or no honest host's
    };
    /// Both kinds of progress go from 0 to 1: of the file on its way, and of all.
    using Listener = Callback<void(State state, int32_t errorCode, float progress, float totalProgress)>;

    void Setup(std::string url, Listener listener, bool logEnable);
    void Starting();
    /// The player agrees to download so much.
    void DownLoadSizeCheckOK() { mDownLoadSizeCheckOK = true; }
    double GetDownLoadFileSize() const; // in MiB, with two decimals

    /// Whether a run has been completed since the program started, or since Reboot().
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
        int32_t crc = 0; // not of archives: their bundles are checked one by one
    };
    struct Catalogue
    {
        aVersion version;
        std::map<std::string, aFile> bundles; // by UUID, one asset of each
    };
    struct Download
    {
        FileEntry entry;
        std::string address;
        HttpCall call;
        bool isAlone = false; // there was no other meanwhile
    };
    /// How far the archives of a version have been applied.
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
    std::string mAddress; // of the request
    std::deque<FileEntry> mDownLoadQueue;
    std::deque<Download> mDownloads; // on their way, two at most
    bool mOneByOne = false;          // or rather one
    int32_t mDownloadCount = 0, mDownLoadIndex = 0;
    int64_t mDownLoadSize = 0;
    int64_t mListedSize = 0; // with what earlier runs have applied; no more is downloaded without a question
    bool mDownLoadSizeCheckOK = false;

    Catalogue mCatalogue;   // what the bundles are to be like; it stays as it is while there is something to extract
    bool mIsUpdate = false; // it is newer than the one on this device

    ConcurrentQueue<FileEntry> mExtractQueue;
    FullVersion mApplied; // the extraction thread's while there is something to extract
    int32_t mExtractCount = 0, mExtractFileCount = 0;
    std::atomic<int32_t> mExtractIndex = 0, mExtractFileIndex = 0;
    std::atomic<int32_t> mExtractError = 0; // an ErrorCode
    std::jthread mExtractThread;            // goes first: it uses the others
};
