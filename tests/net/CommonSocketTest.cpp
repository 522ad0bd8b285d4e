/*
 * Drives CommonSocket through its life over TCP, WebSockets and a transport in memory. Opening
 * hands it three callbacks, which the fixture turns into a string of events, and replies reach the
 * fixture through the dispatcher. Received packets and the end of a connection are handled in
 * Update, so the tests keep calling it while they wait. They check that packets arrive in order
 * and before the end, that the end is reported once, and that neither a slow host lookup nor a
 * flood of packets holds up the caller.
 */
#include "net/CommonSocket.h"

#include "device/Java.h"
#include "engine/Time.h"
#include "net/MemoryTransport.h"
#include "net/protocol/packets/System.h"
#include "packets/PacketDispatcher.h"
#include "TcpServer.h"

#include <gtest/gtest.h>
#include <openssl/evp.h>
#include <openssl/sha.h>

#include <future>
#include <thread>

namespace
{
using Bytes = std::vector<uint8_t>;

// A framed reply that carries `number` as its play time, so that tests can recognise packets and
// check their order.
Bytes heartbeat(int32_t number)
{
    return ProtocolProcessor::Frame(
        _PACKET_RESPONSE_HEARTBEAT{.nReturnCode = 1, .nPlayTime = number, .ServerTime = {}});
}

/// Fixture that records connection events and received heartbeat replies.
class CommonSocketTest : public testing::Test
{
protected:
    PacketDispatcher dispatcher;
    // The names of the events in order, each followed by a space, so a repeated or misplaced event
    // changes the string.
    std::string events;
    std::vector<int32_t> received;

    CommonSocketTest()
    {
        const PacketListener<_PACKET_RESPONSE_HEARTBEAT> listener = [this](const auto& packet) {
            // Recorded before the hook runs, so a packet counts even if the hook throws.
            received.push_back(packet->nPlayTime);
            if (onPacket) onPacket();
            return 1;
        };
        dispatcher.AddEvent(_PACKET_RESPONSE_HEARTBEAT_ID, listener);
    }
    // The server function is shared by all transports and may refer to locals of a test, so it
    // must not outlast the test.
    ~CommonSocketTest() override { MemoryTransport::setServer(nullptr); }

    // An optional hook that runs inside the listener, while the socket is still handling the
    // packet.
    std::function<void()> onPacket;

    // Opens a socket whose events go to `events`. The callbacks refer to the fixture, and a bad
    // address may report its failure before this returns.
    std::unique_ptr<CommonSocket> connect(const std::string& address)
    {
        auto socket = std::make_unique<CommonSocket>(address, dispatcher);
        const auto say = [this](const char* event) { return Action([this, event] { events += event; }); };
        socket->Open(say("open "), say("closed "), say("failed "));
        return socket;
    }
    static std::string address(const TcpServer& server) { return "net.tcp://127.0.0.1:" + std::to_string(server.port); }

    /// Accepts a WebSocket handshake. Returns the client's request.
    static std::string upgrade(TcpServer& server)
    {
        const Bytes asked = server.receive(1000).value();
        const std::string request(asked.begin(), asked.end()), name = "Sec-WebSocket-Key: ";
        // The key is 16 bytes in Base64, hence 24 characters. The WebSocket protocol has the
        // server append this fixed text, hash the result with SHA-1 and send it back in Base64.
        const std::string key =
            request.substr(request.find(name) + name.size(), 24) + "258EAFA5-E914-47DA-95CA-C5AB0DC85B11";
        std::array<uint8_t, SHA_DIGEST_LENGTH> hash;
        SHA1(reinterpret_cast<const uint8_t*>(key.data()), key.size(), hash.data());
        // 20 bytes of hash become 28 characters, plus the zero that EVP_EncodeBlock adds.
        std::array<char, 30> accept;
        EVP_EncodeBlock(reinterpret_cast<uint8_t*>(accept.data()), hash.data(), hash.size());
        const std::string reply = "HTTP/1.1 101 Switching Protocols\r\nUpgrade: websocket\r\nConnection: Upgrade\r\n"
                                  "Sec-WebSocket-Accept: " +
                                  std::string(accept.data()) + "\r\n\r\n";
        server.send({reply.begin(), reply.end()});
        return request;
    }

    /// Updates `socket` until `condition` is true. Returns false on a timeout.
    static bool wait(CommonSocket& socket, const std::function<bool()>& condition)
    {
        // Waits ten seconds or more in total. `condition` is evaluated again after the loop, so it
        // must stay true once it has been.
        for (int i = 0; i < 10'000 && !condition(); ++i) {
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
            socket.Update();
        }
        return condition();
    }
    /// Updates `client` until `server` has accepted its connection. Returns false on a timeout.
    static bool accepts(TcpServer& server, CommonSocket& client)
    {
        bool accepted = false;
        // `accepted` keeps the first success, as `wait` asks once more at its end and a second
        // accept would find no new client.
        return wait(client, [&] { return accepted = accepted || server.accept(); });
    }
};
} // namespace

