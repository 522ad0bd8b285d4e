// Tests of TLS: eavesdropping, replay, a wrong server key, and expensive handshakes.

#include "../engine/TemporaryFolder.h"
#include "device/SocialManager.h"
#include "engine/Frame.h"
#include "engine/Http.h"
#include "local/ScriptedService.h"
#include "net/CommonSocket.h"
#include "net/ControlService.h"
#include "net/HostIdentity.h"
#include "net/protocol/packets/Chat.h"
#include "net/protocol/packets/Player.h"
#include "packets/PacketManager.h"
#include "player/GameData.h"
#include "server/accounts/Accounts.h"
#include "server/accounts/NamedSignIns.h"
#include "server/net/ConnectionLimit.h"
#include "server/net/Sockets.h"

#include <gtest/gtest.h>
#include <openssl/ssl.h>

#include <netinet/in.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

namespace server
{
namespace
{
// Port 0 lets bind choose a free port, as Relay does.
sockaddr_in loopback(int port)
{
    sockaddr_in address{.sin_family = AF_INET, .sin_port = htons(static_cast<uint16_t>(port))};
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    return address;
}

// Returns a blocking socket that the caller has to close. The system completes the connection for
// a listening port by itself, so this works before the service or relay has run.
int connectedTo(int port)
{
    const int line = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
    const sockaddr_in address = loopback(port);
    EXPECT_EQ(connect(line, reinterpret_cast<const sockaddr*>(&address), sizeof address), 0);
    return line;
}

/// Man in the middle: forwards each connection that it accepts to a port of the service, and records the data.
class Relay
{
public:
    explicit Relay(int target) : target_(target)
    {
        sockaddr_in address = loopback(0);
        socklen_t size = sizeof address;
        auto* const generic = reinterpret_cast<sockaddr*>(&address);
        if (bind(door_, generic, size) != 0 || listen(door_, 8) != 0 || getsockname(door_, generic, &size) != 0)
            throw std::runtime_error("no port");
        port = ntohs(address.sin_port);
    }
    Relay(const Relay&) = delete;
    ~Relay()
    {
        // The relay owns both ends of each pair: the accepted client and its own connection to the
        // service.
        for (const auto& [client, service] : lines_) close(client), close(service);
        close(door_);
    }

    // Takes at most one new client and one piece of data per direction, without waiting for
    // either. One call therefore rarely moves a whole exchange; until() repeats it in turn with
    // the service.
    void run()
    {
        const int client = accept4(door_, nullptr, nullptr, SOCK_NONBLOCK | SOCK_CLOEXEC);
        if (client >= 0) lines_.emplace_back(client, connectedTo(target_));
        // The first of a pair is the client, so its data goes to `sent`, and the service's data to
        // `received`. Data of several connections is joined in the order in which it passes.
        for (const auto& [from, to] : lines_) pass(from, to, sent), pass(to, from, received);
    }

    int port = 0;
    std::string sent, received; // by the clients

private:
    static void pass(int from, int to, std::string& record)
    {
        std::array<char, 65536> bytes;
        const ssize_t count = recv(from, bytes.data(), bytes.size(), MSG_DONTWAIT);
        // The sender has finished. Only this direction is closed, so a reply can still flow the
        // other way. Later calls read 0 again and repeat the shutdown, which changes nothing.
        if (count == 0) shutdown(to, SHUT_WR);
        // A negative count usually means that no data is waiting.
        if (count <= 0) return;
        record.append(bytes.data(), static_cast<size_t>(count));
        // A partly sent piece would corrupt the TLS stream, so it fails the test here rather than
        // later as a puzzling TLS error.
        EXPECT_EQ(send(to, bytes.data(), static_cast<size_t>(count), MSG_NOSIGNAL), count);
    }

    // The door does not block, so accept4 in run() returns -1 when no client waits.
    const int target_, door_ = socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0);
    std::vector<std::pair<int, int>> lines_;
};

/// TLS client with direct access to the session.
class TlsGuest
{
public:
    explicit TlsGuest(int port) : line_(connectedTo(port))
    {
        // SSL_free does not close a descriptor that was set this way, so the destructor closes it
        // itself. The context keeps OpenSSL's default of not verifying the server, so this client
        // accepts whatever key the service shows.
        SSL_set_fd(session, line_);
        SSL_set_connect_state(session);
    }
    TlsGuest(const TlsGuest&) = delete;
    ~TlsGuest()
    {
        SSL_free(session);
        SSL_CTX_free(context_);
        close(line_);
    }

