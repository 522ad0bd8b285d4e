#pragma once

// Dates, positions, movements, and small values.

#include "engine/Fields.h"
#include "net/protocol/Enums.h"

#include <cstdint>

/// A date and time of day by the server's clock, written as decimal digits.
struct _DATETIME
{
    int32_t nDate = 0; // year * 10000 + month * 100 + day; 0: not set
    int32_t nTime = 0; // hour * 10000 + minute * 100 + second

    FIELDS(nDate, nTime)
};

struct _VECTOR2
{
    float x = 0;
    float y = 0;

    FIELDS(x, y)
};

/// A point or direction in a zone.
struct _VECTOR3
{
    float x = 0;
    float y = 0;
    float z = 0;

    FIELDS(x, y, z)
};

/// A position and direction in a zone.
struct _POS
{
    int32_t nZone = 0;
    _VECTOR3 vPos;
    _VECTOR3 vFace;

    FIELDS(nZone, vPos, vFace)
};

/// Position and movement of a creature.
struct _MOVE
{
    int32_t nZone = 0;
    eMOVETYPE eMoveType{};
    _VECTOR3 vFrom;
    _VECTOR3 vTo;
    int32_t nMoveTargetID = 0; // entity id of the creature that it moves towards
    int32_t nMoveFlag = 0;

    FIELDS(nZone, eMoveType, vFrom, vTo, nMoveTargetID, nMoveFlag)
};

struct _MINMAX
{
    int32_t nMin = 0;
    int32_t nMax = 0;

    FIELDS(nMin, nMax)
};

struct _PAIR_DATA
{
    uint32_t nFirst = 0;
    uint32_t nSecond = 0;

    FIELDS(nFirst, nSecond)
};

struct _PAIR_KEY
{
    int32_t nFirstID = 0;
    int32_t nSecondID = 0;

    FIELDS(nFirstID, nSecondID)
};

struct _TRIPLEX_DATA
{
    uint32_t nFirst = 0;
    uint32_t nSecond = 0;
    uint32_t nThird = 0;

    FIELDS(nFirst, nSecond, nThird)
};

struct _COMPARE_PAIR_KEY
{
    FIELDS()
};

struct _COUPLE
{
    FIELDS()
};

struct MotionProb
{
    int32_t m_nMotionIndex = 0;
    int32_t m_nMotionProb = 0;

    FIELDS(m_nMotionIndex, m_nMotionProb)
};

/// Behaviour flags of a creature, for its finite-state machine.
struct _FSM_FLAG
{
    int32_t bPreemptiveFlag = 0;
    int32_t bSensorFlag = 0;
    int32_t bWanderFlag = 0;
    int32_t bTraceFlag = 0;
    int32_t bEscapeFlag = 0;
    int32_t bFollowFlag = 0;
    int32_t bObeyFlag = 0;
    int32_t bRotateFlag = 0;

    FIELDS(bPreemptiveFlag, bSensorFlag, bWanderFlag, bTraceFlag, bEscapeFlag, bFollowFlag, bObeyFlag, bRotateFlag)
};

struct _CLIENT_CHARACTER_INFO
{
    bool is_player = false;
    uint32_t player_id = 0;
    int32_t team_id = 0;
    int32_t sequence_id = 0;

    FIELDS(is_player, player_id, team_id, sequence_id)
};

struct _CLIENT_PLAYER_INFO
{
    uint32_t player_id = 0;
    int32_t team_id = 0;
    int32_t sequence_id = 0;

    FIELDS(player_id, team_id, sequence_id)
};

/// A channel: one of the parallel copies of the open field.
struct _CHANNEL
{
    int32_t nID = 0;
    int32_t nType = 0;
    int32_t nEnable = 0;
    int32_t nTraffic = 0;

    FIELDS(nID, nType, nEnable, nTraffic)
};
