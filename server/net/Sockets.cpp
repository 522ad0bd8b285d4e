#include "server/net/Sockets.h"

#include "engine/Guard.h"
#include "net/protocol/packets/Party.h"
#include "net/protocol/packets/World.h"
#include "server/accounts/AccessControl.h"
#include "server/accounts/NamedSignIns.h"
#include "server/GameService.h"
#include "server/net/ConnectionLimit.h"
#include "server/net/FairQueue.h"
#include "server/net/QueuedMoves.h"
#include "server/net/TlsSocket.h"

#include <boost/asio.hpp>
#include <boost/beast.hpp>
#include <climits>
#include <csignal>
#include <cstring>
#include <deque>
#include <linux/sockios.h>
#include <list>
#include <malloc.h>
#include <sys/ioctl.h>
#include <sys/resource.h>

namespace server
{
namespace
{
namespace asio = boost::asio;
namespace beast = boost::beast;
namespace http = beast::http;
using asio::ip::tcp;
using Error = boost::system::error_code;

using Clock = std::chrono::steady_clock;

Clock::duration seconds(double count)
{
    return std::chrono::duration_cast<Clock::duration>(std::chrono::duration<double>(count));
}

/// Returns the address. Converts an IPv4-mapped IPv6 address into IPv4.
asio::ip::address plain(const asio::ip::address& address)
{
    const bool isMapped = address.is_v6() && address.to_v6().is_v4_mapped();
    return isMapped ? asio::ip::make_address_v4(asio::ip::v4_mapped, address.to_v6()) : address;
}

/// Whether the connection comes from this computer, perhaps through a local tunnel or proxy.
bool isFromHere(const tcp::socket& socket, const asio::ip::address& from)
{
    Error gone;
    return plain(from).is_loopback() || plain(from) == plain(socket.local_endpoint(gone).address());
}

/// Returns the network prefix (subnet) of a client: the IPv4 address, or the first 56 bits of an IPv6 address.
asio::ip::address networkPrefixOf(const asio::ip::address& address)
{
    const asio::ip::address own = plain(address);
    if (!own.is_v6()) return own;
    auto bytes = own.to_v6().to_bytes();
    std::fill(bytes.begin() + 7, bytes.end(), 0);
    return asio::ip::address_v6(bytes);
}

/// Returns the network prefix of a client with the address `from`. Empty for connections from this computer, such as those of a
/// local proxy.
std::string remoteNetworkPrefix(const tcp::socket& socket, const asio::ip::address& from)
{
    return isFromHere(socket, from) ? "" : networkPrefixOf(from).to_string();
}

/// Returns the client's network prefix, or none if disconnected.
std::optional<std::string> remoteNetworkPrefix(const tcp::socket& socket)
{
    Error gone;
    const auto from = socket.remote_endpoint(gone).address();
    return gone ? std::nullopt : std::optional(remoteNetworkPrefix(socket, from));
}

/// Whether the request has an Origin header, which browsers add to the POST and WebSocket requests of web pages. The game has
/// no web pages, so such a request may be an attack.
template <class Body> bool isFromPage(const http::request<Body>& request)
{
    return request.count(http::field::origin) != 0;
}

/// Counts the connection towards the limit of its network prefix.
ConnectionLimit::Place limited(ConnectionLimit& limit, tcp::socket& socket)
{
    Error ignored;
    return limit.add(networkPrefixOf(socket.remote_endpoint(ignored).address()), socket);
}

/// Connection limits and request queues of a network server.
struct SharedLimits
{
    // A prefix may be a tunnel that all friends share. With TLS, a thousand of these connections take about 60 MB.
    ConnectionLimit unauthenticated{200, 1000}; // before the sign-in or the first web request
    ConnectionLimit receiving{200, 1000};       // receiving a web reply, perhaps slowly
    FairQueue webRequests, gamePackets;         // also the TLS handshakes of each port
};

/// Closes `socket`, a member of `owner`, unless `timer` is restarted before the idle timeout.
template <class Owner>
void closeWhenSilent(const std::shared_ptr<Owner>& owner, asio::steady_timer& timer, tcp::socket& socket)
{
    timer.expires_after(seconds(Sockets::idleTimeout));
    timer.async_wait([owner = std::weak_ptr(owner), &timer, &socket](Error) {
        const auto known = owner.lock();
        if (!known || timer.expiry() > Clock::now()) return;
        Error ignored;
        socket.close(ignored);
    });
}

/// First bytes of a TLS connection: the record header, then the header of the ClientHello message.
struct TlsHello
{
    uint8_t record, version[2], recordLength[2], message, length[3];

