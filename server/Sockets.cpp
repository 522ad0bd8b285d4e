#include "server/Sockets.h"

#include "engine/Guard.h"
#include "server/GameService.h"

#include <boost/asio.hpp>
#include <boost/beast.hpp>
#include <climits>
#include <deque>
#include <sstream>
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

/// "192.168.1.20:8080", also when it was reached through a socket for both kinds of addresses.
std::string textOf(tcp::endpoint place)
{
    if (const auto address = place.address(); address.is_v6() && address.to_v6().is_v4_mapped())
        place.address(asio::ip::make_address_v4(asio::ip::v4_mapped, address.to_v6()));
    std::ostringstream text;
    text << place;
    return text.str();
}

/// Who reaches this computer by one of its own addresses comes from that one.
bool isFromHere(const tcp::socket& socket)
{
    Error gone;
    const auto from = socket.remote_endpoint(gone).address(), to = socket.local_endpoint(gone).address();
    const bool isMapped = from.is_v6() && from.to_v6().is_v4_mapped();
    const bool isLoopback =
        isMapped ? asio::ip::make_address_v4(asio::ip::v4_mapped, from.to_v6()).is_loopback() : from.is_loopback();
    return !gone && (isLoopback || from == to);
}

/// Of an IPv6 address, a household has the second half for itself. Who comes from this computer may be anybody: a tunnel or
/// a proxy brings him.
std::string householdOf(const tcp::socket& socket)
{
    if (isFromHere(socket)) return "";
    const asio::ip::address address = socket.remote_endpoint().address();
    if (!address.is_v6()) return address.to_string();
    if (address.to_v6().is_v4_mapped())
        return asio::ip::make_address_v4(asio::ip::v4_mapped, address.to_v6()).to_string();
    auto bytes = address.to_v6().to_bytes();
    std::fill(bytes.begin() + bytes.size() / 2, bytes.end(), 0);
    return asio::ip::address_v6(bytes).to_string();
}

/// A browser or client that asks for things, one after the other.
class WebClient : public std::enable_shared_from_this<WebClient>
{
public:
    WebClient(GameService& service, tcp::socket socket) : service_(service), stream_(std::move(socket))
    {
        // What the system has taken counts as sent. With more of it, nothing would seem to move for a minute on a slow line.
        Error ignored;
        stream_.socket().set_option(asio::socket_base::send_buffer_size(1 << 18), ignored);
    }

    void start()
    {
        request_ = {};
        stream_.expires_after(seconds(Sockets::patience));
        http::async_read(stream_, buffer_, request_, [self = shared_from_this()](Error error, size_t) {
            if (!error) Guard("a web request to the game service", [&] { self->answer(); });
        });
    }

private:
    void answer()
    {
        const std::string host = request_[http::field::host];
        const size_t port = host.find(':', host.starts_with('[') ? host.find(']') : 0);
        const std::string target = request_.target();
        sent_ = service_.answer({target.substr(0, target.find('?')), host.substr(0, port), request_.body(),
                                 request_[http::field::cookie], textOf(stream_.socket().local_endpoint()),
                                 householdOf(stream_.socket())});
        if (sent_.status == 0) return; // no answer: the connection closes

        reply_ = {static_cast<http::status>(sent_.status), request_.version()};
        for (const auto& [name, value] : sent_.headers) reply_.insert(name, value);
        reply_.keep_alive(request_.keep_alive());
        reply_.body() = {sent_.content().data(), sent_.content().size()};
        reply_.prepare_payload();
        constexpr size_t piece = 1 << 16; // others take their turns in between
        unsent_.emplace(reply_).limit(piece);
        sendNext();
    }

    /// A slow line has time for each piece of a large file.
    void sendNext()
    {
        stream_.expires_after(seconds(Sockets::patience));
        http::async_write_some(stream_, *unsent_, [self = shared_from_this()](Error error, size_t) {
            if (error) return;
            if (!self->unsent_->is_done()) return self->sendNext();
            self->sent_ = {};
            if (self->reply_.keep_alive()) self->start();
        });
    }

