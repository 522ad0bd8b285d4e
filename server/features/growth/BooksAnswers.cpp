// The books of equipment sets, which players collect, and of costumes, which they register.

#include "net/protocol/packets/Books.h"
#include "player/Items.h"
#include "player/Presets.h"
#include "server/features/items/Rewards.h"
#include "server/net/Answer.h"
#include "tables/rows/GrowthRows.h"
#include "tables/TableHelper.h"

using namespace server;
using enum eEQUIP_BOOK_REWARD_STATE;

ANSWER(_PACKET_REQUEST_EQUIP_BOOK_INFO, _PACKET_RESPONSE_EQUIP_BOOK_INFO) { reply.EquipBook = player.record.EquipBook; }

ANSWER(_PACKET_REQUEST_EQUIP_BOOK_REWARD, _PACKET_RESPONSE_EQUIP_BOOK_REWARD)
{
    auto& sets = player.record.EquipBook;
    const auto set = std::ranges::find(sets, request.nEquipBookID, &_EQUIP_BOOK::nID);
    const auto* const row = player.service.tables.mTableEquipmentBook.Find(request.nEquipBookID);
    // Passes only in the one state between completing the set and claiming its reward, so a
    // repeated claim is refused.
    if (!row || set == sets.end() || set->eRewardState != eEQUIP_BOOK_STATE_REWARD_COMPLETE)
        throw Refusal{ErrorCode::ERROR_INVALID_EQUIP_BOOK_REWARD};
    std::vector<Reward> rewards;
    for (int32_t i = 0; i < std::ssize(row->RewardId); ++i) rewards.push_back({row->RewardId[i], row->RewarValue[i]});
    reply.RewardData = handOver(player, rewards);
    // Changes only after handOver has returned. If that throws, the reward can still be claimed.
    // The copy for the reply follows, so it shows the new state.
    set->eRewardState = eEQUIP_BOOK_STATE_REWARD_RECIEVE;
    reply.EquipBookInfo = *set;
}

/// Consumes a costume item to raise the level of its entry in the costume book.
ANSWER(_PACKET_REQUEST_CLOTH_BOOK_REGIST, _PACKET_RESPONSE_CLOTH_BOOK_REGIST)
{
    _ITEM_DATA& item = player.item(request.nSerial);
    auto& costumes = player.record.ClothBook;
    // The costume book uses item IDs as its own IDs, so the same number finds the entry and its
    // row.
    const auto costume = std::ranges::find(costumes, item.nItemID, &_CLOTH_BOOK::nID);
    const auto* const row = player.service.tables.mTableClothBook.Find(item.nItemID);
    // The item will be used up, so it must not be locked, worn, or hold stones with a lasting
    // effect. The level check comes before any change, so no costume is lost at the highest level.
    if (!row || row->dwVisible == 0 || costume == costumes.end() || costume->nLevel >= row->dwmax_level || item.nLock ||
        IsWorn(player.record, item.nSerial) ||
        TableHelper::GetStoneInfo_PassiveUp(WithLastingStones(item, player.service.now())) != 0)
        throw Refusal{ErrorCode::ERROR_CONDITION};
    ++costume->nLevel;
    reply.nSerial = request.nSerial;
    reply.ItemData = item;
    // The copy for the reply is made before take() works on the original, and its count of 0
    // reports the item as gone.
    reply.ItemData.nCount = 0;
    reply.ClothBook = costumes;
    player.take(item);
    // Has to follow the new level, which abilitiesOfCostumes reads from the record.
    player.broadcastAbilityUpdate();
}
