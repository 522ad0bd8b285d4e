#include "../engine/TemporaryFolder.h"
#include "engine/Time.h"
#include "net/protocol/ErrorCode.h"
#include "net/protocol/packets/World.h"
#include "PlainClient.h"

#include <optional>
#include <random>

using namespace server;

namespace
{
/// Simulated client on one of two computers that use the same account.
class Computer
{
public:
    explicit Computer(GameService& service) : service_(service) {}

    /// Starts the client and signs in.
    void start()
    {
        line_ = std::make_unique<PlainClient>(service_);
        const Json login = line_->web("login", {{"authtype", 1}, {"account", "me"}});
        password_ = login["otp"].toText();
        plays = false;
    }
    /// Enters the game. If the login is refused, signs in again and retries once.
    void enter(uint32_t character)
    {
        if (login(character, 0) == 1) return;
        start();
        EXPECT_EQ(login(character, 0), 1);
    }
    /// Tries to reconnect to the game, and returns the code of the reply. Signs in again after a refusal.
    int32_t comeBack(uint32_t character)
    {
        const int32_t code = login(character, 1);
        if (code != 1) start();
        return code;
    }
    /// Simulates that the connection was lost before the reply to the last login arrived.
    void missReply()
    {
        password_ = before_;
        line_ = nullptr;
    }
    void leave()
    {
        line_ = nullptr;
        plays = false;
    }
    /// Loses the connection without notice to the client.
    void loseLine() { line_ = nullptr; }
    /// Whether the service has closed the connection because of another login.
    bool isToldToGo() const { return line_ && !line_->isOpen; }
    bool isInGame() const { return line_ && line_->isOpen && line_->connection->player; }
    bool hasStarted() const { return !password_.empty(); }

    bool plays = false; // the client's view

private:
    int32_t login(uint32_t character, int32_t gameState)
    {
        line_ = std::make_unique<PlainClient>(service_);
        const auto reply = line_->ask<_PACKET_RESPONSE_LOGIN>(
            _PACKET_REQUEST_LOGIN{.dwPlayerID = character, .nGameState = gameState, .szOTP = password_});
        plays = reply->nReturnCode == 1;
        before_ = password_;
        if (plays) password_ = reply->szOTP.str();
        return reply->nReturnCode;
    }

    GameService& service_;
    std::unique_ptr<PlainClient> line_;
    std::string password_, before_;
};

class TwoComputersTest : public testing::Test
{
protected:
    const TemporaryFolder folder;
    std::optional<GameService> started{std::in_place, GameService::Options{.data = folder.path}};
    GameService& service = *started;
    uint32_t lin = 0;

    TwoComputersTest()
    {
        Time::setFrameStep(0.1);
        lin = PlainClient(service).play("me", "Lin")->UserData.dwPlayerID;
    }
};
} // namespace

/// Runs a random sequence of client starts, logins, logouts, lost connections and service restarts.
TEST_F(TwoComputersTest, OnlyTheLastClientCanReconnect)
{
    std::mt19937 chance(164);
    std::array computers{Computer(service), Computer(service)};
    const Computer* last = nullptr; // the last client that has entered the game manually
    std::string story;
    for (int i = 0; i < 3000; ++i) {
        if (chance() % 100 == 0) { // the service restarts
            for (Computer& each : computers) each.loseLine();
            started.emplace(GameService::Options{.data = folder.path});
            story = " restart," + story;
        }
        Computer& here = computers[chance() % 2];
        const std::string name = &here == &computers[0] ? " home " : " away ";
        const auto tell = [&](const char* step) { story = (name + step + ',' + story).substr(0, 200); };
        const auto step = chance() % 8;
        if (!here.hasStarted() || step == 0) {
            tell("starts");
            here.start();
        } else if (!here.plays) {
            if (step > 2) continue;
            tell("enters");
            here.enter(lin);
            last = &here;
        } else if (step == 1) {
            tell("leaves");
            here.leave();
        } else if (step == 2) {
            tell("loses its line");
            here.loseLine();
        } else if (step == 3 && here.isInGame()) {
            tell("misses the reply");
            here.missReply();
        } else if (step == 4 && here.isToldToGo()) {
            tell("is told that somebody else plays");
            here.start();
        } else if (step > 4 && !here.isInGame()) { // also after a long time
            tell("comes back");
            ASSERT_EQ(here.comeBack(lin), last == &here ? 1 : ErrorCode::ERROR_INVALID_OTP) << story;
        }
        for (const Computer& each : computers) ASSERT_TRUE(!each.isInGame() || last == &each) << story;
    }
}

/// Given: a delayed login request arrives after the client has reconnected with a later one.
TEST_F(TwoComputersTest, DelayedLoginDoesNotDisconnectTheCurrentClient)
{
    const std::string password = PlainClient(service).play("me", "Lin")->szOTP.str();
    const _PACKET_REQUEST_LOGIN login{.dwPlayerID = lin, .nGameState = 1, .szOTP = password};
    PlainClient first(service), second(service), third(service);
    const auto enters = [&](PlainClient& line) { return line.ask<_PACKET_RESPONSE_LOGIN>(login)->nReturnCode == 1; };
    EXPECT_TRUE(enters(second));
    second.send(_PACKET_REQUEST_PLAYER_MOVE{.Move = service.player(lin)->creature().Move}); // still sends moves
    EXPECT_TRUE(enters(third)) << "the previous reply was lost";
    third.send(_PACKET_REQUEST_MYPC_INFO{});
    EXPECT_FALSE(enters(first));
    EXPECT_TRUE(third.isOpen);
}

/// An attacker can read the tokens on an unencrypted connection.
TEST_F(TwoComputersTest, StolenTokensExpireAnHourAfterTheLogout)
{
    PlainClient his(service), thief(service);
    const std::string password = his.play("me", "Lin")->szOTP.str();
    thief.cookie = his.cookie;
    const auto pass = [&](double hours) {
        for (int i = 0; i < hours * 60; ++i) {
            Time::advance(60);
            service.update();
        }
    };
    const auto knowsSession = [&] { return thief.web("getplayerlist", {{"accountid", 1}})["returncode"].toInt() == 1; };
    const auto enters = [&] {
        const _PACKET_REQUEST_LOGIN login{.dwPlayerID = lin, .nGameState = 1, .szOTP = password};
        return PlainClient(service).ask<_PACKET_RESPONSE_LOGIN>(login)->nReturnCode == 1;
    };
    pass(9);
    EXPECT_TRUE(knowsSession()) << "sessions stay valid while the player is online";
    his.service.disconnect(his.connection);
    pass(0.9);
    EXPECT_TRUE(knowsSession());
    EXPECT_TRUE(enters()) << "a reconnect within an hour is accepted";
    pass(1.1);
    EXPECT_FALSE(knowsSession());
    EXPECT_FALSE(enters());
}
