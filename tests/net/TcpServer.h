/*
 * Listens on a loopback port that the system picks, and serves one client over plain sockets. The
 * constructor makes `port` known; then accept() takes a client, and send() and receive() work on
 * that connection until hangUp() or the next accepted client. Waiting is done by poll with a time
 * limit, and 0 only looks.
 */
#pragma once

#include <arpa/inet.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <cstdint>
#include <optional>
#include <stdexcept>
#include <string>
#include <vector>

/// TCP server for one client at a time.
class TcpServer
{
public:
    TcpServer()
    {
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        socklen_t size = sizeof address;
        auto* const generic = reinterpret_cast<sockaddr*>(&address);
        // The port in `address` is still 0, so bind picks a free one, and getsockname writes it
        // back.
        if (bind(socket_, generic, size) != 0 || listen(socket_, 8) != 0 || getsockname(socket_, generic, &size) != 0)
            throw std::runtime_error("no port");
        port = ntohs(address.sin_port);
    }
    TcpServer(const TcpServer&) = delete;
    ~TcpServer()
    {
        hangUp();
        close(socket_);
    }

    int port = 0;

    /// Accepts a client, and closes the previous connection. False if no client connects within `milliseconds`.
    bool accept(int milliseconds = 0)
    {
        if (!ready(socket_, milliseconds)) return false;
        // Only now, with a new client waiting, is the old connection given up; a timeout keeps it.
        hangUp();
        client_ = ::accept4(socket_, nullptr, nullptr, SOCK_CLOEXEC);
        return client_ >= 0;
    }
    void send(const std::vector<uint8_t>& bytes)
    {
        for (size_t at = 0; at < bytes.size();) {
            const ssize_t sent = ::send(client_, bytes.data() + at, bytes.size() - at, MSG_NOSIGNAL);
            if (sent <= 0) throw std::runtime_error("the client does not listen");
            at += static_cast<size_t>(sent);
        }
    }
    /// Returns received data; empty if none arrives within `milliseconds`, nullopt after the client has disconnected.
    std::optional<std::vector<uint8_t>> receive(int milliseconds = 0)
    {
        std::vector<uint8_t> bytes;
        // Without a client the descriptor is -1, which poll ignores, so the result is empty and
        // not nullopt.
        if (!ready(client_, milliseconds)) return bytes;
        bytes.resize(65536);
        const ssize_t size = read(client_, bytes.data(), bytes.size());
        if (size <= 0) return std::nullopt;
        bytes.resize(static_cast<size_t>(size));
        return bytes;
    }
    void hangUp()
    {
        if (client_ >= 0) close(client_);
        // Makes a second call harmless, such as the one in the destructor.
        client_ = -1;
    }

private:
    static bool ready(int socket, int milliseconds)
    {
        pollfd wait{socket, POLLIN, 0};
        return poll(&wait, 1, milliseconds) > 0;
    }

    const int socket_ = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
    int client_ = -1;
};
