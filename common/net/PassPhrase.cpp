/*
 * Turns a name and a pass phrase into a proof that is bound to one host, and encrypts texts
 * between two key pairs with libsodium. Keys, proofs and sealed texts are passed as hexadecimal
 * digits, which fromHex() and toKey() check on the way in. Names and pass phrases go through
 * written() before they are counted or hashed, so that equivalent spellings give the same bytes.
 */
#include "net/PassPhrase.h"

#include "engine/Utf8.h"
#include "tables/rows/Row.h"

#include <array>
#include <new>
#include <sodium.h>
#include <stdexcept>
#include <unicode/normalizer2.h>

namespace
{
using Key = std::array<unsigned char, crypto_box_SECRETKEYBYTES>;
// One Key type holds public keys, secret keys and the proof, which needs equal sizes: 32 bytes, or
// 64 digits.
static_assert(crypto_box_PUBLICKEYBYTES == crypto_box_SECRETKEYBYTES);

std::string toHex(std::string_view bytes)
{
    // sodium_bin2hex() also writes a terminating zero: 32 bytes need 65 characters, and pop_back()
    // leaves 64.
    std::string digits(bytes.size() * 2 + 1, '\0');
    sodium_bin2hex(digits.data(), digits.size(), reinterpret_cast<const unsigned char*>(bytes.data()), bytes.size());
    digits.pop_back();
    return digits;
}
std::string toHex(const Key& key) { return toHex({reinterpret_cast<const char*>(key.data()), key.size()}); }

std::string fromHex(std::string_view digits)
{
    std::string bytes(digits.size() / 2, '\0');
    size_t length = 0;
    const bool isRead = sodium_hex2bin(reinterpret_cast<unsigned char*>(bytes.data()), bytes.size(), digits.data(),
                                       digits.size(), nullptr, &length, nullptr) == 0;
    // An odd count fails too: "abc" has room for one byte, and its last digit would be lost.
    if (!isRead || length * 2 != digits.size()) throw std::invalid_argument("Not a hexadecimal number.");
    return bytes;
}
Key toKey(std::string_view digits)
{
    const std::string bytes = fromHex(digits);
    Key key;
    if (bytes.size() != key.size()) throw std::invalid_argument("Not a key.");
    std::ranges::copy(bytes, key.begin());
    return key;
}

/// Normalizes a text by the Unicode `rules`, so that equivalent characters become equal bytes. Removes surrounding whitespace.
std::string written(std::string_view typed, const icu::Normalizer2* (*rules)(UErrorCode&))
{
    UErrorCode error = U_ZERO_ERROR;
    std::string result;
    icu::StringByteSink<std::string> sink(&result);
    if (const icu::Normalizer2* const found = rules(error))
        found->normalizeUTF8(0, icu::StringPiece(typed.data(), static_cast<int32_t>(typed.size())), sink, nullptr,
                             error);
    if (U_FAILURE(error)) throw std::runtime_error(u_errorName(error));
    // Trims after normalization, because NFKC first turns a full-width space into a plain one.
    return std::string(trimmed(result));
}
std::string phraseOf(std::string_view typed) { return written(typed, icu::Normalizer2::getNFKCInstance); }

const int isReady = sodium_init(); // before all other libsodium calls
} // namespace

PassPhrase::Keys PassPhrase::newKeys()
{
    Key open, secret;
    crypto_box_keypair(open.data(), secret.data());
    return {toHex(open), toHex(secret)};
}

std::string PassPhrase::nameOf(std::string_view typed)
{
    return written(typed, icu::Normalizer2::getNFKCCasefoldInstance);
}

bool PassPhrase::isLongEnough(std::string_view typed)
{
    constexpr int enough = 12; // a Chinese character counts as two letters
    int length = 0;
    // Counts the normalized phrase, without surrounding spaces: four Chinese characters and four
    // digits give 4 * 2 + 4 = 12, just enough.
    for (const char32_t each : toCharacters(phraseOf(typed))) length += isLetterWithoutCase(each) ? 2 : 1;
    return length >= enough;
}

std::string PassPhrase::proof(const std::string& host, std::string_view name, std::string_view passPhrase)
{
    // Part of the protocol: other values would invalidate all existing pass phrases.
    constexpr unsigned long long rounds = 3;
    constexpr size_t memory = 256 << 20;
    constexpr int method = crypto_pwhash_ALG_ARGON2ID13;

    const Key key = toKey(host);
    // The key has a fixed 32 bytes, so no other pair of key and normalized name gives the same
    // joined bytes.
    const std::string who = std::string(key.begin(), key.end()) + nameOf(name), phrase = phraseOf(passPhrase);
    std::array<unsigned char, crypto_pwhash_SALTBYTES> salt;
    // The salt is computed, not stored, so the client gets the same proof for the same input at
    // each sign-in.
    crypto_generichash(salt.data(), salt.size(), reinterpret_cast<const unsigned char*>(who.data()), who.size(),
                       nullptr, 0);
    Key proof;
    if (crypto_pwhash(proof.data(), proof.size(), phrase.data(), phrase.size(), salt.data(), rounds, memory, method) !=
        0)
        throw std::bad_alloc();
    return toHex(proof);
}

std::string PassPhrase::seal(std::string_view text, const std::string& othersOpenKey, const std::string& ownSecretKey)
{
    // Layout: 24 bytes nonce, 16 bytes MAC, then the ciphertext, as long as the text. Ten bytes of
    // text become 50 bytes, or 100 digits.
    std::string sealed(crypto_box_NONCEBYTES + crypto_box_MACBYTES + text.size(), '\0');
    const auto nonce = reinterpret_cast<unsigned char*>(sealed.data());
    // A nonce must not repeat for the same two keys; 24 random bytes make that practically
    // impossible.
    randombytes_buf(nonce, crypto_box_NONCEBYTES);
    if (crypto_box_easy(nonce + crypto_box_NONCEBYTES, reinterpret_cast<const unsigned char*>(text.data()), text.size(),
                        nonce, toKey(othersOpenKey).data(), toKey(ownSecretKey).data()) != 0)
        throw std::invalid_argument("Encryption for this key failed.");
    return toHex(sealed);
}

std::string PassPhrase::open(const std::string& sealed, const std::string& othersOpenKey,
                             const std::string& ownSecretKey)
{
    const std::string bytes = fromHex(sealed);
    constexpr size_t around = crypto_box_NONCEBYTES + crypto_box_MACBYTES;
    // Also keeps the subtraction below from wrapping around. Exactly 40 bytes are accepted here
    // and stand for an empty text.
    if (bytes.size() < around) throw std::invalid_argument("The message is too short to be encrypted.");
    std::string text(bytes.size() - around, '\0');
    const auto nonce = reinterpret_cast<const unsigned char*>(bytes.data());
    if (crypto_box_open_easy(reinterpret_cast<unsigned char*>(text.data()), nonce + crypto_box_NONCEBYTES,
                             bytes.size() - crypto_box_NONCEBYTES, nonce, toKey(othersOpenKey).data(),
                             toKey(ownSecretKey).data()) != 0)
        throw std::invalid_argument("The message was encrypted with another key, or changed.");
    return text;
}
