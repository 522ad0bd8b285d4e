/*
 * Tests the log files for messages and network traffic, down to their exact text. The fixture
 * fixes the clock and the time zone and gives each process its own folder, so the time in a record
 * is known beforehand. Records are written in the background: a test either polls the file or ends
 * the manager, which completes it, before reading. Write failures are provoked with /dev/full,
 * where each write fails for lack of space.
 */
#include "core/FileLogManager.h"
#include "../engine/TimeZone.h"
#include "core/LogFile.h"
#include "engine/App.h"
#include "engine/Frame.h"
#include "engine/Scene.h"
#include "engine/Time.h"
#include "engine/ui/Label.h"
#include "engine/ui/UIRoot.h"

#include <gtest/gtest.h>

#include <fstream>
#include <thread>

namespace
{
class FileLogManagerTest : public testing::Test
{
protected:
    FileLogManagerTest()
    {
        App::setDataPath(folder);
        Time::setFrameStep(0.5);
        Time::setUtcNow(DateTime(2024, 1, 2, 9, 5, 3, 7));
        Log::printInformation(false);
    }
    ~FileLogManagerTest() override { std::filesystem::remove_all(folder); }

    std::string file(const std::string& name)
    {
        std::ifstream file(folder / name);
        return std::string(std::istreambuf_iterator<char>(file), {});
    }
    void end()
    {
        // Destruction is completed by the next frame; only then does the file have its closing
        // bracket.
        FileLogManager::Get()->object()->destroy();
        Frame::run();
    }
    /// Ends the manager, and returns the contents of the file.
    std::string fileAtEnd(const std::string& name)
    {
        end();
        return file(name);
    }

    // Set before the constructor's body runs, so 9:05:03.007 UTC is logged as 09:05:03.007.
    const TimeZone greenwich{"UTC"};
    const std::filesystem::path folder = testing::TempDir() + "/log" + std::to_string(getpid());
};
using Bytes = std::vector<uint8_t>;
} // namespace

TEST_F(FileLogManagerTest, WritesMessagesLoggedBeforeSetup)
{
    const auto manager = FileLogManager::instance();
    // Logged before there is a file, so the manager has to keep it until Setup.
    Log::write(Log::Warning, "abc", "trace");
    std::ofstream(folder / "client.log") << "an old and longer file, which is replaced";
    manager->Setup("client.log");
    // A second Setup changes nothing: other.log must not appear.
    manager->Setup("other.log");
    // No comma or line break at the end: the separator is written together with the next record,
    // and the bracket at the end.
    const std::string first = R"([
{"data":"09:05:03.007","type":2,"log":"abc","stackTrace":"trace"})";
    for (int i = 0; i < 500 && file("client.log") != first; ++i)
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
    EXPECT_EQ(file("client.log"), first); // written at once, not only at the end
    EXPECT_EQ(status(folder / "client.log").permissions(), std::filesystem::perms(0600))
        << "the log contains private chats";

    // Logs from another thread; join makes sure the message is in before the manager ends. Quotes
    // and control characters are escaped, the Korean letter stays as it is.
    std::thread([] { Log::information("검\"\n\x01"); }).join();
    EXPECT_EQ(fileAtEnd("client.log"),
              first + ",\n" + R"({"data":"09:05:03.007","type":3,"log":"검\"\n\u0001","stackTrace":""}
]
)");
    EXPECT_FALSE(std::filesystem::exists(folder / "other.log"));
    EXPECT_FALSE(std::filesystem::exists(folder / "network.log"));
}

TEST_F(FileLogManagerTest, WritesUntilTheProgramHasEnded)
{
    struct Late : Component
    {
        // Called while the program shuts down. The message must still get into the file, ahead of
        // the closing bracket.
        void destroyed() override { Log::information("late"); }
    };
    FileLogManager::instance()->Setup("client.log");
    GameObject::create("late")->add<Late>();
    Frame::quit();
    Frame::run();
    const std::string text = file("client.log");
    EXPECT_NE(text.find("late"), text.npos);
    EXPECT_TRUE(text.ends_with("}\n]\n")) << text;
}

