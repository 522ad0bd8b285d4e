/*
 * Turns the stack totals in a reward into the amounts gained. GetGained() subtracts the count in
 * the player's record or, if the reward is already there, the earlier count that RememberCounts()
 * noted in tempInvenHistory.
 */
#include "player/Gains.h"

#include "net/protocol/records/User.h"
#include "player/GameData.h"
#include "player/Items.h"
#include "player/UserItems.h"

#include <algorithm>

// The reward is taken by value, because its counts are overwritten with the differences.
std::vector<Held<_ITEM_DATA>> GetGained(_REWARD_DATA reward)
{
    const auto game = GameData::Inst();
    for (_ITEM_DATA& item : reward.ItemData) {
        const auto owned = GetItemData(*game->_UserData, item.nSerial);
        const auto before = game->tempInvenHistory.find(item.nSerial);
        const bool wasKnown = before != game->tempInvenHistory.end();
        // An equal count means that the reward is already in the inventory. With 5 owned and a
        // total of 8, the gain is 8 - 5 = 3 before the update; afterwards the bag also holds 8,
        // and the remembered 5 gives 3 again.
        const bool isInBag = owned && owned->nCount == item.nCount;
        if (owned && !isInBag)
            item.nCount = std::max(item.nCount - owned->nCount, 0);
        else if (wasKnown)
            item.nCount = std::max(item.nCount - before->second, 0);
        CheckValid(item);
        // Without a remembered count the gain cannot be told, so 0 marks it as unknown.
        if (isInBag && !wasKnown) item.nCount = 0;
    }
    std::vector<Held<_ITEM_DATA>> gained;
    GetItemData(reward, [&](const _ITEM_DATA& item) { gained.push_back(std::make_shared<_ITEM_DATA>(item)); });
    return gained;
}

void RememberCounts(const _USER_DATA& newer)
{
    const auto game = GameData::Inst();
    for (const _ITEM_DATA& item : newer.ItemData) {
        if (item.nSerial < 1) continue;
        const auto owned = GetItemData(*game->_UserData, item.nSerial);
        // An item that is not owned yet is remembered with 0, so that its whole count is later
        // reported as gained.
        if (!owned || owned->nCount != item.nCount) game->tempInvenHistory[item.nSerial] = owned ? owned->nCount : 0;
    }
}
