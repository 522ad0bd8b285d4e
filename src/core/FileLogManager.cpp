/*
 * Writes log messages and network packets as JSON records to two log files, and shows the traffic
 * on screen. Log calls HandleLog from Initializations until Destroy, while Setup picks the folder
 * and starts the files. NetworkLog records a shortened dump but adds the full length to mSend or
 * mRecve. While IsNetworkLog is on, updated turns these totals into rates about once a second and
 * refreshes the box on each call.
 */
#include "core/FileLogManager.h"

#include "core/LogFile.h"
#include "core/StringMng.h"
#include "engine/App.h"
#include "engine/Json.h"
#include "engine/Time.h"
#include "engine/ui/Label.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/UIRoot.h"

#include <climits>

namespace
{
constexpr int DUMP_SIZE = 24; // logged bytes of a frame

std::string clockText(DateTime time) { return time.text("HH:mm:ss.fff"); }
} // namespace

struct FileLogManager::logEntry
{
    // The time of the message, written under "data"; logNetwork writes its time as "date" and
    // keeps "data" for the bytes.
    DateTime data;
    Log::Type type = Log::Information;
    std::string log, stackTrace;

    Json toJson() const
    {
        return Json::object({{"data", clockText(data)}, {"type", +type}, {"log", log}, {"stackTrace", stackTrace}});
    }
    void release()
    {
        type = Log::Information;
        log.clear();
        stackTrace.clear();
    }
};

struct FileLogManager::logNetwork
{
    DateTime date;
    char type = 'S';
    // Of the whole packet, while `data` holds at most DUMP_SIZE bytes of it, as hex digits.
    int32_t length = 0;
    std::string data;

    Json toJson() const
    {
        return Json::object(
            {{"date", clockText(date)}, {"type", std::string(1, type)}, {"length", length}, {"data", data}});
    }
    void release() { data.clear(); }
};

FileLogManager::FileLogManager()
    : mLog(std::make_unique<LogFile<logEntry>>()), mNetLog(std::make_unique<LogFile<logNetwork>>())
{
}

// Defined here because the unique_ptr members can destroy a LogFile only where its type is
// complete, and logEntry and logNetwork are defined in this file.
FileLogManager::~FileLogManager() = default;

void FileLogManager::Initializations()
{
    Log::subscribe({this, &FileLogManager::HandleLog});
    mUpdateTime = Time::real() + 1;
}

void FileLogManager::Destroy()
{
    Log::unsubscribe({this, &FileLogManager::HandleLog});
    mLog->stop();
    mNetLog->stop();
}

void FileLogManager::Setup(const std::string& fileName)
{
    // Once the data path has changed, a new call restarts the logs in the new folder. For the same
    // folder, even another fileName changes nothing.
    if (mLog->isStarted() && mFolder == App::dataPath()) return;
    mLog->stop();
    mNetLog->stop();
    mFolder = App::dataPath();
    mLog->start(mFolder / fileName);
    if (IsNetworkLog)
        mNetLog->start(App::dataPath() / "network.log");
    else
        mNetLog->end(); // no thread would write the records
}

void FileLogManager::SwitchNetworkLog(bool on)
{
    if (on == IsNetworkLog) return;
    // Started before the flag is set: if this throws, the network log still counts as off.
    if (on) mNetLog->start(App::dataPath() / "network.log");
    IsNetworkLog = on;
    if (!on) mNetLog->stop();
}

void FileLogManager::HandleLog(const std::string& logString, const std::string& stackTrace, Log::Type type)
{
    mLog->add([&](logEntry& entry) {
        entry.data = Time::now();
        entry.type = type;
        entry.log = logString;
        entry.stackTrace = stackTrace;
    });
}

void FileLogManager::NetworkLog(int type, std::span<const Bytes> data)
{
    size_t length = 0;
    for (const Bytes part : data) length += part.size();
    mNetLog->add([&](logNetwork& entry) {
        entry.date = Time::now();
        entry.type = type == 0 ? 'S' : 'R';
        entry.length = static_cast<int32_t>(length);
        entry.data = ByteArrayToString(data, DUMP_SIZE);
    });
    (type == 0 ? mSend : mRecve).bytes += static_cast<int64_t>(length);
}

