// Treasures (gibo): levels, enchantment, evolution, their stones, and the stones that collect experience.

#include "server/features/growth/Treasures.h"

#include "net/protocol/packets/Treasures.h"
#include "player/Items.h"
#include "player/Treasures.h"
#include "player/UserItems.h"
#include "server/features/items/Materials.h"
#include "server/net/Answer.h"
#include "tables/rows/GrowthRows.h"
#include "tables/TableHelper.h"

using namespace server;
using enum eITEMTYPE;

namespace
{
const _TABLE_GIBO& rowOf(Player& player, const _GIBO_DATA& treasure)
{
    return found(player.service.tables.mTableGibo.Find(treasure.nID));
}

/// Returns the total experience at which each level begins, and at which the last one ends.
std::vector<uint64_t> levelsOf(Player& player, const _GIBO_DATA& treasure)
{
    TableManager& tables = player.service.tables;
    // Group numbers start at 1, columns at 0.
    const auto column = static_cast<size_t>(rowOf(player, treasure).dwGroup_no - 1);
    // The leading 0 is the start of the first level, so each table row adds the end of one level,
    // which is also the start of the next. The result relies on the order of the rows.
    std::vector<uint64_t> steps{0};
    for (const _TABLE_GIBO_LEVEL* level : tables.Query("dwID != 0", tables.mTableGiboLevel))
        steps.push_back(static_cast<uint64_t>(level->dwGibo[column]));
    return steps;
}

/// Returns the player's treasure with this id. Throws Refusal if the player does not own it.
_GIBO_DATA& own(Player& player, int32_t id)
{
    // Looks the treasure up by its type, then compares the full id: 203 leads to the place of type
    // 200, and is refused if the player's treasure there is at stage 202 or 204.
    const auto treasure = GetGiboData(player.record.GiboData, id - id % 100);
    demand(treasure && treasure->nID == id);
    return *treasure;
}

// The stage's table row decides how many sockets are open, so the array can have more places than
// a request may use.
_STONE_DATA& socketOf(Player& player, _GIBO_DATA& treasure, int32_t socket)
{
    demand(socket >= 0 && socket < rowOf(player, treasure).dwSlot);
    return treasure.StoneData.at(static_cast<size_t>(socket));
}

/// Updates the player's abilities, and sends them, if the changed treasure is active.
void tellAbilities(Player& player, const _GIBO_DATA& changed)
{
    // An inactive treasure adds nothing to the abilities, so changing it needs no update.
    if (changed.nEnable == 1) player.broadcastAbilityUpdate();
}

} // namespace

// ---- State

ANSWER(_PACKET_REQUEST_GIBO_OPEN, _PACKET_RESPONSE_GIBO_OPEN) { reply.GiboData = player.record.GiboData; }
ANSWER(_PACKET_REQUEST_GIBO_INFO, _PACKET_RESPONSE_GIBO_INFO) { reply.GiboData = player.record.GiboData; }

/// Activates a treasure, and deactivates the previous one.
ANSWER(_PACKET_REQUEST_GIBO_ENABLE, _PACKET_RESPONSE_GIBO_ENABLE)
{
    // Looked up before the loop, so a refused request leaves the previous treasure active.
    _GIBO_DATA& chosen = own(player, request.nGiboID);
    for (_GIBO_DATA& treasure : player.record.GiboData) treasure.nEnable = 0;
    chosen.nEnable = 1;
    reply.GiboData = player.record.GiboData;
    player.broadcastAbilityUpdate();
}

ANSWER(_PACKET_REQUEST_GIBO_DISABLE, _PACKET_RESPONSE_GIBO_DISABLE)
{
    // No other treasure takes its place: afterwards the player may have none active, and
    // abilitiesOfTreasures() returns an empty set.
    own(player, request.nGiboID).nEnable = 0;
    reply.GiboData = player.record.GiboData;
    player.broadcastAbilityUpdate();
}

// ---- Upgrades

