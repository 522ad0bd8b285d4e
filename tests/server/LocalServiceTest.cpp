/*
 * Runs the client's own classes against a service in the same process: one test downloads content,
 * the other logs in, joins a zone and survives a lost connection. Both first ask StartupServices
 * for the entry that leads to everything else. The client gets on only while frames run, so each
 * wait runs frames up to a limit.
 */
#include "LocalService.h"
#include "assets/ContentPack.h"
#include "assets/PatchManager.h"
#include "engine/App.h"
#include "engine/Frame.h"
#include "engine/GameObject.h"
#include "engine/Time.h"
#include "net/ControlService.h"
#include "net/protocol/packets/Player.h"
#include "net/SocketMng.h"
#include "net/StartupServices.h"
#include "packets/PacketManager.h"
#include "player/GameData.h"
#include "server/accounts/Accounts.h"

#include <gtest/gtest.h>
#include <thread>

namespace
{
// Runs at most 1000 frames, which are 50 seconds at a step of 0.05. The last check counts a
// condition that came true in the final frame.
bool until(const std::function<bool()>& condition)
{
    for (int frame = 0; frame < 1000 && !condition(); ++frame) Frame::run();
    return condition();
}
} // namespace

TEST(LocalServiceTest, ClientDownloadsItsContent)
{
    Time::setFrameStep(0.05);
    const auto data = std::make_shared<TemporaryFolder>();
    App::setDataPath(data->path / "client/files");
    // The pack has to lie in the service's folder before the client looks for it. The client's own
    // files go to a subfolder, apart from it.
    packContent(App::contentPath(), data->path / "patch");
    // Not server::LocalService.
    const ::LocalService service(data);

    // Takes the result of the request, so a failed one stops the test before the entry is used.
    bool known = false;
    StartupServices::instance()->RequestServices([&](bool found) { known = found; });
    ASSERT_TRUE(until([&] { return known; }));
    const std::string url = StartupServices::instance()->GetService(eMARKETTYPE::MARKETTYPE_PLAYSTORE)->url;

    PatchManager::State state{};
    const auto patcher = GameObject::create("Patcher")->add<PatchManager>();
    patcher->Setup(
        url, [&](PatchManager::State now, int32_t, float, float) { state = now; }, false);
    Frame::run();
    patcher->Starting();
    patcher->DownLoadSizeCheckOK();
    // A failure ends the wait as well, instead of using up all 5000 rounds of at least 2 ms, or 10
    // seconds.
    const auto ended = [&] { return state == PatchManager::State::Completed || state == PatchManager::State::Failed; };
    for (int i = 0; i < 5000 && !ended(); ++i) { // unpacking takes real time
        Frame::run();
        std::this_thread::sleep_for(std::chrono::milliseconds(2));
    }
    EXPECT_EQ(state, PatchManager::State::Completed);
}

/// The client finds the game server through the patch host.
TEST(LocalServiceTest, ClientConnectsAndReconnects)
{
    Time::setFrameStep(0.05);
    const TemporaryFolder data;
    App::setDataPath(data.path);
    ::LocalService service;
    const int32_t account = service.accounts->of(AuthType::Device, "me");
    const uint32_t lin = service.addPlayer(account, "Lin").record.dwPlayerID;

    bool known = false;
    StartupServices::instance()->RequestServices([&](bool found) { known = found; });
    ASSERT_TRUE(until([&] { return known; }));
    const Service* entry = StartupServices::instance()->GetService(eMARKETTYPE::MARKETTYPE_PLAYSTORE);
    ASSERT_TRUE(entry);
    ControlService::instance()->Setup(entry->servers.at(0).points.at(+ServerEndPoint::SESSION).ToString());

    const auto game = GameData::Inst();
    ControlService::instance()->RequestServerList(
        [&](ReturnCode, const Json& reply) { game->SetGameServer(fromJson<GameData::SERVER2>(reply["servers"][0])); });
    ASSERT_TRUE(until([&] { return game->gameServer != nullptr; }));

    // The login takes account, token and character from here, so they are set before OpenGame. In
    // spite of its name, SELECTEDCHARINDEX gets the player's ID.
    game->mainAccount = account;
    game->szOTP = service.accounts->newLoginToken(account);
    game->SELECTEDCHARINDEX = lin;
    const auto connection = SocketMng::Inst();
    const auto plays = [&] { return connection->behaviorState() == SocketMng::BehaviorState::GameProcess; };
    connection->SetBehaviorState(SocketMng::BehaviorState::OpenGame);
    ASSERT_TRUE(until(plays));
    EXPECT_EQ(game->_UserData->szNickName, "Lin");
    EXPECT_EQ(game->curZoneID, 101);

    int32_t zone = 0;
    connection->PacketManager->Send_ReqJoinZone([&](const Held<_PACKET_RESPONSE_JOIN_ZONE>& reply) {
        zone = reply->nZoneID;
        return reply->nReturnCode;
    });
    EXPECT_TRUE(until([&] { return zone == 101; }));

    service.dropConnections();
    // The loss has to show first, or the next wait would end at once with the old state.
    ASSERT_TRUE(until([&] { return !plays(); }));
    EXPECT_TRUE(until(plays));
    // One login at the start and one after the loss, which the test did not ask for.
    EXPECT_EQ(service.count<_PACKET_REQUEST_LOGIN>(), 2);
    EXPECT_EQ(service.last<_PACKET_REQUEST_LOGIN>()->nGameState, 1) << "the login reports a reconnect";
}
