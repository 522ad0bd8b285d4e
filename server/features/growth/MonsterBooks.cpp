/*
 * Keeps the monster books of a player record in step with the tables, counts kills, unlocks area
 * rewards and sums the abilities gained. An ID of 0 marks a free area or a free entry.
 * addMissingMonsters has to enter a monster before countForBook can find it. Kills raise only the
 * count, while the rewards depend on levels, so openRewards has to run again after a level has
 * been raised.
 */
#include "server/features/growth/MonsterBooks.h"

#include "net/protocol/Constants.h"
#include "net/protocol/packets/Books.h"
#include "player/MonsterBook.h"
#include "server/GameService.h"
#include "tables/rows/GrowthRows.h"
#include "tables/TableHelper.h"

#include <numeric>

using namespace server;
using enum eMONSTERBOOK_REWARD;

void server::openRewards(TableManager& tables, _MONSTER_BOOK& area)
{
    const auto* const row = tables.mTableMonsterBookReward.Find(area.nAreaCategory);
    if (!row) return;
    const auto monsters =
        std::ssize(tables.Query("dwArea_category = {0}", tables.mTableMonsterBook, area.nAreaCategory));
    // Without monsters the threshold below would be 0, and each reward of the area would count as
    // reached.
    if (monsters == 0) return;
    const int32_t levels = std::accumulate(area.MonsterBookData.begin(), area.MonsterBookData.end(), 0,
                                           [](int32_t sum, const auto& entry) { return sum + entry.nLevel; });
    for (int32_t i = 0; i < std::ssize(row->reward) && i < std::ssize(area.eReward); ++i) {
        auto& state = area.eReward[static_cast<size_t>(i)];
        // Multiplies instead of dividing, so nothing is rounded. With 10 monsters and a highest
        // level of 5, a reward at 30 percent needs 1500 on the left side, which is 15 levels.
        const bool isReached = levels * 100 >= row->reward[i].percent * monsters * Define::MAX_MONSTER_BOOK_LEVEL;
        // Only untouched rewards open, so a claimed one stays claimed. An ID of 0 means that the
        // row has no reward at this place.
        if (row->reward[i].id != 0 && isReached && state == eMONSTERBOOK_REWARD_NONE)
            state = eMONSTERBOOK_REWARD_COMPLETE;
    }
}

void server::addMissingMonsters(Player& player)
{
    auto& books = player.record.MonsterBook;
    TableManager& tables = player.service.tables;
    for (const auto* const row : tables.Query("dwID != 0", tables.mTableMonsterBook)) {
        _MONSTER_BOOK* area = FindBook(books, static_cast<int32_t>(row->dwArea_category));
        // A new area takes the first free book. If none is left, the loop goes on, since later
        // rows may belong to areas that are already known.
        if (!area) area = FindBook(books, 0);
        if (!area) continue;
        area->nAreaCategory = static_cast<int32_t>(row->dwArea_category);
        const auto monster = static_cast<int32_t>(row->dwID);
        // Stays null if the monster is already entered, which keeps its count and level, or if the
        // area has no free entry.
        _MONSTER_BOOK_DATA* const place = FindBookData(*area, monster) ? nullptr : FindBookData(*area, 0);
        if (place) place->nMonsterID = monster;
    }
    // Covers known areas too, so a reward whose threshold was lowered in the table opens here.
    for (_MONSTER_BOOK& area : books) openRewards(tables, area);
}

void server::countForBook(Player& player, int32_t monster)
{
    ValidBookData(player.record.MonsterBook, [&](int32_t book, _MONSTER_BOOK& area, _MONSTER_BOOK_DATA& entry) {
        // Leaves only the callback, so the other entries are still visited. At the highest level,
        // kills are neither counted nor reported.
        if (entry.nMonsterID != monster || entry.nLevel >= Define::MAX_MONSTER_BOOK_LEVEL) return;
        ++entry.nCount;
        player.send(_PACKET_RESPONSE_MONSTER_BOOK_INFO{.nBookIndex = book,
                                                       .nBookDataIndex =
                                                           static_cast<int32_t>(&entry - area.MonsterBookData.data()),
                                                       .nAreaCategory = area.nAreaCategory,
                                                       .BookData = entry,
                                                       .bRegistPossible = CanRaise(entry)});
    });
}

_ABILITY_INFO server::abilitiesOfMonsters(const _USER_DATA& record)
{
    _ABILITY_INFO all;
    for (const _MONSTER_BOOK& area : record.MonsterBook)
        for (const _MONSTER_BOOK_DATA& entry : area.MonsterBookData) {
            if (entry.nLevel == 0) continue;
            uint32_t count = 0;
            const _ABILITY_INFO *now = nullptr, *next = nullptr;
            // Reports the abilities of this level and of the next one. Only the current ones
            // count, and `now` stays null if there are none.
            TableHelper::GetMonsterBookLevelInfo(entry.nMonsterID, entry.nLevel, count, now, next);
            if (now) all.Add(*now);
        }
    return all;
}
