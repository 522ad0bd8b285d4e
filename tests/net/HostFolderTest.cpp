/*
 * Checks how the client's data is divided into one folder per host, so that a sign-in or device
 * key made at one host is not used at another. The fixture writes the undivided data of an earlier
 * client, then simulates starts: divide the old data, open the folder used last, enter the folder
 * of the host. App::dataPath and Settings are shared state which each start redirects, so the
 * order of these calls matters. Later tests cover the settings that follow the player, and hosts
 * that are told apart by their keys.
 */
#include "net/HostFolder.h"

#include "../engine/TemporaryFolder.h"
#include "device/NativeManager.h"
#include "engine/App.h"
#include "engine/Base64.h"
#include "engine/Files.h"
#include "engine/Gzip.h"
#include "engine/Localization.h"
#include "engine/Settings.h"
#include "engine/Sha256.h"
#include "net/SessionService.h"
#include "net/StartupServices.h"

#include <fstream>
#include <gtest/gtest.h>

namespace
{
class HostFolderTest : public testing::Test
{
protected:
    const TemporaryFolder folder;
    const std::filesystem::path data = folder.path / ".data";

    /// Creates the data of an earlier client version, which had one folder for all hosts. `url`: the host that was used last.
    void playedLastAt(const std::string& url) const
    {
        App::setDataPath(data);
        std::ofstream(data / "device-id") << "key\n"; // pasted by the player
        // The list of services is stored as BSON, packed with gzip and written as Base64 text. It
        // holds the only record of the host's address, as divide gets nothing but the path.
        const auto directory = toJson(StartupServices::Services{.defaults = {{.url = url}}}).bson();
        Settings::setText(StartupServices::StartupKey,
                          toBase64(gzip({reinterpret_cast<const char*>(directory.data()), directory.size()})));
        Settings::setText(SessionService::STORE_SESSION_KEY, "connect.sid=1");
        Settings::setText("AuthStates", "a guest");
        Settings::setText(Localization::settingsKey, "English");
        Settings::save();
    }
    /// Simulates the next start of the client with `host`. Returns the sign-in and the device key from the folder of this host,
    /// such as "a guest with key" or "nobody with no key".
    std::string playerAt(const std::string& host) const
    {
        HostFolder::divide(data);
        const HostFolder hosts(data, HostFolder::addressOf(host));
        // The folder used last is opened before the host is entered, because a new host has no
        // settings of its own and the language must come from there.
        App::setDataPath(hosts.lastOfAll());
        hosts.enter(host);
        const std::string key = HostFolder::numberIn(App::dataPath());
        EXPECT_EQ(Settings::text(Localization::settingsKey), "English");
        // The old data contains a session cookie, and it must be gone at every host, even at the
        // one it came from.
        EXPECT_EQ(Settings::text(SessionService::STORE_SESSION_KEY), "");
        return Settings::text("AuthStates", "nobody") + " with " + (key.empty() ? "no key" : key);
    }
};
} // namespace

TEST_F(HostFolderTest, EachHostAddressHasOneFolder)
{
    // Different spellings must give one address, or a player would have several accounts at one
    // host. Case, a final dot, leading zeros of the port and the scheme are dropped, a missing
    // port becomes 8080, and IPv6 addresses are shortened.
    for (const auto& [typed, address] : std::initializer_list<std::pair<const char*, const char*>>{
             {"192.168.1.20:8080", "192.168.1.20:8080"},
             {"Game.Example.:08080", "game.example:8080"},
             {"game.example", "game.example:8080"},
             {"http://192.168.1.20:8080/", "192.168.1.20:8080"},
             {"HTTP://game.example", "game.example:8080"},
             {"LOCALHOST:8080", "127.0.0.1:8080"},
             {"[0:0::1]:8080", "[::1]:8080"},
             {"[::1]", "[::1]:8080"},
         })
        EXPECT_EQ(HostFolder::addressOf(typed), address);
    // The address becomes part of a folder name, so separators and dots that could lead out of the
    // folder are refused. Ports must be in the range from 1 to 65535, and an IPv6 address needs
    // brackets.
    for (const char* refused : {"",         ":8080",        ".",       "..",   "../..:80", "a..b",
                                "a/b",      "a/../../b:80", "http://", "a\\b", "a b",      "a\n",
                                "::1",      "[a/b]",        "[..]:80", "a:",   "a:0",      "a:65536",
                                "a:8080//", "a:-1",         "me@a:80", "a?b",  "a#b",      "a%2Fb"})
        EXPECT_THROW(HostFolder::addressOf(refused), std::invalid_argument) << refused;
}

