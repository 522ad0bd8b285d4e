/*
 * Defines plain value records for players, creatures, hits, damage rankings and scores, in the
 * form in which they travel in network messages. Each struct names its members a second time in
 * FIELDS, and the encoded size that Sizes.cpp asserts follows from that list. The creature records
 * embed whole aura records, and the player record also whole items, pets and effects, so their
 * sizes depend on Items.h and User.h. Groups.h in turn builds on _CREATURE_PC and _DAMAGE_METER,
 * so a changed member here also changes sizes there.
 */
#pragma once

// Characters and monsters in a zone, combat, scores and rankings.

#include "engine/Fields.h"
#include "engine/FixedText.h"
#include "engine/text/UserText.h"
#include "net/protocol/Enums.h"
#include "net/protocol/records/Items.h"
#include "net/protocol/records/User.h"
#include "net/protocol/records/Values.h"

#include <array>
#include <cstdint>

/// A player character, with its equipment, abilities and position.
struct _CREATURE_PC
{
    int32_t nSequenceID = 0; // entity id in the zone
    int32_t nTableID = 0;
    int32_t nLevel = 0;
    eFACTION eFaction{};
    eCLASS eClass{};
    eGRADE eGrade{};
    uint32_t dwPlayerID = 0;
    FixedUserText<1024> szName;
    eGENDER eGender{};
    _VECTOR3 vFace;
    _MOVE Move;
    // TOTAL_POINT sets the length, so the record grows with the enum; at 50 points the array takes
    // 200 bytes. The braces zero the elements, which would otherwise start with indeterminate
    // values.
    std::array<int32_t, +ePOINT::TOTAL_POINT> nPoint{};
    std::array<float, +eABILITY::TOTAL_ABILITY> fAbility{};
    // Holds full items, where _DECK_DATA holds only serials. It needs no braces because _ITEM_DATA
    // initializes its own members; an untouched slot has nSerial 0 and so counts as empty.
    std::array<_ITEM_DATA, +eEQUIPSLOT::TOTAL_EQUIPSLOT> EquipItem;
    std::array<_ITEM_DATA, +eCOSTUMESLOT::TOTAL_COSTUMESLOT> EquipCostume;
    std::array<_ITEM_DATA, +eCOUPLEEQUIPSLOT::TOTAL_COUPLEEQUIPSLOT> EquipCouple;
    // Has the same length as EquipCostume, so one costume slot index is valid in both arrays.
    std::array<int32_t, +eCOSTUMESLOT::TOTAL_COSTUMESLOT> nHideCostume{}; // flags
    // Each entry is a whole _PET_DATA of 1080 bytes, including the items that the pet wears.
    std::array<_PET_DATA, +ePETSLOT::TOTAL_PETSLOT> SummonPet;
    int32_t nTargetID = 0;
    uint32_t dwMunpaID = 0;
    eMUNPAGRADE eMunpaGrade{};
    FixedUserText<1024> szMunpaName;
    FixedText<1024> szMark;
    int32_t nChannelID = 0;
    int32_t nTitleID = 0;
    // The array has a fixed length, so its 100 entries of 20 bytes add 2000 bytes even when the
    // character has no aura.
    std::array<_AURA_DATA, 100> AuraData;
    FixedText<7> szNickNameColor;     // RRGGBB
    FixedText<7> szNickNameLineColor; // colour of the outline
    int32_t nClassify = 0;
    std::array<_EFFECT_DATA, +eEFFECTSLOT::TOTAL_EFFECTSLOT> EffectData;

    // Keep this list in step with the declarations above. The asserted size reveals a missing
    // member, but not two members of equal size that have changed places.
    FIELDS(nSequenceID, nTableID, nLevel, eFaction, eClass, eGrade, dwPlayerID, szName, eGender, vFace, Move, nPoint,
           fAbility, EquipItem, EquipCostume, EquipCouple, nHideCostume, SummonPet, nTargetID, dwMunpaID, eMunpaGrade,
           szMunpaName, szMark, nChannelID, nTitleID, AuraData, szNickNameColor, szNickNameLineColor, nClassify,
           EffectData)
};

