/*
 * Hashes the bytes with OpenSSL and writes each digest byte as two digits, high half first: 0x2f
 * gives 2, then f.
 */
#include "engine/Sha256.h"

#include <openssl/sha.h>

#include <array>

std::string sha256(std::string_view bytes)
{
    std::array<unsigned char, SHA256_DIGEST_LENGTH> digest;
    SHA256(reinterpret_cast<const unsigned char*>(bytes.data()), bytes.size(), digest.data());
    std::string digits;
    for (const unsigned char byte : digest)
        for (const int half : {byte >> 4, byte & 15}) digits += "0123456789abcdef"[half];
    return digits;
}
