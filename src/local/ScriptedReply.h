#pragma once

#include "net/ProtocolProcessor.h"

#include <cstdint>
#include <string>
#include <vector>

namespace server
{
/// Fault injection for tests: replaces the service's reply to a request.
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

/// Sends an empty reply with this code.
inline ScriptedReply refuse(int32_t code) { return {ScriptedReply::Kind::Refuse, code}; }
/// Sends no reply.
inline ScriptedReply silent() { return {ScriptedReply::Kind::Silent}; }
/// Closes the connection. For web requests, returns an HTTP error.
inline ScriptedReply drop() { return {ScriptedReply::Kind::Drop}; }
/// Sends the reply packet twice.
inline ScriptedReply twice() { return {ScriptedReply::Kind::Twice}; }
/// Sends invalid bytes.
inline ScriptedReply rubbish() { return {ScriptedReply::Kind::Rubbish}; }
/// Sends this packet or text as the reply.
template <WithFields Packet> ScriptedReply send(const Packet& packet)
{
    return {.kind = ScriptedReply::Kind::Send, .frame = ProtocolProcessor::Frame(packet)};
}
inline ScriptedReply send(std::string text) { return {.kind = ScriptedReply::Kind::Send, .text = std::move(text)}; }
} // namespace server
