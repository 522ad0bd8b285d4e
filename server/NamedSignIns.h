#pragma once

#include "net/PassPhrase.h"
#include "server/GameService.h"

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

    FIELDS(openKey, secretKey, all)

    NamedSignIns();

    /// What somebody signs in with from now on. Refuses another proof, and a name that nobody has, unless it is to be his.
    const Named& signIn(const std::string& name, const std::string& proof, bool isNew, const std::string& from);
    /// He has forgotten his pass phrase. False when nobody has this name.
    bool forgetPassPhrase(const std::string& name);

private:
    /// By who tries, and the name that he tries. One household does not keep another one waiting.
    std::map<std::string, double> triesUntil_;
};
} // namespace server
