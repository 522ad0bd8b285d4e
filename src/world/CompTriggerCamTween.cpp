#include "world/CompTriggerCamTween.h"

#include "engine/Physics.h"
#include "engine/Scene.h"
#include "player/GameData.h"
#include "tables/rows/ZoneRows.h"
#include "tables/TableManager.h"
#include "ui/Interruptions.h"
#include "world/CameraTweenManager.h"
#include "world/EntityMgr.h"
#include "world/TriggerEventManager.h"

void CompTriggerCamTween::triggerEntered(const Ref<Collider>& other)
{
    const auto own = EntityMgr::instance()->_MyChar;
    if (isTrgEntered || !own || other != own->colliderMine) return;
    const std::string name =
        GetCameraTweenName(own->colliderMine->object()->worldPosition(), tolerance + own->colliderMine->radius);
    if (name.empty()) return;
    isTrgEntered = true;
    startTask(ProcCamTween(name));
}

std::string CompTriggerCamTween::GetCameraTweenName(const Vec3& position, float offset)
{
    for (const auto* row : TriggerEventManager::RowsAt(TriggerEventManager::EventType::CamTween, position, offset))
        if (const auto* tween = TableManager::instance()->mTableTriggerCamTween.Find(row->dwTrgEventValue))
            return tween->szCameraTween;
    return "";
}

/// Waits until the player may be interrupted, and then starts the cut-scene. If the player is still busy at the timeout, or the
/// character has moved away, does not start it; the box can then trigger again.
Task CompTriggerCamTween::ProcCamTween(std::string tweenName)
{
    constexpr float near = 15; // metres
    const Vec3 entered = ownCharacter()->entityGO->worldPosition();
    constexpr PlayerActivity bears = PlayerActivity::Errand | PlayerActivity::Dungeon;
    co_await Until(InterruptionGate{bears});
    isTrgEntered = mayInterrupt(bears) && ownCharacter()->distanceCheck(entered, near);
    if (!isTrgEntered) co_return;
    if (const auto camera = Scenes::findComponent<CameraTweenManager>()) camera->TweenStart(tweenName, {});
}
