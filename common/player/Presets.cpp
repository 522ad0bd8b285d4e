/*
 * Finds out where items, effects and pets are equipped, counts the pieces of item sets, and
 * applies or logs equipment that the server sends. The presets in DeckData contain only serials
 * and ids; item records are looked up in the player's items. Most queries go through two helpers,
 * which get the slot array to search as a member pointer: findSlot returns a slot, findPreset a
 * preset, and both return -1 if there is no match. UpdateEquip writes to the current preset and
 * also refreshes the stored items.
 */
#include "player/Presets.h"

#include "core/StringMng.h"
#include "engine/Log.h"
#include "net/protocol/records/Creatures.h"
#include "player/Items.h"
#include "player/Pets.h"
#include "player/RecordTables.h"
#include "player/UserItems.h"
#include "tables/rows/ItemRows.h"
#include "tables/TableManager.h"

namespace
{
/// Returns `preset` if it is a valid index, otherwise 0.
size_t presetOf(const _USER_DATA& user, int32_t preset)
{
    // Thanks to this fallback, callers can index DeckData with the result without a check of their
    // own.
    return preset >= 0 && static_cast<size_t>(preset) < user.DeckData.size() ? preset : 0;
}

template <size_t N> int32_t indexOf(const std::array<int32_t, N>& slots, int32_t value)
{
    const auto found = std::ranges::find(slots, value);
    return found == slots.end() ? -1 : static_cast<int32_t>(found - slots.begin());
}

template <class Slots>
int32_t findSlot(const _USER_DATA& user, Slots _DECK_DATA::*slots, int32_t serial, bool allPresets)
{
    // Free slots contain 0, so a search for it would report the first free slot.
    if (serial == 0) return -1;
    if (!allPresets) return indexOf(CurrentDeck(user).*slots, serial);
    // Presets are searched in array order, without preferring the current one. The result does not
    // tell which preset matched; findPreset does.
    for (const _DECK_DATA& deck : user.DeckData)
        if (const int32_t slot = indexOf(deck.*slots, serial); slot != -1) return slot;
    return -1;
}

template <class Slots> int32_t findPreset(const _USER_DATA& user, Slots _DECK_DATA::*slots, int32_t value)
{
    if (value == 0) return -1; // marks free slots
    const size_t current = presetOf(user, user.nDeckPreset);
    // The current preset comes first, so an item equipped in presets 0 and 2 gives 2 while 2 is
    // current. The fixed indices require at least three presets.
    for (size_t i : {current, size_t(0), size_t(1), size_t(2)})
        if (indexOf(user.DeckData[i].*slots, value) != -1) return static_cast<int32_t>(i);
    return -1;
}

/// Counts the equipped pieces of a set for IsEquipSetItem. `itemOf` returns the item in each of the four slots, or null.
template <class ItemOf>
int32_t countSet(uint32_t setID, std::array<bool, 4>& worn, int32_t& lowestEnchant, ItemOf itemOf)
{
    worn = {};
    // Start value for the minimum below. It never reaches the caller, because an incomplete set is
    // reset to 0 at the end.
    lowestEnchant = std::numeric_limits<int32_t>::max();
    for (size_t i = 0; i < worn.size(); ++i) {
        const _ITEM_DATA* item = itemOf(i);
        const _TABLE_ITEM* row;
        // The order matters: the item must exist before it is looked up, and `row` can be read
        // only after a successful lookup.
        if (!item || !TryGetTable(*item, row) || row->dwitem_Set_item_Ab_Id != setID) continue;
        worn[i] = true;
        lowestEnchant = std::min(lowestEnchant, item->nEnchant);
    }
    const auto count = static_cast<int32_t>(std::ranges::count(worn, true));
    // The enchant counts only for a complete set: 7, 5, 9 and 6 give 5, while three pieces give 0,
    // whatever their enchants.
    if (count < 4) lowestEnchant = 0;
    return count;
}
} // namespace

