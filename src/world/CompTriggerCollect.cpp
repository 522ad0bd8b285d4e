/*
 * Surrounds an object with a trigger capsule and tells the gathering button when the player's
 * character enters or leaves it. Other colliders are ignored, and so are both events while there
 * is no button.
 */
#include "world/CompTriggerCollect.h"

#include "engine/Physics.h"
#include "world/CollectButton.h"
#include "world/EntityMgr.h"

static bool isOwnCharacter(const Ref<Collider>& collider)
{
    const auto own = EntityMgr::instance()->_MyChar;
    return own && collider == own->colliderMine;
}

void CompTriggerCollect::created()
{
    const auto place = object()->add<CapsuleCollider>();
    place->radius = radius;
    place->height = height;
    place->isTrigger = true;
}

void CompTriggerCollect::triggerEntered(const Ref<Collider>& other)
{
    // Id 0 is the value before SetEntity(), so an object without an id is not offered.
    if (!isOwnCharacter(other) || id_ == 0) return;
    if (const auto button = CollectButton::Get()) button->AddTarget(id_);
}

void CompTriggerCollect::triggerLeft(const Ref<Collider>& other)
{
    if (!isOwnCharacter(other)) return;
    if (const auto button = CollectButton::Get()) button->ReleaseTarget(id_);
}
