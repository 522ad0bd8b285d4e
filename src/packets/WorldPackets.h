#pragma once

#include "net/protocol/Enums.h"
#include "packets/PacketDispatcher.h"

/// The world around the player: zones, moving, fighting, and the other creatures.
class WorldPackets : public virtual PacketDispatcher
{
public:
    void Send_ReqJoinZone(const PacketListener<struct _PACKET_RESPONSE_JOIN_ZONE>& action);
    void Send_ReqChangeZone(const PacketListener<struct _PACKET_RESPONSE_CHANGE_ZONE>& action, int32_t nZoneID);
    void Send_reqTeleport(const PacketListener<struct _PACKET_SERVER_CLIENT_PLAYER_TELEPORT>& action, int32_t nZoneID,
                          const struct _VECTOR3& vPos, const struct _VECTOR3& vFace);
    void Send_ReqMyPcInfo(const PacketListener<struct _PACKET_RESPONSE_MYPC_INFO>& action);
    void Send_ReqPcInfo(int32_t nSequenceID);
    void Send_ReqNpcInfo(int32_t nSequenceID);
    void Send_ReqMovePlayer(const struct _MOVE& Move);
    void Send_ReqPlayerAttack(int32_t nTargetID, int32_t nAnimation, int32_t nSkillID,
                              std::span<const int32_t> nVictimID, int32_t nAttackKey, int32_t nHitCount, int32_t nType);
    void Send_ReqPlayerHit(int32_t nAttackKey, int32_t nType);
    void Send_ReqPlayerCollect(int32_t nTargetID);
    void Send_ReqPlayerRespawn(const PacketListener<struct _PACKET_RESPONSE_PLAYER_RESPAWN>& action, int32_t nType);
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

    // ---- What the server says unasked
    int32_t Recv_CREATURE_ADD(const Held<struct _PACKET_BROADCAST_CREATURE_ADD>& data);
    int32_t Recv_CREATURE_REMOVE(const Held<struct _PACKET_BROADCAST_CREATURE_REMOVE>& data);
    int32_t Recv_CREATURE_MOVE(const Held<struct _PACKET_BROADCAST_CREATURE_MOVE>& data);
    int32_t Recv_CREATURE_ATTACK(const Held<struct _PACKET_BROADCAST_CREATURE_ATTACK>& data);
    int32_t Recv_CREATURE_UPDATE(const Held<struct _PACKET_BROADCAST_CREATURE_UPDATE>& data);
    int32_t Recv_CREATURE_DIE(const Held<struct _PACKET_BROADCAST_CREATURE_DIE>& data);
    int32_t Recv_CREATURE_HEAL(const Held<struct _PACKET_BROADCAST_CREATURE_HEAL>& data);
    int32_t Recv_CREATURE_TARGET(const Held<struct _PACKET_BROADCAST_CREATURE_TARGET>& data);
    int32_t RecvBroadcast_PC_INFO(const Held<struct _PACKET_BROADCAST_PC_INFO>& data);
    int32_t Recv_PC_INFO(const Held<struct _PACKET_RESPONSE_PC_INFO>& data);
    int32_t Recv_NPC_INFO(const Held<struct _PACKET_RESPONSE_NPC_INFO>& data);
    int32_t Recv_CREATURE_COLLECT(const Held<struct _PACKET_BROADCAST_CREATURE_COLLECT>& data);
    int32_t Recv_CREATURE_CASTING(const Held<struct _PACKET_BROADCAST_CREATURE_CASTING>& data);
    int32_t Recv_UPDATE_AURA(const Held<struct _PACKET_BROADCAST_UPDATE_AURA>& data);
    int32_t Recv_ADD_AURA(const Held<struct _PACKET_BROADCAST_ADD_AURA>& data);
    int32_t Recv_DEL_AURA(const Held<struct _PACKET_BROADCAST_DEL_AURA>& data);
    int32_t Recv_BroadCast_Hit(const Held<struct _PACKET_BROADCAST_HIT>& data);
    int32_t Recv_APPEAR_BUTCHER(const Held<struct _PACKET_BROADCAST_APPEAR_BUTCHER>& data);
    int32_t Recv_BUTCHER_POINT(const Held<struct _PACKET_BROADCAST_BUTCHER_POINT>& data);
    int32_t Recv_APPEAR_FIELD_BOSS(const Held<struct _PACKET_BROADCAST_APPEAR_FIELD_BOSS>& data);
    int32_t Recv_CreatureSequenceid(const Held<struct _PACKET_SEND_CREATURE_SEQUENCEID>& data);
    int32_t Recv_DEBUG_POS(const Held<struct _PACKET_NPC_DEBUG_POS>& data);
    int32_t Recv_ForceZoneChange(const Held<struct _PACKET_SEND_FORCE_ZONE_CHANGE>& data);
};
