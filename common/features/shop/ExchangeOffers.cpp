/*
 * Judges an item for sale first by its own state, then by its table row and by what the player
 * wears.
 */
#include "features/shop/ExchangeOffers.h"

#include "net/protocol/records/Items.h"
#include "player/Presets.h"
#include "tables/rows/ItemRows.h"

bool ExchangeOffers::ConditionAuction(const _ITEM_DATA* itemData)
{
    if (!itemData || itemData->nLock > 0 || itemData->dtExpireTime.nDate != 0) return false;
    // Works on a copy, so that the caller's item keeps its random abilities.
    _ITEM_DATA item = *itemData;
    item.nRandomAbility = {}; // buyers see these
    return !IsImproved(item);
}

bool ExchangeOffers::CanOffer(const _USER_DATA& user, const _ITEM_DATA& itemData, const _TABLE_ITEM& row)
{
    return row.dwAuctionGold != 0 && ConditionAuction(&itemData) && !IsWorn(user, itemData.nSerial);
}
