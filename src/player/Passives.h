#pragma once

// Passive effects of a player.

#include "net/protocol/records/Items.h"

#include <cstdint>
#include <span>
#include <string>

struct _USER_DATA;

/// Returns the passive, or null. Id 0: a free slot.
_PASSIVE_DATA* FindPassive(std::span<_PASSIVE_DATA> passives, int32_t passiveID);
/// Adds the passives that the player does not have yet.
void AddPassive(_USER_DATA& user, std::span<const _PASSIVE_DATA> passives);
void DelPassive(_USER_DATA& user, std::span<const _PASSIVE_DATA> passives);

/// Formats the passive skills for the log.
std::string ToString2(std::span<const _PASSIVE_DATA> passives);
