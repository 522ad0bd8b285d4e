#pragma once

#include <memory>
#include <string>

struct ssl_ctx_st;
struct ssl_st;

namespace server
{
/// TLS 1.3 configuration of the service, with its self-signed certificate. The certificate's key is derived from the host's
/// secret key (NamedSignIns), so restarts do not change it.
class TlsContext
{
public:
    explicit TlsContext(const std::string& secretKey);

    /// Returns the publicKeyPin of the certificate.
    const std::string& pin() const { return pin_; }

private:
    friend class TlsSession;
    std::shared_ptr<ssl_ctx_st> context_;
    std::string pin_;
};

/// Server side of one TLS connection, over a non-blocking socket. Call the functions only while the socket is open.
class TlsSession
{
public:
    enum class Status { Done, WantsRead, WantsWrite, Closed, Failed };

    TlsSession(const TlsContext& context, int socket);

    /// Continues the handshake with the data received so far.
    Status accept();
    /// Reads up to `size` bytes. Sets `count` to the number of bytes read.
    Status read(void* data, size_t size, size_t& count);
    /// Writes up to `size` bytes. If the result is Done, sets `count` to the number of bytes written.
    Status write(const void* data, size_t size, size_t& count);
    /// Whether read() may return decrypted data although the socket has no more.
    bool hasPending() const;
    /// Tells the client that nothing more follows.
    void close();

private:
    Status statusOf(int result) const;

    std::shared_ptr<ssl_st> session_;
};
} // namespace server
