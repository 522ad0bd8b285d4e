#pragma once

#include "engine/Layout.h"
#include "world/CameraManager.h"

/// The root of the field: it is there while the player is in a zone, as an InGame.
class GameMain : public Component
{
public:
    Ref<CameraManager> cameramanager;

    /// The camera follows the object as soon as there is one.
    void SetFollowCameraObject(const Ref<GameObject>& follow);
    /// The same, without a change of distance and angle.
    void ChangeFollowCameraObject(const Ref<GameObject>& follow);

    LAYOUT_FIELDS(cameramanager)

protected:
    void created() override;
    void started() override;

private:
    Task FollowWhenReady(void (CameraManager::*start)(const Ref<GameObject>&), Ref<GameObject> follow);

    TaskHandle crSetFollowObject, crChangeFollowObject;
};
