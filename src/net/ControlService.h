#pragma once

#include "core/MonoSingleton.h"
#include "device/SocialManager.h"
#include "net/SessionService.h"

/// Client for the web API of the control server: versions, accounts, game servers, and the account's characters on them.
///
///     ControlService::instance()->RequestServerList([](ReturnCode result, const Json& reply) { … });
class ControlService : public MonoSingleton<ControlService>
{
public:
    using Listener = SessionService::Listener;

    /// Sets the server's address, to which "users/" is added.
    void Setup(const std::string& url);
    const std::string& GetUrl() const { return m_Service.GetUrl(); }

    void RequestCheckVersion(Listener callback);
    void RequestServiceStep(Listener callback);
    /// Signs in. The reply has "accountid" and "otp", the one-time password for the game server: never log or store it. The
    /// return code ERROR_VERSION_NOTEXIST_PLAYER means that the sign-in is no longer valid; see SocialManager::Renew.
    void RequestLogin(Listener callback);
    /// Returns the name of the text that explains a refused sign-in to the player. `code`: the reply's return code.
    static const char* RefusalText(int64_t code);
    void RequestServerTime(Listener callback);
    void RequestServerList(Listener callback);
    void RequestServerSelect(int32_t id, Listener callback);
    void RequestPlayerList(Listener callback);
    /// Requests the characters on the selected game server.
    void RequestPlayerListOnServer(Listener callback);
    /// Links the sign-in method `authType` to the account `id`, in addition to the current method.
    void RequestAuth(int32_t id, AuthType authType, Listener callback);
    void RequestUserinfo(const std::string& token, const std::string& deviceid, Listener callback);

    /// Returns the player's present sign-in, which proves to the host that the player has an account. Secret: only for sealed
    /// requests.
    static Json PresentSignIn();

private:
    /// Sends a request with end-to-end encryption. Falls back to plain text only for a host without a verified key.
    void RequestSealed(const std::string& action, const Json& body, Listener callback);
    void Seal(const std::string& action, const Json& body, const std::string& host, Listener callback);

    SessionService m_Service;
};
