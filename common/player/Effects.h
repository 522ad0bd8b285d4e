#pragma once

// Auras (buffs and debuffs) and appearance effects. For equipped effects, see player/Presets.h.
//
// To keep a record that these functions return, use part(game->_UserData, *record).

#include "engine/DateTime.h"
#include "net/protocol/Enums.h"
#include "net/protocol/records/Items.h"
#include "tables/rows/SkillRows.h"

#include <array>
#include <cstdint>
#include <ranges>
#include <vector>

struct _TABLE_ITEM;
struct _USER_DATA;

bool IsActiveAura(const _USER_DATA& user, int32_t auraID);
/// Whether the player has this aura with time left. If so, sets `remainTime`. False for permanent auras.
bool IsActiveAura(const _USER_DATA& user, int32_t auraID, TimeSpan& remainTime);
/// Returns an aura of the player that belongs to the group, or null. With `requireTime`, ignores auras without remaining time,
/// including permanent ones.
_AURA_DATA* FindActiveAuraByGroup(_USER_DATA& user, int32_t group, bool requireTime);
_AURA_DATA* FindActiveAuraByType(_USER_DATA& user, eAURA_TYPE type, bool requireTime);

/// Returns the auras that an item gives when used: those of its skill, or its own.
std::vector<_TABLE_SKILL::_AURA_INFO> AurasOf(const _TABLE_ITEM& row);

/// Effect of the player's active auras on using an item that gives an aura.
/// None: neither this aura nor another one of its group is active.
/// Anew: the aura restarts.
/// Longer: the item's duration is added to the remaining time of its aura.
/// OnlyOnce: the item cannot be used, because its aura cannot be extended.
/// Longest: the item cannot be used, because its aura cannot be extended further.
enum class AuraOverlap { None, Anew, Longer, OnlyOnce, Longest };
AuraOverlap GetAuraOverlap(const _USER_DATA& user, const _TABLE_AURA& aura, int32_t seconds, DateTime now);

bool IsActive(const _EFFECT_DATA& effect);
/// Sets the effect's expiry to `seconds` from now.
void AddTime(_EFFECT_DATA& effect, int32_t seconds);

/// Returns the expired effects.
std::vector<_EFFECT_DATA*> GetEffect_Expire(_USER_DATA& user);
_EFFECT_DATA* GetEffect_ID(_USER_DATA& user, int32_t effectID);
/// Returns the effect with this serial, or null. For serial 0, returns the first free slot.
_EFFECT_DATA* GetEffect_Serial(_USER_DATA& user, int32_t serial);
/// Returns the effects of the current preset, indexed by eEFFECTSLOT. A slot without an effect gives an empty record or null.
std::array<_EFFECT_DATA*, +eEFFECTSLOT::TOTAL_EFFECTSLOT> GetEffectCurrentDeck(_USER_DATA& user);
/// Adds or updates an effect.
void UpdateEffect(_USER_DATA& user, const _EFFECT_DATA& effect);

/// Finds the entry of an owned effect by its serial in a list of EffectGoods; null if there is none.
template <std::ranges::range List> auto* FindSerial(List& goods, int32_t serial)
{
    const auto found = std::ranges::find(goods, serial, [](const auto& each) { return each.goodsData.nSerial; });
    return found == std::ranges::end(goods) ? nullptr : &*found;
}