    bool isTls() const { return record == 0x16; } // no other connection begins with this byte
    /// Whether the ClientHello message announces more bytes than game clients ever send. OpenSSL would reserve that much memory
    /// at once, up to 128 KB. Also true if the first record is too short to contain the length.
    bool isTooLong() const
    {
        constexpr int longest = 1 << 14, headerLength = 4;
        const int announced = length[0] << 16 | length[1] << 8 | length[2];
        return announced > longest || (recordLength[0] << 8 | recordLength[1]) < headerLength;
    }
};

/// Connection whose client has not sent anything yet, or is in a TLS handshake. Each step of the handshake is queued like a
/// request.
class NewConnection : public std::enable_shared_from_this<NewConnection>
{
public:
    using Ready = std::function<void(TlsSocket)>;

    NewConnection(const TlsContext& tls, SharedLimits& limits, FairQueue& turns, tcp::socket socket, Ready ready)
        : tls_(tls), turns_(turns), socket_(std::move(socket)), place_(limited(limits.unauthenticated, socket_)),
          ready_(std::move(ready))
    {
    }

    void start()
    {
        closeWhenSilent(shared_from_this(), silence_, socket_);
        waitFor(tcp::socket::wait_read);
    }

private:
    void waitFor(tcp::socket::wait_type condition)
    {
        socket_.async_wait(condition, [self = shared_from_this()](Error error) {
            if (!error) self->proceed();
        });
    }

    void proceed()
    {
        if (!socket_.is_open()) return;
        if (!socket_.usesTls()) {
            TlsHello hello;
            const ssize_t count = recv(socket_.native_handle(), &hello, sizeof hello, MSG_PEEK | MSG_DONTWAIT);
            if (count < 0 && errno == EAGAIN) return waitFor(tcp::socket::wait_read);
            if (count < 1 || !hello.isTls()) return finish();
            if (count < static_cast<ssize_t>(sizeof hello)) {
                if (std::exchange(isSplit_, true)) return; // closed by the client
                setLowWaterMark(sizeof hello);
                return waitFor(tcp::socket::wait_read);
            }
            if (hello.isTooLong()) return;
            if (isSplit_) setLowWaterMark(1);
            socket_.startTls(tls_);
        }
        const auto prefix = remoteNetworkPrefix(socket_);
        if (!prefix) return;
        turns_.push(*prefix, socket_.get_executor(), [self = shared_from_this()] { self->shakeHands(); });
    }

    /// Sets how many bytes have to arrive before the socket counts as readable.
    void setLowWaterMark(int bytes)
    {
        Error ignored;
        socket_.set_option(asio::socket_base::receive_low_watermark(bytes), ignored);
    }

    void shakeHands()
    {
        using Status = TlsSession::Status;
        const Status status = socket_.is_open() ? socket_.handshake() : Status::Closed;
        if (status == Status::Done) return finish();
        if (status == Status::WantsRead) return waitFor(tcp::socket::wait_read);
        if (status == Status::WantsWrite) waitFor(tcp::socket::wait_write);
    }

    void finish()
    {
        place_.reset(); // the client object counts from now on
        ready_(std::move(socket_));
    }

