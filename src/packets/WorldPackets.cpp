/*
 * Builds the requests for zones, movement, combat and skills. Calls whose answer the caller waits
 * for go through request with a listener, while movement, attacks, hits, collecting, the butcher
 * call and the info requests by sequence id go through Send with none. Two values come from shared
 * state instead of parameters: the zone to join from GameData and the combo count from InterCombo.
 * Both are read at the moment of the call, so they must be up to date before it.
 */
#include "packets/WorldPackets.h"

#include "hud/InterCombo.h"
#include "net/protocol/packets/Dungeons.h"
#include "net/protocol/packets/Player.h"
#include "net/protocol/packets/Skills.h"
#include "net/protocol/packets/World.h"
#include "player/GameData.h"

void WorldPackets::Send_ReqJoinZone(const PacketListener<_PACKET_RESPONSE_JOIN_ZONE>& action)
{
    // The pointer from GameData::Inst() is used without a null test, so the instance must exist by
    // now. With curZoneID at 5 the packet asks for zone 5.
    request(_PACKET_REQUEST_JOIN_ZONE{.nZoneID = GameData::Inst()->curZoneID}, action);
}

void WorldPackets::Send_ReqChangeZone(const PacketListener<_PACKET_RESPONSE_CHANGE_ZONE>& action, int32_t nZoneID)
{
    // The target zone comes from the caller, and this method does not write it to curZoneID, which
    // Send_ReqJoinZone reads.
    request(_PACKET_REQUEST_CHANGE_ZONE{.nZoneID = nZoneID}, action);
}

void WorldPackets::Send_reqTeleport(const PacketListener<_PACKET_SERVER_CLIENT_PLAYER_TELEPORT>& action,
                                    int32_t nZoneID, const struct _VECTOR3& vPos, const struct _VECTOR3& vFace)
{
    request(_PACKET_CLIENT_SERVER_PLAYER_TELEPORT{.nZoneID = nZoneID, .vPos = vPos, .vFace = vFace}, action);
}

void WorldPackets::Send_ReqMyPcInfo(const PacketListener<_PACKET_RESPONSE_MYPC_INFO>& action)
{
    request(_PACKET_REQUEST_MYPC_INFO{}, action);
}

void WorldPackets::Send_ReqPcInfo(int32_t nSequenceID) { Send(_PACKET_REQUEST_PC_INFO{.nSequenceID = nSequenceID}); }

void WorldPackets::Send_ReqNpcInfo(int32_t nSequenceID) { Send(_PACKET_REQUEST_NPC_INFO{.nSequenceID = nSequenceID}); }

void WorldPackets::Send_ReqMovePlayer(const struct _MOVE& Move) { Send(_PACKET_REQUEST_PLAYER_MOVE{.Move = Move}); }

void WorldPackets::Send_ReqPlayerAttack(int32_t nTargetID, int32_t nAnimation, int32_t nSkillID,
                                        std::span<const int32_t> nVictimID, int32_t nAttackKey, int32_t nHitCount,
                                        int32_t nType)
{
    // The field order follows the struct, not the parameter list, so match them by name. nVictimID
    // is a list in spite of its name: victims 11 and 12 with nHitCount 3, while InterCombo::nCount
    // is 8, give nComboCount 8, nHitCount 3 and two ids. nHitCount is not compared with the number
    // of victims.
    Send(_PACKET_REQUEST_PLAYER_ATTACK{.nAttackKey = nAttackKey,
                                       .nTargetID = nTargetID,
                                       .nSkillID = nSkillID,
                                       .nAnimation = nAnimation,
                                       .nType = nType,
                                       .nComboCount = InterCombo::nCount,
                                       .nHitCount = nHitCount,
                                       .nVictimID = arrayOf(nVictimID)});
}

void WorldPackets::Send_ReqPlayerHit(int32_t nAttackKey, int32_t nType)
{
    // Sends only the attack key and type; the target and victims travel in the attack packet
    // instead.
    Send(_PACKET_REQUEST_PLAYER_HIT{.nAttackKey = nAttackKey, .nType = nType});
}

void WorldPackets::Send_ReqPlayerCollect(int32_t nTargetID)
{
    Send(_PACKET_REQUEST_PLAYER_COLLECT{.nTargetID = nTargetID});
}

void WorldPackets::Send_ReqPlayerRespawn(const PacketListener<_PACKET_RESPONSE_PLAYER_RESPAWN>& action, int32_t nType)
{
    request(_PACKET_REQUEST_PLAYER_RESPAWN{.nType = nType}, action);
}

void WorldPackets::Send_ReqPvpMode(const PacketListener<_PACKET_RESPONSE_PVP_MODE>& action, ePVPMODE ePVPMode)
{
    request(_PACKET_REQUEST_PVP_MODE{.ePVPMode = ePVPMode}, action);
}

void WorldPackets::Send_ReqZoneButcher() { Send(_PACKET_REQUEST_ZONE_BUTCHER{}); }

void WorldPackets::Send_ReqFieldBoss(const PacketListener<_PACKET_RESPONSE_FIELD_BOSS>& action, int32_t nBossID)
{
    request(_PACKET_REQUEST_FIELD_BOSS{.nBossID = nBossID}, action);
}

void WorldPackets::Send_ReqChanelList(const PacketListener<_PACKET_RESPONSE_CHANNEL_LIST>& action)
{
    request(_PACKET_REQUEST_CHANNEL_LIST{}, action);
}

void WorldPackets::Send_ReqChangeChanel(const PacketListener<_PACKET_RESPONSE_CHANGE_CHANNEL>& action,
                                        int32_t nChannelID)
{
    request(_PACKET_REQUEST_CHANGE_CHANNEL{.nChannelID = nChannelID}, action);
}

void WorldPackets::Send_ReqSkillLearn(const PacketListener<_PACKET_RESPONSE_SKILL_LEARN>& action, int32_t nSkillBookID,
                                      int32_t nItemSerial)
{
    // Carries the skill book id and the serial of an item, both supplied by the caller and not
    // checked against each other here.
    request(_PACKET_REQUEST_SKILL_LEARN{.nSkillBookID = nSkillBookID, .nItemSerial = nItemSerial}, action);
}

void WorldPackets::Send_ReqPassiveLearn(const PacketListener<_PACKET_RESPONSE_PASSIVE_LEARN>& action,
                                        int32_t nSkillBookID, int32_t nItemSerial)
{
    request(_PACKET_REQUEST_PASSIVE_LEARN{.nSkillBookID = nSkillBookID, .nItemSerial = nItemSerial}, action);
}

void WorldPackets::Send_ReqSkillInitialization(const PacketListener<_PACKET_RESPONSE_SKILL_INITIALIZATION>& action,
                                               int32_t nTableID)
{
    request(_PACKET_REQUEST_SKILL_INITIALIZATION{.nTableID = nTableID}, action);
}
