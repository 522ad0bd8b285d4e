/*
 * Parses addresses and runs TCP or WebSocket client connections, with or without TLS, on one
 * background thread each. connect() picks the stream type, and the constructor starts a chain of
 * asynchronous steps: TCP connection, TLS handshake with key check, WebSocket upgrade, opened()
 * and repeated reads; steps that the stream type lacks are left out. Send() and the destructor
 * hand their work to that thread, so that the outbox needs no lock; the atomic state_ is shared by
 * both sides. Handlers run on the connection's thread, which the destructor joins, so a handler
 * must not destroy its own transport.
 */
#include "net/Transport.h"

#include "device/NativeManager.h"
#include "engine/Guard.h"
#include "net/CloseError.h"
#include "net/PublicKeyPin.h"

#include <boost/asio.hpp>
#include <boost/asio/ssl.hpp>
#include <boost/beast/core.hpp>
#include <boost/beast/ssl.hpp>
#include <boost/beast/websocket.hpp>
#include <boost/beast/websocket/ssl.hpp>

#include <array>
#include <atomic>
#include <charconv>
#include <deque>
#include <thread>

namespace asio = boost::asio;
namespace beast = boost::beast;
namespace websocket = beast::websocket;
using asio::ip::tcp;
using boost::system::error_code;

