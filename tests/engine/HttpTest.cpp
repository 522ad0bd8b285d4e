/*
 * Tests Http in two ways. In HttpTest, requests wait in InMemory until the test answers them, and
 * time is simulated, so the order of replies, cancelling and time limits are under control.
 * Listeners run during Frame::run, so a test runs a frame before it looks at what they said. In
 * HttpNetwork, requests go over real sockets to Server, which answers on its own thread, while ask
 * runs frames until the call ends.
 */
#include "engine/Http.h"

#include "engine/Files.h"
#include "engine/Frame.h"
#include "engine/GameObject.h"
#include "engine/Time.h"
#include "TemporaryFolder.h"

#include <arpa/inet.h>
#include <gtest/gtest.h>
#include <sys/socket.h>
#include <thread>
#include <unistd.h>

// ---- Transport in memory, with simulated time

namespace
{
struct InMemory : HttpTransport
{
    // In the order of sending. Answered and cancelled exchanges stay in the list, so indices
    // remain valid until a test clears it.
    std::vector<std::unique_ptr<HttpExchange>> waiting;
    void send(std::unique_ptr<HttpExchange> exchange) override
    {
        // The caller of sendAndWait blocks, so the test could not answer later; the reply has to
        // come from within send.
        if (exchange->gameWaits())
            exchange->answer(200, {}, "at once");
        else
            waiting.push_back(std::move(exchange));
    }
};

class HttpTest : public testing::Test
{
protected:
    std::shared_ptr<InMemory> service = std::make_shared<InMemory>();
    const TemporaryFolder folder;
    std::string said;
    // Puts errors in parentheses, so one string shows both the order and the outcome of the
    // replies.
    Http::Listener say{[this](const HttpReply& reply) { said += reply.ok() ? reply.body : "(" + reply.error + ")"; }};

    HttpTest()
    {
        Time::setFrameStep(0.1);
        Http::setTransport(service);
    }
    // Runs one frame, then returns what the listeners said and clears it for the next check.
    std::string heard()
    {
        Frame::run();
        return std::exchange(said, {});
    }
};
} // namespace

TEST_F(HttpTest, CallbacksRunInTheOrderOfTheReplies)
{
    Http::send({.url = "a"}, say);
    Http::send({.url = "b", .post = true, .body = "question"}, [this](const HttpReply& reply) {
        // The reply below spells the name Set-Cookie, so the search must ignore case.
        said += reply.header("set-cookie");
        // The listeners after this one must still be called.
        throw std::runtime_error("a broken window");
    });
    Http::send({.url = "c"}, say);
    Http::send({.url = "d"}, say);
    Http::send({.url = "e"}, nullptr);
    EXPECT_EQ(service->waiting[1]->request().body, "question");

    service->waiting[2]->answer(200, {}, "c ");
    service->waiting[1]->answer(200, {{"Set-Cookie", "b "}});
    service->waiting[0]->answer(404, {}, "a page");
    // Destroying an exchange without an answer counts as a lost connection.
    service->waiting[3].reset();
    // Answering alone calls no listener; that waits for the next frame.
    EXPECT_EQ(said, "");
    EXPECT_EQ(heard(), "c b (HTTP error 404)(the connection was lost)");
    // A request without a listener still goes on.
    EXPECT_FALSE(service->waiting[4]->cancelled());

    EXPECT_EQ(Http::sendAndWait({.url = "f"}).body, "at once");
}

