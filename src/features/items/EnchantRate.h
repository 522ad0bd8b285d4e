#pragma once

// Success rates of enchanting, in units of 0.01 %.

#include <cstdint>
#include <string>

/// Returns how much the player's active buffs raise or lower the enchantment success rate.
int32_t AuraEnchantRate();
/// Returns `rate` as text for the player: at least 0.1 %, and "certain" above 100 %.
std::string EnchantRateText(int32_t rate);
