#pragma once

// Creatures, their spawn points, and the rules for levels and combat.

#include "engine/DateTime.h"
#include "engine/Enum.h"
#include "tables/rows/AbilityInfo.h"
#include "tables/rows/Row.h"

ENUM(eCREATURETYPE, int32_t, NPC, CHARACTER, MONSTER, ENVIRONMENT, COLLECT, DEFFENCEOBJECT, OFFENSEOBJECT)

/// Creatures, such as monsters, NPCs, pets and player characters, with their appearance, drops and skills.
struct _TABLE_CREATURE
{
    int32_t dwID = 0;
    Term szTitle;
    Term szName;
    int32_t dwIcon_index = 0;              // portrait icon row
    int32_t dwItem_index = 0;              // for a plant: item that gathering gives
    Entries<std::string, 6> szPartMesh;    // model parts of player characters
    std::string szMonsterLook;             // model asset of the creature
    std::string szPlayerAIControllerPath;  // unused
    std::string szMonsterAIControllerPath; // unused
    std::string szSummonAIControllerPath;  // unused
    int32_t dwAIID = 0;                    // unused
    int32_t dwAppearStage = 0;             // zone of a field boss, or of a boss in a battle between two sides
    int32_t dwCreatureGroup = 0;
    int32_t dwLevel_Max = 0; // level; for player characters: level from which the row applies
    // eNPC_GRADE: 0 normal; 3 elite; 4 field boss; 5 world boss; 6 other boss; for player characters: their grade
    int32_t dwGrade = 0;
    int32_t dwSexType = 0; // gender of player characters
    // faction, or side in a guild war; in battles between two sides, only creatures of the other side are enemies
    int32_t dwClassifyForce = 0;
    // 0 NPC; 1 player character; 2 monster; 3 scenery; 4 plant; 5 and 6 objects to defend or to attack
    eCREATURETYPE dwType{};
    int32_t dwChangeType = 0; // 2 = the pet book shows the model at an angle
    int32_t dwgrade_up = 0;   // unused
    int32_t dwUseTime = 0;    // unused
    int32_t dwCoolTime = 0;   // unused
    int32_t dwClass = 0;      // class of player characters
    // ability row (_TABLE_CREATURE_ABILITY); for player characters: that of level 1; 0 = none
    int32_t dwAbility_index = 0;
    int32_t dwAchievement_index = 0; // unused
    int32_t dwDrop_probability = 0;
    int32_t dwdrop_index1 = 0;                 // item that it can drop
    int32_t dwdrop_index2 = 0;                 // second possible drop
    int32_t dwdrop_index3 = 0;                 // third possible drop
    int32_t dwdrop_VIP = 0;                    // unused
    int32_t dwExp = 0;                         // experience for a kill
    int32_t dwGold = 0;                        // gold for a kill
    int32_t dwBasicSkill_index = 0;            // unused
    Entries<int32_t, 5> dwSkill_index;         // skill rows
    Entries<int32_t, 2> dwPassive_Skill_index; // unused
    float fUnitsize = 0;                       // model scale
    float fShadowsize = 0;
    float fHeight = 0;                // distance of the name plate above the model
    float fRadius = 0;                // body radius
    float fRingRadius = 0;            // radius of the target ring
    float fZoom = 0;                  // initial camera distance, for player characters
    float fLongZoom = 0;              // longest camera distance, for player characters
    int32_t dwCollision = 0;          // unused
    float fCollisionsize = 0;         // unused
    int32_t dwBubbleSayID = 0;        // speech row (_TABLE_BUBBLE_SAY)
    int32_t dwBubbleIntervalTime = 0; // seconds that a speech bubble stays
    int32_t dwSaySound = 0;           // voice files for the greeting (_TABLE_SOUND_LIST); 0 = none
    int32_t dwEvent01 = 0;            // function of an NPC (see BalloonMySelf.cpp); above 10000: event quest
    float fFxsize = 0;                // scale of aura effects on the creature
    int32_t dw3DAudio = 0;            // 1 = sounds with a greater range
    int32_t dwEventNPC = 0;           // event NPC row (_TABLE_EVENT_NPC); 0 = none
    int32_t dwNextCreatureID = 0;     // unused

    std::string Title() const { return szTitle.text(); }
    std::string Name() const { return szName.text(); }

