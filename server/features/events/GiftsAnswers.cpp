// Rewards for the levels that a player reaches.

#include "net/protocol/packets/Player.h"
#include "server/features/items/Rewards.h"
#include "server/net/Answer.h"
#include "tables/rows/EventRows.h"
#include "tables/rows/KindOfCharacter.h"

using namespace server;

/// Gives the next level reward. Each can be claimed once, in order.
ANSWER(_PACKET_REQUEST_LEVEL_GIFT, _PACKET_RESPONSE_LEVEL_GIFT)
{
    auto& tables = player.service.tables;
    // The level claimed last. A player without any claim has 0 and starts from row 1.
    const _TABLE_LEVELGIFT* const last = tables.mTableLevelGift.Find(std::max(1, player.point(ePOINT::GIFTLEVEL)));
    const _TABLE_LEVELGIFT* const gift = tables.mTableLevelGift.Find(request.nLevel);
    const _TABLE_EVENT_REWARD* const reward = gift ? tables.mTableEventReward.Find(gift->dwGift) : nullptr;
    if (!last || !reward) throw Refusal{ErrorCode::ERROR_TABLE};
    // The table defines the order: if the last row has dwNextLevel 10, only a request for 10 is
    // accepted, and only from level 10 on.
    if (last->dwNextLevel != request.nLevel || player.point(ePOINT::LEVEL) < request.nLevel)
        throw Refusal{ErrorCode::ERROR_CONDITION};
    Gains(player).tell(
        std::array{player.give(itemFor(player.creature(), reward->dwClassEventItem), gift->dwGiftCount)});
    // Advanced after the item is given, so that a refusal leaves the gift claimable.
    player.point(ePOINT::GIFTLEVEL) = reply.nLevel = request.nLevel;
}
