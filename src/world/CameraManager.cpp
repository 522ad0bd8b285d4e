#include "world/CameraManager.h"

#include "core/LayerManager.h"
#include "core/UserSetting.h"
#include "engine/Camera.h"
#include "engine/LayoutBuilder.h"
#include "engine/Light.h"
#include "engine/Navigation.h"
#include "engine/render/Window.h"
#include "engine/Terrain.h"
#include "engine/Time.h"
#include "engine/ui/Touch.h"
#include "engine/ui/UIRoot.h"
#include "player/GameData.h"
#include "tables/rows/ZoneRows.h"
#include "tables/TableManager.h"
#include "world/CameraBtwCharObj.h"
#include "world/CameraMoves.h"
#include "world/CompCameraShake.h"
#include "world/EntityMgr.h"

namespace
{
COMPONENT(CameraManager)

/// Pitch that the player has chosen with the mouse.
std::optional<float> chosenPitch;

constexpr float steepest = 75; // degrees; limit for the additional pitch
} // namespace

// ---- Followed object

void CameraManager::SetFollowObject(const Ref<GameObject>& follow)
{
    if (!follow) return;
    goFollow = followobject = follow;
    const auto game = GameData::Inst();
    fZoomDistanceMax = game->maxCamZoom();
    fZoomDistanceCur = game->curCamZoom();

    TakeMainCamera();
    camera->setPosition({0, 0, -fZoomDistanceCur});
    camera->setRotation({});
    camera->setScale({1, 1, 1});
    if (!camspot) camspot = GameObject::create("CameraSpot", object());
    camspot->setPosition(camera->position());
    camVelocity = {};

    if (const _TABLE_ZONE* zone = TableManager::instance()->mTableZone.Find(game->curZoneID)) {
        const auto own = EntityMgr::instance()->_MyChar;
        const bool hasSide =
            own && own->info && own->info->nClassify != 0; // in battles, sides start at their end of the field
        object()->setRotation(Quat::euler({chosenPitch.value_or(zone->fCamRotateX),
                                           hasSide ? follow->worldRotation().toEuler().y : zone->fCamRotateY, 0}));
    }
    CamBtwCharObj = object()->get<CameraBtwCharObj>();
}

void CameraManager::ChangeFollowObject(const Ref<GameObject>& follow)
{
    goFollow = follow;
    ResetFollowObject();
}

void CameraManager::ResetFollowObject()
{
    if (!goFollow) return;
    followobject = goFollow;
    TakeMainCamera();
}

void CameraManager::FollowMySelfNode() { followobject = EntityMgr::instance()->uiCharacter->entityGO; }

void CameraManager::TakeMainCamera()
{
    const auto main = Camera::main();
    if (!main) return;
    camera = main->object();
    if (const Atmosphere& air = Atmosphere::current(); air.hasFog) main->background = air.fog;
    camera->setParent(object());
}

void CameraManager::enabled()
{
    if (followobject) PlaceOnFollowed();
}

/// Saves the camera distance for the next zone.
void CameraManager::destroyed()
{
    ShowAll();
    if (const auto game = GameData::Get(); game && camspot) game->SetCurCamZoom(fZoomDistanceCur);
}

// ---- Each frame

void CameraManager::afterUpdated()
{
    if (followobject && !_questcam && !cameraCustomMove) {
        PlaceOnFollowed();
        ReadTouches();
        ReadMouse();
        TurnBehindTraveller();
        if (CamBtwCharObj) FadeWhatHides();
        MoveToSpot();
        LookOverGround();
    } else if (_questcam && CamBtwCharObj) {
        FadeWhatHides();
        ShowTalk();
    }
    if (!camera) return;
    camera->get<Camera>()->subject = object()->worldPosition() - Vec3(0, objectheight, 0);
    StayBeforeGround();
}

void CameraManager::PlaceOnFollowed()
{
    object()->setWorldPosition(followobject->worldPosition() + Vec3(0, objectheight, 0));
}

