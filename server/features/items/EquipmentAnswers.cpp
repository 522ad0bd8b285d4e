// Equipment of characters, and its three presets.

#include "net/protocol/packets/Arena.h"
#include "net/protocol/packets/Items.h"
#include "player/Presets.h"
#include "server/net/Answer.h"
#include "server/player/Abilities.h"
#include "server/player/AppearanceEffects.h"
#include "server/SharedState.h"
#include "tables/rows/ItemRows.h"
#include "tables/rows/ShopRows.h"

using namespace server;

namespace
{
/// Returns one of the player's equipment presets. Throws Refusal for an invalid index.
_DECK_DATA& preset(Player& player, int32_t index)
{
    auto& decks = player.record.DeckData;
    // std::cmp_greater_equal compares the true values, so -1 counts as less than the size. The
    // separate test for negative numbers is therefore needed to refuse it.
    if (index < 0 || std::cmp_greater_equal(index, decks.size())) throw Refusal{ErrorCode::ERROR_CONDITION};
    return decks[static_cast<size_t>(index)];
}

// Returns a reference to the slot's entry, so that callers can both read and overwrite it. The
// slot comes from the client and is an enumeration that may hold any number, hence the check
// against the array's size.
template <size_t N, class Slot> int32_t& place(std::array<int32_t, N>& serials, Slot slot)
{
    if (+slot < 0 || std::cmp_greater_equal(+slot, N)) throw Refusal{ErrorCode::ERROR_CONDITION};
    return serials[static_cast<size_t>(+slot)];
}

/// Equips an item in a slot, in place of the previous one.
template <size_t N, class Slot>
void wear(Player& player, int32_t serial, std::array<int32_t, N>& serials, Slot slot, bool fits)
{
    const _ITEM_DATA& item = player.item(serial);
    const _TABLE_ITEM* const row = player.service.tables.mTableItem.Find(item.nItemID);
    // A required class of 0 suits every class. An item without a row in the table suits none.
    const bool forClass = row && (row->dwReqClass == 0 || std::cmp_equal(row->dwReqClass, +player.record.eClass));
    int32_t& worn = place(serials, slot);
    // Searches all slots of this array, not just the wanted one, so the same ring cannot fill both
    // ring slots. Other presets have arrays of their own and may hold the same serial.
    const bool isWorn = std::ranges::find(serials, serial) != serials.end();
    if (!forClass || !fits || player.hasExpired(item.dtExpireTime) || isWorn) throw Refusal{ErrorCode::ERROR_CONDITION};
    // Written only after all checks, so a refusal keeps the previous item on. Slots hold just
    // serials, and the replaced item needs no move back to the inventory.
    worn = serial;
}

// The client must name the serial that it believes is in the slot. If the slot holds something
// else by now, or is empty, the request is refused and nothing changes. The test for 0 is needed
// because a serial of 0 would otherwise match an empty slot.
template <size_t N, class Slot> void takeOff(int32_t serial, std::array<int32_t, N>& serials, Slot slot)
{
    int32_t& worn = place(serials, slot);
    if (worn == 0 || worn != serial) throw Refusal{ErrorCode::ERROR_OWN};
    worn = 0;
}

// An item without a row in the table gets EQUIPTYPE_NONE instead of a refusal; wear() then refuses
// it, because it needs the row as well.
eEQUIPTYPE typeOf(Player& player, int32_t serial)
{
    const _TABLE_ITEM* const row = player.service.tables.mTableItem.Find(player.item(serial).nItemID);
    return row ? row->dwEquipItemType : eEQUIPTYPE::EQUIPTYPE_NONE;
}

// Rings and earrings have one type but two slots each, and premium items are matched by name. The
// remaining types are matched by number.
bool fits(eEQUIPTYPE type, eEQUIPSLOT slot)
{
    switch (type) {
    case eEQUIPTYPE::EQUIPTYPE_RING:
        return slot == eEQUIPSLOT::EQUIPSLOT_RING_1 || slot == eEQUIPSLOT::EQUIPSLOT_RING_2;
    case eEQUIPTYPE::EQUIPTYPE_EARRING:
        return slot == eEQUIPSLOT::EQUIPSLOT_EARRING_1 || slot == eEQUIPSLOT::EQUIPSLOT_EARRING_2;
    case eEQUIPTYPE::EQUIPTYPE_PREMIUM: return slot == eEQUIPSLOT::EQUIPSLOT_PREMIUM;
    // Types are numbered one higher than their slots: type 3 fits slot 2 only. A new type or slot
    // has to keep this offset or get a case above.
    default: return +type - 1 == +slot; // both enumerations have the same order
    }
}
} // namespace

