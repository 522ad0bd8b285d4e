#include "world/EntityMgr.h"

// The auras of creatures, and their effects.

void EntityMgr::pckResponseAddAura(const Held<_PACKET_BROADCAST_ADD_AURA>& packet) { UNBUILT(); }
void EntityMgr::pckResponseDelAura(const Held<_PACKET_BROADCAST_DEL_AURA>& packet) { UNBUILT(); }
void EntityMgr::UpdateAuraData(int32_t id) { UNBUILT(); }
