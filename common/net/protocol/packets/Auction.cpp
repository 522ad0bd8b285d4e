/*
 * Builds the table that pairs every auction packet type with its direction and its byte count on
 * the wire.
 */
#include "net/protocol/packets/Auction.h"

#include "net/protocol/PacketList.h"

PacketList auctionPackets()
{
    // The counts are packed field sums: 156 is 4 for nID, 4 for nReturnCode and 148 for one
    // _ITEM_DATA. A struct change needs its entry updated too.
    static constexpr PacketType types[] = {
        PACKET(Request, _PACKET_REQUEST_REGIST_AUCTION_ITEM, 16),
        PACKET(Reply, _PACKET_RESPONSE_REGIST_AUCTION_ITEM, 156),
        PACKET(Request, _PACKET_REQUEST_BUY_AUCTION_ITEM, 12),
        PACKET(Reply, _PACKET_RESPONSE_BUY_AUCTION_ITEM, 156),
        PACKET(Request, _PACKET_REQUEST_CANCLE_AUCTION_ITEM, 8),
        PACKET(Reply, _PACKET_RESPONSE_CANCLE_AUCTION_ITEM, 156),
        PACKET(Request, _PACKET_REQUEST_TAKE_AUCTION_MONEY, 8),
        PACKET(Reply, _PACKET_RESPONSE_TAKE_AUCTION_MONEY, 8),
        PACKET(Request, _PACKET_REQUEST_DELETE_AUCTION_LOG, 8),
        PACKET(Reply, _PACKET_RESPONSE_DELETE_AUCTION_LOG, 8),
        PACKET(Request, _PACKET_REQUEST_TAKE_AUCTION_ITEM, 8),
        PACKET(Reply, _PACKET_RESPONSE_TAKE_AUCTION_ITEM, 156),
    };
    return types;
}
