/*
 * Looks up the timed auras and effects in a player's record, and decides how a new aura combines
 * with a running one. Auras are matched by id or through their table rows, effects by id or
 * serial. An entry's end date is compared with the server's clock, so an expired entry stays in
 * the record until other code removes or replaces it. Pointers returned here lead into the record
 * itself, so writing through them changes the player's data.
 */
#include "player/Effects.h"

#include "net/protocol/records/User.h"
#include "player/Dates.h"
#include "player/Presets.h"
#include "player/ServerClock.h"
#include "tables/rows/ItemRows.h"
#include "tables/TableManager.h"

namespace
{
// Finds the first aura whose table row has `value` in the column `field`. Auras without a row are
// skipped. Without `requireTime`, expired auras match too.
template <class Field, class Value>
_AURA_DATA* findActive(_USER_DATA& user, Field _TABLE_AURA::*field, Value value, bool requireTime)
{
    for (_AURA_DATA& aura : user.AuraData) {
        const _TABLE_AURA* row = TableManager::instance()->mTableAura.Find(aura.nAuraID);
        if (row && row->*field == value && (!requireTime || IsRemainTime(aura.DateTime))) return &aura;
    }
    return nullptr;
}

template <class T> _EFFECT_DATA* findEffect(_USER_DATA& user, T _EFFECT_DATA::*field, T value)
{
    const auto found = std::ranges::find(user.Effect, value, field);
    return found == user.Effect.end() ? nullptr : &*found;
}
} // namespace

bool IsActiveAura(const _USER_DATA& user, int32_t auraID)
{
    TimeSpan ignored;
    return IsActiveAura(user, auraID, ignored);
}

bool IsActiveAura(const _USER_DATA& user, int32_t auraID, TimeSpan& remainTime)
{
    for (const _AURA_DATA& aura : user.AuraData) {
        // An expired entry does not end the search, as a later one with the same id may still run.
        // If none does, `remainTime` keeps its old value.
        if (aura.nAuraID != auraID || !IsRemainTime(aura.DateTime)) continue;
        remainTime = RemainTime(aura.DateTime);
        return true;
    }
    return false;
}

_AURA_DATA* FindActiveAuraByGroup(_USER_DATA& user, int32_t group, bool requireTime)
{
    return findActive(user, &_TABLE_AURA::dwability_group, group, requireTime);
}

_AURA_DATA* FindActiveAuraByType(_USER_DATA& user, eAURA_TYPE type, bool requireTime)
{
    return findActive(user, &_TABLE_AURA::dwType, +type, requireTime);
}

std::vector<_TABLE_SKILL::_AURA_INFO> AurasOf(const _TABLE_ITEM& row)
{
    const auto tables = TableManager::instance();
    std::vector<_TABLE_SKILL::_AURA_INFO> auras;
    // The item's own aura is used only if its skill has no row. A skill whose aura entries are all
    // empty therefore gives an empty list.
    if (const _TABLE_SKILL* const skill = tables->mTableSkill.Find(row.dwUseSkillID))
        std::ranges::copy_if(skill->aura_infos, std::back_inserter(auras), &_TABLE_SKILL::_AURA_INFO::dwIndex);
    else if (const _TABLE_AURA* const own = tables->mTableAura.Find(row.dwItemTypevalue))
        auras.push_back({.dwIndex = own->dwID, .fTime = own->dwShopbuffTime});
    return auras;
}

AuraOverlap GetAuraOverlap(const _USER_DATA& user, const _TABLE_AURA& aura, int32_t seconds, DateTime now)
{
    using enum AuraOverlap;
    const auto isRunning = [&](const _AURA_DATA& each) {
        // For an aura without a duration, the end date is not checked, so any stored entry counts.
        // The unset date is tested separately because GetDateTime() would turn it into the current
        // time, which may be later than `now`.
        if (seconds > 0 && (each.DateTime.nDate == 0 || GetDateTime(each.DateTime) <= now)) return false;
        if (each.nAuraID == aura.dwID) return true;
        const _TABLE_AURA* const row = TableManager::instance()->mTableAura.Find(each.nAuraID);
        // Group 0 means no group; without this test, all ungrouped auras would overlap each other.
        return row && aura.dwability_group != 0 && row->dwability_group == aura.dwability_group;
    };
    const auto running = std::ranges::find_if(user.AuraData, isRunning);
    if (running == user.AuraData.end()) return None;

    constexpr int32_t onlyOnce[] = {42, 713, 715}, counted = 107;
    // This comes before the test of dwTime_type, so these auras give OnlyOnce whatever their limit
    // is.
    if (std::ranges::find(onlyOnce, aura.dwID) != std::end(onlyOnce)) return OnlyOnce;
    if (aura.dwTime_type == 0) return Anew;
    const double left = (GetDateTime(running->DateTime) - now).totalSeconds();
    // The sum must stay below the limit. With a limit of 3600 and 3000 seconds left, adding 500
    // gives Longer, but adding 600 gives Longest. The counted aura compares its stored value
    // instead of time.
    const bool hasRoom =
        aura.dwID == counted ? running->nAuraValue < aura.dwTime_type : left + seconds < aura.dwTime_type;
    return hasRoom ? Longer : Longest;
}

bool IsActive(const _EFFECT_DATA& effect)
{
    return effect.nSerial != 0 && effect.nEffectID != 0 && IsRemainTime(effect.DateTime);
}

void AddTime(_EFFECT_DATA& effect, int32_t seconds)
{
    // The new end counts from now, so time still left on the effect is not kept.
    SetDateTime(effect.DateTime, ServerClock::now() + TimeSpan::seconds(seconds));
}

std::vector<_EFFECT_DATA*> GetEffect_Expire(_USER_DATA& user)
{
    std::vector<_EFFECT_DATA*> expired;
    // Empty entries are excluded first, so a failed IsActive() can only mean that the time has run
    // out.
    for (_EFFECT_DATA& effect : user.Effect)
        if (effect.nSerial != 0 && effect.nEffectID != 0 && !IsActive(effect)) expired.push_back(&effect);
    return expired;
}

_EFFECT_DATA* GetEffect_ID(_USER_DATA& user, int32_t effectID)
{
    return findEffect(user, &_EFFECT_DATA::nEffectID, effectID);
}

_EFFECT_DATA* GetEffect_Serial(_USER_DATA& user, int32_t serial)
{
    return findEffect(user, &_EFFECT_DATA::nSerial, serial);
}

std::array<_EFFECT_DATA*, +eEFFECTSLOT::TOTAL_EFFECTSLOT> GetEffectCurrentDeck(_USER_DATA& user)
{
    std::array<_EFFECT_DATA*, +eEFFECTSLOT::TOTAL_EFFECTSLOT> effects;
    // Keeps the order of the deck's slots. A serial that the player does not have gives null,
    // while serial 0 gives a free entry if there is one.
    std::ranges::transform(CurrentDeck(user).nEquipEffect, effects.begin(),
                           [&](int32_t serial) { return GetEffect_Serial(user, serial); });
    return effects;
}

void UpdateEffect(_USER_DATA& user, const _EFFECT_DATA& effect)
{
    _EFFECT_DATA* stored = GetEffect_Serial(user, effect.nSerial);
    // Serial 0 marks a free entry, which takes an effect that is not stored yet. If the record is
    // full, nothing is stored.
    if (!stored) stored = GetEffect_Serial(user, 0);
    if (stored) *stored = effect;
}
