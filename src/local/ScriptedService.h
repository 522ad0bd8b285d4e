#pragma once

#include "local/ScriptedReply.h"
#include "server/GameService.h"
#include "server/net/RequestInterceptor.h"

namespace server
{
/// Game service that can act as a mock server, mainly in tests. Remembers the last request of each kind, and can send scripted
/// replies instead of its own.
class ScriptedService : public GameService, private RequestInterceptor
{
public:
    explicit ScriptedService(Options options) : GameService(std::move(options)) { interceptor = this; }

    /// Sets the reply to the next requests of class `Request`, for as many requests as `script` specifies.
    template <WithFields Request> void script(ScriptedReply script) { script_[std::to_string(Request().nID)] = script; }
    /// Sets the reply to the next web requests for this action, for as many requests as `script` specifies.
    void script(const std::string& action, ScriptedReply script) { script_[action] = std::move(script); }
    /// Sends a packet to all online players.
    template <WithFields Packet> void push(const Packet& packet)
    {
        for (Player* player : online()) player->send(packet);
    }
    /// Returns the last request of class `Request`, or null if there was none.
    template <WithFields Request> Held<Request> last() const
    {
        const auto found = received_.find(Request().nID);
        if (found == received_.end()) return nullptr;
        auto request = std::make_shared<Request>();
        BinaryConverter::Read(found->second.payload, 0, *request);
        return request;
    }
    template <WithFields Request> int count() const
    {
        const auto found = received_.find(Request().nID);
        return found == received_.end() ? 0 : found->second.count;
    }
    /// Returns the body of the last request for a web action, or null.
    Json last(const std::string& action) const;

private:
    struct Received
    {
        std::vector<uint8_t> payload;
        int count = 0;
    };

    std::optional<std::vector<uint8_t>> packet(int32_t request, std::span<const uint8_t> payload,
                                               const std::function<std::vector<uint8_t>()>& answer) override;
    WebReply web(const std::string& action, const Json& request, const std::function<WebReply()>& answer) override;
    std::optional<ScriptedReply> takeScript(const std::string& request);

    std::map<std::string, ScriptedReply> script_;
    std::map<int32_t, Received> received_;
    std::map<std::string, Json> actions_;
};
} // namespace server
