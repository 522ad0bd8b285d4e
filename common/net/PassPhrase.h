#pragma once

#include <string>
#include <string_view>

/// Authentication by name and pass phrase, without sending the pass phrase.
///
/// - Each host has a permanent key pair. Its public key identifies the host at any address.
/// - The client derives a proof (a password hash, Argon2id) from the host's public key, the name and the pass phrase. The proof
///   is different for each host, so that a host cannot use it to sign in elsewhere.
/// - The sign-in request is encrypted for the host's key pair, so that an impostor cannot read the proof and start a dictionary
///   attack on the pass phrase. The reply contains the credential, and is encrypted for the client.
/// - Before the sign-in, clients verify the host's key, and receive the pin of its TLS certificate in an encrypted reply: see
///   HostIdentity.
/// - The remaining risk is trust on first use: at the first contact, a player who was not told the host's key cannot recognise
///   a relay that impersonates the host.
class PassPhrase
{
public:
    /// A key pair in hexadecimal digits; `open` is the public key. Clients create a new pair for each encrypted request.
    struct Keys
    {
        std::string open, secret;
    };
    static Keys newKeys();

    /// Returns the normalized form of a name. Names that differ only in letter case, full-width forms or surrounding spaces
    /// have the same form.
    static std::string nameOf(std::string_view typed);
    /// Whether the pass phrase has the required minimum length.
    static bool isLongEnough(std::string_view typed);
    /// Returns the password hash in hexadecimal digits. Uses the key derivation function (KDF) Argon2id, which takes about a
    /// second and 256 MB. Any thread can call it.
    static std::string proof(const std::string& host, std::string_view name, std::string_view passPhrase);

    /// Encrypts a text (crypto_box) with the sender's secret key and the receiver's public key. Throws std::invalid_argument
    /// for an invalid key.
    static std::string seal(std::string_view text, const std::string& othersOpenKey, const std::string& ownSecretKey);
    /// Decrypts a text from seal(), with the receiver's secret key and the sender's public key. Throws std::invalid_argument if
    /// the text was encrypted with other keys, or changed.
    static std::string open(const std::string& sealed, const std::string& othersOpenKey,
                            const std::string& ownSecretKey);
};
