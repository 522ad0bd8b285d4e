#include "world/EntityMgr.h"

// Whom the player knows, and in which dungeons the own character fights by itself.

bool EntityMgr::IsInMunpaEnemyList(uint32_t playerid) const { UNBUILT(); }
void EntityMgr::UpdateMunpaEnemyList() { UNBUILT(); }
bool EntityMgr::IsInFriendList(uint32_t playerid) const { UNBUILT(); }
void EntityMgr::UpdateFriendList(Callback<void(const std::vector<uint32_t>&)> retData) { UNBUILT(retData); }
void EntityMgr::StartCoroutines() { UNBUILT(); }
void EntityMgr::GetDungeonAutoKey() { UNBUILT(); }
void EntityMgr::SetDungeonAutoKey(bool value) { UNBUILT(); }
