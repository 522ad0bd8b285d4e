#pragma once

#include "engine/Callback.h"
#include "engine/Json.h"

#include <string>

struct HttpReply;

/// What became of a web request. The server's own verdict is "returncode" in its reply: 1 for success.
ENUM(ReturnCode, int32_t, Failed = -1, // no answer, or an HTTP error
     Error = 0,                        // the answer is no JSON object
     OK = 1)

/// A client of a web API: each request is the POST of a JSON object to the base address and the name of an action.
/// Main thread only.
class SessionService : public Object
{
public:
    static constexpr const char* STORE_SESSION_KEY = "SessionCookie"; // in the settings
    static constexpr const char* SESSION_COOKIE = "Cookie";
    /// The publicKeyPin that the game service has shown at the sign-in. All of its clients then use TLS, and no other key.
    /// Empty: it is an earlier version, which is plain.
    inline static std::string tlsPin;
    static constexpr const char* CONTENT_TYPE = "Content-Type";
    static constexpr const char* CONTENT_TYPE_DATA = "application/json; charset=UTF-8";

    /// Gets the reply, which is null unless the code is OK.
    using Listener = Callback<void(ReturnCode, const Json&)>;

    /// With `debug`, requests and replies are logged. The session goes on where the settings say. The time limit is that
    /// of an HttpRequest.
    void Setup(const std::string& url, bool debug, double timeLimit = 0);
    /// A null body is none.
    void Request(const std::string& action, const Json& body, Listener callback);

    /// Whether the server itself has said something, be it that it knows no such action: not a proxy that misses it.
    static bool HasAnswered(const HttpReply& reply);
    /// The same, for a listener that hears of a reply now.
    bool HasAnswered() const { return m_HasAnswered; }

    const std::string& GetUrl() const { return m_Url; } // ends in "/"
    void SetDebug(bool debug) { m_Debug = debug; }
    const std::string& GetSessionCookie() const { return mCookie; }
    bool SessionCookieIsSet() const { return !mCookie.empty(); }
    void SetSessionCookie(const std::string& cookie);
    void ClearSessionCookie();
    /// Ends the session of all clients: what belongs to the last sign-in must neither be sent in plain nor keep the next one
    /// from a service that has changed.
    static void Forget();
    /// From a header such as "connect.sid=s%3A1; Path=/; HttpOnly".
    void KeepCookie(std::string_view header);

private:
    void Answer(const std::string& action, const std::string& url, const HttpReply& reply, const Listener& callback);

    bool m_Debug = false, m_HasAnswered = false;
    double m_TimeLimit = 0;
    std::string m_Url, mCookie;
};
