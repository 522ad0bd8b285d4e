/*
 * Runs HTTP requests in the background and delivers their replies on the main thread.
 * Service::send() wraps a State in an HttpExchange for the transport, which fills in the reply
 * through begin(), receive() and complete(). A request becomes complete in State::end(), and the
 * first to get there decides the outcome: the transport, a cancellation or the deadline.
 * complete() then posts deliver(), which clears `running` and calls the listener. Handle, Service
 * and exchange share the State, so they can go away in any order.
 */
#include "engine/Http.h"

#include "engine/Files.h"
#include "engine/Frame.h"
#include "engine/Guard.h"
#include "engine/Time.h"

#include <curl/curl.h>

#include <atomic>
#include <limits>
#include <mutex>
#include <optional>
#include <strings.h>
#include <thread>

/// State of a request, shared by the main thread and a transport.
struct HttpCall::State
{
    HttpRequest request;
    bool gameWaits = false;

    // Main thread only.
    Http::Listener listener;
    bool needsCall = false; // cancelled with its HttpCall
    // Stays true between `complete` and the delivery, so the main thread sees the reply no earlier
    // than the listener does.
    bool running = true;
    double deadline = std::numeric_limits<double>::infinity(); // in Time::real()

    // Atomic because the main thread reads the progress without the mutex while a transport is
    // counting.
    std::atomic<int64_t> received = 0, length = 0;

    // Guarded by the mutex until `complete`; constant afterwards.
    std::mutex mutex;
    bool complete = false;
    HttpReply reply;
    std::optional<SafeFile> file;

    bool isComplete()
    {
        std::lock_guard lock(mutex);
        return complete;
    }
    bool end(std::string error);
    void openFile()
    {
        if (!file) file.emplace(request.file);
    }
};

/// Completes the request: reply and file no longer change. False if it was complete before.
bool HttpCall::State::end(std::string error)
{
    std::lock_guard lock(mutex);
    if (std::exchange(complete, true)) return false;
    // Each step applies only while there is no error yet, so the first cause is the one reported.
    // Status 404 becomes "HTTP error 404" even if the transfer went well, and a file is committed
    // only after all checks.
    if (error.empty() && reply.status == 0) error = "there was no answer";
    if (error.empty() && reply.isHttpError()) error = "HTTP error " + std::to_string(reply.status);
    if (error.empty() && !request.file.empty()) {
        try {
            openFile(); // creates the file for an empty body, too
            file->commit();
        } catch (const std::exception& failure) {
            error = failure.what();
            reply.isFileError = true;
        }
    }
    file.reset();
    reply.error = std::move(error);
    reply.received = received;
    return true;
}

namespace
{
/// Network transport, with libcurl on its own thread.
class CurlTransport final : public HttpTransport
{
    // One request in libcurl. libcurl keeps the address of this object for its callbacks, so the
    // object must not move; that is why `transfers_` holds pointers.
    struct Transfer
    {
        std::unique_ptr<HttpExchange> exchange;
        CURLM* multi;
        CURL* easy = curl_easy_init();
        curl_slist* headers = nullptr;
        HttpFields received;
        char error[CURL_ERROR_SIZE] = "";

