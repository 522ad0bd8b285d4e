/*
 * Prepares the zone when the root component starts, and passes follow requests to the camera
 * manager once a main camera exists. Both follow methods start the same waiting task with a
 * different CameraManager method, and each keeps its own handle.
 */
#include "world/GameMain.h"

#include "engine/Camera.h"
#include "engine/LayoutBuilder.h"
#include "engine/Scene.h"
#include "player/GameData.h"
#include "world/CameraManager.h"
#include "world/CameraTweenManager.h"
#include "world/overhead/UICanvas.h"
#include "world/ParticleFallingManager.h"
#include "world/ShortestWarp.h"

void GameMain::created() { UICanvas::LoadUICanvas(); }

void GameMain::started()
{
    GameData::Inst()->gamemain = this;
    if (const auto tweens = Scenes::findComponent<CameraTweenManager>())
        tweens->LoadBinaryFile("_ExtraBundles/CameraTween.bytes", true);
    ShortestWarp::Inst()->Build();
    ParticleFallingManager::Inst()->Set();
}

// ---- Camera

void GameMain::SetFollowCameraObject(const Ref<GameObject>& follow)
{
    // Drops a request that still waits for the camera, so that an older object cannot take over
    // later.
    crSetFollowObject.stop();
    crSetFollowObject = startTask(FollowWhenReady(&CameraManager::SetFollowObject, follow));
}

void GameMain::ChangeFollowCameraObject(const Ref<GameObject>& follow)
{
    crChangeFollowObject.stop();
    crChangeFollowObject = startTask(FollowWhenReady(&CameraManager::ChangeFollowObject, follow));
}

// Takes `follow` by value, as a reference could dangle once the task has waited.
Task GameMain::FollowWhenReady(void (CameraManager::*start)(const Ref<GameObject>&), Ref<GameObject> follow)
{
    co_await Until([] { return static_cast<bool>(Camera::main()); });
    ((*cameramanager).*start)(follow);
}
