/*
 * Connects a client and a server within one process through two byte buffers instead of a network.
 * connect() offers the new line to the function from setServer() and returns a ClientEnd, the
 * client's Transport on the same line. What the client sends waits in toServer_ until receive();
 * what the server sends waits in toClient_ until the client's Update(). The client's handlers run
 * only in Update(), so it must be called regularly.
 */
#include "net/MemoryLine.h"

#include <utility>

class MemoryLine::ClientEnd final : public Transport
{
public:
    ClientEnd(std::shared_ptr<MemoryLine> line, bool accepted, Handlers handlers)
        : line_(std::move(line)), accepted_(accepted), handlers_(std::move(handlers))
    {
    }
    // Destroying the client's transport hangs up, which the server notices by isOpen().
    ~ClientEnd() override { line_->Close(); }

    ReadyState readyState() const override { return state_; }

    void Send(std::vector<uint8_t> bytes) override
    {
        std::lock_guard lock(line_->mutex_);
        line_->toServer_.insert(line_->toServer_.end(), bytes.begin(), bytes.end());
    }

    void Update() override
    {
        if (state_ == ReadyState::Closed) return;
        if (!accepted_) {
            // The state changes before the handler runs, so that the refusal is reported once and
            // the handler already sees a closed transport.
            state_ = ReadyState::Closed;
            return handlers_.OnError("Connection refused");
        }
        if (state_ == ReadyState::Connecting) {
            state_ = ReadyState::Open;
            handlers_.OnOpen();
        }
        // This must be read before the bytes are taken. If the server sent its last bytes and
        // closed between the two steps in reverse order, OnClose would run and those bytes would
        // be lost.
        const bool open = line_->isOpen();
        std::unique_lock lock(line_->mutex_);
        const auto arrived = std::exchange(line_->toClient_, {});
        // Unlocked before the handler runs, because OnMessage may call Send(), which locks the
        // same mutex.
        lock.unlock();
        if (!arrived.empty()) handlers_.OnMessage(arrived);
        if (!open) {
            state_ = ReadyState::Closed;
            handlers_.OnClose("the server has hung up");
        }
    }

private:
    const std::shared_ptr<MemoryLine> line_;
    const bool accepted_;
    const Handlers handlers_;
    std::atomic<ReadyState> state_ = ReadyState::Connecting;
};

namespace
{
MemoryLine::Server memoryServer;
}

void MemoryLine::setServer(Server server) { memoryServer = std::move(server); }

std::unique_ptr<Transport> MemoryLine::connect(const std::string& url, Transport::Handlers handlers)
{
    if (!memoryServer) return nullptr;
    auto line = std::make_shared<MemoryLine>();
    // The server may already send during this call; the bytes wait for the first Update(). After a
    // refusal there is still a ClientEnd, which reports the error.
    const bool accepted = memoryServer(url, line);
    return std::make_unique<ClientEnd>(std::move(line), accepted, std::move(handlers));
}

std::vector<uint8_t> MemoryLine::receive()
{
    std::lock_guard lock(mutex_);
    // Leaves an empty buffer behind, so that each byte is returned once.
    return std::exchange(toServer_, {});
}

void MemoryLine::Send(Bytes bytes)
{
    std::lock_guard lock(mutex_);
    toClient_.insert(toClient_.end(), bytes.begin(), bytes.end());
}

void MemoryLine::Close() { open_ = false; }
bool MemoryLine::isOpen() const { return open_; }
