// Names and pass phrases, as PassPhrase explains them. A client asks for the host's key first.

#include "server/NamedSignIns.h"

#include "engine/Sha256.h"
#include "engine/Time.h"
#include "server/Answer.h"
#include "server/Society.h"

#include <algorithm>

namespace server
{
namespace
{
/// The accounts that somebody has played with on this device, and that have no name yet. For earlier versions: on a desktop,
/// they offered two services that knew nothing but the device, as for guests.
std::vector<int32_t> earlierAccounts(GameService& service, const std::string& device, const std::string& reachedAt)
{
    std::vector<int32_t> found;
    // Rebuilds the names under which each service knew the device: "abc" gives "abc-abc",
    // "google-abc" and "facebook-abc".
    for (const auto& [type, name] : {std::pair(AuthType::Device, device + '-' + device.substr(0, 16)),
                                     {AuthType::Google, "google-" + device},
                                     {AuthType::FaceBook, "facebook-" + device}})
    {
        service.recognize(type, name, reachedAt);
        const int32_t account = service.knownAccountOf(type, name);
        // An account that a name already leads to is not offered again.
        const auto leadsThere = [&](const NamedSignIns::Named& named) {
            return service.knownAccountOf(NamedSignIns::type, named.account) == account;
        };
        // Several of the names may lead to one account, which is listed once. An account counts
        // only if a person is among its players; 0 stands for no account.
        if (account != 0 && std::ranges::find(found, account) == found.end() &&
            std::ranges::none_of(service.named->all, leadsThere) &&
            std::ranges::any_of(service.players(account), [](const Player* player) { return isPerson(*player); }))
            found.push_back(account);
    }
    return found;
}
} // namespace

// Each construction makes a new key pair, so a client has to ask for the key that is valid now.
NamedSignIns::NamedSignIns()
{
    const PassPhrase::Keys keys = PassPhrase::newKeys();
    openKey = keys.open;
    secretKey = keys.secret;
}

const NamedSignIns::Named& NamedSignIns::signIn(const std::string& name, const std::string& proof, bool isNew,
                                                const std::string& from)
{
    constexpr double secondsForTry = 60;
    constexpr int32_t mostAtOnce = 10;
    constexpr size_t longestName = 100;
    demand(!name.empty() && name.size() <= longestName && !proof.empty());
    const auto known = std::ranges::find(all, name, &Named::name);
    // Expired counters are dropped first, so that the map does not grow with every sender.
    std::erase_if(triesUntil_, [](const auto& tries) { return tries.second < Time::real(); });
    // An unknown name is counted by sender alone, otherwise each invented name would start a fresh
    // counter. A known name has its own counter for each sender.
    const std::string who = known == all.end() ? from : from + ' ' + name; // strangers can make up any name
    // Counts before the proof is compared, so wrong proofs use up tries as well.
    if (!countUnlessTooFast(triesUntil_[who], secondsForTry, mostAtOnce)) throw Refusal{ErrorCode::ERROR_NEED_TIME};

    const bool isTaken = known != all.end() && !known->proof.empty();
    if (isTaken && known->proof != sha256(proof)) throw Refusal{ErrorCode::ERROR_REGIST_NICKNAME};
    if (isTaken) return *known;
    if (!isNew) throw Refusal{ErrorCode::ERROR_VERSION_NOTEXIST_PLAYER};
    // A name whose proof was cleared keeps its account and only gets a new proof. A new name gets
    // an account with a random part.
    Named& own = known != all.end() ? *known : all.emplace_back(name, "", "name-" + PassPhrase::newKeys().secret);
    own.proof = sha256(proof);
    return own;
}

bool NamedSignIns::forgetPassPhrase(const std::string& name)
{
    const auto known = std::ranges::find(all, PassPhrase::nameOf(name), &Named::name);
    if (known == all.end()) return false;
    // Clears only the proof. The name and its account stay, and the next sign-in with isNew sets
    // another pass phrase.
    known->proof.clear();
    return true;
}
} // namespace server

using namespace server;

WEB_ANSWER(hostkey, About::Nobody) { reply.set("key", service.named->openKey); }

WEB_ANSWER(namedsignin, About::Nobody)
{
    const std::string client = request["client"].toText(), secretKey = service.named->secretKey;
    Json said;
    try {
        said = Json::parse(PassPhrase::open(request["sealed"].toText(), client, secretKey));
    } catch (const std::exception&) { // it was meant for another host
        throw Refusal{ErrorCode::ERROR_CONDITION};
    }
    const bool isNew = said["isNew"].toBool();
    const auto takes = static_cast<int32_t>(said["takes"].toInt());
    const std::string account =
        service.named->signIn(said["name"].toText(), said["proof"].toText(), isNew, call.from).account;
    Json answer = Json::object({{"account", account}});

    // Who has been here before, with this computer, takes his characters along.
    const std::string device = said["device"].toText();
    // Earlier accounts are offered only while the name has no characters of its own.
    const bool isFree = service.players(service.knownAccountOf(NamedSignIns::type, account)).empty();
    if (isFree && !device.empty()) {
        Json earlier = Json::array();
        for (const int32_t each : earlierAccounts(service, device, call.reachedAt)) {
            Json names = Json::array();
            for (const Player* player : service.players(each)) names.add(player->record.szNickName.view());
            earlier.add(Json::object({{"account", each}, {"characters", names}}));
            // Links only an account from the list just found; any other number has no effect. 0
            // means none, as earlierAccounts never returns it.
            if (each == takes) service.link(each, NamedSignIns::type, account);
        }
        answer.set("earlier", earlier);
    }
    if (isNew || takes != 0) service.save(); // he relies on it from now on
    // Sealed for the client's key, because the answer names the account.
    reply.set("sealed", PassPhrase::seal(answer.text(), client, secretKey));
}