// ---- Equipment

ANSWER(_PACKET_REQUEST_ITEM_EQUIP, _PACKET_RESPONSE_ITEM_EQUIP)
{
    // The result of fits() is only passed on here. wear() refuses the item if it is false,
    // together with its own checks of class, expiry and duplicates.
    wear(player, request.nSerial, preset(player, request.nEquipPreset).nEquipItem, request.eEquipSlot,
         fits(typeOf(player, request.nSerial), request.eEquipSlot));
    reply.nSerial = request.nSerial;
    reply.nEquipPreset = request.nEquipPreset;
    reply.eEquipSlot = request.eEquipSlot;
    player.broadcastUpdate(true);
}

ANSWER(_PACKET_REQUEST_ITEM_UNEQUIP, _PACKET_RESPONSE_ITEM_UNEQUIP)
{
    // Acts on the preset named in the request, which need not be the active one in nDeckPreset.
    takeOff(request.nSerial, preset(player, request.nEquipPreset).nEquipItem, request.eEquipSlot);
    reply.nSerial = request.nSerial;
    reply.nEquipPreset = request.nEquipPreset;
    reply.eEquipSlot = request.eEquipSlot;
    player.broadcastUpdate(true);
}

// ---- Costumes

ANSWER(_PACKET_REQUEST_COSTUME_EQUIP, _PACKET_RESPONSE_COSTUME_EQUIP)
{
    // Costumes have their own numbering of slots, so GetCostumeSlot() decides here instead of
    // fits().
    wear(player, request.nSerial, preset(player, request.nCostumePreset).nEquipCostume, request.eCostumeSlot,
         GetCostumeSlot(typeOf(player, request.nSerial)) == +request.eCostumeSlot);
    reply.nSerial = request.nSerial;
    reply.nCostumePreset = request.nCostumePreset;
    reply.eCostumeSlot = request.eCostumeSlot;
    player.broadcastUpdate(true);
}

ANSWER(_PACKET_REQUEST_COSTUME_UNEQUIP, _PACKET_RESPONSE_COSTUME_UNEQUIP)
{
    takeOff(request.nSerial, preset(player, request.nCostumePreset).nEquipCostume, request.eCostumeSlot);
    reply.nSerial = request.nSerial;
    reply.nCostumePreset = request.nCostumePreset;
    reply.eCostumeSlot = request.eCostumeSlot;
    player.broadcastUpdate(true);
}

ANSWER(_PACKET_REQUEST_COSTUME_HIDE, _PACKET_RESPONSE_COSTUME_HIDE)
{
    // Stores 1 or 0 whatever number the client sent. The flag belongs to the slot and not to a
    // costume, so it remains when the costume is changed.
    place(preset(player, request.nCostumePreset).nHideCostume, request.eCostumeSlot) = request.nHide != 0;
    reply.nCostumePreset = request.nCostumePreset;
    reply.eCostumeSlot = request.eCostumeSlot;
    reply.nHide = request.nHide != 0;
    player.broadcastUpdate(true);
}

// ---- Effects

ANSWER(_PACKET_REQUEST_EQUIP_EFFECT, _PACKET_RESPONSE_EQUIP_EFFECT)
{
    int32_t& worn = place(preset(player, request.nEffectPreset).nEquipEffect, request.eEffectSlot);
    // An effect fits only the slot with the number of its Tap(). This is checked before the slot
    // is written, so a refused effect leaves the previous one on.
    demand(runningEffect(player, request.nSerial).Tap() == +request.eEffectSlot);
    worn = request.nSerial;
    reply.nSerial = request.nSerial;
    reply.nEffectPreset = request.nEffectPreset;
    reply.eEffectSlot = request.eEffectSlot;
    showEffects(player);
}

