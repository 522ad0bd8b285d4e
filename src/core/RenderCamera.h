#pragma once

#include "engine/Camera.h"

#include <filesystem>

/// Saves the view of a camera as a PNG file with a transparent background.
class RenderCamera : public Component
{
public:
    int renderWidth = 512, renderHeight = 512;
    int texWidth = 512, texHeight = 512; // size of the file's picture, cut from the bottom left
    Ref<Camera> mainCamera;

    /// Renders at the end of this frame, and replaces an existing file.
    Task RenderToTexture(std::string filename);
    static std::filesystem::path GetTargetPath();

    LAYOUT_FIELDS(renderWidth, renderHeight, texWidth, texHeight, mainCamera)
};
