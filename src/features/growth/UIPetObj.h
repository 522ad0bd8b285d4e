#pragma once

#include "engine/Camera.h"
#include "engine/Light.h"

/// Sees the pet that a window shows. It has nothing on the screen itself.
class UIPetObj : public Component
{
public:
    Ref<Camera> cameraModel;
    Ref<GameObject> goModel; // what is below it is seen
    Ref<Light> nomalLight;
    Held<RenderTexture> targetTexture;

    LAYOUT_FIELDS(cameraModel, goModel, nomalLight)

protected:
    void created() override;
};
