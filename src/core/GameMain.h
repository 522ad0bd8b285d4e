#pragma once

#include "engine/Component.h"

class CameraManager;

/// The root of the field.
class GameMain : public Component
{
public:
    Ref<CameraManager> cameramanager;
};