_DECK_DATA& CurrentDeck(_USER_DATA& user) { return user.DeckData[presetOf(user, user.nDeckPreset)]; }
const _DECK_DATA& CurrentDeck(const _USER_DATA& user) { return user.DeckData[presetOf(user, user.nDeckPreset)]; }
/// Returns the preset for the arena, or the current one if none is set.
const _DECK_DATA& ArenaDeck(const _USER_DATA& user)
{
    // Only a negative value means "not set". One that is too large selects preset 0, not the
    // current preset.
    return user.nArenaDeckPreset < 0 ? CurrentDeck(user) : user.DeckData[presetOf(user, user.nArenaDeckPreset)];
}

// ---- Slots of equipped items

int32_t GetEquipSlot(const _USER_DATA& user, int32_t serial, bool allPresets)
{
    return findSlot(user, &_DECK_DATA::nEquipItem, serial, allPresets);
}

int32_t GetEquipCostumeSlot(const _USER_DATA& user, int32_t serial, bool allPresets)
{
    return findSlot(user, &_DECK_DATA::nEquipCostume, serial, allPresets);
}

int32_t GetEquipCoupleSlot(const _USER_DATA& user, int32_t serial, bool allPresets)
{
    return findSlot(user, &_DECK_DATA::nEquipCouple, serial, allPresets);
}

int32_t GetEquipSlotEffect(const _USER_DATA& user, int32_t serial, bool allPresets)
{
    return findSlot(user, &_DECK_DATA::nEquipEffect, serial, allPresets);
}

bool IsEquip(const _USER_DATA& user, int32_t serial, bool allPresets, bool costume)
{
    return GetEquipSlot(user, serial, allPresets) != -1 ||
           (costume && GetEquipCostumeSlot(user, serial, allPresets) != -1);
}

bool IsWorn(const _USER_DATA& user, int32_t serial)
{
    // Covers the equipment, costumes and couple items of all presets, and the equipment of pets,
    // but not nEquipEffect.
    return IsEquip(user, serial, true, true) || GetEquipCoupleSlot(user, serial, true) != -1 ||
           GetPetOfItem(user.PetData, serial);
}

bool IsImproved(const _ITEM_DATA& item)
{
    const _TABLE_ITEM* const row = TableManager::instance()->mTableItem.Find(item.nItemID);
    // A stone that is off has 0 when new and 1 after switching, and neither is an improvement. The
    // item type is checked because nPropertyRate has other meanings for other items.
    const bool isSwitchedOff =
        item.nPropertyRate == EchoStone::off && row && row->dwItemType == eITEMTYPE::ITEMTYPE_GIBO_STONE;
    // The item in its original state. Slot, lock and expiry are no improvements.
    const _ITEM_DATA asNew{.nSerial = item.nSerial,
                           .nItemID = item.nItemID,
                           .nCount = item.nCount,
                           .nExp = std::min(item.nExp, 1),
                           .nLevel = std::min(item.nLevel, 1),
                           .nPropertyRate = isSwitchedOff ? EchoStone::off : 0,
                           .nLock = item.nLock,
                           .dtExpireTime = item.dtExpireTime};
    // Fields that asNew does not copy have their defaults, so an enchant, a random option or a
    // stone makes the item improved. Level 1 passes, as min(1, 1) is 1; level 2 becomes 1 and
    // differs. A new field of _ITEM_DATA counts as an improvement unless it is copied there.
    return !Equals2(item, asNew);
}

std::array<Held<_ITEM_DATA>, +eCOSTUMESLOT::TOTAL_COSTUMESLOT> GetItemData_EquipCostume(const _USER_DATA& user)
{
    std::array<Held<_ITEM_DATA>, +eCOSTUMESLOT::TOTAL_COSTUMESLOT> items;
    // The result keeps the order of the slots and can be indexed by eCOSTUMESLOT. nEquipCostume
    // must not be longer than the result, since transform does not check this.
    std::ranges::transform(CurrentDeck(user).nEquipCostume, items.begin(),
                           [&](int32_t serial) { return GetItemData(user, serial); });
    return items;
}