TEST_F(HttpTest, DownloadReplacesTheFileOnlyWhenComplete)
{
    struct Patcher : Component
    {
        HttpCall call;
        std::string result;
        // Takes the request by value, so that it lives in the coroutine while that is suspended.
        Task download(HttpRequest request)
        {
            call = Http::send(std::move(request));
            co_await call;
            result = call.reply().ok() ? "complete" : call.reply().error;
        }
    };
    auto patcher = GameObject::create("patcher")->add<Patcher>();
    const auto file = folder.path / "Library" / "ab" / "abc";
    // Clearing the list destroys the earlier exchanges, so a pointer from one start must not be
    // used after the next.
    auto start = [&] {
        service->waiting.clear();
        patcher->startTask(patcher->download({.url = "abc", .file = file}));
        return service->waiting.back().get();
    };

    auto exchange = start();
    exchange->begin(200, {{"content-length", "4"}});
    exchange->receive("ne");
    Frame::run();
    // Two of the four announced bytes have arrived.
    EXPECT_EQ(patcher->call.progress(), 0.5f);
    EXPECT_FALSE(exists(file));
    exchange->receive("w1");
    exchange->complete();
    Frame::run();
    EXPECT_EQ(patcher->result, "complete");
    EXPECT_EQ(patcher->call.reply().received, 4);
    EXPECT_EQ(readFile(file), "new1");

    // A failed download keeps the old file, and leaves no temporary file.
    start()->answer(500, {}, "a page");
    Frame::run();
    EXPECT_EQ(patcher->result, "HTTP error 500");
    exchange = start();
    exchange->begin(200, {});
    exchange->receive("half");
    patcher->object()->destroy();
    Frame::run();
    EXPECT_TRUE(exchange->cancelled());
    // The result false tells the transport that nobody wants the rest.
    EXPECT_FALSE(exchange->receive("more"));
    EXPECT_EQ(readFile(file), "new1");
    // Only the finished file is in the folder; the cancelled download has left nothing beside it.
    EXPECT_EQ(std::distance(std::filesystem::directory_iterator(file.parent_path()), {}), 1);

    // Two downloads of one file do not mix.
    for (const char* text : {"first", "second"}) {
        Http::send({.url = text, .file = file}, say);
        service->waiting.back()->begin(200, {});
        service->waiting.back()->receive(text);
    }
    (service->waiting.end() - 2)->get()->complete();
    // Read without running a frame: the file is in place as soon as the exchange completes. The
    // other download, still open, has not touched it.
    EXPECT_EQ(readFile(file), "first");
    service->waiting.back()->complete();
    EXPECT_EQ(readFile(file), "second");

    // Uses the finished file as if it were a folder, so the reply can only report that the file
    // cannot be written.
    Http::send({.url = "abc", .file = file / "not a folder"}, say);
    service->waiting.back()->answer(200, {}, "text");
    EXPECT_NE(heard().find("Not a directory"), std::string::npos);
}

TEST_F(HttpTest, CancelsRequestsOnOwnerDestructionAndTimeout)
{
    auto window = GameObject::create("window")->add<Component>();
    Http::send({.url = "owner"}, {window.get(), [this](const HttpReply&) { said += "owner "; }});
    Http::send({.url = "cancelled"}, say).cancel();
    HttpCall held = Http::send({.url = "held"});
    // Replacing the call held here cancels the first request. The next line shows the contrast: a
    // request with a listener goes on though its call is dropped at once.
    held = Http::send({.url = "held instead"});
    Http::send({.url = "limit", .timeLimit = 60}, say);

    window->object()->destroy();
    Frame::run();
    Frame::run();
    std::string cancelled;
    for (const auto& exchange : service->waiting)
        if (exchange->cancelled()) cancelled += exchange->request().url + " ";
    EXPECT_EQ(cancelled, "owner cancelled held ");
    // Late answers to the cancelled requests must not reach a listener. The request that replaced
    // the held one does take its answer.
    for (const auto& exchange : service->waiting)
        if (exchange->request().url != "limit") exchange->answer(200, {}, "late");
    EXPECT_EQ(heard(), "");
    EXPECT_EQ(held.reply().body, "late");

    // The frames up to the next check add only 0.4 at 0.1 each, so the request is at 59.4 of its
    // 60. One more second takes it past the limit.
    Time::advance(59);
    EXPECT_EQ(heard(), "");
    Time::advance(1);
    EXPECT_EQ(heard(), "(there was no complete answer in time)");
}