    GameService& service_;
    beast::tcp_stream stream_;
    beast::flat_buffer buffer_;
    http::request<http::string_body> request_;
    http::response<http::span_body<const char>> reply_;
    WebReply sent_; // its content is that of the next one
    std::optional<http::response_serializer<http::span_body<const char>>> unsent_;
};

/// A client of the game server, over TCP or, if it begins like a browser, over a WebSocket.
class GameClient : public std::enable_shared_from_this<GameClient>
{
public:
    GameClient(GameService& service, tcp::socket socket) : service_(service), socket_(std::move(socket)) {}

    void start()
    {
        struct SocketLine : Line
        {
            std::weak_ptr<GameClient> client;
            const bool isHost;
            SocketLine(std::weak_ptr<GameClient> c, bool h) : client(std::move(c)), isHost(h) {}
            bool isFromHere() const override { return isHost; }
            void send(std::vector<uint8_t> frame) override
            {
                if (const auto to = client.lock()) to->send(frame);
            }
            void close() override
            {
                if (const auto to = client.lock()) to->close();
            }
        };
        Error ignored;
        socket_.set_option(tcp::no_delay(true), ignored);
        visitor_ = service_.connect(std::make_unique<SocketLine>(weak_from_this(), isFromHere(socket_)));
        waitForWord();
        socket_.async_read_some(asio::buffer(bytes_), [self = shared_from_this()](Error error, size_t count) {
            const std::string_view first(reinterpret_cast<const char*>(self->bytes_.data()), count);
            if (error || !first.starts_with("GET ")) return self->received(error, count);
            self->web_.emplace(self->socket_);
            self->web_->binary(true);
            self->web_->auto_fragment(false);
            self->web_->async_accept(asio::buffer(first), [self](Error failed) { self->received(failed, 0); });
        });
    }

private:
    /// Who stands still says something every few seconds all the same: his client does.
    void waitForWord()
    {
        silence_.expires_after(seconds(Sockets::patience));
        silence_.async_wait([self = weak_from_this()](Error) {
            const auto client = self.lock();
            if (client && client->silence_.expiry() <= Clock::now()) client->hangUp();
        });
    }

    /// At once. Reading ends then, too, and the service hears of it.
    void hangUp()
    {
        Error ignored;
        socket_.close(ignored);
    }

    void received(Error error, size_t count)
    {
        if (error) return service_.disconnect(visitor_); // which closes the line, if that was not the service
        if (!isClosing_) waitForWord();
        service_.receive(visitor_, std::span(bytes_).first(count));
        auto next = [self = shared_from_this()](Error failed, size_t more) { self->received(failed, more); };
        if (web_)
            web_->async_read_some(asio::buffer(bytes_), next);
        else
            socket_.async_read_some(asio::buffer(bytes_), next);
    }

    void send(std::span<const uint8_t> frame)
    {
        constexpr size_t mostRuns = 64; // who is so far behind has taken nothing for long
        if (waiting_.empty() || waiting_.back().size() + frame.size() > longestRun) waiting_.emplace_back();
        waiting_.back().insert(waiting_.back().end(), frame.begin(), frame.end());
        if (waiting_.size() > mostRuns) return hangUp();
        sendSoon();
    }

    /// Once all before it has gone out. What the client still says has to be read, or it may lose that.
    void close()
    {
        isClosing_ = true;
        sendSoon();
    }

    /// What comes within a moment goes with it: to send takes longer than to make what is sent.
    void sendSoon()
    {
        constexpr std::chrono::milliseconds moment(10);
        if (std::exchange(isSending_, true)) return;
        departure_.expires_at(std::max(Clock::now(), departure_.expiry() + moment));
        departure_.async_wait([self = shared_from_this()](Error) { self->sendNext(); });
    }