int32_t GetPreset_EquipItem(const _USER_DATA& user, int32_t serial)
{
    return findPreset(user, &_DECK_DATA::nEquipItem, serial);
}

int32_t GetPreset_EquipCostume(const _USER_DATA& user, int32_t serial)
{
    return findPreset(user, &_DECK_DATA::nEquipCostume, serial);
}

int32_t GetPreset_EquipCouple(const _USER_DATA& user, int32_t serial)
{
    return findPreset(user, &_DECK_DATA::nEquipCouple, serial);
}

int32_t PresetOrder(const _USER_DATA& user, const _ITEM_DATA& item)
{
    // Ranks the item: 3 in the current preset, 2 in another one, 1 on a pet, 0 otherwise. Couple
    // slots do not count.
    int32_t preset = GetPreset_EquipItem(user, item.nSerial);
    if (preset == -1) preset = GetPreset_EquipCostume(user, item.nSerial);
    // Compares addresses, not indices, because CurrentDeck replaces an invalid nDeckPreset by 0. A
    // comparison with nDeckPreset would then miss the current preset.
    if (preset != -1) return &user.DeckData[preset] == &CurrentDeck(user) ? 3 : 2;
    return GetPetOfItem(user.PetData, item.nSerial) ? 1 : 0;
}

// ---- Pets

int32_t GetDeckIndex(const _USER_DATA& user, int32_t petID) { return findPreset(user, &_DECK_DATA::nEquipPet, petID); }
bool IsEquipPet(const _USER_DATA& user, int32_t petID) { return GetDeckIndex(user, petID) != -1; }
// nSummonPet belongs to the player and not to a preset, so the answer does not depend on the
// current preset.
bool IsSummonPet(const _USER_DATA& user, int32_t petID) { return indexOf(user.nSummonPet, petID) != -1; }

// ---- Slots by item type

int32_t FirstPetSlot(eEQUIPTYPE type)
{
    using enum ePETEQUIPSLOT;
    switch (type) {
    case eEQUIPTYPE::EQUIPTYPE_PET_NECKRACE: return +PETEQUIPSLOT_NECKRACE;
    // The pet is not consulted, so this slot is returned even if it is taken.
    case eEQUIPTYPE::EQUIPTYPE_PET_RING: return +PETEQUIPSLOT_PET_RING_1;
    case eEQUIPTYPE::EQUIPTYPE_PET_HELMET: return +PETEQUIPSLOT_PET_HELMET;
    case eEQUIPTYPE::EQUIPTYPE_PET_SADDLE: return +PETEQUIPSLOT_PET_SADDLE;
    case eEQUIPTYPE::EQUIPTYPE_PET_ARMOR: return +PETEQUIPSLOT_PET_ARMOR;
    case eEQUIPTYPE::EQUIPTYPE_PET_BOOTS: return +PETEQUIPSLOT_PET_BOOTS;
    default: return -1;
    }
}

int32_t GetCostumeSlot(eEQUIPTYPE type)
{
    switch (type) {
    case eEQUIPTYPE::EQUIPTYPE_COSTUME_1: return +eCOSTUMESLOT::COSTUMESLOT_HELMET;
    case eEQUIPTYPE::EQUIPTYPE_COSTUME_2: return +eCOSTUMESLOT::COSTUMESLOT_ARMOR;
    case eEQUIPTYPE::EQUIPTYPE_COSTUME_3: return +eCOSTUMESLOT::COSTUMESLOT_WEAPON;
    // -1 also tells callers that the type is not a costume.
    default: return -1;
    }
}

int32_t GetCoupleSlot(eEQUIPTYPE type) { return type == eEQUIPTYPE::EQUIPTYPE_COUPLE ? 0 : -1; }

