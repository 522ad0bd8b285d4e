/*
 * Declares the requests for events and rewards, which report their outcome through the listener
 * given as first argument. Packet types are only declared here, so a caller that reads reply
 * fields must include the definitions.
 */
#pragma once

#include "net/protocol/Enums.h"
#include "packets/PacketDispatcher.h"

/// Packets of events and rewards, such as attendance rewards, level gifts, roulettes and the season pass.
class EventPackets : public virtual PacketDispatcher
{
public:
    void Send_ReqEventReward(const PacketListener<struct _PACKET_RESPONSE_EVENT_REWARD>& action, int32_t nEventID);
    void Send_ReqRouletteReward(const PacketListener<struct _PACKET_RESPONSE_ROULETTE_REWARD>& action);
    void Send_ReqRouletteReward2(const PacketListener<struct _PACKET_RESPONSE_ROULETTE_REWARD2>& action);
    void Send_ReqRouletteReward2Init(const PacketListener<struct _PACKET_RESPONSE_ROULETTE_REWARD2_INIT>& action);
    void Send_ReqAttendReward(const PacketListener<struct _PACKET_RESPONSE_ATTEND_REWARD>& action, int32_t nAttendID);
    void Send_ReqRestimeReward(const PacketListener<struct _PACKET_RESPONSE_RESTTIME_REWARD>& action, int32_t nAttendID,
                               int32_t nDoubleChance);
    void Send_ReqLevelGift(const PacketListener<struct _PACKET_RESPONSE_LEVEL_GIFT>& action, int32_t nLevel);
    void Send_ReqNPCEventBuff(const PacketListener<struct _PACKET_RESPONSE_NPC_EVENT_BUFF>& action, int32_t nSequenceID,
                              int32_t nGetType);
    // `actionDebug` is typed by the request packet, not by the reply as `action` is. It defaults
    // to an empty listener, so ordinary callers can leave it out.
    void Send_ReqSeasonPass(const PacketListener<struct _PACKET_RESPONSE_SEASON_PASS_REWARD>& action,
                            std::span<const int32_t> nSeasonPass,
                            const DebugListener<struct _PACKET_REQUEST_SEASON_PASS_REWARD>& actionDebug = {});
};