TEST_F(CommonSocketTest, ExchangesPacketsOverTcp)
{
    TcpServer server;
    const auto socket = connect(address(server));
    // Nothing has been accepted yet: Send refuses the packet instead of keeping it for later, and
    // the server receives a single request below.
    EXPECT_FALSE(socket->Send(_PACKET_REQUEST_HEARTBEAT()));
    ASSERT_TRUE(accepts(server, *socket));
    ASSERT_TRUE(wait(*socket, [&] { return events == "open "; }));
    EXPECT_TRUE(socket->IsConnected());

    EXPECT_TRUE(socket->Send(_PACKET_REQUEST_HEARTBEAT()));
    EXPECT_EQ(server.receive(1000), ProtocolProcessor::Frame(_PACKET_REQUEST_HEARTBEAT()));

    // 10,000 packets between two updates, directly before the connection closes.
    constexpr int32_t packets = 10'000;
    Bytes stream;
    for (int32_t i = 0; i < packets; ++i) {
        const Bytes frame = heartbeat(i);
        stream.insert(stream.end(), frame.begin(), frame.end());
    }
    server.send(stream);
    server.hangUp();
    ASSERT_TRUE(wait(*socket, [&] { return events == "open closed "; }));
    // The end was reported, so no packet may be outstanding: those received before the hang-up
    // must not be lost.
    ASSERT_EQ(received.size(), size_t(packets));
    for (int32_t i = 0; i < packets; ++i) ASSERT_EQ(received[i], i);
    EXPECT_FALSE(socket->IsConnected());
    EXPECT_FALSE(socket->Send(_PACKET_REQUEST_HEARTBEAT()));
    // Closing after the other side has hung up must not report a second end.
    socket->Close();
    socket->Update();
    EXPECT_EQ(events, "open closed ");
}

TEST_F(CommonSocketTest, ExchangesPacketsOverAWebSocket)
{
    TcpServer server;
    const auto socket = connect("WS://127.0.0.1:" + std::to_string(server.port) + "/game");
    ASSERT_TRUE(accepts(server, *socket));
    // The TCP connection stands, but the socket doesn't count as connected until the handshake is
    // answered.
    EXPECT_FALSE(socket->IsConnected());

    EXPECT_TRUE(upgrade(server).starts_with("GET /game HTTP/1.1\r\n"));
    ASSERT_TRUE(wait(*socket, [&] { return events == "open "; }));

    // A frame starts with two bytes, and those of a client with a mask of four more.
    const Bytes request3 = ProtocolProcessor::Frame(_PACKET_REQUEST_HEARTBEAT());
    EXPECT_TRUE(socket->Send(_PACKET_REQUEST_HEARTBEAT()));
    Bytes message = server.receive(1000).value();
    ASSERT_EQ(message.size(), 6 + request3.size());
    // 0x80 marks the last frame of a message, and 2 stands for binary data.
    EXPECT_EQ(message[0], 0x82);
    // The mask is in bytes 2 to 5 and repeats every four bytes: byte 6 and byte 10 are both
    // combined with byte 2.
    for (size_t i = 6; i < message.size(); ++i) message[i] ^= message[2 + (i - 6) % 4];
    EXPECT_EQ(Bytes(message.begin() + 6, message.end()), request3);

    Bytes binary = heartbeat(5);
    // Frames of a server have no mask. A single length byte is enough for up to 125 bytes.
    binary.insert(binary.begin(), {0x82, static_cast<uint8_t>(binary.size())});
    server.send({0x81, 2, 'h', 'i'}); // a text frame, which is ignored
    server.send(binary);
    // The status code has its high byte first: 1001 is sent as 3, 233.
    server.send({0x88, 2, 1001 / 256, 1001 % 256}); // a close frame, which the client confirms
    EXPECT_EQ(server.receive(1000).value()[0], 0x88);
    server.hangUp();
    ASSERT_TRUE(wait(*socket, [&] { return events == "open closed "; }));
    EXPECT_EQ(received, std::vector{5});

    // Closing does not wait for a reply of the server.
    events.clear();
    const auto another = connect("ws://127.0.0.1:" + std::to_string(server.port));
    ASSERT_TRUE(accepts(server, *another));
    upgrade(server);
    ASSERT_TRUE(wait(*another, [&] { return another->IsConnected(); }));
    // The server stays silent after the handshake, so waiting for its confirmation would show up
    // in the time measured. The close frame must be sent nevertheless.
    const double start = Time::real();
    another->Close();
    EXPECT_LT(Time::real() - start, 2);
    EXPECT_EQ(server.receive(1000).value()[0], 0x88);
}

