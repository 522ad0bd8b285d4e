// Smithy and workshop: upgrades and crafting.

#include "engine/Random.h"
#include "net/protocol/packets/Items.h"
#include "net/protocol/packets/Upgrades.h"
#include "net/protocol/packets/World.h"
#include "player/Pets.h"
#include "player/Presets.h"
#include "player/UserItems.h"
#include "server/accounts/AccessControl.h"
#include "server/features/items/Materials.h"
#include "server/features/items/RareItems.h"
#include "server/features/quests/Quests.h"
#include "server/net/Answer.h"
#include "tables/rows/ItemRows.h"
#include "tables/rows/UpgradeRows.h"
#include "tables/TableHelper.h"

#include <algorithm>
#include <map>

using namespace server;

namespace
{
/// Adds experience to an item or stone. The level rises as the experience table of the item says, but not above `highest`.
template <class Thing> void raise(Player& player, Thing& thing, int32_t highest, int64_t experience)
{
    // Qualified, because the overload in this namespace hides the one with the table. nExp is a
    // total over all levels, and anything beyond the start of the highest level is lost. With
    // steps 0, 100, 300, 600 and a limit of 3, an item with 50 that gains 100 has 150 and level 2;
    // if it gains 500, it stops at 300 and level 3. An item that is already at the limit is
    // refused.
    server::raise(thing, TableHelper::GetItemGradeExpSet(thing.nItemID), highest, experience);
}

/// Updates the player's abilities if the changed item is equipped.
void tellChange(Player& player, int32_t serial)
{
    if (IsWorn(player.record, serial)) player.broadcastUpdate(true);
}

/// Replaces an item by a new one, also in the presets. Returns the old one with a count of 0, for the client.
_ITEM_DATA replace(Player& player, _ITEM_DATA& item, const _ITEM_DATA& made)
{
    _ITEM_DATA before = item;
    before.nCount = 0;
    item = made;
    // A new serial makes this a different item for the client. The slot stays the same, so after
    // the call the reference of the caller shows the new item.
    item.nSerial = ++player.record.nSerial;
    item.nCount = 1;
    // Presets and pets refer to items by serial, so the references to the old serial have to
    // follow, or they would point to an item that no longer exists.
    for (_DECK_DATA& deck : player.record.DeckData) {
        std::ranges::replace(deck.nEquipItem, before.nSerial, item.nSerial);
        std::ranges::replace(deck.nEquipCostume, before.nSerial, item.nSerial);
        std::ranges::replace(deck.nEquipCouple, before.nSerial, item.nSerial);
    }
    if (IsWorn(player.record, item.nSerial)) player.send(_PACKET_SEND_DECK_INFO{.DeckData = player.record.DeckData});
    if (const auto pet = GetPetOfItem(player.record.PetData, before.nSerial)) {
        std::ranges::replace(pet->nEquipPetItem, before.nSerial, item.nSerial);
        player.send(_PACKET_BROADCAST_PET_UPDATE{.PetData = *pet});
    }
    tellChange(player, item.nSerial);
    return before;
}

/// Returns the item in the next grade: level and enchantment start again.
_ITEM_DATA asNextGrade(const Player& player, _ITEM_DATA item, int32_t id)
{
    // Works on a copy, so the caller's item stays as it is until replace(). Fields that are not
    // reset here, such as stones, transcendence and random abilities, carry over.
    item.nItemID = id;
    item.nLevel = 1;
    item.nExp = item.nEnchant = 0;
    player.rowOf(item);
    return item;
}

bool isJewellery(eMATERIALTYPE type)
{
    return type >= eMATERIALTYPE::MATERIALTYPE_ID && type <= eMATERIALTYPE::MATERIALTYPE_EARRING;
}

bool isEquipment(const _TABLE_ITEM& row) { return row.dwItemType == eITEMTYPE::ITEMTYPE_EQUIP; }

/// Returns the base success chance of an enchantment for an item grade from 1 to 7, in 1/10,000. 0 for other grades.
int32_t chanceOf(const _TABLE_ENCHANT& step, uint32_t grade)
{
    const int32_t chances[] = {step.dwprobabilityd, step.dwprobabilityc,  step.dwprobabilityb, step.dwprobabilitya,
                               step.dwprobabilitys, step.dwprobabilitysr, step.dwprobabilityur};
    // Grade 1 reads the first entry. The check for at least 1 keeps grade 0 from wrapping around
    // in the subtraction.
    return grade >= 1 && grade <= std::size(chances) ? chances[grade - 1] : 0;
}
} // namespace

// ---- Levels

