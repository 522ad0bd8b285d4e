#pragma once

#include "net/protocol/Enums.h"
#include "tables/rows/Row.h"

#include <array>
#include <functional>

/// Ability values of an item, a creature or another source, indexed by eABILITY.
struct _ABILITY_INFO
{
    static constexpr size_t count = +eABILITY::TOTAL_ABILITY;
    static constexpr size_t battlePower = +eABILITY::BATTLE_POWER; // total score for comparisons

    std::array<float, count> value{};

    void Clear() { value.fill(0); }
    void Copy(const _ABILITY_INFO& other) { value = other.value; }
    void Add(const _ABILITY_INFO& target);
    void Subtract(const _ABILITY_INFO& target);
    void Multiply(float fValue);
    /// Converts each value to an integer: adds 0.5, then drops the fraction.
    void Round();

    int32_t power() const { return static_cast<int32_t>(value[battlePower]); }
    /// Calls action(ability, value) for each ability whose value is not 0, and always for the battle power.
    void GetAbility(const std::function<void(int32_t ability, float value)>& action) const;

    FIELDS(value)
};

/// Base class of table rows that consist of an id and abilities.
struct AbilityRow
{
    int32_t dwID = 0;
    _ABILITY_INFO info;

    FIELDS(dwID, info)
};
