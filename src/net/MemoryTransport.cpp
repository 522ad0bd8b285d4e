/*
 * Lets a client talk to a server in the same process, with two byte buffers in place of a network.
 * The server's function, set by setServer(), receives the shared MemoryTransport in connect(),
 * while the client gets a ClientEnd that refers to the same object. Each direction has its own
 * buffer, and one mutex guards both. The client's events are raised in Update() alone, in the
 * order open, message, close.
 */
#include "net/MemoryTransport.h"

#include <utility>

class MemoryTransport::ClientEnd final : public Transport
{
public:
    ClientEnd(std::shared_ptr<MemoryTransport> transport, bool accepted, Handlers handlers)
        : transport_(std::move(transport)), accepted_(accepted), handlers_(std::move(handlers))
    {
    }
    ~ClientEnd() override { transport_->Close(); }

    ReadyState readyState() const override { return state_; }

    void Send(std::vector<uint8_t> bytes) override
    {
        std::lock_guard lock(transport_->mutex_);
        // Bytes are appended without boundaries: if the client sends 3 and then 5 bytes, the next
        // receive() returns 8 in one piece.
        transport_->toServer_.insert(transport_->toServer_.end(), bytes.begin(), bytes.end());
    }

    void Update() override
    {
        if (state_ == ReadyState::Closed) return;
        if (!accepted_) {
            state_ = ReadyState::Closed;
            return handlers_.OnError("Connection refused");
        }
        // The opening is reported here and not in connect(), whose caller does not have the
        // transport yet.
        if (state_ == ReadyState::Connecting) {
            state_ = ReadyState::Open;
            handlers_.OnOpen();
        }
        // The flag is read first: if it is already false, everything that the server sent before
        // Close() is in the buffer and is delivered below before OnClose.
        const bool open = transport_->isOpen();
        std::unique_lock lock(transport_->mutex_);
        const auto arrived = std::exchange(transport_->toClient_, {});
        // The mutex is not recursive, so a handler that answers with Send() would block itself if
        // the lock were still held.
        lock.unlock();
        if (!arrived.empty()) handlers_.OnMessage(arrived);
        if (!open) {
            state_ = ReadyState::Closed;
            handlers_.OnClose("the server has hung up");
        }
    }

private:
    const std::shared_ptr<MemoryTransport> transport_;
    const bool accepted_;
    const Handlers handlers_;
    // Atomic, so that readyState() can be called while another thread runs Update().
    std::atomic<ReadyState> state_ = ReadyState::Connecting;
};

namespace
{
MemoryTransport::Server memoryServer;
}

void MemoryTransport::setServer(Server server) { memoryServer = std::move(server); }

std::unique_ptr<Transport> MemoryTransport::connect(const std::string& url, Transport::Handlers handlers)
{
    if (!memoryServer) return nullptr;
    auto transport = std::make_shared<MemoryTransport>();
    const bool accepted = memoryServer(url, transport);
    // The client's end shares ownership, so the buffers remain valid even if the server drops its
    // pointer.
    return std::make_unique<ClientEnd>(std::move(transport), accepted, std::move(handlers));
}

std::vector<uint8_t> MemoryTransport::receive()
{
    std::lock_guard lock(mutex_);
    return std::exchange(toServer_, {});
}

void MemoryTransport::Send(Bytes bytes)
{
    std::lock_guard lock(mutex_);
    toClient_.insert(toClient_.end(), bytes.begin(), bytes.end());
}

// Only sets the flag. Bytes that the client has already sent can still be fetched with receive().
void MemoryTransport::Close() { open_ = false; }
bool MemoryTransport::isOpen() const { return open_; }
