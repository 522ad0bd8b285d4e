#include "world/LastSpecialAttack.h"

#include "core/LayerManager.h"
#include "engine/Camera.h"
#include "engine/Log.h"
#include "engine/Model.h"
#include "engine/Navigation.h"
#include "engine/Physics.h"
#include "engine/Time.h"
#include "net/protocol/records/User.h"
#include "player/GameData.h"
#include "player/User.h"
#include "ui/UIFx.h"
#include "world/AnimationMgr.h"
#include "world/CameraManager.h"
#include "world/CameraMoves.h"
#include "world/effects/Backdrop.h"
#include "world/EntityMgr.h"
#include "world/GameMain.h"
#include "world/PlayerBuildChar.h"

using enum Tweener::Easing;

namespace
{
/// Timing and camera of the final attack, for a character class.
struct Blow
{
    float bossDist = 0;          // metres in front of the character
    float jumpStartDelay = 0.6f; // seconds
    float jumpHeight = 0;        // of the camera
    float jumpEndDelay = 1.2f;
    float sideRotation = -60, attackCameraDist = -7;
};

Blow blowOf(eCLASS eClass)
{
    switch (eClass) {
    case eCLASS::CLASS_1: return {5, 0.4f, 2, 1, -20, -12};
    case eCLASS::CLASS_2: return {1.6f, 0.6f, 0, 0.7f};
    case eCLASS::CLASS_3: return {2.7f, 0.6f, 0, 0.6f};
    case eCLASS::CLASS_4: return {2.1f, 0.4f, 1.3f, 1.3f};
    case eCLASS::CLASS_5: return {2.5f, 0, 1, 1};
    case eCLASS::CLASS_6: return {2, 0.6f, 0, 0.6f};
    default: return {};
    }
}

eCLASS ownClass() { return user().eClass; }

/// Returns the boss; null if there is none.
Ref<Entity> findBoss()
{
    const auto boss = GameData::Inst()->bossEntity;
    return boss && boss->entityGO ? boss : nullptr;
}
} // namespace

void LastSpecialAttack::StageClearCamera(const Vec3& centerPos, Action callBack)
{
    startTask(Show(centerPos, std::move(callBack)));
}

Task LastSpecialAttack::Show(Vec3 centerPos, Action callBack)
{
    const Ref<Camera> eye = Camera::main();
    const float usualAngle = eye ? eye->angle : 0;
    Task strike = Strike(centerPos);
    try {
        co_await strike;
    } catch (const std::exception& error) { // an entity was removed meanwhile
        Log::error(std::string("the last blow: ") + error.what());
    }
    Guard("the end of the last blow", [&] { callBack(); });
    if (blackBottom) blackBottom->destroy();
    ShowWeapon(true);
    co_await Seconds(0.3f);
    if (stage) stage->destroy();
    zoom_.stop();
    if (eye) eye->angle = usualAngle;
    if (const auto camera = Camera::main()) camera->layers = Camera().layers;
    co_await Seconds(0.7f);
}

