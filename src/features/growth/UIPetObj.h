#pragma once

#include "engine/Camera.h"
#include "engine/Light.h"

/// Camera that renders a pet into the texture of a window. Not visible itself.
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
