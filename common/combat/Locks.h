#pragma once

#include <cstdint>

/// Whether an aura of this type is a stun: its target can neither move, attack nor use skills.
constexpr bool locksAll(int32_t auraType) { return auraType == 101 || auraType == 102 || auraType == 105; }
