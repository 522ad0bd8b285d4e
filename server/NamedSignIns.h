#pragma once

#include "net/PassPhrase.h"
#include "server/GameService.h"
#include "server/RateLimiter.h"

namespace server
{
/// Who signs in with a name and a pass phrase, from any computer. It is saved with the players, and so is the host's key: a
/// host who moves keeps both.
struct NamedSignIns
{
    static constexpr AuthType type = AuthType::Apple; // see DesktopSignIn.cpp

    struct Named
    {
        std::string name;
        std::string proof;   // only its digest; empty: whoever takes the name next chooses it anew
        std::string account; // the sign-in that all computers of the player get: nobody can guess it

        FIELDS(name, proof, account)
    };
    std::string openKey, secretKey;
    std::vector<Named> all;
    bool isSaved = true; // false: somebody relies on what has changed

    FIELDS(openKey, secretKey, all)

    NamedSignIns();

    /// What a client has sealed for this host, as PassPhrase explains it. Throws when it was meant for another one, or when
    /// somebody sends it again later.
    Json open(const Json& request) const;

    /// What somebody signs in with from now on. Refuses another proof, and a name that nobody has, unless it is to be his.
    /// With a new proof, all earlier sign-ins by that name have ended.
    const Named& signIn(GameService& service, const std::string& name, const std::string& proof, bool isNew,
                        const std::string& from);
    /// He has forgotten his pass phrase, or somebody else knows it. False when nobody has this name.
    bool forgetPassPhrase(GameService& service, const std::string& name);

    /// The name that this sign-in is of; null for any other.
    const Named* find(const std::string& account) const;
    /// It was that of a name which is no more here, or has another one now.
    bool hasEnded(const std::string& account) const;
    /// Its characters belong to this name from now on, unless that has some.
    void take(GameService& service, const Named& named, const std::string& account);

private:
    void renew(GameService& service, Named& named);

    /// By who guesses, and the name. One network prefix does not keep another one waiting.
    std::map<std::string, RateLimiter> guessLimiters_;
};
} // namespace server