ANSWER(_PACKET_REQUEST_GIBO_LEVEL_UP, _PACKET_RESPONSE_GIBO_LEVEL_UP)
{
    constexpr int32_t highest = 30;
    _GIBO_DATA& treasure = own(player, request.nGiboID);
    Materials materials(player);
    // The first function admits only experience stones as materials. The second makes each one
    // worth the experience it has collected.
    const Gain gain = choose(
        player, request.nNeedItemSerial, materials,
        [](const _TABLE_ITEM& row) { return row.dwItemType == ITEMTYPE_GIBO_STONE; },
        [](const _ITEM_DATA& stone) { return stone.nExp; });
    // The new level is worked out on a copy and stored only after payment. If a step in between
    // throws, the treasure in the record is unchanged.
    _GIBO_DATA raised = treasure;
    raise(raised, levelsOf(player, treasure), highest, gain.experience);
    payGold(player, gain.gold);
    materials.use(reply.NeedItemData);
    reply.GiboData = treasure = raised;
    tellAbilities(player, treasure);
}

ANSWER(_PACKET_REQUEST_GIBO_ENCHNAT, _PACKET_RESPONSE_GIBO_ENCHNAT)
{
    constexpr int32_t highest = 6;
    _GIBO_DATA& treasure = own(player, request.nGiboID);
    demand(treasure.nEnchant < highest);
    // Rows are numbered from 1001 for an enchantment of 0: a treasure at 4 uses row 1005. The
    // limit above makes 1006 the last row used.
    const auto& step = found(player.service.tables.mTableGiboEnchant.Find(1001 + treasure.nEnchant));
    // The quantity depends on which item is offered. A result of 0 or less means that this step
    // does not accept the item.
    const int32_t needed = step.GetNeedQuantity(player.item(request.nNeedItemSerial).nItemID);
    demand(needed > 0);
    Materials materials(player);
    const _TABLE_ITEM& material = player.rowOf(materials.add(request.nNeedItemSerial, needed));
    const auto column = static_cast<size_t>(rowOf(player, treasure).dwGroup_no - 1);
    // Adds up the table's chance for the treasure's group, the bonus of the material itself, and
    // that of the player's auras.
    const int32_t chance =
        step.dwProbability[column] + static_cast<int32_t>(material.dwItem_Ability_index) + chanceOfAuras(player);
    // Gold and materials are spent before the roll, so a failed attempt costs as much as a
    // successful one.
    payGold(player, step.dwGold);
    materials.use(reply.NeedItemData);
    treasure.nEnchant += player.service.roll(chance);
    reply.GiboData = treasure;
    tellAbilities(player, treasure);
}

ANSWER(_PACKET_REQUEST_GIBO_EVOLUTION, _PACKET_RESPONSE_GIBO_EVOLUTION)
{
    TableManager& tables = player.service.tables;
    _GIBO_DATA& treasure = own(player, request.nGiboID);
    // The next stage has the next id, such as 104 after 103. The requirements are stored under the
    // id of the stage to be reached, not the current one.
    const auto& next = found(tables.mTableGibo.Find(treasure.nID + 1));
    const auto& stage = found(tables.mTableGiboEvolution.Find(next.dwID));
    demand(treasure.nLevel >= stage.dwLevel && treasure.nEnchant >= stage.dwEnchant);
    Materials materials(player);
    // An item id of 0 marks an unused entry.
    for (size_t i = 0; i < stage.dwItemID.size(); ++i)
        if (stage.dwItemID[i] != 0) materials.addKind(stage.dwItemID[i], stage.dwValue[i]);
    payGold(player, stage.dwGold);
    materials.use(reply.NeedItemData);
    // Level returns to 1, while experience and enchantment, not being named here, return to their
    // defaults. The active state and the stones in the sockets are kept. setStage() then adds the
    // id and the abilities of the new stage.
    _GIBO_DATA awakened{.nLevel = 1, .nEnable = treasure.nEnable, .StoneData = treasure.StoneData};
    setStage(awakened, next);
    reply.GiboData = treasure = awakened;
    tellAbilities(player, treasure);
}

// ---- Stones in sockets

