/*
 * Defines the records for parties, guilds, mentor groups and arenas, most of them a few ids and
 * counters around a fixed array of members or entries. Member arrays are encoded at full length,
 * so a party of one takes as many bytes as a party of five. Some groups exist in two forms: a full
 * one that embeds _CREATURE_PC for each member, and a short profile for lists. The structs hold
 * data only, so code that fills them must keep repeated ids, counts and parallel arrays
 * consistent.
 */
#pragma once

// Parties, guilds, mentors, arenas.

#include "engine/Fields.h"
#include "engine/FixedText.h"
#include "engine/text/UserText.h"
#include "net/protocol/Enums.h"
#include "net/protocol/records/Creatures.h"
#include "net/protocol/records/Items.h"
#include "net/protocol/records/User.h"
#include "net/protocol/records/Values.h"

#include <array>
#include <cstdint>

// Wraps the complete character, so its size is 4 + 4 + 10290 = 10298 bytes, and a change in
// _CREATURE_PC reaches each party record through it.
struct _PARTY_MEMBER
{
    eMEMBERSTATE eMemberState{};
    int32_t nOnline = 0;
    _CREATURE_PC PCInfo;

    FIELDS(eMemberState, nOnline, PCInfo)
};

// The members dominate the size: 53 bytes up to nBattlePower, five members of 10298 bytes, and 8
// bytes for the last two integers give 51551.
struct _PARTY
{
    int32_t nPartyID = 0;
    FixedUserText<25> szName;
    uint32_t dwLeaderID = 0; // player id
    int32_t nAutoJoin = 0;
    int32_t nPrivate = 0;
    int32_t nZoneID = 0;
    int32_t nLevel = 0;
    int32_t nBattlePower = 0;
    // An unused place keeps its defaults, with dwPlayerID 0 in PCInfo. There is no member count in
    // the record, so code has to look at the entries to find out how many are filled.
    std::array<_PARTY_MEMBER, 5> PartyMember;
    int32_t nPartyType = 0;
    int32_t nTargetID = 0;

    FIELDS(nPartyID, szName, dwLeaderID, nAutoJoin, nPrivate, nZoneID, nLevel, nBattlePower, PartyMember, nPartyType,
           nTargetID)
};

// The short form of a party member: 90 bytes instead of 10298, because it copies single values
// from the character and leaves out equipment, pets and auras.
struct _PARTY_MEMBER_PROFILE
{
    uint32_t dwPlayerID = 0;
    FixedUserText<25> szNickName;
    FixedUserText<25> szMunpaName;
    eGENDER eGender{};
    eCLASS eClass{};
    eFACTION eFaction{};
    int32_t nLevel = 0;
    int32_t nBattlePoint = 0;
    int32_t nZoneID = 0;
    int32_t nChannelID = 0;
    eMEMBERSTATE eMemberState{};
    int32_t nOnline = 0;

    FIELDS(dwPlayerID, szNickName, szMunpaName, eGender, eClass, eFaction, nLevel, nBattlePoint, nZoneID, nChannelID,
           eMemberState, nOnline)
};

/// A party in the party finder.
struct _PARTY_PROFILE
{
    int32_t nPartyID = 0;
    FixedUserText<25> szName;
    uint32_t dwLeaderID = 0;
    int32_t nAutoJoin = 0;
    int32_t nPrivate = 0;
    int32_t nZoneID = 0;
    int32_t nLevel = 0;
    int32_t nBattlePower = 0;
    int32_t nPartyType = 0;
    int32_t nTargetID = 0;
    // Comes after nPartyType and nTargetID, while _PARTY has its members before them. Convert
    // between the two records member by member, since their layouts differ.
    std::array<_PARTY_MEMBER_PROFILE, 5> PartyMemberProfile;

    FIELDS(nPartyID, szName, dwLeaderID, nAutoJoin, nPrivate, nZoneID, nLevel, nBattlePower, nPartyType, nTargetID,
           PartyMemberProfile)
};