ANSWER(_PACKET_REQUEST_ITEM_LEVEL_UP, _PACKET_RESPONSE_ITEM_LEVEL_UP)
{
    _ITEM_DATA& item = player.item(request.nItemSerial);
    const _TABLE_ITEM& row = player.rowOf(item);
    demand(isEquipment(row) && row.HasMaterial());
    Materials materials(player, item.nSerial);
    const Gain gain = choose(player, request.nNeedItemSerial, materials, [&](const _TABLE_ITEM& material) {
        const bool isMaterial = material.dwItemType == eITEMTYPE::ITEMTYPE_MATERIAL;
        return (isEquipment(material) || isMaterial) &&
               (material.dwmaterialType == row.dwmaterialType ||
                (material.dwmaterialType == eMATERIALTYPE::MATERIALTYPE_ACCESSORY && isJewellery(row.dwmaterialType)));
    });
    // The raise happens on a copy. It is written back after raise() and payGold(), both of which
    // can refuse, so a refusal leaves the item, the gold and the materials as they were.
    _ITEM_DATA raised = item;
    // Each transcendence adds two levels to the limit: a maximum of 30 and two transcendences
    // allow level 34.
    raise(player, raised, row.MaxLevel() + 2 * item.nTranscend, gain.experience);
    payGold(player, gain.gold);
    reply.ItemData = item = raised;
    materials.use(reply.NeedItemData);
    tellChange(player, item.nSerial);
    Quests(player).count(eQUESTTRIGGER::QUESTTRIGGER_ITEM_LEVELUP, 0);
}

/// Adds experience to a stone in the inventory or in an item's socket. Consumes other stones for this.
ANSWER(_PACKET_REQUEST_STONE_LEVEL_UP, _PACKET_RESPONSE_STONE_LEVEL_UP)
{
    constexpr int32_t highest = 10;
    _ITEM_DATA& item = player.item(request.nItemSerial);
    const bool isInSocket = request.nStoneSlot != -1;
    demand(!isInSocket || (request.nStoneSlot >= 0 && std::cmp_less(request.nStoneSlot, item.StoneData.size())));
    _ITEM_DATA raised = item;
    // Refers into the copy, so raising the socket changes `raised`. For a stone in the inventory,
    // slot 0 is a mere placeholder and stays untouched.
    _STONE_DATA& socket = raised.StoneData[isInSocket ? static_cast<size_t>(request.nStoneSlot) : 0];
    const _TABLE_ITEM* const stone =
        player.service.tables.mTableItem.Find(isInSocket ? socket.nItemID : raised.nItemID);
    demand(stone && stone->dwItemType == eITEMTYPE::ITEMTYPE_ATTRIBUTE_STONE);
    Materials materials(player, item.nSerial);
    const Gain gain = choose(player, request.nNeedItemSerial, materials, [&](const _TABLE_ITEM& material) {
        return material.dwItemType == eITEMTYPE::ITEMTYPE_ATTRIBUTE_STONE &&
               material.dwmaterialType == stone->dwmaterialType;
    });
    // Two calls, since a stone in a socket and one in the inventory have different types. Both end
    // up in `raised`, which is written back after the payment.
    isInSocket ? raise(player, socket, highest, gain.experience) : raise(player, raised, highest, gain.experience);
    payGold(player, gain.gold);
    reply.ItemData = item = raised;
    materials.use(reply.NeedItemData);
    tellChange(player, item.nSerial);
}

// ---- Enchantments

