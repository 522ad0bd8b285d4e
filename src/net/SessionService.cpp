/*
 * Posts JSON requests to a web API and turns each reply into a ReturnCode and a JSON object for
 * the listener. Setup() must come first, since it sets the address and loads the stored session
 * cookie, which Request() attaches. Answer() then checks the reply in stages: the host's key and
 * handshake, the HTTP status, new cookies, and finally the body. If SocketMng takes over a
 * sign-out or a blocked connection, the listener is not called.
 */
#include "net/SessionService.h"

#include "engine/Http.h"
#include "engine/Log.h"
#include "engine/Settings.h"
#include "engine/ui/TouchArea.h"
#include "engine/UserActivation.h"
#include "net/protocol/ErrorCode.h"
#include "net/SocketMng.h"

#include <algorithm>
#include <strings.h>

namespace
{
/// Limits the length of all arrays, because windows may create a list item for each element in one frame.
Json shortened(const Json& part)
{
    constexpr size_t mostEntries = 1500; // the longest honest list, the history of a guild, has 1150
    if (part.isObject()) {
        Json::Members members;
        // Recursion also reaches arrays nested in objects or in other arrays.
        for (const auto& [name, value] : part.members()) members.emplace_back(name, shortened(value));
        return Json::object(std::move(members));
    }
    if (!part.isArray()) return part;
    const std::span all(part.items());
    Json::Items items;
    // first() must not be asked for more elements than there are, hence the minimum: of 1600
    // entries 1500 remain, of 20 all 20.
    for (const Json& item : all.first(std::min(all.size(), mostEntries))) items.push_back(shortened(item));
    return items;
}
} // namespace

void SessionService::Setup(const std::string& url, bool debug, double timeLimit)
{
    m_Url = url.ends_with('/') ? url : url + "/";
    m_Debug = debug;
    m_TimeLimit = timeLimit;
    mCookie = Settings::text(STORE_SESSION_KEY);
}

void SessionService::SetSessionCookie(const std::string& cookie)
{
    mCookie = cookie;
    Settings::setText(STORE_SESSION_KEY, cookie);
}

void SessionService::ClearSessionCookie()
{
    mCookie.clear();
    Settings::remove(STORE_SESSION_KEY);
}

// Removes only the stored copy. This client goes on sending mCookie until it is replaced or
// cleared, or until Setup() reads the settings again.
void SessionService::Forget() { Settings::remove(STORE_SESSION_KEY); }

void SessionService::Request(const std::string& action, const Json& body, Listener callback)
{
    HttpRequest request{
        .url = m_Url + action, .post = true, .headers = {{CONTENT_TYPE, CONTENT_TYPE_DATA}}, .timeLimit = m_TimeLimit};
    // A null body is sent as a POST without content.
    if (!body.isNull()) {
        request.body = body.text();
        const bool isReceipt = !body["receipt"].isNull(); // a receipt is redeemable by anyone
        if (m_Debug) Log::information(action + " Request : '" + (isReceipt ? "a receipt" : request.body) + "'");
    }
    if (!mCookie.empty()) request.headers.emplace_back(SESSION_COOKIE, mCookie);

    // The callback runs even if this client is destroyed. `press` blocks the clicked control until then.
    auto answer = [self = Ref(this), action, url = request.url, callback,
                   press = TouchArea::awaitReply()](const HttpReply& reply) {
        const UserActivation activation(press != nullptr);
        if (self) return self->Answer(action, url, reply, callback);
        // Without the client there is no one to interpret the reply, so even a successful one is
        // reported as failed.
        callback(ReturnCode::Failed, Json());
    };
    Http::send(std::move(request), std::move(answer));
}

bool SessionService::HasAnswered(const HttpReply& reply)
{
    constexpr int badGateway = 502; // 502 and above are errors of proxies
    // An error such as 404 or 500 still counts as an answer, because the server itself has
    // replied.
    return !reply.isNetworkError() && reply.status < badGateway;
}

void SessionService::Answer(const std::string& action, const std::string& url, const HttpReply& reply,
                            const Listener& callback)
{
    m_HasAnswered = HasAnswered(reply);
    if (reply.hasOtherKey && SocketMng::Inst()->OnSignedOut()) return;
    // Counts failures in a row, as any other reply that gets here resets the number: failed, fine,
    // failed gives 1, 0, 1. Since the next line tests for exactly 2, OnBlocked() is called once
    // per series, not again at 3.
    m_FailedHandshakes = reply.hasFailedHandshake ? m_FailedHandshakes + 1 : 0;
    if (m_FailedHandshakes == 2 && SocketMng::Inst()->OnBlocked()) return; // a single one may be a short disturbance
    if (!reply.ok()) {
        if (m_Debug) Log::error("msg=" + reply.error + ", url=" + url);
        return callback(ReturnCode::Failed, Json());
    }
    // Reached only for successful replies, so a refused request leaves the session cookie as it
    // is. HTTP header names are case-insensitive.
    for (const auto& [name, value] : reply.headers)
        if (strcasecmp(name.c_str(), "Set-Cookie") == 0) KeepCookie(value);

    if (m_Debug) Log::information(action + " Response : '" + reply.body + "'");
    Json object;
    // A blank body leaves `object` null, which is reported as ReturnCode::Error below, without a
    // parse error in the log.
    if (reply.body.find_first_not_of(" \t\r\n") != std::string::npos) {
        try {
            object = shortened(Json::parse(reply.body));
            // Thrown to share the handler below: an array or a number is valid JSON, but listeners
            // expect an object.
            if (!object.isObject()) throw JsonError("the reply is no object");
        } catch (const JsonError& error) {
            if (m_Debug) Log::error(action + ": " + error.what());
            object = Json();
        }
    }
    // The server can reject the session within a successful HTTP reply. Other return codes reach
    // the listener with ReturnCode::OK, which only means that the body was an object.
    if (object["returncode"].toInt() == ErrorCode::ERROR_INVALID_OTP && SocketMng::Inst()->OnSignedOut()) return;
    callback(object.isNull() ? ReturnCode::Error : ReturnCode::OK, object);
}

// Searches the parts between semicolons for the session cookie and keeps the first match with its
// name but without attributes: "connect.sid=abc; Path=/" is stored as "connect.sid=abc". Headers
// for other cookies change nothing.
void SessionService::KeepCookie(std::string_view header)
{
    constexpr std::string_view name = "connect.sid";
    while (!header.empty()) {
        const std::string_view part = header.substr(0, header.find(';'));
        if (part.size() > name.size() && strncasecmp(part.data(), name.data(), name.size()) == 0)
            return SetSessionCookie(std::string(part));
        // The 1 skips the semicolon. The last part has none, so the minimum keeps the removal
        // within the text: for "lang=de", 7 characters are removed instead of 8, and the loop
        // ends.
        header.remove_prefix(std::min(header.size(), part.size() + 1));
    }
}
