/*
 * Lists the store purchase packets with their kind and byte size, and hands the table out through
 * purchasesPackets.
 */
#include "net/protocol/packets/Purchases.h"

#include "net/protocol/PacketList.h"

PacketList purchasesPackets()
{
    // A request is 4 + 4 + 512 + 5120 = 5640 bytes. Static storage lets the table outlive the
    // call.
    static constexpr PacketType types[] = {
        PACKET(Request, _PACKET_REQUEST_PLAYSTORE_PURCHASE, 5640),
        PACKET(Reply, _PACKET_RESPONSE_PLAYSTORE_PURCHASE, 1832),
        PACKET(Request, _PACKET_REQUEST_APPSTORE_PURCHASE, 5640),
        PACKET(Reply, _PACKET_RESPONSE_APPSTORE_PURCHASE, 1832),
        PACKET(Request, _PACKET_REQUEST_MYCARD_PURCHASE, 5640),
        PACKET(Reply, _PACKET_RESPONSE_MYCARD_PURCHASE, 1832),
        PACKET(Unused, _PACKET_REQUEST_QOZSTORE_PURCHASE, 5640),
        PACKET(Unused, _PACKET_RESPONSE_QOZSTORE_PURCHASE, 1832),
    };
    return types;
}
