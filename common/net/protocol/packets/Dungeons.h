/*
 * Describes queries about bosses and dungeon progress, plus two broadcasts that report wave time
 * and boss count without a request. A reply's ID follows its request's by one, and the IDs lie in
 * two ranges: 16991 to 16996 for bosses and 29512 to 29517 for dungeon state. The last reply
 * combines the fields of both broadcasts, so a client can ask once for a snapshot and then follow
 * the updates.
 */
#pragma once

// Bosses and the state of dungeons.

#include "engine/Fields.h"
#include "engine/Slots.h"
#include "net/protocol/Enums.h"
#include "net/protocol/records/Creatures.h"
#include "net/protocol/records/User.h"

#include <array>
#include <cstdint>

// ---- Bosses ----------------------------------------------------------------------------------------------

constexpr int32_t _PACKET_REQUEST_DAMAGE_METER_ID = 16991;
struct _PACKET_REQUEST_DAMAGE_METER
{
    int32_t nID = _PACKET_REQUEST_DAMAGE_METER_ID;

    FIELDS(nID)
};

constexpr int32_t _PACKET_RESPONSE_DAMAGE_METER_ID = 16992;
// Has no return code; the ten records start right after nID, at 1032 bytes each.
struct _PACKET_RESPONSE_DAMAGE_METER
{
    int32_t nID = _PACKET_RESPONSE_DAMAGE_METER_ID;
    std::array<_DAMAGE_METER, 10> DamageMeter;

    FIELDS(nID, DamageMeter)
};

constexpr int32_t _PACKET_REQUEST_SKULL_DUNGEION_INFO_ID = 16993;
struct _PACKET_REQUEST_SKULL_DUNGEION_INFO
{
    int32_t nID = _PACKET_REQUEST_SKULL_DUNGEION_INFO_ID;
    int32_t nZoneID = 0;

    FIELDS(nID, nZoneID)
};

constexpr int32_t _PACKET_RESPONSE_SKULL_DUNGEION_INFO_ID = 16994;
struct _PACKET_RESPONSE_SKULL_DUNGEION_INFO
{
    int32_t nID = _PACKET_RESPONSE_SKULL_DUNGEION_INFO_ID;
    int32_t nReturnCode = 0;
    int32_t nOpen = 0;
    int32_t nState = 0;
    int32_t nCreatureHP = 0;

    FIELDS(nID, nReturnCode, nOpen, nState, nCreatureHP)
};

constexpr int32_t _PACKET_REQUEST_FIELD_BOSS_ID = 16995;
struct _PACKET_REQUEST_FIELD_BOSS
{
    int32_t nID = _PACKET_REQUEST_FIELD_BOSS_ID;
    int32_t nBossID = 0;

    FIELDS(nID, nBossID)
};

constexpr int32_t _PACKET_RESPONSE_FIELD_BOSS_ID = 16996;
struct _PACKET_RESPONSE_FIELD_BOSS
{
    int32_t nID = _PACKET_RESPONSE_FIELD_BOSS_ID;
    // Sits at offset 4, where the skull dungeon reply has nReturnCode. A generic check of the
    // second field would misread it.
    int32_t nExist = 0;
    int32_t nBossID = 0;

    FIELDS(nID, nExist, nBossID)
};

// ---- State of the dungeon --------------------------------------------------------------------------------

constexpr int32_t _PACKET_REQUEST_DUNGEON_DATA_ID = 29512;
struct _PACKET_REQUEST_DUNGEON_DATA
{
    int32_t nID = _PACKET_REQUEST_DUNGEON_DATA_ID;

    FIELDS(nID)
};

constexpr int32_t _PACKET_RESPONSE_DUNGEON_DATA_ID = 29513;
struct _PACKET_RESPONSE_DUNGEON_DATA
{
    int32_t nID = _PACKET_RESPONSE_DUNGEON_DATA_ID;
    int32_t nReturnCode = 0;
    // All 500 slots count towards the size, however many are filled: 8 + 500 * 24 is 12008. The
    // daily info broadcast carries the same container type, so a new capacity should be applied to
    // both.
    Slots<_DUNGEON_DATA, 500> DungeonData;

    FIELDS(nID, nReturnCode, DungeonData)
};

constexpr int32_t _PACKET_BROADCAST_DUNGEON_WAVE_TIME_ID = 29514;
struct _PACKET_BROADCAST_DUNGEON_WAVE_TIME
{
    int32_t nID = _PACKET_BROADCAST_DUNGEON_WAVE_TIME_ID;
    int32_t nDungeonID = 0;
    // Travels with nTime here and in 29517, so the two should be set together. It takes four
    // bytes, what the 16-byte size leaves after three int32_t fields.
    eDUNGEON_TIME eTimeType{};
    int32_t nTime = 0;

    FIELDS(nID, nDungeonID, eTimeType, nTime)
};

constexpr int32_t _PACKET_BROADCAST_DUNGEON_BOSS_COUNT_ID = 29515;
struct _PACKET_BROADCAST_DUNGEON_BOSS_COUNT
{
    int32_t nID = _PACKET_BROADCAST_DUNGEON_BOSS_COUNT_ID;
    int32_t nDungeonID = 0;
    int32_t nBossCount = 0;

    FIELDS(nID, nDungeonID, nBossCount)
};

constexpr int32_t _PACKET_REQUEST_PARTY_OFFENCE_DUNGEON_DATA_ID = 29516;
struct _PACKET_REQUEST_PARTY_OFFENCE_DUNGEON_DATA
{
    int32_t nID = _PACKET_REQUEST_PARTY_OFFENCE_DUNGEON_DATA_ID;

    FIELDS(nID)
};

constexpr int32_t _PACKET_RESPONSE_PARTY_OFFENCE_DUNGEON_DATA_ID = 29517;
// Adds nWave, which neither broadcast carries, so a wave number has to be asked for. Seven fields
// of four bytes give 28.
struct _PACKET_RESPONSE_PARTY_OFFENCE_DUNGEON_DATA
{
    int32_t nID = _PACKET_RESPONSE_PARTY_OFFENCE_DUNGEON_DATA_ID;
    int32_t nReturnCode = 0;
    int32_t nDungeonID = 0;
    int32_t nBossCount = 0;
    int32_t nWave = 0;
    eDUNGEON_TIME eTimeType{};
    int32_t nTime = 0;

    FIELDS(nID, nReturnCode, nDungeonID, nBossCount, nWave, eTimeType, nTime)
};
