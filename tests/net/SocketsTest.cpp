/*
 * Tests the service's network layer over real loopback sockets: the game protocol, HTTP requests,
 * and limits on time, memory and connections. The tests drive both sides themselves. until() gives
 * turns to the service, the client's frames and the client's socket, while a direct call of
 * sockets.run() lets just the service proceed. CommonSocket acts as the ordinary client, and Guest
 * sends raw bytes and reads when asked whether it was hung up on. Tests that lower the limit of
 * file descriptors put it back at their end.
 */
#include "server/net/Sockets.h"
#include "../engine/TemporaryFolder.h"
#include "engine/Frame.h"
#include "engine/Http.h"
#include "engine/Log.h"
#include "engine/Random.h"
#include "engine/Sha256.h"
#include "local/ScriptedService.h"
#include "net/CommonSocket.h"
#include "net/HostFolder.h"
#include "net/protocol/ErrorCode.h"
#include "net/protocol/packets/Player.h"
#include "net/protocol/packets/System.h"
#include "net/protocol/packets/World.h"
#include "packets/PacketManager.h"
#include "server/accounts/Accounts.h"

#include <gtest/gtest.h>

#include <cstring>
#include <fstream>
#include <malloc.h>
#include <netinet/in.h>
#include <sys/resource.h>
#include <sys/socket.h>
#include <unistd.h>

namespace server
{
/// Raw TCP client, which sends nothing on its own.
class Guest
{
public:
    // The kernel completes the connection as long as the listen queue has room, so the service
    // needs no turn before this returns.
    explicit Guest(int port)
    {
        sockaddr_in address{.sin_family = AF_INET, .sin_port = htons(static_cast<uint16_t>(port))};
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        if (connect(socket_, reinterpret_cast<sockaddr*>(&address), sizeof address) != 0)
            throw std::runtime_error("no connection");
    }
    // A copy would close the same descriptor a second time.
    Guest(const Guest&) = delete;
    ~Guest() { close(socket_); }

    // Without MSG_NOSIGNAL, writing to a connection that the service has closed would raise
    // SIGPIPE and end the test program. Failures are ignored here, and show in isHungUpOn().
    void say(std::span<const uint8_t> bytes) const { ::send(socket_, bytes.data(), bytes.size(), MSG_NOSIGNAL); }
    void say(std::string_view text) const { say({reinterpret_cast<const uint8_t*>(text.data()), text.size()}); }
    /// Reads all received data. Returns whether the service has closed the connection.
    bool isHungUpOn() const
    {
        // Nothing else reads from the socket, so a guest that is not asked takes no data. The
        // tests with slow readers depend on this.
        std::array<uint8_t, 65536> bytes;
        ssize_t count = 0;
        while ((count = recv(socket_, bytes.data(), bytes.size(), MSG_DONTWAIT)) > 0) {
            if (hears) hears(std::span(bytes).first(static_cast<size_t>(count)));
            taken += count;
        }
        // recv() returns 0 at the end of the stream, and fails with EAGAIN if the connection is
        // open but has no data left. Other errors, such as a reset, count as closed.
        return count == 0 || errno != EAGAIN;
    }
    // Bytes read so far. Mutable, because the const isHungUpOn() counts them.
    mutable ssize_t taken = 0;
    std::function<void(std::span<const uint8_t>)> hears;

private:
    const int socket_ = socket(AF_INET, SOCK_STREAM, 0);
};

/// Fixture with a service on real sockets, over the loopback interface.
class SocketsTest : public testing::Test
{
protected:
    // Allows 10,000 rounds with 0.002 seconds for the service, about 20 seconds in all. The
    // condition is evaluated once more at the end, so it has to stay true once it is, even if it
    // reads from a socket.
    bool until(const std::function<bool()>& condition)
    {
        for (int i = 0; i < 10'000 && !condition(); ++i) {
            sockets.run(0.002);
            Frame::run();
            if (socket) socket->Update();
        }
        return condition();
    }

