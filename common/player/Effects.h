#pragma once

// Auras, which are buffs and debuffs, and appearance effects. Where effects are worn: player/Presets.h.
//
// Whoever keeps a record that is found here keeps it as part(game->_UserData, *record).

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
/// `remainTime` stays as it is when there is none.
bool IsActiveAura(const _USER_DATA& user, int32_t auraID, TimeSpan& remainTime);
/// Null when there is none. With `requireTime`, only one that has not ended.
_AURA_DATA* FindActiveAuraByGroup(_USER_DATA& user, int32_t group, bool requireTime);
_AURA_DATA* FindActiveAuraByType(_USER_DATA& user, eAURA_TYPE type, bool requireTime);

/// What strengthens whoever uses such a thing: the auras of its skill, or its own one.
std::vector<_TABLE_SKILL::_AURA_INFO> AurasOf(const _TABLE_ITEM& row);

/// What becomes of an aura that the player uses once more. The last two refuse it: he can have it only once, or no longer.
enum class AuraOverlap { None, Anew, Longer, OnlyOnce, Longest };
AuraOverlap GetAuraOverlap(const _USER_DATA& user, const _TABLE_AURA& aura, int32_t seconds, DateTime now);

bool IsActive(const _EFFECT_DATA& effect);
/// It ends so many seconds from now.
void AddTime(_EFFECT_DATA& effect, int32_t seconds);

/// Those that have ended.
std::vector<_EFFECT_DATA*> GetEffect_Expire(_USER_DATA& user);
_EFFECT_DATA* GetEffect_ID(_USER_DATA& user, int32_t effectID);
/// Of serial 0, the first free place.
_EFFECT_DATA* GetEffect_Serial(_USER_DATA& user, int32_t serial);
/// What the present preset shows, by eEFFECTSLOT. An empty effect where it shows nothing.
std::array<_EFFECT_DATA*, +eEFFECTSLOT::TOTAL_EFFECTSLOT> GetEffectCurrentDeck(_USER_DATA& user);
/// Takes an effect, known or new.
void UpdateEffect(_USER_DATA& user, const _EFFECT_DATA& effect);

/// Among the goods of the effect shop; null when there is none.
template <std::ranges::range List> auto* FindSerial(List& goods, int32_t serial)
{
    const auto found = std::ranges::find(goods, serial, [](const auto& each) { return each.goodsData.nSerial; });
    return found == std::ranges::end(goods) ? nullptr : &*found;
}
