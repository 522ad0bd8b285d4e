/*
 * Lists the skill packets with their kind and byte size, and hands the table out through
 * skillsPackets.
 */
#include "net/protocol/packets/Skills.h"

#include "net/protocol/PacketList.h"

PacketList skillsPackets()
{
    // Sizes are sums of the fields: the initialization reply is three numbers and twenty 8-byte
    // skills, 12 + 160 = 172. Static storage keeps the table valid after the return.
    static constexpr PacketType types[] = {
        PACKET(Request, _PACKET_REQUEST_SKILL_LEARN, 12),
        PACKET(Reply, _PACKET_RESPONSE_SKILL_LEARN, 176),
        PACKET(Request, _PACKET_REQUEST_PASSIVE_LEARN, 12),
        PACKET(Reply, _PACKET_RESPONSE_PASSIVE_LEARN, 28),
        PACKET(Request, _PACKET_REQUEST_SKILL_EQUIP, 16),
        PACKET(Reply, _PACKET_RESPONSE_SKILL_EQUIP, 20),
        PACKET(Request, _PACKET_REQUEST_SKILL_UNEQUIP, 16),
        PACKET(Reply, _PACKET_RESPONSE_SKILL_UNEQUIP, 20),
        PACKET(Request, _PACKET_REQUEST_SKILL_INITIALIZATION, 8),
        PACKET(Reply, _PACKET_RESPONSE_SKILL_INITIALIZATION, 172),
        PACKET(Unused, _PACKET_REQUEST_SKILL_EQUIP_PRESET, 8),
        PACKET(Reply, _PACKET_RESPONSE_SKILL_EQUIP_PRESET, 12),
    };
    return types;
}
