#include "world/EntityMgr.h"

// Who is shown: not those who are far away, nor players whom the filter leaves out.

void EntityMgr::CheckVisible(const Ref<Entity>& entity) { UNBUILT(); }
void EntityMgr::CheckVisiblePlayerAll() { UNBUILT(); }
void EntityMgr::HideExclamation() { UNBUILT(); }
void EntityMgr::UpdatePartyList() { UNBUILT(); }
