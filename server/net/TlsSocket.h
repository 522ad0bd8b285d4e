/*
 * Lets one socket type carry either plain TCP or TLS, so that code written for an Asio stream need
 * not tell them apart. Until startTls() fills `tls_`, reads and writes go straight to the base
 * socket. Afterwards they go through perform(), which alternates between trying the TLS call and
 * waiting for the socket. After startTls(), handshake() must reach Done before data flows.
 */
#pragma once

#include "server/net/TlsSession.h"

#include <boost/asio/compose.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/post.hpp>
#include <boost/beast/websocket/teardown.hpp>

namespace server
{
/// TCP socket that can change to TLS: after startTls(), async_read_some() and async_write_some() transfer encrypted data.
class TlsSocket : public boost::asio::ip::tcp::socket
{
public:
    using Plain = boost::asio::ip::tcp::socket;
    using Error = boost::system::error_code;

    explicit TlsSocket(Plain socket) : Plain(std::move(socket)) {}

    void startTls(const TlsContext& context)
    {
        Error ignored;
        // Without this, a TLS call with too little data would block the thread instead of
        // returning WantsRead.
        native_non_blocking(true, ignored);
        // The session only borrows the descriptor, which the base socket still owns and closes.
        tls_.emplace(context, native_handle());
    }
    bool usesTls() const { return tls_.has_value(); }
    /// Continues the TLS handshake with the data received so far.
    TlsSession::Status handshake() { return tls_->accept(); }

    template <class Buffers, class Handler> void async_read_some(const Buffers& buffers, Handler&& handler)
    {
        if (!tls_) return Plain::async_read_some(buffers, std::forward<Handler>(handler));
        // Data that OpenSSL already holds does not make the socket readable again, so waiting
        // first could stall. The operation captures `this`: do not move the socket while it is
        // pending.
        perform(
            tls_->hasPending(),
            [this, part = firstOf<boost::asio::mutable_buffer>(buffers)](size_t& count) {
                return tls_->read(part.data(), part.size(), count);
            },
            std::forward<Handler>(handler));
    }
    template <class Buffers, class Handler> void async_write_some(const Buffers& buffers, Handler&& handler)
    {
        if (!tls_) return Plain::async_write_some(buffers, std::forward<Handler>(handler));
        perform(
            true,
            [this, part = firstOf<boost::asio::const_buffer>(buffers)](size_t& count) {
                return tls_->write(part.data(), part.size(), count);
            },
            std::forward<Handler>(handler));
    }

    /// Ends sending, but not receiving.
    void shutdownSend()
    {
        Error ignored;
        // Must precede the shutdown, since the closing TLS message can't be sent after it.
        if (tls_ && is_open()) tls_->close();
        shutdown(shutdown_send, ignored);
    }

private:
    // A TLS call takes one contiguous range, so only the first non-empty buffer is used: of sizes
    // 0, 14 and 500, the 14 bytes. The caller has to continue with the rest.
    template <class Buffer, class Buffers> static Buffer firstOf(const Buffers& buffers)
    {
        const auto end = boost::asio::buffer_sequence_end(buffers);
        for (auto each = boost::asio::buffer_sequence_begin(buffers); each != end; ++each)
            if (const Buffer buffer(*each); buffer.size() > 0) return buffer;
        return {};
    }

    /// Repeats `operation` whenever the socket is ready, until the operation is done or has failed. `isReady`: tries at once;
    /// otherwise waits for data first.
    template <class Operation, class Handler> void perform(bool isReady, Operation operation, Handler&& handler)
    {
        using Status = TlsSession::Status;
        boost::asio::async_compose<Handler, void(Error, size_t)>(
            [this, operation, isReady, isCalledBack = false, status = Status::WantsRead,
             count = size_t(0)](auto& self, Error error = {}) mutable {
                if (!error && !is_open()) error = boost::asio::error::operation_aborted; // the descriptor may be reused
                if (!error && isReady) status = operation(count);
                // From here `isReady` means that a wait comes next; when that ends, the operation
                // is tried again.
                isReady = !error && (status == Status::WantsRead || status == Status::WantsWrite); // after the wait
                const bool mayComplete = std::exchange(isCalledBack, true);
                if (isReady) return async_wait(status == Status::WantsRead ? wait_read : wait_write, std::move(self));
                // Completing on the first pass would run the handler inside the initiating call.
                // The posted pass finds `isReady` false, so it keeps `status` and `count` without
                // repeating the operation.
                if (!mayComplete) return boost::asio::post(get_executor(), std::move(self));
                if (!error && status == Status::Closed) error = boost::asio::error::eof;
                if (!error && status == Status::Failed) error = boost::asio::error::connection_aborted;
                self.complete(error, count);
            },
            handler, static_cast<Plain&>(*this));
    }

    std::optional<TlsSession> tls_;
};

// Called by Beast when a WebSocket has closed.
inline void teardown(boost::beast::role_type role, TlsSocket& socket, TlsSocket::Error& error)
{
    // The cast selects Beast's teardown for plain TCP, which bypasses `tls_`.
    boost::beast::websocket::teardown(role, static_cast<TlsSocket::Plain&>(socket), error);
}
template <class Handler> void async_teardown(boost::beast::role_type role, TlsSocket& socket, Handler&& handler)
{
    boost::beast::websocket::async_teardown(role, static_cast<TlsSocket::Plain&>(socket),
                                            std::forward<Handler>(handler));
}
} // namespace server
