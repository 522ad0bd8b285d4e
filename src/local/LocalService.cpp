/*
 * Connects the client's web and packet transports to a service in the same process. Requests reach
 * the service at once, and packets when pump() runs in the input phase of a frame. What the
 * service sends back goes through afterLag, which either delivers it immediately or queues it for
 * a later pump(). The wires are installed globally while a LocalService exists and removed with
 * it.
 */
#include "local/LocalService.h"

#include "engine/Frame.h"
#include "engine/Time.h"
#include "net/MemoryTransport.h"

namespace server
{
WebRequest toWebRequest(const HttpRequest& request)
{
    const size_t host = request.url.find("//") + 2, path = request.url.find('/', host);
    const std::string address = request.url.substr(host, path - host);
    const auto cookie = std::ranges::find(request.headers, "Cookie", &HttpFields::value_type::first);
    return {request.url.substr(std::min(path, request.url.size())), address.substr(0, address.find(':')), request.body,
            cookie == request.headers.end() ? "" : cookie->second, address};
}

struct LocalService::Wires : Object
{
    struct LocalTransport : ServerTransport
    {
        LocalService& service;
        std::shared_ptr<MemoryTransport> transport;
        LocalTransport(LocalService& s, std::shared_ptr<MemoryTransport> l) : service(s), transport(std::move(l)) {}
        void send(std::vector<uint8_t> bytes) override
        {
            service.afterLag([transport = transport, bytes = std::move(bytes)] { transport->Send(bytes); });
        }
        void close() override
        {
            service.afterLag([transport = transport] { transport->Close(); });
        }
    };

    struct Web : HttpTransport
    {
        LocalService& service;
        std::vector<std::unique_ptr<HttpExchange>> unanswered;
        explicit Web(LocalService& s) : service(s) {}

        void send(std::unique_ptr<HttpExchange> exchange) override
        {
            WebReply reply = service.answer(toWebRequest(exchange->request()));
            // Status 0 means that no reply comes. The exchange is kept for as long as this
            // transport exists.
            if (reply.status == 0) return unanswered.push_back(std::move(exchange));
            // A blocked game runs no frames, so pump() could never deliver a delayed reply.
            if (exchange->gameWaits()) return exchange->answer(reply.status, reply.headers, reply.content());
            // std::function requires a copyable callable, hence the change from unique_ptr to
            // shared_ptr.
            service.afterLag([exchange = std::shared_ptr(std::move(exchange)), reply = std::move(reply)] {
                exchange->answer(reply.status, reply.headers, reply.content());
            });
        }
    };

    struct Late
    {
        double due; // in Time::game()
        std::function<void()> deliver;
    };

    LocalService& service;
    std::vector<std::pair<std::shared_ptr<MemoryTransport>, ConnectionPtr>> transports;
    std::deque<Late> late;

    explicit Wires(LocalService& s) : service(s)
    {
        Http::setTransport(std::make_shared<Web>(service));
        MemoryTransport::setServer([this](const std::string&, const std::shared_ptr<MemoryTransport>& transport) {
            transports.emplace_back(transport, service.connect(std::make_unique<LocalTransport>(service, transport)));
            return true;
        });
        Frame::join(Frame::Phase::Input, {this, &Wires::pump});
    }
    ~Wires() override
    {
        MemoryTransport::setServer(nullptr);
        Http::setTransport(nullptr);
    }

    void pump()
    {
        while (!late.empty() && late.front().due <= Time::game()) {
            // Removed from the queue before the call, because `deliver` may itself call afterLag.
            const Late next = std::move(late.front());
            late.pop_front();
            next.deliver();
        }
        // Iterates over a copy, since handling a packet may open a connection, which appends to
        // `transports`.
        for (const auto& [transport, connection] : std::vector(transports)) {
            service.receive(connection, transport->receive());
            if (!transport->isOpen()) service.disconnect(connection);
        }
        std::erase_if(transports, [](const auto& entry) { return !entry.first->isOpen(); });
        service.update();
    }
};

LocalService::LocalService(std::filesystem::path data)
    : ScriptedService({.data = std::move(data), .sellsForMoney = usuallySellsForMoney}),
      wires_(std::make_unique<Wires>(*this))
{
}

LocalService::~LocalService() = default;

void LocalService::afterLag(std::function<void()> deliver)
{
    // With a lag of 0, entries still in the queue go first. If one is due at 1.2 and the lag drops
    // to 0 at 1.0, the new call also waits until 1.2.
    if (lag <= 0 && wires_->late.empty()) return deliver();
    wires_->late.push_back({Time::game() + lag, std::move(deliver)});
}
} // namespace server