ANSWER(_PACKET_REQUEST_GIBO_STONE_SLOT_IN, _PACKET_RESPONSE_GIBO_STONE_SLOT_IN)
{
    _GIBO_DATA& treasure = own(player, request.nGiboID);
    _STONE_DATA& socket = socketOf(player, treasure, request.nSlot);
    Materials materials(player);
    // A copy, because the stone's values are still needed after use() has taken it from the
    // inventory.
    const _ITEM_DATA stone = materials.add(request.nStoneSerial);
    // Checked before use(), so an item of the wrong type is not consumed.
    demand(player.rowOf(stone).dwItemType == ITEMTYPE_ATTRIBUTE_STONE);
    materials.use(reply.StoneData);
    socket = {.nItemID = stone.nItemID, .nLevel = stone.nLevel, .nExp = stone.nExp}; // destroys the previous one
    reply.GiboData = treasure;
    tellAbilities(player, treasure);
}

ANSWER(_PACKET_REQUEST_GIBO_STONE_SLOT_OUT, _PACKET_RESPONSE_GIBO_STONE_SLOT_OUT)
{
    _GIBO_DATA& treasure = own(player, request.nGiboID);
    _STONE_DATA& socket = socketOf(player, treasure, request.nStoneSlot);
    demand(socket.nItemID != 0);
    // give() knows only the item id, so level and experience are copied from the socket by hand.
    // The socket is cleared last, since it is the source of these values.
    _ITEM_DATA& stone = player.give(socket.nItemID);
    stone.nLevel = socket.nLevel;
    stone.nExp = socket.nExp;
    socket = {};
    reply.StoneData = stone;
    reply.GiboData = treasure;
    tellAbilities(player, treasure);
}

ANSWER(_PACKET_REQUEST_GIBO_STONE_LEVEL_UP, _PACKET_RESPONSE_GIBO_STONE_LEVEL_UP)
{
    constexpr int32_t highest = 10;
    _GIBO_DATA& treasure = own(player, request.nGiboID);
    _STONE_DATA& socket = socketOf(player, treasure, request.nStoneSlot);
    demand(socket.nItemID != 0);
    Materials materials(player);
    const Gain gain = choose(player, request.nNeedItemSerial, materials,
                             [](const _TABLE_ITEM& row) { return row.dwItemType == ITEMTYPE_ATTRIBUTE_STONE; });
    _STONE_DATA raised = socket;
    // The level thresholds depend on the stone's item id, unlike those of a treasure, which come
    // from the column of its group. As there, a copy is raised first, so a failed payment changes
    // nothing.
    raise(raised, TableHelper::GetItemGradeExpSet(socket.nItemID), highest, gain.experience);
    payGold(player, gain.gold);
    materials.use(reply.NeedItemData);
    // The socket is part of the treasure, so it must be stored before the treasure is copied into
    // the reply.
    socket = raised;
    reply.GiboData = treasure;
    tellAbilities(player, treasure);
}

// ---- Stones that collect experience

/// Activates or deactivates a stone that collects experience. First deactivates all others: at most one may be active.
ANSWER(_PACKET_REQUEST_GIBO_EXP_STONE_ACTIVE_CHANGE, _PACKET_RESPONSE_GIBO_EXP_STONE_ACTIVE_CHANGE)
{
    _ITEM_DATA& stone = player.item(request.nSerial);
    // Both checks come before the loop, so a refused request does not deactivate the stone in use.
    demand(player.rowOf(stone).dwItemType == ITEMTYPE_GIBO_STONE &&
           (request.nActive == EchoStone::on || request.nActive == EchoStone::off));
    // For these stones, nPropertyRate holds the active state.
    for (const auto& each : GetItemData_ItemTypes(player.record, ITEMTYPE_GIBO_STONE))
        each->nPropertyRate = EchoStone::off;
    // Must follow the loop, which also switches off this stone.
    stone.nPropertyRate = request.nActive;
    reply.ItemData = stone;
}

ANSWER(_PACKET_REQUEST_GIBO_EXP_STONE_ACTIVE_INFO, _PACKET_RESPONSE_GIBO_EXP_STONE_ACTIVE_INFO)
{
    const _ITEM_DATA* const stone = gatheringStone(player);
    // Having no active stone is a refusal here, not an empty reply. The check also protects the
    // dereference below.
    demand(stone);
    reply.ItemData = *stone;
}
