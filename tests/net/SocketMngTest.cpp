/*
 * Drives the client's connection manager through login, loss, retry, refusal and logout, mostly
 * against a server simulated in memory. In the fixture, run() alternates frames with parsing what
 * the client has sent, and answer() replies according to flags that a test sets beforehand. The
 * tests read the outcome from the manager's state, from the counters, and from `logins`, which
 * gains one digit per login request. The last two tests use a TcpServer on the loopback interface
 * and a raised time scale instead.
 */
#include "net/SocketMng.h"

#include "../ui/Windows.h"
#include "core/CoroutineAgent.h"
#include "engine/Frame.h"
#include "engine/Http.h"
#include "engine/Time.h"
#include "net/CommonSocket.h"
#include "net/MemoryTransport.h"
#include "net/protocol/ErrorCode.h"
#include "net/protocol/packets/Player.h"
#include "net/protocol/packets/System.h"
#include "net/SessionService.h"
#include "packets/PacketManager.h"
#include "Pilot.h"
#include "player/GameData.h"
#include "TcpServer.h"
#include "ui/MessageBox.h"
#include "ui/MessagePopup.h"
#include "ui/NGUIManager.h"

#include <gtest/gtest.h>

#include <thread>

namespace
{
using State = SocketMng::SocketState;
using Behavior = SocketMng::BehaviorState;

// The manager connects to the server stored here, so this has to precede the state change that
// starts a login.
void chooseServer(int port)
{
    GameData::SERVER2 server;
    server.gameaddr = "127.0.0.1";
    server.gameport = port;
    GameData::Inst()->SetGameServer(server);
}

/// Fixture with a simulated game server, which can refuse connections, close them, or not reply.
class SocketMngTest : public Windows
{
protected:
    SocketMngTest()
    {
        MessageBox::Inst();
        chooseServer(15001);
        // Runs for each connection that the client opens. Refused ones count in `attempts` and
        // replace `line`, too. With `hangsUp`, the connection is accepted although it is already
        // closed.
        MemoryTransport::setServer([this](const std::string& address, const std::shared_ptr<MemoryTransport>& opened) {
            EXPECT_EQ(address, "net.tcp://127.0.0.1:15001/");
            ++attempts;
            line = opened;
            if (hangsUp) line->Close();
            return !refuses;
        });
    }
    // The callback captures `this`, so it has to go before the fixture does.
    ~SocketMngTest() override { MemoryTransport::setServer(nullptr); }

    void run(double seconds)
    {
        // The end lies 0.01 seconds early, so that rounding in the summed frame times does not add
        // a frame.
        for (double end = Time::real() + seconds - 0.01; Time::real() < end;) {
            Frame::run();
            if (line) reader.Parse(line->receive());
        }
    }
    // Two seconds suffice, as the connection opens little more than one second after OpenGame.
    // Needs a server without faults: `silent` or a `refusal` would keep the manager out of
    // GameProcess.
    void play()
    {
        manager->SetBehaviorState(Behavior::OpenGame);
        run(2);
        ASSERT_EQ(manager->behaviorState(), Behavior::GameProcess);
    }
    // Plays the server for one request, chosen by the packet id in the first four bytes.
    // Heartbeats are answered with their running number as the play time, so the client's play
    // time shows how many replies it has processed. Anything else has to be a login.
    void answer(ProtocolProcessor::Bytes payload)
    {
        int32_t id;
        std::memcpy(&id, payload.data(), sizeof id);
        if (id == _PACKET_REQUEST_HEARTBEAT_ID) {
            ++heartbeats;
            const _PACKET_RESPONSE_HEARTBEAT reply{.nReturnCode = 1, .nPlayTime = heartbeats, .ServerTime = {}};
            if (!silent) line->Send(ProtocolProcessor::Frame(reply));
        } else {
            ASSERT_EQ(id, _PACKET_REQUEST_LOGIN_ID);
            _PACKET_REQUEST_LOGIN login;
            BinaryConverter::Read(payload, 0, login);
            // Recorded before the early returns, so that unanswered and refused logins count, too.
            // A first login adds "0", and one after a lost connection adds "1".
            logins += std::to_string(login.nGameState);
            // Silence takes precedence over `refusal`, which may still be set from an earlier step
            // of a test.
            if (silent) return;
            if (refusal) {
                _PACKET_RESPONSE_LOGIN reply;
                reply.nReturnCode = *refusal;
                line->Send(ProtocolProcessor::Frame(reply));
                line->Close();
                return;
            }
            // Stands for a successful reply: the manager is switched directly, and no
            // _PACKET_RESPONSE_LOGIN is sent.
            manager->SetBehaviorState(Behavior::GameProcess);
            if (hangsUpAfterLogin) line->Close();
        }
    }

