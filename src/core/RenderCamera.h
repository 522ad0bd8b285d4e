#pragma once

#include "engine/Camera.h"

#include <filesystem>

/// Saves what a camera sees as a picture with a transparent background.
class RenderCamera : public Component
{
public:
    int renderWidth = 512, renderHeight = 512;
    int texWidth = 512, texHeight = 512; // of the picture: it begins at the bottom left of what was drawn
    Ref<Camera> mainCamera;

    /// Of the end of this frame. An earlier picture of that name is replaced.
    Task RenderToTexture(std::string filename);
    static std::filesystem::path GetTargetPath();

    LAYOUT_FIELDS(renderWidth, renderHeight, texWidth, texHeight, mainCamera)
};