TEST_F(HttpTest, PinEncryptsAllRequests)
{
    // Sends a request and returns the address the transport received, followed by the pin if there
    // is one.
    const auto urlFor = [&](const std::string& url) {
        Http::send({.url = url}, say);
        const HttpRequest& request = service->waiting.back()->request();
        return request.url + (request.tlsPin.empty() ? "" : " " + request.tlsPin);
    };
    Http::pin("key");
    for (const std::string host : {"192.168.1.20:8081/users/", "[::1]", "127.2:8080", "other.example/"}) {
        // With a pin, plain addresses change to https and carry the key, whatever the case of the
        // scheme. Addresses that are https already stay as they are and get no pin.
        for (const std::string scheme : {"http://", "HTTP://"})
            EXPECT_EQ(urlFor(scheme + host), "https://" + host + " key");
        EXPECT_EQ(urlFor("https://" + host), "https://" + host);
    }
    EXPECT_EQ(urlFor("/json"), "/json") << "a setting without a service";
    Http::pin("");
    EXPECT_EQ(urlFor("http://[::1]/"), "http://[::1]/");
}

TEST_F(HttpTest, EncodesMultipartForms)
{
    const HttpRequest form = HttpRequest::form("url", {{"szRegId", "a----form-field"}, {"nOsType", "1"}});
    // The first value contains "----form-field", so the boundary gets another dash to differ from
    // it. In the body, each use has two more dashes in front, and the last one also two behind.
    EXPECT_EQ(form.headers[0].second, "multipart/form-data; boundary=----form-field-");
    EXPECT_EQ(form.body, "------form-field-\r\nContent-Disposition: form-data; name=\"szRegId\"\r\n\r\n"
                         "a----form-field\r\n"
                         "------form-field-\r\nContent-Disposition: form-data; name=\"nOsType\"\r\n\r\n"
                         "1\r\n"
                         "------form-field---\r\n");
}

// ---- Real sockets, in real time

namespace
{
/// Test server: answers each connection with the same bytes and closes it. Without bytes, it waits until the client
/// disconnects.
class Server
{
public:
    explicit Server(std::string answer) : answer_(std::move(answer))
    {
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        socklen_t size = sizeof address;
        auto* const generic = reinterpret_cast<sockaddr*>(&address);
        // The port in the address is 0, so the system picks a free one, and getsockname reads it
        // back for the url.
        if (bind(socket_, generic, size) != 0 || listen(socket_, 8) != 0 || getsockname(socket_, generic, &size) != 0)
            throw std::runtime_error("no port");
        url = "http://127.0.0.1:" + std::to_string(ntohs(address.sin_port)) + "/";
        // A request that obeyed this setting would fail, so the tests also show that the proxy is
        // ignored.
        setenv("http_proxy", "http://127.0.0.1:9", 1); // no proxy listens there
        thread_ = std::thread([this] { run(); });
    }
    ~Server()
    {
        // Wakes the thread from accept, which then fails and ends the loop. The socket is closed
        // only after the thread has ended, as the thread still uses it until then.
        shutdown(socket_, SHUT_RDWR);
        thread_.join();
        close(socket_);
    }

    std::string url;
    std::atomic<bool> hungUp = false;
    std::string request() // the latest request
    {
        std::lock_guard lock(mutex_);
        return request_;
    }

private:
    void run()
    {
        for (int client = 0; (client = accept(socket_, nullptr, nullptr)) >= 0;) {
            std::string request;
            char buffer[4096];
            // Request bodies in these tests end with "end".
            while (request.find("\r\n\r\n") == request.npos ||
                   (request.starts_with("POST") && !request.ends_with("end")))
            {
                const ssize_t size = read(client, buffer, sizeof buffer);
                if (size <= 0) break;
                request.append(buffer, static_cast<size_t>(size));
            }
            {
                // The test reads the request from another thread.
                std::lock_guard lock(mutex_);
                request_ = request;
            }
            if (answer_.empty()) {
                while (read(client, buffer, sizeof buffer) > 0) continue;
                // The loop above ends when the client closes the connection, so this reports a
                // real disconnect.
                hungUp = true;
            }
            EXPECT_EQ(write(client, answer_.data(), answer_.size()), ssize_t(answer_.size()));
            close(client);
        }
    }