        Transfer(std::unique_ptr<HttpExchange> e, CURLM* m) : exchange(std::move(e)), multi(m)
        {
            const HttpRequest& request = exchange->request();
            for (const auto& [name, value] : request.headers)
                headers = curl_slist_append(headers, (name + ": " + value).c_str());

            // libcurl verifies certificates by default; a pinned key replaces that.
            const bool isPinned = !request.tlsPin.empty();
            if (isPinned) {
                // Without the prefix "sha256//", libcurl takes the value as a file name.
                set(CURLOPT_PINNEDPUBLICKEY, ("sha256//" + request.tlsPin).c_str());
                set(CURLOPT_SSLVERSION, static_cast<long>(CURL_SSLVERSION_TLSv1_3)); // requires a certificate
                set(CURLOPT_SSL_VERIFYPEER, 0L);
                set(CURLOPT_SSL_VERIFYHOST, 0L);
            }
            set(CURLOPT_URL, request.url.c_str());
            set(CURLOPT_PROTOCOLS_STR, isPinned ? "https" : "http,https");
            set(CURLOPT_REDIR_PROTOCOLS_STR, isPinned ? "https" : "http,https");
            set(CURLOPT_FOLLOWLOCATION, 1L);
            set(CURLOPT_MAXREDIRS, 10L);
            set(CURLOPT_NOSIGNAL, 1L);
            // No proxy: the game's own connection is direct, too, and a proxy cannot reach the player's local service.
            set(CURLOPT_NOPROXY, "*");
            set(CURLOPT_HTTPHEADER, headers);
            // libcurl does not copy the body given as CURLOPT_POSTFIELDS. It stays valid because
            // the exchange keeps the request alive as long as this transfer. With the explicit
            // size, the body may contain null bytes.
            if (request.post) {
                set(CURLOPT_POST, 1L);
                set(CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(request.body.size()));
                set(CURLOPT_POSTFIELDS, request.body.data());
            }
            // Detects connections that are dead after a change of the network, as on phones.
            set(CURLOPT_CONNECTTIMEOUT, 30L);
            set(CURLOPT_LOW_SPEED_LIMIT, 100L);
            set(CURLOPT_LOW_SPEED_TIME, 60L);

            set(CURLOPT_ERRORBUFFER, error);
            set(CURLOPT_PRIVATE, this);
            set(CURLOPT_HEADERDATA, this);
            set(CURLOPT_HEADERFUNCTION, &Transfer::onHeader);
            set(CURLOPT_WRITEDATA, this);
            set(CURLOPT_WRITEFUNCTION, &Transfer::onBody);
            curl_multi_add_handle(multi, easy);
        }
        ~Transfer()
        {
            // The handle must leave the multi handle before its cleanup, and the header list must
            // last until libcurl no longer uses it.
            curl_multi_remove_handle(multi, easy);
            curl_easy_cleanup(easy);
            curl_slist_free_all(headers);
        }
        // curl_easy_setopt() is variadic and converts nothing, so `value` must have exactly the
        // type the option expects. Hence the L suffixes and casts above.
        template <class T> void set(CURLoption option, T value) { curl_easy_setopt(easy, option, value); }

        static size_t onHeader(const char* data, size_t, size_t size, Transfer* self)
        {
            std::string_view line(data, size);
            while (line.ends_with('\n') || line.ends_with('\r')) line.remove_suffix(1);
            if (line.starts_with("HTTP/")) {
                self->received.clear(); // headers of another reply, after a redirection
            } else if (const size_t colon = line.find(':'); colon != line.npos) {
                // Skips blanks after the colon. For "X:" the search finds nothing, and min() turns
                // npos into the line's length, 2, which gives an empty value.
                const size_t value = std::min(line.find_first_not_of(" \t", colon + 1), line.size());
                self->received.emplace_back(line.substr(0, colon), line.substr(value));
            } else if (line.empty()) {
                // An empty line ends the headers of one reply. If another reply follows after a
                // redirection, its begin() replaces this one.
                long status = 0;
                curl_easy_getinfo(self->easy, CURLINFO_RESPONSE_CODE, &status);
                self->exchange->begin(static_cast<int>(status), std::move(self->received));
            }
            return size;
        }

        static size_t onBody(const char* data, size_t, size_t size, Transfer* self)
        {
            bool isTaken = false; // exceptions must not pass through libcurl
            Guard("a download", [&] { isTaken = self->exchange->receive({data, size}); });
            // When receive() returns false, the request is already complete, so the error that
            // libcurl reports for this abort changes nothing.
            return isTaken ? size : CURL_WRITEFUNC_ERROR;
        }
    };

public:
    CurlTransport()
    {
        curl_global_init(CURL_GLOBAL_DEFAULT);
        multi_ = curl_multi_init();
        // Started last, because run() uses `multi_` at once.
        thread_ = std::thread([this] { run(); });
    }

    ~CurlTransport() override
    {
        // The flag comes before the wakeup, so that the thread sees it when its poll returns. The
        // transfers belong to the thread until the join, and they must be gone before the multi
        // handle they are attached to.
        stopping_ = true;
        curl_multi_wakeup(multi_);
        thread_.join();
        transfers_.clear();
        curl_multi_cleanup(multi_);
    }

