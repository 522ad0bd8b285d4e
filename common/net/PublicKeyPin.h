#pragma once

#include <string>

struct evp_pkey_st;

/// Returns the pin of a TLS certificate's public key: the SHA-256 digest of its SubjectPublicKeyInfo, in base64.
std::string publicKeyPin(const evp_pkey_st* key);