ANSWER(_PACKET_REQUEST_ITEM_ENCHNAT, _PACKET_RESPONSE_ITEM_ENCHNAT)
{
    constexpr int32_t highest = 40;
    _ITEM_DATA& item = player.item(request.nItemSerial);
    const _TABLE_ITEM& row = player.rowOf(item);
    demand(row.dwCanUpgrade && item.nEnchant < highest);
    const _TABLE_ENCHANT& step = found(TableHelper::FindEnchantTable(&row, item.nEnchant + 1));
    int32_t chance = chanceOf(step, row.dwGrade) + chanceOfAuras(player);

    // Checks a material and adds its bonus to the chance now, but returns a function that consumes
    // it later. This way, a refusal over a later material or the gold costs nothing. The bonus
    // counts once, whatever the count is.
    const auto use = [&](int32_t serial, int32_t count, _ITEM_DATA& left) {
        Materials material(player, item.nSerial);
        chance += static_cast<int32_t>(player.rowOf(material.add(serial, count)).dwItem_Ability_index);
        return [material, &left]() mutable { material.use(left); };
    };
    const int32_t needed = step.GetNeedQuantity(player.item(request.nNeedItemSerial).nItemID);
    demand(needed > 0);
    std::vector<std::function<void()>> uses{use(request.nNeedItemSerial, needed, reply.NeedItemData)};
    const bool isProtected = request.nDefenseItemSerial != 0;
    if (isProtected) {
        demand(!step.dwdefense_item.empty() &&
               player.item(request.nDefenseItemSerial).nItemID == step.dwdefense_item[0]);
        uses.push_back(use(request.nDefenseItemSerial, 1, reply.DefenseItemData));
    }
    if (request.nLuckyItemSerial != 0) {
        demand(step.IsDefenseItem(player.item(request.nLuckyItemSerial).nItemID, 1));
        uses.push_back(use(request.nLuckyItemSerial, 1, reply.LuckyItemData));
    }
    payGold(player, step.dwgold);
    for (const auto& take : uses) take();
    // Gold and materials are gone by now, whatever the result. Without protection, a failure
    // lowers the enchantment, but not below 0: from 2, with a dwdown_1 of 3, it drops to 0.
    if (player.service.roll(chance))
        ++item.nEnchant;
    else if (!isProtected)
        item.nEnchant = std::max(0, item.nEnchant - static_cast<int32_t>(step.dwdown_1));
    reply.ItemData = item;
    tellChange(player, item.nSerial);
    Quests(player).count(eQUESTTRIGGER::QUESTTRIGGER_ITEM_ENCHANT, 0);
}

// ---- Next grade, which has the next item id

ANSWER(_PACKET_REQUEST_ITEM_EVOLUTION, _PACKET_RESPONSE_ITEM_EVOLUTION)
{
    _ITEM_DATA& item = player.item(request.nItemSerial);
    const _TABLE_ITEM& row = player.rowOf(item);
    const _TABLE_EVOLUTION& step = found(TableHelper::FindEvolutionTable(&row, static_cast<int32_t>(row.dwGrade) + 1));
    demand(isEquipment(row) && row.dwevolutiont_index != 0 && std::cmp_greater_equal(item.nEnchant, step.dwenchant) &&
           std::cmp_greater_equal(item.nLevel, step.dwlevel));
    const _ITEM_DATA evolved = asNextGrade(player, item, item.nItemID + 1);
    Materials materials(player, item.nSerial);
    // For each material of the recipe, takes the first listed serial whose item has the wanted id.
    // This one stack has to hold the full count, because a second stack of the same kind is not
    // tried.
    step.GetItem([&](int32_t id, int32_t count) {
        const auto given = std::ranges::find_if(
            request.nNeedItemSerial, [&](int32_t serial) { return serial && player.item(serial).nItemID == id; });
        demand(given != request.nNeedItemSerial.end());
        materials.add(*given, count);
    });
    payGold(player, step.dwGold);
    materials.use(reply.NeedItemData);
    reply.ItemData = replace(player, item, evolved);
    // replace() wrote the new item into the same slot, so `item` is the evolved one from here on.
    reply.EvolutionItemData = item;
    ++player.record.HonorData.nEvolutioncount;
}

ANSWER(_PACKET_REQUEST_STONE_EVOLUTION, _PACKET_RESPONSE_STONE_EVOLUTION)
{
    _ITEM_DATA& stone = player.item(request.nItemSerial);
    const _TABLE_ITEM& row = player.rowOf(stone);
    const _TABLE_STONE_EVOLUTION& step =
        found(TableHelper::FindStoneEvolutionTable(static_cast<int32_t>(row.dwGrade) + 1));
    demand(row.dwItemType == eITEMTYPE::ITEMTYPE_ATTRIBUTE_STONE && std::cmp_greater_equal(stone.nLevel, step.dwlevel));
    // Starts from an empty record instead of asNextGrade(): besides the new id and level, the lock
    // alone carries over. replace() sets the serial and the count.
    const _ITEM_DATA evolved{.nItemID = stone.nItemID + 1, .nLevel = 1, .nLock = stone.nLock};
    player.rowOf(evolved);
    payGold(player, step.dwGold);
    reply.ItemData = replace(player, stone, evolved);
    reply.EvolutionItemData = stone;
}

