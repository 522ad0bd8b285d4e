/*
 * Finds the item of the highest grade in a list and announces it, if its grade reaches the minimum
 * for its source, to the online players in a zone whom reaches() admits.
 */
#include "server/features/items/RareItems.h"

#include "net/protocol/packets/System.h"
#include "server/accounts/Names.h"
#include "server/GameService.h"
#include "tables/rows/ItemRows.h"

namespace server
{
/// Returns the minimum grade of the items to announce, so that notices stay rare. Lower for dropped items.
static uint32_t leastGrade(ItemSource how) { return how == ItemSource::Dropped ? 3 : 5; }

void announceRareItem(const Player& finder, ItemSource how, std::span<const _ITEM_DATA> things)
{
    const _TABLE_ITEM* best = nullptr;
    for (const _ITEM_DATA& thing : things) {
        const auto* const row = thing.nItemID ? finder.service.tables.mTableItem.Find(thing.nItemID) : nullptr;
        // On equal grades the first item wins. If no item has a row, `best` stays null and nothing
        // is sent.
        if (row && (!best || row->dwGrade > best->dwGrade)) best = row;
    }
    if (!best || best->dwGrade < leastGrade(how)) return;
    _PACKET_BROADCAST_NOTICE notice{.nMessageID = static_cast<int32_t>(how)};
    notice.szParam[0] = finder.record.szNickName.view();
    notice.szParam[1] = std::to_string(best->dwID);
    for (Player* const player : finder.service.online())
        if (player->isInZone && reaches(finder, *player)) player->send(notice);
}
} // namespace server
