/*
 * Finds a player's record for an arena, or claims an empty one, and copies the player's present
 * name, level and battle power into it on each call, so that they never lag behind.
 */
#include "server/Arenas.h"

#include "server/Player.h"

namespace server
{
/// Clients lose a record without its numbers.
_ARENA_DATA& arenaRecord(Player& player, eZONETYPE arena)
{
    auto& records = player.record.ArenaData;
    auto record = std::ranges::find(records, +arena, &_ARENA_DATA::nArenaType);
    if (record == records.end()) {
        // An ID of 0 marks a free slot. There must be one left for each arena.
        record = std::ranges::find(records, 0, &_ARENA_DATA::nArenaID);
        record->nArenaID = record->nArenaType = +arena;
    }
    record->nPlayerID = player.record.dwPlayerID;
    record->szNickName = player.record.szNickName;
    record->nArenaLevel = player.record.nPoint[+ePOINT::LEVEL];
    record->nJob = +player.record.eClass;
    record->eGender = player.record.eGender;
    record->fBattlepower = player.record.fAbility[+eABILITY::BATTLE_POWER];
    return *record;
}
} // namespace server
