#pragma once

// The chance that an enchantment succeeds, in ten-thousandths.

#include <cstdint>
#include <string>

/// What the player's auras add to it.
int32_t AuraEnchantRate();
/// For the player. It can be more than all, or less than nothing.
std::string EnchantRateText(int32_t rate);
