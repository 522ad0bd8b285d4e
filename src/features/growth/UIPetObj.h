#pragma once

#include "engine/Camera.h"
#include "engine/Light.h"

/// Off-screen scene that renders pets into a texture, which a window displays.
class UIPetObj : public Component
{
public:
    Ref<Camera> cameraModel;
    Ref<GameObject> goModel; // parent of the rendered models
    Ref<Light> nomalLight;
    Held<RenderTexture> targetTexture;

    LAYOUT_FIELDS(cameraModel, goModel, nomalLight)

protected:
    void created() override;
};
