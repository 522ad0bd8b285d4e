#include "packets/EventPackets.h"

#include "core/StringMng.h"
#include "engine/Log.h"
#include "features/events/EventAlarm.h"
#include "features/events/InterAttend.h"
#include "features/events/InterEvent.h"
#include "features/events/SeasonpassMng.h"
#include "net/protocol/packets/Events.h"
#include "net/protocol/packets/Player.h"
#include "net/protocol/packets/Upgrades.h"
#include "net/protocol/records/User.h"
#include "packets/News.h"
#include "player/User.h"
#include "ui/Windows.h"

#include <algorithm>

namespace
{
void markNewEvents()
{
    showOrMark<InterEvent>(NGType::Event, [](InterEvent& events) { events.CheckNewContent(false); });
}
} // namespace

void EventPackets::Send_ReqEventReward(const PacketListener<_PACKET_RESPONSE_EVENT_REWARD>& action, int32_t nEventID)
{
    request(_PACKET_REQUEST_EVENT_REWARD{.nEventID = nEventID}, action);
}

void EventPackets::Send_ReqRouletteReward(const PacketListener<_PACKET_RESPONSE_ROULETTE_REWARD>& action)
{
    request(_PACKET_REQUEST_ROULETTE_REWARD{}, action);
}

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
    const _PACKET_REQUEST_SEASON_PASS_REWARD packet{.nSeasonPass = arrayOf(nSeasonPass)};
    Log::information(StringMng::Format("Send_ReqSeasonPass nSeasonPass[0]: {0}  nSeasonPass[1]: {1}",
                                       packet.nSeasonPass[0], packet.nSeasonPass[1]));
    request(packet, action, actionDebug);
}

// ---- What the server says unasked

RECV(_PACKET_BROADCAST_ATTEND_UPDATE, News::FromLogin)
{
    PacketDispatcher::whenUserRecordIsHere([data](_USER_DATA& user) {
        const auto stored = std::ranges::find(user.AttendData, data->AttendData.nAttendID, &_ATTEND_DATA::nAttendID);
        if (stored == user.AttendData.end()) return;
        *stored = data->AttendData;
        if (const auto attend = window<InterAttend>(NGType::Attend)) {
            attend->CheckEnableReward();
            attend->UpdateStateDaily();
        }
    });
    return 0;
}

RECV(_PACKET_BROADCAST_EVENT_UPDATE, News::FromLogin)
{
    PacketDispatcher::whenUserRecordIsHere([data](_USER_DATA& user) {
        const auto stored = std::ranges::find(user.EventData, data->EventData.nEventID, &_EVENT_DATA::nEventID);
        if (data->EventData.nEventID == 0 || stored == user.EventData.end()) return;
        *stored = data->EventData;
        const auto windows = NGUIManager::instance();
        if (windows->IsLoaded(NGType::Event))
            if (const auto events = window<InterEvent>(NGType::Event)) events->UpdateData(data->EventData);
        if (const auto alarm = EventAlarm::Get()) alarm->UpdateData(data->EventData);
        if (data->EventData.eEventState == eEVENTSTATE::EVENTSTATE_REWARD) markNewEvents();
    });
    return 1;
}

RECV(_PACKET_BROADCAST_ROULETTEPOINT_UPDATE)
{
    auto& points = user().nPoint;
    points[+ePOINT::ROULETTEPOINT] = data->nRoulettePoint;
    points[+ePOINT::ROULETTEDAILYPOINT] = data->nRouletteDailyPoint;
    markNewEvents();
    return 1;
}

RECV(_PACKET_SEND_SEASON_PASS_INFO)
{
    const _SEASON_PASS& pass = data->SeasonPass;
    user().SeasonPass = pass;
    SeasonpassMng::instance()->Update();
    Log::information(" nPremium: " + std::to_string(pass.nPremium) +
                     "  nRoyalBounty: " + std::to_string(pass.nRoyalBounty) + "  nRate: " + std::to_string(pass.nRate) +
                     " nSeasonPassPoint: " + std::to_string(data->nSeasonPassPoint));
    return 0;
}
