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

/// The service's end of a connection to the game port.
class ServerTransport
{
public:
    virtual ~ServerTransport() = default;
    virtual void send(std::vector<uint8_t> bytes) = 0;
    /// What was sent before still arrives.
    virtual void close() = 0;
    /// Whoever is at its other end plays on the computer of the service.
    virtual bool isFromHere() const { return true; }
};

/// Someone who has connected to the game port.
struct Connection
{
    std::unique_ptr<ServerTransport> transport; // none once it is closed
    std::unique_ptr<ProtocolProcessor> reader;
    Player* player = nullptr; // once logged in

    // While a request is answered: what follows the reply.
    bool answering = false;
    std::vector<std::vector<uint8_t>> following;
    bool hearsOfBag = false; // at the end, as it is then

    void send(std::vector<uint8_t> frame);
};

struct WebRequest
{
    std::string path; // "/users/login"
    std::string host; // by which the client knows the service, without the port
    std::string body;
    std::string cookie = {}; // which login has given to whoever asks
    /// "192.168.1.20:8080", as this end of the connection has it. `host` is what the client says.
    std::string reachedAt = {};
    /// The other end's address. All of a network prefix have the same one. Empty when it says nothing: see Sockets.cpp.
    std::string from = {};
    bool isSealed = false; // nobody on the way has read it, or will read the answer
};

struct WebReply
{
    int status = 200;
    std::string body;
    HttpFields headers;
    std::shared_ptr<const MappedFile> file = {}; // instead of the body

    std::string_view content() const { return file ? file->bytes() : body; }
};
} // namespace server
