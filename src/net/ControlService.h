#pragma once

#include "core/MonoSingleton.h"
#include "device/SocialManager.h"
#include "net/SessionService.h"

/// The web API of the control server: versions, accounts, the servers and the account's characters on them.
///
///     ControlService::instance()->RequestServerList([](ReturnCode result, const Json& reply) { … });
class ControlService : public MonoSingleton<ControlService>
{
public:
    using Listener = SessionService::Listener;

    /// The address of the server; "users/" is added.
    void Setup(const std::string& url);
    const std::string& GetUrl() const { return m_Service.GetUrl(); }

    void RequestCheckVersion(Listener callback);
    void RequestServiceStep(Listener callback);
    /// With the main sign-in. When the host does not know it any more, the reply is ERROR_VERSION_NOTEXIST_PLAYER:
    /// SocialManager::Renew. Otherwise it has "accountid" and "otp", the one-time password for the game server, which is
    /// never to be logged or stored.
    void RequestLogin(Listener callback);
    void RequestServerTime(Listener callback);
    void RequestServerList(Listener callback);
    void RequestServerSelect(int32_t id, Listener callback);
    void RequestPlayerList(Listener callback);
    /// Those on the chosen game server.
    void RequestPlayerListOnServer(Listener callback);
    /// Links another sign-in of the player to the account `id`.
    void RequestAuth(int32_t id, AuthType authType, Listener callback);
    void RequestUserinfo(const std::string& token, const std::string& deviceid, Listener callback);

private:
    /// Nobody on the way reads it, or the answer. Hosts without a key cannot open it: they get it as it is, unless one has
    /// opened it at this address before.
    void RequestSealed(const std::string& action, const Json& body, Listener callback);
    void Seal(const std::string& action, const Json& body, const std::string& host, Listener callback);

    SessionService m_Service;
};