    void send(std::unique_ptr<HttpExchange> exchange) override
    {
        {
            std::lock_guard lock(mutex_);
            fresh_.push_back(std::move(exchange));
        }
        // Without this, an idle thread could sleep for up to a minute before it sees the request.
        curl_multi_wakeup(multi_);
    }

private:
    // Each round takes over new requests, lets libcurl work, completes finished transfers, drops
    // ended ones and sleeps until there is network activity, a wakeup or the timeout.
    void run()
    {
        while (!stopping_) {
            {
                std::lock_guard lock(mutex_);
                for (auto& exchange : fresh_)
                    transfers_.push_back(std::make_unique<Transfer>(std::move(exchange), multi_));
                fresh_.clear();
            }
            int active = 0, left = 0;
            curl_multi_perform(multi_, &active);
            while (const CURLMsg* message = curl_multi_info_read(multi_, &left)) {
                if (message->msg != CURLMSG_DONE) continue;
                Transfer* transfer = nullptr;
                curl_easy_getinfo(message->easy_handle, CURLINFO_PRIVATE, &transfer);
                const CURLcode result = message->data.result;
                // The error buffer has the details, but libcurl does not fill it for every error;
                // the general text is the fallback.
                std::string error = result == CURLE_OK ? "" : transfer->error;
                if (result != CURLE_OK && error.empty()) error = curl_easy_strerror(result);
                // The TLS flags must be set before complete(), since failTls() ignores a complete
                // request.
                const bool hasOtherKey = result == CURLE_SSL_PINNEDPUBKEYNOTMATCH;
                if ((hasOtherKey || result == CURLE_SSL_CONNECT_ERROR) && !transfer->exchange->request().tlsPin.empty())
                    transfer->exchange->failTls(hasOtherKey);
                transfer->exchange->complete(std::move(error));
                // This also destroys the exchange, whose destructor calls complete() once more,
                // without effect.
                std::erase_if(transfers_, [&](const auto& each) { return each.get() == transfer; });
            }
            // cancelled() is true for every complete request, so this also stops transfers that
            // have passed their deadline.
            std::erase_if(transfers_, [](const auto& transfer) { return transfer->exchange->cancelled(); });
            const int longest =
                transfers_.empty() ? 60'000 : 200; // milliseconds; short enough to notice cancelled ones
            curl_multi_poll(multi_, nullptr, 0, longest, nullptr);
        }
    }

    CURLM* multi_ = nullptr;
    std::vector<std::unique_ptr<Transfer>> transfers_; // used by the thread only
    std::mutex mutex_;
    // Handed over by send() under the mutex. The thread itself makes the transfers, because
    // libcurl's handles must not be used by two threads at once.
    std::vector<std::unique_ptr<HttpExchange>> fresh_;
    std::atomic<bool> stopping_ = false;
    std::thread thread_;
};

/// Returns the network transport, which is created on first use.
HttpTransport& network()
{
    static CurlTransport transport;
    return transport;
}

using State = HttpCall::State;

void cancel(State& state)
{
    // Clearing `running` first makes a delivery that is already posted do nothing. If the reply
    // was complete but not delivered, end() has no effect, yet the listener is still not called.
    if (!std::exchange(state.running, false)) return;
    state.listener = nullptr;
    state.end("cancelled");
}

/// Calls the listener of a complete request. Main thread only.
void deliver(State& state)
{
    if (!std::exchange(state.running, false)) return; // cancelled
    // Taken out of the state, so that whatever the listener holds is released after the call even
    // if an HttpCall keeps the state.
    const auto listener = std::exchange(state.listener, nullptr);
    Guard("a web reply", [&] { listener(state.reply); });
}

/// Ends the request if its deadline has passed. Returns whether the request was ended.
bool endWhenOverdue(State& state)
{
    // end() must come second, because it has an effect. It returns false for a request that is
    // already complete, so a reply that came in time is kept.
    return Time::real() >= state.deadline && state.end("there was no complete answer in time");
}

struct Service
{
    std::string pinnedKey;
    std::shared_ptr<HttpTransport> transport;
    // Keeps requests alive until they have been delivered or cancelled, even if no HttpCall refers
    // to them.
    std::vector<std::shared_ptr<State>> running;