TEST_F(HostFolderTest, OldDeviceKeyIsUsedOnlyAtItsHost)
{
    playedLastAt("http://Friend.example:8080/");
    // The stranger is entered first, to show that the old data goes to the recorded host and not
    // to whichever host comes next.
    EXPECT_EQ(playerAt("stranger.example:8080"), "nobody with no key");
    EXPECT_FALSE(NativeManager::GetGenerationUniqueID().starts_with(sha256("key@stranger.example:8080").substr(0, 16)))
        << "the credential for one host depends on that for another one";
    EXPECT_EQ(playerAt("friend.example:8080"), "a guest with key");
    // The key is copied to the folder of the host, not moved.
    EXPECT_EQ(HostFolder::numberIn(data), "key") << "single-player mode keeps the key";
}

TEST_F(HostFolderTest, SinglePlayerStartKeepsTheAccountOfTheHost)
{
    playedLastAt("http://friend.example:8080/");
    HostFolder::divide(data);
    // This writes the old layout again after it was divided. The next call of divide, in playerAt,
    // must neither give this data to the local address nor overwrite what friend.example already
    // has.
    playedLastAt("http://127.0.0.1:40001/"); // the built-in service
    EXPECT_EQ(playerAt("127.0.0.1:40001"), "nobody with no key");
    EXPECT_EQ(playerAt("friend.example:8080"), "a guest with key");
}

TEST_F(HostFolderTest, SettingsAreCopiedToNewHosts)
{
    App::setDataPath(data);
    // From here on, the settings belong to the folder of the first host, since enter changes the
    // data path.
    HostFolder(data, "first.example:80").enter("first");
    Settings::setText(Localization::settingsKey, "English");
    Settings::setText("UserSetting", "quiet");
    Settings::setText("KeyPlaces", "his own");
    for (const char* key : {"FullScreen", "Keys"}) Settings::setInteger(key, 1);
    Settings::save();
    EXPECT_EQ(playerAt("second.example:80"), "nobody with no key");
    EXPECT_EQ(Settings::text("UserSetting"), "quiet");
    EXPECT_EQ(Settings::text("KeyPlaces"), "his own");
    for (const char* key : {"FullScreen", "Keys"}) EXPECT_EQ(Settings::integer(key), 1) << key;

    // The first host's folder still holds the saved value 1. The 0 must win on return, as settings
    // follow the player and not the host.
    Settings::setInteger("FullScreen", 0);
    HostFolder(data, "first.example:80").enter("first");
    EXPECT_EQ(Settings::integer("FullScreen"), 0) << "chosen at the second host";
}

/// A host could choose a key with the same beginning as another host's key, to get the player's credential for that host.
TEST_F(HostFolderTest, HostsAtOneAddressHaveSeparateFolders)
{
    App::setDataPath(data);
    const HostFolder hosts(data, "friend.example:8080");
    std::set<std::filesystem::path> folders;
    // The three keys share their first 16 digits, so folder names made of 8 or 16 digits alone
    // would collide. The empty key is that of a host without one.
    const std::string keys[] = {"0123456789abcdef01234567", "0123456789abcdef89abcdef", "0123456789abcdef76543210", ""};
    for (const std::string& key : keys) {
        EXPECT_FALSE(hosts.find(key));
        hosts.enter(key);
        std::ofstream(App::dataPath() / "device-id") << "his key";
        // The insertion fails if two keys lead to the same folder.
        EXPECT_TRUE(folders.insert(App::dataPath()).second) << App::dataPath();
    }
    // A key that is not found yields an empty path, which is not in the set, so the check fails.
    for (const std::string& key : keys) EXPECT_TRUE(folders.contains(hosts.find(key).value_or("")));

    // A known key leads to its existing folder from a new address too. The empty key proves
    // nothing, so its folder at the new address must not be offered to a host with another key.
    const HostFolder moved(data, "new.example:8080");
    moved.enter(keys[0]);
    EXPECT_TRUE(folders.contains(App::dataPath()));
    moved.enter("");
    std::ofstream(App::dataPath() / "device-id") << "sent without encryption";
    EXPECT_FALSE(moved.find("another key"));
}
