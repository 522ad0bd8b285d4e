/*
 * Checks what clients keep when the service restarts. The first test plays with the game's client
 * against a chain of services, each started on a copy of the data of the one before, and expects
 * it to hunt on. The SavedSessionsTest cases use PlainClient, and destroy and create the service
 * on the same folder. They carry the cookie of the web requests and the token of the game login
 * across the restart, and check in which cases these are still accepted.
 */
#include "../world/InZone.h"
#include "assets/AssetBundleCommon.h"
#include "hud/InterMainJoystick.h"
#include "net/MemoryTransport.h"
#include "net/PassPhrase.h"
#include "net/protocol/ErrorCode.h"
#include "server/accounts/AccessControl.h"
#include "server/accounts/NamedSignIns.h"
#include "tables/SqliteDatabase.h"

namespace
{
/// Fixture with a client in the game whose service restarts.
class ServiceRestartTest : public InZone
{
protected:
    /// Starts another service with a copy of the data, and ends the connections of the old service. `isKilled`: the old
    /// service does not save before the copy.
    std::unique_ptr<server::LocalService> restart(server::GameService& old, bool isKilled)
    {
        // Without this save, the copy has only what earlier saves have written, as after a kill.
        if (!isKilled) old.saveAtEnd();
        // A new number for each restart keeps the folders apart, as the old service still exists
        // and has its own.
        const std::filesystem::path copy = copies_.path / std::to_string(++count_);
        std::filesystem::copy(old.options.data, copy, std::filesystem::copy_options::recursive);
        auto service = std::make_unique<server::LocalService>(copy);
        // The connections end last, so the new service is there when the client tries again.
        old.dropConnections();
        return service;
    }

private:
    // Outlives the services, which the test keeps in local variables.
    const TemporaryFolder copies_;
    int count_ = 0;
};
} // namespace

TEST_F(ServiceRestartTest, ClientPlaysOnAutomatically)
{
    constexpr int32_t wildBoar = 3001;
    const Ref<EntityMyself> own = entities->_MyChar;
    MessageBox::Inst(); // exists since the lobby, in the game
    ASSERT_TRUE(waitFor([&] { return static_cast<bool>(entities->FindTblID(wildBoar)); }));
    // Walks up to a boar first, so that automatic play has something to hunt.
    own->MoveToPos(entities->FindTblID(wildBoar)->entityGO->worldPosition(), false);
    ASSERT_TRUE(
        waitFor([&] { return own->distanceCheck(entities->FindTblID(wildBoar)->entityGO->worldPosition(), 10); }));
    Pilot::press("InterMainJoystick.toggleAuto");
    run(35); // a save in the background

    // Keeps the services until the end of the test, since current points to the newest one and the
    // next restart copies its data.
    std::vector<std::unique_ptr<server::LocalService>> services;
    server::GameService* current = &service;
    for (const bool isKilled : {false, true}) {
        SCOPED_TRACE(isKilled);
        current = services.emplace_back(restart(*current, isKilled)).get();
        // The player of the new service, loaded from the copy. The fixture's player belongs to the
        // first service, and serves here only for its id.
        const server::Player& lin = *current->player(player.record.dwPlayerID);
        // Read before the client is back, so that the growth below can come only from hunting
        // after the restart.
        const int64_t experience = lin.record.llExp;
        ASSERT_TRUE(waitFor([&] { return lin.isInZone; }, 20));
        EXPECT_TRUE(waitFor([&] { return lin.record.llExp > experience; })) << "hunts on";
        EXPECT_FALSE(Pilot::find("MessagePopup"));
        EXPECT_TRUE(window<InterMainJoystick>(NGType::MainJoystick)->GetAuto());
        // Leaves time for a save in the background before the next pass, which ends this service
        // without a last save.
        run(35);
    }

    // The service is away for longer than the client tries.
    MemoryTransport::setServer([](const auto&, const auto&) { return false; });
    // With the transport refusing every connection, the client runs out of attempts and shows the
    // message.
    current->dropConnections();
    ASSERT_TRUE(waitFor([] { return static_cast<bool>(Pilot::find("MessagePopup")); }));
    // The service is back before the button makes the client try again.
    const auto again = restart(*current, false);
    Pilot::press("MessagePopup.buttonDatas1.button");
    EXPECT_TRUE(waitFor([&] { return again->player(player.record.dwPlayerID)->isInZone; }, 20));
    run(1);
    EXPECT_FALSE(Pilot::find("MessagePopup"));
}

