#include "server/Sockets.h"

#include "engine/Guard.h"
#include "server/GameService.h"

#include <boost/asio.hpp>
#include <boost/beast.hpp>
#include <deque>

namespace server
{
namespace
{
namespace asio = boost::asio;
namespace beast = boost::beast;
namespace http = beast::http;
using asio::ip::tcp;
using Error = boost::system::error_code;

/// A browser or client that asks for things, one after the other.
class WebClient : public std::enable_shared_from_this<WebClient>
{
public:
    WebClient(GameService& service, tcp::socket socket) : service_(service), socket_(std::move(socket)) {}

    void start()
    {
        request_ = {};
        http::async_read(socket_, buffer_, request_, [self = shared_from_this()](Error error, size_t) {
            if (!error) Guard("a web request to the game service", [&] { self->answer(); });
        });
    }

private:
    void answer()
    {
        const std::string host = request_[http::field::host];
        const size_t port = host.find(':', host.starts_with('[') ? host.find(']') : 0);
        const std::string target = request_.target();
        WebReply reply = service_.answer(
            {target.substr(0, target.find('?')), host.substr(0, port), request_.body(), request_[http::field::cookie]});
        if (reply.status == 0) return; // no answer: the connection closes

        reply_ = {static_cast<http::status>(reply.status), request_.version()};
        for (const auto& [name, value] : reply.headers) reply_.insert(name, value);
        reply_.keep_alive(request_.keep_alive());
        reply_.body() = std::move(reply.body);
        reply_.prepare_payload();
        http::async_write(socket_, reply_, [self = shared_from_this()](Error error, size_t) {
            if (!error && self->reply_.keep_alive()) self->start();
        });
    }

    GameService& service_;
    tcp::socket socket_;
    beast::flat_buffer buffer_;
    http::request<http::string_body> request_;
    http::response<http::string_body> reply_;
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
            explicit SocketLine(std::weak_ptr<GameClient> c) : client(std::move(c)) {}
            void send(std::vector<uint8_t> bytes) override
            {
                if (const auto to = client.lock()) to->send(std::move(bytes));
            }
            void close() override { send({}); }
        };
        Error ignored;
        socket_.set_option(tcp::no_delay(true), ignored);
        visitor_ = service_.connect(std::make_unique<SocketLine>(weak_from_this()));
        socket_.async_read_some(asio::buffer(bytes_), [self = shared_from_this()](Error error, size_t count) {
            const std::string_view first(reinterpret_cast<const char*>(self->bytes_.data()), count);
            if (error || !first.starts_with("GET ")) return self->received(error, count);
            self->web_.emplace(self->socket_);
            self->web_->binary(true);
            self->web_->async_accept(asio::buffer(first), [self](Error failed) { self->received(failed, 0); });
        });
    }

private:
    void received(Error error, size_t count)
    {
        if (error) return service_.disconnect(visitor_);
        service_.receive(visitor_, std::span(bytes_).first(count));
        auto next = [self = shared_from_this()](Error failed, size_t more) { self->received(failed, more); };
        if (web_)
            web_->async_read_some(asio::buffer(bytes_), next);
        else
            socket_.async_read_some(asio::buffer(bytes_), next);
    }

    /// Nothing: it is closed once all before it has gone out.
    void send(std::vector<uint8_t> bytes)
    {
        waiting_.push_back(std::move(bytes));
        if (waiting_.size() == 1) sendNext();
    }

    void sendNext()
    {
        if (waiting_.front().empty()) {
            Error ignored;
            socket_.shutdown(tcp::socket::shutdown_both, ignored);
            return;
        }
        auto sent = [self = shared_from_this()](Error error, size_t) {
            self->waiting_.pop_front();
            if (!error && !self->waiting_.empty()) self->sendNext();
        };
        if (web_)
            web_->async_write(asio::buffer(waiting_.front()), sent);
        else
            asio::async_write(socket_, asio::buffer(waiting_.front()), sent);
    }

    GameService& service_;
    tcp::socket socket_;
    std::optional<beast::websocket::stream<tcp::socket&>> web_;
    GameService::Connection visitor_;
    std::array<uint8_t, 16384> bytes_;
    std::deque<std::vector<uint8_t>> waiting_;
};
} // namespace

struct Sockets::Network
{
    GameService& service;
    asio::io_context context;
    tcp::acceptor web, game;

    Network(GameService& s, const tcp::endpoint& webAddress, const tcp::endpoint& gameAddress)
        : service(s), web(context, webAddress), game(context, gameAddress)
    {
        accept<WebClient>(web);
        accept<GameClient>(game);
    }

    template <class Client> void accept(tcp::acceptor& acceptor)
    {
        acceptor.async_accept([this, &acceptor](Error error, tcp::socket socket) {
            if (!error) std::make_shared<Client>(service, std::move(socket))->start();
            accept<Client>(acceptor);
        });
    }
};

Sockets::Sockets(GameService& service, const std::string& address, int port, int gamePort)
{
    const auto at = asio::ip::make_address(address);
    network_ = std::make_unique<Network>(service, tcp::endpoint(at, static_cast<uint16_t>(port)),
                                         tcp::endpoint(at, static_cast<uint16_t>(gamePort)));
    service.options.port = network_->web.local_endpoint().port();
    service.options.gamePort = network_->game.local_endpoint().port();
}

Sockets::~Sockets() = default;

void Sockets::run(double seconds)
{
    if (seconds > 0)
        network_->context.run_for(
            std::chrono::duration_cast<std::chrono::nanoseconds>(std::chrono::duration<double>(seconds)));
    else
        network_->context.poll();
}
} // namespace server
