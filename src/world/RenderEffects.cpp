#include "world/EntityMgr.h"

// What changes how creatures are drawn.

void EntityMgr::SetSelectFx(const Ref<Entity>& entity) { UNBUILT(); }
void EntityMgr::SetDamageEffect(const Ref<GameObject>& model) { UNBUILT(); }
void EntityMgr::SetCastShadow(int32_t quality) { UNBUILT(); }
void EntityMgr::ChangeShadow(int32_t level) { UNBUILT(); }
