#pragma once

#include "core/SingletonBase.h"
#include "engine/Enum.h"
#include "engine/render/Picture.h"

#include <map>
#include <string>

ENUM(RenderTextureFormat, int32_t, ARGB32)

/// Pool of render textures for cameras in windows. Collection() returns a texture to the pool.
class RenderTextureMng : public SingletonBase<RenderTextureMng>
{
public:
    /// Returns the pool key of a texture, such as "512_256_16_ARGB32". `depth`: bits for each pixel; 0: no depth buffer.
    static std::string Key(int width, int height, int depth, RenderTextureFormat format);
    /// Returns a texture for a widget of this size, with as many pixels as the widget covers on the screen.
    Held<RenderTexture> CreateRenderTexture(int width, int height, int depth, RenderTextureFormat format,
                                            bool isAntiAliased = false);
    void Collection(const Held<RenderTexture>& texture);

private:
    /// Unused textures by pool key, and by whether they are anti-aliased.
    std::map<std::pair<std::string, bool>, Held<RenderTexture>> dic_render_textures;
};