    FIELDS(dwID, szTitle, szName, dwIcon_index, dwItem_index, szPartMesh, szMonsterLook, szPlayerAIControllerPath,
           szMonsterAIControllerPath, szSummonAIControllerPath, dwAIID, dwAppearStage, dwCreatureGroup, dwLevel_Max,
           dwGrade, dwSexType, dwClassifyForce, dwType, dwChangeType, dwgrade_up, dwUseTime, dwCoolTime, dwClass,
           dwAbility_index, dwAchievement_index, dwDrop_probability, dwdrop_index1, dwdrop_index2, dwdrop_index3,
           dwdrop_VIP, dwExp, dwGold, dwBasicSkill_index, dwSkill_index, dwPassive_Skill_index, fUnitsize, fShadowsize,
           fHeight, fRadius, fRingRadius, fZoom, fLongZoom, dwCollision, fCollisionsize, dwBubbleSayID,
           dwBubbleIntervalTime, dwSaySound, dwEvent01, fFxsize, dw3DAudio, dwEventNPC, dwNextCreatureID)
    static constexpr ColumnName columnNames[] = {{"szPartMesh.1", "hair_mesh"},  {"szPartMesh.2", "face_mesh"},
                                                 {"szPartMesh.3", "body_mesh"},  {"szPartMesh.4", "hand_mesh"},
                                                 {"szPartMesh.5", "foots_mesh"}, {"szPartMesh.6", "hood_mesh"}};
};

/// Abilities of creatures, and of player characters by class and level.
struct _TABLE_CREATURE_ABILITY : AbilityRow
{
};

/// Field and world bosses that spawn by a timetable, with their drops.
struct _TABLE_ADVENT_MONSTER
{
    struct _DropItem
    {
        int32_t _dwIndex = 0, _dwCount = 0;
        FIELDS(_dwIndex, _dwCount)
    };

    int32_t dwID = 0;
    int32_t dwServiceStep = 0;
    int32_t dwAdvent_type = 0;      // 1 field boss; 2 world boss
    int32_t dwMonsterIndex = 0;     // creature row of the boss
    Entries<_DropItem, 4> DropItem; // guaranteed drops (item id, count)
    // spawn hours in ascending order; 24 = midnight at the end of the day; 0 = empty entry
    Entries<int32_t, 8> dwAdventTime;
    // other than 0: spawns on this day
    int32_t dwSunday = 0, dwMonday = 0, dwTuesday = 0, dwWednesday = 0, dwThursday = 0, dwFriday = 0, dwSaturday = 0;

    /// Returns the first spawn time after `now`; `now` itself if the boss never spawns.
    DateTime NextTime(DateTime now) const;

    FIELDS(dwID, dwServiceStep, dwAdvent_type, dwMonsterIndex, DropItem, dwAdventTime, dwSunday, dwMonday, dwTuesday,
           dwWednesday, dwThursday, dwFriday, dwSaturday)
    static constexpr ColumnName columnNames[] = {{"DropItem.#._dwIndex", "dwdropItem_#"},
                                                 {"DropItem.#._dwCount", "dwdropItemCount_#"},
                                                 {"dwAdventTime.#", "dwAdventTime_#"}};
};

/// Spawn points of creatures, such as NPCs and monsters.
struct _TABLE_POSITION
{
    uint32_t dwID = 0;
    int32_t nZone_Number = 0;
    int32_t nPointType = 0;   // 0 position; 1 area; only used by the terrain editor
    int32_t npcID1 = 0;       // creature row spawned here
    int32_t npc_count = 0;    // number of creatures spawned
    int32_t Regen_type = 0;   // unused
    int32_t Regen_time = 0;   // respawn time in seconds; 0 = no respawn
    int32_t GroupID = 0;      // unused
    int32_t nGroupType = 0;   // unused
    float fGroupcall = 0;     // unused
    int32_t nLeader = 0;      // unused
    int32_t fixed = 0;        // 2 = the creature never turns
    int32_t nPatrolType = 0;  // unused
    float fPatrolWait = 0;    // unused
    float fPatrolWaitmax = 0; // unused
    float fPatrolDistance = 0;
    float fradius = 0; // radius of the spawn area
    int32_t wave = 0;  // wave of a dungeon; 0 = spawns at the start; −1 = boss of a hunting ground
    // rotation in degrees; DirectY is the direction that the creature faces
    float DirectX = 0, DirectY = 0, DirectZ = 0;
    // spawn position
    float fCoordinate01X = 0;
    float fCoordinate01Y = 0, fCoordinate01Z = 0;
    // Further points: unused.
    float fCoordinate02X = 0, fCoordinate02Y = 0, fCoordinate02Z = 0;
    float fCoordinate03X = 0, fCoordinate03Y = 0, fCoordinate03Z = 0;
    float fCoordinate04X = 0, fCoordinate04Y = 0, fCoordinate04Z = 0;
    float fCoordinate05X = 0, fCoordinate05Y = 0, fCoordinate05Z = 0;
    float fCoordinate06X = 0, fCoordinate06Y = 0, fCoordinate06Z = 0;
    float fCoordinate07X = 0, fCoordinate07Y = 0, fCoordinate07Z = 0;
    float fCoordinate08X = 0, fCoordinate08Y = 0, fCoordinate08Z = 0;
    float fCoordinate09X = 0, fCoordinate09Y = 0, fCoordinate09Z = 0;
    float fCoordinate10X = 0, fCoordinate10Y = 0, fCoordinate10Z = 0;
    int32_t dwEventMonster = 0; // unused
    int32_t dwGuildValue = 0;   // unused
    int32_t dwReqQuest = 0;     // NPC is hidden until the player has accepted this story quest; 0: always visible
    int32_t dwMovesTo = 0;      // position row that replaces this one as soon as the story makes the NPC appear there