/// Combines two items of the same level, 30 or higher, into one item of the next grade. The stones in the second item are lost.
ANSWER(_PACKET_REQUEST_ITEM_COMBINE, _PACKET_RESPONSE_ITEM_COMBINE)
{
    constexpr int32_t needed = 30;
    _ITEM_DATA& item = player.item(request.nItemSerial);
    const _TABLE_ITEM& row = player.rowOf(item);
    Materials materials(player, item.nSerial);
    const _ITEM_DATA& other = materials.add(request.nMaterialSerial);
    const _TABLE_ITEM& otherRow = player.rowOf(other);
    // Both levels are covered by one minimum, as they have to be equal. An item with a
    // dwitemcombineid of 0 cannot be combined.
    demand(row.dwitemcombineid != 0 && item.nLevel >= needed && other.nLevel == item.nLevel &&
           otherRow.dwmaterialType == row.dwmaterialType && otherRow.dwGrade == row.dwGrade);
    const _ITEM_DATA combined = asNextGrade(player, item, static_cast<int32_t>(row.dwitemcombineid));
    payGold(player, otherRow.dwitemcombinegold);
    materials.use(reply.MaterialItemData);
    reply.ItemData = replace(player, item, combined);
    reply.ComposeItemData = item;
    ++player.record.HonorData.nCombinecount;
}

// ---- Transcendence, properties, random options

ANSWER(_PACKET_REQUEST_ITEM_TRANSCEND, _PACKET_RESPONSE_ITEM_TRANSCEND)
{
    constexpr uint32_t lowestGrade = 6;
    constexpr int32_t highest = 5;
    _ITEM_DATA& item = player.item(request.nItemSerial);
    const _TABLE_ITEM& row = player.rowOf(item);
    Materials materials(player, item.nSerial);
    const _TABLE_ITEM& material = player.rowOf(materials.add(request.nNeedItemSerial));
    // Group 0 is excluded, or two items without a group would fit each other.
    demand(isEquipment(row) && row.dwGrade >= lowestGrade && item.nTranscend < highest &&
           row.dwtranscendenceGroup != 0 && material.dwtranscendenceGroup == row.dwtranscendenceGroup);
    // The price is that of the step to reach: the first transcendence reads row 1.
    payGold(player, found(player.service.tables.mTableTranscendence.Find(item.nTranscend + 1)).dwgold);
    materials.use(reply.NeedItemData);
    ++item.nTranscend;
    reply.ItemData = item;
    tellChange(player, item.nSerial);
}

/// Tries to raise the level of the item's property. A failure increases the chance of the next attempt.
ANSWER(_PACKET_REQUEST_ITEM_PROPERTY, _PACKET_RESPONSE_ITEM_PROPERTY)
{
    constexpr int32_t highest = 7;
    _ITEM_DATA& item = player.item(request.nItemSerial);
    const _TABLE_ITEM& row = player.rowOf(item);
    Materials materials(player, item.nSerial);
    const _TABLE_ITEM& material = player.rowOf(materials.add(request.nNeedItemSerial));
    demand(isEquipment(row) && row.dwitem_Property_Ab_Id != 0 && item.nPropertyLevel < highest &&
           (material.dwItemType == eITEMTYPE::ITEMTYPE_PROPERTY ||
            material.dwitem_Property_Ab_Id == row.dwitem_Property_Ab_Id));
    float chance = 0, kept = 0; // in percent
    int32_t gold = 0;
    // The call fills in `chance`, `kept` and `gold`. An item at property level 0 uses the values
    // of level 1.
    TableHelper::GetItemPropertEnchant(static_cast<int32_t>(row.dwGrade), std::max(1, item.nPropertyLevel),
                                       static_cast<int32_t>(material.dwGrade), chance, kept, gold);
    demand(chance > 0);
    payGold(player, gold);
    materials.use(reply.NeedItemData);
    // Percent times 100 gives 1/10,000, which is also the unit of nPropertyRate. With a chance of
    // 12.5 and a saved rate of 300, the roll is for 1,550. A failure with `kept` at 2.5 saves
    // another 250, and a success clears it all.
    if (player.service.roll(static_cast<int32_t>(chance * 100) + item.nPropertyRate)) {
        ++item.nPropertyLevel;
        item.nPropertyRate = 0;
    } else {
        item.nPropertyRate += static_cast<int32_t>(kept * 100);
    }
    reply.ItemData = item;
    tellChange(player, item.nSerial);
}

