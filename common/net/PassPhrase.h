#pragma once

#include <string>
#include <string_view>

/// Authentication by name and pass phrase, without sending the pass phrase.
///
/// - A host has a permanent key pair, saved with its characters. Its public key identifies it, under any address.
/// - The client derives the proof, a password hash (KDF: Argon2id), from that key, the name and the pass phrase. It is
///   different for each host: a host cannot use it elsewhere. To guess a pass phrase takes one hash per attempt.
/// - The proof is encrypted for the host's key pair, so that an impostor cannot read it and start guessing. The login token in
///   the reply is encrypted for this client.
/// - Each login token, also that of a guest, is encrypted again for each use, with the host's time against replay. Only this
///   client can read the reply with the session.
/// - Clients verify the host's key before they load anything (HostIdentity). The encrypted reply contains the publicKeyPin of
///   the service's TLS certificate. From then on, the web API and the game connection are encrypted, and the client accepts no
///   other key. Earlier clients do so from the sign-in on; earlier hosts continue without encryption.
///
/// The remaining risk is trust on first use: at the first contact with a host, a player who was not told its key cannot
/// distinguish it from a relay that impersonates it.
class PassPhrase
{
public:
    /// A key pair in hexadecimal digits. Clients create a new one for each request.
    struct Keys
    {
        std::string open, secret;
    };
    static Keys newKeys();

    /// Returns the normalized form of a name: equal names become equal bytes, independent of the keyboard.
    static std::string nameOf(std::string_view typed);
    /// Whether the pass phrase is long enough to withstand guessing.
    static bool isLongEnough(std::string_view typed);
    /// Returns the password hash (Argon2id) in hexadecimal digits. Takes about a second and 256 MB; any thread can call it.
    static std::string proof(const std::string& host, std::string_view name, std::string_view passPhrase);

    /// Encrypts a text (crypto_box) with the sender's secret key and the receiver's public key. Throws std::invalid_argument
    /// for an invalid key.
    static std::string seal(std::string_view text, const std::string& othersOpenKey, const std::string& ownSecretKey);
    /// Decrypts a text from seal(), with the receiver's secret key and the sender's public key. Throws std::invalid_argument if
    /// the text was encrypted with other keys, or changed.
    static std::string open(const std::string& sealed, const std::string& othersOpenKey,
                            const std::string& ownSecretKey);
};
