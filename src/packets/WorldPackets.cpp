#include "packets/WorldPackets.h"

#include "core/StringMng.h"
#include "features/guild/InterGuild.h"
#include "features/items/InterInventory.h"
#include "hud/InterCombo.h"
#include "hud/InterMiniMap.h"
#include "net/protocol/packets/Arena.h"
#include "net/protocol/packets/Dungeons.h"
#include "net/protocol/packets/Events.h"
#include "net/protocol/packets/Player.h"
#include "net/protocol/packets/Skills.h"
#include "net/protocol/packets/System.h"
#include "net/protocol/packets/World.h"
#include "net/protocol/records/User.h"
#include "packets/News.h"
#include "packets/PacketManager.h"
#include "player/GameData.h"
#include "player/User.h"
#include "tables/rows/CreatureRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/InterMessage.h"
#include "ui/Windows.h"
#include "world/CollectButton.h"
#include "world/EntityMgr.h"
#include "world/SceneChanger.h"

#include <algorithm>

namespace
{
void showOwnEquipment(const Held<_CREATURE_PC>& creature)
{
    if (const auto own = EntityMgr::instance()->_MyChar) own->UpdateEquipItem(*creature);
    GameData::Inst()->UpdateMyCreaturePC(creature, true);
}
} // namespace

void WorldPackets::Send_ReqJoinZone(const PacketListener<_PACKET_RESPONSE_JOIN_ZONE>& action)
{
    request(_PACKET_REQUEST_JOIN_ZONE{.nZoneID = GameData::Inst()->curZoneID}, action);
}