    const Ref<SocketMng> manager = SocketMng::Inst();
    ProtocolProcessor reader{[this](auto payload) { answer(payload); }};
    // The latest connection, null before the first attempt. It stays set after closing, so that
    // tests can still ask whether it is open.
    std::shared_ptr<MemoryTransport> line;
    bool refuses = false, hangsUp = false, silent = false, hangsUpAfterLogin = false;
    std::optional<int32_t> refusal; // the reply's code for logins, after which the connection closes
    int attempts = 0, heartbeats = 0;
    std::string logins; // their game states
};
} // namespace

TEST_F(SocketMngTest, ReconnectsAfterALostConnection)
{
    manager->SetBehaviorState(Behavior::OpenGame);
    // No attempt is made within the first second, but by 1.5 seconds the login has arrived.
    run(1);
    EXPECT_EQ(attempts, 0);
    run(0.5);
    EXPECT_EQ(logins, "0");
    EXPECT_EQ(manager->State, State::Connected);

    // With a heartbeat every five seconds, 62 seconds hold 12 of them, the last after about 60.
    run(62);
    EXPECT_EQ(heartbeats, 12);
    EXPECT_EQ(GameData::Inst()->_userPlayTime, 12);
    EXPECT_EQ(manager->behaviorState(), Behavior::GameProcess);

    line->Close();
    // The pause before the reconnect lasts more than three seconds, and the login is through
    // within four.
    run(3);
    EXPECT_EQ(manager->behaviorState(), Behavior::Error);
    run(1);
    EXPECT_EQ(logins, "01");
    EXPECT_EQ(manager->behaviorState(), Behavior::GameProcess);

    // An open connection without replies is given up 5 seconds after the first unanswered heartbeat.
    silent = true;
    // The next heartbeat is due almost five seconds from here, and the client waits five more for
    // the reply. So the state still holds after 9.5 seconds, and has changed after 10.5.
    run(9.5);
    EXPECT_EQ(manager->behaviorState(), Behavior::GameProcess);
    run(1);
    EXPECT_EQ(manager->behaviorState(), Behavior::Error);
    EXPECT_EQ(attempts, 2);
    silent = false;
    run(4);
    EXPECT_EQ(logins, "011");
    // The count stays at three, the first connection and two reconnects: the restored one is kept
    // once replies arrive again.
    run(20);
    EXPECT_EQ(attempts, 3);
}

TEST_F(SocketMngTest, ReportsAFailedConnectionAndRetriesOnRequest)
{
    // Rows 6 and 608 supply the message and the button label that are compared below.
    makeAndOpen("[tb_mobile_string]\ndwIndex | szText\n6 | No connection\n608 | Again\n609 | Quit\n");
    // The player must not notice a difference between a refused connection and one that closes as
    // soon as it is open.
    for (bool* fault : {&refuses, &hangsUp}) {
        *fault = true;
        manager->SetBehaviorState(Behavior::OpenGame);
        // A series is one round of five to seven automatic attempts, which ends with the message.
        // The button starts the next round. The fault is removed before the second press, so that
        // this round succeeds.
        for (int series = 0; series < 2; ++series) {
            attempts = 0;
            run(30);
            EXPECT_GT(attempts, 4);
            EXPECT_LE(attempts, 7);
            EXPECT_EQ(Pilot::text("MessagePopup.labelMessage"), "No connection");
            EXPECT_EQ(Pilot::text("MessagePopup.buttonDatas1.button"), "Again");
            if (series == 1) *fault = false;
            Pilot::press("MessagePopup.buttonDatas1.button");
        }
        run(3);
        EXPECT_EQ(manager->behaviorState(), Behavior::GameProcess);
        manager->SetBehaviorState(Behavior::Logout);
        run(1);
    }
    // One login per fault. The failed attempts left no digit, since no login request got through.
    EXPECT_EQ(logins, "00");

    // A refused login does not cause further attempts.
    for (int32_t code : {0, -1, ErrorCode::ERROR_LOGIN_CLOSE}) {
        refusal = code;
        manager->SetBehaviorState(Behavior::OpenGame);
        // Long enough for a whole series of attempts, if the refusal were treated like a failed
        // connection.
        run(30);
        EXPECT_EQ(manager->behaviorState(), Behavior::Logout);
        if (code == ErrorCode::ERROR_LOGIN_CLOSE) continue; // its text is missing in these tables
        EXPECT_TRUE(Pilot::find("MessagePopup")) << code;
        // Otherwise, the message for this code could pass for that of the next one.
        MessageBox::Clear();
    }

    // The server accepts the connection, and does not reply.
    silent = true;
    manager->SetBehaviorState(Behavior::OpenGame);
    run(35);
    // Two logins after the faults, three refused ones and the unanswered one make six. The silence
    // has not led to a second request.
    EXPECT_EQ(logins, "000000");
    // The simulated server has not hung up here, so it was the client that closed the connection.
    EXPECT_FALSE(line->isOpen());
    Pilot::press("MessagePopup.buttonDatas2.button");
    EXPECT_TRUE(Frame::hasQuit());
}

