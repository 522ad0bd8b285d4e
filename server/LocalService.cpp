/*
 * Runs the game service inside the client's process. Two hooks, one for web requests and one for
 * packet lines, lead to the service that owns them. A web request goes straight through answer(),
 * while packets wait in their line until pump() hands them over in the frame's input phase and
 * then updates the service.
 */
#include "server/LocalService.h"

#include "engine/Frame.h"
#include "net/MemoryLine.h"

namespace server
{
struct LocalService::Wires : Object
{
    struct ServerLine : Line
    {
        std::shared_ptr<MemoryLine> line;
        explicit ServerLine(std::shared_ptr<MemoryLine> l) : line(std::move(l)) {}
        void send(std::vector<uint8_t> bytes) override { line->Send(bytes); }
        void close() override { line->Close(); }
    };

    struct Web : HttpTransport
    {
        GameService& service;
        std::vector<std::unique_ptr<HttpExchange>> unanswered;
        explicit Web(GameService& s) : service(s) {}

        void send(std::unique_ptr<HttpExchange> exchange) override
        {
            const HttpRequest& request = exchange->request();
            // For "//host:80/news", `host` is 2 and `path` 9, which gives the address "host:80"
            // and the path "/news". Without a slash, `path` is npos: the address takes the rest,
            // and min() leaves an empty path.
            const size_t host = request.url.find("//") + 2, path = request.url.find('/', host);
            const std::string address = request.url.substr(host, path - host);
            WebReply reply = service.answer({request.url.substr(std::min(path, request.url.size())),
                                             address.substr(0, address.find(':')), request.body});
            // Status 0 means that there is no reply. The exchange is kept alive here instead of
            // being destroyed at the end of send().
            if (reply.status == 0)
                unanswered.push_back(std::move(exchange));
            else
                exchange->answer(reply.status, reply.headers, reply.body);
        }
    };

    GameService& service;
    std::vector<std::pair<std::shared_ptr<MemoryLine>, Connection>> lines;

    explicit Wires(GameService& s) : service(s)
    {
        Http::setTransport(std::make_shared<Web>(service));
        MemoryLine::setServer([this](const std::string&, const std::shared_ptr<MemoryLine>& line) {
            lines.emplace_back(line, service.connect(std::make_unique<ServerLine>(line)));
            return true;
        });
        Frame::join(Frame::Phase::Input, {this, &Wires::pump});
    }
    ~Wires() override
    {
        // The server hook captures `this`, so it must not outlive this object.
        MemoryLine::setServer(nullptr);
        Http::setTransport(nullptr);
    }

    void pump()
    {
        // Goes over a copy, since a line that opens meanwhile appends to `lines` and would
        // invalidate the iteration.
        for (const auto& [line, visitor] : std::vector(lines)) {
            service.receive(visitor, line->receive());
            // Comes after receive(), so that the last packets of a closed line still count.
            if (!line->isOpen()) service.disconnect(visitor);
        }
        std::erase_if(lines, [](const auto& entry) { return !entry.first->isOpen(); });
        service.update();
    }
};

LocalService::LocalService(std::filesystem::path data)
    : GameService({.data = std::move(data)}), wires_(std::make_unique<Wires>(*this))
{
}

// Defined where Wires is complete, as unique_ptr needs it. The wires go before the GameService
// base to which they refer.
LocalService::~LocalService() = default;
} // namespace server