void CameraManager::ReadTouches()
{
    auto touches = Touch::all();
    std::erase_if(touches,
                  [](const Ref<Touch>& touch) { return static_cast<bool>(touch->pressed()); }); // ignores the joystick
    if (touches.size() >= 2) {
        const Vec2 apart = touches[0]->pixel() - touches[1]->pixel(),
                   before = apart - (touches[0]->pixelsMoved() - touches[1]->pixelsMoved());
        const float wider = apart.length() - before.length();
        if (std::abs(wider) > 1) Zoom(wider > 0 ? -fZoomSpeed : fZoomSpeed);
    } else if (touches.size() == 1 && CameraRotation) {
        Turn(touches[0]->pixelsMoved(), minimumY);
    }
}

void CameraManager::ReadMouse()
{
    constexpr float step = 1; // metres
    if (const float steps = Touch::wheeled(); steps != 0) Zoom(-steps * step);
    const Vec2 moved = Touch::turned();
    if (moved == Vec2()) return;
    Window::holdPointer();
    if (const auto turning = object()->get<TweenRotation>())
        turning->setEnabled(false); // the player turns the camera instead
    constexpr float lowest = 6;     // degrees; the ground would correct a lower pitch
    chosenPitch = Turn(moved, lowest);
}

void CameraManager::Zoom(float metres)
{
    if (metres > 0 && fZoomDistanceCur < fZoomDistanceMax)
        fZoomDistanceCur = std::min(fZoomDistanceCur + metres, fZoomDistanceMax);
    else if (metres < 0 && fZoomDistanceCur > fZoomDistanceMin)
        fZoomDistanceCur = std::max(fZoomDistanceCur + metres, fZoomDistanceMin);
    camspot->setPosition({0, 0, -fZoomDistanceCur});
}

/// Turns the camera for a mouse or finger movement of `moved` pixels. `lowest`: minimum pitch in degrees. Returns the new
/// pitch, without the correction for the ground.
float CameraManager::Turn(Vec2 moved, float lowest)
{
    const Vec3 now = object()->rotation().toEuler();
    const float pitch = std::clamp(now.x - steeper - moved.y * sensitivity, lowest, maximumY);
    steeper = std::min(steeper, std::max(steepest - pitch, 0.0f));
    object()->setRotation(Quat::euler({pitch + steeper, now.y + moved.x * sensitivity, 0}));
    lastTurn_ = Time::game();
    return pitch;
}

/// Turns the camera behind the player's character during auto-travel. After the player has turned the camera, keeps that view
/// for some seconds.
void CameraManager::TurnBehindTraveller()
{
    constexpr float timeout = 4, smoothing = 1, fastest = 80; // seconds, seconds, degrees per second
    const auto own = EntityMgr::instance()->_MyChar;
    if (Window::isRightButtonHeld()) lastTurn_ = Time::game(); // even if the mouse does not move
    const auto tween = object()->get<TweenRotation>();
    const bool isSteered = own && own->isUserInputMove(); // the joystick is relative to the camera
    const bool isFree =
        Time::game() - lastTurn_ >= timeout && !isSteered && !(tween && tween->isEnabled()) && Camera::main();
    const bool travels = own && own->isTravelling() && own->_navAgent && own->_navAgent->hasPath() &&
                         !own->_navAgent->isStopped && own->carrier().entityGO == followobject;
    if (!isFree) yawSpeed_ = 0;
    if (!isFree || (!travels && std::abs(yawSpeed_) < 1)) return;

    // A critically damped spring with a limited pull. At the end of the journey, it only slows down.
    const Vec3 angles = object()->rotation().toEuler();
    const float off = travels ? std::remainder(angles.y - followobject->worldRotation().toEuler().y, 360.0f) : 0;
    constexpr float strength = 2 / smoothing, most = fastest * smoothing;
    const float way = std::clamp(off, -most, most), time = Time::step(), left = std::exp(-strength * time);
    const float pull = (yawSpeed_ + way * strength) * time;
    yawSpeed_ = (yawSpeed_ - pull * strength) * left;
    object()->setRotation(Quat::euler({angles.x, angles.y - way + (way + pull) * left, angles.z}));
}

