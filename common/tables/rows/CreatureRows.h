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
    int32_t dwItem_index = 0;              // item row of the creature (pets)
    Entries<std::string, 6> szPartMesh;    // model parts of assembled creatures
    std::string szMonsterLook;             // model asset of the creature
    std::string szPlayerAIControllerPath;  // animation controller used for player-like creatures
    std::string szMonsterAIControllerPath; // animation controller used as a monster
    std::string szSummonAIControllerPath;  // animation controller used as a summon
    int32_t dwAIID = 0;                    // behaviour id
    int32_t dwAppearStage = 0;             // zone the creature appears in (field bosses)
    int32_t dwCreatureGroup = 0;
    int32_t dwLevel_Max = 0; // level shown for the creature
    // creature grade (eNPC_GRADE: 0 normal, 3 elite, 4 field boss, 5 world boss, 6 boss)
    int32_t dwGrade = 0;
    int32_t dwSexType = 0;       // gender of player-like creatures
    int32_t dwClassifyForce = 0; // faction; a creature of the player's own faction is no enemy
    // creature kind (0 NPC, 1 character, 2 monster, 3 environment, 4 harvesting, 5 and 6 objects to defend or attack)
    eCREATURETYPE dwType{};
    int32_t dwChangeType = 0; // look-change kind of the name plate
    int32_t dwgrade_up = 0;   // grade-up step
    int32_t dwUseTime = 0;
    int32_t dwCoolTime = 0;
    int32_t dwClass = 0;             // class of player-like creatures
    int32_t dwAbility_index = 0;     // ability row (_TABLE_CREATURE_ABILITY); 0 = none
    int32_t dwAchievement_index = 0; // achievement counted for killing it
    int32_t dwDrop_probability = 0;
    int32_t dwdrop_index1 = 0;                 // item that it can drop
    int32_t dwdrop_index2 = 0;                 // second possible drop
    int32_t dwdrop_index3 = 0;                 // third possible drop
    int32_t dwdrop_VIP = 0;                    // drop group for privileged players
    int32_t dwExp = 0;                         // experience for a kill
    int32_t dwGold = 0;                        // gold for a kill
    int32_t dwBasicSkill_index = 0;            // basic attack skill row
    Entries<int32_t, 5> dwSkill_index;         // skill rows
    Entries<int32_t, 2> dwPassive_Skill_index; // passive skill rows
    float fUnitsize = 0;                       // model scale
    float fShadowsize = 0;
    float fHeight = 0;     // height (name plate placement)
    float fRadius = 0;     // body radius
    float fRingRadius = 0; // radius of the target ring
    float fZoom = 0;       // camera distance for this model
    float fLongZoom = 0;   // longest camera distance
    int32_t dwCollision = 0;
    float fCollisionsize = 0;
    int32_t dwBubbleSayID = 0;        // speech row (_TABLE_BUBBLE_SAY)
    int32_t dwBubbleIntervalTime = 0; // interval between speech bubbles
    int32_t dwSaySound = 0;           // sound list row (_TABLE_SOUND_LIST) played near the creature; 0 = none
    int32_t dwEvent01 = 0;            // event behaviour code of the creature (1 marks special arena creatures)
    float fFxsize = 0;                // scale of aura effects on the creature
    int32_t dw3DAudio = 0;            // positional sound flag
    int32_t dwEventNPC = 0;           // event NPC row (_TABLE_EVENT_NPC); 0 = none
    int32_t dwNextCreatureID = 0;     // creature that follows this one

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
    int32_t dwAdvent_type = 0;        // appearance kind; 2 marks world bosses
    int32_t dwMonsterIndex = 0;       // creature row of the boss
    Entries<_DropItem, 4> DropItem;   // drop items shown for the boss (item id, count)
    Entries<int32_t, 8> dwAdventTime; // appearance hours of the day in ascending order; 0 = empty slot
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
    int32_t nPointType = 0; // point kind (spot or area)
    int32_t npcID1 = 0;     // creature row spawned here
    int32_t npc_count = 0;  // number of creatures spawned
    int32_t Regen_type = 0; // respawn kind
    int32_t Regen_time = 0; // respawn time
    int32_t GroupID = 0;    // group the spawn belongs to
    int32_t nGroupType = 0; // group behaviour
    float fGroupcall = 0;   // group call distance
    int32_t nLeader = 0;    // 1 = group leader
    int32_t fixed = 0;      // fixed-position flag
    int32_t nPatrolType = 0;
    float fPatrolWait = 0;    // shortest wait between patrol moves
    float fPatrolWaitmax = 0; // longest wait between patrol moves
    float fPatrolDistance = 0;
    float fradius = 0;                            // spawn radius; the map draws the area with twice this size
    int32_t wave = 0;                             // wave number in wave dungeons
    float DirectX = 0, DirectY = 0, DirectZ = 0;  // facing
    float fCoordinate01X = 0;                     // point 1 (the spawn position), x
    float fCoordinate01Y = 0, fCoordinate01Z = 0; // point 1, y
    float fCoordinate02X = 0, fCoordinate02Y = 0, fCoordinate02Z = 0; // point 2
    float fCoordinate03X = 0, fCoordinate03Y = 0, fCoordinate03Z = 0; // point 3
    float fCoordinate04X = 0, fCoordinate04Y = 0, fCoordinate04Z = 0; // point 4
    float fCoordinate05X = 0, fCoordinate05Y = 0, fCoordinate05Z = 0; // point 5
    float fCoordinate06X = 0, fCoordinate06Y = 0, fCoordinate06Z = 0; // point 6
    float fCoordinate07X = 0, fCoordinate07Y = 0, fCoordinate07Z = 0; // point 7
    float fCoordinate08X = 0, fCoordinate08Y = 0, fCoordinate08Z = 0; // point 8
    float fCoordinate09X = 0, fCoordinate09Y = 0, fCoordinate09Z = 0; // point 9
    float fCoordinate10X = 0, fCoordinate10Y = 0, fCoordinate10Z = 0; // point 10
    int32_t dwEventMonster = 0;
    int32_t dwGuildValue = 0;
    int32_t dwReqQuest = 0; // NPC is hidden until the player has accepted this story quest; 0: always visible
    int32_t dwMovesTo = 0;  // position row that replaces this one as soon as the story makes the NPC appear there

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
    int32_t dwMonsterLV = 0;        // level band
    int32_t dwMonsterHitPer_01 = 0; // first hit percentage
    int32_t dwMonsterHitPer_02 = 0; // second hit percentage
    int32_t dwToMonster = 0;        // value against monsters
    int32_t dwToCharacter = 0;      // value against characters
    int32_t dwToCharacterGive = 0;  // value given to characters
    int32_t dwAlramType = 0;        // minimap alarm kind when a player killer appears; 0 = none
    int32_t dwpenaltyAura_01 = 0;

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
    uint64_t dwExp_max = 0;    // experience needed to complete the level (64-bit)
    int32_t dwskillpoint = 0;  // skill points gained at the level
    int32_t dwCreatureEXP = 0; // creature experience at the level
    int32_t dwRestEXP = 0;     // experience given by a rest-time reward at the level
    int32_t dwLevelOpen = 0;   // non-zero when the level is open; the highest open level is the level cap

    FIELDS(dwID, dwExp_max, dwskillpoint, dwCreatureEXP, dwRestEXP, dwLevelOpen)
};
