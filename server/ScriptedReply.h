#pragma once

#include "net/ProtocolProcessor.h"

#include <cstdint>
#include <string>
#include <vector>

namespace server
{
/// What a test has the service do instead of answering a request as usual.
struct ScriptedReply
{
    enum class Kind { Refuse, Silent, Drop, Twice, Rubbish, Send };
    Kind kind;
    int32_t code = 0;
    std::vector<uint8_t> frame; // Send
    std::string text;           // Send, on the web
    int times = 1;              // so many requests; less than 0: all from now on

    /// The same for so many requests, or for all of them.
    ScriptedReply again(int times = -1) const
    {
        ScriptedReply script = *this;
        script.times = times;
        return script;
    }
};

/// An empty reply with this code.
inline ScriptedReply refuse(int32_t code) { return {ScriptedReply::Kind::Refuse, code}; }
/// No reply.
inline ScriptedReply silent() { return {ScriptedReply::Kind::Silent}; }
/// Hangs up; on the web, an HTTP error.
inline ScriptedReply drop() { return {ScriptedReply::Kind::Drop}; }
/// The reply comes twice.
inline ScriptedReply twice() { return {ScriptedReply::Kind::Twice}; }
/// Bytes that mean nothing.
inline ScriptedReply rubbish() { return {ScriptedReply::Kind::Rubbish}; }
/// This packet, or this text.
template <WithFields Packet> ScriptedReply send(const Packet& packet)
{
    return {.kind = ScriptedReply::Kind::Send, .frame = ProtocolProcessor::Frame(packet)};
}
inline ScriptedReply send(std::string text) { return {.kind = ScriptedReply::Kind::Send, .text = std::move(text)}; }
} // namespace server