TEST_F(FileLogManagerTest, ReportsFilesThatCannotBeWritten)
{
    std::string failures;
    const auto manager = FileLogManager::instance();
    Log::subscribe(Log::Subscriber([&](const std::string& text, const std::string&, Log::Type) { failures += text; }));
    std::filesystem::create_symlink("/dev/full", folder / "full.log");
    // A folder of this name keeps the network log from being opened, while full.log opens and
    // fails on writing.
    std::filesystem::create_directory(folder / "network.log");
    FileLogManager::IsNetworkLog = true;
    manager->Setup("full.log");
    manager->NetworkLog(0, Bytes(10));
    for (int i = 0; i < 10; ++i) Log::information("a line");
    end();
    EXPECT_NE(failures.find("full.log"), failures.npos) << failures;
    EXPECT_NE(failures.find("network.log"), failures.npos) << failures;
}

TEST_F(FileLogManagerTest, DropsRecordsAfterAWriteError)
{
    struct Line
    {
        Json toJson() const { return "line"; }
        void release() {}
    };
    auto leaveEmpty = [](Line&) {};
    LogFile<Line> log;
    // Before start there is no file, and records are accepted to be written later.
    EXPECT_TRUE(log.add(leaveEmpty));
    log.start("/dev/full");
    // The error is found in the background, so add goes on accepting for a while. This waits 500
    // times 10 ms, about 5 seconds, at most.
    for (int i = 0; i < 500 && log.add(leaveEmpty); ++i) std::this_thread::sleep_for(std::chrono::milliseconds(10));
    EXPECT_FALSE(log.add(leaveEmpty));
}

TEST_F(FileLogManagerTest, LogsFramesAndTheirTraffic)
{
    FileLogManager::IsNetworkLog = true;
    const auto manager = FileLogManager::instance();
    manager->Setup("client.log");
    manager->NetworkLog(0, Bytes(10, 0xAB));
    const Bytes start(20, 1), rest(80, 0xF2);
    // One received message in two pieces: 20 + 80 bytes are counted and logged as 100.
    const FileLogManager::Bytes parts[] = {start, rest};
    manager->NetworkLog(1, parts);

    manager->SetBufferSource([] { return std::pair(1234, 65536 + 1023); });
    using Lines = std::array<std::string, 3>;
    // Rates are 0 until a second has passed, two frames of 0.5. The queue's 66,559 bytes are 64.99
    // kb and are rounded down to 64.
    EXPECT_EQ(manager->TrafficLines(), (Lines{"Send : 10b / 00b/s", "Recv : 100b / 00b/s", "Queue : 1,234b / 64kb"}));
    Frame::run();
    Frame::run();
    EXPECT_EQ(manager->TrafficLines()[0], "Send : 10b / 10b/s");
    // A larger unit starts only above 1024: 1,024 bytes stay in b and 1,025 become 01.00kb. The
    // rate is the growth since the line before, such as 1,023 - 10 = 1,013.
    const std::pair<size_t, const char*> totals[] = {
        {1023, "Send : 1,023b / 1,013b/s"},    {1024, "Send : 1,024b / 01b/s"},
        {1025, "Send : 01.00kb / 01b/s"},      {1'048'576, "Send : 1,024.00kb / 1,047,551b/s"},
        {1'048'577, "Send : 01.00mb / 01b/s"},
    };
    size_t sent = 10;
    for (const auto& [total, line] : totals) {
        // Sends just the difference to the next total, and stores that total for the next round.
        manager->NetworkLog(0, Bytes(total - std::exchange(sent, total)));
        Frame::run();
        Frame::run();
        EXPECT_EQ(manager->TrafficLines()[0], line);
    }

    GameObject::create("UIRoot")->add<UIRoot>();
    Frame::run();
    EXPECT_TRUE(Scenes::findComponent<Label>()->text().starts_with("Network\nSend : 01.00mb"));
    FileLogManager::IsNetworkLog = false;
    // Switching the flag off removes the label in the next frame.
    Frame::run();
    EXPECT_FALSE(Scenes::findComponent<Label>());

    const std::string text = fileAtEnd("network.log");
    const std::string twenty = "0101010101010101010101010101010101010101";
    // The record gives the full length, 100, but only the first 24 bytes as data: all 20 of the
    // first piece and 4 of the second.
    EXPECT_TRUE(text.starts_with("[\n"
                                 R"({"date":"09:05:03.007","type":"S","length":10,"data":"abababababababababab"},)"
                                 "\n"
                                 R"({"date":"09:05:03.007","type":"R","length":100,"data":")" +
                                 twenty + "f2f2f2f2\"},\n"))
        << text;
    // A limit of 0 means no limit: 80 bytes give two digits each.
    EXPECT_EQ(FileLogManager::ByteArrayToString(rest, 0).size(), 160u);
}
