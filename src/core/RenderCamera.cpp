/*
 * Draws a camera into an off-screen texture, copies the result into a picture of the file's size
 * and writes that as a PNG. The camera's own target is replaced only for the one render call.
 */
#include "core/RenderCamera.h"

#include "engine/App.h"
#include "engine/LayoutBuilder.h"
#include "engine/Log.h"

namespace
{
COMPONENT(RenderCamera)
}

std::filesystem::path RenderCamera::GetTargetPath() { return App::dataPath() / "IconImageCapture"; }

Task RenderCamera::RenderToTexture(std::string filename)
{
    co_await EndOfFrame();
    const auto drawn = std::make_shared<RenderTexture>(renderWidth, renderHeight, true);
    const Held<RenderTexture> before = std::exchange(mainCamera->target, drawn);
    mainCamera->render();
    mainCamera->target = before;

    const Held<Picture> seen = drawn->readBack();
    Picture picture(texWidth, texHeight);
    // With renderHeight 512 and texHeight 256, y = 1 copies row 511 to row 255, and y = 256 copies
    // row 256 to row 0.
    for (int y = 1; y <= std::min(texHeight, renderHeight); ++y) // align both pictures at the bottom
        std::ranges::copy_n(seen->pixels().begin() + (renderHeight - y) * renderWidth, std::min(texWidth, renderWidth),
                            picture.pixels().begin() + (texHeight - y) * texWidth);
    create_directories(GetTargetPath());
    const std::string file = GetTargetPath() / filename;
    if (!picture.savePng(file)) Log::error("Cannot write " + file);
}