/// Replaces the item's random abilities with newly drawn ones, without duplicates.
ANSWER(_PACKET_REQUEST_ITEM_RANDOM_CHANGE, _PACKET_RESPONSE_ITEM_RANDOM_CHANGE)
{
    constexpr int32_t price = 10006; // shop id
    _ITEM_DATA& item = player.item(request.nSerial);
    const _TABLE_ITEM& row = player.rowOf(item);
    demand(isEquipment(row) && row.dwItem_Random_Ability_index != 0);
    std::vector<int32_t> options;
    // The options of a group have consecutive ids from this index, and the first id without a row
    // ends the list. A new row that closes the gap to the next group would join the two.
    for (auto id = static_cast<int32_t>(row.dwItem_Random_Ability_index);
         player.service.tables.mTablePropertyAbility.Find(id); ++id)
        options.push_back(id);
    std::ranges::shuffle(options, Random::engine());
    player.payFor(price);
    item.nRandomAbility = {};
    // With 12 options, 5 slots and a maximum of 3, 3 are drawn. The slots behind them stay empty,
    // since the line above cleared the old abilities.
    const size_t count = std::min({options.size(), item.nRandomAbility.size(), size_t(row.dwItem_Random_Max)});
    std::copy_n(options.begin(), count, item.nRandomAbility.begin());
    reply.ItemData = item;
    tellChange(player, item.nSerial);
}

// ---- Crafting and dismantling

/// Crafts an item. A failure consumes the materials, too.
ANSWER(_PACKET_REQUEST_ITEM_COMBINE_MAKING, _PACKET_RESPONSE_ITEM_COMBINE_MAKING)
{
    const _TABLE_ITEM_COMBINE& recipe = found(player.service.tables.mTableItemCombine.Find(request.nCombineIndex));
    demand(request.nCount == 1);
    // Room is checked before anything is paid, because the item is given last, when the materials
    // are already gone.
    if (EmptyInvenSlot(player.record) == -1) throw Refusal{ErrorCode::ERROR_MAX_INVENTORY};
    Materials materials(player, 0);
    for (size_t i = 0; i < recipe.materialID.size(); ++i)
        if (recipe.materialID[i] != 0) materials.addKind(recipe.materialID[i], recipe.materialValue[i]);
    payGold(player, recipe.dwgold);
    materials.use(reply.MaterialItemData);
    reply.nCount = request.nCount;
    // On failure, nResult keeps its initial value, and the reply still lists the used materials.
    if (!player.service.roll(recipe.dwprobability)) return;
    reply.nResult = 1;
    reply.ResultItemData[0] = player.give(recipe.item_id);
    ++player.record.HonorData.nCombinationcount;
    announceRareItem(player, ItemSource::Made, {reply.ResultItemData.data(), 1});
}

ANSWER(_PACKET_REQUEST_ITEM_DESTRUCTION, _PACKET_RESPONSE_ITEM_DESTRUCTION)
{
    Materials materials(player, 0);
    std::map<int32_t, int32_t> results; // count by item id
    int64_t gold = 0;
    for (const int32_t serial : request.nItemSerial) {
        if (serial == 0) continue;
        const _TABLE_ITEM& row = player.rowOf(materials.add(serial));
        const _TABLE_DESTRUCTION& rest = found(player.service.tables.mTableDestruction.Find(row.dwdestruction));
        gold += rest.dwgold;
        // Sums up by item id, so that the same result from several items is given once. Three
        // items with 2 each give one entry of 6.
        results[static_cast<int32_t>(rest.dwItemId1_1)] += static_cast<int32_t>(rest.dwValue1_1);
        if (player.service.roll(static_cast<int32_t>(rest.dwProbability_1)))
            results[static_cast<int32_t>(rest.dwItemId1_2)] += static_cast<int32_t>(rest.dwValue1_2);
    }
    demand(!results.empty());
    const auto before = std::make_unique<const _USER_DATA>(player.record);
    try {
        player.pay(ePOINT::GOLD, static_cast<int32_t>(std::min<int64_t>(gold, INT32_MAX)));
        // Removed before the results are given, so that slots that become empty can take them.
        materials.use(reply.ItemData, ""); // logged below
        for (size_t i = 0; const auto& [id, count] : results) {
            // One list gets the whole stack as it is in the inventory, the other the gained count:
            // a stack of 10 that grew by 6 is listed as 16 and as 6.
            reply.ResultInvenItemData[i] = player.give(id, count);
            reply.ResultItemData[i++] = {.nSerial = -1, .nItemID = id, .nCount = count, .nLevel = 1};
        }
    } catch (const Refusal&) {
        player.record = *before; // roll back: no room or not enough gold
        throw;
    }
    // Runs after the point where a rollback is possible, so that undone losses are not logged. The
    // items are gone from the inventory by now and are looked up in the copy.
    for (const int32_t serial : request.nItemSerial)
        if (serial != 0)
            player.service.accessControl->auditLog.addLoss(player, *GetItemData(*before, serial), "dismantled");
    player.tellCurrencies();
}
