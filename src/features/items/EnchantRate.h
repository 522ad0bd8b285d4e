#pragma once

// Success rates of enchanting, in units of 0.01 %.

#include <cstdint>
#include <string>

/// Returns by how much the player's active buffs and debuffs change the success rate of enchantments, in hundredths of a
/// percent.
int32_t AuraEnchantRate();
/// Returns a success rate as text for the player: at least 0.1 %, and "certain" above 100 %. `rate`: in hundredths of a
/// percent.
std::string EnchantRateText(int32_t rate);
