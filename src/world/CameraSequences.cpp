// Camera sequences at the start and end of arena matches and faction battles.

#include "engine/Camera.h"
#include "player/GameData.h"
#include "world/AnimationMgr.h"
#include "world/ArenaMatch.h"
#include "world/CameraManager.h"
#include "world/CameraMoves.h"
#include "world/EntityMgr.h"
#include "world/EntityPet.h"

using enum Tweener::Easing;

// ---- Arena

void CameraManager::ArenaEnter(const Ref<Entity>& myPlayer, const Ref<Entity>& targetPlayer)
{
    GameData::Inst()->startTask(ShowFighters(myPlayer, targetPlayer));
}

// Takes the Refs by value, because the task still uses them after each co_await, when the caller's
// references may be gone.
Task CameraManager::ShowFighters(Ref<Entity> myPlayer, Ref<Entity> targetPlayer)
{
    const Ref<GameObject> mine = myPlayer->entityGO;
    SetFollowObject(mine);
    cameraCustomMove = true;
    // The rotation must be read before the pivot is turned below, since the last movement returns
    // to it.
    const Vec3 before = object()->rotation().toEuler(), place = mine->worldPosition() + Vec3(0.45f, 0.65f, 6);
    object()->setWorldPosition(place);
    object()->setRotation(Quat::looking(targetPlayer->entityGO->worldPosition() - place));
    // Local to the pivot: positive z is ahead of it, so the next movement draws the camera 13 m
    // back, from 3.5 to -9.5.
    camera->setPosition({0, 0.55f, 3.5f});
    co_await Seconds(1);
    moveTo(camera, {-0.1f, -0.55f, -9.5f}, 1, EaseInOut);
    // One second for the movement and one to hold the view.
    co_await Seconds(2);
    turnTo(object(), before, 1, EaseInOut, true);
    // Ends at the usual height and distance, so that the view doesn't jump when following resumes.
    moveTo(object(), mine->worldPosition() + Vec3(0, objectheight, 0), 1, EaseInOut);
    moveTo(camera, {0, 0, -fZoomDistanceCur}, 1, EaseInOut);
    co_await Seconds(1);
    cameraCustomMove = false;
}

void CameraManager::ArenaResult()
{
    cameraCustomMove = true;
    const auto entities = EntityMgr::instance();
    Ref<Entity> fighter;
    if (ArenaMatch::arenaType == ArenaMatch::ARENATYPE::SINGLE) fighter = entities->FindID(ArenaMatch::MYID);
    if (ArenaMatch::arenaType == ArenaMatch::ARENATYPE::TEAM) fighter = entities->_MyChar;
    // Adding 180 makes the camera look against the fighter's direction: a fighter at yaw 90 gives
    // 270. Without a fighter, the yaw is 180.
    turnTo(object(), {18, (fighter ? fighter->GetRotation() : 0) + 180, 0}, 1, EaseOut, true);
    moveTo(camera, {0.65f, 0, -4}, 1, EaseOut);
}

// ---- Faction battle

void CameraManager::FactionEnding(Vec3 pos, int32_t nResult, Action callback)
{
    constexpr int32_t draw = 3;
    cameraCustomMove = true;
    GameData::Inst()->startTask(nResult == draw ? ShowOwnCharacter(callback) : ShowFall(pos, callback));
}

/// Moves the camera to `pos`, and plays the death animation of GameData::bossEntity, if there is one. Then runs `callback`.
Task CameraManager::ShowFall(Vec3 pos, Action callback)
{
    co_await Seconds(0.5f);
    moveTo(object(), pos, 3, EaseOut);
    // As long as the movement, so the shake starts on arrival.
    co_await Seconds(3);
    Shake(6);
    if (const auto boss = GameData::Inst()->bossEntity) boss->_animationMgr->SetDie(true);
    co_await Seconds(2);
    callback();
}

Task CameraManager::ShowOwnCharacter(Action callback)
{
    if (const auto own = EntityMgr::instance()->_MyChar) {
        own->MoveLock(true);
        // For a rider, the mount is turned instead of the character.
        const Ref<GameObject> carrier = own->_ride ? own->_ride->entityGO : own->entityGO;
        if (carrier) carrier->setRotation(Quat::euler({0, 135, 0}));
    }
    // One metre nearer than the smallest zoom distance: 1 - 5 gives z = -4.
    if (const auto main = Camera::main()) moveTo(main->object(), {0, 0, 1 - fZoomDistanceMin}, 1, EaseOut);
    co_await Seconds(3);
    // Runs after three seconds, even if there was no character or camera to move.
    callback();
}
