#include "world/EntityMgr.h"

// Who is near: for skills, for automatic play, for quests, and under a finger.

std::array<int32_t, 10> EntityMgr::SkillTargetArr(int32_t skillID, int32_t targetid) { UNBUILT(); }
Ref<Entity> EntityMgr::FindEnemy(float dis) { UNBUILT(); }
Ref<Entity> EntityMgr::FindNearEnemyEntity(int32_t tblID, bool group) { UNBUILT(); }
Ref<Entity> EntityMgr::FindNearAllyEntity() { UNBUILT(); }
bool EntityMgr::IsMyFaction(const EntityPlayer& player) const { UNBUILT(); }
Ref<Entity> EntityMgr::GetPickingEntity() { UNBUILT(); }
void EntityMgr::SoundNPCTalk(const Ref<Entity>& entity) { UNBUILT(); }
_POS EntityMgr::GetQuestPosition(int32_t npcID) { UNBUILT(); }
_POS EntityMgr::GetHomePosition(int32_t npcID) { UNBUILT(); }
void EntityMgr::FindQuestTarget(bool immediate, int32_t TblID, Callback<void(EntityMyself::eAutoMove)> func,
                                EntityPlayer::eActType ActType)
{
    UNBUILT(func);
}