    const TlsContext& tls_;
    FairQueue& turns_;
    TlsSocket socket_;
    ConnectionLimit::Place place_;
    const Ready ready_;
    bool isSplit_ = false; // the TlsHello has not arrived in one piece
    asio::steady_timer silence_{socket_.get_executor()};
};

/// HTTP connection of a client or browser.
class WebClient : public std::enable_shared_from_this<WebClient>
{
public:
    WebClient(GameService& service, SharedLimits& limits, TlsSocket socket)
        : service_(service), limits_(limits), socket_(std::move(socket))
    {
        // Data in the system's send buffer counts as sent: a larger one would hide the progress of slow connections.
        Error ignored;
        socket_.set_option(asio::socket_base::send_buffer_size(1 << 18), ignored);
    }

    void start()
    {
        parser_.emplace().body_limit(longestRequest);
        place_ = limited(limits_.unauthenticated, socket_);
        closeWhenSilent(shared_from_this(), silence_, socket_);
        http::async_read(socket_, buffer_, *parser_, [self = shared_from_this()](Error error, size_t) {
            if (!error && !isFromPage(self->parser_->get())) self->waitForTurn();
        });
    }

private:
    void waitForTurn()
    {
        const auto networkPrefix = remoteNetworkPrefix(socket_);
        if (!networkPrefix) return;
        networkPrefix_ = *networkPrefix;
        limits_.webRequests.push(networkPrefix_, socket_.get_executor(), [self = shared_from_this()] {
            if (self->socket_.is_open()) self->answer();
        });
    }

    void answer()
    {
        const auto& request = parser_->get();
        const std::string host = request[http::field::host];
        const size_t port = host.find(':', host.starts_with('[') ? host.find(']') : 0);
        const std::string target = request.target();
        sent_ = service_.answer({target.substr(0, target.find('?')), host.substr(0, port), request.body(),
                                 request[http::field::cookie], networkPrefix_});
        if (sent_.status == 0) return; // no answer: the connection closes

        reply_ = {static_cast<http::status>(sent_.status), request.version()};
        for (const auto& [name, value] : sent_.headers) reply_.insert(name, value);
        reply_.keep_alive(request.keep_alive());
        reply_.body() = {sent_.content().data(), sent_.content().size()};
        reply_.prepare_payload();
        constexpr size_t piece = 1 << 16; // other clients are served in between
        unsent_.emplace(reply_).limit(piece);
        sendNext();
    }

    /// Sends the next piece of the reply. The idle timeout restarts for each piece, so that slow connections can receive large
    /// files.
    void sendNext()
    {
        place_.reset(); // counts as the newest connection again
        place_ = limited(limits_.receiving, socket_);
        closeWhenSilent(shared_from_this(), silence_, socket_);
        http::async_write_some(socket_, *unsent_, [self = shared_from_this()](Error error, size_t) {
            if (error) return;
            if (!self->unsent_->is_done()) return self->sendNext();
            self->sent_ = {};
            if (self->reply_.keep_alive()) self->start();
        });
    }

    static constexpr size_t longestRequest = 1 << 14; // bytes; clients need far less

    GameService& service_;
    SharedLimits& limits_;
    TlsSocket socket_;
    asio::steady_timer silence_{socket_.get_executor()};
    ConnectionLimit::Place place_;
    std::string networkPrefix_;
    beast::flat_buffer buffer_{longestRequest};
    std::optional<http::request_parser<http::string_body>> parser_;
    http::response<http::span_body<const char>> reply_;
    WebReply sent_; // owns the body of `reply_`
    std::optional<http::response_serializer<http::span_body<const char>>> unsent_;
};

/// Client connection to the game port, over TCP or WebSocket.
class GameClient : public std::enable_shared_from_this<GameClient>
{
public:
    GameClient(GameService& service, SharedLimits& limits, TlsSocket socket)
        : service_(service), turns_(limits.gamePackets), socket_(std::move(socket)),
          networkPrefix_(remoteNetworkPrefix(socket_).value_or("")), stranger_(limited(limits.unauthenticated, socket_))
    {
    }

