/*
 * Derives a player's tower progress from those dungeon records whose zone is a tower floor.
 * records() filters them anew on each call and keeps their order, on which other methods rely: the
 * number of records gives the next step, the last one the highest floor, and the first one the
 * sweep count for the whole tower. countClear() and sweep() write the counts in a way that keeps
 * equal counts equal.
 */
#include "server/world/Tower.h"

#include "server/features/items/Rewards.h"
#include "server/features/quests/Quests.h"
#include "server/GameService.h"
#include "server/player/Player.h"
#include "tables/rows/CreatureRows.h"
#include "tables/rows/KindOfCharacter.h"
#include "tables/rows/SkillRows.h"
#include "tables/rows/ZoneRows.h"

#include <algorithm>
#include <limits>

namespace server
{
bool Tower::isFloor(const _TABLE_ZONE& zone) { return zone.dwZoneType == eZONETYPE::ZONETYPE_ENDLESS_DUNGEON; }

std::vector<_DUNGEON_DATA*> Tower::records() const
{
    std::vector<_DUNGEON_DATA*> records;
    for (_DUNGEON_DATA& record : player_.record.DungeonData) {
        // Id 0 marks an unused record, which is skipped without a lookup.
        const auto* const row = record.nDungeonID ? player_.service.tables.mTableZone.Find(record.nDungeonID) : nullptr;
        if (row && isFloor(*row)) records.push_back(&record);
    }
    return records;
}

int32_t Tower::highestFloor() const
{
    const auto floors = records();
    // Relies on the order of the records; no ids are compared.
    return floors.empty() ? 0 : floors.back()->nDungeonID;
}

// With four floors on record, only step 5 passes.
void Tower::checkEntry(const _TABLE_ZONE& floor) const
{
    // Floors are cleared in order, without gaps.
    if (floor.dwDungeonStep != static_cast<int32_t>(records().size()) + 1)
        throw Refusal{ErrorCode::ERROR_INVALID_ZONE_ENTER};
}

void Tower::countClear(const _TABLE_ZONE& floor)
{
    const auto below = records();
    // After today's first sweep, a newly cleared floor starts at 1 like the floors below it.
    const int32_t sweeps = below.empty() ? 0 : below.front()->nClearCount;
    player_.dungeon(floor.dwID).nClearCount = sweeps;
}

int32_t Tower::defeated(int32_t creature) const
{
    auto& tables = player_.service.tables;
    int32_t fallen = 0;
    bool areOthersLeft = false;
    for (const _TABLE_POSITION* place : tables.Query("npcID1 = {0}", tables.mTablePosition, creature)) {
        const auto isThere = [place](const _DUNGEON_DATA* floor) { return floor->nDungeonID == place->nZone_Number; };
        if (std::ranges::any_of(records(), isThere))
            fallen += std::max(place->npc_count, 1);
        else
            areOthersLeft = true;
    }
    // Three fallen give 3 if the creature also stands elsewhere, otherwise the maximum. A creature
    // without any position gives 0.
    return fallen == 0 || areOthersLeft ? fallen : std::numeric_limits<int32_t>::max();
}

_REWARD_DATA Tower::sweep()
{
    constexpr int32_t moreSweeps = 715;
    auto& tables = player_.service.tables;
    const auto floors = records();
    int32_t allowed = 1;
    for (const _AURA_DATA& aura : player_.record.AuraData) {
        const _TABLE_AURA* const row = aura.nAuraID ? tables.mTableAura.Find(aura.nAuraID) : nullptr;
        if (row && row->dwType == moreSweeps) allowed += aura.nAuraValue;
    }
    if (floors.empty() || floors.front()->nClearCount >= allowed) throw Refusal{ErrorCode::ERROR_CONDITION};

    std::vector<Reward> rewards;
    // The zone lookup succeeds here, because records() has already found the same rows.
    for (const _DUNGEON_DATA* record : floors)
        for (const _REWARD_INFO& reward : tables.mTableZone.Find(record->nDungeonID)->dungeon_reward)
            if (const auto* const row = tables.mTableDungeonReward.Find(reward.dwIndex))
                rewards.push_back({itemFor(player_.creature(), row->dwClassDungeonItem), reward.dwValue});
    const Gains gains(player_);
    const _REWARD_DATA brought = handOver(player_, rewards);
    // Raised after handOver(), so an exception there leaves the sweep unused.
    for (_DUNGEON_DATA* record : floors) ++record->nClearCount;
    gains.tell(brought.ItemData);
    Quests(player_).count(eQUESTTRIGGER::QUESTTRIGGER_CLEAR_DUNGEON_ENDLESS, 0);
    return brought;
}
} // namespace server
