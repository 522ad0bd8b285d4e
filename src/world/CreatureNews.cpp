// Handlers of notifications about creatures in the zone.

#include "net/protocol/packets/Arena.h"
#include "net/protocol/packets/Player.h"
#include "net/protocol/packets/System.h"
#include "net/protocol/packets/World.h"
#include "net/protocol/records/User.h"
#include "packets/News.h"
#include "packets/PacketManager.h"
#include "player/GameData.h"
#include "player/User.h"
#include "ui/NGUIManager.h"
#include "world/EntityMgr.h"

// Creates no entity here: the id, move and type go to SendReqCreatureInfo(), the same path that an
// update takes.
RECV(_PACKET_BROADCAST_CREATURE_ADD)
{
    EntityMgr::instance()->SendReqCreatureInfo(data->nSequenceID, data->Move, data->eCreatureType);
    return 0;
}

RECV(_PACKET_SEND_CREATURE_SEQUENCEID)
{
    packets().Send_ReqNpcInfo(data->nSequenceID);
    return 0;
}

// Inserts the NPC only for a positive return code. The code is passed on as the result in either
// case.
RECV(_PACKET_RESPONSE_NPC_INFO)
{
    if (data->nReturnCode > 0) EntityMgr::instance()->InsertNPC(part(data, data->CreatureNPC));
    return data->nReturnCode;
}

RECV(_PACKET_BROADCAST_CREATURE_UPDATE)
{
    const bool own = data->nSequenceID == GameData::Inst()->SequenceID;
    // Updates of types other than players and NPCs are dropped.
    const bool known = data->eCreatureType == Vantor::Enum::eCREATURETYPE::CREATURE_PC ||
                       data->eCreatureType == Vantor::Enum::eCREATURETYPE::CREATURE_NPC;
    // IsIgnorePacket() stands last in the chain, so it is called only for updates of the player's
    // own character. An update of an NPC or of another player is never ignored.
    const bool ignored = data->eCreatureType == Vantor::Enum::eCREATURETYPE::CREATURE_PC && own &&
                         NGUIManager::instance()->IsIgnorePacket(data->nID);
    if (known && !ignored)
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

RECV(_PACKET_BROADCAST_CREATURE_TARGET)
{
    // News can name a creature that is not found; it is then dropped. The same holds for attacks
    // and heals below.
    if (const auto entity = EntityMgr::instance()->FindID(data->nAttackID)) entity->SetCreatueTarget(data->nTargetID);
    return 0;
}

RECV(_PACKET_BROADCAST_CREATURE_ATTACK)
{
    // Hands over the whole packet, because Entity::Attack() decides itself whether the animation
    // still has to be played.
    if (const auto entity = EntityMgr::instance()->FindID(data->nAttackID)) entity->Attack(data);
    return 0;
}

RECV(_PACKET_BROADCAST_CREATURE_CASTING)
{
    EntityMgr::instance()->CreatureCasting(data);
    return 0;
}

RECV(_PACKET_BROADCAST_HIT)
{
    EntityMgr::instance()->pckResponseHit(data);
    return 1;
}

RECV(_PACKET_BROADCAST_CREATURE_HEAL)
{
    // The base version of CreatureHeal() does nothing, so a heal has an effect only on kinds of
    // entities that override it.
    if (const auto entity = EntityMgr::instance()->FindID(data->nCreatureID)) entity->CreatureHeal(data);
    return 0;
}

RECV(_PACKET_BROADCAST_CREATURE_DIE)
{
    EntityMgr::instance()->revPckCreatureDie(data);
    return 0;
}

// Replaces the user's aura data as a whole and does not involve EntityMgr, unlike the two handlers
// below, which pass their packets to it.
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

RECV(_PACKET_BROADCAST_BUTCHER_POINT)
{
    EntityMgr::instance()->UpdateButcherPoint(data->nPlayerID, data->nPoint);
    return 1;
}

// The packet is accepted, but nothing is done with it.
RECV(_PACKET_NPC_DEBUG_POS) { return 1; }