    void start()
    {
        struct SocketTransport : ServerTransport
        {
            std::weak_ptr<GameClient> client;
            const bool isHost;
            SocketTransport(std::weak_ptr<GameClient> c, bool h) : client(std::move(c)), isHost(h) {}
            bool isFromHere() const override { return isHost; }
            void send(std::vector<uint8_t> frame) override
            {
                if (const auto to = client.lock()) to->send(std::move(frame));
            }
            void close() override
            {
                if (const auto to = client.lock()) to->close();
            }
        };
        Error ignored;
        socket_.set_option(tcp::no_delay(true), ignored);
        const bool isHost = isFromHere(socket_, socket_.remote_endpoint(ignored).address());
        connection_ = service_.connect(std::make_unique<SocketTransport>(weak_from_this(), isHost));
        waitForWord();
        socket_.async_read_some(asio::buffer(bytes_), [self = shared_from_this()](Error error, size_t count) {
            const std::string_view first(reinterpret_cast<const char*>(self->bytes_.data()), count);
            if (error || !first.starts_with("GET ")) return self->received(error, count);
            self->upgrade(first);
        });
    }

private:
    void upgrade(std::string_view first)
    {
        struct Hello
        {
            beast::flat_buffer bytes{sizeof bytes_};
            http::request<http::empty_body> request;
        };
        const auto hello = std::make_shared<Hello>();
        hello->bytes.commit(asio::buffer_copy(hello->bytes.prepare(first.size()), asio::buffer(first)));
        http::async_read(
            socket_, hello->bytes, hello->request, [self = shared_from_this(), hello](Error error, size_t) {
                if (!error && isFromPage(hello->request)) error = asio::error::access_denied;
                if (error) return self->received(error, 0);
                self->web_.emplace(self->socket_);
                self->web_->binary(true);
                self->web_->auto_fragment(false);
                self->web_->async_accept(hello->request, [self, hello](Error failed) { self->received(failed, 0); });
            });
    }

    /// Restarts the idle timeout. Clients send heartbeats, even if the player does nothing.
    void waitForWord() { closeWhenSilent(shared_from_this(), silence_, socket_); }

    /// Closes the connection at once. The service is notified later, by the next read or turn of this client.
    void hangUp()
    {
        Error ignored;
        socket_.close(ignored);
    }

    void read()
    {
        auto next = [self = shared_from_this()](Error error, size_t count) { self->received(error, count); };
        if (web_)
            web_->async_read_some(asio::buffer(bytes_), next);
        else
            socket_.async_read_some(asio::buffer(bytes_), next);
    }

    void received(Error error, size_t count)
    {
        if (error) return service_.disconnect(connection_); // closes the connection, if still open
        if (!isClosing_) {
            waitForWord();
            said_.erase(said_.begin(), said_.begin() + static_cast<std::ptrdiff_t>(std::exchange(answered_, 0)));
            said_.insert(said_.end(), bytes_.begin(), bytes_.begin() + count);
        }
        waitForTurn();
    }

    void waitForTurn()
    {
        turns_.push(networkPrefix_, socket_.get_executor(), [self = shared_from_this()] {
            self->socket_.is_open() ? self->answer() : self->service_.disconnect(self->connection_);
        });
    }

    /// Handles received requests. After 1 ms, lets other clients take turns. Backpressure: reads no more until enough replies
    /// are sent.
    void answer()
    {
        constexpr std::chrono::milliseconds turn(1);
        const auto end = Clock::now() + turn;
        isAnswering_ = true;
        bool hasMore = true;
        while (hasMore && answers_ < longestRun && Clock::now() < end) hasMore = answerNext();
        isAnswering_ = false;
        if (connection_->player) stranger_.reset();
        if (!hasMore && !isClosing_) return read();
        pause_.expires_after(moment);
        pause_.async_wait(
            [self = shared_from_this(), hasMore](Error) { hasMore ? self->waitForTurn() : self->read(); });
    }