    FIELDS(dwID, nZone_Number, nPointType, npcID1, npc_count, Regen_type, Regen_time, GroupID, nGroupType, fGroupcall,
           nLeader, fixed, nPatrolType, fPatrolWait, fPatrolWaitmax, fPatrolDistance, fradius, wave, DirectX, DirectY,
           DirectZ, fCoordinate01X, fCoordinate01Y, fCoordinate01Z, fCoordinate02X, fCoordinate02Y, fCoordinate02Z,
           fCoordinate03X, fCoordinate03Y, fCoordinate03Z, fCoordinate04X, fCoordinate04Y, fCoordinate04Z,
           fCoordinate05X, fCoordinate05Y, fCoordinate05Z, fCoordinate06X, fCoordinate06Y, fCoordinate06Z,
           fCoordinate07X, fCoordinate07Y, fCoordinate07Z, fCoordinate08X, fCoordinate08Y, fCoordinate08Z,
           fCoordinate09X, fCoordinate09Y, fCoordinate09Z, fCoordinate10X, fCoordinate10Y, fCoordinate10Z,
           dwEventMonster, dwGuildValue, dwReqQuest, dwMovesTo)
};

/// Spawn points of players in a zone. In battles, each side has its own.
struct _TABLE_REGEN
{
    int32_t dwID = 0;
    int32_t dwZone_Number = 0;
    int32_t dwTyoe = 0; // side of a battle that spawns here
    float dwradius = 0;
    float fcoordinatex = 0, fcoordinatey = 0, fcoordinatez = 0;

    FIELDS(dwID, dwZone_Number, dwTyoe, dwradius, fcoordinatex, fcoordinatey, fcoordinatez)
};

/// Warnings about player killers, by number of murders.
struct _TABLE_PVP
{
    int32_t dwID = 0;
    int32_t dwMonsterLV = 0;        // unused
    int32_t dwMonsterHitPer_01 = 0; // unused
    int32_t dwMonsterHitPer_02 = 0; // unused
    int32_t dwToMonster = 0;        // unused
    int32_t dwToCharacter = 0;      // unused
    int32_t dwToCharacterGive = 0;  // unused
    int32_t dwAlramType = 0;        // warning for others in the zone: 0 none; 1 icon; 2 icon and message
    int32_t dwpenaltyAura_01 = 0;   // unused

    FIELDS(dwID, dwMonsterLV, dwMonsterHitPer_01, dwMonsterHitPer_02, dwToMonster, dwToCharacter, dwToCharacterGive,
           dwAlramType, dwpenaltyAura_01)
};

/// Changes to the opponent's abilities in the single arena, in ten-thousandths.
struct _TABLE_REVISION_ABILITY : AbilityRow
{
};

/// Character levels, with the experience needed and the skill points gained.
struct _TABLE_Exp
{
    int32_t dwID = 0;
    uint64_t dwExp_max = 0;    // total experience since level 1 at which the level is complete
    int32_t dwskillpoint = 0;  // skill points for reaching the level
    int32_t dwCreatureEXP = 0; // unused
    int32_t dwRestEXP = 0;     // experience for each dwNeedRestPoint rest points (_TABLE_ATTEND)
    int32_t dwLevelOpen = 0;   // not 0 = characters can reach the level; the highest such level is the level cap

    FIELDS(dwID, dwExp_max, dwskillpoint, dwCreatureEXP, dwRestEXP, dwLevelOpen)
};