/// The devices of an account share a session. The session expires when the account has been offline for an hour, even if the
/// service was not running.
TEST(SavedSessionsTest, ContinueAfterRestartOnlyIfStillValid)
{
    using namespace server;
    Time::setFrameStep(0.1);
    const TemporaryFolder folder;
    std::optional<GameService> service(std::in_place, GameService::Options{.data = folder.path});
    struct Device
    {
        std::string name, cookie, token;
        uint32_t player = 0;
        int32_t comesBack = 1; // expected code
    };
    // Two devices for Lin, one for an account that will be banned, and one for a character that
    // will be deleted.
    std::vector<Device> devices{{.name = "Lin"},
                                {.name = "Lin"},
                                {.name = "Gao", .comesBack = ErrorCode::ERROR_LOGIN_BLOCK},
                                {.name = "Mei", .comesBack = ErrorCode::ERROR_LOGIN_NOTEXIST_PLAYER}};
    for (Device& device : devices) {
        PlainClient client(*service);
        const auto reply = client.play(device.name, device.name);
        // Keeps what a device would remember. The client itself ends with each pass, so all
        // devices are offline after the loop.
        device = {device.name, client.cookie, reply->szOTP.str(), reply->UserData.dwPlayerID, device.comesBack};
    }
    EXPECT_EQ(devices[0].cookie, devices[1].cookie);
    devices[0].comesBack = ErrorCode::ERROR_INVALID_OTP; // the other device has logged in since
    service->accessControl->ban(service->player("Gao")->account);
    service->removePlayer(service->player("Mei")->record.dwPlayerID);

    const auto restart = [&](double minutes) {
        // Destroyed before the clock moves, so that the time passes while no service runs.
        service.reset();
        Time::advance(minutes * 60);
        service.emplace(GameService::Options{.data = folder.path});
    };
    const auto comeBack = [&](Device& device) {
        PlainClient client(*service);
        const auto reply = client.ask<_PACKET_RESPONSE_LOGIN>(
            _PACKET_REQUEST_LOGIN{.dwPlayerID = device.player, .nGameState = 1, .szOTP = device.token});
        // An accepted login hands out a token, which the device presents at its next comeBack.
        if (reply->nReturnCode == 1) device.token = reply->szOTP.str();
        return reply->nReturnCode;
    };
    // Asks with the cookie alone, without a login to the game.
    const auto lists = [&](const Device& device) {
        PlainClient client(*service);
        client.cookie = device.cookie;
        return client.web("loadotherplayer", {{"playerid", devices[0].player}})["returncode"].toInt();
    };
    restart(0);
    EXPECT_EQ(lists(devices[0]), 1) << "web requests continue before the client is back in the game";
    for (Device& device : devices) EXPECT_EQ(comeBack(device), device.comesBack) << device.name;
    // 59 minutes offline are still within the hour; the 61 minutes further down are not.
    restart(59);
    EXPECT_EQ(comeBack(devices[1]), 1);
    Device chooses = devices[1]; // another device, which shows the list of characters
    chooses.token = PlainClient(*service).web("login", {{"authtype", 1}, {"account", "Lin"}})["otp"].toText();
    restart(0);
    // Signing in on the other device has not ended the token of this one, so both are accepted in
    // turn.
    EXPECT_EQ(comeBack(devices[1]), 1);
    EXPECT_EQ(comeBack(chooses), 1);
    // The device that has logged in last holds the valid token, so only the elapsed time can
    // explain the refusal below.
    devices[1] = chooses;
    restart(61);
    EXPECT_EQ(comeBack(devices[1]), ErrorCode::ERROR_INVALID_OTP);
    // The cookie has expired along with the token.
    EXPECT_NE(lists(devices[0]), 1);
}

/// Clients load the game tables when they sign in. With those of before an update, they would show old prices.
TEST(SavedSessionsTest, EndWhenTheTablesChange)
{
    using namespace server;
    const TemporaryFolder folder;
    const std::filesystem::path tables = folder.path / "patch/Table.db.gz", changed = folder.path / "changed";
    std::string cookie;
    uint32_t lin = 0;
    {
        GameService service({.data = folder.path});
        PlainClient client(service);
        lin = client.enter("Lin").record.dwPlayerID;
        cookie = client.cookie;
    }
    // The unchanged pass comes first, and shows that a restart alone does not end the session.
    for (const bool isChanged : {false, true}) {
        if (isChanged) {
            // The tables are unpacked, edited and packed again under the same name, from which the
            // next service loads them. The database is closed before packing, so that the file is
            // complete.
            AssetBundleCommon::FileDecompress(tables, changed);
            SqliteDatabase database;
            database.Open(changed);
            database.ExecuteScript("DELETE FROM tb_mobile_shop");
            database.Close();
            AssetBundleCommon::FileCompress(changed, tables);
        }
        GameService service({.data = folder.path, .patch = tables.parent_path()});
        PlainClient client(service);
        client.cookie = cookie;
        EXPECT_EQ(client.web("loadotherplayer", {{"playerid", lin}})["returncode"],
                  isChanged ? ErrorCode::ERROR_INVALID_OTP : 1);
    }
}

/// The session cookie alone cannot add a sign-in to an account that signs in with encryption.
TEST(SavedSessionsTest, StayProtectedAfterRestart)
{
    using namespace server;
    const TemporaryFolder folder;
    std::optional<GameService> service(std::in_place, GameService::Options{.data = folder.path});
    const PassPhrase::Keys own = PassPhrase::newKeys();
    const std::string host = service->named->openKey;
    const Json login = Json::object({{"authtype", 1}, {"account", "me"}, {"now", Time::utcNow().toUnix()}});
    // The login is sealed with the host's open key and the client's secret, and the client's open
    // key goes along, so that the host can open it and seal its reply.
    const Json reply = PlainClient(*service).web(
        "login", {{"client", own.open}, {"sealed", PassPhrase::seal(login.text(), host, own.secret)}});
    const Json said = Json::parse(PassPhrase::open(reply["sealed"].toText(), host, own.secret));
    // emplace destroys the old service before it constructs the next one on the same folder.
    service.emplace(GameService::Options{.data = folder.path});
    PlainClient thief(*service);
    const std::string cookie = said["cookie"].toText();
    // Keeps the part before the first semicolon, without the attributes of the cookie. If there is
    // none, find returns npos and the whole text stays.
    thief.cookie = cookie.substr(0, cookie.find(';'));
    const Json::Members body{{"accountid", said["accountid"]}, {"authtype", 1}, {"account", "thief"}};
    // The cookie is valid, but the request names no sign-in that the account already has.
    EXPECT_EQ(thief.web("auth", body)["returncode"], ErrorCode::ERROR_CONDITION);
    Json::Members honest = body;
    // Now the request also names the existing sign-in of the account, and is accepted.
    honest.emplace_back("by", Json::object({{"authtype", 1}, {"account", "me"}}));
    EXPECT_EQ(thief.web("auth", honest)["returncode"], 1);
}