    // Adds a player at the first use of a name and takes the account's first one later, so
    // repeated logins with one name reach the same player. The token is new for each call.
    _PACKET_REQUEST_LOGIN loginOf(const std::string& name)
    {
        const int32_t account = service.accounts->of(AuthType::Device, name);
        const auto characters = service.players(account);
        const Player& player = characters.empty() ? service.addPlayer(account, name) : *characters[0];
        return {.dwPlayerID = player.record.dwPlayerID, .szOTP = service.accounts->newLoginToken(account)};
    }
    // An empty pin means a connection without TLS. A previous socket is replaced.
    void connect(const std::string& scheme, const std::string& tlsPin = "")
    {
        socket = std::make_unique<CommonSocket>(scheme + "://127.0.0.1:" + std::to_string(service.options.gamePort),
                                                packets, tlsPin);
        // A connection earlier in the same test may have set this.
        isClosed = false;
        socket->Open(
            {}, [&] { isClosed = true; }, [&] { ADD_FAILURE() << scheme; });
        ASSERT_TRUE(until([&] { return socket->IsConnected(); })) << scheme;
    }

    // The reply can come only while the service gets its turns, hence until(). If none arrives,
    // the test fails and the caller gets an empty reply.
    HttpReply ask(const std::string& action, const std::string& body, const HttpFields& headers = {})
    {
        std::optional<HttpReply> answer;
        Http::send({.url = "http://127.0.0.1:" + std::to_string(service.options.port) + "/users/" + action,
                    .post = true,
                    .headers = headers,
                    .body = body},
                   [&](const HttpReply& reply) { answer = reply; });
        EXPECT_TRUE(until([&] { return answer.has_value(); }));
        return answer.value_or(HttpReply());
    }

