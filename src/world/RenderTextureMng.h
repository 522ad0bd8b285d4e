#pragma once

#include "core/SingletonBase.h"
#include "engine/Enum.h"
#include "engine/render/Picture.h"

#include <map>
#include <string>

ENUM(RenderTextureFormat, int32_t, ARGB32)

/// The pictures that cameras of windows draw into. Who closes gives his back, and the next who wants one of that size
/// takes it.
class RenderTextureMng : public SingletonBase<RenderTextureMng>
{
public:
    /// "512_256_16_ARGB32". `depth`: bits for each pixel, 0 for none.
    static std::string Key(int width, int height, int depth, RenderTextureFormat format);
    /// For a widget of this size: with as many pixels as it covers on the screen.
    Held<RenderTexture> CreateRenderTexture(int width, int height, int depth, RenderTextureFormat format);
    void Collection(const Held<RenderTexture>& texture);

private:
    std::map<std::string, Held<RenderTexture>> dic_render_textures; // one to spare for each key
};
