/*
 * Fills the item book and the costume book of a player record from the tables, marks the collected
 * pieces of equipment sets, and sums the abilities of registered costumes. In both books an ID of
 * 0 marks a free slot. The pieces of a set are stored as item groups, and the inventory is
 * translated into groups as well, so any item of the right group counts. addMissingSets has to
 * write these groups before collectSets can compare them, and therefore calls it at its end.
 */
#include "server/features/growth/Books.h"

#include "net/protocol/packets/Books.h"
#include "server/GameService.h"
#include "tables/rows/GrowthRows.h"
#include "tables/rows/ItemRows.h"

#include <set>

using namespace server;
using enum eEQUIP_BOOK_STATE;
using enum eEQUIP_BOOK_REWARD_STATE;

namespace
{
// Returns 0 for an empty slot, an unknown item, or an item without a group. collect() skips pieces
// with this value.
int32_t groupOf(const Player& player, int32_t itemID)
{
    const _TABLE_ITEM* const row = itemID ? player.service.tables.mTableItem.Find(itemID) : nullptr;
    return row ? static_cast<int32_t>(row->dwbookGroup) : 0;
}

/// Returns an iterator to the entry `id` of a book, otherwise to a free slot, or the end iterator if there is neither.
template <class Book> auto placeFor(Book& book, int32_t id)
{
    // The known entry has to be searched first. If a free slot came before it, the same ID would
    // otherwise be entered twice.
    const auto known = std::ranges::find(book, id, &Book::value_type::nID);
    return known != book.end() ? known : std::ranges::find(book, 0, &Book::value_type::nID);
}

/// Marks the collected pieces of a set. True if one of them is new.
bool collect(_EQUIP_BOOK& set, const std::set<int32_t>& groups)
{
    bool isNew = false, isComplete = true;
    for (size_t i = 0; i < set.nItemID.size(); ++i) {
        // Unused places and pieces that are already marked do not count as missing. A mark stays
        // even when the item has left the inventory.
        if (set.nItemID[i] == 0 || set.eTakeState[i] == eEQUIP_BOOK_STATE_TAKE) continue;
        if (groups.contains(set.nItemID[i])) {
            set.eTakeState[i] = eEQUIP_BOOK_STATE_TAKE;
            isNew = true;
        } else {
            isComplete = false;
        }
    }
    // With two of three pieces marked, finding the third sets isNew and leaves isComplete true, so
    // the reward opens. The check of the state keeps a claimed reward from opening again.
    if (isNew && isComplete && set.eRewardState == eEQUIP_BOOK_STATE_REWARD_NONE)
        set.eRewardState = eEQUIP_BOOK_STATE_REWARD_COMPLETE;
    return isNew;
}
} // namespace

void server::addMissingSets(Player& player)
{
    TableManager& tables = player.service.tables;
    _USER_DATA& record = player.record;
    // A 0 in the column for class or faction means that the set is open to all of them.
    for (const auto* const row : tables.Query("(dwJob = 0 or dwJob = {0}) and (dwClassifyForce = 0 or "
                                              "dwClassifyForce = {1})",
                                              tables.mTableEquipmentBook, +record.eClass, +record.eFaction))
    {
        const auto set = placeFor(record.EquipBook, row->dwID);
        if (set == record.EquipBook.end()) break;
        set->nID = row->dwID;
        // Known sets get their groups written again too, so changes in the table reach existing
        // records. The marks and the reward state are kept.
        for (int32_t i = 0; i < std::ssize(row->ItemId) && i < std::ssize(set->nItemID); ++i)
            set->nItemID[static_cast<size_t>(i)] = groupOf(player, row->ItemId[i]);
    }
    for (const auto* const row : tables.Query("dwVisible != 0", tables.mTableClothBook)) {
        const auto costume = placeFor(record.ClothBook, row->dwID);
        if (costume != record.ClothBook.end()) costume->nID = row->dwID;
    }
    collectSets(player);
}

void server::collectSets(Player& player)
{
    std::set<int32_t> groups;
    for (const _ITEM_DATA& item : player.record.ItemData) groups.insert(groupOf(player, item.nItemID));
    auto& sets = player.record.EquipBook;
    // Counts instead of stopping at the first match, because collect() changes the sets and has to
    // visit each of them. Without a new piece, nothing is sent.
    if (std::ranges::count_if(sets, [&](_EQUIP_BOOK& set) { return collect(set, groups); }) == 0) return;
    // Also true for a reward that was completed earlier and is still unclaimed.
    const bool hasReward =
        std::ranges::find(sets, eEQUIP_BOOK_STATE_REWARD_COMPLETE, &_EQUIP_BOOK::eRewardState) != sets.end();
    player.send(_PACKET_SEND_EQUIP_BOOK_INFO{.EquipBook = sets, .bRewardPossible = hasReward});
}

_ABILITY_INFO server::abilitiesOfCostumes(const _USER_DATA& record)
{
    const auto tables = TableManager::instance();
    _ABILITY_INFO all;
    for (const _CLOTH_BOOK& costume : record.ClothBook) {
        // Levels start at 1 but the data at index 0, so level 3 reads data[2]. Level 0 has to be
        // left out, as it would read index -1.
        const auto* const row = costume.nLevel > 0 ? tables->mTableClothBook.Find(costume.nID) : nullptr;
        const auto* const own =
            row ? tables->mTableClothBookAbility.Find(row->data[costume.nLevel - 1].ability) : nullptr;
        if (own) all.Add(own->info);
    }
    return all;
}
