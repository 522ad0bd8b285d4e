/*
 * Builds requests about the player's record, nickname and abilities and about schedules, and
 * leaves sending and the matching of replies to PacketDispatcher.
 */
#include "packets/ProgressPackets.h"

#include "net/protocol/packets/Player.h"
#include "net/protocol/packets/System.h"
#include "net/protocol/packets/Upgrades.h"

// Send() leaves no entry in awaited_, so a lost reply is not reported, and without a connection
// the call has no effect.
void ProgressPackets::Send_ReqRefresh() { Send(_PACKET_REQUEST_REFRESH{}); }

void ProgressPackets::Send_ReqNicknameChange(const PacketListener<_PACKET_RESPONSE_NICKNAME_CHANGE>& action,
                                             int32_t nItemSerial, int32_t nCount, std::string_view szChangeNickName)
{
    request(_PACKET_REQUEST_NICKNAME_CHANGE{.nItemSerial = nItemSerial,
                                            .nCount = nCount,
                                            .szChangeNickName = szChangeNickName},
            action);
}

// Replies are matched by packet id, not by nTablelID: with two tables requested at once, the
// listener has to tell them apart itself.
void ProgressPackets::Send_ReqTableSchedule(const PacketListener<_PACKET_RESPONSE_TABLE_SCHEDULE>& action,
                                            int32_t nTablelID)
{
    request(_PACKET_REQUEST_TABLE_SCHEDULE{.nTablelID = nTablelID}, action);
}

void ProgressPackets::Send_ReqCharacterInfo(const PacketListener<_PACKET_RESPONSE_CHARACTER_INFO>& action)
{
    request(_PACKET_REQUEST_CHARACTER_INFO{}, action);
}

void ProgressPackets::Send_ReqAbilityInfoID(const PacketListener<_PACKET_RESPONSE_ABILITY_INFO>& action)
{
    request(_PACKET_REQUEST_ABILITY_INFO{}, action);
}
