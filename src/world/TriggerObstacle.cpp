/*
 * Blocks the way with a navigation obstacle, but switches off the navigation agent of players of
 * the wall's faction while they are in its trigger box. `Init` sets the faction and prepares both
 * shapes, so it has to run first.
 */
#include "world/TriggerObstacle.h"

#include "core/LayerManager.h"
#include "engine/GameObject.h"
#include "engine/Navigation.h"
#include "engine/Physics.h"
#include "world/EntityPlayer.h"
#include "world/NavMove.h"

namespace
{
Ref<EntityPlayer> playerOf(const Ref<Collider>& collider)
{
    const auto mover = collider ? collider->object()->get<NavMove>() : nullptr;
    return mover ? mover->_player : nullptr;
}
} // namespace

void TriggerObstacle::Init(int32_t classifyforce, const Ref<BoxCollider>& collider)
{
    _nClassifyForce = classifyforce;
    object()->layer = LayerManager::WallSurface;
    const auto obstacle = object()->getOrAdd<NavObstacle>();
    obstacle->center = collider->center;
    // Copied before the box is made deeper: with depths of 1 and 3, the trigger reaches 1 further
    // than the obstacle on each side.
    obstacle->size = {collider->size.x, collider->size.y, 1};
    collider->size.z = 3; // lets players pass before their path ends at the wall
    collider->isTrigger = true;
}

void TriggerObstacle::triggerEntered(const Ref<Collider>& other)
{
    const auto player = playerOf(other);
    if (!player || +player->_faction() != _nClassifyForce) return;
    player->_navAgent->setEnabled(false);
    player->_vTargetPos = player->curaction.destination; // not the end of the path at the wall
}

void TriggerObstacle::triggerLeft(const Ref<Collider>& other)
{
    if (const auto player = playerOf(other)) player->_navAgent->setEnabled(true);
}
