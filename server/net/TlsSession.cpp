#include "server/net/TlsSession.h"

#include "net/PublicKeyPin.h"

#include <openssl/err.h>
#include <openssl/ssl.h>
#include <openssl/x509.h>
#include <sodium.h>

#include <array>
#include <stdexcept>

namespace server
{
namespace
{
/// Returns the result of a library call. Throws if it is null or 0.
template <class T> T checked(T result)
{
    if (result) return result;
    throw std::runtime_error("TLS cannot be set up: " + std::string(ERR_reason_error_string(ERR_peek_last_error())));
}

/// Derives the Ed25519 key of the certificate from the host's secret key.
std::shared_ptr<EVP_PKEY> derivedKey(const std::string& secretKey)
{
    constexpr const char* label = "tls-cert"; // another one would lock out all clients that are signed in
    std::array<unsigned char, crypto_kdf_KEYBYTES> secret{};
    std::array<unsigned char, 32> seed{};
    size_t length = 0;
    sodium_hex2bin(secret.data(), secret.size(), secretKey.data(), secretKey.size(), nullptr, &length, nullptr);
    if (length != secret.size()) throw std::runtime_error("The host's secret key is damaged.");
    crypto_kdf_derive_from_key(seed.data(), seed.size(), 1, label, secret.data());
    EVP_PKEY* const key = EVP_PKEY_new_raw_private_key(EVP_PKEY_ED25519, nullptr, seed.data(), seed.size());
    sodium_memzero(secret.data(), secret.size());
    sodium_memzero(seed.data(), seed.size());
    return {checked(key), EVP_PKEY_free};
}

/// Creates a self-signed certificate for `key`, valid from the year 2000 through 9999: clients check only the key.
std::shared_ptr<X509> selfSigned(EVP_PKEY* key)
{
    const std::shared_ptr<X509> certificate(checked(X509_new()), X509_free);
    X509* const it = certificate.get();
    X509_NAME* const name = X509_get_subject_name(it);
    checked(X509_set_version(it, X509_VERSION_3));
    checked(ASN1_INTEGER_set(X509_get_serialNumber(it), 1));
    checked(ASN1_TIME_set_string(X509_getm_notBefore(it), "20000101000000Z"));
    checked(ASN1_TIME_set_string(X509_getm_notAfter(it), "99991231235959Z"));
    checked(X509_NAME_add_entry_by_txt(name, "CN", MBSTRING_ASC, reinterpret_cast<const unsigned char*>("game service"),
                                       -1, -1, 0));
    checked(X509_set_issuer_name(it, name));
    checked(X509_set_pubkey(it, key));
    checked(X509_sign(it, key, nullptr));
    return certificate;
}

/// OpenSSL message callback. Marks a session in which the client sends a key update, so that statusOf() reports a failure: key
/// updates cost the service more than the client, which permits denial of service.
void onMessage(int isSent, int, int type, const void* message, size_t size, SSL* session, void*)
{
    if (isSent || type != SSL3_RT_HANDSHAKE || size == 0) return;
    if (*static_cast<const unsigned char*>(message) == SSL3_MT_KEY_UPDATE) SSL_set_app_data(session, session);
}
bool hasUpdatedKey(const SSL* session) { return SSL_get_app_data(session) != nullptr; }
} // namespace

TlsContext::TlsContext(const std::string& secretKey) : context_(checked(SSL_CTX_new(TLS_server_method())), SSL_CTX_free)
{
    const auto key = derivedKey(secretKey);
    pin_ = publicKeyPin(key.get());
    SSL_CTX* const context = context_.get();
    checked(SSL_CTX_use_certificate(context, selfSigned(key.get()).get()));
    checked(SSL_CTX_use_PrivateKey(context, key.get()));
    checked(SSL_CTX_set_min_proto_version(context, TLS1_3_VERSION));
    checked(SSL_CTX_set1_groups_list(context, "X25519")); // others take up to eight times as long
    SSL_CTX_set_session_cache_mode(context, SSL_SESS_CACHE_OFF);
    checked(SSL_CTX_set_num_tickets(context, 0));
    SSL_CTX_set_mode(context,
                     SSL_MODE_RELEASE_BUFFERS | SSL_MODE_ENABLE_PARTIAL_WRITE | SSL_MODE_ACCEPT_MOVING_WRITE_BUFFER);
    SSL_CTX_clear_mode(context, SSL_MODE_AUTO_RETRY); // a read ends after each key update
    SSL_CTX_set_msg_callback(context, onMessage);
}

TlsSession::TlsSession(const TlsContext& context, int socket)
    : session_(checked(SSL_new(context.context_.get())), SSL_free)
{
    checked(SSL_set_fd(session_.get(), socket));
}

TlsSession::Status TlsSession::statusOf(int result) const
{
    if (hasUpdatedKey(session_.get())) return Status::Failed;
    switch (SSL_get_error(session_.get(), result)) {
    case SSL_ERROR_NONE: return Status::Done;
    case SSL_ERROR_WANT_READ: return Status::WantsRead;
    case SSL_ERROR_WANT_WRITE: return Status::WantsWrite;
    case SSL_ERROR_ZERO_RETURN: return Status::Closed;
    default: return Status::Failed;
    }
}

TlsSession::Status TlsSession::accept()
{
    ERR_clear_error();
    return statusOf(SSL_accept(session_.get()));
}

TlsSession::Status TlsSession::read(void* data, size_t size, size_t& count)
{
    // A client sends each packet in a record of its own. Requests that arrive together are answered in one turn.
    constexpr int mostRecords = 16;
    Status status = Status::Done;
    count = 0;
    for (int i = 0; i < mostRecords && count < size && status == Status::Done; ++i) {
        size_t more = 0;
        ERR_clear_error();
        status = statusOf(SSL_read_ex(session_.get(), static_cast<char*>(data) + count, size - count, &more));
        count += more;
    }
    return count > 0 ? Status::Done : status;
}

TlsSession::Status TlsSession::write(const void* data, size_t size, size_t& count)
{
    ERR_clear_error();
    return statusOf(SSL_write_ex(session_.get(), data, size, &count));
}

bool TlsSession::hasPending() const { return SSL_has_pending(session_.get()) == 1; }

void TlsSession::close()
{
    ERR_clear_error();
    SSL_shutdown(session_.get());
}
} // namespace server
