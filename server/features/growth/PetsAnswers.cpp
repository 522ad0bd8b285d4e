// Companions and mounts.

#include "net/protocol/packets/Items.h"
#include "net/protocol/packets/Pets.h"
#include "player/Pets.h"
#include "player/Presets.h"
#include "player/Progress.h"
#include "player/UserItems.h"
#include "server/net/Answer.h"
#include "tables/rows/GrowthRows.h"
#include "tables/rows/ItemRows.h"

using namespace server;

namespace
{
// Registration is refused from this level on, so the threshold lookup reads petinfo at index 10 at
// most.
constexpr int32_t highestLevel = 10;

const _TABLE_Pet& rowOf(Player& player, int32_t petID)
{
    const _TABLE_Pet* const row = player.service.tables.mTablePet.Find(petID);
    if (!row) throw Refusal{ErrorCode::ERROR_TABLE};
    return *row;
}

// Refuses id 0 before the lookup, because records with id 0 are the free places that PET_REGIST
// fills. A record below level 1 is still collecting essences for its first level, and does not
// count as owned.
_PET_DATA& ownPet(Player& player, int32_t petID)
{
    const auto pet = petID != 0 ? GetPet(player.record, petID) : nullptr;
    if (!pet || pet->nLevel < 1) throw Refusal{ErrorCode::ERROR_OWN};
    return *pet;
}

/// Returns the index of the pet's slot: companions and mounts have one each. Throws Refusal if the player does not own the pet.
size_t placeOf(Player& player, int32_t petID)
{
    ownPet(player, petID);
    const bool isMount = ePETTYPE(rowOf(player, petID).dwpet_Type) == ePETTYPE::PETTYPE_RIDE;
    return static_cast<size_t>(+(isMount ? ePETSLOT::PETSLOT_RIDE : ePETSLOT::PETSLOT_SPAWN));
}

// Returns a reference into the record, so that callers can change the slot. placeOf() checks the
// ownership on the way.
int32_t& summoned(Player& player, int32_t petID) { return player.record.nSummonPet[placeOf(player, petID)]; }

_DECK_DATA& presetOf(Player& player, int32_t index)
{
    auto& decks = player.record.DeckData;
    // The index comes from the request. std::cmp_greater_equal compares it with the unsigned size
    // without converting it first.
    if (index < 0 || std::cmp_greater_equal(index, decks.size())) throw Refusal{ErrorCode::ERROR_CONDITION};
    return decks[static_cast<size_t>(index)];
}

/// Returns the pet with its equipment.
_PET_DATA describe(const Player& player, const _PET_DATA& pet)
{
    // Fills in the items on a copy, so the record itself keeps its serials and is not changed. A
    // serial of 0, or one that finds no item, leaves the entry as it was.
    _PET_DATA all = pet;
    for (size_t i = 0; i < all.nEquipPetItem.size(); ++i)
        if (const auto item = pet.nEquipPetItem[i] ? GetItemData(player.record, pet.nEquipPetItem[i]) : nullptr)
            all.EquipPetItem[i] = *item;
    return all;
}

int32_t& equipmentOf(_PET_DATA& pet, ePETEQUIPSLOT slot)
{
    if (+slot < 0 || std::cmp_greater_equal(+slot, pet.nEquipPetItem.size())) throw Refusal{ErrorCode::ERROR_CONDITION};
    return pet.nEquipPetItem[static_cast<size_t>(+slot)];
}

bool fits(eEQUIPTYPE type, ePETEQUIPSLOT slot)
{
    // A ring fits two slots. Each other type fits just the one that FirstPetSlot() returns.
    if (type == eEQUIPTYPE::EQUIPTYPE_PET_RING)
        return slot == ePETEQUIPSLOT::PETEQUIPSLOT_PET_RING_1 || slot == ePETEQUIPSLOT::PETEQUIPSLOT_PET_RING_2;
    return FirstPetSlot(type) == +slot;
}
} // namespace

// ---- Levels

ANSWER(_PACKET_REQUEST_PET_REGIST, _PACKET_RESPONSE_PET_REGIST)
{
    _ITEM_DATA& essence = player.item(request.nSerial);
    const _TABLE_Pet& row = rowOf(player, essence.nItemID); // items and pets share their ids
    auto pet = GetPet(player.record, row.dwID);
    // A pet that is not in the record yet takes a free place. If there is none, the request is
    // refused before the essence is taken.
    if (!pet) pet = GetPet(player.record, 0);
    if (!pet || pet->nLevel >= highestLevel) throw Refusal{ErrorCode::ERROR_CONDITION};

    pet->nPetID = row.dwID;
    ++pet->nCount;
    // Copied before take(), so the reply does not depend on what remains of the stack. The copy's
    // count is lowered by hand to match.
    reply.ItemData = essence;
    --reply.ItemData.nCount;
    player.take(essence);
    // The table value at index level + 1 is the number of essences for the next level: a pet at
    // level 0 reaches level 1 when nCount is at least petinfo[1].value. The count then starts
    // again at 0, so one essence raises the pet by one level at most.
    if (pet->nCount >= row.petinfo[static_cast<size_t>(pet->nLevel) + 1].value) {
        ++pet->nLevel;
        pet->nCount = 0;
        player.broadcastAbilityUpdate(true);
    }
    reply.PetData = describe(player, *pet);
    reply.nEquipPet = CurrentDeck(player.record).nEquipPet;
}

