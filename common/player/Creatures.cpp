/*
 * Normalizes the texts of a character and answers questions about its power, guild and equipped
 * items. Item lookups share one linear search by serial, which gives an array index or -1.
 * IsEquip() combines such lookups over equipment, costumes and summoned pets.
 */
#include "player/Creatures.h"

#include "engine/Utf8.h"
#include "net/protocol/records/Creatures.h"
#include "player/Pets.h"
#include "tables/rows/Row.h"

namespace
{
void tidy(auto& text)
{
    // NULs go first, so the text that is trimmed holds none.
    text.removeNuls();
    text = lowerCase(trimmed(text.view()));
}

template <size_t N> int32_t slotOf(const std::array<_ITEM_DATA, N>& items, int32_t serial)
{
    const auto found = std::ranges::find(items, serial, &_ITEM_DATA::nSerial);
    return found == items.end() ? -1 : static_cast<int32_t>(found - items.begin());
}
} // namespace

void ClearEmptySpace(_CREATURE_PC& creature)
{
    tidy(creature.szName);
    tidy(creature.szMunpaName);
    tidy(creature.szMark);
    tidy(creature.szNickNameColor);
    tidy(creature.szNickNameLineColor);
}

float GetPower(const _CREATURE_PC& creature) { return creature.fAbility[+eABILITY::BATTLE_POWER]; }

bool IsInGuild(const _CREATURE_PC& creature)
{
    // The guild id alone is not enough, since an applicant can have one too.
    return creature.dwMunpaID != 0 && creature.eMunpaGrade != eMUNPAGRADE::eMUNPAGRADE_AWAITER;
}

bool IsEquip(const _CREATURE_PC& creature, int32_t serial)
{
    // Pets are searched last, and only if the character does not wear the item itself.
    return GetEquipSlot(creature, serial) != -1 || GetEquipCostumeSlot(creature, serial) != -1 ||
           std::ranges::any_of(creature.SummonPet,
                               [&](const _PET_DATA& pet) { return GetEquipSlot(pet, serial) != -1; });
}

int32_t GetEquipSlot(const _CREATURE_PC& creature, int32_t serial) { return slotOf(creature.EquipItem, serial); }

int32_t GetEquipCostumeSlot(const _CREATURE_PC& creature, int32_t serial)
{
    return slotOf(creature.EquipCostume, serial);
}