TEST_F(CommonSocketTest, ReportsItsEndOnce)
{
    TcpServer server;
    auto socket = connect(address(server));
    // A client can be connected before the server calls accept, as the system completes
    // connections to a listening port by itself.
    ASSERT_TRUE(wait(*socket, [&] { return events == "open "; }));
    ASSERT_TRUE(server.accept());
    // Packets sent before closing still arrive.
    EXPECT_TRUE(socket->Send(_PACKET_REQUEST_HEARTBEAT()));
    socket->Close();
    EXPECT_FALSE(socket->IsConnected());
    // Close ends the connection at once but leaves the report to the next Update, so the callback
    // doesn't run inside Close.
    EXPECT_EQ(events, "open ");
    socket->Close();
    socket->Update();
    socket->Update();
    EXPECT_EQ(events, "open closed ");
    EXPECT_EQ(server.receive(1000), ProtocolProcessor::Frame(_PACKET_REQUEST_HEARTBEAT()));
    EXPECT_EQ(server.receive(1000), std::nullopt);

    events.clear();
    // The returned pointer is a temporary, so the socket is destroyed at the end of this
    // statement, without reporting any event.
    connect(address(server)); // deleted at once
    EXPECT_EQ(events, "");

    // The port of a server that is already destroyed, so nobody listens there.
    int unusedPort;
    {
        TcpServer gone;
        unusedPort = gone.port;
    }
    socket = connect("net.tcp://127.0.0.1:" + std::to_string(unusedPort));
    EXPECT_TRUE(wait(*socket, [&] { return events == "failed "; }));
    // A failed connection was never open, so closing it adds no "closed".
    socket->Close();
    socket->Update();
    EXPECT_EQ(events, "failed ");

    for (const char* address : {"net.tcp://:0/", "", "ws://[::1/"}) {
        events.clear();
        connect(address);
        EXPECT_EQ(events, "failed ") << address; // without a frame
    }
}

TEST_F(CommonSocketTest, LookingUpAHostDoesNotBlockTheGame)
{
    // The lookup of "game" blocks until this promise is fulfilled. The future is shared because
    // both sockets may ask for the same answer.
    std::promise<std::string> found;
    Java::offer("com.vantor.main.NativeManager", [answer = found.get_future().share()] {
        auto phone = std::make_shared<JavaObject>("phone");
        // The answer is a JSON list of addresses. An empty one means that the host is unknown,
        // which the socket reports as a failure.
        phone->on("GetHostAddress", [answer](std::string host) { return host == "game" ? answer.get() : "[]"; });
        auto type = std::make_shared<JavaObject>("type");
        type->on("Instance", [phone] { return phone; });
        return type;
    });
    TcpServer server;
    const std::string address = "net.tcp://game:" + std::to_string(server.port);
    const auto socket = connect(address);
    auto another = connect(address);
    socket->Update();
    // The lookup is still blocked here, yet the end must be reported by the next Update.
    another->Close();
    another->Update();
    EXPECT_EQ(events, "closed ");
    // Waiting for the lookup would hang the test, as the promise is fulfilled further down.
    another = nullptr; // deleting does not wait, either

    events.clear();
    found.set_value(R"(["127.0.0.1"])");
    EXPECT_TRUE(wait(*socket, [&] { return events == "open "; }));
    EXPECT_TRUE(server.accept(1000));

    events.clear();
    another = connect("net.tcp://unknown:15000");
    EXPECT_TRUE(wait(*another, [&] { return events == "failed "; }));
}

TEST_F(CommonSocketTest, PacketFloodLeavesTimeForTheFrame)
{
    // Time advances by hand in this test, so the number of packets handled in an update doesn't
    // depend on the speed of the machine.
    Time::setFrameStep(0.1);
    std::shared_ptr<MemoryTransport> line;
    MemoryTransport::setServer([&](const std::string&, const std::shared_ptr<MemoryTransport>& opened) {
        line = opened;
        return true;
    });
    const auto socket = connect("net.tcp://game:15000/");
    // `line` was set while the socket opened, so the packets and the end are queued before the
    // first Update.
    for (int32_t i = 0; i < 10; ++i) line->Send(heartbeat(i));
    line->Close();
    onPacket = [] { Time::advance(0.01); };
    socket->Update();
    EXPECT_EQ(received.size(), 4u);
    // Four packets of 0.01 s use up the time for one update. The queue still holds the other six
    // and the end of the connection.
    EXPECT_EQ(socket->ToString(), "Receive Queue Size : 7");
    socket->Update();
    EXPECT_EQ(received.size(), 8u);
    EXPECT_EQ(events, "open "); // the end is reported after all packets
    // Now a packet takes longer than a whole frame and its listener throws. Update must still make
    // progress, keep the exception to itself and not deliver the packet again: two updates handle
    // packets 8 and 9.
    onPacket = [] {
        Time::advance(1);
        throw std::runtime_error("a broken window");
    };
    socket->Update();
    socket->Update();
    EXPECT_EQ(received, (std::vector{0, 1, 2, 3, 4, 5, 6, 7, 8, 9}));
    socket->Update();
    EXPECT_EQ(events, "open closed ");
}