    /// Handles the next request. Returns false if no valid request has arrived completely, or after close().
    bool answerNext()
    {
        using Frames = ProtocolProcessor;
        constexpr size_t idAt = Frames::PACKET_HEADER_SIZE + Frames::PACKET_LEN_SIZE;
        const auto rest = std::span(said_).subspan(answered_);
        if (isClosing_ || rest.size() < idAt + Frames::COMMAND_SIZE) return false;
        const auto numberAt = [&](size_t place) {
            int32_t number = 0;
            std::memcpy(&number, &rest[place], sizeof number);
            return number;
        };
        const int32_t length = numberAt(Frames::PACKET_HEADER_SIZE), id = numberAt(idAt);
        const bool isPacked = id == Frames::COMPRESS_PACKET || id == Frames::COMPRESS_GAIN_PACKET;
        if (isPacked || length < 1 || length >= static_cast<int32_t>(Frames::MAX_PACKET)) { // no client sends these
            hangUp();
            return false;
        }
        const size_t size = static_cast<size_t>(length) + Frames::PACKET_MIN_SIZE;
        if (rest.size() < size) return false;
        answered_ += size;
        if (id != _PACKET_REQUEST_PLAYER_MOVE_ID || !isMoveSuperseded(rest.subspan(size)))
            service_.receive(connection_, rest.first(size));
        return true;
    }

    // ---- Sending

    /// Frames that are sent together.
    struct Run
    {
        std::vector<uint8_t> bytes;
        size_t answers = 0; // bytes of the replies among them, before compression
    };

    void send(std::vector<uint8_t> frame)
    {
        constexpr size_t mostWaiting = 4 << 20; // bytes, compressed
        if (nextSize_ + frame.size() > longestRun) closeRun();
        if (const auto about = stateIn(frame)) {
            const auto [known, isNew] = states_.try_emplace(*about, next_.end());
            if (!isNew) {
                nextSize_ -= known->second->size();
                next_.erase(known->second);
            }
            known->second = next_.emplace(next_.end());
        } else {
            next_.emplace_back();
        }
        nextSize_ += frame.size();
        if (isAnswering_) nextAnswers_ += frame.size(), answers_ += frame.size();
        next_.back() = std::move(frame);
        if (waitingSize_ > mostWaiting || hasStopped()) return hangUp();
        sendSoon();
    }

    /// Returns a key for positions and party updates, of which only the latest matters, and nullopt for other packets. In a run
    /// of frames, a later packet replaces the earlier one with the same key.
    static std::optional<uint64_t> stateIn(std::span<const uint8_t> frame)
    {
        constexpr size_t payload = ProtocolProcessor::PACKET_HEADER_SIZE + ProtocolProcessor::PACKET_LEN_SIZE;
        std::array<int32_t, 2> about{}; // the packet's id, and its first field
        if (frame.size() < payload + sizeof about) return std::nullopt;
        std::memcpy(about.data(), &frame[payload], sizeof about);
        const bool isState = about[0] == _PACKET_BROADCAST_CREATURE_MOVE_ID ||
                             about[0] == _PACKET_BROADCAST_PARTY_UPDATE_ID ||
                             about[0] == _PACKET_BROADCAST_PARTYMEMBER_UPDATE_ID;
        return isState ? std::optional(std::bit_cast<uint64_t>(about)) : std::nullopt;
    }

    /// Adds the collected frames to the send queue as one run, usually compressed. Later frames belong to the next run.
    void closeRun()
    {
        if (next_.empty()) return;
        Run run{.answers = std::exchange(nextAnswers_, 0)};
        run.bytes.reserve(std::exchange(nextSize_, 0));
        for (const auto& frame : next_) run.bytes.insert(run.bytes.end(), frame.begin(), frame.end());
        next_.clear();
        states_.clear();
        if (run.bytes.size() <= longestRun) // a longer one is a single frame, usually compressed
            if (auto packed = ProtocolProcessor::PackedFrame(run.bytes); packed.size() < run.bytes.size())
                run.bytes.swap(packed);
        waitingSize_ += run.bytes.size();
        waiting_.push_back(std::move(run));
    }

