#include "engine/Time.h"
#include "net/protocol/packets/Chat.h"
#include "net/protocol/packets/System.h"
#include "net/protocol/packets/World.h"
#include "server/accounts/AccessControl.h"
#include "server/accounts/Names.h"
#include "server/features/guild/Guilds.h"
#include "server/net/Answer.h"
#include "server/world/Parties.h"
#include "server/world/Zone.h"
#include "tables/rows/ItemRows.h"

using namespace server;

static _PACKET_BROADCAST_PLAYER_CHAT line(const Player& player, eCHATTYPE type, std::string_view message)
{
    return {.eChatType = type,
            .nSenderID = player.sequence,
            .eClass = player.record.eClass,
            .szNickName = player.record.szNickName,
            .szMessage = readable(message)};
}

/// Sends a message to the online players in `others` who have not blocked the sender.
template <WithFields News> static void tell(const Player& player, const std::vector<Player*>& others, const News& news)
{
    const std::vector<uint8_t> frame = ProtocolProcessor::Frame(news);
    for (const Player* other : others)
        if (other->connection && reaches(player, *other)) other->connection->send(frame);
}

/// Returns the players in `player.zone()`. Rate limit: omits strangers who have just received too many public messages from the
/// sender's network.
static std::vector<Player*> hearersOf(Player& player)
{
    AccessControl& accessControl = *player.service.accessControl;
    const std::string from = accessControl.lastFrom(player.account);
    std::vector<Player*> hearers = player.zone().players();
    std::erase_if(hearers, [&](const Player* other) {
        return other != &player && reaches(player, *other) && !accessControl.mayWrite(from, other->record.dwPlayerID) &&
               !knowEachOther(player, *other);
    });
    return hearers;
}

/// Counts a chat message. Returns false if the message exceeds the rate limit: two per second, with bursts of ten.
static bool countMessage(Player& player) { return player.messageLimiter.allow(0.5, 10); }

/// Sends a chat message to the players in `player.zone()`, the party or the guild, depending on the message's type.
HEAR(_PACKET_REQUEST_PLAYER_CHAT)
{
    if (!countMessage(player)) return;
    const auto chat = line(player, request.eChatType, request.szMessage.view());
    if (chat.szMessage.empty()) return;
    if (request.eChatType == eCHATTYPE::CHATTYPE_REGION) {
        tell(player, hearersOf(player), chat);
    } else if (request.eChatType == eCHATTYPE::CHATTYPE_PARTY) {
        Parties& parties = *player.service.parties;
        if (const Party* const party = parties.of(player)) tell(player, parties.members(*party), chat);
    } else if (request.eChatType == eCHATTYPE::CHATTYPE_MUNPA) {
        std::vector<Player*> members = player.service.online();
        std::erase_if(members, [&](const Player* other) { return !areInOneGuild(player, *other); });
        tell(player, members, chat);
    }
}

ANSWER(_PACKET_REQUEST_PLAYER_WHISPER, _PACKET_RESPONSE_PLAYER_WHISPER)
{
    if (!countMessage(player)) throw Refusal{ErrorCode::ERROR_VERSION_WAITING};
    const Character* const other = findPlayer(player.service, request.szRecvPlayer.view());
    if (!other) throw Refusal{ErrorCode::ERROR_VERSION_NOTEXIST_PLAYER};
    if (!other->isOnline()) throw Refusal{ErrorCode::ERROR_OFFLINE_PLAYER};
    const auto whisper = line(player, eCHATTYPE::CHATTYPE_WHISPER, request.szMessage.view());
    if (whisper.szMessage.empty()) throw Refusal{0};
    tell(player, {other->player}, whisper);
    reply.szRecvPlayer = other->name;
}

/// Sends a loudspeaker message to the online players, and consumes the item. Throws Refusal during the item's cooldown.
ANSWER(_PACKET_REQUEST_USE_SPEAKER, _PACKET_RESPONSE_USE_SPEAKER)
{
    _ITEM_DATA& speaker = player.item(request.nItemSerial);
    _PACKET_BROADCAST_NOTICE notice{.szMessage = readable(request.szMessage.view())};
    demand(player.rowOf(speaker).dwItemType == eITEMTYPE::ITEMTYPE_SPEAKER);
    if (notice.szMessage.empty()) throw Refusal{0};
    if (Time::real() < player.callsUntil) throw Refusal{ErrorCode::ERROR_VERSION_WAITING};
    player.callsUntil = Time::real() + player.rowOf(speaker).dwitemcooltime;
    player.take(speaker);
    reply.ItemData = speaker;
    notice.szParam[0] = player.record.szNickName.view();
    tell(player, player.service.online(), notice);
}

ANSWER(_PACKET_REQUEST_CHAT_BLOCK, _PACKET_RESPONSE_CHAT_BLOCK)
{
    auto& blocked = player.record.ChatBlock;
    const Character* const other = findPlayer(player.service, request.szNickName.view());
    const auto name = other ? other->name : request.szNickName;
    const auto known = std::ranges::find(blocked, name, &_CHAT_BLOCK::szNickName);
    if (request.eChatBlock == eCHATBLOCK::eCHATBLOCK_DELETE) {
        if (known != blocked.end()) *known = {};
    } else if (known == blocked.end()) {
        if (!other) throw Refusal{ErrorCode::ERROR_VERSION_NOTEXIST_PLAYER};
        const auto free = std::ranges::find(blocked, FixedUserText<25>(), &_CHAT_BLOCK::szNickName);
        if (free == blocked.end()) throw Refusal{ErrorCode::ERROR_CHAT_FULL_BLOCK};
        free->szNickName = name;
    }
    reply.ChatBlock = blocked;
}
