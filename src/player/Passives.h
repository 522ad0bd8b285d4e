#pragma once

// Passive effects that a player has.

#include "net/protocol/records/Items.h"

#include <cstdint>
#include <span>
#include <string>

struct _USER_DATA;

/// Null when it is not among them. Id 0: a free place.
_PASSIVE_DATA* FindPassive(std::span<_PASSIVE_DATA> passives, int32_t passiveID);
/// Those that the player does not have yet.
void AddPassive(_USER_DATA& user, std::span<const _PASSIVE_DATA> passives);
void DelPassive(_USER_DATA& user, std::span<const _PASSIVE_DATA> passives);

/// For the log.
std::string ToString2(std::span<const _PASSIVE_DATA> passives);
