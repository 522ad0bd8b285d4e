/*
 * Defines the packets that register, advance, complete, reward, cancel and refresh quests. A
 * request names its target by a quest ID, an item serial or a refresh type, and the reply returns
 * a result code, often with the quest record and the quest counters. Requests have odd IDs and a
 * reply takes the next number. The trigger is the exception: nothing answers 13005, and 13006 is a
 * broadcast that can bring a quest record at any time.
 */
#pragma once

#include "engine/Fields.h"
#include "net/protocol/Enums.h"
#include "net/protocol/records/Items.h"
#include "net/protocol/records/User.h"
#include "net/protocol/records/Values.h"

#include <array>
#include <cstdint>

constexpr int32_t _PACKET_REQUEST_QUEST_REGIST_ID = 13001;
struct _PACKET_REQUEST_QUEST_REGIST
{
    int32_t nID = _PACKET_REQUEST_QUEST_REGIST_ID;
    int32_t nQuestID = 0;

    FIELDS(nID, nQuestID)
};

constexpr int32_t _PACKET_RESPONSE_QUEST_REGIST_ID = 13002;
// The quest ID of the request is not echoed as a field of its own; the reply gives the whole quest
// record instead.
struct _PACKET_RESPONSE_QUEST_REGIST
{
    int32_t nID = _PACKET_RESPONSE_QUEST_REGIST_ID;
    int32_t nReturnCode = 0;
    _QUEST_DATA QuestData;

    FIELDS(nID, nReturnCode, QuestData)
};

constexpr int32_t _PACKET_REQUEST_QUEST_REWARD_ID = 13003;
struct _PACKET_REQUEST_QUEST_REWARD
{
    int32_t nID = _PACKET_REQUEST_QUEST_REWARD_ID;
    int32_t nQuestID = 0;

    FIELDS(nID, nQuestID)
};

constexpr int32_t _PACKET_RESPONSE_QUEST_REWARD_ID = 13004;
// nQuestID repeats the quest from the request, because NextQuestData is a separate record and does
// not stand for the rewarded quest.
struct _PACKET_RESPONSE_QUEST_REWARD
{
    int32_t nID = _PACKET_RESPONSE_QUEST_REWARD_ID;
    int32_t nReturnCode = 0;
    int32_t nQuestID = 0;
    _QUEST_DATA NextQuestData;
    // One counter for each eQUESTCOUNT value below the total, indexed by that value. The full
    // array is sent, not just the counter that changed.
    std::array<int32_t, +eQUESTCOUNT::TOTAL_QUESTCOUNT> nQuestCount{};

    FIELDS(nID, nReturnCode, nQuestID, NextQuestData, nQuestCount)
};

constexpr int32_t _PACKET_REQUEST_QUEST_TRIGGER_ID = 13005; // without a reply
// Reports an event as a kind and a value and names no quest, so the sender need not know which
// quests it affects.
struct _PACKET_REQUEST_QUEST_TRIGGER
{
    int32_t nID = _PACKET_REQUEST_QUEST_TRIGGER_ID;
    // The braces give the enum its zero value; without them it would start indeterminate.
    eQUESTTRIGGER eQuestTrigger{};
    int32_t nTriggerValue = 0;

    FIELDS(nID, eQuestTrigger, nTriggerValue)
};

constexpr int32_t _PACKET_BROADCAST_QUEST_UPDATE_ID = 13006;
// It answers no request, so there is no nReturnCode and the record follows the ID directly.
struct _PACKET_BROADCAST_QUEST_UPDATE
{
    int32_t nID = _PACKET_BROADCAST_QUEST_UPDATE_ID;
    _QUEST_DATA QuestData;

    FIELDS(nID, QuestData)
};

constexpr int32_t _PACKET_REQUEST_QUEST_POSITION_ID = 13007;
struct _PACKET_REQUEST_QUEST_POSITION
{
    int32_t nID = _PACKET_REQUEST_QUEST_POSITION_ID;
    int32_t nQuestID = 0;
    int32_t nNPCID = 0;

    FIELDS(nID, nQuestID, nNPCID)
};

constexpr int32_t _PACKET_RESPONSE_QUEST_POSITION_ID = 13008;
// Quest and NPC are echoed from the request, so the reply can be matched to it. The zone comes
// with vPos because coordinates alone do not tell which zone they belong to.
struct _PACKET_RESPONSE_QUEST_POSITION
{
    int32_t nID = _PACKET_RESPONSE_QUEST_POSITION_ID;
    int32_t nReturnCode = 0;
    int32_t nQuestID = 0;
    int32_t nNPCID = 0;
    int32_t nZoneID = 0;
    _VECTOR3 vPos;

    FIELDS(nID, nReturnCode, nQuestID, nNPCID, nZoneID, vPos)
};

