#pragma once

#include "net/ProtocolProcessor.h"

#include <cstdint>
#include <string>
#include <vector>

namespace server
{
/// What a test has the service do instead of answering a request as usual.
struct Script
{
    enum class Kind { Refuse, Silent, Drop, Twice, Rubbish, Send };
    Kind kind;
    int32_t code = 0;
    std::vector<uint8_t> frame; // Send
    std::string text;           // Send, on the web
    int times = 1;              // so many requests; less than 0: all from now on

    /// The same for so many requests, or for all of them.
    Script again(int times = -1) const
    {
        Script script = *this;
        script.times = times;
        return script;
    }
};

/// An empty reply with this code.
inline Script refuse(int32_t code) { return {Script::Kind::Refuse, code}; }
/// No reply.
inline Script silent() { return {Script::Kind::Silent}; }
/// Hangs up; on the web, an HTTP error.
inline Script drop() { return {Script::Kind::Drop}; }
/// The reply comes twice.
inline Script twice() { return {Script::Kind::Twice}; }
/// Bytes that mean nothing.
inline Script rubbish() { return {Script::Kind::Rubbish}; }
/// This packet, or this text.
template <WithFields Packet> Script send(const Packet& packet)
{
    return {.kind = Script::Kind::Send, .frame = ProtocolProcessor::Frame(packet)};
}
inline Script send(std::string text) { return {.kind = Script::Kind::Send, .text = std::move(text)}; }
} // namespace server
