/*
 * Keeps one entry for each name: a hash of the pass phrase's proof, and a secret account string
 * that the account service links to the player's numeric account. signIn() checks the proof of a
 * known name or sets a first one. Setting a proof replaces the account string, so that strings
 * handed out earlier count as ended, while take() moves the link to the new one. signIn() and
 * forget() clear isSaved when they change an entry, and the caller has to save. Returned
 * references and pointers lead into the vector of entries, and hold only until it changes.
 */
#include "server/accounts/NamedSignIns.h"

#include "engine/Sha256.h"
#include "engine/text/Confusables.h"
#include "engine/Time.h"
#include "server/accounts/AccessControl.h"
#include "server/accounts/Accounts.h"
#include "server/accounts/Names.h"
#include "server/net/Answer.h"

#include <algorithm>

using namespace server;

namespace
{
// hasEnded() recognizes these strings by the prefix. With another prefix, those already saved
// would no longer count as sign-ins by name.
constexpr const char* ofName = "name-"; // begins all of their accounts

std::string newAccount() { return ofName + PassPhrase::newKeys().secret; }
} // namespace

NamedSignIns::NamedSignIns()
{
    const PassPhrase::Keys keys = PassPhrase::newKeys();
    openKey = keys.open;
    secretKey = keys.secret;
}

Json NamedSignIns::open(const Json& request) const
{
    constexpr double longestWay = 60;
    Json said = Json::parse(PassPhrase::open(request["sealed"].toText(), request["client"].toText(), secretKey));
    const Json& sent = said["now"]; // absent from sign-ins by name
    // Clocks may differ either way: a time 60 seconds old or 60 seconds ahead passes, 61 does not.
    if (!sent.isNull() && std::abs(Time::utcNow().toUnix() - sent.toDouble()) > longestWay)
        throw std::invalid_argument("This encrypted request has expired.");
    return said;
}

const NamedSignIns::Named& NamedSignIns::signIn(GameService& service, const std::string& name, const std::string& proof,
                                                bool isNew, const std::string& from)
{
    constexpr double secondsForGuess = 60;
    constexpr int32_t mostAtOnce = 10;
    constexpr size_t longestName = 100;
    demand(!name.empty() && name.size() <= longestName && !proof.empty());
    const auto known = std::ranges::find(all, name, &Named::name);
    if (known != all.end() && !known->proof.empty()) {
        // Keeps the map from growing with each name tried. It has to come before the reference
        // below is taken, which erasing could invalidate.
        std::erase_if(guessLimiters_, [](const auto& guesses) { return guesses.second.isIdle(); });
        // Against brute force: limits the wrong guesses for a name from one network.
        RateLimiter& limiter = guessLimiters_[from + ' ' + name];
        // allow() changes the limiter. A right proof puts this copy back, while a wrong one leaves
        // by the exception and stays counted.
        const RateLimiter before = limiter;
        if (!limiter.allow(secondsForGuess, mostAtOnce)) {
            service.accessControl->auditLog.count(from, "sign-ins after too many wrong pass phrases");
            throw Refusal{ErrorCode::ERROR_NEED_TIME};
        }
        if (known->proof != sha256(proof)) throw Refusal{ErrorCode::ERROR_REGIST_NICKNAME};
        limiter = before; // counts only wrong guesses
        return *known;
    }
    // The host could not distinguish the names, and might reset the wrong pass phrase.
    if (known == all.end() &&
        std::ranges::any_of(all, [&](const Named& each) { return areConfusable(each.name, name); }))
        throw Refusal{ErrorCode::ERROR_REGIST_NICKNAME};
    // Also reached by a name whose proof forget() has cleared: without isNew, neither a mistyped
    // name nor a reset one gets a new proof.
    if (!isNew) throw Refusal{ErrorCode::ERROR_VERSION_NOTEXIST_PLAYER};
    if (known == all.end()) service.accessControl->newSignIn(name, from);
    // The account string starts empty, and renew() fills it in below.
    Named& own = known != all.end() ? *known : all.emplace_back(name, "", "");
    own.proof = sha256(proof);
    renew(service, own);
    return own;
}

std::optional<std::vector<const Character*>> NamedSignIns::forget(GameService& service, const std::string& name)
{
    auto known = std::ranges::find(all, PassPhrase::nameOf(name), &Named::name);
    // A modified client can register a name that is not normalized, or contains control characters.
    if (known == all.end()) known = std::ranges::find(all, name, [](const Named& each) { return readable(each.name); });
    if (known == all.end()) return std::nullopt;
    isSaved = false;
    std::vector<const Character*> characters;
    // Has to be looked up before the string is replaced, as nothing else here leads to the numeric
    // account.
    const int32_t account = service.accounts->find(type, known->account);
    if (account != 0) {
        characters = service.characters(account);
        service.accounts->endSignIns(account);
    }
    if (characters.empty()) {
        all.erase(known);
        return characters;
    }
    // The empty proof lets the next signIn() with isNew set another. The fresh string is linked
    // because endSignIns() has left the account without any.
    known->proof.clear();
    known->account = newAccount();
    service.accounts->link(account, type, known->account);
    return characters;
}

const NamedSignIns::Named& NamedSignIns::withName(const std::string& name)
{
    const auto known = std::ranges::find(all, name, &Named::name);
    return known != all.end() ? *known : all.emplace_back(name, "", newAccount());
}

const NamedSignIns::Named* NamedSignIns::find(const std::string& account) const
{
    const auto found = std::ranges::find(all, account, &Named::account);
    return found == all.end() ? nullptr : &*found;
}

bool NamedSignIns::hasEnded(const std::string& account) const { return account.starts_with(ofName) && !find(account); }

void NamedSignIns::take(GameService& service, const Named& named, const std::string& account)
{
    const int32_t known = service.accounts->find(type, account);
    // Links the new string before the old one ends, so a refused link leaves the old sign-in
    // working.
    if (known == 0 || !service.accounts->link(known, type, named.account)) return;
    service.accounts->endSignIn(type, account);
    isSaved = false;
}

void NamedSignIns::renew(GameService& service, Named& named)
{
    isSaved = false;
    // The new string must be in the entry before take(), which links the account to it.
    const std::string before = std::exchange(named.account, newAccount());
    take(service, named, before);
}