void CameraManager::FadeWhatHides() const
{
    constexpr int layers = LayerManager::PXCOMask | LayerManager::POCOMask;
    CamBtwCharObj->ProcessUpdate();
    const Vec3 from = object()->worldPosition(), eye = camera->get<Camera>()->ray({}).from, way = eye - from;
    for (const RayHit& hit : Physics::rayAll({from, way.normalized()}, way.length(), layers))
        CamBtwCharObj->HitProcess(hit.collider->object());

    // Fades objects this close to the camera, which cover much of the screen. The larger radius prevents flickering.
    constexpr float ahead = 2, radius = 2.7f, wider = 3.4f;
    const Vec3 before = eye + camera->worldRotation() * Vec3(0, 0, ahead);
    for (const auto& [collider, distance] : Physics::touching(before, wider, layers))
        if (distance < radius || CamBtwCharObj->Fades(collider->object()))
            CamBtwCharObj->HitProcess(collider->object());
}

void CameraManager::MoveToSpot()
{
    const Vec3 way = camspot->position() - camera->position();
    if (!CompCameraShake::isShaking()) { // critically damped spring
        constexpr float strength = 2 / 0.1f;
        const float time = Time::step(), left = std::exp(-strength * time);
        const Vec3 pull = camVelocity - way * strength;
        camera->setPosition(camspot->position() + (pull * time - way) * left);
        camVelocity = (camVelocity - pull * (strength * time)) * left;
    }
    if (way.length() <= 0.0001f) return; // keeps the rotation by the player
    const float far =
        (camera->position().length() - fZoomDistanceMin) / std::max(fZoomDistanceMax - fZoomDistanceMin, 0.1f);
    Vec3 angles = object()->rotation().toEuler();
    const float pitch = lerp(fZoomRotationXMin, fZoomRotationXMax, std::clamp(far, 0.0f, 1.0f));
    angles.x = chosenPitch.value_or(pitch) + steeper;
    object()->setRotation(Quat::euler(angles));
}

// Hills do not fade: the camera avoids them. The rock of a cave is cut away.

/// Line of sight: returns the largest camera distance, up to `far`, at which the ground does not hide `place`, with a margin.
float CameraManager::Free(Vec3 place, Quat view, float far) const
{
    constexpr float margin = 0.5f, apart = 6; // metres, degrees
    float free = far;
    for (const Vec3 beside : {Vec3(), {0, apart, 0}, {0, -apart, 0}, {-apart, 0, 0}}) {
        const Vec3 back = view * Quat::euler(beside) * Vec3(0, 0, -1);
        free = std::min(free, Terrain::sight({place, back}, far + margin) - margin);
    }
    return free;
}

/// Returns the share of the screen that is covered by ground in front of the character, 0 to 1.
float CameraManager::Hidden(Quat view, float far) const
{
    constexpr float before = 0.6f; // share of the distance to the character
    constexpr int across = 7, high = 5;
    const auto eye = camera->get<Camera>();
    const Quat turn = view * camera->worldRotation().inverse();
    const Vec3 from = object()->worldPosition() - view * Vec3(0, 0, far);
    const Vec2 step{static_cast<float>(Screen::width()) / across, static_cast<float>(Screen::height()) / high};
    int hidden = 0;
    for (int x = 0; x < across; ++x)
        for (int y = 0; y < high; ++y) {
            const Vec2 pixel{(static_cast<float>(x) + 0.5f) * step.x, (static_cast<float>(y) + 0.5f) * step.y};
            hidden += Terrain::sight({from, turn * eye->ray(pixel).direction}, far * before) < far * before;
        }
    return static_cast<float>(hidden) / (across * high);
}

/// Returns the pitch in degrees that the camera should add to look over the ground between the camera and the character.
float CameraManager::WantedSteeper(Vec3 angles, float far) const
{
    constexpr float enough = 5, step = 8;
    float wanted = 0, least = 2;
    for (float more = 0; more == 0 || angles.x + more < steepest + step; more += step) {
        const Quat view = Quat::euler({angles.x + more, angles.y, 0});
        const float free = Free(object()->worldPosition(), view, far);
        const float hidden = free < std::min(enough, far) ? 1 : Hidden(view, free);
        if (hidden < least) {
            least = hidden;
            wanted = more;
        }
        const bool comesBack = more < steeper - step / 2; // hysteresis against swaying
        if (hidden <= (comesBack ? 0.08f : 0.15f)) break;
    }
    return wanted;
}

