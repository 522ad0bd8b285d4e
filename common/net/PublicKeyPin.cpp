/*
 * Encodes a public key as DER with OpenSSL, hashes the bytes and writes the digest as base64.
 */
#include "net/PublicKeyPin.h"

#include "engine/Base64.h"

#include <openssl/sha.h>
#include <openssl/x509.h>

#include <array>
#include <memory>
#include <stdexcept>

std::string publicKeyPin(const evp_pkey_st* key)
{
    // Null makes i2d_PUBKEY() allocate the buffer; `owner` frees it, also when toBase64() throws.
    unsigned char* encoded = nullptr;
    const int size = i2d_PUBKEY(key, &encoded);
    if (size <= 0) throw std::runtime_error("This public key cannot be encoded.");
    const std::unique_ptr<unsigned char, void (*)(unsigned char*)> owner(
        encoded, [](unsigned char* bytes) { OPENSSL_free(bytes); });
    std::array<unsigned char, SHA256_DIGEST_LENGTH> digest;
    SHA256(encoded, static_cast<size_t>(size), digest.data());
    return toBase64({reinterpret_cast<const char*>(digest.data()), digest.size()});
}
