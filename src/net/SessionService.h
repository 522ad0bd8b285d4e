#pragma once

#include "engine/Callback.h"
#include "engine/Json.h"

#include <string>

struct HttpReply;

/// Result of a web request. OK means that the reply is a JSON object. The server may still have refused the request:
/// "returncode" in the reply is then an error code. After success, "returncode" is usually 1, but for some actions the result,
/// such as a count.
ENUM(ReturnCode, int32_t, Failed = -1, // no reply, or an HTTP error
     Error = 0,                        // the reply is not a JSON object
     OK = 1)

/// Web API client with a session cookie. Sends JSON objects by POST to the base address plus the name of an action. Use it only
/// on the main thread.
class SessionService : public Object
{
public:
    static constexpr const char* STORE_SESSION_KEY = "SessionCookie"; // in the settings
    static constexpr const char* SESSION_COOKIE = "Cookie";
    static constexpr const char* CONTENT_TYPE = "Content-Type";
    static constexpr const char* CONTENT_TYPE_DATA = "application/json; charset=UTF-8";

    /// Callback for the reply, which is null unless the code is OK. The callback does not run if the player is told instead
    /// that the session has expired, or that TLS is blocked.
    using Listener = Callback<void(ReturnCode, const Json&)>;

    /// Sets the base address, and loads the session cookie. `debug`: logs requests and replies. `timeLimit`: see HttpRequest.
    void Setup(const std::string& url, bool debug, double timeLimit = 0);
    /// Sends a request, without a body if `body` is null.
    void Request(const std::string& action, const Json& body, Listener callback);

    /// Whether `reply` is treated as a reply of the server, even if it is an error. False for network errors, and for HTTP
    /// errors from 502 on, which usually come from a proxy.
    static bool HasAnswered(const HttpReply& reply);
    /// Returns HasAnswered(reply) for the reply that is being passed to a listener.
    bool HasAnswered() const { return m_HasAnswered; }

    const std::string& GetUrl() const { return m_Url; } // ends with "/"
    void SetDebug(bool debug) { m_Debug = debug; }
    const std::string& GetSessionCookie() const { return mCookie; }
    bool SessionCookieIsSet() const { return !mCookie.empty(); }
    void SetSessionCookie(const std::string& cookie);
    void ClearSessionCookie();
    /// Removes the session cookie from the settings. Does not change the copies in existing SessionService objects.
    static void Forget();
    /// Stores the session cookie from a header such as "connect.sid=s%3A1; Path=/; HttpOnly".
    void KeepCookie(std::string_view header);

private:
    void Answer(const std::string& action, const std::string& url, const HttpReply& reply, const Listener& callback);

    bool m_Debug = false, m_HasAnswered = false;
    int m_FailedHandshakes = 0; // since the last other reply
    double m_TimeLimit = 0;
    std::string m_Url, mCookie;
};
