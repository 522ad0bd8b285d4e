/*
 * Builds the JSON bodies of requests to the control server and sends them through m_Service, which
 * passes the reply to the listener. Most requests go out directly. RequestLogin() and
 * RequestAuth() take a longer path: RequestSealed() first asks the host for its key and time, then
 * Seal() encrypts the body with a new key pair and opens the reply with the same pair before the
 * listener gets it. Setup() has to come first, since it sets the address for all of them.
 */
#include "net/ControlService.h"

#include "assets/CurrentBundleVersion.h"
#include "device/Purchase.h"
#include "engine/Guard.h"
#include "engine/Http.h"
#include "engine/ui/TouchArea.h"
#include "net/HostIdentity.h"
#include "net/PassPhrase.h"
#include "net/protocol/ErrorCode.h"
#include "player/GameData.h"

// Request bodies in the server's format.
namespace
{
struct Version
{
    eMARKETTYPE markettype{};
    std::string clientversion;

    FIELDS(markettype, clientversion)
};

struct Login
{
    AuthType authtype{};
    std::string account;

    FIELDS(authtype, account)
};

struct ServerSelect
{
    int32_t accountid = 0;
    int32_t serverid = 0;

    FIELDS(accountid, serverid)
};

struct AccountRequest
{
    int32_t accountid = 0;

    FIELDS(accountid)
};

struct Auth : Login
{
    int32_t accountid = 0;

    FIELDS(accountid)
};

struct QozAuth
{
    std::string tokenAuthen;
    std::string deviceID;

    FIELDS(tokenAuthen, deviceID)
};

// Without a sign-in, the body has the default values: a zero `authtype` and an empty account.
Login signIn(const Ref<Social>& social) { return social ? Login{social->socialType(), social->AccountID} : Login(); }
} // namespace

void ControlService::Setup(const std::string& url)
{
    constexpr double timeLimit = 10; // seconds; short, because the player waits
    m_Service.Setup(url + (url.ends_with('/') ? "users/" : "/users/"), false, timeLimit);
}

void ControlService::RequestCheckVersion(Listener callback)
{
    const Version body{Purchase::GetMarkeType(), CurrentBundleVersion::version};
    m_Service.Request("checkversion", toJson(body), std::move(callback));
}

void ControlService::RequestServiceStep(Listener callback)
{
    m_Service.Request("servicestep", Json(), std::move(callback));
}

void ControlService::RequestLogin(Listener callback)
{
    const auto social = SocialManager::instance()->MainSocial();
    Json body = toJson(signIn(social));
    // `social` is null if there is no main sign-in, so it is checked again here.
    if (social && social->socialType() == AuthType::Apple)
        body.set("name", social->Name); // replaces a lost device number
    RequestSealed("login", body, std::move(callback));
}

const char* ControlService::RefusalText(int64_t code)
{
    return code == ErrorCode::ERROR_VERSION_REGIST ? "NotAdmitted" : "ErrorConnect";
}

void ControlService::RequestServerTime(Listener callback)
{
    m_Service.Request("getservertime", Json(), std::move(callback));
}

void ControlService::RequestServerList(Listener callback)
{
    m_Service.Request("getserverlist", Json(), std::move(callback));
}

void ControlService::RequestServerSelect(int32_t id, Listener callback)
{
    const ServerSelect body{GameData::Inst()->mainAccount, id};
    m_Service.Request("selectserver", toJson(body), std::move(callback));
}

void ControlService::RequestPlayerList(Listener callback)
{
    m_Service.Request("getplayerlist", toJson(AccountRequest{GameData::Inst()->mainAccount}), std::move(callback));
}

void ControlService::RequestPlayerListOnServer(Listener callback)
{
    const auto game = GameData::Inst();
    // If no game server is selected, the request names server 0.
    const ServerSelect body{game->mainAccount, game->gameServer ? game->gameServer->serverid : 0};
    m_Service.Request("getplayerlistonserver", toJson(body), std::move(callback));
}