    /// Continues the handshake, and returns whether it is complete. The service has to run between the calls.
    bool isIn() const
    {
        // The service runs between the calls, so a blocking handshake would wait forever for an
        // answer.
        fcntl(line_, F_SETFL, O_NONBLOCK);
        // Anything but 1 can mean "not yet" as well as "failed". Callers therefore also ask
        // isHungUpOn() to notice a refusal.
        return SSL_do_handshake(session) == 1;
    }
    bool isHungUpOn() const
    {
        // Unread data does not count, since only the end of the peer's sending is asked for; poll
        // reports errors and hang-ups in any case.
        pollfd line{.fd = line_, .events = POLLRDHUP};
        return poll(&line, 1, 0) > 0;
    }

private:
    // Declared before `session`, because members are initialised in the order of declaration and
    // SSL_new needs the context.
    SSL_CTX* const context_ = SSL_CTX_new(TLS_client_method());

public:
    SSL* const session = SSL_new(context_);

private:
    const int line_;
};

/// Fixture with a service on real sockets, which clients can also reach through relays.
class TlsTest : public testing::Test
{
protected:
    // The client gets the relay's port instead of the service's, so its web traffic passes through
    // `web` and is recorded.
    TlsTest() { HostIdentity::SetHost(folder.path / "client", "127.0.0.1:" + std::to_string(web.port)); }

    // Drives all sides in turn: the service, both relays, the client's frame and, if there is one,
    // the game socket. A condition that already holds costs no round. After 5000 rounds it is
    // checked one last time, and false means a timeout.
    bool until(const std::function<bool()>& condition)
    {
        for (int i = 0; i < 5000 && !condition(); ++i) {
            sockets.run(0.002);
            for (Relay* const relay : {&web, &game}) relay->run();
            Frame::run();
            if (socket) socket->Update();
        }
        return condition();
    }
    /// Returns the reply to a request of the client, or null after a timeout.
    template <class Request> Json ask(Request&& request)
    {
        std::optional<Json> answer;
        // The return code is dropped here; tests that need it read "returncode" from the reply.
        request([&](ReturnCode, const Json& reply) { answer = reply; });
        EXPECT_TRUE(until([&] { return answer.has_value(); }));
        return answer.value_or(Json());
    }
    HostIdentity::Result checkHost()
    {
        std::optional<HostIdentity::Result> answer;
        HostIdentity::instance()->Check([&](HostIdentity::Result result) { answer = result; });
        EXPECT_TRUE(until([&] { return answer.has_value(); }));
        EXPECT_TRUE(HostIdentity::instance()->Accept());
        return answer.value_or(HostIdentity::Result::Failed);
    }
    Json signIn()
    {
        SocialManager::instance()->Login(AuthType::Device, {});
        control->Setup("http://127.0.0.1:" + std::to_string(web.port));
        const Json reply = ask([&](auto listener) { control->RequestLogin(listener); });
        // Later steps, such as adding a player, take the account from here.
        GameData::Inst()->mainAccount = static_cast<int32_t>(reply["accountid"].toInt());
        return reply;
    }
    void connect(int port)
    {
        // The pinned key is read at this moment, so a test that wants another key has to call
        // Http::pin() first.
        socket =
            std::make_unique<CommonSocket>("net.tcp://127.0.0.1:" + std::to_string(port), packets, Http::pinnedKey());
        hasFailed = false;
        socket->Open({}, {}, [&] { hasFailed = true; });
        // Failure also ends the wait, so a refused connection does not use up all rounds. The
        // assertion leaves only this method: the calling test goes on, and has to check
        // `hasFailed` itself if that matters.
        ASSERT_TRUE(until([&] { return socket->IsConnected() || hasFailed; }));
    }

    // The order of these members matters. The relays read their target ports from the service's
    // options after `sockets` has been set up. Destruction runs the other way: the client's socket
    // goes before the packets, relays and service, and the folder goes last.
    const TemporaryFolder folder;
    ScriptedService service{{.data = folder.path}};
    Sockets sockets{service, "127.0.0.1", 0, 0};
    Relay web{service.options.port}, game{service.options.gamePort};
    const Ref<ControlService> control = ControlService::instance();
    PacketManager packets;
    std::unique_ptr<CommonSocket> socket;
    bool hasFailed = false;
};
} // namespace

