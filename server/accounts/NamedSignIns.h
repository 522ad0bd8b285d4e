#pragma once

#include "net/AuthType.h"
#include "net/PassPhrase.h"
#include "server/GameService.h"
#include "server/net/RateLimiter.h"

namespace server
{
/// Sign-ins by name and pass phrase, from any computer. Saved with the players, as is the host's key pair.
struct NamedSignIns
{
    static constexpr AuthType type = AuthType::Apple; // see DesktopSignIn.cpp

    struct Named
    {
        std::string name;
        std::string proof;   // hash of the pass phrase's proof; empty: the next sign-in sets a new one
        std::string account; // secret sign-in that all computers of the player share

        FIELDS(name, proof, account)
    };
    std::string openKey, secretKey;
    std::vector<Named> all;
    bool isSaved = true; // false: unsaved changes that a player relies on

    FIELDS(openKey, secretKey, all)

    NamedSignIns();

    /// Decrypts a request that PassPhrase has sealed for this host. Throws for requests to other hosts. Replay protection: also
    /// throws if the request contains a time that differs from now by more than a minute.
    Json open(const Json& request) const;

    /// Signs in by name and proof of the pass phrase. `isNew`: allows the call to create the name, or to set a new proof after
    /// forget(). Throws Refusal if the sign-in fails, for example because of a wrong proof.
    const Named& signIn(GameService& service, const std::string& name, const std::string& proof, bool isNew,
                        const std::string& from);
    /// Removes all sign-ins of the name's account, also those added with the old pass phrase. The next sign-in with the name
    /// sets a new one. Erases the name if it has no characters. Returns its characters, or nothing for an unknown name.
    /// `name`: as typed by the player, or as listed for the host.
    std::optional<std::vector<const Character*>> forget(GameService& service, const std::string& name);

    /// Returns the entry with this name. If it has been erased, creates it without a pass phrase, as after forget().
    const Named& withName(const std::string& name);
    /// Returns the entry whose secret sign-in is `account`, or null.
    const Named* find(const std::string& account) const;
    /// Whether `account` is an invalid sign-in by name, such as one from before the pass phrase was reset.
    bool hasEnded(const std::string& account) const;
    /// Moves the characters of an ended sign-in to this name, unless the name already has characters.
    void take(GameService& service, const Named& named, const std::string& account);

private:
    void renew(GameService& service, Named& named);

    /// Rate limits for wrong pass phrases, by network prefix and name, against brute force.
    std::map<std::string, RateLimiter> guessLimiters_;
};
} // namespace server