void ControlService::RequestAuth(int32_t id, AuthType authType, Listener callback)
{
    // This is the sign-in to be added, whereas `by` holds the one that the player already uses.
    Json body = toJson(Auth{signIn(SocialManager::instance()->GetSocial(authType)), id});
    body.set("by", PresentSignIn()); // the session cookie may have been intercepted
    RequestSealed("auth", body, std::move(callback));
}

Json ControlService::PresentSignIn() { return toJson(signIn(SocialManager::instance()->MainSocial())); }

void ControlService::RequestUserinfo(const std::string& token, const std::string& deviceid, Listener callback)
{
    m_Service.Request("getUserInfo", toJson(QozAuth{token, deviceid}), std::move(callback));
}

// ---- Encrypted requests

void ControlService::RequestSealed(const std::string& action, const Json& body, Listener callback)
{
    // The clicked control ignores clicks until both replies have arrived.
    const auto onKey = [self = Ref(this), action, body, callback = std::move(callback),
                        press = TouchArea::awaitReply()](ReturnCode result, const Json& reply) {
        // A failure ends the request here only if the service has not answered. Otherwise, the
        // checks below decide by what the reply contains.
        if (!self || (result != ReturnCode::OK && !self->m_Service.HasAnswered()))
            return callback(ReturnCode::Failed, Json());
        // A verified key takes precedence, so that the reply cannot put another one in its place.
        // The key from the reply counts only while there is no verified one.
        const std::string verified = HostIdentity::instance()->Key();
        const std::string host = verified.empty() ? reply["key"].toText() : verified;
        const Json now = reply["now"]; // null: an earlier version of the host, without encryption
        // A host with a verified key must not fall back to plain text. Otherwise, a reply that
        // merely lacks "now" would make the client send the sign-in unencrypted.
        if (now.isNull() && !verified.empty()) return callback(ReturnCode::Failed, Json());
        if (now.isNull()) return self->m_Service.Request(action, body, callback);
        // The captured body is const in this lambda, so the time is added to a copy. It is the
        // host's time, so the device's clock does not matter.
        Json dated = body;
        dated.set("now", now);
        self->Seal(action, dated, host, callback);
    };
    m_Service.Request("hostkey", Json(), onKey);
}

void ControlService::Seal(const std::string& action, const Json& body, const std::string& host, Listener callback)
{
    // The key pair is new for each request. The open half goes along as "client", and the secret
    // half stays in `onReply` to decrypt the answer.
    const PassPhrase::Keys own = PassPhrase::newKeys();
    std::string sealed;
    // The key comes from outside and may be unusable. In that case nothing is sent, and the
    // listener gets an error at once.
    if (!Guard("a host's key", [&] { sealed = PassPhrase::seal(body.text(), host, own.secret); }))
        return callback(ReturnCode::Error, Json());
    const auto onReply = [self = Ref(this), host, own, callback](ReturnCode result, const Json& reply) {
        // Only a reply with return code 1 is opened. Any other is passed on as it came, so that
        // the listener can read its code.
        const bool isRefusal = result != ReturnCode::OK || reply["returncode"].toInt() != 1;
        Json answer = reply;
        const auto open = [&] {
            answer = Json::parse(PassPhrase::open(reply["sealed"].toText(), host, own.secret));
            // The service may be gone by now. The cookie is then dropped, but the listener still
            // gets the decrypted answer.
            if (self && answer.has("cookie")) {
                // Earlier versions name their TLS key only here.
                if (answer.has("tlspin")) Http::pin(answer["tlspin"].toText());
                self->m_Service.KeepCookie(answer["cookie"].toText());
            }
        };
        // A reply that claims success but cannot be opened counts as an error, and its content is
        // withheld from the listener.
        if (!isRefusal && !Guard("a sealed reply", open)) return callback(ReturnCode::Error, Json());
        callback(result, answer);
    };
    m_Service.Request(action, Json::object({{"client", own.open}, {"sealed", sealed}}), onReply);
}
