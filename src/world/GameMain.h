#pragma once

#include "engine/Layout.h"
#include "world/CameraManager.h"

/// Root component of the game field, with its camera. Exists while the player is in a zone.
class GameMain : public Component
{
public:
    Ref<CameraManager> cameramanager;

    /// Makes the camera follow an object, as soon as there is a camera.
    void SetFollowCameraObject(const Ref<GameObject>& follow);
    /// As SetFollowCameraObject, but keeps the camera's distance and angle.
    void ChangeFollowCameraObject(const Ref<GameObject>& follow);

    LAYOUT_FIELDS(cameramanager)

protected:
    void created() override;
    void started() override;

private:
    Task FollowWhenReady(void (CameraManager::*start)(const Ref<GameObject>&), Ref<GameObject> follow);

    TaskHandle crSetFollowObject, crChangeFollowObject;
};