/// A party for the team arena.
struct _PARTY_ARENA
{
    int32_t nPartyID = 0;
    FixedUserText<25> szName;
    uint32_t dwLeaderID = 0;
    int32_t nAutoJoin = 0;
    int32_t nPrivate = 0;
    int32_t nZoneID = 0;
    int32_t nLevel = 0;
    int32_t nBattlePower = 0;
    std::array<_PARTY_MEMBER, 5> PartyMember;
    // Has as many entries as PartyMember. Each entry carries its own nPlayerID, by which it can be
    // matched to a member.
    std::array<_ARENA_DATA, 5> ArenaData;
    int32_t nPartyType = 0;

    FIELDS(nPartyID, szName, dwLeaderID, nAutoJoin, nPrivate, nZoneID, nLevel, nBattlePower, PartyMember, ArenaData,
           nPartyType)
};

/// A request to transfer the party leadership.
struct _Leader_Entrust
{
    uint32_t dwLeaderID = 0;
    uint32_t dwRequestorID = 0;
    float fRequestTime = 0;
    float fCoolTime = 0;
    eEntrustState eState{};

    FIELDS(dwLeaderID, dwRequestorID, fRequestTime, fCoolTime, eState)
};

// Has the same members as _PARTY_MEMBER but is a type of its own, so a change to one does not
// reach the other.
struct _MUNPA_MEMBER
{
    eMEMBERSTATE eMemberState{};
    int32_t nOnline = 0;
    _CREATURE_PC PCInfo;

    FIELDS(eMemberState, nOnline, PCInfo)
};

struct _FIND_MUMPA_MEMBER_DATA
{
    uint32_t dwPlayerID = 0;
    FixedUserText<1024> szNickName;
    int32_t nRewardCount = 0;

    FIELDS(dwPlayerID, szNickName, nRewardCount)
};

// Here the guild id is signed and the player id unsigned, the reverse of _MUNPA_STORAGE_LOG. Check
// the declared type and not the prefix before comparing ids from different records.
struct _MUNPA_LOG
{
    int32_t nMunpaID = 0;
    uint32_t nPlayerID = 0;
    FixedUserText<25> szNickName;
    int32_t nType = 0;
    int32_t nValue = 0;
    int32_t nTime = 0;

    FIELDS(nMunpaID, nPlayerID, szNickName, nType, nValue, nTime)
};

// Keeps 12 bytes of an item. Enchantment, stones, random abilities and expiry from _ITEM_DATA have
// no place here, so a full item cannot be rebuilt from this record alone.
struct _MUNPA_STORAGE_ITEM
{
    int32_t nItemID = 0;
    int32_t nCount = 0;
    int32_t nSerial = 0;

    FIELDS(nItemID, nCount, nSerial)
};

// Always encodes 80 places, used or not: 4 + 80 * 12 = 964 bytes.
struct _MUNPA_STORAGE
{
    uint32_t dwMunpaID = 0;
    std::array<_MUNPA_STORAGE_ITEM, 80> ItemData;

    FIELDS(dwMunpaID, ItemData)
};

// Stores the player's name next to the id, so the entry can be shown without looking up the
// player.
struct _MUNPA_STORAGE_LOG
{
    uint32_t dwMunpaID = 0;
    int32_t nPlayerID = 0;
    FixedUserText<25> szName;
    eMUNPA_STORAGE_LOG eType{};
    eMUNPA_STORAGE_GET_STRING eStringID{};
    int32_t nItemID = 0;
    int32_t nCount = 0;

    FIELDS(dwMunpaID, nPlayerID, szName, eType, eStringID, nItemID, nCount)
};

// The damage meter makes up nearly the whole record: 50 entries of 1032 bytes are 51600 of its
// 51624 bytes.
struct _MUNPA_DUNGEON
{
    int32_t nDungeonID = 0;
    int32_t nDungeonLevel = 0;
    int32_t nClearTime = 0;
    int32_t nPlayerCount = 0;
    int32_t nBossHP = 0;
    int32_t nState = 0;
    std::array<_DAMAGE_METER, 50> DamageMeter;

    FIELDS(nDungeonID, nDungeonLevel, nClearTime, nPlayerCount, nBossHP, nState, DamageMeter)
};

// The total of 8 bytes shows that the enum is encoded in four bytes, like an int32_t.
struct _MUNPA_ARENA
{
    eMUNPA_ARENA eMunpaArena{};
    int32_t nMunpaArenaID = 0;

    FIELDS(eMunpaArena, nMunpaArenaID)
};