    /// Whether the socket's send buffer is full, and the client has taken no data for `sendTimeout` seconds. Checks at most
    /// once a second, and returns false in between.
    bool hasStopped()
    {
        const auto now = isUnderWay_ ? Clock::now() : Clock::time_point();
        if (now < nextLook_) return false;
        nextLook_ = now + std::chrono::seconds(1);
        int untaken = 0;
        ioctl(socket_.native_handle(), SIOCOUTQ, &untaken);
        if (std::exchange(untaken_, untaken) != untaken) lastTaken_ = now;
        return now > lastTaken_ + seconds(Sockets::sendTimeout);
    }

    /// Ends sending once all frames are sent (half-close). Still reads, and ignores, what the client sends: TCP would otherwise
    /// discard the frames.
    void close()
    {
        isClosing_ = true;
        sendSoon();
    }

    /// Schedules sending, at most once every 10 ms, so that several frames are sent together.
    void sendSoon()
    {
        if (std::exchange(isSending_, true)) return;
        departure_.expires_at(std::max(Clock::now(), departure_.expiry() + moment));
        departure_.async_wait([self = shared_from_this()](Error) { self->sendNext(); });
    }

    void sendNext()
    {
        if (waiting_.empty()) closeRun();
        if (waiting_.empty()) return socket_.shutdownSend();
        sent_ = std::move(waiting_.front());
        waiting_.pop_front();
        waitingSize_ -= sent_.bytes.size();
        isUnderWay_ = true;
        lastTaken_ = Clock::now();
        auto sent = [self = shared_from_this()](Error error, size_t) {
            self->isSending_ = self->isUnderWay_ = false;
            if (error) return self->hangUp();
            self->answers_ -= self->sent_.answers;
            if (!self->waiting_.empty() || !self->next_.empty() || self->isClosing_) self->sendSoon();
        };
        if (web_)
            web_->async_write(asio::buffer(sent_.bytes), sent);
        else
            asio::async_write(socket_, asio::buffer(sent_.bytes), sent);
    }

    static constexpr size_t longestRun = 1 << 16;
    static constexpr std::chrono::milliseconds moment{10};

    GameService& service_;
    FairQueue& turns_;
    TlsSocket socket_;
    const std::string networkPrefix_;
    ConnectionLimit::Place stranger_; // until the login
    std::optional<beast::websocket::stream<TlsSocket&>> web_;
    GameService::ConnectionPtr connection_;
    std::array<uint8_t, 16384> bytes_;
    std::vector<uint8_t> said_; // received data, handled up to:
    size_t answered_ = 0;
    asio::steady_timer silence_{socket_.get_executor()}, pause_{socket_.get_executor()},
        departure_{socket_.get_executor()};
    bool isAnswering_ = false, isSending_ = false, isUnderWay_ = false, isClosing_ = false;

