/*
 * Lists the chat and mail packets with direction and wire size. Player chat has a Request entry
 * and no Reply.
 */
#include "net/protocol/packets/Chat.h"

#include "net/protocol/PacketList.h"

PacketList chatPackets()
{
    // Sizes are unpadded: 1033 is 4 + 4 + 1025, which a struct aligned to four bytes cannot have
    // as its sizeof.
    static constexpr PacketType types[] = {
        PACKET(Request, _PACKET_REQUEST_PLAYER_CHAT, 1033), PACKET(Request, _PACKET_REQUEST_PLAYER_WHISPER, 1054),
        PACKET(Reply, _PACKET_RESPONSE_PLAYER_WHISPER, 33), PACKET(Request, _PACKET_REQUEST_USE_SPEAKER, 1037),
        PACKET(Reply, _PACKET_RESPONSE_USE_SPEAKER, 156),   PACKET(Request, _PACKET_REQUEST_CHAT_BLOCK, 33),
        PACKET(Reply, _PACKET_RESPONSE_CHAT_BLOCK, 758),    PACKET(Request, _PACKET_REQUEST_RECV_MAIL, 8),
        PACKET(Reply, _PACKET_RESPONSE_RECV_MAIL, 192),     PACKET(Request, _PACKET_REQUEST_RECV_MAILS, 404),
        PACKET(Reply, _PACKET_RESPONSE_RECV_MAILS, 15240),
    };
    return types;
}
