/*
 * Keeps the player's passives in the slots of user.PassiveData, where id 0 marks a free one.
 * Adding and deleting both rely on FindPassive().
 */
#include "player/Passives.h"

#include "net/protocol/records/User.h"

_PASSIVE_DATA* FindPassive(std::span<_PASSIVE_DATA> passives, int32_t passiveID)
{
    const auto found = std::ranges::find(passives, passiveID, &_PASSIVE_DATA::nPassiveID);
    return found == passives.end() ? nullptr : &*found;
}

void AddPassive(_USER_DATA& user, std::span<const _PASSIVE_DATA> passives)
{
    for (const _PASSIVE_DATA& passive : passives) {
        // Also skips ids repeated within `passives`, as the first one is stored by then.
        if (FindPassive(user.PassiveData, passive.nPassiveID)) continue;
        // Without a free slot, the passive is left out.
        if (_PASSIVE_DATA* free = FindPassive(user.PassiveData, 0)) *free = passive;
    }
}

void DelPassive(_USER_DATA& user, std::span<const _PASSIVE_DATA> passives)
{
    // Resetting the entry frees its slot; the others do not move.
    for (const _PASSIVE_DATA& passive : passives)
        if (_PASSIVE_DATA* found = FindPassive(user.PassiveData, passive.nPassiveID)) *found = {};
}

std::string ToString2(std::span<const _PASSIVE_DATA> passives)
{
    std::string text;
    for (const _PASSIVE_DATA& passive : passives) text += std::to_string(passive.nPassiveID) + " ";
    return text;
}