/// A monster, villager, plant or other non-player creature in a zone.
struct _CREATURE_NPC
{
    int32_t nSequenceID = 0; // entity id in the zone
    uint32_t dwUniqueID = 0;
    int32_t nTableID = 0; // id in the creature table
    int32_t nLevel = 0;
    eFACTION eFaction{};
    eCLASS eClass{};
    _VECTOR3 vFace;
    _MOVE Move;
    // Valid indexes are 0 and 1. Code shared with _CREATURE_PC, whose array has TOTAL_POINT
    // elements, must not use a higher index here.
    std::array<int32_t, 2> nPoint{}; // only HP and MP
    std::array<float, +eABILITY::TOTAL_ABILITY> fAbility{};
    int32_t nTargetID = 0;
    std::array<_AURA_DATA, 100> AuraData;
    int32_t nClassify = 0;

    FIELDS(nSequenceID, dwUniqueID, nTableID, nLevel, eFaction, eClass, vFace, Move, nPoint, fAbility, nTargetID,
           AuraData, nClassify)
};

/// Result of an attack or healing for one target.
struct _TARGET
{
    int32_t nTargetID = 0; // entity id of the target
    eJUDGE eJudge{};
    eDAMAGE eDamage{};
    int32_t nDamage = 0;
    // The length follows from the record's size: 252 bytes less 16 for the four members above and
    // 200 for nPoint leaves 36, which is nine integers.
    std::array<int32_t, +eADD_DAMAGE::ADD_DAMAGE_MAX> nAddDamage{};
    std::array<int32_t, +ePOINT::TOTAL_POINT> nPoint{};

    FIELDS(nTargetID, eJudge, eDamage, nDamage, nAddDamage, nPoint)
};

// Attack times with a count. The type does not tie nCount to the array, so code that uses it as a
// bound for fTime must keep it within 0 to 5.
struct _ATTACK_TIME
{
    int32_t nCount = 0;
    std::array<float, 5> fTime{};

    FIELDS(nCount, fTime)
};

/// An entry of a damage meter.
struct _DAMAGE_METER
{
    uint32_t dwPlayerID = 0;
    FixedUserText<1024> szNickName;
    int32_t nDamage = 0;

    FIELDS(dwPlayerID, szNickName, nDamage)
};

/// An entry of a boss's damage ranking.
struct _BOSS_DAMAGE_DATA
{
    // Signed, while _DAMAGE_METER has an unsigned player id. Both take four bytes, so the size
    // check does not notice if the type changes.
    int32_t nPlayerID = 0;
    FixedUserText<1024> szNickName;
    int32_t nDamage = 0;
    int32_t nDropCode = 0;
    int32_t nPer = 0;
    int32_t nRank = 0;

    FIELDS(nPlayerID, szNickName, nDamage, nDropCode, nPer, nRank)
};

// nSumPoint is stored and not calculated here: changing one of the other members leaves it as it
// was, so code that fills the record has to set it as well.
struct _CHARACTER_POINT
{
    int32_t nSumPoint = 0;
    int32_t nSkillLevelPoint = 0;
    int32_t nStarSignPoint = 0;
    int32_t nPetPoint = 0;

    FIELDS(nSumPoint, nSkillLevelPoint, nStarSignPoint, nPetPoint)
};

// As in _CHARACTER_POINT, nSumPoint does not follow the five members below it by itself.
struct _ITEM_POINT
{
    int32_t nSumPoint = 0;
    int32_t nEquipItemPoint = 0;
    int32_t nEquipItemLevelPoint = 0;
    int32_t nEquipItemEnchantPoint = 0;
    int32_t nStonePoint = 0;
    int32_t nWingPoint = 0;

    FIELDS(nSumPoint, nEquipItemPoint, nEquipItemLevelPoint, nEquipItemEnchantPoint, nStonePoint, nWingPoint)
};

// Has the same size as _CHARACTER_POINT, 16 bytes, but is a separate type, so the two cannot be
// assigned to each other by mistake.
struct _CHALLENGE_POINT
{
    int32_t nSumPoint = 0;
    int32_t nBookPoint = 0;
    int32_t nAchivePoint = 0;
    int32_t nHornorPoint = 0;