namespace
{
using Plain = beast::tcp_stream;
using Secure = beast::ssl_stream<Plain>;
using WebSocket = websocket::stream<Plain>;
using SecureWebSocket = websocket::stream<Secure>;

// One deadline covers the TCP connection, over all end points together, and the TLS handshake. A
// WebSocket upgrade then gets the same time again, so that opening can take up to about 20
// seconds.
constexpr std::chrono::seconds connectTime(10);
constexpr std::chrono::milliseconds closeTime(100); // blocks the game
constexpr size_t receiveBufferSize = 16384;

// Returns the TLS context that requires a certificate from an authority in OpenSSL's default
// paths. The host name is checked separately, by the callback set in secure().
asio::ssl::context& trusted()
{
    static asio::ssl::context context = [] {
        asio::ssl::context context(asio::ssl::context::tls_client);
        context.set_default_verify_paths();
        context.set_verify_mode(asio::ssl::verify_peer);
        return context;
    }();
    return context;
}

/// Returns the TLS context for servers with a pinned key instead of a certificate authority.
asio::ssl::context& pinned()
{
    static asio::ssl::context context = [] {
        asio::ssl::context context(asio::ssl::context::tlsv13_client);
        // The certificate chain is not checked, since no authority vouches for such a server.
        // Instead, secure() compares the public key after the handshake, before start() goes on.
        context.set_verify_mode(asio::ssl::verify_none);
        return context;
    }();
    return context;
}

/// Network connection. All operations run on its own thread, which ends with the connection.
template <class Stream> class NetworkTransport final : public Transport
{
    static constexpr bool isSecure = std::is_same_v<Stream, Secure> || std::is_same_v<Stream, SecureWebSocket>;
    static constexpr bool isWebSocket = std::is_same_v<Stream, WebSocket> || std::is_same_v<Stream, SecureWebSocket>;

public:
    template <class... Args>
    NetworkTransport(const Address& address, const std::vector<HostEndPoint>& endPoints, Handlers handlers,
                     const std::string& tlsPin, Args&... args)
        : address_(address), tlsPin_(tlsPin), handlers_(std::move(handlers)), stream_(context_, args...)
    {
        std::vector<tcp::endpoint> targets;
        // make_address() takes numeric IP addresses and throws for host names, so names must be
        // resolved before. At this point no thread is running yet that would have to be joined.
        for (const HostEndPoint& target : endPoints)
            targets.emplace_back(asio::ip::make_address(target.address), target.port);
        line().expires_after(connectTime);
        line().async_connect(targets, [this](error_code error, const tcp::endpoint&) {
            if (error) return end(error);
            line().socket().set_option(tcp::no_delay(true), error);
            if constexpr (isSecure)
                secure();
            else
                start();
        });
        // Started after async_connect(), because run() returns at once if no work is pending, and
        // then marks the context as stopped, which ends this loop.
        thread_ = std::thread([this] {
            while (!context_.stopped()) Guard("the connection", [this] { context_.run(); });
        });
    }

    // Lets an open connection send the rest of its outbox before it hangs up: at once if the
    // outbox is empty, or else from write() after the last buffer. If that takes longer than
    // closeTime, the timer stops the context, so that join() does not wait for an unresponsive
    // server.
    ~NetworkTransport() override
    {
        // From now on, opened(), read() and end() see that the connection is closing, and start no
        // more handlers.
        const bool wasOpen = state_.exchange(ReadyState::Closing) == ReadyState::Open;
        asio::post(context_, [this, wasOpen] {
            closing_ = true;
            closeTimer_.expires_after(closeTime);
            closeTimer_.async_wait([this](error_code) { context_.stop(); });
            if (!wasOpen)
                disconnect();
            else if (outbox_.empty())
                hangUp();
        });
        thread_.join();
    }

    ReadyState readyState() const override { return state_; }

    void Send(std::vector<uint8_t> bytes) override
    {
        // The front of the outbox is the buffer being written, so a size of 1 after the insertion
        // means that no write is running. Otherwise write() gets to the new buffer later, because
        // a stream allows only one write at a time.
        asio::post(context_, [this, bytes = std::move(bytes)]() mutable {
            outbox_.push_back(std::move(bytes));
            if (outbox_.size() == 1) write();
        });
    }

private:
    beast::tcp_stream& line() { return beast::get_lowest_layer(stream_); }

    // Compiles only for the secure stream types, so calls must stay behind `if constexpr
    // (isSecure)` or in functions that are called there.
    Secure& tls()
    {
        if constexpr (isWebSocket)
            return stream_.next_layer();
        else
            return stream_;
    }

    void secure()
    {
        if (tlsPin_.empty()) {
            SSL_set_tlsext_host_name(tls().native_handle(), address_.host.c_str());
            tls().set_verify_callback(asio::ssl::host_name_verification(address_.host));
        }
        tls().async_handshake(asio::ssl::stream_base::client, [this](error_code error) {
            // The handshake itself succeeds with any key in pinned mode, so a wrong key is turned
            // into an error here. OnTlsFailure then runs before the OnError from end(), with true
            // for another key and false for a failed handshake.
            const bool hasOtherKey = !error && !hasPinnedKey();
            if (hasOtherKey) error = asio::error::access_denied;
            if (!error) return start();
            // After a timeout, the server may be unreachable.
            if (!tlsPin_.empty() && error != beast::error::timeout && state_ == ReadyState::Connecting)
                handlers_.OnTlsFailure(hasOtherKey);
            end(error);
        });
    }

    bool hasPinnedKey()
    {
        if (tlsPin_.empty()) return true;
        // SSL_get1_peer_certificate() returns a reference that the caller must free, or null
        // without a certificate, which counts as a mismatch.
        const std::unique_ptr<X509, void (*)(X509*)> certificate(SSL_get1_peer_certificate(tls().native_handle()),
                                                                 X509_free);
        return certificate && publicKeyPin(X509_get0_pubkey(certificate.get())) == tlsPin_;
    }

    void start()
    {
        if constexpr (isWebSocket)
            upgrade();
        else
            opened();
    }

    void upgrade()
    {
        line().expires_never(); // the WebSocket has its own timeouts
        stream_.set_option(websocket::stream_base::timeout{connectTime, websocket::stream_base::none(), false});
        stream_.binary(true);
        stream_.async_handshake(address_.host + ":" + std::to_string(address_.port), address_.path,
                                [this](error_code error) {
                                    if (error) return end(error);
                                    opened();
                                });
    }

    void opened()
    {
        line().expires_never();
        auto connecting = ReadyState::Connecting;
        // A plain assignment could overwrite the Closing set by the destructor, and report a
        // connection that is being given up as open.
        if (!state_.compare_exchange_strong(connecting, ReadyState::Open)) return;
        handlers_.OnOpen();
        read();
    }

    // Reads whatever has arrived, up to the buffer size, so a WebSocket message can come in
    // pieces: 40000 bytes take at least three calls of OnMessage. The next read overwrites
    // received_. Text messages are dropped.
    void read()
    {
        stream_.async_read_some(asio::buffer(received_), [this](error_code error, size_t size) {
            if (error) return end(error);
            bool text = false;
            if constexpr (isWebSocket) text = stream_.got_text();
            if (state_ == ReadyState::Open && !text) handlers_.OnMessage(Bytes(received_).first(size));
            read();
        });
    }

    void write()
    {
        auto written = [this](error_code error, size_t) {
            if (error) return; // the read operation reports the error, too
            // Removed only now, because asio::buffer() refers to the bytes without copying them.
            outbox_.pop_front();
            if (!outbox_.empty())
                write();
            else if (closing_)
                hangUp();
        };
        if constexpr (isWebSocket)
            stream_.async_write(asio::buffer(outbox_.front()), written);
        else
            asio::async_write(stream_, asio::buffer(outbox_.front()), written);
    }

    /// Handles the end of the connection, by the server or an error.
    void end(error_code error)
    {
        // Only the first error is reported, and none after the destructor has begun. The
        // comparison relies on Closing and Closed being the last values of ReadyState.
        if (state_.exchange(ReadyState::Closed) >= ReadyState::Closing) return;
        line().close();
        if (error == websocket::error::closed || error == asio::error::eof ||
            error == asio::ssl::error::stream_truncated)
            handlers_.OnClose(reason());
        else
            handlers_.OnError(error.message());
    }

    std::string reason() const
    {
        // Used if the connection ended without a close frame, so that the server gave no code.
        constexpr int withoutGoodbye = 1006;
        if constexpr (isWebSocket)
            return CloseError::Get(stream_.reason() ? stream_.reason().code : withoutGoodbye).message;
        return "end of the stream";
    }

    // Closes the connection from the client's side, after all data is sent.
    void hangUp()
    {
        if constexpr (isWebSocket)
            stream_.async_close(websocket::close_code::normal, [this](error_code) { disconnect(); });
        else
            disconnect();
    }
    void disconnect()
    {
        line().close();
        context_.stop(); // cancels the WebSocket's timer
    }

    const Address address_;
    const std::string tlsPin_;
    const Handlers handlers_;
    std::atomic<ReadyState> state_ = ReadyState::Connecting;
    // Must be declared before stream_ and closeTimer_, which are constructed with it and must be
    // destroyed first.
    asio::io_context context_{1};
    Stream stream_;
    asio::steady_timer closeTimer_{context_};
    bool closing_ = false;
    std::array<uint8_t, receiveBufferSize> received_;
    std::deque<std::vector<uint8_t>> outbox_;
    std::thread thread_;
};
} // namespace

