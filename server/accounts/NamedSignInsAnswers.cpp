// Sign-ins by name and pass phrase: see PassPhrase. Clients request the host's key first.

#include "server/accounts/NamedSignIns.h"

#include "engine/Guard.h"
#include "engine/Time.h"
#include "server/accounts/AccessControl.h"
#include "server/accounts/Accounts.h"
#include "server/net/Answer.h"

#include <algorithm>

using namespace server;

namespace
{
/// Returns the accounts that earlier sign-ins of this device lead to, if they have characters and belong to no name yet.
/// Sign-ins of the types Google and FaceBook come from earlier desktop versions. `before`: the device's previous sign-in by
/// name, or empty.
std::vector<int32_t> earlierAccounts(GameService& service, const std::string& device, const std::string& before)
{
    std::vector<int32_t> found;
    for (const auto& [type, name] : {std::pair(AuthType::Device, device + '-' + device.substr(0, 16)),
                                     {AuthType::Google, "google-" + device},
                                     {AuthType::FaceBook, "facebook-" + device},
                                     {NamedSignIns::type, before}})
    {
        if (name.empty()) continue;
        const int32_t account = service.accounts->find(type, name);
        const auto leadsThere = [&](const NamedSignIns::Named& named) {
            return service.accounts->find(NamedSignIns::type, named.account) == account;
        };
        if (account != 0 && std::ranges::find(found, account) == found.end() &&
            std::ranges::none_of(service.named->all, leadsThere) &&
            std::ranges::any_of(service.characters(account), &Character::isPerson))
            found.push_back(account);
    }
    return found;
}
} // namespace

/// Returns the host's public key and time, which clients need for sealed (encrypted) requests. If the request is sealed itself,
/// the encrypted reply proves that the service owns the key, and contains the pin of its TLS key, if there is one.
WEB_ANSWER(hostkey, RequestAccess::Anyone)
{
    reply.set("key", service.named->openKey);
    reply.set("now", std::llround(Time::utcNow().toUnix()));
    if (call.isSealed && !service.options.tlsPin.empty()) reply.set("tlspin", service.options.tlsPin);
}

WEB_ANSWER(namedsignin, RequestAccess::Anyone)
{
    demand(call.isSealed);
    NamedSignIns& all = *service.named;
    const bool isNew = request["isNew"].toBool();
    const auto takes = static_cast<int32_t>(request["takes"].toInt());
    const std::string name = request["name"].toText(), before = request["before"].toText(),
                      device = request["device"].toText();
    const bool isNewName = isNew && std::ranges::find(all.all, name, &NamedSignIns::Named::name) == all.all.end();
    if (isNewName) {
        const Json& by = request["by"]; // the present sign-in of a player who adds a name to it
        std::vector<int32_t> own = earlierAccounts(service, device, before);
        own.push_back(service.accounts->find(static_cast<AuthType>(by["authtype"].toInt()), by["account"].toText()));
        if (std::ranges::all_of(own, [&](int32_t each) { return each == 0 || service.accessControl->isBanned(each); }))
            service.accessControl->demandAdmission(call.from);
    }
    const NamedSignIns::Named& named = all.signIn(service, name, request["proof"].toText(), isNew, call.from);
    // The service has lost the client's sign-in, for example because the host has restored a backup.
    const bool wasForgotten = all.hasEnded(before);
    const bool isSame = !request["hasOtherName"].toBool(); // else ask first: it may be another person
    if (wasForgotten && isSame) all.take(service, named, before);
    reply.set("account", named.account);

    // If this device was used without a name before, the player can keep its characters.
    const bool isFree = service.characters(service.accounts->find(NamedSignIns::type, named.account)).empty();
    if (isFree && !device.empty()) {
        Json earlier = Json::array();
        for (const int32_t each : earlierAccounts(service, device, before)) {
            Json names = Json::array();
            for (const Character* character : service.characters(each)) names.add(character->name.view());
            earlier.add(Json::object({{"account", each}, {"characters", names}}));
            if (each != takes) continue;
            service.accounts->link(each, NamedSignIns::type, named.account);
            all.isSaved = false;
            if (wasForgotten) all.take(service, named, before);
        }
        reply.set("earlier", earlier);
    }
    // The player relies on the sign-in from now on, and has to know if it cannot be saved.
    if (all.isSaved || !(isNew || takes != 0 || wasForgotten)) return;
    all.isSaved = Guard("saving a name", [&] { service.save(); });
    if (!all.isSaved) throw Refusal{ErrorCode::ERROR_INSERT_FAIL};
}
