#pragma once

// Requests to web servers, carried out in the background.
//
// In a waiting task (the request ends with the task):
//
//     HttpCall call = Http::send({.url = address, .file = target});
//     while (call.running()) {                            // or just: co_await call;
//         bar->setValue(call.progress());
//         co_await NextFrame();
//     }
//     if (!call.reply().ok()) Log::error(call.reply().error);
//
// Anywhere else (the request ends with `this`):
//
//     Http::send({.url = address, .post = true, .body = json}, {this, &Shop::onReply});

#include "engine/Callback.h"
#include "engine/HttpFields.h"
#include "engine/Task.h"

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <utility>

struct HttpRequest
{
    std::string url = {}; // http or https
    bool post = false;    // else it is a GET
    HttpFields headers = {};
    std::string body = {}; // of a POST; may stay empty
    /// Where the reply's body goes, instead of into memory. Missing folders are made. The file is replaced
    /// when the download is complete, and left alone when it fails.
    std::string file = {};
    /// Of an https address: the server's certificate needs this publicKeyPin, and no authority. Nothing is sent to others.
    std::string tlsPin = {};
    /// Real seconds for everything. Without one, a reply in memory gets five minutes, and a file as many as it needs, if
    /// more than next to nothing moves each minute.
    double timeLimit = 0;
    /// The most bytes of the reply's body that are taken, far more than honest servers send. 0: 16 MiB in memory, 512 MiB
    /// in a file.
    int64_t sizeLimit = 0;

    /// A POST of these fields as a multipart form.
    static HttpRequest form(std::string url, const HttpFields& fields);
};

struct HttpReply
{
    int status = 0;           // 0 when no answer came
    std::string error = {};   // why it failed, in words; empty when it did not
    HttpFields headers = {};  // as received; a name may come more than once
    std::string body = {};    // unless it went into a file
    int64_t received = 0;     // bytes of the body that arrived
    bool isFileError = false; // it arrived, but could not be written into its file
    bool isTooLong = false;   // for what is taken of an answer
    bool hasOtherKey = false; // the server does not speak TLS, or not with the pinned key

    bool ok() const { return error.empty(); }
    bool isHttpError() const { return status >= 400; }                              // the server refused
    bool isNetworkError() const { return !ok() && !isHttpError() && !isFileError; } // no answer, or not all of it
    /// The first header of this name, in any case; empty without one.
    std::string header(std::string_view name) const;
};

/// A request that was sent. Main thread only. Without a listener, it is cancelled when its HttpCall goes.
class HttpCall
{
public:
    struct State;

    HttpCall() = default;
    explicit HttpCall(std::shared_ptr<State> state) : state_(std::move(state)) {}
    HttpCall(HttpCall&& other) noexcept = default;
    HttpCall& operator=(HttpCall other) noexcept
    {
        std::swap(state_, other.state_);
        return *this;
    }
    ~HttpCall();

    bool running() const;
    float progress() const; // 0 to 1; 0 while the length is not known
    int64_t received() const;
    /// Its listener will not hear of it; its file stays as it was.
    void cancel();
    /// Once it is no longer running.
    const HttpReply& reply() const;

    /// `co_await call;` waits until it is no longer running. Only a named one: see Task.h.
    auto operator co_await() &
    {
        return Until([this] { return !running(); });
    }

private:
    std::shared_ptr<State> state_;
};

class HttpTransport;

/// Main thread only.
class Http
{
public:
    using Listener = Callback<void(const HttpReply&)>;

    [[nodiscard]] static HttpCall send(HttpRequest request);
    /// The listener hears of the end, also of a failure, at the start of a frame. Null: nobody wants to know.
    static HttpCall send(HttpRequest request, Listener listener);
    /// Holds up the game until the reply is there.
    static HttpReply sendAndWait(HttpRequest request);

    /// Sends the requests another way from now on; null: through the network.
    static void setTransport(std::shared_ptr<HttpTransport> transport);
};

// ---- Other ways for requests to travel. A test lets the client and the game service exchange them in
// memory, so that a simulated minute does not outrun a real socket:
//
//     struct InMemory : HttpTransport
//     {
//         std::vector<std::unique_ptr<HttpExchange>> waiting;
//         void send(std::unique_ptr<HttpExchange> it) override { waiting.push_back(std::move(it)); }
//     };
//     auto service = std::make_shared<InMemory>();
//     Http::setTransport(service);
//     …                                                  // whenever a request is due:
//     service->waiting[0]->answer(200, {}, "{}");

/// One request on its way, with the means to answer it from any thread. Destroying it before it is complete
/// is a lost connection.
class HttpExchange
{
public:
    explicit HttpExchange(std::shared_ptr<HttpCall::State> state);
    ~HttpExchange();

    const HttpRequest& request() const;
    /// The game stands still until this one is complete: answer it within send(), or from another thread.
    bool gameWaits() const;
    bool cancelled() const;

    void answer(int status, HttpFields headers = {}, std::string_view body = {});

    // The same in pieces. After a redirection it begins again.
    void begin(int status, HttpFields headers);
    bool receive(std::string_view bytes); // false: it is over, send no more
    void complete(std::string error = {});
    /// Before complete(), with an error.
    void foundOtherKey();

private:
    std::shared_ptr<HttpCall::State> state_;
};

class HttpTransport
{
public:
    virtual ~HttpTransport() = default;
    /// Called on the main thread.
    virtual void send(std::unique_ptr<HttpExchange> exchange) = 0;
};
