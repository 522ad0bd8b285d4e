/*
 * Checks that settings survive saving and loading, that a damaged file is kept aside, and that a
 * failed save can be repeated. Each test has a temporary folder of its own. Values read after
 * restart() come from the file, not from memory.
 */
#include "engine/Settings.h"

#include "engine/App.h"
#include "engine/Files.h"
#include "TemporaryFolder.h"

#include <gtest/gtest.h>
#include <sys/stat.h>

namespace
{
class SettingsTest : public testing::Test
{
protected:
    const TemporaryFolder temporary;
    // Both paths derive from `temporary`, which must therefore be declared first.
    const std::filesystem::path folder = temporary.path, file = folder / "settings.json";

    SettingsTest() { App::setDataPath(folder); }

    /// Discards the settings in memory. The next access loads them from the file.
    void restart()
    {
        App::setDataPath(folder / "elsewhere");
        // This access is needed: it makes the settings load from the other folder, which drops the
        // values in memory.
        Settings::has("");
        App::setDataPath(folder);
    }
};
} // namespace

TEST_F(SettingsTest, RestoresSavedValues)
{
    // Quotes, a line break, a backslash and a character outside ASCII test the escaping and
    // encoding.
    const std::string text = "\"한\"\n\\";
    Settings::setText("text", text);
    Settings::setInteger("integer", INT64_MIN);
    // A whole number, to check that it is still a fraction after loading and not an integer.
    Settings::setFraction("fraction", 2);
    Settings::setInteger("removed", 1);
    ASSERT_TRUE(Settings::save());
    Settings::remove("removed");
    ASSERT_TRUE(Settings::save());
    // Not saved, so restart() has to bring back INT64_MIN.
    Settings::setInteger("integer", 7);
    restart();

    EXPECT_EQ(Settings::text("text"), text);
    EXPECT_EQ(Settings::integer("integer"), INT64_MIN);
    EXPECT_EQ(Settings::fraction("fraction"), 2);
    EXPECT_FALSE(Settings::has("removed"));

    // Values of another type give the default.
    EXPECT_EQ(Settings::text("integer", "none"), "none");
    EXPECT_EQ(Settings::integer("fraction", -1), -1);
    EXPECT_EQ(Settings::fraction("integer", 0.5), 0.5);
    EXPECT_EQ(Settings::integer("text", -1), -1);

    Settings::removeAll();
    ASSERT_TRUE(Settings::save());
    restart();
    EXPECT_FALSE(Settings::has("text"));
}

TEST_F(SettingsTest, KeepsADamagedFileAsideAndStartsEmpty)
{
    // An empty file, an object that is cut off, and valid JSON that is not an object.
    for (const std::string damaged : {"", "{\"a\": 1", "[1]"}) {
        SafeFile broken(file);
        broken.write(damaged);
        broken.commit();
        restart();
        EXPECT_EQ(Settings::integer("a", 5), 5);
        EXPECT_EQ(readFile(folder / "settings.json.damaged"), damaged);

        Settings::setInteger("a", 2);
        EXPECT_TRUE(Settings::save());
        restart();
        EXPECT_EQ(Settings::integer("a"), 2);
    }
}

TEST_F(SettingsTest, FailedSaveIsReportedAndCanBeRepeated)
{
    Settings::setText("SessionCookie", "secret");
    // A folder with contents at the path of the file makes the save fail.
    create_directories(file / "in the way");
    EXPECT_FALSE(Settings::save());
    remove_all(file);
    EXPECT_TRUE(Settings::save());

    struct stat status
    {
    };
    ASSERT_EQ(stat(file.c_str(), &status), 0);
    EXPECT_EQ(status.st_mode & 0777, 0600u);
    EXPECT_FALSE(exists(folder / "settings.json.part"));
}