    using Frames = std::list<std::vector<uint8_t>>;
    Frames next_; // sent after `waiting_`
    std::map<uint64_t, Frames::iterator> states_;
    std::deque<Run> waiting_;
    Run sent_;
    size_t nextSize_ = 0, nextAnswers_ = 0, waitingSize_ = 0;
    size_t answers_ = 0; // bytes of replies that are not sent yet
    Clock::time_point lastTaken_, nextLook_ = Clock::now();
    int untaken_ = 0;
};

/// Raises the process's limit of open files, usually 1024, so that idle connections cannot keep other clients out.
void allowMoreDescriptors()
{
    constexpr rlim_t enough = 16'384;
    rlimit limit{};
    getrlimit(RLIMIT_NOFILE, &limit);
    limit.rlim_cur = std::max(limit.rlim_cur, std::min(limit.rlim_max, enough));
    setrlimit(RLIMIT_NOFILE, &limit);
}

/// Makes the allocator return the memory of large buffers to the system when they are freed, such as the input buffer of a
/// connection.
void returnLargeBuffers() { mallopt(M_MMAP_THRESHOLD, 256 << 10); }

/// Returns the number of file descriptors for clients, without those for files and the database.
int descriptorsForClients()
{
    constexpr int others = 64;
    rlimit limit{};
    getrlimit(RLIMIT_NOFILE, &limit);
    return static_cast<int>(std::min<rlim_t>(limit.rlim_cur, INT_MAX)) - others;
}

/// Opens a port for listening. `option`: the command-line option that selects the port, for error messages. Throws
/// std::runtime_error on failure.
tcp::acceptor listen(asio::io_context& context, const asio::ip::address& address, int port, const std::string& option)
{
    const std::string number = std::to_string(port);
    if (port < 0 || port > UINT16_MAX) throw std::runtime_error("Invalid port: " + number + ".");
    try {
        return {context, tcp::endpoint(address, static_cast<uint16_t>(port))};
    } catch (const boost::system::system_error& error) {
        if (error.code() == asio::error::address_in_use)
            throw std::runtime_error("Port " + number + " is in use, perhaps by another game service. " + option +
                                     " selects another port, 0 any free one.");
        throw std::runtime_error("Cannot listen on " + address.to_string() + ", port " + number + ": " +
                                 error.code().message());
    }
}
} // namespace

struct Sockets::Network
{
    struct Door
    {
        tcp::acceptor acceptor;
        tcp::endpoint client{}; // of the latest connection, which may be closed already
        asio::steady_timer pause{acceptor.get_executor()};
    };
    GameService& service;
    const TlsContext tls{service.named->secretKey};
    SharedLimits limits;
    asio::io_context context;
    Door web, game;

    Network(GameService& s, const asio::ip::address& address, int port, int gamePort)
        : service(s), web{listen(context, address, port, "--port")},
          game{listen(context, address, gamePort, "--game-port")}
    {
        accept<WebClient>(web, limits.webRequests);
        accept<GameClient>(game, limits.gamePackets);
    }
    ~Network()
    {
        for (FairQueue* const turns : {&limits.webRequests, &limits.gamePackets})
            turns->clear(); // their sockets need the context
    }

    template <class Client> void accept(Door& door, FairQueue& turns)
    {
        constexpr int32_t flood = 1000; // connections in a minute, far more than players open
        door.acceptor.async_accept(door.client, [this, &door, &turns](Error error, tcp::socket socket) {
            if (!error) {
                service.accessControl->auditLog.count(remoteNetworkPrefix(socket, door.client.address()),
                                                      "many connections", flood);
                const auto onReady = [this](TlsSocket ready) {
                    std::make_shared<Client>(service, limits, std::move(ready))->start();
                };
                // Sockets get the lowest free number. Closes those above the limit, so that later ones need not wait.
                if (socket.native_handle() < descriptorsForClients())
                    std::make_shared<NewConnection>(tls, limits, turns, std::move(socket), onReady)->start();
                return accept<Client>(door, turns);
            }
            door.pause.expires_after(std::chrono::seconds(1));
            door.pause.async_wait([this, &door, &turns](Error) { accept<Client>(door, turns); });
        });
    }
};

Sockets::Sockets(GameService& service, const std::string& address, int port, int gamePort)
{
    allowMoreDescriptors();
    returnLargeBuffers();
    Error isNone;
    const auto at = asio::ip::make_address(address, isNone);
    if (isNone) throw std::runtime_error("\"" + address + "\" is not an IP address.");
    network_ = std::make_unique<Network>(service, at, port, gamePort);
    service.options.port = network_->web.acceptor.local_endpoint().port();
    service.options.gamePort = network_->game.acceptor.local_endpoint().port();
    service.options.tlsPin = network_->tls.pin();
    Guard("saving the key of the service", [&] { service.save(); }); // clients remember it from the first contact
    std::signal(SIGPIPE, SIG_IGN);                                   // TLS may write to closed connections
}

Sockets::~Sockets() = default;

void Sockets::run(double seconds)
{
    if (seconds > 0)
        network_->context.run_for(server::seconds(seconds));
    else
        network_->context.poll();
}
} // namespace server