Address Address::parse(const std::string& text)
{
    const auto fail = [&] { return std::invalid_argument("\"" + text + "\" is no address to connect to"); };
    Address address;
    const size_t host = text.find("://");
    if (host == std::string::npos) throw fail();
    address.scheme = text.substr(0, host);
    std::transform(address.scheme.begin(), address.scheme.end(), address.scheme.begin(), ::tolower);

    const size_t path = std::min(text.find('/', host + 3), text.size());
    if (path < text.size()) address.path = text.substr(path);
    address.host = text.substr(host + 3, path - host - 3);

    const size_t port = address.host.rfind(':');
    // A colon before a closing bracket belongs to an IPv6 address: "[::1]" has no port, but
    // "[::1]:8443" has one.
    if (port != std::string::npos && address.host.find(']', port) == std::string::npos) {
        const char* const digits = address.host.c_str() + port + 1;
        const auto [end, error] = std::from_chars(digits, address.host.data() + address.host.size(), address.port);
        // The number must reach the end of the host text, so "host:80x" and "host:" are refused.
        if (error != std::errc() || *end) throw fail();
        address.host.resize(port);
    } else if (address.isWebSocket()) {
        address.port = address.scheme == "wss" ? 443 : 80;
    }
    if (address.host.starts_with('[')) address.host = address.host.substr(1, address.host.size() - 2);
    if (address.host.empty() || address.port < 1 || address.port > 65535) throw fail();
    return address;
}

bool Address::isWebSocket() const { return scheme == "ws" || scheme == "wss"; }

// A pin forces TLS whatever the scheme says, even for "ws". Without one, only "wss" is encrypted.
std::unique_ptr<Transport> Transport::connect(const Address& address, const std::vector<HostEndPoint>& endPoints,
                                              Handlers handlers, const std::string& tlsPin)
{
    // The stream type is passed as an empty tag, and the TLS context, if there is one, goes on to
    // the stream's constructor. Only one call is made per connection, so the handlers can be
    // moved.
    const auto make = [&]<class Stream>(std::type_identity<Stream>, auto&... context) {
        return std::make_unique<NetworkTransport<Stream>>(address, endPoints, std::move(handlers), tlsPin, context...);
    };
    if (address.isWebSocket()) {
        if (!tlsPin.empty()) return make(std::type_identity<SecureWebSocket>(), pinned());
        if (address.scheme == "wss") return make(std::type_identity<SecureWebSocket>(), trusted());
        return make(std::type_identity<WebSocket>());
    }
    if (!tlsPin.empty()) return make(std::type_identity<Secure>(), pinned());
    return make(std::type_identity<Plain>());
}
