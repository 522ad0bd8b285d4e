#include "net/HostFolder.h"
#include "net/DeviceNumber.h"

#include "../engine/TemporaryFolder.h"
#include "device/NativeManager.h"
#include "engine/App.h"
#include "engine/Base64.h"
#include "engine/Files.h"
#include "engine/Gzip.h"
#include "engine/Localization.h"
#include "engine/Settings.h"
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

    /// Who has played with a version that had one folder for all: last at this host.
    void playedLastAt(const std::string& url) const
    {
        App::setDataPath(data);
        std::ofstream(data / "device-id") << "key\n"; // he has pasted it
        const auto directory = toJson(StartupServices::Services{.defaults = {{.url = url}}}).bson();
        Settings::setText(StartupServices::StartupKey,
                          toBase64(gzip({reinterpret_cast<const char*>(directory.data()), directory.size()})));
        Settings::setText(SessionService::STORE_SESSION_KEY, "connect.sid=1");
        Settings::setText("AuthStates", "a guest");
        Settings::setText(Localization::settingsKey, "English");
        Settings::save();
    }
    /// "a guest with key", as the next run finds it
    std::string playerAt(const std::string& host) const
    {
        HostFolder::divide(data);
        App::setDataPath(HostFolder::enter(data, HostFolder::addressOf(host)));
        const std::string key = HostFolder::numberIn(App::dataPath());
        EXPECT_EQ(Settings::text(Localization::settingsKey), "English");
        EXPECT_EQ(Settings::text(SessionService::STORE_SESSION_KEY), "");
        return Settings::text("AuthStates", "nobody") + " with " + (key.empty() ? "no key" : key);
    }
};
} // namespace

TEST_F(HostFolderTest, AnAddressHasOneFolder)
{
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
    for (const char* refused : {"",         ":8080",        ".",       "..",   "../..:80", "a..b",
                                "a/b",      "a/../../b:80", "http://", "a\\b", "a b",      "a\n",
                                "::1",      "[a/b]",        "[..]:80", "a:",   "a:0",      "a:65536",
                                "a:8080//", "a:-1",         "me@a:80", "a?b",  "a#b",      "a%2Fb"})
        EXPECT_THROW(HostFolder::addressOf(refused), std::invalid_argument) << refused;
}

TEST_F(HostFolderTest, OnlyTheHostThatKnowsThePlayerGoesOnKnowingHim)
{
    playedLastAt("http://Friend.example:8080/");
    EXPECT_EQ(playerAt("stranger.example:8080"), "nobody with no key");
    EXPECT_TRUE(
        NativeManager::GetGenerationUniqueID().starts_with(DeviceNumber::markOf("key", "stranger.example:8080")))
        << "by which only a host that has his key finds him";
    EXPECT_EQ(playerAt("friend.example:8080"), "a guest with key");
    EXPECT_EQ(HostFolder::numberIn(data), "key") << "who plays alone goes on as well";
}

TEST_F(HostFolderTest, WhoPlaysAloneFirstKeepsHisCharacterAtTheHost)
{
    playedLastAt("http://friend.example:8080/");
    HostFolder::divide(data);
    playedLastAt("http://127.0.0.1:40001/"); // the service that is brought along
    EXPECT_EQ(playerAt("127.0.0.1:40001"), "nobody with no key");
    EXPECT_EQ(playerAt("friend.example:8080"), "a guest with key");
}

TEST_F(HostFolderTest, WhatThePlayerHasChosenGoesAlongToNewHosts)
{
    App::setDataPath(HostFolder::enter(data, "first.example:80"));
    Settings::setText(Localization::settingsKey, "English");
    Settings::setText("UserSetting", "quiet");
    Settings::setText("KeyPlaces", "his own");
    Settings::setInteger("FullScreen", 1);
    Settings::save();
    EXPECT_EQ(playerAt("second.example:80"), "nobody with no key");
    EXPECT_EQ(Settings::text("UserSetting"), "quiet");
    EXPECT_EQ(Settings::text("KeyPlaces"), "his own");
    EXPECT_EQ(Settings::integer("FullScreen"), 1);
}

TEST_F(HostFolderTest, WhoHostsIsTheSameAsWhenHePlaysAlone)
{
    const std::string host = "127.0.0.1:8080";
    HostFolder::enter(data, host); // before he had started the service
    EXPECT_EQ(HostFolder::enter(data, host, true), data);
    std::ofstream(data / "hosts" / host / "device-id") << "his key";
    EXPECT_EQ(HostFolder::enter(data, host, true), data / "hosts" / host) << "where he has a character already";
}