Task LastSpecialAttack::Strike(Vec3 centerPos)
{
    const auto own = EntityMgr::instance()->_MyChar;
    const Ref<GameObject> eye = Camera::main()->object(), pivot = eye->parent();
    const Blow blow = blowOf(ownClass());
    constexpr float alone = 30, together = 50, last = 33; // field of view in degrees: figures fill the picture
    constexpr float chest = 1, bossChest = 1.3f, usualDist = -7;
    const Vec3 ground = Navigation::nearest(centerPos, 3).value_or(centerPos);

    // The character stands still, seen from the side, then from near.
    GameData::Inst()->gamemain->cameramanager->SetCameraCustomMove(true);
    own->entityGO->setRotation({});
    own->entityGO->setPosition(centerPos);
    own->_vTargetPos = centerPos;
    stage = Backdrop::MakeStage(ground);
    ShowWeapon(false);
    if (ownClass() == eCLASS::CLASS_1) CreateBlackBottom();
    Camera::main()->angle = alone;
    pivot->setPosition({centerPos.x, ground.y + chest, centerPos.z});
    pivot->setRotation(Quat::euler({26, 90, 0}));
    eye->setPosition({0, 0, -9});
    moveTo(eye, {0, 0, -3.4f}, 0.3f, EaseIn);
    co_await Seconds(0.5f);

    // The character prepares the attack, while the camera flies around it.
    own->_animationMgr->SetLastSpecialAttack();
    turnTo(pivot, {26, -180, 0}, 2.5f, EaseOut);
    moveTo(eye, {0, 0, -6}, 1, EaseIn);
    GameData::Inst()->gamemain->cameramanager->Shake(6);
    co_await Seconds(1.5f);
    turnTo(pivot, {12, blow.sideRotation, 0}, 1, EaseIn);
    moveTo(eye, {0, 0, -3.4f}, 1, EaseOut);
    co_await Seconds(1);

    // The boss appears in front of the character.
    if (const auto boss = findBoss()) {
        const Ref<GameObject> me = own->entityGO;
        boss->_vTargetPos = me->position() + me->rotation() * Vec3(0, 0, blow.bossDist);
        boss->entityGO->setPosition(boss->_vTargetPos);
        boss->LookAt(me->worldPosition());
    }
    Camera::main()->layers = LayerManager::EntityMineMask | LayerManager::TransparentFXMask | LayerManager::EntityMask;
    ZoomTo(together, 0.5f);
    moveTo(pivot, {centerPos.x, ground.y + bossChest, centerPos.z}, 0.5f, EaseOut);
    co_await Seconds(blow.jumpStartDelay);
    moveTo(eye, {1.2f, blow.jumpHeight, blow.attackCameraDist}, 1.2f, EaseIn);
    ZoomTo(last * usualDist / blow.attackCameraDist, 1.2f);
    startTask(SetBossHurt(ownClass()));
    co_await Seconds(blow.jumpEndDelay);

    const auto boss = findBoss();
    if (boss && GameData::Inst()->curZoneType == eZONETYPE::ZONETYPE_GOLD_DUNGEON) {
        if (boss->_collider) boss->_collider->destroy();
        UIFx::Inst()->SetFx("Fx_etc_goldgain_01", boss->entityGO, 0, false, 0, 1, 0);
    }
    turnTo(pivot, {10, blow.sideRotation, 0}, 0.8f, Linear);
    moveTo(eye, {1.2f, 0.3f, usualDist}, 0.8f, EaseOut);
    ZoomTo(last, 0.7f);
    co_await Seconds(0.7f);
}

Task LastSpecialAttack::SetBossHurt(eCLASS eClass)
{
    if (const auto boss = findBoss()) boss->_animationMgr->SetAttackSpeed(1);
    if (eClass != eCLASS::CLASS_2) co_return;
    co_await Seconds(0.3f);
    if (const auto boss = findBoss()) boss->_animationMgr->SetNPCHurt();
}

/// Changes the camera's field of view to `angle` degrees, over `seconds`. Stops an earlier change that is still running.
void LastSpecialAttack::ZoomTo(float angle, float seconds)
{
    zoom_.stop();
    zoom_ = startTask(Zoom(angle, seconds));
}

Task LastSpecialAttack::Zoom(float angle, float seconds)
{
    const Ref<Camera> eye = Camera::main();
    const float before = eye->angle;
    for (float passed = 0; passed < seconds;) {
        co_await NextFrame();
        passed = std::min(passed + Time::step(), seconds);
        eye->angle = lerp(before, angle, passed / seconds);
    }
}

/// Creates the dark floor below the character. The floor stays hidden if there is a painted backdrop.
void LastSpecialAttack::CreateBlackBottom()
{
    const Ref<GameObject> me = EntityMgr::instance()->_MyChar->entityGO;
    blackBottom = GameObject::createInactive("BlackBottom", me->parent());
    blackBottom->layer = LayerManager::EntityMine;
    blackBottom->setPosition(me->position() - Vec3(0, 0.01f, 0));
    const auto model = blackBottom->add<Model>();
    model->size = {10, 0.01f, 10};
    model->look.tint = {0, 0, 0, 1};
    model->look.unlit = true;
    model->castsShadow = false;
    model->shows = !stage; // would hide the lower half of the sun
    blackBottom->setActive(true);
}

/// Shows or hides the weapon of the player's character if the character's class performs the final attack unarmed. Does nothing
/// for other classes.
void LastSpecialAttack::ShowWeapon(bool visible)
{
    const auto own = EntityMgr::instance()->_MyChar;
    if (ownClass() != eCLASS::CLASS_5 || !own || !own->_PBC->_character) return;
    const auto& weapon = own->_PBC->_character->EquipWeapon;
    for (const auto& part : {weapon._item, weapon._fx, weapon._item2, weapon._fx2})
        if (part) part->setActive(visible);
}
