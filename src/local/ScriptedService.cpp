/*
 * Records each packet and web request that comes in, then answers it with the service's own reply
 * or a scripted one. packet() and web() both store the request first, so last() and count() also
 * see requests whose reply is scripted, and then ask takeScript() for a script. The two share one
 * script map: a packet's key is its number in decimal, a web request's key is its action.
 */
#include "local/ScriptedService.h"

#include "server/net/Answer.h"

namespace server
{
std::optional<std::vector<uint8_t>> ScriptedService::packet(int32_t request, std::span<const uint8_t> payload,
                                                            const std::function<std::vector<uint8_t>()>& answer)
{
    Received& received = received_[request];
    received.payload.assign(payload.begin(), payload.end());
    ++received.count;
    const auto script = takeScript(std::to_string(request));
    if (!script) return answer();
    switch (script->kind) {
    // An empty reply leaves the request unanswered, whereas nullopt closes the connection.
    case ScriptedReply::Kind::Silent: return std::vector<uint8_t>();
    case ScriptedReply::Kind::Drop: return std::nullopt;
    case ScriptedReply::Kind::Send: return script->frame;
    case ScriptedReply::Kind::Rubbish: return std::vector<uint8_t>(100, 0xAA);
    case ScriptedReply::Kind::Refuse: return refusalOf(request, script->code);
    case ScriptedReply::Kind::Twice: break;
    }
    std::vector<uint8_t> replies = answer();
    // The copy is needed because insert() must not read from the vector that it enlarges.
    const std::vector<uint8_t> reply = replies;
    replies.insert(replies.end(), reply.begin(), reply.end());
    return replies;
}

WebReply ScriptedService::web(const std::string& action, const Json& request, const std::function<WebReply()>& answer)
{
    actions_[action] = request;
    const auto script = takeScript(action);
    if (!script) return answer();
    switch (script->kind) {
    case ScriptedReply::Kind::Silent: return {0};
    case ScriptedReply::Kind::Drop: return {503};
    case ScriptedReply::Kind::Send: return {.body = script->text};
    case ScriptedReply::Kind::Rubbish: return {.body = "<html>"};
    case ScriptedReply::Kind::Refuse: return {.body = Json::object({{"returncode", script->code}}).text()};
    case ScriptedReply::Kind::Twice: break; // a web request has one reply
    }
    return answer();
}

Json ScriptedService::last(const std::string& action) const
{
    const auto found = actions_.find(action);
    return found == actions_.end() ? Json() : found->second;
}

std::optional<ScriptedReply> ScriptedService::takeScript(const std::string& request)
{
    const auto found = script_.find(request);
    if (found == script_.end()) return std::nullopt;
    const ScriptedReply script = found->second;
    // Only positive counts go down: 2 becomes 1, then 0, which removes the script. A negative
    // count stays until script() replaces it.
    if (found->second.times > 0 && --found->second.times == 0) script_.erase(found);
    return script;
}
} // namespace server