// Only the guild in dwDuelID comes with a name. The name for dwMunpaID has to come from elsewhere.
struct _MUNPA_ARENA_LOG
{
    uint32_t dwMunpaID = 0;
    uint32_t dwDuelID = 0;
    FixedUserText<1024> szDuelName;
    int32_t nDate = 0;
    int32_t nResult = 0;

    FIELDS(dwMunpaID, dwDuelID, szDuelName, nDate, nResult)
};

// Contains no rank, so a guild's position must come from the order of the entries or from a
// comparison of their values. The name and the mark take 2048 of the 2068 bytes.
struct _MUNPA_ARENA_RANKING
{
    uint32_t dwMunpaID = 0;
    FixedUserText<1024> szMunpaName;
    FixedText<1024> szMark;
    int32_t nWin = 0;
    int32_t nLose = 0;
    int32_t nDraw = 0;
    int32_t nPoint = 0;

    FIELDS(dwMunpaID, szMunpaName, szMark, nWin, nLose, nDraw, nPoint)
};

/// The NPCs that a guild has booked for its manor from the next weekly change on, and their total price per week.
struct _MUNPA_AGIT_ADMIN_RESERVE
{
    uint32_t nMunpaID = 0;
    // The three NPC ids have counterparts of the same names in _MUNPA_AGIT_DATA, which describes
    // the manor itself; this record holds the booking separately.
    int32_t nQuestNpcID = 0;
    int32_t nFoodNpcID = 0;
    int32_t nPotionNpcID = 0;
    int32_t nGold = 0;

    FIELDS(nMunpaID, nQuestNpcID, nFoodNpcID, nPotionNpcID, nGold)
};

/// Buff of the fire in a guild manor, which depends on the number of visitors.
struct _MUNPA_AGIT_FIRE_TYPE
{
    int32_t nUserCount = 0;
    int32_t nAuraID = 0;
    int32_t nAuraValue = 0;

    FIELDS(nUserCount, nAuraID, nAuraValue)
};

/// The food in stock at the manor. Entries at the same index in the three arrays belong together.
struct _MUNPA_AGIT_FOOD_DATA
{
    uint32_t nMunpaID = 0;
    // The lengths of the three arrays must stay equal, because one index is used for all of them.
    // With nine entries the record has 4 + 36 + 36 + 72 = 148 bytes.
    std::array<int32_t, 9> nFoodID{};
    std::array<int32_t, 9> nFoodCount{};
    std::array<_DATETIME, 9> ExpTime;

    FIELDS(nMunpaID, nFoodID, nFoodCount, ExpTime)
};

// Job and gender are plain integers here, while the party and creature records use eCLASS and
// eGENDER, so copying between them needs a conversion.
struct _SAJE_DATA
{
    uint32_t dwSajeID = 0;
    uint32_t dwPlayerID = 0;
    int32_t nJob = 0;
    int32_t nGrade = 0;
    int32_t nLevel = 0;
    int32_t nGender = 0;
    FixedUserText<25> szNickName;
    eSAJEMEMBERSTATE eMemberState{};
    int32_t nFeel = 0;
    // Date and time of joining are two separate integers and not a _DATETIME, so both must be set
    // together.
    int32_t JoinDate = 0;
    int32_t JoinTime = 0;

    FIELDS(dwSajeID, dwPlayerID, nJob, nGrade, nLevel, nGender, szNickName, eMemberState, nFeel, JoinDate, JoinTime)
};

// Unlike party and guild members, this one does not embed _CREATURE_PC but only abilities,
// movement and six passives: 4 + 440 + 40 + 24 + 65 = 573 bytes.
struct _SAJE_MEMBER
{
    int32_t nOnline = 0;
    std::array<float, +eABILITY::TOTAL_ABILITY> fAbility{};
    _MOVE Move;
    std::array<_PASSIVE_DATA, 6> PassiveData;
    _SAJE_DATA SajeData;

    FIELDS(nOnline, fAbility, Move, PassiveData, SajeData)
};

/// A mentor group.
struct _SAJE_INFO
{
    uint32_t dwSajeID = 0;
    // Each member repeats the group id in its SajeData. The struct does not keep these copies
    // equal to dwSajeID above.
    std::array<_SAJE_MEMBER, 5> SajeMember;

    FIELDS(dwSajeID, SajeMember)
};

