#pragma once

#include <cstdint>

/// Whoever has an aura of this type can neither walk nor strike nor use skills.
constexpr bool locksAll(int32_t auraType) { return auraType == 101 || auraType == 102 || auraType == 105; }