ANSWER(_PACKET_REQUEST_UNEQUIP_EFFECT, _PACKET_RESPONSE_UNEQUIP_EFFECT)
{
    takeOff(request.nSerial, preset(player, request.nEffectPreset).nEquipEffect, request.eEffectSlot);
    reply.nSerial = request.nSerial;
    reply.nEffectPreset = request.nEffectPreset;
    reply.eEffectSlot = request.eEffectSlot;
    showEffects(player);
}

// ---- Couple rings, which all presets share

ANSWER(_PACKET_REQUEST_COUPLE_EQUIP, _PACKET_RESPONSE_COUPLE_EQUIP)
{
    // Only players who are registered as a couple can put on the ring. Taking it off has no such
    // condition.
    if (!player.service.sharedState->couples.of(player)) throw Refusal{ErrorCode::ERROR_INVALID_COUPLE};
    wear(player, request.nSerial, preset(player, request.nCouplePreset).nEquipCouple, request.eCoupleSlot,
         typeOf(player, request.nSerial) == eEQUIPTYPE::EQUIPTYPE_COUPLE);
    // wear() has checked and changed only the requested preset; this copies the ring to the
    // others. The slot is known to be valid by now, so place() cannot throw halfway and leave the
    // presets different.
    for (_DECK_DATA& deck : player.record.DeckData) place(deck.nEquipCouple, request.eCoupleSlot) = request.nSerial;
    reply.nSerial = request.nSerial;
    reply.nCouplePreset = request.nCouplePreset;
    reply.eCoupleSlot = request.eCoupleSlot;
    player.broadcastUpdate(true);
}

ANSWER(_PACKET_REQUEST_COUPLE_UNEQUIP, _PACKET_RESPONSE_COUPLE_UNEQUIP)
{
    // Checks the serial in the requested preset, which stands for all of them because equipping
    // writes the same ring to each. The loop then clears the slot everywhere.
    takeOff(request.nSerial, preset(player, request.nCouplePreset).nEquipCouple, request.eCoupleSlot);
    for (_DECK_DATA& deck : player.record.DeckData) place(deck.nEquipCouple, request.eCoupleSlot) = 0;
    reply.nSerial = request.nSerial;
    reply.nCouplePreset = request.nCouplePreset;
    reply.eCoupleSlot = request.eCoupleSlot;
    player.broadcastUpdate(true);
}

// ---- Presets

ANSWER(_PACKET_REQUEST_DECK_PRESET_CHANGE, _PACKET_RESPONSE_DECK_PRESET_CHANGE)
{
    // Called only to refuse an invalid index before it is stored, since later code uses
    // nDeckPreset to pick a preset.
    preset(player, request.nPreset);
    player.record.nDeckPreset = request.nPreset;
    reply.nPreset = request.nPreset;
    player.broadcastUpdate(true);
    // Presets also hold the effects, so a change of preset has to show these in addition to the
    // equipment.
    showEffects(player);
}

ANSWER(_PACKET_REQUEST_DECK_STRING, _PACKET_RESPONSE_DECK_STRING)
{
    preset(player, request.nPreset).szName = request.szName;
    reply.nPreset = request.nPreset;
    reply.szName = request.szName;
}

ANSWER(_PACKET_REQUEST_DECK_BATTLE_POWER_INFO, _PACKET_RESPONSE_DECK_BATTLE_POWER_INFO)
{
    // Computes the power of each preset, worn or not. The reply's array sets the number of rounds,
    // so DeckData must have at least as many entries.
    for (size_t i = 0; i < reply.fBattlePower.size(); ++i)
        reply.fBattlePower[i] = static_cast<float>(abilitiesOf(player, player.record.DeckData[i]).power());
}

ANSWER(_PACKET_REQUEST_SELECT_ARENA_DECK_PRESET, _PACKET_RESPONSE_SELECT_ARENA_DECK_PRESET)
{
    // Checks the index only. The arena's preset is stored apart from nDeckPreset, so the equipment
    // outside the arena stays the same and no update is sent.
    preset(player, request.nSelectPreset);
    player.record.nArenaDeckPreset = request.nSelectPreset;
}
