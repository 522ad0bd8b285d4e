#pragma once

#include "net/protocol/packets/Player.h"
#include "net/protocol/packets/System.h"
#include "net/ProtocolProcessor.h"

#include <cstring>
#include <span>

namespace server
{
/// Whether a movement packet can be dropped, because a later movement waits in `following`, the frames received after the
/// packet. False if the player acts in between, since actions such as attacks depend on the position.
inline bool isMoveSuperseded(std::span<const uint8_t> following)
{
    using Frames = ProtocolProcessor;
    constexpr size_t idAt = Frames::PACKET_HEADER_SIZE + Frames::PACKET_LEN_SIZE;
    while (following.size() >= idAt + Frames::COMMAND_SIZE) {
        int32_t length = 0, id = 0;
        std::memcpy(&length, &following[Frames::PACKET_HEADER_SIZE], sizeof length);
        std::memcpy(&id, &following[idAt], sizeof id);
        const size_t size = static_cast<size_t>(length) + Frames::PACKET_MIN_SIZE;
        if (length < 1 || following.size() < size) return false;
        if (id == _PACKET_REQUEST_PLAYER_MOVE_ID) return true;
        const bool dependsOnPosition =
            id != _PACKET_REQUEST_HEARTBEAT_ID && id != _PACKET_REQUEST_PC_INFO_ID && id != _PACKET_REQUEST_NPC_INFO_ID;
        if (dependsOnPosition) return false;
        following = following.subspan(size);
    }
    return false;
}
} // namespace server