    // The order of these members matters, as they are destroyed in reverse: the client's socket
    // before the packets it works with, the sockets before their service, and the folder with the
    // data last.
    const TemporaryFolder folder;
    ScriptedService service{{.data = folder.path}};
    // Port 0 lets the system choose free ports. The tests take the actual ones from
    // service.options.
    Sockets sockets{service, "127.0.0.1", 0, 0};
    PacketManager packets;
    std::unique_ptr<CommonSocket> socket;
    bool isClosed = false;
};

TEST_F(SocketsTest, GamePortSpeaksTcpAndWebSocketInPlainAndOverTls)
{
    // The four combinations share one port, so the service has to tell them apart by what the
    // client sends first.
    for (const auto& [scheme, tlsPin] : std::initializer_list<std::pair<std::string, std::string>>{
             {"tcp", ""}, {"ws", ""}, {"tcp", service.options.tlsPin}, {"ws", service.options.tlsPin}})
    {
        SCOPED_TRACE(tlsPin);
        connect(scheme, tlsPin);
        Held<_PACKET_RESPONSE_LOGIN> login;
        packets.AddEventOnce(_PACKET_RESPONSE_LOGIN_ID,
                             PacketListener<_PACKET_RESPONSE_LOGIN>([&](const Held<_PACKET_RESPONSE_LOGIN>& reply) {
                                 login = reply;
                                 return reply->nReturnCode;
                             }));
        socket->Send(loginOf("Lin"));
        ASSERT_TRUE(until([&] { return login != nullptr; })) << scheme;
        EXPECT_EQ(login->UserData.szNickName, "Lin");
        EXPECT_TRUE(service.player("Lin")->isDeveloper()) << "the client runs on the host's computer";

        // Large amounts of data arrive completely before the connection closes, even if the client sends meanwhile.
        constexpr int32_t count = 3000;
        std::vector<int32_t> heard, sent(count);
        std::iota(sent.begin(), sent.end(), 1);
        packets.AddEvent(_PACKET_BROADCAST_ERRORCODE_ID, PacketListener<_PACKET_BROADCAST_ERRORCODE>(
                                                             [&](const Held<_PACKET_BROADCAST_ERRORCODE>& packet) {
                                                                 heard.push_back(packet->nErrorCode);
                                                                 return 1;
                                                             }));
        for (const int32_t number : sent) {
            service.push(_PACKET_BROADCAST_ERRORCODE{.nErrorCode = number});
            // The service gets short turns after 1000, 2000 and 3000 packets, while the client's
            // frames and Update() pause.
            if (number % 1000 == 0) sockets.run(0.02);
        }
        // Closing a TCP socket with unread input causes a reset, which can discard data that is
        // still on its way. This request creates such input just before the service hangs up.
        socket->Send(_PACKET_REQUEST_HEARTBEAT());
        service.dropConnections();
        EXPECT_TRUE(until([&] { return isClosed; })) << scheme;
        // Equal lists show that nothing is missing, doubled or out of order.
        EXPECT_EQ(heard, sent) << scheme;
        // The listeners refer to variables of this round, so they have to go before the next one
        // starts.
        packets.RemoveAllEvent();
    }
}

TEST_F(SocketsTest, SessionCookieIdentifiesTheAccount)
{
    const auto signIn = [&](const char* body) {
        const std::string cookie = ask("login", body).header("Set-Cookie");
        // Keeps the part before the first semicolon: "connect.sid=abc; Path=/" becomes
        // "connect.sid=abc", which is what a client sends back.
        return cookie.substr(0, cookie.find(';'));
    };
    const std::string lin = signIn(R"({"authtype": 1, "account": "Lin"})"),
                      mei = signIn(R"({"authtype": 1, "account": "Mei"})");
    // Lin signs in first and has account 1. The request names that account with three cookies:
    // Lin's own is accepted, whereas Mei's, though valid, and an empty one are rejected.
    for (const auto& [cookie, code] :
         {std::pair(lin, 1), {mei, ErrorCode::ERROR_INVALID_OTP}, {"connect.sid=", ErrorCode::ERROR_INVALID_OTP}})
        EXPECT_EQ(
            Json::parse(ask("getplayerlist", R"({"accountid": 1})", {{"Cookie", cookie}}).body)["returncode"].toInt(),
            code)
            << cookie;
}

/// Earlier clients derived their numbers for new hosts from that for the first one. A visited host could have done so, too.
TEST_F(SocketsTest, NumberDerivedFromAnotherLeadsToANewAccount)
{
    // The derived number consists of 16 digits of the hash and 16 zeros, which gives it the usual
    // 32 characters.
    const std::string number = "0123456789abcdef0123456789abcdef",
                      here = "127.0.0.1:" + std::to_string(service.options.port),
                      derived = sha256(number + '@' + here).substr(0, 16) + std::string(16, '0');
    const int32_t known = service.accounts->of(AuthType::Device, number + "-0123456789abcdef");
    const Json body = Json::object({{"authtype", 1}, {"account", derived + '-' + derived.substr(0, 16)}});
    // Account ids increase, so a greater one means that the login did not lead to the known
    // account.
    EXPECT_GT(Json::parse(ask("login", body.text()).body)["accountid"].toInt(), known);
}

TEST_F(SocketsTest, ClosesIdleConnections)
{
    // Keeps the test short: the 1.5 seconds of the loop below are enough to exceed this limit.
    Sockets::idleTimeout = 1;
    // Two guests stay mute, one stops in the middle of its WebSocket handshake, and the last signs
    // in and keeps sending.
    const Guest web(service.options.port), game(service.options.gamePort), halfWebSocket(service.options.gamePort),
        standing(service.options.gamePort);
    halfWebSocket.say("GET / HTTP/1.1\r\nUpgrade:");
    standing.say(ProtocolProcessor::Frame(loginOf("Lin")));
    sockets.run(0.1);
    // Shows that the connections were accepted and are not closed right away.
    EXPECT_FALSE(web.isHungUpOn() || game.isHungUpOn() || halfWebSocket.isHungUpOn());
    for (int i = 0; i < 15; ++i) {
        // The gaps of 0.1 seconds between these requests stay far below the limit, so this
        // connection has to survive.
        standing.say(ProtocolProcessor::Frame(_PACKET_REQUEST_HEARTBEAT()));
        sockets.run(0.1);
    }
    EXPECT_TRUE(web.isHungUpOn() && game.isHungUpOn() && halfWebSocket.isHungUpOn());
    EXPECT_FALSE(standing.isHungUpOn());
}

TEST_F(SocketsTest, ClosesConnectionsThatDoNotRead)
{
    // This guest is not asked whether it was hung up on, so it reads nothing and the data piles
    // up.
    const Guest guest(service.options.gamePort);
    guest.say(ProtocolProcessor::Frame(loginOf("Lin")));
    ASSERT_TRUE(until([&] { return !service.online().empty(); }));
    std::string noise(500, ' '); // not compressible
    int pushes = 0;
    // Ends when the service drops the guest. The bound of 20,000 pushes, about 10 MB of text, ends
    // the test if it does not.
    for (; pushes < 20'000 && !service.online().empty(); ++pushes) {
        for (char& character : noise) character = static_cast<char>(Random::range(1, 256));
        service.push(_PACKET_BROADCAST_NOTICE{.szMessage = noise});
        // Lets the service write now and then, so that the socket's buffers fill up before its own
        // queue does.
        if (pushes % 50 == 0) sockets.run(0);
    }
    EXPECT_TRUE(service.online().empty()) << "the send queue is limited";
    // A hundred pushes make about 50 kB, which a client may leave unread without losing its
    // connection.
    EXPECT_GT(pushes, 100) << "short delays are tolerated";
}

/// Before the sign-in, unknown and truncated requests close the connection without a reply.
TEST_F(SocketsTest, ClosesConnectionsThatDoNotSignInFirst)
{
    using Frames = ProtocolProcessor;
    const int32_t login = _PACKET_REQUEST_LOGIN_ID, unknown = 123;
    // Builds a frame with nothing but a packet id. For the login, this is a truncated request, as
    // its fields are missing.
    const auto only = [](int32_t id) { return Frames::Frame({reinterpret_cast<const uint8_t*>(&id), sizeof id}); };
    // The third case is a complete login inside a packed frame, which is not accepted before the
    // sign-in either.
    for (const auto& words : {only(login), only(unknown), Frames::PackedFrame(Frames::Frame(loginOf("Lin")))}) {
        const Guest guest(service.options.gamePort);
        guest.say(words);
        EXPECT_TRUE(until([&] { return guest.isHungUpOn(); }));
        EXPECT_EQ(guest.taken, 0);
    }
    EXPECT_TRUE(service.online().empty());
}

/// Connections take turns with their requests, so that a flood mainly delays its sender.
TEST_F(SocketsTest, FloodOfRequestsDoesNotDelayOthers)
{
    constexpr int count = 300;
    // Shared by both guests. They are told apart by their requests: one sends just refreshes after
    // the login, the other just a heartbeat.
    std::map<int32_t, int> heard; // counts by packet id
    const auto listen = [&heard](std::span<const uint8_t> payload) {
        int32_t id = 0;
        std::memcpy(&id, payload.data(), sizeof id);
        ++heard[id];
    };
    // Each connection is a byte stream of its own, so each needs its own reader.
    ProtocolProcessor greedysReader(listen), othersReader(listen);
    Guest greedy(service.options.gamePort), other(service.options.gamePort);
    greedy.hears = [&](std::span<const uint8_t> bytes) { greedysReader.Parse(bytes); };
    other.hears = [&](std::span<const uint8_t> bytes) { othersReader.Parse(bytes); };
    greedy.say(ProtocolProcessor::Frame(loginOf("Lin")));
    other.say(ProtocolProcessor::Frame(loginOf("Mei")));
    ASSERT_TRUE(until([&] { return service.online().size() == 2; }));

    std::vector<uint8_t> all;
    const auto one = ProtocolProcessor::Frame(_PACKET_REQUEST_REFRESH());
    for (int i = 0; i < count; ++i) all.insert(all.end(), one.begin(), one.end());
    // The whole flood is sent before the other guest's single request.
    greedy.say(all);
    other.say(ProtocolProcessor::Frame(_PACKET_REQUEST_HEARTBEAT()));
    // isHungUpOn() has to come first: it reads the data that the second condition counts.
    EXPECT_TRUE(until([&] { return !other.isHungUpOn() && heard[_PACKET_RESPONSE_HEARTBEAT_ID] == 1; }));
    // When the other guest has its reply, fewer than 30 of the 300 refreshes have been processed.
    EXPECT_LT(service.count<_PACKET_REQUEST_REFRESH>(), count / 10);
    // The flood is delayed but not cut: it gets its 300 replies, and the connection stays open.
    EXPECT_TRUE(until([&] { return !greedy.isHungUpOn() && heard[_PACKET_RESPONSE_REFRESH_ID] == count; }));
}

TEST_F(SocketsTest, ProcessesOnlyTheLastQueuedMoveBeforeAnAction)
{
    const Guest guest(service.options.gamePort);
    guest.say(ProtocolProcessor::Frame(loginOf("Lin")));
    ASSERT_TRUE(until([&] { return !service.online().empty(); }));
    const Player& lin = *service.online()[0];
    std::vector<uint8_t> all;
    const auto add = [&all](const auto& packet) {
        const auto frame = ProtocolProcessor::Frame(packet);
        all.insert(all.end(), frame.begin(), frame.end());
    };
    _VECTOR3 place = lin.record.Pos.vPos;
    // Each step moves 0.1 further, so the position tells which move was processed last.
    const auto step = [&] {
        place.x += 0.1f;
        add(_PACKET_REQUEST_PLAYER_MOVE{.Move = {.nZone = lin.record.Pos.nZone, .vFrom = place, .vTo = place}});
    };
    for (int i = 0; i < 10; ++i) step();
    // A heartbeat does not depend on the position, so the ten moves before it are still replaced
    // by the one after it.
    add(_PACKET_REQUEST_HEARTBEAT());
    step(); // the first move that is processed
    const float atAttack = place.x;
    add(_PACKET_REQUEST_PLAYER_ATTACK{.nAttackKey = 1, .nTargetID = 1});
    for (int i = 0; i < 5; ++i) step(); // only the last one is processed
    // Sent in one piece, so that the requests are queued together and moves can be skipped at all.
    guest.say(all);
    ASSERT_TRUE(until([&] { return lin.record.Pos.vPos.x == place.x; }));
    // Of the 16 moves, these are the 11th, right before the attack, and the 16th, at the end.
    EXPECT_EQ(service.count<_PACKET_REQUEST_PLAYER_MOVE>(), 2);
    EXPECT_EQ(service.count<_PACKET_REQUEST_HEARTBEAT>(), 1);
    EXPECT_LT(atAttack, place.x);
}

/// Many moves of other players do not disconnect a client.
TEST_F(SocketsTest, SendsOnlyTheLatestOfQueuedMoves)
{
    connect("tcp");
    socket->Send(loginOf("Lin"));
    ASSERT_TRUE(until([&] { return !service.online().empty(); }));
    // Floats represent integers of this size exactly, so the comparison with the last step is
    // reliable.
    constexpr int32_t last = 200'000;
    std::vector<float> steps;
    packets.AddEvent(_PACKET_BROADCAST_CREATURE_MOVE_ID, PacketListener<_PACKET_BROADCAST_CREATURE_MOVE>(
                                                             [&](const Held<_PACKET_BROADCAST_CREATURE_MOVE>& step) {
                                                                 steps.push_back(step->Move.vTo.x);
                                                                 return 1;
                                                             }));
    // The sockets get no turn in between, so the moves of this one creature pile up, and a newer
    // one can replace its predecessor in the queue.
    for (int32_t i = 1; i <= last; ++i)
        service.push(_PACKET_BROADCAST_CREATURE_MOVE{.nSequenceID = 7, .Move = {.vTo = {static_cast<float>(i), 0, 0}}});
    EXPECT_TRUE(until([&] { return !steps.empty() && steps.back() == last; }));
    // Fewer than ten of the 200,000 moves are sent. The full number would run into the limit on
    // unread data.
    EXPECT_LT(steps.size(), 10);
    packets.RemoveAllEvent();
}

/// Connections are idle if they send no request, or do not read the reply.
TEST_F(SocketsTest, ClosesTheOldestIdleConnectionsAtTheLimit)
{
    // With 16 MiB, the file exceeds what the socket buffers take, so a download stalls if its
    // guest does not read.
    std::ofstream(service.options.patch / "archive") << std::string(16 << 20, 'x');
    const Guest player(service.options.gamePort);
    player.say(ProtocolProcessor::Frame(loginOf("Lin")));
    ASSERT_TRUE(until([&] { return !service.online().empty(); }));
    struct Case
    {
        int port, count;
        std::string_view word;
    };
    // Guests that send nothing to the game port, the same on the web port, and guests that request
    // a file without reading it.
    for (const auto& [port, count, word] :
         {Case{service.options.gamePort, 250, ""}, Case{service.options.port, 250, ""},
          Case{service.options.port, 250, "GET /archive HTTP/1.1\r\n\r\n"}})
    {
        std::vector<std::unique_ptr<Guest>> guests;
        for (int i = 0; i < count; ++i) {
            guests.push_back(std::make_unique<Guest>(port));
            guests.back()->say(word);
            // Lets the service accept this guest before the next one comes, which also settles
            // which one is the oldest.
            sockets.run(0.001);
        }
        sockets.run(0.1);
        const Guest& last = *guests.back();
        // The newest guest still has its connection, and its download has begun if it asked for
        // one.
        EXPECT_TRUE(until([&] { return !last.isHungUpOn() && (word.empty() || last.taken > 0); })) << word;
        // The oldest guest had to make room for the newer ones.
        EXPECT_TRUE(guests.front()->isHungUpOn()) << word;
    }
    // This connection is older than the 750 guests, but signed in, so it is not among those that
    // make room.
    EXPECT_FALSE(player.isHungUpOn());
}

/// Many simultaneous downloads neither delay the game nor fill the memory.
TEST_F(SocketsTest, ParallelDownloadsUseLittleTimeAndMemory)
{
#ifdef __SANITIZE_ADDRESS__ // the sanitizer slows everything down
    constexpr clock_t most = CLOCKS_PER_SEC / 2;
#else
    constexpr clock_t most = CLOCKS_PER_SEC / 8;
#endif
    constexpr ssize_t size = 16 << 20;
    std::ofstream(service.options.patch / "archive") << std::string(size, 'x');
    // Bytes in use on the heap. Large blocks are mapped separately by malloc() and appear just in
    // hblkhd, so both numbers are needed.
    const auto memory = [] { return mallinfo2().uordblks + mallinfo2().hblkhd; };
    const size_t before = memory();
    std::vector<std::unique_ptr<Guest>> guests;
    for (int i = 0; i < 100; ++i) {
        guests.push_back(std::make_unique<Guest>(service.options.port));
        guests.back()->say("GET /archive HTTP/1.1\r\n\r\n");
    }
    // clock() measures processor time, so the time that run() spends waiting does not count.
    const clock_t busy = clock();
    sockets.run(0.5);
    EXPECT_LT(clock() - busy, most) << "the game would stall";
    // The 100 downloads amount to 1600 MiB, but may occupy less than a single copy of the file.
    EXPECT_LT(memory(), before + size);

    const Guest& slow = *guests.front();
    EXPECT_FALSE(slow.isHungUpOn());
    // This guest has read just now for the first time, so it gets what the buffers held: less than
    // 2 MiB.
    EXPECT_LT(slow.taken, size / 8)
        << "data in the socket's send buffer counts as read, and takes minutes on a slow connection";
    // The headers come on top of the file, so a complete download exceeds its size. It finishes
    // although the other 99 guests do not read.
    EXPECT_TRUE(until([&] { return !slow.isHungUpOn() && slow.taken > size; }));
}

TEST_F(SocketsTest, LogsSourcesOfManyConnections)
{
    std::string log;
    const Log::Subscriber logged([&](const std::string& text, const std::string&, Log::Type) { log += text + '\n'; });
    // Comes before the subscription, so that messages from this first call stay out of `log`.
    service.update();
    Time::setFrameStep(0.1);
    Log::subscribe(logged);
    for (const int count : {200, 2500}) {
        for (int i = 0; i < count; ++i) {
            // Closes at the end of each round, so this is about the number of connections within a
            // minute, not about simultaneous ones.
            const Guest guest(service.options.port);
            sockets.run(0);
        }
        sockets.run(0.1);
        // Passes the end of the minute, so that update() can report the total and the count starts
        // anew: the 200 of the first round do not add to the 2500.
        Time::advance(61);
        service.update();
        // The first line stands for the first 1000 connections, and the second sums up the other
        // 1500.
        EXPECT_EQ(log, count < 1000 ? ""
                                    : "this machine, or a tunnel: many connections\n"
                                      "this machine, or a tunnel: many connections (1500 more within a minute)\n");
    }
    // The subscriber writes to `log`, which ends with this function.
    Log::unsubscribe(logged);
}

/// Saving works at the connection limit, and closed connections make room for new ones.
TEST_F(SocketsTest, ConnectionsLeaveFileDescriptorsForSaving)
{
    rlimit before{};
    getrlimit(RLIMIT_NOFILE, &before);
    // dup() returns the lowest free descriptor, which tells where the next ones will be allocated.
    const int next = dup(STDERR_FILENO);
    close(next);
    std::vector<std::unique_ptr<Guest>> guests; // the clients need as many descriptors as the service
    constexpr int count = 100;
    for (int i = 0; i < count; ++i) guests.push_back(std::make_unique<Guest>(service.options.gamePort));
    // Leaves 80 descriptors besides those of the guests, fewer than the 100 connections that wait
    // for the service. The hard limit stays as it is, so that the soft one can be raised again.
    const rlimit few{static_cast<rlim_t>(next + count + 80), before.rlim_max};
    setrlimit(RLIMIT_NOFILE, &few);
    sockets.run(0.3);
    EXPECT_TRUE(guests.back()->isHungUpOn()) << "connections above the limit are closed";
    service.addPlayer(service.accounts->of(AuthType::Device, "me"), "Lin");
    // Saving needs to open files, so the service must not have used up the descriptors for
    // connections.
    EXPECT_NO_THROW(service.save());
    EXPECT_TRUE(std::ofstream(folder.path / "another").is_open());

    const clock_t busy = clock();
    sockets.run(0.5);
    // Half a second passes, so less than a quarter of processor time shows that the service does
    // not spin at the limit.
    EXPECT_LT(clock() - busy, CLOCKS_PER_SEC / 4);

    // Frees the descriptors of the clients, and lets the service notice that theirs can be closed.
    // The new connection has to succeed while the low limit is still in force.
    guests.clear();
    socket = nullptr;
    connect("tcp");
    setrlimit(RLIMIT_NOFILE, &before);
}

TEST_F(SocketsTest, AcceptsConnectionsAgainAfterAnError)
{
    // Created before the limit is lowered, as its own socket needs a descriptor, too. The
    // connection and the login wait in the kernel.
    const Guest guest(service.options.gamePort);
    guest.say(ProtocolProcessor::Frame(loginOf("Lin")));
    rlimit before{};
    getrlimit(RLIMIT_NOFILE, &before);
    const int next = dup(STDERR_FILENO);
    close(next);
    // Descriptors have to be below the limit, so the lowest free one is already too high and
    // accepting fails.
    const rlimit none{static_cast<rlim_t>(next), before.rlim_max};
    setrlimit(RLIMIT_NOFILE, &none);
    sockets.run(0.1);
    EXPECT_TRUE(service.online().empty());
    setrlimit(RLIMIT_NOFILE, &before);
    // The same guest gets in without connecting again, so the service must keep trying after the
    // failure.
    EXPECT_TRUE(until([&] { return !service.online().empty(); }));
}

/// A malicious web page in the player's browser could send requests to the service.
TEST_F(SocketsTest, RejectsCrossOriginAndOversizedRequests)
{
    const int game = service.options.gamePort, web = service.options.port;
    // Ends without the empty line that concludes the headers, so that the cases below can add some
    // of their own.
    const std::string upgrade = "GET / HTTP/1.1\r\nHost: x\r\nConnection: Upgrade\r\nUpgrade: websocket\r\n"
                                "Sec-WebSocket-Version: 13\r\nSec-WebSocket-Key: dGhlIHNhbXBsZSBub25jZQ==\r\n",
                      login = R"({"authtype": 1, "account": "Lin"})", origin = "Origin: https://elsewhere.example\r\n";
    const auto post = [](const std::string& headers, const std::string& body) {
        return "POST /users/login HTTP/1.1\r\n" + headers + "Content-Length: " + std::to_string(body.size()) +
               "\r\n\r\n" + body;
    };
    struct Case
    {
        int port;
        std::string words;
        // Whether a reply is expected. A rejected request is closed without a single byte.
        bool isHeard;
    };
    // The long header moves the origin 7000 characters back, where it still has to be noticed. The
    // last two cases enclose the limit for the size of a body: 10,000 additional characters pass,
    // 20,000 do not.
    for (const auto& [port, words, isHeard] :
         {Case{game, upgrade + "\r\n", true},
          {game, upgrade + origin + "\r\n", false},
          {game, upgrade + "X: " + std::string(7000, 'x') + "\r\n" + origin + "\r\n", false},
          {web, post("", login), true},
          {web, post(origin, login), false},
          {web, post("", login + std::string(10'000, ' ')), true},
          {web, post("", login + std::string(20'000, ' ')), false}})
    {
        const Guest guest(port);
        guest.say(words);
        // A connection may close right after its reply, so the check that follows goes by the
        // bytes received.
        EXPECT_TRUE(until([&] { return guest.isHungUpOn() || guest.taken > 0; }));
        EXPECT_EQ(guest.taken > 0, isHeard) << words.substr(0, 500);
    }
}

/// One call of Sockets::run() must reply to all open connections, which come from one network.
TEST_F(SocketsTest, OneNetworkUsesTheWholeCapacityWhileOthersAreIdle)
{
    int problems = 0;
    const Log::Subscriber logged(
        [&](const std::string&, const std::string&, Log::Type type) { problems += type == Log::Exception; });
    Log::subscribe(logged);
    const std::string question = "GET /zub/Startup/startup.bson HTTP/1.1\r\n\r\n";
    std::vector<std::unique_ptr<Guest>> guests;
    for (int i = 0; i < 20; ++i) {
        guests.push_back(std::make_unique<Guest>(service.options.port));
        // Both requests arrive in one piece, so the second one is already waiting while the first
        // is answered.
        guests.back()->say(question + question);
    }
    // Erasing a guest closes its socket. The service meets five connections whose clients are
    // gone, and 15 open ones.
    for (int i = 0; i < 5; ++i) guests.erase(guests.begin()); // closed before the replies arrive
    // This single call has to accept the connections, read the requests and send the replies.
    sockets.run(0);
    EXPECT_EQ(std::ranges::count_if(guests, [](const auto& guest) { return !guest->isHungUpOn() && guest->taken > 0; }),
              15);
    Log::unsubscribe(logged);
    // Replies to the closed guests may fail, but must not surface as logged exceptions.
    EXPECT_EQ(problems, 0);
}

TEST_F(SocketsTest, ServerListNamesTheRequestedHost)
{
    // An IPv6 address contains colons itself, so the port must be cut off after the bracket:
    // "[::1]:8080" becomes "[::1]". Without a port, the text stays as it is.
    for (const auto& [host, name] : {std::pair("[::1]:8080", "[::1]"), {"[fe80::2]", "[fe80::2]"}}) {
        const Json list = Json::parse(ask("getserverlist", "{}", {{"Host", host}}).body);
        EXPECT_EQ(list["servers"][0]["gameaddr"].toText(), name);
    }
    const std::string address = "localhost:" + std::to_string(service.options.port);
    std::string servers, tables;
    // The query after the path must not keep the service from recognizing the request.
    Http::send({.url = "http://" + address + "/users/getserverlist?x=1", .post = true, .body = "{}"},
               [&](const HttpReply& reply) { servers = reply.body; });
    Http::send({.url = "http://" + address + "/Table.db.gz"}, [&](const HttpReply& reply) { tables = reply.body; });
    ASSERT_TRUE(until([&] { return !servers.empty() && !tables.empty(); }));
    EXPECT_EQ(Json::parse(servers)["servers"][0]["gameaddr"].toText(), "localhost");
    // These two bytes begin any gzip file, so the table arrives still compressed.
    EXPECT_EQ(tables.substr(0, 2), "\x1F\x8B");
}
} // namespace server