constexpr int32_t _PACKET_REQUEST_QUEST_REFRESH_ID = 13009;
struct _PACKET_REQUEST_QUEST_REFRESH
{
    int32_t nID = _PACKET_REQUEST_QUEST_REFRESH_ID;
    int32_t nRefreshType = 0;

    FIELDS(nID, nRefreshType)
};

constexpr int32_t _PACKET_RESPONSE_QUEST_REFRESH_ID = 13010;
struct _PACKET_RESPONSE_QUEST_REFRESH
{
    int32_t nID = _PACKET_RESPONSE_QUEST_REFRESH_ID;
    int32_t nReturnCode = 0;
    int32_t nRefreshType = 0;
    // Always three records without a count, so unused places have to be recognised by their
    // content.
    std::array<_QUEST_DATA, 3> QuestData;
    int32_t nGold = 0;
    int32_t nRuby = 0;
    std::array<int32_t, +eQUESTCOUNT::TOTAL_QUESTCOUNT> nQuestCount{};

    FIELDS(nID, nReturnCode, nRefreshType, QuestData, nGold, nRuby, nQuestCount)
};

constexpr int32_t _PACKET_REQUEST_QUEST_COMPLETE_ID = 13011;
struct _PACKET_REQUEST_QUEST_COMPLETE
{
    int32_t nID = _PACKET_REQUEST_QUEST_COMPLETE_ID;
    int32_t nQuestID = 0;

    FIELDS(nID, nQuestID)
};

constexpr int32_t _PACKET_RESPONSE_QUEST_COMPLETE_ID = 13012;
// Unlike the reply to a reward request, this one carries gold and ruby, and the record is the
// quest itself, not the next one.
struct _PACKET_RESPONSE_QUEST_COMPLETE
{
    int32_t nID = _PACKET_RESPONSE_QUEST_COMPLETE_ID;
    int32_t nReturnCode = 0;
    _QUEST_DATA QuestData;
    int32_t nGold = 0;
    int32_t nRuby = 0;
    std::array<int32_t, +eQUESTCOUNT::TOTAL_QUESTCOUNT> nQuestCount{};

    FIELDS(nID, nReturnCode, QuestData, nGold, nRuby, nQuestCount)
};

constexpr int32_t _PACKET_REQUEST_QUEST_CANCEL_ID = 13013;
struct _PACKET_REQUEST_QUEST_CANCEL
{
    int32_t nID = _PACKET_REQUEST_QUEST_CANCEL_ID;
    int32_t nQuestID = 0;

    FIELDS(nID, nQuestID)
};

constexpr int32_t _PACKET_RESPONSE_QUEST_CANCEL_ID = 13014;
struct _PACKET_RESPONSE_QUEST_CANCEL
{
    int32_t nID = _PACKET_RESPONSE_QUEST_CANCEL_ID;
    int32_t nReturnCode = 0;
    _QUEST_DATA QuestData;

    FIELDS(nID, nReturnCode, QuestData)
};

constexpr int32_t _PACKET_REQUEST_QUEST_ITEM_ID = 13015;
// Names an item by its serial instead of a quest; the quest record comes back in the reply.
struct _PACKET_REQUEST_QUEST_ITEM
{
    int32_t nID = _PACKET_REQUEST_QUEST_ITEM_ID;
    int32_t nItemSerial = 0;

    FIELDS(nID, nItemSerial)
};

constexpr int32_t _PACKET_RESPONSE_QUEST_ITEM_ID = 13016;
// The counters stand before the quest record here, while the other replies that have counters put
// them last.
struct _PACKET_RESPONSE_QUEST_ITEM
{
    int32_t nID = _PACKET_RESPONSE_QUEST_ITEM_ID;
    int32_t nReturnCode = 0;
    std::array<int32_t, +eQUESTCOUNT::TOTAL_QUESTCOUNT> nQuestCount{};
    _QUEST_DATA QuestData;
    _ITEM_DATA ItemData;

    FIELDS(nID, nReturnCode, nQuestCount, QuestData, ItemData)
};

constexpr int32_t _PACKET_REQUEST_QUEST_ITEM_RESET_ID = 13017;
struct _PACKET_REQUEST_QUEST_ITEM_RESET
{
    int32_t nID = _PACKET_REQUEST_QUEST_ITEM_RESET_ID;

    FIELDS(nID)
};

constexpr int32_t _PACKET_RESPONSE_QUEST_ITEM_RESET_ID = 13018;
// Returns ruby and the counters but no quest record, as the request names no quest.
struct _PACKET_RESPONSE_QUEST_ITEM_RESET
{
    int32_t nID = _PACKET_RESPONSE_QUEST_ITEM_RESET_ID;
    int32_t nReturnCode = 0;
    int32_t nRuby = 0;
    std::array<int32_t, +eQUESTCOUNT::TOTAL_QUESTCOUNT> nQuestCount{};

    FIELDS(nID, nReturnCode, nRuby, nQuestCount)
};