/// A mentor in the list for prospective disciples.
struct _SABU_LIST
{
    uint32_t dwSajeID = 0;
    uint32_t dwPlayerID = 0;
    int32_t nFeel = 0;
    int32_t nState = 0;
    int32_t nJob = 0;
    int32_t nGender = 0;
    int32_t nLevel = 0;
    int32_t nFaction = 0;
    FixedUserText<1024> szNickName;

    FIELDS(dwSajeID, dwPlayerID, nFeel, nState, nJob, nGender, nLevel, nFaction, szNickName)
};

// Describes a duel from one player's side. Most values come in pairs, the second with Duel in its
// name, but nPostRanking has no counterpart for the other player.
struct _ARENA_LOG
{
    int32_t nTime = 0;
    int32_t nPlayerID = 0;
    int32_t nDuelPlayerID = 0;
    int32_t nRanking = 0;
    int32_t nPostRanking = 0;
    int32_t nDuelRanking = 0;
    int32_t nLevel = 0;
    int32_t nDuelLevel = 0;
    int32_t nJob = 0;
    int32_t nDuelJob = 0;
    FixedUserText<25> szNickName;
    FixedUserText<25> szDuelNickName;
    int32_t nWin = 0;
    eGENDER eGender{};
    eGENDER eDuelGender{};

    FIELDS(nTime, nPlayerID, nDuelPlayerID, nRanking, nPostRanking, nDuelRanking, nLevel, nDuelLevel, nJob, nDuelJob,
           szNickName, szDuelNickName, nWin, eGender, eDuelGender)
};

/// A player on the scoreboard of a faction war or guild war.
struct _ARENA_PLAYER
{
    uint32_t dwPlayerID = 0;
    int32_t nPartyID = 0;
    int32_t nTeam = 0;
    eARENA_PLAY eState{};
    int32_t nKillCount = 0;
    int32_t nDieCount = 0;
    int32_t nLevel = 0;
    int32_t nPoint = 0;
    FixedUserText<1024> szNickName;

    // Eight values of four bytes and a name of 1024 give 1056 bytes. _SABU_LIST happens to have
    // the same size, so a size alone does not identify a record.
    FIELDS(dwPlayerID, nPartyID, nTeam, eState, nKillCount, nDieCount, nLevel, nPoint, szNickName)
};

/// Opening hours of an arena.
struct _ARENA_SCHEDULE
{
    int32_t nID = 0;
    int32_t nZoneID = 0;
    std::array<int32_t, 7> nDays{};
    // Three pairs of opening and closing times follow. They are separate members and not an array,
    // so code has to test each pair by name.
    int32_t nOpenTime = 0;
    int32_t nCloseTime = 0;
    int32_t nOpenTime1 = 0;
    int32_t nCloseTime1 = 0;
    int32_t nOpenTime2 = 0;
    int32_t nCloseTime2 = 0;

    FIELDS(nID, nZoneID, nDays, nOpenTime, nCloseTime, nOpenTime1, nCloseTime1, nOpenTime2, nCloseTime2)
};

// The start and end days are integers and not _DATETIME values, so code that fills this record and
// code that reads it must agree on their format.
struct _ARENA_SEASON
{
    int32_t nID = 0;
    int32_t nZoneID = 0;
    int32_t nSeasonType = 0;
    int32_t nScheduleID = 0;
    int32_t nStartDay = 0;
    int32_t nEndDay = 0;

    FIELDS(nID, nZoneID, nSeasonType, nScheduleID, nStartDay, nEndDay)
};

// Holds the points before and after the match, so the change is the difference: from 1200 to 1185
// is -15. Damage given precedes damage received here, the reverse of the order in _ARENA_DATA.
struct _ARENA_TEAM_LOG
{
    int32_t nTime = 0;
    int32_t nPlayerID = 0;
    int32_t nResult = 0;
    int32_t nKillCount = 0;
    int32_t nDieCount = 0;
    int32_t nGiveDamage = 0;
    int32_t nGetDamage = 0;
    int32_t nPrePoint = 0;
    int32_t nPostPoint = 0;
    int32_t nArrangement = 0;
    int32_t nLeague = 0;

    FIELDS(nTime, nPlayerID, nResult, nKillCount, nDieCount, nGiveDamage, nGetDamage, nPrePoint, nPostPoint,
           nArrangement, nLeague)
};
