/*
 * Gives the scene's camera a 1070 by 550 texture to draw into when the component is created.
 */
#include "features/growth/UIPetObj.h"

#include "engine/LayoutBuilder.h"
#include "world/RenderTextureMng.h"

namespace
{
COMPONENT(UIPetObj)
}

void UIPetObj::created()
{
    targetTexture = RenderTextureMng::Inst()->CreateRenderTexture(1070, 550, 16, RenderTextureFormat::ARGB32);
    cameraModel->target = targetTexture;
}
