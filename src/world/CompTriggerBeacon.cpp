/*
 * Puts a trigger sphere at a gate and walks the player's character to it during automatic play.
 * CreateBeacon() places the object, created() adds its collider, and started() runs a task that
 * checks the character once a second. The beacon is removed through DeleteBeacon(), either when
 * the character touches the sphere or when the task finds that it has a target.
 */
#include "world/CompTriggerBeacon.h"

#include "core/LayerManager.h"
#include "engine/Physics.h"
#include "world/EntityMgr.h"

void CompTriggerBeacon::CreateBeacon(const Ref<GameObject>& orig)
{
    const Vec3 gate = orig->worldPosition();
    // The ray starts 100 above the gate and is 500 long, so it finds ground down to 400 below the
    // gate.
    const auto ground = Physics::ray({gate + Vec3(0, 100, 0), {0, -1, 0}}, 500, LayerManager::DefaultMask);
    const auto beacon = GameObject::create("Beacon", orig->parent());
    beacon->layer = LayerManager::PXCX;
    beacon->setWorldPosition(ground ? ground->point : gate);
    beacon->add<CompTriggerBeacon>();
}

void CompTriggerBeacon::created()
{
    const auto sphere = object()->add<SphereCollider>();
    sphere->radius = radius;
    sphere->isTrigger = true;
}

void CompTriggerBeacon::started() { startTask(MoveToBeacon()); }

Task CompTriggerBeacon::MoveToBeacon()
{
    for (const auto entities = EntityMgr::instance(); entities->_MyChar;) {
        const auto own = entities->_MyChar;
        if (own->curaction.target) co_return DeleteBeacon();
        if (own->_currentBehaviour() == EntityMyself::CurrentBehaviour::AutoPlay && !own->StaysOutOfTelegraph())
            own->MoveToPos(object()->worldPosition());
        co_await Seconds(1);
    }
}

void CompTriggerBeacon::triggerEntered(const Ref<Collider>& other)
{
    const auto own = EntityMgr::instance()->_MyChar;
    if (own && other == own->colliderMine) DeleteBeacon();
}

/// Removes the beacon, and stops the character if it is on the way there.
void CompTriggerBeacon::DeleteBeacon()
{
    const auto own = EntityMgr::instance()->_MyChar;
    // Stops only a move without a target that ends exactly at the beacon; a move to another place
    // goes on.
    const bool isLedHere = own && own->curaction.action == EntityPlayer::eAction::_Move && !own->curaction.target &&
                           own->curaction.destination == object()->worldPosition();
    if (isLedHere) own->MoveStop();
    object()->destroy();
}
