#pragma once

#include "engine/Camera.h"

#include <filesystem>

/// Component that saves the view of a camera as a PNG file.
class RenderCamera : public Component
{
public:
    int renderWidth = 512, renderHeight = 512;
    int texWidth = 512, texHeight = 512; // size of the file's picture, cut from the bottom left
    Ref<Camera> mainCamera;

    /// Renders the camera's view at the end of the frame, and saves it as `filename` in the folder GetTargetPath().
    Task RenderToTexture(std::string filename);
    static std::filesystem::path GetTargetPath();

    LAYOUT_FIELDS(renderWidth, renderHeight, texWidth, texHeight, mainCamera)
};