// ---- Presets

ANSWER(_PACKET_REQUEST_PET_EQUIP, _PACKET_RESPONSE_PET_EQUIP)
{
    _DECK_DATA& preset = presetOf(player, request.nPreset);
    // Refers into the preset, so the assignment below must come before nEquipPet is copied into
    // the reply. placeOf() has already refused a pet that the player does not own.
    int32_t& place = preset.nEquipPet[placeOf(player, request.nPetID)];
    if (IsPetAdventure(player.record, request.nPetID)) throw Refusal{ErrorCode::ERROR_CONDITION};
    place = request.nPetID;
    reply.nPetID = request.nPetID;
    reply.nEquipPet = preset.nEquipPet;
    reply.nPreset = request.nPreset;
}

ANSWER(_PACKET_REQUEST_PET_UNEQUIP, _PACKET_RESPONSE_PET_UNEQUIP)
{
    _DECK_DATA& preset = presetOf(player, request.nPreset);
    int32_t& place = preset.nEquipPet[placeOf(player, request.nPetID)];
    // The slot may hold another pet of the same kind, which must stay.
    if (place != request.nPetID) throw Refusal{ErrorCode::ERROR_OWN};
    place = 0;
    reply.nPetID = request.nPetID;
    reply.nEquipPet = preset.nEquipPet;
    reply.nPreset = request.nPreset;
}

// ---- Equipment

ANSWER(_PACKET_REQUEST_PET_ITEM_EQUIP, _PACKET_RESPONSE_PET_ITEM_EQUIP)
{
    _PET_DATA& pet = ownPet(player, request.nPetID);
    const eEQUIPTYPE type = player.rowOf(player.item(request.nSerial)).dwEquipItemType;
    int32_t& worn = equipmentOf(pet, request.ePetequipSlot);
    // The item must suit the slot and the type of this pet, and must not be worn by a pet already:
    // otherwise one serial could count for two pets or two slots.
    if (!fits(type, request.ePetequipSlot) || +GetPetType(type) != rowOf(player, pet.nPetID).dwpet_Type ||
        GetPetOfItem(player.record.PetData, request.nSerial))
        throw Refusal{ErrorCode::ERROR_CONDITION};
    worn = request.nSerial;
    reply.nEquipPreset = request.nEquipPreset;
    reply.PetData = describe(player, pet);
    player.broadcastAbilityUpdate(true);
}

ANSWER(_PACKET_REQUEST_PET_ITEM_UNEQUIP, _PACKET_RESPONSE_PET_ITEM_UNEQUIP)
{
    _PET_DATA& pet = ownPet(player, request.nPetID);
    int32_t& worn = equipmentOf(pet, request.ePetequipSlot);
    // Without the test for 0, a request with serial 0 would match an empty slot.
    if (worn == 0 || worn != request.nSerial) throw Refusal{ErrorCode::ERROR_OWN};
    worn = 0;
    reply.nEquipPreset = request.nEquipPreset;
    reply.PetData = describe(player, pet);
    player.broadcastAbilityUpdate(true);
}

// ---- Summoning

ANSWER(_PACKET_REQUEST_PET_SUMMON, _PACKET_RESPONSE_PET_SUMMON)
{
    int32_t& place = summoned(player, request.nPetID);
    const auto& preset = player.record.DeckData.at(player.record.nDeckPreset).nEquipPet;
    if (player.point(ePOINT::HP) <= 0) throw Refusal{ErrorCode::ERROR_NOT_PLAYSTATE};
    // Just the pets in the current preset can be summoned. Companion and mount have separate
    // places, so summoning one does not replace the other.
    demand(std::ranges::find(preset, request.nPetID) != preset.end());
    place = request.nPetID;
    reply.nPetID = request.nPetID;
    reply.nSummonPet = player.record.nSummonPet;
    player.broadcastUpdate(true);
}

ANSWER(_PACKET_REQUEST_PET_DESUMMON, _PACKET_RESPONSE_PET_DESUMMON)
{
    int32_t& place = summoned(player, request.nPetID);
    // An empty place is answered as a success. The request is refused if another pet is there.
    if (place != 0 && place != request.nPetID)
        throw Refusal{ErrorCode::ERROR_OWN}; // 0: dismissed at the player's death
    place = 0;
    reply.nPetID = request.nPetID;
    reply.nSummonPet = player.record.nSummonPet;
    player.broadcastUpdate(true);
}