TEST_F(SocketMngTest, RefusalIsReportedOnceAndEndsTheConnection)
{
    makeAndOpen("[tb_mobile_errormessage]\ndwID | szText | dwShowType\n205 | Blocked | 0\n206 | Closed | 0\n");
    // Joins the texts of all open messages and closes them. A second message would lengthen the
    // result, so the comparison with a single text also shows that there was just one.
    const auto boxes = [&] {
        std::string texts;
        for (const auto& box : windows->managerCamera->getAllBelow<MessagePopup>()) {
            texts += box->labelMessage->text() + " ";
            box->OnClose();
        }
        run(0.2);
        return texts;
    };
    for (const auto& [code, text] :
         {std::pair(ErrorCode::ERROR_LOGIN_BLOCK, "Blocked "), {ErrorCode::ERROR_LOGIN_CLOSE, "Closed "}})
    {
        logins.clear();
        refusal = code;
        manager->SetBehaviorState(Behavior::OpenGame);
        run(30);
        EXPECT_EQ(logins, "0");
        EXPECT_EQ(boxes(), text);

        refusal.reset();
        play();
        // Set after play(), so that the refusal meets the reconnect and not the login before it.
        refusal = code;
        line->Close();
        run(60);
        // The refused first login, the one in play(), and a single refused reconnect.
        EXPECT_EQ(logins, "001") << "after a lost connection";
        EXPECT_EQ(boxes(), text);
        manager->SetBehaviorState(Behavior::Logout);
        run(1);
    }
}

TEST_F(SocketMngTest, DoesNotReconnectAfterAKick)
{
    play();
    manager->PacketManager->AddBroadcastPck();
    attempts = 0;
    // The packet precedes the close, so the client can tell the kick from a lost connection, which
    // would lead to Error and a reconnect.
    line->Send(ProtocolProcessor::Frame(_PACKET_BROADCAST_CLOSE{}));
    line->Close();
    run(30);
    EXPECT_EQ(manager->behaviorState(), Behavior::Logout);
    EXPECT_EQ(attempts, 0);

    // A connection that is lost right after the login is restored.
    hangsUpAfterLogin = true;
    manager->SetBehaviorState(Behavior::OpenGame);
    run(2);
    EXPECT_EQ(manager->behaviorState(), Behavior::Error);
    // Cleared during the pause before the reconnect, so that the next login lasts.
    hangsUpAfterLogin = false;
    run(4);
    EXPECT_EQ(manager->behaviorState(), Behavior::GameProcess);
}

