#pragma once

#include "core/MonoSingleton.h"
#include "engine/Log.h"

#include <array>
#include <filesystem>
#include <functional>
#include <span>
#include <string>
#include <utility>

class Label;
template <class Entry> class LogFile;

/// Writer of two log files in the data folder: the engine log, and an optional network log with the first bytes of the frames
/// exchanged with the game server. Each file is a JSON array with one record per line, and has its own writer thread.
class FileLogManager : public MonoSingleton<FileLogManager>
{
public:
    using Bytes = std::span<const uint8_t>;

    // Set before Setup(); later use SwitchNetworkLog().
    inline static std::atomic<bool> IsNetworkLog = false;
    inline static bool IsPacketLog = false;
    inline static bool IsPacketProcTimeLog = false;

    FileLogManager();
    ~FileLogManager() override;

    /// Starts the engine log `fileName` in App::dataPath(), and the network log if IsNetworkLog is on. Does nothing if the
    /// engine log is already started there.
    void Setup(const std::string& fileName);
    /// Starts a new network log if `on`, otherwise ends the current one. Does nothing if IsNetworkLog equals `on`.
    void SwitchNetworkLog(bool on);

    /// Adds a message to the engine log. Any thread.
    void HandleLog(const std::string& logString, const std::string& stackTrace, Log::Type type);
    /// Adds a frame to the network log. Can be called on any thread, but only while IsNetworkLog is on. `type`: 0 for a sent
    /// frame, 1 for a received one.
    void NetworkLog(int type, Bytes data) { NetworkLog(type, std::span(&data, 1)); }
    void NetworkLog(int type, std::span<const Bytes> data);

    /// Returns the first `max` bytes in hexadecimal; all if `max` is less than 1.
    static std::string ByteArrayToString(Bytes datas, int max) { return ByteArrayToString(std::span(&datas, 1), max); }
    static std::string ByteArrayToString(std::span<const Bytes> datas, int max);

    /// Returns the text of the traffic display: sent, received, receive buffer.
    std::array<std::string, 3> TrafficLines() const;
    /// Sets a function that returns the used bytes and the capacity of the receive buffer.
    void SetBufferSource(std::function<std::pair<int64_t, int64_t>()> source) { mBufferSource = std::move(source); }

protected:
    void Initializations() override;
    void Destroy() override;
    void updated() override;
    /// Does nothing, so that instance() stays available while the game quits.
    void quitting() override {}

private:
    struct logEntry;
    struct logNetwork;

    /// Byte counter that also measures the bytes per second, if update() is called once per second.
    struct Traffic
    {
        std::atomic<int64_t> bytes = 0;
        int64_t oldBytes = 0, perSecond = 0;

        void update();
        std::string line(const std::string& name) const;
    };

    /// Shows the TrafficLines in the top left corner.
    void drawTrafficBox();

    std::filesystem::path mFolder; // of the engine log
    std::unique_ptr<LogFile<logEntry>> mLog;
    std::unique_ptr<LogFile<logNetwork>> mNetLog;
    Traffic mSend, mRecve;
    double mUpdateTime = 0;
    std::function<std::pair<int64_t, int64_t>()> mBufferSource;
    Ref<Label> mTrafficBox;
};
