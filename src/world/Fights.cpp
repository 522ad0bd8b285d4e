#include "world/EntityMgr.h"

// What the server tells of fights, deaths and movements.

void EntityMgr::UpdateCreatureMove(int32_t sequenceID, const _MOVE& move, const std::array<int32_t, 50>& point)
{
    UNBUILT();
}
void EntityMgr::CreatureCasting(const Held<_PACKET_BROADCAST_CREATURE_CASTING>& data) { UNBUILT(); }
void EntityMgr::pckResponseHit(const Held<_PACKET_BROADCAST_HIT>& packet) { UNBUILT(); }
void EntityMgr::revPckCreatureDie(const Held<_PACKET_BROADCAST_CREATURE_DIE>& data) { UNBUILT(); }
void EntityMgr::revPckCreatureDie(const Held<_PACKET_BROADCAST_CREATURE_DIE_FACTION>& data) { UNBUILT(); }
bool EntityMgr::CheckDeadList(int32_t id) { UNBUILT(); }
bool EntityMgr::DeadCheck(const Ref<Entity>& entity) { UNBUILT(); }
void EntityMgr::ReqPlayerRespawn(int32_t type) { UNBUILT(); }
void EntityMgr::PartyMemberPosUpdate(int32_t online, uint32_t playerID, const _MOVE& move) { UNBUILT(); }
void EntityMgr::GuildMemberPosUpdate(int32_t online, uint32_t playerID, const _MOVE& move) { UNBUILT(); }
void EntityMgr::Recv_PARTY_START(int32_t zoneID) { UNBUILT(); }
void EntityMgr::Dead(const Ref<Entity>& entity) { UNBUILT(); }
