#include "net/ControlService.h"

#include "assets/CurrentBundleVersion.h"
#include "device/Purchase.h"
#include "player/GameData.h"

// The bodies of the requests, as the server reads them.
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

Login signIn(const Ref<Social>& social) { return social ? Login{social->socialType(), social->AccountID} : Login(); }
} // namespace

void ControlService::Setup(const std::string& url)
{
    constexpr double timeLimit = 10; // the player waits for each of its answers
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
    m_Service.Request("login", toJson(signIn(SocialManager::instance()->MainSocial())), std::move(callback));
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
    const ServerSelect body{game->mainAccount, game->gameServer ? game->gameServer->serverid : 0};
    m_Service.Request("getplayerlistonserver", toJson(body), std::move(callback));
}

void ControlService::RequestAuth(int32_t id, AuthType authType, Listener callback)
{
    const Auth body{signIn(SocialManager::instance()->GetSocial(authType)), id};
    m_Service.Request("auth", toJson(body), std::move(callback));
}

void ControlService::RequestUserinfo(const std::string& token, const std::string& deviceid, Listener callback)
{
    m_Service.Request("getUserInfo", toJson(QozAuth{token, deviceid}), std::move(callback));
}
