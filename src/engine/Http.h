#pragma once

// HTTP client; requests run in the background.
//
// In a coroutine (the request ends with the task):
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
    bool post = false;    // false: GET
    HttpFields headers = {};
    std::string body = {}; // of a POST; may be empty
    /// File for the reply's body. Empty: the body is kept in memory. Missing folders are created. A failed download leaves an
    /// existing file unchanged.
    std::string file = {};
    /// Pinned public key of an https server, as its SHA-256 digest in base64. Replaces the check by certificate authorities:
    /// the request fails for any other key.
    std::string tlsPin = {};
    bool isPlain = false; // exempt from Http::pin(): an http request stays unencrypted
    /// Time limit for the whole request, in real seconds. 0: five minutes, or no limit for a download into a file. Stalled
    /// transfers fail after about a minute at the latest.
    double timeLimit = 0;
    /// Maximum bytes of the reply's body. 0: 16 MiB in memory, 512 MiB in a file.
    int64_t sizeLimit = 0;

    /// Returns a POST of `fields` as a multipart form.
    static HttpRequest form(std::string url, const HttpFields& fields);
};

struct HttpReply
{
    int status = 0;           // 0 without a reply
    std::string error = {};   // error message; empty on success
    HttpFields headers = {};  // as received; names can repeat
    std::string body = {};    // empty for a download into a file
    int64_t received = 0;     // bytes of the body
    bool isFileError = false; // the download could not be written to its file
    bool isTooLong = false;   // the body exceeds the size limit
    // With a pinned key:
    bool hasOtherKey = false;        // the server has another one
    bool hasFailedHandshake = false; // there is no TLS, or the handshake was interrupted

    bool ok() const { return error.empty(); }
    bool isHttpError() const { return status >= 400; }                              // the server refused the request
    bool isNetworkError() const { return !ok() && !isHttpError() && !isFileError; } // no reply, or an incomplete one
    /// Returns the first header of this name, ignoring case; empty without one.
    std::string header(std::string_view name) const;
};

/// Handle of a sent request. Main thread only. Destroying it cancels a request that was sent without a listener argument.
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
    float progress() const; // 0 to 1; 0 while the length is unknown
    int64_t received() const;
    /// Cancels the request: the listener is not called, and an unfinished download leaves the target file unchanged.
    void cancel();
    /// Returns the reply. Valid once running() is false.
    const HttpReply& reply() const;

    /// `co_await call;` waits for the end of the request. `call` must be a named variable: see Task.h.
    auto operator co_await() &
    {
        return Until([this] { return !running(); });
    }

private:
    std::shared_ptr<State> state_;
};

class HttpTransport;

/// HTTP client. Main thread only.
class Http
{
public:
    using Listener = Callback<void(const HttpReply&)>;

    [[nodiscard]] static HttpCall send(HttpRequest request);
    /// Sends a request. Calls `listener` at the start of a frame after success or failure, but not after a cancellation. A null
    /// `listener` ignores the reply (fire and forget).
    static HttpCall send(HttpRequest request, Listener listener);
    /// Blocks the game until the request has ended.
    static HttpReply sendAndWait(HttpRequest request);

    /// Encrypts later http requests: sends them as https, with `key` as HttpRequest::tlsPin. This applies to all addresses,
    /// since a host can have several. An empty `key` ends the encryption.
    static void pin(std::string key);
    static const std::string& pinnedKey();

    /// Replaces the transport for later requests; null: the network.
    static void setTransport(std::shared_ptr<HttpTransport> transport);
};

// ---- Custom transports. Tests use one to exchange requests with the game service in memory, because a simulated
// minute must not outrun a real socket:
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

/// A pending request, which any thread can answer. Destroying it before complete() reports a lost connection.
class HttpExchange
{
public:
    explicit HttpExchange(std::shared_ptr<HttpCall::State> state);
    ~HttpExchange();

    const HttpRequest& request() const;
    /// Whether the main thread is blocked until the reply. If so, answer within HttpTransport::send() or on another thread.
    bool gameWaits() const;
    bool cancelled() const;

    void answer(int status, HttpFields headers = {}, std::string_view body = {});

    // Sends the reply in pieces. begin() again after a redirection.
    void begin(int status, HttpFields headers);
    bool receive(std::string_view bytes); // false: cancelled or failed, send no more
    void complete(std::string error = {});
    /// Reports that TLS with the pinned key has failed. Call complete() with an error message afterwards.
    void failTls(bool hasOtherKey);

private:
    std::shared_ptr<HttpCall::State> state_;
};

class HttpTransport
{
public:
    virtual ~HttpTransport() = default;
    /// Sends a request. Called on the main thread.
    virtual void send(std::unique_ptr<HttpExchange> exchange) = 0;
};
