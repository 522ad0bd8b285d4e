#pragma once

#include "core/MonoSingleton.h"
#include "engine/Log.h"

#include <array>
#include <functional>
#include <span>
#include <string>
#include <utility>

class Label;
template <class Entry> class LogFile;

/// Writes the engine log to a file in the data folder while the game runs, and, when IsNetworkLog is on,
/// every frame that is exchanged with the game server to another. Both are JSON arrays with a record on each
/// line. Producers only queue their records; a thread for each file writes them, so that logging never holds
/// up the game.
class FileLogManager : public MonoSingleton<FileLogManager>
{
public:
    using Bytes = std::span<const uint8_t>;

    // Set before Setup; later by SwitchNetworkLog.
    inline static std::atomic<bool> IsNetworkLog = false;
    inline static bool IsPacketLog = false;
    inline static bool IsPacketProcTimeLog = false;

    FileLogManager();
    ~FileLogManager() override;

    /// Starts writing; what was logged before comes first. Does nothing when it is writing already.
    void Setup(const std::string& fileName);
    /// Each time into a new file.
    void SwitchNetworkLog(bool on);

    /// Any thread: a message of the engine log.
    void HandleLog(const std::string& logString, const std::string& stackTrace, Log::Type type);
    /// Any thread, only while IsNetworkLog is on: a frame that was sent (type 0) or received, whole or in
    /// parts.
    void NetworkLog(int type, Bytes data) { NetworkLog(type, std::span(&data, 1)); }
    void NetworkLog(int type, std::span<const Bytes> data);

    /// The first bytes in hexadecimal; all of them when max is less than 1.
    static std::string ByteArrayToString(Bytes datas, int max) { return ByteArrayToString(std::span(&datas, 1), max); }
    static std::string ByteArrayToString(std::span<const Bytes> datas, int max);

    /// What the traffic box says: sent, received, and the receive buffer.
    std::array<std::string, 3> TrafficLines() const;
    /// Who knows how many bytes of the receive buffer are in use, and how many it holds.
    void SetBufferSource(std::function<std::pair<int64_t, int64_t>()> source) { mBufferSource = std::move(source); }

protected:
    void Initializations() override;
    void Destroy() override;
    void updated() override;
    /// It goes on until it is destroyed: what else ends meanwhile has things to log.
    void quitting() override {}

private:
    struct logEntry;
    struct logNetwork;

    /// A total of bytes, and how many of them came during the last full second.
    struct Traffic
    {
        std::atomic<int64_t> bytes = 0;
        int64_t oldBytes = 0, perSecond = 0;

        void update();
        std::string line(const std::string& name) const;
    };

    /// A box in the top left corner, with the TrafficLines below one another.
    void drawTrafficBox();

    std::unique_ptr<LogFile<logEntry>> mLog;
    std::unique_ptr<LogFile<logNetwork>> mNetLog;
    Traffic mSend, mRecve;
    double mUpdateTime = 0;
    std::function<std::pair<int64_t, int64_t>()> mBufferSource;
    Ref<Label> mTrafficBox;
};
