#include "player/EquipSlots.h"

#include "net/protocol/records/Creatures.h"
#include "player/PlayerAbilityTool.h"
#include "player/Presets.h"

namespace
{
/// Returns the free one of two slots, or the one with the weaker item.
template <class AbilityOf> int32_t weaker(int32_t first, bool firstIsFree, AbilityOf abilityOf)
{
    if (firstIsFree) return first;
    const Held<ItemDataAbility> a = abilityOf(first), b = abilityOf(first + 1);
    return a && b && a->power <= b->power ? first : first + 1;
}

/// Returns the equipment slot for an item type, or -1 if there is none. Rings and earrings have two slots: `ofTwo` receives the
/// first one, and returns the one to use.
template <class OfTwo> int32_t slotOf(eEQUIPTYPE type, OfTwo ofTwo)
{
    switch (type) {
    case eEQUIPTYPE::EQUIPTYPE_WEAPON: return +eEQUIPSLOT::EQUIPSLOT_WEAPON;
    case eEQUIPTYPE::EQUIPTYPE_ARMOR: return +eEQUIPSLOT::EQUIPSLOT_ARMOR;
    case eEQUIPTYPE::EQUIPTYPE_GAUNTLET: return +eEQUIPSLOT::EQUIPSLOT_GAUNTLET;
    case eEQUIPTYPE::EQUIPTYPE_BOOTS: return +eEQUIPSLOT::EQUIPSLOT_BOOTS;
    case eEQUIPTYPE::EQUIPTYPE_ID: return +eEQUIPSLOT::EQUIPSLOT_ID;
    case eEQUIPTYPE::EQUIPTYPE_NECKRACE: return +eEQUIPSLOT::EQUIPSLOT_NECKRACE;
    case eEQUIPTYPE::EQUIPTYPE_RING: return ofTwo(+eEQUIPSLOT::EQUIPSLOT_RING_1);
    case eEQUIPTYPE::EQUIPTYPE_EARRING: return ofTwo(+eEQUIPSLOT::EQUIPSLOT_EARRING_1);
    case eEQUIPTYPE::EQUIPTYPE_PREMIUM: return +eEQUIPSLOT::EQUIPSLOT_PREMIUM;
    default: return -1;
    }
}
} // namespace

int32_t GetEquipSlot(eEQUIPTYPE type, const _USER_DATA* user)
{
    return slotOf(type, [&](int32_t first) {
        return weaker(first, !user || CurrentDeck(*user).nEquipItem[first] == 0,
                      [&](int32_t slot) { return GetItemAbility(*user, eEQUIPSLOT(slot)); });
    });
}

int32_t GetEquipSlot(eEQUIPTYPE type, const _CREATURE_PC* creature)
{
    return slotOf(type, [&](int32_t first) {
        return weaker(first, !creature || creature->EquipItem[first].nSerial == 0,
                      [&](int32_t slot) { return PlayerAbilityTool::GetItemDataAbility(creature->EquipItem[slot]); });
    });
}

int32_t GetEquipSlot(eEQUIPTYPE type, const _PET_DATA* pet)
{
    const int32_t first = FirstPetSlot(type);
    if (type != eEQUIPTYPE::EQUIPTYPE_PET_RING) return first;
    return weaker(first, !pet || pet->nEquipPetItem[first] == 0,
                  [&](int32_t slot) { return PlayerAbilityTool::GetItemDataAbility(pet->nEquipPetItem[slot]); });
}