TEST_F(SocketMngTest, RefusedLoginShowsItsReason)
{
    makeAndOpen("[tb_mobile_errormessage]\ndwID | szText | dwShowType\n203 | Plays already | 0\n206 | Closed | 0\n");
    refusal = ErrorCode::ERROR_LOGIN_CLOSE;
    manager->SetBehaviorState(Behavior::OpenGame);
    run(3);
    EXPECT_EQ(Pilot::text("MessagePopup.labelMessage"), "Closed");
    Pilot::press("MessagePopup.buttonDatas0.button");
    EXPECT_FALSE(Frame::hasQuit());
    refusal.reset();
    play();

    // After a lost connection, the server may still consider the player online: the client retries.
    line->Close();
    refusal = ErrorCode::ERROR_LOGIN_ALREADY;
    run(20);
    // Two logins came before the loss, so more than three digits mean at least two retries.
    EXPECT_GT(logins.size(), 3u);
    refusal.reset();
    run(5);
    EXPECT_EQ(manager->behaviorState(), Behavior::GameProcess);
    manager->SetBehaviorState(Behavior::Logout);
    run(1);

    // The code that was retried after a lost connection is final for a first login: the message
    // appears, and its button quits.
    refusal = ErrorCode::ERROR_LOGIN_ALREADY;
    manager->SetBehaviorState(Behavior::OpenGame);
    run(3);
    EXPECT_EQ(Pilot::text("MessagePopup.labelMessage"), "Plays already");
    Pilot::press("MessagePopup.buttonDatas0.button");
    EXPECT_TRUE(Frame::hasQuit());
}

TEST_F(SocketMngTest, RefusedReconnectCanBeRetried)
{
    makeAndOpen("[tb_mobile_string]\ndwIndex | szText\n6 | No connection\n608 | Again\n609 | Quit\n");
    play();
    refusal = ErrorCode::ERROR_LOGIN_CLOSE;
    line->Close();
    run(60);
    // One reconnect within a minute: this refusal is not retried automatically, unlike
    // ERROR_LOGIN_ALREADY.
    EXPECT_EQ(logins, "01");
    EXPECT_FALSE(line->isOpen());
    refusal.reset();
    Pilot::press("MessagePopup.buttonDatas1.button");
    run(3);
    // The retry on request still reports game state 1, as it continues an interrupted game.
    EXPECT_EQ(logins, "011");
    EXPECT_EQ(manager->behaviorState(), Behavior::GameProcess);
}

TEST_F(SocketMngTest, LogoutEndsAllActivity)
{
    play();
    int ends = 0;
    const PacketListener<_PACKET_RESPONSE_MYPC_INFO> listener = [&](const auto& reply) {
        ++ends;
        return reply->nReturnCode;
    };
    manager->PacketManager->AddEvent(_PACKET_RESPONSE_MYPC_INFO_ID, listener);
    manager->SetBehaviorState(Behavior::Logout);
    run(0.2);
    EXPECT_FALSE(line->isOpen());
    EXPECT_EQ(manager->State, State::None);
    EXPECT_FALSE(manager->Socket);
    // Delivers a reply after the logout. The listener was added during the session and must be
    // gone, so `ends` stays 0.
    manager->PacketManager->RunEvent(_PACKET_RESPONSE_MYPC_INFO_ID, std::make_shared<_PACKET_RESPONSE_MYPC_INFO>());
    EXPECT_EQ(ends, 0);

    // Also while the next connection is being opened.
    const int before = attempts;
    // The attempt starts shortly after one second, so these moments lie before, around and after
    // it. Just 1.1 and 1.2 may have opened a connection, hence the limit of two more attempts.
    for (double moment : {0.1, 0.9, 1.0, 1.1, 1.2}) {
        manager->SetBehaviorState(Behavior::OpenGame);
        run(moment);
        manager->SetBehaviorState(Behavior::Logout);
        // Long enough to reveal an attempt that survived the logout.
        run(10);
        EXPECT_EQ(manager->State, State::None);
        EXPECT_FALSE(manager->Socket);
    }
    EXPECT_LE(attempts, before + 2);

    // The play time continues after the next login.
    heartbeats = 40;
    // About eight seconds pass from here to the check. The login takes more than one and the first
    // heartbeat follows five later, so a single reply arrives, with the number 41.
    play();
    run(6);
    EXPECT_EQ(GameData::Inst()->_userPlayTime, 41);
}

TEST_F(SocketMngTest, TaskWaitsForTheDisconnect)
{
    const auto wait = [] { return CoroutineAgent::StartCoroutine(CoroutineAgent::WaitForDiconnect()); };
    // Without a connection, there is nothing to wait for and the task ends at once. The same task
    // started while playing runs until Disconnect().
    TaskHandle waiting = wait();
    run(0.1);
    EXPECT_FALSE(waiting.running());
    play();
    waiting = wait();
    run(3);
    EXPECT_TRUE(waiting.running());
    manager->Disconnect();
    run(0.3);
    EXPECT_FALSE(waiting.running());
}

