/*
 * Gathers the boss and dungeon packets into one table; the two broadcasts are the Push entries and
 * the rest form request and reply pairs.
 */
#include "net/protocol/packets/Dungeons.h"

#include "net/protocol/PacketList.h"

PacketList dungeonsPackets()
{
    // Arrays dominate the large replies: 10324 is 4 + 10 * 1032, and 12008 is 8 + 500 * 24.
    static constexpr PacketType types[] = {
        PACKET(Request, _PACKET_REQUEST_DAMAGE_METER, 4),
        PACKET(Reply, _PACKET_RESPONSE_DAMAGE_METER, 10324),
        PACKET(Request, _PACKET_REQUEST_SKULL_DUNGEION_INFO, 8),
        PACKET(Reply, _PACKET_RESPONSE_SKULL_DUNGEION_INFO, 20),
        PACKET(Request, _PACKET_REQUEST_FIELD_BOSS, 8),
        PACKET(Reply, _PACKET_RESPONSE_FIELD_BOSS, 12),
        PACKET(Request, _PACKET_REQUEST_DUNGEON_DATA, 4),
        PACKET(Reply, _PACKET_RESPONSE_DUNGEON_DATA, 12008),
        PACKET(Push, _PACKET_BROADCAST_DUNGEON_WAVE_TIME, 16),
        PACKET(Push, _PACKET_BROADCAST_DUNGEON_BOSS_COUNT, 12),
        PACKET(Request, _PACKET_REQUEST_PARTY_OFFENCE_DUNGEON_DATA, 4),
        PACKET(Reply, _PACKET_RESPONSE_PARTY_OFFENCE_DUNGEON_DATA, 28),
    };
    return types;
}