std::string FileLogManager::ByteArrayToString(std::span<const Bytes> datas, int max)
{
    constexpr char digits[] = "0123456789abcdef";
    // Below 1 means no limit. With 24, parts of 20 and 10 bytes give 20 and 4 bytes, thus 48
    // digits; further parts add nothing.
    size_t left = max < 1 ? std::string::npos : static_cast<size_t>(max);
    std::string text;
    for (const Bytes part : datas) {
        const Bytes shown = part.first(std::min(part.size(), left));
        left -= shown.size();
        for (const uint8_t byte : shown) {
            text += digits[byte >> 4];
            text += digits[byte & 15];
        }
    }
    return text;
}

// ---- Traffic display

void FileLogManager::updated()
{
    if (!IsNetworkLog) {
        if (mTrafficBox) mTrafficBox->panel()->object()->destroy();
        return;
    }
    if (Time::real() >= mUpdateTime) {
        // Counted from now, not from when it was due. After a long frame, perSecond covers more
        // than one second, because it is not divided by the elapsed time.
        mUpdateTime = Time::real() + 1;
        mSend.update();
        mRecve.update();
    }
    drawTrafficBox();
}

void FileLogManager::Traffic::update()
{
    // Read once, so bytes added meanwhile fall into the next second instead of being lost. A total
    // of 5000 after 3000 gives 2000.
    const int64_t now = bytes; // other threads increment it
    perSecond = now - std::exchange(oldBytes, now);
}

std::string FileLogManager::Traffic::line(const std::string& name) const
{
    constexpr int64_t kilobyte = 1024, megabyte = 1024 * kilobyte;
    const int64_t total = bytes;
    auto write = [&](const char* format, auto amount) { return name + StringMng::Format(format, amount, perSecond); };
    // Strictly greater: 1024 bytes are still written as bytes, 1536 as 1.5 kilobytes.
    if (total > megabyte) return write(" : {0:0,0.00}mb / {1:0,0}b/s", static_cast<double>(total) / megabyte);
    if (total > kilobyte) return write(" : {0:0,0.00}kb / {1:0,0}b/s", static_cast<double>(total) / kilobyte);
    return write(" : {0:0,0}b / {1:0,0}b/s", total);
}

std::array<std::string, 3> FileLogManager::TrafficLines() const
{
    const auto [used, capacity] = mBufferSource ? mBufferSource() : std::pair<int64_t, int64_t>();
    return {mSend.line("Send"), mRecve.line("Recv"),
            StringMng::Format("Queue : {0:0,0}b / {1:0,0}kb", used, capacity / 1024)};
}

void FileLogManager::drawTrafficBox()
{
    const auto root = UIRoot::find();
    if (!root) return;
    if (!mTrafficBox) {
        const auto panel = GameObject::create("Network", object())->add<Panel>();
        panel->setDepth(INT_MAX);
        const auto background = panel->object()->add<Sprite>();
        background->setPivot(Pivot::TopLeft);
        background->setSize(200, 85);
        background->setColor({0, 0, 0, 0.6f});
        mTrafficBox = GameObject::create("Lines", panel->object())->add<Label>();
        mTrafficBox->setPivot(Pivot::TopLeft);
        mTrafficBox->setFontSize(14);
        mTrafficBox->setDepth(1);
        mTrafficBox->object()->setPosition({8, -4, 0});
    }
    const auto [send, receive, queue] = TrafficLines();
    mTrafficBox->setText("Network\n" + send + '\n' + receive + '\n' + queue);
    // Ten units in from the top left corner, measured from the centre: a root of 1280 by 720 gives
    // (-630, 350). Set on each call, so the box follows a change of the root's size.
    mTrafficBox->panel()->object()->setWorldPosition(
        {10 - static_cast<float>(root->activeWidth()) / 2, static_cast<float>(root->activeHeight()) / 2 - 10, 0});
}