    FIELDS(nSumPoint, nBookPoint, nAchivePoint, nHornorPoint)
};

/// Scores and statistics of the player's character, for the character information window.
struct _CHARACTER_INFO
{
    int32_t nBaseAverage = 0;
    int32_t nBattlePower = 0;
    _CHARACTER_POINT CharacterPoint;
    _ITEM_POINT ItemPoint;
    _CHALLENGE_POINT ChallengePoint;
    // Twelve counters: of the 112 bytes, the two integers at the top take 8 and the three nested
    // records 16 + 24 + 16, which leaves 48.
    std::array<int32_t, +eGAME_LOG::TOTAL_GAME_LOG> nGameLog{};

    FIELDS(nBaseAverage, nBattlePower, CharacterPoint, ItemPoint, ChallengePoint, nGameLog)
};

struct _CHARACTER_LOG_DATA
{
    int32_t nAttendCount = 0;
    int32_t nArenawinCount = 0;
    int32_t nArenawinstraightCount = 0;

    FIELDS(nAttendCount, nArenawinCount, nArenawinstraightCount)
};

/// A character's values for the ranking boards.
struct _RANKING_DATA
{
    int32_t nLevel = 0;
    int32_t nExp = 0;
    int32_t nBattlepower = 0;
    int32_t nPhysicaloffence = 0;
    int32_t nPhysicaldefence = 0;
    int32_t nMagicaloffence = 0;
    int32_t nMagicaldefence = 0;
    int32_t nHealthpoint = 0;
    int32_t nManapoint = 0;
    int32_t nArenapoint = 0;
    int32_t nArenawin = 0;
    int32_t nArenacount = 0;
    int32_t nArenawinstraight = 0;
    int32_t nAchievementcount = 0;
    int32_t nAttendcount = 0;
    int32_t nCollectcount = 0;
    int32_t nQuestcount = 0;
    int32_t nMonthlycount = 0;
    int32_t nDungeoncount = 0;
    int32_t nEnchantcount = 0;
    int32_t nCombinecount = 0;
    int32_t nEvolutioncount = 0;
    int32_t nCombinationcount = 0;
    int32_t nMaxtradeprice = 0;
    int32_t nTradecount = 0;
    int32_t nPetlevel = 0;
    int32_t nPetoffence = 0;
    int32_t nStarsign = 0;
    int32_t nRaidFieldJoin = 0;
    int32_t nRaidFieldDamage = 0;
    int32_t nRaidWorldJoin = 0;
    int32_t nRaidWorldDamage = 0;
    int32_t nMunpa_1 = 0;
    int32_t nMunpa_2 = 0;
    int32_t nMunpa_3 = 0;
    int32_t nMunpa_4 = 0;

    // The 36 integers give 144 bytes. One more statistic makes it 148, and the assertion in
    // Sizes.cpp has to change with it.
    FIELDS(nLevel, nExp, nBattlepower, nPhysicaloffence, nPhysicaldefence, nMagicaloffence, nMagicaldefence,
           nHealthpoint, nManapoint, nArenapoint, nArenawin, nArenacount, nArenawinstraight, nAchievementcount,
           nAttendcount, nCollectcount, nQuestcount, nMonthlycount, nDungeoncount, nEnchantcount, nCombinecount,
           nEvolutioncount, nCombinationcount, nMaxtradeprice, nTradecount, nPetlevel, nPetoffence, nStarsign,
           nRaidFieldJoin, nRaidFieldDamage, nRaidWorldJoin, nRaidWorldDamage, nMunpa_1, nMunpa_2, nMunpa_3, nMunpa_4)
};

// The name has 25 bytes here but 1024 in _DAMAGE_METER, so a name copied from there must fit the
// shorter field.
struct _BUTCHER_USER_DATA
{
    uint32_t dwPlayerID = 0;
    FixedUserText<25> szNickName;

    FIELDS(dwPlayerID, szNickName)
};

struct _FACTION_DUNGEON_LOG
{
    int32_t nDate = 0;
    int32_t nFaction = 0;
    int32_t nLevel = 0;
    FixedUserText<25> szName;

    FIELDS(nDate, nFaction, nLevel, szName)
};
