#pragma once

#include "net/protocol/Enums.h"
#include "packets/PacketDispatcher.h"

/// What the player has become: level, experience, currencies, and the state of the day.
class ProgressPackets : public virtual PacketDispatcher
{
public:
    void Send_ReqRefresh();
    void Send_ReqNicknameChange(const PacketListener<struct _PACKET_RESPONSE_NICKNAME_CHANGE>& action,
                                int32_t nItemSerial, int32_t nCount, std::string_view szChangeNickName);
    void Send_ReqTableSchedule(const PacketListener<struct _PACKET_RESPONSE_TABLE_SCHEDULE>& action, int32_t nTablelID);
    void Send_ReqCharacterInfo(const PacketListener<struct _PACKET_RESPONSE_CHARACTER_INFO>& action);
    void Send_ReqAbilityInfoID(const PacketListener<struct _PACKET_RESPONSE_ABILITY_INFO>& action);

    // ---- What the server says unasked
    int32_t Recv_AbilityUpdate(const Held<struct _PACKET_SEND_ABILITY_UPDATE>& data);
    int32_t Recv_PLAYER_LEVEL(const Held<struct _PACKET_BROADCAST_PLAYER_LEVEL>& data);
    int32_t Recv_PLAYER_REWARD(const Held<struct _PACKET_BROADCAST_PLAYER_REWARD>& data);
    int32_t Recv_GOLD_INFO(const Held<struct _PACKET_SEND_GOLD_INFO>& data);
    int32_t Recv_DateTimeUpdate(const Held<struct _PACKET_BROADCAST_DATETIME_UPDATE>& data);
    int32_t Recv_DailyInfo(const Held<struct _PACKET_BROADCAST_DAILY_INFO>& data);
    int32_t Recv_UpdateExp(const Held<struct _PACKET_BROADCAST_PLAYER_EXP>& data);
    int32_t Recv_PlayerAbility(const Held<struct _PACKET_BROADCAST_PLAYER_ABILITY>& data);
    int32_t Recv_NicknameChange(const Held<struct _PACKET_BROADCAST_NICKNAME_CHANGE>& data);

private:
    int32_t onRefresh(const Held<struct _PACKET_RESPONSE_REFRESH>& reply);
};