ePETTYPE GetPetType(eEQUIPTYPE type)
{
    switch (type) {
    case eEQUIPTYPE::EQUIPTYPE_PET_NECKRACE:
    case eEQUIPTYPE::EQUIPTYPE_PET_RING: return ePETTYPE::PETTYPE_SPAWN;
    case eEQUIPTYPE::EQUIPTYPE_PET_HELMET:
    case eEQUIPTYPE::EQUIPTYPE_PET_SADDLE:
    case eEQUIPTYPE::EQUIPTYPE_PET_ARMOR:
    case eEQUIPTYPE::EQUIPTYPE_PET_BOOTS: return ePETTYPE::PETTYPE_RIDE;
    default: return ePETTYPE::PETTYPE_NONE;
    }
}

// ---- Sets

int32_t IsEquipSetItem(const _CREATURE_PC& creature, uint32_t setID, std::array<bool, 4>& worn, int32_t& lowestEnchant)
{
    return countSet(setID, worn, lowestEnchant, [&](size_t i) {
        const _ITEM_DATA& item = creature.EquipItem[i];
        // The creature carries its own item records. A serial below 1 means that the slot has no
        // owned item.
        return item.nSerial >= 1 ? &item : nullptr;
    });
}

int32_t IsEquipSetItem(const _PET_DATA& pet, const _USER_DATA& user, uint32_t setID, std::array<bool, 4>& worn,
                       int32_t& lowestEnchant)
{
    return countSet(setID, worn, lowestEnchant, [&](size_t i) {
        // The four pieces must be in consecutive slots that begin with the helmet; reordering
        // ePETEQUIPSLOT would count the wrong ones.
        return GetItemData(user, pet.nEquipPetItem[+ePETEQUIPSLOT::PETEQUIPSLOT_PET_HELMET + i]).get();
    });
}

// ---- Updates from the server

void UpdateEquip(_USER_DATA& user, const _CREATURE_PC& creature)
{
    // Other players' creatures must not overwrite this player's preset.
    if (creature.dwPlayerID != user.dwPlayerID) return;
    const auto take = [&](auto& serials, const auto& items) {
        for (size_t i = 0; i < items.size(); ++i) {
            // The serial is stored even if the player has no record of the item, and an empty slot
            // of the creature empties the preset's slot. Only the item data needs an existing
            // record.
            serials[i] = items[i].nSerial;
            if (const auto stored = GetItemData(user, serials[i])) *stored = items[i];
        }
    };
    // nDeckPreset must already be up to date, or the serials end up in the wrong preset.
    take(CurrentDeck(user).nEquipItem, creature.EquipItem);
    take(CurrentDeck(user).nEquipCostume, creature.EquipCostume);
}

void DiffLog(const _USER_DATA& user, std::span<const _DECK_DATA> newDecks)
{
    // The lists may differ in length; only presets that exist in both are compared.
    for (size_t i = 0; i < std::min(newDecks.size(), user.DeckData.size()); ++i)
        DiffLog(user.DeckData[i], static_cast<int32_t>(i), newDecks[i]);
}

// Call this before the new preset is stored, otherwise there is no difference left to log.
void DiffLog(const _DECK_DATA& deck, int32_t index, const _DECK_DATA& newDeck)
{
    std::string text;
    forEachField(deck, newDeck, [&]<class T>(const char* name, const T& stored, const T& received) {
        if constexpr (AnyText<T>) {
            if (!(stored == received)) text += StringMng::Format("{0} {1},{2}\n", name, stored, received);
        } else {
            // Array fields are compared by element, so only changed slots appear: nEquipItem[2]
            // 15->0 means that slot 2 was emptied.
            for (size_t i = 0; i < stored.size(); ++i)
                if (stored[i] != received[i])
                    text += StringMng::Format("{0}[{1}] {2}->{3}\n", name, i, stored[i], received[i]);
        }
    });
    if (!text.empty()) Log::information(std::to_string(index) + "\n" + text);
}
