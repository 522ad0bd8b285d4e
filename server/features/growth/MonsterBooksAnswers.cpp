// Monster book: after enough kills, players can register a monster and raise its level.

#include "net/protocol/packets/Books.h"
#include "player/MonsterBook.h"
#include "server/features/growth/MonsterBooks.h"
#include "server/features/items/Rewards.h"
#include "server/net/Answer.h"
#include "tables/rows/GrowthRows.h"

using namespace server;
using enum eMONSTERBOOK_REWARD;

ANSWER(_PACKET_REQUEST_MONSTER_BOOK_OPEN, _PACKET_RESPONSE_MONSTER_BOOK_OPEN)
{
    reply.MonsterBook = player.record.MonsterBook;
}

ANSWER(_PACKET_REQUEST_MONSTER_BOOK_REGIST, _PACKET_RESPONSE_MONSTER_BOOK_REGIST)
{
    // The callback returns nothing, so this flag carries the outcome. It stays false for an
    // unknown monster as well as for one with too few kills.
    bool isRaised = false;
    ValidBookData(player.record.MonsterBook, [&](int32_t, _MONSTER_BOOK& area, _MONSTER_BOOK_DATA& entry) {
        if (entry.nMonsterID != request.nMonsterBookID || !CanRaise(entry)) return;
        // The price has to be taken before the level rises, as it belongs to the step from the
        // current level. Surplus kills remain: 12 kills at a price of 10 leave 2.
        entry.nCount -= *CountForNextLevel(entry);
        ++entry.nLevel;
        // Sums the levels of the area, so it has to follow the increase.
        openRewards(player.service.tables, area);
        isRaised = true;
    });
    if (!isRaised) throw Refusal{ErrorCode::ERROR_CONDITION};
    reply.nMonsterBookID = request.nMonsterBookID;
    reply.MonsterBook = player.record.MonsterBook;
    player.broadcastAbilityUpdate();
}

ANSWER(_PACKET_REQUEST_MONSTER_BOOK_REWARD, _PACKET_RESPONSE_MONSTER_BOOK_REWARD)
{
    _MONSTER_BOOK* const area = FindBook(player.record.MonsterBook, request.nAreaCategory);
    const auto* const row = player.service.tables.mTableMonsterBookReward.Find(request.nAreaCategory);
    // A negative index becomes a huge unsigned number, so the single comparison with the size
    // refuses it too.
    const auto index = static_cast<size_t>(request.nRewardIndex);
    if (!area || !row || index >= area->eReward.size() || area->eReward[index] != eMONSTERBOOK_REWARD_COMPLETE)
        throw Refusal{ErrorCode::ERROR_INVALID_MONSTER_BOOK_REWARD};
    const auto& goods = row->reward[request.nRewardIndex];
    reply.RewardData = handOver(player, std::array{Reward{goods.id, goods.value}});
    // Set only after handOver has returned, so the reward remains claimable if that throws. The
    // reply is copied afterwards and shows it as claimed.
    area->eReward[index] = eMONSTERBOOK_REWARD_RECIEVE;
    reply.MonsterBookInfo = *area;
}