void CameraManager::LookOverGround()
{
    Vec3 angles = object()->rotation().toEuler();
    angles.x -= steeper;
    const View now{object()->worldPosition(), angles, camera->position().length(), steeper};
    if (!now.isLike(overGround.from)) overGround = {now, WantedSteeper(angles, now.far)};
    constexpr float fastest = 60; // degrees per second
    const float most = fastest * Time::step(), way = (overGround.wanted - steeper) * (1 - std::exp(-5 * Time::step()));
    steeper += std::clamp(way, -most, most);
    if (steeper < 0.01f) steeper = 0;
    object()->setRotation(Quat::euler({angles.x + steeper, angles.y, angles.z}));
}

/// Whether two views differ so little that the result of WantedSteeper() for one can be used for the other.
bool CameraManager::View::isLike(const View& other) const
{
    constexpr float near = 0.2f, turned = 1; // metres, degrees
    return (place - other.place).length() < near && (angles - other.angles).length() < turned &&
           std::abs(far - other.far) < near && std::abs(steeper - other.steeper) < turned;
}

/// Moves the viewpoint towards the character if ground hides the character from the camera, down to a minimum distance. The
/// camera object keeps its position.
void CameraManager::StayBeforeGround() const
{
    constexpr float nearest = 2.5f;
    const Vec3 way = object()->worldPosition() - camera->worldPosition();
    const float far = way.length(), free = Free(object()->worldPosition(), Quat::looking(way), far);
    float& nearer = camera->get<Camera>()->offset.z;
    nearer = lerp(nearer, std::max(far - std::max(free, nearest), 0.0f), 1 - std::exp(-10 * Time::step()));
}

// ---- Close-ups

void CameraManager::LookPast(Vec3 place, float seconds)
{
    constexpr float aside = 55; // degrees
    const Vec3 way = place - object()->worldPosition();
    const float towards = Quat::looking({way.x, 0, way.z}).toEuler().y;
    const float off = std::remainder(object()->rotation().toEuler().y - towards, 360.0f);
    if (std::abs(off) < aside) startTask(TurnAside(towards + std::copysign(aside, off), seconds));
}

/// Turns the camera to `yaw`. After `seconds`, turns it back if it still has that yaw.
Task CameraManager::TurnAside(float yaw, float seconds)
{
    constexpr float turning = 0.8f;
    const float before = object()->rotation().toEuler().y;
    const auto turn = [this](float to) {
        const float pitch = object()->rotation().toEuler().x;
        turnTo(object(), {pitch, to, 0}, turning, Tweener::Easing::EaseInOut, true);
    };
    turn(yaw);
    co_await Seconds(seconds);
    if (std::abs(std::remainder(object()->rotation().toEuler().y - yaw, 360.0f)) < 1) turn(before);
}

void CameraManager::QuestCamera(const Ref<GameObject>& follow)
{
    if (!follow && !_questcam) return;
    const auto& own = EntityMgr::instance()->_MyChar->entityGO;
    own->setActive(!follow);
    goFollow = followobject = follow ? follow : own;
    if (!_questcam) beforeQuest = {object()->position(), object()->rotation()};
    _questcam = static_cast<bool>(follow);
    if (follow) {
        const Vec3 ahead = follow->rotation() * Vec3(0, 0, camera->position().z + 25);
        object()->setPosition(follow->position() + ahead + Vec3(0, 8, 0));
        object()->setRotation(follow->rotation() * Quat::euler({0, 180, 0}));
    } else {
        object()->setPosition(beforeQuest.position);
        object()->setRotation(beforeQuest.rotation);
    }
}

void CameraManager::Shake(int32_t intensity)
{
    const auto main = Camera::main();
    const auto shaker = main ? main->object()->get<CompCameraShake>() : nullptr;
    if (shaker && GameData::userSetting.shake) shaker->ShakeLevel(intensity);
}
