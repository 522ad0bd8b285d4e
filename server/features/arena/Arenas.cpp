/*
 * Manages the records that characters have for each type of arena, and converts them to JSON. For
 * a loaded player, arenaRecord() finds or creates the entry in the player's own data and refreshes
 * it; for any other character it falls back to the saved record or builds a temporary one. The
 * fighting code changes counters and ranks through the reference it gets from the first variant,
 * while lists are made of copies from the second. The JSON functions only read.
 */
#include "server/features/arena/Arenas.h"

#include "engine/Json.h"
#include "server/GameService.h"
#include "server/net/Answer.h"
#include "server/player/Abilities.h"

namespace server
{
void Arenas::removeDeletedPlayers(const GameService& service)
{
    // A rank is a position in this list, so everybody behind a removed player moves up. Ranks
    // already written into records are not touched here.
    std::erase_if(ranking, [&](uint32_t player) { return !service.character(player); });
}

const _ARENA_DATA* findArenaRecord(const _USER_DATA& player, eZONETYPE arena)
{
    const auto record = std::ranges::find(player.ArenaData, +arena, &_ARENA_DATA::nArenaType);
    // Points into the player's data, so it must not outlive them.
    return record == player.ArenaData.end() ? nullptr : &*record;
}

_ARENA_DATA& arenaRecord(Player& player, eZONETYPE arena)
{
    auto& records = player.record.ArenaData;
    auto record = std::ranges::find(records, +arena, &_ARENA_DATA::nArenaType);
    // Records sit in a fixed set of places, and an id of 0 marks a free one. The demand fails if
    // neither a matching nor a free place exists.
    if (record == records.end()) {
        record = std::ranges::find(records, 0, &_ARENA_DATA::nArenaID);
        demand(record != records.end());
        record->nArenaID = record->nArenaType = +arena; // clients drop records without these
    }
    // Refreshed at every call, even if the caller only wants to read. Counters and ranks stay as
    // they are.
    record->nPlayerID = player.record.dwPlayerID;
    record->szNickName = player.record.szNickName;
    record->nArenaLevel = player.record.nPoint[+ePOINT::LEVEL];
    record->nJob = +player.record.eClass;
    record->eGender = player.record.eGender;
    const bool isSingle = arena == eZONETYPE::ZONETYPE_ARENA;
    // Grades in the single arena start at 1; a new record would otherwise have 0.
    if (isSingle) record->nHonorGrade = std::max(1, record->nHonorGrade);
    // The single arena has its own calculation of abilities, the team arena uses the normal ones.
    record->fBattlepower = (isSingle ? abilitiesInArena(player) : player.record.fAbility)[+eABILITY::BATTLE_POWER];
    return *record;
}

_ARENA_DATA arenaRecord(const Character& character, eZONETYPE arena)
{
    // Goes through the variant above, which also updates the player's own record. The caller still
    // gets a copy, so changes to it are lost.
    if (character.player) return arenaRecord(*character.player, arena);
    if (const _ARENA_DATA* const saved = character.arena(arena)) return *saved;
    // Not stored anywhere. Fields that are not named here, such as the rank and the counters, keep
    // their defaults.
    return {.nArenaID = +arena,
            .nPlayerID = character.id,
            .szNickName = character.name,
            .nArenaLevel = character.level,
            .nJob = +character.wclass,
            .fBattlepower = character.power,
            .nHonorGrade = 1,
            .nArenaType = +arena,
            .eGender = character.gender};
}

// The grade in the output is nHonorGrade; fArenaGrade, the rank in percent, is not part of it.
Json describe(const _ARENA_DATA& record)
{
    return Json::object({{"arenaid", record.nArenaID},
                         {"playerid", record.nPlayerID},
                         {"nickname", record.szNickName.str()},
                         {"challengecount", record.nChallengeCount},
                         {"ranking", record.nRanking},
                         {"accumhonorpoint", record.nAccumHonorPoint},
                         {"currentranking", record.nCurrentRanking},
                         {"wincount", record.nWinCount},
                         {"dailyhonorpoint", record.nDailyHonorPoint},
                         {"arenalevel", record.nArenaLevel},
                         {"job", record.nJob},
                         {"battlepower", record.fBattlepower},
                         {"checkreward", record.nCheckReward},
                         {"arenagrade", record.nHonorGrade},
                         {"pet", record.nPet},
                         {"league", record.nLeague},
                         {"losecount", record.nLoseCount},
                         {"drewcount", record.nDrewCount},
                         {"arenatype", record.nArenaType},
                         {"penaltycount", record.nPenaltyCount},
                         {"gender", +record.eGender}});
}

Json describe(const GameService& service, const std::vector<_ARENA_DATA>& records)
{
    Json all = Json::array();
    for (const _ARENA_DATA& record : records) {
        Json row = describe(record);
        // The character must exist, as the pointer is used without a test. Lists passed in here
        // may hold only records of characters that can still be found.
        row.set("ismaster", !service.character(record.nPlayerID)->isPerson);
        all.add(std::move(row));
    }
    return all;
}
} // namespace server
