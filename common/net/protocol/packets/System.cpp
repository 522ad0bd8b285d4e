/*
 * Lists the system packets with their kind and byte size. Requests stand next to their replies,
 * the packets between servers are marked Unused, and the notices are pushed without a request.
 */
#include "net/protocol/packets/System.h"

#include "net/protocol/PacketList.h"

PacketList systemPackets()
{
    // Sizes count no padding: _PACKET_SEND_MAIL has nine 4-byte numbers and texts of 256 and 129
    // bytes, so 36 + 385 = 421.
    static constexpr PacketType types[] = {
        PACKET(Request, _PACKET_REQUEST_COMMAND, 1028),
        PACKET(Reply, _PACKET_RESPONSE_COMMAND, 206071),
        PACKET(Request, _PACKET_REQUEST_HEARTBEAT, 4),
        PACKET(Reply, _PACKET_RESPONSE_HEARTBEAT, 20),
        PACKET(Request, _PACKET_REQUEST_REFRESH, 4),
        PACKET(Reply, _PACKET_RESPONSE_REFRESH, 205055),
        PACKET(Unused, _PACKET_SEND_MAIL, 421),
        PACKET(Unused, _PACKET_SEND_GIFT, 12),
        PACKET(Unused, _PACKET_SAVE_PLAYER, 205051),
        PACKET(Unused, _PACKET_SAVE_LEADERBOARD, 205047),
        PACKET(Unused, _PACKET_KICKOUT, 8),
        PACKET(Unused, _PACKET_HEARTBEAT, 12),
        PACKET(Unused, _PACKET_SKULLINDUN, 16),
        PACKET(Unused, _PACKET_SKULLINDUN_WEEKLY, 8),
        PACKET(Unused, _PACKET_MUNPA_STORAGE_LOG, 53),
        PACKET(Unused, _PACKET_MUNPA_LOG, 1330),
        PACKET(Push, _PACKET_BROADCAST_CLOSE, 8),
        PACKET(Push, _PACKET_BROADCAST_NOTICE, 10760),
        PACKET(Push, _PACKET_BROADCAST_ERRORCODE, 8),
        PACKET(Push, _PACKET_NPC_DEBUG_POS, 20),
    };
    return types;
}
