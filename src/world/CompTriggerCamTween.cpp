#include "world/CompTriggerCamTween.h"

#include "combat/CameraTweenManager.h"
#include "engine/Physics.h"
#include "engine/Scene.h"
#include "tables/rows/ZoneRows.h"
#include "tables/TableManager.h"
#include "world/EntityMgr.h"

void CompTriggerCamTween::triggerEntered(const Ref<Collider>& other)
{
    const auto own = EntityMgr::instance()->_MyChar;
    const _TABLE_TRIGGER_CAMTWEEN* row = TableManager::instance()->mTableTriggerCamTween.Find(tween);
    if (!own || other != own->colliderMine || !row) return;
    if (const auto camera = Scenes::findComponent<CameraTweenManager>()) camera->TweenStart(row->szCameraTween, {});
    destroy();
}
