/*
 * Turns touches and the stick into orders for the player's own character. In each frame, updated
 * lets InputMouse look for a tap if the character and a main camera exist and no zone is being
 * entered. Tapped then chooses between the entity and the ground under the finger. The stick
 * methods are called from outside and check only that the character exists.
 */
#include "world/PlayerController.h"

#include "core/LayerManager.h"
#include "core/UserSetting.h"
#include "engine/Camera.h"
#include "engine/LayoutBuilder.h"
#include "engine/Physics.h"
#include "engine/ui/Touch.h"
#include "features/arena/ArenaManager.h"
#include "player/GameData.h"
#include "world/EntityMgr.h"

namespace
{
COMPONENT(PlayerController)

/// There the player moves his fighter in the arena.
bool isInSingleArena() { return ArenaManager::arenaType == ArenaManager::ARENATYPE::SINGLE; }

Ref<EntityMyself> own() { return EntityMgr::instance()->_MyChar; }
} // namespace

void PlayerController::updated()
{
    if (own() && !GameData::Inst()->isMyCharZoneEntering && Camera::main()) InputMouse();
}

void PlayerController::InputMouse()
{
    constexpr float longestTap = 0.5f;
    const auto touches = Touch::all();
    // The flag is renewed while the finger stays down: after 0.3 seconds it is true, after 0.6
    // false. The first frame without touches reads and clears it, so one tap acts once.
    if (touches.size() == 1 && !touches[0]->pressed() && !touches[0]->object())
        clicked = touches[0]->seconds() <= longestTap;
    else if (touches.empty() && std::exchange(clicked, false))
        Tapped();
}

void PlayerController::Tapped()
{
    if (isInSingleArena()) UNBUILT();
    if (own()->_bIsDead) return;
    const auto entity = EntityMgr::instance()->GetPickingEntity();
    own()->BehaviourCheck(static_cast<bool>(entity));

    const auto camera = Camera::main();
    const Ray ray = camera->ray(Touch::lastPixel());
    const auto ground = Physics::ray(ray, camera->farthest, LayerManager::DefaultMask);
    const bool walks = GameData::userSetting.touchMove && ground;
    // The second ray ends at the ground. With ground at 30 and an entity at 35 it hits nothing, so
    // the tap means the ground. If walking is impossible, the entity is picked without this test.
    const bool isHidden = walks && !Physics::ray(ray, ground->distance, LayerManager::EntityMask); // behind a hill
    if (entity && !isHidden) return EntityPickProcess(entity);
    if (walks) own()->MoveToPos(ground->point, true);
}

void PlayerController::EntityPickProcess(const Ref<Entity>& en) { UNBUILT(); }

// ---- The stick

void PlayerController::JoystickMove(const Vec2& value)
{
    if (isInSingleArena()) UNBUILT();
    if (own()) own()->JoystickMove(value);
}

void PlayerController::JoystickStop()
{
    if (isInSingleArena()) UNBUILT();
    if (own()) own()->JoystickStop();
}