TEST_F(TlsTest, RelayReadsOneSealedRequestAndCannotReplayTheLogin)
{
    ASSERT_EQ(checkHost(), HostIdentity::Result::Verified);
    // With empty records, the second check starts at offset 0, where the one readable request is
    // expected.
    for (std::string* const record : {&web.sent, &web.received}) record->clear();
    ASSERT_EQ(checkHost(), HostIdentity::Result::Verified);
    EXPECT_EQ(web.sent.find("POST /users/hostkey"), 0);
    // Marks the end of the readable part. The searches below start at these offsets, as all later
    // web traffic has to be TLS.
    const size_t sent = web.sent.size(), received = web.received.size();
    std::optional<bool> hasDirectory;
    StartupServices::instance()->RequestServices([&](bool isThere) { hasDirectory = isThere; });
    ASSERT_TRUE(until([&] { return hasDirectory.has_value(); }));
    EXPECT_TRUE(*hasDirectory);

    const Json reply = signIn();
    const int32_t account = GameData::Inst()->mainAccount;
    const std::string password = reply["otp"].toText(), cookie = service.accounts->sessionOf(account),
                      chat = "at the old mill";
    ASSERT_FALSE(password.empty());
    const auto list = ask([&](auto listener) { control->RequestPlayerList(listener); });
    EXPECT_EQ(list["returncode"].toInt(), 1) << "the session cookie is valid";

    const uint32_t player = service.addPlayer(account, "Lin").record.dwPlayerID;
    connect(game.port);
    socket->Send(_PACKET_REQUEST_LOGIN{.dwPlayerID = player, .szOTP = password});
    socket->Send(_PACKET_REQUEST_PLAYER_CHAT{.eChatType = eCHATTYPE::CHATTYPE_REGION, .szMessage = chat});
    // The chat was sent after the login, so once it has arrived, `game.sent` holds the whole login
    // too, ready for the replay.
    ASSERT_TRUE(until([&] { return service.count<_PACKET_REQUEST_PLAYER_CHAT>() == 1; }));

    const std::string all = web.sent + web.received + game.sent + game.received;
    // An empty secret would be found at position 0 and fail the test, so this also shows that the
    // cookie exists.
    for (const std::string& secret : {password, cookie, chat}) EXPECT_EQ(all.find(secret), all.npos) << secret;
    EXPECT_EQ(web.sent[sent], 0x16) << "a TLS handshake";
    EXPECT_EQ(web.sent.find("HTTP/1.1", sent), all.npos);
    EXPECT_EQ(web.received.find("HTTP/1.1", received), all.npos);

    // The thief connects to the service directly and not through the relay, so `game.sent` does
    // not grow while it is replayed.
    const int thief = connectedTo(service.options.gamePort);
    send(thief, game.sent.data(), game.sent.size(), MSG_NOSIGNAL);
    sockets.run(0.2);
    close(thief);
    // The replay must neither push out the real client nor count as a second login.
    EXPECT_TRUE(socket->IsConnected());
    EXPECT_EQ(service.count<_PACKET_REQUEST_LOGIN>(), 1);
}

/// Given: the client has pinned another key than that of the server.
TEST_F(TlsTest, ClientSendsNothingToAServerWithoutThePinnedKey)
{
    signIn();
    const std::string own = Http::pinnedKey();
    ASSERT_FALSE(own.empty());
    std::string other = own;
    // Flips one bit, so the other key has the same length and differs as little as possible.
    other[3] ^= 1;
    Http::pin(other);
    // Compared at the end, to show that neither the game socket nor the two posts led to a login.
    const int before = service.count<_PACKET_REQUEST_LOGIN>();
    connect(game.port);
    EXPECT_TRUE(hasFailed && socket->HasOtherKey());

    std::optional<HttpReply> answer;
    // Returns "other key", the error text, or an empty string for success. The pin belongs to the
    // single request: post(own) succeeds although Http::pin() still holds the other key.
    const auto post = [&](const std::string& pin) {
        // Without this, the second post would find the answer of the first and return at once.
        answer.reset();
        Http::send({.url = "https://127.0.0.1:" + std::to_string(web.port) + "/users/getservertime",
                    .post = true,
                    .tlsPin = pin},
                   [&](const HttpReply& reply) { answer = reply; });
        EXPECT_TRUE(until([&] { return answer.has_value(); }));
        return answer->hasOtherKey ? "other key" : answer->error;
    };
    EXPECT_EQ(post(other), "other key");
    EXPECT_EQ(post(own), "");
    EXPECT_EQ(service.count<_PACKET_REQUEST_LOGIN>(), before);
}

TEST_F(TlsTest, ServiceRefusesHandshakesAndKeyUpdatesThatCostMuch)
{
    // `setUp` changes the client's session before the handshake begins, which is when the offered
    // groups and versions are fixed.
    struct Case
    {
        const char* what;
        void (*setUp)(SSL* session);
        bool isAccepted;
    };
    for (const auto& [what, setUp, isAccepted] : {
             Case{"usual client", [](SSL*) {}, true},
             {"slow curve", [](SSL* session) { SSL_set1_groups_list(session, "P-384"); }, false},
             {"TLS 1.2", [](SSL* session) { SSL_set_max_proto_version(session, TLS1_2_VERSION); }, false},
         })
        for (const int port : {service.options.port, service.options.gamePort}) {
            const TlsGuest guest(port);
            setUp(guest.session);
            // The wait ends on success or on a hang-up, so a refusal needs no timeout. The second
            // isIn() tells the two apart; after a complete handshake it simply returns 1 again.
            EXPECT_EQ(until([&] { return guest.isIn() || guest.isHungUpOn(); }) && guest.isIn(), isAccepted) << what;
            if (!isAccepted) continue;
            // First shows that the service keeps an idle client, so that the hang-up below can
            // only come from the key update.
            sockets.run(0.1);
            EXPECT_FALSE(guest.isHungUpOn());
            // This only schedules the update and asks the service to renew its key as well; the
            // next call sends it.
            SSL_key_update(guest.session, SSL_KEY_UPDATE_REQUESTED);
            SSL_do_handshake(guest.session);
            EXPECT_TRUE(until([&] { return guest.isHungUpOn(); }));
        }
}

