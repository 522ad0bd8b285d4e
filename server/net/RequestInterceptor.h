#pragma once

#include "engine/Json.h"
#include "server/net/Connection.h"

#include <functional>
#include <optional>
#include <span>

namespace server
{
/// Interceptor of requests and their replies. The live service has none.
class RequestInterceptor
{
public:
    virtual ~RequestInterceptor() = default;
    /// Returns the frame to send as the reply: empty for no reply, no value to close the connection. `answer`: runs the request
    /// handler, and returns its reply.
    virtual std::optional<std::vector<uint8_t>> packet(int32_t request, std::span<const uint8_t> payload,
                                                       const std::function<std::vector<uint8_t>()>& answer) = 0;
    /// Returns the reply to a web request. `answer`: runs the request handler, and returns its reply.
    virtual WebReply web(const std::string& action, const Json& request, const std::function<WebReply()>& answer) = 0;
};
} // namespace server