    Service()
    {
        Frame::join(Frame::Phase::Input, [this] { lookAfterRunning(); });
    }

    std::shared_ptr<State> send(HttpRequest request, bool gameWaits, Http::Listener listener = {})
    {
        auto state = std::make_shared<State>();
        const bool isInMemory = request.file.empty();
        if (request.timeLimit <= 0 && isInMemory) request.timeLimit = 300;
        // The shift by 20 turns MiB into bytes: 16 << 20 is 16,777,216.
        if (request.sizeLimit <= 0) request.sizeLimit = (isInMemory ? 16 : 512) << 20;
        if (request.timeLimit > 0) state->deadline = Time::real() + request.timeLimit;
        constexpr std::string_view plainScheme = "http:";
        const bool isPinned = !pinnedKey.empty() && !request.isPlain;
        if (isPinned && strncasecmp(request.url.c_str(), plainScheme.data(), plainScheme.size()) == 0) {
            request.url.replace(0, plainScheme.size(), "https:");
            request.tlsPin = pinnedKey;
        }
        // The state must be filled in before the transport gets the exchange, which another thread
        // may then use at once.
        state->request = std::move(request);
        state->gameWaits = gameWaits;
        state->listener = std::move(listener);
        running.push_back(state);
        (transport ? *transport : network()).send(std::make_unique<HttpExchange>(state));
        return state;
    }

    void lookAfterRunning()
    {
        for (const auto& state : std::vector(running)) { // a copy, because listeners may send requests
            const Ref<Object>& owner = state->listener.owner();
            // A serial other than 0 with a null reference means that the listener had an owner,
            // which is gone. Listeners without an owner have serial 0 and stay.
            if (owner.serial() != 0 && !owner) cancel(*state);
            // Nothing is posted for a missed deadline, unlike in HttpExchange::complete(), so the
            // listener is called from here.
            if (endWhenOverdue(*state)) deliver(*state);
        }
        std::erase_if(running, [](const auto& state) { return !state->running; });
    }
};

Service& service()
{
    static Service service;
    return service;
}
} // namespace

// ---- Client side

HttpRequest HttpRequest::form(std::string url, const HttpFields& fields)
{
    std::string boundary = "----form-field";
    // A boundary inside a value would end its part early, so it grows until it is in none: the
    // value "----form-field" leads to "----form-field-". One pass is enough, because a value
    // without the shorter boundary cannot contain a longer one.
    for (const auto& [name, value] : fields)
        while (value.find(boundary) != value.npos) boundary += '-';

    std::string body;
    for (const auto& [name, value] : fields)
        body += "--" + boundary + "\r\nContent-Disposition: form-data; name=\"" + name + "\"\r\n\r\n" + value + "\r\n";
    body += "--" + boundary + "--\r\n";
    return {.url = std::move(url),
            .post = true,
            .headers = {{"Content-Type", "multipart/form-data; boundary=" + boundary}},
            .body = std::move(body)};
}

std::string HttpReply::header(std::string_view name) const
{
    // The sizes are compared first; otherwise "Content" would match the start of "Content-Length".
    for (const auto& [each, value] : headers)
        if (each.size() == name.size() && strncasecmp(each.data(), name.data(), name.size()) == 0) return value;
    return {};
}

HttpCall::~HttpCall()
{
    // There is no state in a default or moved-from handle. Requests with a listener go on without
    // their handle.
    if (state_ && state_->needsCall) cancel();
}

bool HttpCall::running() const { return state_ && state_->running; }

float HttpCall::progress() const
{
    if (!running()) return 1;
    const auto length = static_cast<float>(state_->length);
    // The length is what the server announced, so the quotient is capped: 1500 of 6000 bytes give
    // 0.25, and 7000 give 1.
    return length > 0 ? std::min(static_cast<float>(state_->received) / length, 1.0f) : 0;
}

int64_t HttpCall::received() const { return state_ ? state_->received.load() : 0; }

void HttpCall::cancel()
{
    // The `::` selects the function above; without it, the name would mean this member.
    if (state_) ::cancel(*state_);
}

