// Requests before the choice of a character: versions, accounts, servers.

#include "net/ServerList.h"
#include "server/accounts/AccessControl.h"
#include "server/accounts/Accounts.h"
#include "server/accounts/NamedSignIns.h"
#include "server/net/Answer.h"
#include "server/SharedState.h"

using namespace server;

WEB_ANSWER(checkversion, RequestAccess::Anyone) {}
WEB_ANSWER(servicestep, RequestAccess::Anyone) { reply.set("servicestep", 1); }

WEB_ANSWER(getservertime, RequestAccess::Anyone)
{
    reply.set("date", service.now().text("yyyyMMdd"));
    reply.set("time", service.now().text("HHmmss"));
}

static AuthType authType(const Json& request) { return static_cast<AuthType>(request["authtype"].toInt()); }

/// Signs in, and creates an account for a new sign-in. The request's "account" is secret, and serves as the password.
WEB_ANSWER(login, RequestAccess::Anyone)
{
    const std::string name = request["account"].toText();
    if (name.empty()) throw Refusal{ErrorCode::ERROR_VERSION_REGIST};
    service.sharedState->endPause(service);
    const bool isNew = service.accounts->find(authType(request), name) == 0;
    // An ended sign-in would create an empty account. Earlier clients cannot ask for the pass phrase: they may continue with an
    // account that already exists.
    if (service.named->hasEnded(name) && (isNew || request.has("name")))
        throw Refusal{ErrorCode::ERROR_VERSION_NOTEXIST_PLAYER};
    if (isNew) service.accessControl->demandAdmission(call.from);
    if (isNew && !service.named->find(name)) service.accessControl->newSignIn(name, call.from);
    const int32_t account = service.accounts->of(authType(request), name);
    service.accessControl->came(account, isNew, call.from);
    service.accounts->setSealed(account, call.isSealed);
    reply.set("accountid", account);
    reply.set("otp", service.accounts->newLoginToken(account));
    // From now on, the client accepts only this key. Without encryption, an attacker could have replaced it.
    if (call.isSealed && !service.options.tlsPin.empty()) reply.set("tlspin", service.options.tlsPin);
    headers.emplace_back("Set-Cookie", service.accounts->sessionOf(account) + "; Path=/; HttpOnly");
}

WEB_ANSWER(auth, RequestAccess::SignedIn)
{
    const auto account = static_cast<int32_t>(request["accountid"].toInt());
    if (!service.accounts->has(account)) throw Refusal{ErrorCode::ERROR_VERSION_NOTEXIST_PLAYER};
    // A stolen session cookie must not be enough to add a sign-in: require one that the account has.
    const Json& by = request["by"];
    demand(!service.accounts->isSealed(account) ||
           service.accounts->find(authType(by), by["account"].toText()) == account);
    const std::string name = request["account"].toText();
    demand(!name.empty()); // else requests without a sign-in would count as those of this account
    if (service.accounts->find(authType(request), name) == account && !service.hasFailedToSave()) return;
    if (service.accounts->find(authType(request), name) != account) service.accessControl->newSignIn(name, call.from);
    if (!service.accounts->link(account, authType(request), name)) throw Refusal{ErrorCode::ERROR_REGIST_ACCOUT};
    service.save(); // the player relies on it now
}

WEB_ANSWER(getserverlist, RequestAccess::Anyone)
{
    const SERVER2 server{.serverid = GameService::serverId,
                         .name = service.options.name,
                         .gameaddr = call.host,
                         .gameport = service.options.gamePort,
                         .webaddr = call.host,
                         .webport = service.options.port,
                         .traffic = service.fullness(),
                         .active = 1,
                         .places = GameService::placesForCharacters};
    reply.set("servers", Json::array({toJson(server)}));
}

/// Accepts the choice of any server, without effect: there is only one, but clients from before an update may still show the
/// five servers of earlier versions.
WEB_ANSWER(selectserver, RequestAccess::SignedIn) {}

/// Returns empty tables, so that clients keep the shop and event texts of the game tables.
WEB_ANSWER(tableload, RequestAccess::Anyone)
{
    reply.set("tb_shop_string", Json::array());
    reply.set("tb_event_string", Json::array());
}
