/*
 * Passes chat lines on and keeps each player's block list. line() fills the same packet from the
 * sender's record for all three ways: to the zone, to one player as a whisper, or to the service's
 * push() for a speaker. The block list has a fixed number of places, and an empty name marks a
 * free one.
 */
#include "net/protocol/packets/Chat.h"
#include "net/protocol/packets/World.h"
#include "server/Answer.h"
#include "server/Zone.h"

using namespace server;

static _PACKET_BROADCAST_PLAYER_CHAT line(const Player& player, eCHATTYPE type, std::string_view message)
{
    return {.eChatType = type,
            .nSenderID = player.sequence,
            .eClass = player.record.eClass,
            .szNickName = player.record.szNickName,
            .szMessage = message};
}

HEAR(_PACKET_REQUEST_PLAYER_CHAT) { player.zone().send(line(player, request.eChatType, request.szMessage)); }

ANSWER(_PACKET_REQUEST_PLAYER_WHISPER, _PACKET_RESPONSE_PLAYER_WHISPER)
{
    Player* other = player.service.player(request.szRecvPlayer);
    if (!other) throw Refusal{ErrorCode::ERROR_VERSION_NOTEXIST_PLAYER};
    // A known player without a visitor is offline, and gets a different refusal than an unknown
    // name.
    if (!other->visitor) throw Refusal{ErrorCode::ERROR_OFFLINE_PLAYER};
    other->send(line(player, eCHATTYPE::CHATTYPE_WHISPER, request.szMessage));
    reply.szRecvPlayer = request.szRecvPlayer;
}

ANSWER(_PACKET_REQUEST_USE_SPEAKER, _PACKET_RESPONSE_USE_SPEAKER)
{
    _ITEM_DATA& speaker = player.item(request.nItemSerial);
    // Uses the item up before the line goes out. The reply then shows what take() has left of it.
    player.take(speaker);
    reply.ItemData = speaker;
    player.service.push(line(player, eCHATTYPE::CHATTYPE_PROMOTE, request.szMessage));
}

ANSWER(_PACKET_REQUEST_CHAT_BLOCK, _PACKET_RESPONSE_CHAT_BLOCK)
{
    auto& blocked = player.record.ChatBlock;
    const auto known = std::ranges::find(blocked, request.szNickName, &_CHAT_BLOCK::szNickName);
    // Deleting an unknown name or adding a known one changes nothing. A deleted name leaves a gap,
    // which the next addition fills.
    if (request.eChatBlock == eCHATBLOCK::eCHATBLOCK_DELETE) {
        if (known != blocked.end()) *known = {};
    } else if (known == blocked.end()) {
        const auto free = std::ranges::find_if(blocked, &FixedText<25>::empty, &_CHAT_BLOCK::szNickName);
        if (free == blocked.end()) throw Refusal{ErrorCode::ERROR_CONDITION};
        free->szNickName = request.szNickName;
    }
    reply.ChatBlock = blocked;
}
