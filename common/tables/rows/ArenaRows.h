#pragma once

// Arenas and rankings.

#include "net/protocol/Enums.h"
#include "tables/rows/AbilityInfo.h"
#include "tables/rows/Row.h"

/// Abilities of an arena grade.
struct _TABLE_ARENA_ABILITY : AbilityRow
{
};

/// Player grades in the single arena, earned with honour points.
struct _TABLE_ARENA_GRADE
{
    int32_t dwID = 0; // arena grade (key)
    Term szGradeName;
    int32_t dwIcon = 0;
    int32_t dwArenaExp_Max = 0; // honour points at which the grade begins
    int32_t dwArenaAbility = 0; // ability row (_TABLE_ARENA_ABILITY)

    std::string GradeName() const { return szGradeName.text(); }

    FIELDS(dwID, szGradeName, dwIcon, dwArenaExp_Max, dwArenaAbility)
};

/// Daily rewards in the single arena, by rank or grade.
struct _TABLE_ARENA_REWARD
{
    int32_t dwID = 0;
    int32_t dwArenaType = 0; // 1 = for the rank; 2 = for the grade
    Term szArenaName;
    int32_t dwArenaRewardItem_1 = 0;
    int32_t dwArenaRewardCount_1 = 0;

    std::string ArenaName() const { return szArenaName.text(); }

    FIELDS(dwID, dwArenaType, szArenaName, dwArenaRewardItem_1, dwArenaRewardCount_1)
};

/// Leagues of the three-against-three arena.
struct _TABLE_ARENA2_LEAGUE
{
    int32_t dwID = 0;
    Term szLeagueName;
    uint32_t dwIcon = 0;
    int32_t dwLeague_Exp = 0;          // points at which the league begins
    int32_t dwLeague_Reward = 0;       // arena coins for reaching the league
    int32_t dwLeague_DayLimit = 0;     // daily limit of arena coins
    int32_t dwLeague_DayItem = 0;      // unused
    int32_t dwLeague_SeasonReward = 0; // season reward item

    std::string LeagueName() const { return szLeagueName.text(); }

    FIELDS(dwID, szLeagueName, dwIcon, dwLeague_Exp, dwLeague_Reward, dwLeague_DayLimit, dwLeague_DayItem,
           dwLeague_SeasonReward)
};

/// Buff objects placed in the three-against-three arena.
struct _TABLE_ARENA2_BUFF
{
    int32_t dwID = 0;
    Term szbuff_name;
    int32_t dwuse_zone = 0;   // zone the buff is placed in
    std::string szbuff_fx;    // effect of the buff object
    int32_t dwbuff_group = 0; // unused
    int32_t dwbuff_aura = 0;
    int32_t dwbuff_auratime = 0;
    int32_t dwbuff_useTarger = 0;
    int32_t dwbuff_applyCount = 0; // unused
    float fCoordinateX = 0, fCoordinateY = 0, fCoordinateZ = 0;

    std::string BuffName() const { return szbuff_name.text(); }

    FIELDS(dwID, szbuff_name, dwuse_zone, szbuff_fx, dwbuff_group, dwbuff_aura, dwbuff_auratime, dwbuff_useTarger,
           dwbuff_applyCount, fCoordinateX, fCoordinateY, fCoordinateZ)
};

/// Seasons of the three-against-three arena.
struct _TABLE_ARENA2_SEASON
{
    int32_t dwID = 0;
    int32_t dwzoneID = 0;     // unused
    int32_t dwSeasonType = 0; // title in the arena window: 1 season; other values: pre-season
    int32_t dwScheduleID = 0; // opening schedule row (_TABLE_SCHEDULE)
    int32_t dwStartDay = 0;   // first day, yyyymmdd
    int32_t dwEndDay = 0;     // last day, yyyymmdd; both inclusive

    FIELDS(dwID, dwzoneID, dwSeasonType, dwScheduleID, dwStartDay, dwEndDay)
};

/// Ranking boards, by type and sub-type. The ranking window shows those whose flag dwRanking is 1.
struct _TABLE_RANKING
{
    uint32_t dwID = 0;
    int32_t dwRankType = 0; // tab of the ranking window, from 1 to 8
    int32_t dwRankSubType = 0;
    int32_t dwRanking = 0; // 1: shown in the ranking window
    Term szGroupName;
    Term szSubGroupName;
    Term szSubGroupInfo;
    int32_t dwRankReset = 0;  // unused
    int32_t dwRankReward = 0; // unused

    std::string GroupName() const { return szGroupName.text(); }
    std::string SubGroupName() const { return szSubGroupName.text(); }
    std::string SubGroupInfo() const { return szSubGroupInfo.text(); }

    FIELDS(dwID, dwRankType, dwRankSubType, dwRanking, szGroupName, szSubGroupName, szSubGroupInfo, dwRankReset,
           dwRankReward)
};

/// Daily and weekly rewards for the damage ranking in the giant's grave (raid dungeon), by range of ranks.
struct _TABLE_RANK_RAID
{
    struct RewardData
    {
        eREWARDTYPE type{};
        int32_t id = 0, count = 0;
        FIELDS(type, id, count)

        /// Returns the reward's item id for the player's class, faction and gender; 0 if there is none.
        int32_t GetRewardItem() const;
    };

    int32_t dwID = 0;
    int32_t dwRankMin = 0;               // best rank of the band
    int32_t dwRankMax = 0;               // worst rank of the band
    Entries<RewardData, 5> dailyReward;  // `id`: row of _TABLE_EVENT_REWARD
    Entries<RewardData, 5> weeklyReward; // as dailyReward

    FIELDS(dwID, dwRankMin, dwRankMax, dailyReward, weeklyReward)
    static constexpr ColumnName columnNames[] = {{"dailyReward.#.type", "dwSvDaRe_0#"},
                                                 {"dailyReward.#.id", "dwDaRe_0#"},
                                                 {"dailyReward.#.count", "dwDaRe_0#_Count_01"},
                                                 {"weeklyReward.#.type", "dwSvWeRe_0#"},
                                                 {"weeklyReward.#.id", "dwWeRe_0#"},
                                                 {"weeklyReward.#.count", "dwWeRe_0#_Count_01"}};
};