/// Clients would warn of another host if a new service lost its key in a crash.
TEST_F(TlsTest, NewServiceKeepsItsKeyAfterACrash)
{
    const TemporaryFolder afterCrash;
    // The service is still running, so the copy holds only what it has written so far, as after a
    // crash, and nothing that it would save on shutdown.
    copy(folder.path, afterCrash.path, std::filesystem::copy_options::recursive);
    EXPECT_EQ(GameService({.data = afterCrash.path}).named->openKey, service.named->openKey);
}

/// OpenSSL would reserve memory for the whole announced length at once.
TEST_F(TlsTest, ServiceRefusesLongHellos)
{
    // Sends the start of a hello and returns whether the service hangs up. With `ends`, the client
    // stops sending afterwards.
    const auto isRefused = [&](const std::vector<uint8_t>& bytes, bool ends = false) {
        const int line = connectedTo(service.options.port);
        for (const uint8_t byte : bytes) { // in separate pieces
            // The result is ignored, because the service may hang up before the last byte.
            send(line, &byte, 1, MSG_NOSIGNAL);
            // Lets the service see each byte alone, so it has to collect the header over several
            // reads.
            sockets.run(0.005);
        }
        if (ends) shutdown(line, SHUT_WR);
        sockets.run(0.05);
        pollfd state{.fd = line, .events = POLLRDHUP};
        const bool hasEnded = poll(&state, 1, 0) > 0;
        close(line);
        return hasEnded;
    };
    // The record length is 2 * 256 + 0 = 512 bytes. The message in it has type 1 and the length 0,
    // 1, 252, which is 256 + 252 = 508; with its 4 header bytes it fills the record exactly.
    EXPECT_FALSE(isRefused({0x16, 3, 1, 2, 0, 1, 0, 1, 252})) << "508 bytes, as clients send";
    // The length bytes 1, 0, 0 announce 65536 bytes, four times the 16384 bytes of this record.
    EXPECT_TRUE(isRefused({0x16, 3, 1, 64, 0, 1, 1, 0, 0})) << "64 KB";
    // The record holds 1 byte, just the message type, so the next bytes begin a new record instead
    // of giving the length.
    EXPECT_TRUE(isRefused({0x16, 3, 1, 0, 1, 1, 0x16, 3, 1})) << "the length follows in another record";
    // The client ends before the length is known, and the service must not go on waiting for it.
    EXPECT_TRUE(isRefused({0x16, 3, 1}, true));
}

/// Many connections from one network prefix must not displace the connections of others.
TEST(ConnectionLimitTest, FullLimitClosesTheOldestConnectionOfTheLargestPrefix)
{
    using Address = boost::asio::ip::address;
    boost::asio::io_context context;
    // As the results below show, 3 is the limit for one network and 5 the limit for all.
    ConnectionLimit limit(3, 5);
    std::vector<std::pair<std::unique_ptr<ConnectionLimit::Socket>, ConnectionLimit::Place>> connections;
    // Adds a connection and returns the state of all so far, oldest first: 1 is open, 0 is closed.
    // The sockets are created open, so a 0 means that the limit has closed one. Each place is kept
    // next to its socket and is destroyed before it.
    const auto add = [&](const char* prefix) {
        auto socket = std::make_unique<ConnectionLimit::Socket>(context, boost::asio::ip::tcp::v4());
        auto place = limit.add(Address::from_string(prefix), *socket);
        connections.emplace_back(std::move(socket), std::move(place));
        std::string open;
        for (const auto& [each, held] : connections) open += each->is_open() ? '1' : '0';
        return open;
    };
    add("10.0.0.9");
    for (int i = 0; i < 3; ++i) add("10.0.0.5");
    EXPECT_EQ(add("10.0.0.5"), "10111");
    EXPECT_EQ(add("10.0.0.7"), "101111");
    EXPECT_EQ(add("10.0.0.1"), "1001111");
    EXPECT_EQ(add("10.0.0.2"), "10001111");
    EXPECT_EQ(add("10.0.0.3"), "000011111")
        << "among networks with equally many connections, the oldest connection is closed";
}
} // namespace server
