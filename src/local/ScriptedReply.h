#pragma once

#include "net/ProtocolProcessor.h"

#include <cstdint>
#include <string>
#include <vector>

namespace server
{
/// Scripted reply of the service to a request, mainly for fault injection in tests.
struct ScriptedReply
{
    enum class Kind { Refuse, Silent, Drop, Twice, Rubbish, Send };
    Kind kind;
    int32_t code = 0;
    std::vector<uint8_t> frame; // Send
    std::string text;           // Send, on the web
    int times = 1;              // number of requests; negative: all from now on

    /// Returns a copy of this reply for the next `times` requests; negative: for all requests from now on.
    ScriptedReply again(int times = -1) const
    {
        ScriptedReply script = *this;
        script.times = times;
        return script;
    }
};

/// Returns a ScriptedReply with this return code and no other data.
inline ScriptedReply refuse(int32_t code) { return {ScriptedReply::Kind::Refuse, code}; }
/// Returns a ScriptedReply that leaves the request unanswered.
inline ScriptedReply silent() { return {ScriptedReply::Kind::Silent}; }
/// Returns a ScriptedReply that closes the connection. Web requests get an HTTP error instead.
inline ScriptedReply drop() { return {ScriptedReply::Kind::Drop}; }
/// Returns a ScriptedReply that sends the service's own reply packet twice.
inline ScriptedReply twice() { return {ScriptedReply::Kind::Twice}; }
/// Returns a ScriptedReply that sends invalid data.
inline ScriptedReply rubbish() { return {ScriptedReply::Kind::Rubbish}; }
/// Returns a ScriptedReply that sends this packet.
template <WithFields Packet> ScriptedReply send(const Packet& packet)
{
    return {.kind = ScriptedReply::Kind::Send, .frame = ProtocolProcessor::Frame(packet)};
}
inline ScriptedReply send(std::string text) { return {.kind = ScriptedReply::Kind::Send, .text = std::move(text)}; }
} // namespace server
