#pragma once

#include "net/protocol/Enums.h"
#include "packets/PacketDispatcher.h"

/// Packets of the player's record, nickname and abilities, and of arena schedules.
class ProgressPackets : public virtual PacketDispatcher
{
public:
    /// Requests the player's whole record. The reply is handled as a notification.
    void Send_ReqRefresh();
    void Send_ReqNicknameChange(const PacketListener<struct _PACKET_RESPONSE_NICKNAME_CHANGE>& action,
                                int32_t nItemSerial, int32_t nCount, std::string_view szChangeNickName);
    void Send_ReqTableSchedule(const PacketListener<struct _PACKET_RESPONSE_TABLE_SCHEDULE>& action, int32_t nTablelID);
    void Send_ReqCharacterInfo(const PacketListener<struct _PACKET_RESPONSE_CHARACTER_INFO>& action);
    void Send_ReqAbilityInfoID(const PacketListener<struct _PACKET_RESPONSE_ABILITY_INFO>& action);
};
