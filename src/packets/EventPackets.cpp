/*
 * Builds the requests for event rewards and passes each to request() with the listener for its
 * reply. Most methods only copy their arguments into a packet; the season pass request also logs
 * its contents before sending and forwards a debug listener.
 */
#include "packets/EventPackets.h"

#include "core/StringMng.h"
#include "engine/Log.h"
#include "net/protocol/packets/Events.h"
#include "net/protocol/packets/Player.h"
#include "net/protocol/packets/Upgrades.h"

void EventPackets::Send_ReqEventReward(const PacketListener<_PACKET_RESPONSE_EVENT_REWARD>& action, int32_t nEventID)
{
    request(_PACKET_REQUEST_EVENT_REWARD{.nEventID = nEventID}, action);
}

void EventPackets::Send_ReqRouletteReward(const PacketListener<_PACKET_RESPONSE_ROULETTE_REWARD>& action)
{
    request(_PACKET_REQUEST_ROULETTE_REWARD{}, action);
}

// The second roulette has its own reward and init packets with their own reply types, so a
// listener for Send_ReqRouletteReward() does not fit here.
void EventPackets::Send_ReqRouletteReward2(const PacketListener<_PACKET_RESPONSE_ROULETTE_REWARD2>& action)
{
    request(_PACKET_REQUEST_ROULETTE_REWARD2{}, action);
}

void EventPackets::Send_ReqRouletteReward2Init(const PacketListener<_PACKET_RESPONSE_ROULETTE_REWARD2_INIT>& action)
{
    request(_PACKET_REQUEST_ROULETTE_REWARD2_INIT{}, action);
}

void EventPackets::Send_ReqAttendReward(const PacketListener<_PACKET_RESPONSE_ATTEND_REWARD>& action, int32_t nAttendID)
{
    request(_PACKET_REQUEST_ATTEND_REWARD{.nAttendID = nAttendID}, action);
}

void EventPackets::Send_ReqRestimeReward(const PacketListener<_PACKET_RESPONSE_RESTTIME_REWARD>& action,
                                         int32_t nAttendID, int32_t nDoubleChance)
{
    request(_PACKET_REQUEST_RESTTIME_REWARD{.nAttendID = nAttendID, .nDoubleChance = nDoubleChance}, action);
}

void EventPackets::Send_ReqLevelGift(const PacketListener<_PACKET_RESPONSE_LEVEL_GIFT>& action, int32_t nLevel)
{
    request(_PACKET_REQUEST_LEVEL_GIFT{.nLevel = nLevel}, action);
}

void EventPackets::Send_ReqNPCEventBuff(const PacketListener<_PACKET_RESPONSE_NPC_EVENT_BUFF>& action,
                                        int32_t nSequenceID, int32_t nGetType)
{
    request(_PACKET_REQUEST_NPC_EVENT_BUFF{.nSequenceID = nSequenceID, .nGetType = nGetType}, action);
}

void EventPackets::Send_ReqSeasonPass(const PacketListener<_PACKET_RESPONSE_SEASON_PASS_REWARD>& action,
                                      std::span<const int32_t> nSeasonPass,
                                      const DebugListener<_PACKET_REQUEST_SEASON_PASS_REWARD>& actionDebug)
{
    // The packet is a named constant, not a temporary as in the other methods, because the log
    // needs to read it before request() gets it.
    const _PACKET_REQUEST_SEASON_PASS_REWARD packet{.nSeasonPass = arrayOf(nSeasonPass)};
    // Logs the values after arrayOf() has converted the span, thus those in the packet. It reads
    // entries 0 and 1, so the packet's array must have at least two.
    Log::information(StringMng::Format("Send_ReqSeasonPass nSeasonPass[0]: {0}  nSeasonPass[1]: {1}",
                                       packet.nSeasonPass[0], packet.nSeasonPass[1]));
    request(packet, action, actionDebug);
}
