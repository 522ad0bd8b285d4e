#include "server/Sockets.h"
#include "../engine/TemporaryFolder.h"
#include "engine/Frame.h"
#include "engine/Http.h"
#include "net/CommonSocket.h"
#include "net/protocol/ErrorCode.h"
#include "net/protocol/packets/Player.h"
#include "packets/PacketManager.h"
#include "server/GameService.h"

#include <gtest/gtest.h>

using namespace server;

/// In real time, over the loopback.
class SocketsTest : public testing::Test
{
protected:
    // Returns whether the condition came to hold. Gives up after 2000 turns, which is about 4
    // seconds if each takes its 0.002.
    bool until(const std::function<bool()>& condition)
    {
        for (int i = 0; i < 2000 && !condition(); ++i) {
            sockets.run(0.002);
            Frame::run();
            // Tests that use only web requests have no game socket.
            if (socket) socket->Update();
        }
        // Asks once more, since the last turn may have fulfilled the condition.
        return condition();
    }

    const TemporaryFolder folder;
    GameService service{{.data = folder.path}};
    // Port 0 lets the system choose free ports, and the tests read them from service.options.
    // Declared after the service that it refers to, so it is destroyed first.
    Sockets sockets{service, "127.0.0.1", 0, 0};
    PacketManager packets;
    std::unique_ptr<CommonSocket> socket;
};

TEST_F(SocketsTest, GamePortSpeaksTcpAndWebSocket)
{
    const int32_t account = service.accountOf(AuthType::Device, "me");
    const uint32_t lin = service.addPlayer(account, "Lin").record.dwPlayerID;
    for (const std::string scheme : {"tcp", "ws"}) {
        socket = std::make_unique<CommonSocket>(scheme + "://127.0.0.1:" + std::to_string(service.options.gamePort),
                                                packets);
        bool closed = false;
        socket->Open(
            {}, [&] { closed = true; }, [&] { ADD_FAILURE() << scheme; });
        ASSERT_TRUE(until([&] { return socket->IsConnected(); })) << scheme;

        // Filled by the listener below, which handles one reply. Each scheme therefore registers
        // its own.
        Held<_PACKET_RESPONSE_LOGIN> login;
        packets.AddEventOnce(_PACKET_RESPONSE_LOGIN_ID,
                             PacketListener<_PACKET_RESPONSE_LOGIN>([&](const Held<_PACKET_RESPONSE_LOGIN>& reply) {
                                 login = reply;
                                 return reply->nReturnCode;
                             }));
        socket->Send(_PACKET_REQUEST_LOGIN{.dwPlayerID = lin, .szOTP = service.newPassword(account)});
        ASSERT_TRUE(until([&] { return login != nullptr; })) << scheme;
        EXPECT_EQ(login->UserData.szNickName, "Lin");

        // The client must see this as a close; its third callback, for errors, would fail the
        // test.
        service.dropLines();
        EXPECT_TRUE(until([&] { return closed; })) << scheme;
    }
}

TEST_F(SocketsTest, WhoHasSignedInIsKnownByHisCookie)
{
    const auto ask = [&](const char* action, const char* body, const std::string& cookie) {
        std::optional<HttpReply> answer;
        Http::send({.url = "http://127.0.0.1:" + std::to_string(service.options.port) + "/users/" + action,
                    .post = true,
                    .headers = {{"Cookie", cookie}},
                    .body = body},
                   [&](const HttpReply& reply) { answer = reply; });
        EXPECT_TRUE(until([&] { return answer.has_value(); }));
        return answer.value_or(HttpReply());
    };
    const auto signIn = [&](const char* body) {
        const std::string cookie = ask("login", body, "").header("Set-Cookie");
        // Sends back the name and value of the cookie only, without its attributes.
        return cookie.substr(0, cookie.find(';'));
    };
    // Lin signs in first and so has account 1, for which the requests below ask.
    const std::string lin = signIn(R"({"authtype": 1, "account": "Lin"})"),
                      mei = signIn(R"({"authtype": 1, "account": "Mei"})");
    // Account 1 answers only to its own cookie. Mei's cookie and one without a value are refused.
    for (const auto& [cookie, code] :
         {std::pair(lin, 1), {mei, ErrorCode::ERROR_INVALID_OTP}, {"connect.sid=", ErrorCode::ERROR_INVALID_OTP}})
        EXPECT_EQ(Json::parse(ask("getplayerlist", R"({"accountid": 1})", cookie).body)["returncode"].toInt(), code)
            << cookie;
}

TEST_F(SocketsTest, WebAddressIsTheOneThatWasAsked)
{
    const std::string address = "localhost:" + std::to_string(service.options.port);
    std::string servers, tables;
    Http::send({.url = "http://" + address + "/users/getserverlist?x=1", .post = true, .body = "{}"},
               [&](const HttpReply& reply) { servers = reply.body; });
    Http::send({.url = "http://" + address + "/Table.db.gz"}, [&](const HttpReply& reply) { tables = reply.body; });
    ASSERT_TRUE(until([&] { return !servers.empty() && !tables.empty(); }));
    EXPECT_EQ(Json::parse(servers)["servers"][0]["gameaddr"].toText(), "localhost");
    // The two bytes with which gzip data begins.
    EXPECT_EQ(tables.substr(0, 2), "\x1F\x8B");
}