    const std::string answer_;
    const int socket_ = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
    std::mutex mutex_;
    std::string request_;
    std::thread thread_;
};

// Keeps running frames, since replies are handled in them, and sleeps briefly so that the server
// thread gets time.
HttpReply ask(HttpRequest request)
{
    HttpCall call = Http::send(std::move(request));
    while (call.running()) {
        Frame::run();
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return call.reply();
}
} // namespace

TEST(HttpNetwork, ExchangesHeadersAndBytes)
{
    // Zero bytes would cut the body short if it were ever treated as a C string.
    const std::string zeros(100'000, '\0');
    Server server("HTTP/1.1 200 OK\r\nSet-Cookie: connect.sid=1; Path=/\r\nContent-Length: 100000\r\n\r\n" + zeros);
    const HttpReply reply =
        ask({.url = server.url + "users/login", .post = true, .headers = {{"Cookie", "a=b"}}, .body = "the end"});
    EXPECT_TRUE(reply.ok()) << reply.error;
    EXPECT_EQ(reply.header("SET-COOKIE"), "connect.sid=1; Path=/");
    EXPECT_EQ(reply.body, zeros);
    EXPECT_TRUE(server.request().starts_with("POST /users/login HTTP/1.1\r\n"));
    EXPECT_NE(server.request().find("\r\nCookie: a=b\r\n"), std::string::npos);
    EXPECT_TRUE(server.request().ends_with("\r\nthe end"));

    // Sends the client on to the first server, whose long body is what the received count must
    // show; the redirect itself has none.
    Server moved("HTTP/1.1 302 Found\r\nLocation: " + server.url + "new\r\nContent-Length: 0\r\n\r\n");
    EXPECT_EQ(Http::sendAndWait({.url = moved.url}).received, 100'000);
    EXPECT_TRUE(server.request().starts_with("GET /new "));
}

TEST(HttpNetwork, ReportsNetworkAndHttpErrors)
{
    std::string closed;
    {
        Server gone("x");
        // The server is gone after this block, so its port refuses connections.
        closed = gone.url;
    }
    const TemporaryFolder folder;
    struct Case
    {
        const char* answer;
        int status;
        int64_t received;
        bool isHttpError;
        const char* error;
    };
    // The cases are an HTTP error, a body that breaks off after 4 of 10 bytes, a redirect to a
    // local file, a server that stays silent, and no server at all. An empty answer makes the
    // server silent, and a null one means that none is started.
    for (const Case& each : {
             Case{"HTTP/1.1 404 Not Found\r\nContent-Length: 4\r\n\r\npage", 404, 4, true, "HTTP error 404"},
             {"HTTP/1.1 200 OK\r\nContent-Length: 10\r\n\r\nhalf", 200, 4, false, "6 bytes"},
             {"HTTP/1.1 302 Found\r\nLocation: file:///etc/passwd\r\n\r\n", 302, 0, false, "file"},
             {"", 0, 0, false, "in time"},
             {nullptr, 0, 0, false, "connect"},
         })
    {
        std::optional<Server> server;
        if (each.answer) server.emplace(each.answer);
        const bool silent = each.answer && !*each.answer;
        const HttpReply reply =
            ask({.url = server ? server->url : closed, .file = folder.path / "file", .timeLimit = silent ? 0.2 : 0});
        EXPECT_EQ(reply.status, each.status) << each.error;
        EXPECT_EQ(reply.received, each.received) << each.error;
        EXPECT_EQ(reply.isHttpError(), each.isHttpError) << each.error;
        // A failed reply is either an HTTP error or a network error, never both.
        EXPECT_NE(reply.isNetworkError(), each.isHttpError) << each.error;
        EXPECT_NE(reply.error.find(each.error), std::string::npos) << reply.error;
        // Neither error pages nor partial bodies may end up in the folder.
        EXPECT_TRUE(std::filesystem::is_empty(folder.path)) << each.error;
    }
}

TEST(HttpNetwork, CancelledRequestClosesItsConnection)
{
    Server server("");
    // The listener must never run, not even in the frame at the end.
    HttpCall call = Http::send({.url = server.url}, [](const HttpReply&) { ADD_FAILURE(); });
    while (server.request().empty()) std::this_thread::yield();
    EXPECT_FALSE(server.hungUp);
    // No frame runs before the server notices, so cancelling has to close the connection by
    // itself; otherwise the wait below would not end.
    call.cancel();
    while (!server.hungUp) std::this_thread::yield();
    Frame::run();
}