// ---- In real time

TEST(SocketMngNetwork, ReconnectsOverTcp)
{
    Time::setScale(50); // shortens the waits between attempts
    TcpServer server;
    chooseServer(server.port);
    const auto manager = SocketMng::Inst();
    std::vector<uint8_t> received;
    // Switches to the given state, waits for the connection, and reads until a whole login request
    // is there, which may take several pieces. value() throws if the client hangs up before that.
    const auto connected = [&](Behavior behavior) {
        manager->SetBehaviorState(behavior);
        received.clear();
        while (!server.accept(1)) Frame::run();
        while (received.size() < encodedSize<_PACKET_REQUEST_LOGIN>) {
            Frame::run();
            const auto more = server.receive(1).value();
            received.insert(received.end(), more.begin(), more.end());
        }
        manager->SetBehaviorState(Behavior::GameProcess);
        Frame::run();
    };
    connected(Behavior::OpenGame);
    server.hangUp();
    while (manager->behaviorState() == Behavior::GameProcess) Frame::run();
    connected(Behavior::Error);
    EXPECT_EQ(manager->State, State::Connected);

    // The heartbeat thread must not delay the logout by its interval of five seconds.
    const double start = Time::real();
    manager->SetBehaviorState(Behavior::Logout);
    Frame::run();
    EXPECT_LT(Time::real() - start, 2);
    // No value means that the stream has ended: the logout has closed the connection, too.
    EXPECT_EQ(server.receive(1000), std::nullopt);
}

/// Given: a proxy prevents TLS, or the host has returned to a version without TLS.
TEST(SocketMngNetwork, ReportsRepeatedTlsFailuresWithoutSigningOut)
{
    Time::setScale(50);
    TcpServer server;
    chooseServer(server.port);
    const std::string url = "http://127.0.0.1:" + std::to_string(server.port) + "/";
    // With a pin, the client starts a TLS handshake although the address says http, as the check
    // of the first byte below confirms.
    Http::pin("of the host");
    // Static, because the hooks below capture nothing and are still assigned when this function
    // returns.
    static int32_t failures = 0, reports = 0, losses = 0;
    // Neither a login nor a sign-out may happen here, so both hooks fail the test. The comma
    // supplies the value that they have to return.
    SocketMng::theGame.comeBack = [](const Held<_PACKET_RESPONSE_LOGIN>&) { return ADD_FAILURE(), 0; };
    SocketMng::theGame.signOut = [] { return ADD_FAILURE(), true; };
    SocketMng::theGame.reportBlocked = [] { ++reports; };
    SocketMng::theGame.giveUp = [] { ++losses; };
    // Counts the connections, and hangs up on each after its first bytes, until `ended` is no
    // longer 0 or ten seconds have passed. The counter is taken by reference, as the frames change
    // it. If it is not 0 at the start, the result is 0.
    const auto attemptsUntil = [&](const int32_t& ended) {
        int attempts = 0;
        for (const double end = Time::real() + 10; ended == 0 && Time::real() < end; Frame::run()) {
            if (!server.accept(1)) continue;
            ++attempts;
            EXPECT_EQ(server.receive(1000).value().at(0), 0x16) << "a TLS handshake";
            server.hangUp();
        }
        return attempts;
    };
    SessionService web;
    web.Setup(url, false);
    const auto request = [&] { web.Request("getplayerlist", Json(), [](ReturnCode, const Json&) { ++failures; }); };
    request();
    EXPECT_EQ(attemptsUntil(failures), 1);
    EXPECT_EQ(reports, 0) << "a single interruption is an ordinary failure";
    // The second failure in a row is reported as a block, again after a single connection.
    request();
    EXPECT_EQ(attemptsUntil(reports), 1);

    reports = 0;
    SocketMng::Inst()->SetBehaviorState(Behavior::OpenGame);
    EXPECT_GT(attemptsUntil(reports), 1) << "the host may have been restarting";
    // Error is the state after a connection was lost in the game. Here the attempts end with
    // giveUp, and `reports` keeps the 1 from the login above.
    SocketMng::Inst()->SetBehaviorState(Behavior::Error);
    EXPECT_GT(attemptsUntil(losses), 1);
    EXPECT_EQ(reports, 1) << "in the game, the host may be restarting behind a tunnel";
}
