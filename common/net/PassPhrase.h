#pragma once

#include <string>
#include <string_view>

/// How a player shows a host that a name there is his, with a pass phrase that he tells nobody.
///
/// - A host has a lasting pair of keys, kept with its characters. It is known by the open one, under whatever address.
/// - From that key, the name and the pass phrase, the client makes a proof. Other hosts get other ones, so what one of them
///   sees opens nothing elsewhere. To try a pass phrase takes as long as to make the proof.
/// - The proof goes sealed to the owner of the host's secret key. Who only says that he is this host cannot open it, and has
///   nothing to try pass phrases on. What the client signs in with from then on comes back sealed for this one client.
/// - What a client signs in with is sealed each time, that of a guest, too. It has the host's time in it, so that it opens
///   nothing later; and the answer, with the session, can be read by this one client.
/// - The sealed answer also contains the publicKeyPin of the service's TLS certificate. From then on, the web API and the game
///   connection are encrypted, and the client accepts no other key. Earlier clients and hosts go on in plain.
///
/// What remains is trust on first use: a player who meets a host for the first time cannot tell it from a relay that
/// impersonates it. When the host has a new address or another key, the player is asked (HostFolder::knownAddressOf,
/// isAnother). What precedes the sign-in, such as notices and downloads, is public and in plain.
class PassPhrase
{
public:
    /// In hexadecimal digits. Each client makes new ones for each question.
    struct Keys
    {
        std::string open, secret;
    };
    static Keys newKeys();

    /// One way to write a name, whichever keyboard it comes from: the same name is the same bytes.
    static std::string nameOf(std::string_view typed);
    /// Whether nobody finds it out by trying.
    static bool isLongEnough(std::string_view typed);
    /// In hexadecimal digits. It takes about a second, on any thread, and a quarter of a gigabyte.
    static std::string proof(const std::string& host, std::string_view name, std::string_view passPhrase);

    /// Only these two can open it again: each with his own secret key and the open one of the other. Both throw
    /// std::invalid_argument.
    static std::string seal(std::string_view text, const std::string& othersOpenKey, const std::string& ownSecretKey);
    static std::string open(const std::string& sealed, const std::string& othersOpenKey,
                            const std::string& ownSecretKey);
};