const HttpReply& HttpCall::reply() const
{
    static const HttpReply none{.error = "there is no reply yet"};
    // While the request is running, a transport may be writing to the reply on another thread, so
    // callers get a constant placeholder.
    return state_ && !state_->running ? state_->reply : none;
}

HttpCall Http::send(HttpRequest request)
{
    auto state = service().send(std::move(request), false);
    state->needsCall = true;
    return HttpCall(std::move(state));
}

HttpCall Http::send(HttpRequest request, Listener listener)
{
    return HttpCall(service().send(std::move(request), false, std::move(listener)));
}

HttpReply Http::sendAndWait(HttpRequest request)
{
    // No frame runs during the wait, so neither deliver() nor lookAfterRunning() can help; the
    // loop checks completion and deadline itself.
    const auto state = service().send(std::move(request), true);
    while (!state->isComplete() && !endWhenOverdue(*state)) std::this_thread::sleep_for(std::chrono::milliseconds(1));
    // complete() may have posted a delivery. It finds `running` false and does nothing, so the
    // reply can be moved out.
    state->running = false;
    return std::move(state->reply);
}

void Http::pin(std::string key) { service().pinnedKey = std::move(key); }
const std::string& Http::pinnedKey() { return service().pinnedKey; }

void Http::setTransport(std::shared_ptr<HttpTransport> transport) { service().transport = std::move(transport); }

// ---- Transport side

HttpExchange::HttpExchange(std::shared_ptr<HttpCall::State> state) : state_(std::move(state)) {}
HttpExchange::~HttpExchange() { complete("the connection was lost"); }

const HttpRequest& HttpExchange::request() const { return state_->request; }
bool HttpExchange::gameWaits() const { return state_->gameWaits; }
bool HttpExchange::cancelled() const { return state_->isComplete(); }

void HttpExchange::answer(int status, HttpFields headers, std::string_view body)
{
    begin(status, std::move(headers));
    // If receive() fails, it has already completed the request with its own error.
    if (receive(body)) complete();
}

void HttpExchange::begin(int status, HttpFields headers)
{
    std::lock_guard lock(state_->mutex);
    if (state_->complete) return;
    state_->reply = {.status = status, .headers = std::move(headers)};
    // Starts again from zero, so that bytes of an earlier reply count neither for the progress nor
    // for the size limit.
    state_->received = 0;
    // A missing header gives 0, which progress() treats as an unknown length.
    state_->length = std::atoll(state_->reply.header("Content-Length").c_str());
}

bool HttpExchange::receive(std::string_view bytes)
{
    std::string error;
    {
        std::lock_guard lock(state_->mutex);
        if (state_->complete) return false;
        // Counted before the check, so the piece that exceeds the limit is not stored. With a
        // limit of 10 and 8 bytes received, 2 more are accepted, but 4 more fail.
        state_->received += static_cast<int64_t>(bytes.size());
        const HttpRequest& request = state_->request;
        try {
            if (state_->received > request.sizeLimit) {
                state_->reply.isTooLong = true;
                throw std::runtime_error("the answer is too long");
            }
            if (request.file.empty()) {
                state_->reply.body += bytes;
            } else if (!state_->reply.isHttpError()) { // the body of an error page is not the requested file
                state_->openFile();
                state_->file->write(bytes);
            }
            return true;
        } catch (const std::exception& failure) {
            error = failure.what();
            state_->reply.isFileError = !state_->reply.isTooLong;
        }
    }
    // Outside the block above, because end() locks the same mutex, which is not recursive.
    complete(std::move(error));
    return false;
}

void HttpExchange::failTls(bool hasOtherKey)
{
    std::lock_guard lock(state_->mutex);
    if (!state_->complete) (hasOtherKey ? state_->reply.hasOtherKey : state_->reply.hasFailedHandshake) = true;
}

void HttpExchange::complete(std::string error)
{
    // Only the call that really ended the request posts a delivery, so the listener is called at
    // most once. The lambda has its own pointer to the state, as the exchange may be gone by then.
    if (state_->end(std::move(error))) Frame::post([state = state_] { deliver(*state); });
}
