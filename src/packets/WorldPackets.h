/*
 * Declares the send methods for zones, movement, combat and skills. A method with a listener
 * parameter reports its response through it; the others return nothing to the caller. Position and
 * movement structs are passed by reference and only named here, so callers need their full
 * definitions to create them.
 */
#pragma once

#include "net/protocol/Enums.h"
#include "packets/PacketDispatcher.h"

/// Packets of zones, movement, combat, creatures and learning skills.
class WorldPackets : public virtual PacketDispatcher
{
public:
    void Send_ReqJoinZone(const PacketListener<struct _PACKET_RESPONSE_JOIN_ZONE>& action);
    void Send_ReqChangeZone(const PacketListener<struct _PACKET_RESPONSE_CHANGE_ZONE>& action, int32_t nZoneID);
    // vPos and vFace have the same type, position first and facing second, so a swap goes
    // unnoticed by the compiler.
    void Send_reqTeleport(const PacketListener<struct _PACKET_SERVER_CLIENT_PLAYER_TELEPORT>& action, int32_t nZoneID,
                          const struct _VECTOR3& vPos, const struct _VECTOR3& vFace);
    void Send_ReqMyPcInfo(const PacketListener<struct _PACKET_RESPONSE_MYPC_INFO>& action);
    void Send_ReqPcInfo(int32_t nSequenceID);
    void Send_ReqNpcInfo(int32_t nSequenceID);
    void Send_ReqMovePlayer(const struct _MOVE& Move);
    // The combo count is not a parameter; the definition reads it from InterCombo, so update that
    // before calling.
    void Send_ReqPlayerAttack(int32_t nTargetID, int32_t nAnimation, int32_t nSkillID,
                              std::span<const int32_t> nVictimID, int32_t nAttackKey, int32_t nHitCount, int32_t nType);
    void Send_ReqPlayerHit(int32_t nAttackKey, int32_t nType);
    void Send_ReqPlayerCollect(int32_t nTargetID);
    void Send_ReqPlayerRespawn(const PacketListener<struct _PACKET_RESPONSE_PLAYER_RESPAWN>& action, int32_t nType);
    // The type ePVPMODE and the parameter ePVPMode differ only in letter case.
    void Send_ReqPvpMode(const PacketListener<struct _PACKET_RESPONSE_PVP_MODE>& action, ePVPMODE ePVPMode);
    void Send_ReqZoneButcher();
    void Send_ReqFieldBoss(const PacketListener<struct _PACKET_RESPONSE_FIELD_BOSS>& action, int32_t nBossID);
    void Send_ReqChanelList(const PacketListener<struct _PACKET_RESPONSE_CHANNEL_LIST>& action);
    void Send_ReqChangeChanel(const PacketListener<struct _PACKET_RESPONSE_CHANGE_CHANNEL>& action, int32_t nChannelID);
    void Send_ReqSkillLearn(const PacketListener<struct _PACKET_RESPONSE_SKILL_LEARN>& action, int32_t nSkillBookID,
                            int32_t nItemSerial);
    void Send_ReqPassiveLearn(const PacketListener<struct _PACKET_RESPONSE_PASSIVE_LEARN>& action, int32_t nSkillBookID,
                              int32_t nItemSerial);
    void Send_ReqSkillInitialization(const PacketListener<struct _PACKET_RESPONSE_SKILL_INITIALIZATION>& action,
                                     int32_t nTableID);
};
