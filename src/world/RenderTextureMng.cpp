/*
 * Reuses render textures: Collection stores a returned one under its size, depth, format and
 * antialiasing, and CreateRenderTexture takes a match out again or makes a new one.
 */
#include "world/RenderTextureMng.h"

#include "core/StringMng.h"
#include "engine/Log.h"
#include "engine/ui/UIRoot.h"

std::string RenderTextureMng::Key(int width, int height, int depth, RenderTextureFormat format)
{
    return StringMng::Format("{0}_{1}_{2}_{3}", width, height, depth, enumName(format));
}

Held<RenderTexture> RenderTextureMng::CreateRenderTexture(int width, int height, int depth, RenderTextureFormat format,
                                                          bool isAntiAliased)
{
    if (const auto root = UIRoot::find()) {
        const float unit = root->pixelSizeAdjustment();
        // Converts interface units to pixels: 300 at 1.5 units per pixel becomes 200. At least 1,
        // as a texture can't be empty.
        for (int* const size : {&width, &height})
            *size = std::max(static_cast<int>(std::lround(static_cast<float>(*size) / unit)), 1);
    }
    // Removed from the map, so no two users share a texture.
    if (const auto spare = dic_render_textures.extract({Key(width, height, depth, format), isAntiAliased}))
        return spare.mapped();
    const auto texture = std::make_shared<RenderTexture>(width, height, depth > 0);
    texture->isAntiAliased = isAntiAliased;
    return texture;
}

void RenderTextureMng::Collection(const Held<RenderTexture>& texture)
{
    constexpr int depthBits = 16; // of all textures with a depth buffer
    const std::string key =
        Key(texture->width(), texture->height(), texture->hasDepth() ? depthBits : 0, RenderTextureFormat::ARGB32);
    // Holds one spare per key; a second equal one is not stored.
    if (!dic_render_textures.emplace(std::pair(key, texture->isAntiAliased), texture).second)
        Log::error("Render Texture Duplicate Used");
}