    void sendNext()
    {
        if (waiting_.empty()) {
            Error ignored;
            socket_.shutdown(tcp::socket::shutdown_send, ignored);
            return;
        }
        sent_ = std::move(waiting_.front());
        waiting_.pop_front();
        if (sent_.size() <= longestRun) // a longer one is a single frame, most of which are packed
            if (auto packed = ProtocolProcessor::PackedFrame(sent_); packed.size() < sent_.size()) sent_.swap(packed);
        auto sent = [self = shared_from_this()](Error error, size_t) {
            self->isSending_ = false;
            if (error) return self->hangUp();
            if (!self->waiting_.empty() || self->isClosing_) self->sendSoon();
        };
        if (web_)
            web_->async_write(asio::buffer(sent_), sent);
        else
            asio::async_write(socket_, asio::buffer(sent_), sent);
    }

    static constexpr size_t longestRun = 1 << 16;

    GameService& service_;
    tcp::socket socket_;
    std::optional<beast::websocket::stream<tcp::socket&>> web_;
    GameService::Connection visitor_;
    std::array<uint8_t, 16384> bytes_;
    asio::steady_timer silence_{socket_.get_executor()}, departure_{socket_.get_executor()};
    std::deque<std::vector<uint8_t>> waiting_; // runs of frames
    std::vector<uint8_t> sent_;
    bool isSending_ = false, isClosing_ = false;
};

/// Thousands who connect and say nothing keep nobody out. A process may have as many, but begins with a thousand.
void allowMoreDescriptors()
{
    constexpr rlim_t enough = 16'384;
    rlimit limit{};
    getrlimit(RLIMIT_NOFILE, &limit);
    limit.rlim_cur = std::max(limit.rlim_cur, std::min(limit.rlim_max, enough));
    setrlimit(RLIMIT_NOFILE, &limit);
}

/// Files and the database need some, too.
int descriptorsForClients()
{
    constexpr int others = 64;
    rlimit limit{};
    getrlimit(RLIMIT_NOFILE, &limit);
    return static_cast<int>(std::min<rlim_t>(limit.rlim_cur, INT_MAX)) - others;
}

/// `option` is the one of the program that chooses another port.
tcp::acceptor listen(asio::io_context& context, const asio::ip::address& address, int port, const std::string& option)
{
    const std::string number = std::to_string(port);
    if (port < 0 || port > UINT16_MAX) throw std::runtime_error("There is no port " + number + ".");
    try {
        return {context, tcp::endpoint(address, static_cast<uint16_t>(port))};
    } catch (const boost::system::system_error& error) {
        if (error.code() == asio::error::address_in_use)
            throw std::runtime_error("Port " + number + " is taken, perhaps by another game service. " + option +
                                     " chooses another one, 0 any that is free.");
        throw std::runtime_error("Nobody can listen at " + address.to_string() + ", port " + number + ": " +
                                 error.code().message());
    }
}
} // namespace

struct Sockets::Network
{
    struct Door
    {
        tcp::acceptor acceptor;
        asio::steady_timer pause{acceptor.get_executor()};
    };
    GameService& service;
    asio::io_context context;
    Door web, game;

    Network(GameService& s, const asio::ip::address& address, int port, int gamePort)
        : service(s), web{listen(context, address, port, "--port")},
          game{listen(context, address, gamePort, "--game-port")}
    {
        accept<WebClient>(web);
        accept<GameClient>(game);
    }

    template <class Client> void accept(Door& door)
    {
        door.acceptor.async_accept([this, &door](Error error, tcp::socket socket) {
            if (!error) {
                // A new one gets the lowest number that is free. Who is one too many is hung up on: others wait behind him.
                if (socket.native_handle() < descriptorsForClients())
                    std::make_shared<Client>(service, std::move(socket))->start();
                return accept<Client>(door);
            }
            door.pause.expires_after(std::chrono::seconds(1));
            door.pause.async_wait([this, &door](Error) { accept<Client>(door); });
        });
    }
};

Sockets::Sockets(GameService& service, const std::string& address, int port, int gamePort)
{
    allowMoreDescriptors();
    Error isNone;
    const auto at = asio::ip::make_address(address, isNone);
    if (isNone) throw std::runtime_error("\"" + address + "\" is no IP address.");
    network_ = std::make_unique<Network>(service, at, port, gamePort);
    service.options.port = network_->web.acceptor.local_endpoint().port();
    service.options.gamePort = network_->game.acceptor.local_endpoint().port();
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
