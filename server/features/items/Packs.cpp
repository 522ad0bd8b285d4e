/*
 * Makes weighted random draws from the pack tables: one draw picks a group, a second one picks an
 * entry within it.
 */
#include "server/features/items/Packs.h"

#include "engine/Random.h"
#include "server/net/Answer.h"
#include "tables/rows/ItemRows.h"
#include "tables/TableManager.h"

#include <numeric>

using namespace server;

size_t server::chooseByWeight(std::span<const int32_t> weights)
{
    // The draw is used up weight by weight. With weights 50, 30 and 20, a draw of 60 leaves 10,
    // then -20, so index 1 wins.
    int32_t left = Random::range(0, std::accumulate(weights.begin(), weights.end(), 0));
    size_t i = 0;
    while (i + 1 < weights.size() && (left -= weights[i]) >= 0) ++i;
    return i;
}

const _TABLE_ITEM_PACK_CLASS_02& server::chooseGroup(TableManager& tables, const _TABLE_ITEM_PACK_CLASS_01& pack)
{
    return found(tables.mTableItemPackClass02.Find(pack.dwItemGroupIndex[chooseByWeight(pack.dwItemGroupRate)]));
}

Reward server::drawFrom(int32_t pack)
{
    const auto& groups =
        found(tables().mTableItemPackClass01.Find(found(tables().mTableItemPackClass.Find(pack)).dwRSwordMan));
    const auto& group = chooseGroup(tables(), groups);
    const size_t chosen = chooseByWeight(group.dwItemrate);
    return {group.dwItemIndex[chosen], group.dwItemcount[chosen]};
}