void WorldPackets::Send_ReqChangeZone(const PacketListener<_PACKET_RESPONSE_CHANGE_ZONE>& action, int32_t nZoneID)
{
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

// ---- What the server says unasked

RECV(_PACKET_BROADCAST_CREATURE_ADD)
{
    EntityMgr::instance()->SendReqCreatureInfo(data->nSequenceID, data->Move, data->eCreatureType);
    return 0;
}

RECV(_PACKET_BROADCAST_CREATURE_REMOVE)
{
    EntityMgr::instance()->revPckCreatureRemove(data->nSequenceID);
    return 0;
}

RECV(_PACKET_BROADCAST_CREATURE_MOVE)
{
    EntityMgr::instance()->UpdateCreatureMove(data->nSequenceID, data->Move, data->nPoint);
    return 0;
}

RECV(_PACKET_BROADCAST_CREATURE_ATTACK)
{
    if (const auto entity = EntityMgr::instance()->FindID(data->nAttackID)) entity->Attack(data);
    return 0;
}

RECV(_PACKET_BROADCAST_CREATURE_UPDATE)
{
    const bool own = data->nSequenceID == GameData::Inst()->SequenceID;
    const bool known = data->eCreatureType == Vantor::Enum::eCREATURETYPE::CREATURE_PC ||
                       data->eCreatureType == Vantor::Enum::eCREATURETYPE::CREATURE_NPC;
    const bool ignored = data->eCreatureType == Vantor::Enum::eCREATURETYPE::CREATURE_PC && own &&
                         NGUIManager::instance()->IsIgnorePacket(data->nID);
    if (known && !ignored)
        EntityMgr::instance()->SendReqCreatureInfo(data->nSequenceID, data->Move, data->eCreatureType);
    return 0;
}

RECV(_PACKET_BROADCAST_CREATURE_DIE)
{
    EntityMgr::instance()->revPckCreatureDie(data);
    return 0;
}

RECV(_PACKET_BROADCAST_CREATURE_HEAL)
{
    if (const auto entity = EntityMgr::instance()->FindID(data->nCreatureID)) entity->CreatureHeal(data);
    return 0;
}

RECV(_PACKET_BROADCAST_CREATURE_TARGET)
{
    if (const auto entity = EntityMgr::instance()->FindID(data->nAttackID)) entity->SetCreatueTarget(data->nTargetID);
    return 0;
}

RECV(_PACKET_BROADCAST_PC_INFO)
{
    const auto creature = part(data, data->CreaturePC);
    const auto changeGender = [gender = creature->eGender](const Ref<Entity>& entity) {
        entity->gender = entity->info->eGender = gender; // the rest may have changed since
        entity->GenderChange();
    };
    if (creature->nSequenceID != GameData::Inst()->SequenceID) {
        const auto entity = EntityMgr::instance()->FindID(creature->nSequenceID);
        if (entity && entity->info && entity->info->eGender != creature->eGender) changeGender(entity);
        return 0;
    }
    const Ref<Entity> own = EntityMgr::instance()->_MyChar;
    user().eGender = creature->eGender;
    if (own && own->info && own->info->eGender != creature->eGender) {
        const Action onChange(own, [=] { changeGender(own); });
        if (const auto inventory = shownWindow<InterInventory>(NGType::Inventory))
            inventory->ChangeGender(onChange);
        else
            onChange();
    }
    showOwnEquipment(creature);
    return 0;
}

RECV(_PACKET_RESPONSE_PC_INFO)
{
    if (data->nReturnCode <= 0) return data->nReturnCode;
    const auto creature = part(data, data->CreaturePC);
    EntityMgr::instance()->InsertPlayer(creature, false);
    if (creature->nSequenceID == GameData::Inst()->SequenceID) {
        showOwnEquipment(creature);
        InterGuild::HearOfMembership(*creature);
    }
    return data->nReturnCode;
}

RECV(_PACKET_RESPONSE_NPC_INFO)
{
    if (data->nReturnCode > 0) EntityMgr::instance()->InsertNPC(part(data, data->CreatureNPC));
    return data->nReturnCode;
}

RECV(_PACKET_BROADCAST_CREATURE_COLLECT)
{
    if (const auto button = CollectButton::Get()) button->ReceiveCollect(data->nPlayerID, data->nTargetID);
    return 0;
}

RECV(_PACKET_BROADCAST_CREATURE_CASTING)
{
    EntityMgr::instance()->CreatureCasting(data);
    return 0;
}

RECV(_PACKET_BROADCAST_UPDATE_AURA)
{
    user().AuraData = data->AuraData;
    return 0;
}

RECV(_PACKET_BROADCAST_ADD_AURA)
{
    EntityMgr::instance()->pckResponseAddAura(data);
    return 0;
}

RECV(_PACKET_BROADCAST_DEL_AURA)
{
    EntityMgr::instance()->pckResponseDelAura(data);
    return 0;
}

RECV(_PACKET_BROADCAST_HIT)
{
    EntityMgr::instance()->pckResponseHit(data);
    return 1;
}

RECV(_PACKET_BROADCAST_APPEAR_BUTCHER)
{
    if (const auto map = window<InterMiniMap>(NGType::MiniMap))
        map->AppearButcher(data->nType, data->nAlramType, data->nButcherPlayerID, data->nPoint);
    return 1;
}

RECV(_PACKET_BROADCAST_BUTCHER_POINT)
{
    EntityMgr::instance()->UpdateButcherPoint(data->nPlayerID, data->nPoint);
    return 1;
}

RECV(_PACKET_BROADCAST_APPEAR_FIELD_BOSS)
{
    const _TABLE_CREATURE* boss = TableManager::instance()->mTableCreature.Find(data->nBossID);
    if (!boss) return 1;
    const std::string news = data->nRemainTime <= 0
                                 ? StringMng::Format(TableHelper::GetString(631), boss->Name())
                                 : StringMng::Format(TableHelper::GetString(634), data->nRemainTime, boss->Name());
    InterMessage::Set(TableHelper::GetString(630) + '\n' + news, 3, false);
    return 1;
}

RECV(_PACKET_SEND_CREATURE_SEQUENCEID)
{
    packets().Send_ReqNpcInfo(data->nSequenceID);
    return 0;
}

RECV(_PACKET_NPC_DEBUG_POS) { return 1; }

RECV(_PACKET_SEND_FORCE_ZONE_CHANGE)
{
    if (const auto own = EntityMgr::instance()->_MyChar)
        own->ChangeZone2(data->Pos.nZone, {own, [own] { own->JoinZoneComplete(); }});
    else
        SceneChanger::Inst()->ChangeScene(data->Pos.nZone);
    return 0;
}
