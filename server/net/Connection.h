#pragma once

#include "engine/HttpFields.h"
#include "engine/MappedFile.h"
#include "net/ProtocolProcessor.h"

#include <memory>
#include <string>
#include <vector>

// How the service and its clients reach each other: over sockets (Sockets.h), or in memory (LocalService.h).
namespace server
{
class Player;

/// Transport interface for sending data to one client of the game port, over a socket or in memory.
class ServerTransport
{
public:
    virtual ~ServerTransport() = default;
    virtual void send(std::vector<uint8_t> bytes) = 0;
    /// Closes the connection after sending the pending data.
    virtual void close() = 0;
    /// Whether the connection comes from the service's computer. Also true for clients behind a tunnel or proxy there.
    virtual bool isFromHere() const { return true; }
};

/// A client connection to the game port.
struct Connection
{
    std::unique_ptr<ServerTransport> transport; // null once closed
    std::unique_ptr<ProtocolProcessor> reader;
    Player* player = nullptr; // null before login

    // Packets to send after the reply that is being prepared.
    bool answering = false;
    std::vector<std::vector<uint8_t>> following;
    bool hearsOfBag = false; // send the inventory after them, in its final state

    void send(std::vector<uint8_t> frame);
};

struct WebRequest
{
    std::string path; // "/users/login"
    std::string host; // host name in the URL that the client uses, without the port
    std::string body;
    std::string cookie = {}; // session cookie of the caller
    /// Network prefix of the client. Empty for requests from this computer, which may come through a tunnel or proxy.
    std::string from = {};
    bool isSealed = false; // end-to-end encrypted request and reply
};

struct WebReply
{
    int status = 200;
    std::string body;
    HttpFields headers;
    std::shared_ptr<const MappedFile> file = {}; // replaces `body`

    std::string_view content() const { return file ? file->bytes() : body; }
};
} // namespace server
